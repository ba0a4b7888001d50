/*
 * Converts, reads and changes the dynamic values. Scalars are converted when asked for, and a kind
 * that does not fit gives 0, none or something empty. Documents and arrays are changed through
 * Writable, which refuses none and counts the change so that a running walk can notice it. Copies
 * of a handle share one content, so a change made through one is seen through the others. A
 * document keeps its keys and values in parallel lists that have to grow and shrink together.
 */
#include "core/bon/bon.h"

#include <cmath>
#include <limits>

#include "core/bon/content.h"
#include "core/codec/base64.h"
#include "core/text/number_text.h"
#include "engine/log.h"

namespace game {
namespace {

// Towards zero, at most the target's limits; 0 for what is no number.
template <class Whole>
Whole Truncate(double value) {
  // NaN fails both comparisons below and would reach the cast, which is undefined for it.
  if (std::isnan(value)) return 0;
  // The limit is one above the maximum, 2147483648 for int32_t. It is taken from the minimum
  // because that is a power of two and exact as a double, which the 64-bit maximum is not.
  constexpr double limit = -double(std::numeric_limits<Whole>::min());
  if (value >= limit) return std::numeric_limits<Whole>::max();
  if (value < -limit) return std::numeric_limits<Whole>::min();
  return Whole(value);
}

std::string_view Trim(std::string_view text) {
  constexpr const char* kBlank = " \t\n\v\f\r";
  size_t first = text.find_first_not_of(kBlank);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(kBlank) + 1 - first);
}

template <class Number>
Number WholeOf(const String& text) {
  // The result of ParseNumber is not looked at; starting at 0 gives 0 for text from which it
  // stores nothing.
  Number value = 0;
  ParseNumber(Trim(text), value);
  return value;
}

template <class Number>
Number RealOf(const String& text) {
  Number value = 0;
  std::string_view trimmed = Trim(text);
  if (trimmed.find(',') == trimmed.npos) {
    ParseNumber(trimmed, value);
    return value;
  }
  // Without a full stop or exponent the search gives npos, and min makes the whole text the
  // integer part. For "1,234.5" whole is 5: "1234" is collected and ".5" appended. Commas after
  // that point are left for ParseNumber.
  size_t whole = std::min(trimmed.size(), trimmed.find_first_of(".eE"));
  std::string plain;  // commas group the digits before the full stop
  for (char c : trimmed.substr(0, whole)) {
    if (c != ',') plain += c;
  }
  ParseNumber(plain.append(trimmed.substr(whole)), value);
  return value;
}

// Only empty text, "0" and "false" in any mix of cases count as false. "no" and "00" are true, and
// so is " 0", because blanks are not trimmed here.
bool IsTrue(std::string_view text) {
  auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  std::string_view no = "false";
  bool isFalse = std::equal(text.begin(), text.end(), no.begin(), no.end(),
                            [&](char a, char b) { return lower(a) == b; });
  return !isFalse && text != "0" && !text.empty();
}

template <class Content>
void CheckIndex(const Content& content, int index, int count = 1) {
  int have = int(content.values.size());
  // Subtracting instead of adding index and count avoids an overflow. Of 5 values, index 3 with
  // count 2 passes and count 3 throws; index 5 passes only with count 0.
  if (index < 0 || count < 0 || count > have - index) throw Fault(Concat("index ", index, " of ", have));
}

}  // namespace

BonValue::BonValue(Bytes bytes) : type_(BonValueType::Binary) {
  auto* content = new bon::BinaryContent;
  content->bytes = std::move(bytes);
  // This constructor goes past the protected one that counts the handle, so the first use is set
  // by hand.
  content->uses = 1;
  shared_ = content;
}

// Runs when the last handle goes. Shared has no virtual destructor, so the content must be deleted
// as its real type; the default stands for Binary, the one shared kind left.
void BonValue::Delete() {
  switch (type_) {
    case BonValueType::Document:
      delete static_cast<bon::DocumentContent*>(shared_);
      break;
    case BonValueType::Array:
      delete static_cast<bon::ArrayContent*>(shared_);
      break;
    default:
      delete static_cast<bon::BinaryContent*>(shared_);
  }
}

bool BonValue::AsBoolean() const {
  switch (type_) {
    case BonValueType::Boolean:
    case BonValueType::Int:
    case BonValueType::Long:
      return whole_ != 0;
    case BonValueType::Float:
    case BonValueType::Double:
      return real_ != 0;
    case BonValueType::String:
      return IsTrue(text_);
    // Documents, arrays and byte strings are false even when they hold something.
    default:
      return false;
  }
}

int32_t BonValue::ConvertToInt() const {
  switch (type_) {
    case BonValueType::Float:
    case BonValueType::Double:
      // Cut straight to 32 bits so that large numbers stop at the limit: 3e9 gives 2147483647.
      // Going through AsLong would wrap it to -1294967296.
      return Truncate<int32_t>(real_);
    case BonValueType::String:
      return WholeOf<int32_t>(text_);
    default:
      // A Long keeps its low 32 bits here, so 4294967297 becomes 1.
      return int32_t(AsLong());
  }
}

int64_t BonValue::AsLong() const {
  switch (type_) {
    case BonValueType::Boolean:
    case BonValueType::Int:
    case BonValueType::Long:
      return whole_;
    case BonValueType::Float:
    case BonValueType::Double:
      return Truncate<int64_t>(real_);
    case BonValueType::String:
      return WholeOf<int64_t>(text_);
    default:
      return 0;
  }
}

float BonValue::AsFloat() const {
  switch (type_) {
    case BonValueType::Boolean:
    case BonValueType::Int:
    case BonValueType::Long:
      return float(whole_);
    case BonValueType::Float:
    case BonValueType::Double:
      return float(real_);
    case BonValueType::String:
      return RealOf<float>(text_);
    default:
      return 0;
  }
}

double BonValue::AsDouble() const {
  switch (type_) {
    case BonValueType::Boolean:
    case BonValueType::Int:
    case BonValueType::Long:
      return double(whole_);
    case BonValueType::Float:
    case BonValueType::Double:
      return real_;
    case BonValueType::String:
      return RealOf<double>(text_);
    default:
      return 0;
  }
}

String BonValue::ConvertToString() const {
  std::string text;
  switch (type_) {
    case BonValueType::None:
    case BonValueType::Null:
      return nullptr;
    case BonValueType::Boolean:
      return whole_ ? "true" : "false";
    case BonValueType::Int:
    case BonValueType::Long:
      AppendNumberText(text, whole_);
      return text;
    case BonValueType::Float:
      // Back to float first, so that the text is made for a float; as a double, 0.1f is about
      // 0.100000001490116.
      AppendNumberText(text, float(real_));
      return text;
    case BonValueType::Double:
      AppendNumberText(text, real_);
      return text;
    case BonValueType::Binary:
      return ToBase64(static_cast<bon::BinaryContent*>(shared_)->bytes);
    default:
      // AsString returns a String's own text before coming here, so only documents and arrays
      // reach this.
      return ToJsonString();
  }
}

// Text is taken as Base64. Text that cannot be decoded is logged by its first 40 bytes and gives
// empty bytes, as do the remaining kinds.
Bytes BonValue::AsBinary() const {
  if (IsBinary()) return static_cast<bon::BinaryContent*>(shared_)->bytes;
  Bytes bytes;
  if (IsString() && !FromBase64(text_, bytes)) {
    LogError("text is not Base64: ", text_.view().substr(0, 40));
    bytes.clear();
  }
  return bytes;
}

BonDocument BonValue::AsBonDocument() const {
  BonDocument document = nullptr;
  // Assigned through the base class: the new handle shares the content instead of copying it, so
  // storing into the result changes this value's tree too.
  if (IsBonDocument()) static_cast<BonValue&>(document) = *this;
  return document;
}

BonArray BonValue::AsBonArray() const {
  BonArray array = nullptr;
  if (IsBonArray()) static_cast<BonValue&>(array) = *this;
  return array;
}

// For display: a byte string shows its size, such as "Binary: 12", where AsString would give the
// whole Base64 text.
String BonValue::ToString() const {
  if (!IsBinary()) return AsString();
  return Concat("Binary: ", int64_t(static_cast<bon::BinaryContent*>(shared_)->bytes.size()));
}

BonValue BonValue::operator[](std::string_view name) const {
  const BonValue* found = IsBonDocument() ? static_cast<const BonDocument*>(this)->Find(name) : nullptr;
  return found ? *found : BonValue();
}

BonValue BonValue::operator[](int index) const {
  // Another kind gives none, but a position outside a real array throws in At.
  return IsBonArray() ? static_cast<const BonArray*>(this)->At(index) : BonValue();
}

String BonElement::ToString() const {
  return Concat("\"", name, "\": ", value.ToJsonString());
}

BonDocument::BonDocument() : BonValue(BonValueType::Document, new bon::DocumentContent) {}

BonDocument::BonDocument(std::initializer_list<BonElement> elements) : BonDocument() {
  // A repeated name keeps its last value at its last place: a=1, b=2, a=3 gives b=2, a=3.
  for (const BonElement& element : elements) Set(element.name, element.value);
}

bon::DocumentContent& BonDocument::Writable() {
  if (IsNone()) throw Fault("storing into a document that is none");
  // Counted before the caller has altered anything, so even a Remove that finds no key makes a
  // running walk throw at its next step.
  ++shared_->changes;
  return *static_cast<bon::DocumentContent*>(shared_);
}

void BonDocument::CheckUnchanged(uint32_t changes) const {
  if (Changes() != changes) throw Fault("document changed during a walk");
}

const BonValue* BonDocument::Find(std::string_view name) const {
  // The type must be asked before Content is used: a new none holds a null pointer, and a
  // moved-from one still holds the pointer it gave away.
  if (IsNone()) return nullptr;
  int at = Content()->Find(name);
  return at < 0 ? nullptr : &Content()->values[size_t(at)];
}

int BonDocument::Count() const {
  return IsNone() ? 0 : int(Content()->values.size());
}

BonElement BonDocument::At(int index) const {
  if (IsNone()) throw Fault("element of a document that is none");
  CheckIndex(*Content(), index);
  BonElement element;
  element.name = (*Content()->keys)[index];
  element.value = Content()->values[size_t(index)];
  return element;
}

bool BonDocument::Contains(std::string_view key) const {
  return Find(key) != nullptr;
}

int32_t BonDocument::GetInt(std::string_view name, int32_t defaultValue) const {
  const BonValue* found = Find(name);
  return found ? found->AsInt() : defaultValue;
}
int64_t BonDocument::GetLong(std::string_view name, int64_t defaultValue) const {
  const BonValue* found = Find(name);
  return found ? found->AsLong() : defaultValue;
}
float BonDocument::GetFloat(std::string_view name, float defaultValue) const {
  const BonValue* found = Find(name);
  return found ? found->AsFloat() : defaultValue;
}
double BonDocument::GetDouble(std::string_view name, double defaultValue) const {
  const BonValue* found = Find(name);
  return found ? found->AsDouble() : defaultValue;
}
bool BonDocument::GetBoolean(std::string_view name, bool defaultValue) const {
  const BonValue* found = Find(name);
  return found ? found->AsBoolean() : defaultValue;
}
String BonDocument::GetString(std::string_view name, const String& defaultValue) const {
  const BonValue* found = Find(name);
  return found ? found->AsString() : defaultValue;
}
Bytes BonDocument::GetBinary(std::string_view name, const Bytes& defaultValue) const {
  const BonValue* found = Find(name);
  return found ? found->AsBinary() : defaultValue;
}
BonDocument BonDocument::GetBonDocument(std::string_view name, const BonDocument& defaultValue) const {
  const BonValue* found = Find(name);
  // A key that holds another kind gives none and not defaultValue, so the result may need a test
  // even with a default.
  return found ? found->AsBonDocument() : defaultValue;
}
BonArray BonDocument::GetBonArray(std::string_view name, const BonArray& defaultValue) const {
  const BonValue* found = Find(name);
  return found ? found->AsBonArray() : defaultValue;
}

void BonDocument::Set(const String& name, BonValue value) {
  Store(name, value.IsNone() ? BonValue(nullptr) : std::move(value));
}

void BonDocument::Add(const BonElement& element) {
  Store(element.name, element.value);
}

// Puts the key last. With a, b, c stored, storing a again gives b, c, a.
void BonDocument::Store(const String& name, BonValue value) {
  bon::DocumentContent& content = Writable();
  int at = content.Find(name);
  // The key is already last, so the order holds and only the value changes; the keys are not
  // touched.
  if (at >= 0 && at == Count() - 1) {
    content.values.back() = std::move(value);
    return;
  }
  bon::Keys& keys = content.OwnKeys();
  if (at >= 0) {
    keys.RemoveAt(at);
    content.values.erase(content.values.begin() + at);
  }
  // A none name is stored as the empty key.
  keys.Append(name.IsNone() ? String("") : name);
  content.values.push_back(std::move(value));
}

void BonDocument::Remove(std::string_view name) {
  bon::DocumentContent& content = Writable();
  int at = content.Find(name);
  if (at < 0) return;
  content.OwnKeys().RemoveAt(at);
  content.values.erase(content.values.begin() + at);
}

// The returned handle shares its content with the stored one, so filling it fills this tree. A
// value of another kind under the name is replaced. On a none document the lookup finds nothing
// and Set throws.
BonDocument BonDocument::EnsureBonDocument(const String& name) {
  BonDocument document = GetBonDocument(name);
  if (document.IsNone()) {
    document = BonDocument();
    Set(name, document);
  }
  return document;
}

BonArray::BonArray() : BonValue(BonValueType::Array, new bon::ArrayContent) {}

BonArray::BonArray(std::initializer_list<BonValue> values) : BonArray() {
  for (const BonValue& value : values) Add(value);
}

bon::ArrayContent& BonArray::Writable() {
  if (IsNone()) throw Fault("storing into an array that is none");
  ++shared_->changes;
  return *static_cast<bon::ArrayContent*>(shared_);
}

void BonArray::CheckUnchanged(uint32_t changes) const {
  if (Changes() != changes) throw Fault("array changed during a walk");
}

int BonArray::Count() const {
  return IsNone() ? 0 : int(Content()->values.size());
}

BonValue BonArray::At(int index) const {
  if (IsNone()) throw Fault("element of an array that is none");
  CheckIndex(*Content(), index);
  return Content()->values[size_t(index)];
}

void BonArray::Set(int index, BonValue value) {
  auto& values = Writable().values;
  // Tested before the cast to size_t, which would turn a negative index into a huge size.
  if (index < 0) throw Fault(Concat("index ", index));
  // Set(4, x) on two values makes five, with null at 2 and 3. The nullptr matters: default values
  // would be none, which containers do not store.
  if (size_t(index) >= values.size()) values.resize(size_t(index) + 1, nullptr);
  values[size_t(index)] = value.IsNone() ? BonValue(nullptr) : std::move(value);
}

void BonArray::Add(BonValue value) {
  Writable().values.push_back(value.IsNone() ? BonValue(nullptr) : std::move(value));
}

void BonArray::RemoveRange(int index, int count) {
  auto& values = Writable().values;
  // Checked first because erasing past the end is undefined. A count of 0 removes nothing; index 1
  // with count 2 leaves the first and last of four values.
  CheckIndex(*Content(), index, count);
  values.erase(values.begin() + index, values.begin() + index + count);
}

}  // namespace game
