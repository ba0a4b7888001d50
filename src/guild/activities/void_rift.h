// The void rift closes once seven places are taken, by members or with diamonds.
#pragma once

#include <array>

#include "battle/figures/qv_sprite.h"
#include "data/player/guild.h"
#include "data/rules/guild.h"
#include "guild/activities/polling.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/players/role_head.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// Declaring these names is enough here, as the header uses them through references and pointers.
// GuildAct7MemListItemUI must come first because On参加 takes a pointer to it, though it is defined
// last.
class Base_Upload;
class GameCmdContext;
class GuildAct7MemListItemUI;

// One of the seven places.
class GuildAct7MemListItemData : public ListViewItemDataDirtyable {
  TYPE(GuildAct7MemListItemData, ListViewItemDataDirtyable)
  enum class State { 空, 人, 钻 };
  State state = State::空;
  Ref<TD_GuildMem> mem;   // who has taken it
  bool firstTime = true;  // the player has not helped today
  void Set(State state, const Ref<TD_GuildMem>& mem);
  void SetFirstTime(bool first);
};

class GuildAct7UI : public FullScreenUI {
  TYPE(GuildAct7UI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/Guild/GuildAct7UI";
  static constexpr int kPlaces = GuildRules::kRiftPlaces;
  FIELD(sprt, Ptr<QVSprite>);
  FIELD(list, Ptr<ListView>);
  // Starts as an empty list, not null, so it can be read and filled before the first reply.
  List<Ref<GuildAct7MemListItemData>> mems = List<Ref<GuildAct7MemListItemData>>::NewEmpty();
  // These three are null until they are assigned.
  Ref<TD_GuildAct7> act;
  Ref<TD_Guild> guild;
  Ref<TD_GuildMem> me;

  static void ShowAsync(const Ref<TD_Guild>& guild);
  void Refresh();
  ACTION(Btn_关闭);
  ACTION(ShowHelp);
  ACTION(On参加, GuildAct7MemListItemUI* row);
  void Started() override;
  void Frame() override;

 private:
  void Send(const Ref<Base_Upload>& request, bool isPoll);
  void AskToBuy();
  bool HasHelpedToday() const;
  int Taken() const;
  bool IsIn() const;
  void CloseRift();
  void Reopen();
  void OnClosed();
  Polling polling;
  // firstTime starts out true, like the field of that name in each place.
  bool inited = false, firstTime = true;
};

class GuildAct7MemListItemUI : public ListRow<GuildAct7MemListItemData> {
  // The base named here is ListViewItem, though the class derives from the ListRow template.
  TYPE(GuildAct7MemListItemUI, ListViewItem)
  FIELD(cs状态, Ptr<ContentSwitcherUI>);
  FIELD(cs参加或协助, Ptr<ContentSwitcherUI>);
  FIELD(head, Ptr<RoleHeadUI>);
  // Returns the row's own Ref, so keep a copy if the place is needed after the row may have been
  // given another.
  const Ref<GuildAct7MemListItemData>& Place() const { return data; }
  void Refresh() override;
};

}  // namespace game
