/*
 * Spreads data objects over pages and creates cells only once they come into view. Started
 * measures the seeds, and the late frame does the rest in a fixed order: a new window shape, a new
 * count, then the cells of each page. The slots in items run parallel to the data, and an empty
 * slot means that no cell has been made yet. Turning a page only changes curPageIndex and moves
 * content; the next late frame finds out which cells that brings into view.
 */
#include "ui/lists/grid_page_view.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/text.h"
#include "engine/widgets/button.h"

namespace game {

REGISTER(GridPageView, "GridPageView")
REGISTER(Button_NextPage, "Button_NextPage")
REGISTER(Button_PrePage, "Button_PrePage")

void Button_NextPage::Clicked() {
  if (gridPageView) gridPageView->NextPage();
}
void Button_PrePage::Clicked() {
  if (gridPageView) gridPageView->PrePage();
}

static void Allow(const Component& arrow, bool hasPage) {
  if (auto* button = arrow.Get<Button>()) button->interactable = hasPage;
}
void Button_NextPage::Frame() {
  // Without pages this compares 0 with -1, so the arrow is off.
  if (gridPageView) Allow(*this, gridPageView->curPageIndex < gridPageView->pageCount - 1);
}
void Button_PrePage::Frame() {
  if (gridPageView) Allow(*this, gridPageView->curPageIndex > 0);
}

// How many cells fit along one axis, the gap that spreads them, and the room left on each side.
struct Fit {
  int count, gap, margin;
  Fit(float room, float padding, float spacing, float cell) {
    // The spacing is added once because n cells have n - 1 gaps. Room 500, padding 20, spacing 10
    // and cell 100 give 490 / 110, so 4 cells.
    int raw = cell + spacing > 0 ? int((room - padding + spacing) / (cell + spacing)) : 1;
    count = std::max(1, raw);
    // With those numbers the gap is 80 / 5 = 16, and the margin (500 - 400 - 48) / 2 = 26. A
    // single cell has no gap and is centred; if it is wider than the room, the margin turns
    // negative.
    gap =
        raw < 2 ? 0 : std::max(int((room - padding - float(count) * cell) / float(count + 1)), int(spacing));
    margin = int((room - float(count) * cell - float(gap * (count - 1))) * 0.5f);
  }
};

void GridPageView::Started() {
  ScrolledDataView::Started();
  if (!IsReady() || !pageSeed) return;
  scrollRect->wheelStep = 0;  // the wheel turns pages
  // FitPages places the pages itself, and a layout on content would compete with it.
  if (auto* line = content->Get<LineGroup>()) line->SetEnabled(false);
  pageSeed->SetAnchors({0, 0.5f}, {0, 0.5f});
  pageSeed->SetPivot({0, 0.5f});
  gridLayoutGroup = pageSeed->GetOrAdd<GridGroup>();
  // The group only carries the numbers; GetItem places the cells by them.
  gridLayoutGroup->SetEnabled(false);
  gridLayoutGroup->cellSize = itemSeed->Size();
  // FitGrid overwrites the group's padding and spacing, so the least values are kept apart;
  // otherwise each new fit would start from the last spread.
  leastPadding = gridLayoutGroup->padding;
  leastSpacing = gridLayoutGroup->spacing;
  FitGrid();
  // A page chosen before the start was only noted by SetPage, as content was still empty.
  if (curPageIndex > 0) SetPage(curPageIndex, false);
}

void GridPageView::FitGrid() {
  GridGroup& grid = *gridLayoutGroup;
  fitted = viewport->Size();
  pageSeed->SetSize(fitted);
  Fit h(fitted.x, leastPadding.Sum().x, leastSpacing.x, grid.cellSize.x);
  Fit v(fitted.y, leastPadding.Sum().y, leastSpacing.y, grid.cellSize.y);
  grid.spacing = {float(h.gap), float(v.gap)};
  grid.padding = {float(h.margin), float(v.margin), float(h.margin), float(v.margin)};
  grid.columns = gridCountInPageH = h.count;
  gridCountInPageV = v.count;
  gridCountPerPage = h.count * v.count;
}

// The window has another shape: the pages are rebuilt, and the cells that were in view stay in view.
void GridPageView::FitNewShape() {
  // Has to be read before FitGrid changes the cells per page. Page 2 with 12 per page starts at
  // cell 24, which is on page 3 once only 8 fit.
  int first = std::max(0, curPageIndex) * gridCountPerPage;
  FitGrid();
  while (content->ChildCount() > 0) content->Child(content->ChildCount() - 1)->DestroyNow();
  // The cells went with their pages; empty slots make GetItem build new ones.
  items.clear();
  FitCount(dataSource.Count());
  SetPage(std::clamp(first / gridCountPerPage, 0, std::max(0, pageCount - 1)), false);
}

ListViewItem* GridPageView::GetItem(int index) {
  // The index must lie within items, which FitCount sizes; at() throws otherwise.
  Ptr<ListViewItem>& slot = items.at(size_t(index));
  if (slot) return slot.Get();
  int page = index / gridCountPerPage, place = index % gridCountPerPage;
  const GridGroup& grid = *gridLayoutGroup;
  Vec2 step = grid.cellSize + grid.spacing;
  Node* cell = NewRow();
  cell->SetAnchors({0, 1}, {0, 1});
  cell->SetPivot({0, 1});
  cell->SetParent(content->Child(page));
  // With 4 columns, place 7 lies in column 3 of row 1. Rows go downwards, hence the negative
  // height.
  cell->SetPosition({grid.padding.left + float(place % gridCountInPageH) * step.x,
                     -grid.padding.top - float(place / gridCountInPageH) * step.y});
  cell->SetActive(true);
  slot = cell->Get<ListViewItem>();
  return slot.Get();
}

ListViewItem* GridPageView::GetItemByData(Object* data) {
  int index = dataSource.IndexOf(data);
  // An object added since the last late frame has no slot yet and gives none.
  if (index < 0 || index >= int(items.size())) return nullptr;
  ListViewItem* cell = GetItem(index);
  // An object already shown is set again to refresh its cell; a different one goes through
  // RebindRow, which watches over a press.
  cell->Data() == data ? cell->SetData(data) : RebindRow(cell, data);
  return cell;
}

int GridPageView::GetItemIndex(const ListViewItem* item) const {
  for (size_t i = 0; i < items.size(); ++i) {
    if (item && items[i] == item) return int(i);
  }
  return -1;
}

// --- pages ---

void GridPageView::NextPage() {
  if (curPageIndex >= pageCount - 1) return;
  ++curPageIndex;
  GoToCurPage();
}

void GridPageView::PrePage() {
  if (curPageIndex <= 0) return;
  --curPageIndex;
  GoToCurPage();
}

void GridPageView::SetPage(int page, bool 缓动) {
  curPageIndex = page;
  if (!content) return;  // Started goes there
  if (缓动) return GoToCurPage();
  ClearGoTween();
  scrollRect->StopMovement();
  content->SetPosition({-float(page) * viewport->Size().x, 0});
}

Node* GridPageView::TurnTo(Object* data) {
  int index = dataSource.IndexOf(data);
  // Jumps without a glide, so the cell is at its final place when it is returned.
  if (index >= 0) SetPage(index / gridCountPerPage, false);
  ListViewItem* cell = GetItemByData(data);
  return cell ? &cell->Owner() : nullptr;
}

void GridPageView::SetLastPage() {
  curPageIndex = pageCount - 1;
  GoToCurPage();
}

void GridPageView::ClearGoTween() {
  Tween::Stop(std::exchange(goTween, {}));
}

void GridPageView::GoToCurPage() {
  scrollRect->StopMovement();
  ClearGoTween();
  // Stays free after the glide, until DragBegins makes the ends elastic again.
  scrollRect->movement = Movement::Free;
  goTween = Tween(content.Get(), 0.5f)
                .Position({-float(curPageIndex) * viewport->Size().x, 0})
                .Easing(Ease::QuintOut)
                .Start();
}

void GridPageView::DragBegins() {
  ClearGoTween();
  scrollRect->movement = Movement::Elastic;
}

void GridPageView::DragEnds() {
  float width = viewport->Size().x, speed = scrollRect->velocity.x;
  // Rounds to the nearest page: width 400 and content at -620 give 820 / 400, so page 2. A flick
  // to the left faster than 500 makes that page 3.
  int page = width > 0 ? int((0.5f * width - content->Position().x) / width) : 0;
  if (std::abs(speed) > 500) page += speed > 0 ? -1 : 1;
  // The lower bound comes last, so that no pages at all still gives 0.
  curPageIndex = std::max(0, std::min(page, pageCount - 1));
  GoToCurPage();
}

void GridPageView::OnScroll(PointerEvent* event) {
  float turn = event->wheel.y != 0 ? -event->wheel.y : event->wheel.x;
  // A change of direction drops what was gathered: 0.6 followed by -0.3 leaves -0.3.
  notches = turn * notches < 0 ? turn : notches + turn;  // touch pads send parts of a notch
  if (!content || std::abs(notches) < 1) return;
  std::exchange(notches, 0.f) > 0 ? NextPage() : PrePage();
}

// --- the late frame ---

void GridPageView::FitPages(int pages) {
  if (content->ChildCount() == pages) return;
  if (pages == 0) {
    content->SetPosition({0, 0});
  } else if (curPageIndex > pages - 1) {
    curPageIndex = pages - 1;
    GoToCurPage();
  }
  // With no pages this leaves -1, which the next fit raises to 0; FitNewShape allows for it too.
  curPageIndex = std::min(std::max(curPageIndex, 0), pages - 1);
  Vec2 view = viewport->Size();
  content->SetSize({float(pages) * view.x, content->Size().y});
  DestroyRows(content.Get(), pages);
  for (int page = content->ChildCount(); page < pages; ++page) {
    Node* made = pageSeed->Copy(content.Get());
    made->SetPosition({float(page) * view.x, 0});
    made->SetActive(true);
  }
}

void GridPageView::FitCount(int count) {
  // Rounds up: 25 objects with 12 per page need 3 pages.
  pageCount = (count + gridCountPerPage - 1) / gridCountPerPage;
  FitPages(pageCount);
  // FitPages removes whole pages with their cells; this removes the surplus on the last page kept.
  // From 30 to 14 objects with 12 per page, cells 23 down to 14 go.
  for (size_t i = std::min(items.size(), size_t(gridCountPerPage * pageCount)); i-- > size_t(count);) {
    if (items[i]) items[i]->Owner().Destroy();
  }
  items.resize(size_t(count));
}

void GridPageView::HideCell(int index) {
  if (index < int(items.size()) && items[size_t(index)]) items[size_t(index)]->content->SetActive(false);
}

void GridPageView::BindPage(int page) {
  float width = viewport->Size().x, scrolled = content->Position().x, left = float(page) * width;
  int first = page * gridCountPerPage, end = std::min(first + gridCountPerPage, int(items.size()));
  // Content moves left as pages advance, so the view spans from -scrolled to width - scrolled.
  bool seen = left <= width - scrolled && left + width >= -scrolled;
  const GridGroup& grid = *gridLayoutGroup;
  for (int i = first; i < end; ++i) {
    float x =
        left + grid.padding.left + float((i - first) % gridCountInPageH) * (grid.cellSize.x + grid.spacing.x);
    if (!seen || x > width - scrolled || x + grid.cellSize.x < -scrolled) {
      // A hidden cell is not rebound; it catches up with its data when it is back in view.
      HideCell(i);
      continue;
    }
    ListViewItem* cell = GetItem(i);
    if (!cell) return;
    cell->content->SetActive(true);
    RebindRow(cell, dataSource[i]);
  }
}

void GridPageView::LateFrame() {
  if (!IsReady() || !gridLayoutGroup) return;
  if (dataSource.IsNone()) {
    if (content->ChildCount() == 0) return;
    DestroyRows(content.Get(), 0);
    items.clear();
    content->SetSize({0, content->Size().y});
    return;
  }
  // Comes before the count, since FitNewShape refits that as well.
  if (!(viewport->Size() == fitted)) FitNewShape();
  if (dataSource.Count() != int(items.size())) FitCount(dataSource.Count());
  for (int page = 0; page < pageCount; ++page) BindPage(page);
  if (!pageInfo) return;
  String text = pageCount == 0 ? String("1/1") : String(Concat(curPageIndex + 1, "/", pageCount));
  if (!(pageInfo->GetText() == text)) pageInfo->SetText(text);
}

}  // namespace game
