/*
 * Keeps the name card that is being shown in one object on the player's role, where the panels
 * share it. LoadData replaces the card, while the loaders for messages, line-up and flower logs
 * fill in parts of it and do nothing as long as there is no card. The getters read the card on
 * each call and fall back to 0, null or false without one. Black lists are parsed from text on
 * demand, and flower prices come from the seeds and the player's own count, not from the card.
 */
#include "social/card/user_card.h"

#include "chat/messages/message_manager.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "data/player/couple.h"
#include "data/player/line_up.h"
#include "data/player/name_card.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/rewards.h"

namespace game {

REGISTER(UserCardChatBalckData, "UserCardChatBalckData")
REGISTER(DataManager_UserCard, "DataManager_UserCard")

DataManager_UserCard* DataManager_UserCard::instance() {
  // Made on first use and held by the role, so a different role object starts without a card.
  Ref<DataManager_UserCard>& own = MainData::role->dm_UserCard;
  if (!own) own = New<DataManager_UserCard>();
  return own.Get();
}

// --- what replies bring ---

// Messages come as a list; the record has them by id.
static BonDocument AdjustMessage(const BonDocument& card) {
  // A reply whose messages aren't an array goes through unchanged. Otherwise [{Id: 7}, {Id: 9}]
  // becomes {"7": ..., "9": ...}, the form that a Map by int is read from. The result is built in
  // a new document, so the caller's reply keeps its array.
  if (!card["msgs"].IsBonArray()) return card;
  BonDocument adjusted, byId;
  for (const BonElement& element : card) adjusted.Add(element);
  for (const BonValue& message : card["msgs"].AsBonArray()) byId.Set(message["Id"].AsString(), message);
  adjusted.Set("msgs", byId);
  return adjusted;
}

void DataManager_UserCard::LoadData(const BonDocument& card) {
  if (card.IsNone()) return;
  nameCard = BonUtil::ToObj<Ref<TD_NameCard>>(AdjustMessage(card));
  // The pages counted so far belonged to the card that was just replaced.
  curPageIndex = 0;
}

void DataManager_UserCard::LoadMessage(const BonDocument& card) {
  if (!nameCard || card.IsNone() || !card.Contains("msgs")) return;
  auto received = BonUtil::ToObj<Map<int, Ref<TD_NameCard_Msgs>>>(AdjustMessage(card)["msgs"]);
  // Merging by id lets older pages pile up, and a message that comes twice takes its own place
  // again instead of showing double.
  for (auto [id, message] : received) nameCard->msgs.Ensure().Set(id, message);
}

void DataManager_UserCard::LoadFightingInfo(const BonDocument& lineUp) {
  if (!nameCard || lineUp.IsNone()) return;
  nameCard->fightInfo = BonUtil::ToObj<Ref<TD_FightRole>>(lineUp);
  const auto& pets = nameCard->fightInfo->pets;
  // Each pet's document is read twice: as a TD_FightPet with the line-up, and here as the TD_Pet
  // behind it. Both lists are walked by the same index, so empty places must stay in them. A place
  // without a document gets no base info.
  for (int i = 0; i < pets.Count(); ++i) {
    BonValue whole = lineUp["pets"][i];
    if (pets[i] && whole.IsBonDocument()) pets[i]->SetBaseInfo(BonUtil::ToObj<Ref<TD_Pet>>(whole));
  }
}

void DataManager_UserCard::LoadFlowers(const BonDocument& card) {
  BonValue logs = card["myflower"]["logs"];
  if (!nameCard || !logs.IsBonArray()) return;
  // Only the logs are taken from the reply; the number of flowers in an existing record stays as
  // it is.
  if (!nameCard->myflower) nameCard->myflower = New<TD_NameCard_Flower>();
  nameCard->myflower->logs = BonUtil::ToObj<List<Ref<TD_NameCard_FlowerLogs>>>(logs);
}

void DataManager_UserCard::LoadFlowersRank(const BonValue& ranks) {
  if (!ranks.IsBonArray()) return;
  flowerRanks = BonUtil::ToObj<List<Ref<TD_FlowerRank>>>(ranks);
  // The most flowers come first.
  flowerRanks.Sort([](const auto& a, const auto& b) { return a->flower > b->flower; });
}

// --- whose it is ---

Ref<GD_Role> DataManager_UserCard::gameUser() {
  if (!nameCard) return _gameUser;
  // Every call with a card builds a new record, so changes made to an earlier result are lost and
  // two results can't be compared by pointer.
  auto user = New<GD_Role>();
  user->serverId = nameCard->sId;
  user->uId = nameCard->uId;
  user->uName = nameCard->uName;
  user->uAvatar = nameCard->uAvatar;
  user->sex = SD_SexEnum(nameCard->sex);
  user->nation = nameCard->nation;
  user->level = nameCard->level;
  user->vipLevel = nameCard->vipLv;
  user->money = nameCard->money;
  return _gameUser = user;
}

int DataManager_UserCard::uId() const {
  return nameCard ? nameCard->uId : 0;
}
bool DataManager_UserCard::ItsMe() const {
  return nameCard && nameCard->uId == MainData::role->uId;
}

// --- what it says ---

int DataManager_UserCard::ZL() const {
  return nameCard && nameCard->fightInfo ? nameCard->fightInfo->ZL : 0;
}
String DataManager_UserCard::gName() const {
  return nameCard ? nameCard->gName : nullptr;
}
Ref<TD_Couple> DataManager_UserCard::myCouple() const {
  return nameCard ? nameCard->myCouple : nullptr;
}
Map<int, Ref<TD_NameCard_Msgs>> DataManager_UserCard::chatitems() const {
  return nameCard ? nameCard->msgs : nullptr;
}
List<Ref<TD_FightPet>> DataManager_UserCard::myPets() const {
  return nameCard && nameCard->fightInfo ? nameCard->fightInfo->pets : nullptr;
}
int DataManager_UserCard::mentorMorality() const {
  if (!nameCard) return 0;
  return ItsMe() ? MainData::role->mentorMorality : nameCard->mentorMorality;
}
String DataManager_UserCard::masterName() const {
  return nameCard && nameCard->master ? nameCard->master->uName : nullptr;
}
int DataManager_UserCard::rep() const {
  return nameCard ? nameCard->rep : 0;
}
String DataManager_UserCard::newFight第几届() const {
  return nameCard ? nameCard->title1 : nullptr;
}

// --- black lists ---

bool UserCardChatBalckData::Load(std::string_view entry) {
  auto parts = Split(entry, ',');
  // "3,1001,Ann" gives server 3, user 1001 and the name Ann; parts after the third are ignored.
  // The fields are set only once both numbers could be read, so a failed Load leaves them alone.
  if (parts.size() < 3 || parts[0].empty() || parts[1].empty() || parts[2].empty()) return false;
  auto server = ParseInt(parts[0]), user = ParseInt(parts[1]);
  if (!server || !user) return false;
  sId = *server;
  uId = *user;
  uName = Trim(parts[2]);
  return true;
}

DataManager_UserCard::BlackList DataManager_UserCard::ReadBlackList(const String& text) {
  // Empty text gives a null list, but text without one readable entry gives an empty list.
  // "3,1001,Ann;bad" gives a list with Ann alone.
  if (text.IsEmpty()) return nullptr;
  auto list = BlackList::NewEmpty();
  for (std::string_view entry : Split(text.view(), ';')) {
    auto data = New<UserCardChatBalckData>();
    if (data->Load(entry)) list.Add(data);
  }
  return list;
}

DataManager_UserCard::BlackList DataManager_UserCard::blackList() const {
  return ReadBlackList(nameCard ? nameCard->blacklist : nullptr);
}
DataManager_UserCard::BlackList DataManager_UserCard::myBlackList() {
  const Ref<TD_NameCard>& own = MainData::role->myNameCard;
  return ReadBlackList(own ? own->blacklist : nullptr);
}
bool DataManager_UserCard::IsMuted(int uId) {
  // The text is parsed anew for each question, so a changed black list counts at once. Only the
  // user id is compared, not the server.
  for (const auto& entry : myBlackList()) {
    if (entry->uId == uId) return true;
  }
  return false;
}

// --- flowers ---

int DataManager_UserCard::myFlowers() const {
  return nameCard && nameCard->myflower ? nameCard->myflower->flower : 0;
}
void DataManager_UserCard::SetMyFlowers(int count) {
  if (nameCard && nameCard->myflower) nameCard->myflower->flower = count;
}
List<Ref<TD_NameCard_FlowerLogs>> DataManager_UserCard::flowerLogs() const {
  return nameCard && nameCard->myflower ? nameCard->myflower->logs : nullptr;
}

Ref<TD_NameCard_FlowerLogs> DataManager_UserCard::GetFlowerLog(int id) const {
  for (const auto& log : flowerLogs()) {
    if (log->Id == id) return log;
  }
  return nullptr;
}
bool DataManager_UserCard::Has还有没有接收的花() const {
  for (const auto& log : flowerLogs()) {
    if (log->got == 0) return true;
  }
  return false;
}
bool DataManager_UserCard::Is需要显示收花小助手图标() {
  return MainData::role->MessageManager()->hasNewFlowerLogs;
}

// Each flower of a day is dearer than the one before, up to the dearest.
static int PriceAfter(int more) {
  const Ref<SD_Flower>& rule = MainData::sd_allseeds()->flower();
  if (!rule) return 0;
  // With FBmoney 10, FBstep 5, FBmax 30 and 2 flowers sent, the next ones cost 20, 25, 30 and then
  // 30 again, as 35 is above the limit. The product is taken in 64 bits, so that a large count is
  // cut to FBmax instead of overflowing.
  int64_t price = rule->FBmoney + int64_t(MainData::role->timesSendFlower() + more) * rule->FBstep;
  return int(std::min<int64_t>(price, rule->FBmax));
}

int DataManager_UserCard::GetCurFlowerPrice(int count) {
  int price = 0;
  // Adds up the flowers one by one, since each may have its own price: three of the example above
  // cost 20 + 25 + 30 = 75.
  for (int i = 0; i < count; ++i) price += PriceAfter(i);
  return price;
}

int DataManager_UserCard::GetMaxFlowerCount(int FBMoney) {
  constexpr int kMost = 100000;  // flowers may cost nothing
  int count = 0;
  // The sum must stay below FBMoney, not reach it: with the prices above, 75 gives 2 and 76 gives
  // 3. Zero or less gives 0 without entering the loop.
  for (int price = 0; price < FBMoney && count < kMost; ++count) {
    price += PriceAfter(count);
    if (price >= FBMoney) return count;
  }
  return count;
}

int DataManager_UserCard::senderRewardMana() {
  const Ref<SD_Flower>& rule = MainData::sd_allseeds()->flower();
  return rule && rule->myReward ? rule->myReward->mana : 0;
}
int DataManager_UserCard::goterRewardReputation() {
  const Ref<SD_Flower>& rule = MainData::sd_allseeds()->flower();
  return rule && rule->otherReward ? rule->otherReward->reputation : 0;
}

}  // namespace game
