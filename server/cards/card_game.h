// A player's game of cards at the academy. The day's deck has four of each of the three parts of every skill,
// "9503_2"; the hand, what was played and what was shown are kept in the player's record, the rest of the
// deck beside it.
#pragma once

#include "data/rules/cards.h"
#include "server/call.h"

namespace server {

struct CardGame {
  using Cards = std::vector<std::string>;
  enum Status { kNew, kExchanged, kDrawn, kPlayed, kPreview, kClosing };
  static constexpr int kParts = game::CardRules::kParts, kCopies = game::CardRules::kCopies;

  explicit CardGame(Call& call);

  int Status() const { return record.GetInt("status"); }
  bool HasDrawn() const { return int(hold.size()) > rules.GetInt("HoldNum"); }
  static void Need(bool isAllowed);  // else refuses
  void NeedTurn() const;             // between two draws
  std::vector<int> Skills() const;

  Cards Take(const String& chosen);  // out of the hand
  void Deal(size_t count);
  void Learn(int skill);
  void Save();  // writes all cards back

  static int SkillOf(const std::string& card);
  static Cards Missing(const Cards& cards, int skill);  // parts of the skill
  static void Shuffle(Cards& cards);

  Call& call;
  BonDocument rules, record;
  Cards deck, hold, pool, discard;
};

}  // namespace server
