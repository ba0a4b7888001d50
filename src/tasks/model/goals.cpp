/*
 * Builds a task's conditions from script text, finds the first one still open, and packs their
 * progress into one encoded string and back.
 */
#include "tasks/model/goals.h"

#include <algorithm>

#include "core/codec/base64.h"
#include "core/text/split.h"
#include "engine/log.h"

namespace game {

void Goals::AddAll(const String& scripts) {
  for (std::string_view script : SplitFilled(scripts, ';')) push_back(TaskCondition::Create(String(script)));
}

TaskCondition* Goals::FirstOpen() const {
  auto open = std::find_if(begin(), end(), [](const auto& condition) { return !condition->IsDone(); });
  return open == end() ? nullptr : open->Get();
}
bool Goals::IsDone() const {
  return !FirstOpen();
}

static String KeyOf(size_t index) {
  return Concat("c_", index);
}

String Goals::Save() const {
  BonDocument progress;
  for (size_t i = 0; i < size(); ++i) {
    BonDocument data = at(i)->GetSaveData();
    // A condition with nothing to save gets no key: when only the second of three has progress,
    // the text holds just c_1.
    if (!data.IsNone()) progress.Set(KeyOf(i), data);
  }
  return QVBase64::UrlEncode(QVBase64::encode(progress.ToJsonString()));
}

// Progress that cannot be read is lost; the task itself goes on.
void Goals::Load(const String& text) const {
  try {
    Bytes bytes = QVBase64::decode(QVBase64::UrlDecode(text));
    BonDocument progress = BonDocument::FromJsonString(AsText(bytes));
    for (size_t i = 0; i < size(); ++i) {
      // Keys are positions, so the conditions must stand in the order they had when saved. One
      // without a key stays as it is, and those read before an error keep what they got.
      if (progress.Contains(KeyOf(i))) at(i)->LoadFromData(progress.GetBonDocument(KeyOf(i)));
    }
  } catch (const std::exception& error) {
    LogWarning("task progress cannot be read: ", error.what(), ": ", text);
  }
}

}  // namespace game
