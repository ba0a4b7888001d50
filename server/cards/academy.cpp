// The academy's card game, and the skills that it teaches.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_n_to_y.h"
#include "server/cards/card_game.h"
#include "server/draws.h"
#include "server/purse.h"

namespace server {
namespace {

using namespace game;  // its requests
using Cards = CardGame::Cards;
using CardRules::kShown;

// --- a new game ---

// The first game is the same for all: nine cards, three in exchange for the last of them, one that completes
// a set, and three to replace the set.
const Cards kLesson = {"9501_1", "9501_2", "9504_1", "9504_2", "9506_2", "9508_1", "9512_3", "9514_1",
                       "9516_2", "9509_2", "9511_1", "9513_3", "9501_3", "9503_3", "9510_1", "9515_2"};

// Puts in kCopies of every part of each skill: i = 0, 1, 2 give the cards _1, _2, _3, and after
// kParts the count starts again.
Cards NewDeck(const CardGame& game) {
  Cards deck;
  for (int skill : game.Skills()) {
    for (int i = 0; i < CardGame::kParts * CardGame::kCopies; ++i)
      deck.push_back(Concat(skill, "_", i % CardGame::kParts + 1));
  }
  CardGame::Shuffle(deck);
  if (!game.record["isGuide"].AsBoolean()) return deck;
  // The lesson's cards are taken out before they are put on top, so the deck keeps its number of
  // copies. Each of them must be in the deck, since erase needs a position that was found; keep
  // kLesson within the skills of the game.
  for (const std::string& card : kLesson) deck.erase(std::ranges::find(deck, card));
  deck.insert(deck.begin(), kLesson.begin(), kLesson.end());
  return deck;
}

// The hand must still be empty, so a game that has been dealt cannot be started again for better
// cards.
ROUTE([](Call& call, const UL_villagecp_roleskill_start&) {
  CardGame game(call);
  game.Need(game.Status() == CardGame::kNew && game.hold.empty());
  game.deck = NewDeck(game);
  game.Deal(size_t(game.rules.GetInt("HoldNum")));
  game.Save();
})

ROUTE([](Call& call, const UL_villagecp_roleskill_change& asked) {
  CardGame game(call);
  // The exchange is open once, between the deal and the first draw; the status set below closes
  // it.
  game.Need(game.Status() == CardGame::kNew && !game.hold.empty());
  Cards returned = game.Take(asked.changes);
  // Dealt before the returned cards go back into the deck, so none of them can come straight back.
  game.Deal(returned.size());
  for (const std::string& card : returned) {  // they do not come again soon
    int size = int(game.deck.size());
    // Between half and the end, so the cards on top stay in place, which the lesson relies on. The
    // size is read anew for each card because the deck grows.
    game.deck.insert(game.deck.begin() + Between(size / 2, size), card);
  }
  game.record.Set("status", CardGame::kExchanged);
  game.Save();
})

// --- draw and play ---

// Luck brings a card that completes a set to the top, unless the player has seen what comes.
void TryLuck(CardGame& game) {
  constexpr int kLuck = 25;  // percent
  // No luck while a preview is in the pool, since the player would see another card than the one
  // shown, nor in the guided game, whose order is fixed.
  if (!game.pool.empty() || game.record["isGuide"].AsBoolean() || !Chance(kLuck)) return;
  for (auto card = game.deck.begin(); card != game.deck.end(); ++card) {
    // True if the skill lacks a single part and this card is it: with 9501_1 and 9501_2 in hand,
    // 9501_3 qualifies.
    if (CardGame::Missing(game.hold, CardGame::SkillOf(*card)) != Cards{*card}) continue;
    // Moves the card to the front and those before it one place back; the rest of the order stays.
    std::rotate(game.deck.begin(), card, card + 1);
    return;
  }
}

ROUTE([](Call& call, const UL_villagecp_roleskill_draw&) {
  CardGame game(call);
  game.NeedTurn();
  int times = game.record.GetInt("times");
  Need(times > 0, "今天的抽牌机会用完了");
  game.Need(!game.deck.empty());
  // Must come before the deal, which hands out the top card.
  TryLuck(game);
  game.Deal(1);
  game.record.Set("times", times - 1);
  // A preview keeps its status through draws and plays, so the steps kDrawn and kPlayed are not
  // recorded during it.
  if (game.Status() != CardGame::kPreview) game.record.Set("status", CardGame::kDrawn);
  game.Save();
})

ROUTE([](Call& call, const UL_villagecp_roleskill_out& asked) {
  constexpr int kEnergy = 5;
  CardGame game(call);
  game.Need(game.HasDrawn());
  Cards played = game.Take(asked.changes);
  // One card drawn, one card played.
  game.Need(played.size() == 1);
  game.discard.push_back(played[0]);
  // Energy stops at the maximum: with a maximum of 50, 48 + 5 becomes 50. Redeem asks for the full
  // amount when a card is missing.
  game.record.Set("energy", std::min(game.rules.GetInt("EnergyMax"), game.record.GetInt("energy") + kEnergy));
  if (game.Status() != CardGame::kPreview) game.record.Set("status", CardGame::kPlayed);
  game.Save();
})

// --- sets ---

void Redeem(Call& call, const String& chosen, size_t count) {
  // Serves both kinds of set: all kParts cards, or one fewer with full energy in place of the
  // missing card.
  CardGame game(call);
  game.NeedTurn();
  Cards set = game.Take(chosen);
  // Also makes sure that there is a first card to read the skill from.
  game.Need(set.size() == count);
  int skill = CardGame::SkillOf(set[0]);
  // Refuses doubles and cards of other skills. With three parts and two cards, 9501_1 and 9501_2
  // lack one part and pass; 9501_1 twice lacks two and does not.
  game.Need(CardGame::Missing(set, skill).size() == CardGame::kParts - count);
  if (count < CardGame::kParts) {
    game.Need(game.record.GetInt("energy") >= game.rules.GetInt("EnergyMax"));
    game.record.Set("energy", 0);
  }
  // The first set ends the guided game; from then on luck works.
  game.record.Set("isGuide", false);
  // As many new cards as were handed in, to fill the hand again.
  game.Deal(count);
  game.Learn(skill);
  game.Save();
}

ROUTE([](Call& call, const UL_villagecp_roleskill_exchange& asked) {
  Redeem(call, asked.changes, CardGame::kParts);
})
ROUTE([](Call& call, const UL_villagecp_roleskill_magic& asked) {
  Redeem(call, asked.changes, CardGame::kParts - 1);
})

// --- what diamonds buy ---

ROUTE([](Call& call, const UL_villagecp_roleskill_preview&) {
  CardGame game(call);
  game.NeedTurn();
  game.Need(game.pool.empty() && !game.deck.empty());
  Pay(call, {.diamonds = game.rules.GetInt("PreviewFBPrice")});
  // A copy: the cards stay in the deck and are drawn in the order shown. Near the end of the deck
  // there may be fewer than kShown.
  game.pool.assign(game.deck.begin(), game.deck.begin() + long(std::min<size_t>(kShown, game.deck.size())));
  game.record.Set("status", CardGame::kPreview);
  game.Save();
})

ROUTE([](Call& call, const UL_villagecp_roleskill_buyTimes&) {
  CardGame game(call);
  game.NeedTurn();
  BonDocument rule = game.rules["BuyTimes"].AsBonDocument();
  int bought = game.record.GetInt("buyTimes");
  // The price rises with each purchase: at FBPrice 10 and FBPriceSpan 5 it is 10, then 15, then
  // 20.
  Pay(call, {.diamonds = rule.GetInt("FBPrice") + rule.GetInt("FBPriceSpan") * bought});
  game.record.Set("buyTimes", bought + 1);
  game.record.Set("times", game.record.GetInt("times") + rule.GetInt("Times"));
  game.Save();
})

// --- the closing pick ---

// Whatever the hand lacks for the skill that is nearest lies among the five.
Cards ClosingCards(const CardGame& game) {
  std::vector<int> skills = game.Skills();
  // The skill with the fewest missing parts; among equals the first in the list.
  int nearest = *std::ranges::min_element(
      skills, {}, [&](int skill) { return CardGame::Missing(game.hold, skill).size(); });
  Cards cards = CardGame::Missing(game.hold, nearest);
  // Fills up with random cards, which may repeat one another or a missing part.
  while (cards.size() < kShown) {
    int part = Between(1, CardGame::kParts);
    cards.push_back(Concat(Random::Pick(skills), "_", part));
  }
  // Otherwise the missing parts would always lie first.
  CardGame::Shuffle(cards);
  return cards;
}

ROUTE([](Call& call, const UL_villagecp_roleskill_HDLInit&) {
  CardGame game(call);
  game.NeedTurn();
  // The closing pick comes when no draws are left, or no cards to draw.
  game.Need(game.record.GetInt("times") < 1 || game.deck.empty());
  game.pool = ClosingCards(game);
  // From here on the discard pile holds the cards picked from the pool, so it has to start empty.
  game.discard.clear();
  game.record.Set("status", CardGame::kClosing);
  game.Save();
})

ROUTE([](Call& call, const UL_villagecp_roleskill_HDL& asked) {
  CardGame game(call);
  int index = asked.index, picks = game.record.GetInt("buyHDLTimes");
  std::vector<int> picked = game::SplitInts(game.record.GetString("HDLindex"), ',');
  // Each place can be turned once. As one pick uses one place, an unturned place also means that a
  // card is left to pick.
  game.Need(game.Status() == CardGame::kClosing && game.pool.size() == kShown && index >= 0 &&
            index < kShown && std::ranges::find(picked, index) == picked.end());
  BonDocument rule = game.rules["BuyHDL"].AsBonDocument();
  // The first pick is free, the second costs FBPrice, and each later one FBPriceSpan more than the
  // one before.
  if (picks > 0) Pay(call, {.diamonds = rule.GetInt("FBPrice") + rule.GetInt("FBPriceSpan") * (picks - 1)});
  Cards left = game.pool;  // the player saw them shuffled
  // Removes one copy for each card picked, so a second copy in the pool can still come. Each
  // discarded card came from this pool, so it is found.
  for (const std::string& card : game.discard) left.erase(std::ranges::find(left, card));
  // The card is chosen at random here; the index says just which place was turned.
  std::string card = Random::Pick(left);
  game.discard.push_back(card);
  game.record.Set("news", card);
  game.record.Set("buyHDLTimes", picks + 1);
  game.record.Set("HDLindex", Concat(game.record.GetString("HDLindex"), picked.empty() ? "" : ",", index));
  // Counts hand and picks together: 9501_1 and 9501_2 in hand and 9501_3 picked complete the
  // skill. It is a copy, so the hand is unchanged.
  Cards all = game.hold;
  all.insert(all.end(), game.discard.begin(), game.discard.end());
  if (CardGame::Missing(all, CardGame::SkillOf(card)).empty()) {
    // With the pool empty, the check on its size above refuses further picks.
    game.pool.clear();  // the day's game is over
    game.Learn(CardGame::SkillOf(card));
  }
  game.Save();
})

// --- skills for battle ---

ROUTE([](Call& call, const UL_villagecp_roleskill_rig& asked) {
  BonDocument skills = call.me["myRoleSkill"].AsBonDocument(),
              skill = skills[Concat(asked.id)].AsBonDocument();
  // A skill without experience has not been learned and cannot be fitted.
  CardGame::Need(skill.GetInt("exp") > 0);
  int slot = asked.index;
  // Slot 0 takes the skill off and is open to all; another slot needs a row with its number and a
  // level that the player has reached.
  bool isOpen = slot == 0;
  for (const BonValue& row : call.world.Rows("roleSkillOther.RigLv"))
    isOpen |= row["num"].AsInt() == slot && row["lv"].AsInt() <= call.me.GetInt("level");
  Need(isOpen, "等级不够，这个格子还没有开启");
  // Whoever holds the slot gets this skill's old one: moving a skill from 1 to 2 sends the holder
  // of 2 to 1, and fitting one from 0 takes the holder off. This must precede the last line, which
  // overwrites the old slot. Slot 0 is left out because many skills may share it.
  for (const BonElement& other : skills) {  // changes places
    if (slot > 0 && other.value["index"].AsInt() == slot)
      other.value.AsBonDocument().Set("index", skill.GetInt("index"));
  }
  skill.Set("index", slot);
})

}  // namespace
}  // namespace server
