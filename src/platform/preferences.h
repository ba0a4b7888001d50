// Small settings of this machine, by key: whole numbers, numbers and texts.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/object/string.h"

namespace platform {

class Preferences {
 public:
  static Preferences& Instance();  // in the persistent folder
  // Reads the file. One that can't be understood is kept aside under another name.
  explicit Preferences(std::string path);
  ~Preferences();  // saves what changed since the last Save

  bool Has(std::string_view key) const { return values_.contains(key); }
  // The fallback is also returned for a value of another kind.
  int GetInt(std::string_view key, int fallback = 0) const;
  float GetFloat(std::string_view key, float fallback = 0) const;
  engine::String GetText(std::string_view key, const engine::String& fallback = {}) const;

  void SetInt(std::string_view key, int value) { Set(key, value); }
  void SetFloat(std::string_view key, float value) { Set(key, value); }
  void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
  void Remove(std::string_view key);

  bool Save();  // false, with a line in the log, when the file could not be written

 private:
  using Value = std::variant<int, float, std::string>;
  bool Parse(std::string_view text);
  void Set(std::string_view key, Value value);
  template <class T>
  const T* Find(std::string_view key) const;

  std::string path_;
  std::map<std::string, Value, std::less<>> values_;
  bool changed_ = false;
  bool mayWrite_ = true;
};

}  // namespace platform
