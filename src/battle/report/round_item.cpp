/*
 * Turns one entry of the process into a RoundItem with its actor and its targets. Reading rests on
 * one rule: a key that is absent leaves the field alone, so the defaults in the header tell "not
 * mentioned" from 0. States and armour are read from tables, whose order decides when several keys
 * write to the same field. Nothing is checked here; FaultOf has to pass the report first.
 */
#include "battle/report/round_item.h"

#include <cmath>

#include "battle/report/fight_report.h"
#include "core/main_data.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"

namespace game {
namespace {

// Whatever doesn't end in A is side B, an empty text too.
int SideOf(const BonValue& side) {
  return side.AsString().view().ends_with('A') ? 0 : 1;
}
// A fraction of a point still counts as one: 0.2 gives 1, and only 0 or less gives 0 or less.
int RoundedUp(const BonValue& number) {
  return int(std::ceil(number.AsDouble()));
}
// True when the key is there.
bool Read(const BonValue& document, const char* key, int& into) {
  // The result tells whether the key was there, which the value can't: a report may well write 0.
  const BonValue value = document[key];
  if (value) into = value.AsInt();
  return bool(value);
}
bool ReadSide(const BonValue& document, int& into) {
  const BonValue value = document["Side"];
  if (value) into = SideOf(value);
  return bool(value);
}
bool ReadHp(const BonValue& document, int& into) {
  const BonValue value = document["HP"];
  if (value) into = RoundedUp(value);
  return bool(value);
}

// The last one present wins.
struct Armour {
  const char* key;
  int kind;
  // For keys that count in the State of an actor but are skipped for a target.
  bool actorOnly = false;
};
// The order is a ranking, lowest first. With WuZhiBaTi 1 and TianLei 0 in one State, `bati` ends
// as 0 and `batiType` as 5.
constexpr Armour kArmours[] = {{"WuZhiBaTi", 1},   {"YingZhiBaTi", 2},     {"LiZhiBaTi", 3},
                               {"TianZhiBaTi", 4}, {"RenXing", 100, true}, {"GeDang", 101, true},
                               {"TianLei", 5},     {"JiFeng", 6},          {"BaTi", 6}};

// A template because FightFrom and FightTo both have `bati` and `batiType` but no common base that
// holds them.
template <class Part>
void ReadArmour(const BonValue& state, bool isActor, Part& into) {
  for (const Armour& armour : kArmours) {
    // The role is tested before Read is called, so a skipped key doesn't overwrite `bati` either.
    if ((isActor || !armour.actorOnly) && Read(state, armour.key, into.bati)) into.batiType = armour.kind;
  }
}

struct StateKey {
  const char* key;
  int FightTo::* field;
};
// A new state needs a field in FightTo and a row here. HuDun and PTHuDun share a field; if both
// are present, the later row wins.
constexpr StateKey kStates[] = {{"Shui", &FightTo::shui},
                                {"MaBi", &FightTo::mabi},
                                {"Yun", &FightTo::yun},
                                {"ZhongDu", &FightTo::zhongdu},
                                {"YueShi", &FightTo::yueshi},
                                {"FangYu", &FightTo::fangyu},
                                {"JiangFangYu", &FightTo::JiangFangYu},
                                {"GongJi", &FightTo::GongJi},
                                {"FengYin", &FightTo::FengYin},
                                {"ShiFuHuDun", &FightTo::ShiFuHuDun},
                                {"HuiFu", &FightTo::huifu},
                                {"PGFG", &FightTo::pgpf},
                                {"KongZhi", &FightTo::kongzhi},
                                {"HuDun", &FightTo::huDun},
                                {"PTHuDun", &FightTo::huDun},
                                {"Link", &FightTo::Link},
                                {"JF", &FightTo::JF},
                                {"JueDuiFangYu", &FightTo::JueDuiFangYu},
                                {"YinShen", &FightTo::YinShen},
                                {"Dong", &FightTo::Dong},
                                {"ShiMing", &FightTo::shiMing},
                                {"ShiHua", &FightTo::shiHua},
                                {"ZhuoShang", &FightTo::zhuoshang},
                                {"LiuXue", &FightTo::liuxue}};

}  // namespace

// --- the start ---

void FightMonsterStartData::InitWithJson(const BonDocument& element) {
  name = element["Name"].AsString();
  level = element["Level"].AsInt();
  resId = element["ResId"].AsInt();
  qiShi = element["QiShi"].AsInt();
  ReadHp(element, hp);
  // A pet that appears during the battle has no other figure for its end, so it starts with its
  // present HP.
  hpRemain = hp;
  Read(element, "HPMax", hpMax);
  Read(element, "JueZhaoId", jueZhaoId);
  // Needs `resId`, so it must come after the lines above.
  Ref<SD_Pet> species = GetPetSeed();
  // Here only an absent key falls back to the species; a written 0 stays 0. For a FightReportPet
  // below, 0 itself is the sign to fall back.
  if (!Read(element, "ZhiYeId", ZhiYeId) && species) ZhiYeId = species->ZhiYeId;
}

void FightMonsterStartData::InitWithJson(const FightReportPet& pet) {
  name = pet.Name;
  level = pet.Level;
  resId = pet.ResId;
  qiShi = pet.QiShi;
  hpMax = pet.HPMax;
  jueZhaoId = pet.JueZhaoId;
  hp = hpRemain = pet.HP;
  Ref<SD_Pet> species = GetPetSeed();
  ZhiYeId = pet.ZhiYeId != 0 || !species ? pet.ZhiYeId : species->ZhiYeId;
}

Ref<SD_Pet> FightMonsterStartData::GetPetSeed() const {
  return MainData::sd_allseeds()->pet_map().Get(resId);
}

// --- an entry ---

void FightFrom::Parse(const BonDocument& from) {
  if (!from) return;
  ReadSide(from, side);
  Read(from, "QiShi", qishi);
  Read(from, "Index", index);
  Read(from, "JueZhaoId", JueZhaoId);
  isHpChanged = ReadHp(from, hp);
  if (const BonValue state = from["State"]) {
    // Any State at all sets kind 1, even one without armour; `bati` then stays -1. ReadArmour may
    // replace the kind, so it has to come later.
    batiType = 1;
    Read(state, "JueDuiFangYu", jueduifangyu);
    Read(state, "YinShen", yinshen);
    ReadArmour(state, true, *this);
  }
  Read(from, "RSId", rsID);
  Read(from, "CD", cd);
  Read(from, "Silence", Silence);
}

void FanJiItem::Parse(const BonDocument& element) {
  ReadSide(element, Side);
  Read(element, "Index", Index);
  ReadHp(element, HP);
  Read(element, "Yun", Yun);
}

void FightTo::BaseParse(FightTo& to, const BonDocument& element) {
  ReadSide(element, to.side);
  if (Read(element, "QiShi", to.qishi)) to.qishiChanged = true;
  Read(element, "Index", to.index);
  to.hpChanged = ReadHp(element, to.hp);
  Read(element, "BaoJi", to.baoji);
  Read(element, "ShanBi", to.shanbi);
  Read(element, "GeDang", to.gedang);
  if (element.Contains("FanJi")) {
    // The key alone counts: with an empty list FanJi() is true although there is nobody to hit
    // back.
    to.fanji = 1;
    for (const BonValue& hit : element.GetBonArray("FanJi")) {
      to.fanjiItems.push_back(New<FanJiItem>());
      to.fanjiItems.back()->Parse(hit.AsBonDocument());
    }
  }
  if (const BonValue state = element["State"]) {
    for (const StateKey& each : kStates) Read(state, each.key, to.*each.field);
    ReadArmour(state, false, to);
  }
  // RoundItem::Parse may have put the entry's own Id here already; the target's Id goes before it.
  Read(element, "Id", to.buffId);
  Read(element, "Silence", to.Silence);
  Read(element, "IndexTo", to.indexTo);
  if (Read(element, "FenShen", to.FenShen)) {
    to.startData = New<FightMonsterStartData>();
    to.startData->InitWithJson(element);
  }
}

void FightToCreate9502::Parse(const BonDocument& element) {
  BaseParse(*this, element);
  // This skill makes a pet even when the target has no FenShen. If it has one, the start data that
  // BaseParse made is replaced by equal data.
  startData = New<FightMonsterStartData>();
  startData->InitWithJson(element);
}

void RoundItem::Parse(const BonDocument& entry) {
  constexpr int kPhantom = 9502;
  Read(entry, "Round", round);
  Read(entry, "RSkill", rsSkill);
  Read(entry, "Buff", buffer);
  Read(entry, "RSkillBuff", rSkillBuff);
  int effect = -1;
  Read(entry, "Id", effect);
  // The actor is read before the targets, because his skill decides of which class they are.
  if (entry.Contains("From")) {
    from = New<FightFrom>();
    from->Parse(entry.GetBonDocument("From"));
  }
  bool isPhantom = from && from->rsID == kPhantom;
  for (const BonValue& element : entry.GetBonArray("To")) {
    Ref<FightTo> to = isPhantom ? Ref<FightTo>(New<FightToCreate9502>()) : New<FightTo>();
    // Must precede Parse, so that it is only a default: with Id 4 in the entry and 27 in one
    // target, that target gets 27 and the others 4.
    if (effect != -1) to->buffId = effect;
    to->Parse(element.AsBonDocument());
    tos.push_back(to);
  }
}

}  // namespace game
