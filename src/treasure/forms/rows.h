// The pets and the blessings of a stage, as rows at the edge of the board; and how its fights end.
#pragma once

#include "battle/results/fight_result.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "treasure/model/stage.h"
#include "ui/lists/list_view_item.h"
#include "ui/pets/pet_icon.h"

namespace game {

class TMPetListItem : public ListRow<TreasureMapPetInfo> {
  TYPE(TMPetListItem, ListViewItem)
  FIELD(petIcon, Ptr<PetIconUI>);
  FIELD(trsHPBar, Ptr<Image>);
  void Refresh() override { petIcon->SetData(data->seed); }
  void Frame() override;
};

class TMBuffListItem : public ListRow<TreasureMapBuff> {
  TYPE(TMBuffListItem, ListViewItem)
  FIELD(imgIcon, Ptr<Image>);
  void Refresh() override;
};

class TreasureMapFightResultUI : public FightResultUI {
  TYPE(TreasureMapFightResultUI, FightResultUI)
  FIELD(drops2, Ptr<Text>);
  void SetData(const Ref<FightConfig>& config, Step replay, Step close) override;
};

}  // namespace game
