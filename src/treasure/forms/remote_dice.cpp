/*
 * Lets the player choose what the dice will show. Show lists six faces and tells whether the throw
 * is free or costs diamonds; a tapped row writes its index into the form, and OK settles the
 * payment, marks the stage and calls back with that index.
 */
#include "treasure/forms/remote_dice.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "treasure/board/screen.h"
#include "ui/boxes/message_box.h"

namespace game {

REGISTER(DiceFace, "DiceFace")
REGISTER(RemoteDiceForm, "RemoteDiceForm")
REGISTER(RemoteDiceItem, "RemoteDiceItem")

void RemoteDiceForm::Show(std::function<void(int)> onClosed) {
  callback_Closed = std::move(onClosed);
  selectedIndex = 0;
  Owner().SetActive(true);
  auto faces = List<Ref<DiceFace>>::NewEmpty();
  for (int face = 1; face <= 6; ++face) {
    faces.Add(New<DiceFace>());
    faces[face - 1]->face = face;
  }
  listView->SetDataSource(faces);
  auto& manager = *DataManager_TreasureMap::instance();
  // Kept for the OK button, which decides by it whether to ask for diamonds.
  leftTimes = manager.GetItemLeftTimes(TreasureMap_item_id_遥控色子);
  int price = manager.GetPrice(TreasureMap_item_id_遥控色子);
  bool isFree = leftTimes > 0;
  obj_免费按钮->SetActive(isFree);
  obj_收费按钮->SetActive(!isFree);
  text_花费->SetText(Concat(price));
  textInfo->SetText(isFree ? Lng::GetText("TreasureMap.本次使用免费")
                           : Replace(Lng::GetText("TreasureMap.本次使用花费钻石M"), "$0", price));
}

void RemoteDiceForm::Callback_BtnOk() {
  auto& manager = *DataManager_TreasureMap::instance();
  if (leftTimes < 1) {
    if (!MessageBox::Show满足钻石(manager.GetPrice(TreasureMap_item_id_遥控色子))) return;
    // Puts one in stock, as RefreshItem does with the free one.
    manager.AddItem(TreasureMap_item_id_遥控色子);
  }
  CurStage().onDic = true;
  // Taken out before Close, which empties the member.
  auto chosen = std::move(callback_Closed);
  Close();
  // The index, not the face: a 6 is passed on as 5.
  if (chosen) chosen(selectedIndex);
}

void RemoteDiceForm::Close() {
  Owner().SetActive(false);
  callback_Closed = nullptr;
}

void RemoteDiceItem::Callback_ItemCliced() {
  form->selectedIndex = data->face - 1;
}

void RemoteDiceItem::Frame() {
  // Compared each frame, so the old row loses its mark without being told of the new choice.
  if (data) trsRect->SetActive(form->selectedIndex == data->face - 1);
}

}  // namespace game
