/*
 * Keeps all secrets in one encrypted file, with its key in a second file beside it. Each call
 * reads and decrypts the whole store into a map, and a change writes the whole map back under a
 * fresh nonce. Nothing is cached between calls. A store or key that can't be used is set aside
 * under another name rather than overwritten, and when even that fails, the call gives up without
 * writing.
 */
#include "platform/credentials.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <sys/stat.h>

#include <array>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/log.h"
#include "platform/files.h"

namespace platform {
namespace {

// The file: the mark, a fresh nonce, the encrypted texts, the tag over all of it. The texts come in threes
// (platform, user, secret), each after its length in four bytes.
constexpr std::string_view kMark = "ICR1";
// 32 bytes is the key size of AES-256, and 12 and 16 are the usual nonce and full tag of GCM.
constexpr size_t kNonceSize = 12, kTagSize = 16, kKeySize = 32;
constexpr size_t kHead = kMark.size() + kNonceSize;

using Bytes = std::vector<uint8_t>;
using Key = std::array<uint8_t, kKeySize>;
using Secrets = std::map<std::pair<std::string, std::string>, std::string>;

std::string StorePath() {
  return PersistentFolder() + "/credentials";
}

std::optional<Key> ReadKey(const std::string& path) {
  auto bytes = ReadFile(path);
  // A key of any other length counts as none.
  if (!bytes || bytes->size() != kKeySize) return {};
  chmod(path.c_str(), S_IRUSR | S_IWUSR);
  Key key;
  std::copy(bytes->begin(), bytes->end(), key.begin());
  // Wipes the buffer, so that the key doesn't linger in freed memory.
  OPENSSL_cleanse(bytes->data(), bytes->size());
  return key;
}

// Makes the key when there is none yet.
std::optional<Key> GetKey() {
  std::string path = PersistentFolder() + "/credentials.key";
  if (auto key = ReadKey(path)) return key;
  std::error_code error;
  // A key file that is there but can't be used is moved away first. If it won't move, there is no
  // key, and the old file stays untouched.
  if (std::filesystem::exists(path, error) && !SetAside(path)) return {};
  Key key;
  // The key is handed out only once it is on disk: a store encrypted with a lost key could not be
  // opened at the next start.
  if (RAND_bytes(key.data(), int(key.size())) != 1 || !WriteFile(path, std::span<const uint8_t>(key)))
    return {};
  return key;
}

// Runs AES-256-GCM over the text, in either direction; the tag is written or checked. False when it's wrong.
bool Crypt(bool encrypt, const Key& key, const uint8_t* nonce, std::span<uint8_t> text, uint8_t* tag) {
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(),
                                                                    EVP_CIPHER_CTX_free);
  int size = 0;
  auto* mark = reinterpret_cast<const uint8_t*>(kMark.data());
  // The mark goes in without an output buffer, which makes it data that is authenticated but not
  // encrypted: the tag fails if it changes. The text is then replaced in place, which works
  // because GCM keeps its length.
  if (!cipher ||
      EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, key.data(), nonce, encrypt) != 1 ||
      EVP_CipherUpdate(cipher.get(), nullptr, &size, mark, int(kMark.size())) != 1 ||
      EVP_CipherUpdate(cipher.get(), text.data(), &size, text.data(), int(text.size())) != 1) {
    return false;
  }
  // When decrypting, the expected tag has to be set before the final step, which compares it. When
  // encrypting, the tag exists only after that step.
  if (!encrypt && EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag) != 1) return false;
  uint8_t rest[EVP_MAX_BLOCK_LENGTH];
  if (EVP_CipherFinal_ex(cipher.get(), rest, &size) != 1) return false;
  return !encrypt || EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, tag) == 1;
}

void AppendText(Bytes& out, std::string_view text) {
  // Lowest byte first: a length of 300 is written as 2C 01 00 00.
  for (int shift = 0; shift < 32; shift += 8) out.push_back(uint8_t(text.size() >> shift));
  out.insert(out.end(), text.begin(), text.end());
}

// Takes one text off the front and moves the span past it. A length beyond the end is cut to what
// is left, so it can't read outside the buffer, and a span that isn't empty gets shorter with each
// call.
std::string TakeText(std::span<const uint8_t>& from) {
  size_t size = 0;
  for (int i = 0; i < 4 && !from.empty(); ++i, from = from.subspan(1)) size |= size_t(from[0]) << (8 * i);
  size = std::min(size, from.size());
  std::string text(from.begin(), from.begin() + ptrdiff_t(size));
  from = from.subspan(size);
  return text;
}

// The file must hold at least the head and the tag, or the size wraps around. Of 100 bytes, 16 are
// head and 16 tag, which leaves 68 of text.
std::span<uint8_t> TextsIn(Bytes& file) {
  return {file.data() + kHead, file.size() - kHead - kTagSize};
}

std::optional<Secrets> Open(Bytes file) {
  auto key = GetKey();
  if (!key || file.size() < kHead + kTagSize || !std::equal(kMark.begin(), kMark.end(), file.begin()))
    return {};
  std::span<uint8_t> text = TextsIn(file);
  // The tag lies right behind the text. Nothing is parsed until it has matched.
  if (!Crypt(false, *key, file.data() + kMark.size(), text, text.data() + text.size())) return {};
  Secrets secrets;
  for (std::span<const uint8_t> rest = text; !rest.empty();) {
    // The same order as in SaveAll: platform, user, secret.
    std::string platform = TakeText(rest), user = TakeText(rest);
    secrets[{platform, user}] = TakeText(rest);
  }
  OPENSSL_cleanse(text.data(), text.size());
  return secrets;
}

// None when there is a store that can be neither read nor set aside.
std::optional<Secrets> LoadAll() {
  std::error_code error;
  // No store yet is an empty one, not a failure.
  if (!std::filesystem::exists(StorePath(), error) && !error) return Secrets();
  if (auto file = ReadFile(StorePath())) {
    if (auto secrets = Open(std::move(*file))) return secrets;
  }
  // Moved away before an empty store is returned, so that the next save doesn't overwrite the old
  // one.
  if (SetAside(StorePath())) return Secrets();
  return {};
}

bool SaveAll(const Secrets& secrets) {
  auto key = GetKey();
  if (!key) return false;
  Bytes file(kMark.begin(), kMark.end());
  file.resize(kHead);
  for (const auto& [owner, secret] : secrets) {
    AppendText(file, owner.first);
    AppendText(file, owner.second);
    AppendText(file, secret);
  }
  // Room for the tag has to be made before any pointer into the file is taken, because growing may
  // move the bytes.
  file.resize(file.size() + kTagSize);
  uint8_t* nonce = file.data() + kMark.size();
  // Drawn anew for each save: GCM loses its protection when a nonce is used twice with the same
  // key.
  if (RAND_bytes(nonce, kNonceSize) != 1) return false;
  std::span<uint8_t> text = TextsIn(file);
  if (!Crypt(true, *key, nonce, text, text.data() + text.size())) {
    engine::LogError("can't encrypt the credentials");
    return false;
  }
  return WriteFile(StorePath(), file);
}

}  // namespace

engine::String LoadCredential(std::string_view platform, std::string_view user) {
  auto secrets = LoadAll();
  if (!secrets) return {};
  auto found = secrets->find({std::string(platform), std::string(user)});
  return found == secrets->end() ? engine::String() : engine::String(found->second);
}

bool SaveCredential(std::string_view platform, std::string_view user, std::string_view secret) {
  auto secrets = LoadAll();
  // Saving now would replace a store that could be neither read nor moved.
  if (!secrets) return false;
  (*secrets)[{std::string(platform), std::string(user)}] = secret;
  return SaveAll(*secrets);
}

bool RemoveCredential(std::string_view platform, std::string_view user) {
  auto secrets = LoadAll();
  if (!secrets) return false;
  // Removing what isn't stored counts as done and writes nothing.
  return secrets->erase({std::string(platform), std::string(user)}) == 0 || SaveAll(*secrets);
}

}  // namespace platform
