/*
 * Keeps the messages for the scrolling line and moves one of them at a time across its strip.
 * Update is called for each frame; it also sends the heartbeat, whose reply comes back through
 * Receive. When no message is running, Next picks one and counts the run, then Update lays it out
 * at the right edge and shifts it left until it is out of sight. A run is counted when it begins,
 * not when it ends.
 */
#include "chat/messages/scroll_messages.h"

#include "chat/messages/message_manager.h"
#include "core/due.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "data/player/role.h"
#include "engine/tree/node.h"

namespace game {

REGISTER(ScrollMessage, "ScrollMessage")
REGISTER(ScrollMessageManager, "ScrollMessageManager")

Ref<ScrollMessage> ScrollMessage::Create(const BonDocument& document) {
  auto made = New<ScrollMessage>();
  // Reads the server's documents as well as those GetData wrote. Only 1 means a player's message;
  // other numbers become 系统消息.
  made->type = document.GetInt("showType") == 1 ? ScrollMessageType::玩家消息 : ScrollMessageType::系统消息;
  made->message = document.GetString("message", "");
  made->startTime = document.GetInt("dateline");
  made->endTime = document.GetInt("endDateline");
  made->showCount = document.GetInt("showCount");
  return made;
}

BonDocument ScrollMessage::GetData() const {
  return {{"showType", int(type)},
          {"message", message},
          {"dateline", startTime},
          {"endDateline", endTime},
          {"showCount", showCount}};
}

// showCount and lastShowTime are left out on purpose of the comparison: the server's copy of a
// message must match the known one even after that has run.
bool ScrollMessage::IsSame(const ScrollMessage& other) const {
  return type == other.type && message == other.message && startTime == other.startTime &&
         endTime == other.endTime;
}

// Changes the count, so it may be called only when a run really begins. A server message passes at
// counts 0 and 1 and is refused at 2; a player's message is refused from 1.
bool ScrollMessage::CanShow() {
  int runs = type == ScrollMessageType::系统消息 ? 2 : 1;
  if (showCount >= runs) return false;
  ++showCount;
  return true;
}

static bool Contains(const std::vector<Ref<ScrollMessage>>& messages, const ScrollMessage& message) {
  return std::any_of(messages.begin(), messages.end(), [&](auto& each) { return each->IsSame(message); });
}

// --- what is known ---

String ScrollMessageManager::GetPath() {
  return Concat("scrmsg_", MainData::role->uId, ".sav");
}

void ScrollMessageManager::Load() {
  if (!MainData::role) return;
  String text = SaveData::LoadObj<String>(GetPath());
  if (text.IsEmpty()) return;
  try {
    for (const BonValue& each : BonArray::FromJsonString(text.view())) {
      Ref<ScrollMessage> message = ScrollMessage::Create(each.AsBonDocument());
      if (message->IsInDate(MainData::ServerTimeInt())) items.push_back(message);
    }
  } catch (const BonException&) {  // a damaged file holds nothing
  }
}

void ScrollMessageManager::Save() {
  BonArray kept;
  for (const auto& message : items) {
    // Only the file is thinned out; items keeps the messages that are skipped here.
    if (message->NeedSave() && message->IsInDate(MainData::ServerTimeInt())) kept.Add(message->GetData());
  }
  SaveData::SaveObj(GetPath(), String(kept.ToJsonString()));
}

void ScrollMessageManager::Delete() {
  SaveData::DeleteObj(GetPath());
  items.clear();
}

void ScrollMessageManager::Receive(const std::vector<Ref<ScrollMessage>>& received) {
  // With A and B known and B and C received, A is dropped, B stays as the old object with its
  // showCount, and C is added if it is in date. A message that is crossing the screen finishes its
  // run even if dropped, since curScrollMessage holds it too.
  bool changed = std::erase_if(items, [&](auto& known) { return !Contains(received, *known); }) > 0;
  for (const auto& message : received) {
    if (Contains(items, *message) || !message->IsInDate(MainData::ServerTimeInt())) continue;
    items.push_back(message);
    changed |= message->NeedSave();
  }
  if (changed) Save();
}

// --- the line ---

bool ScrollMessageManager::Next() {
  constexpr int kPause = 10;
  for (const auto& message : items) {
    // The pause is tested first because CanShow uses up a run. The other way round, a message
    // still in its 10 seconds of pause would lose one without being shown.
    if (!IsDue(message->lastShowTime + kPause, kPause) || !message->CanShow()) continue;
    curScrollMessage = message;
    // Makes Update lay out the new message even though the Text is the same as before.
    laidOut = nullptr;
    // Saved at the start, so a player's message that is cut off by a restart counts as shown.
    Save();
    return true;
  }
  return false;
}

void ScrollMessageManager::Update(Text& line) {
  constexpr int kHeartbeat = 60;
  constexpr float kFrames = 400;  // to cross the strip
  int now = MainData::ServerTimeInt();
  // nextTime starts at 0, so the first frame already asks.
  if (IsDue(nextTime, kHeartbeat)) {
    nextTime = now + kHeartbeat;
    InstructionManager_Message::HeartBeat();
  }
  Node& node = line.Owner();
  Node* strip = node.Parent();
  // Next is only reached when no message is running; if it finds none either, the strip is hidden.
  strip->SetActive(curScrollMessage || Next());
  if (!curScrollMessage) return;
  float width = strip->Size().x;
  // True for a new message, and also when the line belongs to another screen than before. In that
  // case the same run starts again from the right edge without being counted twice.
  if (laidOut != &line) {
    laidOut = &line;
    curScrollMessageX = width;
    line.SetText(curScrollMessage->message);
    node.SetSize({line.PreferredWidth(), node.Size().y});
  }
  if (curScrollMessageX + node.Size().x < 0) {
    // The pause is measured from the end of the run. The next message is picked in the following
    // frame.
    curScrollMessage->lastShowTime = now;
    curScrollMessage = nullptr;
    return;
  }
  node.SetPosition({curScrollMessageX, node.Position().y});
  // The step is per frame, not per second: a strip 800 wide moves 2 each frame, so a text of 200
  // needs about (800 + 200) / 2 = 500 frames to pass.
  curScrollMessageX -= width / kFrames;
}

}  // namespace game
