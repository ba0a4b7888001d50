/*
 * Trains a pet over and over until a chosen aim is met, the money runs out or the player stops it.
 * AutoTrainSettingBox copies its ticks to the training page and starts AutoTrain, which reads them
 * from there. FixedStep drives the states: waiting leads to Train, its answer to 休整, which saves
 * or discards the offer, and GoOn then starts a rest before the next round. Replies arrive later,
 * so the callbacks check that loop and page still exist.
 */
#include "pets/training/auto_train.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"
#include "pets/training/train_page.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/boxes/open_question.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(AutoTrainSettingBox, "AutoTrainSettingBox")
REGISTER(AutoTrain, "AutoTrain")

// --- the question before ---

void AutoTrainSettingBox::Show(PetInfoPage_Train* page) {
  Node* panel =
      UIManager::AddUI("UI/PetInfo/AutoTrainSettingBox", UIManager::PopHideViewType::缩放变换小变大, 0.2f);
  panel->Get<AutoTrainSettingBox>()->SetData(page);
}

void AutoTrainSettingBox::SetData(PetInfoPage_Train* page) {
  petInfoPage_Train = page;
  勾选_武力->SetOn(page->自动培养_武力->IsOn());
  勾选_绝技->SetOn(page->自动培养_绝技->IsOn());
  勾选_法术->SetOn(page->自动培养_法术->IsOn());
  勾选_自动保存->SetOn(page->自动培养_自动保存);
  Refesh();
}

int AutoTrainSettingBox::Aims() const {
  // Ticks add up as 0 or 1, giving 0 to 3.
  return 勾选_武力->IsOn() + 勾选_绝技->IsOn() + 勾选_法术->IsOn();
}

void AutoTrainSettingBox::Refesh() {
  警告->SetActive(Aims() >= 2);
  提示->SetText(Lng::GetText(勾选_自动保存->IsOn() ? "Train.培养保存说明" : "Train.自动培养说明"));
}

void AutoTrainSettingBox::Button_确定_Clicked() {
  if (!petInfoPage_Train) return Close();
  if (Aims() == 0) {
    InfoBox::Notice(Lng::GetText("Train.培养保存说明"));
    return;
  }
  PetInfoPage_Train& page = *petInfoPage_Train;
  // Written before Show, because the loop reads its aims from the page.
  page.自动培养_武力->SetOn(勾选_武力->IsOn());
  page.自动培养_绝技->SetOn(勾选_绝技->IsOn());
  page.自动培养_法术->SetOn(勾选_法术->IsOn());
  page.自动培养_自动保存 = 勾选_自动保存->IsOn();
  AutoTrain::Show(&page);
  Close();
}

void AutoTrainSettingBox::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::缩放变换小变大, 0.2f);
}

// --- the loop ---

constexpr int kRest = 21;  // fixed steps

AutoTrain* AutoTrain::Show(PetInfoPage_Train* page) {
  auto* loop = UIManager::AddUI("UI/PetInfo/AutoTrain")->Get<AutoTrain>();
  loop->SetData(page);
  return loop;
}

void AutoTrain::SetData(PetInfoPage_Train* page) {
  petInfoPage_Train = page;
  培养次数 = 0;
  state = State::等待培养;
  // Places the stop button at once instead of a frame later.
  Frame();
  page->page自动培养->SetActive(true);
  page->Refresh();
}

// The page may be moved by a new size of the window.
void AutoTrain::Frame() {
  if (petInfoPage_Train)
    停止->Owner().SetWorldPosition(petInfoPage_Train->自动培养_停止_位置->WorldPosition());
}

void AutoTrain::FixedStep() {
  if (state == State::None) return;
  if (!petInfoPage_Train) return Close();  // its screen is gone
  // An open question halts the rest as well, since the counter below is not reached.
  if (IsQuestionOpen()) return;
  // The counter starts at 0, so the 21st step ends the rest and the step after it trains.
  if (state == State::休整 && ++frameCount休整 >= kRest)
    state = State::等待培养;
  else if (state == State::等待培养)
    Train();
}

void AutoTrain::Train() {
  // Set before the request, so that the following steps do not send another one while it is under
  // way.
  state = State::正在培养;
  String count = Concat("<color=#00FF00FF>", ++培养次数, "</color>");
  petInfoPage_Train->自动培养_提示->SetText(Replace(Lng::GetText("Train.自动培养第M次"), "$0", count));
  Ptr<AutoTrain> self = this;
  auto answered = [self] {
    if (self && self->petInfoPage_Train) self->休整();
  };
  auto refused = Handler<>(this, &AutoTrain::Close);
  // A training that could not start brings no answer, so the loop ends here.
  if (!petInfoPage_Train->一次培养(false, answered, refused)) Close();
}

void AutoTrain::休整() {
  PetInfoPage_Train& page = *petInfoPage_Train;
  bool isHit = 目标达成();
  // Without automatic saving the loop ends with the offer neither saved nor discarded, which
  // leaves the choice to the player.
  if (isHit && !page.自动培养_自动保存) return Close();
  if (!MessageBox::Show满足金币(page.pet->TrainGold())) return Close();  // even if paid in diamonds
  Ptr<AutoTrain> self = this;
  auto answered = [self, isHit] {
    // Whether the aims are at their maximum is asked after the save, when the pet has its new
    // values; a discarded offer cannot finish the loop.
    if (self && self->petInfoPage_Train) self->GoOn(isHit && self->目标全部满级());
  };
  auto refused = Handler<>(this, &AutoTrain::Close);
  if (isHit)
    page.保存培养(false, answered, refused);
  else
    page.放弃培养(false, answered, refused);
}

void AutoTrain::GoOn(bool isDone) {
  // A stop button that cannot be pressed doubles as the note that a stop was asked for.
  if (isDone || !停止->interactable) return Close();
  state = State::休整;
  frameCount休整 = 0;
}

bool AutoTrain::目标达成() const {
  const PetInfoPage_Train& page = *petInfoPage_Train;
  const TD_TrainInfo* offer = page.TrainInfo();
  if (!offer) return false;
  const TD_Pet& pet = *page.pet;
  int most = pet.TrainMax(), hits = 0;
  // With a maximum of 100, an offer of 61 against 60 is a gain and 60 against 60 is not, but 100
  // against 100 is, so a full value does not block the other aims.
  auto gains = [most](int offered, int now) { return offered >= most || offered > now; };
  if (page.自动培养_武力->IsOn()) {
    // An unchanged 武力 neither counts nor spoils the offer: 50 to 50 together with 绝技 from 40 to 42
    // is a hit, while 武力 alone at 50 to 50 is none.
    if (gains(offer->新武力, pet.WuLi))
      ++hits;
    else if (offer->新武力 < pet.WuLi)
      return false;  // might alone may stay as it is
  }
  if (page.自动培养_绝技->IsOn()) {
    // These two are stricter: unless an aim gains, the whole offer fails.
    if (!gains(offer->新绝技, pet.JueJi)) return false;
    ++hits;
  }
  if (page.自动培养_法术->IsOn()) {
    if (!gains(offer->新法术, pet.FaShu)) return false;
    ++hits;
  }
  return hits > 0;
}

bool AutoTrain::目标全部满级() const {
  const PetInfoPage_Train& page = *petInfoPage_Train;
  int most = page.pet->TrainMax();
  // An aim that is not ticked counts as reached.
  return (!page.自动培养_武力->IsOn() || page.pet->WuLi >= most) &&
         (!page.自动培养_绝技->IsOn() || page.pet->JueJi >= most) &&
         (!page.自动培养_法术->IsOn() || page.pet->FaShu >= most);
}

void AutoTrain::Button_停止_Clicked() {
  // While resting no request is out, so closing can happen at once; otherwise GoOn closes after
  // the reply.
  if (state == State::休整)
    Close();
  else
    停止->interactable = false;  // what is under way ends first
}

void AutoTrain::Close() {
  // Steps that still come before the removal find None and do nothing.
  state = State::None;
  if (petInfoPage_Train) {
    petInfoPage_Train->page自动培养->SetActive(false);
    petInfoPage_Train->Refresh();
  }
  UIManager::RemoveUI(&Owner());
}

}  // namespace game
