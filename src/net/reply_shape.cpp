// The servers answer with pieces of the player's state under names of their own, many as lists. Here they are
// put where the player's record has them, most of them by id, so that merging finds the live records.
#include "net/reply_shape.h"

#include <array>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/building.h"
#include "data/player/couple.h"
#include "data/player/guild.h"
#include "data/player/mentorship.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "net/request.h"
#include "net/requests/manor.h"
#include "net/requests/village_g_to_m.h"
#include "net/response.h"

namespace game {
namespace {

// Reply keys that AdjustRole merges into the record under their own name. A key that is in neither
// this table nor kLists, and has no rule in AdjustSpecial, adds nothing to the adjusted record.
const std::unordered_set<std::string_view> kAsTheyAre = {
    "mybuildingsStore", "myCatch",      "myMission",     "myTrade",          "myVip1Reward",
    "myGiftStuff",      "myGemFind",    "mywreward",     "myflower",         "mycsfight",
    "myDailyTarget",    "myTreasure",   "myWorship",     "myFurnace",        "myMagicSpace",
    "myMine",           "myMeditation", "myRoleSkillGM", "mygacha",          "lottery",
    "myCouple",         "myLadder",     "MyCaiShen",     "myEscort",         "myBreed",
    "myGemMachine",     "myReward",     "reward_entire", "NewFight",         "MasterFight",
    "mycschat",         "myNameCard",   "mymcard",       "myNoviceLvReward", "myPayMFirst",
    "myGate",           "myCatchCat",   "myPetExchange", "myActMine",        "mybuildingRemoveNum",
    "myLuck",           "myActRushLv"};

struct ById {
  const char* field;
  const char* id;
};
// Several keys may lead to one field: "mypets" and "newPets" in the same reply both end up in
// `mypets`, keyed by mypId.
const std::unordered_map<std::string_view, ById> kLists = {{"mybuildings", {"mybuildings", "mybId"}},
                                                           {"mybuildingsOther", {"mybuildings", "mybId"}},
                                                           {"mypets", {"mypets", "mypId"}},
                                                           {"mypet", {"mypets", "mypId"}},
                                                           {"pets", {"mypets", "mypId"}},
                                                           {"newPets", {"mypets", "mypId"}},
                                                           {"myPetFragment", {"myPetFragment", "psId"}},
                                                           {"myPetFragments", {"myPetFragment", "psId"}},
                                                           {"newPetFragments", {"myPetFragment", "psId"}},
                                                           {"myGems", {"myGems", "myGemId"}},
                                                           {"myTech", {"myTech", "techId"}},
                                                           {"myArtifacts", {"myArtifacts", "myArtifactsId"}},
                                                           {"myContract", {"myContract", "mypId"}},
                                                           {"myRoleSkill", {"myRoleSkill", "rkId"}},
                                                           {"friends", {"myFriends", "uId"}},
                                                           {"myVenation", {"myVenation", "mypId"}},
                                                           {"myCouplePets", {"myCouplePets", "pId"}},
                                                           {"myLadderAttack", {"myLadderAttack", "id"}},
                                                           {"mentorUsers", {"mentorUsers", "uId"}},
                                                           {"myMentorShip", {"myMentorShip", "id"}}};

// Keys with a rule of their own, see AdjustSpecial; the sky shop reads its record from the reply itself.
const std::unordered_set<std::string_view> kSpecial = {"myPetsOnce", "myformation", "mysave",
                                                       "myDungeon",  "myGuild",     "myDragonShop"};

// No field of a record can be called "1End": the records have "_1End".
void RenameTimes(BonDocument reply, const char* fight, const char* times) {
  // Changing `table` changes the reply itself, although `reply` came by value: a BonDocument
  // refers to shared content, and the helpers below count on that as well. "1" becomes "_1",
  // "16End" becomes "_16End".
  BonDocument table = reply[fight][times].AsBonDocument();
  if (table.IsNone()) return;
  for (const char* name : {"1", "4", "8", "16", "1End", "4End", "8End", "16End"}) {
    if (!table.Contains(name)) continue;
    table.Set(Concat("_", name), table[name]);
    table.Remove(name);
  }
}

// GenResponseData calls this even when nothing else is adjusted, and before the reply is first
// read into an object: no field name can begin with a digit.
void RenamePrice(BonDocument reply) {
  BonDocument artifacts = reply["Artifacts"].AsBonDocument();
  if (artifacts.IsNone() || !artifacts.Contains("900FBPrice")) return;
  artifacts.Set("_900FBPrice", artifacts["900FBPrice"]);
  artifacts.Remove("900FBPrice");
}

// Makes a table of one entry, such as {"9": value}, which AdjustDefault can merge into a table by
// id.
BonDocument Under(const String& key, const BonValue& value) {
  BonDocument made;
  made.Set(key, value);
  return made;
}

}  // namespace

// Looks up the key as it stands in a reply, lists first: "newPets" gives List with "mypId",
// "myGuild" gives Whole, and a name in none of the tables is taken for a field of "user".
ReplyForm FormInReply(std::string_view field) {
  auto list = kLists.find(field);
  if (list != kLists.end()) return {ReplyForm::List, list->second.id};
  return {kAsTheyAre.contains(field) || kSpecial.contains(field) ? ReplyForm::Whole : ReplyForm::InUser};
}

// Makes the document in which the pieces gather, with the uId that tells whose record it is:
// {"fRole":{"uId":77}} for uid 77, the playing one's under "role" for uid 0. MainData::role must
// be set in the latter case.
BonDocument GameCmdContext::EnsureRoleInAdjust(BonDocument adjust) {
  BonDocument role = adjust["role"].AsBonDocument();
  if (!role.IsNone()) return role;
  role = BonDocument{{"uId", uid != 0 ? uid : MainData::role->uId}};
  adjust.Set(uid != 0 ? "fRole" : "role", role);
  return role;
}

BonDocument GameCmdContext::EnsureDocInAdjust(BonDocument parent, const String& key) {
  return parent.EnsureBonDocument(key);
}

// Two documents are joined entry by entry, so that pieces arriving under different keys don't wipe
// each other out; otherwise the new value replaces the old. {"a":1} followed by {"b":2} keeps both
// entries, followed by 7 it becomes 7.
void GameCmdContext::AdjustDefault(BonDocument target, const String& field, const BonValue& value) {
  BonDocument old = target[field].AsBonDocument();
  if (old.IsNone() || !value.IsBonDocument()) return target.Set(field, value);
  for (const BonElement& element : value.AsBonDocument()) old.Add(element);
}

void GameCmdContext::AdjustArrToDoc(BonDocument target, const String& field, const BonValue& value,
                                    const char* id) {
  // Without an array nothing is made, but an empty array still makes an empty table. KeepOnly
  // relies on the difference: the first leaves the live list alone, the second clears it.
  if (!value.IsBonArray()) return;
  BonDocument byId = EnsureDocInAdjust(target, field);
  for (const BonValue& item : value.AsBonArray()) {
    // [{"mypId":5,"lv":2}] becomes {"5":{"mypId":5,"lv":2}}. An entry without its id is left out,
    // and two with the same id are joined.
    if (item.IsBonDocument() && item[id]) AdjustDefault(byId, item[id].AsString(), item);
  }
}

void GameCmdContext::AdjustDungeon(BonDocument player, const BonValue& value) {
  if (!value.IsBonDocument()) return;
  BonDocument mine = EnsureDocInAdjust(player, "myDungeon");
  for (const BonElement& element : value.AsBonDocument()) {
    if (element.name == "Dun" || element.name == "Dun1" || element.name == "Dun2") {
      // A scratch table lets each of the three lists go through the same conversion before it is
      // set under its own name. A value that isn't an array gives an empty table.
      BonDocument byId;
      AdjustArrToDoc(byId, "Dun", element.value, "DunId");
      mine.Set(element.name, EnsureDocInAdjust(byId, "Dun"));
    } else {
      mine.Add(element);
    }
  }
}

// The keys that need more than a new place.
bool GameCmdContext::AdjustSpecial(BonDocument adjust, BonDocument player, const BonElement& element) {
  // True means that the key is dealt with, even when its value was of no use, and AdjustRole then
  // looks no further.
  const auto& [name, value] = element;
  bool isDocument = value.IsBonDocument();
  if (name == "friendUser") {
    if (isDocument) AdjustDefault(adjust, "fRole", value);
  } else if (name == "user") {
    if (!isDocument) return true;
    // The player's own, even in a reply about somebody else.
    if (!adjust.Contains("role")) adjust.Set("role", BonDocument{{"uId", MainData::role->uId}});
    AdjustDefault(adjust, "role", value);
  } else if (name == "mysearchedpets") {
    AdjustDefault(player, "myCatch", value);
  } else if (name == "allpets") {
    EnsureDocInAdjust(player, "myCatch").Set("allpets", value);
  } else if (name == "myPetsOnce" || name == "myformation" || name == "mysave") {
    player.Set(name, value);
  } else if (name == "MyVipReward") {
    player.Set(name, value["vipReward"]);
  } else if (name == "myDungeon") {
    AdjustDungeon(player, value);
  } else if (name == "myGem" || name == "gem") {
    // A single gem comes without a list: myGemId 9 makes it entry "9" of `myGems`, beside those
    // already there.
    if (value["myGemId"]) AdjustDefault(player, "myGems", Under(value["myGemId"].AsString(), value));
  } else if (name == "myGuild") {
    BonDocument guild = value.AsBonDocument();
    if (isDocument && guild.Contains("mems")) {
      // The array has to make room for the table by uId, which takes the same name. `guild` and
      // `value` share their content, so the AdjustDefault below passes on the changed guild.
      BonValue members = guild["mems"];
      guild.Remove("mems");
      AdjustArrToDoc(guild, "mems", members, "uId");
    }
    AdjustDefault(player, "myGuild", value);
  } else if (name == "myGuildMem" || name == "newGuildMem") {
    if (!value["uId"]) return true;
    AdjustDefault(EnsureDocInAdjust(player, "myGuild"), "mems", Under(value["uId"].AsString(), value));
  } else {
    return false;
  }
  return true;
}

void GameCmdContext::AdjustRole(BonDocument adjust) {
  BonDocument player = EnsureRoleInAdjust(adjust);
  for (const BonElement& element : response) {
    if (AdjustSpecial(adjust, player, element)) continue;
    if (kAsTheyAre.contains(element.name)) {
      AdjustDefault(player, element.name, element.value);
    } else if (auto found = kLists.find(element.name); found != kLists.end()) {
      auto [field, id] = found->second;
      // A pet may also come alone, as a document. It is wrapped in an array, since AdjustArrToDoc
      // would pass over it; for other lists a document is ignored.
      bool single = element.value.IsBonDocument() && std::string_view(field) == "mypets";
      AdjustArrToDoc(player, field, single ? BonArray{element.value} : element.value, id);
    }
  }
}

// A list that the reply lacks stays as it is.
template <class Entries>
static void KeepOnly(const Entries& entries, const BonValue& told) {
  if (!told.IsBonDocument()) return;
  // Goes through a copy, as entries are removed on the way. With 3 and 8 in the live list and only
  // "3" told, 8 is removed; an empty table removes them all.
  for (auto [id, entry] : entries.Copy()) {
    if (told[Concat(id)].IsNone()) entries.Remove(id);
  }
}

// The replies to these requests hold some lists whole: what such a list lacks has gone. To others the same
// keys bring single entries, so a merge alone takes nothing away.
static void ForgetWhatHasGone(const GameCmdContext& ctx, const BonDocument& adjust) {
  // The same choice as in EnsureRoleInAdjust, so that the record and the lists told belong to the
  // same player.
  const Ref<GD_Role>& player = ctx.uid != 0 ? ctx.responseData->fRole : ctx.responseData->role;
  if (ctx.code != 0 || !ctx.ul || !player) return;
  const Type* asked = &ctx.ul->GetType();
  const BonValue told = adjust[ctx.uid != 0 ? "fRole" : "role"];
  if (asked == &TypeOf<UL_villagecp_mentor_getMyMentorShip>()) {
    KeepOnly(player->myMentorShip, told["myMentorShip"]);
  } else if (asked == &TypeOf<UL_villagecp_guild_getGuild>()) {
    if (player->myGuild) KeepOnly(player->myGuild->mems, told["myGuild"]["mems"]);
  } else if (asked == &TypeOf<UL_manor_index_friend>()) {
    KeepOnly(player->mybuildings, told["mybuildings"]);
    KeepOnly(player->mypets, told["mypets"]);
    KeepOnly(player->myCouplePets, told["myCouplePets"]);
  }
}

// A kind of which there is nothing left has no place in the bag: won again, it comes last.
static void ForgetUsedUp(const GD_Role& player) {
  for (auto [kind, count] : player.myGiftStuff.Copy()) {
    if (count == 0) player.myGiftStuff.Remove(kind);
  }
}

// The order matters. Names are mended first, then the seeds and `adjust` are made from the reply,
// then responseData reads the plain reply and after it the adjusted pieces. Removal comes last, as
// it works on the merged lists. An exception from here makes HttpClient::QueueCommands count the
// reply as unreadable.
void GameCmdContext::GenResponseData() {
  RenamePrice(response);
  BonDocument adjust = nullptr;
  if (adjustRespose) {
    RenameTimes(response, "NewFight", "nfTime");
    RenameTimes(response, "MasterFight", "mfTime");
    MainData::sd_allseeds2 = BonUtil::ToObj(response, MainData::sd_allseeds2);
    // Without a player there is no record to merge into: `adjust` stays None, and only the plain
    // reply is read.
    if (MainData::role) {
      adjust = BonDocument();
      AdjustRole(adjust);
    }
  }
  responseData = New<TD_Response>();
  responseData->FromBon(response);
  if (adjust.IsNone()) return;
  responseData->FromBon(adjust);
  ForgetWhatHasGone(*this, adjust);
  // Only a reply that brought the player's own `myGiftStuff` can have used up a kind.
  if (adjust["role"]["myGiftStuff"]) ForgetUsedUp(*responseData->role);
}

}  // namespace game
