/*
 * Shows one convoy and carries a robbery through. Show hands the box the same object that the
 * strip holds; the button checks Refusal, lets the player choose a formation, and Rob then asks
 * the server for the fight. The answer updates the convoy and the player's counts, opens the fight
 * and closes both this box and the formation screen.
 */
#include "competition/escort/info_box.h"

#include "battle/choose_formation.h"
#include "battle/fight_ui.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/ladder.h"
#include "data/player/task_manager.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(EscortInfoBox, "EscortInfoBox")

static constexpr auto kFloat = UIManager::PopHideViewType::上下浮动;
static constexpr auto kScene = GD_Role::SceneType::劫镖场景;

void EscortInfoBox::Show(const Ref<EscortInfo>& convoy) {
  Node* panel = UIManager::AddUI("UI/Escort/EscortInfoBox", kFloat, 0.2f);
  if (panel) panel->Get<EscortInfoBox>()->SetData(convoy);
}
void EscortInfoBox::Close() {
  UIManager::RemoveUI(&Owner(), kFloat, 0.2f);
}

void EscortInfoBox::SetData(const Ref<EscortInfo>& convoy) {
  data = convoy;
  Refresh();
}

void EscortInfoBox::Refresh() {
  bool isOwn = data->uId == MainData::role->uId;
  玩家名->SetText(ShownName(data->name));
  头像->SetUrl(data->uAvatar);
  // The place in this array is the number in the text: $0 is the level, $6 the money. A new part
  // belongs at the end, and from an eleventh on $1 would also match the start of $10. For somebody
  // else's convoy the last two are the robber's gain, not the whole load.
  const String parts[] = {Concat(data->level),
                          EscortInfo::ShipName(data->NPCIndex),
                          Concat(data->robedTimes),
                          Concat(MainData::sd_allseeds()->escort()->robbedTimes),
                          Lng::GetText(isOwn ? "Escort.护送" : "Escort.拦截"),
                          Concat(isOwn ? data->food : data->得到打劫成功获得食物()),
                          Concat(isOwn ? data->money : data->得到打劫成功获得金钱())};
  String text = Lng::GetText("Escort.玩家信息2");
  for (size_t i = 0; i < std::size(parts); ++i) text = Replace(text, Concat("$", i), parts[i]);
  拦截信息->SetText(GameUtil::AdjustOldTextWithColor(text));
  拦截面板->SetActive(!isOwn);
  护送面板->SetActive(isOwn);
}

// The first reason that holds is the one told: the player's robberies for today, then the rest
// between two, then how often this convoy has been robbed already.
const char* EscortInfoBox::Refusal() const {
  const SD_Escort& rules = *MainData::sd_allseeds()->escort();
  const TD_Escort& mine = *MainData::role->myEscort;
  if (mine.robTimes >= rules.rob->Times) return "Escort.今天拦截次数用完";
  if (mine.GetRobRemainTime(MainData::ServerTime()) >= 1) return "Escort.冷却后才能拦截";
  return data->robedTimes >= rules.robbedTimes ? "Escort.手下留情吧" : nullptr;
}

void EscortInfoBox::Button_劫镖_Clicked() {
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  if (const char* refusal = Refusal()) {
    InfoBox::Notice(Lng::GetText(refusal));
    return;
  }
  // Refusal is checked before the formation is chosen, so the player doesn't pick one in vain. The
  // box may be gone by the time the choice is made, hence the weak pointer.
  ChooseFormation(kScene, [self = Ptr<EscortInfoBox>(this)](std::function<void()> closeFormation) {
    if (self) self->Rob(closeFormation);
  });
}

void EscortInfoBox::Rob(std::function<void()> closeFormation) {
  GD_Role& me = *MainData::role;
  auto request = New<UL_villagecp_escort_finishRob>(data->uId, data->sId, me.GetFormation(kScene));
  Ask(this, request, [this, closeFormation](GameCmdContext& ctx) {
    GD_Role& me = *MainData::role;
    // The convoy is shared with the strip, so the raised count and the smaller load below are
    // there when it is opened again.
    ++data->robedTimes;
    ++me.myEscort->robTimes;
    auto reward = BonUtil::ToObj<Ref<TD_Reward>>(ctx.response["reward"]);
    if (reward) {  // the next one gets less
      data->money -= reward->Gold;
      data->food -= reward->Food;
    }
    // Built while the box still stands, as it takes the background from a field of it. After
    // RemoveUI below, only locals and the captured closeFormation are used.
    auto fight = FightConfig::Create劫镖(ctx.response["report"].AsBonDocument(), 战斗背景, reward);
    FightUI::Show(fight);
    UIManager::RemoveUI(&Owner());
    me.UpdateDailyTaget("intercept", 1);
    // The daily goal counts each robbery, won or lost; the task counts only those won.
    if (fight->IsWin()) me.TaskManager()->Progress_NewRob(1);
    closeFormation();
  });
}

}  // namespace game
