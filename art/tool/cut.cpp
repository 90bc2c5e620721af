// cut SHEET.png SHEET.tsv SHEET.frames: writes a sheet as the game reads it, so that it can decode each frame alone, and fast.
//
// The file holds the number of frames; for each its left, top, width and height on the sheet, and the start and length of its
// pixels in the file; then the pixels. Numbers have 32 bits. Pixels are RGBA with the colours multiplied by alpha, packed
// with LZ4. Each frame brings along one pixel of what lies around it: that makes its edges smooth when it is scaled or turned.
#include <algorithm>
#include <array>
#include <cstdint>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

#include <lz4hc.h>
#include <png.h>

namespace {

using Area = std::array<int, 4>; // left, top, width, height
using Pixel = std::array<uint8_t, 4>;

struct Sheet {
    explicit Sheet(const char* path) {
        png_image png{.version = PNG_IMAGE_VERSION};
        if (!png_image_begin_read_from_file(&png, path)) throw std::runtime_error(png.message);
        png.format = PNG_FORMAT_RGBA;
        width = int(png.width), height = int(png.height);
        pixels.resize(size_t(width) * height);
        if (!png_image_finish_read(&png, nullptr, pixels.data(), 0, nullptr)) throw std::runtime_error(png.message);
    }
    Pixel at(int x, int y) const { return pixels[size_t(std::clamp(y, 0, height - 1)) * width + std::clamp(x, 0, width - 1)]; }
    int width, height;
    std::vector<Pixel> pixels;
};

// Frames that look the same share theirs.
std::set<Area> areas(const char* path) {
    std::set<Area> found;
    std::ifstream table(path);
    std::string line;
    std::getline(table, line); // the sheet's size
    while (std::getline(table, line)) {
        std::istringstream numbers(line.substr(line.find('\t')));
        Area area{};
        for (int& number : area) numbers >> number;
        found.insert(area);
    }
    return found;
}

std::string packed(const Sheet& sheet, const Area& area) {
    const auto [left, top, width, height] = area;
    std::vector<Pixel> pixels;
    for (int y = top - 1; y <= top + height; ++y)
        for (int x = left - 1; x <= left + width; ++x) {
            Pixel pixel = sheet.at(x, y);
            for (int c = 0; c < 3; ++c) pixel[c] = uint8_t((pixel[c] * pixel[3] + 127) / 255);
            pixels.push_back(pixel);
        }
    const int bytes = int(pixels.size() * sizeof(Pixel)), room = LZ4_compressBound(bytes);
    std::string result(room, 0);
    const int length = LZ4_compress_HC(reinterpret_cast<const char*>(pixels.data()), result.data(), bytes, room, 6);
    if (length <= 0) throw std::runtime_error("a frame can't be packed");
    result.resize(length);
    return result;
}

} // namespace

int main(int argc, char** argv) try {
    if (argc != 4) throw std::runtime_error("wants a picture, its table and the file to write");
    const Sheet sheet(argv[1]);
    const auto frames = areas(argv[2]);
    std::vector<uint32_t> head{uint32_t(frames.size())};
    const size_t headBytes = (1 + 6 * frames.size()) * sizeof(uint32_t);
    std::string body;
    for (const Area& area : frames) {
        const auto pixels = packed(sheet, area);
        head.insert(head.end(), area.begin(), area.end());
        head.insert(head.end(), {uint32_t(headBytes + body.size()), uint32_t(pixels.size())});
        body += pixels;
    }
    std::ofstream file(argv[3], std::ios::binary);
    file.write(reinterpret_cast<const char*>(head.data()), std::streamsize(headBytes));
    if (!(file << body).flush()) throw std::runtime_error(std::string("can't write ") + argv[3]);
} catch (const std::exception& error) {
    std::cerr << "cut: " << error.what() << std::endl;
    return 1;
}
