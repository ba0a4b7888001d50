/*
 * Keeps typed values in a map that is read from a JSON file once, at construction, and written
 * back as a whole. Changes merely mark the map as changed; Save or the destructor brings them to
 * disk. A file that can't be understood is moved away first, and if that fails, nothing is written
 * over it.
 */
#include "platform/preferences.h"

#include <rapidjson/document.h>
#include <rapidjson/writer.h>

#include <filesystem>

#include "engine/log.h"
#include "platform/files.h"

namespace platform {

Preferences& Preferences::Instance() {
  static Preferences preferences(PersistentFolder() + "/preferences.json");
  return preferences;
}

Preferences::Preferences(std::string path) : path_(std::move(path)) {
  std::error_code error;
  // No file is the normal first start: the map stays empty and saving is allowed. If the check
  // itself fails, the code below tries to read the file anyway.
  if (!std::filesystem::exists(path_, error) && !error) return;
  auto bytes = ReadFile(path_);
  if (bytes && Parse({reinterpret_cast<const char*>(bytes->data()), bytes->size()})) return;
  // Parse may have stored some members before it met one it can't take.
  values_.clear();
  mayWrite_ = SetAside(path_);
}

Preferences::~Preferences() {
  if (changed_) Save();
}

bool Preferences::Parse(std::string_view text) {
  rapidjson::Document document;
  document.Parse<rapidjson::kParseNanAndInfFlag>(text.data(), text.size());
  if (document.HasParseError() || !document.IsObject()) return false;
  for (const auto& member : document.GetObject()) {
    Value& value = values_[std::string(member.name.GetString(), member.name.GetStringLength())];
    // The kind survives a round trip because the writer gives floats a decimal point: 3 returns as
    // int, 3.0 as float. A whole number too large for int, such as 3000000000, becomes a float.
    if (member.value.IsInt()) {
      value = member.value.GetInt();
    } else if (member.value.IsNumber()) {
      value = float(member.value.GetDouble());
    } else if (member.value.IsString()) {
      value = std::string(member.value.GetString(), member.value.GetStringLength());
    } else {
      return false;
    }
  }
  return true;
}

template <class T>
const T* Preferences::Find(std::string_view key) const {
  auto found = values_.find(key);
  // Null for a missing key and for a value of another kind alike, which is how the getters come to
  // their fallback.
  return found == values_.end() ? nullptr : std::get_if<T>(&found->second);
}

int Preferences::GetInt(std::string_view key, int fallback) const {
  const int* value = Find<int>(key);
  return value ? *value : fallback;
}

float Preferences::GetFloat(std::string_view key, float fallback) const {
  const float* value = Find<float>(key);
  return value ? *value : fallback;
}

engine::String Preferences::GetText(std::string_view key, const engine::String& fallback) const {
  const std::string* value = Find<std::string>(key);
  return value ? engine::String(*value) : fallback;
}

void Preferences::Set(std::string_view key, Value value) {
  // A new entry starts as int 0, so without the test of added, setting a new key to 0 would look
  // like no change and not be saved. Equality includes the kind: int 1 differs from float 1.
  auto [stored, added] = values_.try_emplace(std::string(key));
  if (!added && stored->second == value) return;
  stored->second = std::move(value);
  changed_ = true;
}

void Preferences::Remove(std::string_view key) {
  auto found = values_.find(key);
  if (found == values_.end()) return;
  values_.erase(found);
  changed_ = true;
}

bool Preferences::Save() {
  if (!mayWrite_) {
    engine::LogError("preferences are not saved: ", path_, " holds something else");
    return false;
  }
  using Writer = rapidjson::Writer<rapidjson::StringBuffer, rapidjson::UTF8<>, rapidjson::UTF8<>,
                                   rapidjson::CrtAllocator, rapidjson::kWriteNanAndInfFlag>;
  rapidjson::StringBuffer text;
  Writer writer(text);
  writer.StartObject();
  for (const auto& [key, value] : values_) {
    writer.Key(key.data(), rapidjson::SizeType(key.size()));
    if (auto* number = std::get_if<int>(&value)) writer.Int(*number);
    if (auto* number = std::get_if<float>(&value)) writer.Double(*number);
    if (auto* words = std::get_if<std::string>(&value)) {
      writer.String(words->data(), rapidjson::SizeType(words->size()));
    }
  }
  writer.EndObject();
  // After a failure changed_ stays as it was, so the destructor tries again.
  if (!WriteFile(path_, std::string_view(text.GetString(), text.GetSize()))) return false;
  changed_ = false;
  return true;
}

}  // namespace platform
