// Packed bytes and local files: what comes back, and what broken ones do.
#include <lzma.h>
#include <zip.h>

#include <filesystem>

#include "core/bon/bon.h"
#include "core/codec/base64.h"
#include "core/codec/encrypt_decrypt.h"
#include "core/main_data.h"
#include "core/save/expire_cache.h"
#include "core/save/game_save.h"
#include "core/save/save_data.h"
#include "core/save/serializable_obj.h"
#include "data/player/gem.h"
#include "data/player/role.h"
#include "engine/geometry.h"
#include "kit/watch.h"
#include "mutate.h"
#include "platform/files.h"
#include "platform/preferences.h"

namespace game {
namespace {

// Fills any size with repeatable bytes. The literal has 7 characters of 3 bytes each, hence 21.
// Adding i / 999 shifts the values every 999 bytes, so the content does not simply repeat; byte
// 999, for example, is one more than the literal's byte at 999 % 21 = 12.
Bytes Text(size_t size) {
  Bytes bytes(size);
  for (size_t i = 0; i < size; ++i) bytes[i] = uint8_t("小岛上的怪兽们"[i % 21] + i / 999);
  return bytes;
}

// With the unpacked length in the header, as the content server's packages have it.
Bytes PackLzma(const Bytes& bytes) {
  lzma_options_lzma options;
  lzma_lzma_preset(&options, 6);
  lzma_stream lzma = LZMA_STREAM_INIT;
  EXPECT_EQ(lzma_alone_encoder(&lzma, &options), LZMA_OK);
  // The spare 1000 bytes are for input that does not shrink, such as the empty one, where header
  // and end still need room. The single call with LZMA_FINISH has to fit everything.
  Bytes out(bytes.size() + 1000);
  lzma.next_in = bytes.data(), lzma.avail_in = bytes.size();
  lzma.next_out = out.data(), lzma.avail_out = out.size();
  EXPECT_EQ(lzma_code(&lzma, LZMA_FINISH), LZMA_STREAM_END);
  out.resize(lzma.total_out);
  lzma_end(&lzma);
  // The encoder leaves the length marked as unknown. It takes 8 bytes after the 5 of properties
  // and dictionary size, lowest byte first: a length of 300 becomes 2C 01 and six zeros.
  for (size_t i = 0; i < 8; ++i) out[5 + i] = uint8_t(uint64_t(bytes.size()) >> i * 8);
  return out;
}

TEST(Compression, RoundTrips) {
  for (size_t size : {0, 1, 99, 2'000'000}) {
    Bytes bytes = Text(size);
    EXPECT_EQ(GZip::Decompress(GZip::Compress(bytes)), bytes) << size;
    EXPECT_EQ(EncryptDecrypt::Decrypt(EncryptDecrypt::Encrypt(bytes)), bytes) << size;
    EXPECT_EQ(Lzma::Decompress(PackLzma(bytes)), bytes) << size;
  }
}

TEST(Compression, NothingPartialCountsAsWhole) {
  Bytes packed = GZip::Compress(Text(100'000)), lzma = PackLzma(Text(100'000));
  // 13 is the length of the LZMA header, 5 + 8 bytes, so the cuts fall inside it, right behind it
  // and within the data.
  for (size_t left : {0, 5, 12, 13, 500}) {
    EXPECT_THROW(GZip::Decompress(Bytes(packed.begin(), packed.begin() + long(left))), CodecError) << left;
    EXPECT_THROW(Lzma::Decompress(Bytes(lzma.begin(), lzma.begin() + long(left))), CodecError) << left;
  }
  // The second argument limits the unpacked size; one byte less than the content needs must throw
  // and not return a shortened result.
  EXPECT_THROW(GZip::Decompress(packed, 99'999), CodecError);
  EXPECT_THROW(Lzma::Decompress(lzma, 99'999), CodecError);
  EXPECT_THROW(EncryptDecrypt::Decrypt(Bytes(7)), CodecError);
}

TEST(Compression, EnvelopeLooksLikeNoGzip) {
  Bytes sealed = EncryptDecrypt::Encrypt(Text(1000));
  // A gzip stream would begin with the bytes 1F 8B.
  EXPECT_EQ(AsText(sealed).substr(0, 2), "pk");
}

TEST(Compression, ReadsEntriesOfArchives) {
  std::string path = platform::CacheFolder() + "/test.zip";
  // ZIP_CREATE also opens an archive that exists, and adding an entry under a name already taken
  // would fail, so the one from an earlier run has to go.
  std::filesystem::remove(path);
  zip_t* archive = zip_open(path.c_str(), ZIP_CREATE, nullptr);
  Bytes bytes = Text(30'000);
  // The source does not copy the buffer, and the last argument 0 leaves its ownership here. It is
  // read when the archive is closed, so bytes must live until then.
  zip_file_add(archive, "a/b", zip_source_buffer(archive, bytes.data(), bytes.size(), 0), 0);
  ASSERT_EQ(zip_close(archive), 0);
  ZipFileInputStream entry(path, "a/b");
  EXPECT_EQ(entry.Length(), 30'000);
  Bytes read(40'000);
  // The buffer is larger than the entry; Read returns the number of bytes it delivered, and the
  // rest is cut off before comparing.
  read.resize(entry.Read(read.data(), read.size()));
  EXPECT_EQ(read, bytes);
  EXPECT_THROW(ZipFileInputStream(path, "a/c"), CodecError);
  EXPECT_THROW(ZipFileInputStream(path + "x", "a/b"), CodecError);
}

TEST(Compression, BrokenBytes) {
  auto text = [](const Bytes& bytes) { return std::string(AsText(bytes)); };
  // The limit of 1 MiB keeps a changed length from asking for far more memory than 300 bytes of
  // content justify.
  ReadMutations({text(GZip::Compress(Text(300)))}, [](auto& b) { GZip::Decompress(AsBytes(b), 1 << 20); });
  ReadMutations({text(PackLzma(Text(300)))}, [](auto& b) { Lzma::Decompress(AsBytes(b), 1 << 20); });
  ReadMutations({text(EncryptDecrypt::Encrypt(Text(300)))},
                [](auto& b) { EncryptDecrypt::Decrypt(AsBytes(b)); });
}

// --- objects ---

TEST(Serialize, KnownBytes) {
  EXPECT_EQ(BinarySerialize::Serialize(String("ab")), (Bytes{0, 0, 0, 0, 7, 2, 'a', 'b'}));
  // A String that is none takes a single 0 where the other has its kind, length and letters.
  EXPECT_EQ(BinarySerialize::Serialize(String()), (Bytes{0, 0, 0, 0, 0}));
}

Ref<TD_Gem> Gem(int id) {
  auto gem = New<TD_Gem>();
  gem->myGemId = id;
  return gem;
}

TEST(Serialize, SharedObjectsStayShared) {
  Ref<TD_Gem> gem = Gem(7);
  // The same gem stands at 0 and 2. After reading, both must be one object again and not two equal
  // ones, and the null between them must keep its place.
  List<Ref<TD_Gem>> gems{gem, nullptr, gem, Gem(8)}, back;
  ASSERT_TRUE(BinarySerialize::Deserialize(BinarySerialize::Serialize(gems), back));
  ASSERT_EQ(back.Count(), 4);
  EXPECT_EQ(back[0]->myGemId, 7);
  EXPECT_EQ(back[0], back[2]);
  EXPECT_FALSE(back[1]);
  EXPECT_EQ(back[3]->myGemId, 8);
  // Key -2 has no text; the entry itself must still survive, which Has shows.
  Map<int, String> names{{1, "一"}, {-2, nullptr}, {3, "一"}}, backNames;
  ASSERT_TRUE(BinarySerialize::Deserialize(BinarySerialize::Serialize(names), backNames));
  EXPECT_EQ(backNames.Get(3), "一");
  EXPECT_TRUE(backNames.Has(-2));
}

TEST(Serialize, AnotherTypeGivesNothing) {
  String text = "kept";
  // A mismatch is reported by the return value, and the target keeps what it held.
  EXPECT_FALSE(BinarySerialize::Deserialize(BinarySerialize::Serialize(List<int>{1}), text));
  Map<int, int> map;
  EXPECT_FALSE(BinarySerialize::Deserialize(BinarySerialize::Serialize(Map<int, String>{{1, "a"}}), map));
  EXPECT_EQ(text, "kept");
}

// What an older client wrote: fields of other names and types around one that is still there.
class OldRecord : public Object {
  TYPE(OldRecord, Object)
  FIELD(gone, List<String>);
  FIELD(count, int);
  FIELD(name, int);
  FIELD(mode, int);
};
// Only count agrees in name and type. The number in name does not fit a String, so the default
// "unnamed" stays; added was never written and keeps 5; mode turns from a number into the enum.
class NewRecord : public Object {
  TYPE(NewRecord, Object)
  enum class Mode { A, B };
  FIELD(mode, Mode);
  FIELD(count, int);
  FIELD_SET(name, "unnamed", String);
  FIELD_SET(added, 5, int);
};
REGISTER(OldRecord, "test.Rec0rd")
REGISTER(NewRecord, "test.Record")

TEST(Serialize, SavesOutliveTheirClasses) {
  auto old = New<OldRecord>();
  // These strings have no field in the new class and come first, so they must be skipped exactly
  // for count to be read. The second "a" repeats the first.
  old->gone = {"a", "a"};
  old->count = 3, old->name = 4, old->mode = 1;
  Bytes bytes = BinarySerialize::Serialize(old);
  // Turns test.Rec0rd into test.Record within the bytes, so they name the new class; both have the
  // same length, so the stored length stays right. Every byte of value 48 is replaced, so the
  // numbers stored above must not contain it.
  std::replace(bytes.begin(), bytes.end(), uint8_t('0'), uint8_t('o'));
  Ref<NewRecord> read;
  ASSERT_TRUE(BinarySerialize::Deserialize(bytes, read));
  EXPECT_EQ(read->count, 3);
  EXPECT_EQ(read->name, "unnamed");
  EXPECT_EQ(read->mode, NewRecord::Mode::B);
  EXPECT_EQ(read->added, 5);
}

class Picture : public Object {
  TYPE(Picture, Object)
  FIELD(pixels, Bytes);
  FIELD(size, Vec2);
  FIELD(copies, List<Bytes>);
  FIELD(name, String);
};
REGISTER(Picture, "test.Picture")

TEST(Serialize, PointsAndByteStrings) {
  auto picture = New<Picture>();
  // Zeros and bytes above 127 show that the content is not handled as text.
  picture->pixels = {0, 200, 0};
  picture->size = {1.5f, -2};
  picture->copies = {{1}, {}, {2, 3}};
  picture->name = "size";  // comes back as a reference to the field's name, so the numbers of objects agree
  Bytes bytes = BinarySerialize::Serialize(picture);
  Ref<Picture> read;
  ASSERT_TRUE(BinarySerialize::Deserialize(bytes, read));
  EXPECT_EQ(read->pixels, picture->pixels);
  EXPECT_EQ(read->size, picture->size);
  EXPECT_EQ(read->copies.Data(), picture->copies.Data());
  EXPECT_EQ(read->name, "size");
  // Other clients' saves hold times, points in space and rotations, too.
  auto text = [](const char* content) { return "\7" + std::string(1, char(std::strlen(content))) + content; };
  // Written by hand, as Picture has no fields of these kinds. Its 4 fields are date, place, turn
  // and name; the first three are unknown to the class and must be skipped by their exact sizes,
  // or name is not found. Octal escapes end by themselves before a letter, so "\5abcd" is a 5 and
  // four letters.
  std::string record = "\62\4" + text("date") + "\17" + std::string(8, 'x') + text("place") + "\11" +
                       std::string(12, 'x') + text("turn") + "\12\1" + text("w") + "\5abcd" + text("name") +
                       text("kept");
  // The size goes into the first of four bytes, so the record must stay below 256 bytes. \14 is
  // 12, the length of test.Picture.
  std::string all = std::string(1, char(record.size())) + std::string(3, '\0') + record + "\1" +
                    std::string(3, '\0') + "\14test.Picture";
  ASSERT_TRUE(BinarySerialize::Deserialize(AsBytes(all), read));
  EXPECT_EQ(read->name, "kept");
}

TEST(Serialize, RecordsInsideResources) {
  auto asset = New<SerializableObj>();
  asset->obj = Gem(7);
  asset->BeforeStoring();
  // Cleared so that AfterLoading has to rebuild the gem from data alone.
  asset->obj = nullptr;
  asset->AfterLoading();
  ASSERT_TRUE(asset->As<TD_Gem>());
  EXPECT_EQ(asset->As<TD_Gem>()->myGemId, 7);
  EXPECT_FALSE(asset->As<GameSave>());
  EXPECT_TRUE(asset->data.empty());
  asset->data = {1, 2, 3};
  // Has to come before the call that logs the error.
  kit::ExpectError("反序列化出错");
  asset->AfterLoading();
  EXPECT_FALSE(asset->obj);
}

TEST(Serialize, BrokenBytes) {
  List<Ref<TD_Gem>> gems{Gem(1), Gem(2)};
  auto save = New<GameSave>();
  std::vector<std::string> samples;
  for (const Bytes& bytes : {BinarySerialize::Serialize(gems), BinarySerialize::Serialize(save)}) {
    samples.emplace_back(AsText(bytes));
  }
  // Damaged bytes would fill the log with messages; the former listener is put back at the end.
  auto before = SetLogListener([](LogLevel, std::string_view) {});
  ReadMutations(samples, [](const std::string& bytes) {
    List<Ref<TD_Gem>> list;
    // Deserialize reports a refusal by returning false, so it is turned into an exception, the way
    // the other readers given to ReadMutations refuse.
    if (!BinarySerialize::Deserialize(AsBytes(bytes), list)) throw std::runtime_error("refused");
  });
  SetLogListener(before);
}

// --- files ---

class Saves : public testing::Test {
 protected:
  Saves() {
    MainData::Clear();
    LogIn(12);
  }
  ~Saves() override { MainData::Clear(); }
  // Clears first, so a second login with the same id gets its settings from the file and not from
  // memory.
  static void LogIn(int uId) {
    MainData::Clear();
    MainData::role = New<GD_Role>();
    MainData::role->uId = uId;
  }
};

TEST_F(Saves, NamesTellFilesApart) {
  // The ending is added even to a name that already has it, so names with and without it cannot
  // meet in one file.
  SaveData::SaveObj("sysmsg_7.sav", String("a"));
  EXPECT_TRUE(std::filesystem::exists(platform::CacheFolder() + "/sysmsg_7.sav.sav"));
  // The same name is used for a player and for persistent data; the loads below show that neither
  // overwrites the other.
  SaveData::SaveObj(12, "weddings", String("b"));
  SaveData::SaveObjPersistent("weddings", String("c"));
  EXPECT_EQ(SaveData::LoadObj<String>("sysmsg_7.sav"), "a");
  EXPECT_EQ(SaveData::LoadObj<String>(12, "weddings"), "b");
  EXPECT_EQ(SaveData::LoadObjPersistent<String>("weddings"), "c");
  SaveData::DeleteObj(12, "weddings");
  // Deleting what is already gone must not fail.
  SaveData::DeleteObj(12, "weddings");
  EXPECT_TRUE(SaveData::LoadObj<String>(12, "weddings").IsNone());
  EXPECT_THROW(SaveData::SaveObj("../up", String("x")), std::runtime_error);
}

TEST_F(Saves, DamagedFileIsNone) {
  SaveData::SaveObj("broken", String("a"));
  // Begins with the same two letters as sealed data, so the damage shows only in what follows.
  platform::WriteFile(platform::CacheFolder() + "/broken.sav", "pk but nothing else");
  EXPECT_TRUE(SaveData::LoadObj<String>("broken").IsNone());
}

TEST_F(Saves, SettingsBelongToPlayers) {
  auto save = MainData::gameSave();
  EXPECT_TRUE(save->开启音效);
  save->开启音效 = false;
  save->加速战斗倍数 = 2;
  // This field and lastPsd are not kept in the file: after the new login they are back at 0 and
  // empty, unlike the two set before them.
  save->天梯场景 = 5;
  save->lastPsd = "secret";
  save->Save();
  LogIn(12);
  EXPECT_FALSE(MainData::gameSave()->开启音效);
  EXPECT_EQ(MainData::gameSave()->加速战斗倍数, 2);
  EXPECT_EQ(MainData::gameSave()->天梯场景, 0);
  EXPECT_EQ(MainData::gameSave()->lastPsd, "");
  LogIn(13);  // this player has no file yet
  EXPECT_TRUE(MainData::gameSave()->开启音效);
}

TEST_F(Saves, TablesComeBackWithTheirVersion) {
  std::filesystem::remove(SaveData::seedpath().str());
  EXPECT_EQ(SaveData::LoadSeed(), -1);
  BonDocument tables;
  for (const char* name : {"pet", "habitats", "buildings", "farms", "crops", "Skill", "Identify"})
    tables.Set(name, BonArray{BonDocument{{"id", 1}}});
  SaveData::SaveSeed(tables, 77);
  EXPECT_EQ(SaveData::LoadSeed(), 77);
  // The version is right, but the tables are missing, so the content must decide and -1 comes
  // back.
  SaveData::SaveSeed(BonDocument{{"code", 0}}, 77);  // as an older client may have kept it
  EXPECT_EQ(SaveData::LoadSeed(), -1);
  platform::WriteFile(SaveData::seedpath().str(), "broken");
  EXPECT_EQ(SaveData::LoadSeed(), -1);
}

TEST(ExpireCacheTest, KeepsFilesForThreeDays) {
  std::filesystem::remove_all(platform::CacheFolder() + "/expire");
  auto save = [](int day, const char* key, const char* text) {
    // Forget also sets the day that the following Save files under, which lets the test move
    // through days without a clock.
    ExpireCache::Forget(day);
    ExpireCache::Save(key, AsBytes(text));
  };
  save(20000, "old/a", "1");
  save(20001, "b", "2");
  save(20003, "b", "3");
  std::filesystem::create_directories(platform::CacheFolder() + "/expire/tmp");
  // On this day the file of 20000 is dropped, and b comes from 20003, its newest copy. The stray
  // folder tmp goes as well.
  ExpireCache::Forget(20004);
  Bytes bytes;
  String path;
  // Starts as true, so the false below must come from the call.
  bool isToday = true;
  EXPECT_FALSE(ExpireCache::TryLoad("old/a", bytes));
  ASSERT_TRUE(ExpireCache::TryLoad("b", bytes));
  EXPECT_EQ(AsText(bytes), "3");
  EXPECT_TRUE(ExpireCache::TryGetPath("b", path, isToday));
  EXPECT_FALSE(isToday);
  EXPECT_FALSE(std::filesystem::exists(platform::CacheFolder() + "/expire/tmp"));
  EXPECT_FALSE(std::filesystem::exists(ExpireCache::GetPath("new").str()));
  EXPECT_THROW(ExpireCache::Save("a/../../b", {}), std::runtime_error);
  ExpireCache::Forget();
}

TEST(ExpireCacheTest, LookingNeedsNoRoomOnTheDisk) {
  std::string folder = platform::CacheFolder() + "/expire";
  std::filesystem::remove_all(folder);
  // A plain file in place of the folder makes creating it impossible. Looking something up must
  // then simply find nothing, while Save has to throw.
  platform::WriteFile(folder, "no folder can be made here");
  ExpireCache::Forget();
  Bytes bytes;
  EXPECT_FALSE(ExpireCache::TryLoad("a", bytes));
  EXPECT_ANY_THROW(ExpireCache::Save("a", {}));
  // The file must go, or later tests could not create the folder.
  std::filesystem::remove(folder);
  ExpireCache::Forget();
}

}  // namespace
}  // namespace game
