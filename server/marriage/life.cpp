// What happens to couples while nobody looks: news, neighbours' doings, weddings that begin and end.
#include <algorithm>

#include "data/rules/couples.h"
#include "server/day.h"
#include "server/marriage/marriage.h"
#include "server/rewards/rewards.h"

namespace server {

using game::Concat;

// --- what everybody hears ---

static BonDocument News(int id, const char* what, const BonDocument& who, const BonDocument& other,
                        const BonDocument& more) {
  BonDocument args{{"sId1", who["serverId"]},   {"uId1", who["uId"]},   {"uName1", who["uName"]},
                   {"sId2", other["serverId"]}, {"uId2", other["uId"]}, {"uName2", other["uName"]}};
  for (const BonElement& element : more) args.Add(element);
  return {{"Id", id}, {"cTime", Now()}, {"eTime", Now() + kDay}, {"type", what}, {"args", args}};
}

// A device forgets the news when the game ends; a letter stays.
static void WriteTo(const BonDocument& other, const char* what, const BonDocument& who, int time) {
  constexpr std::pair<std::string_view, const char*> kWords[] = {
      {"AgreePropose", "答应了你的求婚。"},
      {"RefusePropose", "婉拒了你的求婚，买戒指的钻石已经退还。"},
      {"RemoveEngagement", "解除了你们的婚约。"},
      {"Divorce", "和你分开了。"}};
  for (auto [news, words] : kWords) {
    if (news == what) SendSystemMessage(other, Concat(who.GetString("uName"), words), 1, nullptr, time);
  }
}

void SpreadNews(World& world, const char* what, const BonDocument& who, const BonDocument& other,
                const BonDocument& more, int time) {
  constexpr int kKept = 60;
  WriteTo(other, what, who, time);
  BonDocument marriages = world.Marriages();
  if (!marriages.Contains("news")) marriages.Set("news", BonArray());
  int id = marriages.GetInt("lastNews") + 1;
  marriages.Set("lastNews", id);
  BonArray news = marriages["news"].AsBonArray();
  news.Add(News(id, what, who, other, more));
  while (news.Count() > kKept) news.RemoveAt(0);
}

// A newcomer has enough to see on his first day, however late it began.
static bool IsNewcomer(const Call& call) {
  constexpr int kNight = 8 * kHour;
  int came = call.me.GetInt("registerDate");
  return came >= call.world.TodaySince() || came + kNight > Now();
}

static bool IsInvited(const Call& call, const BonDocument& couple) {
  if (couple["feasts"].AsBoolean() && IsNewcomer(call)) return false;
  int uId1 = couple.GetInt("uId1"), uId2 = couple.GetInt("uId2");
  return couple.GetInt("wSize") > 0 || call.uId() == uId1 || call.uId() == uId2 ||
         Has(call.me, "friends", uId1) || Has(call.me, "friends", uId2);
}

static BonDocument Invitation(World& world, const BonDocument& couple) {
  BonDocument one = PlayerBy(world, couple.GetInt("uId1")), other = PlayerBy(world, couple.GetInt("uId2"));
  int start = couple.GetInt("wsTime"), end = start + kWeddingLasts;
  BonDocument args{{"sId1", one["serverId"]},   {"uId1", one["uId"]},   {"uName1", one["uName"]},
                   {"sId2", other["serverId"]}, {"uId2", other["uId"]}, {"uName2", other["uName"]},
                   {"cId", couple["cId"]},      {"wsTime", start},      {"weTime", end},
                   {"wSize", couple["wSize"]}};
  return {{"Id", 0}, {"cTime", start}, {"eTime", end}, {"type", "Wedding"}, {"args", args}};
}

static constexpr const char* kReminder = "remindOfProposal";

void RemindOfProposal(BonDocument player) {
  Social(player).Set(kReminder, true);
}

// The newest proposal that the player hasn't answered: all of them would cross the main screen one after the
// other.
static void Remind(Call& call, BonArray news) {
  BonDocument latest = nullptr;
  for (const BonElement& element : Proposals(call.world)) {
    const BonValue& proposal = element.value;
    bool isOpen = proposal["uId2"].AsInt() == call.uId() && proposal["state"].AsInt() == kUnanswered;
    if (isOpen) latest = proposal.AsBonDocument();
  }
  for (const BonValue& each : news) {
    if (each["type"].AsString() == "Propose" && each["args"]["uId2"].AsInt() == call.uId()) return;
  }
  if (!latest.IsNone())
    news.Add(News(0, "Propose", PlayerBy(call.world, latest.GetInt("uId1")), call.me,
                  {{"ring", latest.GetInt("ring") - 1}}));
}

BonArray MarriageNews(Call& call) {
  constexpr int kStale = 600;  // what happened to others meanwhile is no news any more
  BonDocument marriages = call.world.Marriages(), social = Social(call.me);
  int seen = social.GetInt("marriageNews");
  social.Set("marriageNews", marriages.GetInt("lastNews"));
  BonArray news;
  for (const BonValue& each : marriages["news"].AsBonArray()) {
    BonValue args = each["args"];
    bool isMine = args["uId1"].AsInt() == call.uId() || args["uId2"].AsInt() == call.uId();
    if (each["Id"].AsInt() > seen && (isMine || each["cTime"].AsInt() + kStale > Now())) news.Add(each);
  }
  if (social.Contains(kReminder)) Remind(call, news);
  social.Remove(kReminder);
  for (const BonElement& element : Couples(call.world)) {
    BonDocument couple = element.value.AsBonDocument();
    if (couple.GetInt("wState") == kHeld && IsInvited(call, couple)) news.Add(Invitation(call.world, couple));
  }
  return news;
}

// --- neighbours ---

namespace {

// A friend says yes, and so does one who waits for the player's own answer; a stranger wants to see gold.
void AnswerProposals(Call& call) {
  constexpr int kThinks = 15, kGold = 2;
  std::vector<BonDocument> due;
  for (const BonElement& element : Proposals(call.world)) {
    BonDocument proposal = element.value.AsBonDocument();
    bool isOpen = proposal.GetInt("state") == kUnanswered && proposal.GetInt("time") + kThinks <= Now();
    if (isOpen && IsNeighbour(PlayerBy(call.world, proposal.GetInt("uId2")))) due.push_back(proposal);
  }
  for (const BonDocument& proposal : due) {
    if (proposal.GetInt("state") != kUnanswered) continue;  // another one was accepted just now
    int from = proposal.GetInt("uId1"), to = proposal.GetInt("uId2");
    bool isWilling = Has(PlayerBy(call.world, to), "friends", from) || HasProposed(call.world, to, from) ||
                     proposal.GetInt("ring") >= kGold;
    (isWilling ? Agree : Refuse)(call.world, proposal, proposal.GetInt("time") + kThinks);
  }
}

// The client counts on it. Older couples may have met as strangers.
void BefriendPartner(Call& call) {
  int partner = PartnerIn(CoupleOf(call.world, call.uId()), call.uId());  // 0 for a single
  if (partner > 0 && !Has(call.me, "friends", partner)) Befriend(call.me, PlayerBy(call.world, partner));
}

std::vector<int> SinglesFor(Call& call, int leastLevel) {
  std::vector<int> found;
  for (int uId : call.world.Players()) {
    BonDocument other = call.world.Player(uId);
    if (IsNeighbour(other) && other.GetInt("level") >= leastLevel &&
        other.GetInt("sex") != call.me.GetInt("sex") && CoupleOf(call.world, uId).IsNone() &&
        !HasProposed(call.world, uId, call.uId()))
      found.push_back(uId);
  }
  return found;
}

// Once a day somebody plucks up courage, for the first time soon after the player has come of age. Somebody
// who has no answer yet doesn't ask again.
void LetSomebodyPropose(Call& call) {
  constexpr int kSoon = 300, kRings = 3;
  int age = call.world.Tables()["couple"]["reqLv"].AsInt();
  bool isWooed = call.me.GetInt("level") >= age && call.me.GetInt("sex") > 0;
  if (!isWooed || !CoupleOf(call.world, call.uId()).IsNone()) return;
  BonDocument social = Social(call.me);
  if (!social.Contains(kWooedAt)) social.Set(kWooedAt, Now() - kDay + kSoon);
  if (social.GetInt(kWooedAt) + kDay > Now()) return;
  social.Set(kWooedAt, Now());
  std::vector<int> singles = SinglesFor(call, age);
  if (singles.empty()) return;
  BonDocument suitor =
      PlayerBy(call.world, singles[size_t(call.world.Clock().DayOf(Now())) % singles.size()]);
  Propose(call, suitor, call.me, Concat(Greeting(suitor), "愿意和我结为爱心伙伴吗？"),
          std::min(kRings, 1 + suitor.GetInt("level") / 25));
}

// --- weddings ---

// Once a week, after that week's first login, the next of the neighbours' couples celebrates.
bool IsTimeForFeast(Call& call) {
  constexpr const char* kWeekOfFeast = "feastWeek";
  BonDocument own = Private(call.me);
  int week = call.world.Week();
  bool hasLoggedIn = call.me.GetInt("lastLogin") >= call.world.WeekSince();
  if (!hasLoggedIn || IsNewcomer(call) || GoesOn(own.GetInt(kWeekOfFeast), week)) return false;
  own.Set(kWeekOfFeast, week);
  return true;
}

// Each time such a couple gets a new number: to the players' devices it is another wedding.
void PlanFeast(World& world) {
  constexpr int kForAll = 1;  // the least size: small ones are for friends
  BonDocument couples = Couples(world), host = nullptr;
  for (const BonElement& element : couples) {
    bool isNext = host.IsNone() || element.value["wsTime"].AsInt() < host.GetInt("wsTime");
    if (element.value["feasts"].AsBoolean() && isNext) host = element.value.AsBonDocument();
  }
  if (host.IsNone()) return;
  Separate(world, host);
  host.Set("cId", NextCouple(world));
  host.Set("wSize", std::max(kForAll, host.GetInt("wSize")));
  host.Set("wsTime", Now() / kMinute * kMinute);
  host.Set("wState", int(kBooked));
  host.Set("guests", BonDocument());
  couples.Set(Concat(host.GetInt("cId")), host);
}

// Half of what the guests brought goes to the two.
void RewardPair(World& world, BonDocument couple) {
  int guests = GuestsOf(couple), gold = guests * game::CoupleRules::kWeddingGift / 2;
  couple.Set("wState", int(kRewarded));
  couple.Set("wMoney", gold);
  for (const char* side : {"uId1", "uId2"}) {
    BonDocument player = PlayerBy(world, couple.GetInt(side));
    if (IsNeighbour(player)) continue;
    Send(player, Concat("gold:", gold / 2, "|yueli:", guests * 10),
         Concat("新婚快乐！|", guests, "位客人为你们的婚礼送上了祝福。"),
         couple.GetInt("wsTime") + kWeddingLasts);
  }
}

void HoldWeddings(World& world) {
  for (const BonElement& element : Couples(world)) {
    BonDocument couple = element.value.AsBonDocument();
    int start = couple.GetInt("wsTime");
    if (couple.GetInt("wState") == kBooked && start <= Now()) {
      couple.Set("wState", int(kHeld));
      couple.Set("state", int(kMarried));
    }
    if (couple.GetInt("wState") == kHeld && start + kWeddingLasts <= Now()) RewardPair(world, couple);
  }
}

}  // namespace

void LetCouplesLive(Call& call) {
  AnswerProposals(call);
  BefriendPartner(call);
  LetSomebodyPropose(call);
  if (IsTimeForFeast(call)) PlanFeast(call.world);
  HoldWeddings(call.world);
}

MEANWHILE([](Call& call, int) { LetCouplesLive(call); })

}  // namespace server
