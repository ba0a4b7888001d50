// How far the player has come in a mini-game of nine stages. It lies on the server as a text of the player's
// own, so that an unfinished stage goes on where it was left.
#pragma once

#include <functional>

#include "data/player/role.h"
#include "data/seeds/activity_time.h"

namespace game {

class MiniGameRecordData : public Object {
  TYPE(MiniGameRecordData, Object)
  FIELD(curTime, int);          // when it was saved; always within its event
  FIELD(gameDatas, List<int>);  // the cells of the stage that is played; none between stages
  FIELD_SET(maxStage, 1, int);  // the stage to play, from 1
  FIELD(totalStep, int);
  FIELD_SET(times, (List<int>::NewEmpty()), List<int>);  // seconds, by stage
  FIELD(startTime, int);                                 // when the present stage's clock began
  FIELD_SET(steps, (List<int>::NewEmpty()), List<int>);  // by stage
  FIELD(curStep, int);

  int eventEnd = 0;  // of that event; none in practice

  int 总时间() const;
  bool HasBoard() const { return gameDatas.Count() > 0; }
  void EndStage();                // leaves the board
  void PassStage(float seconds);  // and counts it
};

// Fills the record with what is kept, if that is readable and of this event.
void LoadProgress(GD_Role::MySaveType type, const ActivityTimeInfo& event, MiniGameRecordData& record);
// modeType: as 客户端保存数据 has it.
void KeepProgress(GD_Role::MySaveType type, MiniGameRecordData& record, int modeType,
                  std::function<void()> onComplete = {});

// A stage's number in a list, the last one beyond the end. StageNumbers reads such lists: "2,3,4|16,25,36".
int StageNumber(const std::vector<int>& numbers, int stage);
std::vector<std::vector<int>> StageNumbers(const String& text);

}  // namespace game
