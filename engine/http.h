// HTTP requests and downloads. http and https only, with limits for time and size; polled once a frame.
#pragma once
#include "engine/task.h"

#include <filesystem>
#include <memory>
#include <string>

struct HttpAnswer {
    int status = 0; // 0: no answer, see error
    std::string body;
    std::string error;
    bool ok() const { return status == 200; }
};

struct HttpLimits {
    Millis time = 30s;
    size_t bytes = 32u << 20;
};

struct Download {
    std::string error; // empty: the file is there, whole
    int64_t size = -1; // -1: the server didn't say
    explicit operator bool() const { return error.empty(); }
};

class Http {
public:
    Http();
    ~Http();
    Later<HttpAnswer> get(const std::string& url, HttpLimits limits = {});

    // Writes beside the target and renames after status 200 and a whole body; any other end leaves an older file as it
    // was. Two downloads to one file share one transfer. The name must be one plain name.
    Later<Download> download(const std::string& url, const std::filesystem::path& folder, const std::string& name,
                             HttpLimits limits = {});
    bool poll(); // true when something happened

private:
    struct Transfer;
    struct Transfers;
    std::unique_ptr<Transfers> transfers;
};
