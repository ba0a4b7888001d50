/*
 * Fills the hunters' window and shows what a hunt has brought. Opening it asks for the player's
 * record, and only the reply builds the three hunters, fills them from the seed table and the
 * record, and hands them to the list. The rows then read times and prices from these shared
 * objects. After each hunt a row passes its reply to ShowReward, which updates the same objects
 * before it opens the reward windows.
 */
#include "pets/getting/gacha.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "login/security/security_forms.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "pets/getting/fragments.h"
#include "pets/getting/gacha_pet.h"
#include "pets/getting/won.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(HunterItem, "HunterItem")
REGISTER(Gacha, "Gacha")
SCREEN(Gacha, [](const Argument&) { Gacha::ShowAsync(); })

int HunterItem::付费次数() const {
  const Ref<TD_Gacha>& record = MainData::role->mygacha;
  if (!record || index == 1) return 0;
  return index == 0 ? record->fbDayCount1 : record->fbDayCount3;
}

bool HunterItem::IsFree() const {
  return MainData::ServerTime() >= nextDate;
}

// Positive only while IsFree is false: with nextDate 1000 and a server time of 940 it gives 60,
// and from 1000 on the hunt is free. Ask IsFree first.
int HunterItem::SecondsLeft() const {
  return int(nextDate - MainData::ServerTime());
}

void Gacha::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/Gacha/Gacha");
}

void Gacha::Started() {
  auto build = [this] {
    hunterItems = {New<HunterItem>(0), New<HunterItem>(1), New<HunterItem>(2)};
    Refresh猎人Seed();
    Refresh猎人Data();
    // The list comes last, because a hunter whose nextDate is still 0 would count as free.
    猎人列表->SetDataSource(hunterItems);
  };
  Ask(this, New<UL_villagecp_gacha_getInfo>(), build);
}

void Gacha::Refresh猎人Seed() {
  const Ref<SD_PetHunter>& table = MainData::sd_allseeds()->PetHunter();
  if (!table) return;
  int place = 0;
  // Rows are matched to hunters by their place in the table, not by id. Rows beyond the third are
  // ignored, and a hunter without a row keeps its empty texts and price 0.
  for (auto [id, row] : table->Gacha) {
    if (place >= hunterItems.Count()) return;
    HunterItem& hunter = *hunterItems[place++];
    hunter.name = row->name;
    // The seed texts mark a line break with a bar.
    hunter.首充说明 = Replace(row->firstDesc, "|", String("\n"));
    hunter.说明 = Replace(row->desc, "|", String("\n"));
    hunter.price = !row->Cost ? 0 : hunter.index == 1 ? row->Cost->reputation : row->Cost->Diamond;
  }
}

void Gacha::Refresh猎人Data() {
  const Ref<TD_Gacha>& record = MainData::role->mygacha;
  if (!record || hunterItems.Count() < 3) return;
  // The arrays are read by the hunter's index, which therefore has to stay within 0 to 2.
  const int nextDates[] = {record->freeTime1, record->freeTime2, record->freeTime3};
  const int paid[] = {record->fbCount1, record->fbCount2, record->fbCount3};
  for (const Ref<HunterItem>& hunter : hunterItems) {
    hunter->nextDate = nextDates[hunter->index];
    hunter->isFirst = paid[hunter->index] < 1;
    hunter->freeCount = hunter->index == 0 ? record->freeTimes1 : 0;
  }
}

void Gacha::Frame() {
  // Written every frame, so the amounts follow the role without any call after a hunt or a
  // purchase.
  Write(钻石, MainData::role->FBMoney);
  Write(声望, MainData::role->reputation);
}

// The windows lie one above the other; the player closes them from the last to the first.
void Gacha::ShowReward(const BonDocument& reply) {
  // The times and counts must be new before the calling row redraws itself from them.
  Refresh猎人Data();
  BonArray pets = reply["newPets"].AsBonArray();
  if (!pets.IsNone() && pets.Count() > 0)
    GachaPet::Show(BonUtil::ToObj<Ref<LadderStarRewardPetData>>(pets.At(0)), {});
  BonArray fragments = reply["newPetFragments"].AsBonArray();
  if (!fragments.IsNone() && fragments.Count() > 0) {
    auto won = BonUtil::ToObj<Ref<PetFragmentData>>(fragments.At(0));
    GachaPetFragment::Show(won);
    MainData::role->TaskManager()->Progress_Fragment(won->psId, 1);
  }
  // Universal fragments have no species, which the null tells the window.
  if (reply["user"]["deltaNum"]) GachaPetFragment::Show(nullptr);
}

// --- buttons ---

void Gacha::Button_充值_Clicked() {
  constexpr int kDiamonds = 7;
  OpenScreen("ShopUI", kDiamonds);
}

void Gacha::Button_碎片_Clicked() {
  if (InputSecurityCodeForm::TryCheck()) PetFragment::Show();
}

void Gacha::Button_声望_Clicked(Node* tipsPos) {
  // Only the latest tooltip is remembered, so the one before has to be hidden now.
  if (lastToolTips) lastToolTips->Hide();
  lastToolTips = Tooltip::Show(Lng::GetText("Gacha.声望说明"), tipsPos->WorldPosition(),
                               Tooltip::PosStyle::Bottom, 400, 3);
}

void Gacha::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void Gacha::Destroyed() {
  if (lastToolTips) lastToolTips->Hide();
}

}  // namespace game
