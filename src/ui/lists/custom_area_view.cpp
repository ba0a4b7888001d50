/*
 * Keeps one row per data object and lays it over a place from the template. Started empties
 * content into content_area, so that child i of content can stand for object i; each late frame
 * then trims, adds and rebinds rows.
 */
#include "ui/lists/custom_area_view.h"

#include "engine/log.h"

namespace game {

REGISTER(CustomAreaView, "CustomAreaView")

void CustomAreaView::Started() {
  if (!content || !content_area) return LogError(Owner().Name(), " lacks its content");
  while (content->ChildCount() > 0) content->Child(0)->SetParent(content_area.Get(), Node::Keep::World);
}

void CustomAreaView::LateFrame() {
  if (!content || !content_area || !itemSeed) return;
  if (dataSource.IsNone()) return DestroyRows(content.Get(), 0);
  int count = dataSource.Count();
  DestroyRows(content.Get(), count);
  while (content->ChildCount() < count) {
    int index = content->ChildCount();
    Node* row = itemSeed->Copy();
    // With more objects than places, the extra rows stay where the seed's copy puts them.
    if (index < content_area->ChildCount()) {
      Node* place = content_area->Child(index);
      row->SetParent(place, Node::Keep::World);
      row->SetAnchors(place->Place().anchorMin, place->Place().anchorMax);
      row->SetPivot(place->Pivot());
      row->SetWorldPosition(place->WorldPosition());
    }
    row->SetParent(content.Get(), Node::Keep::World);
    row->SetScale(itemSeed->Scale());  // shrinks and grows with the view
    row->SetActive(true);
  }
  for (int i = 0; i < content->ChildCount(); ++i) {
    // A destroyed row can still be a child here; it gets null, not an index past the data.
    if (auto* row = content->Child(i)->Get<ListViewItem>())
      RebindRow(row, i < count ? dataSource[i] : nullptr);
  }
}

}  // namespace game
