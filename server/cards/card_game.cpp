/*
 * Carries a card game from one request to the next. The constructor splits the stored
 * comma-separated texts into vectors, the methods then change those vectors, and Save joins them
 * back into text. A caller checks the turn first, takes or deals cards next and calls Save last,
 * or its changes to the cards are lost. The undealt deck lies in the private record, apart from
 * the hand. A daily hook empties the lists, so that no game outlives its day.
 */
#include "server/cards/card_game.h"

#include <algorithm>

#include "core/random.h"
#include "core/text/split.h"
#include "server/day.h"

namespace server {

using game::Concat;
using Cards = CardGame::Cards;

static Cards Read(const String& text) {
  Cards cards;
  for (std::string_view card : game::SplitFilled(text, ',')) cards.emplace_back(card);
  return cards;
}

// The comma goes before a card unless the text is still empty, so no cards give "" and two give
// "9503_1,9503_2".
static String Join(const Cards& cards) {
  std::string text;
  for (const std::string& card : cards) text += (text.empty() ? "" : ",") + card;
  return text;
}

// --- cards ---

int CardGame::SkillOf(const std::string& card) {
  // "9503_2" gives 9503. Without an underscore, find returns npos and substr keeps the whole text.
  return game::ParseInt(std::string_view(card).substr(0, card.find('_'))).value_or(0);
}

// A hand with 9503_1 and 9503_3 gives 9503_2. An empty result means the set is complete; further
// copies make no difference.
Cards CardGame::Missing(const Cards& cards, int skill) {
  Cards missing;
  for (int part = 1; part <= kParts; ++part) {
    std::string card = Concat(skill, "_", part);
    if (std::ranges::find(cards, card) == cards.end()) missing.push_back(card);
  }
  return missing;
}

void CardGame::Shuffle(Cards& cards) {
  game::Random::Shuffle(cards);
}

// --- the game ---

EVERY_DAY([](Call& call) {
  constexpr int kFreeDraws = 10;
  call.me.EnsureBonDocument("myRoleSkill");
  BonDocument record = call.me.EnsureBonDocument("myRoleSkillGM");
  // A missing uId marks a new record, so these values are set once and survive the daily reset
  // below.
  if (!record.Contains("uId")) {
    record.Set("uId", call.uId());
    record.Set("isGuide", true);
    record.Set("energy", 0);
  }
  for (const char* text : {"pool", "hold", "discard", "news", "HDLindex"}) record.Set(text, "");
  for (const char* number : {"status", "buyTimes", "buyHDLTimes", "poolNum"}) record.Set(number, 0);
  record.Set("times", kFreeDraws);
  record.Set("resetDateline", call.world.StartOfToday() + kDay);
  Private(call.me).Set("roleSkillDeck", "");
})

CardGame::CardGame(Call& call) : call(call), rules(call.world.Tables()["roleSkillOther"].AsBonDocument()) {
  record = call.me.EnsureBonDocument("myRoleSkillGM");
  deck = Read(Private(call.me).GetString("roleSkillDeck", ""));
  hold = Read(record.GetString("hold"));
  pool = Read(record.GetString("pool"));
  discard = Read(record.GetString("discard"));
}

void CardGame::Need(bool isAllowed) {
  // The qualifier is needed: inside the class, plain Need would find this method again.
  server::Need(isAllowed, "现在不能这样做");
}

void CardGame::NeedTurn() const {
  Need((Status() == kExchanged || Status() == kPlayed || Status() == kPreview) && !HasDrawn());
}

std::vector<int> CardGame::Skills() const {
  std::vector<int> skills;
  for (const BonValue& row : call.world.Tables()["roleSkill"].AsBonArray())
    skills.push_back(row["Id"].AsInt());
  return skills;
}

Cards CardGame::Take(const String& chosen) {
  Cards taken = Read(chosen);
  // One copy leaves the hand per name, so a card named twice must be held twice.
  for (const std::string& card : taken) {
    auto found = std::ranges::find(hold, card);
    Need(found != hold.end());
    hold.erase(found);
  }
  return taken;
}

void CardGame::Deal(size_t count) {
  count = std::min(count, deck.size());
  Cards news(deck.begin(), deck.begin() + long(count));
  deck.erase(deck.begin(), deck.begin() + long(count));
  // The pool loses as many cards from its front as were dealt, or all it has if it is shorter.
  pool.erase(pool.begin(), pool.begin() + long(std::min(count, pool.size())));
  hold.insert(hold.end(), news.begin(), news.end());
  record.Set("news", Join(news));
}

void CardGame::Learn(int id) {
  constexpr int kExperience = 20;
  BonDocument skill = call.me.EnsureBonDocument("myRoleSkill").EnsureBonDocument(Concat(id));
  if (!skill.Contains("rkId")) {
    for (const char* field : {"lv", "exp", "index"}) skill.Set(field, 0);
    skill.Set("uId", call.uId());
    skill.Set("rkId", id);
  }
  skill.Set("exp", skill.GetInt("exp") + kExperience);
  // Names are levels and values the experience they need. Taking the maximum makes the order of
  // the rows irrelevant and keeps a level from falling.
  for (const BonElement& level : rules["LvExp"].AsBonDocument()) {
    if (level.value.AsInt() <= skill.GetInt("exp"))
      skill.Set("lv", std::max(skill.GetInt("lv"), game::ParseInt(level.name).value_or(0)));
  }
}

void CardGame::Save() {
  // A preview ends when its last card is dealt; the size of the hand then decides the next state.
  if (Status() == kPreview && pool.empty()) record.Set("status", HasDrawn() ? kDrawn : kPlayed);
  record.Set("hold", Join(hold));
  record.Set("pool", Join(pool));
  record.Set("discard", Join(discard));
  // Despite its name, this counts the deck and not the pool.
  record.Set("poolNum", int(deck.size()));
  Private(call.me).Set("roleSkillDeck", Join(deck));
}

}  // namespace server
