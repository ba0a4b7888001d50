/*
 * Shows the current tower door with its floors and starts fights or the automatic climb.
 * Everything is drawn from the player's record: a doorId of 0 means no door is chosen, a negative
 * one that the door is done, and floorId is the floor to fight next. A fight goes from the
 * formation choice to a server request, then to the battle screen, whose callback redraws the
 * tower. The automatic climb gets its outcome from the server at once, and AutoEffect then counts
 * through the floors for show.
 */
#include "training/tower/tower.h"

#include "battle/choose_formation.h"
#include "battle/fight_ui.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/text_util.h"
#include "data/player/dungeon.h"
#include "data/player/role.h"
#include "data/rules/tower.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/vip.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "training/tower/doors.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(Furnace, "Furnace")
SCREEN(FurnaceUI, [](const Argument&) { Furnace::ShowAsync(); })

static TD_Furnace& Climb() {
  return *MainData::role->myFurnace;
}
// Can give null when the id names no floor; Refresh and Fight both test for that.
static Ref<SD_DunDungeon> FloorOf(int floorId) {
  return MainData::sd_allseeds()->furnaceDungeon_map().Get(floorId);
}
using TowerRules::NumberOf;

void Furnace::ShowAsync() {
  if (!MainData::role->myFurnace)
    InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
  else if (Climb().doorId != 0)
    FullWindowManager::Instence()->CreateAsync("UI/Furnace/Furnace");
  else
    Furnace_SelectDoor::Show();
}

void Furnace::Started() {
  newDay.Add({this, &Furnace::BeginDay});
  Climb().doorId != 0 ? Refresh() : BeginDay();
}

// The new day may have begun while the tower opened. It begins with the choice of a door.
void Furnace::BeginDay() {
  // Without a chosen door there is nothing to draw, as Refresh dereferences the current door, so
  // the window closes instead.
  if (Climb().doorId == 0) FullWindowManager::Instence()->Close();
}

void Furnace::Btn_关闭() {
  // A climb still being shown is finished first, so its reward box appears and the record is put
  // right before the window goes.
  if (auto* climb = Get<AutoEffect>()) climb->Finish();
  FullWindowManager::Instence()->Back();
}

Ref<SD_FurnaceDoor> Furnace::当前门() {
  // The sign only marks a done door, so -3 looks up door 3.
  return MainData::sd_allseeds()->furnaceDoor_map().Get(std::abs(Climb().doorId));
}

List<Ref<SD_DunDungeon>> Furnace::层列表项() {
  List<Ref<SD_DunDungeon>> floors = 当前门()->Floors();
  floors.Sort([](const auto& a, const auto& b) { return a->DunId > b->DunId; });
  // The null entry becomes the gap above the top floor; the list rows must therefore cope with
  // empty data.
  floors.Insert(0, nullptr);
  return floors;
}

// --- what is shown ---

void Furnace::Refresh() {
  while (gridTrs->ChildCount() > 0) gridTrs->Child(0)->DestroyNow();
  门名称->SetText(当前门()->Name());
  层列表->SetDataSource(层列表项());
  层列表->Refresh();
  Ref<SD_DunDungeon> floor = FloorOf(Climb().floorId);
  // The sign is tested before the floor, so a done door shows its end text even if floorId still
  // names a floor.
  if (Climb().doorId < 0)
    ShowEnd("Furnace.通关信息");
  else if (floor)
    ShowFloor(floor);
  else
    ShowEnd("Furnace.通关提示");
}

void Furnace::ShowEnd(const char* text) {
  层信息->SetText(Replace(Lng::GetText(text), "$0", 当前门()->Name()));
  楼层->SetActive(false);
  挑战->interactable = 自动挑战->interactable = false;
}

void Furnace::ShowFloor(const Ref<SD_DunDungeon>& floor) {
  String text = Replace(Lng::GetText("Furnace.FloorInfo"), "$0", NumberOf(floor->DunId));
  text = Replace(Replace(text, "$1", GameUtil::GetColorName(floor->HeroId, "0000ff")), "$2", String(""));
  层信息->SetText(GameUtil::AdjustOldTextWithColor(text));
  楼层->SetActive(true);
  守卫->SetPetSeedId(floor->HeroId, "stand");
  GetDropItem(*floor);
  挑战->interactable = true;
  // The climb covers floors reached before: with floorIdMax 112 the button works on floor 111 but
  // not on 112.
  自动挑战->interactable = floor->DunId < Climb().floorIdMax;
  层列表->ShowData(floor.Get(), true);
}

// The order is also the picture index in GetDropItem, so moving an entry changes its icon.
constexpr struct {
  int SD_DunDungeon::* count;
  const char* name;
} kDrops[] = {{&SD_DunDungeon::Food, "Main.食物"},
              {&SD_DunDungeon::Exp, "Main.经验"},
              {&SD_DunDungeon::Money, "Main.金币"},
              {&SD_DunDungeon::YueLi, "Main.魔晶"}};

void Furnace::GetDropItem(const SD_DunDungeon& floor) {
  int image = 0;
  for (const auto& drop : kDrops) {
    // The index advances before empty rewards are skipped: with no Food and 50 Exp, Exp still gets
    // picture 1.
    int count = floor.*drop.count, picture = image++;
    if (count <= 0) continue;
    Node* item = itemSeed->Copy(gridTrs.Get());
    Part<ImageGroupUI>(*item, Node::Which::All).SetImage(picture);
    Part<Text>(*item, Node::Which::All).SetText(Concat(count));
    item->SetActive(true);
  }
}

String Furnace::GetDropText(const SD_DunDungeon& floor, const String& tab) {
  std::string text;
  for (const auto& [count, name] : kDrops) {
    if (floor.*count <= 0) continue;
    // The break goes before every line but the first, so there is none at the end, and a floor
    // without rewards gives an empty text.
    text += Concat(text.empty() ? "" : "\r\n", tab, Lng::GetText(name), " ", floor.*count);
  }
  return text;
}

// --- fights ---

// Floors that were won before need not be watched again.
void Furnace::Button_挑战_Clicked() {
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  // With doorIdMax 3, any floor of door 2 counts as known; in door 3 the floor must lie below
  // floorIdMax.
  bool isKnown = Climb().doorId < Climb().doorIdMax || Climb().floorId < Climb().floorIdMax;
  bool canSkip = isKnown && vip && vip->允许跳过战斗();
  ChooseFormation(GD_Role::SceneType::历练塔场景,
                  [self = Ptr<Furnace>(this), canSkip](std::function<void()> close) {
                    if (self) self->Fight(canSkip, close);
                  });
}

void Furnace::Fight(bool canSkip, std::function<void()> close) {
  Ref<SD_DunDungeon> floor = FloorOf(Climb().floorId);
  if (!floor) return;
  String formation = MainData::role->GetFormation(GD_Role::SceneType::历练塔场景);
  Ask(this, New<UL_villagecp_furnace_update>(floor->DunId, formation),
      [this, floor, canSkip, close](GameCmdContext& ctx) {
        // The rewards shown come from the floor's seed; the reply supplies the battle report.
        auto record = New<TD_DunFightRecord>();
        record->exp = floor->Exp;
        record->Amt = floor->Money;
        record->YueLi = floor->YueLi;
        record->Food = floor->Food;
        auto battle =
            FightConfig::Create历练塔(ctx.response["report"].AsBonDocument(), 战斗背景, record, canSkip);
        battle->callback = [self = Ptr<Furnace>(this)] {
          if (self) self->Refresh();
        };
        FightUI::Show(battle);
        if (close) close();
      });
}

void Furnace::Button_自动挑战_Clicked() {
  Ref<SD_VipPrivilege> vip = MainData::role->GetVipPrivilege();
  if (!vip || !vip->自动爬塔()) {
    InfoBox::Notice(vip ? vip->允许自动爬塔_未开启提示() : Lng::GetText("Main.功能尚未开启"));
    return;
  }
  // The floor is remembered when the button is pressed. If the record still has the same one on
  // reply, nothing was climbed and no effect starts; from 105 to 109 it counts four floors.
  Ask(this, New<UL_villagecp_furnace_autoFight>(), [this, from = Climb().floorId](GameCmdContext& ctx) {
    if (Climb().floorId == from) return;
    BonValue reward = ctx.response["reward"];
    // Serves as a mere carrier for the summed rewards, so that GetDropText can format them like
    // those of one floor.
    SD_DunDungeon sum;
    sum.Money = reward["Money"].AsInt();
    sum.Exp = reward["Exp"].AsInt();
    sum.YueLi = reward["YueLi"].AsInt();
    Owner().GetOrAdd<AutoEffect>()->Setting(this, from, Climb().floorId, GetDropText(sum, ""));
  });
}

}  // namespace game
