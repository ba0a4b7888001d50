/*
 * Shows the player's past seasons and the reward for the last one. Both screens read the same
 * history text through Parse; the list shows its entries, while the reward page takes the first
 * and adds tier, rank and diamonds from the current record.
 */
#include "competition/ladder/seasons.h"

#include "competition/ladder/ladder.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/competition.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(LadderInfomationRecordData, "LadderInfomationRecordData")
REGISTER(LadderInfomationRecord, "LadderInfomationRecord")
REGISTER(LadderInfomationRecordListItem, "LadderInfomationRecordListItem")
REGISTER(LadderRewardConfirm, "LadderRewardConfirm")

List<Ref<LadderInfomationRecordData>> LadderInfomationRecordData::Parse(const String& history) {
  auto seasons = List<Ref<LadderInfomationRecordData>>::NewEmpty();
  for (std::string_view text : SplitFilled(history.view(), '|')) {
    auto parts = Split(text, ',');
    // Four parts follow, whatever the entry held: "a,5" gains an empty rank and cup, and a fifth
    // part is dropped. Without this the indices below could run past the end.
    parts.resize(4);
    auto season = New<LadderInfomationRecordData>();
    season->date = parts[0];
    // A tier that is no number becomes 0.
    season->ladderId = ParseInt(parts[1]).value_or(0);
    season->rank = parts[2];
    season->cup = parts[3];
    seasons.Add(season);
  }
  return seasons;
}

// --- the list ---

void LadderInfomationRecord::Show() {
  UIManager::AddUI("UI/Ladder/LadderInfomationRecord", UIManager::PopHideViewType::上下浮动, 0.2f);
}
void LadderInfomationRecord::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动, 0.2f);
}

void LadderInfomationRecord::Started() {
  auto seasons = LadderInfomationRecordData::Parse(MainData::role->myLadder->leagueHistory);
  listView->SetDataSource(seasons);
  // An empty history shows the hint.
  obj_提示->SetActive(seasons.Count() == 0);
}

void LadderInfomationRecordListItem::Refresh() {
  时间->SetText(data->date);
  段位->SetText(MainData::GetIdentifyName(data->ladderId));
  排名->SetText(data->rank);
  杯数->SetText(data->cup);
}

// --- the reward ---

void LadderRewardConfirm::Enabled() {
  // Filled whenever the page is enabled, since the record may have changed since it was last open.
  text_Tips->SetText(MainData::sd_allseeds()->ladderOther()->leagueDesc);
  RefreshView();
}

void LadderRewardConfirm::RefreshView() {
  const TD_Ladder& mine = *MainData::role->myLadder;
  auto seasons = LadderInfomationRecordData::Parse(mine.leagueHistory);
  // An empty history gives a blank season, so date and cups below can be read without a test.
  auto season = seasons.Count() > 0 ? seasons[0] : New<LadderInfomationRecordData>();
  auto line = [](const char* key, const char* colour, const String& text) {
    return Concat(Lng::GetText(key), "<color=#", colour, ">", text, "</color>");
  };
  text_联赛时间->SetText(Concat(Lng::GetText("UI.联赛时间_"), season->date));
  text_联赛战场->SetText(line("UI.联赛战场_", "FFBA25FF", Ladder::TierText(mine.ladderId)));
  String rank = Replace(Lng::GetText("UI.第N名"), "$0", mine.myLeagueNo);
  text_联赛排名->SetText(line("UI.联赛排名_", "FFFF00FF", rank));
  text_联赛奖励->SetText(Lng::GetText("UI.联赛奖励_"));
  text_联赛奖励钻石量->SetText(Concat(Ladder::SeasonReward()));
  text_联赛奖杯->SetText(Lng::GetText("UI.联赛奖杯_"));
  text_联赛奖杯数量->SetText(season->cup);
  // The same shift as on the ladder: the first tier uses picture 0.
  imageGroup_联赛图标->SetImage(mine.ladderId - kTierZero - 1);
  text_联赛战场名->SetText(MainData::GetIdentifyName(mine.ladderId));
}

}  // namespace game
