// Single files from the network, and descriptions of packages.
#include <httplib.h>

#include <filesystem>
#include <thread>

#include "core/codec/base64.h"
#include "core/save/expire_cache.h"
#include "engine/draw/texture.h"
#include "kit/kit.h"
#include "mutate.h"
#include "places.h"
#include "platform/files.h"
#include "res/file_downloader.h"
#include "res/file_sys.h"
#include "res/icons.h"
#include "res/package_index.h"

namespace game {
namespace {

// Downloads from a small HTTP server on a thread of its own. Ask puts a request to the downloader,
// whose callback adds to results, and Next runs frames until one more result is there.
class FileDownloaderTest : public kit::ScreenTest {
 protected:
  using Result = Ref<FileDownloadContext>;
  httplib::Server server;
  std::thread thread;
  String url;
  // Atomic, because the server's threads use them while the test sets and reads them. The first
  // requests, as many as failures says, are refused: with 2, the third is the first to get a 200.
  std::atomic<int> asked = 0, failures = 0;
  std::vector<Result> results;

  FileDownloaderTest() {
    std::filesystem::remove_all(platform::CacheFolder() + "/expire");
    // The tests' calendar begins at day 20000, whatever the real date is.
    ExpireCache::Forget(20000);
    server.Get("/.*", [this](const httplib::Request& request, httplib::Response& response) {
      response.status = ++asked <= failures ? 503 : 200;
      response.set_content(request.path == "/picture" ? Picture() : "hello " + request.path, "text/plain");
    });
    server.set_keep_alive_max_count(1);
    // The port is bound before the thread starts, so the address is known here and no fixed port
    // can be taken already.
    url = Concat("http://127.0.0.1:", server.bind_to_any_port("127.0.0.1"), "/");
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  ~FileDownloaderTest() override {
    server.stop();
    // The thread returns only once the server has stopped, and it must be joined before its member
    // is destroyed, or the program would be terminated.
    thread.join();
    ExpireCache::Forget();
  }
  static std::string Picture() {
    auto file = platform::ReadFile(BUILD_DIR "/content/ui/common/close.png");
    return std::string(AsText(file.value()));
  }
  void Ask(const char* name, FileDownloadType type, const char* cache = nullptr, int retry = 0) {
    FileDownloader::Download(
        url + name, type, [this](FileDownloadContext& done) { results.push_back(&done); }, cache, retry);
  }
  // Waits for a result that arrives after this call; one that Ask has delivered at once is already
  // counted in before and has to be read from results. After about 5000 tries it gives an empty
  // context, so that callers can still look into it while the test fails.
  Result Next() {
    size_t before = results.size();
    for (int i = 0; i < 5000 && results.size() == before; ++i) {
      Frames();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(results.size(), before + 1);
    return results.size() > before ? results[before] : New<FileDownloadContext>();
  }
};

TEST_F(FileDownloaderTest, AsksTheNetworkAsOftenAsAllowed) {
  struct Case {
    int failures, retry, asked;
    bool arrives, hasError;
  };
  // A retry of 2 allows three requests: two are refused, the third brings the bytes, and the error
  // of the earlier ones still stands beside them. A retry of -1 allows none, and the download ends
  // with neither bytes nor error.
  for (Case c : {Case{0, 0, 1, true, false},
                 {1, 0, 1, false, true},
                 {2, 2, 3, true, true},
                 {0, -1, 0, false, false}}) {
    asked = 0;
    failures = c.failures;
    // Each refused request reports an error of its own: with 2 failures and a retry of 2, min(2,
    // 3) = 2 are expected.
    for (int i = 0; i < std::min(c.failures, c.retry + 1); ++i) ExpectError("HTTP status 503");
    Ask("a", FileDownloadType::Binary, nullptr, c.retry);
    Result done = Next();
    EXPECT_EQ(asked, c.asked);
    EXPECT_EQ(done->bytes, c.arrives ? std::optional(AsBytes("hello /a")) : std::nullopt);
    EXPECT_EQ(!done->error.IsNone(), c.hasError);
  }
}

TEST_F(FileDownloaderTest, OneAfterTheOtherEvenWhenACallbackFails) {
  ExpectError("broken screen");
  FileDownloader::Download(url + "a", FileDownloadType::Binary,
                           [](FileDownloadContext&) { throw Fault("broken screen"); });
  Ask("b", FileDownloadType::Binary);
  Ask("c", FileDownloadType::Binary);
  EXPECT_EQ(Next()->url, url + "b");
  // Only a and b have reached the server when b's answer is delivered; c waits for its turn.
  EXPECT_EQ(asked, 2);
  EXPECT_EQ(Next()->url, url + "c");
}

// The first download is saved on day 20000. Each later use must renew the copy, so that it counts
// as today's on days 20002 and 20004 too, and the server is asked only once in all.
TEST_F(FileDownloaderTest, ACopyOfAnEarlierDayServesAndLivesOn) {
  String key = FileDownloader::GetCacheKey(url + "a", "icons"), path;
  // The key is the cache's name, a slash and the MD5 of the address.
  EXPECT_EQ(FileDownloader::GetCacheKey("abc", "icons"), "icons/900150983cd24fb0d6963f7d28e17f72");
  Ask("a", FileDownloadType::Binary, "icons");
  Next();
  bool isToday = false;
  for (int day : {20000, 20002, 20004}) {  // a copy of the first day alone would be gone by the last
    ExpireCache::Forget(day);
    Ask("a", FileDownloadType::Binary, "icons");
    EXPECT_EQ(Next()->bytes, AsBytes("hello /a"));
    Frames();
    EXPECT_TRUE(ExpireCache::TryGetPath(key, path, isToday));
    EXPECT_TRUE(isToday) << day;
  }
  EXPECT_EQ(asked, 1);
}

TEST_F(FileDownloaderTest, ATextureInUseIsGivenAtOnce) {
  Ask("picture", FileDownloadType::Texture);
  Ref<Texture> texture = Next()->texture;
  ASSERT_TRUE(texture);
  EXPECT_GT(texture->Width(), 0);
  Ask("picture", FileDownloadType::Texture);
  // Read without Next, since the answer must have come within Ask, before any frame.
  ASSERT_EQ(results.size(), 2u);
  EXPECT_EQ(results[1]->texture, texture);
  texture = nullptr;
  // The results hold the texture as well; only when they are gone, too, is it out of use and has
  // to be fetched again, as the second request shows.
  results.clear();
  Ask("picture", FileDownloadType::Texture);
  EXPECT_TRUE(results.empty());
  EXPECT_TRUE(Next()->texture);
  EXPECT_EQ(asked, 2);
}

TEST_F(FileDownloaderTest, ACopyThatIsNoPictureIsFetchedAnew) {
  // Stored under the very key that the download looks up, so the spoilt copy is found first.
  ExpireCache::Save(FileDownloader::GetCacheKey(url + "picture", "icons"), AsBytes("half a pic"));
  Ask("picture", FileDownloadType::Texture, "icons");
  EXPECT_TRUE(Next()->texture);
}

// A negative crc, a package without files, and a list of dependences that is once missing and once
// empty: all of this must come back unchanged when it is written.
const char* const kPackages = R"({"packages":{
  "ui":{"dlcType":1,"files":{"a.png":{"crc":5},"b.png":{"crc":-6}},"dependences":["base"]},
  "base":{"dlcType":0,"files":{"c.txt":{"crc":7}}},
  "empty":{"dlcType":0,"files":{},"dependences":[]}}})";

Ref<FileSys> Read(std::string_view text) {
  auto files = New<FileSys>();
  files->FromJson(BonDocument::FromJsonString(text));
  return files;
}

TEST(FileSysTest, ReadsWhatItWrites) {
  Ref<FileSys> files = Read(kPackages);
  EXPECT_EQ(files->ToJson().ToJsonString(), BonDocument::FromJsonString(kPackages).ToJsonString());
  // A second reading adds to the first: base and empty stay, while ui is replaced as a whole and
  // has one file instead of two.
  files->FromJson(BonDocument::FromJsonString(R"({"packages":{"ui":{"files":{"d":{}}}}})"));
  EXPECT_EQ(files->packages.Count(), 3);
  EXPECT_EQ(files->packages.Get("ui")->files.Count(), 1);
}

TEST(FileSysTest, RemembersEveryAnswer) {
  Ref<FileSys> files = Read(kPackages);
  EXPECT_EQ(files->GetFileDesc("c.txt")->pak->name, "base");
  // This miss is remembered, too. The package read next does bring the file, yet the answer stays
  // the same, so packages have to be read before their files are asked for.
  EXPECT_FALSE(files->GetFileDesc("new"));
  files->FromJson(BonDocument::FromJsonString(R"({"packages":{"more":{"files":{"new":{"crc":1}}}}})"));
  EXPECT_FALSE(files->GetFileDesc("new"));
}

// The comparison goes one way: it names packages of mine that are new or different from the
// other's. One that only the other has, like the removed base, is not named.
TEST(FileSysTest, TellsWhatChanged) {
  using Names = std::set<String>;
  auto changed = [](const std::function<void(FileSys&)>& change) {
    Ref<FileSys> mine = Read(kPackages);
    change(*mine);
    return mine->GetDiff(*Read(kPackages));
  };
  EXPECT_EQ(changed([](FileSys&) {}), Names{});
  EXPECT_EQ(changed([](FileSys& f) { f.packages.Remove("base"); }), Names{});
  EXPECT_EQ(changed([](FileSys& f) { f.packages.Get("ui")->files.Remove("a.png"); }), Names{"ui"});
  EXPECT_EQ(changed([](FileSys& f) { f.packages.Get("base")->files.Get("c.txt")->crc = 8; }), Names{"base"});
  EXPECT_EQ(changed([](FileSys& f) { f.packages.Set("new", New<PackageDesc>()); }), Names{"new"});
}

TEST(PackageIndex, AHashThatIsNoNameOfAFileIsRefused) {
  // In turn: empty, a single digit, letters that are not hexadecimal, a capital, two kinds of path
  // separator, and an ending.
  for (const char* hash : {"", "3", "zz12", "3F12", "3f/../x", "3f\\x", "3f12.done"}) {
    BonDocument pak{{"name", "a"}, {"hash", hash}, {"ress", BonArray()}, {"dependences", BonArray()}};
    EXPECT_THROW(PakRoot(BonDocument{{"paks", BonArray{pak}}}), std::runtime_error) << hash;
  }
}

// The shop and the forms show a building's picture by its kind.
TEST(Icons, EveryBuildingHasOne) {
  int count = 0;
  for (const auto& entry : std::filesystem::directory_iterator(BUILD_DIR "/content/village/building/icon")) {
    int kind = std::stoi(entry.path().stem());
    EXPECT_TRUE(ResLoad::LoadBuildingIcon(kind)) << kind;
    ++count;
  }
  // Without this, an empty folder would pass.
  EXPECT_GT(count, 50);
}

TEST(PackageIndex, BrokenBytes) {
  auto pak = [](const char* name, BonArray needed) {
    return BonDocument{{"name", name},
                       {"hash", std::string(64, 'a')},
                       {"ress", BonArray{"assets/res/x"}},
                       {"dependences", needed}};
  };
  // The two packages need each other, so reading must also cope with a circle.
  BonDocument index{{"ver", "1"}, {"paks", BonArray{pak("ui", {"base"}), pak("base", {"ui"})}}};
  ReadMutations({std::string(AsText(index.ToBonBytes()))},
                [](const std::string& bytes) { PakRoot(BonDocument::FromBonBytes(AsBytes(bytes))); });
}

}  // namespace
}  // namespace game
