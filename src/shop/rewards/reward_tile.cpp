/*
 * Draws one reward item as a tile and opens details on a tap. Refresh hides every special picture,
 * lets ShowOwnPicture turn on the one that fits, and falls back to a general picture for the type.
 * Pets, buildings and gems exist here only as ids, so temporary objects are built from them for
 * display.
 */
#include "shop/rewards/reward_tile.h"

#include "core/text_util.h"
#include "data/player/building.h"
#include "data/player/gem.h"
#include "data/player/pet.h"
#include "res/icons.h"
#include "shop/building_picture.h"
#include "shop/rewards/reward_details.h"
#include "ui/screens.h"

namespace game {

REGISTER(RewardItemListItem, "RewardItemListItem")

using Type = RewardInfo::RewardItem::RewardItemType;

void RewardItemListItem::Refresh() {
  名称->SetText(data->name);
  数量->SetText(data->NumberText());
  // All pictures go off first, so none is left over when the tile gets other data.
  图标->Owner().SetActive(false);
  神器->Owner().SetActive(false);
  buildTrs->SetActive(false);
  petInfoUI->Owner().SetActive(false);
  // Comes after the number text is set, because a pet replaces that text with its own.
  bool hasOwn = ShowOwnPicture();
  图标集->Owner().SetActive(!hasOwn);
  图标集->SetImage(int(data->rewardItemType));
}

bool RewardItemListItem::ShowOwnPicture() {
  switch (data->rewardItemType) {
    case Type::gem:
    case Type::stuff:
      图标->Owner().SetActive(true);
      图标->SetPicture(data->rewardItemType == Type::gem ? ResLoad::LoadGemIcon(data->id)
                                                         : ResLoad::LoadGiftStuffIcon(data->id));
      return true;
    case Type::pet: {
      auto pet = New<TD_Pet>();
      pet->pId = data->id;
      pet->pLevel = 1;
      petInfoUI->Owner().SetActive(true);
      petInfoUI->SetPet(pet);
      // A single pet shows no count; from 2 on the number appears.
      数量->SetText(data->number > 1 ? GameUtil::多语言替换X个(Concat(data->number)) : String(""));
      return true;
    }
    case Type::build:
      buildTrs->SetActive(true);
      ShowBuildingPicture(buildTrs.Get(), Concat(data->id));
      return true;
    case Type::arti:
      神器->Owner().SetActive(true);
      神器->SetImage(data->id);
      return true;
    default:
      return false;
  }
}

// Builds a fresh object for the box to show and leaves the role untouched. Other types ignore the
// tap.
void RewardItemListItem::Clicked() {
  if (data->rewardItemType == Type::build) {
    auto building = New<TD_Building>();
    building->bId = data->id;
    RewardBuildingInfoBox::Show(building, {});
  } else if (data->rewardItemType == Type::pet) {
    auto pet = New<TD_Pet>();
    pet->pId = data->id;
    // The star level matters only in the details; the small picture is made without it.
    pet->starLevel = data->petStarLevel;
    pet->pLevel = 1;
    RewardPetInfoBox::Show(pet, {});
  } else if (data->rewardItemType == Type::gem) {
    auto gem = New<TD_Gem>();
    gem->GemId = data->id;
    gem->gLevel = 1;
    OpenScreen("FindGemInfoBox", gem.Get());
  }
}

}  // namespace game
