// pellory-tour FOLDER [--film] [CHAPTER ...]: plays all chapters, or some, and writes index.html with all pictures.
// --film leaves every frame of each chapter, with contact sheets, in FOLDER/film/CHAPTER instead.
#include "base/files.h"
#include "base/log.h"
#include "tests/tour/film.h"
#include "tests/tour/start_time.h"
#include "tests/tour/tour.h"

#include <algorithm>
#include <cstdio>

static std::string page(const Tour& tour) {
    // The head is added as it stands, outside fmt::format, so the braces of its styles needn't be
    // doubled. In the figure below they are placeholders: {0} puts the same file name into link,
    // image and caption.
    std::string html = "<!doctype html><meta charset=utf-8><title>Pellory</title><style>body{background:#1E1450;color:#fff;"
                       "font:16px sans-serif}figure{display:inline-block;margin:8px}img{width:600px;display:block}</style>\n";
    for (const auto& picture : tour.pictures)
        html += fmt::format("<figure><a href='{0}'><img src='{0}' loading=lazy></a>{0}</figure>\n", picture.file);
    for (const auto& note : tour.notes) html += "<p>" + note + "\n";
    return html;
}

int main(int count, char** arguments) {
    // measureStart() runs this program again with --start alone. That has to be caught first, or
    // it would be taken for the folder.
    if (count == 2 && arguments[1] == std::string("--start")) return runMeasuredStart();
    const std::filesystem::path folder = count > 1 ? arguments[1] : "build/tour";
    // The names begin after the folder. Without arguments count is 1, both ends are arguments + 1,
    // and the list stays empty, which means all chapters.
    std::vector<std::string> wanted(arguments + std::min(count, 2), arguments + count);
    // The option may stand anywhere after the folder. It is taken out here because the check below
    // would reject it as an unknown chapter.
    const bool filming = std::erase(wanted, "--film") > 0;
    std::filesystem::create_directories(folder);
    setLogListener([](std::string_view) {});
    // The number 40 is used by two chapters, and std::sort leaves the order of equal numbers open.
    std::sort(chapters().begin(), chapters().end(), [](auto& a, auto& b) { return a.number < b.number; });
    for (const auto& name : wanted) {
        if (std::ranges::any_of(chapters(), [&](auto& chapter) { return chapter.name == name; })) continue;
        std::printf("There is no chapter \"%s\". These are there:\n", name.c_str());
        for (const auto& chapter : chapters()) std::printf("  %s\n", chapter.name.c_str());
        return 1;
    }

    Tour tour(folder);
    bool good = true;
    for (auto& chapter : chapters()) {
        if (!wanted.empty() && std::find(wanted.begin(), wanted.end(), chapter.name) == wanted.end()) continue;
        std::printf("%s\n", chapter.name.c_str());
        tour.number = chapter.number;
        try {
            // The Film lives until the end of this statement, so through the whole chapter, and is
            // gone before the next one begins.
            if (filming) chapter.play(*std::make_unique<Film>(folder / "film", chapter));
            else chapter.play(tour);
        } catch (const std::exception& error) {
            // A chapter that throws ends alone: the others still play, and main() returns 1 at the
            // end.
            std::printf("  lost: %s\n", error.what());
            good = false;
        }
    }
    for (const auto& thing : missingThings()) {
        std::printf("missing: %s\n", thing.c_str());
        good = false;
    }
    if (filming) return good ? 0 : 1;
    writeFile(folder / "index.html", page(tour));
    std::printf("%zu pictures in %s\n", tour.pictures.size(), folder.c_str());
    return good ? 0 : 1;
}
