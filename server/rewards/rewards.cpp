/*
 * Turns a reward text into things in the player's record. Grant cuts the text into entries and
 * passes them to Give, which books them by kind: currencies through FieldOf and Gain, stuff
 * through GainStuff, and the rest as records with ids of their own. What the client has to show is
 * gathered in one reply document on the way.
 */
#include "server/rewards/rewards.h"

#include <algorithm>

#include "core/text/split.h"
#include "server/draws.h"
#include "server/pets/pets.h"

namespace server {
namespace {

using game::Concat;

// One of those that the smithy gives to artifacts of this kind.
int FirstAttribute(const World& world, int kind) {
  auto choice = game::SplitInts(world.Row("Artifacts.Forge", "id", kind).GetString("hole1", "").view(), ',');
  return choice.empty() ? 0 : Random::Pick(choice);
}

// The meaning of what depends on the kind: an amount for currencies and gemexp, an id for the
// others. In "diamond:100" it is 100 diamonds, in "stuff:905,3" it is stuff 905, three times. The
// count matters only to stuff and pets, and an unknown kind gives nothing.
void Give(Call& call, const std::string& kind, int what, int count, BonDocument& reply) {
  BonDocument player = call.me;
  if (const char* currency = FieldOf(kind)) return Gain(player, currency, what);
  auto add = [&](const char* list, const BonDocument& record) {
    if (!reply.Contains(list)) reply.Set(list, BonArray());
    reply[list].AsBonArray().Add(record);
  };
  if (kind == "stuff") {
    GainStuff(player, what, count);
  } else if (kind == "gemexp") {
    BonDocument hunt = player.EnsureBonDocument("myGemFind");
    Gain(hunt, "exp", what);
    // The reply tells the new total, not what was added.
    reply.Set("myGemFind", BonDocument{{"exp", hunt["exp"]}});
  } else if (kind == "pet") {
    add("mypets", WinPet(call, what, count));
  } else if (kind == "gem") {
    int id = World::NextId(player, "gem");
    BonDocument gem{{"myGemId", id}, {"GemId", what}, {"gLevel", 1}, {"exp", 0}, {"mypId", 0}};
    player.EnsureBonDocument("myGems").Set(Concat(id), gem);
    add("myGems", gem);
  } else if (kind == "arti") {
    int id = World::NextId(player, "artifact");
    BonDocument artifact{{"myArtifactsId", id}, {"artifactsId", what}, {"artifactsLevel", 1}, {"mypId", 0}};
    artifact.Set("AId", FirstAttribute(call.world, what));
    player.EnsureBonDocument("myArtifacts").Set(Concat(id), artifact);
    add("myArtifacts", artifact);
  } else if (kind == "build") {
    if (!player.Contains("mybuildingsStore")) player.Set("mybuildingsStore", BonArray());
    BonArray store = player["mybuildingsStore"].AsBonArray();
    store.Add(BonDocument{{"id", World::NextId(player, "store")}, {"bId", what}, {"dateline", Now()}});
    // The client gets the whole store here, not just the new building.
    reply.Set("mybuildingsStore", store);
  }
}

}  // namespace

// A kind keeps its place as long as there is some of it: the client's bag has it there, too.
void GainStuff(BonDocument player, int id, int count) {
  BonDocument bag = player.EnsureBonDocument("myGiftStuff");
  String kind = Concat(id);
  int before = bag.GetInt(kind), held = before + count;
  // Refused before the bag is touched. Taking is a gain with a negative count.
  if (held < 0) throw Refusal(1, "材料不够");
  std::vector<BonElement> behind;
  // Gathers what stands behind the kind, to add it again after Set in the old order. In a bag of
  // a, b, c, d a change to b gathers d and c, then adds c and d. With none held before there is no
  // place to keep; with some held the name is in the bag, so the search ends there.
  for (int i = bag.Count() - 1; before > 0 && !(bag.At(i).name == kind); --i) behind.push_back(bag.At(i));
  bag.Set(kind, held);
  for (size_t i = behind.size(); i > 0; --i) bag.Add(behind[i - 1]);
}

BonDocument Grant(Call& call, const String& rewards) {
  BonDocument reply;
  for (std::string_view entry : game::Split(rewards.view(), '|')) {
    auto parts = game::Split(entry, ':');
    if (parts.size() < 2) continue;
    auto numbers = game::SplitInts(parts[1], ',');
    if (numbers.empty()) continue;
    // A missing count means one, so "pet:10101" gives a single pet.
    Give(call, game::ToLower(game::Trim(parts[0])), numbers[0], numbers.size() > 1 ? numbers[1] : 1, reply);
  }
  return reply;
}

}  // namespace server
