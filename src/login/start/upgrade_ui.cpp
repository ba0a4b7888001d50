/*
 * Brings the client from its start to nextScene through a state machine: check the client's
 * version, look for newer packages, unpack the inner ones, fetch the newer ones, switch scenes. A
 * newer client branches off into a download that InstallChecked finishes. States start
 * asynchronous work on entry, and its completion picks the next state. The checks fill downloadUrl
 * and upInfo for the states after them, so the order matters. When the player declines a question
 * about an error, 空闲 waits for a touch and starts again at the version check.
 */
#include "login/start/upgrade_ui.h"

#include <cmath>
#include <filesystem>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/text/utf8.h"
#include "core/text_util.h"
#include "core/updater.h"
#include "engine/draw/font.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/tree/stage.h"
#include "login/channel/sdk_interface.h"
#include "login/start/installer_check.h"
#include "net/ask.h"
#include "net/requests/user_centre.h"
#include "net/response.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/preferences.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/appearance.h"

namespace game {

REGISTER(UpgradeUI, "UpgradeUI")

namespace {

constexpr int kNextVersion = MainData::VERSION + 1;
// 2 << 20 is 2097152 bytes, which SizeText shows as "2.00MB".
constexpr int kMuchData = 2 << 20;  // on a phone's data network the player is asked first

String Inner(const char* key) {
  return Lng::GetInnerText(key);
}

String SizeText(double bytes) {
  char text[32];
  // Counts a megabyte as 1 << 20 bytes, so 1572864 bytes give "1.50MB".
  std::snprintf(text, sizeof text, "%.2fMB", bytes / (1 << 20));
  return text;
}

bool IsMobile() {
  return platform::Device::Instance().network == platform::Network::Mobile;
}

// Makes the shapes of common characters before they are needed, a few in each frame.
Routine DrawAhead(String font, std::u16string characters) {
  constexpr float kSize = 24;
  constexpr size_t kEachFrame = 50;
  // Shapes are made for a size in pixels, so the size in units is scaled first: at 1.5 pixels per
  // unit, 24 becomes 36.
  int pixels = int(std::lround(kSize * Stage::PixelsPerUnit()));
  for (size_t i = 0; i < characters.size(); ++i) {
    // Also waits at index 0, so the frame that starts the routine makes no shapes. With 120
    // characters the work is spread over three frames: 50, 50 and 20.
    if (i % kEachFrame == 0) co_await NextFrame();
    Font::Get(font, false).At(characters[i], pixels);
  }
}

}  // namespace

void UpgradeUI::Started() {
  tmpApk = platform::CacheFolder() + "/tmp.apk";
  std::error_code ignored;
  // Drops a client left by an earlier run. The error code keeps a failure from throwing, and the
  // start goes on regardless.
  std::filesystem::remove(tmpApk, ignored);
  Res2::UnloadAll();
  ChooseQuality();
  Res2::Init();
  TouchTypes::Touch();
  constexpr int kSimplifiedChinese = 40;
  if (platform::Device::Instance().language == kSimplifiedChinese && !fallbackFont.IsEmpty()) {
    FontFallback::loseWord = true;
    FontFallback::fallbackFont = fallbackFont;
    if (commonCharacters) {
      Updater::Instance()->proxy->StartRoutine(DrawAhead(fallbackFont, ToUtf16(commonCharacters->text)));
    }
  }
  for (Text* text : downloadUI->GetAllBelow<Text>(Node::Which::All)) {
    // The texts in the template hold keys, which are replaced by their translations. This can be
    // done just once, as the key is gone afterwards.
    text->SetText(Lng::GetInnerText(text->GetText()));
  }
  // The states have to be registered before the first change of state below.
  RegisterStates();
  if (platform::AreFoldersKept()) return sm.ChangeState(State::检查版本);
  // The player is warned that nothing can be kept, but may go on.
  ShowDlg(Inner("UI.警告"), Inner("UI.不能保存"), MessageBox::Mode::OK, Go(State::检查版本));
}

void UpgradeUI::ChooseQuality() {
  constexpr int kEnough = 700;  // MB
  auto& preferences = platform::Preferences::Instance();
  // A saved choice wins over the device's memory. Without one, more than 700 MB selects high
  // quality, so exactly 700 does not. The result is saved below, and later starts follow it.
  bool high = preferences.Has("isGaoQing") ? preferences.GetInt("isGaoQing") == 1
                                           : platform::Device::Instance().memoryMB > kEnough;
  MainData::is高清 = high;
  preferences.SetInt("isGaoQing", high ? 1 : 0);
  preferences.Save();
  Res2::SetQuality(high);
}

void UpgradeUI::RegisterStates() {
  auto clear = [this] { info->SetText(""); };
  auto hide = [this] { HideProgress(); };
  sm.Register(
      State::空闲, [this] { Say("UI.触摸屏幕开始"); }, clear,
      [this] {
        // Any touch or key starts over from the version check, whatever led here.
        if (Input::PointerWentDown() || Input::AnyKeyWentDown()) sm.ChangeState(State::检查版本);
      });
  sm.Register(State::检查版本, [this] { EnterCheckVersion(); }, clear);
  sm.Register(State::检查更新, [this] { EnterCheckUpdate(); }, clear);
  sm.Register(
      State::解压资源, [this] { EnterUnpack(); },
      [this] {
        info->SetText("");
        HideProgress();
      });
  sm.Register(State::更新, [this] { EnterUpdate(); }, hide);
  sm.Register(State::切换场景, [this] { EnterSwitchScene(); });
  // Leaving this state hides the screen and lets go of the download, so that a retry from 下载新版本错误
  // begins with a new one.
  sm.Register(
      State::下载新版本, [this] { EnterDownload(); },
      [this] {
        downloadUI->SetActive(false);
        downloadToFile = nullptr;
      },
      [this] { WatchDownload(); });
  sm.Register(State::下载新版本错误,
              [this] { Ask("UI.错误", Inner("UI.正在下载新版本错误提示"), State::下载新版本); });
}

UpgradeUI::Action UpgradeUI::Go(State state) {
  // Dialogs keep this action for as long as they are open, so it tests whether the component still
  // exists before it changes the state.
  return [self = Ptr<UpgradeUI>(this), state] {
    if (self) self->sm.ChangeState(state);
  };
}

MessageBox* UpgradeUI::ShowDlg(const String& title, const String& content, MessageBox::Mode mode,
                               Action onYes, Action onNo) {
  // Works on a copy, which leaves waringDlg unchanged for the next dialog.
  Node* copy = waringDlg->Copy(&Owner());
  auto* box = copy->Get<MessageBox>();
  box->SetData(title, content, mode, false, nullptr);
  if (mode == MessageBox::Mode::YesNo) {
    box->onYes = std::move(onYes);
    box->onNo = std::move(onNo);
    box->ChangeButtonName(Inner("UI.是"), Inner("UI.否"));
  } else {
    // With a single button, onYes becomes its action and onNo is not used.
    box->onOk = std::move(onYes);
    box->SetOKText(Inner("UI.确定"));
  }
  UIManager::PopView(copy, UIManager::PopHideViewType::缩放变换小变大);
  return box;
}

// Yes enters the given state, mostly to try again; no goes to 空闲.
void UpgradeUI::Ask(const char* title, const String& content, State yes) {
  ShowDlg(Inner(title), content, MessageBox::Mode::YesNo, Go(yes), Go(State::空闲));
}

void UpgradeUI::Say(const char* key) {
  info->SetText(Inner(key));
}

void UpgradeUI::ShowProgress(float value) {
  progress->Owner().SetActive(true);
  progress->SetValue(value);
  // Takes a share from 0 to 1 and rounds it: 0.456 reads "46%".
  persent->SetText(Concat(int(std::lround(value * 100)), "%"));
}

void UpgradeUI::HideProgress() {
  progress->Owner().SetActive(false);
}

// --- the client's own version ---

void UpgradeUI::EnterCheckVersion() {
  MainData::isError = false;
  HideProgress();
  Say("UI.检查版本");
  // Without a network no request is sent; the player is told and returns to 空闲.
  if (platform::Device::Instance().network == platform::Network::None) {
    ShowDlg(Inner("UI.警告"), Inner("UI.请检查您的网络连接"), MessageBox::Mode::OK, Go(State::空闲));
    return;
  }
  String channel = Concat(U8SDKInterface::Instance()->GetChannelID());
  // The game:: is needed because the member Ask would otherwise hide the function of that name.
  // Failed replies are asked for too, and TakeVersion turns them into its own question.
  game::Ask(this, New<UL_user_base_getVer>(channel, MainData::system),
            [this](GameCmdContext& ctx) {
              // A reply that comes after the state was left is dropped, so it cannot pull the
              // machine back.
              if (Now() == State::检查版本) TakeVersion(ctx);
            },
            {.to = Server::Accounts, .on = On::AnyReply, .modal = false, .showsErrors = false});
}

// If VERSION were 40, a minVer of 41 would leave the download as the one way on, a newVer of 41
// would offer it, and a newVer of 40 would go on to the packages. A field that is absent counts as
// VERSION and so asks for nothing.
void UpgradeUI::TakeVersion(GameCmdContext& ctx) {
  if (ctx.code != 0) return Ask("UI.错误", Inner("UI.检查版本错误提示"), State::检查版本);
  // Stored before the versions are compared, since both the download and 前往 use it.
  downloadUrl = ctx.response.GetString("url");
  if (ctx.response.GetInt("minVer", MainData::VERSION) > MainData::VERSION) {
    ShowDlg(Inner("UI.提示"), Inner("UI.必须更新到新版本"), MessageBox::Mode::OK, Go(State::下载新版本));
  } else if (ctx.response.GetInt("newVer", MainData::VERSION) < kNextVersion) {
    sm.ChangeState(State::检查更新);
  } else {
    ShowDlg(Inner("UI.提示"), Inner("UI.发现新的版本"), MessageBox::Mode::YesNo, Go(State::下载新版本),
            Go(State::检查更新));
  }
}

// --- packages ---

void UpgradeUI::EnterCheckUpdate() {
  HideProgress();
  Say("UI.检查更新");
  auto check = Res2::CheckUpgradeAsync();
  Ptr<UpgradeUI> self = this;
  check->onComplete = [self](LoadProgress& done) {
    if (!self) return;
    // The error is handled before the cast below, so the result is read only from a check that
    // succeeded.
    if (done.IsError()) return self->Ask("UI.错误", Inner("UI.检查更新错误提示"), State::检查更新);
    self->upInfo = static_cast<LoadProgressOf<Ref<LoadInfo>>&>(done).obj;
    self->sm.ChangeState(State::解压资源);
  };
}

void UpgradeUI::EnterUnpack() {
  Ref<LoadInfo> inner = Res2::GetDecompressInnerPaksInfo();
  // With nothing to unpack the state is left at once, before a text or the progress bar is shown.
  if (inner->paks.Count() == 0) return sm.ChangeState(State::更新);
  Say("UI.正在解压资源");
  ShowProgress(0);
  auto unpacking = Res2::DecompressInnerPaks(inner);
  Ptr<UpgradeUI> self = this;
  unpacking->onProgress = [self](LoadProgress& now) {
    if (self) self->ShowProgress(now.Progress());
  };
  unpacking->onComplete = [self](LoadProgress& done) {
    if (!self) return;
    // A retry goes back to 检查更新, which then leads through the unpacking again.
    if (done.IsError()) return self->Ask("UI.错误", Inner("UI.解压资源错误提醒"), State::检查更新);
    self->sm.ChangeState(State::更新);
  };
}

void UpgradeUI::EnterUpdate() {
  if (upInfo->paks.Count() == 0) return sm.ChangeState(State::切换场景);
  totalSizeMB = SizeText(upInfo->totalSize);
  // Asks only when both hold: at least 2 MB and a mobile network. So 1 MB on mobile starts
  // directly, as does 500 MB on Wi-Fi.
  if (upInfo->totalSize < kMuchData || !IsMobile()) return StartUp();
  Ptr<UpgradeUI> self = this;
  ShowDlg(
      Inner("UI.警告"), Replace(Inner("UI.更新大量数据提醒"), "{0}", totalSizeMB), MessageBox::Mode::YesNo,
      [self] { self->StartUp(); }, Go(State::空闲));
}

void UpgradeUI::StartUp() {
  Say("UI.正在更新");
  ShowProgress(0);
  auto updating = Res2::UpgradeAsync(upInfo);
  Ptr<UpgradeUI> self = this;
  updating->onProgress = [self](LoadProgress& now) {
    if (!self) return;
    self->ShowProgress(now.Progress());
    // The amount is worked out from the share done: half of 10 MB reads "5.00MB/10.00MB" after the
    // text.
    self->info->SetText(Concat(Inner("UI.正在更新"), " ",
                               SizeText(now.Progress() * double(self->upInfo->totalSize)), "/",
                               self->totalSizeMB));
  };
  updating->onComplete = [self](LoadProgress& done) {
    if (!self) return;
    // Starting over from the check renews upInfo, so a retry does not rely on the list from before
    // the failure.
    if (done.IsError()) return self->Ask("UI.错误", Inner("UI.更新错误提醒"), State::检查更新);
    self->Say("UI.更新完成");
    self->sm.ChangeState(State::切换场景);
  };
}

void UpgradeUI::EnterSwitchScene() {
  Lng::SetLanguage("cn");  // an earlier notice may have read the texts that the packages replaced
  Ref<Template> seed = Res2::Load<Template>("UI/WaittingUI/WaittingUI.prefab");
  // The waiting panel is optional: if its template does not load, the scene is loaded without it.
  Ptr<Node> waiting = seed ? seed->Copy(&Owner()) : nullptr;
  auto loading = Res2::LoadLevelAsync(nextScene, false, false, false);
  Ptr<UpgradeUI> self = this;
  loading->onComplete = [self, waiting](LoadProgress& done) {
    if (!self) return;
    if (!done.IsError()) {
      // The loaded scene is let in here, and the waiting panel is left up until then; on an error
      // it is removed before the question appears.
      return static_cast<LoadProgressOf<Ref<SceneLoad>>&>(done).obj->AllowActivation();
    }
    if (waiting) waiting->Destroy();
    self->Ask("UI.错误", Inner("UI.加载场景错误提醒"), State::切换场景);
  };
  // The handler is set after the load was started, so for one that is already done it has to be
  // called by hand.
  if (loading->IsDone()) loading->onComplete(*loading);  // another scene was on its way
}

// --- a newer client ---

void UpgradeUI::前往() {
  platform::Device::Instance().OpenBrowser(downloadUrl.str());
}

void UpgradeUI::EnterDownload() {
  // Unlike the packages, the size of the client is not known yet, so on a mobile network the
  // question is asked whatever it is.
  if (!IsMobile()) return StartDownload();
  Ptr<UpgradeUI> self = this;
  ShowDlg(
      Inner("UI.警告"), Inner("UI.下载新版本流量提醒"), MessageBox::Mode::YesNo,
      [self] { self->StartDownload(); }, Go(State::空闲));
}

void UpgradeUI::StartDownload() {
  constexpr double kFirstWait = 60;
  UIManager::PopView(downloadUI.Get(), UIManager::PopHideViewType::缩放变换小变大);
  dinfo->SetText(Inner("UI.正在下载新版本"));
  downloadToFile = platform::DownloadToFile::download(downloadUrl, tmpApk);
  // The first data may take up to 60 seconds; once data flows, WatchDownload sets shorter
  // deadlines.
  timeout = Clock::RealTime() + kFirstWait;
  lastDownloadBytes = 0;
}

void UpgradeUI::WatchDownload() {
  constexpr double kPatience = 20;
  // There is no download while the question about mobile data is open or while the finished file
  // is being checked, though the state is the same.
  if (!downloadToFile) return;
  if (downloadToFile->isDone()) {
    if (!downloadToFile->getError().empty()) {
      // Logged before the state changes, because leaving the state clears downloadToFile.
      LogWarning(downloadToFile->getError());
      return sm.ChangeState(State::下载新版本错误);
    }
    info->SetText("");
    HideProgress();
    // Clearing this also keeps the following frames from starting a second check of the same file.
    downloadToFile = nullptr;  // the screen stays while the file is checked
    return InstallChecked(downloadUrl, tmpApk, [self = Ptr<UpgradeUI>(this)](bool isGood) {
      // The check takes several frames, so its result counts only if the screen still exists and
      // is still in this state. A good file leads to 空闲, from where a touch checks the version
      // again.
      if (self && self->Now() == State::下载新版本) {
        self->sm.ChangeState(isGood ? State::空闲 : State::下载新版本错误);
      }
    });
  }
  if (Clock::RealTime() > timeout) return sm.ChangeState(State::下载新版本错误);
  int total = downloadToFile->getTotalBytes(), got = downloadToFile->getDownloadedBytes();
  // Until the total is known there is no progress to show, and the deadline is not moved either.
  if (total < 1) return;
  // Only a change in the byte count moves the deadline, to 20 seconds from now. If the first bytes
  // are seen after 5 seconds, it falls from second 60 to second 25, and a stalled download ends 20
  // seconds after its last change.
  if (got != lastDownloadBytes) {
    lastDownloadBytes = got;
    timeout = Clock::RealTime() + kPatience;
  }
  dprogress->SetValue(downloadToFile->getProgress());
  dpersent->SetText(Concat(int(std::lround(dprogress->Value() * 100)), "%"));
  dinfo->SetText(Concat(Inner("UI.正在下载新版本"), " ", SizeText(got), "/", SizeText(total)));
}

}  // namespace game
