/*
 * Turns guild records into what the rest of the game reads: members become player records, shop
 * strings become pieces, and building types lead to names, descriptions and seed rows. The
 * building methods all go through KindOf, which searches one table by bType, so they agree on
 * which types exist. Seed rows, texts and server time are looked up at each call and not kept.
 */
#include "data/player/guild.h"

#include "core/lng.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/rules/guild.h"
#include "data/seeds/pets.h"
#include "data/seeds/social.h"

namespace game {

REGISTER(TD_GuildMem, "kestrin.palu.data.gs.TD_GuildMem")
REGISTER(TD_GuildBuilding, "kestrin.palu.data.gs.TD_GuildBuilding")
REGISTER(TD_Guild, "kestrin.palu.data.gs.TD_Guild")
REGISTER(TD_GuildShop, "kestrin.palu.data.gs.TD_GuildShop")
REGISTER(TD_GuildJoinApply, "kestrin.palu.data.gs.TD_GuildJoinApply")
REGISTER(TD_GuildAct7, "kestrin.palu.data.gs.TD_GuildAct7")
REGISTER(TD_GuildActDinner, "kestrin.palu.data.gs.TD_GuildActDinner")
REGISTER(TD_GuildActDinnerReward, "kestrin.palu.data.gs.TD_GuildActDinnerReward")
REGISTER(TD_GuildActPetDetail, "kestrin.palu.data.gs.TD_GuildActPetDetail")
REGISTER(TD_GuildActPet, "kestrin.palu.data.gs.TD_GuildActPet")

void TD_Guild::UseAutoFeedTime() {
  // Counts from the present server time and not from the old value, so a late feeding does not
  // shorten the next wait.
  autoFeedPetTime_ = MainData::ServerTimeInt() + AUTO_FEED_TIME_SPANE;
}

int TD_Guild::公会寄养经验(int pLevel) const {
  auto row = RowOf(MainData::sd_allseeds()->petLevel_map(), pLevel, "level of a fostered pet");
  return GuildRules::FosterExperience(row->feedExp);
}

List<Ref<GD_Role>> TD_Guild::GetMens() const {
  auto players = List<Ref<GD_Role>>::NewEmpty();
  // The guild is taken from the player's record and not from this object, so every TD_Guild gives
  // the same answer. Without a guild the list is empty.
  const Ref<TD_Guild>& guild = MainData::role->myGuild;
  if (!guild) return players;
  for (auto [id, member] : guild->mems) {
    Ref<GD_Role> player = New<GD_Role>();
    player->uName = member->uName;
    player->uAvatar = member->uAvatar;
    player->wLv = member->wLv;
    player->level = member->uLv;
    player->uId = member->uId;
    player->serverId = member->sId;
    players.Add(player);
  }
  return players;
}

// Built anew through GetMens at each call; changes to these players do not reach the member
// records.
Map<int, Ref<GD_Role>> TD_Guild::GetMensMap() const {
  auto players = Map<int, Ref<GD_Role>>::NewEmpty();
  for (const Ref<GD_Role>& player : GetMens()) players.Set(player->uId, player);
  return players;
}

namespace {

// What the client knows of one building type: text keys for its name and description, and a
// function that picks its row out of the guild table.
struct Kind {
  const char* type;
  const char* name;
  const char* desc;
  Ref<SD_GuildBase> (*seed)(const SD_Guild&);
};

// The result points into a static table and so outlives the call. It is null for a type that is
// not listed.
const Kind* KindOf(const String& bType) {
  using B = TD_GuildBuilding;
  // The council hall is listed for its texts alone; its function returns an empty reference.
  static const Kind kKinds[] = {
      {B::TYPE_议事堂, "UI.议事堂", "UI.议事堂描述", [](const SD_Guild&) { return Ref<SD_GuildBase>(); }},
      {B::TYPE_宴会厅, "UI.宴会厅", "Guild.宴会厅升级描述",
       [](const SD_Guild& g) { return Ref<SD_GuildBase>(g.dinner); }},
      {B::TYPE_寄养所, "UI.寄养所", "Guild.寄养所升级描述",
       [](const SD_Guild& g) { return Ref<SD_GuildBase>(g.pet); }},
      {B::TYPE_神秘商店, "UI.神秘商店", "Guild.商店描述",
       [](const SD_Guild& g) { return Ref<SD_GuildBase>(g.shop); }},
      {B::TYPE_聚贤阁, "UI.聚贤阁", "UI.聚贤阁描述",
       [](const SD_Guild& g) { return Ref<SD_GuildBase>(g.mem); }},
      {B::TYPE_虚空裂痕, "UI.虚空裂痕", "Guild.虚空裂痕描述",
       [](const SD_Guild& g) { return Ref<SD_GuildBase>(g.seven); }},
  };
  for (const Kind& kind : kKinds) {
    if (bType == kind.type) return &kind;
  }
  return nullptr;
}

}  // namespace

Ref<SD_GuildBase> TD_GuildBuilding::Seed() const {
  const Kind* kind = KindOf(bType);
  const Ref<SD_Guild>& table = MainData::sd_allseeds()->guild();
  // Both tests must come before the call, which reads through the two pointers.
  return kind && table ? kind->seed(*table) : nullptr;
}
String TD_GuildBuilding::NameL() const {
  const Kind* kind = KindOf(bType);
  return kind ? Lng::GetText(kind->name) : String();
}
String TD_GuildBuilding::Desc() const {
  const Kind* kind = KindOf(bType);
  return kind ? Lng::GetText(kind->desc) : String();
}

std::vector<String> TD_GuildShop::items_ex() const {
  auto pieces = SplitFilled(items, '|');
  return {pieces.begin(), pieces.end()};
}
// A set drops repeats and the order of the string, which suits asking whether an entry is in it;
// items_ex keeps repeats.
std::set<String> TD_GuildShop::itemsHad_ex() const {
  auto pieces = SplitFilled(itemsHad, '|');
  return {pieces.begin(), pieces.end()};
}

}  // namespace game
