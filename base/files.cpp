/*
 * Reads, lists, replaces and locks files, and reports failures by return value instead of
 * exceptions. A write goes to a hidden side file in the target's folder, is brought to the disk
 * and only then renamed over the target.
 */
#include "base/files.h"

#include "base/log.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
fs::path makeFolder(const fs::path& folder) {
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) reportUnwritten(folder.string(), error.message());
    return folder;
}

bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        const auto written = write(file, content.data(), content.size());
        // A signal may interrupt a write before anything is taken, and a write may take only part;
        // both go on with what remains.
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(static_cast<size_t>(written));
    }
    // Must succeed before the rename, or a crash could leave the new name with incomplete content.
    return fdatasync(file) == 0 || errno == EINVAL; // EINVAL: nothing to sync there
}
} // namespace

Files::Files(fs::path packs, fs::path home)
    : packs(std::move(packs)), documents(makeFolder(home / "documents")), temporary(makeFolder(home / "temporary")) {}

bool Files::plainName(std::string_view name) {
    constexpr std::string_view allowed = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-.";
    return !name.empty() && name.size() <= 200 && name.front() != '.' && name.find_first_not_of(allowed) == name.npos;
}

fs::path sideFile(const fs::path& file) { return file.parent_path() / ("." + file.filename().string() + ".part"); }

std::optional<std::string> readFile(const fs::path& file) {
    std::error_code error;
    if (!fs::is_regular_file(file, error)) return {};
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    const std::streamsize size = in.tellg(); // of this file, also when another takes its place now
    if (size < 0) return {};
    std::string content(static_cast<size_t>(size), '\0');
    if (!in.seekg(0).read(content.data(), size)) return {};
    return content;
}

bool writeFile(const fs::path& file, std::string_view content) {
    const auto side = sideFile(file);
    const int out = open(side.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    bool written = out >= 0 && writeAll(out, content);
    // Kept now, as close() and unlink() may change errno.
    int error = written ? 0 : errno;
    if (out >= 0) close(out);
    if (written && rename(side.c_str(), file.c_str()) != 0) written = false, error = errno;
    if (written) return true;
    if (out >= 0) unlink(side.c_str());
    reportUnwritten(file.string(), std::strerror(error));
    return false;
}

std::vector<std::string> listFolder(const fs::path& folder) {
    std::vector<std::string> names;
    std::error_code error;
    // A folder that is missing or can't be read gives the names found so far, possibly none.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (auto name = entry->path().filename().string(); name.front() != '.') names.push_back(std::move(name));
    std::sort(names.begin(), names.end());
    return names;
}

bool removeFile(const fs::path& file) {
    std::error_code error;
    fs::remove(file, error);
    return !error;
}

bool keepForOneself(const fs::path& file) {
    std::error_code toldLater; // by whoever needs the folder
    fs::create_directories(file.parent_path(), toldLater);
    const int lock = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // The lock hangs on the open descriptor, so it stays open on purpose and the system drops the
    // lock when the program ends. Only a lock held elsewhere gives false; if the file can't be
    // opened or locked for another reason, the answer is true.
    return lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}
