/*
 * Turns the reward strings of a reply into icons and texts, and shows them all as a row of boxes.
 * Init copies one row per string, and once the background has popped up, PopIn starts the boxes
 * one after another. Each row keeps its own state: isPoping blocks taps until it has popped in,
 * first marks it as unopened, and isComplete is set when its reward has flown out. CheckReward
 * reads isComplete of all rows and removes the panel only when none is missing, after which
 * Destroyed calls onComplete.
 */
#include "competition/ladder/star_boxes.h"

#include <cmath>

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/updater.h"
#include "data/player/role.h"
#include "data/rules/ladder.h"
#include "engine/tween/tween.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(LadderStarRewardNew, "LadderStarRewardNew")
REGISTER(LadderStarRewardNewListItem, "LadderStarRewardNewListItem")

using Kind = UIManager::PopHideViewType;

// --- a reward ---

StarReward StarReward::Read(const String& reward) {
  // The place of a kind in the table is also its icon's page, so the order of the rows must match
  // the pages of the switcher.
  const int level = MainData::role->level;
  const struct {
    std::string_view kind;
    const char* label;
    double unit;
  } kinds[] = {{"Diamond", "Main.钻石", 1},
               {"Gold", "Main.金币", LadderRules::BoxGold(level)},
               {"YueLi", "Main.魔晶", 1},
               {"Food", "Main.食物", LadderRules::BoxFood(level)},
               {"monBall", "UI.精灵球", 1}};
  auto parts = Split(reward.view(), ':');
  // A reward without a colon counts as 0 and reads "+0".
  double amount = parts.size() > 1 ? BonValue(parts[1]).AsDouble() : 0;
  for (int i = 0; i < int(std::size(kinds)); ++i) {
    if (parts[0] != kinds[i].kind) continue;
    // Kinds with a unit of 1 lose their fraction, so "Diamond:5.7" gives 5. Others are multiplied:
    // with a unit of 250, "Gold:1.5" gives 375.
    float gain = float(kinds[i].unit == 1 ? std::trunc(amount) : amount * kinds[i].unit);
    // A large whole number would be written with an exponent.
    String count = gain == std::trunc(gain) ? Concat(int64_t(gain)) : Concat(gain);
    return {i, Concat(Lng::GetText(kinds[i].label), " +", count)};
  }
  return {};
}

List<String> StarReward::All(const BonDocument& reply) {
  auto rewards = List<String>::NewEmpty();
  for (const BonValue& reward : reply["reward"].AsBonArray()) rewards.Add(reward.AsString());
  return rewards;
}

void StarReward::ShowIn(ContentSwitcherUI& icons, Text& label) const {
  // The page of an unknown kind is -1, which leaves the icon as it was.
  if (page >= 0) icons.SetIdx(page);
  label.SetText(text);
}

void FlyOutOf(const Node& box, Node* what, std::function<void()> done) {
  Tween(what, 0.2f)
      .Scale(0.2f, Tween::From)
      .WorldPosition(box.WorldPosition(), Tween::From)
      .Then(std::move(done))
      .Start();
}

// --- all boxes ---

void LadderStarRewardNew::Show(const BonDocument& reply, std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI("UI/Ladder/LadderStarRewardNew", Kind::无变换, 0.2f);
  if (panel) panel->Get<LadderStarRewardNew>()->Init(reply, std::move(onComplete));
}

void LadderStarRewardNew::Init(const BonDocument& reply, std::function<void()> complete) {
  onComplete = std::move(complete);
  datas = StarReward::All(reply);
  for (const String& reward : datas) {
    Node* row = itemSeed->Copy(trs_Parent.Get());
    row->SetActive(true);
    lists.push_back(row->Get<LadderStarRewardNewListItem>());
    lists.back()->SetData(reward);
  }
  UIManager::PopView(
      blackBoard.Get(), Kind::Alpha变换,
      [self = Ptr<LadderStarRewardNew>(this)] {
        if (self) Updater::Instance()->proxy->StartRoutine(PopIn(self));  // even while it is hidden
      },
      0.2f);
}

// The routine can outlive the panel, so it holds a Ptr by value and tests it again after each
// wait. Boxes start 0.1 s apart but take 0.2 s each, so neighbours overlap.
Routine LadderStarRewardNew::PopIn(Ptr<LadderStarRewardNew> self) {
  for (size_t i = 0; self && i < self->lists.size(); ++i) {
    self->lists[i]->ShowBoxAnim();
    co_await Seconds(0.1f);
  }
  if (self && self->lists.empty()) self->CheckReward();  // no box that could be tapped
}

void LadderStarRewardNew::CheckReward() {
  for (const auto& box : lists) {
    if (!box->isComplete) return;
  }
  UIManager::RemoveUI(&Owner(), Kind::Alpha变换, 0.2f);
}

void LadderStarRewardNew::Destroyed() {
  if (onComplete) onComplete();
}

// --- a box ---

void LadderStarRewardNewListItem::SetData(const String& reward) {
  // The row stays hidden until ShowBoxAnim, though its reward is filled in already.
  content->SetActive(false);
  obj_奖励->SetActive(false);
  RefreshRewardView(reward);
}

void LadderStarRewardNewListItem::RefreshRewardView(const String& reward) {
  StarReward::Read(reward).ShowIn(*switcher, *rewardText);
}

void LadderStarRewardNewListItem::ShowBoxAnim() {
  content->SetActive(true);
  Tween(&anime->Owner(), 0.2f)
      .Scale(0.1f, Tween::From)
      .Then([self = Ptr(this)] { self->isPoping = false; })
      .Start();
}

void LadderStarRewardNewListItem::Btn_Clicked() {
  if (isPoping) return;
  // An open box only asks whether the panel may close. While its own reward is still flying,
  // isComplete is false and the panel stays.
  if (!first) return parent->CheckReward();
  first = false;
  anime->SetIdx(1);
  GameUtil::RunDelay(0.1f, [self = Ptr(this)] {
    // The panel may have been removed during the delay.
    if (!self) return;
    UIManager::PopView(self->obj_奖励.Get(), Kind::Alpha变换, {}, 0.2f);
    FlyOutOf(self->anime->Owner(), &self->switcher->Owner(), [self] { self->isComplete = true; });
  });
}

}  // namespace game
