/*
 * Lays the children of its node out in pages and slides that node past its parent, whose size is
 * the size of a page. UpdateRect counts the pages and places the cells, while UpdateView limits
 * the page number, shows it and starts the glide. Buttons and swipes only alter the page and then
 * call UpdateView. Whoever adds or removes children has to call Reposition, because the frame
 * itself notices only changed column and row counts.
 */
#include "ui/lists/grid_page_view_iii.h"

#include <algorithm>
#include <cmath>

#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/widgets/scroll_view.h"

namespace game {

REGISTER(TogglePoints, "TogglePoints")
REGISTER(GridPageViewIII, "GridPageViewIII")

void TogglePoints::SetCount(int count) {
  countMax = count;
  if (Owner().ChildCount() == 0) return;
  int wasOn = 0;
  for (int i = Owner().ChildCount() - 1; i >= 0; --i) {
    auto* dot = Owner().Child(i)->Get<Toggle>();
    if (dot && dot->IsOn()) wasOn = i;
    // Gone at once, because the children are read again below.
    if (i > 0) Owner().Child(i)->DestroyNow();
  }
  // The seed always stays, so a count of 0 still leaves one dot.
  for (int i = 1; i < count; ++i) Owner().Child(0)->Copy(&Owner());
  tList.clear();
  for (Node* child : Owner().Children()) {
    if (auto* dot = child->Get<Toggle>()) {
      dot->SetOn(false);
      tList.push_back(dot);
    }
  }
  if (wasOn < int(tList.size())) tList[0]->SetOn(true);
}

void TogglePoints::SetCurrentIdx(int idx) {
  for (size_t i = 0; i < tList.size(); ++i) {
    if (tList[i]) tList[i]->SetOn(int(i) == idx);
  }
}

static std::string TextOf(Vec2 place) {
  return Concat("(", place.x, ", ", place.y, ")");
}

static Vec2 PageSize(const GridPageViewIII* view) {
  Node* parent = view->Owner().Parent();
  return parent ? parent->Size() : Vec2{};
}

void GridPageViewIII::Init() {
  // Runs once, or each Reposition would add the button handlers again and one click would turn
  // several pages.
  if (init) return;
  init = true;
  Vec2 page = PageSize(this);
  // The room left is shared among the gaps, including both outer ones: a page 400 wide with 3
  // columns of 60 gives (400 - 80 - 180) / 4 = 35.
  CellSpacingX = (page.x - 2 * PageSpacingX - float(ColumnCount) * CellWidth) / float(ColumnCount + 1);
  CellSpacingY = (page.y - 2 * PageSpacingY - float(RowCount) * CellHeight) / float(RowCount + 1);
  Owner().SetPosition({0, 0});
  if (BtnLeft) BtnLeft->onClick.Add({this, &GridPageViewIII::subPage});
  if (BtnRight) BtnRight->onClick.Add({this, &GridPageViewIII::addPage});
}

void GridPageViewIII::Reposition() {
  Init();
  UpdateRect();
  UpdateView();
}

void GridPageViewIII::SetPage(bool add) {
  // May step out of range here; UpdateView brings it back.
  page += add ? 1 : -1;
  UpdateView();
}

void GridPageViewIII::UpdateRect() {
  // Noted so that Frame does not lay everything out again until the counts change.
  oldColumnCount = ColumnCount;
  oldRowCount = RowCount;
  int perPage = std::max(1, ColumnCount * RowCount);
  pageViewCount = (Owner().ChildCount() + perPage - 1) / perPage;
  if (togglePoints) togglePoints->SetCount(pageViewCount);
  Vec2 size = PageSize(this);
  Owner().SetSize({size.x * float(pageViewCount), size.y});
  UpdateCellPos();
}

void GridPageViewIII::UpdateCellPos() {
  int perPage = std::max(1, ColumnCount * RowCount), columns = std::max(1, ColumnCount);
  for (int i = 0; i < Owner().ChildCount(); ++i) {
    // With 3 by 3 cells, child 10 is place 1 of page 1; at a page width of 400 and gaps of 35 its
    // x is 400 + 75 + 95 = 570.
    int place = i % perPage;
    Owner().Child(i)->SetPosition(
        {float(i / perPage) * PageSize(this).x + PageSpacingX + CellSpacingX +
             float(place % columns) * (CellSpacingX + CellWidth),
         -(PageSpacingY + CellSpacingY + float(place / columns) * (CellSpacingY + CellHeight))});
  }
}

void GridPageViewIII::UpdateView() {
  // Even an empty view counts as one page, which keeps the upper limit below from being -1.
  if (pageViewCount == 0) pageViewCount = 1;
  page = std::clamp(page, 0, pageViewCount - 1);
  if (ShowPageText) ShowPageText->SetText(Concat(page + 1, "/", pageViewCount));
  if (togglePoints) togglePoints->SetCurrentIdx(page);
  Node* parent = Owner().Parent();
  if (!parent) return;
  Vec2 from = parent->WorldPosition(), target = from - Vec2{PageSize(this).x * float(page), 0};
  LogInfo("oldTransPos = ", TextOf(from), "/rtFather.rect.width = ", PageSize(this).x, "/page = ", page,
          "/toPos = ", TextOf(target), "/pageViewCount = ", pageViewCount);
  Tween::Stop(std::exchange(goTween, {}));
  // A distance of 10 or less is not worth a glide and is left as it is.
  if (std::abs(Owner().WorldPosition().x - target.x) > 10)
    goTween = Tween(this, 0.2f).WorldPosition(target).Start();
}

void GridPageViewIII::Frame() {
  if (ColumnCount != oldColumnCount || RowCount != oldRowCount) UpdateRect();
  if (Input::PointerWentDown()) {
    MounseDownX = Owner().WorldPosition().x;
    isSwipe = !Tween::IsRunning(goTween);  // else it is the page that moves, not the finger
  }
  if (!Input::PointerWentUp() || !isSwipe) return;
  float way = MounseDownX - Owner().WorldPosition().x;
  MounseDownX = 0;
  if (auto* view = Owner().GetAbove<ScrollView>()) view->StopMovement();  // it would carry the page on
  // A node dragged from 500 to 440 gives a way of 60, so the next page; 40 or less keeps the page.
  if (std::abs(way) > 40) page += way > 0 ? 1 : -1;
  UpdateView();  // text and dots turn with the page; a short way comes back
}

bool GridPageViewIII::IsItemInCurPage(const Node* item) {
  auto* view = item->GetAbove<GridPageViewIII>();
  // Goes by the place among siblings, so the item has to be a direct child of the view's node.
  return view && item->SiblingIndex() / std::max(1, view->RowCount * view->ColumnCount) == view->page;
}

}  // namespace game
