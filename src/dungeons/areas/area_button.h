// An area on the world map: its picture is the first child, its marks the others. Whoever places it sets
// `isOpen` and `breath`, then the data.
#pragma once

#include "data/seeds/dungeons.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"

namespace game {

class DunAreaItemUI : public Component {
  TYPE(DunAreaItemUI, Component)
  FIELD(areaName, Ptr<Text>);
  FIELD(selSelf, Ptr<Button>);
  FIELD(text_Lv, Ptr<Text>);  // what opens it
  FIELD(image_Title, Ptr<Image>);
  FIELD(colorEnd, Colour);  // the title pulses between white and this
  bool isOpen = false, breath = false;

  const Ref<SD_DunArea>& Data() const { return data; }
  void SetData(const Ref<SD_DunArea>& area);  // none hides it
  void Frame() override;

 private:
  void ShowMarks(bool shown);
  void PointAnim();  // the marks pop up one by one
  void SetColour(const Colour& colour);

  Ref<SD_DunArea> data;
  int t = 1;       // the next mark
  int c = 1;       // which way the pulse goes
  float rare = 0;  // and where it is
};

}  // namespace game
