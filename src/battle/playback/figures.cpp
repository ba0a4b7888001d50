// The battle's figures: where they come from and where they stand.
#include "battle/fight_ui.h"
#include "battle/playback/fight_screen.h"
#include "battle/trainer/skill_icons.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/logic_screen.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "res/icons.h"
#include "res/res2.h"
#include "ui/boxes/tooltip.h"
#include "ui/pets/pet_figure.h"

namespace game {

REGISTER(FightPetClick, "FightPetClick")

// --- templates ---

static bool IsSpecies(const String& name) {
  // A number alone is not enough: it must also be the key of a pet in the seeds. Any other name,
  // an unknown number included, is looked for among the effects.
  std::optional<int> id = ParseInt(name);
  return id && MainData::sd_allseeds()->pet_map().Has(*id);
}

Ref<Template> FightScreen::LoadSpriteSeed(const String& name) {
  // This refers to the entry in the map, so the assignments below fill the cache and give the
  // result in one step. A new name first gets an empty entry, which the next line tells from a
  // loaded one.
  Ref<Template>& seed = seedsCache[name];
  if (seed) return seed;
  if (IsSpecies(name)) return seed = ResLoad::Load怪兽(*ParseInt(name));
  // A name without a prefab gets the dummy, and the cache keeps it under that name, so the search
  // isn't repeated for every hit.
  std::string path = Concat("FightEffects/", name, ".prefab");
  return seed = Res2::Load<Template>(HasResource(path) ? path : "UI/Fight/Dummy.prefab");
}

QVSprite* FightScreen::CreateSprite(const String& name) {
  QVSprite* sprite = QVSprite::Create(*LoadSpriteSeed(name));
  sprite->Owner().SetName(name);
  return sprite;
}

QVSprite* FightScreen::CreateEffect(const String& name) {
  QVSprite* effect = CreateEffectWithSeed(*LoadSpriteSeed(name));
  effect->Owner().SetName(name);
  return effect;
}

// For callers that already hold a template: it neither uses the cache nor names the node.
// CreateEffect adds both.
QVSprite* FightScreen::CreateEffectWithSeed(Template& seed) {
  QVSprite* effect = QVSprite::Create(seed);
  effect->SetScale(1.5f);
  return effect;
}

// --- effects ---

void FightScreen::AddWorldBuff(QVSprite* effect, Spot place, bool flip, bool autoDestroy) {
  Node& node = effect->Owner();
  node.SetParent(&mainUI->Owner());
  // Only the depth is shifted, by -2. The node has joined the window before this, so the place and
  // scale set from here on are the ones that stay.
  MoveTo(node, place + Spot{{}, EffectOffsetZ});
  SetUpEffect(*effect, flip, autoDestroy);
}

// An effect is either mirrored or marked NeverFlip, not both. Without `autoDestroy` nothing here
// ends the effect, so the caller has to keep hold of it and remove it.
void FightScreen::SetUpEffect(QVSprite& effect, bool flip, bool autoDestroy) {
  Node& node = effect.Owner();
  node.SetScale(1);
  if (flip)
    effect.SetFlipX(true);
  else
    node.Add<NeverFlip>();
  if (autoDestroy) node.Add<AutoDestroyEffect>();
}

void FightScreen::ShowNormalAttackEffect(FightScreenMonster& target) {
  mainUI->Play(FightUI::kHit);
  AddWorldBuff(CreateEffect("putonggongji"), SpotOf(target.sprite->Owner()), target.side == SIDE_A, true);
}

// --- fighters ---

// Pictures look to the left, but side A looks to the right.
static void PrepareFigure(QVSprite& sprite, int species) {
  // The caller must have checked `sprite.sa`, which is used here without a test.
  constexpr float kSize = 120, kScale = 1.2f;
  sprite.isAir = IsFlying(species);
  Figure& figure = *sprite.sa;
  figure.flip = true;
  figure.shadow = false;
  figure.touchable = true;
  Node& node = figure.Owner();
  node.SetSize({kSize, kSize});
  // Multiplies the scale that the template brought along instead of replacing it: 0.5 becomes 0.6.
  node.SetScale(node.Scale() * kScale);
  if (sprite.isAir) {
    constexpr float kFloats = 0.3f;  // of its height above its shadow
    // The pivot lies outside the picture: 0.3 of 120 is 36 units from its edge, before scaling.
    node.SetPivot({0.5f, -kFloats});
    node.SetLocalPosition({0, 15});
  }
}

// Puts a fighter into a slot, both at the start and in the middle of a battle. `startData` must be
// set before, since it names the species. Whoever held the slot drops out of the group.
void FightScreen::SetMonsterSprite(const Ref<FightScreenMonster>& fighter, int side, int index) {
  QVSprite* sprite = CreateSprite(Concat(fighter->startData->resId));
  // A species that the seeds don't know is loaded as an effect, possibly the dummy, and may have
  // no `sa`. Such a fighter still takes its slot, but has no stand animation and can't be tapped.
  if (sprite->sa) {
    PrepareFigure(*sprite, fighter->startData->resId);
    sprite->SetCurAnimate("stand", true);
    sprite->sa->Owner().Add<FightPetClick>()->pet = fighter.Get();
  }
  sprite->Owner().SetParent(&mainUI->Owner());
  Fighters& group = Group(side);
  // Slots that are skipped stay empty: index 4 in a group of two makes five entries, with none at
  // 2 and 3.
  if (size_t(index) >= group.size()) group.resize(size_t(index) + 1);
  group[size_t(index)] = fighter;
  // PrepareFigure has turned every picture to the right, so only side B is turned once more, to
  // face side A.
  sprite->SetFlipX(side != SIDE_A);
  MoveTo(sprite->Owner(), GetMonsterSpritePos(side, index));
  fighter->sprite = sprite;
  // A report may leave the side out, which gives -1. Group and GetMonsterSpritePos treat that as
  // B, and so does the fighter from here on.
  fighter->side = side == SIDE_A ? SIDE_A : SIDE_B;
  // Comes last, when figure, side and place are already set.
  fighter->Init(*this, *mainUI, index);
}

// The phantom enters the current group but not the backup, so it doesn't count among those who
// were there at the start.
void FightScreen::AddPhantom(const Ref<FightMonsterStartData>& data, int side, int index) {
  auto phantom = New<FightScreenMonster>();
  phantom->InitWithStartData(data);
  SetMonsterSprite(phantom, side, index);
}

// --- places ---

FightScreenMonster* FightScreen::FighterAt(int side, int index) const {
  const Fighters& group = side == SIDE_A ? groupA : groupB;
  // A negative index must be caught before the cast, which would turn it into a huge number.
  if (index < 0 || size_t(index) >= group.size()) return nullptr;
  FightScreenMonster* fighter = group[size_t(index)].Get();
  return fighter && fighter->sprite ? fighter : nullptr;  // a fallen clone has no figure
}

Spot FightScreen::GetWorldCenter() const {
  return SpotOf(*mainUI->center);
}

Spot FightScreen::GetMonsterSpritePos(int side, int index) const {
  return SpotOf(*(side == SIDE_A ? mainUI->posA : mainUI->posB)->Child(index));
}

void FightScreen::FollowSlots() {
  for (int side : {SIDE_A, SIDE_B}) {
    // The current group comes second, so its slot has the last word for a fighter that now stands
    // elsewhere than at the start.
    for (Fighters* group : {&BackUp(side), &Group(side)}) {  // those who have fallen may come back
      for (size_t i = 0; i < group->size(); ++i) {
        FightScreenMonster* fighter = (*group)[i].Get();
        if (fighter && fighter->sprite) fighter->TakeHome(GetMonsterSpritePos(side, int(i)));
      }
    }
  }
}

RSIconItem* FightScreen::GetRSIconItem(int side, int skill) const {
  return (side == SIDE_A ? mainUI->rsIconGroupA : mainUI->rsIconGroupB)->GetRSIconItem(skill);
}

// --- what a tap tells ---

void FightScreen::ShowSpriteInfo(const FightScreenMonster& fighter, Vec2 point) {
  if (lastToolTip) lastToolTip->Hide();
  const FightMonsterStartData& data = *fighter.startData;
  // The position in this list is the number in the text: {0} is the name, {4} and {5} are the
  // current and the full HP. A new value belongs at the end, or the texts must be renumbered.
  const String values[] = {data.name,
                           Concat(data.level),
                           fighter.seed ? MainData::GetIdentifyName(fighter.seed->pFamilyId) : String(""),
                           MainData::GetIdentifyName(data.ZhiYeId),
                           Concat(fighter.curHp),
                           Concat(fighter.hpMax),
                           Concat(fighter.qiShi),
                           "100",
                           MainData::GetIdentifyName(data.jueZhaoId)};
  String text = Lng::GetText("Fight.战斗怪简息");
  for (size_t i = 0; i < std::size(values); ++i) text = Replace(text, Concat("{", i, "}"), values[i]);
  lastToolTip = Tooltip::Show(text, point, Tooltip::PosStyle::Right, float(LogicScreen::width()) / 2, 3);
}

void FightPetClick::OnPointerClick(PointerEvent* event) {
  // A tap on a figure whose pet is gone, or has no `fs`, does nothing.
  if (pet && pet->fs) pet->fs->ShowSpriteInfo(*pet, event->World());
}

}  // namespace game
