/*
 * Shows the bag as a window of cells copied from a template, with a form inside it that reckons
 * what some of a thing would bring. Show adds the window and has Setting build all cells anew from
 * the player's data. A click on a thing goes through the static instance to the form, so it works
 * only after Started has set that.
 */
#include "shop/bag/old_bag.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/talents.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/template/template.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/slider.h"
#include "res/icons.h"
#include "res/res2.h"
#include "shop/bag/bag_space.h"
#include "shop/money_gate.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(PropSellForm, "PropSellForm")
REGISTER(BagForm, "BagForm")
REGISTER(BagListItem, "BagListItem")

using Way = UIManager::PopHideViewType;

void BagForm::Show() {
  Node* panel = UIManager::AddUI(uiPath);
  if (!panel) return;
  UIManager::PopView(panel->Child(0), Way::缩放变换小变大);
  panel->Get<BagForm>()->Setting();
}

void BagForm::ShowSellForm(int pid, int count) {
  if (!instance) return;
  PropSellForm& form = *instance->trsSellForm;
  form.Owner().SetActive(true);
  form.Setting(pid, count);
  UIManager::PopView(&form.Owner(), Way::缩放变换小变大);
}

void BagForm::Close() {
  Owner().Destroy();
}

void BagForm::Setting() {
  GD_Role& player = *MainData::role;
  trsSellForm->Owner().SetActive(false);
  txt魔晶->SetText(Concat(player.YueLi));
  txt扩容石->SetText(Concat(player.exStone));
  while (trsLayout->ChildCount() > 0) trsLayout->Child(trsLayout->ChildCount() - 1)->DestroyNow();
  const Map<int, int>& stuffs = player.MyGiftStuffs_EX();
  for (auto [id, count] : stuffs) AddCell(id, count);
  // The last slot becomes the lock and the others are free: 3 kinds in 10 slots give 6 free cells
  // and one lock. When the kinds fill every slot, the loop adds nothing.
  for (int i = stuffs.Count(); i < player.stuffNumMax; ++i) {
    int kind = i == player.stuffNumMax - 1 ? -1 : 0;
    AddCell(kind, kind);
  }
  FitWindow();
}

// The window is as high as its cells, until they need to be scrolled; the form for selling fits into it.
void BagForm::FitWindow() {
  // Runs after the cells are made, because it measures them. Cells 300 high give a window of 420,
  // cells 100 high the least, 330, and cells 700 high the most, 600, while the content keeps its
  // full height to scroll.
  constexpr float kAround = 120, kLeast = 330, kMost = 600;
  float height = PreferredSize(trsLayout.Get(), 1);
  Node *content = trsLayout->Parent(), *window = Owner().Child(0);
  content->SetSize({content->Size().x, height});
  window->SetSize({window->Size().x, std::clamp(height + kAround, kLeast, kMost)});
}

// If the template cannot be loaded, the cell is simply left out.
void BagForm::AddCell(int sid, int count) {
  if (auto seed = Res2::Load<Template>("UI/BagUI/BagListItem.prefab"))
    seed->Copy(trsLayout.Get())->Get<BagListItem>()->Setting(sid, count);
}

// --- cells ---

void BagListItem::Setting(int id, int held) {
  sid = id;
  count = held;
  Owner().SetScale(1);
  icon->Owner().SetActive(sid > 0);
  txtCount->Owner().SetActive(sid > 0);
  trsLock->SetActive(sid < 0);
  // Free and locked cells stop here: their picture and count were just hidden.
  if (sid <= 0) return;
  txtCount->SetText(Concat(count));
  icon->SetPicture(ResLoad::LoadGiftStuffIcon(sid));
}

void BagListItem::Clicked() {
  if (sid > 0) return BagForm::ShowSellForm(sid, count);
  if (sid == 0) return;
  int price = Action_ExpandBagSpace::Price();
  Action_GiveMeMoney::NaQuHua([] {}, {}, price, 0, true, Lng::GetText("Bag.购买背包"),
                              Replace(Lng::GetText("Bag.花钻买背包"), "$0", price));
}

// --- the price of some ---

void PropSellForm::Setting(int pid, int held) {
  // The range is that of the new thing before the value is set. The price is refreshed by a direct
  // call, so it is right even if the slider stood at 1 already.
  sid = pid;
  count = held;
  slider->minValue = 0;
  slider->maxValue = float(count);
  slider->SetValue(1);
  Refresh价格();
}

// The slider holds a float and the fraction is cut off, so 2.7 is priced as 2; Frame cuts the same
// way, and count and price agree.
void PropSellForm::Refresh价格() {
  Ref<SD_GiftStuff> seed = RowOf(MainData::sd_allseeds()->GiftStuff_map(), sid, "thing of the bag");
  txtTotalPrice->SetText(Replace(Lng::GetText("Bag.出售价格"), "$0", seed->price * int(slider->Value())));
}

// Only hidden, since the form belongs to the bag's window and ShowSellForm turns it on again.
void PropSellForm::Close() {
  Owner().SetActive(false);
}
void PropSellForm::Less() {
  if (slider->Value() > 0) slider->SetValue(slider->Value() - 1);
}
void PropSellForm::More() {
  if (slider->Value() < slider->maxValue) slider->SetValue(slider->Value() + 1);
}
void PropSellForm::Frame() {
  txtCurCount->SetText(Concat(int(slider->Value())));
}

}  // namespace game
