// The main screen: its clock, its lists, its messages and windows.
#include <algorithm>
#include <cmath>

#include "chat/messages/message_manager.h"
#include "core/root/static_root.h"
#include "core/save/game_save.h"
#include "data/player/activity.h"
#include "data/player/catching.h"
#include "data/player/enable.h"
#include "data/player/ladder.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/player_level.h"
#include "data/seeds/server_config.h"
#include "engine/sound/mixer.h"
#include "hud/activity_list.h"
#include "hud/menu_view.h"
#include "hud/notices.h"
#include "hud/reminders.h"
#include "hud/settings/settings.h"
#include "hud/shortcuts.h"
#include "kit/island.h"
#include "login/security/role_protection.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "server/rewards/rewards.h"
#include "shop/window/shop_ui.h"
#include "tasks/conditions/condition.h"
#include "ui/boxes/tooltip.h"
#include "ui/panels/full_window.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using server::BonDocument;

// Checks the main screen and the windows reached from it by changing what lies beneath them and
// reading what they show. Some tests edit the player's record before EnterIsland, so that the
// screen is built from it; others set fields of Me() or move MainData::fixTime while the screen is
// open, so that it has to notice by itself. Where an answer from the server would blur the result,
// it is held back with WhileSilent or made to fail with Misbehave. The player's save and the clock
// are shared with the screens, so some tests put a setting back at their end.
class HudTest : public kit::IslandTest {
 protected:
  MenuView* Menu() { return As<MenuView>(View().menuView.Get()); }
  // Returns null if no such panel is open, which is how the tests check that one is gone.
  Node* Panel(const char* name) { return Stage::Find(Concat("StaticRoot/GameUI/", name)); }
  // Looks through the list's data and not its icons, so a shortcut that is scrolled out of sight
  // counts as offered.
  bool IsOffered(AssistantType type) {
    const DataSource& shortcuts = Menu()->小助手列表->dataSource;
    for (int i = 0; i < shortcuts.Count(); ++i) {
      if (As<MenuView_Helper>(shortcuts[i])->type == type) return true;
    }
    return false;
  }
  static bool IsAtLogin() { return Stage::Find("Login") != nullptr; }
  // Right after the last tap, while the server stays silent for that long.
  void LogOutDuring(float seconds, const std::function<void()>& answered) {
    EnterIsland();
    Setting::Show();
    Wait(0.4f);
    WhileSilent([&] {
      // The question is not modal, so the tap on the logout button that follows is not held up by
      // it.
      Ask(New<UL_villagecp_user_manaFree>(), answered, {.modal = false});
      Tap("Setting/窗口/listTrs/系统/出");
      Wait(seconds);
      SavePicture(Concat("logging_out_", int(seconds)));
    });
  }
};

TEST_F(HudTest, ShowsThePlayerAndWhatThePlayerHas) {
  ChangePlayer([](BonDocument player) {
    player.Set("uName", "小明"), player.Set("levelExp", 8), player.Set("mana", 3);
  });
  EnterIsland();
  Wait(1);
  SavePicture("hud");
  ASSERT_TRUE(Menu());
  for (auto [place, text] : {std::pair("名牌/昵称", "小明"),
                             {"名牌/等级", "1"},
                             {"名牌/经验条/数值", "8"},
                             {"金币", "5000"},
                             {"食物", "500"},
                             {"钻石", "200"},
                             {"体力", "3"},
                             {"村庄/自定义按钮左/建筑/提示", "3"}})
    EXPECT_EQ(TextOf(Concat("MenuView/", place)), text) << place;
  // The bar is filled by the share of the level's experience: 8 divided by what the next level
  // needs.
  EXPECT_FLOAT_EQ(Get<Image>("MenuView/名牌/经验条/进度")->fillAmount, 8.f / float(Me().uplevelExp));
  std::string left = TextOf("MenuView/体力倒计时");
  EXPECT_NE(left, "");
  // Moving the clock by two seconds must change the countdown, which runs because 3 stamina is
  // below the limit.
  MainData::fixTime += 2;
  Wait(0.4f);
  EXPECT_NE(TextOf("MenuView/体力倒计时"), left) << "the clock runs";
  auto& messages = *Me().MessageManager();
  // Friend requests are set to zero so that the mark depends on the chat alone, and the server
  // stays silent so that no answer changes either in between.
  messages.addFriendNum = 0;
  WhileSilent([&] {
    for (int news : {1, 0}) {
      messages.hasNewChat = news;
      Wait(0.4f);
      EXPECT_EQ(Sees("MenuView/村庄/消息/newIconOf消息"), news == 1);
    }
  });
  for (auto [purse, held] : {std::pair("金币", "5000"), {"食物", "500"}, {"钻石", "200"}, {"体力", "3"}}) {
    Tap(Concat("MenuView/", purse, "/点"));
    Frames(2);
    // The tooltip opened last stands at the end of the vector. Its text must end with the amount
    // that the purse holds.
    EXPECT_TRUE(Panels()->GetAllBelow<Tooltip>().back()->tip->text.view().ends_with(held)) << purse;
  }
  using Page = ShopUI::ShopType;
  for (auto [purse, page] : {std::pair("金币", Page::购买金币),
                             {"钻石", Page::购买钻石},
                             {"食物", Page::购买粮食},
                             {"体力", Page::购买体力}}) {
    Tap(Concat("MenuView/", purse, "/买"));
    EXPECT_EQ(AwaitPanel<ShopUI>()->shopType(), page) << purse;
    // The shop is closed at once, so the next round cannot mistake it for the one it opens.
    FullWindowManager::Instence()->CloseImmediately();
    Wait(0.5f);
  }
  // The level is raised on the client only. The main screen has to see the change by itself and
  // celebrate it with sound and panel.
  Me().level = 3;
  EXPECT_TRUE(WaitUntil([] { return Mixer::Hears("sounds/level_up.wav"); }));
  Wait(0.4f);
  SavePicture("hud_level_up");
  EXPECT_TRUE(Panel("PlayerLevelUp"));
  Wait(3);
  EXPECT_FALSE(Panel("PlayerLevelUp")) << "it celebrates once";
}

TEST_F(HudTest, SpeciesOfPetsAtHandNeedNoNoting) {
  // The flag is static and may still be set from an earlier test, so it is cleared before the
  // island is entered.
  TD_Pet::hasFixdPetOnce = false;
  EnterIsland();
  WaitForServer();
  EXPECT_TRUE(TD_Pet::hasFixdPetOnce);
  EXPECT_GT(Me().mypets.Count(), 0);
  // The flag is set again although no request went out: the pets at hand already tell their
  // species.
  EXPECT_EQ(Asked("gs manorcp/pet/addPetsOnce"), 0);
}

TEST_F(HudTest, NoticesComeOnceAfterTheLogin) {
  ChangePlayer([](BonDocument player) { player.Set("level", 5); });
  // This has to be set before the island is entered, for the main screen decides then whether to
  // show the notices.
  Me().显示公告 = true;  // as the login says
  EnterIsland();
  WaitForAnswer([&] { return Panel("NoticeUI"); });
  Wait(0.5f);
  SavePicture("hud_notices");
  auto texts = Texts("NoticeUI");
  // Stops the test if there are too few texts, since the next line reads the second one.
  ASSERT_GT(texts.size(), 3u);
  EXPECT_EQ(texts[1], "欢迎来到小岛") << "the others follow";
  Get<NoticeUI>("NoticeUI")->OnClose();
  Wait(0.5f);
  EXPECT_FALSE(Panel("NoticeUI"));
  EXPECT_FALSE(Me().显示公告);
}

TEST_F(HudTest, TheIslandAnswersBetweenTheLists) {
  EnterIsland();
  Wait(0.5f);
  auto* events = Get<ListView>("MenuView/村庄/活动列表");
  // An empty list leaves its area on the screen without rows, and a finger there must reach the
  // island.
  events->SetDataSource(List<Ref<ActivityHelper>>::NewEmpty());
  Frames(2);
  Rect list = events->Owner().WorldRect();
  Vec2 below{list.x + 30, list.y + 6};
  Down(below);
  Move(below + Vec2{0, 30});
  // This is checked while the finger is still down, as lifting it ends the drag.
  EXPECT_TRUE(View().isDraging);
  Up(below);
}

TEST_F(HudTest, StaminaGrowsByTheClock) {
  EnterIsland();
  // The server's answers about stamina are refused, so that the client's own reckoning is what the
  // cases measure.
  server.Misbehave("villagecp/user/manaFree", server::LocalServer::Fault::Denied,
                   9);  // it has a clock of its own
  MainData::sd_allseeds2->manaSetting->spaceTime = 300;
  struct {
    int before, seconds, after, rest;
  } const cases[] = {{3, 1000, 6, 100}, {99, 1000, 100, 100}, {120, 700, 120, 100}, {3, 299, 3, 299}};
  // One point comes every 300 seconds. 1000 seconds bring 3 points and leave 100 over, so 3
  // becomes 6. At 99 only one point fits, yet the remainder is still 100. 120 is above the limit
  // and is neither raised nor cut. After 299 seconds nothing comes, and the time already waited is
  // kept.
  for (auto& each : cases) {
    Me().mana = each.before;
    Me().manaLastGetDate = MainData::ServerTimeInt() - each.seconds;
    Frames(10);
    EXPECT_EQ(Me().mana, each.after) << each.before << " after " << each.seconds;
    // The date moves on by whole intervals only, so the rest counts towards the next point. One
    // second of tolerance covers the clock running on during the frames.
    EXPECT_NEAR(MainData::ServerTimeInt() - Me().manaLastGetDate, each.rest, 1);
  }
}

TEST_F(HudTest, TenMinutesWithoutANetworkThrowNobodyOut) {
  EnterIsland();
  constexpr int kTries = 3;
  auto asked = [&] { return Asked("gs villagecp/pm/newpm"); };
  bool isQuiet = false;  // a late answer would set the clock back
  // One request is sent and answered before the network goes, so no earlier answer is left under
  // way.
  InstructionManager_Message::HeartBeat([&] { isQuiet = true; });
  WaitForAnswer([&] { return isQuiet; });
  // Both regular requests are dropped, for either could raise an error. A count of 0 brings the
  // network back.
  auto drop = [&](int times) {
    server.Misbehave("villagecp/pm/newpm", server::LocalServer::Fault::Dropped, times);
    server.Misbehave("villagecp/user/manaFree", server::LocalServer::Fault::Dropped, times);
  };
  ExpectErrors();  // in the log alone
  drop(1000);
  for (int minute = 1; minute <= 10; ++minute) {
    int before = asked();
    MainData::fixTime += 60;
    // Each minute the news is asked for at least three times in vain. Only then is it checked that
    // the game has not declared an error.
    ASSERT_TRUE(WaitForAnswer([&] { return asked() >= before + kTries; })) << "minute " << minute;
    Frames(5);
    ASSERT_FALSE(MainData::isError);
  }
  EXPECT_FALSE(Panel("MessageBox"));
  int before = asked();
  // With the network back, the next minute must bring a new request, and the main screen must
  // still be there.
  drop(0);
  MainData::fixTime += 60;
  WaitForAnswer([&] { return asked() > before; });
  EXPECT_TRUE(Menu());
}

TEST_F(HudTest, NewsGoOnOnceAWrongClockIsRight) {
  ChangePlayer([](BonDocument player) {
    // Rewards already waiting would offer the shortcut from the start, and the last line could not
    // tell that news had arrived.
    player.Set("myReward", server::BonArray());
    player.Set("reward", 0);
  });
  EnterIsland();
  auto asked = [&] { return Asked("gs villagecp/pm/newpm"); };
  double right = MainData::fixTime;
  // The news is asked for once while the clock is two hours fast and once after it is right. If
  // the time of the last request were kept from the fast clock, the second wait would last two
  // hours.
  for (double clock : {right + 2 * 3600, right}) {
    int before = asked();
    MainData::fixTime = clock;
    WaitForAnswer([&] { return asked() > before; });
  }
  Wait(1);
  EXPECT_FALSE(IsOffered(AssistantType::奖励));
  // The reward is placed on the server only, so the shortcut can appear only through a later
  // request for news.
  WithPlayer([](server::Call& call) { server::Send(call.me, "gold:5", "谢谢"); });
  MainData::fixTime += 60;
  WaitForAnswer([&] { return IsOffered(AssistantType::奖励); });
}

// Builds a message as the server would send it. Type 0 comes from the system and type 1 from a
// player; `from` and `to` are server seconds between which it may run.
BonDocument Scrolling(int type, const char* text, int from, int to) {
  return {{"showType", type}, {"message", text}, {"dateline", from}, {"endDateline", to}};
}

TEST_F(HudTest, MessagesScrollAsOftenAsTheyMay) {
  SignIn();
  int now = MainData::ServerTimeInt();
  auto manager = Me().MessageManager()->scrollMessageManager;
  manager->Receive({ScrollMessage::Create(Scrolling(0, "系统", now - 10, now + 1000)),
                    ScrollMessage::Create(Scrolling(1, "玩家", now - 10, now + 1000)),
                    ScrollMessage::Create(Scrolling(0, "太早", now + 50, now + 1000))});
  // The third message starts 50 seconds from now and is not taken up, so two remain.
  ASSERT_EQ(manager->items.size(), 2u);
  OpenText("strip: size=800,30\n  line: Text anchor=left size=10,30 wrap=off\n");
  auto* line = Get<Text>("line");
  std::vector<std::string> seen;
  for (int frame = 0; frame < 3000; ++frame) {
    manager->Update(*line);
    // A text is noted when it differs from the last one noted while the strip is visible. One
    // message twice in a row would therefore count once.
    if (line->Owner().Parent()->IsActiveSelf() && (seen.empty() || seen.back() != line->text.str()))
      seen.push_back(line->text.str());
    // Every 600 frames the time of the last showing is set back by 10 seconds, which stands in for
    // the pause between two showings.
    if (frame % 600 == 599) {
      for (auto& item : manager->items) item->lastShowTime -= 10;
    }
  }
  // The system's message runs a second time, the player's does not.
  EXPECT_EQ(seen, (std::vector<std::string>{"系统", "玩家", "系统"}));
  EXPECT_FALSE(line->Owner().Parent()->IsActiveSelf());

  // A second manager reads what the first has saved, as after a new login.
  auto again = New<ScrollMessageManager>();
  again->Load();
  ASSERT_EQ(again->items.size(), 1u) << "only what players wrote is kept";
  EXPECT_FALSE(again->items[0]->CanShow()) << "and it does not run again";
}

TEST_F(HudTest, AMessageUnderWayGoesOnInTheNextMainScreen) {
  SignIn();
  int now = MainData::ServerTimeInt();
  auto manager = Me().MessageManager()->scrollMessageManager;
  manager->Receive({ScrollMessage::Create(Scrolling(1, "玩家", now - 10, now + 1000))});
  // One manager serves two strips in turn. A player's message runs only once, so if leaving the
  // first strip counted as its end, the second would stay empty.
  for (const char* screen : {"before", "after"}) {
    OpenText(Concat(screen, ": size=800,30\n  line: Text anchor=left size=10,30 wrap=off\n"));
    auto* line = Get<Text>(Concat(screen, "/line"));
    for (int frame = 0; frame < 50; ++frame) manager->Update(*line);
    EXPECT_EQ(line->text, "玩家") << screen;
  }
}

TEST_F(HudTest, AMessageCrossesTheMainScreen) {
  EnterIsland();
  int now = MainData::ServerTimeInt();
  Me().MessageManager()->scrollMessageManager->Receive(
      {ScrollMessage::Create(Scrolling(0, "小岛今晚有流星雨", now - 10, now + 1000))});
  Wait(3);
  SavePicture("scrolling_message");
  EXPECT_TRUE(Sees("MenuView/村庄/公告条/滚动消息"));
}

TEST_F(HudTest, AnotherPlayerStartsWithoutTheShortcutsOfTheLast) {
  ChangePlayer([](BonDocument player) { player.Set("level", 60); });
  EnterIsland();
  Wait(1);
  SavePicture("hud_60");
  auto shortcuts = [&] { return Menu()->小助手列表->dataSource.Count(); };
  int many = shortcuts();
  // This many are needed for the comparison with the newcomer at the end to mean something.
  ASSERT_GT(many, 8);
  ListView& list = *Menu()->小助手列表;
  // An icon takes 78 units, so 390 is a fitting width and 400 leaves 10 over. A width slightly
  // below a multiple would fail as well, because the remainder is then almost 78.
  EXPECT_NEAR(std::fmod(list.Owner().Size().x, 78), 0, 0.1f) << "whole icons fit";
  // The shortcuts are there as long as something can be done.
  for (auto [id, feature] : Me().Enable()->enableInfos) feature->SetEnabled(true);
  // These objects have to exist before the table below is filled, as it keeps addresses of their
  // fields.
  Me().myLadder = New<TD_Ladder>();
  Me().myFurnace = New<TD_Furnace>();
  Me().myCatch = New<TD_Catch>();
  Me().myCatch->cdIsRed = true;
  int now = MainData::ServerTimeInt();
  // Each entry names a shortcut, the field it depends on, a value that leaves something to do and
  // one that does not. Two of three daily turns used leave one; a time that has come is due, one
  // 100 seconds ahead is not.
  const std::tuple<AssistantType, int*, int, int> due[] = {
      {AssistantType::每日翻牌, &Me().usedDayLTimes, 2, 3},
      {AssistantType::每日宝藏, &Me().usedGoldTTimes, 2, 3},
      {AssistantType::竞技场, &Me().myLadder->times, 1, 0},
      {AssistantType::历练塔, &Me().myFurnace->doorId, 0, -1},
      {AssistantType::小助手雷达, &Me().myCatch->cdEndTime, now, now + 100},
      {AssistantType::交易所, &MainData::gameSave()->交易所显示时间, now, now + 100}};
  for (auto [type, count, some, none] : due) {
    // The value with nothing to do comes first, so each shortcut is seen to be absent and then to
    // appear.
    for (int value : {none, some}) {
      *count = value;
      Wait(0.4f);
      EXPECT_EQ(IsOffered(type), value == some) << int(type) << " " << value;
    }
  }
  // The save is shared and outlasts the player's data, so the changed time is put back before the
  // next player starts.
  MainData::gameSave()->交易所显示时间 = 0;
  Me().Enable()->enableInfos = Enable().enableInfos;  // a newcomer's: all is locked
  // The old screen must be gone before the new one is shown; the shortcuts are then counted on a
  // menu built for a player with all features locked.
  Menu()->Owner().DestroyNow();
  MenuView::Show(nullptr, true);
  Wait(1);
  EXPECT_LT(shortcuts(), many);
}

TEST_F(HudTest, ThatNothingIsHereIsSaidAfterTheAnswer) {
  ChangePlayer([](BonDocument player) { player.Set("myReward", server::BonArray()); });
  // The record on the server is emptied above and the client's copy here, so neither can fill the
  // reward box.
  Me().myReward.Clear();
  EnterIsland();
  struct {
    const char* screen;
    Argument argument;
    const char *tab, *line;
    bool isTrue = true;
  } const cases[] = {{"Message", {}, "标签_好友申请列表", "还没有新消息", false},  // a neighbour's waits
                     {"Message", {}, "标签_私信列表", "还没有新消息"},
                     {"Message", {}, "标签_系统消息列表", "还没有新消息"},
                     {"Message", {}, "标签_消费记录列表", "这一天没有用过钻石"},
                     {"RewardBox", {}, nullptr, "奖励都领完了"},
                     {"ChatBox", 501, nullptr, "打个招呼，认识一下吧"}};
  for (auto& c : cases) {
    // The whole text must match, not a part of it.
    auto isSaid = [&] { return std::ranges::count(Texts(c.screen), c.line) > 0; };
    // The screen opens while no answer can come. A list that is merely still empty must not yet
    // claim that there is nothing.
    WhileSilent([&] {
      OpenScreen(c.screen, c.argument);
      Wait(0.5f);
      if (c.tab) Get<Toggle>(c.tab)->SetOn(true);
      Wait(0.2f);
      EXPECT_FALSE(isSaid()) << c.screen << " " << c.tab;
    });
    WaitForServer();
    // After the answer the sentence must stand where the list is really empty. The friend requests
    // are the counterexample: one is waiting, so the sentence stays away.
    EXPECT_EQ(isSaid(), c.isTrue) << c.screen << " " << c.tab;
    Press(c.screen, "关");
  }
}

TEST_F(HudTest, SystemMessagesAreKeptForAWeek) {
  SignIn();
  int now = MainData::ServerTimeInt();
  auto manager = New<SystemMessageManager>();
  auto receive = [&](int type, int date, int who) {
    manager->Receive({{"dateline", date},
                      {"showType", type},
                      {"message", "你好"},
                      {"param", BonDocument{{"uIdA", who}, {"sIdA", 1}}}});
  };
  // A week has 604800 seconds, so this message is 100 seconds too old. It is still taken up here
  // and is gone only after saving and loading.
  receive(0, now - 604900, 0);
  receive(2, now - 100, 7);
  receive(2, now - 50, 7);  // asks twice
  receive(0, now, 0);
  manager->RefreshNewChatCount();
  // Four messages arrived, but the two requests of type 2 from player 7 count as one.
  EXPECT_EQ(manager->newCount, 3);
  EXPECT_EQ(manager->items[0]->date, now) << "the newest first";
  manager->Save();
  auto again = New<SystemMessageManager>();
  again->Load();
  EXPECT_EQ(again->items.Count(), 2) << "the oldest is gone";
  EXPECT_EQ(again->items[1]->uid, 7);

  // Clearing the messages keeps those that wait for an answer, even old ones.
  manager = Me().MessageManager()->systemMessageManager;
  // One message of each type from 0 to 7, each a second older than the one before, all from the
  // same sender.
  for (int type = 0; type <= 7; ++type) receive(type, now - type, 7);
  OpenPanel<Setting>("Setting");
  Tap("Setting/窗口/标签/清除");
  Tap("Setting/窗口/listTrs/清除/清");
  SavePicture("settings_cleared");
  again = New<SystemMessageManager>();
  again->Load();
  // The manager in use and one read back from the save must agree, so clearing has to save as
  // well. Types 2, 3, 5 and 6 remain.
  for (const auto& kept : {manager, again}) {
    std::vector<int> types;
    for (const auto& message : kept->items) types.push_back(int(message->type));
    EXPECT_EQ(types, (std::vector<int>{3, 5, 6, 2}));
  }
  EXPECT_EQ(manager->newCount, 3);
}

TEST_F(HudTest, SettingsAreSavedAtOnce) {
  BonDocument field = Building(2, 4001, "0,18");
  // A settlement date in the far past makes the crop ripe, and a ripe crop is what moves in the
  // wind later on.
  field.Set("inputcId", 8001), field.Set("settlementDate", 1);
  EnterWith({Building(1, 5014, "18,18"), field});
  Setting::Show();
  Wait(0.4f);
  SavePicture("settings");
  AudioSource &music = *StaticRoot::Instance()->GlobleAudioSourceBackground(),
              &effects = *StaticRoot::Instance()->GlobleAudioSource();
  Tap("Setting/窗口/listTrs/系统/效/toggle_音效");
  Tap("Setting/窗口/标签/系统");  // each tap is heard
  // Each switch must mute its own source and leave the other alone, so both are checked after each
  // change.
  EXPECT_TRUE(effects.mute && !music.mute);
  Tap("Setting/窗口/listTrs/系统/效/toggle_音效");
  Tap("Setting/窗口/listTrs/系统/音/toggle_音乐");
  EXPECT_TRUE(music.mute && !effects.mute);
  EXPECT_FALSE(MainData::gameSave()->开启背景音乐);
  EXPECT_TRUE(MainData::gameSave()->开启音效);
  // What the island shows follows at once.
  Tap("Setting/窗口/标签/效率");
  // These nodes are held across the switching: the settings have to change the island that stands,
  // not build a new one.
  const Node &waves = *View().trs河图, &plainStatue = *Building(5014)->trsSkin()->Find("S2");
  const Node& ripe = *Building(4001)->trsSkin()->Child(0);
  // The first round turns both settings over and the second turns them back, so both directions
  // are tested and the island ends as it began.
  for (int times = 0; times < 2; ++times) {
    bool hadWaves = waves.IsActiveSelf(), wasPlain = plainStatue.IsActiveSelf();
    Tap("Setting/窗口/listTrs/效率/地/toggle_显示地面");
    Tap("Setting/窗口/listTrs/效率/饰/toggle_显示建筑");
    Frames(2);
    EXPECT_EQ(waves.IsActiveSelf(), !hadWaves);
    EXPECT_EQ(plainStatue.IsActiveSelf(), !wasPlain);
    Wait(2);  // until the wind has come
    Vec2 before = ripe.Scale();
    Wait(0.2f);
    // The crop's size changes from moment to moment only while the waves are shown. Without them
    // it must rest at exactly 1, not at the size it had when the wind stopped.
    EXPECT_EQ(ripe.Scale() != before, !hadWaves);
    EXPECT_TRUE(!hadWaves || before == Vec2(1, 1)) << "crops that stand still are as large as ever";
  }
  Tap("Setting/窗口/标签/提醒");
  Frames(2);
  SavePicture("settings_tips");
  // Each switch is that of its row.
  int switches = 0;
  for (Toggle* toggle : Find("Setting/窗口/listTrs/提醒")->GetAllBelow<Toggle>()) {
    // The name of the row is also the name of the field in the save, and the field is looked up by
    // it. A row whose name fits no field stops the test.
    const Field* field = GameSave().GetType().FindField(toggle->Owner().Parent()->Name().view());
    ASSERT_TRUE(field);
    // Two flips check both values and leave the switch as it was.
    for (int i = 0; i < 2; ++i) {
      toggle->SetOn(!toggle->IsOn());
      // The field is read as a bool through an untyped address, so a row must name a field of that
      // type.
      EXPECT_EQ(*static_cast<const bool*>(field->At(*MainData::gameSave())), toggle->IsOn()) << field->name;
    }
    ++switches;
  }
  // Guards against a loop that finds no switches. A new reminder row has to be counted here.
  EXPECT_EQ(switches, 11);
  Tap("Setting/窗口/listTrs/提醒/content/OpenRemind收粮/开关");
  GameSave saved;
  // The save is read back while the settings are still open, so closing them cannot have been what
  // saved it.
  saved.Load();
  EXPECT_TRUE(saved.OpenRemind收粮);
  EXPECT_FALSE(saved.开启背景音乐);
  Press("Setting", "关");
  Setting::Show();
  Wait(0.4f);
  EXPECT_FALSE(Get<Toggle>("Setting/窗口/listTrs/系统/音/toggle_音乐")->IsOn());
  Tap("Setting/窗口/标签/提醒");
  Frames(2);
  EXPECT_TRUE(Get<Toggle>("Setting/窗口/listTrs/提醒/content/OpenRemind收粮/开关")->IsOn());
}

TEST_F(HudTest, WhoLogsOutWaitsForTheAnswers) {
  bool isTold = false;
  // After eight seconds of silence the logout is still waiting. Once the answer arrives, it must
  // be delivered before the login screen appears.
  LogOutDuring(8, [&] { isTold = true; });
  EXPECT_TRUE(TryFind("WaittingUI"));
  WaitForAnswer([&] { return IsAtLogin(); });
  EXPECT_TRUE(isTold);
}

TEST_F(HudTest, AServerThatNeverAnswersKeepsNobody) {
  // Twelve seconds are more than the logout waits: the login screen is there although nothing was
  // answered, and an answer must not be delivered afterwards.
  LogOutDuring(12, [] { ADD_FAILURE() << "it came later"; });
  EXPECT_TRUE(IsAtLogin());
}

// Set, remembered, forgotten and changed without leaving the settings.
TEST_F(HudTest, TheSettingsKeepTheSecurityCode) {
  EnterIsland();
  Setting::Show();
  Wait(0.4f);
  Tap("Setting/窗口/标签/安全码");
  const std::string page = "Setting/窗口/listTrs/安全码/", form = "SetSecurityCodeForm/窗口/";
  Frames(2);
  EXPECT_FALSE(Sees(page + "obj_记住安全码")) << "there is no code yet";
  auto protection = MainData::dataManager_RoleProtection();

  Tap(page + "设置");
  Wait(0.4f);
  TypeInto(form + "安全码", "a1b7c9");
  TypeInto(form + "重复安全码", "a1b7c9");
  TypeInto(form + "手机号", "13800000000");
  Tap(form + "确定");
  WaitForAnswer([&] { return protection->has安全码; });
  // Setting a code also fulfils the task condition that asks for one.
  EXPECT_TRUE(TaskCondition::Create("securitycode")->IsDone());
  Wait(0.5f);
  SavePicture("settings_code");

  // Having the code remembered requires typing it once more and agreeing to a question.
  Tap(page + "obj_记住安全码/toggle_记住安全码");
  Wait(0.4f);
  TypeInto("InputSecurityCodeForm/窗口/安全码", "a1b7c9");
  Tap("InputSecurityCodeForm/窗口/确定");
  Confirm();
  WaitForAnswer([&] { return protection->记住安全码; });
  // The flag is cleared in memory and read again, which shows that it was saved and not merely
  // set.
  protection->记住安全码 = false;
  protection->Load();
  EXPECT_TRUE(protection->记住安全码) << "at the next login, too";
  Wait(1.5f);
  Tap(page + "obj_记住安全码/toggle_记住安全码");
  Frames(2);
  EXPECT_FALSE(protection->记住安全码);
  EXPECT_FALSE(TryFind("InputSecurityCodeForm")) << "to forget it needs no code";

  // Now that a code exists, the same button opens the form for changing it, which asks for the
  // phone number and the old code.
  Tap(page + "设置");
  Wait(0.4f);
  const std::string change = "ResetSecurityCodeForm/窗口/";
  TypeInto(change + "手机号", "13800000000");
  TypeInto(change + "旧安全码", "a1b7c9");
  TypeInto(change + "新安全码", "k5m2x8");
  TypeInto(change + "重复安全码", "k5m2x8");
  Tap(change + "确定");
  WaitForAnswer([&] { return protection->安全码 == "k5m2x8"; });

  // Forgotten: the phone number is enough, if it is the one that was given.
  Wait(1.5f);
  Tap(page + "设置");
  Wait(0.4f);
  SavePicture("settings_code_change");
  // The field for the old code stays empty, so the phone number alone has to prove who asks. A
  // wrong one is refused and the code stays as it was.
  TypeInto(change + "手机号", "13900000000");
  TypeInto(change + "新安全码", "p3q9z5");
  TypeInto(change + "重复安全码", "p3q9z5");
  ExpectError("手机号不对");
  Tap(change + "确定");
  Confirm("b_ok");
  EXPECT_EQ(protection->安全码, "k5m2x8");
  // The wrong number is removed first, so that the right one stands alone in the field. The new
  // code and its repetition are still there from the first attempt.
  Get<InputField>(change + "手机号")->SetText("");
  TypeInto(change + "手机号", "13800000000");
  Tap(change + "确定");
  WaitForAnswer([&] { return protection->安全码 == "p3q9z5"; });
}

TEST_F(HudTest, RemindersDoNotWakeThePlayer) {
  SignIn();
  // With the time zone at 0, days begin at multiples of 86400 seconds, and the hours below can be
  // reckoned without an offset.
  MainData::sd_allseeds2->timeZone = 0;
  // Rounds down to today's midnight and adds two days: 200000 becomes 172800 and then 345600. The
  // times tested thus lie in the future.
  int day = MainData::ServerTimeInt() / 86400 * 86400 + 2 * 86400;
  // Twenty past three at night is put off to nine in the morning, while eleven in the evening is
  // left as it is.
  EXPECT_EQ(MakeReminder::Make提醒Item(day + 3 * 3600 + 1200, "x").second, day + 9 * 3600);
  EXPECT_EQ(MakeReminder::Make提醒Item(day + 23 * 3600, "x").second, day + 23 * 3600);
  // Each at its time.
  GameSave& save = *MainData::gameSave();
  // Otherwise the times below would depend on the hour at which the test runs.
  save.IS夜间不提醒 = false;
  constexpr int kField = 5;  // fields and habitats have different switches
  Me().mybuildings.Remove(kField);
  int now = MainData::ServerTimeInt();
  Me().myTrade = New<TD_Trade>();
  Me().myTrade->endDate = now + 600;
  Me().Enable()->跑商()->SetEnabled(true);
  // Writes each reminder as its text and its distance from now in seconds. Adding 2 and cutting to
  // multiples of 5 absorbs small delays: 598 and 602 both become 600.
  auto reminders = [&] {
    std::string times;
    for (const QVToDoItem& item : MakeReminder::All())
      times += Concat(item.eventName, (item.second - now + 2) / 5 * 5, " ");
    return times;
  };
  // The caravan is due in 600 seconds but is left out while its switch is off. 604800 seconds are
  // a week, 1296000 are fifteen days.
  EXPECT_EQ(reminders(),
            "岛上有收成了，快来收吧！0 小岛上的伙伴们一周没见到你了，回来看看吧！604800 "
            "好久不见！小岛还是老样子，大家都在等你。1296000 ");
  // With the switch on, the caravan takes its place by time, between the harvest and the week.
  save.OpenRemind贸易站 = true;
  EXPECT_EQ(reminders(),
            "岛上有收成了，快来收吧！0 你的商队回来了！600 小岛上的伙伴们一周没见到你了，回来看看吧！604800 "
            "好久不见！小岛还是老样子，大家都在等你。1296000 ");
  // The save is shared, so both switches are put back.
  save.OpenRemind贸易站 = false;
  save.IS夜间不提醒 = true;
}

}  // namespace
}  // namespace game
