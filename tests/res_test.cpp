// Packages on their way from the makers to the player, with everything that can go wrong between.
#include <httplib.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>
#include <thread>

#include "core/codec/base64.h"
#include "kit/kit.h"
#include "platform/device.h"
#include "platform/files.h"
#include "res/package.h"
#include "res/res2.h"
#include "res/scripts/script_host.h"
#include "tools/bundle/archive.h"
#include "tools/bundle/bundle.h"
#include "ui/panels/ui_manager.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using bundle::Files;

class ResTest : public kit::ScreenTest {
 protected:
  static inline std::string client;  // its own folder
  const fs::path folder = fs::path(platform::CacheFolder()) / "res_test", made = folder / "made";
  const fs::path site = made / "content/rudbek/AssetBundle" / platform::Device::kVersion / "Android";
  httplib::Server server;
  std::thread thread;
  std::vector<std::string> asked;
  std::map<std::string, httplib::Server::Handler> faults;  // by package

  ResTest() {
    static const bool added = [] {
      AddResourceSource([](std::string_view key, std::string& bytes) {
        return !client.empty() && FolderSource(client)(key, bytes);
      });
      return true;
    }();
    (void)added;
    fs::remove_all(folder);
    client = folder / "client";
    server.Get("/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      std::string name = fs::path(request.path).filename();
      asked.push_back(name);
      if (auto fault = faults.find(name); fault != faults.end()) return fault->second(request, response);
      response.set_content(bundle::ReadFile(site / request.path.substr(1)), "application/octet-stream");
    });
    server.set_keep_alive_max_count(1);
    Res2::SetQuality(true);
    Res2::PAK_PATH = Concat((folder / "paks").string(), "/");
    Res2::RES_URL = Concat("http://127.0.0.1:", server.bind_to_any_port("127.0.0.1"), "/");
    Res2::dataPath = client + "/client.zip";
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  ~ResTest() override {
    server.stop();
    thread.join();
    client.clear();
    ScriptHost::Forget();
    Res2::UnloadAll();
    Res2::Init();  // finds no index any more
    Res2::skip = false;
    fs::remove_all(folder);
  }

  void Make(const std::string& version, const Files& files) {
    fs::remove_all(folder / "resources");
    for (const char* needed :
         {"scenes/upgrade.scene", "scenes/loadscene.scene", "root/staticroot.prefab", "builtin/cn.bytes",
          "ui/messagebox/messagebox.prefab", "ui/waittingui/waittingui.prefab", "lang/cn.bytes",
          "pictures.txt", "settings/protocol.json", "settings/servers.json", "settings/accounts.json",
          "settings/speech.json"}) {
      bundle::WriteFile(folder / "resources" / needed, "");
    }
    for (const auto& [name, bytes] : files) bundle::WriteFile(folder / "resources" / name, bytes);
    bundle::Make({folder / "resources", made, version});
  }
  // The player has the client of the first version; the site offers the second one.
  void Release(const Files& first, const Files& second) {
    Make("1", first);
    fs::copy(made / "client", client, fs::copy_options::recursive);
    Make("2", second);
  }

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
    asked.clear();
    ScriptHost::Forget();
    Res2::UnloadAll();
    Res2::Init();
    Res2::skip = false;
    auto check = Res2::CheckUpgradeAsync();
    String error = Finish(check);
    if (error.IsNone()) error = Finish(Res2::DecompressInnerPaks(Res2::GetDecompressInnerPaksInfo()));
    if (error.IsNone()) error = Finish(Res2::UpgradeAsync(check->obj));
    std::erase_if(asked, [](const std::string& name) { return name.starts_with("file.bin"); });
    return error;
  }
  static std::string TextOf(std::string_view path) {
    Ref<TextAsset> asset = Res2::Load<TextAsset>(path);
    return asset ? asset->text : "none";
  }
  static fs::path FileOf(const char* pak) { return Res2::PakNameToFilename(Res2::root->Find(pak)->hash); }
};

using Names = std::vector<std::string>;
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
  fs::path old = Res2::PakNameToFilename(std::string(64, 'a')), mark = old.string() + ".done";
  for (const fs::path& file : {old, mark}) bundle::WriteFile(file, "old");
  Wait(4);
  EXPECT_TRUE(fs::exists(old) && fs::exists(mark));
  Wait(2);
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
    fs::create_symlink("/dev/full", file);
    EXPECT_FALSE(Start().IsNone());
    EXPECT_FALSE(fs::exists(file));
    EXPECT_EQ(Start(), nullptr);
  }
  EXPECT_EQ(TextOf("test/a/text") + TextOf("test/b/text"), "newsame");
}

// Ends the process when half of it has been read.
class DeadlyStream : public MemoryStream {
 public:
  using MemoryStream::MemoryStream;
  size_t Read(uint8_t* buffer, size_t count) override {
    if (Position() > Length() / 2) raise(SIGKILL);
    return MemoryStream::Read(buffer, std::min<size_t>(count, 1 << 16));
  }
};

TEST_F(ResTest, AProcessKilledWhileUnpackingIsRepairedByTheNextStart) {
  std::string noise(9 << 18, ' ');  // many pieces, and hard to pack
  for (uint32_t seed = 1; char& c : noise) c = char((seed = seed * 1664525 + 1013904223) >> 24);
  Release({}, {{"test/a/text", noise}});
  EXPECT_EQ(Start(), nullptr);
  fs::path file = FileOf("test_a");
  // Somebody cleared away the package, and left its mark.
  for (bool isMarked : {false, true}) {
    Res2::UnloadAll();
    if (!isMarked) fs::remove(file.string() + ".done");
    fs::remove(file);
    DeadlyStream body(AsBytes(bundle::ReadFile(site / "2/test_a")));
    if (pid_t child = fork()) {
      int status = 0;
      waitpid(child, &status, 0);
      ASSERT_TRUE(WIFSIGNALED(status));
    } else {
      UnpackPackage(body, Res2::root->Find("test_a")->hash, file);
      _exit(0);
    }
    ASSERT_GT(fs::file_size(file), 0u);
    EXPECT_FALSE(Res2::CheckCache(*Res2::root->Find("test_a")));
    EXPECT_EQ(Start(), nullptr);
    EXPECT_TRUE(TextOf("test/a/text") == noise);
  }
}

TEST_F(ResTest, ADynamicPackageIsFetchedWhenFirstAsked) {
  Release({}, {{"ui/gallery/text", "picture"},
               {"ui/gallery/panel.prefab", "panel: size=10,10\n"},
               {"test/b/text", "same"}});
  EXPECT_EQ(Start(), nullptr);
  EXPECT_EQ(asked, Names{"test_b"});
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

TEST_F(ResTest, OnlySignedCodeRuns) {
  auto script = [](const char* name) { return Files{{"hotfix.dll.bytes", Concat("class '", name, "'")}}; };
  Release(script("Old"), script("New"));
  auto runs = [](const char* name) { return bool(ScriptHost::Env().GetType(name)); };
  EXPECT_EQ(Start(), nullptr);
  EXPECT_TRUE(runs("New") && !runs("Old"));

  std::string index = bundle::ReadFile(site / "file.bin");
  std::string stranger = bundle::MakerKey(folder / "stranger.key").Sign(index);
  for (const std::string& signature :
       {stranger, bundle::MakerKey(made / "maker.key").Sign("1"), std::string()}) {
    bundle::WriteFile(site / "file.bin.sig", signature);
    EXPECT_EQ(Start(), nullptr);
    ExpectError("not signed, and so not run: Hotfix.dll.bytes");
    EXPECT_FALSE(runs("New"));
  }
}

}  // namespace
}  // namespace game
