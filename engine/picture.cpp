/*
 * Finds out the size of PNG and JPEG files from their headers and makes textures from them, and
 * reads sheets of named frames from a table. A picture from the engine's packs folder is judged by
 * its first bytes and shared through a cache; another is read in full and must have its end. A
 * sheet takes its size from the table's first line and one frame from each further line, dropping
 * those that don't fit. Failures are reported and give an empty result.
 */
#include "engine/picture.h"

#include "base/files.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/inside/sheet_texture.h"

#include <charconv>
#include <fstream>

namespace fs = std::filesystem;

namespace {
constexpr std::string_view JPEG = "\xff\xd8"; // its first bytes

// Puts the most significant byte first: 00 00 01 02 gives 258. The cast keeps bytes from 0x80 up
// from turning negative. The caller must make sure that all the bytes exist.
uint32_t bigEndian(std::string_view bytes, size_t at, int count) {
    uint32_t value = 0;
    for (int i = 0; i < count; ++i) value = value << 8 | static_cast<uint8_t>(bytes[at + i]);
    return value;
}

// The file is not cut off.
bool isWhole(std::string_view file) {
    // Searched from the back, since bytes may follow the end marker.
    if (file.starts_with(JPEG)) return file.substr(2).rfind("\xff\xd9") != file.npos;
    // The 12 are the length, name and checksum, four bytes each. A first chunk with 13 bytes of
    // content leads from 8 to 33. Adding in size_t keeps a huge length from wrapping at 32 bits.
    for (size_t at = 8; at + 12 <= file.size(); at += size_t{12} + bigEndian(file, at, 4)) // length, name, content, checksum
        if (file.substr(at + 4, 4) == "IEND") return true;
    return false;
}

// A shorter file gives just its own bytes, and one that can't be opened gives none, as gcount() is
// 0 then. A JPEG's frame header has to lie within these 4096 bytes to be found.
std::string beginningOf(const fs::path& file) {
    std::string bytes(4096, 0);
    bytes.resize(std::ifstream(file, std::ios::binary).read(bytes.data(), std::ssize(bytes)).gcount());
    return bytes;
}

// The size of a picture, read without decoding it. Nothing when the file is no picture.
std::optional<Point> pngSize(std::string_view file) {
    // 8 bytes of signature and 25 of the header chunk make 33; width and height lie at 16 and 20.
    if (!file.starts_with("\x89PNG\r\n\x1a\n") || file.size() < 33) return {};
    return Point(bigEndian(file, 16, 4), bigEndian(file, 20, 4));
}

std::optional<Point> jpegSize(std::string_view file) {
    if (!file.starts_with(JPEG)) return {};
    for (size_t at = 2; at + 9 < file.size();) { // marker, length, content
        const auto marker = static_cast<uint8_t>(file[at + 1]);
        if (static_cast<uint8_t>(file[at]) != 0xff) return {};
        // These markers start a frame header, except C4, C8 and CC, which share the range but
        // carry no size. The height comes before the width.
        if (marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc)
            return Point(bigEndian(file, at + 7, 2), bigEndian(file, at + 5, 2));
        // The length counts its own two bytes but not the marker's: a segment at 2 with length 16
        // leads to 20. A marker byte of 0xff is padding, so the next step is one byte.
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
    // Without a tab the whole line is taken and an empty one remains, so missing columns read as
    // empty text.
    const auto end = std::min(line.find('\t'), line.size());
    const auto text = line.substr(0, end);
    line.remove_prefix(std::min(end + 1, line.size()));
    return text;
}

// Text that doesn't start with a number gives 0, and what follows the number is ignored, such as a
// carriage return at a line's end.
float number(std::string_view text) {
    float value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}
} // namespace

Picture loadPicture(const fs::path& file) {
    // Weak pointers let the pixels go with their last user; an entry that has expired is
    // overwritten by the next load.
    static std::map<fs::path, std::weak_ptr<Texture>> packed; // they never change, so all who show one share it
    if (const auto known = packed.find(file); known != packed.end())
        if (const auto texture = known->second.lock()) return {texture, texture->size().x, texture->size().y};
    // The empty last part adds a separator, so a neighbouring folder whose name merely begins like
    // the packs folder doesn't match.
    const bool ours = hasEngine() && file.native().starts_with((engine().files->packs / "").native());
    const auto content = ours ? beginningOf(file) : readFile(file).value_or("");
    const auto size = ours || isWhole(content) ? pictureSize(content) : std::nullopt;
    if (!size) {
        reportMissing("picture", file.string());
        return {};
    }
    const auto texture = std::make_shared<Texture>(file, *size, content.starts_with(JPEG));
    if (ours) packed[file] = texture;
    return {texture, size->x, size->y};
}

// The pixels lie in KEY.frames; KEY.png shows the whole sheet to those who draw it.
std::shared_ptr<Sheet> Sheet::load(const fs::path& withoutEnding) {
    // The endings are appended, not exchanged, so a dot within the key survives.
    const fs::path table = withoutEnding.string() + ".tsv", pixels = withoutEnding.string() + ".frames";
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
        // Each initializer is finished before the next begins, which keeps the columns in order;
        // as arguments of one call they could be read in another order.
        const float x = number(column(line)), y = number(column(line)), width = number(column(line)),
                    height = number(column(line));
        const Box area{x, y, x + width, y + height};
        // A frame that sticks out differs from its part shared with the sheet. Missing columns
        // count as 0 and make the box empty, so such a line is dropped too.
        if (area.empty() || area != area.shared({0, 0, sheet->size.x, sheet->size.y})) {
            log("The frame \"{}\" lies outside of {}", name, sheet->key);
            continue;
        }
        // When a name comes twice, the first area stays.
        sheet->frames.emplace(name, area);
    }
    sheet->texture = std::make_shared<SheetTexture>(pixels, sheet->size);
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
