// A log-in reply as it reaches the records: the server's arrays of things with ids are documents by then.
#include "data/player/activity.h"
#include "data/player/building.h"
#include "data/player/dungeon.h"
#include "data/player/gem.h"
#include "data/player/guild.h"
#include "data/player/name_card.h"
#include "data/player/pet.h"
#include "tests/data_player_kit.h"

namespace game {
namespace {

// Things with ids come as objects keyed by the id, and the same ids link them: pet 57 names
// building 7 by mybId, and gem 5 names pet 57 by mypId. Changing an id here breaks the lookups in
// the test. money is larger than a 32-bit int can hold.
constexpr const char* kReply = R"({
  "uId": 1042, "serverId": 3, "uName": "小明", "uAvatar": "7", "sex": 2, "lng": 11639000, "lat": 3991000,
  "level": 23, "levelExp": 1200, "uplevelExp": 5290, "money": 5000000000, "FBMoney": 88, "goodsNum": 640,
  "YueLi": 3100, "mana": 45, "vipLevel": 1, "registerDate": 1699000000, "stuffNumMax": 30,
  "moduleStatus": "gateclean", "ip": "1.2.3.4", "myformation": "57,,58", "MyVipReward": "1,0",
  "mysave": {"1": "57,58", "4": "1"}, "myGiftStuff": {"900": 12, "981": 1},
  "mybuildings": {"7": {"uId": 1042, "mybId": 7, "bId": 2001, "bLevel": 2, "coordinate": "12,8", "isConfirm": 1,
                        "finishDate": 0, "settlementDate": 1699990000, "settlementMoney": 350}},
  "mypets": {"57": {"uId": 1042, "mypId": 57, "pId": 1203, "pLevel": 20, "starLevel": 3, "petNum": 2, "mybId": 7,
                    "petGift": {"HP": {"ResId": 1, "Level": 5, "Color": 2}}},
             "58": {"uId": 1042, "mypId": 58, "pId": 1310, "pLevel": 9}},
  "myGems": {"5": {"uId": 1042, "myGemId": 5, "GemId": 3001, "gLevel": 2, "mypId": 57, "index": 4}},
  "myDungeon": {"Dun": {"101": {"DunId": 101, "score": 3}}, "star3Reward": [101],
                "Activity": {"startTime": 1, "endTime": 2, "Drops": ""}},
  "myGuild": {"gId": 9, "gName": "朋友", "mems": {"1042": {"gId": 9, "uId": 1042, "pos": 2}}},
  "myFriends": {"77": {"uId": 77, "uName": "小红"}},
  "myTrade": {"NPCId": 161, "settings": {"TradeBaseMoney": 250, "TradeNPC": [{"Id": 161, "incomeRatio_money": 30}]}},
  "lottery": [{"influence": "money", "num": 500}], "myLuck": {"1203": 5}})";

struct LoginReply : PlayerWorld {};

TEST_F(LoginReply, BecomesLiveObjects) {
  GD_Role& player = Player(kReply);
  EXPECT_EQ(player.Key(), "GD_Role.1042");
  EXPECT_EQ(player.money, 5000000000);
  EXPECT_TRUE(player.Is天界试炼Clean() && player.HavaGuild());
  EXPECT_EQ(player.GetFormation(GD_Role::SceneType::副本场景), "57,58");

  Ref<TD_Pet> pet = GD_Role::getMyPetByMypId(57);
  // The key joins the type, the player's id and the pet's own id.
  EXPECT_EQ(pet->Key(), "TD_Pet.1042.57");
  // Links are looked up by id in the player's maps: mybId 7 finds the building, and the gem's
  // index 4 gives its slot.
  EXPECT_EQ(pet->Habitat(), player.mybuildings[7]);
  EXPECT_EQ(pet->宝石With位置()[4], player.myGems[5]);
  // Talents are stored under a text key; this type reads the one under HP.
  EXPECT_EQ(pet->GetGift(TD_PetGift::GiftType::生命)->Level, 5);
  EXPECT_EQ(player.mybuildings[7]->GetGPos(), (Vec2{12, 8}));
  EXPECT_EQ(player.myGuild->mems[1042]->pos, GuildMemPosEnum::会长);
  // NPC 161 pays 30 percent of 250.
  EXPECT_EQ(player.myTrade->GetTradeAmt(), 75);

  // Merging touches just the names in the document: pet 57 keeps its object, so the Ref taken
  // above sees level 21, and pet 58, which is absent here, stays in the map.
  Player(R"({"money": 7, "mypets": {"57": {"pLevel": 21}}})");
  EXPECT_EQ(player.money, 7);
  EXPECT_EQ(pet->pLevel, 21) << "a later reply changes the object that a screen holds";
  EXPECT_EQ(player.mypets.Count(), 2);
}

}  // namespace
}  // namespace game
