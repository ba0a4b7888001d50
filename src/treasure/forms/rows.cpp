/*
 * Fills the rows of pets and blessings and the result page of a stage's fight; the health bar is
 * set each frame, the other parts when data arrives.
 */
#include "treasure/forms/rows.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/text_util.h"

namespace game {

REGISTER(TMPetListItem, "TMPetListItem")
REGISTER(TMBuffListItem, "TMBuffListItem")
REGISTER(TreasureMapFightResultUI, "TreasureMapFightResultUI")

void TMPetListItem::Frame() {
  // 30 of 120 gives 0.25; a pet with hpMax 0 shows an empty bar instead of dividing by it.
  if (data)
    trsHPBar->fillAmount = data->hpMax > 0 ? std::clamp(float(data->hp) / float(data->hpMax), 0.f, 1.f) : 0;
}

void TMBuffListItem::Refresh() {
  imgIcon->SetPicture(Load<Sprite>(Concat("UI/TreasureMap/BuffIcon/", data->type, ".png")));
}

void TreasureMapFightResultUI::SetData(const Ref<FightConfig>& config, Step replay, Step close) {
  constexpr float kShown = 0.66f;
  FightResultUI::SetData(config, std::move(replay), std::move(close));
  drops2->SetText(Replace(Lng::GetText("TreasureMap.经验加N"), "$0", config->exp));
  // A win is left to the base page; anything else goes through OnCloseClick by itself after 0.66
  // seconds.
  if (config->IsWin()) return;
  GameUtil::RunDelay(kShown, Handler<>(this, &TreasureMapFightResultUI::OnCloseClick));
}

}  // namespace game
