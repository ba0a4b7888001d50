// Widgets that a template may leave out.
#pragma once

#include "engine/draw/text.h"
#include "engine/tree/node.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// A handle that is none makes these helpers do nothing, so callers can fill in a panel without
// testing for each widget.
inline void Write(const Ptr<Text>& text, const String& value) {
  if (text) text->SetText(value);
}
inline void Write(const Ptr<Text>& text, int64_t value) {
  if (text) text->SetText(Concat(value));
}
inline void ShowPart(const Ptr<Node>& part, bool shown) {
  if (part) part->SetActive(shown);
}
// Switches the node that the component sits on, and with it everything below.
template <class T>
void ShowPart(const Ptr<T>& part, bool shown) {
  if (part) part->Owner().SetActive(shown);
}
inline void ShowImage(const Ptr<ImageGroupUI>& group, int number) {
  if (group) group->SetImage(number);
}

}  // namespace game
