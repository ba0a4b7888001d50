/*
 * Turns the reward text of a mailbox record into items and writes those items out again for the
 * screen. A text is cut at "|" into entries, and an entry's word is looked up in a table that
 * settles its type and how its numbers are read. Both RewardInfo constructors fill rewardItems
 * this way; the one for server-wide rewards then builds its description from the finished list.
 * Entries that cannot be read are reported and stay in the list.
 */
#include "data/player/reward_info.h"

#include "core/lng.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/mission.h"
#include "data/player/rows.h"
#include "data/seeds/pets.h"

namespace game {

REGISTER(RewardInfo, "kestrin.palu.RewardInfo")
REGISTER_AS(RewardInfo_RewardItem, RewardInfo::RewardItem, "kestrin.palu.RewardInfo/RewardItem")

namespace {

using Item = RewardInfo::RewardItem;
using Type = Item::RewardItemType;

struct Kind {
  std::string_view word;
  const char* name;  // text of the name; none when the first number is an id that names the thing
  bool counted;      // an id and a count
};
// The position in this table is cast to RewardItemType, so the rows must keep the order of that
// enum; a word added to one needs its place in the other.
constexpr Kind kKinds[] = {
    {"diamond", "Main.钻石", false}, {"gold", "Main.金币", false},      {"reputation", "Main.声望", false},
    {"food", "Main.食物", false},    {"yueli", "Main.魔晶", false},     {"mana", "Main.体力", false},
    {"soul", "Main.灵识", false},    {"monball", "Main.怪兽球", false}, {"gem", nullptr, false},
    {"pet", nullptr, true},          {"vipexp", "Main.VIP经验", false}, {"build", nullptr, false},
    {"stuff", nullptr, true},        {"arti", nullptr, false},          {"orange", "Main.橙钻", false}};

// Appends to what is there, so the normal and the special rewards of one record can share a list.
void AddItems(const List<Ref<Item>>& items, const String& text) {
  if (text.IsEmpty()) return;
  for (const Ref<Item>& item : Item::GewtRrewardItems(Split(text, '|'))) items.Add(item);
}

String Hex(const Colour& colour) {
  static constexpr char kDigits[] = "0123456789ABCDEF";
  std::string text;
  for (float part : {colour.r, colour.g, colour.b, colour.a}) {
    // Adding 0.5 rounds to the nearest step: 0.5 becomes 128, written as "80". The clamp keeps the
    // value within two digits, so the result has eight, alpha last.
    int value = std::clamp(int(part * 255 + 0.5f), 0, 255);
    text += kDigits[value / 16];
    text += kDigits[value % 16];
  }
  return text;
}

String PetText(int id, int number) {
  Ref<SD_Pet> seed = RowOf(MainData::sd_allseeds()->pet_map(), id, "pet of a reward");
  // A rarity outside the colour table takes the nearest end instead of indexing past it.
  size_t rare = size_t(std::clamp(seed->rare, 0, int(SD_Color::rareColors.size()) - 1));
  std::string text = Concat("<color=#", Hex(SD_Color::rareColors[rare]), ">", seed->Name(), "</color>");
  if (number > 1) text += Concat("<color=#00B208FF> ", GameUtil::多语言替换X只(Concat(number)), "</color>");
  return text;
}

}  // namespace

// "stuff:905,3" matches a counted row without a name, giving id 905 and number 3; "diamond:100"
// matches a named row, so its one number is the amount. A gem entry has an id alone and keeps
// number 0. A missing or unreadable number breaks out of the loop to the report below, as does a
// word that no row knows.
Item::RewardItem(std::string_view entry) {
  auto parts = Split(entry, ':');
  std::string word = ToLower(Trim(parts[0]));
  for (int i = 0; i < int(std::size(kKinds)); ++i) {
    const Kind& kind = kKinds[i];
    if (word != kind.word) continue;
    rewardItemType = Type(i);
    auto numbers = Split(parts.size() > 1 ? parts[1] : "", ',');
    auto first = ParseInt(numbers[0]);
    auto count = kind.counted && numbers.size() > 1 ? ParseInt(numbers[1]) : std::nullopt;
    if (!first || (kind.counted && !count)) break;
    if (kind.name) {
      name = Lng::GetText(kind.name);
      number = *first;
    } else {
      id = *first;
      name = MainData::GetIdentifyName(id);
      number = count.value_or(0);
    }
    return;
  }
  ReportOnce(Concat("reward \"", entry, "\" cannot be read"));
}

List<Ref<Item>> Item::GewtRrewardItems(const std::vector<std::string_view>& entries) {
  auto items = List<Ref<Item>>::NewEmpty();
  for (std::string_view entry : entries) {
    // Blank pieces, such as the one after a closing "|", are dropped here and so cause no report.
    if (!Trim(entry).empty()) items.Add(New<Item>(entry));
  }
  return items;
}

String Item::NumberText() const {
  return number > 0 ? GameUtil::BigNumberToString(number) : String("");
}

// Gems and artifacts have no count to show, and a pet's count appears only above 1. The default
// joins name and number directly.
String Item::ShowText() const {
  switch (rewardItemType) {
    case Type::gem:
    case Type::arti:
      return name;
    case Type::pet:
      return PetText(id, number);
    case Type::build:
      return Concat(Lng::GetText("Building.建筑类名建筑"), name);
    default:
      return Concat(name, number);
  }
}

RewardInfo::RewardInfo(const Ref<TD_RewardPrivate>& reward)
    : id(reward->id),
      rewardItems(List<Ref<RewardItem>>::NewEmpty()),
      desc(reward->desc),
      startDateline(reward->dateline) {
  AddItems(rewardItems, reward->reward);
}

RewardInfo::RewardInfo(const Ref<TD_RewardEntire>& reward)
    : id(reward->rId),
      is系统奖励(true),
      rewardItems(List<Ref<RewardItem>>::NewEmpty()),
      startDateline(reward->startDateline),
      endDateline(reward->endDateline) {
  AddItems(rewardItems, reward->rewardNormal);
  AddItems(rewardItems, reward->rewardEspecial);
  // Has to follow both AddItems calls, since GetRewardShowText reads the list they fill.
  desc = Concat(reward->rewardDesc, "\r\n", GetRewardShowText());
}

String RewardInfo::GetRewardShowText() const {
  std::string text;
  const char* space = "";
  for (const Ref<RewardItem>& item : rewardItems) {
    text += Concat(space, item->ShowText());
    space = " ";
  }
  return text;
}

}  // namespace game
