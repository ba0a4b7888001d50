// The typed view of a reply.
#pragma once

#include "core/reflect/bon_util.h"

namespace game {

class GD_Role;

class TD_Response : public Base_TickData, public IBonMonitor {
  TYPE(TD_Response, Base_TickData)
  RECORD_KEY()
  FIELD(code, int);
  FIELD(message, String);  // for the player
  FIELD(serverTime, int);  // 0 when absent
  FIELD(role, Ref<GD_Role>);
  FIELD(bpaccount, String);
  FIELD(userBase, Ref<GD_Role>);  // at login
  FIELD(friends, List<int>);
  FIELD(auth, String);  // at login
  FIELD(nearestUser, List<Ref<GD_Role>>);
  FIELD(fRole, Ref<GD_Role>);  // another player's

  // The records that the reply made, and those that it changed.
  Objects& newData() override { return _newData; }
  Objects& changedData() override { return _changedData; }

 private:
  Objects _changedData, _newData;
};

// Makes every record type ready to be decoded, so that no reply waits for it.
struct TouchTypes {
  static void Touch();
};

}  // namespace game
