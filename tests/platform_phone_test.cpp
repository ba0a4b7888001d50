#include <gtest/gtest.h>
#include <rapidjson/document.h>
#include <sys/stat.h>

#include <cstdlib>
#include <future>

#include "platform/channel_sdk.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/photo_picker.h"

using namespace platform;

TEST(ChannelSdk, LogsInWithTheSameGuestAtEveryStart) {
  auto logIn = [] {
    std::string text;
    DesktopChannelSdk([&](const std::string& handler, const std::string& json) {
      EXPECT_EQ(handler, "OnLoginSuc");
      text = json;
    }).login();
    return text;
  };
  std::string first = logIn();
  EXPECT_EQ(logIn(), first);
  rapidjson::Document guest;
  ASSERT_FALSE(guest.Parse(first.c_str()).HasParseError());
  EXPECT_TRUE(guest["isSuc"].GetBool());
  EXPECT_EQ(guest["userID"].GetString(), Device::Instance().id);
  EXPECT_EQ(guest["token"].GetStringLength(), 32u);
}

// The desktop's dialog is a program of its own; here another one answers in its place.
TEST(PhotoPicker, AnswersWithTheChosenFileOrNone) {
  std::string folder = CacheFolder() + "/dialog", photo = folder + "/一 张.png";
  ASSERT_TRUE(WriteFile(photo, "picture"));
  std::string path = std::getenv("PATH");
  setenv("PATH", (folder + ":" + path).c_str(), 1);
  auto pick = [&](const std::string& script) {
    WriteFile(folder + "/zenity", "#!/bin/sh\n" + script);
    chmod((folder + "/zenity").c_str(), 0700);
    std::promise<std::string> answer;
    PhotoPicker::pickPhoto(64, 64, [&](std::optional<std::vector<uint8_t>> bytes) {
      answer.set_value(bytes ? std::string(bytes->begin(), bytes->end()) : "none");
    });
    return answer.get_future().get();
  };
  EXPECT_EQ(pick("echo '" + photo + "'"), "picture");
  EXPECT_EQ(pick("exit 1"), "none");
  setenv("PATH", path.c_str(), 1);
}
