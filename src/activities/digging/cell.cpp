// A cell of the treasure digging, and what comes out of it.
#include "activities/digging/board.h"
#include "activities/digging/screen.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/treasure_reward.h"
#include "engine/tween/tween.h"
#include "net/request.h"

namespace game {

REGISTER(MiniGame002_MapItem, "MiniGame002_MapItem")

constexpr float kDigTime = 0.5f;
constexpr Colour kImpossible{0.66f, 0.6f, 0.5f, 1};

// CrateMap reuses cell objects, so everything an earlier board left behind is reset here: the
// lesson's tint and lock, the shovel, the chest and the copied lights. State and number are set
// before Refaresh, which works from them.
void MiniGame002_MapItem::SetData(int cell, int number) {
  state = cell;
  num = number;
  selectable->interactable = true;
  cover->tint = Colour{};
  for (Node* part : {教学问号.Get(), effect_铲子.Get(), trs_宝箱.Get()}) part->SetActive(false);
  while (trs_eff->ChildCount() > 0) trs_eff->Child(0)->DestroyNow();
  Refaresh();
}

void MiniGame002_MapItem::Refaresh() {
  // The value of the cell kind is the page index, so the pages must keep the order of
  // TreasureCell.
  switcher->SetIdx(state);
  if (state == kDugEmpty) mainView->RestoreNumber(*this);
}

void MiniGame002_MapItem::ShowNum(int distance, bool withTips, float tipsTime) {
  text_最近距离->SetText(Concat(distance));
  // Turns the page but leaves state as it was; a later Refaresh goes by state again.
  switcher->SetIdx(kDugEmpty);
  if (withTips)
    mainView->ShowTip(Replace(Lng::GetText("Mine.距离最近的矿N格"), "$0", distance), *tipsPos, tipsTime);
}

void MiniGame002_MapItem::Show教学() {
  教学问号->SetActive(false);
  selectable->interactable = false;
  cover->tint = kImpossible;
}

void MiniGame002_MapItem::Show教学2() {
  // Show教学 leaves state alone and clears interactable, so a covered cell it has ruled out gets no
  // question mark here. It therefore has to run first.
  if (state == kTreasure || (state == kCovered && selectable->interactable)) 教学问号->SetActive(true);
}

// --- digging ---

void MiniGame002_MapItem::Effect_开始挖矿() {
  effect_铲子->SetActive(true);
  // Stays up until one of the two ending methods takes it down, so each start needs an ending.
  mainView->block->SetActive(true);
}

void MiniGame002_MapItem::Effect_结束挖矿_未中(Callback onComplete) {
  GameUtil::RunDelay(kDigTime, [self = Ptr<MiniGame002_MapItem>(this), onComplete] {
    if (!self) return;
    self->effect_铲子->SetActive(false);
    // Lifted before onComplete, whereas a find lifts it afterwards.
    self->mainView->block->SetActive(false);
    onComplete();
  });
}

void MiniGame002_MapItem::Effect_结束挖矿_挖中(GameCmdContext* ctx, Callback onComplete) {
  教学问号->SetActive(false);
  auto won = New<TreasureMapRewardMember>();
  // The reply is read now; the delayed step keeps the parsed reward and not ctx. isRead is also
  // false without a reply, so practice needs its own flag.
  bool isRead = ctx && won->Construct2(ctx->response["reward"].AsString());
  bool isPractice = !ctx;
  GameUtil::RunDelay(kDigTime, [self = Ptr<MiniGame002_MapItem>(this), won, isRead, isPractice, onComplete] {
    if (!self) return;
    self->OpenChest();
    auto done = [self, onComplete] {
      if (!self) return;
      onComplete();
      self->mainView->刷新剩余宝藏数量();
      self->mainView->block->SetActive(false);
    };
    // Practice sends the chest flying, a reward that was read sends its picture. One that could
    // not be read goes straight to done, or the block would stay up.
    isPractice || isRead ? self->RewardView(isPractice ? nullptr : won.Get(), done) : done();
  });
}

void MiniGame002_MapItem::OpenChest() {
  effect_铲子->SetActive(false);
  trs_宝箱->SetActive(true);
  // Copied into trs_eff, which SetData empties for the next board.
  Node* light = eff_光->Copy(trs_eff.Get());
  light->SetPosition({});
  light->SetScale(1.7f);
  light->SetActive(true);
  state = kFoundTreasure;
  Refaresh();
}

// --- what was won ---

void MiniGame002_MapItem::RewardView(const TreasureMapRewardMember* won, Callback onComplete) {
  constexpr int kChest = 9;
  // The position in this list is the picture's index in imageGroupUI: gold is 0, monball 8, and
  // the chest follows as 9. Reordering it would show wrong pictures.
  constexpr const char* kKinds[] = {"gold", "exp",  "yueli",   "reputation", "mana",
                                    "soul", "food", "diamond", "monball"};
  constexpr float kPracticeSpeed = 900, kSpeed = 600;
  if (!won) {
    imageGroupUI->SetImage(kChest);
    return Fly(&imageGroupUI->Owner(), mainView->trs_宝箱数量.Get(), kPracticeSpeed, onComplete);
  }
  Node* picture = &imageGroupUI->Owner();
  if (won->isProp()) {
    stuffInfoUI->SetData(won->getItemID());
    picture = &stuffInfoUI->Owner();
  }
  for (int i = 0; i < int(std::size(kKinds)); ++i) {
    if (won->isThis(kKinds[i])) imageGroupUI->SetImage(i);
  }
  Fly(picture, mainView->trs_背包.Get(), kSpeed, onComplete);
  mainView->ShowTip(Concat(won->GetName(), " + ", won->num), *tipsPos, 1.5f);
}

void MiniGame002_MapItem::Fly(Node* picture, Node* target, float speed, Callback onComplete) {
  // The flight starts at imageGroupUI even when the picture is that of an item.
  Vec2 from = imageGroupUI->Owner().WorldPosition(), to = target->WorldPosition();
  Ptr<Node> flying = picture->Copy(&mainView->Owner());
  flying->SetActive(true);
  flying->SetWorldPosition(from);
  // Distance over speed keeps the pace even: 450 units take 0.5 s at 900 and 0.75 s at 600.
  Tween(flying.Get(), (to - from).Length() / speed)
      .Delay(0.2f)
      .WorldPosition(to)
      .Easing(Ease::SineOut)
      .Then([flying, onComplete] {
        onComplete();
        // Checked again, since onComplete has run in between.
        if (flying) flying->Destroy();
      })
      .Start();
}

}  // namespace game
