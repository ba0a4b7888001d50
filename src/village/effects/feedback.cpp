/*
 * Plays short effects over the island that remove themselves when done. MakeBengbeng copies an
 * icon for each character of a value, lets Burst throw each one, and adds a rising number and a
 * sound. Lengths and scales on the effect layer are divided by the island's zoom.
 */
#include "village/effects/feedback.h"

#include "core/game_util.h"
#include "core/random.h"
#include "engine/draw/groups.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "net/request.h"
#include "res/res2.h"
#include "ui/effects/tweens.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/small_widgets.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(Effect_Bengbeng, "Effect_Bengbeng")
REGISTER(Effect_FlyNum, "Effect_FlyNum")
REGISTER(Effect_BuildingGoDie, "Effect_BuildingGoDie")

// The effects keep their size on the screen while the island is zoomed.
static float ScreenScale() {
  // At a scaleRate of 2 this is 0.5.
  return 1 / FarmWorldView::instance->scaleRate;
}

void Effect_Bengbeng::MakeBengbeng(Kind type, Node* building, int value) {
  constexpr int kStepsApart = 3;
  FarmWorldView& view = *FarmWorldView::instance;
  Ref<Template> seed = Res2::Load<Template>("Village/Bengbeng.prefab");
  // A value of 120 makes three icons, which fly to alternating sides after 0, 3 and 6 fixed steps.
  // A minus sign would count as a digit.
  int direct = Random::Chance(50) ? 1 : -1, digits = int(Concat(value).size());
  for (int i = 0; seed && i < digits; ++i, direct = -direct) {
    Node* icon = seed->Copy(view.trsEffect.Get());
    icon->SetPosition(building->Position());
    icon->SetScale(ScreenScale());
    auto* effect = icon->Get<Effect_Bengbeng>();
    effect->imgGroup->SetImage(type);
    effect->Burst(direct, float(kStepsApart * i) * Clock::kFixedStep);
  }
  // Only a gain gets a number, and only the three kinds below have a sound.
  if (value > 0) Effect_FlyNum::Show(building->Position(), type, value);
  if (type == Beng_ID_钱) GameUtil::PlaySound(view.audio_收钱);
  if (type == Beng_ID_货) GameUtil::PlaySound(view.audio_收菜);
  if (type == Beng_ID_经验) GameUtil::PlaySound(view.audio_经验);
}

// Up and to the side, down again, and gone.
void Effect_Bengbeng::Burst(int direct, float delay) {
  constexpr float kSeconds = 1.2f, kHeight = 70, kFade = 0.2f;
  float way = Random::Real(10, 80) * float(direct) * ScreenScale();
  Vec2 from = Owner().Position();
  Ptr<Node> icon = &Owner();
  Ptr<CanvasGroup> group = Owner().GetOrAdd<CanvasGroup>();
  // Unseen until its delay is over and the first step sets the alpha.
  group->alpha = 0;
  Tween(this, kSeconds)
      .Delay(delay)
      .Step([=, height = kHeight * ScreenScale()](float part) {
        // Two hops, each a parabola that is 0 at its ends and 1 in the middle. The first peaks at
        // 70 when part is 0.3, the second at a quarter of that, 17.5, when part is 0.8, both
        // before scaling.
        float bounce = part < 0.6f ? part / 0.6f : (part - 0.6f) / 0.4f * 0.999f;
        float top = part < 0.6f ? height : height * 0.25f;
        icon->SetPosition(from + Vec2{-way * part, 4 * top * bounce * (1 - bounce)});
        // Full until the last 0.2 of the 1.2 seconds, then falling: at part 0.9 it is 0.1 * 1.2 /
        // 0.2 = 0.6.
        group->alpha = part > 1 - kFade / kSeconds ? (1 - part) * kSeconds / kFade : 1;
      })
      .Then([icon] { icon->Destroy(); })
      .Start();
}

void Effect_FlyNum::Show(Vec2 pos, int type, int value) {
  Node* panel = UIManager::AddUI("Village/FlyNum", UIManager::PopHideViewType::Alpha变换);
  if (!panel) return;
  panel->SetParent(FarmWorldView::instance->trsEffect.Get());
  panel->SetPosition(pos);
  panel->SetScale(ScreenScale());
  auto* number = panel->Get<Effect_FlyNum>();
  number->icon->SetImage(type);
  number->textValue->SetText(Concat(value));
  Ptr<Node> node = panel;
  Tween(panel, 1).Position({0, 50 * ScreenScale()}, Tween::By).Then([node] { node->Destroy(); }).Start();
}

void Effect_BuildingGoDie::Started() {
  constexpr float kSeconds = 0.2f;
  alphaTo(Owner().GetOrAdd<CanvasGroup>(), kSeconds, 0);
  Ptr<Node> node = &Owner();
  GameUtil::RunDelay(kSeconds, [node] {
    // The node may have been removed by something else during the delay.
    if (node) node->Destroy();
  });
}

}  // namespace game
