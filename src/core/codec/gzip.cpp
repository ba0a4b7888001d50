#include <zlib.h>

#include "core/codec/compression.h"

namespace game {
namespace {

constexpr size_t kBufferSize = 512 << 10;
constexpr int kGzip = 15 + 16;  // the largest window, with gzip's header

}  // namespace

void GZipOutputStream::Write(const uint8_t* bytes, size_t count) {
  z_stream gz{};
  if (deflateInit2(&gz, level_, Z_DEFLATED, kGzip, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw CodecError("gz创建出错");
  std::unique_ptr<z_stream, int (*)(z_stream*)> guard(&gz, &deflateEnd);
  Bytes buffer(kBufferSize);
  int result = Z_OK;
  while (result != Z_STREAM_END) {
    if (gz.avail_in == 0 && count > 0) {
      gz.next_in = const_cast<uint8_t*>(bytes);
      gz.avail_in = uInt(std::min(count, size_t(1) << 30));
      bytes += gz.avail_in;
      count -= gz.avail_in;
    }
    gz.next_out = buffer.data();
    gz.avail_out = uInt(buffer.size());
    result = deflate(&gz, count == 0 ? Z_FINISH : Z_NO_FLUSH);
    if (result != Z_OK && result != Z_STREAM_END) throw CodecError("gz压缩错误");
    outStream_.Write(buffer.data(), buffer.size() - gz.avail_out);
  }
}

struct GZipInputStream::State {
  z_stream gz{};
  Bytes buffer = Bytes(kBufferSize);
  bool ended = false;
  ~State() { inflateEnd(&gz); }
};

GZipInputStream::GZipInputStream(Stream& inStream) : inStream_(inStream), state_(new State) {
  if (inflateInit2(&state_->gz, kGzip) != Z_OK) throw CodecError("gz创建出错");
}

GZipInputStream::~GZipInputStream() = default;

size_t GZipInputStream::Read(uint8_t* buffer, size_t count) {
  z_stream& gz = state_->gz;
  gz.next_out = buffer;
  gz.avail_out = uInt(count);
  while (gz.avail_out > 0 && !state_->ended) {
    if (gz.avail_in == 0) {
      gz.next_in = state_->buffer.data();
      gz.avail_in = uInt(inStream_.Read(state_->buffer.data(), state_->buffer.size()));
      if (gz.avail_in == 0) throw CodecError("gz解压数据错误");  // cut off
    }
    int result = inflate(&gz, Z_NO_FLUSH);
    if (result != Z_OK && result != Z_STREAM_END) throw CodecError("gz解压数据错误");
    state_->ended = result == Z_STREAM_END;
  }
  return count - gz.avail_out;
}

Bytes GZip::Compress(const Bytes& bytes) {
  MemoryStream packed;
  GZipOutputStream(packed).Write(bytes.data(), bytes.size());
  return packed.Take();
}

Bytes GZip::Decompress(Bytes bytes, int64_t maxBytes) {
  MemoryStream packed(std::move(bytes));
  GZipInputStream input(packed);
  Bytes out, piece(64 << 10);
  while (size_t got = input.Read(piece.data(), piece.size())) {
    if (int64_t(out.size() + got) > maxBytes) throw CodecError("gz解压数据错误");
    out.insert(out.end(), piece.begin(), piece.begin() + ptrdiff_t(got));
  }
  return out;
}

}  // namespace game
