// What decorates a fighter: marks of hits, auras, its shadow and name.
#include "battle/fight_ui.h"
#include "battle/fighters/fighter.h"
#include "battle/playback/fight_screen.h"
#include "data/seeds/pets.h"
#include "engine/draw/image.h"
#include "engine/draw/rich_text.h"
#include "engine/draw/text.h"

namespace game {

// --- placing ---

void FightScreenMonster::AddSelfBuff(QVSprite* buff, bool flip, bool autoDestroy) {
  Node& node = buff->Owner();
  // As a child of the figure the effect moves with it, and the local position below is taken from
  // this parent.
  node.SetParent(&sprite->Owner());
  node.SetLocalPosition({});
  node.SetZ(EffectOffsetZ);
  FightScreen::SetUpEffect(*buff, flip, autoDestroy);
}

// Only the present spot is handed on, so the effect is placed where the figure is now and is not
// tied to it.
void FightScreenMonster::AddWorldBuff(QVSprite* buff, bool flip, bool autoDestroy) {
  fs->AddWorldBuff(buff, SpotOf(sprite->Owner()), flip, autoDestroy);
}

// --- marks of hits ---

void FightScreenMonster::ShowMark(const char* animation, float x) {
  QVSprite* mark = QVSprite::Create(*fs->spriteSeedNormalEffect);
  mark->SetCurAnimate(animation, false);
  // A positive x lies in front of the fighter and a negative one behind it, whichever side it is
  // on: -30 becomes 30 for side 1. The height grows with the figure, so a scale of 0.5 gives 60 *
  // 0.5 = 30.
  Spot offset{{x * float(Direction()), SPRITE_TOP_OFFSET_Y * sprite->scale()}};
  fs->AddWorldBuff(mark, SpotOf(sprite->Owner()) + offset, false, true);
}

void FightScreenMonster::ShowGeDang() {
  mainUI->Play(FightUI::kBlock);
  ShowMark("gedang", 1);
  AddWorldBuff(fs->CreateEffect("gedang"), side == 1, true);
}
void FightScreenMonster::ShowBaoJi() {
  ShowMark("baoji", 1);
}
void FightScreenMonster::ShowShanBi() {
  mainUI->Play(FightUI::kDodge);
  ShowMark("shanbi", -30);
}
void FightScreenMonster::ShowFanJi() {
  ShowMark("fanji", 1);
}

// --- marks of special moves ---

void FightScreenMonster::LoadJiEffectSeed() {
  // Has to run before ShowJueJiEffect, which dereferences this seed.
  jueJiEffectSeed = fs->LoadSpriteSeed(Concat(roundItem->from->JueZhaoId));
}

void FightScreenMonster::ShowJueJiEffectAdd(FightScreenMonster& target, const Ref<Template>& mark) {
  // The effect stands at the target but is turned by the side of the one who acts.
  target.AddWorldBuff(fs->CreateEffectWithSeed(*mark), side == 1, true);
}

// --- auras: one at a time ---

static bool HasArmourFigure(int kind) {
  // Loading and showing both ask this, so a kind outside 1 to 6 neither loads a seed nor uses one.
  // Kind 3 loads "bati3".
  return kind >= 1 && kind <= 6;
}

void FightScreenMonster::LoadBaTiEffectSeed() {
  int kind = roundItem->from->batiType;
  if (HasArmourFigure(kind)) baTiEffectSeed = fs->LoadSpriteSeed(Concat("bati", kind));
}

void FightScreenMonster::ShowBaTiEffect() {
  if (!HasArmourFigure(roundItem->from->batiType)) return;
  QVSprite* activation = fs->CreateEffectWithSeed(*baTiEffectSeed);
  AddSelfBuff(activation, false, true);
  Ptr<FightScreenMonster> self = this;
  // The lasting aura follows when the first animation is done. The flag lets only the first signal
  // through, as a second one would build the aura again.
  activation->AnimeDone.Add(Handler<>(activation, [self, shown = false]() mutable {
    if (self && !std::exchange(shown, true)) self->CreateBaTiEffectBuff();
  }));
}

void FightScreenMonster::CreateBaTiEffectBuff() {
  // The old aura has to go first, because spriteBuff is the only handle by which one can be
  // removed.
  DropAura(false);
  spriteBuff = fs->CreateEffectWithSeed(*baTiEffectSeed);
  spriteBuff->SetCurAnimate(1, true);
  AddSelfBuff(spriteBuff.Get(), false, false);
}

void FightScreenMonster::ShowJueDuiFangYuEffect() {
  DropAura(false);
  spriteBuff = fs->CreateEffect("jueduifangyu");
  AddSelfBuff(spriteBuff.Get(), false, true);
}

void FightScreenMonster::ShowYinShenYuEffect() {
  sprite->SetColor(Colour{}.WithAlpha(0.2f));
}

void FightScreenMonster::DropAura(bool shrink) {
  // Without an aura nothing happens at all, the scaling included.
  if (!spriteBuff) return;
  spriteBuff->Destroty();
  spriteBuff = nullptr;
  if (shrink) sprite->ScaleTo(0.1f, 1);
}

// What its last action left, when the report says that it ends with this one.
void FightScreenMonster::ClearDebuff() {
  // An entry may have no actor. A flag of 0 means that the state has ended; any other value leaves
  // its look in place. The bati aura goes only if this fighter is the one that acts.
  const Ref<FightFrom>& actor = roundItem->from;
  if (!actor) return;
  if (actor->yinshen == 0) sprite->SetColor(Colour{});
  if (actor->jueduifangyu == 0) DropAura(false);
  if (actor->bati == 0 && isFrom) DropAura(true);
}

void FightScreenMonster::ClearBuTi() {
  // The same for a fighter that is acted on, whose flag stands in its own record.
  if (fightTo && fightTo->bati == 0) DropAura(true);
}

// --- what it always has ---

void FightScreenMonster::Logic气势() {
  constexpr int kFull = 100;
  // Asked in every tick, but the effect is made once on reaching 100 and removed once on falling
  // below. At 100 it appears, at 120 nothing changes, at 80 it goes.
  if (qiShi >= kFull && !qishiEffect) {
    bool isMagic = startData->ZhiYeId == SD_ZhiYe::Zhiye_术士;
    qishiEffect = fs->CreateEffect(isMagic ? "zhuangtai2" : "zhuangtai1");
    qishiEffect->SetCurAnimate(0, true);
    AddSelfBuff(qishiEffect.Get(), false, false);
  } else if (qiShi < kFull && qishiEffect) {
    qishiEffect->Destroty();
    qishiEffect = nullptr;
  }
}

void FightScreenMonster::CreateSpriteYingZi() {
  constexpr float kUsualHeight = 150;
  // Lets Reappear call this freely: a shadow that is still there is kept.
  if (yingzi) return;
  yingzi = fs->CreateSprite("yingzi");
  yingzi->Owner().SetParent(&sprite->Owner(), Node::Keep::World);
  MoveTo(yingzi->Owner(), SpotOf(sprite->Owner()) + Spot{{}, 0.1f});
  // Sized by the figure's height on the ground: one 300 high gets a shadow of scale 300 / 150 = 2.
  yingzi->SetScale(sprite->areaInWorld().h / kUsualHeight);
}

void FightScreenMonster::AdjustFlyMonster() {
  constexpr int kFlies = 2;
  if (!seed || seed->position != kFlies || sprite->Owner().ChildCount() == 0) return;
  Node* figure = sprite->Owner().Child(0);
  // Added to the present position, so a second call would move the figure again; Init calls it
  // once.
  figure->SetLocalPosition(figure->LocalPosition() + Vec2{0, -30});
}

void FightScreenMonster::CreateTitle() {
  Node* plate = mainUI->fightMonsterTitle->Owner().Copy(&sprite->Owner());
  title = plate->Get<FightMonsterTitle>();
  title->mName->SetText(startData->name);
  // Without a seed the lowest rarity counts, and one beyond the table takes its last colour: with
  // six colours, 9 becomes 5.
  int rarity = seed ? std::clamp(seed->rare, 0, int(SD_Color::rareColors2.size()) - 1) : 0;
  title->mName->colour = ToneOf(SD_Color::rareColors2[size_t(rarity)], Colour::FromRgba(0xfff8e7ff));
  // Full only for the moment; Logic sets both bars from the real values in each tick.
  title->hp->fillAmount = title->mp->fillAmount = 1;
  plate->SetActive(true);
  MoveTo(*plate, {{sprite->x(), GetSpriteTopY()}, sprite->z() + TitleOffsetZ});
}

}  // namespace game
