#include "core/codec/encrypt_decrypt.h"

#include <random>

namespace game {
namespace {

// The key's bits lie two in each byte of gzip's modification time, which no reader looks at.
constexpr size_t kKeyAt = 4, kKeyEnd = 8;
constexpr size_t kScrambled = 100;

void Scramble(Bytes& bytes, uint8_t key) {
  for (size_t i = 0; i < std::min(bytes.size(), kScrambled); ++i) bytes[i] ^= key;
}

}  // namespace

Bytes EncryptDecrypt::Encrypt(const Bytes& data) {
  static std::random_device random;
  uint8_t key = uint8_t(std::uniform_int_distribution(2, 249)(random));
  Bytes sealed = GZip::Compress(data);
  Scramble(sealed, key);
  sealed[0] = 'p';
  sealed[1] = 'k';
  for (size_t i = kKeyAt; i < kKeyEnd; ++i) {
    int high = 7 - int(i - kKeyAt) * 2;
    sealed[i] = uint8_t((sealed[i] & 0xEE) | (key >> high & 1) << 4 | (key >> (high - 1) & 1));
  }
  return sealed;
}

Bytes EncryptDecrypt::Decrypt(Bytes data) {
  if (data.size() < kKeyEnd) throw CodecError("gz解压数据错误");
  uint8_t key = 0;
  for (size_t i = kKeyAt; i < kKeyEnd; ++i) key = uint8_t(key << 2 | (data[i] >> 4 & 1) << 1 | (data[i] & 1));
  Scramble(data, key);
  data[0] = 0x1F;
  data[1] = 0x8B;
  return GZip::Decompress(std::move(data));
}

}  // namespace game
