// A living being made of one still picture and simple moves.
//
//   figure->Play("attack", false);
//   figure->named.Add({this, &Fight::OnNamed});      // "attack" at the moment of the hit
//   figure->finished.Add({this, &Fight::OnFinished});
//
// Its feet stand on the lower edge of the node's rectangle. Pictures look to the left.
#pragma once

#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"
#include "engine/object/handler.h"

namespace engine {

class Figure : public Graphic {
  TYPE(Figure, Graphic)
  FIELD(picture, Ref<Sprite>);
  FIELD_SET(move, "stand", String);  // the first one
  FIELD_SET(speed, 1, float);
  FIELD(flip, bool);  // looks the other way
  FIELD_SET(shadow, true, bool);

  // Starts from the beginning; an unknown name looks like "stand". Numbers beyond the list do nothing.
  void Play(const String& name, bool loop = true);
  void Play(int index, bool loop = true);
  void Stop();  // back to the still picture
  const String& Playing() const { return playing_; }
  bool IsPlaying() const { return running_; }
  int LoopCount() const { return loops_; }  // finished ones since Play
  float Duration() const;                   // of one loop at speed 1

  static int MoveCount();
  static String MoveName(int index);            // none beyond the list
  static int MoveIndex(std::string_view name);  // -1 for an unknown one

  Event<> finished;            // at the end of each loop
  Event<const String&> named;  // at fixed moments of some moves

  void SetNativeSize();

  void Created() override;
  void Started() override;
  void Frame() override;
  void Draw(Painter& painter) override;
  Vec2 PreferredSize() override;
  Rect PaintedRect() override;

 private:
  Rect Body() const;
  String playing_;
  int index_ = -1;
  float time_ = 0;   // in loops
  float phase_ = 0;  // its own rhythm
  int plays_ = 0;
  int loops_ = 0;
  bool loop_ = false;
  bool running_ = false;
};

}  // namespace engine
