// Bytes with big-endian numbers: the binary Bon form and everything that the servers send in it.
#pragma once

#include <stdexcept>
#include <string_view>

#include "core/game.h"
#include "engine/object/string.h"
#include "engine/object/value_type.h"

namespace game {

class DataWriter {
 public:
  // The type of the argument decides the size: an int takes four bytes, a bool one. The bits go
  // out from the top byte down, so a uint16_t of 0x1234 becomes 12 34.
  template <class T>
    requires std::is_arithmetic_v<T>
  void Write(T value) {
    using Bits = std::conditional_t<
        sizeof(T) == 8, uint64_t,
        std::conditional_t<sizeof(T) == 4, uint32_t, std::conditional_t<sizeof(T) == 2, uint16_t, uint8_t>>>;
    Bits bits = __builtin_bit_cast(Bits, value);
    for (int shift = int(sizeof(T)) * 8 - 8; shift >= 0; shift -= 8) bytes_.push_back(uint8_t(bits >> shift));
  }
  void Write(std::string_view text) {  // its length first
    Write7BitEncodedInt(uint32_t(text.size()));
    WriteUTF(text);
  }
  // Writes no length, so the reading side must know the count from elsewhere.
  void WriteUTF(std::string_view text) { bytes_.insert(bytes_.end(), text.begin(), text.end()); }
  void WriteBytes(const uint8_t* bytes, size_t count) { bytes_.insert(bytes_.end(), bytes, bytes + count); }
  // Seven bits to a byte, lowest first, with the top bit set while more follow: 300 becomes AC 02,
  // and values up to 127 take one byte.
  void Write7BitEncodedInt(uint32_t value) {
    for (; value >= 0x80; value >>= 7) bytes_.push_back(uint8_t(value | 0x80));
    bytes_.push_back(uint8_t(value));
  }
  const Bytes& ToArray() const { return bytes_; }
  // Moves the bytes out, so the writer is finished after this.
  Bytes Take() { return std::move(bytes_); }

 private:
  Bytes bytes_;
};

// Every read past the end throws a std::runtime_error. Lengths are checked against what is left.
class DataReader {
 public:
  // Keeps only pointers: the bytes must outlive the reader and the views that ReadBytes and
  // ReadText return.
  DataReader(const uint8_t* bytes, size_t count) : begin_(bytes), at_(bytes), end_(bytes + count) {}
  explicit DataReader(const Bytes& bytes) : DataReader(bytes.data(), bytes.size()) {}

  size_t Position() const { return size_t(at_ - begin_); }
  size_t Left() const { return size_t(end_ - at_); }

  uint8_t ReadByte() { return *Need(1); }
  bool ReadBoolean() { return ReadByte() != 0; }
  int16_t ReadInt16() { return Read<int16_t, uint16_t>(); }
  int32_t ReadInt32() { return Read<int32_t, uint32_t>(); }
  int64_t ReadInt64() { return Read<int64_t, uint64_t>(); }
  uint16_t ReadUInt16() { return Read<uint16_t, uint16_t>(); }
  uint32_t ReadUInt32() { return Read<uint32_t, uint32_t>(); }
  uint64_t ReadUInt64() { return Read<uint64_t, uint64_t>(); }
  float ReadSingle() { return Read<float, uint32_t>(); }
  double ReadDouble() { return Read<double, uint64_t>(); }
  std::string_view ReadBytes(size_t count) { return {reinterpret_cast<const char*>(Need(count)), count}; }
  std::string_view ReadText() { return ReadBytes(Read7BitEncodedInt()); }  // its length first; as it stands
  String ReadString();                                                     // the same, repaired
  String ReadUTF(size_t count);
  uint32_t Read7BitEncodedInt();

 private:
  // Compares with what is left before adding, so a huge count cannot carry the pointer past the
  // end. When it throws, the position has not moved.
  const uint8_t* Need(size_t count) {
    if (count > Left()) throw std::runtime_error("end of data");
    at_ += count;
    return at_ - count;
  }
  template <class T, class Bits>
  T Read() {
    const uint8_t* bytes = Need(sizeof(T));
    Bits bits = 0;
    // Each byte pushes the earlier ones up, so the first ends on top, whatever the byte order of
    // the machine.
    for (size_t i = 0; i < sizeof(T); ++i) bits = Bits(bits << 8 | bytes[i]);
    return __builtin_bit_cast(T, bits);
  }
  const uint8_t *begin_, *at_, *end_;
};

}  // namespace game
