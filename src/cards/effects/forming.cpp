/*
 * Brings the parts of a skill to the middle, winds the outer two into the centre and sends the
 * skill's icon to the grid. The steps are joined by callbacks and matched times: the middle card
 * stays until the outer ones have wound in, its end starts the icon, and the icon's arrival runs
 * the caller's callback. Effect_Mana adds the missing card first and then goes the same way.
 */
#include "cards/effects/forming.h"

#include "cards/manager.h"
#include "cards/table/fragment_item.h"
#include "data/seeds/skills.h"

namespace game {

REGISTER(Effect_Mana, "Effect_Mana")

using Manager = DataManager_BeastlordSkill;

// The pause of 0.2 and the 0.8 seconds of Effect_ManaFragmentRotate add up to the 1 second that
// the middle part stays.
constexpr float kFlight = 0.2f, kPause = 0.2f, kWinding = 1;
constexpr int kParts = Manager::BeastlordSkill_COUNT_技能品质;

// Where the parts meet, side by side.
static Vec2 MeetingPlace(int part) {
  return {float(part - 1) * BeastlordSkillFormFragmentListItem::kWidth, 0};
}

static void WindIn(int script, int part) {
  Effect_ManaFragmentRotate::Show(script, MeetingPlace(part), part == 0 ? 0 : 180);
}

// Shows the page on which the skill has its place.
static void TurnGridTo(int script) {
  GridPageView& grid = *SubScreen_RoleSkill::instance->listView我的技能;
  // With three parts and, say, four skills a page, script 16 is skill number 5, which is on page
  // 1.
  grid.SetPage(script / kParts / grid.gridCountPerPage, true);
}

static void SendSkill(int script, std::function<void()> done) {
  TurnGridTo(script);
  GridPageView& grid = *SubScreen_RoleSkill::instance->listView我的技能;
  int number = script / kParts;
  Vec2 place = grid.Owner().WorldRect().Centre();
  // Steps from the grid's centre to its left edge, then to the middle of the column. With four a
  // page, number 5 is in column 1; a width of 100 and a grid of 400 put it 50 left of the centre.
  place.x += BeastlordSkillFormFragmentListItem::kWidth * (float(number % grid.gridCountPerPage) + 0.5f) -
             grid.Owner().Size().x / 2;
  Effect_MakeSkillAndMove::Show(std::move(done), {}, place, Manager::BeastlordSkill_第一个技能ID + number,
                                kFlight);
}

void GatherSet(const std::vector<Gathered>& set, std::function<void()> done) {
  for (const Gathered& each : set) {
    int part = each.card->starLevel;
    // Part 1 alone carries done on, so a set without it would never report its end.
    auto arrived = [part, done](int script) { part == 1 ? SendSkill(script, done) : WindIn(script, part); };
    each.card->state = Manager::BeastlordSkill_碎片状态_隐藏;
    Effect_DealSpriteMove::Show(arrived, each.from, MeetingPlace(part), each.card->GetScript(), kFlight,
                                part == 1 ? kWinding : kPause);
  }
}

void Effect_PickSkill::Show() {
  SubScreen_RoleSkill& screen = *SubScreen_RoleSkill::instance;
  std::vector<Gathered> set;
  for (const Card& card : Manager::SetWith(Manager::instance()->list我的碎片, screen.data我的碎片点击))
    set.push_back({card, screen.HandSlot(screen.IndexInHand(card))});
  GatherSet(set, [] { SubScreen_RoleSkill::instance->Do拾取技能后(); });
}

// --- magic ---

void Effect_Mana::Show(Callback closed) {
  constexpr float kTogether = 0.4f;
  SubScreen_RoleSkill& screen = *SubScreen_RoleSkill::instance;
  Cards hand = Manager::instance()->list我的碎片;
  auto* effect = Add<Effect_Mana>();
  effect->callback_Colosed = std::move(closed);
  effect->script = screen.data我的碎片点击->GetScript();
  // Parts 0 and 2 leave 3 - 2 = 1, parts 0 and 1 leave 2, parts 1 and 2 leave 0.
  int lostIndexOf3 = kParts;  // all parts together, less those that are there
  for (const Card& card : Manager::PairWith(hand, screen.data我的碎片点击)) {
    lostIndexOf3 -= card->starLevel;
    Effect_DealSpriteMove::Show({}, screen.HandSlot(hand.IndexOf(card)), MeetingPlace(card->starLevel),
                                card->GetScript(), kFlight, kPause);
    card->state = Manager::BeastlordSkill_碎片状态_隐藏;
  }
  int scriptLost = effect->script / kParts * kParts + lostIndexOf3;
  // The made card does not fly; it stays for the 0.2 + 0.2 seconds that the others need to fly and
  // pause.
  Effect_DealSpriteMove::Show({}, MeetingPlace(lostIndexOf3), MeetingPlace(lostIndexOf3), scriptLost, 0,
                              kTogether);
  effect->After(kTogether, [effect] { effect->Callback_延缓执行漩涡效果(); });
}

void Effect_Mana::Callback_延缓执行漩涡效果() {
  constexpr float kStays = 1.2f;
  TurnGridTo(script);
  for (int part : {0, 2}) WindIn(script, part);
  // The callback is copied, because End destroys this effect well before the card's 1.2 seconds
  // are over.
  auto formed = [closed = callback_Colosed](int card) { SendSkill(card, closed); };
  Effect_DealSpriteMove::Show(formed, {}, {}, script, 0, kStays);
  End();
}

}  // namespace game
