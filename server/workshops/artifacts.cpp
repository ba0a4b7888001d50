// Artifacts: made at the smithy, worn by pets, refined, taken apart.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/pets.h"
#include "data/seeds/building_type.h"
#include "data/seeds/stuff_type.h"
#include "net/requests/village_a_to_f.h"
#include "server/draws.h"
#include "server/pets/pets.h"
#include "server/rewards/rewards.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// Kinds are numbered from here, and the distance is the place in the level lists: kind 123 uses
// the third entry.
constexpr int kFirstKind = 121;

BonValue Rules(Call& call) {
  return call.world.Tables()["Artifacts"];
}

BonDocument ArtifactOf(Call& call, int id) {
  BonDocument artifact = call.me["myArtifacts"][Concat(id)].AsBonDocument();
  Need(!artifact.IsNone(), "找不到这件神器");
  return artifact;
}

// --- the smithy ---

// Missing materials are paid for in diamonds, when the player wants that.
ROUTE([](Call& call, const UL_villagecp_artifacts2_forge& asked) {
  BonDocument kind = call.world.Row("Artifacts.Forge", "id", asked.artifactsId);
  Need(!kind.IsNone(), "没有这种神器");
  Need(LevelOfBuilding(call, Building_铁匠铺) >= kind.GetInt("bLv"), "铁匠铺的等级不够");
  int gold = 0, missing = 0;
  // Each part is an item and a count, and item 0 stands for gold: "0|500;31|4" asks for 500 gold
  // and four of item 31.
  for (std::string_view part : SplitFilled(kind.GetString("stuff").view(), ';')) {
    auto fields = Split(part, '|');
    int what = ParseInt(fields[0]).value_or(0), count = ParseInt(fields.back()).value_or(0);
    if (what == 0) {
      gold = count;
      continue;
    }
    // Takes what is there and counts the rest: with four needed and one held, one is taken and
    // three are missing.
    int held = std::min(count, call.me["myGiftStuff"][Concat(what)].AsInt());
    missing += count - held;
    GainStuff(call.me, what, -held);
  }
  // Only after the loop is the whole shortfall known, so the player's consent is checked here and
  // the diamonds are charged in one payment with the gold.
  Need(missing == 0 || asked.useFB != 0, "材料不够");
  Pay(call, {.gold = gold, .diamonds = missing * Rules(call)["StuffFBPrice"].AsInt()});
  Grant(call, Concat("arti:", asked.artifactsId));
})

// --- wearing ---

int NeededLevel(Call& call, const char* list, int slot) {
  auto levels = SplitInts(Rules(call)[list].AsString(), '|');
  // A place outside the list needs a level that nobody can reach, so a kind without an entry stays
  // locked.
  return slot >= 0 && slot < int(levels.size()) ? levels[size_t(slot)] : INT32_MAX;
}

// Each kind has its own place.
void CheckPlace(Call& call, int kind, int mypId) {
  int petLevel = PetOf(call, mypId).GetInt("pLevel"), level = call.me.GetInt("level");
  Need(level >= NeededLevel(call, "needLevel", kind - kFirstKind) &&
           petLevel >= NeededLevel(call, "needPetLevel", kind - kFirstKind),
       "还没有解锁");
  // A pet wears at most one artifact of a kind. The artifact being placed is compared as well, so
  // giving it again to the pet that wears it is refused.
  for (const BonElement& worn : call.me["myArtifacts"].AsBonDocument())
    Need(worn.value["mypId"].AsInt() != mypId || worn.value["artifactsId"].AsInt() != kind,
         "这里已经有神器了");
}

ROUTE([](Call& call, const UL_villagecp_artifacts2_allocate& asked) {
  BonDocument artifact = ArtifactOf(call, asked.myartifactsId);
  // A mypId of 0 takes the artifact off, which needs no level and no free place.
  if (asked.mypId != 0) CheckPlace(call, artifact.GetInt("artifactsId"), asked.mypId);
  artifact.Set("mypId", asked.mypId);
})

// --- refining ---

BonDocument LevelRow(Call& call, int level) {
  // Rows describe the step away from a level, so refining looks up the present level and not the
  // one hoped for.
  BonDocument row = call.world.Row("Artifacts.Level", "aLevel", level);
  Need(!row.IsNone(), "没有这个等级");
  return row;
}

void PayForRefining(Call& call, const BonDocument& row, bool isSafe) {
  auto stones = SplitInts(row.GetString("stuff", "").view(), '|');
  // Only the count is read from the text, since the item is fixed to refining stones. A row
  // without it costs none.
  int count = stones.size() > 1 ? stones[1] : 0;
  Need(call.me["myGiftStuff"][Concat(Stuff_精炼石)].AsInt() >= count, "精炼石不够");
  GainStuff(call.me, Stuff_精炼石, -count);
  // "punish" is the level after a failure. At level 5 with a punish of 3 there is something to
  // insure; at level 2 with a punish of 2 there is not, and the insurance costs nothing.
  bool isAtRisk = row.GetInt("punish") < row.GetInt("aLevel");
  Pay(call, {.gold = row.GetInt("gold"),
             .diamonds = isSafe && isAtRisk ? Rules(call)["safeFBPrice"].AsInt() : 0,
             .crystals = row.GetInt("YueLi")});
}

// With the insurance a failure costs no level.
ROUTE([](Call& call, const UL_villagecp_artifacts2_upLevel& asked) {
  BonDocument artifact = ArtifactOf(call, asked.myartifactsId);
  int level = artifact.GetInt("artifactsLevel");
  Need(level < PetRules::kHighestArtifact, "已经是最高级了");
  BonDocument row = LevelRow(call, level);
  bool isSafe = asked.useSafe == 1;
  PayForRefining(call, row, isSafe);
  // From level 5 with a punish of 3, success gives 6, failure 3, and failure with insurance 5.
  int after = Chance(row.GetInt("chances")) ? level + 1 : isSafe ? level : row.GetInt("punish");
  // Level 0 is still a valid level; only a negative punish destroys the artifact, and then the
  // reply has to tell the client to delete it.
  if (after >= 0) return artifact.Set("artifactsLevel", after);
  call.me["myArtifacts"].AsBonDocument().Remove(Concat(asked.myartifactsId));
  BonDocument gone{{"myArtifactsId", asked.myartifactsId}, {"act", "del"}};
  call.reply.Set("myArtifacts", BonArray{gone});
})

// The next closed row gets one of the attributes that the smithy knows for it.
ROUTE([](Call& call, const UL_villagecp_artifacts2_unlock& asked) {
  BonDocument artifact = ArtifactOf(call, asked.myartifactsId);
  // The rows open in order, BId before CId, and 0 means closed. Once both are filled the request
  // is refused before anything is paid.
  bool isSecond = artifact.GetInt("BId") == 0;
  Need(isSecond || artifact.GetInt("CId") == 0, "已经全部激活了");
  Pay(call, {.diamonds = Rules(call)["unlockFBPrice"].AsInt()});
  BonDocument kind = call.world.Row("Artifacts.Forge", "id", artifact.GetInt("artifactsId"));
  auto choice = SplitInts(kind.GetString(isSecond ? "hole2" : "hole3", "").view(), ',');
  if (!choice.empty()) artifact.Set(isSecond ? "BId" : "CId", Random::Pick(choice));
})

ROUTE([](Call& call, const UL_villagecp_artifacts2_resolve& asked) {
  // Level and row are read before the artifact is removed: without it the level is gone, and a
  // level without a row is refused while the artifact still exists.
  int level = ArtifactOf(call, asked.myartifactsId).GetInt("artifactsLevel");
  GainStuff(call.me, Stuff_精炼石, LevelRow(call, level).GetInt("resolve"));
  call.me["myArtifacts"].AsBonDocument().Remove(Concat(asked.myartifactsId));
})

}  // namespace
}  // namespace server
