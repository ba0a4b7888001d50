#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace bundle {

using Files = std::map<std::string, std::string>;  // bytes by name

std::string ReadFile(const std::filesystem::path& path);
void WriteFile(const std::filesystem::path& path, std::string_view bytes);
// If this file exists, then it and everything written before it are complete, even after a power cut.
void WriteLast(const std::filesystem::path& path, std::string_view bytes);

// The same files always give the same bytes. They are stored as they are: the whole is packed later.
std::string MakeZip(const Files& files);
std::string PackLzma(std::string_view bytes);  // with the unpacked length in its header of 13 bytes

// The private key lies in that file; it is made when missing.
class MakerKey {
 public:
  explicit MakerKey(const std::filesystem::path& file);
  ~MakerKey();
  MakerKey(const MakerKey&) = delete;
  std::string PublicPem() const;
  std::string Sign(std::string_view bytes) const;

 private:
  struct evp_pkey_st* key_;
};

}  // namespace bundle
