// What documents and arrays hold, for the readers, the writers and the object mapping.
#pragma once

#include <memory>
#include <vector>

#include "core/bon/bon.h"

namespace game::bon {

// Fast, and different in each run, so that nobody can prepare texts that collide.
uint64_t HashText(std::string_view text);

// The keys of a document in order. The rows of a table share one: a document that changes its keys takes a
// copy first.
class Keys {
 public:
  int Count() const { return int(names_.size()); }
  const String& operator[](int index) const { return names_[size_t(index)]; }
  const std::vector<String>& Names() const { return names_; }
  int Find(std::string_view name) const;    // -1 when absent
  void Append(String name);                 // must be absent
  bool ArePlain() const { return plain_; }  // JSON text has each as it is
  void RemoveAt(int index);

 private:
  static constexpr int kFew = 8;  // a walk is faster
  void Index();
  void Place(int index);

  std::vector<String> names_;
  std::vector<uint32_t> slots_;  // by hash: 1 + position, 0 for free; none while there are few names
  uint32_t used_ = 0;            // slots that are not free
  bool plain_ = true;
};

struct DocumentContent : Shared {
  std::shared_ptr<Keys> keys;  // may be null while there are none
  std::vector<BonValue> values;

  int Find(std::string_view name) const { return keys ? keys->Find(name) : -1; }
  Keys& OwnKeys() {
    if (!keys) {
      keys = std::make_shared<Keys>();
    } else if (keys.use_count() > 1) {
      keys = std::make_shared<Keys>(*keys);
    }
    return *keys;
  }
};

struct ArrayContent : Shared {
  std::vector<BonValue> values;
};

struct BinaryContent : Shared {
  Bytes bytes;
};

// Puts together what a reader reads. Documents with the same keys share them.
class Builder {
 public:
  class Open {
    friend class Builder;
    size_t firstValue, firstKey;
    int count = 0;
    const Keys* guess = nullptr;  // while all keys so far are its first ones
    uint32_t guessed;
  };

  Open Begin() const {
    Open open;
    open.firstValue = values_.size();
    open.firstKey = names_.size();
    return open;
  }
  void Key(Open& open, std::string_view name);  // then Value, then the next key
  // Instead of Key, when the JSON text goes on with the key that documents of this kind have here: its
  // length, else 0.
  size_t TakeExpectedKey(Open& open, std::string_view json);
  void Value(BonValue value) { values_.push_back(std::move(value)); }
  BonDocument EndDocument(Open& open);
  BonArray EndArray(Open& open);

 private:
  void LeaveGuess(Open& open);
  std::shared_ptr<Keys> FindOrMakeKeys(Open& open);  // null when a key is there twice
  std::vector<BonValue> TakeValues(size_t first);

  std::vector<BonValue> values_;  // of all open documents and arrays
  std::vector<String> names_;     // of the open documents that follow no guess
  std::vector<std::shared_ptr<Keys>> made_;
  uint32_t last_ = 0;  // place in made_ of those that the latest document has
  // Met lately, by hash: texts of names; places in made_, by the first name and by all.
  std::vector<String> texts_ = std::vector<String>(1024);
  uint32_t byFirst_[256] = {}, byAll_[256] = {};
};

// Documents and arrays inside each other, at most: the readers and the destructor descend.
constexpr int kMaxDepth = 512;

}  // namespace game::bon
