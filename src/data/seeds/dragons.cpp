/*
 * Tells what a vein node gives to a dragon, what the node or the next evolution stage costs, and
 * whether the player can pay. A node holds one text per class; Get职业对应的增值对像 picks the text and
 * parses it into a DragonVenationSeedAdd, which Is技能, GetText and GetTextEx then read. The checks
 * compare a row's costs with the stock and money of MainData::role, so the role must exist before
 * they are called. They only read: paying is up to the caller.
 */
#include "data/seeds/dragons.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/pets.h"
#include "data/seeds/register.h"
#include "data/seeds/stuff_type.h"

namespace game {

REGISTER_SEED(SD_DragonVenation)
REGISTER_SEED(SD_DragonEvolution)
REGISTER_SEED(SD_DragonClone)
REGISTER_SEED(SD_DragonOther)

namespace {

// Compared with the age of a species: ages 1 and 2 can still evolve, age 3 cannot.
constexpr int kLastStage = 3;
// Both colours are opening tags. GetText adds the closing tag itself, while GetTextEx relies on
// the localised text to contain it.
constexpr const char* kGreen = "<color=#00ff00>";
constexpr const char* kRed = "<color=#ff0000>";

int StuffCount(int id) {
  return MainData::role->GetStuffCount(id);
}
// The item id is pId - age + 10001, so stages with consecutive ids share one item: pId 5001 at age
// 1 and 5002 at age 2 both give 15001.
int BloodlineCount(const Ref<TD_Pet>& pet) {
  return StuffCount(pet->Seed()->Get血脉ID());
}
// Widened before the multiplication, because a price of 300000 units is 3000000000 gold, more than
// an int can hold.
bool HasGold(int tenThousands) {
  return MainData::role->money >= int64_t(tenThousands) * 10000;
}

// Pairs of node key and label id. JueZhao and BeiDong are absent because their text is built from
// the dragon's skills, not from a label and a number.
constexpr const char* kAttributes[][2] = {
    {"PF", "UI.普通防御"},      {"FF", "UI.法术防御"},     {"MingZhong", "UI.命中等级"},
    {"JG", "UI.绝技攻击"},      {"FG", "UI.法术攻击"},     {"BaoJi", "UI.暴击等级"},
    {"PoJi", "UI.破击等级"},    {"BiSha", "UI.必杀等级"},  {"JF", "UI.绝技防御"},
    {"RenXing", "UI.韧性等级"}, {"ShanBi", "UI.闪避等级"}, {"GeDang", "UI.格挡等级"},
    {"HP", "UI.生命"},          {"WuLi", "UI.武力"},       {"JueJi", "UI.绝技"},
    {"FaShu", "UI.法术"},       {"PG", "UI.普通攻击"}};

}  // namespace

// The second number may be missing but not unreadable: "PF:12" gives 12 and 0, "BeiDong:2:3" gives
// 2 and 3. A bad text is reported and still loaded, with 0 for the number that failed. The key is
// taken as it stands, without a check against the known ones.
void DragonVenationSeedAdd::LoadSeed(const String& text, Ref<TD_Pet> dragon) {
  pet = std::move(dragon);
  auto parts = Split(text, ':');
  auto first = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
  auto second = parts.size() > 2 ? ParseInt(parts[2]) : 0;
  if (!first || !second) ReportBadText("dragon_venation", 0, "z1 to z6", text);
  key = parts[0];
  value1 = first.value_or(0);
  value2 = second.value_or(0);
}

String DragonVenationSeedAdd::GetText() const {
  for (auto& [name, label] : kAttributes) {
    if (key == name) return Concat(Lng::GetText(label), "+", value1);
  }
  // value1 counts from 1, so 1 is the species' own skill and 3 is the id two above it: 2001
  // becomes 2003.
  if (key == "JueZhao") return MainData::GetIdentifyName(pet->Seed()->JueZhaoId + value1 - 1);
  // value1 is the place in the species' list of passive skills, from 1, and value2 the level
  // shown. With the list "3001,3002", "BeiDong:2:3" names skill 3002 at level 3.
  if (key == "BeiDong") {
    auto skills = Split(pet->Seed()->BeiDong, ',');
    auto id =
        value1 >= 1 && size_t(value1) <= skills.size() ? ParseInt(skills[size_t(value1) - 1]) : std::nullopt;
    // A place outside the list or an unreadable id is reported against the species, not the node,
    // and the text then goes out with an empty name.
    if (!id) ReportBadText("pet", pet->pId, "BeiDong", pet->Seed()->BeiDong);
    return Concat(Lng::GetText("Sky.被动技能"), "：", id ? MainData::GetIdentifyName(*id) : String(), " ",
                  GameUtil::多语言替换级别X(Concat(value2)));
  }
  return "无法识别的字段";
}

// Parses the text anew on every call. Gives null for a class outside 1 to 6, so callers have to
// check before using the result.
Ref<DragonVenationSeedAdd> SD_DragonVenation::Get职业对应的增值对像(int zId, const Ref<TD_Pet>& pet) const {
  // The order must follow the class numbers, as class 1 reads z1 and class 6 reads z6.
  const String* texts[] = {&z1, &z2, &z3, &z4, &z5, &z6};
  if (zId < 1 || zId > 6) return nullptr;
  return New<DragonVenationSeedAdd>(*texts[zId - 1], pet);
}

bool SD_DragonVenation::Is技能(int zId, const Ref<TD_Pet>& pet) const {
  Ref<DragonVenationSeedAdd> addition = Get职业对应的增值对像(zId, pet);
  return addition && (addition->key == "JueZhao" || addition->key == "BeiDong");
}

bool SD_DragonVenation::Is有足够有龙血丹() const {
  return StuffCount(Stuff_龙血丹) >= lxdNum;
}
bool SD_DragonVenation::Is有足够的金币() const {
  return HasGold(Gold);
}
bool SD_DragonVenation::Is有足够的龙血脉(const Ref<TD_Pet>& pet) const {
  return BloodlineCount(pet) >= venationNum;
}

// The class comes from the dragon's species. A buttonState below 1 gives just the effect; from 1
// up the costs follow, one on each line.
String SD_DragonVenation::GetText(int buttonState, const Ref<TD_Pet>& pet) const {
  Ref<SD_Pet> species = pet->Seed();
  Ref<DragonVenationSeedAdd> addition = Get职业对应的增值对像(species->ZhiYeId, pet);
  std::string text = addition ? addition->GetText().str() : "";
  if (buttonState < 1) return text;
  text += Concat("\n", Lng::GetText("Sky.需要"), "：");
  // The name stays green and the amount turns red when the player has too little. A cost of 0 or
  // less gets no line.
  auto need = [&](const String& what, int amount, bool enough, const String& unit) {
    if (amount <= 0) return;
    text += Concat("\n", kGreen, what, " </color>", enough ? kGreen : kRed, amount, unit, "</color>");
  };
  need(Lng::GetText("Sky.龙血丹"), lxdNum, Is有足够有龙血丹(), "");
  need(Lng::GetText("Main.金币"), Gold, Is有足够的金币(), Lng::GetText("Main.万"));
  need(MainData::GetIdentifyName(species->Get血脉ID()), venationNum, Is有足够的龙血脉(pet), "");
  return text;
}

// Unlike GetText, takes the class from the caller and fills in all three costs, zero ones too. The
// replacements run one after another on the same text, so a "$1" inside the effect text put in for
// "$0" would be replaced as well.
String SD_DragonVenation::GetTextEx(int zId, const Ref<TD_Pet>& pet) const {
  Ref<DragonVenationSeedAdd> addition = Get职业对应的增值对像(zId, pet);
  String text = Replace(Lng::GetText("Sky.龙脉升级需求"), "$0", addition ? addition->GetText() : String(""));
  text = Replace(text, "$1", String(Is有足够有龙血丹() ? kGreen : kRed));
  text = Replace(text, "$2", lxdNum);
  text = Replace(text, "$3", String(Is有足够的金币() ? kGreen : kRed));
  text = Replace(text, "$4", Gold);
  text = Replace(text, "$5", String(Is有足够的龙血脉(pet) ? kGreen : kRed));
  return Replace(text, "$6", venationNum);
}

bool SD_DragonEvolution::Is不是最高级(const Ref<TD_Pet>& petInfo) const {
  return petInfo->Seed()->age < kLastStage;
}
bool SD_DragonEvolution::Is有足够等级(const Ref<TD_Pet>& petInfo) const {
  return petInfo->pLevel >= pLv;
}
// Does not depend on this row: it is the player's stock of whatever id is passed.
int SD_DragonEvolution::GetGiftCount(int giftId) const {
  return StuffCount(giftId);
}
bool SD_DragonEvolution::Is有足够有龙血丹() const {
  return StuffCount(Stuff_龙血丹) >= lxdNum;
}
bool SD_DragonEvolution::Is有足够的金币() const {
  return HasGold(Gold);
}
bool SD_DragonEvolution::Is有足够的龙血脉(const Ref<TD_Pet>& petInfo) const {
  return BloodlineCount(petInfo) >= venationNum;
}
// The last stage fails first, whatever the player owns. A cost of 0 counts as met even with none
// in stock.
bool SD_DragonEvolution::IsActivated(const Ref<TD_Pet>& petInfo) const {
  return Is不是最高级(petInfo) && Is有足够等级(petInfo) && Is有足够有龙血丹() && Is有足够的金币() &&
         Is有足够的龙血脉(petInfo);
}

}  // namespace game
