// Days, weeks and zones: what becomes of the day's counts, of what was paid for and of what is under way when
// the clock on the wall shows another time than a moment ago.
#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <memory>
#include <optional>
#include <string>

#include <gtest/gtest.h>

#include "core/calendar.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "places.h"
#include "platform/device.h"
#include "server/competition/competition.h"
#include "server/events.h"
#include "server/guild/guild.h"
#include "server/purchases/diamond_log.h"
#include "server/purchases/red_packets.h"
#include "server/social/mentors.h"

namespace game {
namespace {

using server::BonDocument, server::Call, server::Now, server::Private;

// What the clock on the wall shows: the zone in minutes, the day after the one on which all begins, the time.
struct Moment {
  // Zones east of UTC are positive, so Honolulu has -600. The day may be negative: -1 is the day
  // before the first. A minute left out is 0.
  int zone, day, hour, minute = 0;
};

// A new player, who takes the device with its server along.
class Traveller {
 public:
  // The clock is the first member and so is made first: the player has to be created at the
  // shifted time, not at the real one.
  Traveller(server::World& world, int firstDay, const Moment& moment)
      : clock_(ClockAt(firstDay, moment)), world_(world), me_(world.NewPlayer(1)) {}
  void GoTo(int firstDay, const Moment& moment) {
    // Ends the old shift first. The assignment alone would measure the new one from the shifted
    // time and only then drop the old one.
    clock_.reset();
    clock_ = ClockAt(firstDay, moment);
  }

  // Calls the server's handler directly, without a network. A reply is committed, and gets code 0
  // if it has none; a refusal rolls the world back and becomes a reply with its code and message.
  // Other exceptions pass through.
  template <class Request>
  BonDocument Ask(BonDocument p = {}) {
    std::string address = server::AddressOf(engine::TypeOf<Request>());
    world_.BeginCall(me_);
    Call call{world_, p, me_, ""};
    try {
      BonDocument reply = (*server::FindRoute("gs", address.substr(3)))(call);
      world_.Commit();
      if (!reply.Contains("code")) reply.Set("code", 0);
      return reply;
    } catch (const server::Refusal& refusal) {
      world_.RollBack();
      return {{"code", refusal.code}, {"message", refusal.what()}};
    }
  }
  template <class Request>
  int CodeOf(BonDocument p = {}) {
    return Ask<Request>(p).GetInt("code");
  }
  // Sends the zone in whole hours, as the division drops the rest: India's 5:30 goes out as 5,
  // Newfoundland's -3:30 as -3.
  void LogIn() {
    EXPECT_EQ(CodeOf<UL_manor_index>({{"islogin", 1}, {"timezone", platform::UtcOffset(Now()) / kHour}}), 0);
  }
  void SeeMidnight() { EXPECT_EQ(CodeOf<UL_manor_index_refreshByDay>(), 0); }  // while the game is open
  // Orders the product and builds the receipt for it, but delivers nothing yet: the caller passes
  // the result to the request that hands out the goods.
  BonDocument Pay(const char* product) {
    String order =
        Ask<UL_villagecp_pay_getOrderInfo>({{"productID", product}})["orderInfo"]["orderID"].AsString();
    return {{"receipt",
             BonDocument{{"TransactionID", order}, {"Payload", Concat("order:", order)}}.ToJsonString()}};
  }
  // Runs work inside a call of its own and commits it. The result is kept in a variable, so work
  // has to return something, even if only 0.
  template <class Work>
  auto With(Work work) {
    world_.BeginCall(me_);
    Call call{world_, {}, me_, ""};
    auto result = work(call);
    world_.Commit();
    return result;
  }
  BonDocument& Me() { return me_; }

 private:
  static std::unique_ptr<server::TurnClock> ClockAt(int firstDay, const Moment& moment) {
    char zone[32];
    // POSIX zones have the sign the other way round: 330 minutes become "XYZ-5:30", and -210
    // become "XYZ3:30".
    std::snprintf(zone, sizeof zone, "XYZ%s%d:%02d", moment.zone > 0 ? "-" : "", std::abs(moment.zone) / 60,
                  std::abs(moment.zone) % 60);
    setenv("TZ", zone, 1);
    tzset();
    // Local time less the zone is UTC: 0:10 on day 1 in India is 18:40 UTC on day 0.
    int time = (firstDay + moment.day) * kDay + moment.hour * kHour + (moment.minute - moment.zone) * kMinute;
    return std::make_unique<server::TurnClock>(time - Now());
  }

  std::unique_ptr<server::TurnClock> clock_;
  server::World& world_;
  BonDocument me_;
};

// --- what players do, and ask for: codes of the server, amounts, or 1 for yes ---

using Deed = int (*)(Traveller&);

int Nothing(Traveller&) {
  return 0;
}

int CheckIn(Traveller& player) {
  return player.CodeOf<UL_villagecp_wreward_getReward>();
}
// Looks at the stored week as it is: its start plus the days already taken must reach past now. If
// it starts today with 0 days, it reaches only to last midnight and the day is open; with 1 day it
// reaches to the next midnight.
int IsShownAsCheckedIn(Traveller& player) {
  BonDocument week = player.Me()["mywreward"].AsBonDocument();
  return week.GetInt("startTime") + week.GetInt("days") * kDay >= Now();
}
// Checks in and then removes two of the server's private numbers, as if the record had been
// written without them. A second check-in on that day must still be refused.
int CheckInByAnEarlierServer(Traveller& player) {
  int code = CheckIn(player);
  for (const char* number : {server::kPresentDay, server::kWeekSince}) Private(player.Me()).Remove(number);
  return code;
}

int Teach(Traveller& player) {
  player.Me().Set("usedCGTimes", 3);
  return 0;
}
// At 2:01, two hours east of China, 22 hours lead to 0:01. By China's clock it would be 22:01 of
// the same day, and the count of 3 would remain.
int LessonsOfTheNextDay(Traveller& player) {
  Teach(player);
  server::TurnClock night(22 * kHour);
  player.SeeMidnight();
  return player.Me().GetInt("usedCGTimes");
}
// The first call binds the player to a master and lets the neighbours study, so that there is a
// ship; later calls take the first one there is. A refusal the second time is thus about the day,
// not about a missing ship.
int Learn(Traveller& player) {
  int ship = player.With([](Call& call) {
    constexpr int kMaster = 520;
    if (server::Ships(call.me).Count() == 0) {
      call.world.Player(kMaster).Set("level", 70);
      server::Bind(call, call.world.Player(kMaster), call.me);
      server::LetNeighboursStudy(call);
    }
    return (*server::Ships(call.me).begin()).value["id"].AsInt();
  });
  return player.CodeOf<UL_villagecp_mentor_acceptChuangong>({{"id", ship}});
}

int EnterSeason(Traveller& player) {
  player.Me()["myLadder"].AsBonDocument().Set("isEntry", 1);
  return 0;
}
int IsSeasonPaid(Traveller& player) {
  EXPECT_EQ(player.CodeOf<UL_villagecp_ladder_getMyLadder>(), 0);
  return player.Me()["myLadder"]["status"].AsInt() == server::kRewardWaits;
}

// Sunday 20:00 in Honolulu plus ten hours is Monday 6:00. The Monday on which he entered in
// Auckland must not count as a season gone by, even with a newcomer among the neighbours.
int IsSeasonPaidOnMonday(Traveller& player) {  // because of who has moved in on Sunday
  player.With([](Call& call) { return server::CupsOf(call.world, call.world.Player(call.world.MoveIn())); });
  server::TurnClock monday(10 * kHour);
  player.LogIn();
  return IsSeasonPaid(player);
}

int EnterCup(Traveller& player) {
  Private(player.Me())["cups"]["MasterFight"].AsBonDocument().Set("Enrolled", true);
  return 0;
}
// China's 20:00 and Auckland's 1:00 on the next day are the same moment, 12:00 UTC, so the journey
// east must not cost him the cup he has just entered.
int EnterTomorrowsCup(Traveller& player) {
  player.Me().Set("level", 20);
  player.LogIn();  // in the evening
  return EnterCup(player);
}
int IsInCup(Traveller& player) {
  return player.Ask<UL_villagecp_mfight_getmfInfo>()["MasterFight"]["Enrolled"].AsBoolean();
}

int IsFinalStillToCome(Traveller& player) {
  return Private(player.Me())["cups"]["MasterFight"]["finals"].AsBonDocument().Count() == 0;
}

int FoundGuild(Traveller& player) {
  player.With([](Call& call) {
    server::Found(call, "友谊之岛");
    return 0;
  });
  player.LogIn();  // from now on the others build
  return 0;
}
// Compares the main building's experience before and after twelve hours and a login. From Honolulu
// at 20:00 on day -1 that leads to day 0, which Auckland had already, so nothing may be added;
// from China at 20:00 on day 0 it leads to day 1.
int IsGuildBuiltOvernight(Traveller& player) {
  auto built = [&] {
    return player.With(
        [](Call& call) { return server::GuildOf(call.world, call.uId())["builds"]["main"]["exp"].AsInt(); });
  };
  int before = built();
  server::TurnClock night(12 * kHour);
  player.LogIn();
  return built() > before;
}

int OpenPackets(Traveller& player) {
  return player.CodeOf<UL_villagecp_shopping_receive>();
}

int HuntForNothing(Traveller& player) {
  return player.CodeOf<UL_villagecp_gacha_getPet>({{"type", 1}, {"isFree", 1}});
}
int LeaveOneHunt(Traveller& player) {
  player.Me()["mygacha"].AsBonDocument().Set("freeTimes1", 1);
  return 0;
}
int HuntAgainAtOnce(Traveller& player) {
  EXPECT_EQ(HuntForNothing(player), 0);
  return HuntForNothing(player);
}

int KeepGame(Traveller& player) {
  player.Me().Set("keptAt", Now());
  return 0;
}
// The event must be on and the game must have been kept since it began. A game of last Monday lies
// before the start of the next event and no longer counts.
int IsGameOfThisEvent(Traveller& player) {
  return player.With([](Call& call) {
    return server::IsOn(call.world, "catchCat") &&
           call.me.GetInt("keptAt") >= server::EventStart(call.world, "catchCat");
  });
}

int BuyCard(Traveller& player) {
  return player.CodeOf<UL_villagecp_mcard_buyMonth>(player.Pay("kestrin.0"));
}
int HasCard(Traveller& player) {
  BonDocument card = player.Me()["mymcard"].AsBonDocument();
  return card.GetInt("startTime") <= Now() && Now() < card.GetInt("endTime");
}
int BuyCardAndHaveIt(Traveller& player) {
  EXPECT_EQ(BuyCard(player), 0);
  return HasCard(player);
}
int TakeGift(Traveller& player) {
  return player.CodeOf<UL_villagecp_mcard_getReward>();
}
int BuyCardAndTakeGift(Traveller& player) {
  EXPECT_EQ(BuyCard(player), 0);
  return TakeGift(player);
}
// The table comes here at 23:30, so an hour leads past midnight, and both gifts must be given.
int TakeGiftAndTomorrows(Traveller& player) {
  EXPECT_EQ(TakeGift(player), 0);
  server::TurnClock afterMidnight(kHour);
  player.LogIn();
  return TakeGift(player);
}

// What the purse gained beyond the pack's own 60 diamonds: 30 for the first purchase of a month
// and 0 after that.
int Bonus(Traveller& player) {  // of the first purchase in a month
  int before = player.Me().GetInt("FBMoney");
  EXPECT_EQ(player.CodeOf<UL_villagecp_pay_finishpay>(player.Pay("kestrin.1")), 0);
  return player.Me().GetInt("FBMoney") - before - 60;
}

int BonusAfterALargerPack(Traveller& player) {
  EXPECT_EQ(player.CodeOf<UL_villagecp_pay_finishpay>(player.Pay("kestrin.2")), 0);
  return Bonus(player);
}

// Only the zone changes, not the moment: 0:10 on the first in China is 16:10 UTC on the last day
// of the month before. The second purchase must get no bonus for that month.
int BonusAlsoInTheOldMonth(Traveller& player) {  // it still is in the west
  EXPECT_EQ(Bonus(player), 30);
  setenv("TZ", "GMT0", 1);
  tzset();
  player.LogIn();
  return Bonus(player);
}

// The zones lie 23 hours apart, so each login turns the date back or forth by a day while the
// clock isn't moved. The card must neither lapse nor lose a day: GiftsToCome has to count 30
// afterwards.
int Commute(Traveller& player) {  // to Honolulu and back to Auckland, all on the same day
  EXPECT_EQ(BuyCard(player), 0);
  for (const char* zone : {"HST10", "NZDT-13", "HST10", "NZDT-13", "HST10", "NZDT-13"}) {
    setenv("TZ", zone, 1);
    tzset();
    player.LogIn();
    EXPECT_EQ(HasCard(player), 1);
  }
  return 0;
}
// The text has one character for each day of the card, counted from startTime; '0' is a gift not
// taken yet. The card must be running, as today's index isn't checked against the length.
int GiftsToCome(Traveller& player) {
  std::string days = player.Me()["mymcard"]["days"].AsString().str();
  size_t today = size_t((Now() - player.Me()["mymcard"]["startTime"].AsInt()) / kDay);
  return int(std::count(days.begin() + std::ptrdiff_t(today), days.end(), '0'));
}

// Bought at 0:10, before the server was asked for the new day: a card dated from the day before
// would leave only 29.
int GiftsOfANewCard(Traveller& player) {
  EXPECT_EQ(BuyCard(player), 0);
  return GiftsToCome(player);
}

// Notes 1000 diamonds as spent without touching the purse: the amount before is given as 1000 more
// than there is now.
int SpendDiamonds(Traveller& player) {
  int before = player.Me().GetInt("FBMoney") + 1000;
  server::NoteDiamonds(player.Me(), before, "villagecp/user/buyStuffKnapsack");
  return 0;
}
int DiamondsInPackets(Traveller& player) {
  int before = player.Me().GetInt("FBMoney");
  EXPECT_EQ(OpenPackets(player), 0);
  return player.Me().GetInt("FBMoney") - before;
}

int MeetGemMerchant(Traveller& player) {
  player.Me().Set("FBMoney", 1000);
  player.Me().EnsureBonDocument("myMission").Set("finished", "50014");
  return player.CodeOf<UL_villagecp_gem_luckyDraw>();
}
int DrawGem(Traveller& player) {
  return player.CodeOf<UL_villagecp_gem_luckyDraw>();
}

int TakeLoginGift(Traveller& player) {
  return player.CodeOf<UL_villagecp_user_loginReward>();
}
constexpr int kLongAgo = -20000;  // days; a clock without a battery
// Sets the clock right again and asks then. From day -20000 a shift of 20001 days leads to day 1
// at the same hour, one day after the first deed. As a template it yields plain functions that fit
// into the table.
template <Deed asks>
int OnceRight(Traveller& player) {
  server::TurnClock right((1 - kLongAgo) * kDay);
  player.LogIn();
  return asks(player);
}
int IsToldOfTheClock(Traveller& player) {
  BonDocument heartbeat = player.Ask<UL_villagecp_pm_newpm>({{"fromuid", -1}});
  return heartbeat["newpm"][0]["message"].AsString().view().find("时钟") != std::string_view::npos;
}

// --- the table ---

constexpr int kChina = 8 * 60, kIndia = 5 * 60 + 30, kNepal = 5 * 60 + 45, kAdelaide = 9 * 60 + 30,
              kNewfoundland = -3 * 60 - 30, kAuckland = 13 * 60, kHonolulu = -10 * 60, kCalifornia = -8 * 60,
              kLondon = 0, kWinter = 60, kSummer = 120;

enum First { AnyDay, Monday, FirstOfMonth, PacketsBegin, PacketsOpen };  // the day on which all begins

// Days count from 1 January 1970, a Thursday, so the remainder 4 is a Monday: day 4 was the 5th.
bool Is(First first, int day) {
  using namespace std::chrono;
  constexpr int kFestival = 10, kSpending = 7;
  return first == AnyDay || (first == Monday && day % 7 == 4) ||
         (first == FirstOfMonth && year_month_day(sys_days(days(day))).day() == std::chrono::day(1)) ||
         (first == PacketsBegin && day % kFestival == 0) ||
         (first == PacketsOpen && day % kFestival == kSpending);
}

enum Way { LogsIn, StaysOnline, Waits };  // Waits: his client hasn't asked for the new day yet

// Each line is a story: on a day of the kind first, at the moment was, the player does something;
// the clock goes to the moment is; then asks must return gets. In "west" he checks in at 10:00 in
// Auckland and nine hours later is in Honolulu on the evening before, where a second check-in must
// be refused with 1.
TEST(Journeys, NeitherRepeatNorTakeAnything) {
  const struct {
    const char* what;
    First first;
    Moment was;
    Deed does;
    Moment is;
    Way way;
    Deed asks;
    int gets;
  } lines[] = {
      // Days.
      {"India", AnyDay, {kIndia, 0, 23}, CheckIn, {kIndia, 1, 0, 10}, LogsIn, CheckIn, 0},
      {"Nepal", AnyDay, {kNepal, 0, 23}, CheckIn, {kNepal, 1, 0, 10}, LogsIn, CheckIn, 0},
      {"Adelaide", AnyDay, {kAdelaide, 0, 23}, CheckIn, {kAdelaide, 1, 0, 10}, LogsIn, CheckIn, 0},
      {"no day yet", AnyDay, {kNewfoundland, 0, 12}, CheckIn, {kNewfoundland, 0, 23, 50}, LogsIn, CheckIn, 1},
      {"west", AnyDay, {kAuckland, 0, 10}, CheckIn, {kHonolulu, -1, 20}, LogsIn, CheckIn, 1},
      {"taken", AnyDay, {kAuckland, 0, 10}, CheckIn, {kHonolulu, -1, 20}, LogsIn, IsShownAsCheckedIn, 1},
      {"open", AnyDay, {kAuckland, 0, 10}, Nothing, {kHonolulu, -1, 20}, LogsIn, IsShownAsCheckedIn, 0},
      {"learnt", AnyDay, {kAuckland, 0, 10}, Learn, {kHonolulu, -1, 20}, LogsIn, Learn, 1},
      {"earlier", AnyDay, {kChina, 0, 9}, CheckInByAnEarlierServer, {kChina, 0, 10}, LogsIn, CheckIn, 1},
      {"online",
       AnyDay,
       {kChina, 0, 12},
       Nothing,
       {kChina + 120, 1, 2, 1},
       StaysOnline,
       LessonsOfTheNextDay,
       0},
      {"hunters", AnyDay, {kChina, 0, 23}, LeaveOneHunt, {kChina, 1, 0}, Waits, HuntAgainAtOnce, 1},
      // Weeks, and what lasts for a day.
      {"spring", Monday, {kWinter, 2, 12}, EnterSeason, {kSummer, 3, 12}, LogsIn, IsSeasonPaid, 0},
      {"autumn", Monday, {kSummer, 2, 12}, EnterSeason, {kWinter, 3, 12}, LogsIn, IsSeasonPaid, 0},
      {"last week", Monday, {kAuckland, 0, 10}, EnterSeason, {kHonolulu, -1, 20}, LogsIn, IsSeasonPaid, 0},
      {"new rival",
       Monday,
       {kAuckland, 0, 10},
       EnterSeason,
       {kHonolulu, -1, 20},
       LogsIn,
       IsSeasonPaidOnMonday,
       0},
      {"season's end", Monday, {kChina, 2, 12}, EnterSeason, {kCalifornia, 7, 1}, LogsIn, IsSeasonPaid, 1},
      {"cup", AnyDay, {kAuckland, 0, 9}, EnterCup, {kHonolulu, -1, 19}, LogsIn, IsInCup, 1},
      {"tomorrow's cup",
       AnyDay,
       {kAuckland, 0, 20},
       EnterTomorrowsCup,
       {kHonolulu, -1, 21},
       LogsIn,
       IsInCup,
       1},
      {"east", AnyDay, {kChina, 0, 20}, EnterTomorrowsCup, {kAuckland, 1, 1}, LogsIn, IsInCup, 1},
      {"cup's end", AnyDay, {kChina, 0, 9}, EnterCup, {kChina, 1, 9}, LogsIn, IsInCup, 0},
      {"late", AnyDay, {kAuckland, 0, 19}, Nothing, {kHonolulu, 0, 9}, LogsIn, IsFinalStillToCome, 1},
      {"guild",
       AnyDay,
       {kAuckland, 0, 10},
       FoundGuild,
       {kHonolulu, -1, 20},
       LogsIn,
       IsGuildBuiltOvernight,
       0},
      {"next day", AnyDay, {kChina, 0, 10}, FoundGuild, {kChina, 0, 20}, LogsIn, IsGuildBuiltOvernight, 1},
      {"event", Monday, {kChina, 0, 7}, KeepGame, {kLondon, 0, 15}, LogsIn, IsGameOfThisEvent, 1},
      {"Tuesday", Monday, {kChina, 0, 7}, KeepGame, {kLondon, 1, 15}, LogsIn, IsGameOfThisEvent, 1},
      {"Sunday", Monday, {kAuckland, 0, 10}, KeepGame, {kHonolulu, -1, 20}, LogsIn, IsGameOfThisEvent, 1},
      {"next event", Monday, {kChina, 0, 7}, KeepGame, {kLondon, 7, 15}, LogsIn, IsGameOfThisEvent, 0},
      // What was paid for.
      {"packets", PacketsOpen, {kSummer, 0, 12}, OpenPackets, {kWinter, 1, 12}, LogsIn, OpenPackets, 1},
      {"next packets", PacketsOpen, {kSummer, 0, 12}, OpenPackets, {kWinter, 10, 12}, LogsIn, OpenPackets, 0},
      {"gift", AnyDay, {kSummer, 0, 12}, BuyCard, {kWinter, 3, 23, 30}, LogsIn, TakeGiftAndTomorrows, 0},
      {"new card", AnyDay, {kAuckland, 0, 10}, BuyCard, {kHonolulu, -1, 20}, LogsIn, HasCard, 1},
      {"its gift", AnyDay, {kAuckland, 0, 10}, BuyCardAndTakeGift, {kHonolulu, -1, 20}, LogsIn, TakeGift, 1},
      {"bought there", AnyDay, {kAuckland, 0, 10}, Nothing, {kHonolulu, -1, 20}, LogsIn, BuyCardAndHaveIt, 1},
      {"there and back", AnyDay, {kAuckland, 0, 10}, Commute, {kAuckland, 0, 11}, LogsIn, GiftsToCome, 30},
      {"after midnight", AnyDay, {kChina, 0, 23}, Nothing, {kChina, 1, 0, 10}, Waits, GiftsOfANewCard, 30},
      {"25 hours", AnyDay, {kSummer, 0, 12}, BuyCard, {kWinter, 0, 23, 30}, Waits, TakeGiftAndTomorrows, 0},
      {"23 hours", AnyDay, {kWinter, 0, 12}, BuyCard, {kSummer, 0, 23, 30}, Waits, TakeGiftAndTomorrows, 0},
      {"spent", PacketsBegin, {kChina, 0, 1}, SpendDiamonds, {kLondon, 8, 9}, LogsIn, DiamondsInPackets, 100},
      {"spent before",
       PacketsBegin,
       {kChina, -1, 23},
       SpendDiamonds,
       {kLondon, 8, 9},
       LogsIn,
       DiamondsInPackets,
       0},
      {"merchant", AnyDay, {kChina, 0, 1}, MeetGemMerchant, {kLondon, 6, 12}, LogsIn, DrawGem, 0},
      {"he leaves", AnyDay, {kChina, 0, 1}, MeetGemMerchant, {kLondon, 7, 12}, LogsIn, DrawGem, 1},
      {"bonus", FirstOfMonth, {kChina, 0, 10}, Bonus, {kCalifornia, 1, 10}, LogsIn, Bonus, 0},
      {"and autumn", FirstOfMonth, {kSummer, 0, 10}, Bonus, {kWinter, 1, 10}, LogsIn, Bonus, 0},
      {"next month", FirstOfMonth, {kChina, 0, 10}, Bonus, {kCalifornia, 31, 10}, LogsIn, Bonus, 30},
      {"its midnight", FirstOfMonth, {kChina, -1, 23}, Bonus, {kChina, 0, 0, 10}, Waits, Bonus, 30},
      {"all packs",
       FirstOfMonth,
       {kChina, -1, 23},
       Bonus,
       {kChina, 0, 0, 10},
       Waits,
       BonusAfterALargerPack,
       30},
      {"and west",
       FirstOfMonth,
       {kChina, -1, 23},
       Nothing,
       {kChina, 0, 0, 10},
       Waits,
       BonusAlsoInTheOldMonth,
       0},
      // An empty battery.
      {"a newcomer's gifts",
       AnyDay,
       {kChina, kLongAgo, 9},
       Nothing,
       {kChina, 0, 9},
       LogsIn,
       TakeLoginGift,
       0},
      {"told", AnyDay, {kChina, 0, 10}, Nothing, {kChina, kLongAgo, 10}, LogsIn, IsToldOfTheClock, 1},
      {"not told", AnyDay, {kChina, 0, 10}, Nothing, {kChina, 1, 10}, LogsIn, IsToldOfTheClock, 0},
      {"card", AnyDay, {kChina, 0, 10}, BuyCard, {kChina, kLongAgo, 10}, LogsIn, OnceRight<HasCard>, 1},
      {"gifts",
       AnyDay,
       {kChina, 0, 9},
       TakeLoginGift,
       {kChina, kLongAgo, 9},
       LogsIn,
       OnceRight<TakeLoginGift>,
       0},
      {"season",
       Monday,
       {kChina, 0, 9},
       EnterSeason,
       {kChina, kLongAgo, 9},
       LogsIn,
       OnceRight<IsSeasonPaid>,
       0},
      {"game",
       Monday,
       {kChina, 0, 9},
       KeepGame,
       {kChina, kLongAgo, 9},
       LogsIn,
       OnceRight<IsGameOfThisEvent>,
       1},
      {"a day", AnyDay, {kChina, 0, 9}, CheckIn, {kChina, kLongAgo, 9}, LogsIn, OnceRight<CheckIn>, 0},
      {"the same day", AnyDay, {kChina, 0, 9}, CheckIn, {kChina, kLongAgo, 9}, LogsIn, CheckIn, 1},
  };
  // One world serves all lines, but each line has a player of its own, so none of his counts is
  // carried over.
  server::World world(SOURCE_DIR "/server", "");
  int first = Now() / kDay;
  for (const auto& line : lines) {
    SCOPED_TRACE(line.what);
    // No line goes more than 31 days ahead, and some begin or go one day back, so steps of 40 keep
    // them apart.
    for (first += 40; !Is(line.first, first);) ++first;  // no clock is set back in between
    Traveller player(world, first, line.was);
    player.LogIn();
    line.does(player);
    player.GoTo(first, line.is);
    // With Waits neither request is sent, so the deed itself meets a server that hasn't been told
    // of the new day.
    if (line.way == LogsIn) player.LogIn();
    if (line.way == StaysOnline) player.SeeMidnight();
    EXPECT_EQ(line.asks(player), line.gets);
  }
}

}  // namespace
}  // namespace game
