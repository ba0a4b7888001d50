// Who stands in the formation, and keeping it.
#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "dungeons/formation/buzhen.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"

namespace game {

int Buzhen::已上阵个数() const {
  const auto& slots = buzhenItems.Data();
  return int(std::count_if(slots.begin(), slots.end(), [](auto& slot) { return bool(slot->pet); }));
}

bool Buzhen::IsIn阵形(const Ref<TD_Pet>& pet) const {
  const auto& slots = buzhenItems.Data();
  return std::any_of(slots.begin(), slots.end(), [&](auto& slot) { return slot->pet == pet; });
}

bool Buzhen::CheckPetNum(const Ref<TD_Pet>& 排除) const {
  // A pet to be replaced leaves the number as it is. With a limit of 5 and 5 standing, only an
  // empty place is refused.
  if (排除 || 已上阵个数() < MainData::role->可上阵个数()) return true;
  InfoBox::Notice(Lng::GetText("Buzhen.超出怪兽上限"));
  return false;
}

void Buzhen::ChangePet_下阵(const Ref<TD_Pet>& pet) {
  // The last pet cannot be taken off.
  if (已上阵个数() < 2) {
    InfoBox::Notice(Lng::GetText("Buzhen.阵型不能为空"));
    return;
  }
  for (Ref<BuzhenItem>& slot : buzhenItems) {
    if (!(slot->pet == pet)) continue;
    slot = slot->With(nullptr);
    // One match is enough, since a pet stands once. If it no longer stands there, neither list
    // changes.
    return idleMonsters.Insert(0, pet);
  }
}

// --- keeping ---

static void SaveDefence(const String& formation, Buzhen::Callback onComplete, Buzhen::Callback refused) {
  // The player's data change only after the server has agreed. Each owned pet is then marked anew,
  // so those that left lose their mark.
  auto kept = [formation, onComplete] {
    MainData::role->myformation = formation;
    std::vector<int> standing = SplitInts(formation, ',');
    for (auto [id, pet] : MainData::role->mypets) {
      pet->pStatusFormation = std::find(standing.begin(), standing.end(), id) != standing.end();
    }
    onComplete();
  };
  Ask(New<UL_villagecp_formation_update>(MainData::role->myformation, formation), kept,
      {.modal = false, .otherwise = std::move(refused)});
}

void Buzhen::保存当前阵形数据(Callback onComplete, Callback refused) {
  String formation = WriteFormation(buzhenItems);
  // The text is held as it was sent. If the places change before the answer, `stored` differs from
  // them and Destroyed still saves the rest.
  auto kept = [self = Ptr<Buzhen>(this), formation, onComplete] {
    if (self) self->stored = formation;
    if (onComplete) onComplete();
  };
  bool defends = curFormationType == Kind::防守阵型;
  // Only a changed defence waits for the server; otherwise `kept` runs before this method returns.
  if (defends && !(formation == MainData::role->myformation)) return SaveDefence(formation, kept, refused);
  if (!defends) SetFormation(curFormationType, formation);
  kept();
}

void Buzhen::SaveAndFight(Callback fight) {
  if (awaitedFight > 0) return;
  StayOpen();
  // Set after StayOpen, which resets it to 0. If fight 1 is called off and fight 2 asked for, the
  // late answer to 1 finds 2 and does nothing.
  awaitedFight = ++lastFight;
  auto isWanted = [self = Ptr<Buzhen>(this), own = awaitedFight] {
    if (!self || self->awaitedFight != own) return false;
    self->awaitedFight = 0;
    return true;
  };
  auto saved = [isWanted, fight] {
    if (isWanted()) fight();
  };
  // On refusal isWanted serves only to clear the awaited number, so that the player can try again.
  保存当前阵形数据(saved, isWanted);
}

void Buzhen::Btn_阵型选择(int formationType) {
  if (formationType == int(curFormationType)) return;
  StayOpen();
  保存当前阵形数据([self = Ptr<Buzhen>(this), formationType] {
    if (!self) return;
    // The kind is chosen before the refresh, which reads by scene.
    SetSceneType(Kind(formationType));
    self->刷新阵型界面();
  });
  if (curFormationType != Kind(formationType)) ShowKind();  // until the server has agreed
}

}  // namespace game
