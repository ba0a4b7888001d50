// After a fight on the ladder: what it brought; its stars fly into the star box.
#pragma once

#include <vector>

#include "battle/results/fight_result.h"
#include "engine/draw/image.h"
#include "ui/pets/pet_icon.h"
#include "ui/widgets/bars.h"

namespace game {

class LadderFightResultUI : public FightResultUI {
  TYPE(LadderFightResultUI, FightResultUI)
  FIELD(stars, Ptr<StarLevel>);   // for the star box, on the page of the winner
  FIELD(stars2, Ptr<StarLevel>);  // and of the loser
  FIELD(starsWin, Ptr<StarLevel>);
  FIELD(winDrops, Ptr<Text>);
  FIELD(winDrops2, Ptr<Text>);
  FIELD(loseDrops, Ptr<Text>);
  FIELD(loseDrops2, Ptr<Text>);
  FIELD(obj_黑背景, Ptr<Node>);
  void SetData(const Ref<FightConfig>& config, Step replay, Step close) override;
  ACTION(Btn_关闭);

 private:
  void ShowOutcome();
  void SendStars();
};

// Above the ladder: stars fly to the box, which counts them.
class LadderScoreAnim : public Component {
  TYPE(LadderScoreAnim, Component)
  FIELD(trs_endPos, Ptr<Node>);
  FIELD(scrollBarUI_祝福值, Ptr<ScrollBarUI>);
  FIELD(text_祝福值, Ptr<Text>);
  FIELD(image_祝福值光, Ptr<Image>);
  FIELD_SET(dtime, 0.3f, float);
  float targetAlpha = 0, oldAlpha = 0;
  int luckVal = 0;  // stars counted so far
  std::vector<Ptr<Node>> objs;

  static void Show(std::vector<Ptr<Node>> stars);
  void Started() override;
  void Frame() override;
  void Refresh祝福值();

 private:
  void Fly(const Ptr<Node>& star);
  void Close();
  bool isClosing = false;
};

}  // namespace game
