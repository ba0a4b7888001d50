// What pets wear: gems and artifacts.
#include <algorithm>

#include "core/text/split.h"
#include "server/draws.h"
#include "server/island.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// --- gems ---

BonDocument GemOf(Call& call, const char* field = "myGemId") {
  // Searched among the caller's own gems. Requests that name two gems pass the field that they
  // want.
  BonDocument gem = call.me["myGems"][call.p[field].AsString()].AsBonDocument();
  if (gem.IsNone()) throw Refusal(1, "找不到这颗宝石");
  return gem;
}

BonDocument KindOf(Call& call, const BonDocument& gem) {
  for (const BonValue& row : call.world.Tables()["Gem"]["Item"].AsBonArray()) {
    if (row["GemId"].AsInt() == gem.GetInt("GemId")) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这种宝石");
}

// The steps depend on the gem's quality. Entry n is the total experience at which a gem of level n
// rises to n + 1.
BonArray LevelsOf(Call& call, const BonDocument& gem) {
  return call.world.Tables()["Gem"]["expUpLv"][KindOf(call, gem)["Quality"].AsString()].AsBonArray();
}

// A pet wears one gem of each kind, and one in each slot; `leaving` goes away.
void CheckSlot(Call& call, const BonDocument& gem, int mypId, int slot, int leaving = 0) {
  int level = PetOf(call, mypId).GetInt("pLevel");
  // Slot 0 opens at pet level 1, the others at 10 * (slot + 1): slot 1 at 20, slot 7 at 80.
  if (slot < 0 || slot > 7 || level < (slot == 0 ? 1 : 10 * (slot + 1))) throw Refusal(1, "还没有解锁");
  String types = KindOf(call, gem).GetString("MingGeType", "");
  for (const BonElement& element : call.me["myGems"].AsBonDocument()) {
    BonDocument worn = element.value.AsBonDocument();
    // Gems on other pets don't matter, nor does the one that is about to be taken off.
    if (worn.GetInt("mypId") != mypId || worn.GetInt("myGemId") == leaving) continue;
    if (worn.GetInt("index") == slot) throw Refusal(1, "这里已经有宝石了");
    for (std::string_view type :
         game::SplitFilled(KindOf(call, worn).GetString("MingGeType", "").view(), ',')) {
      // A gem may belong to several types, and one in common is enough for a refusal: "2,5" can't
      // be worn beside "5".
      if (game::HasPiece(types, ',', type)) throw Refusal(1, "不能佩戴同类的宝石");
    }
  }
}

BonDocument PutOn(Call& call) {
  BonDocument gem = GemOf(call);
  // CheckSlot throws when the place isn't allowed, so it has to run before the gem is changed.
  CheckSlot(call, gem, call.p.GetInt("mypId"), call.p.GetInt("index"));
  gem.Set("mypId", call.p["mypId"]);
  gem.Set("index", call.p["index"]);
  return BonDocument();
}

BonDocument SwapOnPet(Call& call) {
  BonDocument a = GemOf(call, "myGemId1"), b = GemOf(call, "myGemId2");
  // Both gems stay on the same pet and only trade slots, so neither the set of types nor the slots
  // in use change, and CheckSlot isn't needed.
  if (a.GetInt("mypId") != b.GetInt("mypId")) throw Refusal(1, "它们不在同一只怪兽身上");
  BonValue place = a["index"];
  a.Set("index", b["index"]);
  b.Set("index", place);
  return BonDocument();
}

BonDocument Replace(Call& call) {
  BonDocument gem = GemOf(call, "myGemId1"), worn = GemOf(call, "myGemId2");
  // The worn gem is named as the leaving one. Otherwise it would block its own slot, and a gem of
  // the same type could never take its place.
  CheckSlot(call, gem, worn.GetInt("mypId"), worn.GetInt("index"), worn.GetInt("myGemId"));
  gem.Set("mypId", worn["mypId"]);
  gem.Set("index", worn["index"]);
  // Must come last, since the new gem copies its pet from here. The old index may stay: CheckSlot
  // looks at it only when the pet matches.
  worn.Set("mypId", 0);
  return BonDocument();
}

// The reply tells the change; the client keeps the count of crystals.
BonDocument RaiseGem(Call& call) {
  BonDocument gem = GemOf(call), crystals = call.me.EnsureBonDocument("myGemFind");
  BonArray levels = LevelsOf(call, gem);
  int level = gem.GetInt("gLevel");
  if (levels.IsNone() || level >= levels.Count()) throw Refusal(1, "已经是最高级了");
  // The list holds totals, so what the gem already has is subtracted. At level 1 with 100
  // experience and an entry of 300 it takes 200 crystals, and the gem then stands at level 2 with
  // 300.
  int needed = levels.At(level).AsInt() - gem.GetInt("exp");
  if (crystals.GetInt("exp") < needed) throw Refusal(1, "宝石结晶不够");
  crystals.Set("exp", crystals.GetInt("exp") - needed);
  gem.Set("exp", levels.At(level));
  gem.Set("gLevel", level + 1);
  return BonDocument{{"myGems", gem}, {"myGemFind", BonDocument{{"changeExp", -needed}}}};
}

BonDocument DissolveGem(Call& call) {
  BonDocument gem = GemOf(call), crystals = call.me.EnsureBonDocument("myGemFind");
  BonArray levels = LevelsOf(call, gem);
  // Dissolving gives back the gem's experience and the first step on top: 300 experience and a
  // first step of 100 make 400. For a quality without steps only the experience comes back.
  int first = levels.IsNone() || levels.Count() == 0 ? 0 : levels.At(0).AsInt();
  crystals.Set("exp", crystals.GetInt("exp") + gem.GetInt("exp") + first);
  call.me["myGems"].AsBonDocument().Remove(gem["myGemId"].AsString());
  return BonDocument();
}

ROUTE_BY_NAME(gem_rig, "gs", "villagecp/gem/rig", PutOn)
ROUTE_BY_NAME(gem_take, "gs", "villagecp/gem/take", [](Call& call) {
  // Pet 0 means that nobody wears the gem.
  GemOf(call).Set("mypId", 0);
  return BonDocument();
})
ROUTE_BY_NAME(gem_exchangeOnSamePet, "gs", "villagecp/gem/exchangeOnSamePet", SwapOnPet)
ROUTE_BY_NAME(gem_exchange, "gs", "villagecp/gem/exchange", Replace)
ROUTE_BY_NAME(gem_upLvGem, "gs", "villagecp/gem/upLvGem", RaiseGem)
ROUTE_BY_NAME(gem_solution, "gs", "villagecp/gem/solution", DissolveGem)

// --- artifacts ---

constexpr int kStone = 900, kFirstKind = 121, kHighest = 15;

BonDocument ArtifactOf(Call& call) {
  BonDocument artifact = call.me["myArtifacts"][call.p["myartifactsId"].AsString()].AsBonDocument();
  if (artifact.IsNone()) throw Refusal(1, "找不到这件神器");
  return artifact;
}

BonDocument LevelRow(Call& call, int level) {
  for (const BonValue& row : call.world.Tables()["Artifacts"]["Level"].AsBonArray()) {
    if (row["aLevel"].AsInt() == level) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这个等级");
}

// Only the stones go into the reply, as refining and resolving change nothing else in the bag.
BonDocument Bag(Call& call) {
  return BonDocument{{Concat(kStone), call.me["myGiftStuff"][Concat(kStone)]}};
}

int NeededLevel(Call& call, const char* list, int slot) {
  auto levels = game::SplitInts(call.world.Tables()["Artifacts"][list].AsString(), '|');
  // A slot that the list doesn't have asks for a level that can't be reached, so an artifact of an
  // unknown kind stays locked.
  return slot >= 0 && slot < int(levels.size()) ? levels[size_t(slot)] : INT32_MAX;
}

BonDocument Allocate(Call& call) {
  BonDocument artifact = ArtifactOf(call);
  // The kind fixes the slot: 121 is slot 0, and 123 reads the third number of both level lists.
  int mypId = call.p.GetInt("mypId"), kind = artifact.GetInt("artifactsId"), slot = kind - kFirstKind;
  // Pet 0 takes the artifact off, which needs no checks.
  if (mypId != 0) {
    int petLevel = PetOf(call, mypId).GetInt("pLevel"), level = call.me.GetInt("level");
    bool isOpen =
        level >= NeededLevel(call, "needLevel", slot) && petLevel >= NeededLevel(call, "needPetLevel", slot);
    if (!isOpen) throw Refusal(1, "还没有解锁");
    for (const BonElement& element : call.me["myArtifacts"].AsBonDocument()) {
      if (element.value["mypId"].AsInt() == mypId && element.value["artifactsId"].AsInt() == kind)
        throw Refusal(1, "这里已经有神器了");
    }
  }
  artifact.Set("mypId", mypId);
  return BonDocument{{"myArtifacts", BonArray{artifact}}};
}

void PayForRefining(Call& call, const BonDocument& row, bool isSafe) {
  auto stones = game::SplitInts(row.GetString("stuff", "").view(), '|');
  // The number after the bar is the count: "900|3" costs three stones. Without it refining takes
  // none.
  int count = stones.size() > 1 ? stones[1] : 0;
  // The stones are checked before Pay and taken after it, so that a refusal for one part of the
  // price doesn't cost the other.
  if (call.me["myGiftStuff"][Concat(kStone)].AsInt() < count) throw Refusal(1, "精炼石不够");
  int diamonds = isSafe ? call.world.Tables()["Artifacts"]["safeFBPrice"].AsInt() : 0;
  Pay(call, {.gold = row.GetInt("gold"), .diamonds = diamonds, .crystals = row.GetInt("YueLi")});
  GainStuff(call.me, kStone, -count);
}

// With the insurance a failure costs no level.
BonDocument Refine(Call& call) {
  BonDocument artifact = ArtifactOf(call);
  int level = artifact.GetInt("artifactsLevel");
  if (level >= kHighest) throw Refusal(1, "已经是最高级了");
  BonDocument row = LevelRow(call, level);
  bool isSafe = call.p.GetInt("useSafe") == 1;
  // Paid before the draw, so a failure costs as much as a success.
  PayForRefining(call, row, isSafe);
  // "punish" is the level after a failure, not the number of levels lost. From level 7 with a
  // punish of 5, success leads to 8, failure to 5, and failure with the insurance leaves 7.
  int after = Chance(row.GetInt("chances")) ? level + 1 : isSafe ? level : row.GetInt("punish");
  BonDocument told;
  // A negative punish destroys the artifact. The client then gets its id with "del" instead of the
  // artifact itself.
  if (after < 0) {
    told = BonDocument{{"myArtifactsId", artifact["myArtifactsId"]}, {"act", "del"}};
    call.me["myArtifacts"].AsBonDocument().Remove(artifact["myArtifactsId"].AsString());
  } else {
    artifact.Set("artifactsLevel", after);
    told = artifact;
  }
  return BonDocument{{"myArtifacts", BonArray{told}}, {"myGiftStuff", Bag(call)}, {"user", Purse(call.me)}};
}

// The next closed row gets one of the attributes that the smithy knows for it.
BonDocument Unlock(Call& call) {
  BonDocument artifact = ArtifactOf(call);
  // BId is opened first, then CId; 0 means still closed. They draw from "hole2" and "hole3" of the
  // artifact's kind.
  bool isSecond = artifact.GetInt("BId") == 0;
  if (!isSecond && artifact.GetInt("CId") != 0) throw Refusal(1, "已经全部激活了");
  Pay(call, {.diamonds = call.world.Tables()["Artifacts"]["unlockFBPrice"].AsInt()});
  for (const BonValue& row : call.world.Tables()["Artifacts"]["Forge"].AsBonArray()) {
    if (row["id"].AsInt() != artifact.GetInt("artifactsId")) continue;
    auto choice = game::SplitInts(row[isSecond ? "hole2" : "hole3"].AsString(), ',');
    // Equal weights give each attribute in the list the same chance.
    int drawn = Draw(std::vector<int>(choice.size(), 1));
    if (drawn >= 0) artifact.Set(isSecond ? "BId" : "CId", choice[size_t(drawn)]);
  }
  return BonDocument{{"myArtifacts", BonArray{artifact}}, {"user", Purse(call.me)}};
}

BonDocument Resolve(Call& call) {
  BonDocument artifact = ArtifactOf(call);
  // The stones depend on the level, so it is read before the artifact is removed.
  GainStuff(call.me, kStone, LevelRow(call, artifact.GetInt("artifactsLevel")).GetInt("resolve"));
  call.me["myArtifacts"].AsBonDocument().Remove(artifact["myArtifactsId"].AsString());
  return BonDocument{{"myGiftStuff", Bag(call)}};
}

ROUTE_BY_NAME(artifacts_allocate, "gs", "villagecp/artifacts2/allocate", Allocate)
ROUTE_BY_NAME(artifacts_upLevel, "gs", "villagecp/artifacts2/upLevel", Refine)
ROUTE_BY_NAME(artifacts_unlock, "gs", "villagecp/artifacts2/unlock", Unlock)
ROUTE_BY_NAME(artifacts_resolve, "gs", "villagecp/artifacts2/resolve", Resolve)

}  // namespace
}  // namespace server
