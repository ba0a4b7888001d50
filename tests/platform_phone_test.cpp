/*
 * Checks the desktop's guest login and its photo picker with nobody at the screen. The login hands
 * its callback a JSON text, which must be the same at two starts and is then taken apart. For the
 * picker, a shell script found through PATH plays the dialog: it prints the chosen file, or fails
 * when nothing was chosen. The picker is asked at the platform's level first, then through the
 * game's, where thread and number of answers count too.
 */
#include <gtest/gtest.h>
#include <rapidjson/document.h>
#include <sys/stat.h>

#include <cstdlib>
#include <future>
#include <thread>

#include "core/photo_picker.h"
#include "kit/kit.h"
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
class PhotoPickerTest : public kit::ScreenTest {
 protected:
  // A space and a character outside ASCII, which the path must survive on its way from the
  // script's output to the file.
  const std::string folder = CacheFolder() + "/dialog", photo = folder + "/一 张.png";
  const std::string path = std::getenv("PATH");

  PhotoPickerTest() {
    EXPECT_TRUE(WriteFile(photo, "picture"));
    // In front of the old PATH, so that this zenity is found before an installed one.
    setenv("PATH", (folder + ":" + path).c_str(), 1);
  }
  ~PhotoPickerTest() override { setenv("PATH", path.c_str(), 1); }
  void Answer(const std::string& script) {
    WriteFile(folder + "/zenity", "#!/bin/sh\n" + script);
    chmod((folder + "/zenity").c_str(), 0700);
  }
};

TEST_F(PhotoPickerTest, AnswersWithTheChosenFileOrNone) {
  auto pick = [&](const std::string& script) {
    Answer(script);
    std::promise<std::string> answer;
    PhotoPicker::pickPhoto(64, 64, [&](std::optional<std::vector<uint8_t>> bytes) {
      answer.set_value(bytes ? std::string(bytes->begin(), bytes->end()) : "none");
    });
    // No frames run meanwhile, so the answer must come without them; if none came, this would wait
    // for ever.
    return answer.get_future().get();
  };
  EXPECT_EQ(pick("echo '" + photo + "'"), "picture");
  EXPECT_EQ(pick("exit 1"), "none");
}

TEST_F(PhotoPickerTest, TheGameHearsOnceAndInItsOwnTime) {
  for (bool isChosen : {true, false}) {
    Answer(isChosen ? "echo '" + photo + "'" : "exit 1");
    std::vector<std::string> answers;
    auto game = std::this_thread::get_id();
    game::PickPhotoDlg::Show(
        [&](const game::Bytes* bytes) {
          EXPECT_EQ(std::this_thread::get_id(), game);
          answers.push_back(bytes ? std::string(bytes->begin(), bytes->end()) : "none");
        },
        game::PickPhotoDlg::Source::Album, 64, 64);
    for (int i = 0; i < 5000 && answers.empty(); ++i) {
      Frames();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // In these frames a second answer would show itself.
    Frames(5);
    EXPECT_EQ(answers, std::vector<std::string>{isChosen ? "picture" : "none"});
  }
}
