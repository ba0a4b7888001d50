/*
 * Carries the player from one scene to the next behind a panel with a progress bar. Started
 * detaches the panel and sets up a state machine that Frame drives: FadeIn, CheckNet, Loading,
 * WaitingDone, Done. An error leads to LoadFailed, where the player may go back to Loading;
 * refusing that or the download leads to Failed, which opens the upgrade scene.
 * GameUtil::currentSceneFullPath names the target and must be set before the panel starts.
 */
#include "ui/root/load_scene.h"

#include "core/game_util.h"
#include "engine/draw/image.h"
#include "engine/log.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "engine/widgets/slider.h"
#include "platform/device.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/camera_fade.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(InitLoadScene, "InitLoadScene")
REGISTER(LoadSceneUI, "LoadSceneUI")

void Res2::ClearPanels() {
  UIManager::ClearAllUI();
  FullWindowManager::Instence()->Clear();
}

void InitLoadScene::Started() {
  UIManager::AddUI(LoadSceneUI::UIPATH);
}

void LoadSceneUI::Started() {
  // On its own it outlives both the other panels and the scene.
  Owner().SetParent(nullptr, Node::Keep::World);
  Stage::Keep(&Owner());
  UIManager::ClearAllUI();
  LogInfo("载入场景 ", GameUtil::currentSceneFullPath);
  loadingSlider->SetValue(0);
  sm.Register(State::FadeIn, [this] { Fade(1, 0, [this] { sm.ChangeState(State::CheckNet); }); });
  sm.Register(State::CheckNet, [this] { EnterCheckNet(); });
  sm.Register(State::Loading, [this] { EnterLoading(); });
  sm.Register(State::LoadFailed, [this] { EnterLoadFailed(); });
  sm.Register(State::WaitingDone, [this] { fakeTime = 0; }, {}, [this] { WaitForScene(); });
  sm.Register(State::Done, [this] { EnterDone(); });
  sm.Register(State::Failed, [this] { EnterFailed(); });
  sm.ChangeState(State::FadeIn);
}

void LoadSceneUI::Fade(float from, float to, std::function<void()> done) {
  Ptr<Image> cover = black;
  cover->colour.a = from;
  Tween(this, 0.2f)
      .Value([cover] { return cover->colour.a; }, [cover](float alpha) { cover->colour.a = alpha; }, to)
      .Then(std::move(done))
      .Start();
}

void LoadSceneUI::EnterCheckNet() {
  Ptr<LoadSceneUI> self = this;
  // The box answers later, so its callbacks check that the panel still exists.
  auto go = [self](State state) {
    return [self, state] {
      if (self) self->sm.ChangeState(state);
    };
  };
  int size = Res2::GetLoadLevelInfo(GameUtil::currentSceneFullPath)->totalSize;
  Node* box = GameUtil::CheckNetWork(size, go(State::Loading), go(State::Failed));
  if (box) box->SetParent(&Owner());
}

void LoadSceneUI::EnterLoading() {
  constexpr int kSmall = 1024;  // MB
  if (platform::Device::Instance().memoryMB <= kSmall) Res2::GC();
  loadingSlider->SetValue(0);
  lp = Res2::LoadLevelAsync(GameUtil::currentSceneFullPath, false, true, true);
  Ptr<LoadSceneUI> self = this;
  lp->onProgress = [self](LoadProgress& progress) {
    // Loading fills nine tenths of the bar: half loaded shows 0.45. WaitForScene fills the rest.
    if (self) self->loadingSlider->SetValue(progress.Progress() * 0.9f);
  };
  lp->onComplete = [self](LoadProgress& progress) {
    if (!self) return;
    // Set before the state changes, because WaitForScene uses it without a check.
    self->load = self->lp->obj;
    self->sm.ChangeState(progress.IsError() ? State::LoadFailed : State::WaitingDone);
  };
  if (lp->IsDone()) sm.ChangeState(State::LoadFailed);
}

void LoadSceneUI::EnterLoadFailed() {
  Ptr<LoadSceneUI> self = this;
  Node* box = MessageBox::Show(
      "错误", Concat(lp->Error(), "\n是否重试？"), [self] { self->sm.ChangeState(State::Loading); },
      [self] { self->sm.ChangeState(State::Failed); });
  if (box) box->SetParent(&Owner());
  // Its error text is already in the box, and a retry makes a new load.
  lp = nullptr;
}

void LoadSceneUI::WaitForScene() {
  if (load->IsActive()) {
    loadingSlider->SetValue(1);
    sm.ChangeState(State::Done);
    return;
  }
  // Time alone moves this part: after 5 of 10 seconds it shows 0.95, and it stops at 1 until the
  // scene is active.
  loadingSlider->SetValue(0.9f + 0.1f * std::min(fakeTime / FAKE_TIME, 1.f));
  fakeTime += Clock::Delta();
}

void LoadSceneUI::EnterDone() {
  Ptr<LoadSceneUI> self = this;
  CameraFadeUI* cover = CameraFadeUI::FadeOut(
      0.2f,
      [self] {
        // The cover is a child of the panel by now and goes with it; FadeIn then uncovers the new
        // scene.
        if (self) self->Owner().Destroy();
        CameraFadeUI::FadeIn(0.2f, {}, true);
      },
      true);
  cover->Owner().SetParent(&Owner());
}

void LoadSceneUI::EnterFailed() {
  Fade(0, 1, [this] {
    // Stage::Keep makes the panel outlive scenes, so it has to remove itself before the next one
    // opens.
    Owner().Destroy();
    Res2::LoadLevel("Scenes/Upgrade.scene");
  });
}

}  // namespace game
