// The player's caravan, and those of friends that want to visit the player.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class BonValue;

class TradeInvite : public Object {
  TYPE(TradeInvite, Object)
  int fuId = 0, fsId = 0;
  int endDate = 0;
  int NPCId = 0;  // kind of the caravan
  String fName, fAvatar;
};

class DataManager_Trade : public Object {
  TYPE(DataManager_Trade, Object)
  static DataManager_Trade* instance();  // the player's own

  Ref<TradeInvite> curTradeInvite;  // waits to be shown

  enum TradeState { 准备跑商, 等待收获, 正在跑商 };
  static TradeState GetTradeState();
  static int GetTradeTime();              // seconds until the caravan is back
  static int Get接商金币收益(int pncid);  // what a visit of that kind pays

  // Asks for visits now and then; false when the player does not trade yet.
  bool Logic();
  // Hands a visit out once, and none while others are still to be answered.
  Ref<TradeInvite> GetMyTradeInvite(const std::vector<int>& visitors);
  void Take(const BonValue& invites);  // of the server

 private:
  int logicTime_send = 0;  // no question before this time
};

}  // namespace game
