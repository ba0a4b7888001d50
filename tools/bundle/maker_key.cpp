/*
 * Keeps one ED25519 key pair in a PEM file and signs bytes with it. The constructor reads the
 * private key from the file, or makes a new one and writes it there; PublicPem and Sign then work
 * with the key in key_, which the destructor frees. PEM text passes through OpenSSL memory buffers
 * that free themselves.
 */
#include <openssl/evp.h>
#include <openssl/pem.h>

#include <memory>
#include <stdexcept>

#include "bundle/archive.h"
#include "platform/files.h"

namespace bundle {
namespace {

using Text = std::unique_ptr<BIO, int (*)(BIO*)>;

Text NewText() {
  return {BIO_new(BIO_s_mem()), &BIO_free};
}

std::string Content(const Text& text) {
  char* data = nullptr;
  // This only points into the buffer, so the bytes are copied out while text still lives.
  long size = BIO_get_mem_data(text.get(), &data);
  return {data, size_t(size)};
}

}  // namespace

MakerKey::MakerKey(const std::filesystem::path& file) : key_(nullptr) {
  if (std::filesystem::exists(file)) {
    std::string pem;
    if (auto bytes = platform::ReadFile(file.string())) pem.assign(bytes->begin(), bytes->end());
    // The buffer reads pem in place, so pem has to outlive it.
    Text text(BIO_new_mem_buf(pem.data(), int(pem.size())), &BIO_free);
    key_ = PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, nullptr);
    if (key_) return;
    // A full disk or a power cut has left half of the key, or it belongs to another user.
    platform::SetAside(file.string());
  }
  key_ = EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519");
  if (!key_) throw std::runtime_error("cannot make a key");
  Text text = NewText();
  PEM_write_bio_PrivateKey(text.get(), key_, nullptr, nullptr, 0, nullptr, nullptr);
  if (!platform::WriteFile(file.string(), Content(text))) throw std::runtime_error("cannot keep a key");
}

MakerKey::~MakerKey() {
  EVP_PKEY_free(key_);
}

std::string MakerKey::PublicPem() const {
  Text text = NewText();
  PEM_write_bio_PUBKEY(text.get(), key_);
  return Content(text);
}

std::string MakerKey::Sign(std::string_view bytes) const {
  std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
  auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
  std::string signature(64, '\0');
  size_t size = signature.size();
  // ED25519 takes no separate digest, hence the null type, and signs the whole message in one
  // call.
  if (EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key_) != 1 ||
      EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size, data,
                     bytes.size()) != 1) {
    throw std::runtime_error("cannot sign");
  }
  return signature;
}

}  // namespace bundle
