/*
 * Turns the server's document into typed roles, the list of entries and the result. The
 * constructor first exchanges the sides if asked, then has the outcome checked by FaultOf, and
 * reads it only if that finds nothing. With a fault, `a` and `b` stay empty, so `fault` must be
 * looked at before anything else.
 */
#include "battle/report/fight_report.h"

#include "battle/report/fault.h"
#include "core/reflect/bon_util.h"

namespace game {

REGISTER(FightReportPet, "FightReportPet")
REGISTER(FightReportRSkill, "FightReportRSkill")
REGISTER(FightReportRole, "FightReportRole")

namespace {

void ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
  // Goes on behind the inserted text, so that it isn't replaced again. `what` must not be empty,
  // or the loop would never end.
  for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size())
    text.replace(at, what.size(), with);
}

BonDocument WithSidesExchanged(const BonDocument& document) {
  std::string text = document.ToJsonString();
  // C holds the place of A meanwhile; turning A into B at once would make the two sides one. The
  // quotes keep letters inside longer words untouched.
  ReplaceAll(text, "\"A\"", "\"C\"");
  ReplaceAll(text, "\"B\"", "\"A\"");
  ReplaceAll(text, "\"C\"", "\"B\"");
  return BonDocument::FromJsonString(text);
}

void ReadRemains(const BonArray& remains, FightReportRole& side) {
  // The two lists are matched by slot, as far as the shorter one goes.
  for (int i = 0; i < std::min(remains.Count(), side.Monsters.Count()); ++i) {
    if (side.Monsters[i]) side.Monsters[i]->HpRemain = remains.At(i)["HP"].AsInt();
  }
}

}  // namespace

FightReport::FightReport(BonDocument document, bool changePos)
    : report(changePos && document ? WithSidesExchanged(document) : document) {
  fault = FaultOf(report);
  if (fault.IsNone()) Read(changePos);
}

void FightReport::Read(bool changePos) {
  a = BonUtil::ToObj<Ref<FightReportRole>>(report["Init"]["A"]);
  b = BonUtil::ToObj<Ref<FightReportRole>>(report["Init"]["B"]);
  process = report["Process"].AsBonArray();
  const BonValue result = report["Result"];
  // Win is a number, which the exchange of letters doesn't reach, so it is turned here: a 1 means
  // true as it stands and false after an exchange.
  win = (result["Win"].AsInt() == 1) != changePos;
  score = result["Score"].AsInt();
  crown = result["crown"].AsInt();
  const BonValue remains = report["HpRemain"];
  ReadRemains(remains["A"].AsBonArray(), *a);
  ReadRemains(remains["B"].AsBonArray(), *b);
}

}  // namespace game
