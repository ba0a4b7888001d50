/*
 * Takes a field through sowing, growth and harvest by comparing its record with the server's time.
 * CheckWork only chooses the next sub-state, while EnterWork brings crop, icon and menu into line
 * with the new one. Sowing and harvesting change the record at once and ask the server afterwards,
 * so the player sees the result without waiting. The world view's lastCropId is shared by the
 * fields: a harvest or a sowing sets it, and the quick sowing commands repeat it.
 */
#include "village/buildings/farm.h"

#include "core/main_data.h"
#include "core/save/game_save.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "data/seeds/time_price.h"
#include "engine/draw/groups.h"
#include "engine/template/template.h"
#include "engine/tween/tween.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "res/res2.h"
#include "shop/money_gate.h"
#include "ui/effects/tweens.h"
#include "village/buildings/head_icon.h"
#include "village/editing/move.h"
#include "village/effects/feedback.h"
#include "village/island/farm_world_view.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(BuildingLogic_Farm, "BuildingLogic_Farm")

namespace {

// Callers take null to mean that there is nothing to repeat.
Ref<SD_Crop> LastCrop() {
  return MainData::sd_allseeds()->crops_map().Get(FarmWorldView::instance->lastCropId);
}

// A field counts as empty when its crop id is below 1. Buildings of other kinds drop out at the
// cast.
std::vector<BuildingLogic_Farm*> EmptyFields() {
  std::vector<BuildingLogic_Farm*> fields;
  for (BuildingLogic* building : FarmWorldView::instance->Buildings()) {
    auto* field = As<BuildingLogic_Farm>(building);
    if (field && field->buildingInfo->inputcId < 1 && field->buildingInfo->IsConfirm())
      fields.push_back(field);
  }
  return fields;
}

}  // namespace

// Stopping a tween halfway leaves a plot at whatever size it had, so the scale is put back to 1 as
// well.
void BuildingLogic_Farm::StandStill() {
  Node* skin = trsSkin();
  for (int i = 0; skin && i < skin->ChildCount(); ++i) {
    Tween::StopAllOf(skin->Child(i));
    skin->Child(i)->SetScale(1);
  }
}

void BuildingLogic_Farm::EnterWork() {
  switch (curSubState) {
    case Farm_STATE_初始化:
      initBuildingState();
      break;
    case Farm_STATE_等待播种:
      MakeHeadIcon();
      // Removes what is left of the last crop; plots that are already bare are passed over.
      CropsGoDie();
      break;
    case Farm_STATE_生长过程:
      Init生成过程();
      break;
    default:
      // The countdown would otherwise stay in the open menu, because the ripe state writes no text
      // of its own.
      if (_GetPopMenuLookAtMe()) PopMenu::instance->SetText("");
      MakeHeadIcon();
      // Drawn again because ripeness is decided only when the crop is copied in.
      DoAddCropSkin();
      if (MainData::gameSave()->小岛特效()) Make麦浪效果();
  }
}

void BuildingLogic_Farm::CheckWork() {
  const TD_Building& build = *buildingInfo;
  if (curSubState == Farm_STATE_可以收获了) {
    if (build.inputcId == 0) nextSubState = Farm_STATE_等待播种;
  } else if (curSubState == Farm_STATE_生长过程) {
    // Has to come before the tests below, which would take the emptied record for a bare field and
    // go back to waiting. `build` refers to the same record, so it sees the values put back here.
    if (sown_ > 0 && build.inputcId < 1) {
      buildingInfo->inputcId = sown_;
      buildingInfo->settlementDate = ripeAt_;
    }
    // The last second still counts as growing: with an end at 1000 the field turns ripe at 1001,
    // when this is -1.
    int remaining = build.settlementDate - MainData::ServerTimeInt();
    if (build.inputcId < 1)
      nextSubState = Farm_STATE_等待播种;
    else if (remaining < 0)
      nextSubState = Farm_STATE_可以收获了;
    else if (_GetPopMenuLookAtMe())
      RefreshGrowth(remaining);
  } else if (curSubState == Farm_STATE_等待播种 && !build.IsBusy()) {
    // Reached only when the record isn't busy, so a harvest still waiting for its answer holds the
    // field in this state.
    if (build.inputcId >= 1)
      nextSubState = Farm_STATE_生长过程;
    else if (_GetPopMenuLookAtMe())
      PopMenu::instance->SetText(LevelLine());
  }
}

void BuildingLogic_Farm::RefreshGrowth(int remaining) {
  PopMenu& menu = *PopMenu::instance;
  menu.SetText(LevelLine() + TimeUtil::GetTimeText_HHMMSS(remaining));
  // The price is worked out from the time left on each call, so it follows the countdown.
  menu.SetButtonNum(PopMenuButtonName::jszz加速种植, Concat(SD_TimeFBPrice::getBuildTimeCost(remaining)),
                    PopMneuButtonNumType::钻石);
}

void BuildingLogic_Farm::TapAtWork() {
  // A ripe field is harvested by the tap itself, without a menu.
  if (curSubState == Farm_STATE_可以收获了) return DoOnClick_ShouCai();
  if (curSubState != Farm_STATE_初始化) OpenMenu();
}

BuildingLogic::Buttons BuildingLogic_Farm::MenuButtons() const {
  Buttons buttons = WithUpgrade({PopMenuButton_ChanChu(), PopMenuButton_BuildingInfo()});
  if (curSubState == Farm_STATE_生长过程) buttons.push_back(PopMenuButton_JiasuPlant());
  if (curSubState != Farm_STATE_等待播种) return buttons;
  // Repeating a crop needs one to repeat, so the two quick commands are left out until an id is
  // known.
  if (FarmWorldView::instance->lastCropId >= 1) {
    buttons.push_back(PopMenuButton_BozhongFast());
    buttons.push_back(PopMenuButton_BozhongAll());
  }
  buttons.push_back(PopMenuButton_Bozhong());
  return buttons;
}

void BuildingLogic_Farm::MakeWorkIcon() {
  Ptr<BuildingLogic_Farm> self = this;
  if (curSubState == Farm_STATE_可以收获了) {
    _MakeHeadIcon(HeadIconButton_ShouCai([self] { self->DoOnClick_ShouCai(); }));
  } else if (curSubState == Farm_STATE_等待播种) {
    _MakeHeadIcon(HeadIconButton_BoZhong([self] { self->DoOnClick_DengDaiBozhong(); }));
  }
}

// --- harvest ---

void BuildingLogic_Farm::DoOnClick_ShouCai() {
  // Keeps a second tap from harvesting again before the first has been answered.
  if (buildingInfo->IsBusy()) return;
  Effect_BuildingMove::MoveCancel(false);
  PopMenu::Hide(false);
  // The crop id is noted here, and the output is worked out for the call below, before that call
  // clears inputcId.
  FarmWorldView::instance->lastCropId = buildingInfo->inputcId;
  HttpCallback_收庄稼(buildingInfo->GetOutputGoods());
  buildingInfo->SetIsBusy(true);
  // The answer holds the record rather than the field, so the busy mark is lifted even if the node
  // is gone. The daily goal counts only a harvest that the server accepted.
  Ask(New<UL_villagecp_building_maturing>(MainData::ServerTimeInt(), Concat(buildingInfo->mybId), 0),
      [build = buildingInfo](GameCmdContext& ctx) {
        build->SetIsBusy(false);
        if (ctx.code == 0) MainData::role->UpdateDailyTaget("collGoods", 1);
      },
      {.on = On::AnyReply, .modal = false});
}

void BuildingLogic_Farm::HttpCallback_收庄稼(int count) {
  // For a field at work this is enough: CheckWork sees the zero and moves to waiting, and
  // EnterWork then takes the crop away.
  buildingInfo->inputcId = 0;
  if (!IsBusinessState()) CropsGoDie();  // a field that is being upgraded doesn't look at its crop
  Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_货, &Owner(), count);
}

// --- sowing ---

void BuildingLogic_Farm::发送播种指令前强转到生长过程(const SD_Crop& crop) {
  buildingInfo->inputcId = sown_ = crop.cId;
  // At server time 1000 a crop that grows for 300 seconds is ripe at 1300.
  buildingInfo->settlementDate = ripeAt_ = MainData::ServerTimeInt() + crop.growthCycle;
  // Set directly rather than through nextSubState, because CheckWork doesn't leave the waiting
  // state while a harvest is unanswered. EnterWork is bypassed this way, so its growth step is
  // called here.
  curSubState = Farm_STATE_生长过程;
  Init生成过程();
}

void BuildingLogic_Farm::Plant(const SD_Crop& crop, std::function<void()> planted) {
  if (MainData::role->level < crop.level) return;
  Ptr<BuildingLogic_Farm> self = this;
  // Looked up again to get an owning reference, since the callbacks run later than the caller's
  // `crop` may live.
  Ref<SD_Crop> seed = MainData::sd_allseeds()->crops_map().Get(crop.cId);
  // Nothing on the field changes until the money gate calls this.
  auto sow = [self, seed, planted] {
    FarmWorldView::instance->lastCropId = seed->cId;
    self->发送播种指令前强转到生长过程(*seed);
    Ask(self.Get(),
        New<UL_villagecp_building_plant>(seed->cId, MainData::ServerTimeInt(),
                                         Concat(self->buildingInfo->mybId), 0),
        [self, seed, planted] {
          // From now on the record alone counts. Were sown_ kept, CheckWork would go on putting
          // back a crop that a newer record no longer has. A failed sowing clears it too.
          self->sown_ = 0;
          if (planted) planted();
          Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_经验, &self->Owner(), seed->experience);
        },
        {.otherwise = [self] { self->sown_ = 0; }});
  };
  Action_GiveMeMoney::NaQuHua(sow, {}, crop.FBPrice, crop.price);
}

void BuildingLogic_Farm::Callback_BoZhongFast() {
  if (Ref<SD_Crop> crop = LastCrop()) Plant(*crop);
}

void BuildingLogic_Farm::Callback_BoZhongAll() {
  Ref<SD_Crop> crop = LastCrop();
  if (!crop) return;
  int count = int(EmptyFields().size());
  auto sow = [crop] {
    std::vector<Ptr<BuildingLogic_Farm>> sown;
    // The fields are collected again at this point, because some may have been sown or harvested
    // since the price was asked.
    for (BuildingLogic_Farm* field : EmptyFields()) {
      field->发送播种指令前强转到生长过程(*crop);
      sown.push_back(field);
    }
    // One request covers all the fields. They are held as Ptr, since a field can vanish before the
    // answer comes.
    Ask(New<UL_villagecp_building_fastPlant>(crop->cId, MainData::ServerTimeInt(), 0),
        [sown, crop](GameCmdContext& ctx) {
          for (const auto& field : sown) {
            // Cleared whether the request succeeded or not; only the experience below depends on
            // success.
            if (field) field->sown_ = 0;
            if (ctx.code != 0 || !field) continue;
            Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_经验, &field->Owner(), crop->experience);
          }
        },
        {.on = On::AnyReply});
  };
  // The price is asked once for all fields: 4 empty ones at 50 each make 200.
  Action_GiveMeMoney::NaQuHua(sow, {}, count * crop->FBPrice, count * crop->price);
}

// --- what is seen ---

void BuildingLogic_Farm::DoAddCropSkin() {
  Node* skin = trsSkin();
  if (!skin) return;
  // The inner loop relies on DestroyNow taking the child away at once. With a delayed removal the
  // count wouldn't fall and the loop wouldn't end.
  for (Node* place : skin->Children()) {
    while (place->ChildCount() > 0) place->Child(0)->DestroyNow();
  }
  if (buildingInfo->inputcId < 1) return;
  Ref<Template> look = Res2::Load<Template>(Concat("Village/Building/", buildingInfo->inputcId, ".prefab"));
  bool isRipe = MainData::ServerTimeInt() >= buildingInfo->settlementDate;
  for (Node* place : skin->Children()) {
    Node* crop = look ? look->Copy(place) : nullptr;
    if (!crop) return;
    // Each crop prefab needs at least two children, the growing look first and the ripe look
    // second.
    crop->Child(0)->SetActive(!isRipe);
    crop->Child(1)->SetActive(isRipe);
  }
}

void BuildingLogic_Farm::Init生成过程() {
  _KillHeadIcon();
  DoAddCropSkin();
  if (!MainData::gameSave()->小岛特效() || !trsSkin()) return;
  // Brings the plots back to full size first, so that the growth from 0.1 ends there.
  StandStill();
  for (Node* place : trsSkin()->Children())
    Tween(place, 0.5f).Scale(0.1f, Tween::From).Easing(Ease::BackOut).Start();
}

void BuildingLogic_Farm::Set岛特效(bool isShow) {
  // Only a ripe field at work reacts to the switch; others read the setting when they enter a
  // state that uses it.
  if (!IsBusinessState() || curSubState != Farm_STATE_可以收获了) return;
  isShow ? Make麦浪效果() : StandStill();
}

// Fields further along the grid begin later, so that the wind seems to run over them.
void BuildingLogic_Farm::Make麦浪效果() {
  if (!trsSkin()) return;
  StandStill();
  // In seconds: column -20 starts at once, column 5 after 2.
  float delay = (buildingInfo->GetGPos().x + 20) * 0.08f;
  for (Node* place : trsSkin()->Children()) {
    scaleThrough(place, 0.8f, {{1.05f, 1.05f}, {0.9f, 0.9f}, {1, 1.05f}, {1, 1}})
        .Easing(Ease::CubicOut)
        .PingPong()
        .Delay(delay)
        .Start();
  }
}

void BuildingLogic_Farm::CropsGoDie() {
  StandStill();
  if (!trsSkin()) return;
  for (Node* place : trsSkin()->Children()) {
    if (place->ChildCount() == 0) continue;
    Node* crop = place->Child(0);
    // Moved out of the plot while it fades, so that the plot is free at once and a new crop can be
    // put there without cutting the fade short.
    crop->SetParent(FarmWorldView::instance->trsEffect.Get(), Node::Keep::World);
    constexpr float kSeconds = 0.3f;
    alphaTo(crop->GetOrAdd<CanvasGroup>(), kSeconds, 0);
    Tween(crop, kSeconds)
        .Position({0, 10}, Tween::By)
        .Scale(1.1f)
        .Then([crop = Ptr<Node>(crop)] { crop->Destroy(); })
        .Start();
  }
}

}  // namespace game
