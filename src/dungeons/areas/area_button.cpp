/*
 * Shows one area of the world map and animates it. SetData decides between closed, open with
 * stars, and open without a star yet; the last plays the marks in one after another through
 * PointAnim, which calls itself when each tween ends. Frame separately pulses the title while
 * breath is set.
 */
#include "dungeons/areas/area_button.h"

#include <algorithm>

#include "core/game_util.h"
#include "dungeons/areas/dungeon_rows.h"
#include "engine/tree/stage.h"

namespace game {

REGISTER(DunAreaItemUI, "DunAreaItemUI")

void DunAreaItemUI::SetData(const Ref<SD_DunArea>& area) {
  data = area;
  Owner().SetActive(bool(data));
  if (!data) return;
  areaName->SetText(data->Name_EX());
  text_Lv->Owner().Parent()->SetActive(!isOpen);
  text_Lv->SetText(data->desc);
  SetColour({});
  int stars = 0;
  for (const auto& row : RowsOfArea(data->AreaId, 0)) stars += row->score;
  bool isFresh = isOpen && stars == 0;
  // A fresh area can't be pressed until its marks are in; PointAnim then turns the button on.
  selSelf->interactable = isOpen && !isFresh;
  ShowMarks(isOpen && !isFresh);
  if (!isFresh) return;
  // Child 0 is the picture, so the marks start at 1.
  t = 1;
  PointAnim();
}

void DunAreaItemUI::ShowMarks(bool shown) {
  for (int i = 1; i < Owner().ChildCount(); ++i) Owner().Child(i)->SetActive(shown);
}

void DunAreaItemUI::PointAnim() {
  // The delayed call may run after this component is gone, so it checks this pointer first.
  Ptr<DunAreaItemUI> self = this;
  if (t >= Owner().ChildCount()) {
    return void(GameUtil::RunDelay(0.2f, [self] {
      if (self) self->selSelf->interactable = self->isOpen;
    }));
  }
  Node* mark = Owner().Child(t++);
  mark->SetActive(true);
  mark->SetScale(0);
  Tween(mark, 0.3f).Scale(1).Easing(Ease::BackOut).Then(Handler<>(this, &DunAreaItemUI::PointAnim)).Start();
}

void DunAreaItemUI::Frame() {
  if (!breath) return;
  rare = std::clamp(rare + Clock::Delta() * float(c), 0.f, 1.f);
  // The pulse turns round at either end; rare 0 shows colorEnd and 1 shows white.
  if (rare <= 0 || rare >= 1) c = rare <= 0 ? 1 : -1;
  SetColour(Lerp(colorEnd, {}, rare));
}

void DunAreaItemUI::SetColour(const Colour& colour) {
  image_Title->colour = areaName->colour = colour;
}

}  // namespace game
