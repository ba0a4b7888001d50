/*
 * Keeps the world's couples and proposals, both stored in the marriages document under their
 * numbers. Propose files an open proposal; Refuse closes it, while Agree also unites the two and
 * settles whatever else was open for them. CoupleSeenBy and WeddingOf turn the stored records into
 * what the client is shown. Records are edited in place through the documents handed around, so a
 * change made by GainIntimacy or Close needs no storing afterwards.
 */
#include "server/marriage/marriage.h"

#include <algorithm>

#include "core/random.h"
#include "server/purchases/diamond_log.h"

namespace server {

using game::Concat;

// --- couples ---

// Some neighbours found each other long ago.
BonDocument Couples(World& world) {
  constexpr int kGoldRing = 2, kClose = 6;
  BonDocument marriages = world.Marriages();
  if (marriages.Contains("couples")) return marriages["couples"].AsBonDocument();
  // The entry must exist before the loop: Unite calls Couples again, and without it the filling
  // would start over without end.
  BonDocument couples = marriages.EnsureBonDocument("couples");
  for (const BonValue& row : world.People()["couples"].AsBonArray()) {
    int uId1 = row["uId1"].AsInt(), uId2 = row["uId2"].AsInt();
    BonDocument couple = Unite(world, uId1, uId2, kGoldRing);
    // Unite leaves a couple engaged, but these have their wedding behind them.
    couple.Set("state", int(kMarried));
    couple.Set("wSize", row["size"]);
    couple.Set("vows", BonDocument{{Concat(uId1), row["vow1"]}, {Concat(uId2), row["vow2"]}});
    // PlanFeast picks its hosts by this mark; couples made by Agree don't carry it.
    couple.Set("feasts", true);
    for (const BonValue& kind : world.Tables()["couplePet"].AsBonArray()) {
      if (kind["reqLv"].AsInt() <= kClose) NewCouplePet(world, couple, kind["Id"].AsInt());
    }
  }
  return couples;
}

// Fails the request if the number is gone. That also happens to a couple that still exists, since
// PlanFeast gives its host a new number.
BonDocument CoupleBy(World& world, int cId) {
  BonDocument couple = Couples(world)[Concat(cId)].AsBonDocument();
  Need(!couple.IsNone(), "他们已经不在一起了");
  return couple;
}

// Searches both sides of each couple and returns none for a single, so callers must test for that
// or use MyCouple.
BonDocument CoupleOf(World& world, int uId) {
  for (const BonElement& element : Couples(world)) {
    if (element.value["uId1"].AsInt() == uId || element.value["uId2"].AsInt() == uId)
      return element.value.AsBonDocument();
  }
  return nullptr;
}

BonDocument MyCouple(Call& call) {
  BonDocument couple = CoupleOf(call.world, call.uId());
  Need(!couple.IsNone(), "你还没有爱心伙伴");
  return couple;
}

// uId must be one of the two, as anybody else gets uId1. For no couple at all the result is 0.
int PartnerIn(const BonDocument& couple, int uId) {
  return couple.GetInt(couple.GetInt("uId1") == uId ? "uId2" : "uId1");
}

// The counter only rises, so the number of a separated couple isn't used again. Numbers start at
// 1, which leaves 0 to mean "no couple" in CoupleSeenBy.
int NextCouple(World& world) {
  BonDocument marriages = world.Marriages();
  marriages.Set("lastCouple", marriages.GetInt("lastCouple") + 1);
  return marriages.GetInt("lastCouple");
}

// The couple starts engaged, at level 1 and with no wedding; HoldWeddings makes it married once a
// booked wedding begins.
BonDocument Unite(World& world, int uId1, int uId2, int ring, int time) {
  int cId = NextCouple(world);
  BonDocument couple{{"cId", cId},   {"uId1", uId1},  {"uId2", uId2},
                     {"ring", ring}, {"cTime", time}, {"state", int(kEngaged)},
                     {"lv", 1},      {"exp", 0},      {"wState", int(kNoWedding)},
                     {"wSize", 0},   {"wsTime", 0},   {"wMoney", 0}};
  Couples(world).Set(Concat(cId), couple);
  return couple;
}

// Only the entry goes. PlanFeast relies on this: it keeps the document and files it again under
// another number.
void Separate(World& world, const BonDocument& couple) {
  Couples(world).Remove(couple["cId"].AsString().view());
}

static int NeededIntimacy(int level) {
  return 10 * level;
}

// exp holds only the points since the last level, and one gain may cross several. At level 1 with
// 5 points, 30 more make 35: 10 are spent for level 2 and 20 for level 3, leaving 5.
void GainIntimacy(BonDocument couple, int points) {
  int level = couple.GetInt("lv"), held = couple.GetInt("exp") + points;
  for (; held >= NeededIntimacy(level); ++level) held -= NeededIntimacy(level);
  couple.Set("lv", level);
  couple.Set("exp", held);
}

// --- how others see them ---

// A neighbour's is always the same; players may write theirs.
static String VowOf(World& world, const BonDocument& couple, int uId) {
  String vow = couple["vows"][Concat(uId)].AsString();
  if (!vow.IsEmpty()) return vow;
  if (!IsNeighbour(world.Player(uId))) return "愿和你一起，看遍四季。";
  // Seeding with the uId makes the pick repeat for each neighbour, so the vow needn't be stored.
  game::Random::Replay same{uint32_t(uId)};
  return game::Random::Pick(world.People()["vows"].AsBonArray())["text"].AsString();
}

// Counts those who gave something, and neighbours, who drop in one after the other.
int GuestsOf(const BonDocument& couple) {
  constexpr int kNeighbours[] = {8, 20, 40};
  // Held between 0 and the full length: nobody has come before the start, and the number stops
  // growing at the end. Halfway through a wedding of size 1, 10 of its 20 neighbours are there.
  int since = std::clamp(Now() - couple.GetInt("wsTime"), 0, kWeddingLasts);
  int most = kNeighbours[std::clamp(couple.GetInt("wSize"), 0, 2)];
  bool isHeld = couple.GetInt("wState") != kNoWedding;
  return couple["guests"].AsBonDocument().Count() + (isHeld ? most * since / kWeddingLasts : 0);
}

BonDocument CoupleSeenBy(World& world, const BonDocument& player) {
  int uId = player.GetInt("uId");
  BonDocument couple = CoupleOf(world, uId);
  // A single gets zeros rather than nothing, so TellCouple has an answer for everybody.
  if (couple.IsNone()) return {{"cId", 0}, {"uId", 0}};
  int partnerId = PartnerIn(couple, uId);
  BonDocument partner = Base(PlayerBy(world, partnerId)), seen;
  for (const char* shared :
       {"cId", "ring", "cTime", "state", "lv", "exp", "wsTime", "wSize", "wState", "wMoney"})
    seen.Set(shared, couple[shared]);
  for (const char* own : {"uId", "uName", "sex", "uAvatar", "lastLogin"}) seen.Set(own, partner[own]);
  seen.Set("sId", partner["serverId"]);
  seen.Set("uLv", partner["level"]);
  seen.Set("expMax", NeededIntimacy(couple.GetInt("lv")));
  // The first vow here is that of the player looked at, the second the partner's. In WeddingOf
  // they follow uId1 and uId2 instead.
  seen.Set("wDesc1", VowOf(world, couple, uId));
  seen.Set("wDesc2", VowOf(world, couple, partnerId));
  seen.Set("wpCount", GuestsOf(couple));
  return seen;
}

void TellCouple(Call& call) {
  call.reply.Set("myCouple", CoupleSeenBy(call.world, call.me));
}

BonDocument WeddingOf(World& world, const BonDocument& couple) {
  BonDocument one = PlayerBy(world, couple.GetInt("uId1")), other = PlayerBy(world, couple.GetInt("uId2"));
  return {{"cId", couple["cId"]},
          {"wsTime", couple["wsTime"]},
          {"weTime", couple.GetInt("wsTime") + kWeddingLasts},
          {"wSize", couple["wSize"]},
          {"wDesc1", VowOf(world, couple, one.GetInt("uId"))},
          {"wDesc2", VowOf(world, couple, other.GetInt("uId"))},
          {"wpCount", GuestsOf(couple)},
          {"uAvatar1", one["uAvatar"]},
          {"uAvatar2", other["uAvatar"]},
          {"uName1", one["uName"]},
          {"uName2", other["uName"]}};
}

// --- proposals ---

BonDocument Proposals(World& world) {
  return world.Marriages().EnsureBonDocument("proposals");
}

// The direction counts, and so does the state: a proposal already answered doesn't stand in the
// way of a new one.
bool HasProposed(World& world, int from, int to) {
  for (const BonElement& each : Proposals(world)) {
    bool isMeant = each.value["uId1"].AsInt() == from && each.value["uId2"].AsInt() == to;
    if (isMeant && each.value["state"].AsInt() == kUnanswered) return true;
  }
  return false;
}

// Takes no payment for the ring; that is up to the caller. LetSomebodyPropose charges nothing for
// its suitor.
BonDocument Propose(Call& call, const BonDocument& from, const BonDocument& to, const String& message,
                    int ring) {
  BonDocument marriages = call.world.Marriages();
  int id = marriages.GetInt("lastProposal") + 1;
  marriages.Set("lastProposal", id);
  BonDocument proposal{{"Id", id},
                       {"time", Now()},
                       {"sId1", from["serverId"]},
                       {"uId1", from["uId"]},
                       {"uName1", from["uName"]},
                       {"uAvatar1", from["uAvatar"]},
                       {"sId2", to["serverId"]},
                       {"uId2", to["uId"]},
                       {"uName2", to["uName"]},
                       {"uAvatar2", to["uAvatar"]},
                       {"msg", message},
                       {"state", int(kUnanswered)},
                       {"ring", ring}};
  Proposals(call.world).Set(Concat(id), proposal);
  // Rings count from 1 in a proposal but from 0 in the news, so gold, 2, is sent as 1.
  SpreadNews(call.world, "Propose", from, to, {{"ring", ring - 1}});
  // The number goes along with the message so that Close can find it and take it back.
  SendSystemMessage(to, Concat(from.GetString("uName"), "想和你结为爱心伙伴。"), kProposal,
                    {{kProposalId, id}});
  return proposal;
}

static void GiveBackRing(World& world, const BonDocument& proposal) {
  BonDocument from = PlayerBy(world, proposal.GetInt("uId1"));
  // The price is read from the tables now, not from the proposal, so a changed table also changes
  // what open proposals give back.
  int price = world.Tables()["couple"]["ringFBs"][proposal.GetInt("ring") - 1].AsInt();
  // Neighbours paid nothing, so they get nothing back.
  if (!IsNeighbour(from)) GiveBackDiamonds(from, price, proposal.GetInt("time"), "user/couple/propose");
}

static void Close(World& world, BonDocument proposal, ProposalState state) {
  proposal.Set("state", int(state));
  TakeBack(PlayerBy(world, proposal.GetInt("uId2")), kProposal, kProposalId, proposal.GetInt("Id"));
}

// The time is when the answer counts as given, which for a neighbour may be earlier than now. The
// news names the one who refused first, so that the letter reaches the one who asked.
void Refuse(World& world, BonDocument proposal, int time) {
  Close(world, proposal, kRefused);
  GiveBackRing(world, proposal);
  SpreadNews(world, "RefusePropose", PlayerBy(world, proposal.GetInt("uId2")),
             PlayerBy(world, proposal.GetInt("uId1")), BonDocument(), time);
}

// This also settles all other proposals to or by either of the two.
void Agree(World& world, BonDocument proposal, int time) {
  int uId1 = proposal.GetInt("uId1"), uId2 = proposal.GetInt("uId2");
  Unite(world, uId1, uId2, proposal.GetInt("ring"), time);
  // This has to come before the loop, which would otherwise find the accepted proposal still open
  // and give its ring back.
  Close(world, proposal, kTaken);
  for (const BonElement& element : Proposals(world)) {
    BonDocument other = element.value.AsBonDocument();
    auto isOne = [&](const char* side) { return other.GetInt(side) == uId1 || other.GetInt(side) == uId2; };
    // If 1 and 2 unite, open proposals from 2 to 1 and from 3 to 2 are both closed and their rings
    // refunded; one from 3 to 4 stays open.
    if (other.GetInt("state") != kUnanswered || !(isOne("uId1") || isOne("uId2"))) continue;
    Close(world, other, kTaken);
    GiveBackRing(world, other);
  }
  SpreadNews(world, "AgreePropose", PlayerBy(world, uId2), PlayerBy(world, uId1), BonDocument(), time);
}

}  // namespace server
