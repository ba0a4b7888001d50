/*
 * Runs requests and downloads against a real web server that listens on the loopback address in a
 * thread of the same process. The fixture starts a new server for each test, and the test polls
 * its requests through Frames until they finish or time runs out. The counter "allowed" is shared
 * between both sides: the slow answers go out in pieces of 1000 bytes, and each piece waits until
 * the test has raised the counter far enough. That lets a test hold a transfer midway, look at it
 * and then let it go on or drop it.
 */
#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "platform/files.h"
#include "platform/http.h"
#include "platform/installer.h"

using namespace platform;
using namespace std::chrono_literals;

namespace {

// A frame comes every millisecond; no test waits longer than ten seconds.
template <class Done>
bool Frames(Done done) {
  // The limit is checked between calls only, so done must return quickly and must bear being
  // called many times.
  for (auto end = std::chrono::steady_clock::now() + 10s; std::chrono::steady_clock::now() < end;) {
    if (done()) return true;
    std::this_thread::sleep_for(1ms);
  }
  return false;
}

std::string Text(const HttpRequest& request) {
  // GetBytes is called twice, so it has to return a reference; iterators from two copies would not
  // belong together.
  return {request.GetBytes().begin(), request.GetBytes().end()};
}

class Http : public testing::Test {
 protected:
  httplib::Server server;
  std::thread thread;
  std::string url;
  // Atomic because the test changes it while server threads read it. It starts at 0, which holds
  // back even the first piece.
  std::atomic<int> allowed{0};  // pieces of /slow that may be sent

  void SetUp() override {
    // Echoes the header and the raw body, so the test sees the exact encoding that was sent.
    server.Post("/form", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content(request.get_header_value("Content-Type") + " " + request.body, "text/plain");
    });
    server.Get("/gone", [](const httplib::Request&, httplib::Response& response) {
      response.status = 404;
      response.set_content("a page about it", "text/plain");
    });
    server.Get("/moved",
               [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/text"); });
    server.Get("/to-file", [](const httplib::Request&, httplib::Response& response) {
      response.set_redirect("file:///etc/hostname");
    });
    server.Get("/text", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content("hello " + request.get_param_value("q"), "text/plain");
    });
    // Piece number offset / 1000 waits until "allowed" is greater than that number: at offset 2000
    // it needs at least 3.
    auto piece = [this](size_t offset, httplib::DataSink& sink) {
      while (allowed <= int(offset / 1000)) std::this_thread::sleep_for(1ms);
      return sink.write(std::string(1000, 'x').data(), 1000);
    };
    // The length is announced here, so a client can work out the share it has received.
    server.Get("/slow", [piece](const httplib::Request&, httplib::Response& response) {
      response.set_content_provider(
          4000, "text/plain",
          [piece](size_t offset, size_t, httplib::DataSink& sink) { return piece(offset, sink); });
    });
    server.Get("/slow-unknown", [piece](const httplib::Request&, httplib::Response& response) {
      // Chunked answers carry no total length. The provider is called again at offset 4000, where
      // it ends the answer and sends nothing more.
      response.set_chunked_content_provider("text/plain", [piece](size_t offset, httplib::DataSink& sink) {
        if (offset == 4000) sink.done();
        return offset == 4000 || piece(offset, sink);
      });
    });
    server.set_keep_alive_max_count(1);  // else stopping waits for idle connections
    // The system picks a free port, so runs side by side don't collide. Binding before the thread
    // starts makes the port known here.
    url = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
    // The wait that follows keeps a short test from reaching stop before the server is listening.
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::sleep_for(1ms);
  }
  void TearDown() override {
    // A handler still waiting for its piece would block the join below; 1000 is far more than the
    // four pieces it can ask for.
    allowed = 1000;  // the server ends only after its last answer
    server.stop();
    thread.join();
  }
};

}  // namespace

TEST_F(Http, PostsFieldsInTheirOrder) {
  // The names are not in alphabetical order, so sorting the fields would show in the body.
  HttpRequest request = HttpRequest::Post(url + "/form", {{"m", "b=c&d"}, {"a", "怪 +"}, {"auth", ""}});
  EXPECT_FALSE(request.IsDone());
  ASSERT_TRUE(Frames([&] { return request.IsDone(); }));
  EXPECT_EQ(request.GetError(), "");
  // A space becomes %20 while a real plus becomes %2B, so the two stay distinct, and a field with
  // an empty value keeps its name and equals sign.
  EXPECT_EQ(Text(request), "application/x-www-form-urlencoded m=b%3Dc%26d&a=%E6%80%AA%20%2B&auth=");
  EXPECT_EQ(request.GetProgress(), 1);
}

TEST_F(Http, SaysWhatWentWrong) {
  HttpOptions tight;
  // "hello longer" has 12 bytes, two more than allowed, and none of them may be handed out. The
  // body of a 404 answer, by contrast, stays readable beside the error.
  tight.maxBytes = 10;
  // The requests are all created with the array, before the loop waits for the first. The case
  // with files = true shows that this option covers addresses given directly, not a redirect from
  // a web server to a file.
  struct Case {
    HttpRequest request;
    const char* error;  // a part of it; empty when all is well
    std::string text;
  } cases[] = {
      {HttpRequest::Get(url + "/text?q=" + UrlEncode("你 好")), "", "hello 你 好"},
      {HttpRequest::Get(url + "/moved"), "", "hello "},
      {HttpRequest::Get(url + "/gone"), "404", "a page about it"},
      {HttpRequest::Get(url + "/text?q=longer", tight), "longer than 10 bytes", ""},
      {HttpRequest::Get(url + "/to-file", {.files = true}), "Protocol \"file\"", ""},
      {HttpRequest::Get("file:///etc/hostname"), "Protocol \"file\"", ""},
      {HttpRequest::Get("http://127.0.0.1:1/"), "connect", ""},
      {HttpRequest::Get("not an address"), "URL", ""},
      {HttpRequest(), "no request", ""},
  };
  for (Case& c : cases) {
    ASSERT_TRUE(Frames([&] { return c.request.IsDone(); })) << c.error;
    // An empty expectation needs its own branch, since find("") succeeds in any text and would let
    // every error pass.
    EXPECT_TRUE(*c.error ? c.request.GetError().find(c.error) != std::string::npos
                         : c.request.GetError().empty())
        << c.request.GetError() << " / " << c.error;
    EXPECT_EQ(Text(c.request), c.text);
  }
}

TEST_F(Http, ReadsFilesWhenAskedTo) {
  // The space, percent sign, hash and question mark all mean something in an address. The path is
  // appended unescaped, so it must be taken literally and not cut at "#" or "?".
  std::string path = CacheFolder() + "/地 图/50%#1?.png";
  ASSERT_TRUE(WriteFile(path, "tile"));
  HttpRequest found = HttpRequest::Get("file://" + path, {.files = true});
  HttpRequest missing = HttpRequest::Get("file://" + path + "2", {.files = true});
  ASSERT_TRUE(Frames([&] { return found.IsDone() && missing.IsDone(); }));
  EXPECT_EQ(found.GetError(), "");
  EXPECT_EQ(Text(found), "tile");
  EXPECT_NE(missing.GetError(), "");
}

TEST_F(Http, ProgressMovesWithEveryPiece) {
  for (const char* path : {"/slow", "/slow-unknown"}) {
    // The counter stands at 4 after the first round and would let the second answer through at
    // once.
    allowed = 0;
    HttpRequest request = HttpRequest::Get(url + path);
    float last = 0;
    for (int i = 0; i < 3; ++i) {
      // Lets out exactly one more piece, so any progress beyond "last" comes from it. After three
      // of four pieces the value must still be below 1, even when the total is unknown.
      ++allowed;
      ASSERT_TRUE(Frames([&] { return !request.IsDone() && request.GetProgress() > last; })) << path;
      last = request.GetProgress();
      EXPECT_LT(last, 1);
    }
    ++allowed;
    ASSERT_TRUE(Frames([&] { return request.IsDone(); }));
    EXPECT_EQ(request.GetBytes().size(), 4000u);
  }
}

TEST_F(Http, AnAbandonedRequestDisturbsNoOther) {
  HttpRequest request = HttpRequest::Get(url + "/slow");
  HttpRequest other = HttpRequest::Get(url + "/text");
  request.IsDone();
  // Replaces a transfer that can't have finished, as "allowed" is still 0. Neither its successor
  // nor the request beside it may stall or receive its bytes.
  request = HttpRequest::Get(url + "/text");
  ASSERT_TRUE(Frames([&] { return request.IsDone() && other.IsDone(); }));
  EXPECT_EQ(Text(request), "hello ");
  EXPECT_EQ(Text(other), "hello ");
}

TEST_F(Http, DownloadsToAFile) {
  std::string path = CacheFolder() + "/tmp.apk";
  allowed = 2;
  auto download = DownloadToFile::download(url + "/slow", path);
  // The total is 0 until the server's answer has announced it.
  EXPECT_EQ(download->getTotalBytes(), 0);
  // The server stops after two pieces, so 2000 of 4000 bytes is a steady state and the progress is
  // exactly 0.5.
  ASSERT_TRUE(Frames([&] { return !download->isDone() && download->getDownloadedBytes() == 2000; }));
  EXPECT_EQ(download->getTotalBytes(), 4000);
  EXPECT_EQ(download->getProgress(), 0.5f);
  allowed = 4;
  ASSERT_TRUE(Frames([&] { return download->isDone(); }));
  EXPECT_EQ(download->getError(), "");
  // Destroying a finished download must leave its file in place.
  download.reset();
  EXPECT_EQ(std::filesystem::file_size(path), 4000u);

  // Neither an error page nor half a file stays where an installer is expected.
  download = DownloadToFile::download(url + "/gone", path);
  ASSERT_TRUE(Frames([&] { return download->isDone(); }));
  EXPECT_NE(download->getError(), "");
  // The complete file of the first download lay at this path, and it must be gone as well.
  EXPECT_FALSE(std::filesystem::exists(path));
  // Lowered from 4, so that this transfer stops halfway again.
  allowed = 2;
  download = DownloadToFile::download(url + "/slow", path);
  ASSERT_TRUE(Frames([&] { return !download->isDone() && download->getDownloadedBytes() == 2000; }));
  // Here the object is destroyed in the middle of the transfer, which has to remove the partial
  // file.
  download.reset();
  EXPECT_FALSE(std::filesystem::exists(path));

  // The folder does not exist and is not created for the caller, so the download is done, with an
  // error, before any polling.
  download = DownloadToFile::download(url + "/text", CacheFolder() + "/missing/tmp.apk");
  EXPECT_TRUE(download->isDone());
  EXPECT_NE(download->getError(), "");
}
