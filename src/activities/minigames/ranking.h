// Who is ahead in a mini-game.
//
//   class MiniGame001_Rank : public MiniGameRank { … void Started() override { … Fill(ranking); } };
#pragma once

#include "data/player/role.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

// The common form of a row, into which RowOf turns the entry type of each game.
class MiniGameRankData : public Object {
  TYPE(MiniGameRankData, Object)
  Ref<GD_Role> role;
  int maxStage = 0;  // the stage to play next; some games rank without it
  // Ranks start at 1, which the choice of medal relies on.
  int totalStep = 0, totalTime = 0, rank = 0;
};

class MiniGameRank : public Component {
  TYPE(MiniGameRank, Component)
  FIELD(listView, Ptr<ListView>);
  ACTION(Btn_关闭);

 protected:
  // Static, because the panel does not exist yet when it is called.
  static void Open(const char* path);
  void Show(const std::vector<Ref<MiniGameRankData>>& players);  // in any order

  // Works with any entry type that has the fields read below; a missing one other than maxStage
  // fails to compile.
  template <class Entry>
  static Ref<MiniGameRankData> RowOf(const Entry& entry) {
    auto row = New<MiniGameRankData>();
    // A fresh role that receives only the fields of the entry, so nothing else in it should be
    // relied on for a ranked player.
    row->role = New<GD_Role>();
    row->role->uId = entry.uId;
    row->role->serverId = entry.sId;
    row->role->uName = entry.uName;
    row->role->level = entry.lv;
    row->role->uAvatar = entry.uAvatar;
    row->totalStep = entry.totalStep;
    row->totalTime = entry.totalTime;
    row->rank = entry.rank;
    // Left at 0 for entry types that have no such field.
    if constexpr (requires { entry.maxStage; }) row->maxStage = entry.maxStage;
    return row;
  }
  // Entries are dereferenced without a check, so the list must not hold null.
  template <class Entry>
  void Fill(const List<Ref<Entry>>& ranking) {
    std::vector<Ref<MiniGameRankData>> players;
    for (const Ref<Entry>& entry : ranking) players.push_back(RowOf(*entry));
    Show(players);
  }
};

class MiniGameRankListItem : public ListRow<MiniGameRankData> {
  TYPE(MiniGameRankListItem, ListViewItem)
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(text_uName, Ptr<Text>);
  FIELD(text_level, Ptr<Text>);
  FIELD(text_rank, Ptr<Text>);
  FIELD(text_已过关卡, Ptr<Text>);
  FIELD(text_总步数, Ptr<Text>);
  FIELD(groupUI, Ptr<ImageGroupUI>);  // medals
  FIELD(image_bg, Ptr<Image>);
  void Refresh() override;
  ACTION(Btn_头像, Node* rect);
};

}  // namespace game
