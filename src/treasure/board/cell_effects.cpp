// What is shown on the cells where a walk ends.
#include "core/game_util.h"
#include "core/random.h"
#include "engine/tween/tween.h"
#include "net/request.h"
#include "treasure/board/board_view.h"
#include "treasure/board/effects.h"
#include "treasure/board/screen.h"
#include "ui/widgets/part.h"
#include "ui/widgets/small_widgets.h"

namespace game {

constexpr const char* kTag = DataManager_TreasureMap::goTweenTag;

static SubScreen_TreasureMap& Screen() {
  return *SubScreen_TreasureMap::instance;
}

// Runs at the end of effects, when the screen may already be closed; then nothing is sent.
static void TellServer() {
  if (SubScreen_TreasureMap::instance) Screen().InstructionGridMove();
}

static void Play(const Ref<AudioClip>& clip) {
  if (clip) GameUtil::PlaySound(clip);
}

// A picture that grows, stays a moment and goes; then `after`.
static void Flash(const char* seed, float stays, std::function<void()> after) {
  // Growing and staying run one after the other, so with a stay of 0.6 `after` comes 0.8 seconds
  // after the start.
  constexpr float kGrows = 0.2f;
  Ptr<Node> node = MakeEffect(seed);
  node->SetScale(0.2f);
  Tween(node.Get(), kGrows)
      .Scale(1)
      .Easing(Ease::BackOut)
      .Then(Tween(node.Get(), stays).Then([node, after] {
        // The picture may be gone already, yet `after` still runs, so callbacks that touch the
        // stage test curMapData themselves.
        if (node) node->DestroyNow();
        after();
      }))
      .Start();
}

// Falls, is squeezed by it, and opens.
void TMEffect_ShowRewardBox::Show() {
  constexpr float kFalls = 0.2f, kOpen = 1, kFrom = 400, kTo = -100;
  // Scales over the fall, from 0 to 1: the box starts narrow and tall at 1.5 by 1.8, is 1.8 by
  // 1.65 at two thirds, and ends even at 1.5.
  static const Curve kWidth{{{0, 1.5f}, {1 / 3.f, 1.275f}, {2 / 3.f, 1.8f}, {1, 1.5f}}};
  static const Curve kHeight{{{0, 1.8f}, {1 / 3.f, 1.275f}, {2 / 3.f, 1.65f}, {1, 1.5f}}};
  Play(Screen().sound_捡宝箱);
  Ptr<Node> box = MakeEffect("宝箱");
  box->SetPosition({0, kFrom});
  auto opened = [box] { box->Get<ImageGroupUI>()->SetImage(1); };
  // Built ahead and chained after the fall: 0.2 seconds falling, then the open picture, then one
  // second until the box goes and the server is told.
  Tween stays(box.Get(), kOpen);
  stays.Then([box] {
    box->DestroyNow();
    TellServer();
  });
  Tween(box.Get(), kFalls)
      .Position({0, kTo})
      .Step([box](float part) { box->SetScale({kWidth.At(part), kHeight.At(part)}); })
      .Easing(Ease::CubicOut)
      .Then(opened)
      .Then(stays)
      .Start();
}

// fightLevel must be 1 to 3, as it indexes kSeeds less one. Levels 2 and 3 share a sound.
void TMEffect_ShowFight::Show(int fightLevel) {
  constexpr const char* kSeeds[] = {"遭遇小怪", "遭遇魔物", "遭遇BOSS"};
  Play(fightLevel == 1 ? Screen().sound_遭遇小怪 : Screen().sound_遭遇BOSS);
  Flash(kSeeds[fightLevel - 1], 0.8f, TellServer);
}

// Finds the middle of the icon's place, taking places to be as wide as the bar is high. With two
// buffs of other types, x 100 and height 40, the result is x = 100 + 40 * 2.5 = 200. A buff of the
// same type is left out, since it takes no further place.
Vec2 TMEffect_ForeplayBuff::GetNextBuffPos(int buffType) {
  int others = 0;
  for (const auto& buff : CurStage().buffList) others += buff->type != buffType;
  Rect bar = Screen().listViewBuff->Owner().WorldRect();
  return {bar.x + bar.h * (float(others) + 0.5f), bar.y + bar.h * 0.5f};
}

void TMEffect_ForeplayBuff::Show(int buffID) {
  constexpr float kFlight = 0.4f;
  Play(Screen().sound_捡宝箱);
  Flash("祝福", 0.4f, [buffID] {
    Ptr<Node> icon = MakeEffect("祝福图标");
    icon->Get<Image>()->SetPicture(Load<Sprite>(Concat("UI/TreasureMap/BuffIcon/", buffID, ".png")));
    Tween(icon.Get(), kFlight)
        .WorldPosition(GetNextBuffPos(buffID))
        .Tag(kTag)
        .Then([icon] {
          // The icon goes before the map is tested, so it does not linger when the map has closed.
          if (icon) icon->DestroyNow();
          if (!DataManager_TreasureMap::instance()->curMapData) return;
          // The buff joins the list on landing, and newBuff is cleared after that and before the
          // server is told of the move.
          CurStage().AddNewBuff();
          CurStage().newBuff = nullptr;
          TellServer();
        })
        .Start();
  });
}

// --- getting well ---

static float Chance(float from, float to) {
  constexpr int kSteps = 1000;
  // The extra step lets both ends come up. A draw of 250 between -16 and 16 gives -16 + 32 * 0.25
  // = -8.
  return from + (to - from) * float(Random::Below(kSteps + 1)) / kSteps;
}

static void DropLittleStar(Vec2 at) {
  Ptr<Node> star = MakeEffect("星星");
  star->SetPosition(at + Vec2{Chance(-16, 16), Chance(-16, 16)});
  // Dividing by 2 to 4 gives a scale between a half and a quarter.
  star->SetScale(1 / Chance(2, 4));
  Ptr<Image> picture = star->Get<Image>();
  Tween(star.Get(), Chance(0.6f, 2))
      .Position(at + Vec2{0, 50})
      .Angle(270)
      .Value([picture] { return picture->colour.a; }, [picture](float alpha) { picture->colour.a = alpha; },
             0)
      .Tag(kTag)
      .Then([star] { star->Destroy(); })
      .Start();
}

// The pet is well when its star has crossed the row.
static void HealByStar(const Ref<TreasureMapPetInfo>& pet, const Node& row) {
  constexpr float kFlight = 0.5f, kWay = 120;
  constexpr int kPause = 5;  // updates
  Ptr<Node> star = MakeEffect("星星");
  // Set in world coordinates because the anchor belongs to the row, not to the star's own parent.
  star->SetWorldPosition(Part(row, "大星星锚点").WorldPosition());
  Tween(star.Get(), kFlight)
      .Position({kWay, 0}, Tween::By)
      .Angle(-180)
      .Step([star, updates = 0](float) mutable {
        // The counter lives in the lambda; a little star drops at updates 0, 5, 10 and so on.
        if (updates++ % kPause == 0) DropLittleStar(star->Position());
      })
      .Tag(kTag)
      .Then([star, pet] {
        // Health is filled on arrival, so the model changes together with what the player sees.
        pet->hp = pet->hpMax;
        star->Destroy();
      })
      .Start();
}

void TMEffect_ForeplayHP::Show() {
  Play(Screen().sound_回血);
  Flash("回血", 0.5f, [] {
    if (!DataManager_TreasureMap::instance()->curMapData) return;
    const auto& pets = CurStage().petInfos;
    // Relies on the rows of the pet list standing in the same order as petInfos.
    for (int i = 0; i < pets.Count(); ++i) HealByStar(pets[i], Screen().listViewPets->GetItem(i)->Owner());
  });
}

// --- being sent away, being hurt ---

void TMEffect_Portal::Show(Vec2 targetGrid) {
  Play(Screen().sound_传送);
  // The marker stays hidden until the player has been placed on the new cell, so the jump itself
  // is not seen.
  Screen().trsPlayer->SetActive(false);
  Flash("传送", 0.6f, [targetGrid] {
    if (!DataManager_TreasureMap::instance()->curMapData) return;
    TreasureMapPlayerInfo& player = CurStage().player;
    player.direct = DIRECT_NONE;
    // If the target names no cell, the player stays on the old one and the rest runs as usual.
    if (auto target = CurStage().GetGrid(int(targetGrid.x), int(targetGrid.y))) player.onGrid = target;
    DataManager_TreasureMap::instance()->SetPlayerOnCurGrid();
    Screen().trsPlayer->SetActive(true);
    // A portal at the other end does not send back.
    auto arrive = [](int) {
      Ref<TreasureMapGrid> grid = CurStage().player.onGrid;
      if (grid->IsActive() && grid->type != TREASUREMAP_GRID_TYPE_传送门) grid->ExecuteWhenStay();
      // Counted after the cell has acted, so ExecuteWhenStay still sees the number of earlier
      // stays; a portal or a used cell is counted as well.
      ++grid->stayTimes;
    };
    TMEffect_ToScreenCenter::Show(arrive, {float(player.onGrid->gridX), float(player.onGrid->gridY)}, -1);
  });
}

static void ShowLoss() {
  constexpr float kGrows = 0.2f, kRises = 0.8f;
  Ptr<Node> text = MakeEffect("掉血");
  // Prepared first and chained behind the growing, so the text rises 80 only once it has full
  // width.
  Tween rise(text.Get(), kRises);
  rise.Position({0, 80}, Tween::By).Tag(kTag).Then([text] { text->Destroy(); });
  Tween(text.Get(), kGrows).Scale({0.5f, 1}, Tween::From).Tag(kTag).Then(rise).Start();
}

void TMEffect_Trap::Show() {
  constexpr int kHurts = 10;  // percent
  Play(Screen().sound_爆炸);
  Tween(Screen().world.Get(), 0.5f).Shake({10, 10}).Start();
  Flash("陷阱", 0.3f, [] {
    if (!DataManager_TreasureMap::instance()->curMapData) return;
    TreasureMap& stage = CurStage();
    if (Ref<TreasureMapBuff> shield = stage.GetBuff加无敌()) {
      // param holds the hits the shield still takes: 2 drops to 1 and it stays, 1 drops to 0 and
      // it is removed. Either way no blood is lost.
      if (--shield->param < 1) stage.buffList.Remove(shield);
    } else {
      ShowLoss();
      if (stage.FallBlood(kHurts)) Screen().ShowLostForm();
    }
    // Sent for shielded and hurt players alike, after the stage has been changed.
    TellServer();
  });
}

}  // namespace game
