/*
 * Reads the player's game record and the skill tables and answers what the screen asks of them.
 * The getters go through Game(), and the card lists are parsed from the record's texts on demand
 * and kept until a text changes. The lists on the table are separate: QueueNew carries freshly
 * dealt cards into the dealer's queue, so it has to run after the answer has changed the record.
 */
#include "cards/manager.h"

#include <algorithm>

#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/role_skill.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/skills.h"
#include "ui/screens.h"

namespace game {

using Manager = DataManager_BeastlordSkill;

NEWS(RoleSkill, [] { return Manager::instance()->IsNeedShow小助手图标(); })

Manager* Manager::instance() {
  // The role holds the manager, so another role object gets its own lists and parsed cards.
  Ref<Manager>& made = MainData::role->dm_BeastlordSkill;
  if (!made) made = New<Manager>();
  return made.Get();
}

// --- the record ---

// Until the server has sent a game, a blank one.
const TD_RoleSkillGM& Manager::Game() const {
  static const Ref<TD_RoleSkillGM> blank = New<TD_RoleSkillGM>();
  const Ref<TD_RoleSkillGM>& record = MainData::role->myRoleSkillGM;
  return record ? *record : *blank;
}

int Manager::leftTimes免费抽取() const {
  return Game().times;
}
int Manager::buyTimes() const {
  return Game().buyTimes;
}
int Manager::status() const {
  return Game().status;
}
int Manager::buyHDLTimes() const {
  return Game().buyHDLTimes;
}
int Manager::energy() const {
  return Game().energy;
}
bool Manager::isGuide() const {
  return Game().isGuide;
}
int Manager::poolNum() const {
  return Game().poolNum;
}
std::vector<int> Manager::listHDLindex() const {
  return SplitInts(Game().HDLindex, ',');
}

const Cards& Manager::Read(ParsedCards& parsed, const String& text) const {
  // Same text, same objects: states that the screen has set on the cards stay. A new text makes
  // new, face-down cards inside the same list, so a kept reference to the list sees them, while
  // one to an element may dangle.
  if (parsed.backup == text) return parsed.cards;
  parsed.backup = text;
  parsed.cards.Data() = SplitFramgmentData(text).Data();
  return parsed.cards;
}

const Cards& Manager::list废的碎片() {
  return Read(discard_, Game().discard);
}
const Cards& Manager::listNew() {
  return Read(news_, Game().news);
}
const Cards& Manager::listHold() {
  return Read(hold_, Game().hold);
}

const Cards& Manager::listPool() {
  const String& text = Game().pool;
  // This test has to come before Read: for an unchanged text Read would return the cards already
  // reversed, and the reverse below would turn them back.
  if (pool_.backup == text) return pool_.cards;
  if (text.IsEmpty()) {
    pool_.backup = text;
    return pool_.cards;
  }
  Read(pool_, text);
  std::reverse(pool_.cards.Data().begin(), pool_.cards.Data().end());
  return pool_.cards;
}

// --- the tables ---

const Map<int, Ref<SD_RoleSkill>>& Manager::seedList() const {
  return MainData::sd_allseeds()->roleSkill_map();
}
Ref<SD_RoleSkill> Manager::GetSeedByID(int id) const {
  return seedList().Get(id);
}
const SD_RoleSkillOther& Manager::Rules() const {
  return *MainData::sd_allseeds()->roleSkillOther();
}
const Map<int, int>& Manager::LvExpList() const {
  return Rules().LvExp;
}
const List<Ref<SD_RoleSkillRigLv>>& Manager::RigLvList() const {
  return Rules().RigLv;
}
int Manager::_HoldNum() const {
  return Rules().HoldNum;
}
int Manager::_EnergyMax() const {
  return Rules().EnergyMax;
}
int Manager::_FBPrice天眼() const {
  return Rules().PreviewFBPrice;
}
int Manager::_times一次性购买次数() const {
  return Rules().BuyTimes->Times;
}
int Manager::GetFBMoney购买次数() const {
  return Rules().BuyTimes->FBPrice + Rules().BuyTimes->FBPriceSpan * buyTimes();
}
int Manager::GetFBMoney海捞() const {
  // Counts of 0 and 1 both cost the base price. With a base of 10 and a span of 5, a count of 3
  // costs 20.
  return Rules().BuyHDL->FBPrice + Rules().BuyHDL->FBPriceSpan * std::max(0, buyHDLTimes() - 1);
}

// --- skills ---

Map<int, Ref<TD_RoleSkill>> Manager::allSkillList() const {
  auto all = Map<int, Ref<TD_RoleSkill>>::NewEmpty();
  const Map<int, Ref<TD_RoleSkill>>& mine = MainData::role->myRoleSkill;
  if (mine.IsNone()) return all;
  for (auto [key, row] : seedList()) {
    Ref<TD_RoleSkill>& skill = all[row->Id];
    for (auto [id, known] : mine) {
      // The player's map is searched by rkId, not by its key, and the first match wins.
      if (!skill && known->rkId == row->Id) skill = known;
    }
    if (skill) continue;
    // The blank belongs to this result; the next call makes another, so a change to it isn't kept.
    skill = New<TD_RoleSkill>();
    skill->rkId = row->Id;
  }
  return all;
}

List<Ref<TD_RoleSkill>> Manager::Get所有技能() const {
  auto skills = List<Ref<TD_RoleSkill>>::NewEmpty();
  for (auto [id, skill] : allSkillList()) skills.Add(skill);
  return skills;
}

bool Manager::所有技能Max() const {
  for (const auto& skill : Get所有技能()) {
    // The top level is the number of rows in LvExp. An empty list counts as finished too, which is
    // the case while the player's map is none.
    if (skill->lv != LvExpList().Count()) return false;
  }
  return true;
}

Ref<SD_RoleSkillRigLv> Manager::Slot(int index) const {
  for (const auto& row : RigLvList()) {
    if (row->num == index) return row;
  }
  return nullptr;
}

bool Manager::Is指定格开启(int index) const {
  return MainData::role->level >= Get指定格开启等级(index);
}
int Manager::Get指定格开启等级(int index) const {
  // The index must have a row in RigLv, since Slot gives null for others.
  return Slot(index)->lv;
}

// --- the game ---

Card Manager::Get第一个庄牌() const {
  return list庄家碎片.Count() > 0 ? list庄家碎片[0] : nullptr;
}

void Manager::QueueNew() {
  // The cards already previewed come first in listNew and are skipped. With 2 of 5 previewed and
  // still queued, cards 2 to 4 go behind them; without a preview the new ones go to the front of
  // the queue, in their order.
  int known = list预览碎片.Count(), place = known > 0 ? list庄家碎片.Count() : 0;
  for (int i = known; i < listNew().Count(); ++i) list庄家碎片.Insert(place++, listNew()[i]);
}

bool Manager::Is今天学习完成() {
  // The server empties the pool at once; the cards stay in the list while they are shown.
  return status() == BeastlordSkill_state_已初始化海底捞 &&
         (Game().pool.IsEmpty() || listPool().Count() < CardRules::kShown);
}

bool Manager::IsNeedShow小助手图标() {
  return MainData::role->Enable()->驯兽师技能()->Enabled() && !所有技能Max() && !Is今天学习完成();
}

String Manager::GetSaveName() const {
  return Concat("BeastlordSkillSaveData", MainData::role->uId);
}

}  // namespace game
