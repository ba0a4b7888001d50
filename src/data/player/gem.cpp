/*
 * Works out the level, experience, attributes and texts of gems, and runs the gem machine's
 * offers. A gem keeps only its own state and takes the rest from its seed row, with Levels as the
 * base of the experience methods. The machine's methods first pick a tier with CurGemMachine, from
 * the player's level and from when and at which level the machine was made. IsShow and IsShow2
 * also change that state, so asking them is not a pure query.
 */
#include "data/player/gem.h"

#include "core/lng.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/gems.h"

namespace game {

REGISTER(GemFunctionItem, "kestrin.palu.GemFunctionItem")
REGISTER(TD_Gem, "kestrin.palu.data.gs.TD_Gem")
REGISTER(TD_GemFind, "kestrin.palu.data.gs.TD_GemFind")
REGISTER(TD_GemMachine, "kestrin.palu.data.gs.TD_GemMachine")

Ref<SD_GemItem> TD_Gem::GetSeed() const {
  return RowOf(MainData::sd_allseeds()->gem_map(), GemId, "TD_Gem.GemId");
}
String TD_Gem::Name() const {
  return MainData::GetIdentifyName(GemId);
}

String TD_Gem::GetColor() const {
  static constexpr const char* kColours[] = {"ffffff", "30e304", "00aeef", "ff00ff",
                                             "fff100", "fff100", "fff100"};
  int quality = GetSeed()->Quality;
  // A quality outside 0 to 6 gets the first colour, white.
  return kColours[quality >= 0 && quality < 7 ? quality : 0];
}

String TD_Gem::NameWithColor() const {
  return GameUtil::GetColorName(GemId, GetColor());
}

// The experience steps for the gem's quality. A missing table or entry is reported and gives an
// empty list, which the callers must be ready for.
List<int> TD_Gem::Levels() const {
  const Ref<SD_Gem>& table = MainData::sd_allseeds()->Gem();
  List<int> levels = table ? table->expUpLv.Get(GetSeed()->Quality) : List<int>();
  if (levels.Count() == 0) ReportMissingRow("SD_Gem.expUpLv, quality", GetSeed()->Quality);
  return levels;
}

bool TD_Gem::已满级() const {
  // With an empty list of steps, a gem of level 0 or more counts as full.
  return gLevel >= Levels().Count();
}
int TD_Gem::升级经验值() const {
  List<int> levels = Levels();
  // What is still missing for the next level: at level 1 with levels[1] = 100 and exp 30, it is
  // 70. Outside the list it is 0.
  return gLevel >= 0 && gLevel < levels.Count() ? levels[gLevel] - exp : 0;
}
int TD_Gem::溶解经验值() const {
  List<int> levels = Levels();
  return exp + (levels.Count() > 0 ? levels[0] : 0);
}

// Level 1 has the base value and each further level adds gemAdd. With base 10, gemAdd 3 and level
// 4 it is 10 + 3 * 3 = 19.
int TD_Gem::ValueAt(Attribute attribute, int level) const {
  const AttributeSource& source = SourceOf(attribute);
  Ref<SD_GemItem> row = GetSeed();
  return (*row).*source.gem + (*row).*source.gemAdd * (level - 1);
}

List<Ref<GemFunctionItem>> TD_Gem::效果() const {
  auto effects = List<Ref<GemFunctionItem>>::NewEmpty();
  Ref<SD_GemItem> row = GetSeed();
  bool highest = 已满级();
  for (int i = 0; i < kAttributeCount; ++i) {
    Attribute attribute = Attribute(i);
    const AttributeSource& source = SourceOf(attribute);
    // An attribute without a positive base value is not an effect of this gem.
    if ((*row).*source.gem <= 0) continue;
    effects.Add(New<GemFunctionItem>(Lng::GetText(Concat("UI.", source.name)), Concat("+", Value(attribute)),
                                     highest ? "---" : Concat("+", ValueAt(attribute, gLevel + 1))));
  }
  return effects;
}

String TD_Gem::TotalDes() const {
  // Adding the missing experience to exp gives the full step as the target; at the highest level
  // both numbers are the same.
  int next = 已满级() ? exp : exp + 升级经验值();
  std::string text =
      Concat("`c", GetColor(), Name(), " ", GameUtil::多语言替换级别X(Concat(gLevel)), "`C\n",  //
             "`cffffff", Lng::GetText("Main.经验"), ":", exp, "/", next, "\n`cff0000");
  const char* lineBreak = "";
  for (const Ref<GemFunctionItem>& effect : 效果()) {
    text += Concat(lineBreak, effect->name, effect->curValue);
    lineBreak = "\n";
  }
  return GameUtil::AdjustOldTextWithColor(text);
}

// One common tag in the comma-separated MingGeType lists is enough; empty tags are skipped, so two
// gems without tags do not match.
bool TD_Gem::HaveSameType(const Ref<TD_Gem>& other) const {
  String others = other->GetSeed()->MingGeType;
  for (std::string_view tag : SplitFilled(GetSeed()->MingGeType, ',')) {
    if (HasPiece(others, ',', tag)) return true;
  }
  return false;
}

List<int> TD_GemFind::GetFindGemTypes() const {
  auto types = List<int>::NewEmpty();
  if (const Ref<TD_GemFind>& found = MainData::role->myGemFind) types.Data() = SplitInts(found->GemIds, ',');
  return types;
}

namespace {
int Day(int time) {
  return MainData::role->GetLocalDay(time);
}
}  // namespace

Ref<SD_GemMachine> TD_GemMachine::CurGemMachine() const {
  // Sorting needs a copy, or the shared seed table would be reordered.
  List<Ref<SD_GemMachine>> tiers = MainData::sd_allseeds()->GemMachineSeed().Copy();
  tiers.Sort([](const Ref<SD_GemMachine>& a, const Ref<SD_GemMachine>& b) { return a->Level < b->Level; });
  int level = MainData::role->level;
  for (int i = 0; i < tiers.Count(); ++i) {
    const Ref<SD_GemMachine>& tier = tiers[i];
    // The last tier has no next one to compare with, so it is returned as it is. Null therefore
    // comes only from an empty table.
    if (i + 1 == tiers.Count()) return tier;
    int next = tiers[i + 1]->Level;
    if (level < tier->Level) continue;
    if (createLevel > tier->Level && createLevel >= next) continue;  // it was made in a later tier
    // A player who has outgrown a tier keeps it until its days are over. With tiers at 10 and 20,
    // a machine made at level 12 stays in the first tier at level 21 while no more than Day days
    // have passed.
    if (level < next || Day(MainData::ServerTimeInt()) - Day(createDateline) <= tier->Day) return tier;
  }
  return nullptr;
}

int TD_GemMachine::GetRemainDay() const {
  Ref<SD_GemMachine> tier = CurGemMachine();
  return tier ? Day(createDateline) + tier->Day - Day(MainData::ServerTimeInt()) : 0;
}
int TD_GemMachine::GetRemainCount() const {
  Ref<SD_GemMachine> tier = CurGemMachine();
  return tier ? tier->Times - drawTimes : 0;
}
int TD_GemMachine::GetPrice() const {
  Ref<SD_GemMachine> tier = CurGemMachine();
  return tier ? tier->FBPrice : 0;
}

List<Ref<TD_Gem>> TD_GemMachine::GetGems() const {
  Ref<SD_GemMachine> tier = CurGemMachine();
  if (!tier) return {};
  auto offered = List<Ref<TD_Gem>>::NewEmpty();
  for (std::string_view item : Split(tier->Gems, '|')) {
    auto parts = Split(item, ':');
    auto id = ParseInt(parts[0]);
    // An item needs a readable id and a second part after the colon, though only the id is used.
    if (parts.size() < 2 || !id) continue;
    Ref<TD_Gem> gem = New<TD_Gem>();
    gem->GemId = *id;
    gem->gLevel = 1;
    offered.Add(gem);
  }
  return offered;
}

bool TD_GemMachine::IsShow2() {
  if (!MainData::role->Enable()->宝石商人()->Enabled()) return false;
  Ref<SD_GemMachine> tier = CurGemMachine();
  if (!tier) return false;
  int now = MainData::ServerTimeInt();
  // Reaching a higher tier starts its time anew. This comes after CurGemMachine, which reads both
  // fields to choose the tier.
  if (createLevel < tier->Level) {
    createLevel = tier->Level;
    createDateline = now;
    return true;
  }
  // With Day 3 and a machine made on day 100, it shows on days 100 to 102; on day 103 GetRemainDay
  // is 0.
  return Day(now) - Day(createDateline) < tier->Day;
}

bool TD_GemMachine::IsShow() {
  if (!IsShow2()) {
    // Remembers that the machine was hidden, so that its next appearance starts a new round with
    // no draws used.
    needsRenewal_ = true;
    return false;
  }
  if (needsRenewal_) {
    createDateline = resetDateline = MainData::ServerTimeInt();
    createLevel = MainData::role->level;
    drawTimes = 0;
    needsRenewal_ = false;
  }
  return true;
}

}  // namespace game
