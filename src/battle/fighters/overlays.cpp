/*
 * Draws what appears around a fighter: rising numbers, state icons, and the timing of poison and
 * recovery. A number is a copy of a model node in the battle's UI and destroys itself after its
 * tweens. Icons follow one table that ties a field of the report to an icon, where 1 begins a
 * state and 0 ends it. The fighter clears ended states before it adds a new one. For poison and
 * recovery, Init sets a countdown that Logic runs down, calling back into the fighter on the way.
 */
#include "battle/fighters/overlays.h"

#include <algorithm>

#include "battle/fight_ui.h"
#include "battle/fighters/fighter.h"
#include "battle/playback/fight_screen.h"
#include "battle/report/fight_words.h"
#include "battle/report/round_item.h"
#include "engine/draw/text.h"

namespace game {

REGISTER(FightJumpNumber, "FightJumpNumber")
REGISTER(FightMonsterTitle, "FightMonsterTitle")

// --- numbers ---

FightJumpNumber* FightJumpNumber::CreateAndJump(FightUI& fightUI, int value, Spot pos) {
  Node* copy = fightUI.fightJumpNumber->Owner().Copy(&fightUI.Owner());
  MoveTo(*copy, pos);
  copy->SetScale(0.75f);
  // The copy is switched on here, so the model itself can stay inactive.
  copy->SetActive(true);
  auto* number = copy->Get<FightJumpNumber>();
  // SetNum must come before Jump, because it chooses the text on which the tweens run.
  number->SetNum(value);
  number->Jump();
  return number;
}

void FightJumpNumber::SetNum(int value) {
  text = value < 0 ? subFont : addFont;
  subFont->Owner().SetActive(text == subFont);
  addFont->Owner().SetActive(text == addFont);
  // Negative values bring their own sign: -120 gives "-120" and 45 gives "+45".
  text->SetText(Concat(value < 0 ? "" : "+", value));
}

// The text rises by 50 in 0.5 seconds; the fade is chained behind it, with a delay of 0.1 and a
// length of 0.2 seconds. The whole node is destroyed only after the fade, about 0.8 seconds from
// the start.
void FightJumpNumber::Jump() {
  Ptr<Text> shown = text;
  Ptr<Node> number = &Owner();
  Tween fade(&text->Owner(), 0.2f);
  fade.Value([shown] { return shown->colour.a; }, [shown](float alpha) { shown->colour.a = alpha; }, 0)
      .Then([number] { number->Destroy(); });
  Tween(&text->Owner(), 0.5f)
      .Position({0, 50}, Tween::By)
      .Easing(Ease::QuintOut)
      .Then(fade.Delay(0.1f))
      .Start();
}

// --- icons ---

namespace {

using State = FightProcessState;

// One row for each state. A field of 1 puts up the icon if isShown is set, and 0 takes it down if
// canEnd is set; other values change nothing.
struct StateIcon {
  int FightTo::* field;
  int type;
  const char* icon;
  bool isShown, canEnd;
};
// In this order: the first one that begins is shown, though some have nothing to show.
constexpr StateIcon kStates[] = {
    {&FightTo::yun, State::buff_yun, "xuanyun", true, true},
    {&FightTo::shui, State::buff_shui, "shuimian", true, true},
    {&FightTo::zhongdu, State::buff_du, "zhongdu", true, true},
    {&FightTo::mabi, State::buff_mabi, "mabi", true, true},
    {&FightTo::pgpf, State::buff_pgpf, "zhongdu", false, false},
    {&FightTo::huifu, State::buff_huifu, "zhongdu", false, false},
    {&FightTo::kongzhi, State::buff_kongzhi, "hunluan", true, true},
    {&FightTo::huDun, State::buff_huDun, "hudun", true, true},
    {&FightTo::Link, State::buff_Link, "xuanyun", false, true},
    {&FightTo::JF, State::buff_JF, "zhongdu", false, true},
    {&FightTo::FengYin, State::buff_FengYin, "fengYin", true, true},
    {&FightTo::ShiFuHuDun, State::buff_ShiFuHuDun, "shiFuHuDun", true, true},
    {&FightTo::Dong, State::buff_Dong, "bingDong", true, true},
    {&FightTo::jiaGong, State::buff_JiaGong, "jiaGong", false, false},
    {&FightTo::jiaFang, State::buff_jiaFang, "jiaFang", true, true},
    {&FightTo::jiaGF, State::buff_jiaGF, "jiaGF", true, true},
    {&FightTo::jiangGong, State::buff_jiangGong, "jiangGong", true, true},
    {&FightTo::jiangFang, State::buff_jiangFang, "jiangFang", true, true},
    {&FightTo::jiangGF, State::buff_jiangGF, "jiangGF", true, true},
    {&FightTo::shiMing, State::buff_shiMing, "shiming", true, true},
    {&FightTo::shiHua, State::buff_shiHua, "shihua", true, true},
    {&FightTo::zhuoshang, State::buff_zhuoShang, "zhuoshang", true, true},
    {&FightTo::liuxue, State::buff_liuXue, "liuxue", true, true},
};

// A type without a row falls back to "xuanyun".
const char* IconOf(int type) {
  auto* row =
      std::find_if(std::begin(kStates), std::end(kStates), [&](auto& state) { return state.type == type; });
  return row == std::end(kStates) ? "xuanyun" : row->icon;
}

}  // namespace

void FightMonsterDeBuffer::CreatDebuff(const FightTo& to) {
  for (const StateIcon& state : kStates) {
    if (to.*state.field != 1) continue;
    if (state.isShown) AddBuffByType(state.type);
    // Stops at the first field that is 1, shown or not. With Link and Dong both 1, the row of Link
    // comes first and has no icon to show, so none appears for Dong either.
    return;
  }
}

// Unlike CreatDebuff this goes through the whole table, so several states can end in one entry.
void FightMonsterDeBuffer::CheckAndClearDebuff(const FightTo& to) {
  for (const StateIcon& state : kStates) {
    if (state.canEnd && to.*state.field == 0) ClearBuffByType(state.type);
  }
}

void FightMonsterDeBuffer::AddBuffByType(int type) {
  // Removing the old icon first keeps the list to one entry for a type, on which GetStateByType
  // relies when it returns the first match.
  ClearBuffByType(type);
  buffs.push_back({type, CreateSprite(IconOf(type))});
}

QVSprite* FightMonsterDeBuffer::CreateSprite(const String& path) {
  QVSprite* icon = monster.fs->CreateEffect(path);
  monster.AddSelfBuff(icon, false, false);
  return icon;
}

// The pointer goes into the vector, so it holds only until buffs is next added to or erased from.
FightProcessState* FightMonsterDeBuffer::GetStateByType(int type) {
  for (FightProcessState& buff : buffs) {
    if (buff.type == type) return &buff;
  }
  return nullptr;
}

void FightMonsterDeBuffer::ClearBuffByType(int type) {
  FightProcessState* buff = GetStateByType(type);
  if (!buff) return;
  if (buff->sprite) buff->sprite->Destroty();
  // The position is worked out from the pointer. The icon is destroyed before this, as the entry
  // is gone afterwards.
  buffs.erase(buffs.begin() + (buff - buffs.data()));
}

void FightMonsterDeBuffer::ClearAll() {
  for (FightProcessState& buff : buffs) {
    if (buff.sprite) buff.sprite->Destroty();
  }
  buffs.clear();
}

void FightMonsterDeBuffer::SetColor(Colour colour) {
  for (FightProcessState& buff : buffs) buff.sprite->SetColor(colour);
}

void FightMonsterDeBuffer::AdjustPos(float x) {
  for (FightProcessState& buff : buffs) {
    buff.sprite->SetPos(monster.sprite->position());
    if (x >= 0) buff.sprite->SetX(x);
  }
}

// --- poison and recovery ---

bool FightMonsterDeBuffer::Init(const FightTo& to) {
  constexpr int kTicks = 20;
  // A negative buffId means there is nothing to display, and the timer is left alone.
  if (to.buffId < 0) return false;
  timer = kTicks;
  return true;
}

bool FightMonsterDeBuffer::Logic(const FightTo& to) {
  constexpr int kShowsAt = 13;
  if (to.buffId != FightEffect::Effects_HuiFu && to.buffId != FightEffect::Effects_ZhongDu) return false;
  // The timer starts at 20, so the seventh call brings it to 13 and shows the change of life. The
  // other 13 calls leave time for the shake and the number, and the twentieth returns false.
  if (--timer == kShowsAt) monster.zhongduInit();
  return timer != 0;
}

}  // namespace game
