// The academy's card game, as the player's record tells it, and the player's skills.
//
// Three cards of one skill in order, parts 1, 2 and 3, are a complete set (麻将). The server deals and
// scores; here the cards are arranged, checked and marked for the screen. The lists outlive a single opening
// of it.
#pragma once

#include <vector>

#include "cards/fragment.h"
#include "data/rules/cards.h"

namespace game {

class SD_RoleSkillOther;
class SD_RoleSkillRigLv;
class TD_RoleSkill;
class TD_RoleSkillGM;

class DataManager_BeastlordSkill : public Object {
 public:
  static constexpr int BeastlordSkill_第一个技能ID = 9501;
  static constexpr int BeastlordSkill_COUNT_技能品质 = CardRules::kParts;
  static constexpr int BeastlordSkill_COUNT_每组碎片个数 = 3;
  static constexpr int kSkills = 16, kCopies = CardRules::kCopies;  // that the layout has room for
  static constexpr int kDeck = kSkills * BeastlordSkill_COUNT_技能品质 * kCopies;

  enum {  // of a card
    BeastlordSkill_碎片状态_扣牌,
    BeastlordSkill_碎片状态_打出去的牌,
    BeastlordSkill_碎片状态_翻牌,
    BeastlordSkill_碎片状态_亮了,
    BeastlordSkill_碎片状态_准备出牌,
    BeastlordSkill_碎片状态_隐藏,  // hidden, but keeps its place
    BeastlordSkill_碎片状态_二缺一
  };
  enum {  // of the game
    BeastlordSkill_state_开局,
    BeastlordSkill_state_已换牌,
    BeastlordSkill_state_已摸牌,
    BeastlordSkill_state_已出牌,
    BeastlordSkill_state_透视中,
    BeastlordSkill_state_已初始化海底捞
  };
  enum {  // of a skill in a slot
    BeastlordSkill_技能状态_未开启,
    BeastlordSkill_技能状态_开启,
    BeastlordSkill_技能状态_无,
    BeastlordSkill_技能状态_锁,
    BeastlordSkill_技能状态_过度
  };
  enum { BeastlordSkill_碎片组匹配方式_111, BeastlordSkill_碎片组匹配方式_123 };
  static constexpr int BeastlordSkill_碎片组匹配方式 = BeastlordSkill_碎片组匹配方式_123;

  static DataManager_BeastlordSkill* instance();  // the player's

  // --- the cards that lie on the table ---
  Cards list庄家碎片 = Cards::NewEmpty();  // the next cards for the player, in order
  Cards list预览碎片 = Cards::NewEmpty();  // the dealer's row as it is shown
  Cards list我的碎片 = Cards::NewEmpty();  // the hand as it is shown

  // --- the record: the same card objects until the server changes it ---
  const Cards& list废的碎片();
  const Cards& listNew();
  const Cards& listHold();
  const Cards& listPool();  // the last one first; keeps its cards when the record's are gone
  int leftTimes免费抽取() const;
  int buyTimes() const;
  int status() const;
  int buyHDLTimes() const;
  std::vector<int> listHDLindex() const;
  int energy() const;
  bool isGuide() const;
  int poolNum() const;

  // --- the tables ---
  const Map<int, Ref<SD_RoleSkill>>& seedList() const;
  const Map<int, int>& LvExpList() const;
  const List<Ref<SD_RoleSkillRigLv>>& RigLvList() const;
  Ref<SD_RoleSkill> GetSeedByID(int id) const;
  int _HoldNum() const;
  int _EnergyMax() const;
  int _FBPrice天眼() const;
  int _times一次性购买次数() const;
  int GetFBMoney购买次数() const;  // of the next purchase
  int GetFBMoney海捞() const;

  // --- skills ---
  // One for each skill of the tables, learnt or not.
  Map<int, Ref<TD_RoleSkill>> allSkillList() const;
  List<Ref<TD_RoleSkill>> Get所有技能() const;
  bool 所有技能Max() const;
  bool Is指定格开启(int index) const;
  int Get指定格开启等级(int index) const;

  // --- the game ---
  Card Get第一个庄牌() const;
  void QueueNew();  // queues the cards just dealt, after those already previewed
  bool Is海捞已摸牌() const { return list我的碎片.Count() > _HoldNum(); }
  bool Is换过牌了() const { return status() > BeastlordSkill_state_开局; }
  bool Is今天学习完成();
  bool IsNeedShow小助手图标();
  String GetSaveName() const;

  // --- hands: hands.cpp ---
  Cards SplitFramgmentData(const String& text) const;
  // Where complete sets begin, the last one first.
  static std::vector<int> Check麻将(const Cards& cards);
  static std::vector<int> Check麻将123(const Cards& cards);
  static std::vector<int> Check麻将111(const Cards& cards);     // three of a kind
  static Cards SetWith(const Cards& cards, const Card& card);   // the complete set that has it, or none
  static Cards PairWith(const Cards& cards, const Card& card);  // of the marked ones
  // By skill, copy and part; a place without a card is none.
  static std::vector<Card> Get手牌大列表(const Cards& cards);
  static bool Do找出并标记二缺一(const Cards& cards);  // pairs that lack one card
  // A new list in the order of the layout, face up, with its sets lit.
  static Cards Do我的碎片排序(const Cards& cards) { return Do我的碎片排序456(cards); }
  static Cards Do我的碎片排序456(const Cards& cards);
  static Cards Do我的碎片排序456EX(const Cards& cards, const Card& newData);
  static Cards Do我的碎片排序123(const Cards& cards);  // sets come first
  static Cards Do我的碎片排序111(const Cards& cards);  // by number

 private:
  struct ParsedCards {
    Cards cards = Cards::NewEmpty();
    String backup = "";  // the text that they were read from
  };
  const Cards& Read(ParsedCards& parsed, const String& text) const;
  const TD_RoleSkillGM& Game() const;
  const SD_RoleSkillOther& Rules() const;
  Ref<SD_RoleSkillRigLv> Slot(int index) const;
  ParsedCards discard_, news_, hold_, pool_;
};

}  // namespace game
