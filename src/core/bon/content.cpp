/*
 * Keeps the ordered keys of documents and puts documents and arrays together from a reader's
 * calls, with one key list shared by documents whose keys match. Builder holds the values and
 * names of all that is still open on two stacks; an Open marks where its part begins, so inner
 * documents and arrays must end before outer ones. Keys are first compared with those of a
 * finished document, and names are stored only once that guess fails. At the end a list is found
 * or made, and the values move off the stack.
 */
#include "core/bon/content.h"

#include <cstring>

namespace game::bon {

uint64_t HashText(std::string_view text) {
  static const uint64_t seed = uint64_t(reinterpret_cast<uintptr_t>(&seed)) * 0x9E3779B97F4A7C15u;
  auto mix = [](uint64_t a, uint64_t b) {
    auto product = (unsigned __int128)a * b;
    return uint64_t(product) ^ uint64_t(product >> 64);
  };
  // The length goes in because zero bytes at the front of the last few would not change the final
  // word.
  uint64_t hash = seed ^ text.size();
  const char* at = text.data();
  size_t left = text.size();
  for (; left >= 8; at += 8, left -= 8) {
    uint64_t word;
    std::memcpy(&word, at, 8);
    hash = mix(hash ^ word, 0xE7037ED1A0B428DBu);
  }
  uint64_t word = 0;
  for (; left; --left) word = word << 8 | (unsigned char)*at++;
  return mix(hash ^ word, 0x8EBC6AF09C88C6E3u);
}

int Keys::Find(std::string_view name) const {
  if (slots_.empty()) {
    for (size_t i = 0; i < names_.size(); ++i) {
      if (names_[i].view() == name) return int(i);
    }
    return -1;
  }
  size_t mask = slots_.size() - 1;
  // Ends at a free slot, and there is one, since Append and Index leave at least half of the table
  // free.
  for (size_t slot = HashText(name) & mask; slots_[slot]; slot = (slot + 1) & mask) {
    uint32_t at = slots_[slot] - 1;
    if (at < names_.size() && names_[at].view() == name) return int(at);
  }
  return -1;
}

void Keys::Append(String name) {
  plain_ &= name.view().find_first_of("\"\\") == std::string_view::npos;
  names_.push_back(std::move(name));
  if (slots_.empty() && names_.size() <= kFew) return;
  // used_ includes the marks of removed names, so a table full of those is rebuilt too. An empty
  // table also goes this way: the ninth name makes one of 32 slots.
  if ((used_ + 1) * 2 > slots_.size()) {
    Index();
  } else {
    Place(Count() - 1);
  }
}

void Keys::Index() {
  size_t size = 32;
  while (size < names_.size() * 3) size *= 2;
  slots_.assign(size, 0);
  used_ = 0;
  for (int i = 0; i < Count(); ++i) Place(i);
}

void Keys::Place(int index) {
  size_t mask = slots_.size() - 1;
  size_t slot = HashText(names_[size_t(index)].view()) & mask;
  while (slots_[slot]) slot = (slot + 1) & mask;
  slots_[slot] = uint32_t(index) + 1;
  ++used_;
}

// Later positions move down: for index 2 the slot with 3 gets the mark, and a 4 becomes 3. The
// mark still counts in used_ until Index builds the table anew.
void Keys::RemoveAt(int index) {
  names_.erase(names_.begin() + index);
  constexpr uint32_t kRemoved = UINT32_MAX;  // a search goes on past it
  uint32_t removed = uint32_t(index) + 1;
  for (uint32_t& slot : slots_) {
    if (slot == removed) {
      slot = kRemoved;
    } else if (slot > removed && slot != kRemoved) {
      --slot;
    }
  }
}

void Builder::Key(Open& open, std::string_view name) {
  if (open.count == 0) {
    uint32_t place = byFirst_[HashText(name) % 256];
    // The plain pointer stays good while made_ grows: the Keys do not move, and made_ keeps them
    // alive.
    if (place) open.guess = made_[place - 1].get(), open.guessed = place - 1;
  }
  if (open.guess) {
    if (open.count < open.guess->Count() && (*open.guess)[open.count].view() == name) {
      ++open.count;
      return;
    }
    LeaveGuess(open);
  }
  String& text = texts_[HashText(name) % texts_.size()];
  if (text.IsNone() || text.view() != name) text = String(name);
  names_.push_back(text);
  ++open.count;
}

size_t Builder::TakeExpectedKey(Open& open, std::string_view json) {
  if (open.count == 0 && last_ < made_.size()) open.guess = made_[last_].get(), open.guessed = last_;
  if (open.guess && open.count < open.guess->Count() && open.guess->ArePlain()) {
    std::string_view name = (*open.guess)[open.count].view();
    // An empty name is left to Key, since 0 means no match.
    if (!name.empty() && json.size() > name.size() && json[name.size()] == '"' && json.starts_with(name)) {
      ++open.count;
      return name.size();
    }
  }
  if (open.count == 0) open.guess = nullptr;
  return 0;
}

void Builder::LeaveGuess(Open& open) {
  const auto& names = open.guess->Names();
  // Inner documents have cut off their names by now, so these land at open.firstKey.
  names_.insert(names_.end(), names.begin(), names.begin() + open.count);
  open.guess = nullptr;
}

std::shared_ptr<Keys> Builder::FindOrMakeKeys(Open& open) {
  if (open.guess && open.guess->Count() == open.count) return made_[last_ = open.guessed];
  if (open.guess) LeaveGuess(open);
  auto first = names_.begin() + ptrdiff_t(open.firstKey);
  size_t hash = size_t(open.count);
  // Addresses stand in for the texts: a wrong hit fails the comparison below, and a miss only
  // makes another list.
  for (auto name = first; name != names_.end(); ++name) hash = hash * 31 + uintptr_t(name->c_str()) / 16;
  uint32_t& known = byAll_[hash % 256];
  uint32_t& startsLike = byFirst_[HashText(first->view()) % 256];
  if (known &&
      std::equal(first, names_.end(), made_[known - 1]->Names().begin(), made_[known - 1]->Names().end())) {
    startsLike = known;
    return made_[last_ = known - 1];
  }
  auto keys = std::make_shared<Keys>();
  for (auto name = first; name != names_.end(); ++name) {
    if (keys->Find(name->view()) >= 0) return nullptr;
    keys->Append(*name);
  }
  made_.push_back(keys);
  last_ = uint32_t(made_.size() - 1);
  known = startsLike = last_ + 1;
  return keys;
}

std::vector<BonValue> Builder::TakeValues(size_t first) {
  std::vector<BonValue> taken(std::make_move_iterator(values_.begin() + ptrdiff_t(first)),
                              std::make_move_iterator(values_.end()));
  values_.resize(first);
  return taken;
}

BonDocument Builder::EndDocument(Open& open) {
  BonDocument document;
  if (open.count == 0) return document;
  if (auto keys = FindOrMakeKeys(open)) {
    document.Content()->keys = std::move(keys);
    document.Content()->values = TakeValues(open.firstValue);
  } else {
    for (int i = 0; i < open.count; ++i) {
      document.Set(names_[open.firstKey + size_t(i)], std::move(values_[open.firstValue + size_t(i)]));
    }
    values_.resize(open.firstValue);
  }
  names_.resize(open.firstKey);
  return document;
}

BonArray Builder::EndArray(Open& open) {
  BonArray array;
  array.Content()->values = TakeValues(open.firstValue);
  return array;
}

}  // namespace game::bon
