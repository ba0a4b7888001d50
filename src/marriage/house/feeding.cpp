/*
 * Shows the couple's pets, one large and the others wandering small in the area, and lets the
 * player feed them, care for them and take their presents. Started asks for the pets, and TakePets
 * sorts them and has two figures made for each. One index serves pets, petSprts and petSprts2
 * alike, and idx is the selected one. The actions send a request for that pet and call SetPet
 * again in the callback to show the new values.
 */
#include "marriage/house/feeding.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "data/rules/couples.h"
#include "marriage/house/couple_house.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(CouplePetFeedUI, "CouplePetFeedUI")
REGISTER(CouplePetFeedHelpUI, "CouplePetFeedHelpUI")
SCREEN(CouplePetFeedUI, [](const Argument& pId) { CouplePetFeedUI::Show(pId.AsInt()); })

using CoupleRules::kFull;

// --- opening ---

void CouplePetFeedUI::Show(int pId) {
  FullWindowManager::Instence()->CreateAsync(
      "UI/Couple/CouplePetFeedUI", [pId](Node* window) { window->Get<CouplePetFeedUI>()->cpId = pId; });
}

void CouplePetFeedUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

// The next of the two meals.
int CouplePetFeedUI::NextReminder(int now, int endOfToday) {
  int today = endOfToday - kDay, breakfast = today + CoupleRules::kBreakfast * kHour,
      dinner = today + CoupleRules::kDinner * kHour;
  // For meals at 9 and 18, say, a call at 10 gives 18, and one at 20 gives 9 on the next day. At
  // the very moment of a meal it is still that meal.
  return now > dinner ? breakfast + kDay : now > breakfast ? dinner : breakfast;
}

void CouplePetFeedUI::Started() {
  if (!MainData::role) return;
  // Opening the screen moves the reminder on to the meal after now, and it is saved at once.
  MainData::gameSave()->喂养宝宝显示时间 = NextReminder(MainData::ServerTimeInt(), MainData::EndOfTodayInt());
  MainData::gameSave()->Save();
  // Hidden until the pets have come, since the buttons behind it index into pets.
  content->SetActive(false);
  // Emptied before asking, so that TakePets doesn't take pets of an earlier answer for new ones.
  MainData::role->myCouplePets = nullptr;
  Ask(this, New<UL_user_couple_getMyPets>(), [this](GameCmdContext&) { TakePets(); });
}

void CouplePetFeedUI::TakePets() {
  const GD_Role& me = *MainData::role;
  // Everything below needs at least one pet: SetPet divides by their count.
  if (me.myCouplePets.Count() == 0) return FullWindowManager::Instence()->Back();
  data = me.myCouple;
  pets = List<Ref<TD_CouplePet>>::NewEmpty();
  for (auto [pId, pet] : me.myCouplePets) pets.Add(pet);
  pets.Sort([](const auto& a, const auto& b) { return a->pId < b->pId; });
  content->SetActive(true);
  Refresh();
}

CouplePetUI* CouplePetFeedUI::MakePet(Node* parent, const Ref<TD_CouplePet>& record, bool isSmall) {
  constexpr float kSmall = 0.25f;
  Node* node = couplePetUISeed->Copy(parent);
  auto* pet = node->Get<CouplePetUI>();
  // CouplePet::Started reads these fields, so they are set right after the copy is made. A large
  // figure stays switched off until Exchange shows it.
  pet->data = record;
  pet->initState = isSmall ? CouplePet::State::随机位置 : CouplePet::State::展示;
  pet->show帐篷 = isSmall;
  pet->rt活动区域 = rt宝宝活动区域;
  if (isSmall) node->SetScale(kSmall);
  node->SetActive(isSmall);
  return pet;
}

void CouplePetFeedUI::Refresh() {
  // If cpId is not among the pets, the first one is selected. The figures are appended, so this
  // runs once for each window.
  int first = 0;
  for (const Ref<TD_CouplePet>& pet : pets) {
    if (pet->pId == cpId) first = int(petSprts.size());
    petSprts.push_back(MakePet(rt宝宝活动区域.Get(), pet, true));
    petSprts2.push_back(MakePet(rt选中宝宝.Get(), pet, false));
  }
  Refresh亲密度();
  SetPet(first);
}

// Lower pets are drawn in front of higher ones.
void CouplePetFeedUI::Frame() {
  // Sorts a copy, because the order of petSprts has to match pets. The sort is stable, so pets at
  // the same height don't swap places from frame to frame.
  std::vector<Ptr<CouplePetUI>> order = petSprts;
  std::stable_sort(order.begin(), order.end(), [](const auto& a, const auto& b) {
    return a->Owner().LocalPosition().y > b->Owner().LocalPosition().y;
  });
  for (size_t i = 0; i < order.size(); ++i) order[i]->Owner().SetSiblingIndex(int(i));
}

// --- the selected pet ---

void CouplePetFeedUI::SetPet(int to) {
  // Wraps at both ends: of three pets, -1 gives 2 and 3 gives 0.
  int count = pets.Count(), i = (to % count + count) % count;
  // Exchange gets the number before wrapping, so that it can tell the direction. For the same pet
  // nothing slides and only the texts are renewed, which the actions rely on. idx is already the
  // new one when Exchange runs.
  if (i != idx) Exchange(std::exchange(idx, i), to);
  ShowPet();
  ShowMeals();
  ShowPresent();
}

void CouplePetFeedUI::Exchange(int old, int to) {
  // The selected pet leaves the area while its large figure is shown, and the one before it
  // returns there.
  petSprts[size_t(idx)]->Owner().SetActive(false);
  CouplePetUI& large = *petSprts2[size_t(idx)];
  // A negative old means that no pet was selected yet, so there is nothing to slide away.
  if (old < 0) return large.Show();
  // Stepping from 2 to 3 of three pets wraps to pet 0, yet it still comes from the right and pet 2
  // leaves to the left.
  int side = old < to ? 1 : -1;
  large.ShowFrom(side);
  petSprts2[size_t(old)]->HideTo(-side);
  petSprts[size_t(old)]->Owner().SetActive(true);
}

void CouplePetFeedUI::Refresh亲密度() {
  cLv->SetText(GameUtil::多语言替换X级(Concat(data->lv)));
  cExp->SetText(Concat(data->exp, "/", data->expMax));
  ShowShare(expMask, data->exp, data->expMax);
}

void CouplePetFeedUI::ShowPet() {
  const TD_CouplePet& pet = *pets[idx];
  t宝宝索引->SetText(Concat(idx + 1, "/", pets.Count()));
  t宝宝名->SetText(MainData::GetIdentifyName(pet.pId));
  t宝宝等级->SetText(GameUtil::多语言替换X级(Concat(pet.lv)));
  i宝宝经验->fillAmount = pet.expMax > 0 ? Clamp(float(pet.exp) / float(pet.expMax), 0, 1) : 1;
  String hours = Replace(Lng::GetText("NewHouse.供餐时间"), "$0", TimeUtil::GetDateText_HHMM(pet.fsTime));
  t喂养时间->SetText(Replace(hours, "$1", TimeUtil::GetDateText_HHMM(pet.feTime)));
  t满腹度值->SetText(Concat(pet.full, "/", kFull));
  ShowShare(rt满腹度Mask, pet.full, kFull);
}

void CouplePetFeedUI::ShowMeals() {
  const TD_CouplePet& pet = *pets[idx];
  bool own = pet.IsFeeded(MainData::role->uId), partner = pet.IsFeeded(data->uId);
  cs喂养->SetIdx(own);
  // The player's own first meal is open even when the pet is full. After it, more food is taken
  // only while the pet is below kFull.
  for (Button* button : cs喂养->Owner().GetAllBelow<Button>(Node::Which::All))
    button->interactable = !own || pet.full < kFull;
  t普通喂养->SetText(Lng::GetText(pet.full < kFull ? "NewHouse.喂食" : "NewHouse.零食"));
  cs我已喂养->SetIdx(own);
  cs她已喂养->SetIdx(partner);
  t亲密度增加->Owner().SetActive(!own);
  // The gain depends on whether the partner has fed the pet already, and the label is hidden once
  // the player has.
  t亲密度增加->SetText(Replace(Lng::GetText("NewHouse.亲密度加N"), "$0",
                               partner ? CoupleRules::kBothMeals : CoupleRules::kFirstMeal));
}

// "明日 09:00:00", or what the pet has for the player.
static String PresentText(const TD_CouplePet& pet) {
  if (pet.IsMeRewarded()) {
    // The word for tomorrow appears only if the next present comes after today ends.
    String day = pet.rTime > MainData::EndOfTodayInt() ? Lng::GetText("NewHouse.明日") : String(" ");
    String text = Replace(Lng::GetText("NewHouse.领奖时间"), "$0", day);
    return Replace(text, "$1", TimeUtil::GetDateText_HHMMSS(pet.rTime));
  }
  if (pet.reward < 1) return Lng::GetText("NewHouse.当前没有奖励");
  constexpr const char* kKinds[] = {"NewHouse.金币", "NewHouse.声望", "NewHouse.魔晶", "NewHouse.体力",
                                    "NewHouse.钻石"};
  constexpr int kFirst = 20801;
  String text = Replace(Lng::GetText("NewHouse.当前可获得奖励"), "$0", pet.reward);
  // The table follows the pet ids from kFirst: 20801 gives the first kind and 20805 the fifth. The
  // bounds keep other ids from reading past it.
  int kind = pet.pId - kFirst;
  return kind >= 0 && kind < 5 ? Replace(text, "$1", Lng::GetText(kKinds[kind])) : text;
}

void CouplePetFeedUI::ShowPresent() {
  const TD_CouplePet& pet = *pets[idx];
  t领取奖励时间->SetText(PresentText(pet));
  btn领取奖励->interactable = pet.reward > 0 && !pet.IsMeRewarded();
}

// --- food ---

void CouplePetFeedUI::Feed() {
  Ask(this, New<UL_user_couple_feedPet>(pets[idx]->pId), [this](GameCmdContext&) {
    // The same index, so the figure stays and only its values are renewed. They are read from the
    // records kept in pets, which are not gathered anew.
    SetPet(idx);
    Refresh亲密度();
  });
}

void CouplePetFeedUI::On喂养() {
  // This button and the one for diamonds share the work by price: up to 0 only this one acts, from
  // 1 only the other.
  if (pets[idx]->FeedFB() <= 0) Feed();
}

void CouplePetFeedUI::On钻石喂养() {
  int price = pets[idx]->FeedFB();
  if (price < 1) return;
  MessageBox::Show(
      Lng::GetText("NewHouse.喂养宝宝"), Replace(Lng::GetText("NewHouse.花钻喂养"), "$0", price),
      [self = Ptr<CouplePetFeedUI>(this), price] {
        // The balance is checked on the answer, not when the question opens, as it may change in
        // between.
        if (MainData::role->FBMoney < price)
          InfoBox::Refuse(Lng::GetText("Main.钻石不够"));
        else if (self)
          self->Feed();
      },
      [] {});
}

// --- care ---

void CouplePetFeedUI::CarePet(TD_CouplePetStatusEnum status) {
  using Status = TD_CouplePetStatusEnum;
  const TD_CouplePet& pet = *pets[idx];
  // The first obstacle that applies is the one told: a hungry pet that sleeps is reported as
  // hungry. Past them all, the pet is full and its mood is the one that this kind of care is for.
  const char* obstacle = pet.full < kFull             ? "NewHouse.宝宝饥饿"
                         : pet.status == Status::睡觉 ? "NewHouse.正在睡觉"
                         : pet.status == Status::正常 ? "NewHouse.无需照顾"
                         : pet.status != status       ? "NewHouse.手段不对"
                                                      : nullptr;
  if (obstacle)
    InfoBox::Notice(Lng::GetText(obstacle));
  else
    Ask(this, New<UL_user_couple_carePet>(pet.pId), [this](GameCmdContext&) { SetPet(idx); });
}

// --- presents ---

void CouplePetFeedUI::On领奖() {
  Ref<TD_CouplePet> pet = pets[idx];
  // The pet and the amount are kept from before the request: by the time of the callback the
  // reward may have changed, or the player may have turned to another pet.
  Ask(this, New<UL_user_couple_getReward>(pet->pId), [this, pet, amount = pet->reward](GameCmdContext&) {
    SetPet(idx);
    StartRoutine(Do生成奖励特效(pet, amount));
  });
}

static Node* CopyPresent(const Ptr<Node>& seed, int kind) {
  Node* copy = seed->Copy(seed->Parent());
  copy->SetActive(true);
  Part<ContentSwitcherUI>(*copy).SetIdx(kind);
  return copy;
}

// The pet is passed by value, so the routine holds its own reference across the waits.
Routine CouplePetFeedUI::Do生成奖励特效(Ref<TD_CouplePet> pet, int reward) {
  constexpr int kIcons = 5;
  int kind = CouplePet::KindOf(pet->pId);
  Node* label = CopyPresent(rt奖励种子1, kind);
  auto* text = label->GetBelow<Text>();
  text->SetText(Concat(reward));
  // The label is fitted to its number: a text that begins at 30 and is 45 wide gives 75.
  label->SetSize({text->PreferredWidth() + text->Owner().OffsetMin().x, label->Size().y});
  // This tween moves nothing and serves as a timer that removes the label after a second.
  Tween(label, 1).Then([shown = Ptr<Node>(label)] { shown->Destroy(); }).Start();
  for (int i = 0; i < kIcons; ++i) {
    // The icons start 0.1 seconds apart, each behind those before it.
    CopyPresent(rt奖励种子2, kind)->MoveToBack();
    co_await Seconds(0.1f);
  }
}

// --- help ---

void CouplePetFeedUI::On帮助() {
  UIManager::AddUI(*help, UIManager::PopHideViewType::Alpha变换);
}

void CouplePetFeedHelpUI::OnClose() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

}  // namespace game
