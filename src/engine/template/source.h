// The text of templates, scenes and pieces, read into lines that form a tree. See docs/templates.md.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct TemplateProperty {
  std::string key, value;
};

struct TemplateLine {
  int number = 0;                  // in its file
  std::string name;                // of the node; or a path, for a line that begins with "@"
  bool refersToExisting = false;   // "@path": sets what a piece already made
  std::vector<std::string> kinds;  // pieces and components
  std::vector<TemplateProperty> properties;
  std::vector<TemplateLine> children;

  const std::string* Find(std::string_view key) const;
};

struct TemplateSource {
  std::vector<TemplateLine> lines;
  std::vector<std::string> errors;  // "line 12: ..."
};

TemplateSource ReadTemplateSource(std::string_view text);

// Puts the values of a piece's parameters in place of "$name" in all names and values below.
void FillParameters(TemplateLine& line, const std::vector<TemplateProperty>& parameters);

}  // namespace engine
