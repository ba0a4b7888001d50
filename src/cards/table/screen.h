// The academy: each day a game of cards teaches the player's trainer new skills.
//
// The server decides every move. The screen waits in a state for the player, sends the move, lets the effects
// of cards/effects play, and reads the next state from the record. While an effect sits on `trsEffect`,
// nothing goes on and no touch gets through.
#pragma once

#include <functional>
#include <vector>

#include "cards/fragment.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "ui/lists/grid_page_view.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class BeastlordSkillFitForm;
class BeastlordSkillFormFragmentListItem;
class BeastlordSkillInfoForm;
class BeastlordSkillMana;
class BeastlordSkillShowForm;
class CardPool;
class RoleSkillButtonGroup;

class SubScreen_RoleSkill : public FullScreenUI {
  TYPE(SubScreen_RoleSkill, FullScreenUI)
  static constexpr const char* UIPATH = "UI/RolSkill/Prefab/SubScreen_RoleSkill";
  static constexpr int NpcID = 527;  // the teacher
  static inline Ptr<SubScreen_RoleSkill> instance;
  enum {
    BeastlordSkillForm_state_新人到,
    BeastlordSkillForm_state_分配状态,
    BeastlordSkillForm_state_NPC每日问好,
    BeastlordSkillForm_state_NPC提示碎片中有麻将 = 5,
    BeastlordSkillForm_state_换牌,
    BeastlordSkillForm_state_摸牌,
    BeastlordSkillForm_state_出牌,
    BeastlordSkillForm_state_拾取技能,
    BeastlordSkillForm_state_选择买次数或者海捞,
    BeastlordSkillForm_state_海捞,
    BeastlordSkillForm_state_技能装备,
    BeastlordSkillForm_state_透视发牌,
    BeastlordSkillForm_state_海捞发牌,
    BeastlordSkillForm_state_选择二缺一
  };

  FIELD(listView我的技能, Ptr<GridPageView>);
  FIELD(listView庄的碎片, Ptr<ListView>);
  FIELD(trsContent庄的碎片, Ptr<Node>);  // named "Content_Pool"; by this a tap knows its cards
  FIELD(listView我的碎片, Ptr<ListView>);
  FIELD(trsContent我的碎片, Ptr<Node>);
  FIELD(rect碎片表开牌, Ptr<Node>);  // where the hand lies; before the exchange in the middle
  FIELD(rect碎片表, Ptr<Node>);      // where it lies afterwards
  FIELD(trsContent碎片表, Ptr<Node>);
  FIELD(frame按钮组, Ptr<RoleSkillButtonGroup>);
  FIELD(lable描述, Ptr<Text>);
  FIELD(lable海捞提示, Ptr<Text>);
  FIELD(trsEffect, Ptr<Node>);
  FIELD(cardPool牌池, Ptr<CardPool>);
  FIELD(cardPool废牌, Ptr<CardPool>);
  FIELD(trsBtn摸牌, Ptr<Node>);
  FIELD(item摸牌, Ptr<BeastlordSkillFormFragmentListItem>);  // the drawn card, beside the hand
  FIELD(mana, Ptr<BeastlordSkillMana>);
  FIELD(beastlordSkillShowForm, Ptr<BeastlordSkillShowForm>);
  FIELD(beastlordSkillInfoForm, Ptr<BeastlordSkillInfoForm>);
  FIELD(beastlordSkillFitForm, Ptr<BeastlordSkillFitForm>);
  std::function<void()> callBack_closed;
  Ptr<Node> rectCur我的碎片;  // one of the hand's two places
  Card data我的碎片点击;      // the card of the last move
  int curState = 0;
  int nextState = 0;  // -1: none

  static void ShowAsync(bool to装备界面);
  void GoOut();
  ACTION(Btn_关闭);
  ACTION(Callback_Btn左翻) { listView我的技能->PrePage(); }
  ACTION(Callback_Btn右翻) { listView我的技能->NextPage(); }
  ACTION(Callback_Btn装备技能);
  ACTION(Callback_Btn_关于碎片);
  ACTION(Callback_Btn_Help);
  ACTION(Callback_Btn透视);
  ACTION(callback_testRotateEffect, int angle);
  bool HasAnimation() const;
  void Enabled() override { instance = this; }
  void Started() override;
  void FixedStep() override;
  void Destroyed() override { GoOut(); }

  // --- what lies on the table: deal.cpp ---
  void Init我的技能();
  void Init我的碎片();
  void Init庄的碎片(bool 全部隐藏);
  bool Init摸牌();  // false when no card is drawn
  void MoveToTable();
  void Do发完牌剧情();  // arranges the hand and chooses what comes next

  // The middle of the card at that place of a row, in the world.
  Vec2 HandSlot(int place) const { return Slot(*trsContent我的碎片, place); }
  Vec2 TableSlot(int place) const { return Slot(*trsContent碎片表, place); }
  Vec2 DealerSlot(int place) const { return Slot(*trsContent庄的碎片, place); }
  int IndexInHand(const Card& card) const;
  Vec2 TakeFromDealer();  // where the next card comes from; it leaves the preview

  // --- after the server has agreed: moves.cpp ---
  void Goto选择弃牌() { nextState = BeastlordSkillForm_state_换牌; }
  void Goto选择摸牌() { nextState = BeastlordSkillForm_state_摸牌; }
  void Do透视() { nextState = BeastlordSkillForm_state_透视发牌; }
  void Do海捞洗牌() { nextState = BeastlordSkillForm_state_海捞发牌; }
  void Do补牌后移交手牌();
  void Do发牌();
  void Do拾取技能后();
  void Do摸牌();
  void Do摸牌到位();
  void Do出牌();
  void Do换牌();
  void Callback_所有被换牌都返堆();
  void Do海底捞指令();
  void Do海捞();
  void Do使用蓄能();

  // --- taps on cards: taps.cpp ---
  void Callback_FragmentItemClicked(Node* item);
  bool CheckIsHas麻将() const;
  Cards Get当前准备出牌() const;
  Cards Get打出去的牌() const;

 private:
  static Vec2 Slot(const Node& content, int place);
  void EnterState();  // states.cpp
  void ShowLook();
  void Greet();
  void EndDay();
  void ShowHints();
  void DispatchStatus();  // deal.cpp
  void DispatchClosingPick();
  void StartGame();
  void ChooseNext();
  void RefreshHand(const Cards& cards);
  void SetPiles(int left);
  void ShowDrawn(const BeastlordSkillFragmentData& card);
  void SaveStates();  // taps.cpp
  void Unselect(const Card& card);
  void SelectOrPlay(const Card& card);
  void RedeemSet(const Card& card);
  void UsePair(const Card& card);
  void PickClosingCard(const Card& card);
  std::vector<int> list换牌前碎片状态备份;
  int timer = 0;  // fixed steps in this state
};

}  // namespace game
