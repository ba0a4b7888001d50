/*
 * Plays the choice of one box. Show gathers what was won and some other rewards, and the rows drop
 * in as closed boxes; a tap reaches SelectRewardForm::Open, which swaps the won reward into the
 * tapped box and refreshes the list, so that the rows show their contents. The tapped row then
 * sends its picture off to the bag. indexSelected steers all this: below 0 the boxes are closed,
 * otherwise it is the opened one.
 */
#include "treasure/forms/reward_pick.h"

#include "core/game_util.h"
#include "core/random.h"
#include "data/seeds/treasure.h"
#include "engine/draw/groups.h"
#include "engine/tween/tween.h"
#include "net/request.h"
#include "res/icons.h"
#include "treasure/board/screen.h"
#include "ui/effects/tweens.h"

namespace game {

REGISTER(TMRewardData, "TMRewardData")
REGISTER(SelectRewardForm, "SelectRewardForm")
REGISTER(RewardListViewItem, "RewardListViewItem")

constexpr const char* kTag = DataManager_TreasureMap::goTweenTag;

// Items keep their number and get an icon id; anything else has its number worked out by
// GetRewardMoney and -1 for its icon.
static Ref<TMRewardData> Describe(int type, const TreasureMapRewardMember& entry) {
  auto box = New<TMRewardData>();
  box->type = type;
  box->rewardIconId = entry.isProp() ? entry.getItemID() : -1;
  box->count = entry.isProp() ? entry.num : CurStage().GetRewardMoney(entry.num);
  box->name = entry.GetName();
  return box;
}

// The boxes' contents are settled here; which box holds what was won, when one is opened.
void SelectRewardForm::Show(const Ref<SD_TreasureReward>& rewardSeed, const TreasureMapRewardMember& won) {
  int type = rewardSeed ? SD_TreasureReward::GetGridType(*rewardSeed) : int(TREASUREMAP_GRID_TYPE_小钱箱);
  std::vector<Ref<TMRewardData>> others;
  bool isFound = false;
  for (const auto& entry :
       rewardSeed ? rewardSeed->rewardlist() : List<Ref<TreasureMapRewardMember>>::NewEmpty()) {
    // Leaves out just one entry equal to what was won; a second one with the same kind and number
    // stays among the others.
    bool isWon = !isFound && entry->isThis(won.rewardType) && entry->num == won.num;
    isFound |= isWon;
    if (!isWon) others.push_back(Describe(type, *entry));
  }
  boxes = List<Ref<TMRewardData>>::NewEmpty();
  // Stands in box 0 until a box is opened. With fewer than four other rewards there are fewer than
  // five boxes.
  boxes.Add(Describe(type, won));
  boxes[0]->selected = true;
  while (boxes.Count() < kBoxes && !others.empty()) boxes.Add(Random::Take(others));
  for (int i = 0; i < boxes.Count(); ++i) boxes[i]->index = i;
  // Set before the list gets its data, since the rows read it to choose between closed and open.
  indexSelected = -1;
  trsBtnOk->SetActive(false);
  Owner().SetActive(true);
  listView->SetDataSource(boxes);
}

void SelectRewardForm::Open(int box) {
  if (indexSelected >= 0) return;
  auto placed = boxes.Copy();
  // With W,a,b,c,d and box 3 tapped, the order becomes c,a,b,W,d; tapping box 0 changes nothing.
  std::swap(placed[0], placed[box]);
  // The numbers must follow the new order, as the rows find the opened box by them.
  for (int i = 0; i < placed.Count(); ++i) placed[i]->index = i;
  boxes = placed;
  indexSelected = box;
  listView->SetDataSource(boxes);
  listView->Refresh();
  trsBtnOk->SetActive(true);
}

void SelectRewardForm::Btn_Ok() {
  listView->SetDataSource(nullptr);
  Owner().SetActive(false);
}

// --- a box ---

void RewardListViewItem::Refresh() {
  if (form->indexSelected >= 0) return ShowOpen();
  isOpen = false;
  for (Node* part : {trsBox1.Get(), trsBox2.Get(), trsBtnOpen.Get(), &textNum->Owner(), &textName->Owner(),
                     &trsAnchor->Owner()}) {
    part->SetActive(false);
  }
  constexpr float kPause = 0.2f;
  Ptr<RewardListViewItem> self = this;
  // Box 0 falls at once, box 4 after 0.8 seconds.
  GameUtil::RunDelay(kPause * float(data->index), [self] {
    // By then the row may be gone or its box opened; a late fall would show the closed box again.
    if (self && !self->isOpen) self->Drop();
  });
}

// The box falls into its place, and then its button appears.
void RewardListViewItem::Drop() {
  constexpr float kFall = 0.2f, kFade = 0.2f;
  trsBox1->SetActive(true);
  Tween fall(trsBox1.Get(), kFall);
  fall.Position(trsBox1->Position() + Vec2{0, 50}, Tween::From).Tag(kTag).Then([self = Ptr(this)] {
    if (!self || self->isOpen) return;
    self->trsBtnOpen->SetActive(true);
    auto* button = self->trsBtnOpen->Get<CanvasGroup>();
    button->alpha = 0;
    alphaTo(button, kFade, 1);
  });
  FadeGroup(fall, trsBox1->Get<CanvasGroup>(), 0, Tween::From).Start();
}

void RewardListViewItem::Open() {
  form->Open(data->index);
}

void RewardListViewItem::ShowOpen() {
  constexpr float kRise = 0.2f;
  // SelectRewardForm::Open sets the data and refreshes too, so this may run twice; just the first
  // run starts the animation.
  if (std::exchange(isOpen, true)) return;
  trsBox1->SetActive(false);
  trsBtnOpen->SetActive(false);
  trsBox2->SetActive(true);
  textNum->SetText(Concat(data->count));
  textName->SetText(data->name);
  textNum->Owner().SetActive(true);
  textName->Owner().SetActive(true);
  // An id below 0 means no item, and the picture of the cell's kind is used.
  trsAnchor->SetPicture(data->rewardIconId >= 0
                            ? ResLoad::LoadGiftStuffIcon(data->rewardIconId)
                            : Load<Sprite>(Concat("UI/TreasureMap/Grid/", data->type, ".png")));
  trsAnchor->colour = Colour{1, 1, 1, data->selected ? 1 : 0.55f};
  trsAnchor->Owner().SetActive(true);
  Ptr<RewardListViewItem> self = this;
  Tween(&trsAnchor->Owner(), kRise)
      .Position(trsAnchor->Owner().Position() - Vec2{0, 50}, Tween::From)
      .Tag(kTag)
      .Then([self] {
        if (self && self->data->index == self->form->indexSelected) self->TakeOut();
      })
      .Start();
}

// What was won flies out of its box and into the bag, whose button stands in the lower left corner.
void RewardListViewItem::TakeOut() {
  constexpr float kWaits = 0.5f, kFlight = 0.4f;
  Ptr<Node> icon = &trsAnchor->Owner(), home = icon->Parent();
  // Read while the icon is still in its row, to put it back there later.
  Vec2 place = icon->Position();
  Node& board = SubScreen_TreasureMap::instance->Owner();
  icon->SetParent(&board, Node::Keep::World);
  // Positions count from the middle of the board: for 1000 by 600 the target is -450, -250.
  Tween(icon.Get(), kFlight)
      .Position(Vec2{50, 50} - board.Size() * 0.5f)
      .Delay(kWaits)
      .Tag(kTag)
      .Then([icon, home, place] {
        if (!home) return icon->Destroy();  // the form was closed meanwhile
        // Back in its row and hidden, the picture is ready for the next showing.
        icon->SetParent(home.Get());
        icon->SetPosition(place);
        icon->SetActive(false);
      })
      .Start();
}

}  // namespace game
