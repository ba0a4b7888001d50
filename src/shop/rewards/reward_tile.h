// What a reward brings, as small tiles. A tap on a pet, a building or a gem tells more about it.
//
// The piece RewardTile is such a tile, for any list of RewardInfo::RewardItem.
#pragma once

#include "data/player/reward_info.h"
#include "engine/draw/image.h"
#include "ui/lists/list_view_item.h"
#include "ui/pets/pet_info.h"

namespace game {

class RewardItemListItem : public ListRow<RewardInfo::RewardItem> {
  TYPE(RewardItemListItem, ListViewItem)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(图标集, Ptr<ImageGroupUI>);  // a picture for each kind
  FIELD(图标, Ptr<Image>);           // the gem's or item's own
  FIELD(神器, Ptr<ImageGroupUI>);
  FIELD(数量, Ptr<Text>);
  FIELD(名称, Ptr<Text>);
  FIELD(buildTrs, Ptr<Node>);
  void Refresh() override;
  ACTION(Clicked);

 private:
  bool ShowOwnPicture();  // false: the thing has none, only its kind
};

}  // namespace game
