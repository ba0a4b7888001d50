// The page that trains a pet's might, ultimate and magic. A roll offers new values; the player saves or
// abandons them before the next one.
#pragma once

#include "pets/screen/page.h"

namespace engine {
class Toggle;
}

namespace game {

class Base_Upload;
class BonArray;

class PetInfoPage_Train : public PetInfoPage {
  TYPE(PetInfoPage_Train, PetInfoPage)
  FIELD(保存, Ptr<Node>);
  FIELD(放弃, Ptr<Node>);
  FIELD(培养, Ptr<Node>);
  FIELD(自动培养, Ptr<Node>);
  FIELD(经验条_武力, Ptr<Image>);
  FIELD(经验条_绝技, Ptr<Image>);
  FIELD(经验条_法术, Ptr<Image>);
  FIELD(武力, Ptr<Text>);
  FIELD(绝技, Ptr<Text>);
  FIELD(法术, Ptr<Text>);
  FIELD(武力增加, Ptr<Text>);
  FIELD(绝技增加, Ptr<Text>);
  FIELD(法术增加, Ptr<Text>);
  FIELD(金币培养数, Ptr<Text>);
  FIELD(加强培养数, Ptr<Text>);
  FIELD(白金培养数, Ptr<Text>);
  FIELD(钻石培养数, Ptr<Text>);
  FIELD(至尊培养数, Ptr<Text>);
  FIELD(toggles_培养类型, List<Ptr<Toggle>>);  // the first one is mode 1
  FIELD(page自动培养, Ptr<Node>);              // on while it trains by itself; see auto_train.h
  FIELD(自动培养_武力, Ptr<Toggle>);           // what that aims at
  FIELD(自动培养_绝技, Ptr<Toggle>);
  FIELD(自动培养_法术, Ptr<Toggle>);
  FIELD(自动培养_提示, Ptr<Text>);
  FIELD(自动培养_停止_位置, Ptr<Node>);
  FIELD(自动培养_自动保存, bool);
  FIELD(至尊花费, Ptr<Node>);
  FIELD(教学提示, Ptr<Node>);  // in place of that price, during the guide

  // 金币, 加强, 白金, 钻石, 至尊: 1 to 5. The later three need a VIP level.
  int 培养类型 = 1;

  void SetPet(const Ref<TD_Pet>& shown) override;
  void Set是教学(bool isGuided);
  const TD_TrainInfo* TrainInfo() const;  // none when nothing waits
  bool HasTrainInfo() const { return TrainInfo() != nullptr; }
  void Refresh基本信息();
  void Refresh培养信息();
  void Refresh();
  ACTION(Set培养类型, int num);

  // Exactly one of the two callbacks runs, once the server has answered.
  using Callback = std::function<void()>;
  bool 一次培养(bool 模态指令, Callback onFinished, Callback onRefused = {});  // false: nothing was asked for
  void 保存培养(bool 模态指令, Callback onFinished, Callback onRefused = {});
  void 放弃培养(bool 模态指令, Callback onFinished, Callback onRefused = {});
  bool 全部满级();  // and says so

  ACTION(Button_培养_Clicked);
  ACTION(Button_自动培养_Clicked);
  ACTION(Button_保存_Clicked);
  ACTION(Button_放弃_Clicked) { 放弃培养(true, {}); }
  ACTION(Btn_帮助);

 private:
  template <class Answered>
  void Request(Ref<Base_Upload> request, bool 模态指令, Callback onRefused, Answered answered);
  void TakeOffers(const BonArray& offers);
  void Forget(int mypId);
  bool Allows(int mode) const;
  bool CanPayRoll() const;
  bool isAsking = false;  // what waits at the server
};

}  // namespace game
