// The actions that show what the player gets.
#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "engine/log.h"
#include "pets/getting/gacha_pet.h"
#include "shop/rewards/reward_toast.h"
#include "tasks/actions/action.h"

namespace game {
namespace {

using Kind = TaskAction::ActionType;
using Icon = InfoBox::Icon;

void Toast(const String& text, Icon icon, const TaskAction::Callback& done) {
  InfoBox::Show(text, 1, InfoBox::BgColor::黑, icon, InfoBox::Sound::无, done, true);
}

// --- amounts of what is only counted ---

enum class Shown { Flying, FlyingButInLessons, Toast };
// Describes one kind of reward that is only an amount. `toast` may stay null only with
// Shown::Flying, because the other two ways of showing read it.
struct Gain {
  const char* key;
  Kind type;
  Icon icon;
  const char* name;
  Shown shown = Shown::Flying;
  const char* toast = nullptr;
};
// A new counted reward needs only a row here. Keys are in lower case, because Create lowers the
// script's word before it looks for it.
const Gain kGains[] = {
    {"exp", Kind::送经验, Icon::经验, "Main.经验", Shown::FlyingButInLessons, "Task.获得M经验"},
    {"gold", Kind::送金币, Icon::金钱, "Main.金币"},
    {"food", Kind::送粮食, Icon::食物, "Main.食物"},
    {"diamond", Kind::送钻石, Icon::钻石, "Main.钻石"},
    {"mana", Kind::送体力, Icon::体力, "Main.体力"},
    {"reputation", Kind::送声望, Icon::声望, "Main.声望"},
    {"monball", Kind::送精灵球, Icon::精灵球, "Main.怪兽球"},
    {"orange", Kind::送橙钻, Icon::信息, "Ladder.橙钻", Shown::Toast, "Ladder.获得M橙钻"},
    {"yueli", Kind::送魔晶, Icon::魔晶, "Main.魔晶"},
    {"gemexp", Kind::送宝石结晶, Icon::宝石结晶, "UI.宝石结晶", Shown::FlyingButInLessons,
     "GemCompose.获得M宝石结晶"},
};

class TaskAction_Gain : public TaskAction {
 public:
  TaskAction_Gain(const Gain& gain, int howMuch) : gain_(gain), count_(howMuch) {}
  ActionType Type() const override { return gain_.type; }
  String GetShowText() const override { return Concat(Lng::GetText(gain_.name), " ", count_); }

 protected:
  void Action(const Callback& callBack_done) override {
    // The lessons about gems leave no room for flying icons.
    int guide = MainData::role->curGuideMID;
    // Both ends belong to the range: 60046 is still a lesson and 60047 is not.
    bool isLesson = guide >= 60040 && guide <= 60046;
    // A toast names the amount, while the flying reward is given only the icon. Experience and gem
    // crystals therefore switch to a toast during the lessons, and orange diamonds use one at any
    // time.
    if (gain_.shown == Shown::Toast || (gain_.shown == Shown::FlyingButInLessons && isLesson))
      Toast(Replace(Lng::GetText(gain_.toast), "$0", count_), gain_.icon, callBack_done);
    else
      InfoBox_Reward::Show(gain_.icon, callBack_done);
  }

 private:
  // A reference and not a copy, so it must point to something that lives as long as the action.
  // The rows of kGains last for the whole program.
  const Gain& gain_;
  const int count_;
};

String InColour(int rare, const String& text) {
  const Colour& colour =
      SD_Color::rareColors[size_t(std::clamp(rare, 0, int(SD_Color::rareColors.size()) - 1))];
  return Concat(Lng::GetText("UI.获得"), " <color=#", GameUtil::ToHex(colour), ">", text, "</color>");
}

class TaskAction_Pet : public TaskAction {
 public:
  TaskAction_Pet(int species, int count) : pid(species), num(count) {}
  ActionType Type() const override { return ActionType::送怪兽; }
  String GetShowText() const override {
    Ref<SD_Pet> seed = MainData::sd_allseeds()->pet_map().Get(pid);
    // A species without a seed still gets a line, in the colour of rarity 0 and with the name
    // known for its id.
    String text = InColour(seed ? seed->rare : 0, seed ? seed->Name() : MainData::GetIdentifyName(pid));
    // A single pet is shown without a number; the count is added from 2 upwards.
    if (num <= 1) return text;
    return Concat(text, "<color=#00B208FF> ", GameUtil::多语言替换X只(Concat(num)), "</color>");
  }

 protected:
  void Action(const Callback& callBack_done) override {
    bool isOwned = MainData::role->getMyPetCountByPID(pid) != -1;
    auto data = New<LadderStarRewardPetData>();
    data->pId = pid;
    data->deltaNum = num;
    data->isNew = isOwned;
    data->petNum = isOwned ? num : num - 1;
    GachaPet::Show(data, callBack_done);
  }

 private:
  const int pid, num;
};

class TaskAction_Stuff : public TaskAction {
 public:
  TaskAction_Stuff(int id, int howMany) : stuffId(id), count(howMany) {}
  ActionType Type() const override { return ActionType::送材料; }
  String GetShowText() const override {
    // Materials all share the colour of rarity 3, as no rarity is looked up for them.
    String text = InColour(3, MainData::GetIdentifyName(stuffId));
    if (count <= 1) return text;
    return Concat(text, "<color=#00FF00FF>", GameUtil::多语言替换X个(Concat(count)), "</color>");
  }

 protected:
  void Action(const Callback& callBack_done) override {
    Toast(GetShowText(), Icon::信息, callBack_done);
    // Runs right after the toast is requested and not in its callback, so the count does not
    // depend on the player closing it.
    MainData::role->GainStuff(stuffId, count);
  }

 private:
  const int stuffId, count;
};

Ref<TaskAction> Unknown(const String& script) {
  // The log keeps the whole script, so that a misspelt reward can be found. The none returned here
  // is dropped by AddAction, and the other rewards of the list still work.
  LogWarning("未识别动作 ", script);
  return {};
}

const Gain* FindGain(const std::string& key) {
  auto found =
      std::find_if(std::begin(kGains), std::end(kGains), [&](auto& gain) { return gain.key == key; });
  // The pointer leads into kGains itself, which is what lets TaskAction_Gain keep a reference to
  // the row.
  return found == std::end(kGains) ? nullptr : found;
}

}  // namespace

Ref<TaskAction> TaskAction::Create(const String& script) {
  auto parts = Split(script, ':');
  std::string key = ToLower(parts[0]);
  // "gold:100" gives the key "gold" and the numbers {100}. Without a colon there are no numbers,
  // and the script ends up as unknown.
  std::vector<int> numbers = parts.size() > 1 ? SplitInts(parts[1], ',') : std::vector<int>();
  // Counted rewards take exactly one number, so "gold:1,2" matches nothing here or below and is
  // reported.
  if (const Gain* gain = FindGain(key); gain && numbers.size() == 1)
    return New<TaskAction_Gain>(*gain, numbers[0]);
  // The id comes first and the count second: "pet:12,3" is three of species 12.
  if (numbers.size() == 2 && key == "pet") return New<TaskAction_Pet>(numbers[0], numbers[1]);
  if (numbers.size() == 2 && key == "stuff") return New<TaskAction_Stuff>(numbers[0], numbers[1]);
  return Unknown(script);
}

Ref<TaskAction> TaskAction::Create(const String& script, int diff) {
  auto parts = Split(script, ':');
  std::vector<int> amounts = parts.size() > 1 ? SplitInts(parts[1], '|') : std::vector<int>();
  // Achievement grades are understood for diamonds only; another word or a missing list of amounts
  // is reported as unknown.
  if (ToLower(parts[0]) != "diamond" || amounts.empty()) return Unknown(script);
  // Grades count from 1. For "Diamond:5|10|20|30|50", grade 3 reads index 2 and gives 20, while 0
  // is raised to the first amount, 5, and 9 is lowered to the last, 50.
  int grade = std::clamp(diff, 1, int(amounts.size()));
  // The result of FindGain is used without a test, so kGains must keep its "diamond" row.
  return New<TaskAction_Gain>(*FindGain("diamond"), amounts[size_t(grade) - 1]);
}

}  // namespace game
