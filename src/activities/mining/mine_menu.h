// The mine's counters and buttons.
#pragma once

#include "core/game.h"
#include "engine/tree/node.h"

namespace engine {
class Text;
}

namespace game {

class MineWorldView;

class MineMenuView : public Component {
  TYPE(MineMenuView, Component)
  static constexpr const char* UIPATH = "UI/Mine/MineUI";
  FIELD(镐, Ptr<Node>);  // what the next dig costs
  FIELD(obj_花费, Ptr<Node>);
  FIELD(txtFBMoney, Ptr<Text>);
  FIELD(txtFreeTimes, Ptr<Text>);
  FIELD(txtMineCount, Ptr<Text>);
  FIELD(txtRestTimes, Ptr<Text>);
  FIELD(trsDouble, Ptr<Node>);
  FIELD(trsResetBtn, Ptr<Node>);
  FIELD(trsResetForm, Ptr<Node>);
  FIELD(txtRestInfo, Ptr<Text>);
  FIELD(trsButAutoMine, Ptr<Node>);
  FIELD(trsButAutoMine_花费提示, Ptr<Node>);
  FIELD(trsHelpForm, Ptr<Node>);
  FIELD(禁止操作, Ptr<Node>);  // covers all while the shovel works
  FIELD(view, Ptr<MineWorldView>);
  bool isAutoMine = false;  // all ores of this map were dug at once

  void 枯竭重置();
  void RefreshReset();
  void RefreshReset枯竭版();
  void Started() override;
  void Enabled() override;
  void Frame() override;
  ACTION(BtnClose);
  ACTION(BtnHelp);
  ACTION(BtnHelpClose);
  ACTION(BtnBag);
  ACTION(BtnAutoMine);
  ACTION(BtnReset);
  ACTION(BtnResetCancle);
  ACTION(BtnResetOk);

 private:
  void StartAutoMine();
};

}  // namespace game
