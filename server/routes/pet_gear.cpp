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

BonDocument GemOf(Request& ask, const char* field = "myGemId") {
  BonDocument gem = ask.player["myGems"][ask.p[field].AsString()].AsBonDocument();
  if (gem.IsNone()) throw Refusal(1, "找不到这颗宝石");
  return gem;
}

BonDocument KindOf(Request& ask, const BonDocument& gem) {
  for (const BonValue& row : ask.world.Tables()["Gem"]["Item"].AsBonArray()) {
    if (row["GemId"].AsInt() == gem.GetInt("GemId")) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这种宝石");
}

BonArray LevelsOf(Request& ask, const BonDocument& gem) {
  return ask.world.Tables()["Gem"]["expUpLv"][KindOf(ask, gem)["Quality"].AsString()].AsBonArray();
}

// A pet wears one gem of each kind, and one in each slot; `leaving` goes away.
void CheckSlot(Request& ask, const BonDocument& gem, int mypId, int slot, int leaving = 0) {
  int level = PetOf(ask, mypId).GetInt("pLevel");
  if (slot < 0 || slot > 7 || level < (slot == 0 ? 1 : 10 * (slot + 1))) throw Refusal(1, "还没有解锁");
  String types = KindOf(ask, gem).GetString("MingGeType", "");
  for (const BonElement& element : ask.player["myGems"].AsBonDocument()) {
    BonDocument worn = element.value.AsBonDocument();
    if (worn.GetInt("mypId") != mypId || worn.GetInt("myGemId") == leaving) continue;
    if (worn.GetInt("index") == slot) throw Refusal(1, "这里已经有宝石了");
    for (std::string_view type :
         game::SplitFilled(KindOf(ask, worn).GetString("MingGeType", "").view(), ',')) {
      if (game::HasPiece(types, ',', type)) throw Refusal(1, "不能佩戴同类的宝石");
    }
  }
}

BonDocument PutOn(Request& ask) {
  BonDocument gem = GemOf(ask);
  CheckSlot(ask, gem, ask.p.GetInt("mypId"), ask.p.GetInt("index"));
  gem.Set("mypId", ask.p["mypId"]);
  gem.Set("index", ask.p["index"]);
  return BonDocument();
}

BonDocument SwapOnPet(Request& ask) {
  BonDocument a = GemOf(ask, "myGemId1"), b = GemOf(ask, "myGemId2");
  if (a.GetInt("mypId") != b.GetInt("mypId")) throw Refusal(1, "它们不在同一只怪兽身上");
  BonValue place = a["index"];
  a.Set("index", b["index"]);
  b.Set("index", place);
  return BonDocument();
}

BonDocument Replace(Request& ask) {
  BonDocument gem = GemOf(ask, "myGemId1"), worn = GemOf(ask, "myGemId2");
  CheckSlot(ask, gem, worn.GetInt("mypId"), worn.GetInt("index"), worn.GetInt("myGemId"));
  gem.Set("mypId", worn["mypId"]);
  gem.Set("index", worn["index"]);
  worn.Set("mypId", 0);
  return BonDocument();
}

// The reply tells the change; the client keeps the count of crystals.
BonDocument RaiseGem(Request& ask) {
  BonDocument gem = GemOf(ask), crystals = ask.player.EnsureBonDocument("myGemFind");
  BonArray levels = LevelsOf(ask, gem);
  int level = gem.GetInt("gLevel");
  if (levels.IsNone() || level >= levels.Count()) throw Refusal(1, "已经是最高级了");
  int needed = levels.At(level).AsInt() - gem.GetInt("exp");
  if (crystals.GetInt("exp") < needed) throw Refusal(1, "宝石结晶不够");
  crystals.Set("exp", crystals.GetInt("exp") - needed);
  gem.Set("exp", levels.At(level));
  gem.Set("gLevel", level + 1);
  return BonDocument{{"myGems", gem}, {"myGemFind", BonDocument{{"changeExp", -needed}}}};
}

BonDocument DissolveGem(Request& ask) {
  BonDocument gem = GemOf(ask), crystals = ask.player.EnsureBonDocument("myGemFind");
  BonArray levels = LevelsOf(ask, gem);
  int first = levels.IsNone() || levels.Count() == 0 ? 0 : levels.At(0).AsInt();
  crystals.Set("exp", crystals.GetInt("exp") + gem.GetInt("exp") + first);
  ask.player["myGems"].AsBonDocument().Remove(gem["myGemId"].AsString());
  return BonDocument();
}

ROUTE(gem_rig, "gs", "villagecp/gem/rig", PutOn)
ROUTE(gem_take, "gs", "villagecp/gem/take", [](Request& ask) {
  GemOf(ask).Set("mypId", 0);
  return BonDocument();
})
ROUTE(gem_exchangeOnSamePet, "gs", "villagecp/gem/exchangeOnSamePet", SwapOnPet)
ROUTE(gem_exchange, "gs", "villagecp/gem/exchange", Replace)
ROUTE(gem_upLvGem, "gs", "villagecp/gem/upLvGem", RaiseGem)
ROUTE(gem_solution, "gs", "villagecp/gem/solution", DissolveGem)

// --- artifacts ---

constexpr int kStone = 900, kFirstKind = 121, kHighest = 15;

BonDocument ArtifactOf(Request& ask) {
  BonDocument artifact = ask.player["myArtifacts"][ask.p["myartifactsId"].AsString()].AsBonDocument();
  if (artifact.IsNone()) throw Refusal(1, "找不到这件神器");
  return artifact;
}

BonDocument LevelRow(Request& ask, int level) {
  for (const BonValue& row : ask.world.Tables()["Artifacts"]["Level"].AsBonArray()) {
    if (row["aLevel"].AsInt() == level) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这个等级");
}

BonDocument Bag(Request& ask) {
  return BonDocument{{Concat(kStone), ask.player["myGiftStuff"][Concat(kStone)]}};
}

int NeededLevel(Request& ask, const char* list, int slot) {
  auto levels = game::SplitInts(ask.world.Tables()["Artifacts"][list].AsString(), '|');
  return slot >= 0 && slot < int(levels.size()) ? levels[size_t(slot)] : INT32_MAX;
}

BonDocument Allocate(Request& ask) {
  BonDocument artifact = ArtifactOf(ask);
  int mypId = ask.p.GetInt("mypId"), kind = artifact.GetInt("artifactsId"), slot = kind - kFirstKind;
  if (mypId != 0) {
    int petLevel = PetOf(ask, mypId).GetInt("pLevel"), level = ask.player.GetInt("level");
    bool isOpen =
        level >= NeededLevel(ask, "needLevel", slot) && petLevel >= NeededLevel(ask, "needPetLevel", slot);
    if (!isOpen) throw Refusal(1, "还没有解锁");
    for (const BonElement& element : ask.player["myArtifacts"].AsBonDocument()) {
      if (element.value["mypId"].AsInt() == mypId && element.value["artifactsId"].AsInt() == kind)
        throw Refusal(1, "这里已经有神器了");
    }
  }
  artifact.Set("mypId", mypId);
  return BonDocument{{"myArtifacts", BonArray{artifact}}};
}

void PayForRefining(Request& ask, const BonDocument& row, bool isSafe) {
  auto stones = game::SplitInts(row.GetString("stuff", "").view(), '|');
  int count = stones.size() > 1 ? stones[1] : 0;
  if (ask.player["myGiftStuff"][Concat(kStone)].AsInt() < count) throw Refusal(1, "精炼石不够");
  int diamonds = isSafe ? ask.world.Tables()["Artifacts"]["safeFBPrice"].AsInt() : 0;
  Pay(ask, {.gold = row.GetInt("gold"), .diamonds = diamonds, .crystals = row.GetInt("YueLi")});
  GainStuff(ask.player, kStone, -count);
}

// With the insurance a failure costs no level.
BonDocument Refine(Request& ask) {
  BonDocument artifact = ArtifactOf(ask);
  int level = artifact.GetInt("artifactsLevel");
  if (level >= kHighest) throw Refusal(1, "已经是最高级了");
  BonDocument row = LevelRow(ask, level);
  bool isSafe = ask.p.GetInt("useSafe") == 1;
  PayForRefining(ask, row, isSafe);
  int after = Chance(row.GetInt("chances")) ? level + 1 : isSafe ? level : row.GetInt("punish");
  BonDocument told;
  if (after < 0) {
    told = BonDocument{{"myArtifactsId", artifact["myArtifactsId"]}, {"act", "del"}};
    ask.player["myArtifacts"].AsBonDocument().Remove(artifact["myArtifactsId"].AsString());
  } else {
    artifact.Set("artifactsLevel", after);
    told = artifact;
  }
  return BonDocument{{"myArtifacts", BonArray{told}}, {"myGiftStuff", Bag(ask)}, {"user", Purse(ask.player)}};
}

// The next closed row gets one of the attributes that the smithy knows for it.
BonDocument Unlock(Request& ask) {
  BonDocument artifact = ArtifactOf(ask);
  bool isSecond = artifact.GetInt("BId") == 0;
  if (!isSecond && artifact.GetInt("CId") != 0) throw Refusal(1, "已经全部激活了");
  Pay(ask, {.diamonds = ask.world.Tables()["Artifacts"]["unlockFBPrice"].AsInt()});
  for (const BonValue& row : ask.world.Tables()["Artifacts"]["Forge"].AsBonArray()) {
    if (row["id"].AsInt() != artifact.GetInt("artifactsId")) continue;
    auto choice = game::SplitInts(row[isSecond ? "hole2" : "hole3"].AsString(), ',');
    int drawn = Draw(std::vector<int>(choice.size(), 1));
    if (drawn >= 0) artifact.Set(isSecond ? "BId" : "CId", choice[size_t(drawn)]);
  }
  return BonDocument{{"myArtifacts", BonArray{artifact}}, {"user", Purse(ask.player)}};
}

BonDocument Resolve(Request& ask) {
  BonDocument artifact = ArtifactOf(ask);
  GainStuff(ask.player, kStone, LevelRow(ask, artifact.GetInt("artifactsLevel")).GetInt("resolve"));
  ask.player["myArtifacts"].AsBonDocument().Remove(artifact["myArtifactsId"].AsString());
  return BonDocument{{"myGiftStuff", Bag(ask)}};
}

ROUTE(artifacts_allocate, "gs", "villagecp/artifacts2/allocate", Allocate)
ROUTE(artifacts_upLevel, "gs", "villagecp/artifacts2/upLevel", Refine)
ROUTE(artifacts_unlock, "gs", "villagecp/artifacts2/unlock", Unlock)
ROUTE(artifacts_resolve, "gs", "villagecp/artifacts2/resolve", Resolve)

}  // namespace
}  // namespace server
