// The species that live here, and which of them the player has.
#pragma once

#include "engine/draw/text.h"
#include "engine/widgets/layout.h"
#include "pets/handbook/handbook.h"
#include "ui/lists/list_view.h"
#include "ui/pets/pet_icon.h"

namespace game {

// A panel filled once, when it is created. Its container gets its height afterwards, because that
// depends on the entries copied into the grid.
class MapUI_History : public Component {
  TYPE(MapUI_History, Component)
  FIELD(itemSeed, Ptr<Node>);
  FIELD(GLGroup, Ptr<GridGroup>);
  FIELD(rectTrs, Ptr<Node>);
  FIELD(已拥有, Ptr<Text>);
  bool 刷新信息 = true;
  static void Show(bool 刷新信息);
  // The ids of the species found here, in the order of the role's catch data.
  static std::vector<int> GetAround();
  ACTION(Btn_关闭);
  void Created() override;
  void LateFrame() override;

 private:
  void 刷新历史();
  // Set while the container still has to be fitted; cleared once the grid reports a height.
  bool 下一帧 = false;
};

// One entry of the panel. It reveals icon and name for owned species alone.
class MapUI_HistoryItem : public Component {
  TYPE(MapUI_HistoryItem, Component)
  FIELD(petIconUI, Ptr<PetIconUI>);
  FIELD(name, Ptr<Text>);
  void SetData(const Ref<SD_Pet>& species, bool enabled);
};

// The same as a list that other panels may carry.
class CatchHistoryListView : public Component {
  TYPE(CatchHistoryListView, Component)
  FIELD(listView, Ptr<ListView>);
  void Frame() override;

 private:
  void 刷新历史();
  // None until the first build, which is how Frame knows that it has to fill the list.
  List<Ref<IllustratedHandbookItem>> histroyItems;
  // The id text from which the current items were built.
  String oldHistory;
};

// Follows the same rule as the panel's entry: a species not owned reaches the icon as null.
class CatchHistoryListItem : public ListRow<IllustratedHandbookItem> {
  TYPE(CatchHistoryListItem, ListViewItem)
  FIELD(petIcon, Ptr<PetIconUI>);
  void Refresh() override { petIcon->SetData(data->enabled ? data->petSeed : nullptr); }
};

}  // namespace game
