#include <lzma.h>

#include <algorithm>

#include "core/codec/compression.h"

namespace game {
namespace {

constexpr size_t kHeaderSize = 13;
constexpr uint64_t kMaxDictionary = 128 << 20;

}  // namespace

struct LzmaInputStream::State {
  lzma_stream lzma = LZMA_STREAM_INIT;
  Bytes buffer = Bytes(512 << 10);
  ~State() { lzma_end(&lzma); }
};

LzmaInputStream::LzmaInputStream(Stream& inStream) : inStream_(inStream), state_(new State) {
  uint8_t* header = state_->buffer.data();
  if (inStream_.Read(header, kHeaderSize) < kHeaderSize) throw CodecError("数据长度不够");
  for (int i = 7; i >= 0; --i) oLen_ = oLen_ << 8 | header[5 + i];
  lzma_stream& lzma = state_->lzma;
  if (oLen_ < 0 || lzma_alone_decoder(&lzma, kMaxDictionary) != LZMA_OK) throw CodecError("数据头错误");
  lzma.next_in = header;
  lzma.avail_in = kHeaderSize;
  // The decoder looks at the header as soon as it may write.
  uint8_t none;
  lzma.next_out = &none;
  lzma.avail_out = 0;
  lzma_ret result = lzma_code(&lzma, LZMA_RUN);
  if (result != LZMA_OK && result != LZMA_STREAM_END) throw CodecError("数据头错误");
}

LzmaInputStream::~LzmaInputStream() = default;

size_t LzmaInputStream::Read(uint8_t* buffer, size_t count) {
  count = size_t(std::min<int64_t>(int64_t(count), oLen_ - oPos_));
  lzma_stream& lzma = state_->lzma;
  lzma.next_out = buffer;
  lzma.avail_out = count;
  while (lzma.avail_out > 0) {
    if (lzma.avail_in == 0) {
      lzma.next_in = state_->buffer.data();
      lzma.avail_in = inStream_.Read(state_->buffer.data(), state_->buffer.size());
      if (lzma.avail_in == 0) throw CodecError("解压数据错误");  // cut off
    }
    lzma_ret result = lzma_code(&lzma, LZMA_RUN);
    bool early = result == LZMA_STREAM_END && lzma.avail_out > 0;
    if (early || (result != LZMA_OK && result != LZMA_STREAM_END)) throw CodecError("解压数据错误");
  }
  oPos_ += int64_t(count);
  return count;
}

void Lzma::Decompress(Stream& input, Stream& output, int64_t maxBytes) {
  LzmaInputStream lzma(input);
  if (lzma.Length() > maxBytes) throw CodecError("数据头错误");
  Bytes piece(64 << 10);
  while (size_t got = lzma.Read(piece.data(), piece.size())) output.Write(piece.data(), got);
}

Bytes Lzma::Decompress(Bytes bytes, int64_t maxBytes) {
  // Room grows with what really comes: the header may announce anything.
  int64_t room = std::max<int64_t>(64 << 10, int64_t(bytes.size()) * 16);
  MemoryStream input(std::move(bytes));
  LzmaInputStream lzma(input);
  if (lzma.Length() > maxBytes) throw CodecError("数据头错误");
  Bytes output;
  for (int64_t have = 0; have < lzma.Length(); room *= 2) {
    output.resize(size_t(std::min(room, lzma.Length())));
    have += int64_t(lzma.Read(output.data() + have, output.size() - size_t(have)));
  }
  return output;
}

}  // namespace game
