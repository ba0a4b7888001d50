/*
 * Shows the outcome of a ladder fight and carries its stars over to the star box. On closing, the
 * visible stars are copied onto the ladder, which starts the flight when it is next seen. Each
 * star that lands raises the count and lights a glow, and the window closes once the last has
 * landed and the glow is gone.
 */
#include "competition/ladder/result.h"

#include "competition/ladder/ladder.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "engine/log.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(LadderFightResultUI, "LadderFightResultUI")
REGISTER(LadderScoreAnim, "LadderScoreAnim")

using Kind = UIManager::PopHideViewType;

// --- the result ---

void LadderFightResultUI::SetData(const Ref<FightConfig>& config, Step replay, Step close) {
  FightResultUI::SetData(config, std::move(replay), std::move(close));
  const FightReport& report = *data->report;
  starsWin->SetStar(report.score);
  (data->IsWin() ? stars : stars2)->SetStar(report.crown);
  ShowOutcome();
}

void LadderFightResultUI::ShowOutcome() {
  bool won = data->IsWin();
  const Ptr<Text>&line = won ? winDrops : loseDrops, &second = won ? winDrops2 : loseDrops2;
  String outcome = Lng::GetText(won ? "Fight.你获得了胜利" : "Fight.你被打败了");
  // In an attack of the player's own the line tells the reward; a win without one leaves it
  // untouched.
  if (data->is主动) {
    if (data->reward || !won) line->SetText(RewardText(data->reward));
    return;
  }
  for (const auto& text : {winDrops2, loseDrops2}) text->SetText("");
  if (!data->isReplay) return line->SetText(outcome);
  // A replay brings no stars, so their rows are hidden and the outcome moves to the second line.
  for (const auto& row : {stars, stars2, starsWin}) row->Owner().Parent()->SetActive(false);
  line->SetText("");
  second->SetText(outcome);
}

void LadderFightResultUI::Btn_关闭() {
  if (data->isReplay) LogInfo("回放战斗");
  bool isLocked = MainData::ServerTimeInt() < Ladder::StarBox()->sTime;
  // Stars fly only after a real fight, with the box unlocked and the ladder present. They are
  // copied before closing, while their places on the screen can still be read.
  if (!data->isReplay && !isLocked && Ladder::instance) SendStars();
  OnCloseClick();
}

// The stars wait until the ladder is seen again.
void LadderFightResultUI::SendStars() {
  std::vector<Ptr<Node>> flying;
  for (Node* star : (data->IsWin() ? stars : stars2)->Owner().Children()) {
    if (!star->IsActiveSelf()) continue;
    Vec2 place = star->WorldPosition();
    flying.push_back(star->Copy(&Ladder::instance->Owner()));
    flying.back()->SetWorldPosition(place);
  }
  if (!flying.empty()) Ladder::instance->onEnableAction = [flying] { LadderScoreAnim::Show(flying); };
}

// --- the flight ---

void LadderScoreAnim::Show(std::vector<Ptr<Node>> stars) {
  Node* panel = UIManager::AddUI("UI/Ladder/LadderScoreAnim", Kind::无变换, 0.2f);
  if (panel) panel->Get<LadderScoreAnim>()->objs = std::move(stars);
}

void LadderScoreAnim::Started() {
  std::erase_if(objs, [](const Ptr<Node>& star) { return !star; });
  if (objs.empty()) return Close();
  // The record is taken to hold the new stars already, so the count starts lower: 10 in the box
  // with 3 flying begins at 7.
  luckVal = Ladder::StarBox()->fStar - int(objs.size());
  Refresh祝福值();
  for (const auto& star : objs) Fly(star);
}

void LadderScoreAnim::Fly(const Ptr<Node>& star) {
  // One speed for all stars, so the time follows the distance: 300 units take half a second.
  constexpr float kSpeed = 600;
  Vec2 way = trs_endPos->WorldPosition() - star->WorldPosition();
  star->SetParent(trs_endPos.Get(), Node::Keep::World);
  Tween(star.Get(), way.Length() / kSpeed)
      .WorldPosition(trs_endPos->WorldPosition())
      .Scale(0.85f)
      .Then([self = Ptr(this), star] {
        ++self->luckVal;
        self->Refresh祝福值();
        // Lights the glow in the same step that removes the star; otherwise Frame could find no
        // star and a dark glow, and close.
        self->targetAlpha = 1;
        star->Destroy();
      })
      .Start();
}

void LadderScoreAnim::Refresh祝福值() {
  int full = Ladder::满进度();
  scrollBarUI_祝福值->SetValue(float(luckVal) / float(std::max(1, full)));
  text_祝福值->SetText(Concat(luckVal, "/", full));
}

void LadderScoreAnim::Frame() {
  if (targetAlpha != oldAlpha) {
    float step = Clock::Delta() / dtime;
    // Clamped to land exactly on the target, so the comparisons by equality work. With dtime 0.3 a
    // full rise takes 0.3 seconds; then the target drops to 0 and the glow fades.
    oldAlpha =
        targetAlpha > oldAlpha ? std::min(oldAlpha + step, targetAlpha) : std::max(oldAlpha - step, 0.f);
    image_祝福值光->colour = {1, 1, 1, oldAlpha};
  } else if (targetAlpha > 0) {
    targetAlpha = 0;
  }
  bool isFlying = std::ranges::any_of(objs, [](const Ptr<Node>& star) { return bool(star); });
  if (!isFlying && targetAlpha == 0 && oldAlpha == 0) Close();
}

// Frame may ask again before the window is gone; the flag lets one removal through.
void LadderScoreAnim::Close() {
  if (!std::exchange(isClosing, true)) UIManager::RemoveUI(&Owner(), Kind::无变换, 0.2f);
}

}  // namespace game
