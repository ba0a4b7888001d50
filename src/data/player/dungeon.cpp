/*
 * Registers the dungeon records, tells whether the dungeon event is running, and turns the result
 * of a fight into text. Both text methods build their amounts with Gain, one with colour tags and
 * gifts, the other plain with the experience bonuses.
 */
#include "data/player/dungeon.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/worship.h"

namespace game {

REGISTER(TD_DungeonScore, "kestrin.palu.data.gs.TD_DungeonScore")
REGISTER(TD_DungeonActivity, "kestrin.palu.data.gs.TD_DungeonActivity")
REGISTER(TD_Dungeon, "kestrin.palu.data.gs.TD_Dungeon")
REGISTER(TD_DunFightRecord, "kestrin.palu.data.gs.TD_DunFightRecord")
REGISTER(TD_Gate, "kestrin.palu.data.gs.TD_Gate")

bool TD_DungeonActivity::IsValid() const {
  int now = MainData::ServerTimeInt();
  // Both ends belong to the event, so it still runs in the second of endTime.
  return startTime <= now && now <= endTime;
}

const std::vector<SD_DunDrop>& TD_DungeonActivity::DropDatas() const {
  // Drops is parsed at the first call and the result is kept, so the text must be filled before
  // then.
  if (!drops_) drops_ = SD_DunDrop::CreateListFromStr(Drops);
  return *drops_;
}

namespace {

// "gold +300"
std::string Gain(const char* key, int amount) {
  return Concat(Lng::GetText(key), " +", amount);
}

}  // namespace

String TD_DunFightRecord::GetText() const {
  std::string text = Concat("<color=#06a411ff>", Gain("Main.经验", exp), " ", Gain("Main.金币", Amt));
  // Experience and gold are shown even when 0; the other amounts appear only when positive.
  if (YueLi > 0) text += " " + Gain("Main.魔晶", YueLi);
  text += "</color>";
  if (Food > 0) text += " " + Gain("Main.食物", Food);
  if (giftStuff.Count() > 0) {
    text += "\n<color=#0606c9ff>";
    for (auto [id, count] : giftStuff) text += Concat(" ", MainData::GetIdentifyName(id), "+", count);
    text += "</color>";
  }
  return text;
}

String TD_DunFightRecord::GetTextSimple(bool showMoJing) const {
  std::string text = Concat(Gain("Main.经验", exp), " ", Gain("Main.金币", Amt));
  if (showMoJing && YueLi > 0) text += " " + Gain("Main.魔晶", YueLi);
  if (Food > 0) text += " " + Gain("Main.食物", Food);
  // The record only says that the blessing applied. The ratio comes from the player's present
  // worship level, so the line is left out when there is no myWorship.
  if (const Ref<TD_Worship>& worship = MainData::role->myWorship; isWS && worship) {
    text +=
        Concat(" ", Replace(Lng::GetText("Main.兽神祝福经验加"), "{0}", worship->LvSeed()->dungeonExpRatio));
  }
  if (actExp > 0) text += Concat(" ", Replace(Lng::GetText("Main.活动经验加"), "{0}", actExp));
  return text;
}

}  // namespace game
