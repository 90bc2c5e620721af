/*
 * Serves pictures out of a sheet file that holds many cuts, packed with LZ4. The constructor reads
 * only the table at the file's start; part() finds a cut by its top left corner and gives it a
 * texture of its own, whose pixels come from unpack(). tidy() goes through all living sheets and
 * drops the textures that weren't asked for since its last call.
 */
#include "engine/sheet_texture.h"

#include "engine/log.h"

#include <SDL_surface.h>
#include <fstream>
#include <lz4.h>

namespace {
std::vector<SheetTexture*>& all() {
    static auto* alive = new std::vector<SheetTexture*>; // some sheets live as long as the program
    return *alive;
}

template <class T> bool read(std::istream& from, T* to, size_t count = 1) {
    return static_cast<bool>(from.read(reinterpret_cast<char*>(to), static_cast<std::streamsize>(count * sizeof(T))));
}

bool unpack(const std::filesystem::path& file, const SheetTexture::Entry& entry, SDL_Surface& into) {
    thread_local std::vector<char> packed;
    packed.resize(entry.bytes);
    std::ifstream from(file, std::ios::binary);
    const int bytes = into.pitch * into.h;
    // Anything but exactly the surface's size counts as failure, so the packed rows must have the
    // surface's pitch.
    return read(from.seekg(entry.start), packed.data(), packed.size()) &&
           LZ4_decompress_safe(packed.data(), static_cast<char*>(into.pixels), static_cast<int>(packed.size()), bytes) == bytes;
}
} // namespace

SheetTexture::SheetTexture(std::filesystem::path path, Point size)
    : Texture(path.string(), size, [](SDL_Surface&) { return false; }), file(std::move(path)) {
    all().push_back(this);
    std::ifstream from(file, std::ios::binary);
    std::error_code unknown;
    const auto length = std::filesystem::file_size(file, unknown);
    uint32_t count = 0;
    read(from, &count);
    // A short read ends the loop, so a count that is too high stops with the file. Entries larger
    // than the sheet or the file are left out.
    for (Entry entry; count > 0 && read(from, &entry); --count)
        if (static_cast<float>(entry.width) <= size.x && static_cast<float>(entry.height) <= size.y && entry.bytes <= length)
            cuts[{entry.left, entry.top}] = {entry};
}

SheetTexture::~SheetTexture() { std::erase(all(), this); }

Texture::Part SheetTexture::part(const Box& area) {
    const auto found = cuts.find({area.left, area.top});
    if (found == cuts.end()) {
        if (!area.empty()) reportMissing("picture", file.string());
        return {};
    }
    Cut& cut = found->second;
    cut.asked = true;
    // A cut is packed with one pixel more on each side: an area of 10 by 20 lies from 1, 1 to 11,
    // 21 in a texture of 12 by 22.
    if (!cut.pixels)
        cut.pixels =
            std::make_shared<Texture>(file.string(), Point(cut.entry.width + 2, cut.entry.height + 2),
                                      [file = file, entry = cut.entry](SDL_Surface& into) { return unpack(file, entry, into); });
    return {cut.pixels.get(), {1, 1, 1 + area.width(), 1 + area.height()}};
}

void SheetTexture::tidy() {
    for (auto* sheet : all())
        for (auto& [corner, cut] : sheet->cuts)
            if (!std::exchange(cut.asked, false)) cut.pixels = nullptr;
}
