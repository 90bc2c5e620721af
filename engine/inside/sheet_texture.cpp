/*
 * Reads a table of frames from the sheet's file and makes a small texture for each frame when it
 * is first asked for. The constructor fills the map of cuts, part looks a frame up by its corner,
 * and tidy drops the textures not asked for since its last call. A frame's texture shares the open
 * file through its decoding function, so it can still be decoded after the sheet is gone.
 */
#include "engine/inside/sheet_texture.h"

#include "base/log.h"

#include <SDL_surface.h>
#include <fcntl.h>
#include <lz4.h>
#include <unistd.h>

// It stays open: when the art is made anew meanwhile, the entries still lead to their pixels.
struct SheetTexture::File {
    explicit File(std::filesystem::path file) : path(std::move(file)), handle(open(path.c_str(), O_RDONLY | O_CLOEXEC)) {}
    ~File() {
        if (handle >= 0) close(handle);
    }
    File(const File&) = delete;

    // A file that didn't open has length 0, and its reads fail, so the sheet ends up without
    // frames.
    size_t length() const { return static_cast<size_t>(std::max<off_t>(0, lseek(handle, 0, SEEK_END))); }
    bool read(void* to, size_t bytes, size_t from) const { // on any thread
        // pread takes its own offset and moves no shared position, so threads don't disturb each
        // other.
        return pread(handle, to, bytes, static_cast<off_t>(from)) == static_cast<ssize_t>(bytes);
    }
    // Succeeds only when the unpacked bytes fill the surface exactly, pitch times height. The
    // buffer for packed bytes is kept for each thread and reused.
    bool unpack(const Entry& entry, SDL_Surface& into) const {
        thread_local std::vector<char> packed;
        packed.resize(entry.bytes);
        const int bytes = into.pitch * into.h;
        return read(packed.data(), packed.size(), entry.start) &&
               LZ4_decompress_safe(packed.data(), static_cast<char*>(into.pixels), static_cast<int>(packed.size()), bytes) ==
                   bytes;
    }

    const std::filesystem::path path;

private:
    const int handle;
};

namespace {
std::vector<SheetTexture*>& all() {
    static auto* alive = new std::vector<SheetTexture*>; // some sheets live as long as the program
    return *alive;
}
} // namespace

// The sheet's own decoder always fails: pixels come from its parts alone. Entries larger than the
// sheet or longer than the file are left out, and a short read ends the table.
SheetTexture::SheetTexture(std::filesystem::path path, Point size)
    : Texture(path.string(), size, [](SDL_Surface&) { return false; }), file(std::make_shared<File>(std::move(path))) {
    all().push_back(this);
    const auto length = file->length();
    uint32_t count = 0;
    file->read(&count, sizeof count, 0);
    Entry entry;
    for (size_t at = sizeof count; count > 0 && file->read(&entry, sizeof entry, at); --count, at += sizeof entry)
        if (static_cast<float>(entry.width) <= size.x && static_cast<float>(entry.height) <= size.y && entry.bytes <= length)
            cuts[{entry.left, entry.top}] = {entry};
}

SheetTexture::~SheetTexture() { std::erase(all(), this); }

Texture::Part SheetTexture::part(const Box& area) {
    // The corner must match an entry exactly; a place inside a frame finds nothing.
    const auto found = cuts.find({area.left, area.top});
    if (found == cuts.end()) {
        if (!area.empty()) reportMissing("picture", file->path.string());
        return {};
    }
    Cut& cut = found->second;
    cut.asked = true;
    if (!cut.pixels)
        cut.pixels =
            std::make_shared<Texture>(file->path.string(), Point(cut.entry.width + 2, cut.entry.height + 2),
                                      [file = file, entry = cut.entry](SDL_Surface& into) { return file->unpack(entry, into); });
    // The border shifts the frame by one pixel: a frame of 30 x 20 has a texture of 32 x 22 and
    // lies in it from 1, 1 to 31, 21.
    return {cut.pixels.get(), {1, 1, 1 + area.width(), 1 + area.height()}};
}

void SheetTexture::tidy() {
    // Asking sets the mark and each round clears it, so a frame survives the first round after it
    // was last asked for and goes in the second.
    for (auto* sheet : all())
        for (auto& [corner, cut] : sheet->cuts)
            if (!std::exchange(cut.asked, false)) cut.pixels = nullptr;
}
