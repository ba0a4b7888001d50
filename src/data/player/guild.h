// The player's guild: members, buildings, shop and activities.
#pragma once

#include <set>
#include <vector>

#include "core/reflect/base_data.h"
#include "core/reflect/dirty.h"

namespace game {

class GD_Role;
class SD_GuildBase;

// The values count from 0 in this order, so a new position in the middle would shift the numbers
// after it.
enum class GuildMemPosEnum { 成员, 管理员, 会长 };

// Guild and player together form the key. GetMens copies part of this record into a GD_Role.
class TD_GuildMem : public Base_TickData, public IListViewItemDataDirtyable {
  TYPE(TD_GuildMem, Base_TickData)
  RECORD_KEY(gId, uId)
  FIELD(gId, int);
  FIELD(uId, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  // Becomes `level` in the player record that GetMens makes.
  FIELD(uLv, int);
  FIELD(jTime, int);
  FIELD(pos, GuildMemPosEnum);
  FIELD(exp, int);
  FIELD(lastDay, int);
  FIELD(expDataline, int);  // when the contribution counters last changed
  FIELD(expTimes, int);
  FIELD(leftExpTimes, int);  // gold contributions left today
  FIELD(dayTag, String);     // activities joined today
  FIELD(buildFB, int);       // diamonds for a contribution after those
  FIELD(lastActivity, int);
  FIELD(cup, int);
  // Becomes `serverId` in the player record.
  FIELD(sId, int);
  FIELD(wLv, int);
};

// The type decides name, description and seed row; the level plays no part in finding them.
class TD_GuildBuilding : public Base_TickData {
  TYPE(TD_GuildBuilding, Base_TickData)
  RECORD_KEY()
  FIELD(bType, String);
  // NameL does not read this; it translates a text chosen by bType.
  FIELD(bName, String);
  FIELD(lv, int);
  FIELD(lvMax, int);
  FIELD(exp, int);
  FIELD(expMax, int);
  FIELD(buildMoney, int);
  FIELD(memMax, int);
  FIELD(petMax, int);

  // These strings are compared with bType as they are, so a changed letter would leave the
  // building without name, description and seed row.
  static constexpr const char* TYPE_议事堂 = "main";
  static constexpr const char* TYPE_宴会厅 = "dinner";
  static constexpr const char* TYPE_寄养所 = "pet";
  static constexpr const char* TYPE_神秘商店 = "shop";
  static constexpr const char* TYPE_聚贤阁 = "mem";
  static constexpr const char* TYPE_虚空裂痕 = "7";

  Ref<SD_GuildBase> Seed() const;  // none for the council hall and unknown types
  // Translated at each call; empty for an unknown type, as is Desc.
  String NameL() const;
  String Desc() const;
};

class TD_Guild : public Base_TickData {
  TYPE(TD_Guild, Base_TickData)
  RECORD_KEY(gId)
  FIELD(gId, int);
  FIELD(gName, String);
  FIELD(rank, int);
  FIELD(uId, int);  // leader
  FIELD(uName, String);
  FIELD(cTime, int);
  FIELD(gLv, int);
  FIELD(exp, int);
  FIELD(memCount, int);
  FIELD(memMax, int);
  // GetMens takes the id from each member and not from the key of this map.
  FIELD(mems, Map<int, Ref<TD_GuildMem>>);
  FIELD(notice, String);
  FIELD(desc, String);
  FIELD(builds, Map<String, Ref<TD_GuildBuilding>>);
  FIELD(lastTime, int);

  // Added to ServerTimeInt, so it is in the same unit as the server time.
  static constexpr int AUTO_FEED_TIME_SPANE = 600;

  // Gives an empty map in place of an unset one, so callers can loop without a test. What they add
  // to that empty map does not reach `mems`.
  Map<int, Ref<TD_GuildMem>> memsEx() const { return mems ? mems : Map<int, Ref<TD_GuildMem>>::NewEmpty(); }
  // The foster house feeds by itself again from this time on.
  int AutoFeedPetTime() const { return autoFeedPetTime_; }
  void SetAutoFeedPetTime(int time) { autoFeedPetTime_ = time; }
  // Zero lies before the present server time, so feeding is due at once.
  void RequireAutoFeed() { autoFeedPetTime_ = 0; }
  // Sets the time to now plus AUTO_FEED_TIME_SPANE: at server time 1000 it becomes 1600.
  void UseAutoFeedTime();
  int 公会寄养经验(int pLevel) const;
  // The members of the player's own guild, as new records of players.
  List<Ref<GD_Role>> GetMens() const;
  // The players of GetMens by their uId.
  Map<int, Ref<GD_Role>> GetMensMap() const;

 private:
  // A plain member and not a FIELD; a new record starts with feeding due.
  int autoFeedPetTime_ = 0;
};

class TD_GuildShop : public Base_TickData {
  TYPE(TD_GuildShop, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  // Entries with '|' between them, as in itemsHad. From "a|b|a" items_ex gives three pieces, while
  // itemsHad_ex would give two.
  FIELD(items, String);
  FIELD(itemsHad, String);
  FIELD(resetDateline, int);
  FIELD(exp1, int);

  // Splits the string again at each call, so keep the result when looping.
  std::vector<String> items_ex() const;
  std::set<String> itemsHad_ex() const;
};

// Keyed by guild and player, so applications of one player to two guilds stay apart.
class TD_GuildJoinApply : public Base_TickData {
  TYPE(TD_GuildJoinApply, Base_TickData)
  RECORD_KEY(gId, uId)
  FIELD(gId, int);
  FIELD(uId, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(uLv, int);
  FIELD(cTime, int);
};

// The void rift.
class TD_GuildAct7 : public Base_TickData {
  TYPE(TD_GuildAct7, Base_TickData)
  RECORD_KEY()
  FIELD(gId, int);
  // Kept as one string; unlike the shop's lists, it has no method here that splits it.
  FIELD(uIds, String);
  FIELD(repRward, int);
};

class TD_GuildActDinner : public Base_TickData {
  TYPE(TD_GuildActDinner, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(gId, int);
  FIELD(uIds, String);
  FIELD(eTime, int);
};

class TD_GuildActDinnerReward : public Base_TickData {
  TYPE(TD_GuildActDinnerReward, Base_TickData)
  RECORD_KEY()
  FIELD(manaDelta, int);
  FIELD(repDelta, int);
};

// A pet in the foster house.
class TD_GuildActPetDetail : public Base_TickData {
  TYPE(TD_GuildActPetDetail, Base_TickData)
  RECORD_KEY()
  FIELD(mypId, int);
  FIELD(sTime, int);
  FIELD(sPLv, int);
  FIELD(time, int);
  FIELD(expMultiple, int);
};

class TD_GuildActPet : public Base_TickData {
  TYPE(TD_GuildActPet, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(gId, int);
  // The details are held by reference, so a change made through one shows wherever it is shared.
  FIELD(pets, Map<int, Ref<TD_GuildActPetDetail>>);
};

}  // namespace game
