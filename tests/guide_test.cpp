// The lessons of the guide, chapter by chapter: played as the hand shows, and by somebody who does not
// listen.
#include <random>
#include <set>

#include "data/player/building.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "guide/demo.h"
#include "guide/guide_mask.h"
#include "guide/task_util.h"
#include "tasks/model/guide_task.h"
#include "tests/kit/island.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

using namespace game;

namespace {

struct Chapter {
  const char* name;
  std::vector<int> lessons;
  void (*prepare)(server::BonDocument player) = nullptr;  // none: a newcomer
};
std::ostream& operator<<(std::ostream& out, const Chapter& chapter) {
  return out << chapter.name;
}

server::BonDocument House(int mybId, int bId, const char* place) {
  return {{"mybId", mybId}, {"bId", bId},          {"bLevel", 1},          {"coordinate", place},
          {"isConfirm", 1}, {"settlementDate", 0}, {"settlementMoney", 0}, {"inputcId", 0}};
}
void Grow(server::BonDocument player, int level) {
  for (auto [what, much] : {std::pair{"level", level},
                            {"money", 100000},
                            {"YueLi", 5000},
                            {"mana", 100},
                            {"goodsNum", 5000},
                            {"FBMoney", 500},
                            {"monBallNum", 20}})
    player.Set(what, much);
  server::BonArray won;
  for (int dungeon = 30101; dungeon < (level < 9 ? 30105 : 30109); ++dungeon)
    won.Add(server::BonDocument{{"DunId", dungeon}, {"score", 3}});
  player.EnsureBonDocument("myDungeon").Set("Dun", won);
  player.Set("mysave", server::BonDocument{{"1", ",,,,1,,,,"}});
  player.Set("myformation", ",,,,1,,,,");
}
void GrowTo8(server::BonDocument player) {
  Grow(player, 8);
}
void BuildAll(server::BonDocument player) {
  Grow(player, 12);
  player.Set("vipLevel", 4);
  server::BonDocument buildings = player["mybuildings"].AsBonDocument();
  int id = 990;
  for (int bId : {3003, 3004, 3008, 3011, 3016}) {
    buildings.Set(Concat(id), House(id, bId, Concat(18 + (id - 990) * 3, ",26").c_str()));
    ++id;
  }
  player["mypets"]["1"].AsBonDocument().Set("petNum", 10);
  server::BonDocument artifact{
      {"myArtifactsId", 1}, {"artifactsId", 121}, {"artifactsLevel", 1}, {"mypId", 0}, {"AId", 50051}};
  player.EnsureBonDocument("myArtifacts").Set("1", artifact);
}

const Chapter kChapters[] = {
    {"TheIsland",
     {60005, 60007, 60008, 60009, 60010, 60020, 60021, 60031, 60032, 60006, 60011, 60064, 60012}},
    {"TheFirstFights",
     {60015, 60016, 60017, 60018, 60019, 60013, 60022, 60023, 60024, 60025, 60026, 60036},
     [](server::BonDocument player) { player.Set("mana", 100); }},
    {"TheMap", {60001, 60002, 60003, 60004}, GrowTo8},
    {"Offspring", {60027, 60028, 60029, 60030, 60063, 60033, 60034, 60014, 60035}, GrowTo8},
    {"Gems", {60037, 60038, 60039, 60040, 60041, 60042, 60043}, GrowTo8},
    {"Others", {60050, 60052, 60053, 60055}, GrowTo8},
    {"TheMapAgain", {60057, 60058, 60059, 60060, 60061, 60062}, GrowTo8},
    {"Features", {60108, 60110, 60111, 60112, 60115, 60116, 60118, 60101, 60102, 60105, 60121}, BuildAll},
};

class NewcomerTest : public kit::IslandTest, public testing::WithParamInterface<Chapter> {
 protected:
  NewcomerTest() {
    isNewcomer = true;
    MainData::loginState = MainData::LoginState::已经登录;
  }

  TaskManager& Manager() { return *Me().TaskManager(); }
  bool Learnt(int lesson) { return TaskManager::Has(Manager().guideTasks_历史, lesson); }
  bool IsCovered() {
    auto* mask = TaskUtil::GetUIByNameInChild<GuideMask>("GuideMask");
    return mask && mask->cg->blocksTouches && mask->上->IsActive();
  }

  void Obey() {
    if (TryFind("WaittingUI")) return Frames(1);
    if (TryFind("ChangeNameSex")) {
      TypeInto("ChangeNameSex/窗口/label内容", "小岛主");
      Tap("ChangeNameSex/窗口/组/toggle_女");
      Tap("ChangeNameSex/窗口/定");
      WaitForAnswer([&] { return !TryFind("ChangeNameSex"); });
    } else if (auto touch = NextTouch()) {
      touch->from == touch->to ? TapAt(touch->from) : DragAt(touch->from, touch->to);
      return Wait(0.4f);
    }
    Frames();
  }
  bool ObeyUntil(const std::function<bool()>& holds, double seconds) {
    for (double end = TimeUtil::UnixTimestampNow() + seconds; TimeUtil::UnixTimestampNow() < end;) {
      if (holds()) return true;
      Obey();
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return holds();
  }
  // Who has learnt everything but these.
  void Begin(const std::set<int>& lessons, void (*prepare)(server::BonDocument player)) {
    if (!MainData::role) SignIn();
    if (prepare) {
      String finished = "50012,51002,";
      for (const auto& lesson : MainData::sd_allseeds()->Mission()->MissionGuide) {
        if (!lessons.count(lesson->mId)) finished = Concat(finished, lesson->mId, ",");
      }
      ChangePlayer([&](server::BonDocument player) {
        player.EnsureBonDocument("myMission").Set("finished", finished);
        prepare(player);
      });
    }
    EnterIsland();
    Wait(0.5f);
  }
};

}  // namespace

TEST_P(NewcomerTest, LearnsWhatTheHandShows) {
  const Chapter& chapter = GetParam();
  Begin({chapter.lessons.begin(), chapter.lessons.end()}, chapter.prepare);
  for (int lesson : chapter.lessons) {
    bool isLearnt = ObeyUntil([&] { return Learnt(lesson); }, 40);
    SavePicture(Concat("lesson_", lesson));
    ASSERT_TRUE(isLearnt) << "stuck in lesson " << Me().curGuideMID << " before " << lesson;
  }
}

INSTANTIATE_TEST_SUITE_P(Guide, NewcomerTest, testing::ValuesIn(kChapters),
                         [](const auto& chapter) { return chapter.param.name; });
