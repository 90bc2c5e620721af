// Draws SVG texts on all cores and writes them as pictures (.png, .jpg) or packed sprite sheets (.png and .tsv).
//
// Standard input lists the outputs:
//   picture|card|sheet|atlas <tab> PATH <tab> number of frames
//   then for each frame: NAME <tab> width <tab> height <tab> bytes of the SVG, a line break, the SVG
// Each SVG is MARGIN wider than its frame on every side. What is painted there would be cut off in the game, so
// such frames are named on standard output ("cut NAME"), and so are frames that show nothing ("empty NAME").
// A card is a picture in 256 colours, a third as large as a file. An atlas is a sheet whose frames lose their empty edges; two
// more columns of its table tell how much, left and top.
#include <algorithm>
#include <array>
#include <atomic>
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <memory>
#include <mutex>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <unordered_map>
#include <vector>

#include <jpeglib.h>
#include <librsvg/rsvg.h>
#include <png.h>
#define STB_RECT_PACK_IMPLEMENTATION
#include <stb/stb_rect_pack.h>

namespace {

constexpr int MARGIN = 8;      // around each frame, to see what would be cut off
constexpr int AIR = 2;         // between the frames of a sheet, so that no neighbour shines through
constexpr int MAX_SIDE = 4096; // what every phone's graphics chip can hold

struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba; // not premultiplied
    Pixels() = default;
    Pixels(int w, int h) : width(w), height(h), rgba(size_t(w) * h * 4) {}
    uint8_t* at(int x, int y) { return &rgba[(size_t(y) * width + x) * 4]; }
    const uint8_t* at(int x, int y) const { return &rgba[(size_t(y) * width + x) * 4]; }
};

struct Frame {
    std::string name, svg;
    int width = 0, height = 0;
    int left = 0, top = 0; // what was cut away from an atlas's frame
    Pixels pixels;
    const Frame* same = nullptr; // an earlier frame of the sheet with the same drawing
};

struct Output {
    bool sheet = false, trimmed = false, card = false;
    std::string path;
    std::vector<Frame> frames;
    std::atomic<int> left{0};
};

// Shared by all workers, for the lines on standard output and for main's error messages, so that
// each line stays whole.
std::mutex reporting;
void report(const std::string& what, const Output& output, const Frame& frame) {
    std::lock_guard lock(reporting);
    std::cout << what << '\t' << output.path << '\t' << frame.name << std::endl;
}

// How strongly the SVG paints outside of its frame (0 to 255).
int paintOutside(const uint8_t* argb, int stride, int width, int height) {
    int strongest = 0;
    for (int y = 0; y < height + 2 * MARGIN; ++y)
        for (int x = 0; x < width + 2 * MARGIN; ++x) {
            // Jumps over the frame itself, as only the margin counts. With a width of 100, x goes
            // from 8 to 108 in the frame's rows, so columns 0 to 7 and 108 to 115 are read; the
            // rows above and below are read in full.
            if (x == MARGIN && y >= MARGIN && y < height + MARGIN) x += width;
            // Byte 3 of a pixel is its alpha where the lowest byte of a number comes first in
            // memory.
            strongest = std::max<int>(strongest, argb[y * stride + x * 4 + 3]);
        }
    return strongest;
}

void trim(Frame& frame) {
    // Starts inside out, so that the first visible pixel sets all four edges. Right and bottom lie
    // one past the last such pixel: art in columns 5 to 9 gives left 5, right 10 and a width of 5.
    // Alpha up to 3 counts as nothing.
    int left = frame.width, top = frame.height, right = 0, bottom = 0;
    for (int y = 0; y < frame.height; ++y)
        for (int x = 0; x < frame.width; ++x)
            if (frame.pixels.at(x, y)[3] > 3) {
                left = std::min(left, x), right = std::max(right, x + 1);
                top = std::min(top, y), bottom = std::max(bottom, y + 1);
            }
    // Nothing visible: the frame keeps its full size and its offsets of 0, so it still has a place
    // on the sheet.
    if (right <= left) return;
    Pixels rest(right - left, bottom - top);
    for (int y = 0; y < rest.height; ++y) std::copy_n(frame.pixels.at(left, top + y), size_t(rest.width) * 4, rest.at(0, y));
    frame.left = left, frame.top = top, frame.width = rest.width, frame.height = rest.height;
    frame.pixels = std::move(rest);
}

void draw(const Output& output, Frame& frame) {
    GError* error = nullptr;
    GFile* base = g_file_new_for_path("./drawing.svg"); // an SVG may show pictures below the working folder
    // The stream reads straight from frame.svg without a copy, so the text has to stay untouched
    // until the stream is released below.
    GInputStream* text = g_memory_input_stream_new_from_data(frame.svg.data(), gssize(frame.svg.size()), nullptr);
    RsvgHandle* svg = rsvg_handle_new_from_stream_sync(text, base, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error);
    const int width = frame.width + 2 * MARGIN, height = frame.height + 2 * MARGIN;
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* cairo = cairo_create(surface);
    // The document is fitted into the frame with its margins, so art that leaves the frame lands
    // in the margin, where paintOutside() finds it.
    const RsvgRectangle whole{0, 0, double(width), double(height)};
    if (!svg || !rsvg_handle_render_document(svg, cairo, &whole, &error))
        throw std::runtime_error(frame.name + ": " + (error ? error->message : "can't be drawn"));
    // Cairo may still hold back drawing; the pixels can be read only after this.
    cairo_surface_flush(surface);

    const uint8_t* argb = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    frame.pixels = Pixels(frame.width, frame.height);
    bool empty = true;
    for (int y = 0; y < frame.height; ++y) {
        // The stride counts bytes, so the row is found before the cast, and the margin's columns
        // are skipped as whole pixels after it.
        auto* from = reinterpret_cast<const uint32_t*>(argb + (y + MARGIN) * stride) + MARGIN;
        uint8_t* to = frame.pixels.at(0, y);
        for (int x = 0; x < frame.width; ++x, to += 4) {
            // Cairo keeps a pixel as one number with alpha in the top eight bits, then red, green
            // and blue. Where alpha is 0 nothing is written, as Pixels starts out filled with
            // zeros.
            const uint32_t p = from[x], a = p >> 24;
            if (!a) continue;
            empty = false;
            // Takes the multiplication by alpha back out, with a/2 added to round to the nearest.
            // A stored 64 with alpha 128 becomes (64 * 255 + 64) / 128 = 128. The shift of 16, 8
            // and 0 picks red, green and blue in turn.
            for (int c = 0; c < 3; ++c) to[c] = uint8_t(std::min(255u, (((p >> (16 - 8 * c)) & 255) * 255 + a / 2) / a));
            to[3] = uint8_t(a);
        }
    }
    // Frames marked as the same as an earlier one aren't drawn, so a drawing is reported once for
    // its output, under the name of its first frame.
    if (empty) report("empty", output, frame);
    // Faint paint in the margin, up to 40 of 255, is let through.
    if (paintOutside(argb, stride, frame.width, frame.height) > 40) report("cut", output, frame);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    g_object_unref(svg);
    g_object_unref(text);
    g_object_unref(base);
    frame.svg.clear();
    // Comes last because it changes the frame's width and height, by which the surface was read
    // and its margin checked.
    if (output.trimmed) trim(frame);
}

// Gives transparent pixels next to the art its colour: scaled sprites would show dark edges otherwise.
void bleed(Pixels& picture) {
    std::vector<std::pair<uint8_t*, uint32_t>> found;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            uint8_t* p = picture.at(x, y);
            // Only the colour of such a pixel changes, its alpha stays 0. So it never serves as a
            // source for others, and the colour spreads by exactly one pixel.
            if (p[3]) continue;
            unsigned sum[3] = {}, n = 0;
            for (int v = std::max(0, y - 1); v <= std::min(picture.height - 1, y + 1); ++v)
                for (int u = std::max(0, x - 1); u <= std::min(picture.width - 1, x + 1); ++u)
                    if (const uint8_t* q = picture.at(u, v); q[3]) {
                        for (int c = 0; c < 3; ++c) sum[c] += q[c];
                        ++n;
                    }
            // Packs the mean of the visible neighbours into one number, red lowest. Two neighbours
            // with a red of 200 and 100 give 150. Pixels without a visible neighbour keep what
            // they had.
            if (n) found.emplace_back(p, sum[0] / n | sum[1] / n << 8 | sum[2] / n << 16);
        }
    for (auto [p, colour] : found)
        for (int c = 0; c < 3; ++c) p[c] = uint8_t(colour >> (8 * c));
}

// Closes the file on every way out of a writer, also when an exception leaves it.
struct File {
    explicit File(const std::string& path) : handle(std::fopen(path.c_str(), "wb")) {
        if (!handle) throw std::runtime_error("can't write " + path);
    }
    ~File() { std::fclose(handle); }
    std::FILE* handle;
};

void writePng(const std::string& path, const Pixels& picture) {
    // A picture without any transparency is stored as plain RGB, which leaves out the alpha
    // channel.
    bool opaque = true;
    for (size_t i = 3; opaque && i < picture.rgba.size(); i += 4) opaque = picture.rgba[i] == 255;
    File file(path);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    // Libpng reports a failure by jumping back to this point, where it turns into an exception
    // that the worker in main() catches.
    if (setjmp(png_jmpbuf(png))) throw std::runtime_error("can't write " + path);
    png_init_io(png, file.handle);
    png_set_IHDR(png, info, picture.width, picture.height, 8, opaque ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_RGB_ALPHA,
                 PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(png, 6);
    png_write_info(png, info);
    // The rows in memory still have four bytes for each pixel; this makes libpng drop the fourth
    // as it writes.
    if (opaque) png_set_filler(png, 0, PNG_FILLER_AFTER);
    for (int y = 0; y < picture.height; ++y) png_write_row(png, picture.at(0, y));
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
}

// Writes the picture in the 256 colours that serve it best: the group of colours that differ most is split again and again.
void writeCard(const std::string& path, const Pixels& picture) {
    struct Colour {
        std::array<uint8_t, 4> value;
        double count;
    };
    // First maps each different pixel value to its index in colours, later to its index in the
    // palette. Alpha is part of the value, so the same colour at two strengths counts as two.
    std::unordered_map<uint32_t, int> place;
    std::vector<Colour> colours;
    const size_t size = size_t(picture.width) * picture.height;
    const auto* pixels = reinterpret_cast<const uint32_t*>(picture.rgba.data());
    for (size_t i = 0; i < size; ++i) {
        auto [found, isNew] = place.try_emplace(pixels[i], int(colours.size()));
        if (isNew) colours.push_back({std::bit_cast<std::array<uint8_t, 4>>(pixels[i]), 0});
        ++colours[found->second].count;
    }

    // A stretch of colours, from begin up to but without end, that will share one palette entry.
    // The groups never overlap and together cover all colours, so splitting one leaves the others'
    // stretches valid.
    struct Group {
        size_t begin, end;
        int channel;
        double spread;
        std::array<double, 4> mean;
    };
    // Finds the channel in which a group differs most. Spread is the sum of squared distances from
    // the mean, weighted by pixels: a value of 10 once and 20 three times has mean 17.5 and spread
    // 1300 - 70 * 70 / 4 = 75. It starts at -1, so that even a group of one colour gets a channel.
    auto measured = [&](size_t begin, size_t end) {
        Group group{begin, end, 0, -1, {}};
        double all = 0;
        for (size_t i = begin; i < end; ++i) all += colours[i].count;
        for (int c = 0; c < 4; ++c) {
            double sum = 0, squares = 0;
            for (size_t i = begin; i < end; ++i)
                sum += colours[i].value[c] * colours[i].count,
                    squares += double(colours[i].value[c]) * colours[i].value[c] * colours[i].count;
            group.mean[c] = sum / all;
            if (const double spread = squares - sum * sum / all; spread > group.spread) group.spread = spread, group.channel = c;
        }
        return group;
    };
    std::vector<Group> groups{measured(0, colours.size())};
    while (groups.size() < 256) {
        auto widest = std::max_element(groups.begin(), groups.end(), [](auto& a, auto& b) { return a.spread < b.spread; });
        // A copy, because the entry is overwritten before its old end is needed for the second
        // half, and push_back() may move the whole list.
        const Group group = *widest;
        const auto begin = colours.begin() + group.begin, end = colours.begin() + group.end;
        // Reorders colours within this group only. From here on the indexes in place no longer
        // fit; they are replaced once the palette stands.
        const auto middle = std::partition(
            begin, end, [&](const Colour& colour) { return colour.value[group.channel] <= group.mean[group.channel]; });
        // If even the widest group hardly differs, none is worth a split. Two colours seen once
        // each and one step apart in a channel have a spread of 0.5 there and may share an entry.
        // The other checks keep a group from becoming empty, as its mean would divide by zero.
        if (group.spread < 1 || middle == begin || middle == end) break;
        *widest = measured(group.begin, middle - colours.begin());
        groups.push_back(measured(middle - colours.begin(), group.end));
    }

    std::vector<png_color> palette;
    std::vector<png_byte> alphas;
    for (size_t g = 0; g < groups.size(); ++g) {
        auto channel = [&](int c) { return png_byte(std::lround(groups[g].mean[c])); };
        palette.push_back({channel(0), channel(1), channel(2)});
        alphas.push_back(channel(3));
        // From now on place leads from a pixel value to its palette entry.
        for (size_t i = groups[g].begin; i < groups[g].end; ++i) place[std::bit_cast<uint32_t>(colours[i].value)] = int(g);
    }
    std::vector<png_byte> indexes(size);
    // One byte is enough, as there are at most 256 groups.
    for (size_t i = 0; i < size; ++i) indexes[i] = png_byte(place[pixels[i]]);

    File file(path);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    if (setjmp(png_jmpbuf(png))) throw std::runtime_error("can't write " + path);
    png_init_io(png, file.handle);
    png_set_IHDR(png, info, picture.width, picture.height, 8, PNG_COLOR_TYPE_PALETTE, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_PLTE(png, info, palette.data(), int(palette.size()));
    // Gives each palette entry its own alpha, so a card can be partly transparent.
    png_set_tRNS(png, info, alphas.data(), int(alphas.size()), nullptr);
    png_set_compression_level(png, 9);
    png_write_info(png, info);
    for (int y = 0; y < picture.height; ++y) png_write_row(png, &indexes[size_t(y) * picture.width]);
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
}

void writeJpeg(const std::string& path, const Pixels& picture) {
    File file(path);
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    jpeg_stdio_dest(&jpeg, file.handle);
    jpeg.image_width = picture.width;
    jpeg.image_height = picture.height;
    jpeg.input_components = 4;
    // The fourth byte is skipped, so alpha is lost: a transparent pixel shows the colour stored
    // with it, black where nothing was drawn.
    jpeg.in_color_space = JCS_EXT_RGBX;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 90, TRUE);
    // Has to follow jpeg_set_defaults(), which would store colour at half the resolution in both
    // directions.
    jpeg.comp_info[0].h_samp_factor = jpeg.comp_info[0].v_samp_factor = 1; // keeps red outlines sharp
    jpeg.optimize_coding = TRUE;
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = 0; y < picture.height; ++y) {
        auto* row = const_cast<uint8_t*>(picture.at(0, y));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
}

// The smallest sheet that holds all rectangles.
std::pair<int, int> pack(std::vector<stbrp_rect>& rects, const std::string& path) {
    long area = 0;
    int widest = 0;
    for (auto& r : rects) area += long(r.w) * r.h, widest = std::max(widest, int(r.w));
    std::vector<stbrp_rect> best;
    std::pair<int, int> size{0, 0};
    // Tries widths from a little narrower than a square up to the limit and keeps the smallest
    // area. Rectangles of 1,000,000 pixels in all start at 800, then 832 and so on, but never
    // below the widest one. Each rectangle includes AIR at its right and bottom, so the limit may
    // be larger by AIR, which is taken off again at the end.
    for (int width = std::max<int>(widest, int(std::sqrt(area) * 0.8)); width <= MAX_SIDE + AIR; width += 32) {
        // Packing writes positions into the rectangles, so each width gets a fresh copy.
        auto trial = rects;
        // With as many nodes as the target is wide, the packer can work with exact widths.
        std::vector<stbrp_node> nodes(width);
        stbrp_context context;
        stbrp_init_target(&context, width, MAX_SIDE + AIR, nodes.data(), width);
        if (!stbrp_pack_rects(&context, trial.data(), int(trial.size()))) continue;
        int right = 0, bottom = 0;
        for (auto& r : trial) right = std::max(right, r.x + r.w), bottom = std::max(bottom, r.y + r.h);
        if (best.empty() || long(right) * bottom < long(size.first) * size.second) best = trial, size = {right, bottom};
    }
    if (best.empty()) throw std::runtime_error("the frames don't fit into one sheet: " + path);
    rects = best;
    return {size.first - AIR, size.second - AIR};
}

void writeSheet(Output& output) {
    std::vector<stbrp_rect> rects;
    // The id is the frame's index. Frames that repeat an earlier one get no rectangle of their
    // own.
    for (size_t i = 0; i < output.frames.size(); ++i)
        if (const Frame& f = output.frames[i]; !f.same) rects.push_back({.id = int(i), .w = f.width + AIR, .h = f.height + AIR});
    auto [width, height] = pack(rects, output.path);
    // The binary search below needs the ids in order. They can have gaps: if frame 1 repeats frame
    // 0, the ids are 0 and 2.
    std::sort(rects.begin(), rects.end(), [](auto& a, auto& b) { return a.id < b.id; });

    Pixels sheet(width, height);
    std::ofstream table(output.path + ".tsv");
    table << width << '\t' << height << '\n';
    for (const Frame& frame : output.frames) {
        // A repeated frame has its own name in the table but the place, size and offsets of the
        // drawn one, as only that one was trimmed.
        const Frame& drawn = frame.same ? *frame.same : frame;
        const int id = int(&drawn - output.frames.data());
        const auto rect = *std::lower_bound(rects.begin(), rects.end(), id, [](auto& r, int i) { return r.id < i; });
        table << frame.name << '\t' << rect.x << '\t' << rect.y << '\t' << drawn.width << '\t' << drawn.height;
        if (output.trimmed) table << '\t' << drawn.left << '\t' << drawn.top;
        table << '\n';
        if (!frame.same)
            for (int y = 0; y < frame.height; ++y)
                std::copy_n(frame.pixels.at(0, y), size_t(frame.width) * 4, sheet.at(rect.x, rect.y + y));
    }
    // Runs on the whole sheet, so the gaps of AIR next to a sprite also take on its colour.
    bleed(sheet);
    writePng(output.path + ".png", sheet);
}

// Runs once for each output, in the worker that finishes its last frame. Pictures and cards use
// their first frame only.
void write(Output& output) {
    if (output.sheet) return writeSheet(output);
    if (output.card) return writeCard(output.path, output.frames[0].pixels);
    const bool jpeg = output.path.ends_with(".jpg");
    if (!jpeg) bleed(output.frames[0].pixels);
    (jpeg ? writeJpeg : writePng)(output.path, output.frames[0].pixels);
}

// Outputs are held by pointer because their atomic counter can't be moved, and because the jobs in
// main() keep their addresses.
std::vector<std::unique_ptr<Output>> read(std::istream& in) {
    std::vector<std::unique_ptr<Output>> outputs;
    for (std::string line; std::getline(in, line);) {
        auto output = std::make_unique<Output>();
        std::istringstream head(line);
        std::string kind, count;
        std::getline(head, kind, '\t');
        std::getline(head, output->path, '\t');
        // Without a number here stoul() throws, and the program ends before it draws anything.
        std::getline(head, count);
        output->card = kind == "card";
        output->trimmed = kind == "atlas";
        output->sheet = kind == "sheet" || output->trimmed;
        // Gets its final size at once, as the frames point at each other through same and must not
        // move afterwards.
        output->frames.resize(std::stoul(count));
        for (size_t i = 0; i < output->frames.size(); ++i) {
            Frame& frame = output->frames[i];
            std::getline(in, frame.name, '\t');
            size_t bytes = 0;
            in >> frame.width >> frame.height >> bytes;
            // Takes the line break before the SVG. The SVG is then read by its length, so it may
            // hold tabs and line breaks; whatever comes next in the list follows its last byte
            // directly.
            in.get();
            frame.svg.resize(bytes);
            in.read(frame.svg.data(), std::streamsize(bytes));
            // The search starts at the front and stops at the first match, so same leads to a
            // frame that is drawn itself, never to another repeated one.
            for (size_t j = 0; j < i && !frame.same; ++j)
                if (const Frame& f = output->frames[j]; f.width == frame.width && f.height == frame.height && f.svg == frame.svg)
                    frame.same = &f;
        }
        // One check is enough, since a stream that has failed stays failed.
        if (!in) throw std::runtime_error("the list of drawings ends early");
        outputs.push_back(std::move(output));
    }
    return outputs;
}

} // namespace

int main(int argc, char** argv) try {
    auto outputs = read(std::cin);
    struct Job {
        Output* output;
        Frame* frame;
    };
    // Built in full before the first worker starts. Otherwise an output's counter could reach zero
    // while some of its frames were still to be added.
    std::vector<Job> jobs;
    for (auto& output : outputs) {
        for (Frame& frame : output->frames)
            if (!frame.same) jobs.push_back({output.get(), &frame}), ++output->left;
    }
    // Largest first, so that no long drawing starts at the end while the other workers have
    // nothing left to do.
    std::stable_sort(jobs.begin(), jobs.end(), [](const Job& a, const Job& b) {
        return long(a.frame->width) * a.frame->height > long(b.frame->width) * b.frame->height;
    });

    std::atomic<size_t> next{0};
    std::atomic<bool> failed{false};
    std::vector<std::thread> workers;
    for (int i = 0, n = argc > 1 ? std::stoi(argv[1]) : 4; i < n; ++i)
        workers.emplace_back([&] {
            // The atomic counter hands each job to exactly one worker.
            for (size_t j; (j = next++) < jobs.size();) try {
                    draw(*jobs[j].output, *jobs[j].frame);
                    // Just one worker sees zero, after all frames of the output are drawn. A frame
                    // that throws isn't counted down, so its output is never written, while the
                    // other outputs go on.
                    if (--jobs[j].output->left == 0) {
                        write(*jobs[j].output);
                        // Releases the pixels at once, so finished outputs don't pile up in
                        // memory.
                        jobs[j].output->frames.clear();
                    }
                } catch (const std::exception& error) {
                    std::lock_guard lock(reporting);
                    std::cerr << jobs[j].output->path << ": " << error.what() << std::endl;
                    failed = true;
                }
        });
    for (auto& worker : workers) worker.join();
    return failed;
} catch (const std::exception& error) {
    std::cerr << "draw: " << error.what() << std::endl;
    return 1;
}
