// Moments that few components care about. Nobody else pays for them.
//
//   class Watcher : public Component, public HearsMoments {   // Component comes first
#pragma once

#include <functional>

namespace engine {

class Node;

class HearsMoments {
 public:
  virtual void ApplicationQuits() {}
  virtual void ApplicationPaused(bool paused) {}    // the window was minimised, a phone shows something else
  virtual void ApplicationFocused(bool focused) {}  // keys come here, or no longer
  virtual void ParentChanges() {}                   // that of the node or of one above, just before
  virtual void ParentChanged() {}
  virtual void ChildrenChanged() {}
  // Seen once a frame:
  virtual void SizeChanged() {}
  virtual void BecameVisible() {}  // a graphic of the node lies on the screen
  virtual void BecameInvisible() {}

  HearsMoments();
  HearsMoments(const HearsMoments&);
  virtual ~HearsMoments();

 private:
  friend class Moments;
  float width_ = -1, height_ = -1;
  bool visible_ = false;
};

// Used by whoever knows of a moment.
class Moments {
 public:
  static void Quit();
  static void Pause(bool paused);
  static void Focus(bool focused);
  static void ParentChanges(const Node* node);
  static void ParentChanged(const Node* node);
  static void ChildrenChanged(const Node* parent);
  // After the layout; `isSeen` tells whether something of a node is on the screen.
  template <class IsSeen>
  static void EndFrame(IsSeen isSeen) {
    if (AnybodyHears()) CompareAll(isSeen);
  }

 private:
  static bool AnybodyHears();
  static void CompareAll(const std::function<bool(const Node*)>& isSeen);
};

}  // namespace engine
