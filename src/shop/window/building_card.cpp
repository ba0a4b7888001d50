/*
 * Draws one kind of building as a card and decides whether it can be tapped. Refresh chooses the
 * frame, writes the price or the missing requirement, resets the optional parts and then lets
 * ShowKind turn on those of the building's type. Several steps write to the shared flag
 * 设置interactable, and the last step applies it to the button and the picture, so their order
 * matters. A tap goes to the shop's building view.
 */
#include "shop/window/building_card.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "engine/widgets/button.h"
#include "shop/building_picture.h"
#include "shop/window/building_view.h"
#include "shop/window/shop_ui.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(BuildingListItem, "BuildingListItem")

void BuildingListItem::SetIsChecked(bool checked) {
  isChecked = checked;
  if (data) Refresh();
}

void BuildingListItem::Callback_ItemClicked() {
  if (form2) form2->shopBuildingView->Callback_OnBuildingItemClicked(this);
}

void BuildingListItem::Refresh() {
  bool isLocked = data->IsLock();
  ChooseFrame(isLocked);
  textName->SetText(MainData::GetIdentifyName(data->bId));
  switcher->Owner().SetActive(true);
  switcher->SetIdx(0);
  trsIcon金币->SetActive(false);
  trsIcon钻石->SetActive(false);
  if (isLocked)
    ShowNeeds();
  else
    ShowPrice();
  ShowBuildingPicture(imgIcon.Get(), data->bSkinId);
  ShowPart(数量, false);
  ShowPart(建筑修建条件, false);
  ShowPart(obj_已修建, false);
  // Starts out true for each refresh, as ShowKind relies on it.
  设置interactable = true;
  ShowKind(isLocked);
  // Must follow ShowKind: farmland sets the flag outright and would undo the lock.
  if (isLocked) 设置interactable = false;
  ShowWhetherItAnswers();
}

void BuildingListItem::ChooseFrame(bool isLocked) {
  // A lock outranks the check mark, so a locked card looks locked even when checked.
  const Ptr<Node>& frame = isLocked ? trs锁 : isChecked ? trs选中 : trs普通;
  if (trs内容->Parent() != frame.Get()) trs内容->SetParent(frame.Get());
  trs内容->MoveToBack();
  for (Node* other : content->Children()) other->SetActive(frame == other);
}

void BuildingListItem::ShowNeeds() {
  // Ids 2001 to 2999 name the race and level they need; all others show only the level.
  if (data->bId > 2000 && data->bId < 3000) {
    switcher->SetIdx(1);
    String race = MainData::GetIdentifyName(data->petRace);
    巢穴修建条件->SetText(Replace(Replace(Lng::GetText("UI.巢穴修建说明文"), "$0", race), "$1", data->level));
  } else {
    textValue->SetText(GameUtil::多语言替换X级(Concat(data->level)));
  }
}

void BuildingListItem::ShowPrice() {
  // A price in diamonds wins: FBPrice 20 shows 20 with the diamond icon whatever price holds,
  // while FBPrice 0 and price 500 show 500 gold.
  bool isGold = data->FBPrice < 1;
  textValue->SetText(Concat(isGold ? data->price : data->FBPrice));
  (isGold ? trsIcon金币 : trsIcon钻石)->SetActive(true);
}

void BuildingListItem::ShowKind(bool isLocked) {
  bool isHabitat = data->bType == Building_Type_巢穴;
  ShowPart(imageGroup家族, isHabitat && data->petRace > 0);
  if (isHabitat) {
    ShowImage(imageGroup家族, data->petRace);
  } else if (data->bType == Building_Type_功能建筑) {
    // One of each functional building is the limit, so owning it blocks the card.
    for (auto [id, build] : MainData::role->mybuildings) {
      if (build->bId == data->bId) 设置interactable = false;
    }
    // The flag was true before the loop, so false here can only mean that it is owned.
    ShowPart(obj_已修建, !isLocked && !设置interactable);
  } else if (data->bType == Building_Type_农田) {
    int built = BuildingManager::GetOwnCount(Building_Type_农田),
        most = BuildingManager::GetRule(Building_Type_农田)->totalNum;
    ShowPart(数量, true);
    Write(数量, Concat("(", built, "/", most, ")"));
    // With 3 of 5 built the card reads "(3/5)" and answers; at 5 of 5 it turns grey.
    设置interactable = built < most;
  } else if (data->bType == Building_Type_装饰物) {
    ShowPart(数量, data->influenceRatio > 0);
    Write(数量,
          Concat("<color=#367427FF>", Lng::GetText("UI.巢穴产量"), "\n+", data->influenceRatio, "%</color>"));
    if (data->isStore && !isLocked) switcher->Owner().SetActive(false);  // it has no price
  }
}

// Runs last, when the picture has been set and the flag is final, since it shades the graphics
// found below imgIcon.
void BuildingListItem::ShowWhetherItAnswers() {
  if (btnItem) btnItem->interactable = 设置interactable;
  for (auto* graphic : imgIcon->GetAllBelow<Graphic>(Node::Which::All))
    graphic->shade = 设置interactable ? Shade::Plain : Shade::Grey;
}

}  // namespace game
