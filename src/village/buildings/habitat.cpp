/*
 * Lets the pets that live in a building earn money, and shows them walking about on it. CheckWork
 * moves between hiring, earning and paying out according to the workers and the money gathered,
 * and EnterWork sets the icon and the figures to match. Collecting resets the building at once and
 * tells the server afterwards. Each figure carries a PetOnBuilding, which keeps it walking inside
 * an area the size of the ground.
 */
#include "village/buildings/habitat.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "engine/draw/figure.h"
#include "engine/tree/stage.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "res/icons.h"
#include "ui/pets/pet_figure.h"
#include "village/buildings/head_icon.h"
#include "village/buildings/influence.h"
#include "village/buildings/pet_info_manager.h"
#include "village/editing/move.h"
#include "village/effects/feedback.h"
#include "village/island/farm_world_view.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(BuildingLogic_Habitat, "BuildingLogic_Habitat")
REGISTER(PetOnBuilding, "PetOnBuilding")

bool BuildingLogic_Habitat::HasWorkers() const {
  return PetInfoManager::Workers(*buildingInfo).Count() > 0;
}

void BuildingLogic_Habitat::EnterWork() {
  if (curSubState == Habitat_STATE_初始化) {
    initBuildingState();
  } else if (curSubState == Habitat_STATE_生长过程) {
    _KillHeadIcon();
    DoAddPetSkin();
  } else {
    MakeHeadIcon();
    if (curSubState == Habitat_STATE_招工) DoAddPetSkin();  // nobody is left
  }
}

void BuildingLogic_Habitat::CheckWork() {
  if (curSubState == Habitat_STATE_招工) {
    if (_GetPopMenuLookAtMe() && IsShowLvUp(*buildingInfo)) ShowUpgradePrice(buildingInfo->getLvupMoney());
    if (HasWorkers()) nextSubState = Habitat_STATE_生长过程;
  }
  // Nothing is checked while the money waits to be collected; HttpCallback_收获回调 is what leads out
  // of that state.
  if (curSubState != Habitat_STATE_生长过程) return;
  constexpr double kPause = 1;
  // The sum is worked out about once a second and kept in between, while the menu and the tests
  // below use the kept value on each call.
  if (Clock::RealTime() - lastChenkMoneyTime > kPause) {
    lastChenkMoneyTime = Clock::RealTime();
    outputMoney = PetInfoManager::getBuildMoney(*buildingInfo);
  }
  if (_GetPopMenuLookAtMe()) RefreshMenu();
  // Fullness is tested before the workers, so a full building still pays out when the last pet has
  // left.
  if (outputMoney >= buildingInfo->outputMoneyFull())
    nextSubState = Habitat_STATE_可以分红了;
  else if (!HasWorkers())
    nextSubState = Habitat_STATE_招工;
}

void BuildingLogic_Habitat::RefreshMenu() {
  int income = PetInfoManager::getBuildMoneyH(*buildingInfo, PetInfoManager::Workers(*buildingInfo));
  String text = Replace(Lng::GetText("Farm.产量与增益"), "$0", income);
  PopMenu& menu = *PopMenu::instance;
  menu.SetText(LevelLine() + Replace(text, "$1", buildingInfo->influenceRatio));
  menu.SetButtonNum(PopMenuButtonName::cxsq巢穴收钱, Concat(outputMoney), PopMneuButtonNumType::金币);
  // Offered again on each call, but only when an upgrade is to be shown for this building.
  if (IsShowLvUp(*buildingInfo)) ShowUpgradePrice(buildingInfo->getLvupMoney());
}

void BuildingLogic_Habitat::DoOnClick_ShouQian() {
  Effect_BuildingMove::MoveCancel(false);
  PopMenu::Hide(false);
  // Worked out afresh, as outputMoney may be a second old. Below 1 there is nothing to collect and
  // no request is sent, though the menu has been closed by then.
  int money = PetInfoManager::getBuildMoney(*buildingInfo);
  if (money < 1) return;
  HttpCallback_收获回调(money);
  Vec2 place = buildingInfo->GetGPos();
  auto around = Influmybuilding::getBuidMoveParam(*buildingInfo, int(place.x), int(place.y));
  buildingInfo->SetIsBusy(true);
  // The request carries the sum that was shown to the player. Its answer holds the record, not the
  // building, so the busy mark is lifted even if the node is gone.
  Ask(New<UL_villagecp_building_collectmoney>(around, MainData::ServerTimeInt(), money, 0),
      [build = buildingInfo](GameCmdContext& ctx) {
        build->SetIsBusy(false);
        if (ctx.code == 0) MainData::role->UpdateDailyTaget("collMoney", 1);
      },
      {.on = On::AnyReply, .modal = false});
}

void BuildingLogic_Habitat::HttpCallback_收获回调(int money) {
  Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_钱, &Owner(), money);
  nextSubState = Habitat_STATE_生长过程;
  outputMoney = 0;  // otherwise it would count as full until it is worked out again
}

void BuildingLogic_Habitat::TapAtWork() {
  if (curSubState == Habitat_STATE_可以分红了) return DoOnClick_ShouQian();
  if (curSubState != Habitat_STATE_初始化) OpenMenu();
}

BuildingLogic::Buttons BuildingLogic_Habitat::MenuButtons() const {
  // Without workers there is no money to collect, so that button and the information button are
  // left out.
  bool isEmpty = curSubState == Habitat_STATE_招工;
  Buttons buttons = {PopMenuButton_ChanChu()};
  if (!isEmpty) buttons.push_back(PopMenuButton_ChaoXueShouQian());
  buttons = WithUpgrade(std::move(buttons));
  buttons.push_back(PopMenuButton_ChaoXueSheZhi());
  if (!isEmpty) buttons.push_back(PopMenuButton_BuildingInfo());
  return buttons;
}

void BuildingLogic_Habitat::MakeWorkIcon() {
  Ptr<BuildingLogic_Habitat> self = this;
  if (curSubState == Habitat_STATE_可以分红了) {
    _MakeHeadIcon(HeadIconButton_ShouQian([self] { self->DoOnClick_ShouQian(); }));
  } else if (curSubState == Habitat_STATE_招工) {
    _MakeHeadIcon(HeadIconButton_ZhaoGong([self] { self->DoOnClick_DengDaiZhaoGong(); }));
  }
}

// --- who lives here ---

void BuildingLogic_Habitat::DoAddPetSkin() {
  Node* content = trsContent();
  if (!content) return;
  Node* home = content->Find("monsters");
  if (!home) home = Node::Make("monsters", content);
  const auto& pets = FarmWorldView::curRole()->mypets;
  List<int> workers = PetInfoManager::Workers(*buildingInfo);
  // Goes backwards because DestroyNow shortens the list of children during the loop.
  for (int i = home->ChildCount(); i-- > 0;) {
    Node* figure = home->Child(i);
    // The node's name is the pet's id, set below when the figure is made. A name that isn't a
    // number becomes 0.
    int mypId = ParseInt(figure->Name()).value_or(0);
    // The workers are tested first, so only a pet that works here is looked up for its species.
    bool isRight = workers.Contains(mypId) && figure->Get<PetOnBuilding>()->species == pets.Get(mypId)->pId;
    if (!isRight) figure->DestroyNow();  // it left, or evolved
  }
  for (int mypId : workers) {
    String name = Concat(mypId);
    Ref<TD_Pet> pet = pets.Get(mypId);
    // Pets that already have a figure load nothing and keep walking where they are; only newcomers
    // get a node.
    Ref<Template> figure = home->Find(name) ? nullptr : ResLoad::Load怪兽(pet->pId);
    Node* node = figure ? figure->Copy(home) : nullptr;
    if (!node) continue;
    node->SetName(name);
    node->Add<PetOnBuilding>()->Setting(*buildingInfo, pet->pId);
  }
}

void PetOnBuilding::Setting(const TD_Building& home, int shown) {
  constexpr float kScale = 0.8f, kInTheAir = 50;
  species = shown;
  Vec2 size = home.GetSize();
  bool flies = IsFlying(species);
  Owner().SetScale(kScale);
  // The area grows with the ground: 3 by 3 cells give x from -48 to 48 and y from -90 to -30. A
  // flying pet gets the same area 50 higher.
  walk_.Begin(Owner(), {-16 * size.x, -30 * size.y + (flies ? kInTheAir : 0), 32 * size.x, 20 * size.y});
  SetMoving(true);
  // Takes the first step right away instead of waiting for the next fixed step.
  FixedStep();
}

// Keeps the animation and the walking in step: FixedStep moves the figure only while moving_ is
// set.
void PetOnBuilding::SetMoving(bool moving) {
  moving_ = moving;
  if (auto* figure = Get<Figure>()) figure->Play(moving ? "move" : "stand");
}

void PetOnBuilding::FixedStep() {
  if (moving_) walk_.Move(Owner(), Get<Figure>());
}

}  // namespace game
