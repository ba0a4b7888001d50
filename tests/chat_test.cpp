// Chat: the chat servers' client, voices, channels and private messages.
#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <memory>
#include <set>

#include "chat/channel/chat_box.h"
#include "chat/channel/im_box.h"
#include "chat/channel/ticker.h"
#include "chat/im/im_test.h"
#include "chat/messages/message_centre.h"
#include "chat/messages/message_manager.h"
#include "chat/private/chat_box.h"
#include "chat/voice/amr.h"
#include "chat/voice/amr_recorder_player.h"
#include "chat/voice/speech.h"
#include "core/codec/codec_error.h"
#include "core/game_util.h"
#include "core/root/static_root.h"
#include "core/save/expire_cache.h"
#include "core/sensitive_words.h"
#include "core/text/split.h"
#include "core/text/utf8.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/server_config.h"
#include "data/seeds/social.h"
#include "engine/widgets/toggle.h"
#include "kit/fits.h"
#include "kit/guild.h"
#include "kit/screens.h"
#include "login/login_ui2.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"
#include "places.h"
#include "platform/device.h"
#include "res/res2.h"
#include "server/guild/guild.h"
#include "server/social/social.h"
#include "server/talk/talk.h"
#include "server/test_disk.h"
#include "shop/window/shop_ui.h"
#include "social/card/change_icon.h"
#include "ui/boxes/message_box.h"
#include "ui/root/goodbye.h"
#include "ui/widgets/bars.h"

namespace game {
namespace {

using server::BonArray;
using server::BonDocument;
using Fault = server::LocalServer::Fault;

// Tests chat from both ends: what the client's lists and windows show, and what the server's world
// holds. Online logs the IM client in; lines sent through it go to the server and come back when
// it asks for news, after which World and Heard read them. The game server's channels and the
// private letters go through managers of their own, held by the player. Time has two sides:
// server::TurnClock turns the server's clock, by which neighbours speak and answer, and
// MainData::fixTime the client's, by which windows look for news.
class ChatTest : public kit::GuildTest {
 protected:
  ChatTest() { SignIn(); }
  // Tests call it again after a logout or IM::Destroy, so the client is fetched anew here; a
  // reference obtained earlier must not be used after that.
  IM& Online() {
    IM::LOGIN_URL = MainData::sd_allseeds2->urlIM;
    IM* im = IM::Instance();
    im->EnterChannel(IM::kWorld);
    im->Login(Me().uId, "我", "3", MainData::auth);
    WaitForAnswer([&] { return im->IsOnline(); });
    return *im;
  }
  List<Ref<IMMsg>> World() {
    // Oldest first: tests take the newest line from the end. Only the last hundred are looked at,
    // which also bounds what Heard can count.
    return NewestMessages(100, [](const IMMsg& msg) { return msg.recId == IM::kWorld; });
  }
  int Heard(const char* text) {
    int count = 0;
    for (const Ref<IMMsg>& msg : World()) count += msg->text == text;
    return count;
  }
  // By the player, as the server has it after a restart.
  BonValue LastIn(const String& channel) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "world.json";
    // Saving and loading into a second world leaves only what was really written. The walk goes
    // through the whole channel and keeps the last line of this player, so a neighbour's answer
    // after it doesn't matter; with none at all the value stays empty.
    server.WithWorld([&](server::World& world) { EXPECT_TRUE(world.SaveTo(file)); });
    server::World again(SOURCE_DIR "/server", file);
    BonValue last;
    for (const BonValue& message : server::Channel(again, channel)["msgs"].AsBonArray()) {
      if (message["sndId"].AsInt() == Me().uId) last = message;
    }
    return last;
  }
};

// --- the chat servers ---

TEST_F(ChatTest, WhatIsSaidInAChannelComesBackInOrder) {
  IM& im = Online();
  im.SendTextMsg(im.GetChannel(IM::kWorld), "你好 ");
  im.SendTextMsg(im.GetChannel(IM::kWorld), "再见");
  // This channel has not been entered. The line must not stop the two before it or turn up among
  // the world's.
  im.SendTextMsg(im.GetChannel("guild_7"), "没有这个频道");
  WaitForAnswer([&] {
    auto msgs = World();
    return msgs.Count() > 0 && msgs[msgs.Count() - 1]->text == "再见";
  });
  auto msgs = World();
  ASSERT_GT(msgs.Count(), 2) << "others have spoken before";
  EXPECT_EQ(msgs[msgs.Count() - 2]->text, "你好 ");
  EXPECT_EQ(msgs[msgs.Count() - 1]->Sender()->id, Me().uId);
  EXPECT_FALSE(msgs[0]->Sender()->name.IsEmpty()) << "senders are asked for";
}

// The player looks in once a day, for three weeks.
TEST_F(ChatTest, OthersTalkByThemselvesAndNobodyHearsALineTwiceInAWeek) {
  constexpr int kDays = 21, kNewcomer = 1, kMember = 7, kAway = 523;
  // aDay is how many lines a day should bring, give or take one. level is the listener's: 1 for
  // the world channel and 7 for the guild, where the test also looks whether the speaker is a
  // member.
  constexpr struct {
    const char *name, *kind;
    int level, aDay;
  } kChannels[] = {{"world_001", "world", kNewcomer, 6}, {"guild_5", "guild", kMember, 4}};
  // Each clock turns the time one day further and is kept until the end, as its destruction would
  // turn the time back; so on the last round the world is 21 days ahead.
  std::vector<std::unique_ptr<server::TurnClock>> days;
  std::map<std::string, int> heard;  // and when, for the last time
  for (int day = 0; day < kDays; ++day) {
    days.push_back(std::make_unique<server::TurnClock>(kDay));
    server.WithWorld([&](server::World& world) {
      std::vector<int> members = server::NeighboursIn(world, world.Guilds()["5"].AsBonDocument());
      for (auto [name, kind, level, aDay] : kChannels) {
        SCOPED_TRACE(name);
        BonDocument channel = server::Channel(world, name);
        int64_t known = channel.GetInt("last");
        server::LetNeighboursSpeak(world, channel, level);
        // The second call comes at the same moment and must add nothing, or the count below would
        // be too high.
        server::LetNeighboursSpeak(world, channel, level);
        BonArray said = server::Since(world, channel, known, level);
        EXPECT_NEAR(said.Count(), aDay, 1) << "from noon to noon";
        int last = 0;
        for (const auto& message : said) {
          int time = message["time"].AsInt(), hour = int(time - world.Clock().StartOf(time)) / kHour;
          EXPECT_TRUE(hour >= 7 && hour < 23) << hour;
          EXPECT_GT(time, std::max(last, server::Now() - kDay));
          last = time;
          std::string text = message["text"].AsString().str();
          // A text heard for the first time finds 0 in the map and passes, as the time now is far
          // more than a week after 0. A repeated one needs over seven days since its last use, in
          // either channel, since both share the map.
          EXPECT_GT(time - heard[text], kWeek) << text;
          heard[text] = time;
          for (const auto& row : world.People()["talk"].AsBonArray()) {
            if (row["text"].AsString().str() != text) continue;
            EXPECT_EQ(row["kind"].AsString(), kind);
            EXPECT_LE(row["level"].AsInt(), level) << text;
          }
          int who = message["sndId"].AsInt();
          EXPECT_NE(who, kAway) << "nobody has seen this leader for days";
          // Meant for the guild: with level 1 the first half is already true, and in the world
          // channel the speaker needn't be a member.
          EXPECT_TRUE(level < kMember || std::ranges::find(members, who) != members.end()) << who;
        }
      }
    });
  }
}

TEST_F(ChatTest, WhoListensToTheHornsTooHearsNothingTwice) {
  constexpr int kDays = 6, kLevel = 30;
  std::vector<std::unique_ptr<server::TurnClock>> days;
  std::set<std::string> heard;
  for (int day = 0; day < kDays; ++day) {
    days.push_back(std::make_unique<server::TurnClock>(kDay));
    server.WithWorld([&](server::World& world) {
      for (const char* name : {"world_001", "hall"}) {
        BonDocument channel = server::Channel(world, name);
        int64_t known = channel.GetInt("last");
        server::LetNeighboursSpeak(world, channel, kLevel);
        for (const BonValue& message : server::Since(world, channel, known, kLevel)) {
          std::string text = message["text"].AsString().str();
          // One set serves both channels and all six days, less than the week after which a line
          // may return, so a failed insert means that it was heard twice.
          EXPECT_TRUE(heard.insert(text).second) << text;
        }
      }
    });
  }
}

// A channel keeps only its latest messages.
TEST_F(ChatTest, WhoSaysMuchHimselfHearsNothingTwiceEither) {
  constexpr int kDays = 42, kSaid = 70, kNewcomer = 1;
  // A deque doesn't move its elements when it grows at the end, so each clock stays where it was
  // built and turned until the test ends.
  std::deque<server::TurnClock> days;
  std::map<std::string, int> heard;
  std::vector<size_t> sizes;
  while (days.size() < kDays) {
    days.emplace_back(kDay);
    server.WithWorld([&](server::World& world) {
      BonDocument channel = server::Channel(world, "world_001");
      int known = channel.GetInt("last");
      server::LetNeighboursSpeak(world, channel, kNewcomer);
      for (const BonValue& message : channel["msgs"].AsBonArray()) {
        // The messages are read straight from the channel, so those of earlier days have to be
        // passed over by their id.
        if (message["id"].AsInt() <= known) continue;
        std::string text = message["text"].AsString().str();
        EXPECT_GT(message["time"].AsInt() - heard[text], kWeek) << text;
        heard[text] = message["time"].AsInt();
      }
      // Seventy lines a day push out what neighbours said, so the channel's own messages no longer
      // show which lines were used this week, and still none may return too early. The player's
      // lines come after the check and are not counted in heard.
      for (int i = 0; i < kSaid; ++i)
        server::Say(channel, world.Player(Me().uId), {{"text", Concat("第", i, "句")}});
      channel.Set("answerAt", 0);
      sizes.push_back(world.Chats().ToJsonString().size());
    });
  }
  EXPECT_GT(heard.size(), 40u);
  // The index is 14, the fifteenth day: the 27 days after it may add fewer than 200 characters to
  // all that is kept of the chats.
  EXPECT_LT(sizes.back(), sizes[kDays / 3] + 200) << "what is kept doesn't grow";
}

// Somebody of a higher level has listened before.
TEST_F(ChatTest, ABeginnerHearsWhatPlayersWriteAndWhatHeCanKnowOfTheRest) {
  constexpr const char *kHigh = "巢穴住满了老朋友，舍不得换",
                       *kLow = "有人看见我的小黄鸡吗？";  // of level 70 and 1
  int other = NewAccount(80);
  // The line goes into both channels, the IM's and the game server's hall, and hears checks that
  // the two agree on whether the player gets it.
  auto say = [&](int uId, const char* text) {
    server.WithWorld([&](server::World& world) {
      for (const char* name : {"world_001", "hall"})
        server::Say(server::Channel(world, name), world.Player(uId), {{"text", text}});
    });
  };
  auto hears = [&](const char* text) {
    std::string lines = Let(Me().uId, New<UL_villagecp_chat_getMsg>(-1, -1)).ToJsonString();
    bool inHall = lines.find(text) != lines.npos;
    EXPECT_EQ(Heard(text) > 0, inHall) << text;
    return inHall;
  };
  say(532, kHigh);
  // Said after the high one: once this line has arrived, the other must have been passed over and
  // isn't just late.
  say(501, kLow);
  Online();
  WaitForAnswer([&] { return Heard(kLow) > 0; });
  EXPECT_TRUE(hears(kLow));
  EXPECT_FALSE(hears(kHigh));
  // The same words, now from a real player of level 80. The level counts for neighbours' lines
  // alone, so this one has to come through, and the count of 1 shows that the neighbour's copy
  // still doesn't.
  say(other, kHigh);
  WaitForAnswer([&] { return Heard(kHigh) > 0; });
  EXPECT_TRUE(hears(kHigh));
  EXPECT_EQ(Heard(kHigh), 1) << "from the player alone";
}

TEST_F(ChatTest, TheMainScreenShowsWhatWasSaidLastWhereverThatWas) {
  ChangePlayer([](BonDocument player) { player.Set("level", 20); });
  JoinGuild(3);
  Online().EnterChannel(IM::GuildChannel());
  EnterIsland();
  auto* ticker = StaticRoot::Instance()->root()->GetBelow<ChatChannel_IM>();
  ASSERT_TRUE(ticker);
  ASSERT_TRUE(WaitForAnswer([&] { return ticker->msgs.Count() > 7; })) << "of both channels";
  // The lines of two channels are mixed here, so they have to be put in order of time; equal times
  // may stand next to each other.
  for (int i = 1; i < ticker->msgs.Count(); ++i) EXPECT_LE(ticker->msgs[i - 1]->time, ticker->msgs[i]->time);
}

TEST_F(ChatTest, WhoIsAloneInHisGuildHearsNobodyThere) {
  server.WithWorld([&](server::World& world) {
    world.Guilds().Set("77", BonDocument{{"gId", 77}, {"mems", BonDocument()}});
    BonDocument channel = server::Channel(world, "guild_77");
    server::LetNeighboursSpeak(world, channel, 60);
    server::Say(channel, world.Player(Me().uId), {{"text", "有人吗"}});
    // A minute is enough for an answer to fall due; the guild has no member who could give one, so
    // the player's line stays alone.
    server::TurnClock later(kMinute);
    server::LetNeighboursSpeak(world, channel, 60);
    EXPECT_EQ(channel["msgs"].AsBonArray().Count(), 1);
  });
}

TEST_F(ChatTest, WhatNeighboursAnswerSuitsWhatWasSaid) {
  std::map<std::string, std::string> kinds;  // of their lines
  server.WithWorld([&](server::World& world) {
    std::set<std::string> known;
    // The assignment yields the kind, so one statement fills both the map from text to kind and
    // the set of kinds that exist.
    for (const BonValue& row : world.People()["talk"].AsBonArray())
      known.insert(kinds[row["text"].AsString().str()] = row["kind"].AsString().str());
    for (const BonValue& row : world.People()["heard"].AsBonArray()) {
      EXPECT_TRUE(known.contains(row["kind"].AsString().str())) << row["kind"].AsString().str();
      // A single character would be found inside far too many sentences. An emoji counts as two
      // UTF-16 units and so passes alone.
      for (std::string_view word : Split(row["words"].AsString().view(), ','))
        EXPECT_TRUE(word == "?" || ToUtf16(word).size() > 1)
            << word << " is part of too many words: bars tell its ends";
    }
  });
  // The pairs that look alike matter most: 你好 greets in 你好呀 but not in 你好厉害, and an empty line
  // still gets an answer of the general kind.
  constexpr std::pair<const char*, const char*> kSaid[] = {{"大家好！我是新来的", "new"},
                                                           {"你好呀", "hello"},
                                                           {"嗨～", "hello"},
                                                           {"Hello everybody", "hello"},
                                                           {"你好厉害", "answer"},
                                                           {"今天早上打了三架", "answer"},
                                                           {"新人王大赛真精彩", "answer"},
                                                           {"还没抓到独角兽", "sad"},
                                                           {"独角兽抓到了！", "cheer"},
                                                           {"谢谢！", "thanks"},
                                                           {"怎么抓怪兽？", "how"},
                                                           {"你吃饭了吗", "what"},
                                                           {"你是笨蛋", "cross"},
                                                           {"666", "fun"},
                                                           {"😂", "fun"},
                                                           {"", "answer"}};
  for (auto [said, kind] : kSaid) {
    SCOPED_TRACE(said);
    String inChannel, inLetter, onBoard;
    // The same line goes out as a letter, on the neighbour's card and, below, into the world
    // channel. Letters travel encoded, so both the text sent and the answer read pass through
    // Chat.
    Let(Me().uId, New<UL_villagecp_pm_send>(1, kNeighbour, Chat::编码(said)));
    Let(Me().uId, New<UL_villagecp_nameCard_addMsg>(1, kNeighbour, said, 0));
    LetTimePass();
    server.WithWorld([&](server::World& world) {
      BonDocument player = world.Player(Me().uId), channel = server::Channel(world, "world_001");
      server::Say(channel, player, {{"text", said}});
      server::TurnClock later(10);
      server::LetNeighboursSpeak(world, channel, 1);
      BonArray msgs = channel["msgs"].AsBonArray(), mail = server::Social(player)["mail"].AsBonArray(),
               board = server::Card(world, player)["msgs"].AsBonArray();
      inChannel = msgs.At(msgs.Count() - 1)["text"].AsString();
      inLetter = Chat::解码(mail.At(mail.Count() - 1)["message"].AsString());
      onBoard = board.At(board.Count() - 1)["msg"].AsString();
    });
    // An answer that is no known line gives an empty kind from the map and fails too.
    for (const String& answer : {inChannel, inLetter, onBoard})
      EXPECT_EQ(kinds[answer.str()], kind) << answer.str();
  }
}

TEST_F(ChatTest, AServerThatFailsIsLookedForAgain) {
  IM& im = Online();
  WaitForAnswer([&] { return World().Count() > 0; });
  // Three unreadable answers make the client ask for its channels again, and the line sent
  // meanwhile still arrives. The lost private answers below take it offline instead.
  server.Misbehave("im/channel", Fault::Garbage, 3);
  im.SendTextMsg(im.GetChannel(IM::kWorld), "还在吗");
  WaitForAnswer([&] {
    auto msgs = World();
    return msgs[msgs.Count() - 1]->text == "还在吗";
  });
  EXPECT_GT(Asked("im UL_Chat_getChannels"), 1);
  server.Misbehave("im/private", Fault::Dropped, 3);
  WaitForAnswer([&] { return !im.IsOnline(); }, 8);
}

TEST_F(ChatTest, ARefusedMessageDoublesNothing) {
  IM& im = Online();
  WaitForAnswer([&] { return World().Count() > 0; });
  server.Misbehave("im UL_Chat_sendChannelMsg", Fault::Denied, 2);
  // Refused twice, the line is sent until it is accepted. The later line must then appear once: a
  // sender started twice would say it twice.
  im.SendTextMsg(im.GetChannel(IM::kWorld), "听得到吗");
  WaitForAnswer([&] { return Heard("听得到吗") > 0; });
  im.SendTextMsg(im.GetChannel(IM::kWorld), "后来的话");
  WaitForAnswer([&] { return Heard("后来的话") > 0; });
  Wait(0.5f);
  EXPECT_EQ(Heard("后来的话"), 1);
  // The server says nothing that it would forget.
  server::FillDisk(true);
  // With a full disk the server has to refuse the line, since it couldn't keep it; the client
  // holds on to it, and it arrives once there is room.
  im.SendTextMsg(im.GetChannel(IM::kWorld), "磁盘满了");
  Wait(2);
  EXPECT_EQ(Heard("磁盘满了"), 0);
  server::FillDisk(false);
  WaitForAnswer([&] { return Heard("磁盘满了") > 0; });
}

TEST_F(ChatTest, ALineWhoseAnswerIsLostIsSaidOnce) {
  IM& im = Online();
  WaitForAnswer([&] { return World().Count() > 0; });
  for (int times = 1; times <= 2; ++times) {  // somebody who repeats it means it
    server.Misbehave("im UL_Chat_sendChannelMsg", Fault::Dropped, 2);
    im.SendTextMsg(im.GetChannel(IM::kWorld), "有人吗");
    WaitForAnswer([&] { return Heard("有人吗") >= times; });
    // Two lost answers and one that arrives make three requests a line, so 3 and then 6. The
    // server has to tell a repeated request from a new line with the same words, which is why the
    // count of lines is 1 and then 2.
    EXPECT_EQ(Asked("im UL_Chat_sendChannelMsg"), 3 * times);
    EXPECT_EQ(Heard("有人吗"), times);
  }
}

TEST_F(ChatTest, WhoLeavesRightAfterALineHasSaidIt) {
  LoginUI2::firstTime = false;
  for (auto [leave, text] : {std::pair(&SayGoodbye, "大家晚安"), std::pair(&LogOut, "我去吃饭了")}) {
    IM& im = Online();
    WaitForAnswer([&] { return World().Count() > 0; });
    im.SendTextMsg(im.GetChannel(IM::kWorld), text);
    // No wait between sending and leaving: the way out itself has to see the line off. LastIn then
    // finds it in the server's saved world.
    leave();
    if (leave == LogOut) WaitForAnswer([] { return Stage::Find("Login") != nullptr; });
    EXPECT_EQ(LastIn(IM::kWorld)["text"].AsString(), text);
  }
  WaitForServer();
  size_t asked = server.Asked().size();
  // Twenty seconds would show any question still repeated; not one request of any kind may be
  // added.
  Wait(20);
  EXPECT_EQ(server.Asked().size(), asked) << "who has logged out listens no more";
}

TEST_F(ChatTest, TheTestPanelNeedsNoPlayer) {
  Res2::LoadLevel("Scenes/IMTest.scene");
  WaitForAnswer([&] { return TryFind("IMTest") != nullptr; });
  auto* panel = Get<IMTest>("IMTest");
  panel->url = MainData::sd_allseeds2->urlIM;
  panel->id->SetText("77");
  panel->uname->SetText("测试员");
  panel->Login();
  WaitForAnswer([&] { return IM::Instance()->IsOnline(); });
  panel->input->SetText("喂喂");
  panel->Send();
  WaitForAnswer(
      [&] { return panel->heard->GetText().view().find("测试员: 喂喂") != std::string_view::npos; });
}

TEST_F(ChatTest, PrivateSessionsAreKeptWithoutSecrets) {
  IM& im = Online();
  auto msg = New<IMMsg>();
  msg->sndId = 501, msg->recId = Concat(Me().uId), msg->text = "悄悄话";
  auto received = List<Ref<IMMsg>>::NewEmpty();
  received.Add(msg);
  // The message is handed to the client as if it had just come from the server, with 501 as the
  // sender.
  im.AddNewMsgs(received);
  auto session = [&] { return IM::Instance()->GetSession(*IM::Instance()->GetUser("501")); };
  WaitForAnswer([&] { return session()->msgs.Count() == 1; });
  Wait(0.5f);
  EXPECT_EQ(session()->id, String(Concat("private.501.", Me().uId)));
  // Destroying the client leaves only what was saved, so the line found after the next login was
  // kept outside its memory.
  IM::Destroy();
  Online();
  ASSERT_EQ(session()->msgs.Count(), 1);
  EXPECT_EQ(session()->msgs[0]->text, "悄悄话");
}

TEST_F(ChatTest, ATalkWithOneselfReplacesNobody) {
  auto talk = [&](const char* text) {
    IM& im = Online();
    auto msg = New<IMMsg>();
    msg->sndId = Me().uId, msg->recId = Concat(Me().uId), msg->text = text;
    auto received = List<Ref<IMMsg>>::NewEmpty();
    received.Add(msg);
    im.AddNewMsgs(received);
    auto session = [&] { return im.GetSession(*im.me); };
    // The second talk begins with the first one's saved line, so the test waits for one more and
    // not for a fixed number. That reload must not put another user in the place of im.me.
    int before = session()->msgs.Count();
    WaitForAnswer([&] { return session()->msgs.Count() > before; });
    Wait(0.5f);
    EXPECT_FALSE(As<IMMe>(session()->target.Get())) << "it would be saved with the player's token";
    EXPECT_EQ(im.GetUser(Concat(Me().uId)), im.me);
    IM::Destroy();
  };
  talk("记一下");
  talk("又记一下");
}

// --- voices ---

TEST(Voices, SpeechSurvivesItsFile) {
  std::vector<int16_t> tone(Amr::kRate);
  for (size_t i = 0; i < tone.size(); ++i) tone[i] = int16_t(8000 * std::sin(double(i) * 0.3));
  Bytes file = Amr::Encode(tone);
  EXPECT_LT(file.size(), 1200u);
  std::vector<int16_t> heard = Amr::Decode(file);
  ASSERT_EQ(heard.size(), tone.size());
  double loud = 0;
  for (int16_t sample : heard) loud += double(sample) * sample;
  // The codec loses detail, so only the loudness is compared. A sine 8000 high has a root mean
  // square of 8000 / √2, about 5657, and 2000 either way is let pass.
  EXPECT_NEAR(std::sqrt(loud / double(heard.size())), 8000 / std::sqrt(2), 2000);
  // Cutting three bytes leaves the end of the speech incomplete, which must be an error and not a
  // shorter voice.
  file.resize(file.size() - 3);
  EXPECT_THROW(Amr::Decode(file), CodecError);
  EXPECT_THROW(Amr::Decode({'M', 'P', '3'}), CodecError);
}

TEST_F(ChatTest, VoicesAreSentFetchedAndHeard) {
  IM& im = Online();
  String key = platform::NewGuid();
  ExpireCache::Save(IM::VoiceKeyToPath(key), Amr::Encode(std::vector<int16_t>(8000)));
  EXPECT_FALSE(im.IsVoiceDownloaded("../../x")) << "keys come from others";
  im.SendVoiceMsg(im.GetChannel(IM::kWorld), key, true);
  auto last = [&] {
    auto msgs = World();
    return msgs.Count() > 0 ? msgs[msgs.Count() - 1] : nullptr;
  };
  WaitForAnswer([&] { return last() && last()->voice == key; });
  // The argument is a day counted from 1970, here nine days ahead, so the voice just saved counts
  // as expired.
  ExpireCache::Forget(TimeUtil::UnixTimestampNow() / 86400 + 9);  // it is cleared away
  EXPECT_FALSE(im.IsVoiceDownloaded(key));
  im.PlayMsg(*last());
  // The second call comes while the first may still be fetching the voice and must do no harm.
  im.PlayMsg(*last());
  WaitForAnswer([&] { return im.IsVoiceDownloaded(key); });
  AmrRecorderPlayer::Stop();
  std::string folder = platform::CacheFolder() + "/expire";
  std::filesystem::remove_all(folder);
  // A plain file where the folder belongs makes saving there fail. The voice has to be played from
  // what was fetched.
  platform::WriteFile(folder, "no folder can be made here");
  ExpectErrors();
  im.PlayMsg(*last());
  WaitForAnswer([] { return AmrRecorderPlayer::IsPlaying(); });  // on a full disk, too
  std::filesystem::remove(folder);
  ExpireCache::Forget();
}

TEST_F(ChatTest, GuessesAreCleaned) {
  // Commas at the end are cut, and words on the sensitive list are starred. An answer with an
  // error gives no guess, while one that isn't JSON throws.
  EXPECT_EQ(BestGuess(R"({"result":["你好，,"]})"), "你好");
  EXPECT_EQ(BestGuess(R"({"result":["我是客服"]})"), "我是**");
  EXPECT_TRUE(BestGuess(R"({"err_no":3301,"err_msg":"没听清"})").IsNone());
  EXPECT_ANY_THROW(BestGuess("<html>"));
}

TEST(SensitiveWords, AreStarredByCharacter) {
  DataManager_Sensitiveword words;
  words.sensitiveWords = {"ab", "", " bad ", "外挂"};
  // A hit stars the characters of the word wherever they stand: ab is found in abc, so the b and a
  // of bad turn into stars as well. The entry with spaces around it isn't trimmed and doesn't hit,
  // nor does the empty one.
  EXPECT_EQ(words.替换敏感词("abc bad"), "**c **d");
  EXPECT_TRUE(words.敏感词命中("bad").IsNone());
  EXPECT_EQ(words.替换敏感词("不用外挂"), "不用**");
}

// --- the game server's channels ---

TEST_F(ChatTest, LinesGoWhereTheyBelong) {
  ChatChannelManager store;
  auto line = [&](const char* channel, int uId, const char* text) {
    return BonDocument{{"channel", channel}, {"uId", uId}, {"uName", "阿橘"}, {"msg", text}};
  };
  BonArray batch{line("guild", Me().uId, "会里"), line("whisper", 7, "密"), line("system", 0, "公告"),
                 line("World", 8, "大写")};
  store.LoadDataFromRoot({{"lastId", 9}, {"msgs", batch}});
  EXPECT_EQ(store.lastId, 9);
  EXPECT_EQ(store.lastCsId, -1);
  // Four lines but five entries: a line can stand in more than one list. showText has the guild's
  // line and the system's alone.
  EXPECT_EQ(store.guildItems.Count(), 1);
  EXPECT_EQ(store.whisperItems.Count(), 1);
  EXPECT_EQ(store.worldItems.Count(), 3);
  EXPECT_EQ(store.showText, "<color=#00FF00FF>阿橘：</color>会里\r\n\r\n<color=#ff3366ff>公告</color>\r\n");
  for (int i = 0; i < 40; ++i) batch.Add(line("cross", 8, "x"));
  store.Load(batch);
  // A batch is added whole, here 44 lines to 4. The trimming to 30 comes with the next load, even
  // one that brings nothing.
  EXPECT_EQ(store.allItems.Count(), 4 + 44);
  store.Load(BonArray());
  EXPECT_EQ(store.allItems.Count(), 30);
}

TEST_F(ChatTest, LinesAskedForTwiceStandOnce) {
  auto& store = *Me().MessageManager()->chatChannelManager;
  int answers = 0;
  // Both requests leave before either answer is awaited, so both can bring the same lines; the
  // second answer must not add them again under the same crId.
  for (int i = 0; i < 2; ++i) InstructionManager_ChatChannel::获取聊天消息([&] { ++answers; });
  WaitForAnswer([&] { return answers == 2; });
  ASSERT_GT(store.allItems.Count(), 0);
  std::set<int> ids;
  for (const Ref<ChatChannelItem>& item : store.allItems) ids.insert(item->crId);
  EXPECT_EQ(store.allItems.Count(), int(ids.size()));
  EXPECT_EQ(store.worldItems.Count() + store.guildItems.Count(), int(ids.size()));
}

TEST_F(ChatTest, SpeakingToTheWorldCostsAHorn) {
  Online();
  ChangePlayer([](BonDocument player) { player.Set("mycschat", BonDocument{{"hornCount", 2}}); });
  Reload();
  ChatChannelBox::Show(nullptr);
  Wait(0.5f);
  auto* box = StaticRoot::Instance()->root()->GetBelow<ChatChannelBox>();
  ASSERT_TRUE(box);
  auto& store = *Me().MessageManager()->chatChannelManager;
  WaitForAnswer([&] { return store.worldItems.Count() > 2; });
  auto say = [&](const std::string& text) {
    box->跨服输入->SetText(text);
    box->Button_发送_Clicked();
  };
  // 128 characters are the most that is sent; one more is stopped before any request.
  say(std::string(129, 'a'));
  EXPECT_EQ(Asked("gs villagecp/chat/sendCsMsg"), 0);
  say(std::string(128, 'a'));
  WaitForAnswer([&] { return store.whisperItems.Count() == 1; });
  EXPECT_EQ(box->喇叭数量->text, "1");
  // Ten lines in as many seconds are enough.
  Ref<ChatChannelItem> said = store.whisperItems[0];
  while (store.whisperItems.Count() < 10) store.whisperItems.Add(said);
  ExpectNotAsked([&] { say("大家好"); });
  // With nine left the same words pass, so it was the number of lines that held them back. The
  // spaces around them are cut.
  store.whisperItems.RemoveAt(9);
  say("  大家好  ");
  WaitForAnswer([&] { return store.whisperItems.Count() == 10; });
  EXPECT_EQ(store.whisperItems[9]->msg, "大家好");
  EXPECT_EQ(box->喇叭数量->text, "+");
  while (store.whisperItems.Count() > 1) store.whisperItems.RemoveAt(0);
  Wait(1.5f);
  SavePicture("chat_channel");
  // A repeated line is dropped before the horns are looked at, so no box opens. Different words
  // get that far, and the box appears because the horns are used up.
  say("大家好");  // the same again
  EXPECT_FALSE(Stage::Find("StaticRoot/GameUI/MessageBox"));
  say("还有喇叭吗");
  EXPECT_TRUE(Stage::Find("StaticRoot/GameUI/MessageBox"));
  EXPECT_EQ(Asked("gs villagecp/chat/sendCsMsg"), 2);
}

TEST_F(ChatTest, TheChatBoxShowsBubblesAndSendsOnce) {
  FoundGuild();
  IM& im = Online();
  GameUtil::EnterGuildIM();
  WaitForAnswer([&] { return World().Count() > 2; });
  ChatChannelBox_IM::Show();
  Wait(0.5f);
  auto* box = StaticRoot::Instance()->root()->GetBelow<ChatChannelBox_IM>();
  ASSERT_TRUE(box);
  box->输入->SetText("#003 真好玩");
  box->Button_发送_Clicked();
  EXPECT_EQ(box->输入->GetText(), "");
  box->输入->SetText("太快了");
  // Too soon after the first line, so the text stays in the field instead of being lost; it is
  // sent at the end of the test.
  box->Button_发送_Clicked();
  EXPECT_EQ(box->输入->GetText(), "太快了");
  String key = platform::NewGuid();
  ExpireCache::Save(IM::VoiceKeyToPath(key), Amr::Encode(std::vector<int16_t>(8000)));
  im.SendVoiceMsg(im.GetChannel(IM::kWorld), key, false);
  WaitForAnswer([&] { return World()[World().Count() - 1]->voice == key; });
  for (int i = 0; i < 20; ++i) im.SendTextMsg(im.GetChannel(IM::kWorld), Concat("第", i, "句"));
  WaitForAnswer([&] { return World()[World().Count() - 1]->text == "第19句"; });
  Wait(0.5f);
  auto rows = box->世界频道列表->Owner().GetAllBelow<ChatChannelBox_IM_ListItem>();
  ASSERT_GT(rows.size(), 20u);
  // y is the lower edge: the last row ends where the list does, within one unit.
  EXPECT_NEAR(rows.back()->Owner().WorldRect().y, box->世界频道列表->Owner().WorldRect().y, 1)
      << "the newest line is in view, whole";
  SavePicture("chat_im");
  Vec2 middle = box->世界频道列表->Owner().WorldRect().Centre();
  // Dragging down moves the page to older lines. It runs on after the finger is lifted, hence the
  // long wait before its place is noted.
  DragAt(middle, middle - Vec2{0, 150});
  Wait(5);  // until it stands still
  float place = rows.back()->Owner().WorldRect().y;
  server.WithWorld([](server::World& world) {
    server::Say(server::Channel(world, IM::kWorld), world.Player(501), {{"text", "又一句"}});
  });
  WaitForAnswer([&] { return Heard("又一句") > 0; });
  Wait(0.5f);
  EXPECT_NEAR(rows.back()->Owner().WorldRect().y, place, 1) << "whoever reads older ones stays there";
  box->Btn_表情();
  Wait(0.5f);
  SavePicture("chat_emotes");
  box->inputVoiceUI->emoteUI->Hide();
  Wait(0.5f);
  // Three seconds on for the client, so the next line isn't too soon any more.
  MainData::fixTime += 3;
  Tap("公会标签");
  Tap("ChatChannelBox_IM/content/发送");  // what came too soon before, to the members alone
  WaitForAnswer([&] { return LastIn(IM::GuildChannel())["text"].AsString() == "太快了"; });
}

TEST_F(ChatTest, ANewHeadIsSeenInTheChat) {
  IM& im = Online();
  Me().sex = SD_SexEnum::女;
  ChangeIconForm::Show({});
  Wait(0.4f);
  Tap("headGroup/203");
  Tap("button_确定");
  WaitForServer();
  // The IM client keeps its own copy of the player's head, which has to follow without a new
  // login.
  EXPECT_EQ(im.me->head, "203");
}

TEST_F(ChatTest, TheLitTabIsWhereTheTextGoes) {
  ChangePlayer([](BonDocument player) { player.Set("mycschat", BonDocument{{"hornCount", 9}}); });
  Reload();
  auto& store = *Me().MessageManager()->chatChannelManager;
  struct Case {
    ChatChannelType chosen;
    const char *lit, *route;
  } cases[] = {{ChatChannelType::跨服, "跨服标签/亮", "gs villagecp/chat/sendCsMsg"},
               {ChatChannelType::区域, "本服标签/亮", "gs villagecp/chat/sendMsg"},
               {ChatChannelType::公会, "跨服标签/亮", "gs villagecp/chat/sendCsMsg"}};
  for (auto [chosen, lit, route] : cases) {
    // The last case remembers the guild's tab, but this player has joined none, so the box must
    // light another and send there. If the lit tab and the route differed, the text would go to
    // the wrong people.
    store.curChatChannel = chosen;  // as the box was left
    ChatChannelBox::Show(nullptr);
    Wait(0.5f);
    auto* box = StaticRoot::Instance()->root()->GetBelow<ChatChannelBox>();
    EXPECT_TRUE(Sees(lit)) << int(chosen);
    int before = Asked(route);
    (box->跨服输入区->IsActive() ? box->跨服输入 : box->输入)->SetText("你好");
    box->Button_发送_Clicked();
    WaitForAnswer([&] { return Asked(route) == before + 1; });
    box->Btn_关闭();
    Wait(0.5f);
  }
}

TEST_F(ChatTest, WhoComesBackFromTheShopSpeaksWhereHeWas) {
  FoundGuild();
  const struct {
    const char *tab, *route;
  } kCases[] = {{"公会标签", "gs villagecp/chat/sendMsg"},
                {"本服标签", "gs villagecp/chat/sendMsg"},
                {"跨服标签", "gs villagecp/chat/sendCsMsg"}};
  for (auto [tab, route] : kCases) {
    // The horns are set back to 2 for each tab, as a line outside the guild uses one up.
    ChangePlayer([](BonDocument player) { player.Set("mycschat", BonDocument{{"hornCount", 2}}); });
    Reload();
    ChatChannelBox::Show(nullptr);
    Wait(0.5f);
    Tap(tab);
    Tap("ChatChannelBox/content/喇叭");
    AwaitPanel<ShopUI>()->Btn_关闭();
    Wait(1);
    // Looked up again: the box that was open before the shop must not be relied on.
    auto* box = Panels()->GetBelow<ChatChannelBox>();
    ASSERT_TRUE(box) << tab;
    EXPECT_TRUE(Sees(Concat(tab, "/亮"))) << tab;
    EXPECT_EQ(box->喇叭数量->text, "2");
    bool toGuild = box->公会标签->Get<Toggle>()->IsOn();
    EXPECT_EQ(box->公会频道列表->Owner().IsActive(), toGuild);
    EXPECT_EQ(box->世界频道列表->Owner().IsActive(), !toGuild);
    int before = Asked(route);
    (box->跨服输入区->IsActive() ? box->跨服输入 : box->输入)->SetText(Concat("你好", tab));
    box->Button_发送_Clicked();
    WaitForAnswer([&] { return Asked(route) == before + 1; });
    WaitForServer();
    EXPECT_EQ(ChatChannelManager::HornCount(), toGuild ? 2 : 1) << tab;
    box->Btn_关闭();
    Wait(0.5f);
  }
}

TEST_F(ChatTest, TheFirstLinesBeyondThePageAreFollowed) {
  server.WithWorld([](server::World& world) {  // so that nobody else has spoken since
    server::Say(server::Channel(world, "hall"), world.Player(501), BonDocument{{"text", "第一句"}});
  });
  ChatChannelBox::Show(nullptr);
  Wait(0.5f);
  auto* box = StaticRoot::Instance()->root()->GetBelow<ChatChannelBox>();
  auto& store = *Me().MessageManager()->chatChannelManager;
  WaitForAnswer([&] { return store.worldItems.Count() > 0; });
  Wait(0.5f);
  const Node &page = box->世界频道列表->Owner(), &lines = *box->世界频道列表->scrollRect->content;
  // A page that isn't full has nothing to scroll, so it has to count as standing at its end.
  // Otherwise the first lines that overflow it would stay out of view.
  ASSERT_LT(lines.Size().y, page.Size().y) << "all of it is still in view";
  server.WithWorld([&](server::World& world) {
    for (int i = 0; i < 12; ++i) {
      server::Say(server::Channel(world, "hall"), world.Player(501), BonDocument{{"text", "又一句"}});
    }
  });
  int before = store.worldItems.Count();
  MainData::fixTime += 30;
  WaitForAnswer([&] { return store.worldItems.Count() > before; });
  Wait(0.5f);
  ASSERT_GT(lines.Size().y, page.Size().y);
  EXPECT_NEAR(lines.WorldRect().y, page.WorldRect().y, 1) << "the newest line is in view";
}

TEST_F(ChatTest, NewLinesAreFollowedWhoeverFetchesThem) {
  ChatChannelBox::Show(nullptr);
  Wait(0.5f);
  auto* box = StaticRoot::Instance()->root()->GetBelow<ChatChannelBox>();
  auto& store = *Me().MessageManager()->chatChannelManager;
  WaitForAnswer([&] { return store.worldItems.Count() > 0; });
  auto hear = [&] {  // as the main screen's strip does
    server.WithWorld([&](server::World& world) {
      for (int i = 0; i < 12; ++i)
        server::Say(server::Channel(world, "hall"), world.Player(501), BonDocument{{"text", "又一句"}});
    });
    int before = store.worldItems.Count();
    // The lines are fetched from outside the box, so it learns of them only through the shared
    // store and not through an answer of its own.
    InstructionManager_ChatChannel::获取聊天消息();
    WaitForAnswer([&] { return store.worldItems.Count() > before; });
    Wait(0.8f);
  };
  const Node &page = box->世界频道列表->Owner(), &lines = *box->世界频道列表->scrollRect->content;
  for (int times = 0; times < 2; ++times) {
    hear();
    ASSERT_GT(lines.Size().y, page.Size().y);
    EXPECT_NEAR(lines.WorldRect().y, page.WorldRect().y, 1) << times;
  }
  // From here the reader stands at the oldest line, so twelve more new ones must leave the page
  // where it is.
  box->世界频道列表->ShowStart();
  hear();
  EXPECT_NEAR(lines.WorldRect().Top(), page.WorldRect().Top(), 1) << "whoever reads older ones stays there";
}

TEST_F(ChatTest, SlidingUpKeepsARecordingBack) {
  FoundGuild();
  IM& im = Online();
  GameUtil::EnterGuildIM();
  ChatChannelBox_IM::Show();
  Wait(0.5f);
  auto* bar = StaticRoot::Instance()->root()->GetBelow<InputVoiceUI>();
  auto middle = [](Node& node) { return node.WorldRect().Centre(); };
  auto speak = [&](bool thinksBetter) {
    Down(middle(bar->Owner()));
    Wait(1.5f);
    if (thinksBetter) Move(middle(*bar->取消区));
    Wait(0.1f);
    std::this_thread::sleep_for(std::chrono::milliseconds(200));  // a microphone hears in real time
    EXPECT_EQ(bar->tips_松开手指取消操作->IsActive(), thinksBetter);
    Up(middle(thinksBetter ? *bar->取消区 : bar->Owner()));
    Wait(0.2f);
  };
  // What was said is sent, or, without a microphone, missed.
  auto isMissed = [&] { return TryFind("InfoBox") != nullptr; };
  speak(true);
  EXPECT_FALSE(isMissed());
  Down(middle(bar->Owner()), kMouse);
  Wait(1.5f);
  // Losing the focus ends the recording, and letting go afterwards must neither send it nor
  // complain of a missing microphone.
  LoseFocus();
  EXPECT_FALSE(AmrRecorderPlayer::IsRecording());
  Up(middle(bar->Owner()), kMouse);
  Wait(0.2f);
  EXPECT_FALSE(isMissed());
  EXPECT_EQ(Asked("im UL_Chat_sendChannelMsg"), 0);
  Tap("公会标签");
  speak(false);
  WaitForAnswer([&] { return isMissed() || Asked("im UL_Chat_sendChannelMsg") == 1; });
  // A machine without a microphone shows the box, one with it sends a voice to the guild; either
  // is right.
  EXPECT_TRUE(isMissed() || !LastIn(IM::GuildChannel())["voice"].AsString().IsEmpty());
  EXPECT_TRUE(im.IsOnline());
}

TEST_F(ChatTest, WhoSpeaksTooLongIsTold) {
  Online();
  ChatChannelBox_IM::Show();
  Wait(0.5f);
  auto* bar = StaticRoot::Instance()->root()->GetBelow<InputVoiceUI>();
  bar->Btn_PointDown();
  // The limit is about thirty seconds: nothing yet at 29.5, the notice by 30.5.
  Wait(29.5f);
  EXPECT_FALSE(TryFind("InfoBox"));
  Wait(1);
  EXPECT_TRUE(TryFind("InfoBox"));
  SavePicture("chat_time_is_up");
  EXPECT_TRUE(AmrRecorderPlayer::IsRecording()) << "it is sent or dropped when the button is let go";
  bar->Btn_PointUp();
  Wait(3);
  EXPECT_FALSE(TryFind("InfoBox")) << "said once";
}

TEST_F(ChatTest, AShortTouchLeavesTheMicrophoneOff) {
  Online();
  ChatChannelBox_IM::Show();
  Wait(0.5f);
  auto* bar = StaticRoot::Instance()->root()->GetBelow<InputVoiceUI>();
  bar->Btn_PointDown();
  Frames(1);
  EXPECT_TRUE(AmrRecorderPlayer::IsRecording());
  bar->Btn_PointUp();
  EXPECT_FALSE(AmrRecorderPlayer::IsRecording());
  bar->Btn_PointDown();
  // Recording begins on a frame and not at the touch, so a release before that frame has to call
  // it off.
  bar->Btn_PointUp();  // before the frame that would begin
  Frames(2);
  EXPECT_FALSE(AmrRecorderPlayer::IsRecording());
}

TEST_F(ChatTest, MusicIsSilentWhileAVoicePlays) {
  IM& im = Online();
  AudioSource* music = StaticRoot::Instance()->GlobleAudioSourceBackground();
  const float loud = music->volume;
  ASSERT_GT(loud, 0);
  ChatChannelBox_IM::Show();
  String key = platform::NewGuid();
  ExpireCache::Save(IM::VoiceKeyToPath(key), Amr::Encode(std::vector<int16_t>(4000)));
  im.SendVoiceMsg(im.GetChannel(IM::kWorld), key, false);
  ChatChannelBox_IM_ListItem* said = nullptr;
  WaitForAnswer([&] {
    for (auto* row : StaticRoot::Instance()->root()->GetAllBelow<ChatChannelBox_IM_ListItem>()) {
      auto* msg = As<IMMsg>(row->Data());
      if (msg && msg->voice == key) said = row;
    }
    return said != nullptr;
  });
  ASSERT_TRUE(said);
  said->Btn_播放音频();
  WaitForAnswer([&] { return music->volume == 0; });
  // A full chat drops its oldest line, whose row serves the new one.
  auto& lines = said->mainView->worldMsgs;
  while (!(lines[0] == said->Data())) lines.RemoveAt(0);
  Frames(3);
  // The copy has the same voice but is another message. If the row took it for the one playing,
  // its sign would move for the wrong line.
  lines.Add(New<IMMsg>(*lines[0]));
  lines.RemoveAt(0);
  Frames(3);
  ASSERT_EQ(said->Data(), lines[0].Get());
  EXPECT_FALSE(said->obj_动画->IsActive()) << "it is another voice that plays";
  WaitForAnswer([&] { return music->volume == loud; });
  said->Btn_播放音频();
  WaitForAnswer([&] { return music->volume == 0; });
  // Hiding the window has to stop the voice, which in turn brings the music back to its old
  // loudness.
  said->mainView->Owner().SetActive(false);  // a full screen opens above it
  EXPECT_FALSE(AmrRecorderPlayer::IsPlaying());
  WaitForAnswer([&] { return music->volume == loud; });
}

// --- private messages ---

TEST_F(ChatTest, APartnerWhoCannotBeLoadedLocksNothing) {
  server.Misbehave("user/friend/baseInfo", Fault::Denied, 1000);
  ChatBox::Show(501);
  auto box = [] { return StaticRoot::Instance()->root()->GetBelow<ChatBox>(); };
  WaitForAnswer([&] { return !box(); });
  Message::Show();
  WaitForAnswer([&] { return Asked("gw user/friend/baseInfo") == 2; });
  WaitForServer();
  // Five seconds would reveal a row that keeps asking; plenty of refusals are ready for it. The
  // window itself has closed after its one attempt.
  Wait(5);
  EXPECT_EQ(Asked("gw user/friend/baseInfo"), 2) << "the window, then the row";
  Me().MessageManager()->chatUserManager->Delete();
}

TEST_F(ChatTest, WhatIsRefusedForOneReasonIsToldOnce) {
  for (const char* route : {"villagecp/pm/newpm", "villagecp/pm/usernewpm", "user/friend/getMyFriendInvite"})
    server.Misbehave(route, Fault::Denied, 9);
  auto boxes = [] { return StaticRoot::Instance()->root()->GetAllBelow<MessageBox>().size(); };
  Message::Show();
  WaitForServer();
  // Three requests fail for the same reason, yet one box is enough. Closing it and opening the
  // window again starts afresh, so later refusals are still told.
  EXPECT_EQ(boxes(), 1u);
  Tap("MessageBox/window/b_ok");
  Wait(0.5f);
  EXPECT_EQ(boxes(), 0u);
  Message::Show();  // what the player does next is answered again
  WaitForServer();
  EXPECT_EQ(boxes(), 1u);
}

TEST_F(ChatTest, TwoPlayersWriteToEachOther) {
  ChatBox::Show(501);
  auto* box = StaticRoot::Instance()->root()->GetBelow<ChatBox>();
  ASSERT_TRUE(box);
  ChatUserManager& partners = *Me().MessageManager()->chatUserManager;
  Ref<ChatUser> partner = partners.GetChatUser(501);
  box->输入->SetText("等一下");
  box->Button_发送_Clicked();
  EXPECT_EQ(box->输入->GetText(), "等一下") << "nobody knows yet who that is";
  WaitForAnswer([&] { return bool(partner->user); });
  box->Button_发送_Clicked();
  ASSERT_EQ(partner->chatManager->items.Count(), 1);
  WaitForAnswer([&] { return partner->Last()->state == Chat::State::发送成功; });
  // The neighbour's answer falls due on the server's clock, while the window asks again by the
  // client's, so both have to be moved.
  server::TurnClock later(5);  // the answer has been written
  MainData::fixTime += 30;
  WaitForAnswer([&] { return partner->chatManager->items.Count() == 2; });
  Wait(0.5f);
  SavePicture("chat_private");
  EXPECT_TRUE(partner->chatManager->items[0]->IsOwn()) << "the answer stands below";
  for (auto* row : box->Owner().GetAllBelow<ChatListItem>()) {
    bool isOwn = As<Chat>(row->Data())->IsOwn();
    EXPECT_EQ(row->己->IsActive(), isOwn);
    EXPECT_EQ(row->友->IsActive(), !isOwn);
  }
  // It is all there after the next login.
  auto again = New<ChatUserManager>();
  // A new manager knows nothing but what was saved, and a partner's lines come only with that
  // partner's own Load.
  again->Load();
  ASSERT_EQ(again->items.Count(), 1);
  again->items[0]->Load();
  EXPECT_EQ(again->items[0]->chatManager->items.Count(), 2);
  box->Close();
  Wait(0.5f);
  Message::Show();
  Wait(0.5f);
  SavePicture("messages_private");
  EXPECT_EQ(Reads("私信列表"), "小满|" + partner->Last()->text.str() + "|…");
  // Until the player forgets it.
  Vec2 row = OnScreen(&Find("私信列表")->GetBelow<ChatUserListItem>()->Owner()).Centre();
  DragAt(row, row - Vec2{200, 0});
  Tap(In("私信列表", "删除"));
  again->Load();
  EXPECT_EQ(again->items.Count(), 0);
  // After the deletion a talk with the same player starts empty; the saved lines mustn't come back
  // with the number.
  partner = partners.CreateChatUser(501);
  partner->Load();
  EXPECT_FALSE(partner->Last());
  partners.Delete();
}

// Letters come and go while one is about to be deleted.
TEST_F(ChatTest, ASwipeIsMeantForOneConversation) {
  ChatUserManager& partners = *Me().MessageManager()->chatUserManager;
  // Whoever is created last stands on top, so the rows run from 501 down to 505.
  for (int uId : {505, 504, 503, 502, 501}) partners.CreateChatUser(uId);
  Message::Show();
  WaitForServer();
  auto rowOf = [&](int uId) {
    for (auto* row : Find("私信列表")->GetAllBelow<ChatUserListItem>()) {
      if (row->Data() == partners.GetChatUser(uId).Get()) return row;
    }
    return (ChatUserListItem*)nullptr;
  };
  auto swipe = [&](int uId) {
    Vec2 row = OnScreen(&rowOf(uId)->Owner()).Centre();
    DragAt(row, row - Vec2{200, 0});
  };
  auto offered = [&] {
    Frames(2);
    std::vector<int> uIds;
    for (auto* row : Find("私信列表")->GetAllBelow<ChatUserListItem>()) {
      if (row->删除->IsActive()) uIds.push_back(As<ChatUser>(row->Data())->userID);
    }
    return uIds;
  };
  using UIds = std::vector<int>;
  for (int uId : {501, 502}) swipe(uId);
  Get<Message>("Message")->Refresh();  // as after each look for news
  EXPECT_EQ(offered(), (UIds{501, 502}));
  SavePicture("messages_swiped");
  // The button's place is noted before the taps. The first removes 501 and the rows move up, so
  // the second hits another row, which must neither be deleted nor opened.
  Vec2 button = OnScreen(rowOf(501)->删除.Get()).Centre();
  TapAt(button);
  Wait(0.1f);
  TapAt(button);
  EXPECT_EQ(offered(), UIds{});
  WaitForServer();
  EXPECT_FALSE(TryFind("ChatBox")) << "of who came up below the finger";
  EXPECT_EQ(partners.items.Count(), 4);
  swipe(503);
  // A new letter moves 505 to the top and others down, so an offered button would slide away below
  // the finger; the offer is withdrawn.
  partners.CreateChatUser(505);  // has written
  EXPECT_EQ(offered(), UIds{});
  Vec2 row = OnScreen(&rowOf(502)->Owner()).Centre();
  Down(row);
  Move(row - Vec2{8, 0});
  // The rows move while the finger is down on 502. Letting go must not turn this swipe into an
  // offer for whoever has come to lie there.
  partners.CreateChatUser(504);
  Frames(2);
  Up(row - Vec2{8, 0});
  EXPECT_EQ(offered(), UIds{}) << "the finger had begun on another one";
  partners.Delete();
}

TEST_F(ChatTest, ALetterIsShownInOneLineOfTheList) {
  ChatUserManager& partners = *Me().MessageManager()->chatUserManager;
  Ref<ChatUser> partner = partners.CreateChatUser(501);
  Message::Show();
  WaitForAnswer([&] { return bool(partner->user); });
  WaitForServer();
  auto* row = Find("私信列表")->GetBelow<ChatUserListItem>();
  ASSERT_TRUE(row);
  auto times = [](int count, std::string_view text) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
  };
  // At most 32 UTF-16 units are shown, the dots included: 32 characters stay whole, 60 become 31
  // and the dots. An emoji takes two units and isn't halved, so 15 of them and the dots make 31.
  // Line breaks become spaces, and tags stay plain text.
  const struct {
    std::string letter, shown;
  } kCases[] = {{"你好", "你好"},
                {times(32, "岛"), times(32, "岛")},
                {times(20, "😀"), times(15, "😀") + "…"},
                {times(60, "W"), times(31, "W") + "…"},
                {"第一行\n第二行", "第一行 第二行"},
                {"<size=90>大", "<size=90>大"},
                {times(500, "岛"), times(31, "岛") + "…"}};
  kit::Fits fits;
  for (const auto& each : kCases) {
    partner->chatManager->items.Add(New<Chat>(501, Me().uId, each.letter, false, 0, nullptr));
    Frames(2);
    EXPECT_EQ(row->文本->GetText().str(), each.shown);
    fits.Look(*Panels());
  }
  SavePicture("messages_long");
  partners.Delete();
}

TEST_F(ChatTest, ACountOfThreeDigitsHasRoomOnItsTab) {
  server.WithWorld([&](server::World& world) {
    for (int i = 0; i < 120; ++i) server::SendSystemMessage(world.Player(Me().uId), "你的小岛真漂亮。");
  });
  HearNews();
  InstructionManager_Message::获取新私信用户列表({}, {}, true);
  WaitForServer();
  Message::Show();
  WaitForServer();
  SavePicture("messages_many");
  EXPECT_EQ(TextOf("标签_系统消息列表/新/数字"), "120");
  kit::Fits().Look(*Panels());
}

TEST_F(ChatTest, APartnerWithoutANameIsCalledSoInTheList) {
  server.WithWorld([](server::World& world) { world.Player(501).Set("uName", ""); });
  ChatUserManager& partners = *Me().MessageManager()->chatUserManager;
  partners.CreateChatUser(501);
  Message::Show();
  WaitForAnswer([&] { return bool(partners.GetChatUser(501)->user); });
  WaitForServer();
  SavePicture("messages_nameless");
  EXPECT_EQ(TextOf("昵称"), "还没有名字");
  partners.Delete();
}

TEST_F(ChatTest, TheMarkOfAStrangersLetterStays) {
  ChatUserManager& partners = *Me().MessageManager()->chatUserManager;
  partners.CreateChatUser(501)->Save();  // from an earlier talk, without news
  partners.Load();
  // What was saved says there is no news. Prepare runs after the mark has been set here and must
  // not write the old value over it.
  partners.CreateChatUser(501)->hasNew = true;
  bool done = false;
  partners.GetChatUser(501)->Prepare([&] { done = true; }, {});
  WaitForAnswer([&] { return done; });
  EXPECT_TRUE(partners.GetChatUser(501)->hasNew);
  partners.Delete();
}

TEST_F(ChatTest, WhatWaitsAtTheServerIsCountedAndFetched) {
  server.WithWorld(
      [&](server::World& world) { server::SendSystemMessage(world.Player(Me().uId), "有人想加入公会"); });
  auto& messages = *Me().MessageManager();
  HearNews();
  EXPECT_EQ(messages.hasNewChat, 1);
  auto lines = messages.scrollMessageManager->items;
  EXPECT_GE(lines.size(), 2u) << "the day's greeting, and a neighbour's";
  HearNews();
  EXPECT_EQ(messages.scrollMessageManager->items, lines) << "the same until their time is over";
  InstructionManager_Message::获取新私信用户列表({}, {}, true);
  WaitForAnswer([&] { return messages.systemMessageManager->items.Count() == 1; });
  Message::Show();
  WaitForServer();
  Tap("标签_系统消息列表");
  Press("系统消息列表", "删除");
  auto afterALogin = New<SystemMessageManager>();
  afterALogin->Load();
  EXPECT_EQ(afterALogin->items.Count(), 0) << "what was removed stays away";
}

TEST_F(ChatTest, ALettersMarkGoesWithTheLetter) {
  kit::LiveInTheWest();
  auto& messages = *Me().MessageManager();
  ChatUserManager& partners = *messages.chatUserManager;
  auto receive = [&](int from) {
    ChangePlayer([&](BonDocument me) {
      server::Social(me).Set(
          "mail",
          BonArray{BonDocument{{"fromuId", from}, {"message", "5L2g5aW9"}, {"dateline", server::Now()}}});
    });
    HearNews();
    // Friend requests are part of the same count, so they are taken off to leave the letters.
    EXPECT_EQ(messages.GetNewCount() - messages.addFriendNum, 1);
  };
  receive(501);
  ChatBox::Show(501);  // from a card, say
  auto* box = StaticRoot::Instance()->root()->GetBelow<ChatBox>();
  WaitForAnswer([&] { return partners.GetChatUser(501)->chatManager->items.Count() == 1; });
  EXPECT_EQ(messages.GetNewCount(), messages.addFriendNum) << "it was read";
  Frames(2);
  kit::ExpectNothingFromTheFuture(*Panels());
  box->Close();
  Wait(0.5f);
  receive(502);
  Message::Show();
  WaitForAnswer([&] { return partners.newChatCount == 1; });
  // A number of its own for the other tab, to see that the two aren't mixed up.
  messages.addFriendNum = 3;
  Frames(2);
  auto marked = [&] {
    auto rows = Find("私信列表")->GetAllBelow<ChatUserListItem>();
    return std::ranges::count_if(rows, [](auto* row) { return row->isNew->IsActive(); });
  };
  EXPECT_EQ(marked(), 1);
  WaitForAnswer([&] { return bool(partners.GetChatUser(502)->user); });
  Frames(2);
  EXPECT_EQ(Reads("私信列表"), "阿橘|小满|你好|…") << "who wrote last comes first";
  kit::ExpectNothingFromTheFuture(*Panels());
  EXPECT_EQ(Get<TabItem>("标签_私信列表")->新数量->text, "1");
  EXPECT_EQ(Get<TabItem>("标签_好友申请列表")->新数量->text, "3");
  Tap(&Find("私信列表")->GetBelow<ChatUserListItem>()->Owner());
  WaitForAnswer([&] { return partners.GetChatUser(502)->chatManager->items.Count() == 1; });
  Press("ChatBox", "关");
  EXPECT_EQ(marked(), 0) << "it was opened from the list";
  EXPECT_FALSE(Shows("标签_私信列表", "新"));
  partners.GetChatUser(502)->hasNew = true;
  partners.RefreshNewChatCount();
  // Removing a partner with news has to lower the count at once; a mark left behind would have no
  // letter to open.
  partners.Remove(partners.GetChatUser(502));
  EXPECT_EQ(partners.newChatCount, 0);
  partners.Delete();
}

TEST_F(ChatTest, ConversationsOutliveTheirMoment) {
  ChatManager chats;
  // Only the newest hundred are kept, so of 0 to 149 the first one loaded is 50. The last was
  // still being sent; after loading no answer can come for it, so it counts as failed.
  for (int i = 0; i < 150; ++i) chats.items.Add(New<Chat>(7, 8, Concat("第", i, "句"), false, i, nullptr));
  chats.items[149]->state = Chat::State::正在发送;
  ChatManager loaded;
  loaded.Load(chats.Save());
  ASSERT_EQ(loaded.items.Count(), 100);
  EXPECT_EQ(loaded.items[0]->text, "第50句");
  EXPECT_EQ(loaded.items[99]->state, Chat::State::发送失败);
}

// --- the main screen ---

TEST_F(ChatTest, TheTickerUnfolds) {
  Online();
  EnterIsland();
  WaitForAnswer([&] { return World().Count() > 2; });
  Wait(1);
  SavePicture("hud_chat");
  auto* ticker = Get<ChatChannel_IM>("聊天室");
  float low = ticker->面板->Size().y;
  ticker->Button_切换_Clicked();
  Wait(0.1f);
  // Taken as a click, this would fold the panel again and its height would end up low.
  ticker->Button_切换_Clicked();  // not while it moves
  Wait(0.5f);
  EXPECT_GT(ticker->面板->Size().y, low + 50);
  SavePicture("hud_chat_high");
}

}  // namespace
}  // namespace game
