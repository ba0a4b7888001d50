/*
 * Turns a path into a shared object: the path becomes a key, the sources are asked for its bytes,
 * and the reader registered for the wanted type makes an object of them, which that type's loader
 * keeps under the key. Loaders and sources sit in function-local statics, since registrations run
 * while globals are being constructed, in an order between files that the language leaves open.
 * Adding a source empties the caches, because it may answer for keys already loaded.
 */
#include "engine/resource/resource.h"

#include <fstream>
#include <sstream>
#include <unordered_map>

#include "engine/log.h"

namespace engine {

REGISTER(Resource, "Resource")
REGISTER(TextAsset, "TextAsset")
LOADER(TextAsset, [](const String&, std::string& bytes) -> Ref<Object> {
  auto asset = New<TextAsset>();
  asset->text = std::move(bytes);
  return asset;
})

namespace {

struct Loader {
  // The address of the type's slot. It is read only when a loader is looked up, so a registration
  // may run before the slot is filled.
  const Type* const* type;
  ResourceReader read;
  std::unordered_map<String, Ref<Object>> loaded;  // none for a missing file, so that it is logged only once
  Ref<Object> (*standIn)() = nullptr;
};

std::vector<Loader>& Loaders() {
  static auto* loaders = new std::vector<Loader>;
  return *loaders;
}

std::vector<ResourceSource>& Sources() {
  static auto* sources = new std::vector<ResourceSource>;
  return *sources;
}

Loader* FindLoader(const Type& type) {
  for (Loader& loader : Loaders()) {
    if (*loader.type == &type) return &loader;
  }
  return nullptr;
}

}  // namespace

LoaderRegistration::LoaderRegistration(const Type* const* type, ResourceReader reader) {
  Loaders().push_back({type, reader, {}});
}
// Reaches only a loader that is registered already, so STAND_IN has to run after the LOADER of its
// class.
StandInRegistration::StandInRegistration(const Type* const* type, Ref<Object> (*make)()) {
  for (Loader& loader : Loaders()) {
    if (loader.type == type) loader.standIn = make;
  }
}

String ResourceKey(std::string_view path) {
  while (path.starts_with('/')) path.remove_prefix(1);
  std::string key(path);
  for (char& c : key) {
    if (c >= 'A' && c <= 'Z') c = char(c + 32);
    if (c == '\\') c = '/';
  }
  // "ui/x/7.png.7": a picture of that name inside the file, which holds just one, called like itself.
  if (auto end = key.find(".png."); end != std::string::npos) {
    // For "ui/x/7.png.7" end is 6 and start 5; "7" equals the rest after ".png.", so the key is
    // cut to 10 characters, "ui/x/7.png". Without a slash rfind gives npos, and adding 1 wraps to
    // 0, the start of the key.
    auto start = key.rfind('/', end) + 1;
    if (key.substr(start, end - start) == key.substr(end + 5)) key.resize(end + 4);
  }
  return key;
}

void AddResourceSource(ResourceSource source) {
  Sources().push_back(std::move(source));
  ForgetResources();
}

ResourceSource FolderSource(std::string folder) {
  return [folder](std::string_view key, std::string& bytes) {
    if (key.find("..") != std::string_view::npos) return false;
    std::ifstream file(folder + "/" + std::string(key), std::ios::binary);
    if (!file) return false;
    std::ostringstream text;
    text << file.rdbuf();
    bytes = std::move(text).str();
    // An empty file counts as found: writing nothing sets the fail bit of text, not of file.
    return bool(file);
  };
}

bool ReadResource(std::string_view path, std::string& bytes) {
  String key = ResourceKey(path);
  for (auto source = Sources().rbegin(); source != Sources().rend(); ++source) {
    if ((*source)(key.view(), bytes)) return true;
  }
  return false;
}

bool HasResource(std::string_view path) {
  std::string bytes;
  return ReadResource(path, bytes);
}

bool CanLoad(const Type& type) {
  return FindLoader(type) != nullptr;
}

Ref<Object> LoadResource(const Type& type, std::string_view path) {
  Loader* loader = FindLoader(type);
  if (!loader) throw Fault(Concat("no loader for ", type.FullName()));
  String key = ResourceKey(path);
  if (auto found = loader->loaded.find(key); found != loader->loaded.end()) return found->second;
  Ref<Object> made;
  std::string bytes;
  if (!ReadResource(key, bytes)) {
    LogError("no ", type.Name(), " \"", path, "\"");
  } else {
    Guard(key, [&] { made = loader->read(key, bytes); });
    if (auto* resource = As<Resource>(made.Get())) resource->path = key;
  }
  // Looked up again, because the reader ran in between: a loader registered meanwhile could have
  // moved the elements of the vector.
  FindLoader(type)->loaded[key] = made;
  return made;
}

Ref<Object> LoadOrStandIn(const Type& type, std::string_view path) {
  Ref<Object> found = LoadResource(type, path);
  Loader* loader = FindLoader(type);
  return found || !loader->standIn ? found : loader->standIn();
}

void ForgetMissingResources() {
  for (Loader& loader : Loaders()) {
    std::erase_if(loader.loaded, [](const auto& entry) { return !entry.second; });
  }
}

void ForgetResources() {
  for (Loader& loader : Loaders()) loader.loaded.clear();
}

}  // namespace engine
