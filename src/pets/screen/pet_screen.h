// The pet screen: one pet at a time, buttons to the previous and next one, and the pages that raise it.
//
//   PetInfo::ShowAsync(pet, nullptr, PetInfo::PageType::天赋);
//
// A page is a PetInfoPage below the window, named like its PageType. Its button passes the page's place among
// them.
#pragma once

#include "data/player/pet.h"
#include "pets/training/train_info.h"
#include "ui/boxes/amount_tip.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_info.h"

namespace game {

class PetInfoPage;

class PetInfo : public FullScreenUI {
  TYPE(PetInfo, FullScreenUI)
  enum class PageType { none, 临时, 信息, 天赋, 培养, 宝石, 神器, 契约, 融合 };

  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(背光, Ptr<ImageGroupUI>);
  FIELD(序号, Ptr<Text>);
  FIELD(page前, Ptr<Node>);  // the page that is shown; the others wait behind
  FIELD(page后, Ptr<Node>);
  FIELD(小助手, Ptr<Node>);      // the pages of an ordinary pet
  FIELD(临时小助手, Ptr<Node>);  // what a temporary one has in their place
  FIELD(pet位置, Ptr<Node>);
  FIELD(怪兽, Ptr<Node>);  // the figure, with what shines behind it
  FIELD(站位, Ptr<Node>);  // where it stands, unless a page has another place for it
  FIELD(Button_信息, Ptr<Node>);
  FIELD(Button_天赋, Ptr<Node>);
  FIELD(Button_培养, Ptr<Node>);
  FIELD(Button_宝石, Ptr<Node>);
  FIELD(Button_龙脉, Ptr<Node>);
  FIELD(Button_神器, Ptr<Node>);
  FIELD(Button_契约, Ptr<Node>);
  FIELD(金币, Ptr<Text>);
  FIELD(钻石, Ptr<Text>);
  FIELD(粮食, Ptr<Text>);

  List<Ref<TD_Pet>> pets;  // the caller's own list
  List<Ptr<PetInfoPage>> pages;
  TrainInfos trainInfos;
  int pageIndex = -1, petIndex = -1;
  int unanswered = 0;  // requests of both PredictingPages: each waits for the other's
  PageType firstPageType = PageType::none;

  // No pet: the first of the list. No list: all of the player's pets.
  static void ShowAsync(const Ref<TD_Pet>& pet, const List<Ref<TD_Pet>>& dataSource, PageType pageType);
  void SetData(const Ref<TD_Pet>& pet, const List<Ref<TD_Pet>>& dataSource, PageType pageType);
  void ShowPage(int index);
  void HidePage(int index);
  void Refresh();
  void StandIn(const Node& area);  // as large as it has room for
  // For pets that are used up while the window is open.
  void Remove(const List<Ref<TD_Pet>>& petsRemoved);
  void Remove(const Ref<TD_Pet>& petRemoved) { Remove(List<Ref<TD_Pet>>{petRemoved}); }

  ACTION(PrePet) { Turn(-1); }
  ACTION(NextPet) { Turn(1); }
  ACTION(ButtonClicked, int buttonIndex) { ShowPage(buttonIndex); }
  ACTION(Button龙脉Clicked);
  ACTION(Btn_关闭);
  ACTION(Button_金币_Clicked, Node* tipsPos);  // how much exactly
  ACTION(Button_粮食_Clicked, Node* tipsPos);
  ACTION(Button_钻石_Clicked, Node* tipsPos);
  ACTION(Button_充值_Clicked);
  ACTION(Button_购买金币_Clicked);
  ACTION(Button_购买粮食_Clicked);

  void Enabled() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override { lastToolTips.Hide(); }

 private:
  void Turn(int step);
  void ShowPageButtons(const TD_Pet& pet);
  int FirstPage() const;
  AmountTip lastToolTips;
};

}  // namespace game
