/*
 * Reads one entry of a zip archive as a stream through libzip: the constructor opens the archive
 * and notes the entry's unpacked size, and Read hands out the bytes in order up to that size.
 */
#include <zip.h>

#include <algorithm>

#include "core/codec/compression.h"

namespace game {

struct ZipFileInputStream::State {
  zip_t* archive = nullptr;
  zip_file_t* entry = nullptr;
  ~State() {
    if (entry) zip_fclose(entry);
    if (archive) zip_discard(archive);
  }
};

ZipFileInputStream::ZipFileInputStream(const std::string& archive, const std::string& entry)
    : state_(new State) {
  state_->archive = zip_open(archive.c_str(), ZIP_RDONLY, nullptr);
  zip_stat_t about;
  if (!state_->archive || zip_stat(state_->archive, entry.c_str(), 0, &about) != 0 ||
      !(about.valid & ZIP_STAT_SIZE)) {
    throw CodecError("打开zip文件出错");
  }
  state_->entry = zip_fopen_index(state_->archive, about.index, 0);
  if (!state_->entry) throw CodecError("打开zip文件出错");
  oLen_ = int64_t(about.size);
}

ZipFileInputStream::~ZipFileInputStream() = default;

size_t ZipFileInputStream::Read(uint8_t* buffer, size_t count) {
  // At the end nothing is wanted and the result is 0, so a 0 from zip_fread inside the loop means
  // that the entry broke off early.
  size_t wanted = size_t(std::min<int64_t>(int64_t(count), oLen_ - oPos_)), total = 0;
  while (total < wanted) {
    int64_t got = zip_fread(state_->entry, buffer + total, wanted - total);
    if (got <= 0) throw CodecError("解压zip文件出错");
    total += size_t(got);
  }
  oPos_ += int64_t(total);
  return total;
}

}  // namespace game
