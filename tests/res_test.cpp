// Packages on their way from the makers to the player, with everything that can go wrong between.
#include <httplib.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>
#include <thread>

#include "core/codec/base64.h"
#include "kit/kit.h"
#include "kit/makers.h"
#include "mutate.h"
#include "res/package.h"
#include "ui/panels/ui_manager.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using bundle::Files;

// Serves the makers' site folder from a local HTTP server and takes Res2 through the steps of a
// client's start. A test releases packages, calls Start(), and then compares the error, the names
// in asked and the texts that can be loaded. The cache folder stays between calls of Start(), so a
// second call acts as a restart.
class ResTest : public kit::ScreenTest, protected kit::Makers {
 protected:
  httplib::Server server;
  std::thread thread;
  // Names requested since the last Update() began; when it ends without hanging, those of the
  // index and its signature are taken out.
  std::vector<std::string> asked;
  // The key is the last part of the path, whatever version folder it is in, so file.bin.sig can
  // have a fault as well.
  std::map<std::string, httplib::Server::Handler> faults;  // by package

  ResTest() {
    server.Get("/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      std::string name = fs::path(request.path).filename();
      asked.push_back(name);
      if (auto fault = faults.find(name); fault != faults.end()) return fault->second(request, response);
      // Without its leading slash, since appending an absolute path would throw site away.
      fs::path file = site / request.path.substr(1);
      if (!fs::exists(file)) return void(response.status = 404);
      response.set_content(bundle::ReadFile(file), "application/octet-stream");
    });
    // One request for each connection, so that no idle one keeps a worker of the server waiting.
    server.set_keep_alive_max_count(1);
    Res2::SetQuality(true);
    Res2::PAK_PATH = Concat((folder / "paks").string(), "/");
    // The port is bound before the thread starts, because the address has to be known here;
    // requests are only answered once the server listens.
    Res2::RES_URL = Concat("http://127.0.0.1:", server.bind_to_any_port("127.0.0.1"), "/");
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  ~ResTest() override {
    // stop() makes the listening call return, and only then can join() end. A thread destroyed
    // without join() would terminate the process.
    server.stop();
    thread.join();
  }

  // Runs frames until the work is done, with a millisecond of real time after each for the server
  // and other threads. Work that isn't done after 5000 rounds fails the test instead of hanging
  // it. The error is None if all went well.
  template <class Progress>
  String Finish(const Progress& progress) {
    for (int i = 0; i < 5000 && !progress->IsDone(); ++i) {
      Frames();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(progress->IsDone());
    return progress->Error();
  }
  // What the client does each time it starts. Returns its first error.
  String Start() {
    ScriptHost::Forget();
    Res2::UnloadAll();
    Res2::Init();
    Res2::skip = false;
    return Update();
  }
  // Checks the index, unpacks what came with the client, then fetches the rest. Each step runs
  // only if the one before had no error, and the result of the check tells the last one what to
  // fetch.
  String Update() {
    asked.clear();
    auto check = Res2::CheckUpgradeAsync();
    String error = Finish(check);
    if (error.IsNone()) error = Finish(Res2::DecompressInnerPaks(Res2::GetDecompressInnerPaksInfo()));
    if (error.IsNone()) error = Finish(Res2::UpgradeAsync(check->obj));
    std::erase_if(asked, [](const std::string& name) { return name.starts_with("file.bin"); });
    return error;
  }
  // A text that can't be loaded gives "none" and its error is expected, so that tests can compare
  // a missing text like any other value.
  static std::string TextOf(std::string_view path) {
    if (Ref<TextAsset> asset = Res2::Load<TextAsset>(path)) return asset->text;
    ExpectError(Concat("no TextAsset \"", path));
    return "none";
  }
  // Asks the index now in Res2::root, so it needs a Start() before it and a package that this
  // index names.
  static fs::path FileOf(const char* pak) { return Res2::PakNameToFilename(Res2::root->Find(pak)->hash); }
};

using Names = std::vector<std::string>;
// The first set comes with the client, the second lies on the server. Only test/a/text differs, so
// test_b never needs a download.
const Files kFirst{{"test/a/text", "old"}, {"test/b/text", "same"}},
    kSecond{{"test/a/text", "new"}, {"test/b/text", "same"}};

TEST_F(ResTest, OnlyWhatChangedIsFetched) {
  Release(kFirst, kSecond);
  EXPECT_EQ(Start(), nullptr);
  EXPECT_EQ(asked, Names{"test_a"});
  EXPECT_EQ(TextOf("test/a/text") + TextOf("Test/B/Text"), "newsame");
  EXPECT_EQ(Start(), nullptr);
  EXPECT_EQ(asked, Names{});
}

TEST_F(ResTest, WhatNobodyNeedsGoesSomeTimeAfterTheStart) {
  Release({}, kSecond);
  EXPECT_EQ(Start(), nullptr);
  Finish(Res2::CheckUpgradeAsync());  // game time went on while files came; its end plans the cleaning again
  // No index names a hash of 64 times "a", so this package and its mark are what the cleaning has
  // to find. They must last 4 seconds of game time and be gone soon after 6.
  fs::path old = Res2::PakNameToFilename(std::string(64, 'a')), mark = old.string() + ".done";
  for (const fs::path& file : {old, mark}) bundle::WriteFile(file, "old");
  Wait(4);
  EXPECT_TRUE(fs::exists(old) && fs::exists(mark));
  Wait(2);
  // No frames run in this loop; it only gives real time to a removal that goes on outside them.
  for (int i = 0; i < 5000 && (fs::exists(old) || fs::exists(mark)); ++i) usleep(1000);
  EXPECT_FALSE(fs::exists(old) || fs::exists(mark));
  EXPECT_EQ(Start(), nullptr);
  EXPECT_EQ(asked, Names{});
}

// Whatever a download brings in place of the package, it stays out of the cache, what came before it stays
// in, and the next start fetches just the one that is missing.
TEST_F(ResTest, ABrokenDownloadIsRepairedByTheNextStart) {
  Release({}, kSecond);
  std::string good = bundle::ReadFile(site / "2/test_a");
  auto answer = [](std::string body) {
    return [body](const httplib::Request&, httplib::Response& response) { response.set_content(body, "x"); };
  };
  // Announces the full length but breaks the connection after half of it. The fault "half" is
  // different: there the answer itself is complete and only its content is too short.
  auto cutOff = [good](const httplib::Request&, httplib::Response& response) {
    response.set_content_provider(good.size(), "x", [good](size_t, size_t, httplib::DataSink& sink) {
      sink.write(good.data(), good.size() / 2);
      return false;
    });
  };
  const std::pair<const char*, httplib::Server::Handler> kFaults[] = {
      {"other content", answer(bundle::PackLzma(bundle::MakeZip({{"test/a/text", "evil"}})))},
      {"not even packed", answer(bundle::MakeZip({{"test/a/text", "evil"}}))},
      {"half", answer(good.substr(0, good.size() / 2))},
      {"nothing", answer("")},
      {"cut off", cutOff}};
  for (const auto& [name, fault] : kFaults) {
    SCOPED_TRACE(name);
    // Each fault begins with an empty cache, or the package repaired in the round before would be
    // used and nothing fetched.
    fs::remove_all(folder / "paks");
    faults["test_a"] = fault;
    EXPECT_FALSE(Start().IsNone());
    EXPECT_FALSE(fs::exists(FileOf("test_a")));
    EXPECT_EQ(TextOf("test/a/text"), "none");
    faults.clear();
    EXPECT_EQ(Start(), nullptr);
    EXPECT_EQ(std::ranges::count(asked, "test_a"), 1);
    EXPECT_EQ(TextOf("test/a/text"), "new");
  }
}

TEST_F(ResTest, AFullDiskIsRepairedByTheNextStart) {
  Release(kFirst, kSecond);
  EXPECT_EQ(Start(), nullptr);
  for (const char* pak : {"test_a", "test_b"}) {  // the first is downloaded, the second came with the client
    fs::path file = FileOf(pak);
    DeletePackage(file);
    // Every write to /dev/full fails for want of space, and through the link the package is
    // written there. For test_a this hits the download, for test_b the unpacking of what came with
    // the client.
    fs::create_symlink("/dev/full", file);
    EXPECT_FALSE(Start().IsNone());
    // exists() follows the link, and /dev/full is there, so false means that the link itself was
    // removed.
    EXPECT_FALSE(fs::exists(file));
    EXPECT_EQ(Start(), nullptr);
  }
  EXPECT_EQ(TextOf("test/a/text") + TextOf("test/b/text"), "newsame");
}

// Ends the process when half of it has been read.
class DeadlyStream : public MemoryStream {
 public:
  using MemoryStream::MemoryStream;
  // Hands out at most 65536 bytes a call, so that the reader has to come back after the middle and
  // meets the signal. SIGKILL can't be caught, so nothing is tidied up.
  size_t Read(uint8_t* buffer, size_t count) override {
    if (Position() > Length() / 2) raise(SIGKILL);
    return MemoryStream::Read(buffer, std::min<size_t>(count, 1 << 16));
  }
};

TEST_F(ResTest, AProcessKilledWhileUnpackingIsRepairedByTheNextStart) {
  std::string noise(9 << 18, ' ');  // many pieces, and hard to pack
  // The top byte of a linear congruential generator: it looks random, yet is the same in each run.
  // The unsigned arithmetic wraps at 32 bits by definition.
  for (uint32_t seed = 1; char& c : noise) c = char((seed = seed * 1664525 + 1013904223) >> 24);
  Release({}, {{"test/a/text", noise}});
  EXPECT_EQ(Start(), nullptr);
  fs::path file = FileOf("test_a");
  // Somebody cleared away the package, and left its mark.
  for (bool isMarked : {false, true}) {
    Res2::UnloadAll();
    // One round has no mark and the other keeps that of the earlier, whole package. An old mark
    // must not make half a file pass as complete.
    if (!isMarked) fs::remove(file.string() + ".done");
    fs::remove(file);
    DeadlyStream body(AsBytes(bundle::ReadFile(site / "2/test_a")));
    // The child dies while unpacking, and the parent goes on with the file it leaves. Should the
    // child survive, _exit() ends it before it can run the rest of the test, and WIFSIGNALED()
    // fails.
    if (pid_t child = fork()) {
      int status = 0;
      waitpid(child, &status, 0);
      ASSERT_TRUE(WIFSIGNALED(status));
    } else {
      UnpackPackage(body, Res2::root->Find("test_a")->hash, file);
      _exit(0);
    }
    // Something must have been written, or this would only test a missing file.
    ASSERT_GT(fs::file_size(file), 0u);
    EXPECT_FALSE(Res2::CheckCache(*Res2::root->Find("test_a")));
    EXPECT_EQ(Start(), nullptr);
    // Compared outside of EXPECT_EQ, so that a failure doesn't print over two million bytes of
    // noise.
    EXPECT_TRUE(TextOf("test/a/text") == noise);
  }
}

TEST_F(ResTest, ADynamicPackageIsFetchedWhenFirstAsked) {
  Release({}, {{"ui/gallery/text", "picture"},
               {"ui/gallery/panel.prefab", "panel: size=10,10\n"},
               {"test/b/text", "same"}});
  EXPECT_EQ(Start(), nullptr);
  EXPECT_EQ(asked, Names{"test_b"});
  // Loading at once can't wait for a download, so it fails for a package that wasn't fetched at
  // the start. The two asynchronous loads below need the same package, and it is asked for only
  // once.
  ExpectError("ui_gallery是动态包，不能使用同步加载");
  EXPECT_EQ(TextOf("ui/gallery/text"), "none");
  auto text = Res2::LoadAsync<TextAsset>("ui/gallery/text");
  auto panel = UIManager::AddUIAsync("ui/gallery/panel");
  EXPECT_EQ(Finish(text), nullptr);
  EXPECT_EQ(Finish(panel), nullptr);
  ASSERT_TRUE(text->obj && panel->obj);
  EXPECT_EQ(text->obj->text, "picture");
  EXPECT_EQ(asked, (Names{"test_b", "ui_gallery"}));
  EXPECT_EQ(TextOf("ui/gallery/text"), "picture");  // at hand from now on
}

// The client goes back to its start-up screen while a package is on its way.
TEST_F(ResTest, APackageOfAnIndexThatIsGoneIsAnError) {
  ExpectErrors();
  Release({}, {{"ui/gallery/text", "picture"}, {"test/b/text", "same"}});
  EXPECT_EQ(Start(), nullptr);
  auto both = [] {
    return std::pair(Res2::LoadAsync<TextAsset>("ui/gallery/text"),
                     Res2::LoadAsync<TextAsset>("test/b/text"));
  };
  // The different numbers of frames let the index vanish at different stages of the loading, from
  // before the first frame on.
  for (int frames : {0, 1, 2, 20}) {
    SCOPED_TRACE(frames);
    EXPECT_EQ(Start(), nullptr);
    faults["ui_gallery"] = [](const httplib::Request&, httplib::Response& response) {
      // The delay keeps the download under way while the index is replaced.
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
      response.status = 404;
    };
    auto [text, other] = both();
    Frames(frames);
    Res2::Init();  // what came with the client knows neither
    EXPECT_FALSE(Finish(text).IsNone());
    // This package was there already, so either outcome will do; it only has to end.
    Finish(other);
  }
}

Files Script(const char* name) {
  return {{"hotfix.dll.bytes", Concat("class '", name, "'")}};
}
bool Runs(const char* name) {
  return bool(ScriptHost::Env().GetType(name));
}

TEST_F(ResTest, OnlySignedCodeRuns) {
  Release(Script("Old"), Script("New"));
  EXPECT_EQ(Start(), nullptr);
  EXPECT_TRUE(Runs("New") && !Runs("Old"));

  std::string index = bundle::ReadFile(site / "file.bin");
  std::string stranger = bundle::MakerKey(folder / "stranger.key").Sign(index);
  // A good signature by the wrong key, one by the right key for another content, and none at all.
  // In each case the start succeeds and only the code is refused.
  for (const std::string& signature :
       {stranger, bundle::MakerKey(made / "maker.key").Sign("1"), std::string()}) {
    bundle::WriteFile(site / "file.bin.sig", signature);
    EXPECT_EQ(Start(), nullptr);
    ExpectError("not signed, and so not run: Hotfix.dll.bytes");
    EXPECT_FALSE(Runs("New"));
  }
}

TEST_F(ResTest, AStrangerBringsNeitherKeysNorSettings) {
  bundle::MakerKey stranger(folder / "stranger.key");
  Files evil = Script("Evil");
  evil["builtin/maker.pem"] = stranger.PublicPem();
  evil["settings/accounts.json"] = "evil";
  Release({}, evil);
  // Kept to be put back at the end: the same index then counts, which shows that the refusal hung
  // on the signature and not on the content.
  std::string index = bundle::ReadFile(site / "file.bin"),
              signature = bundle::ReadFile(site / "file.bin.sig");
  // This signature fits the key inside the stranger's own package, so that key must not be used to
  // check it.
  bundle::WriteFile(site / "file.bin.sig", stranger.Sign(index));
  for (bool isAgain : {false, true}) {  // by then the stranger's packages are in the cache
    EXPECT_EQ(isAgain ? Update() : Start(), nullptr);
    EXPECT_FALSE(Res2::root->isTrusted);
    EXPECT_NE(TextOf("settings/accounts.json"), "evil");
  }
  // The makers' own settings do count.
  bundle::WriteFile(site / "file.bin.sig", signature);
  EXPECT_EQ(Start(), nullptr);
  EXPECT_EQ(TextOf("settings/accounts.json"), "evil");
}

TEST_F(ResTest, APackageOfAnotherIndexIsForgotten) {
  Release({}, Script("Evil"));
  fs::remove(site / "file.bin.sig");
  EXPECT_EQ(Start(), nullptr);
  EXPECT_EQ(TextOf("hotfix.dll.bytes"), "class 'Evil'");
  Make("3", Script("Good"));
  // Update() unloads nothing, unlike Start(), so the package loaded for the text above is still in
  // memory under the same name. The new index has to replace it, or the old script would run.
  EXPECT_EQ(Update(), nullptr);
  EXPECT_TRUE(Runs("Good") && !Runs("Evil"));
}

TEST_F(ResTest, AnOldSignedIndexBringsNoCodeBack) {
  Release({}, Script("Faulty"));
  std::string index = bundle::ReadFile(site / "file.bin"),
              signature = bundle::ReadFile(site / "file.bin.sig");
  // Version 10 is newer than 2 as a number but sorts before it as text, so the versions have to be
  // compared as numbers. The older index put back below still has its genuine signature.
  Make("10", Script("Mended"));
  EXPECT_EQ(Start(), nullptr);
  EXPECT_TRUE(Runs("Mended"));
  bundle::WriteFile(site / "file.bin", index);
  bundle::WriteFile(site / "file.bin.sig", signature);
  EXPECT_EQ(Start(), nullptr);
  ExpectError("not signed, and so not run: Hotfix.dll.bytes");
  EXPECT_FALSE(Runs("Faulty"));
}

TEST_F(ResTest, CodeRunsAlthoughASignatureIsLostOrThereIsNone) {
  Release(Script("Old"), Script("New"));
  bool isLost = false;
  faults["file.bin.sig"] = [&](const httplib::Request&, httplib::Response& response) {
    // Only the first request fails, so the start succeeds only if it asks for the signature again.
    if (!std::exchange(isLost, true)) return void(response.status = 503);
    response.set_content(bundle::ReadFile(site / "file.bin.sig"), "x");
  };
  EXPECT_EQ(Start(), nullptr);
  EXPECT_TRUE(isLost && Runs("New"));
  auto answer =
      std::exchange(faults["file.bin.sig"],
                    [](const httplib::Request&, httplib::Response& response) { response.status = 503; });
  EXPECT_NE(Start(), nullptr) << "changed code would be refused without a word";
  faults["file.bin.sig"] = answer;
  // Code that came with the client runs even when an unsigned index names it.
  Make("3", Script("Old"));
  faults["file.bin.sig"] = [](const httplib::Request&, httplib::Response& response) {
    response.status = 404;
  };
  EXPECT_EQ(Start(), nullptr);
  EXPECT_TRUE(Runs("Old"));
}

// File servers may call a missing file forbidden, or gone; other errors only mean that it comes later.
TEST_F(ResTest, OnlyALostSignatureStopsTheStart) {
  Release(Script("Old"), Script("Stranger"));
  for (int status : {400, 401, 403, 404, 410, 451}) {
    SCOPED_TRACE(status);
    faults["file.bin.sig"] = [=](const httplib::Request&, httplib::Response& response) {
      response.status = status;
    };
    EXPECT_EQ(Start(), nullptr);
    EXPECT_FALSE(Res2::root->isTrusted);
    ExpectError("not signed, and so not run: Hotfix.dll.bytes");
    EXPECT_FALSE(Runs("Stranger"));
  }
  // 408 and 429 are in the same range as the refusals above, so the range alone can't decide. All
  // four mean that a signature may exist, and the start has to fail rather than go on without it.
  for (int status : {408, 429, 500, 503}) {
    SCOPED_TRACE(status);
    faults["file.bin.sig"] = [=](const httplib::Request&, httplib::Response& response) {
      response.status = status;
    };
    EXPECT_NE(Start(), nullptr);
  }
  faults["file.bin.sig"] = [](const httplib::Request&, httplib::Response& response) {
    // Announces 100 bytes and breaks off before the first, so no status tells that the file is
    // missing.
    response.set_content_provider(100, "x", [](size_t, size_t, httplib::DataSink&) { return false; });
  };
  EXPECT_NE(Start(), nullptr) << "the connection broke";
}

TEST_F(ResTest, ADamagedPackageIsFetchedAnew) {
  Release(kFirst, kSecond);
  EXPECT_EQ(Start(), nullptr);
  for (auto [pak, key, text] :
       {std::tuple{"test_a", "test/a/text", "new"}, {"test_b", "test/b/text", "same"}}) {
    SCOPED_TRACE(pak);
    fs::path file = FileOf(pak);
    std::string bytes = bundle::ReadFile(file), flipped = bytes;
    // One bit changes and the length stays: "new" becomes "oew". The text can be found because it
    // stands unpacked in the cached file. The next start doesn't notice; the damage shows when the
    // text is read, and the start after that repairs it.
    flipped[flipped.find(text)] ^= 1;
    bundle::WriteFile(file, flipped);
    EXPECT_EQ(Start(), nullptr);
    EXPECT_EQ(TextOf(key), "none");
    EXPECT_EQ(Start(), nullptr);
    EXPECT_EQ(TextOf(key), text);
    // One that was cut off is seen at once.
    bundle::WriteFile(file, bytes.substr(0, bytes.size() / 2));
    // Here the length is wrong, which the start sees without reading the content, so one start is
    // enough.
    EXPECT_EQ(Start(), nullptr);
    EXPECT_EQ(TextOf(key), text);
  }
}

// Other makers name their packages by other hashes.
TEST_F(ResTest, AHashMayBeAnyNameOfAFile) {
  Release({}, {});
  // This hash is neither 64 characters long nor hexadecimal. Its first two characters still name
  // the folder, which gives 3f/3fxy. The resource listed as Assets/Res/Test/A/text is loaded as
  // test/a/text.
  BonDocument pak{{"name", "short"},
                  {"hash", "3fxy"},
                  {"isStatic", true},
                  {"ress", BonArray{"Assets/Res/Test/A/text"}},
                  {"dependences", BonArray()}};
  Bytes index = BonDocument{{"ver", "5"}, {"paks", BonArray{pak}}}.ToBonBytes();
  bundle::WriteFile(site / "file.bin", bundle::PackLzma(AsText(index)));
  bundle::WriteFile(site / "5/short", bundle::MakeZip({{"test/a/text", "here"}}));
  EXPECT_EQ(Start(), nullptr);
  EXPECT_EQ(TextOf("test/a/text"), "here");
  EXPECT_TRUE(fs::exists(Concat(Res2::PAK_PATH, "3f/3fxy.done")));
}

TEST_F(ResTest, AStartWithoutRoomForPackagesEndsWithItsReason) {
  Release({}, kSecond);
  // No folder can be made where a plain file stands, so the start has to end with an error.
  bundle::WriteFile(folder / "paks", "a file in the way");
  EXPECT_FALSE(Start().IsNone());
  fs::remove(folder / "paks");
  EXPECT_EQ(Start(), nullptr);
}

TEST_F(ResTest, WhoHearsOfASceneMayLoadTheNext) {
  Release({}, {{"scenes/a.scene", "a: size=1,1"}, {"scenes/b.scene", "b: size=1,1"}});
  EXPECT_EQ(Start(), nullptr);
  Ref<LoadProgress> second;
  // The next scene is asked for inside the callback of the first, while that load is just ending.
  Res2::LoadLevelAsync("Scenes/a.scene")->onComplete = [&](LoadProgress&) {
    second = Res2::LoadLevelAsync("Scenes/b.scene");
  };
  WaitUntil([&] { return Stage::Find("b") != nullptr; });
  EXPECT_FALSE(second->IsError());
}

TEST_F(ResTest, WithNothingToDoTheWorkEndsInTheSecondStep) {
  for (auto start : {&Res2::UpgradeAsync, &Res2::DecompressInnerPaks}) {
    auto progress = start(New<LoadInfo>());
    // It isn't done on return even with nothing to do, so a caller can still set onComplete.
    EXPECT_FALSE(progress->IsDone());
    Frames();
    EXPECT_TRUE(progress->IsDone());
  }
}

// The header announces 500 MB, but only one byte follows.
TEST(Package, BelievesNoSizeBeforeTheDataIsThere) {
  std::string zip = bundle::MakeZip({{"a", "x"}}), path = platform::CacheFolder() + "/liar", bytes;
  // The uncompressed size stands at byte 24 of a zip's central header and at byte 22 of its local
  // one. The four bytes are little-endian, 0x1f000000 or 520093696, and need their explicit length
  // because they begin with zeros.
  for (auto [mark, at] : {std::pair{"PK\1\2", 24}, {"PK\3\4", 22}}) {
    zip.replace(zip.find(mark) + size_t(at), 4, std::string("\0\0\0\x1f", 4));
  }
  bundle::WriteFile(path, zip);
  auto package = Package::Open(path);
  ASSERT_TRUE(package);
  EXPECT_FALSE(package->Read("a", bytes));
  // The buffer may only grow with the data that really comes, so it stays below 4 MiB.
  EXPECT_LT(bytes.capacity(), 4u << 20);
}

TEST(Package, BrokenBytes) {
  std::string path = platform::CacheFolder() + "/broken", bytes;
  std::string zip = bundle::MakeZip({{"a", "x"}, {"b/c", std::string(500, 'y')}, {"d", ""}});
  ReadMutations(
      {zip},
      [&](const std::string& broken) {
        bundle::WriteFile(path, broken);
        auto package = Package::Open(path);
        // A broken package may be refused at any point, but whatever is read has to have its full
        // 500 bytes.
        if (!package || !package->Read("b/c", bytes)) throw std::runtime_error("refused");
        EXPECT_EQ(bytes.size(), 500u);
      },
      1000);
}

}  // namespace
}  // namespace game
