// The places for disciples, and the rewards for their effort.
#include "core/text_util.h"
#include "data/seeds/rewards.h"
#include "social/mentors/master_form.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(MasterListItem, "MasterListItem")
REGISTER(MasterFormRewardListItem, "MasterFormRewardListItem")

void MasterListItem::SetData(Object* value) {
  data = As<TD_MentorShip>(value);
  // A place without a relation is free, and exactly one of the two halves shows at any time.
  trs没有徒弟->SetActive(data.IsNone());
  trs有徒弟->SetActive(!data.IsNone());
  Ref<GD_Role> user = data ? data->disciple() : nullptr;
  // In a taken place whose disciple() is none, the occupied half still shows, with avatar, level
  // and name blank.
  roleHeadUI->SetUrl(user ? user->uAvatar : nullptr);
  textLevel->SetText(user ? GameUtil::多语言替换级别X(Concat(user->level)) : String(""));
  textName->SetText(user ? ShownName(user->uName) : String(""));
}

void MasterListItem::Frame() {
  // A free place holds none, so while none is chosen, each free row is marked.
  trs选中框->SetActive(DataManager_Mentorship::instance()->disciple == data);
}

void MasterFormRewardListItem::Refresh() {
  const Ref<TD_MentorShip>& ship = DataManager_Mentorship::instance()->disciple;
  // With no place chosen no step is reached; an effort equal to the step is enough.
  bool isReached = ship && ship->Get努力值() >= data->needNulizhi;
  trs可领取->SetActive(isReached);
  trs不可取->SetActive(!isReached);
  lable钻石数量->SetText(Concat(data->reward->Diamond));
  text努力值->SetText(Concat(data->needNulizhi));
}

}  // namespace game
