/*
 * Lets a burst of icons fly from the panel to the counter that matches the reward. Show creates
 * the panel, and SetData picks the icon and starts a routine that launches the icons one frame
 * apart. Each landing lowers a shared count, and the panel destroys itself when that reaches zero.
 */
#include "shop/rewards/reward_toast.h"

#include "core/random.h"
#include "core/updater.h"
#include "net/request.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/small_widgets.h"

namespace game {

REGISTER(InfoBox_Reward, "InfoBox_Reward")

InfoBox_Reward* InfoBox_Reward::Show(InfoBox::Icon icon, std::function<void()> onBegin) {
  Node* panel = UIManager::AddUI(UIPATH);
  if (!panel) return nullptr;
  auto* toast = panel->Get<InfoBox_Reward>();
  toast->SetData(icon, onBegin);
  return toast;
}

Node* InfoBox_Reward::TargetOf(InfoBox::Icon icon) const {
  switch (icon) {
    case InfoBox::Icon::精灵球:
      return 精灵球飞向点.Get();
    case InfoBox::Icon::金钱:
      return 金钱飞向点.Get();
    case InfoBox::Icon::食物:
      return 食物飞向点.Get();
    case InfoBox::Icon::钻石:
      return 钻石飞向点.Get();
    case InfoBox::Icon::体力:
      return 体力飞向点.Get();
    case InfoBox::Icon::声望:
      return 声望飞向点.Get();
    case InfoBox::Icon::魔晶:
      return 魔晶飞向点.Get();
    default:
      return 经验飞向点.Get();
  }
}

void InfoBox_Reward::SetData(InfoBox::Icon icon, const std::function<void()>& onBegin) {
  icons->SetImage(int(icon));
  // Runs even when hidden: it closes once all icons have landed.
  Updater::Instance()->proxy->StartRoutine(Add特效(this, {}, TargetOf(icon)->WorldPosition()));
  if (onBegin) onBegin();
}

Routine InfoBox_Reward::Add特效(Ptr<InfoBox_Reward> self, Vec2 start, Vec2 end) {
  int count = 4 + Random::Below(4);
  // The full count is set before the first launch. If it grew with each icon, an early landing
  // could bring it to zero and close the panel while others were still to come.
  self->飞行数量 = count;
  for (int i = 0; i < count; ++i) {
    // The first icon starts at once. The panel may vanish during a wait, so self is tested after
    // each one.
    if (i > 0) co_await NextFrame();
    if (!self) co_return;
    auto landed = [self] {
      if (!self) return;
      --self->飞行数量;
      self->OnFinished();
    };
    UIEffect_GemCrystal::Create(self->uiEffectManager.Get(), &self->icons->Owner(), start, end, landed);
  }
}

// Not counted in 飞行数量 and without a callback, so its landing never closes the panel.
void InfoBox_Reward::Add特效单个飞行(Node* icon, Vec2 end) {
  UIEffect_Gem::Create(uiEffectManager.Get(), icon, end, {});
}

void InfoBox_Reward::OnFinished() {
  if (飞行数量 < 1) Owner().Destroy();
}

}  // namespace game
