/*
 * Shows a pet's soul contract and raises it by a level. SetPet stores the pet and Refresh redraws
 * the page, choosing between the view with a next level and the one for the top level.
 * Button_Clicked repeats the conditions that enable the button, changes the local data, sends the
 * request and refreshes on the reply. The glow runs alongside as a tween whose handle the page
 * keeps, so that it can be stopped.
 */
#include "pets/screen/contract_page.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/growth.h"
#include "data/player/role.h"
#include "data/seeds/skills.h"
#include "engine/input/input.h"
#include "engine/widgets/button.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/info_box.h"
#include "ui/effects/tweens.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetInfoPage_Contract, "PetInfoPage_Contract")

// --- the glow ---

void PetInfoPage_Contract::Show() {
  PetInfoPage::Show();
  // Starts dark, so that the Glow call in Refresh can fade it in.
  契约背光->alpha = 0;
}

void PetInfoPage_Contract::Hide() {
  Glow(0, hideTime);
  PetInfoPage::Hide();
}

void PetInfoPage_Contract::Glow(float alpha, float seconds) {
  // Stops the running fade first, or two tweens would drive the same alpha, for instance when the
  // page is hidden while still fading in.
  Remove契约特效();
  契约特效 = alphaTo(契约背光.Get(), seconds, alpha);
}

void PetInfoPage_Contract::FixedStep() {
  契约背光->Owner().SetAngle(契约背光->Owner().Angle() + 1);
}

// --- what is shown ---

void PetInfoPage_Contract::SetPet(const Ref<TD_Pet>& shown) {
  pet = shown;
  Refresh();
}

// "继承自绵绵羊", or only that it is so.
static String Mark(int species, const char* by, const char* plain) {
  // An id of 1 or less names no species here and gives the plain text.
  return species > 1 ? Concat(Lng::GetText(by), MainData::GetIdentifyName(species)) : Lng::GetText(plain);
}

static String SuccessionOf(const TD_Pet& pet) {
  String from = pet.is继承() ? Mark(pet.继承者(), "UI.继承自_", "Pet.已继承") : "";
  if (!pet.is传承()) return from;
  String to = Mark(pet.传承者(), "UI.传承至_", "Pet.已传承");
  // With both an origin and a heir the text has two lines; with neither it is empty.
  return from.IsEmpty() ? to : Concat(from, "\n", to);
}

void PetInfoPage_Contract::Refresh() {
  ShowValues();
  ShowPart(obj_冥想按钮, MainData::role->Enable()->冥想()->Enabled());
  传承情况->SetText(SuccessionOf(*pet));
  契约名称->SetText(pet->ContractName());
  Ref<SD_Contract> now = pet->ContractSeed(), next = pet->NextContractSeed();
  page正常->SetActive(bool(next));
  page顶级->SetActive(!next);
  if (next) {
    // ShowNext takes both rows by reference, so ContractSeed has to yield a row whenever there is
    // a next one, even for a pet without a contract.
    ShowNext(*now, *next);
  } else {
    当前契约_顶级->SetText(pet->ContractName());
    当前生命_顶级->SetText(Concat(pet->生命()));
  }
  Glow(pet->ContractLevel() >= 1 ? 1 : 0, showTime);
}

void PetInfoPage_Contract::ShowNext(const SD_Contract& now, const SD_Contract& next) {
  int life = pet->生命(), soul = MainData::role->soul;
  bool isGrown = pet->pLevel >= next.level, canPay = soul >= next.soul;
  当前契约_正常->SetText(MainData::GetIdentifyName(now.contractId));
  下级契约_正常->SetText(MainData::GetIdentifyName(next.contractId));
  增加生命_正常->SetText(Concat(next.HP));
  当前生命_正常->SetText(Concat(life));
  // HP in the row is what the level adds, not a total: 500 life and an HP of 80 show 580.
  下级生命_正常->SetText(Concat(life + next.HP));
  auto colour = [](bool isMet) { return String(isMet ? "245000" : "ff0000"); };
  // {0} and {2} are the colours of the two conditions, green when met and red when not. {1} is the
  // level needed, {3} the price and {4} the soul points owned.
  String info = Replace(Lng::GetText("Contract.正常info"), "{0}", colour(isGrown));
  info = Replace(Replace(info, "{1}", next.level), "{2}", colour(canPay));
  info_正常->SetText(Replace(Replace(info, "{3}", next.soul), "{4}", soul));
  升级按钮->interactable = isGrown && canPay;
}

// --- what the player does ---

static void Notice(const char* key, int needed) {
  InfoBox::Notice(Replace(Lng::GetText(key), "$0", needed));
}

void PetInfoPage_Contract::Button_Clicked() {
  if (Input::IsDoubleTap()) return;
  Ref<SD_Contract> next = pet->NextContractSeed();
  GD_Role& player = *MainData::role;
  // The refusals go from the top level to the pet's level to the soul points, so the player sees
  // just the first that applies. Those after this one read `next`, which must not be null there.
  if (!next) return Notice("Contract.已经达到满级", 0);
  if (pet->pLevel < next->level) return Notice("Main.怪兽等级需求模版", next->level);
  if (player.soul < next->soul) return Notice("Main.灵识需求模版", next->soul);
  // The price is taken and the contract raised before the reply comes, so another click already
  // meets the reduced soul points and the new level.
  player.soul -= next->soul;
  Ref<TD_Contract> contract = pet->Contract();
  // Chosen before the block below creates a contract, after which the two cases could no longer be
  // told apart.
  const char* act = contract ? "update" : "new";
  if (!contract) {
    contract = New<TD_Contract>();
    contract->uId = player.uId;
    contract->mypId = pet->mypId;
    player.myContract.Ensure().Set(pet->mypId, contract);
  }
  contract->contractId = next->contractId;
  Ask(this, New<UL_villagecp_contract_upLevel>(act, next->contractId, next->soul, pet->mypId),
      [this] { Refresh(); }, {.on = On::AnyReply});  // a refusal says how things stand
}

void PetInfoPage_Contract::Btn_冥想() {
  // Closes a Meditation window that is already open before a new one opens for this pet. The type
  // is looked up by name, and if none is found the closing is skipped.
  if (const Type* hall = Type::Find("Meditation")) FullWindowManager::Instence()->RemoveAll(*hall);
  OpenScreen("Meditation", Argument(pet.Get()));
}

}  // namespace game
