// Folders of the game: packs (read only), documents, and the temporary folder that is kept between runs.
#pragma once
#include "base/record.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Files {
public:
    Files(std::filesystem::path packs, std::filesystem::path home);
    const std::filesystem::path packs, documents, temporary;

    // True for one plain name: letters, digits, "_", "-" and ".", not starting with ".".
    // Names from outside become file names only when they are plain.
    static bool plainName(std::string_view name);
};

std::optional<std::string> readFile(const std::filesystem::path& file);
// Writes beside the target and renames: after a crash the old or the new content is there. False when the disk doesn't take it.
bool writeFile(const std::filesystem::path& file, std::string_view content);
// Where a file grows until it is whole: beside its target, under a name that listFolder() hides.
std::filesystem::path sideFile(const std::filesystem::path& file);
std::vector<std::string> listFolder(const std::filesystem::path& folder); // names in alphabetical order
bool removeFile(const std::filesystem::path& file);                       // a missing file is no error
// Keeps the file, and makes it where it is missing, for this program alone until that ends, however it ends. False: another
// program keeps it.
bool keepForOneself(const std::filesystem::path& file);
