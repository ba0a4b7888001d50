/*
 * Lets a pet live by a state machine: it is put somewhere, then walks and rests in turn, and sleep
 * breaks into either. Started builds the figure, registers the states and enters initState, so
 * data, initState and the area must be set before it runs. Each frame brings the bubble up to
 * date, then the state. Subclasses change how the pet is drawn and in which coordinates it moves,
 * but share the states.
 */
#include "marriage/house/couple_pet.h"

#include <cmath>
#include <limits>

#include "core/main_data.h"
#include "core/random.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "engine/draw/groups.h"
#include "net/request.h"
#include "res/icons.h"
#include "ui/effects/tweens.h"

namespace game {

REGISTER(CouplePet, "CouplePet")
REGISTER(CouplePetUI, "CouplePetUI")
REGISTER(CouplePet2, "CouplePet2")

int CouplePet::KindOf(int pId) {
  // Takes the lowest Id, so the order of the rows doesn't matter. The result is a distance, not a
  // rank: with a lowest Id of 100, 103 gives 3 even if 102 is missing.
  int first = std::numeric_limits<int>::max();
  for (const Ref<SD_CouplePet>& row : MainData::sd_allseeds()->couplePet()) first = std::min(first, row->Id);
  return pId - first;
}

// --- looks ---

void CouplePet::InitPet() {
  Ref<Template> look = ResLoad::Load夫妻宝宝(data->pId);
  if (!look) return;
  petSprt = QVSprite::Create(*look);
  petSprt->Owner().SetParent(petRoot.Get());
  // The figure is scaled to the height of petRoot: a root 120 high and a picture 240 high give
  // 0.5.
  float height = petRoot->Size().y;
  petSprt->Owner().SetPosition({0, -height / 2});
  if (petSprt->sa) petSprt->SetScale(height / petSprt->sa->Owner().Size().y);
}

void CouplePet::SetAnima(const String& name) {
  if (petSprt) petSprt->SetCurAnimate(name, true);
}

void CouplePetUI::InitPet() {
  sprtUI->SetSprite(ResLoad::Load夫妻宝宝(data->pId), "stand");
}

void CouplePetUI::SetAnima(const String& name) {
  if (auto* figure = sprtUI->Get<Figure>()) figure->Play(name);
}

// --- its day ---

void CouplePet::Started() {
  InitPet();
  cs收获->SetIdx(KindOf(data->pId));
  cs醒睡->SetIdx(0);
  // This state has no update and no tween, so a pet on display never walks off.
  sm.Register(State::展示, [this] { SetAnima("move"); });
  sm.Register(State::随机位置, [this] { 随机位置_Enter(); });
  sm.Register(State::走, [this] { 走_Enter(); }, {}, [this] { 走_Update(); });
  // Resting shares the update of walking, so a pet can fall asleep in the middle of a rest too.
  sm.Register(State::停顿, [this] { 停顿_Enter(); }, {}, [this] { 走_Update(); });
  sm.Register(State::睡觉, [this] { 睡觉_Enter(); }, [this] { 睡觉_Exit(); }, [this] { 睡觉_Update(); });
  sm.ChangeState(initState);
}

void CouplePet::Frame() {
  UpdateStatus();
  sm.Update();
}

void CouplePet::UpdateStatus() {
  // The order is that of the pages, not of importance: below, a present comes before hunger, and
  // hunger before mood. Hunger counts only within the feeding hours.
  enum { kHungry, kMood, kPresent };
  int now = MainData::ServerTimeInt(), need = -1;
  if (data->reward > 0 && !data->IsMeRewarded())
    need = kPresent;
  else if (data->fsTime < now && now < data->feTime && data->full < 100)
    need = kHungry;
  else if (data->status != TD_CouplePetStatusEnum::正常)
    need = kMood;
  go气泡->SetActive(need >= 0);
  if (need < 0) return;
  cs大状态->SetIdx(need);
  if (need == kMood) ig情绪->SetImage(int(data->status));
}

Vec2 CouplePet::GetRandomPos() const {
  auto part = [] { return Random::Real(-0.5f, 0.5f); };
  Vec2 area = rt活动区域->Size();
  return rt活动区域->WorldPosition() + Vec2{part() * area.x, part() * area.y};
}

void CouplePet::随机位置_Enter() {
  PutAt(GetRandomPos());
  sm.ChangeState(IsAsleep() ? State::睡觉 : State::走);
}

void CouplePet::走_Enter() {
  constexpr float kSpeed = 100;
  SetAnima("move");
  Vec2 target = GetRandomPos(), way = target - Place();
  // A negative scale mirrors the picture, so it faces right when the target lies to the right.
  petRoot->SetScale({way.x > 0 ? -1.f : 1.f, 1});  // pictures look to the left
  // The time follows from the distance, which keeps the speed even: 250 units take 2.5 seconds.
  Tween tween(&Owner(), way.Length() / kSpeed);
  MoveTo(tween, target);
  moveTween = tween.Then([this] { sm.ChangeState(State::停顿); }).Start();
}

void CouplePet::走_Update() {
  if (IsAsleep()) sm.ChangeState(State::睡觉);
}

void CouplePet::停顿_Enter() {
  SetAnima("stand");
  float seconds = Random::Real(1.5f, 2.5f);
  moveTween = Tween(&Owner(), seconds).Then([this] { sm.ChangeState(State::走); }).Start();
}

void CouplePet::睡觉_Enter() {
  // Without this the end of the walk or rest would still change the state and wake the pet.
  Tween::Stop(std::exchange(moveTween, {}));
  cs醒睡->SetIdx(1);
}

void CouplePet::睡觉_Update() {
  if (!IsAsleep()) sm.ChangeState(State::走);
}

void CouplePet::睡觉_Exit() {
  cs醒睡->SetIdx(0);
}

// --- coming and going ---

static constexpr Vec2 kAside{200, 40};
static constexpr float kSlides = 0.2f, kSmall = 0.5f;

static Vec2 Beside(int direction) {
  return {float(direction) * kAside.x, kAside.y};
}

void CouplePet::InitForTween(bool fix) {
  // A slide still under way would pull against the next one, and the end of a HideTo would switch
  // off a pet that is shown again.
  Tween::Stop(std::exchange(showHideTween, {}));
  cg = Owner().GetOrAdd<CanvasGroup>();
  if (!fix) return;
  Owner().SetPosition({});
  Owner().SetScale(1);
  cg->alpha = 1;
}

void CouplePet::Show() {
  InitForTween(true);
  Owner().SetActive(true);
}

void CouplePet::ShowFrom(int direction) {
  Show();
  Tween tween(&Owner(), kSlides);
  // Show has already put the pet in its final place, and From makes these values the start. So 1
  // slides it from {200, 40} at half size to the middle at full size.
  tween.Position(Beside(direction), Tween::From).Scale(kSmall, Tween::From);
  showHideTween = FadeGroup(tween, cg, 0, Tween::From).Start();
}

void CouplePet::HideTo(int direction) {
  InitForTween(false);
  Tween tween(&Owner(), kSlides);
  tween.Position(Beside(direction)).Scale(kSmall);
  showHideTween = FadeGroup(tween, cg, 0).Then([this] { Owner().SetActive(false); }).Start();
}

// --- on the island ---

Vec2 CouplePet2::GetRandomPos() const {
  // Takes the area's own position off again and leaves the offset: with the area at 500, a place
  // at 560 becomes 60. That stays right while the island moves.
  return CouplePet::GetRandomPos() - rt活动区域->WorldPosition();
}

void CouplePet2::LateFrame() {
  constexpr float kDepth = 500, kBeforeHouse = 2;
  // With y at 250 the depth is -1.5, at -250 it is -2.5.
  Owner().SetZ(Owner().Position().y / kDepth - kBeforeHouse);
}

}  // namespace game
