// A player, design tables and configuration made from JSON, as replies bring them.
#pragma once

#include "core/bon/bon.h"
#include "core/reflect/bon_util.h"
#include "tests/data_seeds_kit.h"

namespace game {

// Merges the document; a name that the record does not have fails the test.
inline void Fill(Object& object, const BonDocument& document) {
  for (const BonElement& entry : document) {
    ASSERT_TRUE(object.GetType().FindField(entry.name))
        << object.GetType().FullName().c_str() << " has no field " << entry.name.c_str();
  }
  BonUtil::Merge(document, object);
}

class PlayerWorld : public SeedsTest {
 protected:
  static constexpr int kNow = 1'700'000'000;

  PlayerWorld() { SetTime(kNow); }
  static void SetTime(int now) { SetServerTime(now); }
  static void Tables(std::string_view json) {
    Fill(*MainData::sd_allseeds(), BonDocument::FromJsonString(json));
  }
  static void Config(std::string_view json) {
    Fill(*MainData::sd_allseeds2, BonDocument::FromJsonString(json));
  }
  static GD_Role& Player(std::string_view json) {  // into what is there
    Fill(*MainData::role, BonDocument::FromJsonString(json));
    return *MainData::role;
  }
  template <class T>
  static Ref<T> Make(std::string_view json) {
    Ref<T> record = New<T>();
    Fill(*record, BonDocument::FromJsonString(json));
    return record;
  }
};

}  // namespace game
