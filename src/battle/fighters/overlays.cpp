#include "battle/fighters/overlays.h"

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
  copy->SetActive(true);
  auto* number = copy->Get<FightJumpNumber>();
  number->SetNum(value);
  number->Jump();
  return number;
}

void FightJumpNumber::SetNum(int value) {
  text = value < 0 ? subFont : addFont;
  subFont->Owner().SetActive(text == subFont);
  addFont->Owner().SetActive(text == addFont);
  text->SetText(Concat(value < 0 ? "" : "+", value));
}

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

const char* IconOf(int type) {
  static constexpr const char* kIcons[] = {
      "xuanyun",   "shuimian",  "zhongdu", "mabi",       "zhongdu",  "zhongdu",   "hunluan", "hudun",
      "xuanyun",   "zhongdu",   "fengYin", "shiFuHuDun", "bingDong", "jiaGong",   "jiaFang", "jiaGF",
      "jiangGong", "jiangFang", "jiangGF", "shiming",    "shihua",   "zhuoshang", "liuxue"};
  return type >= 0 && type < int(std::size(kIcons)) ? kIcons[type] : "xuanyun";
}

constexpr int kNoIcon = -1;
struct Begin {
  int FightTo::*field;
  int icon;
};
// The first one that begins is shown, though some have no icon.
constexpr Begin kBegins[] = {{&FightTo::yun, State::buff_yun},
                             {&FightTo::shui, State::buff_shui},
                             {&FightTo::zhongdu, State::buff_du},
                             {&FightTo::mabi, State::buff_mabi},
                             {&FightTo::pgpf, kNoIcon},
                             {&FightTo::huifu, kNoIcon},
                             {&FightTo::kongzhi, State::buff_kongzhi},
                             {&FightTo::huDun, State::buff_huDun},
                             {&FightTo::Link, kNoIcon},
                             {&FightTo::JF, kNoIcon},
                             {&FightTo::FengYin, State::buff_FengYin},
                             {&FightTo::ShiFuHuDun, State::buff_ShiFuHuDun},
                             {&FightTo::Dong, State::buff_Dong},
                             {&FightTo::jiaGong, kNoIcon},
                             {&FightTo::jiaFang, State::buff_jiaFang},
                             {&FightTo::jiaGF, State::buff_jiaGF},
                             {&FightTo::jiangGong, State::buff_jiangGong},
                             {&FightTo::jiangFang, State::buff_jiangFang},
                             {&FightTo::jiangGF, State::buff_jiangGF},
                             {&FightTo::shiMing, State::buff_shiMing},
                             {&FightTo::shiHua, State::buff_shiHua},
                             {&FightTo::zhuoshang, State::buff_zhuoShang},
                             {&FightTo::liuxue, State::buff_liuXue}};
constexpr Begin kEnds[] = {{&FightTo::yun, State::buff_yun},
                           {&FightTo::shui, State::buff_shui},
                           {&FightTo::zhongdu, State::buff_du},
                           {&FightTo::FengYin, State::buff_FengYin},
                           {&FightTo::mabi, State::buff_mabi},
                           {&FightTo::kongzhi, State::buff_kongzhi},
                           {&FightTo::huDun, State::buff_huDun},
                           {&FightTo::Link, State::buff_Link},
                           {&FightTo::JF, State::buff_JF},
                           {&FightTo::ShiFuHuDun, State::buff_ShiFuHuDun},
                           {&FightTo::Dong, State::buff_Dong},
                           {&FightTo::jiaFang, State::buff_jiaFang},
                           {&FightTo::jiaGF, State::buff_jiaGF},
                           {&FightTo::jiangGong, State::buff_jiangGong},
                           {&FightTo::jiangFang, State::buff_jiangFang},
                           {&FightTo::jiangGF, State::buff_jiangGF},
                           {&FightTo::shiMing, State::buff_shiMing},
                           {&FightTo::shiHua, State::buff_shiHua},
                           {&FightTo::zhuoshang, State::buff_zhuoShang},
                           {&FightTo::liuxue, State::buff_liuXue}};

}  // namespace

void FightMonsterDeBuffer::CreatDebuff(const FightTo& to) {
  for (const Begin& begin : kBegins) {
    if (to.*begin.field != 1) continue;
    if (begin.icon != kNoIcon) AddBuffByType(begin.icon);
    return;
  }
}

void FightMonsterDeBuffer::CheckAndClearDebuff(const FightTo& to) {
  for (const Begin& end : kEnds) {
    if (to.*end.field == 0) ClearBuffByType(end.icon);
  }
}

void FightMonsterDeBuffer::AddBuffByType(int type) {
  ClearBuffByType(type);
  buffs.push_back({type, CreateSprite(IconOf(type))});
}

QVSprite* FightMonsterDeBuffer::CreateSprite(const String& path) {
  QVSprite* icon = monster.fs->CreateEffect(path);
  monster.AddSelfBuff(icon, false, false);
  return icon;
}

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
  if (to.buffId < 0) return false;
  timer = kTicks;
  return true;
}

bool FightMonsterDeBuffer::Logic(const FightTo& to) {
  constexpr int kShowsAt = 13;
  if (to.buffId != FightEffect::Effects_HuiFu && to.buffId != FightEffect::Effects_ZhongDu) return false;
  if (--timer == kShowsAt) monster.zhongduInit();
  return timer != 0;
}

}  // namespace game
