/*
 * Builds the table of features by expanding FEATURES into one Add call each, then finds entries by
 * id.
 */
#include "data/player/enable.h"

#include "core/lng.h"
#include "engine/log.h"

namespace game {

REGISTER(EnableInfo, "kestrin.palu.EnableInfo")
REGISTER(Enable, "kestrin.palu.Enable")

Enable::Enable() : enableInfos(Map<String, Ref<EnableInfo>>::NewEmpty()) {
#define FEATURE(property, id, text) Add(id, text);
  FEATURES
#undef FEATURE
}

void Enable::Add(const String& id, const String& nameKey) {
  // A repeated id fails here at construction instead of silently replacing the earlier feature.
  if (enableInfos.Has(id)) throw Fault(Concat("the feature ", id, " is there already"));
  enableInfos.Set(id, New<EnableInfo>(id, Lng::GetText(nameKey)));
}

Ref<EnableInfo> Enable::GetEnableInfoByName(const String& id) const {
  return enableInfos.Get(id);
}

}  // namespace game
