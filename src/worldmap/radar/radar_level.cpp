/*
 * Raises the player's radar by one level: it looks up the seed rule of the next level, writes its
 * terms into a panel and asks the server when the player agrees. The rule is found anew from
 * radarLevel at each step, so only the closing callback is kept between calls. After an answer the
 * panel is shown again, with the terms of the level after that, or it closes with a notice when
 * there is none.
 */
#include "worldmap/radar/radar_level.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

REGISTER(RadarInfoView, "RadarInfoView")

static Ref<SD_PetCatchRadarRule> RuleOf(int radarLevel) {
  for (const auto& rule : MainData::sd_allseeds()->PetCatch()->radarRule) {
    if (rule->radarLevel == radarLevel) return rule;
  }
  return nullptr;
}

bool RadarInfoView::CanBeRaised() {
  const GD_Role& player = *MainData::role;
  Ref<SD_PetCatchRadarRule> next = RuleOf(player.radarLevel + 1);
  return next && player.level >= next->userLevel && player.FBMoney >= next->FBPrice;
}

void RadarInfoView::Show(std::function<void()> onClosed) {
  // InitUI reads the next rule without a test of its own, so it may only be called once this
  // lookup has found one.
  if (RuleOf(MainData::role->radarLevel + 1)) {
    callback_Closed = std::move(onClosed);
    Owner().SetActive(true);
    return InitUI();
  }
  if (Owner().IsActiveSelf()) Hide();
  InfoBox::Notice(Lng::GetText("Map.雷达已经满级"));
}

// A range of 2 to 4 becomes "2~4", one of 3 to 3 just "3", and a level without a rule "0".
static String Pets(const Ref<SD_PetCatchRadarRule>& rule) {
  if (!rule) return "0";
  return rule->pNumMin == rule->pNumMax ? Concat(rule->pNumMin) : Concat(rule->pNumMin, "~", rule->pNumMax);
}

void RadarInfoView::InitUI() {
  int level = MainData::role->radarLevel;
  Ref<SD_PetCatchRadarRule> next = RuleOf(level + 1);
  String price = next->FBPrice < 1 ? Concat("<color=#0D5920FF>", Lng::GetText("UI.本次免费"), "</color>")
                                   : Concat(next->FBPrice, Lng::GetText("Main.钻石"));
  String text = Lng::GetText("Map.雷达升级描述2");
  text = Replace(text, "$0", level);
  text = Replace(text, "$1", Pets(RuleOf(level)));
  text = Replace(text, "$2", level + 1);
  text = Replace(text, "$3", Pets(next));
  text = Replace(text, "$4", next->userLevel);
  text = Replace(text, "$5", price);
  textInfo->SetText(GameUtil::AdjustOldTextWithColor(text));
}

void RadarInfoView::雷达升级() {
  if (Input::IsDoubleTap()) return;
  Ref<SD_PetCatchRadarRule> next = RuleOf(MainData::role->radarLevel + 1);
  if (!next) return;
  if (MainData::role->level < next->userLevel) {
    InfoBox::Notice(Lng::GetText("Main.主角等级不够"));
    return;
  }
  if (!MessageBox::Show满足钻石(next->FBPrice)) return;
  Ptr<RadarInfoView> self = this;
  Ask(New<UL_villagecp_catch2_radaruplevel>(), [self] {
    MainData::role->TaskManager()->Progress_Radar();
    // The panel may be gone when the answer comes, but the task has been counted by then. Show
    // takes a copy of the callback, so it survives being assigned to its own member.
    if (self) self->Show(self->callback_Closed);
  });
}

void RadarInfoView::Hide() {
  if (callback_Closed) callback_Closed();
  Owner().SetActive(false);
}

}  // namespace game
