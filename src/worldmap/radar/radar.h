// The radar: wild pets around the player, each where a beam finds it; harder ones are farther out.
#pragma once

#include <functional>

#include "data/player/catching.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/sound/sound.h"
#include "engine/widgets/button.h"
#include "ui/lists/list_view.h"
#include "ui/pets/pet_icon.h"

namespace game {

class PetInfoView;
class SubScreen_Map;

class RadarLogic : public Component {
  TYPE(RadarLogic, Component)
  enum State { Radar_State_指令刷怪, Radar_State_Main };
  static inline Ptr<RadarLogic> instance;
  FIELD(trsScan, Ptr<Node>);  // the beam
  FIELD(trsPets, Ptr<Node>);  // its children are the pets still to be dealt with
  FIELD(objPetItemSeed, Ptr<Node>);
  FIELD(petInfoView, Ptr<PetInfoView>);
  FIELD(sound_扫描, Ref<AudioClip>);
  FIELD(listView, Ptr<ListView>);
  Ptr<SubScreen_Map> subScreen_Map;
  int count = 0;  // attempts that have ended

  static void Show(SubScreen_Map* subScreen_Map, std::function<void()> callback_OnClosed);
  void Setting(SubScreen_Map* subScreen_Map, std::function<void()> callback_OnClosed);
  void Hide();
  static bool HasFinds();  // of a search that is unfinished
  static float Get初始距离(int catchRate) { return float(100 - catchRate) / 100 * 1000; }  // metres
  static float triangleArea(Vec2 a, Vec2 b, Vec2 c);
  static bool isINTriangle(Vec2 point, Vec2 a, Vec2 b, Vec2 c);
  ACTION(Btn_关闭);
  ACTION(Btn_区域信息);
  void Frame() override;

 private:
  void Search();
  void PlacePets();
  void Sweep();
  std::function<void()> callback_OnClosed;
  int curState = Radar_State_指令刷怪, nextState = -1;
};

// A pet on the radar: bright when the beam passes, then fading.
class PetOnRadarItem : public Component, public HandlesClick {
  TYPE(PetOnRadarItem, Component)
  FIELD(image, Ptr<Image>);
  Ref<TD_CatchSearchPet> data;
  void Setting(const Ref<TD_CatchSearchPet>& pet) { data = pet; }
  void Done();
  bool IsBright() const { return image->colour.a > 0.5f; }
  void Created() override;
  void Frame() override;
  void OnPointerClick(PointerEvent* event) override;
};

// A pet that is here for a few days.
class RadarFormListItem : public ListRow<TD_CatchActPet> {
  TYPE(RadarFormListItem, ListViewItem)
  FIELD(petInfoUI, Ptr<PetIconUI>);
  FIELD(text, Ptr<Text>);
  void Refresh() override;
  void FixedStep() override;
};

}  // namespace game
