/*
 * Puts arrows on the board where the road forks and passes the player's choice on. Show copies the
 * selector from the effect seeds and opens the arrows for the given ways; a tapped arrow ends in
 * Choose, which sets the player's direction, removes the selector and calls back.
 */
#include "treasure/forms/direction.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "engine/tween/tween.h"
#include "treasure/board/screen.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(SelectDirect, "SelectDirect")

void SelectDirect::Show(std::function<void(int)> callback, const std::vector<TreasureMapNextGridInfo>& ways,
                        int steps) {
  const auto& screen = SubScreen_TreasureMap::instance;
  Node* node = Part(*screen->effectSeeds, "方向").Copy(screen->trsEffect.Get());
  auto* selector = node->Get<SelectDirect>();
  selector->callback_removed = std::move(callback);
  selector->steps = steps;
  // Indexed by direction, so the order must be that of the DIRECT_ values from S to W.
  const Ptr<Node> arrows[] = {selector->trsBtn_S, selector->trsBtn_E, selector->trsBtn_N, selector->trsBtn_W};
  for (int direct = DIRECT_S; direct <= DIRECT_W; ++direct) {
    bool isOpen = std::any_of(ways.begin(), ways.end(), [&](auto& way) { return way.direct == direct; });
    arrows[direct]->SetActive(isOpen);
  }
  CurStage().text_消息 = Replace(Lng::GetText("TreasureMap.点击箭头选择前进方向"), "$0", steps);
  node->SetActive(true);
  node->SetScale(1.1f);
  Tween(node, 0.2f)
      .Scale(0.85f)
      .Easing(Ease::SineInOut)
      .PingPong()
      .Tag(DataManager_TreasureMap::goTweenTag)
      .Start();
}

void SelectDirect::LateFrame() {
  // Taken anew each frame, so the arrows stay on the marker wherever it goes.
  if (SubScreen_TreasureMap::instance)
    Owner().SetPosition(SubScreen_TreasureMap::instance->trsPlayer->Position());
}

void SelectDirect::Choose(int direct) {
  CurStage().player.direct = direct;
  CurStage().text_消息 = nullptr;
  // Callback and steps are saved first: DestroyNow ends this object, and its members with it.
  auto chosen = std::move(callback_removed);
  int left = steps;
  Owner().DestroyNow();
  chosen(left);
}

}  // namespace game
