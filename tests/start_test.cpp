// The first screen: whatever the servers answer, there is something to read and a way on.
#include "core/lng.h"
#include "engine/draw/image.h"
#include "kit/makers.h"
#include "kit/server.h"
#include "login/start/upgrade_ui.h"
#include "places.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// Each test plays the update screen against a local server, from the first question to the login
// or back to rest. Release() and Offer() set what the server has, Open() starts the screen afresh,
// and Answer() takes it through one question at a time. What the server offers must be in place
// before Open() or the tap that starts another try.
class StartTest : public kit::ServerTest, protected kit::Makers {
 protected:
  using State = UpgradeUI::State;
  // Members are made in order of declaration, so the folder exists before the server below is
  // given its path.
  const fs::path content = [this] {
    fs::create_directories(made / "content");
    return made / "content";
  }();
  const std::string paks = platform::PersistentFolder() + "/paks";
  server::LocalServer makers{{.data = SOURCE_DIR "/server", .content = content}};
  // A copy of the device as it was, which the destructor puts back after a test has changed its
  // network or its opener.
  platform::Device device = platform::Device::Instance();
  UpgradeUI* screen = nullptr;

  StartTest() {
    setenv("ISLAND_SERVER", makers.Host().c_str(), 1);
    platform::Preferences::Instance().SetInt("isGaoQing", 1);
    // Packages left by an earlier run would leave nothing to download.
    fs::remove_all(paks);
  }
  ~StartTest() override {
    platform::Device::Instance() = device;
    fs::remove_all(paks);
  }

  // Can be called again within a test: the old stage, requests and data go first, and screen then
  // points to the new object.
  void Open() {
    Stage::Clear();
    GUCHttp::Clear();
    MainData::Clear();
    Res2::LoadLevel("Scenes/Upgrade.scene");
    WaitUntil([&] { return Stage::Find("Upgrade") != nullptr; });
    screen = Stage::Find("Upgrade")->Get<UpgradeUI>();
    WaitUntil([&] { return screen->Now() != State::None; });
    Res2::skip = false;  // even in a debug build
  }
  // Waits for the question, mends its cause, and answers.
  void Answer(const char* question, const char* button, const std::function<void()>& mend = [] {}) {
    SCOPED_TRACE(question);
    WaitForAnswer([&] { return TryFind("Upgrade/MessageBox") != nullptr; });
    Wait(0.5f);
    EXPECT_EQ(TextOf("msg"), Lng::GetInnerText(question));
    // The cause is mended while the question is still up, so the try that the button starts
    // already finds it gone.
    mend();
    Tap(button);
    Wait(0.5f);
  }
  // Nothing else is there before the first packages are.
  void ExpectPicturesArePacked() {
    for (auto* image : screen->Owner().GetAllBelow<Image>()) {
      if (!image->picture) continue;
      std::string picture = image->picture->path.str();
      EXPECT_TRUE(fs::exists(fs::path(kit::clientFolder) / picture))
          << image->Owner().Name().str() << " lacks " << picture;
    }
  }
  void WaitFor(State state) {
    WaitForAnswer([&] { return screen->Now() == state; });
  }
  // A least version above the client's own demands the update, a newest one above it only offers
  // it. The tests count on a client at 30009: 30009 with 30010 can be declined, 30010 with 30010
  // cannot.
  void Offer(int least, int newest, const std::string& url = "") {
    makers.WithWorld([&](server::World& world) {
      BonDocument client{{"minVer", least}, {"newVer", newest}, {"url", url}};
      BonDocument(world.Config()).Set("client", client);
    });
  }
};

TEST_F(StartTest, EveryFailedStepCanBeTriedAgain) {
  // Only test/a/text differs between the releases, so its package is the one that must be fetched.
  Release({{"test/a/text", "old"}, {"test/b/text", "same"}},
          {{"test/a/text", "new"}, {"test/b/text", "same"}});
  fs::path index = site / "file.bin", archive = Res2::dataPath.str(), package = site / "2/test_a";
  auto away = [](const fs::path& file) { return file.string() + ".away"; };
  for (const fs::path& file : {index, archive, package}) fs::rename(file, away(file));
  // The returned function holds its own copy of the path, as it runs only later, inside Answer().
  auto back = [&](const fs::path& file) { return [=] { fs::rename(away(file), file); }; };
  // A plain file stands where the folder belongs, so the first step fails even before the missing
  // index matters.
  bundle::WriteFile(paks, "a file in the way");
  Open();
  Answer("UI.检查更新错误提示", "b_y");
  // Declining brings the screen to rest, and the key press below starts it again. The index is
  // still away, so the same question returns for another cause.
  Answer("UI.检查更新错误提示", "b_n", [&] { fs::remove(paks); });
  EXPECT_EQ(TextOf("info"), "轻触屏幕开始");
  Press(' ');
  // The causes are mended in the order the steps meet them: index, archive, package.
  Answer("UI.检查更新错误提示", "b_y", back(index));
  Answer("UI.解压资源错误提醒", "b_y", back(archive));
  Answer("UI.更新错误提醒", "b_y", back(package));
  WaitForAnswer([&] { return Stage::Find("Login") != nullptr; });
}

TEST_F(StartTest, ANewerClientIsOfferedOrDemanded) {
  // The packages hold the start screen's own interface files, so its pictures can be looked for
  // among what the client is shipped with.
  bundle::Files pages;
  for (const char* folder : {"ui/common", "ui/loginui", "ui/messagebox", "ui/pieces"}) {
    for (const auto& file : fs::directory_iterator(fs::path(BUILD_DIR "/content") / folder))
      pages[Concat(folder, "/", file.path().filename().string())] = bundle::ReadFile(file);
  }
  Release(pages, pages);
  Offer(30009, 30010);
  Open();
  WaitForAnswer([&] { return TryFind("Upgrade/MessageBox") != nullptr; });
  ExpectPicturesArePacked();
  Answer("UI.发现新的版本", "b_n");
  WaitForAnswer([&] { return Stage::Find("Login") != nullptr; });
  Offer(30010, 30010);
  Open();
  Answer("UI.必须更新到新版本", "b_ok");
  // Declining after a failed download of a demanded version leads to rest, not to the login.
  Answer("UI.正在下载新版本错误提示", "b_n");  // there is no address
  EXPECT_EQ(screen->Now(), State::空闲);
}

TEST_F(StartTest, OnlyASignedInstallerIsHandedOver) {
  Release({}, {});
  std::vector<std::string> opened;
  // Records the path in place of opening it, so the test can count what is handed over.
  platform::Device::Instance().open = [&](const std::string& path) { opened.push_back(path); };
  // The address has a query, yet the signature lies at new.apk.sig, without it.
  Offer(30010, 30010, Concat("http://", makers.Host(), "/content/new.apk?channel=1"));
  bundle::WriteFile(content / "new.apk", "the new client");
  Open();
  Answer("UI.必须更新到新版本", "b_ok");
  Answer("UI.正在下载新版本错误提示", "b_y");  // no signature
  // The right bytes signed with a stranger's key: only the key differs from the signature that is
  // accepted later.
  bundle::WriteFile(content / "new.apk.sig",
                    bundle::MakerKey(folder / "stranger.key").Sign("the new client"));
  Answer("UI.正在下载新版本错误提示", "b_n");
  EXPECT_TRUE(opened.empty());
  bundle::WriteFile(content / "new.apk.sig", bundle::MakerKey(made / "maker.key").Sign("the new client"));
  Press(' ');
  Answer("UI.必须更新到新版本", "b_ok");
  WaitFor(State::空闲);
  // Exactly one, so neither of the failed tries handed anything over.
  EXPECT_EQ(opened.size(), 1u);
}

TEST_F(StartTest, MobileDataIsAskedForAndNoNetworkIsSaid) {
  std::string noise(3 << 20, ' ');  // hard to pack
  // The top byte of a wrapping 32-bit sequence. Seed 1 becomes 1015568748, which gives the byte
  // 60. Text that packed well would make the download smaller than the 3.00MB expected below.
  for (uint32_t seed = 1; char& c : noise) c = char((seed = seed * 1664525 + 1013904223) >> 24);
  Release({}, {{"test/a/text", noise}});
  platform::Device::Instance().network = platform::Network::None;
  Open();
  Answer("UI.请检查您的网络连接", "b_ok");
  platform::Device::Instance().network = platform::Network::Mobile;
  TapAt({0, 0});
  WaitForAnswer([&] { return TryFind("Upgrade/MessageBox") != nullptr; });
  Wait(0.5f);
  // Compared here and not through Answer(), since the size is filled into the text.
  EXPECT_EQ(TextOf("msg"), "需要下载 3.00MB 的数据，建议连接无线网络。现在下载吗？");
  Tap("b_n");
  Wait(0.5f);
  EXPECT_EQ(screen->Now(), State::空闲);
  Offer(30010, 30010);
  TapAt({0, 0});
  Answer("UI.必须更新到新版本", "b_ok");
  // There is no address here either, but the question about mobile data comes before the download
  // is tried.
  Answer("UI.下载新版本流量提醒", "b_n");
  EXPECT_EQ(screen->Now(), State::空闲);
}

}  // namespace
}  // namespace game
