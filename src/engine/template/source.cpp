/*
 * Turns indented text into a tree of lines and later fills parameters into it. ReadTemplateSource
 * cuts the text up, ReadLine sorts the words that Words delivers into name, kinds and properties,
 * and indentation alone decides whose child a line becomes. A faulty line leaves a message in
 * errors and is left out, while reading goes on with the next.
 */
#include "engine/template/source.h"

#include <algorithm>

#include "engine/object/string.h"

namespace engine {
namespace {

// Reads one line's words; a value may be quoted as a whole or in part.
class Words {
 public:
  explicit Words(std::string_view text) : text_(text) {}

  // Returns false at the end of the text or at a "#" that begins a word; inside a word, as in a#b,
  // it is an ordinary character. Quotes are dropped and only protect what they enclose: text="a b"
  // gives the one word text=a b.
  bool Next(std::string& word, bool& quoted) {
    while (at_ < text_.size() && text_[at_] == ' ') ++at_;
    if (at_ == text_.size() || (text_[at_] == '#' && (at_ == 0 || text_[at_ - 1] == ' '))) return false;
    word.clear();
    quoted = false;
    bool inside = false;
    for (; at_ < text_.size() && (inside || text_[at_] != ' '); ++at_) {
      char c = text_[at_];
      if (c == '"') {
        inside = !inside;
        quoted = true;
      } else if (c == '\\' && inside && at_ + 1 < text_.size()) {
        // Inside quotes a backslash takes the next character as it is, so \" does not close the
        // quote; only \n becomes a line break.
        c = text_[++at_];
        word += c == 'n' ? '\n' : c;
      } else {
        word += c;
      }
    }
    open_ = open_ || inside;
    return true;
  }
  bool HasOpenQuote() const { return open_; }

 private:
  std::string_view text_;
  size_t at_ = 0;
  bool open_ = false;
};

// A key is letters, digits, dots; what follows the first "=" is the value.
size_t KeyEnd(std::string_view word) {
  size_t at = word.find('=');
  return at == 0 ? std::string_view::npos : at;
}

bool ReadLine(std::string_view text, TemplateLine& line, std::string& error) {
  Words words(text);
  std::string word;
  bool quoted = false;
  if (!words.Next(word, quoted)) return false;
  if (word.starts_with('@')) {
    line.refersToExisting = true;
    line.name = word.substr(1);
    if (line.name.ends_with(':')) line.name.pop_back();
  } else if (word == "+") {
    line.name = "+";
  } else if (word.ends_with(':')) {
    line.name = word.substr(0, word.size() - 1);
  } else {
    error = "a line begins with \"name:\", \"+\" or \"@path\"";
    return false;
  }
  while (words.Next(word, quoted)) {
    size_t equals = KeyEnd(word);
    if (equals != std::string::npos) {
      line.properties.push_back({word.substr(0, equals), word.substr(equals + 1)});
    } else if (line.properties.empty()) {
      // Kinds stand before the first property; after it, a word without a key is an error.
      line.kinds.push_back(word);
    } else {
      error = Concat("\"", word, "\" is no key=value");
      return false;
    }
  }
  if (words.HasOpenQuote()) error = "a quote is not closed";
  return error.empty();
}

}  // namespace

const std::string* TemplateLine::Find(std::string_view key) const {
  for (auto& property : properties) {
    if (property.key == key) return &property.value;
  }
  return nullptr;
}

TemplateSource ReadTemplateSource(std::string_view text) {
  TemplateSource source;
  struct Open {
    int indent;
    std::vector<TemplateLine>* siblings;
  };
  // The chain of lines above the current one, outermost first. The entry with -1 is never popped,
  // since indents start at 0.
  std::vector<Open> open{{-1, nullptr}};
  int number = 0;
  while (!text.empty()) {
    // Blank lines and comments count too, so that the number fits the file.
    ++number;
    size_t end = std::min(text.find('\n'), text.size());
    std::string_view raw = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    if (raw.ends_with('\r')) raw.remove_suffix(1);
    size_t indent = raw.find_first_not_of(' ');
    if (indent == std::string_view::npos || raw[indent] == '#') continue;
    TemplateLine line;
    line.number = number;
    std::string error;
    if (raw[indent] == '\t') error = "tabs do not indent";
    if (error.empty() && ReadLine(raw.substr(indent), line, error)) {
      while (open.back().indent >= int(indent)) open.pop_back();
      // An open parent is the last of its siblings, and their list grows only after that parent
      // was popped, so the pointers on the stack stay valid. With indents 0, 4, 2 the third line
      // pops the second and becomes another child of the first.
      auto& siblings = open.size() == 1 ? source.lines : open.back().siblings->back().children;
      siblings.push_back(std::move(line));
      open.push_back({int(indent), &siblings});
    } else if (!error.empty()) {
      source.errors.push_back(Concat("line ", number, ": ", error));
    }
  }
  return source;
}

static void Fill(std::string& text, const std::vector<TemplateProperty>& parameters) {
  for (size_t at = text.find('$'); at != std::string::npos; at = text.find('$', at)) {
    const TemplateProperty* longest = nullptr;  // "$text" must not be taken for "$te"
    for (auto& parameter : parameters) {
      if (text.compare(at + 1, parameter.key.size(), parameter.key) != 0) continue;
      if (!longest || parameter.key.size() > longest->key.size()) longest = &parameter;
    }
    if (!longest) {
      ++at;
      continue;
    }
    text.replace(at, longest->key.size() + 1, longest->value);
    // Goes on behind the inserted value, so a "$" in it is not filled again and cannot make the
    // loop endless.
    at += longest->value.size();
  }
}

void FillParameters(TemplateLine& line, const std::vector<TemplateProperty>& parameters) {
  Fill(line.name, parameters);
  for (auto& kind : line.kinds) Fill(kind, parameters);
  for (auto& property : line.properties) Fill(property.value, parameters);
  for (auto& child : line.children) FillParameters(child, parameters);
}

}  // namespace engine
