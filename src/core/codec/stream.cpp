#include "core/codec/stream.h"

#include <algorithm>
#include <cerrno>
#include <cstring>

namespace game {

size_t Stream::Read(uint8_t*, size_t) {
  throw CodecError("This stream is only written");
}

void Stream::Write(const uint8_t*, size_t) {
  throw CodecError("This stream is only read");
}

size_t MemoryStream::Read(uint8_t* buffer, size_t count) {
  count = std::min(count, bytes_.size() - at_);
  std::copy_n(bytes_.begin() + ptrdiff_t(at_), count, buffer);
  at_ += count;
  return count;
}

FileStream::FileStream(const std::string& path, Mode mode)
    : path_(path), file_(fopen(path.c_str(), mode == Mode::Read ? "rbe" : "wbe"), &fclose) {
  if (!file_) Fail("open");
  if (mode == Mode::Write) return;
  if (fseeko(file_.get(), 0, SEEK_END) != 0) Fail("read");
  length_ = ftello(file_.get());
  rewind(file_.get());
}

size_t FileStream::Read(uint8_t* buffer, size_t count) {
  size_t got = fread(buffer, 1, count, file_.get());
  if (ferror(file_.get())) Fail("read");
  at_ += int64_t(got);
  return got;
}

void FileStream::Write(const uint8_t* bytes, size_t count) {
  if (fwrite(bytes, 1, count, file_.get()) != count) Fail("write");
  at_ += int64_t(count);
  length_ = at_;
}

void FileStream::Close() {
  if (file_ && fclose(file_.release()) != 0) Fail("write");
}

void FileStream::Fail(const char* what) const {
  throw CodecError(std::string("cannot ") + what + " " + path_ + ": " + strerror(errno));
}

}  // namespace game
