/*
 * Hands out the rewards of a server reply from a single box. Init fills datas, hides the given
 * icon and lets the box fly out of its place. A tap then takes one string off the front of datas,
 * and GetReward reads it and passes it to Present, which pops up a panel and flies the reward out
 * of the box. hasAnim is set by the tap and cleared when that flight ends, so taps in between do
 * nothing. When a tap finds datas empty, the panel is removed, and Destroyed gives the icon back.
 */
#include "competition/ladder/star_box.h"

#include "core/game_util.h"
#include "core/main_data.h"
#include "data/player/pet.h"
#include "data/player/pet_market.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "engine/tween/tween.h"
#include "pets/getting/fragment_info.h"
#include "pets/getting/won.h"
#include "ui/panels/ui_manager.h"
#include "ui/pets/pet_info.h"

namespace game {

REGISTER(LadderStarReward, "LadderStarReward")

using Kind = UIManager::PopHideViewType;

void LadderStarReward::Show(const BonDocument& reply, Node* boxIcon, std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI("UI/Ladder/LadderStarReward", Kind::无变换, 0.2f);
  if (panel) panel->Get<LadderStarReward>()->Init(reply, boxIcon, std::move(onComplete));
}

void LadderStarReward::Init(const BonDocument& reply, Node* icon, std::function<void()> complete) {
  boxIcon = icon;
  onComplete = std::move(complete);
  datas = StarReward::All(reply);
  HidePanels();
  UIManager::PopView(blackBoard.Get(), Kind::Alpha变换, {}, 0.2f);
  icon->SetActive(false);
  // From makes the icon's scale and position the start of the tween, so the box ends in its own
  // place.
  Tween(宝箱图标.Get(), 0.2f)
      .Scale(icon->Scale(), Tween::From)
      .WorldPosition(icon->WorldPosition(), Tween::From)
      .Start();
}

void LadderStarReward::Destroyed() {
  // The icon returns before onComplete runs, so the caller finds it active again.
  if (boxIcon) boxIcon->SetActive(true);
  if (onComplete) onComplete();
}

void LadderStarReward::HidePanels() {
  for (auto& panel : {宠物面板, 碎片面板, 奖励面板}) panel->SetActive(false);
}

void LadderStarReward::Btn_OnClick() {
  if (hasAnim) return;
  hasAnim = true;
  BoxAnim();
  // With two rewards the third tap gets here. hasAnim stays true, so further taps during the fade
  // are ignored.
  if (datas.Count() == 0) return UIManager::RemoveUI(&Owner(), Kind::Alpha变换, 0.2f);
  HidePanels();
  String reward = datas[0];
  datas.RemoveAt(0);
  GetReward(reward);
  // Cleared only after BoxAnim has read it: the first tap opens the box, later ones bounce it.
  first = false;
}

// The box opens, and later bounces.
void LadderStarReward::BoxAnim() {
  if (first) return anime->SetIdx(1);
  Tween bounce(宝箱图标.Get(), 0.2f);
  bounce.Easing(Ease::CubicOut).Step([box = 宝箱图标](float t) {
    constexpr Vec2 v1{1, 1.2f}, v2{0.85f, 0.85f}, v3{1.2f, 1.1f}, v4{1, 1};
    float u = 1 - t;
    // A cubic Bezier curve over scales: t = 0 gives v1, t = 1 gives v4, the normal size, and t =
    // 0.5 about (1.02, 1.01).
    box->SetScale(v1 * (u * u * u) + v2 * (3 * u * u * t) + v3 * (3 * u * t * t) + v4 * (t * t * t));
  });
  bounce.Start();
}

void LadderStarReward::Present(const Ptr<Node>& panel, Node* what, std::function<void()> then) {
  UIManager::PopView(panel.Get(), Kind::Alpha变换, {}, 0.2f);
  FlyOutOf(*宝箱图标, what, [self = Ptr(this), then] {
    if (then) then();
    self->hasAnim = false;
  });
}

void LadderStarReward::GetReward(const String& reward) {
  StarReward::Read(reward).ShowIn(*switcher, *rewardText);
  Present(奖励面板, &switcher->Owner());
}

// --- pets ---

// A copy of the child for a rarity; none when that rarity has no child.
static Node* Effect(const Ptr<Node>& effects, int index) {
  if (index < 0 || index >= effects->ChildCount()) return nullptr;
  Node* effect = effects->Child(index)->Copy(effects.Get());
  effect->SetLocalPosition({0, 0});
  effect->SetActive(true);
  return effect;
}

void LadderStarReward::IsPet(const LadderStarRewardPetData& won) {
  Ref<TD_Pet> pet = GD_Role::getMyPetByMypId(won.mypId);
  if (!pet) return;
  petIsNew->SetActive(won.isNew == 0);
  for (auto& effect : {petEff, petEffBomb}) {
    if (effect) effect->Destroy();
  }
  petInfoUI->SetPet(pet);
  int rare = pet->Seed()->rare;
  // Bursts start at rarity 4, which takes child 0; rarity 3 gets none.
  petEffBomb = rare > 3 ? Effect(爆炸, rare - 4) : nullptr;
  if (first) {
    GameUtil::RunDelay(0.2f, [self = Ptr(this), rare] {
      if (self) self->PetAnim(rare);
    });
  } else {
    PetAnim(rare);
  }
  宠物数量->Owner().SetActive(won.deltaNum > 1);
  宠物数量->SetText(GameUtil::多语言替换X只(Concat(won.deltaNum)));
}

void LadderStarReward::PetAnim(int rare) {
  // The glow appears only when the flight has ended; rarity 1 takes child 0.
  Present(宠物面板, petTrs.Get(), [self = Ptr(this), rare] { self->petEff = Effect(self->特效, rare - 1); });
}

void LadderStarReward::IsPetFragment(const Ref<PetFragmentData>& won) {
  // Without a record the count is 0, which hides the number, and the fragment view is given null.
  int count = won ? won->deltaNum : 0;
  碎片数量->Owner().SetActive(count > 1);
  碎片数量->SetText(GameUtil::多语言替换X个(Concat(count)));
  fragmentUI->SetData(won ? MainData::role->MyPetFragments_EX().Get(won->psId) : nullptr);
  Present(碎片面板, petFragmentTrs.Get());
}

}  // namespace game
