/*
 * Turns 16-bit samples into an AMR file and back, one frame of 160 samples at a time, with the
 * opencore codec doing the packing. Each call makes its own coder and releases it on leaving, also
 * when an exception is thrown.
 */
#include "chat/voice/amr.h"

#include <opencore-amrnb/interf_dec.h>
#include <opencore-amrnb/interf_enc.h>

#include <algorithm>
#include <memory>
#include <string_view>

#include "core/codec/codec_error.h"

namespace game {

constexpr std::string_view kMagic = "#!AMR\n";
constexpr size_t kFrame = 160;  // samples

engine::Bytes Amr::Encode(const std::vector<int16_t>& samples) {
  engine::Bytes file(kMagic.begin(), kMagic.end());
  std::unique_ptr<void, void (*)(void*)> coder(Encoder_Interface_init(0), Encoder_Interface_exit);
  for (size_t at = 0; at < samples.size(); at += kFrame) {
    int16_t frame[kFrame] = {};
    // The last frame is filled up with silence: 200 samples make two frames and come back as 320.
    std::copy_n(samples.begin() + long(at), std::min(kFrame, samples.size() - at), frame);
    uint8_t packed[32];
    int size = Encoder_Interface_Encode(coder.get(), MR795, frame, packed, 0);
    file.insert(file.end(), packed, packed + size);
  }
  return file;
}

std::vector<int16_t> Amr::Decode(const engine::Bytes& file) {
  constexpr size_t kSizes[16] = {13, 14, 16, 18, 20, 21, 27, 32, 6, 0, 0, 0, 0, 0, 0, 1};  // by kind of frame
  if (file.size() < kMagic.size() || !std::equal(kMagic.begin(), kMagic.end(), file.begin()))
    throw CodecError("no AMR file");
  std::unique_ptr<void, void (*)(void*)> coder(Decoder_Interface_init(), Decoder_Interface_exit);
  std::vector<int16_t> samples;
  for (size_t at = kMagic.size(); at < file.size();) {
    // Four bits of a frame's first byte give its kind, and the table its size with that byte
    // included: 0x2C gives kind 5, thus 21 bytes.
    size_t size = kSizes[file[at] >> 3 & 15];
    // A size of zero would keep the loop in place, and a cut-off frame would be read past the end.
    if (size == 0 || file.size() - at < size) throw CodecError("a damaged AMR file");
    samples.resize(samples.size() + kFrame);
    Decoder_Interface_Decode(coder.get(), file.data() + at, samples.data() + samples.size() - kFrame, 0);
    at += size;
  }
  return samples;
}

}  // namespace game
