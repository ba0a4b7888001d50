#include "treasure/board/effects.h"

#include "core/game_util.h"
#include "engine/tree/stage.h"
#include "net/request.h"
#include "treasure/board/board_view.h"
#include "treasure/board/screen.h"

namespace game {

REGISTER(TMEffect_ThrowDice, "TMEffect_ThrowDice")
REGISTER(TMEffect_Walk, "TMEffect_Walk")

constexpr const char* kTag = DataManager_TreasureMap::goTweenTag;

static SubScreen_TreasureMap& Screen() {
  return *SubScreen_TreasureMap::instance;
}

// A copy of one of the screen's seeds on the effect layer.
static Node* Make(const char* seed) {
  Node* made = Screen().effectSeeds->Find(seed)->Copy(Screen().trsEffect.Get());
  made->SetActive(true);
  return made;
}

static void TellServer() {
  if (SubScreen_TreasureMap::instance) Screen().InstructionGridMove();
}

static void Play(const Ref<AudioClip>& clip) {
  if (clip) GameUtil::PlaySound(clip);
}

// --- moving ---

void TMEffect_ToScreenCenter::Show(std::function<void(int)> callback, Vec2 targetGrid, int num) {
  constexpr float kDuration = 0.5f;
  Node& board = Screen().world->Owner();
  Vec2 place = DataManager_TreasureMap::instance()->GridToWorld(int(targetGrid.x), int(targetGrid.y)) * -1;
  if (board.Position() == place) return callback(num);
  Tween(&board, kDuration)
      .Position(place)
      .Easing(Ease::QuintOut)
      .Tag(kTag)
      .Then([callback, num] { callback(num); })
      .Start();
}

void TMEffect_ThrowDice::Show(std::function<void(int)> callback, int num) {
  constexpr float kFlight = 1;
  if (num < 0) num = 1 + RandomInt(5);
  if (CurStage().onRush) return callback(num);
  Node* node = Make("色子");
  node->Get<TMEffect_ThrowDice>()->num = num;
  Ptr<Node> dice = node;
  Tween(node, kFlight)
      .Position({0, 120})
      .Easing(Ease::QuintOut)
      .Tag(kTag)
      .Then([dice, callback, num] {
        if (dice) dice->DestroyNow();
        callback(num);
      })
      .Start();
}

void TMEffect_ThrowDice::Frame() {
  constexpr float kRolls = 0.8f;
  constexpr int kPause = 4;  // frames
  time += Clock::Delta();
  if (time >= kRolls) {
    face->SetImage(num - 1);
    return face->Owner().SetAngle(0);
  }
  if (timer++ % kPause != 0) return;
  face->SetImage(RandomInt(5));
  face->Owner().SetAngle(face->Owner().Angle() + 75);
  if (timer % (kPause * 2) == 1) Play(Screen().sound_色子);
}

void TMEffect_Walk::Show(std::function<void(int)> removed, std::function<void()> walking, int steps,
                         const TreasureMapNextGridInfo& next) {
  auto* walk = Screen().trsEffect->Add<TMEffect_Walk>();
  TreasureMapPlayerInfo& player = CurStage().player;
  walk->callback_removed = std::move(removed);
  walk->callback_walking = std::move(walking);
  walk->steps = steps;
  walk->frameHalf = CurStage().onRush ? 0.1f : 0.2f;
  walk->startPos = {float(player.x), float(player.y)};
  walk->endPos = DataManager_TreasureMap::instance()->GridToWorld(next.grid->gridX, next.grid->gridY);
  walk->nextGridInfo = next;
  player.direct = next.direct;
}

void TMEffect_Walk::Frame() {
  if (!DataManager_TreasureMap::instance()->curMapData) return Destroy();
  time += Clock::Delta();
  TreasureMapPlayerInfo& player = CurStage().player;
  player.SetPos(startPos + (endPos - startPos) * std::min(1.f, time / (2 * frameHalf)));
  if (time >= frameHalf) player.onGrid = nextGridInfo.grid;
  callback_walking();
  if (time < 2 * frameHalf) return;
  auto ended = std::move(callback_removed);
  int left = steps - 1;
  DestroyNow();
  ended(left);
}

// --- cells ---

// A picture that grows, stays a moment and goes; then `after`.
static void Flash(const char* seed, float stays, std::function<void()> after) {
  constexpr float kGrows = 0.2f;
  Ptr<Node> node = Make(seed);
  node->SetScale(0.2f);
  Tween(node.Get(), kGrows)
      .Scale(1)
      .Easing(Ease::BackOut)
      .Then(Tween(node.Get(), stays).Then([node, after] {
        if (node) node->DestroyNow();
        after();
      }))
      .Start();
}

void TMEffect_ShowRewardBox::Show() {
  Play(Screen().sound_捡宝箱);
  Flash("宝箱", 0.7f, TellServer);
}

void TMEffect_ShowFight::Show(int fightLevel) {
  constexpr const char* kSeeds[] = {"遭遇小怪", "遭遇魔物", "遭遇BOSS"};
  Play(fightLevel == 1 ? Screen().sound_遭遇小怪 : Screen().sound_遭遇BOSS);
  Flash(kSeeds[fightLevel - 1], 0.8f, TellServer);
}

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
    Ptr<Node> icon = Make("祝福图标");
    icon->Get<Image>()->SetPicture(Load<Sprite>(Concat("UI/TreasureMap/BuffIcon/", buffID, ".png")));
    Tween(icon.Get(), kFlight)
        .WorldPosition(GetNextBuffPos(buffID))
        .Tag(kTag)
        .Then([icon] {
          if (icon) icon->DestroyNow();
          if (!DataManager_TreasureMap::instance()->curMapData) return;
          CurStage().AddNewBuff();
          CurStage().newBuff = nullptr;
          TellServer();
        })
        .Start();
  });
}

void TMEffect_ForeplayHP::Show() {
  Play(Screen().sound_回血);
  Flash("回血", 0.5f, [] {
    if (!DataManager_TreasureMap::instance()->curMapData) return;
    for (const auto& pet : CurStage().petInfos) pet->hp = pet->hpMax;
  });
}

void TMEffect_Portal::Show(Vec2 targetGrid) {
  Play(Screen().sound_传送);
  Screen().trsPlayer->SetActive(false);
  Flash("传送", 0.6f, [targetGrid] {
    if (!DataManager_TreasureMap::instance()->curMapData) return;
    TreasureMapPlayerInfo& player = CurStage().player;
    player.direct = DIRECT_NONE;
    if (auto target = CurStage().GetGrid(int(targetGrid.x), int(targetGrid.y))) player.onGrid = target;
    DataManager_TreasureMap::instance()->SetPlayerOnCurGrid();
    Screen().trsPlayer->SetActive(true);
    // A portal at the other end does not send back.
    auto arrive = [](int) {
      Ref<TreasureMapGrid> grid = CurStage().player.onGrid;
      if (grid->IsActive() && grid->type != TREASUREMAP_GRID_TYPE_传送门) grid->ExecuteWhenStay();
      ++grid->stayTimes;
    };
    TMEffect_ToScreenCenter::Show(arrive, {float(player.onGrid->gridX), float(player.onGrid->gridY)}, -1);
  });
}

void TMEffect_Trap::Show() {
  constexpr int kHurts = 10;  // percent
  Play(Screen().sound_爆炸);
  Tween(Screen().world.Get(), 0.5f).Shake({10, 10}).Start();
  Flash("陷阱", 0.3f, [] {
    if (!DataManager_TreasureMap::instance()->curMapData) return;
    TreasureMap& stage = CurStage();
    if (Ref<TreasureMapBuff> shield = stage.GetBuff加无敌()) {
      if (--shield->param < 1) stage.buffList.Remove(shield);
    } else {
      Flash("掉血", 0.8f, [] {});
      if (stage.FallBlood(kHurts)) Screen().ShowLostForm();
    }
    TellServer();
  });
}

}  // namespace game
