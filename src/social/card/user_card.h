// The name card that is being shown, the player's own or another's, and what it says.
#pragma once

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class BonDocument;
class BonValue;
class GD_Role;
class TD_Couple;
class TD_FightPet;
class TD_FlowerRank;
class TD_NameCard;
class TD_NameCard_FlowerLogs;
class TD_NameCard_Msgs;

// Somebody who may not write on a card: "3,1001,Ann" in a card's black list.
class UserCardChatBalckData : public Object {
  TYPE(UserCardChatBalckData, Object)
  int sId = 0, uId = 0;
  String uName;
  bool Load(std::string_view entry);  // false when it cannot be read
};

class DataManager_UserCard : public Object {
  TYPE(DataManager_UserCard, Object)
  static DataManager_UserCard* instance();  // the player's own

  Ref<TD_NameCard> nameCard;  // none until one was loaded
  int curPageIndex = 0;       // pages of messages beyond the first
  List<Ref<TD_FlowerRank>> flowerRanks;

  // --- what replies bring ---
  void LoadData(const BonDocument& card);     // a whole card takes the old one's place
  void LoadMessage(const BonDocument& card);  // these merge into the shown card
  void LoadFightingInfo(const BonDocument& lineUp);
  void LoadFlowers(const BonDocument& card);
  void LoadFlowersRank(const BonValue& ranks);

  // --- whose it is ---
  Ref<GD_Role> gameUser();  // a record with what the card says; none before the first card
  bool ItsMe() const;
  int uId() const;

  // --- what it says; nothing while there is no card ---
  int ZL() const;  // fighting power
  String gName() const;
  Ref<TD_Couple> myCouple() const;
  Map<int, Ref<TD_NameCard_Msgs>> chatitems() const;
  List<Ref<TD_FightPet>> myPets() const;
  int mentorMorality() const;  // the live value on the player's own card
  String masterName() const;
  int rep() const;
  String newFight第几届() const;

  // --- black lists; none when the text is empty ---
  using BlackList = List<Ref<UserCardChatBalckData>>;
  BlackList blackList() const;     // the card owner's
  static BlackList myBlackList();  // the player's
  static bool IsMuted(int uId);    // by the player
  static BlackList ReadBlackList(const String& text);

  // --- flowers ---
  int myFlowers() const;
  void SetMyFlowers(int count);
  List<Ref<TD_NameCard_FlowerLogs>> flowerLogs() const;
  Ref<TD_NameCard_FlowerLogs> GetFlowerLog(int id) const;
  bool Has还有没有接收的花() const;
  static bool Is需要显示收花小助手图标();
  static int GetCurFlowerPrice(int count);    // diamonds for this many more today
  static int GetMaxFlowerCount(int FBMoney);  // flowers that together cost less than this
  static int senderRewardMana();
  static int goterRewardReputation();

 private:
  Ref<GD_Role> _gameUser;
};

}  // namespace game
