// Fragments become pets, and pets become universal fragments, which make up for missing ones.
#pragma once

#include <functional>

#include "data/player/pet.h"
#include "data/player/pet_market.h"
#include "pets/getting/fragment_info.h"
#include "ui/lists/grid_page_view.h"
#include "ui/pets/pet_info.h"

namespace engine {
// A forward declaration is enough for the Ptr fields below; the full type is needed only where a
// button's members are used.
class Button;
}

namespace game {

// The page itself. Rows and the exchange box hold a pointer to it and call back into it, so
// requests and the lists' renewal stay in one place.
class PetFragment : public Component {
  TYPE(PetFragment, Component)
  FIELD(gridPageView_兑换, Ptr<GridPageView>);
  FIELD(gridPageView_分解, Ptr<GridPageView>);
  FIELD(万能碎片数量, Ptr<Text>);
  FIELD(翻页兑换, Ptr<Node>);
  FIELD(翻页分解, Ptr<Node>);

  static void Show();
  ACTION(Close);
  ACTION(Refresh_兑换, bool enabled);
  ACTION(Refresh_分解, bool enabled);
  // Redraws both grids and the count of universal fragments, but builds no new lists; the tab
  // methods do that.
  void Refresh();
  List<Ref<TD_PetFragment>> GetDataSource_兑换() const;  // those that make a pet first
  List<Ref<TD_Pet>> GetDataSource_分解() const;          // those that can go first
  ACTION(Button_万能碎片说明_Clicked);
  // Checks the amounts and shows a notice if they fall short; otherwise it goes on to 执行兑换.
  void 兑换怪兽(const Ref<TD_PetFragment>& petFragment, std::function<void()> onFinished);
  // Sends the request without checking any amount. onFinished may be empty and runs only after a
  // successful reply.
  void 执行兑换(const Ref<TD_PetFragment>& petFragment, bool 消费兑换, std::function<void()> onFinished);
  void 分解怪兽(const Ref<TD_Pet>& pet);
  // Opens on the exchange tab; the other grid gets its list when its own tab is enabled.
  void Started() override { Refresh_兑换(true); }
};

class PetFragmentDuihuanListviewItem : public ListRow<TD_PetFragment> {
  TYPE(PetFragmentDuihuanListviewItem, ListViewItem)
  FIELD(petFragment, Ptr<PetFragment>);
  FIELD(petFragmentInfoUI, Ptr<PetFragmentInfoUI>);
  // Live whenever an exchange is possible in some way, so it can be live while the switcher says
  // that the stack alone is too small.
  FIELD(兑换, Ptr<Button>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // enough of them, or not
  void Refresh() override;
  ACTION(Clicked);
};

class PetFenjieListviewItem : public ListRow<TD_Pet> {
  TYPE(PetFenjieListviewItem, ListViewItem)
  FIELD(petFragment, Ptr<PetFragment>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(可分解万能碎片, Ptr<Text>);
  FIELD(状态, Ptr<Text>);  // why not
  FIELD(分解, Ptr<Button>);
  void Refresh() override;
  ACTION(Clicked) { petFragment->分解怪兽(data); }
};

// What an exchange gives, and what it takes.
class PetFragmentBox : public Component {
  TYPE(PetFragmentBox, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(战斗信息, Ptr<Text>);
  FIELD(兑换信息, Ptr<Text>);

  // Despite its name, petFragmentSeed is the player's own stack, as the row passes it, and not the
  // species' seed.
  static void Show(PetFragment* petFragment, const Ref<TD_PetFragment>& petFragmentSeed);
  void SetData(PetFragment* petFragment, const Ref<TD_PetFragment>& petFragmentSeed);
  void Refresh();
  static String CostText(const TD_PetFragment& held);
  ACTION(Close);
  ACTION(Button_兑换_Clicked);

 private:
  Ptr<PetFragment> petFragment;
  Ref<TD_PetFragment> data;
};

}  // namespace game
