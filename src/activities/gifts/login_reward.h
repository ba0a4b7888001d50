// Gifts for the first days after registration.
#pragma once

#include <vector>

#include "data/seeds/rewards.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"

namespace game {

class LoginRewardListitem : public Component {
  TYPE(LoginRewardListitem, Component)
  FIELD(sprite_金币, Ref<Sprite>);
  FIELD(sprite_钻石, Ref<Sprite>);
  FIELD(sprite_食物, Ref<Sprite>);
  FIELD(sprite_精灵球, Ref<Sprite>);
  FIELD(sprite_声望, Ref<Sprite>);
  FIELD(sprite_礼盒, Ref<Sprite>);  // for several things together
  FIELD(sprite_体力, Ref<Sprite>);
  FIELD(image_图标, Ptr<Image>);
  FIELD(obj_已领取, Ptr<Node>);
  FIELD(text_第几天, Ptr<Text>);
  FIELD(text_数量, Ptr<Text>);
  void SetData(const Ref<LoginRewardItem>& day);
  // Goes by the server's time and needs data, so SetData stores that first.
  bool IsToday() const;

 private:
  // Returns one line for each kind of gift and, along the way, sets the picture of image_图标.
  String ListGifts(const SD_LoginReward& gifts);
  Ref<LoginRewardItem> data;
};

class LoginReward : public Component {
  TYPE(LoginReward, Component)
  FIELD(text_领取, Ptr<Text>);
  FIELD(listItemSeed, Ptr<Node>);
  FIELD(trs_ListParent, Ptr<Node>);
  // Row i shows entry i of the table; rows beyond its end are left as they were made.
  std::vector<Ptr<LoginRewardListitem>> listItems;
  Ref<LoginRewardItem> curLoginRewardItem;  // today's, or none
  // Also true when there is nothing to claim today. Btn_领取 then closes the panel and sends no
  // request.
  bool 已领 = true;

  static void Show();
  void Started() override;
  void UpdateView();
  ACTION(Btn_领取);

 private:
  void Close();
};

}  // namespace game
