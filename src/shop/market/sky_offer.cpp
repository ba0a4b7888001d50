// One entry of the sky shop's list.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "shop/market/sky_shop.h"

namespace game {

// Turns one text entry of the shop's list into an offer and describes that offer for the player.
// Load splits the entry at the colon into a type and its values, whose meaning depends on the
// type. The other methods then go by what Load has set: a pid marks a pet, a gid a gem, and a type
// that starts with a digit a thing for the bag.
REGISTER(SkyShopInfoItemData, "SkyShopInfoItemData")

void SkyShopInfoItemData::Load(std::string_view entry) {
  size_t colon = entry.find(':');
  // Without a colon the offer keeps its default values.
  if (colon == std::string_view::npos) return;
  type = Trim(entry.substr(0, colon));
  auto values = Split(entry.substr(colon + 1), ',');
  auto number = [&values](size_t place) {
    // A value that is absent or not a number counts as 0.
    return place < values.size() ? ParseInt(values[place]).value_or(0) : 0;
  };
  if (type == "pet") {
    pid = Trim(values[0]);
    starLevel = number(1);
    price = number(2);
  } else if (type == "gem") {
    gid = Trim(values[0]);
    num = values.size() > 1 ? 1 : 0;
    price = number(1);
  } else {
    num = number(0);
    price = number(1);
  }
}

bool SkyShopInfoItemData::isProp() const {
  // Such a type is itself the id of the thing, while the other goods have a word there.
  return !type.IsEmpty() && type.view()[0] >= '0' && type.view()[0] <= '9';
}

String SkyShopInfoItemData::GetItem() const {
  if (isPet()) return Concat("pet:", pid);
  return isGem() ? Concat("gem:", gid) : Concat(type, ":", num);
}

bool SkyShopInfoItemData::IsEquals(const SkyShopInfoItemData& other) const {
  // Price and stars don't count: "801:5,100" equals "801:5,80", but not "801:6,100".
  if (!(type == other.type)) return false;
  if (isPet() || other.isPet()) return pid == other.pid;
  return isGem() || other.isGem() ? gid == other.gid : num == other.num;
}

static String NameOf(const String& id) {
  return MainData::GetIdentifyName(ParseInt(id.view()).value_or(0));
}

String SkyShopInfoItemData::GetText() const {
  constexpr struct {
    std::string_view type;
    const char* name;
  } kNames[] = {{"mana", "Main.体力"},     {"reputation", "Main.声望"}, {"diamond", "Main.钻石"},
                {"food", "Main.食物"},     {"yueli", "Main.魔晶"},      {"soul", "Main.灵识"},
                {"monball", "Main.怪兽球"}};
  std::string kind = ToLower(type.view());
  if (isProp()) return Concat(NameOf(type), "+", num);
  // Gold is counted in units of ten thousand, so a num of 5 reads as +5万.
  if (kind == "gold") return Concat(Lng::GetText("Main.金币"), "+", num, Lng::GetText("Main.万"));
  if (kind == "gem") return Concat(Lng::GetText("Gem.宝石"), " ", NameOf(gid));
  if (kind == "pet") {
    String text = Replace(Lng::GetText("Main.M星N"), "$1", NameOf(pid));
    return Concat(Lng::GetText("Main.怪兽"), " ", Replace(text, "$0", starLevel));
  }
  for (auto& [word, name] : kNames) {
    if (kind == word) return Concat(Lng::GetText(name), "+", num);
  }
  // An unknown type gives an empty text.
  return "";
}

}  // namespace game
