// After a battle in a dungeon or in the trial tower: stars and what was won, or how to grow stronger.
#pragma once

#include "battle/results/fight_result.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "ui/lists/list_view.h"

namespace game {

class DunFightResultDropItemData : public Object {
  TYPE(DunFightResultDropItemData, Object)
  enum class DropType { 魔晶, 材料 };
  DunFightResultDropItemData() = default;
  DunFightResultDropItemData(DropType dropType, int id, int num) : dropType(dropType), id(id), num(num) {}
  DropType dropType{};
  int id = 0, num = 0;
};

class DunFightResultDropItemUI : public ListViewItem {
  TYPE(DunFightResultDropItemUI, ListViewItem)
  FIELD(dataRoot, Ptr<Node>);
  FIELD(icon, Ptr<Image>);
  FIELD(iName, Ptr<Text>);
  FIELD(num, Ptr<Text>);
  Object* Data() const override { return data.Get(); }
  void SetData(Object* value) override;  // none: an empty place

 private:
  Ref<DunFightResultDropItemData> data;
};

class DunFightResultUI : public FightResultUI {
  TYPE(DunFightResultUI, FightResultUI)
  FIELD(stars, Ptr<Node>);
  FIELD(drops1, Ptr<ListView>);
  FIELD(drops2, Ptr<Text>);
  FIELD(failedTip, Ptr<Text>);
  void SetData(const Ref<FightConfig>& config, Step replay, Step close) override;

 private:
  void ShowDrops(const TD_DunFightRecord& record);
};

}  // namespace game
