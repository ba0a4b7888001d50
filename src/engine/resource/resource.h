// What the program loads by path: pictures, sounds, texts, templates.
//
//   Ref<Sprite> sprite = Load<Sprite>("UI/MainUI/gold.png");   // none when missing; an error line says so
//
// Paths are looked up in any letter case. A class becomes loadable by naming its reader:
//   LOADER(Sprite, [](const String& key, std::string& bytes) -> Ref<Object> { ... });
// The bytes come from a source: a folder of loose files at first, the packages once they are there.
#pragma once

#include <functional>
#include <string>

#include "engine/object/type.h"

namespace engine {

class Resource : public Object {
  TYPE(Resource, Object)
  String path;  // lower case, as it was found
};

// A resource that is just its bytes.
class TextAsset : public Resource {
  TYPE(TextAsset, Resource)
  std::string text;
};

// Lower case (ASCII), forward slashes, no leading one; ".png.name" names the one sprite of a picture: ".png".
String ResourceKey(std::string_view path);

using ResourceSource = std::function<bool(std::string_view key, std::string& bytes)>;
// Asked before those added earlier.
void AddResourceSource(ResourceSource source);
ResourceSource FolderSource(std::string folder);
bool ReadResource(std::string_view path, std::string& bytes);  // quiet: false when missing
bool HasResource(std::string_view path);

Ref<Object> LoadResource(const Type& type, std::string_view path);
template <class T>
Ref<T> Load(std::string_view path) {
  return static_cast<T*>(LoadResource(TypeOf<T>(), path).Get());
}
bool CanLoad(const Type& type);
// Where templates name a missing file; none unless the class has a stand-in.
Ref<Object> LoadOrStandIn(const Type& type, std::string_view path);
// Loaded resources are kept until then; those in use stay with their users.
void ForgetResources();
void ForgetMissingResources();  // once a source may have them after all

using ResourceReader = Ref<Object> (*)(const String& key, std::string& bytes);
struct LoaderRegistration {
  LoaderRegistration(const Type* const* type, ResourceReader reader);
};
#define LOADER(Class, reader) \
  static const ::engine::LoaderRegistration loader_##Class(&::engine::TypeSlot<Class>::type, reader);

// What is shown in place of a missing file: STAND_IN(Sprite, [] { return Ref<Object>(...); });
struct StandInRegistration {
  StandInRegistration(const Type* const* type, Ref<Object> (*make)());
};
#define STAND_IN(Class, make) \
  static const ::engine::StandInRegistration standIn_##Class(&::engine::TypeSlot<Class>::type, make);

}  // namespace engine
