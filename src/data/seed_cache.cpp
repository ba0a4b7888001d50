/*
 * Keeps the game's tables on disk between runs: SaveSeed stamps them with a version and writes
 * them, and LoadSeed decrypts them, has HoldsTables check them and only then hands them to
 * MainData.
 */
#include <algorithm>

#include "core/bon/bon.h"
#include "core/codec/encrypt_decrypt.h"
#include "core/main_data.h"
#include "core/save/save_data.h"
#include "data/seeds/all_seeds.h"
#include "engine/log.h"
#include "platform/files.h"

namespace game {

bool SaveData::HoldsTables(const BonDocument& seed) {
  if (seed.IsNone()) return false;
  constexpr const char* kLists[] = {"pet", "habitats", "buildings", "farms", "crops", "Skill", "Identify"};
  return std::ranges::all_of(kLists, [&](const char* name) {
    BonArray rows = seed[name].AsBonArray();
    // Only the first row of each list is looked at, so this proves the shape of the document and
    // not that of its every row.
    return rows.Count() > 0 && rows.At(0).IsBonDocument();
  });
}

void SaveData::SaveSeed(BonDocument seed, int ver) {
  seed.Set("__ver", ver);
  if (Write(seedpath(), seed.ToBonBytes())) LogInfo("SD_AllSeeds saved.", seedpath());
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
    // Thrown to the handler below, so a file without tables ends like an unreadable one: a warning
    // and -1.
    if (!HoldsTables(seeds->__lazy)) throw std::runtime_error("it holds no tables");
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
