/*
 * Runs the platform's file, preference, credential and device code against real folders on disk.
 * Test folders come from FreshFolder and the credential fixture has its own SetUp; both clear what
 * an earlier run left, and nothing is cleaned up afterwards. To prove that data was really stored,
 * tests read it back through a second object or compare the raw bytes of the file. The tests that
 * break something on purpose call kit::ExpectErrors first.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>

#include "kit/watch.h"
#include "platform/credentials.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/preferences.h"

using namespace platform;
namespace fs = std::filesystem;

namespace {

// A missing file gives "no file" and an empty one gives "", so a comparison can tell the two
// apart.
std::string Text(const std::string& path) {
  auto bytes = ReadFile(path);
  return bytes ? std::string(bytes->begin(), bytes->end()) : "no file";
}

std::string FreshFolder(const std::string& name) {
  std::string path = CacheFolder() + "/" + name;
  fs::remove_all(path);
  fs::create_directories(path);
  return path;
}

// Counts direct entries only, folders included, without going deeper.
int CountFiles(const std::string& folder) {
  return int(std::distance(fs::directory_iterator(folder), {}));
}

}  // namespace

TEST(Files, AFailedWriteLeavesTheOldFile) {
  kit::ExpectErrors();
  std::string folder = FreshFolder("write");
  ASSERT_TRUE(WriteFile(folder + "/new/a", "old"));
  EXPECT_EQ(Text(folder + "/new/a"), "old");
  // The inner folder shows whether a failed write cleared its target first.
  fs::create_directories(folder + "/taken/inside");
  EXPECT_FALSE(WriteFile(folder + "/taken", "new"));  // a folder can't be replaced
  EXPECT_TRUE(fs::exists(folder + "/taken/inside"));
  // The two entries are "new" and "taken"; a leftover draft would make three.
  EXPECT_EQ(CountFiles(folder), 2);  // no draft stays behind
}

// In a process of its own, since folders are fixed at their first use.
TEST(Files, AHomeThatCannotBeWrittenLeavesNothingBehind) {
  // The "threadsafe" style starts the test program afresh for the child, where a plain fork would
  // inherit folders already fixed in the parent.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  std::string temporary = FreshFolder("temporary");
  setenv("TEMPORARY", temporary.c_str(), 1);
  auto run = [] {
    // /dev/null is not a folder, so nothing can be created below it, whatever rights the user has.
    setenv("ISLAND_HOME", "/dev/null/home", 1);
    setenv("TMPDIR", getenv("TEMPORARY"), 1);
    // The write must come first: the count then proves that the file landed under the temporary
    // folder.
    bool isWritten = WriteFile(PersistentFolder() + "/a", "x") && CountFiles(getenv("TEMPORARY")) > 0;
    // std::exit still runs static destructors and exit handlers, which _exit would skip;
    // afterwards the parent must find the folder empty.
    std::exit(isWritten && !AreFoldersKept() ? 0 : 1);
  };
  EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
  EXPECT_EQ(CountFiles(temporary), 0);
}

TEST(Preferences, ComeBackWithTheirKinds) {
  std::string path = FreshFolder("preferences") + "/file";
  {
    // The block ends this object's life before the next one opens the same file.
    Preferences preferences(path);
    EXPECT_FALSE(preferences.Has("isGaoQing"));
    // A stored zero must differ from a missing entry: reading it back with a default of 7 has to
    // give 0.
    preferences.SetInt("isGaoQing", 0);
    preferences.SetFloat("GameSave_音效", 0.1f);
    preferences.SetFloat("whole", 3);
    preferences.SetText("text", "\"一\"\n");
    EXPECT_TRUE(preferences.Save());
  }
  {
    Preferences preferences(path);
    EXPECT_TRUE(preferences.Has("isGaoQing"));
    EXPECT_EQ(preferences.GetInt("isGaoQing", 7), 0);
    EXPECT_EQ(preferences.GetFloat("GameSave_音效"), 0.1f);
    EXPECT_EQ(preferences.GetFloat("whole"), 3);
    EXPECT_EQ(preferences.GetText("text"), "\"一\"\n");
    // The entry exists but holds text, so asking for a number gives the default.
    EXPECT_EQ(preferences.GetInt("text", 5), 5);
    EXPECT_TRUE(preferences.GetText("missing") == nullptr);
    preferences.Remove("text");  // saved at the end, too
  }
  EXPECT_FALSE(Preferences(path).Has("text"));
}

TEST(Preferences, KeepWhatTheyCannotReadAside) {
  kit::ExpectErrors();
  // In turn: an empty file, an object cut short, a value of a kind that can't be kept, and a top
  // level that is no object.
  for (const char* broken : {"", "{\"a\":1", "{\"a\":[1]}", "[]"}) {
    std::string folder = FreshFolder("preferences");
    std::string path = folder + "/file";
    WriteFile(path, broken);
    // Number 1 is taken, so the unreadable file must move to number 2 and not overwrite the older
    // copy.
    WriteFile(path + ".unreadable-1", "an older one");
    Preferences preferences(path);
    EXPECT_FALSE(preferences.Has("a"));
    preferences.SetInt("a", 2);
    EXPECT_TRUE(preferences.Save());
    EXPECT_EQ(Text(path + ".unreadable-1"), "an older one");
    EXPECT_EQ(Text(path + ".unreadable-2"), broken);
    EXPECT_EQ(Preferences(path).GetInt("a"), 2);
  }
}

class Credentials : public testing::Test {
 protected:
  // Members are initialised in the order they are declared, so store has to stand before key.
  std::string store = PersistentFolder() + "/credentials", key = store + ".key";
  void SetUp() override {
    // Matching by prefix also removes the key and any copies set aside.
    for (const auto& entry : fs::directory_iterator(PersistentFolder())) {
      if (entry.path().filename().string().starts_with("credentials")) fs::remove(entry.path());
    }
  }
};

TEST_F(Credentials, BelongToPlatformAndUser) {
  EXPECT_TRUE(LoadCredential("Kestrin", "ann") == nullptr);
  ASSERT_TRUE(SaveCredential("Kestrin", "ann", "pass-one"));
  ASSERT_TRUE(SaveCredential("JQ", "ann", "pass-two"));
  // Joined together, this platform and user spell the same letters as the first pair, so a plain
  // concatenation would mix them up. The empty password must come back as "", not as null.
  ASSERT_TRUE(SaveCredential("Kestri", "nann", ""));
  EXPECT_EQ(LoadCredential("Kestrin", "ann"), "pass-one");
  EXPECT_EQ(LoadCredential("JQ", "ann"), "pass-two");
  EXPECT_EQ(LoadCredential("Kestri", "nann"), "");
  ASSERT_TRUE(RemoveCredential("Kestrin", "ann"));
  EXPECT_TRUE(LoadCredential("Kestrin", "ann") == nullptr);
  EXPECT_EQ(LoadCredential("JQ", "ann"), "pass-two");
}

TEST_F(Credentials, AreUnreadableOnDisk) {
  ASSERT_TRUE(SaveCredential("Kestrin", "ann", "pass-one"));
  std::string first = Text(store);
  EXPECT_EQ(first.find("pass-one"), std::string::npos);
  EXPECT_EQ(first.find("ann"), std::string::npos);
  ASSERT_TRUE(SaveCredential("Kestrin", "ann", "pass-one"));
  EXPECT_NE(Text(store), first);  // a nonce is never used twice
  for (const std::string& path : {store, key}) {
    struct stat status;
    ASSERT_EQ(stat(path.c_str(), &status), 0);
    // The mask drops the file type bits; 0600 lets only the owner read and write.
    EXPECT_EQ(status.st_mode & 0777, 0600u);
  }
}

TEST_F(Credentials, AChangedStoreOrKeyIsKeptAside) {
  kit::ExpectErrors();
  for (const std::string& path : {store, key}) {
    // The framework calls SetUp once per test, so the second round needs its own call; otherwise
    // the first round's ".unreadable-1" would still be there.
    SetUp();
    ASSERT_TRUE(SaveCredential("Kestrin", "ann", "pass-one"));
    std::string before = Text(store), bytes = Text(path);
    // Flips a single bit and keeps the length, so only a check of the content can notice it.
    bytes[20] ^= 1;
    WriteFile(path, bytes);
    EXPECT_TRUE(LoadCredential("Kestrin", "ann") == nullptr);
    // The store is set aside in both rounds. With a changed key its own bytes are untouched, hence
    // "before".
    EXPECT_EQ(Text(store + ".unreadable-1"), path == store ? bytes : before);
    ASSERT_TRUE(SaveCredential("Kestrin", "ann", "new"));
    EXPECT_EQ(LoadCredential("Kestrin", "ann"), "new");
  }
}

TEST(Device, KnowsThisMachine) {
  Device& device = Device::Instance();
  EXPECT_GT(device.memoryMB, 100);
  EXPECT_FALSE(device.model.empty());
  EXPECT_EQ(device.id.size(), 32u);
  EXPECT_EQ(device.id, Text(PersistentFolder() + "/device-id"));
}

TEST(Device, OpensOnlyWebAddresses) {
  // A separate object keeps the replaced open function out of the shared instance.
  Device device;
  std::string opened;
  // The space after each address makes even an accepted empty string visible in the result.
  device.open = [&](const std::string& url) { opened += url + " "; };
  for (const char* url : {"file:///etc/passwd", "--help", "", "https://a/b", "http://c"})
    device.OpenBrowser(url);
  EXPECT_EQ(opened, "https://a/b http://c ");
}
