#include "engine/picture.h"

#include "engine/files.h"
#include "engine/inside.h"
#include "engine/log.h"

#include <charconv>

namespace fs = std::filesystem;

namespace {
std::shared_ptr<Texture> textureOf(const fs::path& file, Point size) {
    auto texture = std::make_shared<Texture>(file, size);
    if (auto* parts = Engine::Inside::current(); parts && parts->preloader) parts->preloader->add(texture);
    return texture;
}

uint32_t bigEndian(std::string_view bytes, size_t at, int count) {
    uint32_t value = 0;
    for (int i = 0; i < count; ++i) value = value << 8 | static_cast<uint8_t>(bytes[at + i]);
    return value;
}

// The size of a picture whose file is whole, read without decoding it. Nothing when the file is cut off or no picture.
std::optional<Point> pngSize(std::string_view file) {
    if (!file.starts_with("\x89PNG\r\n\x1a\n") || file.size() < 33) return {};
    for (size_t at = 8; at + 12 <= file.size();) { // length, name, content, checksum
        if (file.substr(at + 4, 4) == "IEND") return Point(bigEndian(file, 16, 4), bigEndian(file, 20, 4));
        at += size_t{12} + bigEndian(file, at, 4);
    }
    return {};
}

std::optional<Point> jpegSize(std::string_view file) {
    if (!file.starts_with("\xff\xd8") || file.substr(0, file.find_last_not_of('\0') + 1).substr(2).rfind("\xff\xd9") == file.npos)
        return {};
    for (size_t at = 2; at + 9 < file.size();) { // marker, length, content
        const auto marker = static_cast<uint8_t>(file[at + 1]);
        if (static_cast<uint8_t>(file[at]) != 0xff) return {};
        if (marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc)
            return Point(bigEndian(file, at + 7, 2), bigEndian(file, at + 5, 2));
        at += marker == 0xff ? 1 : size_t{2} + bigEndian(file, at + 2, 2);
    }
    return {};
}

constexpr float LARGEST = 8192; // a side; more is noise, or too much for a phone

std::optional<Point> pictureSize(std::string_view file) {
    auto size = pngSize(file);
    if (!size) size = jpegSize(file);
    if (size && (size->x < 1 || size->y < 1 || size->x > LARGEST || size->y > LARGEST)) return {};
    return size;
}

// The text up to the next tab, taken off the front.
std::string_view column(std::string_view& line) {
    const auto end = std::min(line.find('\t'), line.size());
    const auto text = line.substr(0, end);
    line.remove_prefix(std::min(end + 1, line.size()));
    return text;
}

float number(std::string_view text) {
    float value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}
} // namespace

Picture loadPicture(const fs::path& file) {
    const auto content = readFile(file);
    const auto size = content ? pictureSize(*content) : std::nullopt;
    if (!size) {
        reportMissing("picture", file.string());
        return {};
    }
    return {textureOf(file, *size), size->x, size->y};
}

std::shared_ptr<Sheet> Sheet::load(const fs::path& withoutEnding) {
    const fs::path table = withoutEnding.string() + ".tsv", pixels = withoutEnding.string() + ".png";
    const auto text = readFile(table);
    if (!text || !fs::exists(pixels)) {
        reportMissing("sheet", withoutEnding.string());
        return nullptr;
    }
    auto sheet = std::make_shared<Sheet>();
    sheet->key = withoutEnding.filename().string();
    std::string_view rest = *text;
    for (bool first = true; !rest.empty(); first = false) {
        const auto end = std::min(rest.find('\n'), rest.size());
        auto line = rest.substr(0, end);
        rest.remove_prefix(std::min(end + 1, rest.size()));
        if (first) {
            sheet->size.x = number(column(line));
            sheet->size.y = number(column(line));
            continue;
        }
        const auto name = column(line);
        const float x = number(column(line)), y = number(column(line)), width = number(column(line)),
                    height = number(column(line));
        const Box area{x, y, x + width, y + height};
        if (area.empty() || area != area.shared({0, 0, sheet->size.x, sheet->size.y})) {
            log("The frame \"{}\" lies outside of {}", name, sheet->key);
            continue;
        }
        sheet->frames.emplace(name, area);
    }
    sheet->texture = textureOf(pixels, sheet->size);
    return sheet;
}

Frame Sheet::find(std::string_view name) const {
    const auto found = frames.find(name);
    return found == frames.end() ? Frame{} : Frame{texture, found->second};
}

Frame Sheet::frame(std::string_view name) const {
    auto found = find(name);
    if (!found) reportMissing("frame", fmt::format("{}/{}", key, name));
    return found;
}

std::vector<std::string> Sheet::names() const {
    std::vector<std::string> all;
    for (auto& [name, area] : frames) all.push_back(name);
    return all;
}
