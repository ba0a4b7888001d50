/*
 * Brings packages into the cache and reads resources out of them. UnpackPackage looks at the first
 * bytes through Rewound, copies the stream, unpacked if it is LZMA, and hashes what it writes; a
 * .done mark beside the file then says that it is whole. MarkIfDamaged adds another mark, which
 * IsDamaged reports later. Package reads single entries from the finished zip archive and checks
 * their size as it goes.
 */
#include "res/package.h"

#include <openssl/evp.h>
#include <zip.h>

#include <algorithm>
#include <filesystem>

#include "core/codec/base64.h"
#include "core/codec/compression.h"
#include "engine/log.h"
#include "platform/files.h"
#include "res/package_index.h"

namespace game {
namespace {

constexpr size_t kPiece = 1 << 20;
constexpr size_t kHeader = 13;
constexpr uint8_t kLzma = 0x5D;
// Bounds a whole package as well as a single entry, at 1 GiB.
constexpr int64_t kLargest = int64_t(1) << 30;
constexpr const char *kWhole = ".done", *kDamaged = ".damaged";  // marks beside the file

class Hash {
 public:
  Hash() : context_(EVP_MD_CTX_new(), &EVP_MD_CTX_free) {
    EVP_DigestInit_ex(context_.get(), EVP_sha256(), nullptr);
  }
  void Add(const void* bytes, size_t count) { EVP_DigestUpdate(context_.get(), bytes, count); }
  // Ends the digest, so call it once per object. A byte 0x3A becomes 3a.
  std::string Text() {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(context_.get(), digest, &size);
    std::string text;
    for (unsigned i = 0; i < size; ++i) {
      text += "0123456789abcdef"[digest[i] >> 4];
      text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
  }

 private:
  std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context_;
};

// Gives back the first bytes, which were read to see what the stream holds.
class Rewound : public Stream {
 public:
  explicit Rewound(Stream& input) : input_(input), head_(kHeader) {
    // Cut to what came, so a shorter stream has a shorter head and IsLzma is false.
    head_.resize(input.Read(head_.data(), head_.size()));
  }
  bool IsLzma() const {
    // A zip archive starts with P, 0x50, and so isn't taken for LZMA.
    return head_.size() == kHeader && head_[0] == kLzma && input_.Length() > int64_t(kHeader);
  }
  size_t Read(uint8_t* buffer, size_t count) override {
    // A first read of 20 takes 13 from the head and 7 from the input.
    size_t fromHead = std::min(count, head_.size() - at_);
    std::copy_n(head_.begin() + ptrdiff_t(at_), fromHead, buffer);
    at_ += fromHead;
    return fromHead + (count > fromHead ? input_.Read(buffer + fromHead, count - fromHead) : 0);
  }
  int64_t Length() const override { return input_.Length(); }
  int64_t Position() const override { return input_.Position(); }

 private:
  Stream& input_;
  Bytes head_;
  size_t at_ = 0;
};

std::string CopyAll(Stream& from, const std::string& path, const std::function<void(float)>& onProgress) {
  if (from.Length() > kLargest) throw CodecError("数据头错误");
  FileStream file(path, FileStream::Mode::Write);
  Hash hash;
  // At least one byte, as an empty buffer would end the loop at once. A length of 300 takes 300;
  // above 1 MiB it goes in pieces.
  Bytes piece(size_t(std::clamp<int64_t>(from.Length(), 1, kPiece)));
  while (size_t got = from.Read(piece.data(), piece.size())) {
    file.Write(piece.data(), got);
    hash.Add(piece.data(), got);
    if (onProgress) onProgress(float(from.Position()) / float(std::max<int64_t>(from.Length(), 1)));
  }
  file.Close();
  return hash.Text();
}

}  // namespace

std::string Sha256(std::string_view bytes) {
  Hash hash;
  hash.Add(bytes.data(), bytes.size());
  return hash.Text();
}

void DeletePackage(const std::string& path) {
  std::error_code ignored;
  // The .done mark goes first: if this is cut short, CheckCache no longer accepts the file.
  for (const char* mark : {kWhole, "", kDamaged}) std::filesystem::remove(path + mark, ignored);
}

void MarkIfDamaged(const std::string& path, const String& hash) {
  auto bytes = platform::ReadFile(path);
  // Compared as text, so the hash must be a lower-case SHA-256; ReadFromPackages asks IsSha256
  // first. An unreadable file counts as damaged.
  if (bytes && Sha256(AsText(*bytes)) == hash.view()) return;
  LogWarning("a damaged package: ", path);
  platform::WriteFile(path + kDamaged, "");
}

bool IsDamaged(const std::string& path) {
  std::error_code ignored;
  return std::filesystem::exists(path + kDamaged, ignored);
}

void UnpackPackage(Stream& input, const String& hash, const std::string& path,
                   const std::function<void(float)>& onProgress) {
  try {
    // A mark may have outlived its file, and would vouch for half a one.
    std::filesystem::remove(path + kWhole);
    Rewound whole(input);
    std::string found;
    if (whole.IsLzma()) {
      LzmaInputStream lzma(whole);
      found = CopyAll(lzma, path, onProgress);
    } else {
      found = CopyAll(whole, path, onProgress);
    }
    // Another kind of hash just names the file and isn't compared.
    if (IsSha256(hash) && found != hash.view()) throw CodecError("the package is not what the index says");
    std::filesystem::remove(path + kDamaged);
    // The last step, so that work broken off earlier leaves no mark.
    FileStream(path + kWhole, FileStream::Mode::Write).Close();
  } catch (...) {
    DeletePackage(path);
    throw;
  }
}

std::unique_ptr<Package> Package::Open(const std::string& path) {
  zip_t* archive = zip_open(path.c_str(), ZIP_RDONLY, nullptr);
  return archive ? std::unique_ptr<Package>(new Package(archive)) : nullptr;
}

Package::~Package() {
  // Opened read-only, so there is nothing to write back.
  zip_discard(archive_);
}

bool Package::Read(std::string_view key, std::string& bytes) {
  std::string name(key);
  zip_stat_t about;
  if (zip_stat(archive_, name.c_str(), 0, &about) != 0 || !(about.valid & ZIP_STAT_SIZE)) return false;
  if (about.size > uint64_t(kLargest)) return false;
  std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(archive_, about.index, 0),
                                                         &zip_fclose);
  if (!file) return false;
  // The size that it claims is trusted only as far as the data goes. One byte more is asked for, since the
  // checksum is compared at the end.
  size_t got = 0;
  // A size of 300 gives a buffer of 301: once 300 bytes are in, there is still room for the read
  // that finds the end.
  bytes.resize(std::min(size_t(about.size), kPiece) + 1);
  for (;;) {
    int64_t more = zip_fread(file.get(), bytes.data() + got, bytes.size() - got);
    if (more <= 0) {
      bytes.resize(got);
      return more == 0 && got == about.size;
    }
    got += size_t(more);
    if (got > about.size) return false;
    // got is at most the size here, so the buffer does grow: for 3 MiB it goes 1 MiB + 1, 2 MiB +
    // 2, 3 MiB + 1.
    if (got == bytes.size()) bytes.resize(std::min(size_t(about.size) + 1, got * 2));
  }
}

}  // namespace game
