// Taking a reward out of the mailbox.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/reward_info.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/rewards.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/boxes/info_box.h"

namespace game {
namespace {

using Type = RewardInfo::RewardItem::RewardItemType;

String Gained(const char* text, const String& what) {
  return Replace(Lng::GetText(text), "$0", what);
}

// The species counts as owned from now on, whatever becomes of the pet.
void NoteSpecies(int pId) {
  // An id without a row in the pet table is noted as it stands.
  Ref<SD_Pet> species = MainData::sd_allseeds()->pet_map().Get(pId);
  // This is a reference, so the assignment below changes the role's own list. A list that is none
  // is left as it is.
  String& once = MainData::role->myPetsOnce;
  String number = Concat(species ? species->pId : pId);
  if (!once.IsNone() && once.view().find(number.view()) == std::string_view::npos)
    once = Concat(once, ",", number);
}

}  // namespace

// Asks GemsFitInBag and tells the player when the answer is no. Nothing is reserved or granted
// here.
bool SD_Reward::有领奖空间(const String& rewards) {
  bool fits = GemsFitInBag(rewards);
  if (!fits) InfoBox::Notice(Lng::GetText("Gem.背包没有空位"));
  return fits;
}

// Books one item on the local role and returns the line to show for it. Gems, buildings,
// artifacts, vip experience and reputation change no number here and yield only their text.
String RewardInfo::RewardItem::得奖() const {
  GD_Role& player = *MainData::role;
  String count = Concat(number);
  switch (rewardItemType) {
    case Type::diamond:
      player.FBMoney += number;
      return Gained("Main.获得M钻石", count);
    case Type::gold:
      player.money += number;
      return Gained("Main.获得M金币", count);
    case Type::reputation:  // nobody counts it
      return Gained("Main.获得M声望", count);
    case Type::food:
      player.goodsNum += number;
      return Gained("Main.获得M食物", count);
    case Type::yueli:
      // The total rises first, so whatever the task manager reads from the role already includes
      // this reward.
      player.YueLi += number;
      player.TaskManager()->Progress_Crystal();
      return Gained("Main.获得M魔晶", count);
    case Type::mana:
      player.mana += number;
      return Gained("Main.获得M体力", count);
    case Type::soul:
      player.soul += number;
      return Gained("Main.获得M灵识", count);
    case Type::monball:
      player.monBallNum += number;
      return Gained("Main.获得M精灵球", count);
    case Type::gem:
      return Gained("Main.获得M", name);
    case Type::pet:
      NoteSpecies(id);
      return Concat(Lng::GetText("UI.获得"), " ", ShowText());
    case Type::vipexp:
      return Gained("Main.获得MVip经验", count);
    case Type::build:
      return Gained("Main.获得建筑M", name);
    case Type::stuff:
      player.GainStuff(id, number);
      return Gained("Main.获得M", Concat(name, GameUtil::多语言替换X个(count)));
    case Type::arti:
      return Gained("Main.获得M", Concat(Lng::GetText("Main.神器"), name));
    case Type::orange:
      player.Orange += number;
      return Gained("Main.获得M", Concat(Lng::GetText("Main.橙钻"), number));
  }
  // A type without a case ends here. 领取完毕 still adds the empty line to its list.
  return "";
}

// Checks the room for stuff and sends the request. The goods are booked later, in the callback
// given to Ask, so a return from here does not mean that anything was received.
void RewardInfo::领取(std::function<void()> onFinished) {
  int stuffs = 0;
  // Entries are counted, not pieces: two stuff entries of 5 and 1 next to one of gold make 2, so
  // two free slots are enough.
  for (const Ref<RewardItem>& item : rewardItems) stuffs += item->rewardItemType == Type::stuff;
  if (MainData::role->GetStuffFreeNum() < stuffs) {
    InfoBox::Notice(Replace(Lng::GetText("Mine.需要M个格子"), "$0", stuffs));
    return;
  }
  Ref<Base_Upload> ask;
  if (is系统奖励)
    ask = New<UL_villagecp_reward_receiveEntire>(id);
  else
    ask = New<UL_villagecp_reward_receive>(id);
  // The callback holds a counted reference, which keeps the reward alive until then even if the
  // lists that held it are rebuilt.
  Ref<RewardInfo> self = this;
  Ask(ask, [self, onFinished] { self->领取完毕(onFinished); });
}

// Must run once per reward, as each call books all items again. The lines are gathered first and
// shown together, and onFinished, which may be empty, comes last.
void RewardInfo::领取完毕(const std::function<void()>& onFinished) {
  auto lines = List<String>::NewEmpty();
  for (const Ref<RewardItem>& item : rewardItems) lines.Add(item->得奖());
  Action_ShowInfos::Run(lines, {}, false);
  if (onFinished) onFinished();
}

}  // namespace game
