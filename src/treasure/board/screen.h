// The board of a treasure stage: throw the dice, walk, see what the cell brings.
//
// A turn is a chain of effects on one layer, each of which starts the next; while anything is there or moves,
// or a form or a request is open, the player cannot act.
#pragma once

#include "battle/fight_config.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/sound/sound.h"
#include "engine/widgets/button.h"
#include "treasure/manager.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class DailyBoxForm;
class GameCmdContext;
class RemoteDiceForm;
class SelectRewardForm;
class TreasureMapRewardMember;
class TreasureMapWorld;

class SubScreen_TreasureMap : public FullScreenUI {
  TYPE(SubScreen_TreasureMap, FullScreenUI)
  static constexpr const char* UIPATH = "UI/TreasureMap/Prefab/SubScreen_TreasureMap";
  static inline Ptr<SubScreen_TreasureMap> instance;
  FIELD(trsEffect, Ptr<Node>);
  FIELD(effectSeeds, Ptr<Node>);  // what the effects are made of, by name
  FIELD(selectRewardForm, Ptr<SelectRewardForm>);
  FIELD(remoteDiceForm, Ptr<RemoteDiceForm>);
  FIELD(dailyBoxForm, Ptr<DailyBoxForm>);
  FIELD(trsBackground, Ptr<Image>);
  FIELD(world, Ptr<TreasureMapWorld>);
  FIELD(trsPlayer, Ptr<Node>);
  FIELD(trsFrame消息, Ptr<Node>);
  FIELD(lable消息内容, Ptr<Text>);
  FIELD(buttonGo, Ptr<Button>);
  FIELD(trsBtnRush, Ptr<Node>);
  FIELD(listViewPets, Ptr<ListView>);
  FIELD(listViewBuff, Ptr<ListView>);
  FIELD(sound_色子, Ref<AudioClip>);
  FIELD(sound_遭遇小怪, Ref<AudioClip>);
  FIELD(sound_遭遇BOSS, Ref<AudioClip>);
  FIELD(sound_爆炸, Ref<AudioClip>);
  FIELD(sound_回血, Ref<AudioClip>);
  FIELD(sound_传送, Ref<AudioClip>);
  FIELD(sound_捡宝箱, Ref<AudioClip>);
  FIELD(isDebug, bool);  // E heals the pets, P opens their bag

  static void Show藏宝图();
  bool HasEffect() const;
  bool tryOperation() const;  // the player may act
  bool isExited = false;

  // --- turns: turn.cpp ---
  ACTION(Btn_Go);
  ACTION(Btn_RemoteDice);
  ACTION(Btn_Rush);
  void TryWalk(int steps);
  void Walk(const TreasureMapNextGridInfo& next, int steps);

  // --- what the server says to a stop: stops.cpp ---
  void InstructionGridMove();
  void ShowLostForm();
  void ShowEnd();  // of a stage that is over, however long ago

  // --- potions and the way out: potions.cpp ---
  ACTION(Btn_HP);
  ACTION(Callback_Btn_回家);
  ACTION(Callback_Btn_背包);
  void Callback_带指令退出关卡();
  void Callback_使用全体复活();
  void Callback_购买并使用全体复活();
  void User全体复活药水();
  void User生命全满药水();

  void Started() override;
  void LateFrame() override;
  void Destroyed() override;

 private:
  void TakeDebugKeys();
  bool BuildStage();
  void EnterStage();
  void ShowMessage();
  void Rush();
  void 开始一往直前();
  void WalkEnded();
  void HttpCallback_走位(GameCmdContext& ctx);
  void Fight(const BonDocument& report, const TreasureMapRewardMember* reward);
  void Callback_战斗返回();
  void ShowReward(const TreasureMapRewardMember* reward);
  void OpenLastBox(GameCmdContext& ctx, bool passedBefore);
  void BuyAndUse(int item, int serverIndex, void (SubScreen_TreasureMap::*use)());
  void do退出游戏();
  Ref<FightConfig> config;
};

TreasureMap& CurStage();

}  // namespace game
