// The banquet: a member pays for it, the others come and grow stronger.
#pragma once

#include <functional>
#include <vector>

#include "data/player/guild.h"
#include "engine/draw/text.h"
#include "guild/activities/polling.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/players/role_head.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class GameCmdContext;
class GuildActDinnerMemListItemUI;

class GuildActDinnerUI : public FullScreenUI {
  TYPE(GuildActDinnerUI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/Guild/GuildActDinnerUI";
  FIELD(list, Ptr<ListView>);
  FIELD(cs状态, Ptr<ContentSwitcherUI>);
  FIELD(go加入, Ptr<Node>);
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(txName, Ptr<Text>);
  FIELD(txInfo, Ptr<Text>);
  Ref<TD_GuildActDinner> act;  // none: nobody has invited
  Ref<TD_Guild> guild;
  Ref<TD_GuildMem> me;
  List<Ref<TD_GuildMem>> mems;  // the guests

  static void ShowAsync(const Ref<TD_Guild>& guild);
  void Refresh();
  // Takes the actions by value, so the routine has a list of its own and the caller's may go away
  // while it runs.
  static Routine ShowReward(std::vector<std::function<void()>> actions);
  ACTION(Btn_关闭);
  ACTION(ShowHelp);
  ACTION(On创建);
  ACTION(On参加);
  ACTION(On点人, GuildActDinnerMemListItemUI* row);
  void Started() override;
  void Frame() override;

 private:
  void TakeDinner(GameCmdContext& ctx);
  void Create();
  void ShowTime();
  // Due from the start, as nextUpdateTime is 0. After Later() at second 100 it is due again past
  // 115; after Pause() it isn't due until Now() or Later() sets another time.
  Polling polling;
  bool inited = false;
};

class GuildActDinnerMemListItemUI : public ListRow<TD_GuildMem> {
  TYPE(GuildActDinnerMemListItemUI, ListViewItem)
  FIELD(head, Ptr<RoleHeadUI>);
  // The row's own reference, not a copy: it changes when the row is given other data.
  const Ref<TD_GuildMem>& Member() const { return data; }
  // Needs a member in data, as its avatar is read directly.
  void Refresh() override { head->SetUrl(data->uAvatar); }
};

}  // namespace game
