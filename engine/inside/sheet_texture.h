// The pixels of a sheet. A window shows a small part of its sheet, and all sheets together are too much for a phone. So the
// file holds each frame apart, packed in a way that is undone about as fast as memory is copied (art/tool/cut.cpp). A frame is
// decoded when somebody sets it up or draws it, and given back when it hasn't shown for a while.
#pragma once
#include "base/clock.h"
#include "engine/inside/texture.h"

#include <map>

class SheetTexture : public Texture {
public:
    SheetTexture(std::filesystem::path file, Point size);
    ~SheetTexture() override;
    Part part(const Box& area) override;

    // All sheets give back the frames that nobody has asked for since the last time.
    static void tidy();
    static constexpr Millis PATIENCE{3000}; // from one time to the next

    // The file: the number of frames, so many entries, the pixels.
    struct Entry {
        uint32_t left, top, width, height; // on the sheet, without the border of one pixel that the frame brings along
        uint32_t start, bytes;             // in the file
    };

private:
    struct File;
    struct Cut {
        Entry entry;
        std::shared_ptr<Texture> pixels;
        bool asked = false;
    };
    const std::shared_ptr<const File> file;
    std::map<std::pair<float, float>, Cut> cuts; // by their top left corner
};
