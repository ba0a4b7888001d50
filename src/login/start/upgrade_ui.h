// The first screen: brings client and packages up to date, then opens the login.
//
// It runs before any package is there, so its texts and its dialog come with the client.
#pragma once

#include "core/state_machine.h"
#include "engine/draw/text.h"
#include "engine/template/template.h"
#include "engine/widgets/slider.h"
#include "platform/installer.h"
#include "res/res2.h"
#include "ui/boxes/message_box.h"

namespace game {

class GameCmdContext;

class UpgradeUI : public Component {
  TYPE(UpgradeUI, Component)
  enum class State { None, 空闲, 检查版本, 检查更新, 解压资源, 更新, 切换场景, 下载新版本, 下载新版本错误 };

  FIELD_SET(nextScene, "Scenes/Login.scene", String);
  FIELD(fallbackFont, String);
  FIELD(commonCharacters, Ref<TextAsset>);
  FIELD(waringDlg, Ref<Template>);
  FIELD(progress, Ptr<Slider>);
  FIELD(persent, Ptr<Text>);
  FIELD(info, Ptr<Text>);
  FIELD(downloadUI, Ptr<Node>);
  FIELD(dprogress, Ptr<Slider>);
  FIELD(dpersent, Ptr<Text>);
  FIELD(dinfo, Ptr<Text>);

  void Started() override;
  void Frame() override { sm.Update(); }
  State Now() const { return sm.curState; }

  MessageBox* ShowDlg(const String& title, const String& content, MessageBox::Mode mode,
                      std::function<void()> onYes, std::function<void()> onNo = {});
  void StartUp();
  void StartDownload();
  ACTION(前往);

 private:
  using Action = std::function<void()>;
  void ChooseQuality();
  void RegisterStates();
  Action Go(State state);                                         // silent once the screen is gone
  void Ask(const char* title, const String& content, State yes);  // "no" leads to 空闲
  void Say(const char* key);
  void ShowProgress(float value);
  void HideProgress();

  void EnterCheckVersion();
  void TakeVersion(GameCmdContext& ctx);
  void EnterCheckUpdate();
  void EnterUnpack();
  void EnterUpdate();
  void EnterSwitchScene();
  void EnterDownload();
  void WatchDownload();

  SimpleStateMachine<State> sm;
  String totalSizeMB = "";
  Ref<LoadInfo> upInfo;
  String downloadUrl;
  std::string tmpApk;
  std::unique_ptr<platform::DownloadToFile> downloadToFile;
  double timeout = 0;
  int lastDownloadBytes = 0;
};

}  // namespace game
