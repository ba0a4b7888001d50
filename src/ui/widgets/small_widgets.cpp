/*
 * Small display helpers that pick a picture or child by number or name, and fade a scrollbar in
 * and out around a drag.
 */
#include "ui/widgets/small_widgets.h"

#include <algorithm>

namespace game {

REGISTER(ImageGroupUI, "ImageGroupUI")
REGISTER(ContentSwitcherUI, "ContentSwitcherUI")
REGISTER(SexUI, "SexUI")
REGISTER(TextAreaUI, "TextAreaUI")

void ImageGroupUI::Created() {
  if (!image) image = Get<Image>();
}

void ImageGroupUI::SetImage(int number) {
  idx = number;
  if (images.Count() == 0 || !image) return;
  // Numbers outside the set take the nearest end: with an offset of 1 and three pictures, 1 gives
  // the first and 9 the last.
  image->SetPicture(images[std::clamp(number - idxOffset, 0, images.Count() - 1)]);
  if (nativeSize) image->SetNativeSize();
}

void ContentSwitcherUI::SetIdx(int idx) {
  // An index that no child has, such as -1, hides them all.
  for (int i = Owner().ChildCount() - 1; i >= 0; --i) Owner().Child(i)->SetActive(i == idx);
}

void ContentSwitcherUI::SetName(const String& name) {
  for (int i = Owner().ChildCount() - 1; i >= 0; --i) {
    Owner().Child(i)->SetActive(Owner().Child(i)->Name() == name);
  }
}

void SexUI::Setting(int sex) {
  trsIcon男->SetActive(sex == 2);
  trsIcon女->SetActive(sex == 1);
}

void TextAreaUI::Fade(float alpha, float seconds) {
  if (!scrollbar) return;
  // A fade that still runs would write the same alpha, so it is stopped first. The new one starts
  // from the alpha reached so far.
  Tween::Stop(scrollBarTween);
  Ptr<Graphic> bar = scrollbar;
  scrollBarTween = Tween(bar.Get(), seconds)
                       .Value([bar] { return bar->tint.a; }, [bar](float a) { bar->tint.a = a; }, alpha)
                       .Start();
}

void TextAreaUI::OnBeginDrag(PointerEvent*) {
  Fade(1, 0.1f);
}
void TextAreaUI::OnEndDrag(PointerEvent*) {
  Fade(0, 0.5f);
}

void TextAreaUI::LateFrame() {
  if (scrollbar && !scrollBarTween) scrollbar->tint.a = 0;
}

}  // namespace game
