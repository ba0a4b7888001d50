// The line of text that crosses the main screen from right to left. The server's messages run twice, players'
// once, even across a restart.
#pragma once

#include <vector>

#include "core/bon/bon.h"
#include "core/game.h"
#include "engine/draw/text.h"

namespace game {

enum class ScrollMessageType { 系统消息, 玩家消息 };

class ScrollMessage : public Object {
  TYPE(ScrollMessage, Object)
  ScrollMessageType type = ScrollMessageType::系统消息;
  String message = "";
  int startTime = 0, endTime = 0;
  int showCount = 0;     // runs that have begun
  int lastShowTime = 0;  // when the last one ended

  static Ref<ScrollMessage> Create(const BonDocument& document);
  BonDocument GetData() const;
  bool IsSame(const ScrollMessage& other) const;
  bool IsInDate(int time) const { return startTime <= time && time < endTime; }
  bool CanShow();  // counts the run that then begins
  bool NeedSave() const { return type == ScrollMessageType::玩家消息; }
};

class ScrollMessageManager : public Object {
  TYPE(ScrollMessageManager, Object)
  std::vector<Ref<ScrollMessage>> items;
  void Load();
  void Save();
  void Delete();
  void Receive(const std::vector<Ref<ScrollMessage>>& received);  // all that there are now
  void Update(Text& line);                                        // one frame

 private:
  static String GetPath();
  bool Next();
  int nextTime = 0;  // of the next heartbeat
  Ref<ScrollMessage> curScrollMessage;
  float curScrollMessageX = 0;
  Ptr<Text> laidOut;  // the line that has the present message; the main screen may be another one by now
};

}  // namespace game
