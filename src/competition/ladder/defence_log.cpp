/*
 * Lists the attacks recorded in the player's role and lets him replay or avenge them. 刷新复仇数据源
 * turns the reports into sorted row data, and a row's Refresh fills its widgets from one report. A
 * revenge passes through the shield question, then MayFight, then FightOnLadder, and the list is
 * rebuilt when the fight opens.
 */
#include "competition/ladder/defence_log.h"

#include "battle/fight_ui.h"
#include "competition/ladder/fight.h"
#include "competition/ladder/ladder.h"
#include "competition/rival_menu.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/pets/pet_icon.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(LadderFighterData, "LadderFighterData")
REGISTER(LadderRevenge, "LadderRevenge")
REGISTER(LadderListItem, "LadderListItem")

void LadderRevenge::刷新复仇数据源() {
  auto reports = List<Ref<TD_LadderReport>>::NewEmpty();
  for (const auto& [id, report] : MainData::role->myLadderAttack) reports.Add(report);
  // Sorted by dateline so that the latest report comes first: one at 200 stands above one at 150.
  reports.Sort([](const auto& a, const auto& b) { return a->dateline > b->dateline; });
  ladderFighterDatas = List<Ref<LadderFighterData>>::NewEmpty();
  for (const auto& report : reports) {
    auto row = New<LadderFighterData>();
    row->ladderReport = report;
    row->index = ladderFighterDatas.Count();
    ladderFighterDatas.Add(row);
  }
  listView->SetDataSource(ladderFighterDatas);
  空->SetActive(reports.Count() == 0);
}

// --- a fight ---

void LadderListItem::Refresh() {
  const TD_LadderReport& report = *data->ladderReport;
  text_敌方名字->SetText(ShownName(report.fuName));
  image_敌方照片->SetUrl(report.fuAvatar);
  text_敌方杯数->SetText(Concat(report.fCup));
  ShowPets(petsTrs敌方, report.fFMonsters);
  image_我方照片->SetRole(MainData::role);
  text_我方名字->SetText(ShownName(MainData::role->uName));
  text_我方杯数->SetText(Concat(report.myCup));
  ShowPets(petsTrs我方, report.myFMonsters);
  // A gain gets a plus sign, a loss carries its own minus: 12 becomes "+12", -8 stays "-8" and 0
  // stays "0".
  text_获得杯数->SetText(Concat(report.cup < 1 ? "" : "+", report.cup));
  text_战况->SetText(Lng::GetText(report.win ? "Fight.你获得了胜利" : "Fight.你被打败了"));
  switcher->SetIdx(report.win ? 0 : 1);
  text_时间->SetText(TimeUtil::GetTimeText_n天以前(MainData::ServerTimeInt() - report.dateline));
  ShowRevenge();
}

// The row is emptied first, so a second Refresh does not add to the old faces. DestroyNow matters:
// the loop ends when the child count reaches zero, so a child that lingered would keep it turning.
void LadderListItem::ShowPets(const Ptr<Node>& row, const String& species) {
  while (row->ChildCount() > 0) row->Child(row->ChildCount() - 1)->DestroyNow();
  for (std::string_view id : SplitFilled(species.view(), ',')) {
    Node* face = itemSeed->Copy(row.Get());
    face->SetActive(true);
    face->Get<PetIconUI>()->SetData(MainData::sd_allseeds()->pet_map().Get(ParseInt(id).value_or(0)));
  }
}

// A lost defence shows either the revenge button, while revenge is still open, or a line with its
// outcome; a won one shows neither.
void LadderListItem::ShowRevenge() {
  using State = TD_LadderReportRevengedEnum;
  constexpr const char* kTexts[] = {"", "Ladder.复仇成功", "Ladder.被寻仇", "Ladder.复仇失败"};
  const TD_LadderReport& report = *data->ladderReport;
  bool isOpen = report.revenged == State::被进攻;
  obj_Btn挑战->SetActive(!report.win && isOpen);
  text_状态->Owner().SetActive(!report.win && !isOpen);
  if (report.win || isOpen) return;
  // The texts stand in the order of the enum's numbers, with a blank at 0. The clamp keeps the
  // index inside the array: 7 would read entry 3.
  String text = Lng::GetText(kTexts[std::clamp(int(report.revenged), 1, 3)]);
  bool isDone = report.revenged == State::复仇成功;
  text_状态->SetText(isDone ? text : String(Concat("<color=#FF0000FF>", text, "</color>")));
}

// --- revenge ---

void LadderListItem::Clicked() {
  parent->AskAboutShield(Lng::GetText("UI.挑战"), Handler<>(this, &LadderListItem::try挑战));
}

void LadderListItem::try挑战() {
  if (parent->MayFight()) 复仇上行();
}

void LadderListItem::复仇上行() {
  // The request holds its own reference to the report, so it no longer depends on this row once
  // the formation has been chosen.
  Ref<TD_LadderReport> report = data->ladderReport;
  auto request = [report](const String& formation) {
    return New<UL_villagecp_ladder_revenge>(report->fuId, report->fsId, report->id, formation);
  };
  // The list is the asker, not the row, so the fight goes on even if this row is gone by then.
  FightOnLadder(ladderRevenge.Get(), sprite_背景, request,
                [list = ladderRevenge](const FightConfig&) { list->刷新复仇数据源(); });
}

// --- more about it ---

void LadderListItem::Btn_Replay() {
  Ask(this, New<UL_villagecp_ladder_viewReport>(data->ladderReport->id),
      [background = sprite_背景](GameCmdContext& ctx) {
        BonDocument report = ctx.response["result"].AsBonDocument();
        FightUI::Show(FightConfig::Create天梯回放复仇战报(report, background, false, {}));
      });
}

void LadderListItem::Btn_头像(Node* head) {
  const TD_LadderReport& report = *data->ladderReport;
  ShowRivalMenu({report.fuId, report.fsId, report.fuName, report.fuAvatar}, head);
}

}  // namespace game
