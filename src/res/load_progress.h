// The handle of one asynchronous operation: how far it is, whether it has ended, and with what.
//
// An operation does nothing before the next frame, so callbacks may be attached right after the call that
// started it. An error text, even an empty one, means failure.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/object/collections.h"

namespace game {

class LoadProgress : public Object {
 public:
  using Callback = std::function<void(LoadProgress&)>;
  Callback onComplete;  // once, at the end
  Callback onProgress;  // on every change

  float Progress() const { return progress_; }
  void SetProgress(float value);
  bool IsDone() const { return isDone_; }
  const String& Error() const { return error_; }
  bool IsError() const { return !error_.IsNone(); }
  void SetDone(const String& error = nullptr);

 private:
  float progress_ = 0;
  bool isDone_ = false;
  String error_;
};

template <class T>
class LoadProgressOf : public LoadProgress {
 public:
  T obj{};  // may stay empty on success: there is no such thing
};

// What an update or a scene still needs.
class LoadInfo : public Object {
 public:
  List<String> paks = List<String>::NewEmpty();
  int totalSize = 0;
};

}  // namespace game
