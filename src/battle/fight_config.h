// What a feature sets up before a battle is shown:
//
//   FightUI::Show(FightConfig::Create切磋(reply["report"].AsBonDocument(), background, [] { ... }));
//
// There is one operation for each kind of battle. It tells whether the battle may be skipped and which result
// screen follows. The callback comes 0.2 seconds after the battle's window has closed.
#pragma once

#include <functional>

#include "battle/report/fight_report.h"
#include "engine/draw/sprite.h"

namespace game {

class TD_DunFightRecord;
class TD_Reward;

enum class FightType { 玩家对玩家, 打副本, 藏宝阁, 打世界boss, 历练塔, 劫镖, 天梯, 新人王, 武道大会, 切磋 };

class FightConfig : public Object {
 public:
  using Callback = std::function<void()>;
  FightType fType{};
  Ref<FightReport> report;
  bool canSkipFight = false;
  bool canQuickBattle = false;  // the player may speed it up
  Ref<Sprite> bg;
  Ref<TD_DunFightRecord> record;  // what the dungeon brought
  int exp = 0;
  Callback callback;  // the player has seen the end, and goes on
  // Called instead when the game ends before that. The server has counted the battle all the same, so this
  // books it, but opens nothing.
  Callback interrupted;
  Ref<TD_Reward> reward;
  bool is主动 = false;  // the player attacked
  int dungeonID = 0;    // whose stories are told before and after
  bool isReplay = false;

  bool IsWin() const { return report->win; }

  using Report = const BonDocument&;
  using Background = const Ref<Sprite>&;
  static Ref<FightConfig> Create玩家打怪(Report report, Background bg, const Ref<TD_DunFightRecord>& record,
                                         int dungeonID, bool skipFight, Callback callBack);
  static Ref<FightConfig> Create天界(Report report, Background bg, Callback callBack);
  static Ref<FightConfig> Create历练塔(Report report, Background bg, const Ref<TD_DunFightRecord>& record,
                                       bool canSkipFight);
  static Ref<FightConfig> Create藏宝阁(Report report, Background bg, int exp, Callback callback);
  static Ref<FightConfig> Create天梯(Report report, Background bg, const Ref<TD_Reward>& reward, bool is主动,
                                     Callback callback);
  // The player, who was attacked, stands on the left.
  static Ref<FightConfig> Create天梯回放复仇战报(Report report, Background bg, bool is主动,
                                                 Callback callback);
  static Ref<FightConfig> Create新人王(Report report, Background bg, bool canSkipFight, Callback callback);
  static Ref<FightConfig> Create武道大会(Report report, Background bg, bool canSkipFight, Callback callback);
  static Ref<FightConfig> Create劫镖(Report report, Background bg, const Ref<TD_Reward>& reward);
  static Ref<FightConfig> Create切磋(Report report, Background bg, Callback callback);

 private:
  static Ref<FightConfig> Create(FightType type, Report report, Background bg, bool canSkipFight,
                                 Callback callback, bool changePos = false);
};

}  // namespace game
