// The board's cells, and the monster that walks over them.
#pragma once

#include <functional>

#include "engine/draw/text.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class MiniGame001;
class QVSprite;

class MiniGame001ListItemData : public ListViewItemDataDirtyable {
  TYPE(MiniGame001ListItemData, ListViewItemDataDirtyable)
  int index = 0;
  bool isEditor = true;                     // still as the game began; changes during play are animated
  int mapData() const { return _mapData; }  // a MiniGame001_Logic::Cell
  void SetMapData(int value) {
    _mapData = value;
    SetDirty(true);
  }

 private:
  int _mapData = 0;
};

class MiniGame001ListItem : public ListRow<MiniGame001ListItemData> {
  TYPE(MiniGame001ListItem, ListViewItem)
  FIELD(阻挡物, Ptr<Node>);
  FIELD(eff0, Ptr<Node>);  // an obstacle lands
  FIELD(eff1, Ptr<Node>);  // an obstacle grows out of a green cell
  FIELD(switcher, Ptr<ContentSwitcherUI>);
  FIELD(miniGame001, Ptr<MiniGame001>);
  void Refresh() override;

 private:
  void DropIn();
  bool is5 = false;  // the cell has been green
};

// A row with a number.
class MiniGame001PetMovePath : public ListViewItem {
  TYPE(MiniGame001PetMovePath, ListViewItem)
  FIELD(info, Ptr<Text>);
  Object* Data() const override { return data.Get(); }
  void SetData(Object* value) override;

 private:
  Ref<Boxed<int>> data;
};

// Walks in steps of two from where it stands.
class MiniGame001Pet : public Component {
  TYPE(MiniGame001Pet, Component)
  void InitPet(int species);
  void SetPetStand();
  void SetPetMove(Vec2 target, std::function<void()> completion);
  void MoveImmediate();  // the completion still comes with the next step
  void FixedStep() override;

 private:
  void Put(Vec2 at);
  Ptr<QVSprite> newSprite;
  int seedId = 0;
  Vec2 startPos, tagetPos;
  std::function<void()> onComplete;
  bool canMove = false;
  int frameCount = 0, frame = 0;
};

}  // namespace game
