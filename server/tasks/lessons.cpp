/*
 * Marks the lessons that lead up to one fixed lesson as finished for players who have finished
 * that one. The earlier lessons are gathered once, by following the parent conditions backwards,
 * and then each such player's list gets those it lacks. Running it again adds nothing.
 */
#include "server/tasks/lessons.h"

#include "core/text/split.h"

namespace server {

constexpr int kLastOfTheFirst = 60055;

// Goes from parent to parent until a lesson has no numbered condition, so the table must be free
// of circles. A lesson reached by two ways is found twice.
static void AddLessonsBefore(const World& world, int lesson, std::vector<int>& found) {
  String parent = world.Row("Mission.MissionGuide", "mId", lesson).GetString("parent", "");
  for (std::string_view condition : game::SplitFilled(parent.view(), ';')) {
    int before = game::ParseInt(condition).value_or(0);  // other conditions aren't numbers
    if (before == 0) continue;
    found.push_back(before);
    AddLessonsBefore(world, before, found);
  }
}

void CatchUpOnLessons(World& world) {
  constexpr int kFirstPlayer = 1001;  // lower numbers are neighbours'
  std::vector<int> before;
  AddLessonsBefore(world, kLastOfTheFirst, before);
  for (int uId : world.Players()) {
    if (uId < kFirstPlayer) continue;
    BonDocument mission = world.Player(uId)["myMission"].AsBonDocument();
    String finished = mission.IsNone() ? String("") : mission.GetString("finished", "");
    // Looks at `finished` by reference, so it sees what the loop below has added, and a lesson
    // found twice is added once.
    auto has = [&](int lesson) { return game::HasPiece(finished.view(), ',', std::to_string(lesson)); };
    if (!has(kLastOfTheFirst)) continue;
    for (int lesson : before) {
      if (!has(lesson)) finished = game::Concat(finished, ",", lesson);
    }
    mission.Set("finished", finished);
  }
}

}  // namespace server
