// Proposals that were made to the player, and the answer to one.
#pragma once

#include <functional>

#include "data/player/couple.h"
#include "engine/template/template.h"
#include "net/request.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

class BeProposeHistoryUI : public Component {
  TYPE(BeProposeHistoryUI, Component)
  FIELD(list, Ptr<ListView>);
  FIELD(空, Ptr<Node>);        // there are none
  FIELD(info, Ref<Template>);  // shows one of them
  static void Show();
  // Asks the server for the whole list again; used at the start and after a refusal.
  void Refresh();
  ACTION(OnItem查看Click, ListViewItem* row);
  ACTION(OnItem头像Click, ListViewItem* row);
  ACTION(OnClose);
  void Started() override;
  void Frame() override;

 private:
  // The state for which the rows were last drawn, compared in each Frame.
  bool hasPartner = false;
};

class BeProposeHistoryItemUI : public ListRow<TD_Propose> {
  TYPE(BeProposeHistoryItemUI, ListViewItem)
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(time, Ptr<Text>);
  FIELD(info, Ptr<Text>);
  // Shown in place of btn查看 when the proposal can no longer be answered.
  FIELD(state, Ptr<Text>);
  FIELD(btn查看, Ptr<Node>);
  void Refresh() override;
};

class BeProposeInfoUI : public Component {
  TYPE(BeProposeInfoUI, Component)
  enum class CallbakCode { 无, 同意, 拒绝 };
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(uName, Ptr<Text>);
  FIELD(msg, Ptr<Text>);
  // Set by whoever opens the panel, and may be empty. It gets 无 when the panel is closed without
  // an answer.
  std::function<void(CallbakCode)> closeCallbak;
  void SetData(const Ref<TD_Propose>& proposal);
  ACTION(On同意Click);
  ACTION(On拒绝Click);
  ACTION(OnClose) { Close(CallbakCode::无); }

 private:
  void Close(CallbakCode code);
  // Closes with `code` only on the reply, so until then the panel stays open.
  void Answer(Ref<Base_Upload> request, CallbakCode code);
  // While this is null, the two answer buttons do nothing.
  Ref<TD_Propose> data;
};

}  // namespace game
