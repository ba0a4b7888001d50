// Where the game server stops giving: how often a day, once and for all, or not yet. A line for each refusal.
#include <map>

#include "core/game_util.h"
#include "data/player/pet_gift.h"
#include "kit/calls.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "platform/device.h"
#include "server/marriage/marriage.h"

namespace game {
namespace {

using server::BonDocument;
using server::BonValue;

// One row of a table: a request, the message that must come back, and the state to write
// beforehand. The rows are plain data, so a new limit needs no new code as long as Prepare can
// express its state.
struct Limit {
  // Held by reference, since Check may send the very same request twice and compare the two
  // answers.
  Ref<Base_Upload> asked;
  const char* refusal;      // in the server's words, so that no other one is taken for it
  // A std::string and not a const char*, because some rows build it at run time with Concat or +.
  // Left out, it is empty, and the row then runs on the default fields of Prepare and on whatever
  // earlier rows have left.
  std::string before = "";  // see Prepare
};

// A test calls SignInOn once, builds its table after that, and hands the rows to Check one by one.
// The order matters: the rows copy captain and the server's time into requests and states, and
// both are settled only by SignInOn.
class ServerLimitsTest : public kit::ServerCallTest {
 protected:
  static constexpr int kDog = 20801, kFeast = 2;  // the couple's pet, and a couple of neighbours

  // The player leads a guild, and has a partner and a dog with him. The red packets of the festival are
  // filled for seven days and opened on the last three.
  void SignInOn(int dayOfFestival, int hour) {
    // The festival repeats every ten days, counted by day number modulo 10. Days 0 to 6 are for
    // filling and 7 to 9 for opening, so a test picks its phase by dayOfFestival: 8 falls in the
    // last three days, 2 in the first seven.
    constexpr int kNoon = 12, kFestival = 10;
    // The days to go until the wanted day. Adding kFestival keeps the sum positive when that day
    // has already passed in this round: with today % 10 at 6 and day 2 wanted, it is 10 + 2 - 6 =
    // 6, and 6 days on is day 2 of the next round. The modulo below takes off a full round, so
    // from day 1 to day 8 it is 17, then 7.
    int today = server::Now() / kDay, wait = (kFestival + dayOfFestival - today % kFestival);
    // The hour is a shift from noon, which counts on the clock standing at noon up to here: 8
    // gives minus four hours, 12 gives none. The clock is turned before guild, couple and ships
    // are made, so that their times are reckoned from the new moment.
    clock_.emplace(wait % kFestival * kDay + (hour - kNoon) * kHour);
    FoundGuild(3);
    WithPlayer([](server::Call& call) {
      // Unite runs first and its result goes straight into NewCouplePet, so the dog belongs to the
      // marriage just made. Owner finds it there again under the name "dog".
      server::NewCouplePet(call.world, server::Unite(call.world, call.uId(), kNeighbour, 1), kDog);
    });
    // Keyed by arrival time, so that the map itself does the sorting. Two ships due at the same
    // second share one entry, and the one later in the list wins; that does no harm, as one
    // captain is enough.
    std::map<int, int> arrivals;  // whose ship arrives when
    BonValue ships = Answer(New<UL_villagecp_escort_getProcession>(0, 0))["escortProcession"];
    for (const BonValue& ship : ships.AsBonArray())
      arrivals[ship["escortDateline"].AsInt()] = ship["uId"].AsInt();
    // The last key is the latest arrival, hence the ship that stays longest on its way: of
    // arrivals at 100 and 200 the captain of 200 is taken. The rows on robbing need a ship still
    // under way. At least one ship must be in the procession, for an empty map has no last entry.
    captain = arrivals.rbegin()->second;
    // The answers to these two are dropped; they are asked only for what they do on the server,
    // ahead of the rows on catchcat and actMine.
    Answer(New<UL_villagecp_catchcat_getInfo>());
    Answer(New<UL_villagecp_actMine_getInfo>());
  }

  // "level=10 myLadder/times=0 guild/rift/uIds=-": what there is before; the player's, where no owner is
  // named. "later" is a moment to come, "-" no text.
  void Prepare(std::string_view state) {
    // Still fits a signed 32-bit int, which ends at 2'147'483'647. The JSON values in the tables
    // spell the number out, because the word "later" is replaced only where it is the whole value.
    constexpr int kLater = 2'000'000'000;
    WithPlayer([&](server::Call& call) {
      // These seven fields are put back before every row, so that a "level=9" or "vipLevel=0" does
      // not reach the row after it. Whatever else a row writes stays. Only the first entry names
      // std::pair; the bare braces after it take their type from there, which is why the amounts
      // are plain ints.
      for (auto [field, amount] : {std::pair("level", 60),
                                   {"money", 9'000'000},
                                   {"FBMoney", 90'000},
                                   {"YueLi", 90'000},
                                   {"mana", 50},
                                   {"reputation", 9000},
                                   {"vipLevel", 10}})
        call.me.Set(field, amount);
      // A space parts the entries, so no value may contain one, JSON included. Entries are written
      // from left to right, and a later one may build on an earlier one.
      for (std::string_view each : SplitFilled(state, ' ')) {
        // The first '=' ends the path, and later ones belong to the value. The slash is capped at
        // that point, so a path without one counts as a single name: "level=10" gives end 5 and
        // slash 5, "member/points=99" gives end 13 and slash 6. A slash inside the value is
        // thereby ignored too.
        size_t end = each.find('='), slash = std::min(each.find('/'), end);
        std::string_view text = each.substr(end + 1), path = each.substr(0, end);
        BonValue value = text == "later" ? BonValue(kLater) : text == "-" ? BonValue("") : BonValue(text);
        // A number replaces the text taken above. Lists such as "801:5,6" or "1|1|1|1|1|1" have to
        // stay text, so this relies on ParseInt giving nothing unless the whole text is a number.
        if (auto number = ParseInt(text)) value = *number;
        // Only an object is parsed, not a bare array. It is put in place of the whole value at its
        // path, so a row must list the fields its request will read.
        if (text.starts_with('{')) value = BonDocument::FromJsonString(text);
        BonDocument owner = Owner(call, path.substr(0, slash));
        // With no owner found, the first name is part of the player's own path and is kept:
        // "server/guildDay/builds" is written whole into the player's document. For an owner the
        // name is cut off, so at least one field must follow it after a slash; "guild=1" would
        // make substr throw.
        owner.IsNone() ? Put(call.me, path, value) : Put(owner, path.substr(slash + 1), value);
      }
    });
  }
  // With isGivenOnce the request is sent twice and only the second may be refused; without it the
  // very first is refused. Prepare runs once, not between the two, so that the refusal comes from
  // what the first request itself left behind.
  void Check(const Limit& limit, bool isGivenOnce) {
    // The rows share one loop, so a failure would otherwise not tell which of them it was.
    SCOPED_TRACE(Concat(limit.refusal, " ", limit.before));
    Prepare(limit.before);
    if (isGivenOnce) {
      // An answer without a message reads as "", which here stands for granted. EXPECT lets the
      // row go on, so a failure here still shows what the second request says.
      EXPECT_EQ(Answer(limit.asked).GetString("message", ""), "");
    }
    // The whole text is compared: a refusal for another reason, such as too little money, must not
    // pass for the limit that is meant.
    EXPECT_EQ(Answer(limit.asked).GetString("message", ""), limit.refusal);
  }

  // Zero until SignInOn has chosen one. The requests to rob take the number by value, so a table
  // built earlier would carry the zero.
  int captain = 0;  // a neighbour whose ship is on its way

 private:
  // Turns the first name of a path into the document it stands for. Any name but the five below
  // gives None, which Prepare takes to mean the player; a field of the player's called like one of
  // the five could therefore not be reached.
  BonDocument Owner(server::Call& call, std::string_view name) {
    BonDocument guild = server::GuildOf(call.world, call.uId());
    if (name == "guild") return guild;
    if (name == "member") return server::MemberOf(guild, call.uId());
    // Pets are kept under their number as text, "20801", while the requests pass kDog as an int.
    if (name == "dog") return server::CoupleOf(call.world, call.uId())["pets"][Concat(kDog)].AsBonDocument();
    if (name == "feast") return server::CoupleBy(call.world, kFeast);
    return name == "captain" ? call.world.Player(captain) : BonDocument(nullptr);
  }
  // Optional because the shift is known only in SignInOn. As a member it outlives that call and
  // holds for the rest of the test.
  std::optional<server::TurnClock> clock_;
};

// Each row is granted once and then refused. For things that are used up, the second message is
// often the one for having nothing yet: once the caravan's reward is taken, it reads as if no
// caravan had come back.
TEST_F(ServerLimitsTest, WhatIsGivenOnceIsGivenOnce) {
  // Day 8 is among the days on which red packets are opened, and at 8 o'clock the enrolment for
  // mfight is still open; both rows need their first request to succeed.
  SignInOn(8, 8);
  std::string stars;
  // Three stars for stages 30101 to 30108, which is what the star3Reward row needs to be granted.
  // The comma goes before each entry but the first, so that the list is valid JSON.
  for (int stage = 30101; stage <= 30108; ++stage)
    stars += Concat(stars.empty() ? "" : ",", R"({"DunId":)", stage, R"(,"score":3})");
  WithPlayer([&](server::Call& call) {
    // Replaces the whole of myDungeon. No row below writes to it, so the stars last until their
    // reward is asked for.
    call.me.Set("myDungeon", BonDocument::FromJsonString(Concat(R"({"Dun":[)", stars, "]}")));
  });
  // Built after SignInOn, because the mcard row stores server::Now() as its start. A date of 1 is
  // long past and so the opposite of "later": a caravan or a ship with it has arrived, and the
  // first request can succeed.
  const Limit limits[] = {
      // of the day
      {New<UL_villagecp_wreward_getReward>(), "今天已经签过到了"},
      {New<UL_villagecp_user_loginReward>(0), "今天没有可以领取的礼物"},
      {New<UL_villagecp_user_manaReceive>(0), "还没到领取体力的时间"},
      {New<UL_villagecp_mcard_getReward>(), "今天已经领取过了",
       Concat("mymcard/days=00 mymcard/endTime=later mymcard/startTime=", server::Now())},
      {New<UL_villagecp_dailytarget_getReward>(30), "已经领过奖励了"},
      {New<UL_villagecp_mfight_enroll>(), "你已经报名了"},
      {New<UL_villagecp_worship2_friendWorship>(kNeighbour, 1), "今天不能再瞻仰了"},
      // of a lifetime
      {New<UL_villagecp_user_getLvReward>(1), "还不能领取这份奖励", "myNoviceLvReward/reward1=1"},
      {New<UL_villagecp_vipreward_receive>(3), "已经领取过了"},
      {New<UL_villagecp_giftCode_conversionGift>("island"), "这个礼包码已经用过了"},
      {New<UL_villagecp_reward_receive>(1), "这份奖励已经不在了"},
      {New<UL_villagecp_mission_finishMission>(nullptr, 50001, 0), "已经领过奖励了"},
      {New<UL_villagecp_dungeon_star3Reward>(301, 0), "已经领过了"},
      // of a festival, a season, a banquet
      {New<UL_villagecp_shopping_receive>(), "已经领取过了"},
      {New<UL_villagecp_ladder_getLeagueReward>(), "没有可以领取的赛季奖励", "myLadder/status=4"},
      {New<UL_villagecp_guild_actDinnerEat>(0), "你已经吃过了",
       R"(guild/dinner={"eTime":2000000000,"sTime":2000000000,"uIds":""})"},
      {New<UL_villagecp_guild_act7Partake>(), "你已经在里面了"},
      {New<UL_user_couple_partakeWedding>(kFeast), "你已经送过礼了", "feast/wState=2 feast/wsTime=later"},
      // what was there once
      {New<UL_villagecp_guild_actShopBuy>("Gold:5"), "已经兑换过了",
       "member/points=99 server/guildDay/shop/items=Gold:5,60 server/guildDay/shop/itemsHad=-"},
      {New<UL_villagecp_dragon_buyShop>("801:5"), "已经兑换过了",
       "Orange=99 myDragonShop/items=801:5,6 myDragonShop/itemsHad=-"},
      {New<UL_villagecp_petExchange_buyPet>(7), "已经卖掉了",
       R"(myPetExchange/reSells/7={"pId":10101,"num":1,"price":1,"status":1})"},
      {New<UL_user_couple_feedPet>(kDog), "宝宝已经吃饱了", "dog/full=90"},
      {New<UL_user_couple_getReward>(kDog), "现在没有礼物", "dog/reward=5"},
      {New<UL_villagecp_nameCard_getFlowerReward>(1), "已经领过了",
       R"(server/social/card={"msgs":[],"logs":[{"Id":1,"count":2,"got":0}],"lastId":1})"},
      {New<UL_villagecp_ladder_getStarReward>(), "星宝箱还没有集满", R"(myLadder/ladderStar={"status":1})"},
      {New<UL_villagecp_trade_gettradeaward>(), "商队还没有回来", "myTrade/endDate=1 myTrade/isAward=0"},
      {New<UL_villagecp_escort_finishEscort>(), "商船还没有到港",
       "myEscort/money=9 myEscort/escortDateline=1"},
      {New<UL_villagecp_building_maturing>(0, "5", 0), "还没有成熟",
       "mybuildings/5/inputcId=8001 mybuildings/5/settlementDate=1"},
      {New<UL_villagecp_breed_claim>(0, 1, 0), "还没有孵化",
       "myBreed/status1=1 myBreed/pId1=10101 myBreed/pIdParent1=10101"},
      {New<UL_villagecp_meditation2_finishMeditation>(), "还没有开始冥想", "myMeditation/file=1|1|1|1|1|1"},
      {New<UL_villagecp_gem_packGem>(0), "找不到这颗宝石", "myGemFind/GemIds=1111"},
  };
  // In table order and on the same player, so what one row was granted is still there for the
  // next.
  for (const Limit& limit : limits) Check(limit, true);
}

// Here the first request is already refused. Where several limits guard one request, its rows lift
// one and set the next: ladder_attack fails with times=0, then with times=9 and a later
// cdDateline, then with cdDateline=0 and status=4.
TEST_F(ServerLimitsTest, NothingIsGivenTooOftenOrTooEarly) {
  // Day 2 still belongs to the filling, so the red packets cannot be received, and by noon the
  // enrolment for mfight is closed: the same two requests that the other test sees granted.
  SignInOn(2, 12);
  // Nine places divided by commas, with pet 4 in the fifth. It is the pet that the rows change
  // through mypets/4.
  const char *formation = ",,,,4,,,,", *stage = "0,1,100;0,0,0;;501;1;0;;";
  // Taken after the clock was turned, so a createDateline of now is fresh for the gem merchant,
  // while 1 in the last row means he has left. The texts in pupil and master end in a space so
  // that a further entry can be added, as in pupil + "usedCGTimes=3". In ship 7 the number 1001
  // stands at uIdM, in ship 8 at uIdA.
  std::string now = Concat(server::Now()),
              pupil = R"(server/social/ships/7={"id":7,"uIdM":1001,"uIdA":505,"levelStart":60,"status":1} )",
              master = R"(server/social/ships/8={"id":8,"uIdM":531,"uIdA":1001,"status":1} )";
  // Asks for level 10 while its row sets the pet to level 9, one step beyond what is allowed.
  auto talents = New<RE_PetGift_petGift>();
  talents->HP = New<RE_PetGift_petGift_Level>();
  talents->HP->Level = 10;
  // Rows lean on earlier ones, so moving or removing one can change the message of another:
  // artifact 7 is made in one row and only raised to level 15 in the next. Values often sit right
  // at the limit. A pet of level 60 is refused because the player has 60 too and it must be lower;
  // at 100 the player is lifted to 120, so that the highest level is what refuses it.
  const Limit limits[] = {
      // gifts
      {New<UL_villagecp_mcard_getReward>(), "还没有兽神勋章", "mymcard/endTime=1"},
      {New<UL_villagecp_vipreward_receive>(11), "VIP等级不够"},
      {New<UL_villagecp_user_getLvReward>(1), "还不能领取这份奖励", "myNoviceLvReward/reward1=0"},
      {New<UL_villagecp_dailytarget_getReward>(31), "没有这份奖励"},
      {New<UL_villagecp_shopping_receive>(), "现在不能领取"},
      // fights
      {New<UL_villagecp_dungeon_updatedun>(0, 30101, 1, formation, 0, 0), "体力不足", "mana=0"},
      {New<UL_villagecp_dungeon_updatedun>(1, 30101, 1, formation, 0, 0), "三星通关后才能扫荡"},
      {New<UL_villagecp_dungeon_star3Reward>(301, 0), "还没有拿到全部星星"},
      {New<UL_villagecp_dragon_fight>(49001, formation), "今天的次数已经用完了", "myGate/times=0"},
      {New<UL_villagecp_dragon_fight>(49005, formation), "要一座岛一座岛地闯过去"},
      {New<UL_villagecp_furnace_update>(40201, formation), "这扇门还打不开", "myFurnace/doorIdMax=401"},
      {New<UL_villagecp_furnace_update>(40102, formation), "现在不能挑战这一层",
       "myFurnace/doorId=401 myFurnace/floorId=40101"},
      {New<UL_villagecp_furnace_autoFight>(), "VIP等级不够", "vipLevel=0"},
      {New<UL_villagecp_ladder_attack>(formation), "今天的挑战次数用完了", "myLadder/times=0"},
      {New<UL_villagecp_ladder_attack>(formation), "还没到下次挑战的时间",
       "myLadder/times=9 myLadder/cdDateline=later"},
      {New<UL_villagecp_ladder_attack>(formation), "上个赛季结束了，请先回竞技场领取奖励",
       "myLadder/cdDateline=0 myLadder/status=4"},
      {New<UL_villagecp_ladder_revenge>(kNeighbour, 1, 7, formation), "这次不能复仇了",
       R"(myLadderAttack/7={"fuId":520,"revenged":1})"},
      {New<UL_villagecp_mfight_enroll>(), "报名已经截止"},
      {New<UL_villagecp_mfight_enroll>(), "10到200级才能参加", "level=9"},
      // boards, events and cards
      {New<UL_villagecp_treasure2_sweep>(stage), "打开终极宝箱以后才能扫荡"},
      {New<UL_villagecp_treasure2_enter>(1, stage, 1, formation), "今天的寻宝次数用完了",
       "myTreasure/enterTimes=99"},
      {New<UL_villagecp_treasure2_enter>(1, stage, 1, formation), "还没到时间",
       "myTreasure/enterTimes=0 myTreasure/enterDateline=later"},
      {New<UL_villagecp_catchcat_start>(), "没有剩余的机会了", "myCatchCat/rebornTimes=0"},
      {New<UL_villagecp_catchcat_end>(GameUtil::字符串加密("1|5|1|9|3")), "这一关已经结束了"},
      {New<UL_villagecp_actMine_digUp>(GameUtil::字符串加密("1|5|3|1")), "这一关的宝藏已经挖完了",
       "myActMine/found=99"},
      {New<UL_villagecp_roleskill_draw>(), "今天的抽牌机会用完了",
       "myRoleSkillGM/status=1 myRoleSkillGM/times=0"},
      {New<UL_villagecp_roleskill_exchange>("9501_1,9501_2,9502_3"), "现在不能这样做",
       "myRoleSkillGM/hold=9501_1,9501_2,9502_3"},
      {New<UL_villagecp_roleskill_magic>("9501_1,9501_2"), "现在不能这样做"},
      {New<UL_villagecp_roleskill_rig>(9501, 5), "等级不够，这个格子还没有开启",
       R"(level=59 myRoleSkill/9501={"exp":1})"},
      {New<UL_villagecp_meditation2_meditation>(), "先完成这次冥想吧", "myMeditation/file=1|1|1|1|1|1"},
      {New<UL_villagecp_mine_resetMap>("", 0), "今天的次数已经用完了", "myMine/resetMapTimes=99"},
      // ships and caravans
      {New<UL_villagecp_escort_escort>(0, 0), "上一艘商船的货款还没有收", "myEscort/money=9"},
      {New<UL_villagecp_escort_escort>(0, 0), "今天不能再护送了", "myEscort/money=0 myEscort/escortTimes=99"},
      {New<UL_villagecp_escort_finishEscort>(), "商船还没有到港",
       "myEscort/money=9 myEscort/escortDateline=later"},
      {New<UL_villagecp_escort_refreshNPC>(1), "传奇商船已经在等你了", "myEscort/money=0 myEscort/NPCId=4"},
      {New<UL_villagecp_escort_refreshNPC>(1), "VIP等级还不够", "vipLevel=0"},
      {New<UL_villagecp_escort_finishRob>(captain, 1, formation), "今天的拦截次数用完了",
       "myEscort/robTimes=99"},
      {New<UL_villagecp_escort_finishRob>(captain, 1, formation), "休整一下再去拦截吧",
       "myEscort/robTimes=0 myEscort/robDateline=later"},
      {New<UL_villagecp_escort_finishRob>(captain, 1, formation), "手下留情吧",
       "myEscort/robDateline=0 captain/convoy/robedTimes=9"},
      {New<UL_villagecp_trade_sendtrade>(), "商队还没有回来", "myTrade/endDate=later myTrade/isAward=0"},
      {New<UL_villagecp_trade_gettradeaward>(), "商队还没有回来", "myTrade/endDate=later myTrade/isAward=0"},
      {New<UL_villagecp_trade_refreshNPC>(1), "传奇商队已经在等你了", "myTrade/NPCId=165"},
      {New<UL_villagecp_trade_refreshNPC>(1), "VIP等级还不够", "vipLevel=0"},
      {New<UL_villagecp_trade_accepttrade>(kNeighbour, 0, 0), "这支商队已经走了"},
      // the guild
      {New<UL_villagecp_guild_build>(false, "main"), "建设的价格变了，请再看一看",
       "server/guildDay/builds=9"},
      {New<UL_villagecp_guild_build>(false, "shop"), "先让议事堂升级吧",
       R"(server/guildDay/builds=0 guild/builds/shop={"lv":3,"exp":45})"},
      {New<UL_villagecp_guild_actShopBuy>("Gold:5"), "帮贡不够",
       "member/points=9 server/guildDay/shop/items=Gold:5,60 server/guildDay/shop/itemsHad=-"},
      {New<UL_villagecp_guild_actDinnerEat>(0), "宴席已经结束了"},
      {New<UL_villagecp_guild_actPetGetPetExp>(1, nullptr), "它还没有吃完",
       R"(member/pets/1={"mypId":2,"sTime":2000000000,"time":4})"},
      {New<UL_villagecp_guild_actPetSetPet>(4, 1, 4, 1), "这个位置坐不下"},
      {New<UL_villagecp_guild_actPetSetPet>(2, 2, 4, 1), "它已经在寄养了"},
      {New<UL_villagecp_guild_actPetSetPet>(4, 2, 4, 1), "怪兽的等级要比你低", "mypets/4/pLevel=60"},
      {New<UL_villagecp_guild_actPetSetPet>(4, 2, 4, 4), "已经达到最高等级", "mypets/4/pLevel=100 level=120"},
      {New<UL_villagecp_guild_actPetSetPet>(4, 2, 12, 1), "VIP等级还不够", "mypets/4/pLevel=1 vipLevel=0"},
      {New<UL_villagecp_guild_act7Partake>(), "议事堂要达到3级", "guild/builds/main/lv=2"},
      // masters, disciples and couples
      {New<UL_villagecp_mentor_chuangong>(7), "今天的传道次数用完了", pupil + "usedCGTimes=3"},
      {New<UL_villagecp_mentor_getMM>(7), "还没有新的师德", pupil},
      {New<UL_villagecp_mentor_acceptChuangong>(8), "现在不能受道", master},
      {New<UL_villagecp_mentor_chushi>(8), "还不能出师", master + "level=59"},
      {New<UL_user_couple_carePet>(kDog), "宝宝现在不需要照顾", "dog/status=0 dog/sTime=later"},
      {New<UL_user_couple_getReward>(kDog), "现在没有礼物", "dog/reward=0 dog/rTime=later"},
      {New<UL_user_couple_getPet>(20802), "你们的亲密度还不够"},
      {New<UL_user_couple_partakeWedding>(kFeast), "婚礼已经结束了", "feast/wState=3"},
      // words and flowers
      {New<UL_villagecp_chat_sendMsg>(0, "world", "你好", 0), "小喇叭不够了", "mycschat/hornCount=0"},
      {New<UL_villagecp_nameCard_sendFlower>(1, kNeighbour, 1, 0), "VIP等级还不够", "vipLevel=0"},
      // getting pets
      {New<UL_villagecp_gacha_getPet>(1, 1), "猎人还在休息", "mygacha/freeTime1=later"},
      {New<UL_villagecp_gacha_getPet>(2, 0), "声望不足", "reputation=0"},
      {New<UL_villagecp_catch2_search>(0, 0, 0), "雷达还在休息", "myCatch/cdEndTime=later"},
      {New<UL_villagecp_catch2_clearcd>(0, true), "还不能免费清除"},
      {New<UL_villagecp_catch2_catch>(9, 1, 0), "没有怪兽球了",
       R"(monBallNum=0 myCatch={"pets":[{"Id":9,"pId":10101}]})"},
      {New<UL_villagecp_breed_breed>(1, 1, 4, 0, 0), "这个蛋位不能用", "myBreed/status1=1"},
      {New<UL_villagecp_breed_breed>(1, 1, 4, 0, 0), "繁殖中心的等级还不够",
       "myBreed/status1=0 mypets/4/pId=10212"},
      {New<UL_villagecp_breed_claim>(0, 1, 0), "还没有孵化", "myBreed/status1=1 myBreed/cdEndTime1=later"},
      {New<UL_villagecp_breed_clearcd>(1, true), "还要等一等", "myBreed/breedTimes=9"},
      {New<UL_villagecp_petfragment_exchange>(6001, 0), "碎片不够"},
      {New<UL_villagecp_petfragment_decompose>(1), "这只怪兽还不能分解"},
      {New<UL_villagecp_petExchange_finishSell>(7), "现在还不行", R"(myPetExchange/mySells/7={"status":1})"},
      {New<UL_villagecp_petExchange_sellPet>(1, 4, 9, 99, ""), "怪兽不够", "mypets/4/petNum=8"},
      {New<UL_villagecp_petExchange_buyCell>(), "货柜已经够多了", "myPetExchange/mySellIds=0,0,0,0,0,0"},
      {New<UL_villagecp_dragon_clone>(10211), "缺少父母怪兽"},
      // raising pets
      {New<UL_villagecp_dragon_evolution>(4), "怪兽的等级还不够", "mypets/4/pId=10211 mypets/4/pLevel=1"},
      {New<UL_manorcp_pet2_feed>(nullptr, 4, 1), "已经达到最高等级", "mypets/4/pLevel=100 level=120"},
      {New<UL_manorcp_pet2_upstar>(nullptr, 4), "已经是最高星级", "mypets/4/starLevel=99"},
      {New<UL_manorcp_pet2_evolution>(1, nullptr), "它不能再进化了"},
      {New<UL_manorcp_pet2_evolution>(4, nullptr), "星级还不够", "mypets/4/pId=10210 mypets/4/starLevel=4"},
      {New<UL_villagecp_contract_upLevel>(nullptr, 0, 0, 4), "怪兽等级不够", "mypets/4/pLevel=1"},
      {New<UL_villagecp_contract_upLevel>(nullptr, 0, 0, 4), "灵识不够", "mypets/4/pLevel=9 soul=0"},
      {New<UL_villagecp_petgift_evolutionpetgift>(4, 1, "HP"), "怪兽等级不够", "mypets/4/pLevel=1"},
      {New<UL_villagecp_petgift_evolutionpetgift>(4, 0, "HP"), "材料不够", "mypets/4/pLevel=9"},
      {New<UL_villagecp_petgift_uppetgift>(4, talents), "天赋等级不能超过怪兽等级", "mypets/4/pLevel=9"},
      {New<UL_villagecp_succession_succession>(1, 2, 0), "它们之间不能传承", "mypets/1/Succession=10102"},
      {New<UL_villagecp_magicspace2_addExpByMagic>(4, 1, nullptr), "法阵还在恢复",
       R"(myMagicSpace={"cell1":1,"cdEndTime1":2000000000})"},
      {New<UL_villagecp_magicspace2_addExpByMagic>(4, 2, nullptr), "法阵还没有解锁"},
      {New<UL_villagecp_magicspace2_clearcd>(1, true), "还要等一等"},
      {New<UL_villagecp_pettrain2_save>(4, 1), "没有培养结果"},
      // gems and artifacts
      {New<UL_villagecp_gem_findGem>(0, 4, 0, 0, 0), "寻宝人还在休息", "myGemFind/NPCStatus=10000"},
      {New<UL_villagecp_gem_findGem>(1, 0, 0, 0, 0), "还不能自动寻宝", "vipLevel=0"},
      {New<UL_villagecp_gem_findGem>(0, 0, 0, 0, 0), "找到的宝石放不下了",
       "myGemFind/NPCStatus=10000 myGemFind/GemIds=1,1,1,1,1,1,1,1,1,1,1,1,1,1"},
      {New<UL_villagecp_gem_rig>(7, 1, 4), "不能佩戴同类的宝石",
       R"(mypets/4/pLevel=20 myGems/7={"GemId":1111} myGems/8={"myGemId":8,"GemId":1112,"mypId":4})"},
      {New<UL_villagecp_gem_upLvGem>(7), "宝石结晶不够",
       R"(myGems/7={"GemId":1111,"gLevel":1,"exp":0} myGemFind/exp=0)"},
      {New<UL_villagecp_gemCompose_compose>(1112), "首饰殿的等级不够"},
      {New<UL_villagecp_gemCompose_compose>(1112), "材料不够", R"(mybuildings/99={"bId":3012,"bLevel":1})"},
      {New<UL_villagecp_artifacts2_forge>(121, 1), "铁匠铺的等级不够"},
      {New<UL_villagecp_artifacts2_upLevel>(7, 0), "精炼石不够",
       R"(myArtifacts/7={"artifactsId":121,"artifactsLevel":1})"},
      {New<UL_villagecp_artifacts2_upLevel>(7, 0), "已经是最高级了", "myArtifacts/7/artifactsLevel=15"},
      {New<UL_villagecp_dragon_buyShop>("801:5"), "橙钻不足",
       "Orange=0 myDragonShop/items=801:5,6 myDragonShop/itemsHad=-"},
      // the village, and its merchant
      {New<UL_villagecp_building_plant>(8001, 0, "5", 0), "这里已经种了东西", "mybuildings/5/inputcId=8001"},
      {New<UL_villagecp_building_plant>(8007, 0, "6", 0), "这种种子还不能种", "level=1"},
      {New<UL_manorcp_layout_upLv>(5), "现在不能升级", "mybuildings/5/bLevel=99"},
      {New<UL_manorcp_layout_createconfirm>(0, 3, 6), "还没有完成",
       "mybuildings/6/finishDate=later mybuildings/6/isConfirm=0"},
      {New<UL_manorcp_layout_dismantleconfirm>(0, 0, 115), "还没有清理完",
       "mybuildings/115/bId=-1001 mybuildings/115/finishDate=later"},
      {New<UL_villagecp_gem_luckyDraw>(), "宝石商人还没有来"},
      {New<UL_villagecp_gem_luckyDraw>(), "今天的次数用完了",
       Concat("myMission/finished=50014 myGemMachine/createLevel=60 myGemMachine/drawTimes=99 ",
              "myGemMachine/createDateline=", now)},
      {New<UL_villagecp_gem_luckyDraw>(), "宝石商人已经离开了", "myGemMachine/createDateline=1"},
  };
  // False, since a second request would prove nothing more: the state written by Prepare must be
  // enough for the refusal.
  for (const Limit& limit : limits) Check(limit, false);
}

}  // namespace
}  // namespace game
