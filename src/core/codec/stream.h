// Bytes that are read or written piece by piece.
#pragma once

#include <cstdio>
#include <memory>
#include <string>

#include "core/codec/codec_error.h"
#include "engine/object/value_type.h"

namespace game {

// Each stream works one way; the other one throws.
class Stream {
 public:
  virtual ~Stream() = default;
  virtual size_t Read(uint8_t* buffer, size_t count);  // fewer than asked only at the end
  virtual void Write(const uint8_t* bytes, size_t count);
  virtual int64_t Length() const = 0;
  virtual int64_t Position() const = 0;
};

class MemoryStream : public Stream {
 public:
  MemoryStream() = default;
  explicit MemoryStream(Bytes bytes) : bytes_(std::move(bytes)) {}
  size_t Read(uint8_t* buffer, size_t count) override;
  void Write(const uint8_t* bytes, size_t count) override {
    bytes_.insert(bytes_.end(), bytes, bytes + count);
  }
  int64_t Length() const override { return int64_t(bytes_.size()); }
  int64_t Position() const override { return int64_t(at_); }
  const Bytes& ToArray() const { return bytes_; }
  Bytes Take() { return std::move(bytes_); }

 private:
  Bytes bytes_;
  size_t at_ = 0;
};

// Throws a CodecError when the file cannot be opened, read or written whole.
class FileStream : public Stream {
 public:
  enum class Mode { Read, Write };
  FileStream(const std::string& path, Mode mode);
  size_t Read(uint8_t* buffer, size_t count) override;
  void Write(const uint8_t* bytes, size_t count) override;
  int64_t Length() const override { return length_; }
  int64_t Position() const override { return at_; }
  void Close();  // a full disk may show itself only here

 private:
  [[noreturn]] void Fail(const char* what) const;
  std::string path_;
  std::unique_ptr<FILE, int (*)(FILE*)> file_;
  int64_t length_ = 0, at_ = 0;
};

}  // namespace game
