/*
 * Shows the places of the foster house beside the pets at home, and lets the player bring or
 * collect pets. Started() keeps the screen hidden until the first answer, since Refresh() reads
 * act and needs leftPets sized to the building. Later replies go through Merge() and then
 * Refresh(), which fills both lists from act. The lists count places from 0, the requests and
 * act->pets from 1. Bringing a pet passes through the settings panel, while collecting ends in the
 * result panel.
 */
#include "guild/activities/foster_house.h"

#include <set>
#include <tuple>

#include "core/due.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "engine/tree/stage.h"
#include "guild/activities/foster_forms.h"
#include "guild/guilds.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/dragable.h"

namespace game {

REGISTER(GuildActPetUI, "GuildActPetUI")
REGISTER(GuildActPetLeftListItemUI, "GuildActPetLeftListItemUI")
REGISTER(GuildActPetRightListItemUI, "GuildActPetRightListItemUI")

// --- opening ---

void GuildActPetUI::Show(const Ref<TD_GuildBuilding>& build) {
  FullWindowManager::Instence()->CreateAsync(UI_PATH, [build](Node* window) {
    instance = window->Get<GuildActPetUI>();
    instance->build = build;
  });
}

void GuildActPetUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void GuildActPetUI::ShowHelp() {
  MessageBox::Show(Lng::GetText("Guild.规则说明"), Lng::GetText("Guild.规则内容"), [] {});
}

void GuildActPetUI::Started() {
  if (!MainData::role) return;
  ui->SetActive(false);
  Ask(this, New<UL_villagecp_guild_actPetGetInfo>(), [this](GameCmdContext& ctx) {
    Merge(ctx);
    if (!act) return Btn_关闭();
    if (MainData::role->myGuild) MainData::role->myGuild->UseAutoFeedTime();
    ui->SetActive(true);
    leftPets = List<Ref<TD_GuildActPetDetail>>::NewEmpty();
    for (int i = 0; i < build->petMax; ++i) leftPets.Add(nullptr);
    Refresh();
  });
}

// act and lastSeen share one object, so what Collect() removes is gone for the main screen too. A
// reply without the document leaves both as they were.
void GuildActPetUI::Merge(GameCmdContext& ctx) {
  if (ctx.response["myGuildPet"].IsBonDocument())
    act = lastSeen = BonUtil::ToObj<Ref<TD_GuildActPet>>(ctx.response["myGuildPet"], act);
}

// No automatic feeding while the player is looking.
void GuildActPetUI::Frame() {
  const Ref<TD_Guild>& guild = MainData::role->myGuild;
  if (act && guild && IsDue(guild->AutoFeedPetTime(), TD_Guild::AUTO_FEED_TIME_SPANE))
    guild->UseAutoFeedTime();
}

// --- the two lists ---

void GuildActPetUI::Refresh() {
  act->pets.Ensure();
  rightPets = PetsAtHome();
  lsRight->SetDataSource(rightPets);
  for (int i = 0; i < leftPets.Count(); ++i) {
    // Place 1 in act is slot 0 here. A stay whose pet the player no longer owns counts as a free
    // place.
    Ref<TD_GuildActPetDetail> detail = act->pets.Get(i + 1);
    leftPets[i] = detail && MainData::role->mypets.Has(detail->mypId) ? detail : nullptr;
  }
  lsLeft->SetDataSource(leftPets);
}

List<Ref<TD_Pet>> GuildActPetUI::PetsAtHome() const {
  std::set<int> away;
  for (auto [place, detail] : act->pets) away.insert(detail->mypId);
  auto pets = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, pet] : MainData::role->mypets) {
    if (!away.contains(id)) pets.Add(pet);
  }
  // Swapped sides sort formation, level and rarity downwards, and the id upwards breaks ties: with
  // equal formation a pet at 20 comes before one at 12.
  pets.Sort([](const auto& a, const auto& b) {
    return std::tuple(b->pStatusFormation, b->pLevel, b->Seed()->rare, a->mypId) <
           std::tuple(a->pStatusFormation, a->pLevel, a->Seed()->rare, b->mypId);
  });
  return pets;
}

int GuildActPetUI::FreePlace() const {
  return leftPets.IndexOf(nullptr);
}

void GuildActPetLeftListItemUI::SetData(Object* value) {
  ListRow::SetData(value);
  if (!data) cs状态->SetIdx(0);
}

void GuildActPetLeftListItemUI::Refresh() {
  pet = MainData::role->mypets.Get(data->mypId);
  cs状态->SetIdx(pet ? 1 : 0);
  // Due at once, so a reused row doesn't keep the old countdown for up to 0.9 seconds.
  nextUpdateTime = 0;
  if (pet) petShower->SetPetSeedId(pet->pId, "stand");
}

void GuildActPetLeftListItemUI::Frame() {
  constexpr double kStep = 0.9;
  if (!data || Clock::RealTime() < nextUpdateTime) return;
  nextUpdateTime = Clock::RealTime() + kStep;
  // A stay of 8 hours begun at 1000 ends at 29800: at 29799 one second is left, at 29800 it is
  // done, the same limit that a tap uses.
  int left = EndOf(*data) - MainData::ServerTimeInt();
  cs是否寄养完成->SetIdx(left > 0 ? 1 : 0);
  if (left > 0) tx时间->SetText(TimeUtil::GetTimeText_HHMMSS(left));
}

void GuildActPetRightListItemUI::SetData(Object* value) {
  ListRow::SetData(value);
  petInfo->petIcon->Owner().SetActive(bool(data));
  if (!data) petInfo->SetPet(nullptr);
}

// --- collecting ---

void GuildActPetUI::On左边怪兽点击(GuildActPetLeftListItemUI* place) {
  constexpr float kAbove = 70, kWidest = 600, kSeconds = 2;
  const Ref<TD_GuildActPetDetail>& detail = place->Detail();
  if (!detail || !MainData::role->mypets.Has(detail->mypId)) return;
  if (last) last->Hide();
  if (GuildActPetLeftListItemUI::EndOf(*detail) > MainData::ServerTimeInt()) {
    Vec2 above = place->content->WorldPosition() + Vec2{0, kAbove};
    last = Tooltip::Show(Lng::GetText("UI.寄养中"), above, Tooltip::PosStyle::Top, kWidest, kSeconds);
  } else {
    Collect(place, leftPets.IndexOf(detail));
  }
}

void GuildActPetUI::Collect(GuildActPetLeftListItemUI* place, int index) {
  // Copied, because the reply refreshes the lists and may give the row other data, while the
  // result still needs this stay.
  Ref<TD_GuildActPetDetail> detail = place->Detail();
  GuildActPetGetExpData before(detail->mypId);
  Ask(this, New<UL_villagecp_guild_actPetGetPetExp>(index + 1, before.pet->Get升级影响的建筑()),
      [this, detail, before, index](GameCmdContext& ctx) {
        Merge(ctx);
        // Freed before Refresh(), so the pet is back among those at home even if the reply still
        // lists its stay.
        act->pets.Remove(index + 1);
        Refresh();
        GuildActPetGetExpUI::Show(before, GuildActPetGetExpData(detail->mypId), index, *detail);
      });
}

// --- bringing a pet ---

static void TellFull() {
  MessageBox::Show(Lng::GetText("UI.信息"), Lng::GetText("Guild.餐桌已经满"), [] {});
}

void GuildActPetUI::On右边怪兽点击(GuildActPetRightListItemUI* row) {
  if (!row->Pet() || !MayGrow(*row->Pet())) return;
  int place = FreePlace();
  place < 0 ? TellFull() : BtnOnClick_GuildActPetGetExpUI(row->Pet(), place);
}

void GuildActPetUI::BtnOnClick_GuildActPetGetExpUI(const Ref<TD_Pet>& pet, int index) {
  GuildActPetConfigUI::Show(pet, index,
                            [self = Ptr<GuildActPetUI>(this)](GameCmdContext& ctx) {
                              // Foster() reports failed replies too, and the screen may have been
                              // closed meanwhile.
                              if (ctx.code != 0 || !self) return;
                              self->Merge(ctx);
                              self->Refresh();
                            },
                            {});
}

// The pet's row stays empty until the player has decided.
void GuildActPetUI::On左边Drop(GuildActPetLeftListItemUI* place, const Ref<TD_Pet>& pet) {
  int from = rightPets.IndexOf(pet);
  if (!pet || !MayGrow(*pet) || from < 0) return;
  int to = lsLeft->GetItemIndex(place);
  // A drop on a taken place goes to the first free one: with 0 and 1 taken, a pet dropped on 0
  // lands in 2.
  if (to < 0 || leftPets[to]) to = FreePlace();
  if (to < 0) return TellFull();
  rightPets[from] = nullptr;
  // Holds the list of this moment. After a success Refresh() has given rightPets a new one, so the
  // pet goes back into a list no longer shown; after closing undecided or a failure it returns to
  // its old row.
  auto putBack = [pets = rightPets, from, pet] { pets[from] = pet; };
  GuildActPetConfigUI::Show(
      pet, to,
      [self = Ptr<GuildActPetUI>(this)](GameCmdContext& ctx) {
        if (ctx.code != 0 || !self) return;
        self->Merge(ctx);
        if (MainData::role->myGuild) MainData::role->myGuild->RequireAutoFeed();
        self->Refresh();
      },
      putBack);
}

void GuildActPetRightListItemUI::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data) return drag->Cancel();
  drag->data = data;
  // The dragged figure is a copy hung under the screen, which leaves the row's own one in place.
  Node* figure = shower2->Owner().Copy(&screen->Owner());
  figure->SetActive(true);
  figure->Get<PetShower2>()->SetPetSeedId(data->pId, "info");
  drag->SetOverride(figure);
}

void GuildActPetLeftListItemUI::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  data ? void(drag->data = data) : drag->Cancel();
}

void GuildActPetLeftListItemUI::OnDrop(PointerEvent* event) {
  auto* drag = DragableUI::DroppedBy(event);
  if (!drag) return;
  // What is dragged from a place on the left carries a stay, not a pet, so it ends here and the
  // event stays unused.
  Ref<TD_Pet> dropped = As<TD_Pet>(drag->data.Get());
  if (!dropped) return;
  event->used = true;
  screen->On左边Drop(this, dropped);
}

}  // namespace game
