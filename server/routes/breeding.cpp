// The hatchery, and what one pet passes on to another.
#include <algorithm>

#include "core/text/split.h"
#include "server/draws.h"
#include "server/island.h"
#include "server/pets.h"

namespace server {
namespace {

using game::Concat;

// --- the hatchery ---

constexpr int kCells = 4, kBlessed = 100;

// One document holds the four cells side by side, with the number in the field's name: cell 2 has
// "status2", "pId2" and "cdEndTime2".
std::string Field(const char* name, int cell) {
  return Concat(name, cell);
}

int CellOf(Call& call) {
  // Cells count from 1. The number comes from the client and becomes part of a field name, so it
  // is checked before Field uses it.
  int cell = call.p.GetInt("cellIndex");
  if (cell < 1 || cell > kCells) throw Refusal(1, "没有这个蛋位");
  return cell;
}

// "10102:60;10105:25": species and how likely each is. One of them, or 0. `least`: how rare it is, if one of
// them is.
int DrawOffspring(const World& world, const BonDocument& species, int least) {
  std::vector<int> children, weights;
  for (std::string_view entry : game::SplitFilled(species.GetString("breed", "").view(), ';')) {
    auto pair = game::SplitInts(entry, ':');
    if (pair.size() < 2) continue;
    children.push_back(pair[0]);
    weights.push_back(pair[1]);
  }
  auto isRare = [&](int child) { return world.Row("pet", "pId", child).GetInt("rare") >= least; };
  // The rare ones push out the others only if there is at least one. With least 2 and
  // "10102:60;10105:25", where only 10105 is rare enough, the weights become 0 and 25; where
  // neither is, they stay 60 and 25.
  if (std::any_of(children.begin(), children.end(), isRare)) {
    for (size_t i = 0; i < children.size(); ++i) weights[i] *= isRare(children[i]);
  }
  int drawn = Draw(weights);
  // A negative draw means that there was nothing to choose from, which Breed takes as a pair
  // without offspring.
  return drawn < 0 ? 0 : children[size_t(drawn)];
}

BonDocument Breed(Call& call) {
  int cell = CellOf(call);
  BonDocument hatchery = call.me.EnsureBonDocument("myBreed");
  // The cell has to be unlocked and without an egg; status goes to 1 here and back to 0 in Claim.
  if (hatchery.GetInt(Field("cell", cell)) == 0 || hatchery.GetInt(Field("status", cell)) != 0)
    throw Refusal(1, "这个蛋位不能用");
  BonDocument parents[] = {PetOf(call, call.p.GetInt("id1")), PetOf(call, call.p.GetInt("id2"))};
  int highest = call.world.Tables()["Breed"]["breedLv"][hatchery["bLv"].AsString()].AsInt();
  for (const BonDocument& parent : parents) {
    if (call.world.Row("pet", "pId", parent.GetInt("pId")).GetInt("rare") > highest)
      throw Refusal(1, "繁殖中心的等级还不够");
  }
  // One parent, drawn evenly, decides alone what can hatch: only its breed list is used, and the
  // handbook files the child under it.
  int parent = parents[Between(0, 1)].GetInt("pId");
  int least = hatchery.GetInt("breedTimes") == 0 ? 2 : 0;  // the first egg is a pleasant surprise
  int child = DrawOffspring(call.world, call.world.Row("pet", "pId", parent), least);
  // Checked before the first write, so a refused pair leaves the cell free.
  if (parents[0].GetInt("mypId") == parents[1].GetInt("mypId") || child == 0)
    throw Refusal(1, "它们不能繁殖");
  hatchery.Set(Field("status", cell), 1);
  hatchery.Set(Field("pId", cell), child);
  hatchery.Set(Field("pIdParent", cell), parent);
  hatchery.Set(Field("cdEndTime", cell), Now() + call.world.Tables()["Breed"]["breedTime"].AsInt());
  // Counted when the egg is laid, so during the wait for the first egg this is already 1. Claim
  // and EndWait therefore test for at most 1.
  hatchery.Set("breedTimes", hatchery.GetInt("breedTimes") + 1);
  return BonDocument{{"pId", child}, {"myBreed", hatchery}};
}

// The handbook of the hatchery, {"10101":[10102]}.
void NoteOffspring(BonDocument hatchery, int parent, int child) {
  String text = hatchery.GetString("breed", "");
  BonDocument known = text.IsEmpty() ? BonDocument() : BonDocument::FromJsonString(text.str());
  std::string key = Concat(parent);
  if (!known.Contains(key)) known.Set(key, BonArray());
  // This has to be the list inside known, since the text below is made from known after the child
  // is added.
  BonArray children = known[key].AsBonArray();
  for (const BonValue& each : children) {
    if (each.AsInt() == child) return;
  }
  children.Add(child);
  hatchery.Set("breed", known.ToJsonString());
}

// Some eggs are empty and leave a blessing; with a full one the next egg is never empty.
BonDocument Claim(Call& call) {
  int cell = CellOf(call);
  BonDocument hatchery = call.me.EnsureBonDocument("myBreed"), luck = call.me.EnsureBonDocument("myLuck");
  bool isReady =
      hatchery.GetInt(Field("status", cell)) != 0 && hatchery.GetInt(Field("cdEndTime", cell)) <= Now();
  if (!isReady) throw Refusal(1, "还没有孵化");
  int child = hatchery.GetInt(Field("pId", cell)), parent = hatchery.GetInt(Field("pIdParent", cell));
  int blessing = luck.GetInt("breed");
  bool isFirst = hatchery.GetInt("breedTimes") <= 1, isFull = blessing >= kBlessed;
  // The cell is free again whether or not a pet comes out.
  hatchery.Set(Field("status", cell), 0);
  BonDocument reply{{"pIdParent", parent}};
  // The first egg and a full blessing skip the chance. An empty egg adds 15 to 30, so a blessing
  // that starts at 0 is full after four to seven of them.
  if (isFirst || isFull || Chance(60)) {
    reply.Set("newPets", WinPet(call, child));
    reply.Set("myPetsOnce", call.me["myPetsOnce"]);
    // Only a full blessing is used up; a pet that comes by luck before that leaves it as it was.
    if (isFull) luck.Set("breed", 0);
  } else {
    luck.Set("breed", std::min(kBlessed, blessing + Between(15, 30)));
  }
  // The handbook gets the child even if the egg was empty.
  NoteOffspring(hatchery, parent, child);
  reply.Set("myBreed", hatchery);
  reply.Set("myLuck", luck);
  return reply;
}

// The first egg ends its wait for nothing, so that a newcomer sees what comes out.
BonDocument EndWait(Call& call) {
  std::string end = Field("cdEndTime", CellOf(call));
  BonDocument hatchery = call.me.EnsureBonDocument("myBreed");
  int left = hatchery.GetInt(end) - Now();
  // This matters only to a request for a free end; one that isn't free pays, however short the
  // wait is.
  bool isShort = left <= call.world.Tables()["freeCDTime"].AsInt() || hatchery.GetInt("breedTimes") <= 1;
  if (call.p["isFree"].AsBoolean() && !isShort) throw Refusal(1, "还要等一等");
  // There is no free last part here, but a wait that is already over costs 0, as HurryPrice gives
  // 0 for 0 seconds or less.
  if (!call.p["isFree"].AsBoolean()) Pay(call, {.diamonds = HurryPrice(call.world, "breed", left, false)});
  // An end of 0 lies in the past, which is what Claim asks for. The status stays, so the egg still
  // has to be claimed.
  hatchery.Set(end, 0);
  return BonDocument{{"myBreed", hatchery}, {"user", Purse(call.me)}};
}

BonDocument OpenCell(Call& call) {
  std::string wanted = Field("cell", CellOf(call));
  BonDocument hatchery = call.me.EnsureBonDocument("myBreed");
  if (hatchery.GetInt(wanted) != 0) throw Refusal(1, "已经解锁了");
  int open = 0;
  // The price goes by how many cells are open, not by which one is asked for. With two open, the
  // row with index 3 is charged for cell 3 and cell 4 alike.
  for (int cell = 1; cell <= kCells; ++cell) open += hatchery.GetInt(Field("cell", cell)) != 0;
  for (const BonValue& row : call.world.Tables()["Breed"]["CellFBPrice"].AsBonArray()) {
    if (row["index"].AsInt() == open + 1) Pay(call, {.diamonds = row["FBMoney"].AsInt()});
  }
  // Comes after Pay, so that a refused payment leaves the cell locked.
  hatchery.Set(wanted, 1);
  return BonDocument{{"myBreed", hatchery}, {"user", Purse(call.me)}};
}

// --- succession ---

// The better of what a pet has and what it gets.
BonDocument Talents(const BonDocument& from, const BonDocument& to, int lost) {
  // Works on a copy, so the receiver keeps its talents until Succeed stores the result. The loop
  // runs over the receiver's own talents, so those that only the giver has are not passed on. With
  // 2 lost, a giver's level 9 raises a 5 to 7, while a Color passes without loss.
  BonDocument raised = CopyOf(to["petGift"].AsBonDocument());
  for (const BonElement& element : raised) {
    BonDocument talent = element.value.AsBonDocument();
    BonValue passed = from["petGift"][element.name];
    talent.Set("Level", std::max(talent.GetInt("Level"), passed["Level"].AsInt() - lost));
    talent.Set("Color", std::max(talent.GetInt("Color"), passed["Color"].AsInt()));
  }
  return raised;
}

// The place in the table serves as the contract's rank, so the order of the rows matters. A pet
// without a contract, or with one that isn't listed, counts as the first row.
int ContractPlace(Call& call, int mypId) {
  int held = call.me["myContract"][Concat(mypId)]["contractId"].AsInt(), place = 0;
  for (const BonValue& row : call.world.Tables()["Contract"].AsBonArray()) {
    if (row["contractId"].AsInt() == held) return place;
    ++place;
  }
  return 0;
}

void PassContract(Call& call, int from, int to, int lost, BonDocument reply) {
  // With 2 lost, a giver at place 5 lifts a receiver from place 1 to 3. The receiver's own place
  // is at least 0, so the index can't go negative.
  int place = std::max(ContractPlace(call, to), ContractPlace(call, from) - lost);
  BonValue id = call.world.Tables()["Contract"][place]["contractId"];
  BonDocument contract{{"uId", call.uId()}, {"mypId", to}, {"contractId", id}};
  call.me.EnsureBonDocument("myContract").Set(Concat(to), contract);
  reply.Set("ContractId_B", id);
}

// Diamonds for each started block of levels; gold and crystals for each whole one.
void PayForSuccession(Call& call, const BonDocument& rule, int level, bool isPaid, BonDocument reply) {
  // At level 25 with blocks of 10, three are started and two are whole. An M below 1 counts as 1,
  // which keeps the division valid.
  int block = std::max(1, rule.GetInt("M")), started = (level + block - 1) / block, whole = level / block;
  int diamonds = isPaid ? rule.GetInt("N") * started : 0;
  int gold = isPaid ? 0 : rule.GetInt("N") * whole, crystals = isPaid ? 0 : rule.GetInt("O") * whole;
  Pay(call, {.gold = gold, .diamonds = diamonds, .crystals = crystals});
  reply.Set("FBAmt", diamonds);
  reply.Set("Amt", gold);
  reply.Set("YueLi", crystals);
}

BonDocument Succeed(Call& call) {
  BonDocument a = PetOf(call, call.p.GetInt("mypId_A")), b = PetOf(call, call.p.GetInt("mypId_B"));
  BonDocument speciesA = call.world.Row("pet", "pId", a.GetInt("pId")),
              speciesB = call.world.Row("pet", "pId", b.GetInt("pId"));
  // A pet passes on once and receives once: Succession marks a giver and Inherit a receiver, both
  // set further down. The two marks are separate, so a pet that has received can still give later.
  bool fits = a.GetInt("mypId") != b.GetInt("mypId") && a.GetInt("Succession") == 0 &&
              b.GetInt("Inherit") == 0 && speciesA.GetInt("ZhiYeId") == speciesB.GetInt("ZhiYeId");
  if (!fits) throw Refusal(1, "它们之间不能传承");
  bool isPaid = call.p.GetInt("FBAmt") > 0;
  BonDocument rule =
      call.world.Tables()["Succession"][isPaid ? "FBSuccession" : "Succession"].AsBonDocument();
  BonDocument reply{{"mypId_A", a["mypId"]}, {"mypId_B", b["mypId"]}};
  int level = a.GetInt("pLevel"), loss = rule.GetInt("pLevel_B");
  // Paid before either pet is changed, so a lack of money leaves both as they were.
  PayForSuccession(call, rule, level, isPaid, reply);
  // pLevel_B is read in two ways: as levels lost when diamonds are paid, else as a percentage
  // kept. From level 40, a paid loss of 5 passes 35, and an unpaid 80 passes 32.
  int passed = isPaid ? level - loss : level * loss / 100;
  // Has to come before the new level is set, since afterwards passed could no longer be the higher
  // one. A receiver that keeps its level keeps its points, too.
  if (passed > b.GetInt("pLevel")) b.Set("pLevelExp", 0);
  b.Set("pLevel", std::max(passed, b.GetInt("pLevel")));
  b.Set("petGift", Talents(a, b, rule.GetInt("gLevel_B")));
  for (const char* trained : {"WuLi", "JueJi", "FaShu"}) {
    // With a rule of 50, a giver's 200 passes 100; a receiver that already has 120 keeps it.
    b.Set(trained, std::max(b.GetInt(trained), a.GetInt(trained) * rule.GetInt(trained) / 100));
    reply.Set(Concat(trained, "_B"), b[trained]);
  }
  a.Set("Succession", b["pId"]);
  b.Set("Inherit", a["pId"]);
  PassContract(call, a.GetInt("mypId"), b.GetInt("mypId"), rule.GetInt("contract"), reply);
  reply.Set("pLevel_B", b["pLevel"]);
  reply.Set("pLevelExp_B", b["pLevelExp"]);
  reply.Set("petGift_B", BonDocument{{"petGift", b["petGift"]}});
  return reply;
}

ROUTE_BY_NAME(breed_breed, "gs", "villagecp/breed/breed", Breed)
ROUTE_BY_NAME(breed_claim, "gs", "villagecp/breed/claim", Claim)
ROUTE_BY_NAME(breed_clearcd, "gs", "villagecp/breed/clearcd", EndWait)
ROUTE_BY_NAME(breed_opencell, "gs", "villagecp/breed/opencell", OpenCell)
ROUTE_BY_NAME(succession, "gs", "villagecp/succession/succession", Succeed)

}  // namespace
}  // namespace server
