// Templates of panels, widgets and objects, and scenes: text files under content/, found by path.
//
//   Ref<Template> seed = Load<Template>("UI/MessageBox/MessageBox.prefab");
//   auto* box = seed->Copy(parent)->Get<MessageBox>();
//
// docs/templates.md describes the format. A template is read when it is first used, so that templates may
// name each other.
#pragma once

#include <string>
#include <vector>

#include "engine/resource/resource.h"
#include "engine/tree/node.h"

namespace engine {

class Template : public Resource {
  TYPE(Template, Resource)
  ~Template() override;

  // The loaded nodes themselves, for reading sizes and the like: not live, never to be changed. One for a
  // template, any number for a scene; none when the file held nothing sound.
  Node* Root();
  const std::vector<Node*>& Roots();
  // A live copy of the root below `parent`; without one it stays loose. None when there is no root.
  Node* Copy(Node* parent);

  std::string text;

 private:
  void Build();
  bool built_ = false;
  std::vector<Node*> roots_;
};

}  // namespace engine
