/*
 * Plays the gliding of the board, the throw of the die and the walk of one cell. Each Show takes a
 * callback and a number, and hands the number on when its motion is over, or at once if there is
 * nothing to show; that is how a turn is chained. The components put on the effect layer also mark
 * it as busy, which holds the player back meanwhile. The tweens share one tag, so that leaving the
 * stage can stop them together.
 */
#include "treasure/board/effects.h"

#include "core/game_util.h"
#include "core/random.h"
#include "core/root/logic_screen.h"
#include "engine/tree/stage.h"
#include "net/request.h"
#include "treasure/board/board_view.h"
#include "treasure/board/screen.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(TMEffect_ToScreenCenter, "TMEffect_ToScreenCenter")
REGISTER(TMEffect_ThrowDice, "TMEffect_ThrowDice")
REGISTER(TMEffect_Walk, "TMEffect_Walk")

constexpr const char* kTag = DataManager_TreasureMap::goTweenTag;

static SubScreen_TreasureMap& Screen() {
  return *SubScreen_TreasureMap::instance;
}

Node* MakeEffect(const char* seed) {
  Node* made = Part(*Screen().effectSeeds, seed).Copy(Screen().trsEffect.Get());
  made->SetActive(true);
  return made;
}

void TMEffect_ToScreenCenter::Show(std::function<void(int)> callback, Vec2 targetGrid, int num) {
  constexpr float kDuration = 0.5f;
  Node& board = Screen().world->Owner();
  // The board moves the opposite way: a cell at (120, -60) comes to the middle when the board is
  // at (-120, 60).
  Vec2 place = DataManager_TreasureMap::instance()->GridToWorld(int(targetGrid.x), int(targetGrid.y)) * -1;
  if (board.Position() == place) return callback(num);
  Ptr<TMEffect_ToScreenCenter> effect = Screen().trsEffect->Add<TMEffect_ToScreenCenter>();
  Tween(&board, kDuration)
      .Position(place)
      .Easing(Ease::QuintOut)
      .Tag(kTag)
      .Then([effect, callback, num] {
        // Goes before the callback, so that the layer no longer carries it when the next effect
        // starts.
        if (effect) effect->DestroyNow();
        callback(num);
      })
      .Start();
}

// From the corner of the screen to its middle, jumping all the way.
void TMEffect_ThrowDice::Show(std::function<void(int)> callback, int num) {
  constexpr float kFlight = 1;
  if (num < 0) num = 1 + Random::Below(5);
  // Tested after the draw, so the callback gets a real count here too, not the negative number.
  if (CurStage().onRush) return callback(num);
  Ptr<TMEffect_ThrowDice> dice = MakeEffect("色子")->Get<TMEffect_ThrowDice>();
  dice->num = num;
  Tween(&dice->Owner(), kFlight)
      .Position({float(-LogicScreen::width() / 2), float(LogicScreen::height() / 2)})
      .Easing(Ease::QuintOut)
      .Tag(kTag)
      .Then([dice, callback, num] {
        if (dice) dice->Owner().DestroyNow();
        callback(num);
      })
      .Start();
  dice->Bounce();
}

void TMEffect_ThrowDice::Bounce() {
  constexpr float kHeight = 180, kSeconds = 1, kGround = 0.1f, kLow = 10;
  Ptr<Node> jumps = &face->Owner();
  Tween(jumps.Get(), kSeconds)
      .Step([jumps, curve = bCurve](float part) {
        float height = kHeight * curve.At(part);
        jumps->SetLocalPosition({0, height});
        // Sounds near the ground only: a curve value of 0.05 gives 9 and is heard, 0.5 gives 90
        // and is silent.
        if (height > kGround && height < kLow) GameUtil::PlaySound(Screen().sound_色子);
      })
      .Loop()
      .Tag(kTag)
      .Start();
}

void TMEffect_ThrowDice::Frame() {
  constexpr float kRolls = 0.8f;
  constexpr int kPause = 15;  // frames, and the degrees by which each turn is wider
  time += Clock::Delta();
  Node& die = face->Owner();
  // The result shows for the last 0.2 of the flight's 1 second. Images count from 0, so a 4 is
  // image 3.
  if (time >= kRolls) {
    face->SetImage(num - 1);
    return die.SetAngle(0);
  }
  // Counted up after the test, so the first frame rolls at once, then frames 15, 30 and so on. The
  // turns add 0, 15, then 30 degrees.
  if (timer++ % kPause != 0) return;
  face->SetImage(Random::Below(5));
  die.SetAngle(die.Angle() + float(curAngle));
  curAngle += kPause;
}

void TMEffect_Walk::Show(std::function<void(int)> removed, std::function<void()> walking, int steps,
                         const TreasureMapNextGridInfo& next) {
  auto* walk = Screen().trsEffect->Add<TMEffect_Walk>();
  TreasureMapPlayerInfo& player = CurStage().player;
  walk->callback_removed = std::move(removed);
  walk->callback_walking = std::move(walking);
  walk->steps = steps;
  // Half the time for a cell: 0.4 seconds in all, or 0.2 on a rush.
  walk->frameHalf = CurStage().onRush ? 0.1f : 0.2f;
  walk->startPos = {float(player.x), float(player.y)};
  walk->endPos = DataManager_TreasureMap::instance()->GridToWorld(next.grid->gridX, next.grid->gridY);
  walk->nextGridInfo = next;
  player.direct = next.direct;
}

void TMEffect_Walk::Frame() {
  // Without a stage CurStage() has nothing to refer to. The callbacks are not called, so the turn
  // ends here.
  if (!DataManager_TreasureMap::instance()->curMapData) return Destroy();
  time += Clock::Delta();
  TreasureMapPlayerInfo& player = CurStage().player;
  // The share is capped at 1, so a long frame cannot carry the player past the cell. With a half
  // of 0.2, time 0.1 is a quarter of the way.
  player.SetPos(startPos + (endPos - startPos) * std::min(1.f, time / (2 * frameHalf)));
  if (time >= frameHalf) player.onGrid = nextGridInfo.grid;
  callback_walking();
  if (time < 2 * frameHalf) return;
  // Taken out first, because DestroyNow ends the effect and its fields with it, while the callback
  // may add the next walk.
  auto ended = std::move(callback_removed);
  int left = steps - 1;
  DestroyNow();
  ended(left);
}

}  // namespace game
