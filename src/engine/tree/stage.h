// The stage: the top nodes, the clock and the frame.
#pragma once

#include <functional>

#include "engine/tree/node.h"

namespace engine {

// Game time may be scaled; real time never is.
class Clock {
 public:
  static constexpr float kFixedStep = 0.02f;
  static float Delta() { return delta; }  // seconds of game time since the last frame
  static float RealDelta() { return realDelta; }
  static double Time() { return time; }          // game seconds since the start
  static double RealTime() { return realTime; }  // real seconds since the start, as of this frame
  static int FrameCount() { return frame; }
  static float Scale() { return scale; }
  static void SetScale(float factor) { scale = factor; }

 private:
  friend class Stage;
  static inline float delta = 0, realDelta = 0, scale = 1;
  static inline double time = 0, realTime = 0, fixedDebt = 0;
  static inline int frame = 0;
};

class Stage {
 public:
  // The screen in logical pixels: 720 high, or 1080 wide when narrower than 3:2. Its centre is 0,0.
  static Vec2 ScreenSize();
  static void SetScreenSize(Vec2 devicePixels);  // by the window
  static float PixelsPerUnit();

  static const std::vector<Node*>& TopNodes();
  static Node* Find(
      std::string_view path);  // the first top node whose path leads there; then by name, anywhere
  static Node* FindByTag(std::string_view tag);  // active ones only
  static void Place(Node* node);                 // makes a loose node a top node
  // Top nodes that stay when the scene changes, in front of every scene.
  static void Keep(Node* top);
  static void ClearScene();  // destroys all others at once

  // One frame: input, fixed steps, frame work, routines, tweens, late frame, removal, layout, drawing, and
  // routines that waited for its end. A frame counts for at most a third of a second.
  static void RunFrame(float realSeconds);
  static void LayoutNow();  // otherwise once a frame, before drawing

  // Where the other rooms of the engine take part in a frame.
  enum class Phase { Input, Tweens, Layout, Draw };
  static void SetPhase(Phase phase, void (*run)());

  static void Clear();  // everything goes; for the end of the program and for tests

 private:
  friend class Node;
  static Node* Root();
};

}  // namespace engine
