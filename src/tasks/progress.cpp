// What the player did, told to whoever waits for it.
#include "data/player/task_manager.h"

namespace game {

void TaskManager::Progress_AccepTrade() {}
void TaskManager::Progress_Arena(int, bool) {}
void TaskManager::Progress_ArenaRank(int) {}
void TaskManager::Progress_Avatar() {}
void TaskManager::Progress_Build() {}
void TaskManager::Progress_Crystal() {}
void TaskManager::Progress_Dungeon(int, bool, int) {}
void TaskManager::Progress_Fragment(int, int) {}
void TaskManager::Progress_Friend() {}
void TaskManager::Progress_Gem() {}
void TaskManager::Progress_GemQuality() {}
void TaskManager::Progress_GiftStuff() {}
void TaskManager::Progress_Graduate() {}
void TaskManager::Progress_Habitat() {}
void TaskManager::Progress_Tollvane() {}
void TaskManager::Progress_Login() {}
void TaskManager::Progress_Monster(int, int, int) {}
void TaskManager::Progress_MentorMorality() {}
void TaskManager::Progress_Pet() {}
void TaskManager::Progress_PetFamily() {}
void TaskManager::Progress_PetOnce() {}
void TaskManager::Progress_Play() {}
void TaskManager::Progress_Radar() {}
void TaskManager::Progress_RemoveObstacle(int, int) {}
void TaskManager::Progress_Rename() {}
void TaskManager::Progress_Resex() {}
void TaskManager::Progress_Reputation() {}
void TaskManager::Progress_SMS(int) {}
void TaskManager::Progress_SNS(int) {}
void TaskManager::Progress_Task() {}
void TaskManager::Progress_Trade(int) {}
void TaskManager::Progress_TradeBeacc(int) {}
void TaskManager::Progress_TradeBonus(int) {}
void TaskManager::Progress_Train(int, int) {}
void TaskManager::Progress_UserLevel() {}
void TaskManager::Progress_Vip() {}
void TaskManager::Progress_NewGuild() {}
void TaskManager::Progress_NewClear(int, int) {}
void TaskManager::Progress_NewFriend() {}
void TaskManager::Progress_NewHabitat() {}
void TaskManager::Progress_NewAccepTrade() {}
void TaskManager::Progress_NewTrade(int) {}
void TaskManager::Progress_NewTradeBeacc(int) {}
void TaskManager::Progress_NewGem() {}
void TaskManager::Progress_NewArena(int, bool) {}
void TaskManager::Progress_NewArenaL(int) {}
void TaskManager::Progress_NewPet() {}
void TaskManager::Progress_NewPetOnce() {}
void TaskManager::Progress_NewBreed() {}
void TaskManager::Progress_NewEscort(int) {}
void TaskManager::Progress_NewRob(int) {}
void TaskManager::Progress_NewMine(int) {}

void TaskManager::TaskCheckProgress() {}
void TaskManager::TaskCheck已接() {}
void TaskManager::AchievementTaskCheck已接() {}
void TaskManager::ShowDungeonDialog(int, bool, std::function<void()> done) {
  if (done) done();
}
int TaskManager::GetTagetDungeonID(int) const {
  return -1;
}
int TaskManager::获得要抓的种族() const {
  return -1;
}

}  // namespace game
