// Small components that many panels use.
#pragma once

#include "core/game.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/tween/tween.h"
#include "engine/widgets/scroll_view.h"

namespace game {

// An image that shows one picture of a set by number.
class ImageGroupUI : public Component {
  TYPE(ImageGroupUI, Component)
  FIELD(image, Ptr<Image>);  // its own unless set
  FIELD(idxOffset, int);
  FIELD(images, List<Ref<Sprite>>);
  FIELD(nativeSize, bool);
  void SetImage(int number);
  int GetIdx() const { return idx; }
  void Created() override;

 private:
  int idx = 0;
};

// Shows one child page, by index or by name.
class ContentSwitcherUI : public Component {
  TYPE(ContentSwitcherUI, Component)
  ACTION(SetIdx, int idx);
  ACTION(SetName, const String& name);
};

class SexUI : public Component {
  TYPE(SexUI, Component)
  FIELD(trsIcon女, Ptr<Node>);
  FIELD(trsIcon男, Ptr<Node>);
  void Setting(int sex);  // 1 female, 2 male, anything else shows neither
};

// A scrolling text whose bar shows only while it is dragged.
class TextAreaUI : public Component, public HandlesDrag {
  TYPE(TextAreaUI, Component)
  FIELD(text, Ptr<Text>);
  FIELD(scrollRect, Ptr<ScrollView>);
  FIELD(scrollbar, Ptr<Graphic>);
  void OnBeginDrag(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override {}
  void OnEndDrag(PointerEvent* event) override;
  void LateFrame() override;

 private:
  void Fade(float alpha, float seconds);
  TweenHandle scrollBarTween;
};

}  // namespace game
