// The pixels of a sheet, as the workshop writes them: here each frame is of one colour (RGBA from the lowest byte up).
#pragma once
#include "base/files.h"
#include "engine/inside/sheet_texture.h"

#include <lz4.h>

// Writes the number of frames, then one Entry for each, then the packed pixels in the same order.
// Each frame is compressed by itself.
inline void writeFrames(const std::filesystem::path& file, const std::vector<std::pair<Box, uint32_t>>& frames) {
    const auto bytesOf = [](const auto& value) { return std::string(reinterpret_cast<const char*>(&value), sizeof value); };
    std::string head = bytesOf(static_cast<uint32_t>(frames.size())), body;
    // The entries hold offsets from the start of the file, so the size of the whole head must be
    // known before the first one is made.
    const size_t headBytes = head.size() + frames.size() * sizeof(SheetTexture::Entry);
    for (const auto& [area, color] : frames) {
        // Two more pixels each way than the area: 10 by 6 becomes 12 by 8, thus 96 pixels or 384
        // bytes.
        const std::vector<uint32_t> pixels(static_cast<size_t>((area.width() + 2) * (area.height() + 2)), color);
        const int bytes = static_cast<int>(4 * pixels.size()), room = LZ4_compressBound(bytes);
        std::string packed(room, 0);
        packed.resize(LZ4_compress_default(reinterpret_cast<const char*>(pixels.data()), packed.data(), bytes, room));
        head += bytesOf(SheetTexture::Entry{uint32_t(area.left), uint32_t(area.top), uint32_t(area.width()),
                                            uint32_t(area.height()), uint32_t(headBytes + body.size()), uint32_t(packed.size())});
        // Added after the entry, whose offset is the body's size so far.
        body += packed;
    }
    writeFile(file, head + body);
}
