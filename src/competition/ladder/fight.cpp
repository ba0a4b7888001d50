/*
 * Runs a ladder fight in steps: choose a formation, send the request built from it, show the
 * battle the server answers with, then tell the caller.
 */
#include "competition/ladder/fight.h"

#include "battle/choose_formation.h"
#include "battle/fight_ui.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/ladder.h"
#include "net/ask.h"

namespace game {

void FightOnLadder(Component* asker, const Ref<Sprite>& background,
                   std::function<Ref<Base_Upload>(const String&)> request,
                   std::function<void(const FightConfig&)> then) {
  constexpr auto kScene = GD_Role::SceneType::天梯场景;
  // A Ptr in place of the bare pointer, so the check below notices an asker destroyed during the
  // choice.
  Ptr<Component> self = asker;
  ChooseFormation(kScene, [=](std::function<void()> close) {
    if (!self) return;
    Ask(self.Get(), request(MainData::role->GetFormation(kScene)), [=](GameCmdContext& ctx) {
      auto reward = BonUtil::ToObj<Ref<TD_Reward>>(ctx.response["reward"]);
      auto fight =
          FightConfig::Create天梯(ctx.response["result"].AsBonDocument(), background, reward, true, {});
      FightUI::Show(fight);
      close();
      then(*fight);
    });
  });
}

}  // namespace game
