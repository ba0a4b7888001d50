// The attributes that fights count with, and the field of every table and record that each comes from.
#pragma once

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

class SD_ArtifactLevel;
class SD_GemItem;
class SD_GiftColor;
class SD_Pet;
class TD_DragonVenation;

// In the order in which a gem lists its effects.
enum class Attribute {
  气势,
  生命,
  必杀等级,
  普通攻击,
  普通防御,
  法术攻击,
  法术防御,
  绝技攻击,
  绝技防御,
  暴击等级,
  韧性等级,
  命中等级,
  闪避等级,
  破击等级,
  格挡等级,
};
constexpr int kAttributeCount = 15;

// Fields are null where a source does not know the attribute.
struct AttributeSource {
  const char* name;                           // its text is "UI." and this
  const char* giftKey;                        // of the talent that raises it
  int artifactId;                             // in the holes of artifacts
  const char* techKey;                        // first letters of a tech's effect
  int SD_Pet::* species;                      //
  int TD_DragonVenation::* vein;              //
  int SD_ArtifactLevel::* artifact;           //
  int SD_GemItem::*gem, SD_GemItem::*gemAdd;  // at level 1, and for each level above
  int SD_GiftColor::*gift, SD_GiftColor::*giftAdd;
};
const AttributeSource& SourceOf(Attribute attribute);

// In a class with `int Value(Attribute)`: an operation for each attribute by its name.
#define ATTRIBUTE(name)            \
  int name() {                     \
    return Value(Attribute::name); \
  }
#define ATTRIBUTES    \
  ATTRIBUTE(生命)     \
  ATTRIBUTE(普通攻击) \
  ATTRIBUTE(普通防御) \
  ATTRIBUTE(法术攻击) \
  ATTRIBUTE(法术防御) \
  ATTRIBUTE(绝技攻击) \
  ATTRIBUTE(绝技防御) \
  ATTRIBUTE(暴击等级) \
  ATTRIBUTE(命中等级) \
  ATTRIBUTE(破击等级) \
  ATTRIBUTE(必杀等级) \
  ATTRIBUTE(韧性等级) \
  ATTRIBUTE(闪避等级) \
  ATTRIBUTE(格挡等级)

}  // namespace game
