/*
 * Opens the formation window for a scene and stores the chosen formations with the player's saved
 * data. The fight passed in is wrapped so that it starts only after the formation has been
 * checked. Saving goes through Keep, which skips values that have not changed.
 */
#include "battle/choose_formation.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "net/client_saves.h"
#include "ui/boxes/info_box.h"
#include "ui/screens.h"

namespace game {

REGISTER(FormationChoice, "FormationChoice")

void ChooseFormation(GD_Role::SceneType scene, StartFight fight, bool canSwitch) {
  auto choice = New<FormationChoice>();
  choice->scene = scene;
  choice->canSwitch = canSwitch;
  if (fight) {
    // With an unsuitable formation neither fight nor close is called; the player sees the notice
    // and can correct the choice.
    choice->fight = [scene, fight](std::function<void()> close) {
      if (GetFormationEnable(scene)) fight(std::move(close));
    };
  }
  OpenScreen("Buzhen", Argument(choice.Get()));
}

static void Keep(GD_Role::MySaveType kind, const String& text) {
  constexpr int kAtOnce = 2;
  // Comparing first spares a save when the text is the same.
  if (!(MainData::role->客户端保存数据获取(kind) == text)) 客户端保存数据(kind, text, kAtOnce);
}

void SetSceneType(GD_Role::MySaveType current) {
  // The scene does not matter here, so a default one is passed.
  if (MainData::role->GetFormationTypeBySceneType({}) == current) return;
  Keep(GD_Role::MySaveType::当前阵型, Concat(int(current)));
}

void SetFormation(GD_Role::MySaveType kind, const String& formation) {
  SetSceneType(kind);
  Keep(kind, formation);
}

bool GetFormationEnable(GD_Role::SceneType scene) {
  int pets = int(SplitFilled(MainData::role->GetFormation(scene), ',').size());
  // With a limit of 5, no pets gives the first notice and 6 the second, while 1 to 5 leave fault
  // null and pass.
  const char* fault = pets == 0                             ? "Buzhen.阵型不能为空"
                      : pets > MainData::role->可上阵个数() ? "Buzhen.超出怪兽上限"
                                                            : nullptr;
  if (fault) InfoBox::Notice(Lng::GetText(fault));
  return !fault;
}

}  // namespace game
