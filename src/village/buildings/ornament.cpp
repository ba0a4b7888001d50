/*
 * Fills a decoration's menu with its bonus and upgrade price, and picks the buttons a tap offers.
 * Both go by the seed row, where upLevel2 names the next form and influenceRatio is the bonus. The
 * remaining methods switch parts of the skin: the rails of a fence, and the detailed or plain
 * look.
 */
#include "village/buildings/ornament.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/seeds/buildings.h"
#include "village/island/farm_world_view.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(BuildingLogic_Ornament, "BuildingLogic_Ornament")

Ref<SD_Building> BuildingLogic_Ornament::Next() const {
  // upLevel2 is text; if no number can be read from it, there is no next form.
  auto id = ParseInt(buildingInfo->GetSeed()->upLevel2);
  return id ? TD_Building::GetBuildingSeed(*id) : nullptr;
}

void BuildingLogic_Ornament::CheckWork() {
  int bonus = buildingInfo->GetSeed()->influenceRatio;
  // Without a bonus the menu's text and price are left alone.
  if (!_GetPopMenuLookAtMe() || bonus <= 0) return;
  String text = LevelLine() + Lng::GetText("Building.增益") + " +$0%";
  PopMenu::instance->SetText(Replace(text, "$0", bonus));
  if (Ref<SD_Building> next = Next()) ShowUpgradePrice(next->price);
}

void BuildingLogic_Ornament::TapAtWork() {
  Ref<SD_Building> seed = buildingInfo->GetSeed();
  bool grows = !seed->upLevel2.IsEmpty();
  Buttons buttons = {PopMenuButton_ChanChu()};
  if (grows || seed->bId == SD_Building::最高等级栅栏bId || !seed->bDesc.IsEmpty()) {
    buttons.push_back(PopMenuButton_BuildingInfo());
  }
  if (grows) buttons.push_back(PopMenuButton_ShengJi());
  if (FarmWorldView::instance->HasRow(&Owner())) buttons.push_back(PopMenuButton_CatchLine());
  _OnMouseUp_PopMenu(std::move(buttons), false, true);
  TryToBianji();
}

void BuildingLogic_Ornament::SetH(bool left, bool right) {
  // The rails lie under S1, so they show only in the detailed look. A skin without them is
  // skipped.
  if (Node* rail = Owner().Find("content/skin/S1/H/left")) rail->SetActive(left);
  if (Node* rail = Owner().Find("content/skin/S1/H/right")) rail->SetActive(right);
  ShowDetail(MainData::gameSave()->renderOrnamental);
}

void BuildingLogic_Ornament::ShowDetail(bool isShow) {
  Node* skin = trsSkin();
  if (!skin) return;
  // S1 and S2 take turns: one is on exactly when the other is off.
  if (Node* detailed = skin->Find("S1")) detailed->SetActive(isShow);
  if (Node* plain = skin->Find("S2")) plain->SetActive(!isShow);
}

}  // namespace game
