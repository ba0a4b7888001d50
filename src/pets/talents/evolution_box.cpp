/*
 * Shows what the next grade of one talent costs, takes the payment from the local role and asks
 * the server for the grade. Refresh looks up the need and keeps it in 天赋进化需求, which the checks,
 * the price and the deductions then read. Both buttons try the ordinary payment first; the quick
 * one offers diamonds for the rest when something is missing. SendEvolution ends both ways of
 * paying, and its reply closes the box or redraws it.
 */
#include "pets/talents/evolution_box.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/vip.h"
#include "engine/widgets/button.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "pets/talents/talent_page.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/drop_sources.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetGiftEvolutionBox, "PetGiftEvolutionBox")
REGISTER(PetGiftEvolutionListItem, "PetGiftEvolutionListItem")

// --- the box ---

void PetGiftEvolutionBox::Show(PetInfoPage_Tianfu* page, const Ref<TD_Pet>& owner, GiftType type) {
  Node* panel =
      UIManager::AddUI("UI/PetInfo/PetGiftEvolutionBox", UIManager::PopHideViewType::上下浮动, 0.2f);
  panel->Get<PetGiftEvolutionBox>()->SetData(page, owner, type);
}

void PetGiftEvolutionBox::SetData(PetInfoPage_Tianfu* page, const Ref<TD_Pet>& pet, GiftType type) {
  petInfoPage_Tianfu = page;
  owner = pet;
  当前天赋类型 = type;
  // Refresh reads owner and type, so both are stored before it runs.
  Refresh();
}

void PetGiftEvolutionBox::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动, 0.2f);
}

void PetGiftEvolutionBox::Refresh() {
  Ref<TD_PetGift> talent = owner->GetGift(当前天赋类型);
  // Formulas are keyed by the grade to be reached: a talent with Color 2 looks up 3. No formula
  // leaves a default need.
  Ref<SD_GiftFormula> formula = MainData::sd_allseeds()->giftFormula_map().Get(talent->Color + 1);
  天赋进化需求 = formula ? formula->GetStuffs(talent->type) : SD_GiftFormula::GiftEvolutionNeedInfo();
  Refresh材料列表(天赋进化需求.材料);
  int held = MainData::role->YueLi;
  魔晶->SetText(Concat(天赋进化需求.魔晶, "/", held));
  魔晶->colour = GameUtil::Argb2Color(int(held < 天赋进化需求.魔晶 ? 0xffff3300 : 0xff046e0a));
  天赋信息->SetData(*owner, 当前天赋类型);
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  ShowPart(立即强化, vip && vip->quickevolution);
}

void PetGiftEvolutionBox::Refresh材料列表(const std::vector<SD_GiftFormula::StuffInfo>& stuffs) {
  // Counted down, so that removing a child does not shift the ones still to go.
  for (int i = 材料列表->ChildCount() - 1; i >= 0; --i) 材料列表->Child(i)->DestroyNow();
  for (const auto& stuff : stuffs) {
    Node* row = itemSeed->Copy(材料列表.Get());
    row->SetActive(true);
    row->Get<PetGiftEvolutionListItem>()->SetData(stuff);
  }
}

// --- paying ---

bool PetGiftEvolutionBox::Try执行强化(std::function<void()> 魔晶不够, std::function<void()> 材料不够) {
  GD_Role& player = *MainData::role;
  const auto& stuffs = 天赋进化需求.材料;
  // Everything is checked before anything is taken, so a refusal leaves the role as it was.
  bool hasAll = std::all_of(stuffs.begin(), stuffs.end(),
                            [&](const auto& stuff) { return player.GetStuffCount(stuff.id) >= stuff.count; });
  bool hasCrystals = player.YueLi >= 天赋进化需求.魔晶;
  if (!hasCrystals || !hasAll) {
    // One handler runs at most; when both are short, the one for crystals wins. Either may be
    // empty, which makes the refusal silent.
    const auto& missing = hasCrystals ? 材料不够 : 魔晶不够;
    if (missing) missing();
    return false;
  }
  player.YueLi -= 天赋进化需求.魔晶;
  player.TaskManager()->Progress_Crystal();
  for (const auto& stuff : stuffs) player.AddStuff(stuff.id, -stuff.count);
  SendEvolution(false);
  return true;
}

void PetGiftEvolutionBox::SendEvolution(bool isQuick) {
  Ref<TD_PetGift> talent = owner->GetGift(当前天赋类型);
  // The grade rises before the reply, so whatever is drawn in the meantime shows the new one.
  ++talent->Color;
  Ask(New<UL_villagecp_petgift_evolutionpetgift>(owner->mypId, isQuick ? 1 : 0, talent->type),
      [self = Ptr<PetGiftEvolutionBox>(this), page = petInfoPage_Tianfu] {
        if (page) page->Refresh();
        if (self) self->Close();
      },
      {.otherwise = [self = Ptr<PetGiftEvolutionBox>(this), page = petInfoPage_Tianfu] {
        if (page) page->Refresh();
        if (self) self->Refresh();
      }});
}

void PetGiftEvolutionBox::Button_强化_Clicked() {
  Try执行强化([] { InfoBox::Notice(Lng::GetText("Main.魔晶不够")); },
              [] { InfoBox::Notice(Lng::GetText("Main.材料不够")); });
}

int PetGiftEvolutionBox::Get立即强化花费() const {
  const GD_Role& player = *MainData::role;
  const SD_Gift& prices = *MainData::sd_allseeds()->Gift();
  // Each shortage is cut off at zero, so a surplus of one thing does not pay for another. With
  // prices of 1 and 10, a need of 100 crystals with 70 held and 5 pieces with 2 held costs 30 + 30
  // = 60.
  int price = std::max(0, 天赋进化需求.魔晶 - player.YueLi) * prices.YueLiFBPrice;
  for (const auto& stuff : 天赋进化需求.材料)
    price += std::max(0, stuff.count - player.GetStuffCount(stuff.id)) * prices.StuffFBPrice;
  return price;
}

void PetGiftEvolutionBox::Button_立即强化_Clicked() {
  // With enough in hand this pays the ordinary way and no diamonds are asked for.
  if (Try执行强化({}, {})) return;
  int price = Get立即强化花费();
  MessageBox::Show(
      Lng::GetText("Tianfu.立即强化"), Replace(Lng::GetText("Tianfu.花M钻立即强化"), "$0", price),
      [self = Ptr<PetGiftEvolutionBox>(this), price] {
        if (self && MessageBox::Show满足钻石(price)) self->PayDiamonds(price);
      },
      [] {});
}

void PetGiftEvolutionBox::PayDiamonds(int price) {
  GD_Role& player = *MainData::role;
  player.FBMoney -= price;
  // Noted before the deduction, which would spoil the comparison; the task counts when the full
  // amount was held.
  bool hasCrystals = player.YueLi >= 天赋进化需求.魔晶;
  // What is held goes first and diamonds cover the rest: 70 held of 100 needed leaves 0, and of 5
  // pieces with 2 held, 2 are taken.
  player.YueLi = std::max(0, player.YueLi - 天赋进化需求.魔晶);
  if (hasCrystals) player.TaskManager()->Progress_Crystal();
  for (const auto& stuff : 天赋进化需求.材料)
    player.AddStuff(stuff.id, -std::min(player.GetStuffCount(stuff.id), stuff.count));
  SendEvolution(true);
}

// --- materials ---

void PetGiftEvolutionListItem::SetData(const SD_GiftFormula::StuffInfo& stuff) {
  // Kept for Clicked, which needs the id later.
  data = stuff;
  stuffInfoUI->SetData(stuff.id);
  int held = MainData::role->GetStuffCount(stuff.id);
  // Three held of five needed reads 3/5, in red.
  数量->SetText(Concat(held, "/", stuff.count));
  数量->colour = held < stuff.count ? Colour{1, 0, 0} : Colour{0, 0, 0};
}

void PetGiftEvolutionListItem::Clicked() {
  ShowDropSources(data.id, 5, [box = parent] {
    // Redraws the whole box, since new stock can change more than this row.
    if (box) box->Refresh();
  });
}

}  // namespace game
