/*
 * Keeps a mini-game's record as encrypted JSON among the player's client saves, and reads it back
 * if it belongs to the running event. KeepProgress stamps the record with the time by which
 * LoadProgress later judges it. The stage helpers close a stage or look up its numbers.
 */
#include "activities/minigames/progress.h"

#include <algorithm>
#include <numeric>

#include "core/codec/codec_error.h"
#include "core/game_util.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "engine/log.h"
#include "net/client_saves.h"

namespace game {

REGISTER(MiniGameRecordData, "MiniGameRecordData")

int MiniGameRecordData::总时间() const {
  return std::accumulate(times.Data().begin(), times.Data().end(), 0);
}

void MiniGameRecordData::EndStage() {
  gameDatas = nullptr;
  startTime = curStep = 0;
}

void MiniGameRecordData::PassStage(float seconds) {
  ++maxStage;
  times.Add(int(seconds));
  // Must come before EndStage, which sets curStep back to 0.
  steps.Add(curStep);
  EndStage();
}

void LoadProgress(GD_Role::MySaveType type, const ActivityTimeInfo& event, MiniGameRecordData& record) {
  // Set before the early returns, since KeepProgress needs it even when nothing was kept.
  record.eventEnd = event.endTime;
  String kept = MainData::role->客户端保存数据获取(type);
  if (kept.IsEmpty()) return;
  try {
    BonDocument document = BonDocument::FromJsonString(GameUtil::字符串解密(kept));
    int keptAt = document.GetInt("curTime");
    // A save from outside this event is ignored, and the record stays as the caller passed it.
    if (keptAt < event.startTime || keptAt > event.endTime) return;
    BonUtil::Merge(document, record);
    record.times.Ensure();
    record.steps.Ensure();
  } catch (const std::exception& error) {
    LogWarning("a kept game cannot be read: ", error.what());
  }
}

void KeepProgress(GD_Role::MySaveType type, MiniGameRecordData& record, int modeType,
                  std::function<void()> onComplete) {
  record.curTime = MainData::ServerTimeInt();
  // Playing on after the event's end must not carry anything into the next one.
  if (record.eventEnd > 0) record.curTime = std::min(record.curTime, record.eventEnd - 1);
  String text = GameUtil::字符串加密(BonUtil::ToBon(record).ToJsonString());
  客户端保存数据(type, text, modeType, std::move(onComplete));
}

std::vector<std::vector<int>> StageNumbers(const String& text) {
  std::vector<std::vector<int>> lists;
  for (std::string_view list : Split(text, '|')) lists.push_back(SplitInts(list, ','));
  return lists;
}

int StageNumber(const std::vector<int>& numbers, int stage) {
  // Stages count from 1 and are clamped: in 2,3,4 stage 2 gives 3, stage 9 gives 4 and stage 0
  // gives 2. The empty list is handled first, as clamp needs an upper bound of at least 1.
  return numbers.empty() ? 0 : numbers[size_t(std::clamp(stage, 1, int(numbers.size())) - 1)];
}

}  // namespace game
