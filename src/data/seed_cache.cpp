#include "core/bon/bon.h"
#include "core/codec/encrypt_decrypt.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "data/seeds/all_seeds.h"
#include "engine/log.h"
#include "platform/files.h"

namespace game {

void SaveData::SaveSeed(BonDocument seed, int ver) {
  seed.Set("__ver", ver);
  if (platform::WriteFile(seedpath().str(), EncryptDecrypt::Encrypt(seed.ToBonBytes()))) {
    LogInfo("SD_AllSeeds saved.", seedpath());
  }
}

int SaveData::LoadSeed() {
  auto file = platform::ReadFile(seedpath().str());
  if (!file) {
    LogInfo("SD_AllSeeds was not found.");
    return -1;
  }
  try {
    auto seeds = New<SD_AllSeeds>();
    seeds->__lazy = BonDocument::FromBonBytes(EncryptDecrypt::Decrypt(std::move(*file)));
    int version = seeds->__lazy.GetInt("__ver", -1);
    MainData::SetSd_allseeds(seeds);
    LogInfo("SD_AllSeeds loaded.", seedpath());
    return version;
  } catch (const std::exception& error) {
    LogWarning("SD_AllSeeds load failed. ", error.what());
    return -1;
  }
}

}  // namespace game
