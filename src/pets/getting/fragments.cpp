/*
 * Runs a page with two grids: one trades stacks of fragments for pets, the other breaks pets down
 * into universal fragments. A tab fills its grid from the player's records when it is enabled,
 * sorted so that what can be acted on comes first. A confirmed action sends a request, and the
 * handler of its reply changes the role's records before it gives the grid a new source. The rows
 * work out for themselves whether their button is live.
 */
#include "pets/getting/fragments.h"

#include <algorithm>
#include <array>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "engine/widgets/button.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetFragment, "PetFragment")
REGISTER(PetFragmentDuihuanListviewItem, "PetFragmentDuihuanListviewItem")
REGISTER(PetFenjieListviewItem, "PetFenjieListviewItem")

void PetFragment::Show() {
  UIManager::AddUI("UI/PetFragment/PetFragment", UIManager::PopHideViewType::上下浮动, 0.2f);
}
void PetFragment::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动, 0.2f);
}

// --- the two tabs ---

void PetFragment::Refresh_兑换(bool enabled) {
  gridPageView_兑换->Owner().SetActive(enabled);
  翻页兑换->SetActive(enabled);
  // Only a tab that is being opened gets a new list; the other keeps its old source until it is
  // enabled again.
  if (enabled) gridPageView_兑换->SetDataSource(GetDataSource_兑换());
  Refresh();
}

void PetFragment::Refresh_分解(bool enabled) {
  gridPageView_分解->Owner().SetActive(enabled);
  翻页分解->SetActive(enabled);
  if (enabled) gridPageView_分解->SetDataSource(GetDataSource_分解());
  Refresh();
}

void PetFragment::Refresh() {
  gridPageView_兑换->Refresh();
  gridPageView_分解->Refresh();
  万能碎片数量->SetText(Concat(Lng::GetText("MonsterFragment.万能碎片"), " ", MainData::role->uniFrag));
}

// A strict order for Sort: stacks that suffice alone, then those that universal fragments can
// complete, then the rest.
static bool ComesFirst(const TD_PetFragment& a, const TD_PetFragment& b) {
  bool enoughA = a.可以兑换(), enoughB = b.可以兑换();
  if (enoughA != enoughB) return enoughA;
  bool helpedA = a.可以万能兑换(), helpedB = b.可以万能兑换();
  if (helpedA != helpedB) return helpedA;
  auto rarity = [](const TD_PetFragment& each) {
    Ref<SD_Pet> species = each.Seed()->PetSeed();
    return species ? species->rare : 0;
  };
  int rareA = rarity(a), rareB = rarity(b);
  // Both stacks are in the same group by now, so asking about a is enough. Among exchangeable
  // stacks the rarer leads, among the rest the commoner: with rarities 4 and 2, a comes first if
  // it can be exchanged, and b if it can't.
  if (rareA != rareB) return (enoughA || helpedA) == (rareA > rareB);
  if (a.psNum != b.psNum) return a.psNum > b.psNum;
  int starA = a.Seed()->starLevel, starB = b.Seed()->starLevel;
  // Stacks are keyed by psId, so two different ones never tie.
  return starA != starB ? starA > starB : a.psId < b.psId;
}

List<Ref<TD_PetFragment>> PetFragment::GetDataSource_兑换() const {
  auto stacks = List<Ref<TD_PetFragment>>::NewEmpty();
  for (auto [id, held] : MainData::role->MyPetFragments_EX()) stacks.Add(held);
  stacks.Sort([](const auto& a, const auto& b) { return ComesFirst(*a, *b); });
  return stacks;
}

// Only the pet in the formation is kept, not its twins.
static bool Attacks(const TD_Pet& pet) {
  using Type = GD_Role::MySaveType;
  // Each of the three saved formations is a comma-separated list of mypId.
  return std::ranges::any_of(std::array{Type::阵型1, Type::阵型2, Type::阵型3}, [&](Type type) {
    return HasPiece(MainData::role->客户端保存数据获取(type), ',', Concat(pet.mypId));
  });
}

static bool CanGo(const TD_Pet& pet) {
  return pet.可以分解() && !Attacks(pet);
}

List<Ref<TD_Pet>> PetFragment::GetDataSource_分解() const {
  List<Ref<TD_Pet>> pets = MainData::role->我的怪兽Sorted(false);
  // This only splits the pets into two groups; the comparison gives no order within a group.
  pets.Sort([](const auto& a, const auto& b) { return CanGo(*a) && !CanGo(*b); });
  return pets;
}

void PetFragment::Button_万能碎片说明_Clicked() {
  MessageBox::Show(Lng::GetText("MonsterFragment.碎片说明"), Lng::GetText("MonsterFragment.碎片说明内容"),
                   {});
}

// --- fragments to pets ---

void PetFragment::兑换怪兽(const Ref<TD_PetFragment>& held, std::function<void()> onFinished) {
  Ref<SD_PetFragment> type = held->Seed();
  // The species' own minimum comes first, and universal fragments can't replace it. With minNum 10
  // and exchangeNum 50, a stack of 9 is refused whatever uniFrag is, while a stack of 40 passes
  // once uniFrag is at least 10.
  if (held->psNum < type->minNum) {
    String text = Replace(Lng::GetText("MonsterFragment.m不足n不能兑换"), "$0", held->Name());
    InfoBox::Notice(Replace(text, "$1", type->minNum));
  } else if (held->可以兑换() || MainData::role->uniFrag >= type->exchangeNum - held->psNum) {
    执行兑换(held, false, std::move(onFinished));
  } else {
    InfoBox::Notice(Lng::GetText("MonsterFragment.碎片不够"));
  }
}

void PetFragment::执行兑换(const Ref<TD_PetFragment>& held, bool 消费兑换, std::function<void()> onFinished) {
  // The page may be closed before the reply comes, so self is tested, but only after the work that
  // must happen anyway. The caller's callback runs while the stack is still in the role's records;
  // an emptied stack is removed next, before the new source is built from them.
  auto done = [self = Ptr<PetFragment>(this), held, onFinished] {
    InfoBox::Notice(Lng::GetText("Yellow.兑换成功"));
    if (onFinished) onFinished();
    if (held->psNum < 1) MainData::role->MyPetFragments_EX().Remove(held->psId);
    if (!self) return;
    self->gridPageView_兑换->SetDataSource(self->GetDataSource_兑换());
    self->Refresh();
  };
  Ask(New<UL_villagecp_petfragment_exchange>(held->psId, 消费兑换 ? 1 : 0), done);
}

void PetFragmentDuihuanListviewItem::Refresh() {
  petFragmentInfoUI->SetData(data);
  switcher->SetIdx(data->可以兑换() ? 0 : 1);
  // A species with a buyType above 0 keeps its button live even when the fragments don't suffice.
  兑换->interactable = data->Seed()->buyType > 0 || data->可以兑换() || data->可以万能兑换();
}

void PetFragmentDuihuanListviewItem::Clicked() {
  PetFragmentBox::Show(petFragment.Get(), data);
}

// --- pets to universal fragments ---

void PetFragment::分解怪兽(const Ref<TD_Pet>& pet) {
  // Holds the id and not the pet. The pet has to leave mypets first, because the tab's new list is
  // built from there.
  auto done = [self = Ptr<PetFragment>(this), mypId = pet->mypId] {
    MainData::role->mypets.Remove(mypId);
    if (self) self->Refresh_分解(true);
  };
  auto send = [mypId = pet->mypId, done] { Ask(New<UL_villagecp_petfragment_decompose>(mypId), done); };
  MessageBox::Show(Lng::GetText("User.提示"),
                   Replace(Lng::GetText("MonsterFragment.是否分解"), "$0", pet->Seed()->Name()), send, {});
}

// Gives the first obstacle found, so a pet in a formation that also wears gems names only the
// formation. The button itself follows CanGo, so a reason added here doesn't disable it.
static String WhyNot(const TD_Pet& pet) {
  if (pet.pStatusFormation != 0 || Attacks(pet)) return Lng::GetText("MonsterFragment.阵型中不能分解");
  if (pet.pStatusHabitat != 0) return Lng::GetText("MonsterFragment.在巢穴中不能分解");
  if (pet.宝石().Count() > 0) return Lng::GetText("MonsterFragment.已佩宝石不能分解");
  if (pet.神器().Count() > 0) return Lng::GetText("MonsterFragment.已装配神器不能分解");
  return "";
}

void PetFenjieListviewItem::Refresh() {
  petInfoUI->SetPet(data);
  Write(可分解万能碎片, String(""));
  分解->interactable = CanGo(*data);
  Write(状态, WhyNot(*data));
}

}  // namespace game
