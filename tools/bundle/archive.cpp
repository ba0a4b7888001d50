/*
 * Reads and writes whole files and builds archives in memory. MakeZip only gathers files and
 * leaves them uncompressed; making them smaller is left to PackLzma, which takes any bytes as one
 * block. WriteLast builds on WriteFile and belongs at the end of a series of writes.
 */
#include "bundle/archive.h"

#include <fcntl.h>
#include <lzma.h>
#include <unistd.h>
#include <zip.h>

#include <cerrno>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <system_error>

namespace bundle {

std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream bytes;
  bytes << file.rdbuf();
  if (!file) throw std::runtime_error("cannot read " + path.string());
  return std::move(bytes).str();
}

void WriteFile(const std::filesystem::path& path, std::string_view bytes) {
  std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  // Closing flushes what is still buffered, so a full disk shows up in the check below.
  file.close();
  if (!file) throw std::system_error(errno, std::generic_category(), "cannot write " + path.string());
}

void WriteLast(const std::filesystem::path& path, std::string_view bytes) {
  std::filesystem::path draft = path.string() + ".draft";
  WriteFile(draft, bytes);
  // The descriptor only tells syncfs which file system to flush. Earlier files on it are flushed
  // too, before the rename lets the final name appear.
  int file = open(draft.c_str(), O_RDONLY | O_CLOEXEC);
  bool isSafe = file >= 0 && syncfs(file) == 0;
  if (file >= 0) close(file);
  if (!isSafe) throw std::runtime_error("cannot write " + path.string());
  std::filesystem::rename(draft, path);
}

std::string MakeZip(const Files& files) {
  zip_error_t error;
  zip_source_t* buffer = zip_source_buffer_create(nullptr, 0, 0, &error);
  zip_t* archive = zip_open_from_source(buffer, ZIP_TRUNCATE, &error);
  if (!archive) throw std::runtime_error("cannot make an archive");
  // zip_close gives up the archive's reference to the buffer; this extra one keeps the finished
  // bytes readable until zip_source_free.
  zip_source_keep(buffer);
  for (const auto& [name, bytes] : files) {
    zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
    zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
    zip_set_file_compression(archive, zip_uint64_t(index), ZIP_CM_STORE, 0);
    zip_file_set_dostime(archive, zip_uint64_t(index), 0, 33, 0);  // the earliest that zip knows
  }
  if (zip_close(archive) != 0) throw std::runtime_error("cannot make an archive");
  zip_source_open(buffer);
  zip_source_seek(buffer, 0, SEEK_END);
  std::string out(size_t(zip_source_tell(buffer)), '\0');
  zip_source_seek(buffer, 0, SEEK_SET);
  zip_source_read(buffer, out.data(), out.size());
  zip_source_close(buffer);
  zip_source_free(buffer);
  return out;
}

std::string PackLzma(std::string_view bytes) {
  lzma_options_lzma options;
  lzma_lzma_preset(&options, 6);
  lzma_stream lzma = LZMA_STREAM_INIT;
  if (lzma_alone_encoder(&lzma, &options) != LZMA_OK) throw std::runtime_error("cannot pack");
  // Room for data that does not shrink, since a single lzma_code call must reach the end of the
  // stream: 3000 bytes get 5000.
  std::string out(bytes.size() + bytes.size() / 3 + 1000, '\0');
  lzma.next_in = reinterpret_cast<const uint8_t*>(bytes.data());
  lzma.avail_in = bytes.size();
  lzma.next_out = reinterpret_cast<uint8_t*>(out.data());
  lzma.avail_out = out.size();
  lzma_ret result = lzma_code(&lzma, LZMA_FINISH);
  out.resize(lzma.total_out);
  lzma_end(&lzma);
  if (result != LZMA_STREAM_END) throw std::runtime_error("cannot pack");
  // The encoder marks the length in the header as unknown, so the real one is put over bytes 5 to
  // 12, lowest first: 300 becomes 44, 1 and six zeros.
  for (size_t i = 0; i < 8; ++i) out[5 + i] = char(uint64_t(bytes.size()) >> i * 8);
  return out;
}

}  // namespace bundle
