// Gzip, LZMA and entries of zip archives.
//
// Data that is cut off, damaged or larger than allowed throws a CodecError: nothing partial counts as whole.
#pragma once

#include <memory>

#include "core/codec/stream.h"

namespace game {

// Writes one gzip member for each Write, so use it for one.
class GZipOutputStream : public Stream {
 public:
  explicit GZipOutputStream(Stream& outStream, int level = 9) : outStream_(outStream), level_(level) {}
  void Write(const uint8_t* bytes, size_t count) override;
  int64_t Length() const override { return outStream_.Length(); }
  int64_t Position() const override { return outStream_.Position(); }

 private:
  Stream& outStream_;
  int level_;
};

// Reads one gzip member. Length and Position are those of the packed side.
class GZipInputStream : public Stream {
 public:
  explicit GZipInputStream(Stream& inStream);
  ~GZipInputStream() override;
  size_t Read(uint8_t* buffer, size_t count) override;
  int64_t Length() const override { return inStream_.Length(); }
  int64_t Position() const override { return inStream_.Position(); }

 private:
  struct State;
  Stream& inStream_;
  std::unique_ptr<State> state_;
};

// LZMA data that begins with a header of 13 bytes: 5 of properties, then the unpacked length.
class LzmaInputStream : public Stream {
 public:
  explicit LzmaInputStream(Stream& inStream);
  ~LzmaInputStream() override;
  size_t Read(uint8_t* buffer, size_t count) override;
  int64_t Length() const override { return oLen_; }
  int64_t Position() const override { return oPos_; }

 private:
  struct State;
  Stream& inStream_;
  std::unique_ptr<State> state_;
  int64_t oLen_ = 0, oPos_ = 0;
};

class ZipFileInputStream : public Stream {
 public:
  ZipFileInputStream(const std::string& archive, const std::string& entry);
  ~ZipFileInputStream() override;
  size_t Read(uint8_t* buffer, size_t count) override;
  int64_t Length() const override { return oLen_; }
  int64_t Position() const override { return oPos_; }

 private:
  struct State;
  std::unique_ptr<State> state_;
  int64_t oLen_ = 0, oPos_ = 0;
};

constexpr int64_t kMaxUnpacked = 512 << 20;

struct GZip {
  static Bytes Compress(const Bytes& bytes);
  static Bytes Decompress(Bytes bytes, int64_t maxBytes = kMaxUnpacked);
};

struct Lzma {
  static Bytes Decompress(Bytes bytes, int64_t maxBytes = kMaxUnpacked);
  static void Decompress(Stream& input, Stream& output, int64_t maxBytes = kMaxUnpacked);
};

}  // namespace game
