/*
 * Keeps the loaded text and builds its nodes at the first call of Roots, Root or Copy; Copy then
 * duplicates only the first root.
 */
#include "engine/template/template.h"

#include "engine/log.h"
#include "engine/template/builder.h"

namespace engine {

REGISTER(Template, "Template")
LOADER(Template, [](const String&, std::string& bytes) -> Ref<Object> {
  auto made = New<Template>();
  made->text = std::move(bytes);
  return made;
})

Template::~Template() {
  for (Node* root : roots_) root->DestroyNow();
}

void Template::Build() {
  // Set first: if building leads back to this template, Roots returns the still empty list instead
  // of building again without end.
  built_ = true;
  TemplateSource source = ReadTemplateSource(text);
  for (auto& error : source.errors) LogError(path, " ", error);
  roots_ = TemplateBuilder(path.str()).Build(source.lines);
}

const std::vector<Node*>& Template::Roots() {
  if (!built_) Build();
  return roots_;
}

Node* Template::Root() {
  return Roots().empty() ? nullptr : roots_[0];
}

Node* Template::Copy(Node* parent) {
  Node* root = Root();
  return root ? root->Copy(parent) : nullptr;
}

}  // namespace engine
