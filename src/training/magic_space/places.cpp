// A place of the magic space: locked, waiting, or ready for a pet.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/sounds.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/time_price.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "training/magic_space/exp_view.h"
#include "training/magic_space/magic_space.h"
#include "ui/boxes/message_box.h"
#include "ui/widgets/dragable.h"

namespace game {

REGISTER(MagicSpaceListItem, "MagicSpaceListItem")

int MagicSpaceCell::Remaining() const {
  // Zero or negative once the wait is over; the callers ask only while the place is waiting.
  return endTime - MainData::ServerTimeInt();
}
bool MagicSpaceCell::IsReady() const {
  // An end time of 0, or one just reached, counts as no wait; a locked place is not ready whatever
  // its time.
  return cell && endTime <= MainData::ServerTime();
}

void MagicSpaceListItem::Refresh() {
  petshower->Owner().SetActive(bool(data->pet));
  if (data->pet) petshower->SetPetSeedId(data->pet->pId, "stand");
  ShowState();
}

void MagicSpaceListItem::Frame() {
  // The countdown runs and a wait ends without any change of data, so an open place is redrawn
  // each frame. A locked one doesn't change with time.
  if (data && data->cell) ShowState();
}

void MagicSpaceListItem::ShowState() {
  bool isReady = data->IsReady(), isWaiting = data->cell && !isReady;
  锁->SetActive(!data->cell);
  magicSpace_item_阵型台_光->SetActive(isReady);
  magicSpace_item_阵型台_CD->SetActive(isWaiting);
  btn_吸收->SetActive(isReady && data->pet);
  if (!isWaiting) return;
  冷却时间->SetText(TimeUtil::GetTimeText_HHMMSS(data->Remaining()));
  // The same limit as in 询问冷却, so that the hint and the free offer agree. With a limit of 300, 300
  // seconds left are free and 301 cost diamonds.
  免费冷却时间提示->SetActive(data->Remaining() <= MainData::sd_allseeds()->freeCDTime());
}

// Locked comes before waiting, because a locked place is not ready either and would otherwise be
// asked about its wait. A ready place without a pet ignores the tap.
void MagicSpaceListItem::Clicked() {
  if (!data) return;
  if (!data->cell) return 询问解锁();
  if (!data->IsReady()) return 询问冷却();
  if (data->pet) ShowMagicSpace_ExpView(data->pet);
}

// --- what costs diamonds ---

// The price follows the number of open places, whichever is tapped.
void MagicSpaceListItem::询问解锁() {
  int open = 0;
  // Each open place adds 1. With three open, the price is entry 3, the fourth in the list; past
  // the end of the list it is 0.
  for (const Ref<MagicSpaceCell>& place : _parent->magicSpceCell) open += place->cell;
  const auto& prices = MainData::sd_allseeds()->MagicSpace()->CellFBPrice;
  int price = open < prices.Count() ? prices[open]->FBMoney : 0;
  // The request carries no index, so which place was tapped is not sent. The diamonds are checked
  // on confirming, not when the question appears.
  auto unlock = [self = Ptr<MagicSpace>(_parent), price] {
    if (!self || !MessageBox::Show满足钻石(price)) return;
    Ask(self.Get(), New<UL_villagecp_magicspace2_buycell>(),
        [self](GameCmdContext&) { self->刷新数据源_经验穴(); });
  };
  MessageBox::Show(Lng::GetText("MagicSpace.解锁空间"),
                   Replace(Lng::GetText("MagicSpace.花钻解锁空间"), "$0", price), unlock, {});
}

void MagicSpaceListItem::询问冷却() {
  Ptr<MagicSpaceListItem> self = this;
  // Read once, so the choice between free and paid, and the price, stay as they were at the tap
  // while the box is open.
  int left = data->Remaining();
  if (left <= MainData::sd_allseeds()->freeCDTime()) {
    auto end = [self] {
      if (self) self->EndWait(true);
    };
    MessageBox::Show(Lng::GetText("UI.清除冷却时间"), Lng::GetText("UI.免费清除冷却时间提示"), end, {},
                     Lng::GetText("UI.清除"), Lng::GetText("UI.取消"));
    return;
  }
  int price = SD_TimeFBPrice::getMagicSpaceTimeCost(left);
  auto pay = [self, price] {
    if (self && MessageBox::Show满足钻石(price)) self->EndWait(false);
  };
  MessageBox::Show(Lng::GetText("Map.清除冷却"), Replace(Lng::GetText("Map.清除冷却询问"), "$0", price), pay,
                   {});
}

// What the player sees may be outdated when this is refused, so the answer is always shown.
void MagicSpaceListItem::EndWait(bool isFree) {
  // Requests count places from 1, the screen from 0: index 0 is sent as 1. The view of the
  // experience gets its index shifted in the same way.
  Ask(New<UL_villagecp_magicspace2_clearcd>(data->index + 1, isFree),
      [screen = _parent] {
        if (screen) screen->刷新数据源_经验穴();
      },
      {.on = On::AnyReply});
}

// --- taking in experience ---

void MagicSpaceListItem::ShowMagicSpace_ExpView(const Ref<TD_Pet>& pet) {
  auto complete = Handler<bool>(this, &MagicSpaceListItem::OnComplete);
  auto update = [screen = _parent] {
    if (screen) screen->Refresh();
  };
  MagicSpace_ExpView::Show(pet, data->index + 1, complete, update);
}

// Runs after the view has refreshed the screen and asked for its own removal. The level-up effect
// comes on top of the other one, not in its stead.
void MagicSpaceListItem::OnComplete(bool hasLevelUp) {
  PlayEffect(eff_吸收效果);
  _parent->刷新数据源_闲怪();
  if (hasLevelUp) PlayEffect(eff_升级特效);
}

void MagicSpaceListItem::PlayEffect(const Ptr<Node>& seed) {
  // The seed stays as it is; each run plays on a fresh copy at the origin of effTrs.
  Node* effect = seed->Copy(effTrs.Get());
  effect->SetPosition({});
  effect->SetActive(true);
  if (auto* sound = effect->Get<SoundEffectGroup>()) sound->Play(0);
}

// --- dragging ---

// What is dragged is an idle pet, or a place with its pet.
static Ref<TD_Pet> PetIn(Object* dragged) {
  if (auto* place = As<MagicSpaceCell>(dragged)) return place->pet;
  return As<TD_Pet>(dragged);
}

void MagicSpaceListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data || !data->pet) return drag->Cancel();
  drag->data = data;
}

void MagicSpaceListItem::OnDrop(PointerEvent* event) {
  auto* drag = DragableUI::DroppedBy(event);
  Ref<TD_Pet> pet = drag ? PetIn(drag->data.Get()) : nullptr;
  if (!data || !data->cell || !pet) return;
  // Kept before SaveCellData, which fills the list with new cells; this old cell still knows the
  // previous pet, and OnEndDrag reads it from there.
  drag->swapData = data;  // still with the pet that stood here
  _parent->SaveCellData(data->index, pet);
  event->used = true;
  if (data->IsReady()) ShowMagicSpace_ExpView(pet);
}

// The pet that had to make room comes here.
void MagicSpaceListItem::OnEndDrag() {
  // Drag A from place 2 onto B in place 5: OnDrop puts A into 5, then this puts B into 2. Until
  // then A is in both. If 5 was empty, the swapped cell has no pet and 2 is emptied. A refused
  // drop leaves swapData unset, so nothing moves.
  auto* drag = Get<DragableUI>();
  if (drag->Used() && drag->swapData) _parent->SaveCellData(data->index, PetIn(drag->swapData.Get()));
}

}  // namespace game
