/*
 * Reads figures made of jointed picture parts from text files and moves them by keyed clips. A
 * Figure is shared by all skeletons of its name; a Skeleton holds its own tracks, poses and
 * places. advance() moves the tracks on, follow() turns their keys into poses, blend() softens a
 * change of clip, stand() works out the places from carrier to carried, and only then listeners
 * hear of clips that ended. draw() and drawn() go by the last places. Tracks and skin point into
 * the figure, so it must live as long as they are used.
 */
#include "engine/clips.h"

#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/inside/painter.h"

#include <charconv>
#include <cmath>
#include <numbers>
#include <unordered_map>

namespace {
constexpr float BLEND = 200;

// Words are turned into these by position, so each list below must keep the order of its enum.
enum class Movement { x, y, turn, wide, high, alpha, picture };
enum class Curve { smooth, linear, in, out, back, bounce, jump };
constexpr std::string_view MOVEMENTS[] = {"x", "y", "turn", "wide", "high", "alpha", "picture"};
constexpr std::string_view CURVES[] = {"smooth", "linear", "in", "out", "back", "bounce", "jump"};

struct Key {
    float time, value;
    Curve curve; // by which its value is reached
};

// Four arcs: the first rises to about 1, the others dip to 0.75, 0.9375 and 0.9844 and come back
// near 1. At 0.5 it gives about 0.766.
float bounced(float t) {
    constexpr float k = 7.5625f;
    if (t < 0.3636f) return k * t * t;
    if (t < 0.7273f) return 0.75f + k * (t - 0.5455f) * (t - 0.5455f);
    if (t < 0.9091f) return 0.9375f + k * (t - 0.8182f) * (t - 0.8182f);
    return 0.9844f + k * (t - 0.9545f) * (t - 0.9545f);
}

float curved(Curve curve, float t) {
    switch (curve) {
    case Curve::smooth: return t * t * (3 - 2 * t);
    case Curve::linear: return t;
    case Curve::in: return t * t;
    case Curve::out: return t * (2 - t);
    case Curve::back: return 1 + (t - 1) * (t - 1) * (2.70158f * (t - 1) + 1.70158f);
    case Curve::bounce: return bounced(t);
    // Holds the old value; at the key's own time valueAt() has moved on to that key.
    case Curve::jump: return 0;
    }
    // A curve word that isn't in the list ends up here and moves evenly.
    return t;
}

// Needs at least one key, and the keys in order of time. Before the first and after the last,
// their values hold. From 10 at time 0 to 20 at 100, time 25 gives 12.5 when linear and about
// 11.56 when smooth.
float valueAt(std::span<const Key> keys, float time) {
    const auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    if (next == keys.begin()) return next->value;
    const Key& last = *std::prev(next);
    if (next == keys.end()) return last.value;
    return last.value + (next->value - last.value) * curved(next->curve, (time - last.time) / (next->time - last.time));
}

// The words of a line, one after the other.
struct Words {
    std::string_view rest;
    std::string_view next() {
        const auto end = std::min(rest.find(' '), rest.size());
        const auto word = rest.substr(0, end);
        rest.remove_prefix(std::min(end + 1, rest.size()));
        return word;
    }
    float number() {
        float value = 0;
        const auto word = next();
        std::from_chars(word.data(), word.data() + word.size(), value);
        return value;
    }
    bool ahead(bool (*test)(char)) const { return !rest.empty() && test(rest.front()); }
};

int indexOf(std::span<const std::string_view> names, std::string_view name) {
    return static_cast<int>(std::find(names.begin(), names.end(), name) - names.begin());
}

// A sheet holds pixels only while they show, so those that were read stay.
std::shared_ptr<Sheet> atlas(const std::filesystem::path& file) {
    static std::map<std::filesystem::path, std::shared_ptr<Sheet>> known;
    auto& sheet = known[file];
    if (!sheet) sheet = Sheet::load(file);
    return sheet;
}
} // namespace

struct Skeleton::Clip {
    struct Line { // one movement of one part
        int part;
        Movement movement;
        size_t first, count; // of its keys
    };
    float length = 0;
    Box area;
    std::vector<Line> lines; // a part's movements stand together
    std::vector<Key> keys;
};

struct Skeleton::Figure {
    struct Shown {
        Box area;   // on the packed picture
        Box target; // around the part's own place
    };
    struct Part {
        float x, y, turn, size;
        int carrier, picture;
    };
    std::filesystem::path atlas;
    std::string frame; // any that it has: it leads to the pixels
    std::vector<Shown> pictures;
    std::vector<Part> parts; // the backmost first, and everyone after his carrier
    // For each picture the one to show instead, or -1 for none.
    std::map<std::string, std::vector<int>, std::less<>> skins;
    std::map<std::string, Clip, std::less<>> clips;

    Figure(std::string_view name, std::string_view text);
    static std::shared_ptr<const Figure> of(std::string_view name);
};

// The files are ours, so a mistake in one is found by the tests; here it only must not do harm.
Skeleton::Figure::Figure(std::string_view name, std::string_view text) {
    using Names = std::unordered_map<std::string_view, int>;
    Names pictureNames, partNames;
    const auto find = [](const Names& names, std::string_view wanted) {
        const auto found = names.find(wanted);
        return found == names.end() ? -1 : found->second;
    };
    std::shared_ptr<Sheet> sheet;
    Clip* clip = nullptr;
    while (!text.empty()) {
        const auto end = std::min(text.find('\n'), text.size());
        Words words{text.substr(0, end)};
        text.remove_prefix(std::min(end + 1, text.size()));
        const auto kind = words.next();
        // From the first clip on, every other line is a movement, so atlas, pictures, parts and
        // skins must come before. "arm turn 0 0 200 45 out" turns the part arm from 0 at time 0 to
        // 45 at 200, slowing down.
        if (clip && kind != "clip") {
            const int part = find(partNames, kind), movement = indexOf(MOVEMENTS, words.next());
            if (part < 0 || movement == std::size(MOVEMENTS)) continue;
            const bool picture = static_cast<Movement>(movement) == Movement::picture;
            const size_t first = clip->keys.size();
            while (!words.rest.empty()) {
                Key key{.time = words.number(), .value = 0, .curve = picture ? Curve::jump : Curve::smooth};
                key.value = picture ? static_cast<float>(find(pictureNames, words.next())) : words.number();
                // The curve is optional: a small letter means a word, anything else the next time.
                if (!picture && words.ahead([](char c) { return c >= 'a' && c <= 'z'; }))
                    key.curve = static_cast<Curve>(indexOf(CURVES, words.next()));
                clip->keys.push_back(key);
            }
            // valueAt() needs a key, so a movement without any is left out.
            if (clip->keys.size() > first)
                clip->lines.push_back({part, static_cast<Movement>(movement), first, clip->keys.size() - first});
        } else if (kind == "atlas") {
            atlas = engine().files->packs / "clips" / words.rest;
            sheet = ::atlas(atlas);
        } else if (kind == "picture") {
            const auto picture = words.next();
            frame = fmt::format("{}/{}", name, picture);
            const float left = words.number(), top = words.number(), unit = words.number();
            const Box area = sheet ? sheet->frame(frame).area : Box{};
            pictureNames.emplace(picture, pictures.size());
            // With left -10, top -20, unit 0.5 and an area of 40 by 60, the target goes from -10,
            // -20 to 10, 10.
            pictures.push_back({area, {left, top, left + area.width() * unit, top + area.height() * unit}});
        } else if (kind == "part") {
            partNames.emplace(words.next(), parts.size());
            const float x = words.number(), y = words.number(), turn = words.number(), size = words.number();
            // Only names read so far are found, so carriers must stand first; an unknown one gives
            // -1, and the part hangs on the figure itself.
            const int carrier = find(partNames, words.next()), picture = find(pictureNames, words.next());
            parts.push_back({x, y, turn, size, carrier, picture});
        } else if (kind == "skin") {
            auto& skin = skins[std::string(words.next())];
            // At first each picture stands for itself. With head, hat and crown, the pair "hat
            // crown" makes {0, 2, 2}; an unknown substitute gives -1 and hides the picture.
            for (size_t i = 0; i < pictures.size(); ++i) skin.push_back(static_cast<int>(i));
            while (!words.rest.empty()) {
                const int shown = find(pictureNames, words.next()), instead = find(pictureNames, words.next());
                if (shown >= 0) skin[shown] = instead;
            }
        } else if (kind == "clip") {
            clip = &clips[std::string(words.next())];
            clip->length = words.number();
            clip->area = {words.number(), words.number(), words.number(), words.number()};
        }
    }
}

std::shared_ptr<const Skeleton::Figure> Skeleton::Figure::of(std::string_view name) {
    static std::map<std::filesystem::path, std::shared_ptr<const Figure>> read; // small, so they stay
    const auto file = engine().files->packs / "clips" / fmt::format("{}.clips", name);
    auto& figure = read[file];
    // A file that couldn't be read leaves null here, so the next call tries and reports again.
    if (!figure) {
        if (const auto text = readFile(file)) figure = std::make_shared<Figure>(name, *text);
        else reportMissing("skeleton", name);
    }
    return figure;
}

Skeleton::Skeleton(std::string_view name, SkeletonOptions options) : figure(Figure::of(name)), size(options.scale) {
    if (!figure) return;
    if (!figure->pictures.empty())
        if (const auto sheet = atlas(figure->atlas)) pixels = sheet->find(figure->frame).texture;
    for (const auto& picture : figure->pictures)
        if (auto* part = pixels ? pixels->part(picture.area).texture : nullptr) part->prepare();
    if (!options.skin.empty()) {
        const auto found = figure->skins.find(options.skin);
        if (found != figure->skins.end()) skin = &found->second;
        else reportMissing("skin", fmt::format("{}/{}", name, options.skin));
    }
    poses.resize(figure->parts.size());
    before.resize(figure->parts.size());
    placed.resize(figure->parts.size());
}

bool Skeleton::has(std::string_view clip) const { return figure && figure->clips.contains(clip); }

Millis Skeleton::length(std::string_view clip) const {
    return Millis(has(clip) ? std::lround(figure->clips.find(clip)->second.length) : 0);
}

Box Skeleton::area(std::string_view clip) const {
    if (!has(clip)) return {};
    const Box& area = figure->clips.find(clip)->second.area;
    return {area.left * size, area.top * size, area.right * size, area.bottom * size};
}

void Skeleton::play(std::string_view name, Playback options) {
    if (removed()) return;
    // Stands in for an unknown clip. Its length is 0, so the next advance() completes it and
    // whoever waits for the end goes on.
    static const Clip nothing;
    assert(options.track >= 0 && options.track < TRACKS);
    auto& track = tracks[options.track];
    // Only a clip that takes another's place is blended in. It starts from the poses as they last
    // stood, even in the middle of a blend, so nothing jumps.
    if (track.clip) {
        before = poses;
        blending = BLEND;
    }
    const bool known = has(name);
    if (!known && figure) reportMissing("clip", name);
    track = {.clip = known ? &figure->clips.find(name)->second : &nothing, .loop = options.loop};
    covered = area(name);
}

void Skeleton::show(std::string_view clip) {
    // Just a still: it takes no track, so advance() leaves it standing, and a track that has a
    // clip goes before it.
    if (!has(clip) || std::ranges::any_of(tracks, [](const Track& track) { return track.clip; })) return;
    std::fill(poses.begin(), poses.end(), Pose{});
    follow({.clip = &figure->clips.find(clip)->second});
    stand();
    covered = area(clip);
}

void Skeleton::clear(int track) {
    tracks[track] = {};
    blending = 0;
}

void Skeleton::clear() {
    for (int track = 0; track < TRACKS; ++track) clear(track);
}

void Skeleton::advance(float seconds) {
    if (removed()) return;
    const float passed = seconds * 1000;
    int completed = 0;
    bool moving = false;
    for (auto& track : tracks) {
        if (!track.clip) continue;
        moving = true;
        // A clip that is over keeps its track and goes on holding its last pose.
        if (track.over) continue;
        track.time += passed;
        if (track.time < track.clip->length) continue;
        ++completed;
        // A clip without length can't go round: fmod by 0 gives no number.
        track.over = !track.loop || track.clip->length <= 0;
        // Length 1000, time 950 and 100 more: it goes on at 50. Several rounds in one slow frame
        // count as one completed.
        track.time = track.over ? track.clip->length : std::fmod(track.time, track.clip->length);
    }
    if (moving) {
        std::fill(poses.begin(), poses.end(), Pose{});
        // A later track takes over a part whole, since follow() starts its pose anew.
        for (const auto& track : tracks)
            if (track.clip) follow(track);
        blending = std::max(0.0f, blending - passed);
        if (blending > 0) blend();
        stand();
    }
    // A listener may remove this skeleton, so it is held until the loop is done, and the loop asks
    // before each call.
    const auto alive = shared_from_this();
    for (; completed > 0 && !removed(); --completed)
        if (const auto listener = onComplete) listener(); // a copy: it may be replaced meanwhile
}

void Skeleton::follow(const Track& track) {
    int moved = -1;
    for (const auto& line : track.clip->lines) {
        Pose& pose = poses[line.part];
        // The first line of a part resets it, the further ones add to it. That works only because
        // a part's lines stand together.
        if (line.part != moved) pose = {.picture = figure->parts[line.part].picture};
        moved = line.part;
        const float value = valueAt({track.clip->keys.data() + line.first, line.count}, track.time);
        switch (line.movement) {
        case Movement::x: pose.x = value; break;
        case Movement::y: pose.y = value; break;
        case Movement::turn: pose.turn = value; break;
        case Movement::wide: pose.wide = value; break;
        case Movement::high: pose.high = value; break;
        case Movement::alpha: pose.alpha = value; break;
        case Movement::picture: pose.picture = static_cast<int>(value); break;
        }
    }
}

// From how the parts stood when the clip changed to how they stand now. What only one of both shows fades where it is.
void Skeleton::blend() {
    // After 50 of 200 ms rest is 0.75: three quarters old, one quarter new.
    const float rest = blending / BLEND;
    for (size_t i = 0; i < poses.size(); ++i) {
        Pose& now = poses[i];
        const Pose& old = before[i];
        if (old.alpha <= 0) {
            now.alpha *= 1 - rest;
        } else if (now.alpha <= 0) {
            now = old;
            now.alpha *= rest;
        } else {
            now.x += (old.x - now.x) * rest;
            now.y += (old.y - now.y) * rest;
            // The shorter way round: from 350 to 10 is 20 forward, so halfway it stands at 0 and
            // not at 180.
            now.turn += std::remainder(old.turn - now.turn, 360.0f) * rest;
            now.wide += (old.wide - now.wide) * rest;
            now.high += (old.high - now.high) * rest;
            now.alpha += (old.alpha - now.alpha) * rest;
        }
    }
}

void Skeleton::stand() {
    const Placed root{{.xx = size, .yy = size}, 1};
    for (size_t i = 0; i < poses.size(); ++i) {
        const auto& part = figure->parts[i];
        const Pose& pose = poses[i];
        const Placed& carrier = part.carrier < 0 ? root : placed[part.carrier];
        const float angle = (part.turn + pose.turn) * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
        const float wide = part.size * pose.wide, high = part.size * pose.high;
        // Turn, stretch and alpha pass on to what the part carries: 0.5 on 0.5 shows as 0.25. The
        // clamp is there because a curve may overshoot.
        placed[i] = {carrier.at * Transform{c * wide, -s * high, s * wide, c * high, part.x + pose.x, part.y + pose.y},
                     carrier.alpha * std::clamp(pose.alpha, 0.0f, 1.0f)};
    }
}

template <class F> void Skeleton::eachPicture(F&& show) const {
    for (size_t i = 0; i < placed.size(); ++i) {
        int picture = poses[i].picture;
        // Tested before the skin, where it serves as an index, and again after, since the skin may
        // hide it.
        if (picture < 0 || placed[i].alpha < 0.004f) continue;
        if (skin) picture = (*skin)[picture];
        if (picture >= 0) show(placed[i], figure->pictures[picture]);
    }
}

void Skeleton::draw(Painter& painter) {
    if (!pixels) return;
    eachPicture([&](const Placed& part, const Figure::Shown& picture) {
        painter.inside(part.at, part.alpha, [&] { painter.picture(pixels, picture.area, picture.target); });
    });
}

Box Skeleton::drawn() const {
    Box all{};
    eachPicture([&](const Placed& part, const Figure::Shown& picture) { all = all.joined(part.at.around(picture.target)); });
    return all;
}

// The area written for the clip, which stays the same while it moves; drawn() measures the parts
// as they stand.
Box Skeleton::ownBox() const { return covered; }

void Skeleton::release() {
    tracks = {};
    // With no places left, eachPicture() has nothing to go through and no longer reads the skin,
    // which points into the figure.
    poses.clear(), placed.clear();
    figure = nullptr;
    pixels = nullptr;
    onComplete = nullptr;
}
