// HTTP requests and downloads. http and https only, with limits for silence and size; polled once a frame.
#pragma once
#include "base/task.h"

#include <deque>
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
    Millis silence = 30s; // without a byte; on a slow line a whole answer may take longer
    size_t bytes = 32u << 20;
};

struct Download {
    std::string error;      // empty: the file is there, whole
    int64_t size = -1;      // -1: the server didn't say
    bool unwritten = false; // the disk doesn't take it, as the log knows
    explicit operator bool() const { return error.empty(); }
};

class Http {
public:
    Http(const Clock& clock, std::string userAgent);
    ~Http();
    Later<HttpAnswer> get(const std::string& url, HttpLimits limits = {});

    // Writes beside the target and renames after status 200 and a whole body; any other end leaves an older file as it
    // was. Two downloads to one file share one transfer. The name must be one plain name.
    Later<Download> download(const std::string& url, const std::filesystem::path& folder, const std::string& name,
                             HttpLimits limits = {});
    // For what nobody waits for yet: one file after another, so that the line stays free for the game. One that is there when its
    // turn comes stays as it is.
    void prefetch(const std::string& url, const std::filesystem::path& folder, const std::string& name);
    bool poll(); // true when something happened

private:
    struct Wish {
        std::string url;
        std::filesystem::path folder;
        std::string name;
    };
    void fetchNext();
    std::deque<Wish> wishes; // the first one is being fetched
    struct Transfer;
    struct Transfers;
    std::unique_ptr<Transfers> transfers;
};
