/*
 * Lists the techs and raises the selected one by a request. Show opens the window only if its
 * building exists; Started then builds the list and selects the first entry. ItemChanged sets the
 * player's record and the table's row together, then fills in the details and the toggles. The
 * answer to an upgrade writes the new level into the player's record and goes through ItemChanged
 * again to show it.
 */
#include "village/forms/tech.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/server_config.h"
#include "engine/input/press.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "res/res2.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(Tech, "Tech")
REGISTER(TechListItem, "TechListItem")
SCREEN(Tech, [](const Argument&) { Tech::Show(); })

static Ref<Sprite> PictureOf(int techId) {
  return Res2::Load<Sprite>(Concat("UI/TechIcon/", techId, ".png"));
}

// Searches by techId and gives null if the table has no such row; ItemChanged and 按钮升级 both test
// for that.
static Ref<SD_Tech> RowOf(int techId) {
  for (const Ref<SD_Tech>& row : MainData::sd_allseeds()->Tech()) {
    if (row->techId == techId) return row;
  }
  return nullptr;
}

void Tech::Show() {
  // Started reads build->bLevel without a test, so the window must not open before this building
  // exists.
  if (!BuildingManager::GetGDBuildingFirstByBid(Building_全知馆)) {
    InfoBox::Notice(Lng::GetText("Tech.先建全知馆"));
    return;
  }
  UIManager::AddUI("UI/Tech/Tech", UIManager::PopHideViewType::上下浮动);
}

void Tech::Started() {
  build = BuildingManager::GetGDBuildingFirstByBid(Building_全知馆);
  text_Title->SetText(Concat(Lng::GetText("UI.全知馆"), " ", GameUtil::多语言替换X级(Concat(build->bLevel))));
  MainData::gameSave()->全知馆显示时间 = MainData::EndOfTodayInt();
  MainData::gameSave()->Save();
  // Needs build for its level test, so it comes after build is set. The first entry is selected
  // before the grid gets its data, because the rows compare themselves with selectedTech.
  刷新数据源();
  if (techs.Count() > 0) ItemChanged(techs[0]);
  gridPageView_Main->SetDataSource(techs);
}

// What the player has, and what the hall offers, in the table's order: the record's begins with what was
// raised.
void Tech::刷新数据源() {
  techs = List<Ref<TD_Tech>>::NewEmpty();
  auto& mine = MainData::role->myTech.Ensure();
  for (const Ref<SD_Tech>& row : MainData::sd_allseeds()->Tech()) {
    Ref<TD_Tech> tech = mine.Get(row->techId);
    // The hall's level holds back only techs without a record; one the player already has is
    // listed at any level.
    if (!tech && build->bLevel < row->level) continue;
    if (!tech) {
      tech = New<TD_Tech>();
      tech->techId = row->techId;
      // Stored with the player and not just in the list, so that the answer to an upgrade finds
      // this same record by its id.
      mine.Set(row->techId, tech);
    }
    techs.Add(tech);
  }
}

void Tech::ItemChanged(const Ref<TD_Tech>& tech) {
  selectedTech = tech;
  selectedSDTech = RowOf(tech->techId);
  // Without a row the earlier details stay on screen, FixedStep leaves the needs alone and the
  // upgrade button does nothing.
  if (!selectedSDTech) return;
  icon->SetPicture(PictureOf(tech->techId));
  名字->SetText(MainData::GetIdentifyName(tech->techId));
  等级->SetText(Replace(Lng::GetText("Tech.等级"), "$0", tech->techLevel));
  说明->SetText(selectedSDTech->desc);
  ShowNeeds();
  for (TechListItem* row : Owner().GetAllBelow<TechListItem>()) {
    if (row->Data()) row->toggle->SetOn(row->Data() == tech.Get());
  }
}

void Tech::ShowNeeds() {
  auto coloured = [](const char* key, int number, bool enough) {
    const char* colour = enough ? "#06a411ff" : "#ff1800ff";
    return Concat("<color=", colour, ">", Replace(Lng::GetText(key), "$0", number), "</color>");
  };
  const GD_Role& player = *MainData::role;
  // The higher of the row's own level and the next tech level. A row of level 10 asks for 10 while
  // techLevel is 3, and for 13 once techLevel is 12.
  int level = std::max(selectedSDTech->level, selectedTech->techLevel + 1),
      price = selectedSDTech->GetPoint(selectedTech->techLevel);
  bool isHighest =
      selectedTech->techLevel >= MainData::sd_allseeds2->userLevelMax;  // no player gets any further
  等级需求->SetText(isHighest ? Lng::GetText("Contract.已经达到满级")
                              : coloured("Tech.等级需求", level, player.level >= level));
  消耗魔晶->SetText(isHighest ? "" : coloured("Tech.消耗", price, player.YueLi >= price));
  魔晶->SetText(Concat(player.YueLi));
}

// What the player has can change at any time, such as by a lesson's reward.
void Tech::FixedStep() {
  if (selectedSDTech) ShowNeeds();
}

void Tech::按钮升级() {
  if (!selectedTech || !selectedSDTech) return;
  const GD_Role& player = *MainData::role;
  // The first test that fails picks the notice. The first two together match the level that
  // ShowNeeds colours: the player must reach both techLevel + 1 and the row's level.
  const char* problem = selectedTech->techLevel >= player.level ? "Tech.不能超过主角等级"
                        : player.level < selectedSDTech->level  ? "Main.主角等级不够"
                        : player.YueLi < selectedSDTech->GetPoint(selectedTech->techLevel) ? "Main.魔晶不够"
                                                                                           : nullptr;
  if (problem) {
    InfoBox::Notice(Lng::GetText(problem));
    return;
  }
  // The window may be gone when the answer comes, so the callback tests this pointer. The new
  // level and the daily task are recorded before that test, as they count with or without a
  // window.
  Ptr<Tech> self = this;
  Ask(New<UL_villagecp_tech_uptech>(selectedTech->techId), [self](GameCmdContext& ctx) {
    int id = ctx.response.GetInt("techId");
    Ref<TD_Tech> raised = MainData::role->myTech.Get(id);
    if (!raised) return;
    raised->techLevel = ctx.response.GetInt("techLevel");
    MainData::role->UpdateDailyTaget("upTech", 1);
    if (!self) return;
    self->ItemChanged(raised);
    self->gridPageView_Main->Refresh();
  });
}

void Tech::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void TechListItem::Refresh() {
  icon->SetPicture(PictureOf(data->techId));
  名字->SetText(MainData::GetIdentifyName(data->techId));
  level->SetText(GameUtil::多语言替换X级(Concat(data->techLevel)));
  toggle->SetOn(_parent->selectedTech == data);
}

void TechListItem::Clicked() {
  // A thumb resting on the button meant the previous one.
  if (_parent->selectedTech != data) Press::Forget(_parent->Owner());
  _parent->ItemChanged(data);
}

}  // namespace game
