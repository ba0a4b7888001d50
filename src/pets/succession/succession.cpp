/*
 * Runs the screen on which one pet is chosen to pass on (petA) and another to inherit (petB), and
 * sends the request once both stand and the price is confirmed. petA comes first: the list for
 * petB is filtered by it and the preview in petB is filled from it, so picking another petA drops
 * petB. A click opens a sliding panel of candidates, and a row in it makes the choice. The toggle
 * decides whether diamonds or gold and crystals pay.
 */
#include "pets/succession/succession.h"

#include "core/bon/bon.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

REGISTER(SuccessionUI, "SuccessionUI")
SCREEN(SuccessionUI, [](const Argument&) { SuccessionUI::ShowAsync(); })

void SuccessionUI::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync(UI_PATH);
}
void SuccessionUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

// A VIP level won meanwhile may allow a succession with diamonds.
void SuccessionUI::Enabled() {
  vipItem = MainData::role->GetVipPrivilege();
}

void SuccessionUI::Started() {
  a->SetData(nullptr);
  b->SetData(nullptr);
  int needed = MainData::sd_allseeds()->Succession()->gLevel;
  条件a->SetText(Replace(Lng::GetText("Succession.传承者条件"), "$0", needed));
  条件b->SetText(Lng::GetText("Succession.继承者条件"));
}

void SuccessionUI::Frame() {
  // Read anew each frame, so the setters need not touch the button or the toggle.
  btn_传承->interactable = petA && petB;
  is钻石传承->Owner().SetActive(vipItem && vipItem->diamondSuccession && petA);
}

// --- who ---

static bool CanPassOn(const TD_Pet& pet) {
  int needed = MainData::sd_allseeds()->Succession()->gLevel;
  // The same threshold holds for the pet and for at least one talent: with 40 needed, a pet of
  // level 45 whose best talent is 39 fails, and one talent at 40 is enough.
  if (pet.is传承() || pet.pLevel < needed) return false;
  for (auto [key, gift] : pet.petGift) {
    if (gift->Level >= needed) return true;
  }
  return false;
}

template <class Fits>
static List<Ref<TD_Pet>> Candidates(Fits fits) {
  auto pets = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, pet] : MainData::role->mypets) {
    if (fits(*pet)) pets.Add(pet);
  }
  pets.Sort([](const auto& x, const auto& y) { return x->pLevel > y->pLevel; });
  // The refusal is shown here, so callers just return on an empty list.
  if (pets.Count() == 0) InfoBox::Refuse(Lng::GetText("Succession.没有适合的精灵"));
  return pets;
}

// Who may inherit depends on who passes on.
void SuccessionUI::GiveUpHeir() {
  SetPetB(nullptr);
  // Selecting null closes the open panel and brings 滑动框 back.
  if (selectB->IsActive()) OnBSelect(nullptr);
}

void SuccessionUI::OnAClick() {
  GiveUpHeir();
  const TD_Pet* now = petA ? petA->pet.Get() : nullptr;
  // The pet already chosen is left out, so a list with no other candidate counts as empty.
  auto pets = Candidates([&](const TD_Pet& pet) { return &pet != now && CanPassOn(pet); });
  if (pets.Count() == 0) return;
  gridPageA->SetDataSource(pets);
  圆->SetActive(false);
  SlideIn(selectA, selectA->Parent()->WorldPosition());
}

void SuccessionUI::OnASelect(SuccessionPetGridItemUI* row) {
  if (row && row->Data()) {
    // The heir was filtered and filled for the former petA, so it goes before the new one is set.
    GiveUpHeir();
    SetPetA(New<SuccessionPetData>(As<TD_Pet>(row->Data()), false));
  }
  圆->SetActive(true);
  SlideOut(selectA);
}

void SuccessionUI::OnBClick() {
  if (!petA) {
    InfoBox::Notice(Lng::GetText("UI.请先选择传承者"));
    return;
  }
  const TD_Pet *from = petA->pet.Get(), *now = petB ? petB->pet.Get() : nullptr;
  int job = from->Seed()->ZhiYeId;
  auto pets = Candidates([&](const TD_Pet& pet) {
    // An heir must not have inherited yet, must share ZhiYeId with petA, and can be neither petA
    // nor the present heir.
    return !pet.is继承() && &pet != from && &pet != now && pet.Seed()->ZhiYeId == job;
  });
  if (pets.Count() == 0) return;
  // Both panels slide to the same place, so the first has to leave.
  if (selectA->IsActive()) OnASelect(nullptr);
  gridPageB->SetDataSource(pets);
  SlideIn(selectB, selectA->Parent()->WorldPosition());
  Tween(滑动框.Get(), 0.2f).WorldPosition({-492, 0}).Start();
}

void SuccessionUI::OnBSelect(SuccessionPetGridItemUI* row) {
  if (row && row->Data() && petA) {
    auto heir = New<SuccessionPetData>(As<TD_Pet>(row->Data()), true);
    // Filled before SetPetB, which draws the preview at once; FillPetB dereferences petA, hence
    // the check above.
    FillPetB(*heir, is钻石传承->IsOn());
    SetPetB(heir);
  }
  Tween(滑动框.Get(), 0.2f).WorldPosition({}).Start();
  SlideOut(selectB);
}

void SuccessionUI::SlideIn(const Ptr<Node>& panel, Vec2 place) {
  // A SlideOut still under way would hide the panel when it ends, so it is stopped first.
  Tween::StopAllOf(panel.Get());
  panel->SetActive(true);
  // The panel is put at its goal first, because the tween runs from startPos to where the panel
  // stands.
  panel->SetWorldPosition(place);
  Tween(panel.Get(), 0.2f).WorldPosition(startPos->WorldPosition(), Tween::From).Start();
}

void SuccessionUI::SlideOut(const Ptr<Node>& panel) {
  Tween::StopAllOf(panel.Get());
  Tween(panel.Get(), 0.2f)
      .WorldPosition(startPos->WorldPosition())
      .Then([panel] {
        // Hidden after the movement, not before, and skipped if the panel is gone by then.
        if (panel) panel->SetActive(false);
      })
      .Start();
}

void SuccessionUI::SetPetA(const Ref<SuccessionPetData>& chosen) {
  petA = chosen;
  // An heir cannot stand without petA.
  if (!chosen) SetPetB(nullptr);
  a->SetData(chosen);
  if (!chosen) return;
  // Kept for the label and for the payment, so both name the same sum.
  fb = SuccessionPrice(chosen->pet->pLevel).diamonds;
  钻石传承->SetText(Trim(Replace(Lng::GetText("Succession.钻石传承"), "$0", fb)));
}

void SuccessionUI::SetPetB(const Ref<SuccessionPetData>& chosen) {
  if (chosen && !petA) return;
  petB = chosen;
  b->SetData(chosen);
}

void SuccessionUI::OnFB传承变化(bool isOn) {
  if (!petB) return;
  FillPetB(*petB, isOn);
  // Setting the same heir again redraws it with the refilled values.
  SetPetB(petB);
}

// --- passing on ---

void SuccessionUI::On传承Click() {
  if (!petA || !petB) return;
  Ptr<SuccessionUI> self = this;
  SuccessionPrice price(petA->pet->pLevel);
  if (is钻石传承->IsOn()) {
    // The sum is copied, so the one confirmed is the one the question named.
    auto pay = [self, diamonds = fb] {
      if (MessageBox::Show满足钻石(diamonds) && self) self->Send(diamonds);
    };
    MessageBox::Show(Lng::GetText("Succession.天赋传承"),
                     Replace(Lng::GetText("Succession.钻石传承title"), "$0", fb), pay, {});
    return;
  }
  String question = Replace(Lng::GetText("Succession.金币魔晶传承"), "$0", price.gold);
  auto pay = [self, price] {
    const GD_Role& player = *MainData::role;
    // Checked when the player agrees, not when the question opens, so money spent in between
    // counts.
    if (player.money < price.gold || player.YueLi < price.crystals)
      InfoBox::Notice(Lng::GetText("Succession.金币或魔晶不足"));
    else if (self)
      self->Send(0);
  };
  MessageBox::Show(Lng::GetText("Succession.天赋传承"), Replace(question, "$1", price.crystals), pay, {});
}

void SuccessionUI::Send(int diamonds) {
  // Checked again, as a choice can be dropped while the question is open.
  if (!petA || !petB) return;
  Ask(this, New<UL_villagecp_succession_succession>(petA->pet->mypId, petB->pet->mypId, diamonds),
      [this](GameCmdContext& ctx) { Done(ctx.response); });
}

}  // namespace game
