/*
 * Shows the pets of a card's owner one at a time. The panel asks the server for the owner's
 * line-up, loads the reply into the shared DataManager_UserCard and takes its list of pets from
 * there. Paging chooses the pet, and the drawing and the tooltips read that choice.
 */
#include "social/card/pet_show.h"

#include "core/root/logic_screen.h"
#include "core/text_util.h"
#include "data/player/line_up.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "social/card/user_card.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(UserPetShowForm, "UserPetShowForm")

void UserPetShowForm::Show(std::function<void()> closed) {
  Node* panel =
      UIManager::AddUI("UI/UserCard/PetDetail/UserPetShowForm", UIManager::PopHideViewType::上下浮动);
  panel->Get<UserPetShowForm>()->Callback_Closed = std::move(closed);
}

void UserPetShowForm::Started() {
  // A card must have been loaded before, since gameUser() gives null until then.
  Ref<GD_Role> user = DataManager_UserCard::instance()->gameUser();
  trsAllInfo->SetActive(false);
  Ask(this, New<UL_villagecp_nameCard_getFightInfo>(user->serverId, user->uId),
      [this](GameCmdContext& ctx) {
        DataManager_UserCard& card = *DataManager_UserCard::instance();
        card.LoadFightingInfo(ctx.response["fightInfo"].AsBonDocument());
        dataSource.Ensure();
        for (const Ref<TD_FightPet>& each : card.myPets()) {
          // The card itself brings pets without their records; those can't be shown.
          dataSource.Add(each && each->baseInfo() ? each : nullptr);
        }
        nextPage(1);
        trsAllInfo->SetActive(!pet.IsNone());
        没有->SetActive(pet.IsNone());
      },
      {.uId = user->uId});
}

void UserPetShowForm::nextPage(int step) {
  // With no pet chosen yet, at is -1, so a first step of 1 lands on place 0.
  int count = dataSource.Count(), at = pet ? dataSource.IndexOf(pet) : -1, place = 0, pets = 0;
  if (count == 0) return;
  // Skips empty places: in [A, none, B] a step of 1 from A passes place 1 and stops at 2, and a
  // step of -1 gives (0 - 1 + 3) % 3 = 2 as well. The limit on tries ends the search when all
  // places are empty.
  for (int tries = 0; tries < count; ++tries) {
    at = (at + step + count) % count;
    if (dataSource[at]) break;
  }
  if (dataSource[at] && dataSource[at] != pet) {
    pet = dataSource[at];
    ShowPet();
  }
  // Empty places don't count here either, so B in [A, none, B] is "2 / 2".
  for (const Ref<TD_FightPet>& each : dataSource) {
    if (each) ++pets;
    if (each && each == pet) place = pets;
  }
  text页码->SetText(Concat(place, " / ", pets));
}

void UserPetShowForm::ShowPet() {
  petFightInfoUI->SetFightPet(pet);
  petInfoUI->SetPet(pet->baseInfo());
  text契约状态->SetText(pet->Get灵魂契约());
}

// --- what it wears ---

void UserPetShowForm::Explain(const String& text, const Ptr<Node>& button) {
  constexpr float kSeconds = 3;
  if (last) last->Hide();
  String lines = GameUtil::替换回车(GameUtil::AdjustOldTextWithColor(text));
  Rect place = button->WorldRect();
  last = Tooltip::Show(lines, {place.x, place.Centre().y}, Tooltip::PosStyle::Left,
                       LogicScreen::width() * 0.5f, kSeconds);
}

void UserPetShowForm::Callback_Btn_宝石() {
  if (pet) Explain(pet->GetGemsInfo(), trs宝石);
}
void UserPetShowForm::Callback_Btn_神器() {
  if (pet) Explain(pet->getShenQiInfo(), trs神器);
}

void UserPetShowForm::Close() {
  // The exchange empties the member before the call, so a second Close doesn't call it again.
  if (auto closed = std::exchange(Callback_Closed, {})) closed();
  if (last) last->Hide();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

}  // namespace game
