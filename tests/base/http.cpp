// Requests and downloads, and servers that behave badly.
#include "base/http.h"
#include "base/files.h"
#include "tests/support/peers.h"
#include "tests/support/quiet_engine.h"
#include <gtest/gtest.h>

#include <thread>

namespace {
struct HttpTest : testing::Test {
    QuietEngine engine;
    HttpPeer server{engine};
    const std::filesystem::path folder = engine.files->temporary;

    // Steps the engine until the answer is there, at most 5000 times. The engine's clock moves by
    // a millisecond each time, and the sleep gives the sockets as much real time. Without an
    // answer the test fails, and the caller gets a value with an error in place of an empty
    // optional.
    template <class T> T wait(Later<T> later) {
        std::optional<T> result;
        later.then([&](T value) { result = std::move(value); });
        for (int i = 0; i < 5000 && !result; ++i) {
            engine.step(1ms);
            if (!result) std::this_thread::sleep_for(1ms);
        }
        EXPECT_TRUE(result) << "no answer";
        return result.value_or(T{.error = "no answer"});
    }
    Download download(const std::string& path, const std::string& name, HttpLimits limits = {}) {
        return wait(engine.http->download(server.address(path), folder, name, limits));
    }
};
} // namespace

// The space has to reach the server as %20, and the %20 in Location must not be escaped again, or
// the peer answers 404. A 404 still hands over its body.
TEST_F(HttpTest, an_answer_has_its_status_and_body) {
    server.answer = [](auto& path) {
        if (path == "/far") return httpPage("", "302 Found", "Location: /near%20by\r\n");
        if (path == "/near%20by") return httpPage("here");
        return httpPage("no such page", "404 Not Found");
    };
    const auto near = wait(engine.http->get(server.address("/near by")));
    EXPECT_TRUE(near.ok());
    EXPECT_EQ(near.body, "here");
    EXPECT_EQ(wait(engine.http->get(server.address("/far"))).body, "here");
    const auto missing = wait(engine.http->get(server.address("/missing")));
    EXPECT_EQ(missing.status, 404);
    EXPECT_EQ(missing.body, "no such page");
}

TEST_F(HttpTest, only_a_whole_file_replaces_the_old_one) {
    const std::string whole(300'000, 'n');
    struct Case {
        const char* what;
        std::string answer;
        HttpLimits limits = {};
    };
    // In "cut short" the answer ends after 200,000 characters, head included, though the body
    // alone has 300,000. The chunk announces ff, which is 255 bytes, and brings three. The
    // redirect to "/" leads back to the path that was asked for.
    const Case cases[] = {
        {"missing", httpPage("no such file", "404 Not Found")},
        {"server's fault", httpPage("sorry", "500 Internal Server Error")},
        {"a page of the network that wants a sign-in first", httpPage("Welcome", "200 OK", "Content-Type: text/html\r\n")},
        {"cut short", httpPage(whole).substr(0, 200'000)},
        {"cut in the middle of a piece", "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\nff\r\nabc"},
        {"no HTTP", "hello"},
        {"leads to a file", httpPage("", "302 Found", "Location: file:///etc/passwd\r\n")},
        {"leads to itself", httpPage("", "302 Found", "Location: /\r\n")},
        {"too large", httpPage(whole), {.bytes = 1000}},
        {"too large, and doesn't say so", "HTTP/1.1 200 OK\r\n\r\n" + whole, {.bytes = 1000}},
        {"never answers", "", {.silence = 50ms}},
    };
    writeFile(folder / "picture.png", "old");
    for (auto& [what, answer, limits] : cases) {
        server.answer = [&](auto&) { return answer; };
        EXPECT_FALSE(download("/", "picture.png", limits)) << what;
        EXPECT_EQ(readFile(folder / "picture.png"), "old") << what;
        // One entry, the old picture: no partial file may stay beside it.
        EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1) << "left over: " << what;
    }
    // The same name works after all those failures, so none of them blocks a later download.
    server.answer = [&](auto&) { return httpPage(whole); };
    const auto done = download("/", "picture.png");
    EXPECT_TRUE(done) << done.error;
    EXPECT_EQ(done.size, 300'000);
    EXPECT_EQ(readFile(folder / "picture.png"), whole);
}

TEST_F(HttpTest, names_and_addresses_that_lead_elsewhere_are_refused) {
    server.answer = [](auto&) { return httpPage("content"); };
    for (const char* name : {"", ".", "..", "../x", "a/b", "/tmp/x", "a\\b", ".hidden", "a b", "Zürich", "a\nb"})
        EXPECT_FALSE(download("/", name)) << name;
    for (const char* url : {"", "file:///etc/passwd", "ftp://127.0.0.1/x", "gopher://127.0.0.1/", "not an address", "http://"})
        EXPECT_FALSE(wait(engine.http->download(url, folder, "x"))) << url;
    // Refused before anything is sent: the peer has seen no request.
    EXPECT_TRUE(server.asked.empty());
    EXPECT_TRUE(listFolder(folder).empty());
}

TEST_F(HttpTest, two_downloads_of_one_file_share_a_transfer) {
    server.answer = [](auto&) { return httpPage("content"); };
    int told = 0;
    // Three downloads start without a step of the engine between them, and the fourth, below,
    // joins them. told counts the three that have a callback here, and the server is asked once
    // for all four.
    for (int i = 0; i < 3; ++i)
        engine.http->download(server.address("/x"), folder, "x").then([&](const Download& done) { told += bool(done); });
    EXPECT_TRUE(download("/x", "x"));
    EXPECT_EQ(told, 3);
    EXPECT_EQ(server.asked.size(), 1u);
}

TEST_F(HttpTest, only_standstill_ends_a_transfer) {
    Line line(server.port());
    line.attach(engine);
    // At 1000 bytes a frame the 100,000 bytes take at least 100 ms, five times the silence
    // allowed. The first request passes because bytes keep coming.
    line.bytesPerFrame = 1000;
    const std::string whole(100'000, 'n');
    server.answer = [&](auto&) { return httpPage(whole); };
    EXPECT_EQ(wait(engine.http->get(line.address(), {.silence = 20ms})).body, whole); // a frame is a millisecond long
    const auto stalled = engine.http->get(line.address(), {.silence = 20ms});
    engine.step(10ms);
    line.stalls = true;
    EXPECT_EQ(wait(stalled).error, "no answer in time");
}

TEST_F(HttpTest, what_nobody_waits_for_comes_one_after_another_and_holds_up_nothing) {
    // The empty answer to /a stands for none, so the prefetches queue behind it. The download of c
    // doesn't wait for its turn, and b is asked for only once a has been given up.
    server.answer = [](auto& path) { return path == "/a" ? "" : httpPage("content"); };
    for (const char* name : {"a", "b", "c"}) engine.http->prefetch(server.address(fmt::format("/{}", name)), folder, name);
    EXPECT_TRUE(download("/c", "c"));
    EXPECT_EQ(server.asked, (std::vector<std::string>{"/a", "/c"}));
    for (int second = 0; second < 40; ++second) engine.step(1s); // the first one never comes
    EXPECT_EQ(server.asked, (std::vector<std::string>{"/a", "/c", "/b"}));
    EXPECT_EQ(listFolder(folder).size(), 2u);
}

TEST_F(HttpTest, a_folder_that_takes_no_files_ends_the_download) {
    server.answer = [](auto&) { return httpPage("content"); };
    // Nothing has made this folder. wait() also fails the test when no answer comes, so the
    // download has to end with an error and not hang.
    EXPECT_FALSE(wait(engine.http->download(server.address(), folder / "none", "x")));
}
