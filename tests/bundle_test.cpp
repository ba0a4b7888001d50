// What is packed for players, on a disk that fills up, and again and again.
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <set>

#include "kit/makers.h"

namespace {

namespace fs = std::filesystem;

// Packs the client again and again with Make from kit::Makers and looks at what stays of the
// archive, the key file and the site's folders. The tests make a write fail, spoil the key or pack
// several versions, then read the disk itself to see the result.
class BundleTest : public testing::Test, protected kit::Makers {
 protected:
  const fs::path archive = made / "client/client.zip", key = made / "maker.key";
  std::set<std::string> Versions() const {
    std::set<std::string> names;
    for (const auto& entry : fs::directory_iterator(site)) {
      if (entry.is_directory()) names.insert(entry.path().filename());
    }
    return names;
  }
  void ExpectNewKey() {
    kit::ExpectError("can't read");
    // The first MakerKey has to complain and write another key; the second must read the same one
    // back, which shows that it was saved.
    std::string pem = bundle::MakerKey(key).PublicPem();
    EXPECT_EQ(bundle::MakerKey(key).PublicPem(), pem);
    EXPECT_EQ(fs::status(key).permissions(), fs::perms::owner_read | fs::perms::owner_write);
  }
};

// No file of this process can become larger, as on a full disk.
class NoRoom {
 public:
  explicit NoRoom(rlim_t bytes) {
    getrlimit(RLIMIT_FSIZE, &before_);
    rlimit limit{bytes, before_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~NoRoom() {
    setrlimit(RLIMIT_FSIZE, &before_);
    std::signal(SIGXFSZ, handler_);
  }

 private:
  rlimit before_;
  // Set before the constructor's body runs, so the signal is already ignored when the limit
  // begins; otherwise it would end the process instead of letting the write fail.
  void (*handler_)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

TEST_F(BundleTest, WhatFoundNoRoomDoesNotCountAsPacked) {
  Make("1", {});
  {
    NoRoom disk(fs::file_size(archive) - 1);
    EXPECT_THROW(Make("2", {}), std::runtime_error);
  }
  EXPECT_FALSE(fs::exists(archive));
}

TEST_F(BundleTest, HalfAKeyGivesWayToANewOne) {
  bundle::WriteFile(key, "-----BEGIN");
  ExpectNewKey();
}

TEST_F(BundleTest, AnotherUsersKeyGivesWayToANewOne) {
  fs::create_directories(made);
  ASSERT_EQ(mknod(key.c_str(), S_IFSOCK | 0600, 0), 0) << "root can open every file, but no socket";
  ExpectNewKey();
}

TEST_F(BundleTest, TheNewestPackagesStayAndThoseBeforeThem) {
  for (const char* version : {"1", "2", "3"}) Make(version, {});
  EXPECT_EQ(Versions(), (std::set<std::string>{"2", "3"}));
}

}  // namespace
