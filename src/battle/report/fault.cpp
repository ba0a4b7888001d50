/*
 * Walks through a battle report in the order Init, Process, Result and stops at the first thing
 * that playback couldn't cope with. The helpers return the rest of a path, which FaultOf puts
 * behind the place it has reached, as in Process.4.To.FanJi.HP. An empty path means that the
 * element itself is wrong, and only a null means that there is no fault. The defaults used here
 * for absent keys have to agree with those of round_item.h.
 */
#include "battle/report/fault.h"

namespace game {
namespace {

// Slots run from 0 to 8. The phantom's number must equal the one in RoundItem::Parse, which reads
// start data for the same entries.
constexpr int kSlots = 9, kPhantomSkill = 9502, kReviveSkill = 9505;

bool IsSlot(const BonValue& slot) {
  return slot.AsInt() >= 0 && slot.AsInt() < kSlots;
}
// A slot that may be left out.
bool IsSlotOrNone(const BonValue& slot) {
  return !slot || IsSlot(slot);
}
// The default differs by role, as in the parser: an actor without a side is A, a target without
// one plays as B.
bool IsSideA(const BonValue& who, bool byDefault) {
  const BonValue side = who["Side"];
  return side ? side.AsString().view().ends_with('A') : byDefault;
}

const char* FaultOfSide(const BonValue& side) {
  if (!side.IsBonDocument()) return "";
  return side["Monsters"].AsBonArray().Count() > kSlots ? ".Monsters" : nullptr;
}

const char* FaultOfCounters(const BonValue& counters) {
  if (!counters.IsBonArray()) return ".FanJi";
  for (const BonValue& hit : counters.AsBonArray()) {
    if (!hit["Index"] || !IsSlot(hit["Index"])) return ".FanJi.Index";
    if (!hit["HP"]) return ".FanJi.HP";
  }
  return nullptr;
}

const char* FaultOfTarget(const BonValue& to, const BonValue& actor, bool isPetAction) {
  if (!to.IsBonDocument()) return "";
  if (!IsSlotOrNone(to["Index"])) return ".Index";
  int skill = actor["RSId"].AsInt();
  // The presence of FenShen counts, not its value, because the parser reads start data as soon as
  // the key is there.
  bool makesPet = to["FenShen"] || skill == kPhantomSkill;
  if ((makesPet || skill == kReviveSkill) && !IsSlotOrNone(to["IndexTo"])) return ".IndexTo";
  if (makesPet) {
    for (const char* key : {"Name", "Level", "ResId", "QiShi"}) {
      if (!to[key]) return ".start data";
    }
  }
  if (!to["FanJi"]) return nullptr;
  // Only another pet can be struck back.
  bool isActor = IsSideA(to, false) == IsSideA(actor, true) && to["Index"].AsInt() == actor["Index"].AsInt();
  return isPetAction && !isActor ? FaultOfCounters(to["FanJi"]) : ".FanJi";
}

String FaultOfEntry(const BonValue& entry) {
  if (!entry.IsBonDocument()) return "";
  const BonValue actor = entry["From"];
  if (actor && !actor.IsBonDocument()) return ".From";
  // A trainer has no slot, so Index is checked for pets only. Without From it is nobody's action,
  // and then no target may have FanJi.
  bool isPetAction = actor && entry["RSkill"].AsInt() != 1;
  if (isPetAction && !IsSlotOrNone(actor["Index"])) return ".From.Index";
  for (const BonValue& to : entry["To"].AsBonArray()) {
    if (const char* fault = FaultOfTarget(to, actor, isPetAction)) return Concat(".To", fault);
  }
  return nullptr;
}

}  // namespace

String FaultOf(const BonDocument& report) {
  const BonValue init = report["Init"], result = report["Result"];
  for (const char* side : {"A", "B"}) {
    if (const char* fault = FaultOfSide(init[side])) return Concat("Init.", side, fault);
  }
  if (!report["Process"].IsBonArray()) return "Process";
  int number = 0;
  for (const BonValue& entry : report["Process"].AsBonArray()) {
    // Tests for none and not for emptiness: an entry that isn't a document gives an empty path,
    // which must still be reported, as Process.3 for the fourth.
    if (String fault = FaultOfEntry(entry); !fault.IsNone()) return Concat("Process.", number, fault);
    ++number;
  }
  if (!result["Win"]) return "Result.Win";
  if (!result["Score"]) return "Result.Score";
  return nullptr;
}

}  // namespace game
