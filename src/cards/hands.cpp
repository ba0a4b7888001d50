/*
 * Turns the server's card texts into cards, finds complete sets and pairs in a list, and puts a
 * hand in order for the screen. The checks compare neighbours, so a hand must be arranged before
 * its sets can be found. The usual order is read off the layout of Get手牌大列表, which also serves to
 * mark pairs. The lists share their card objects, so a state set here shows wherever the same card
 * lies.
 */
#include <algorithm>

#include "cards/manager.h"
#include "core/text/split.h"
#include "data/seeds/skills.h"
#include "engine/log.h"

namespace game {

using Manager = DataManager_BeastlordSkill;
constexpr int kParts = Manager::BeastlordSkill_COUNT_技能品质;
constexpr int kSet = Manager::BeastlordSkill_COUNT_每组碎片个数;

Cards Manager::SplitFramgmentData(const String& text) const {
  // Makes "9501_1" number 0: 9501 * 3 + 1 is 28504, so "9503_2" gives 28511 - 28504 = 7, the
  // middle part of the third skill.
  constexpr int kFirst = BeastlordSkill_第一个技能ID * kParts + 1;  // of the first skill's first part
  Cards cards = Cards::NewEmpty();
  for (std::string_view token : SplitFilled(text, ',')) {
    std::vector<int> numbers = SplitInts(token, '_');
    // A token that fails one of these tests is logged and left out, so the list can be shorter
    // than the text.
    if (numbers.size() == 2 && numbers[1] >= 1 && numbers[1] <= kParts && GetSeedByID(numbers[0]))
      cards.Add(BeastlordSkillFragmentData::Make(numbers[0] * kParts + numbers[1] - kFirst,
                                                 BeastlordSkill_碎片状态_扣牌));
    else
      LogError("the academy has no card \"", token, "\"");
  }
  return cards;
}

// --- sets ---

std::vector<int> Manager::Check麻将(const Cards& cards) {
  return BeastlordSkill_碎片组匹配方式 == BeastlordSkill_碎片组匹配方式_123 ? Check麻将123(cards)
                                                                            : Check麻将111(cards);
}

// Whether `next` follows `card` in a set whose cards differ by `step` parts.
static bool Follows(const Card& card, const Card& next, int step) {
  return card->seed && card->seed->Id == next->seed->Id && card->starLevel + step == next->starLevel &&
         card->Is可以参与麻将检测() && next->Is可以参与麻将检测();
}

std::vector<int> Manager::Check麻将123(const Cards& cards) {
  std::vector<int> sets;
  for (int i = cards.Count() - kSet; i >= 0 && cards[i + 2]->seed; --i) {
    // The later pair is checked first: Follows reads the seed of `next` unchecked, and the loop's
    // condition and then the first call have made sure of it.
    if (Follows(cards[i + 1], cards[i + 2], 1) && Follows(cards[i], cards[i + 1], 1)) sets.push_back(i);
  }
  return sets;
}

std::vector<int> Manager::Check麻将111(const Cards& cards) {
  std::vector<int> sets;
  for (int i = cards.Count() - 1; i >= kSet - 1 && cards[i]->seed; --i) {
    if (!Follows(cards[i - 1], cards[i], 0) || !Follows(cards[i - 2], cards[i - 1], 0)) continue;
    // Skips the cards of this set, since equal ones would match again: of five alike the set
    // starts at 2, and the two before it are too few for another.
    i -= kSet - 1;
    sets.push_back(i);
  }
  return sets;
}

Cards Manager::SetWith(const Cards& cards, const Card& card) {
  Cards set = Cards::NewEmpty();
  int place = cards.IndexOf(card);
  for (int start : Check麻将(cards)) {
    if (place < start || place >= start + kSet) continue;
    for (int i = start; i < start + kSet; ++i) set.Add(cards[i]);
    break;
  }
  return set;
}

Cards Manager::PairWith(const Cards& cards, const Card& card) {
  Cards marked = Cards::NewEmpty();  // pair by pair
  for (const Card& each : cards) {
    if (each->state == BeastlordSkill_碎片状态_二缺一) marked.Add(each);
  }
  // Rounds down to where the pair begins: the card at 3 gives 2, so 2 and 3 are returned. This
  // needs a hand in layout order and a card that is itself marked.
  int first = marked.IndexOf(card) / 2 * 2;
  return {marked[first], marked[first + 1]};
}

// --- the layout ---

std::vector<Card> Manager::Get手牌大列表(const Cards& cards) {
  constexpr int kPerSkill = kParts * kCopies;
  std::vector<Card> places(kDeck);
  for (const Card& card : cards) {
    // A skill has kCopies rows of three places. Number 7 is part 1 of skill 2, counted from 0, so
    // its first place is 2 * kPerSkill + 1 and a second copy lies three further on. Copies beyond
    // kCopies find no place and are left out.
    int number = card->GetScript(), first = number / kParts * kPerSkill + number % kParts;
    for (int copy = 0; copy < kCopies; ++copy) {
      Card& place = places.at(size_t(first + copy * kParts));
      if (place) continue;
      place = card;
      break;
    }
  }
  return places;
}

bool Manager::Do找出并标记二缺一(const Cards& cards) {
  bool found = false;
  std::vector<Card> places = Get手牌大列表(cards);
  for (auto group = places.begin(); group != places.end(); group += kSet) {
    // One empty place of three means a pair. Parts 1, 1 and 2 of a skill fill two rows, and just
    // the first row is marked.
    if (std::count(group, group + kSet, nullptr) != 1) continue;
    for (auto card = group; card != group + kSet; ++card) {
      if (*card) (*card)->state = BeastlordSkill_碎片状态_二缺一;
    }
    found = true;
  }
  return found;
}

// --- arrangements ---

static Cards ShowWithSets(Cards cards) {
  // Clears the marks of earlier moves; done after the loop below, it would put out the sets again.
  for (const Card& card : cards) card->state = Manager::BeastlordSkill_碎片状态_翻牌;
  for (int start : Manager::Check麻将123(cards)) {
    for (int i = start; i < start + kSet; ++i) cards[i]->state = Manager::BeastlordSkill_碎片状态_亮了;
  }
  return cards;
}

Cards Manager::Do我的碎片排序456(const Cards& cards) {
  Cards arranged = Cards::NewEmpty();
  for (const Card& card : Get手牌大列表(cards)) {
    if (card) arranged.Add(card);
  }
  return ShowWithSets(arranged);
}

Cards Manager::Do我的碎片排序456EX(const Cards& cards, const Card& newData) {
  Cards all = cards.Copy();
  all.Add(newData);
  return Do我的碎片排序456(all);
}

static bool IsLower(const Card& a, const Card& b) {
  return a->seed && b->seed && a->GetScript() < b->GetScript();
}

// The last of the cards that is this part of the skill; taken out.
static Card TakePart(const Cards& cards, const SD_RoleSkill& skill, int part) {
  for (int i = cards.Count() - 1; i >= 0; --i) {
    Card card = cards[i];
    if (card->seed->Id != skill.Id || card->starLevel != part) continue;
    cards.RemoveAt(i);
    return card;
  }
  return nullptr;
}

Cards Manager::Do我的碎片排序123(const Cards& cards) {
  Cards left = cards.Copy(), sets = Cards::NewEmpty(), others = Cards::NewEmpty();
  if (left.Count() == 0 || !left[0]->seed) return left;
  left.Sort([](const Card& a, const Card& b) { return a->starLevel < b->starLevel; });
  // Sorting has put the first parts in front, so another part there ends the search. Parts 1, 1,
  // 2, 3 of one skill give the set 1, 2, 3 in one round, and the other 1 follows it.
  while (left.Count() >= kSet && left[0]->starLevel == 0) {
    Card first = left[0];
    left.RemoveAt(0);
    Card second = TakePart(left, *first->seed, 1);
    Card third = second ? TakePart(left, *first->seed, 2) : nullptr;
    if (third) {
      for (const Card& card : {first, second, third}) sets.Add(card);
    } else {
      others.Add(first);
      if (second) others.Add(second);
    }
  }
  for (const Card& card : left) others.Add(card);
  others.Sort(IsLower);
  for (const Card& card : others) sets.Add(card);
  return ShowWithSets(sets);
}

Cards Manager::Do我的碎片排序111(const Cards& cards) {
  Cards sorted = cards.Copy();
  if (sorted.Count() == 0 || !sorted[0]->seed) return sorted;
  sorted.Sort(IsLower);
  return ShowWithSets(sorted);
}

}  // namespace game
