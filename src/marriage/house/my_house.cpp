// The couple's house on the island, and their pets around it.
#include "core/due.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "engine/draw/groups.h"
#include "engine/tree/node.h"
#include "marriage/house/couple_pet.h"
#include "marriage/house/feeding.h"
#include "marriage/marry_manager.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

constexpr int kPause = 5;

class MyHouse : public Component {
  TYPE(MyHouse, Component)
  FIELD(couplePetSeed, Ptr<Node>);
  FIELD(rect活动区域, Ptr<Node>);
  Ref<GD_Role> host;  // the next one is known before this island has gone
  int oldItemCount = 0;
  bool is指令发送ing = false;
  int nextRefreshTime = 0;

  void Created() override {
    host = FarmWorldView::curRole();
    oldItemCount = Pets().Count();
  }
  void Enabled() override { refreshDatasouce(); }
  void Frame() override;
  void FixedStep() override;
  void refreshDatasouce();
  bool Is需要刷新数据() const;
  ACTION(Btn_House) { MarryManger::Show婚姻UI(false); }
  ACTION(Callback_Btn_点怪, Node* pet) {  // other players' pets are only looked at
    if (IsOurs()) CouplePetFeedUI::Show(pet->Get<CouplePet2>()->data->pId);
  }

 private:
  bool IsOurs() const {  // the partner's house, too
    return host->uId == MainData::role->uId || MainData::role->IsCouple(host->uId);
  }
  Map<int, Ref<TD_CouplePet>> Pets() const { return (IsOurs() ? MainData::role : host)->myCouplePets; }
};
REGISTER(MyHouse, "MyHouse")

void MyHouse::refreshDatasouce() {
  while (rect活动区域->ChildCount() > 0) rect活动区域->Child(rect活动区域->ChildCount() - 1)->DestroyNow();
  if (Pets().Count() == 0) return;
  for (auto [pId, record] : Pets()) {
    auto* pet = couplePetSeed->Copy(rect活动区域.Get())->Get<CouplePet2>();
    pet->data = record;
    pet->initState = CouplePet::State::随机位置;
    pet->show帐篷 = true;
    pet->rt活动区域 = rect活动区域;
    pet->Owner().SetActive(true);
  }
}

// While the house is held in the air, a touch means the house, not its pets.
void MyHouse::Frame() {
  auto* building = Get<BuildingLogic>();
  Owner().GetOrAdd<CanvasGroup>()->blocksTouches = building && building->isOnTheGround;
}

void MyHouse::FixedStep() {
  if (!MainData::role || !IsOurs()) return;
  if (!is指令发送ing && Is需要刷新数据()) {
    is指令发送ing = true;
    auto answered = [this] {
      is指令发送ing = false;
      nextRefreshTime = MainData::ServerTimeInt() + kPause;
    };
    Ask(this, New<UL_user_couple_getMyPets>(), answered,
        {.on = On::AnyReply, .modal = false, .isPoll = true});
  } else if (int count = Pets().Count(); count != oldItemCount) {
    refreshDatasouce();
    oldItemCount = count;
  }
}

bool MyHouse::Is需要刷新数据() const {
  int now = MainData::ServerTimeInt();
  if (!IsDue(nextRefreshTime, kPause)) return false;
  // The partner has adopted one.
  if (Pets().Count() < host->myCouplePets.Count()) return true;
  for (auto [pId, pet] : Pets()) {
    if (now >= pet->hTime || now >= pet->sTime || now >= pet->feTime) return true;
  }
  return false;
}

}  // namespace
}  // namespace game
