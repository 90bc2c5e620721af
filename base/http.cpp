/*
 * Runs gets and downloads on one curl multi handle; nothing moves on the line unless poll() is
 * called. A request's address is checked, a Transfer joins the running list, and the caller gets a
 * Later. During poll() curl hands the bytes to take(), which keeps them in memory or writes them
 * to the side file; end() then sets the Later, for a download after the rename. A transfer leaves
 * the list before end(), since listeners may start new requests. Prefetches form a queue in which
 * the end of one starts the next.
 */
#include "base/http.h"

#include "base/files.h"
#include "base/log.h"

#include <cstring>
#include <curl/curl.h>
#include <fcntl.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
// The address as curl wants it, with blanks and foreign letters encoded. Empty when it isn't http or https.
std::string checkedAddress(const std::string& url) {
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
    // Anything but 0 is an error. An address without a scheme fails here too, as no flag lets curl
    // guess one.
    if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), CURLU_URLENCODE | CURLU_ALLOW_SPACE)) return "";
    auto part = [&](CURLUPart which) {
        char* text = nullptr;
        // The text is curl's allocation and must go back through curl_free. When the part is
        // missing the pointer stays null and the copy is empty.
        curl_url_get(parts.get(), which, &text, 0);
        const std::string copy = text ? text : "";
        curl_free(text);
        return copy;
    };
    const auto scheme = part(CURLUPART_SCHEME);
    return scheme == "http" || scheme == "https" ? part(CURLUPART_URL) : "";
}

std::string whyUnwritten(const fs::path& file) {
    // Call this right after the step that failed: errno is copied first, since logging may change
    // it.
    const std::string reason = std::strerror(errno);
    reportUnwritten(file.string(), reason);
    return "can't write the file: " + reason;
}
} // namespace

// One request on its way. The body goes to memory, or to a file beside its target.
struct Http::Transfer {
    const Clock& clock;
    HttpLimits limits;
    CURL* handle = nullptr;
    Millis heard = clock.now(); // when its last byte came, or the other side agreed to a step on the way there
    int steps = 0;
    size_t received = 0;
    char reason[CURL_ERROR_SIZE] = "";
    std::string refusal; // ours, before curl's
    bool unwritten = false;

    std::string body;
    Later<HttpAnswer> answer;

    fs::path target; // empty: no download
    int file = -1;
    std::vector<Later<Download>> waiting;

    ~Transfer() {
        curl_easy_cleanup(handle);
        // The file is still open here when the transfer goes without end(), as when Http is
        // destroyed: the half-written side file is deleted and nobody is told.
        if (file >= 0) finishFile(false);
    }

    // Empty, or why the file isn't there.
    std::string finishFile(bool whole) {
        // The -1 tells the destructor that the file is already dealt with.
        close(std::exchange(file, -1));
        const auto side = sideFile(target);
        // The rename replaces an older file in one step, so a reader finds the old content or the
        // new, never a part. The reason for a failure is taken before unlink, which could change
        // errno.
        if (whole && rename(side.c_str(), target.c_str()) == 0) return "";
        const auto reason = whole ? whyUnwritten(target) : "";
        unlink(side.c_str());
        return reason;
    }

    long status() const {
        long code = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &code);
        return code;
    }

    // Of a network that first wants a sign-in of its own, say: it answers so whatever it is asked for.
    bool isWebPage() const {
        const char* type = nullptr;
        curl_easy_getinfo(handle, CURLINFO_CONTENT_TYPE, &type);
        return type && std::string_view(type).starts_with("text/html");
    }

    // A time above 0 means that the step is done. With https the count goes from 0 to 1 at the
    // connection and to 2 after the TLS handshake, and each rise starts the silence anew.
    void countSteps() {
        int done = 0;
        for (const auto step : {CURLINFO_CONNECT_TIME_T, CURLINFO_APPCONNECT_TIME_T}) {
            curl_off_t time = 0;
            curl_easy_getinfo(handle, step, &time);
            done += time > 0;
        }
        if (std::exchange(steps, done) < done) heard = clock.now();
    }
    bool isSilent() const { return clock.now() - heard >= limits.silence; }

    // Returning false makes onBody abort the transfer. The size is checked before the piece is
    // kept: with a limit of 10, a piece of 3 after 8 bytes makes 11 and is refused whole.
    bool take(std::string_view bytes) {
        heard = clock.now();
        received += bytes.size();
        if (received > limits.bytes) {
            refusal = "larger than allowed";
            return false;
        }
        if (target.empty()) {
            body += bytes;
            return true;
        }
        while (status() == 200 && !bytes.empty()) { // the page that explains an error is not the file
            // A write may take fewer bytes than offered, so the loop cuts off what was taken and
            // goes on with the rest. An interrupted write is tried again.
            const auto written = write(file, bytes.data(), bytes.size());
            if (written < 0 && errno == EINTR) continue;
            if (written <= 0) {
                refusal = whyUnwritten(target);
                unwritten = true;
                return false;
            }
            bytes.remove_prefix(static_cast<size_t>(written));
        }
        return true;
    }

    // Curl passes the size of an element, which is 1, and then the number of them, so the second
    // number alone is the length.
    static size_t onBody(char* data, size_t, size_t size, void* transfer) {
        return static_cast<Transfer*>(transfer)->take({data, size}) ? size : CURL_WRITEFUNC_ERROR;
    }

    std::string errorAfter(CURLcode result) const {
        if (result == CURLE_OK) return "";
        // Our own refusal comes first, because curl would merely say that writing failed. Next is
        // curl's detailed text, then its general one for the code.
        if (!refusal.empty()) return refusal;
        return *reason ? reason : curl_easy_strerror(result);
    }

    void end(CURLcode result) {
        const std::string error = errorAfter(result);
        if (target.empty()) {
            // A 404 is an answer with its status and body, not an error. The status is 0 when the
            // transfer itself failed.
            HttpAnswer finished{.status = error.empty() ? static_cast<int>(status()) : 0, .error = error};
            if (error.empty()) finished.body = std::move(body);
            answer.set(std::move(finished));
            return;
        }
        Download finished{.error = error};
        // A download needs exactly 200, and even then a page of type text/html counts as a
        // failure, so HTML files can't be fetched this way.
        if (error.empty() && status() != 200) finished.error = fmt::format("status {}", status());
        else if (error.empty() && isWebPage()) finished.error = "a web page in its place";
        // Before the listeners are told, so that they find the file in its place.
        const auto reason = finishFile(finished.error.empty());
        if (finished.error.empty()) finished.error = reason;
        finished.unwritten = unwritten || !reason.empty();
        curl_off_t size = -1;
        if (finished) curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
        finished.size = size;
        for (auto& download : waiting) download.set(finished);
    }
};

struct Http::Transfers {
    const Clock& clock;
    const std::string userAgent;
    CURLM* multi = curl_multi_init();
    std::vector<std::unique_ptr<Transfer>> running;

    ~Transfers() {
        // Curl wants its handles out of the multi handle before they are cleaned up, and the multi
        // handle cleaned up last.
        for (auto& transfer : running) curl_multi_remove_handle(multi, transfer->handle);
        running.clear();
        curl_multi_cleanup(multi);
    }

    Transfer* start(const std::string& address, const HttpLimits& limits) {
        // Curl keeps pointers to the transfer and its error buffer, so it lives on the heap, where
        // a growing list doesn't move it.
        auto transfer = std::make_unique<Transfer>(clock, limits);
        CURL* handle = transfer->handle = curl_easy_init();
        // The option call is variadic and converts nothing: the value needs the very type curl
        // expects, hence 1L and the cast to curl_off_t.
        auto set = [handle](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
        set(CURLOPT_URL, address.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https"); // holds for redirects too
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(limits.bytes));
        set(CURLOPT_BUFFERSIZE, 256L << 10); // what one look at the line can bring
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L); // never waits for a name lookup that hangs
        set(CURLOPT_USERAGENT, userAgent.c_str());
        set(CURLOPT_ERRORBUFFER, transfer->reason);
        set(CURLOPT_WRITEFUNCTION, &Transfer::onBody);
        set(CURLOPT_WRITEDATA, transfer.get());
        curl_multi_add_handle(multi, handle);
        return running.emplace_back(std::move(transfer)).get();
    }

    std::unique_ptr<Transfer> take(CURL* handle) {
        const auto found =
            std::find_if(running.begin(), running.end(), [&](auto& transfer) { return transfer->handle == handle; });
        // The handle must belong to a running transfer; the caller then owns it.
        auto transfer = std::move(*found);
        running.erase(found);
        curl_multi_remove_handle(multi, handle);
        return transfer;
    }
};

Http::Http(const Clock& clock, std::string userAgent) {
    // Curl's global setup runs once for the process, with the first Http.
    static const auto ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)ready;
    transfers = std::make_unique<Transfers>(clock, std::move(userAgent));
}

Http::~Http() = default;

Later<HttpAnswer> Http::get(const std::string& url, HttpLimits limits) {
    const auto address = checkedAddress(url);
    if (!address.empty()) return transfers->start(address, limits)->answer;
    Later<HttpAnswer> refused;
    refused.set({.error = "not an http or https address"});
    return refused;
}

Later<Download> Http::download(const std::string& url, const fs::path& folder, const std::string& name, HttpLimits limits) {
    Later<Download> later;
    const auto address = checkedAddress(url);
    if (address.empty() || !Files::plainName(name)) {
        later.set({.error = address.empty() ? "not an http or https address" : "not a plain file name"});
        return later;
    }
    const fs::path target = folder / name;
    // Only the target is compared. A second request for the same file gets the first one's result,
    // even if its address or limits differ.
    for (auto& transfer : transfers->running)
        if (transfer->target == target) {
            transfer->waiting.push_back(later);
            return later;
        }
    // Opened before the request starts, so a disk that refuses costs no traffic. Truncating
    // removes what an earlier try left behind.
    const int file = open(sideFile(target).c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) {
        later.set({.error = whyUnwritten(target), .unwritten = true});
        return later;
    }
    auto* transfer = transfers->start(address, limits);
    // Setting these after start() is early enough, since bytes arrive only during poll().
    transfer->target = target;
    transfer->file = file;
    transfer->waiting.push_back(later);
    return later;
}

void Http::prefetch(const std::string& url, const fs::path& folder, const std::string& name) {
    wishes.push_back({url, folder, name});
    // The wish being fetched stays at the front, so a size of 1 means that the queue was idle.
    // Otherwise the end of the current one leads here.
    if (wishes.size() == 1) fetchNext();
}

void Http::fetchNext() {
    std::error_code none;
    while (!wishes.empty() && fs::exists(wishes.front().folder / wishes.front().name, none)) wishes.pop_front();
    if (wishes.empty()) return;
    const Wish wish = wishes.front();
    download(wish.url, wish.folder, wish.name).then([this, wish](const Download& done) {
        // A failed wish is dropped, not tried again. Disk trouble has already gone through
        // reportUnwritten().
        if (!done && !done.unwritten) log("Not fetched: {}, {}", wish.name, done.error);
        wishes.pop_front();
        fetchNext();
    });
}

bool Http::poll() {
    if (transfers->running.empty()) return false;
    int ready = 0, running = 0, left = 0;
    // With a wait of 0 this just asks whether sockets are ready. The next call runs regardless,
    // because curl has timers of its own to serve.
    curl_multi_poll(transfers->multi, nullptr, 0, 0, &ready);
    curl_multi_perform(transfers->multi, &running);
    while (const CURLMsg* message = curl_multi_info_read(transfers->multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        const auto result = message->data.result; // the message goes with the handle
        // Out of the list first: a listener that asks for the same file again then starts a new
        // transfer instead of joining the finished one.
        transfers->take(message->easy_handle)->end(result);
        ready = 1;
    }
    std::vector<CURL*> silent; // whoever hears of one may ask for more
    for (const auto& transfer : transfers->running) {
        transfer->countSteps();
        if (transfer->isSilent()) silent.push_back(transfer->handle);
    }
    for (CURL* handle : silent) {
        const auto transfer = transfers->take(handle);
        // Set before end(), so that this text wins over curl's.
        transfer->refusal = "no answer in time";
        transfer->end(CURLE_OPERATION_TIMEDOUT);
    }
    return ready > 0;
}
