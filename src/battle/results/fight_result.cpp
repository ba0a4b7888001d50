/*
 * Sets up the screen shown when a battle is over: the page and sound for a win or loss, the
 * buttons, and the step that runs once the window has closed. The friendly variant lets the base
 * do this first, then adds stars and one line of outcome. That line is either a plain sentence or
 * the reward's nonzero parts joined by RewardText.
 */
#include "battle/results/fight_result.h"

#include <cstdlib>

#include "core/lng.h"
#include "core/root/sounds.h"
#include "data/player/ladder.h"
#include "engine/draw/text.h"
#include "ui/panels/ui_manager.h"
#include "ui/pets/pet_icon.h"

namespace game {

REGISTER(FightResultUI, "FightResultUI")
REGISTER(FriendFightResultUI, "FriendFightResultUI")

void FightResultUI::SetData(const Ref<FightConfig>& config, Step replay, Step close) {
  data = config;
  onReplay = std::move(replay);
  onClose = std::move(close);
  winOrLoseSFX->Play(data->IsWin() ? 0 : 1);
  // A win leaves the switcher alone, so the won page must be the one it starts on.
  if (!data->IsWin()) winLoseRoot->SetIdx(1);
  if (!onReplay) HideReplay();
}

void FightResultUI::HideReplay() {
  for (Node* page : winLoseRoot->Owner().Children()) {
    Node *replay = page->Find("重播"), *ok = page->Find("确定");
    if (!replay || !ok) continue;
    // The remaining button moves to x = 0 and keeps its height.
    replay->SetActive(false);
    ok->SetPosition({0, ok->Position().y});
  }
}

void FightResultUI::Leave(const Step& then) {
  // exchange returns the old value, so a second call during the closing animation does nothing and
  // `then` cannot run twice.
  if (std::exchange(isLeaving, true)) return;
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f, [then] {
    if (then) then();
  });
}

// --- among players ---

String RewardText(const Ref<TD_Reward>& reward) {
  if (!reward) return Lng::GetText("UI.再接再厉");
  const std::pair<const char*, int> parts[] = {{"Ladder.奖杯", reward->cup},
                                               {"Main.金币", reward->Gold},
                                               {"Main.扩容石", reward->exStone},
                                               {"Ladder.橙钻", reward->Orange}};
  std::string text;
  for (auto& [key, value] : parts) {
    // A cup of 5 and Gold of -200 give two parts, "+5" and "-200", each after its label, with one
    // space between.
    if (value != 0) text += Concat(text.empty() ? "" : " ", FriendFightResultUI::Gen奖励文字(key, value));
  }
  return text.empty() ? Lng::GetText("UI.再接再厉") : String(text);
}

void FriendFightResultUI::SetData(const Ref<FightConfig>& config, Step replay, Step close) {
  FightResultUI::SetData(config, std::move(replay), std::move(close));
  starsWin->SetStar(data->report->score);
  (data->IsWin() ? winDrops : loseDrops)->SetText(Outcome());
}

String FriendFightResultUI::Outcome() const {
  bool won = data->IsWin();
  if (!data->is主动) return won ? Lng::GetText("Fight.你获得了胜利") : Lng::GetText("Fight.你被打败了");
  // A won fight without a reward gets the victory text; a lost one goes on to RewardText and its
  // words of comfort.
  if (won && !data->reward) return Lng::GetText("UI.你获得了胜利");
  return RewardText(data->reward);
}

String FriendFightResultUI::Gen奖励文字(const String& key, int value) {
  return Concat(Lng::GetText(key), value > 0 ? "+" : "-", std::abs(value));
}

}  // namespace game
