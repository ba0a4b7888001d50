// The real-world map: geometry, pictures, places, the radar and catching.
#include <cmath>

#include "core/save/game_save.h"
#include "data/player/catching.h"
#include "data/player/gps_manager.h"
#include "data/player/pet.h"
#include "data/player/task_manager.h"
#include "engine/draw/texture.h"
#include "engine/sound/mixer.h"
#include "engine/tree/stage.h"
#include "kit/calls.h"
#include "kit/fits.h"
#include "kit/screens.h"
#include "platform/location.h"
#include "server/map_tiles.h"
#include "worldmap/map_screen.h"
#include "worldmap/place/location_service.h"
#include "worldmap/quick/auto_catch.h"
#include "worldmap/radar/catch_view.h"
#include "worldmap/radar/radar.h"
#include "worldmap/radar/radar_level.h"
#include "worldmap/radar/search_cd.h"

namespace game {
namespace {

using server::BonDocument;
using Util = RealMapUtil;

// Mind the order: both functions take latitude first, but the result has the longitude in x and
// the latitude in y. That is why y goes before x on the way back. The way back is checked less
// strictly than the way there.
TEST(MapGeometry, ChinasOffsetThereAndBack) {
  Vector2d shifted = Util::wgs84togcj02(39.909, 116.397);
  EXPECT_NEAR(shifted.x, 116.4032435, 1e-6);
  EXPECT_NEAR(shifted.y, 39.9104034, 1e-6);
  Vector2d back = Util::gcjtowgs84(shifted.y, shifted.x);
  EXPECT_NEAR(back.x, 116.397, 1e-5);
  EXPECT_NEAR(back.y, 39.909, 1e-5);
  // A place outside China is not shifted, so the longitude comes back exactly.
  EXPECT_EQ(Util::wgs84togcj02(48.85, 2.35).x, 2.35);
}

TEST(MapGeometry, PlacesAndWays) {
  RealMapProvider_AMap map;
  // The centre is a fraction of the whole world, with 0.5 in the middle and y growing to the
  // north.
  Vector2d middle = map.LngLatToCenter({0, 0}), capital = map.LngLatToCenter({116.397f, 39.909f});
  EXPECT_NEAR(middle.x, 0.5, 1e-9);
  EXPECT_NEAR(middle.y, 0.5, 1e-9);
  // At zoom 16 the world is 65536 tiles wide. China's offset is part of the result: the bare
  // longitude 116.397 would give tile 53957, the shifted one 53958.
  EXPECT_EQ(int(capital.x * 65536), 53958);
  EXPECT_EQ(int(capital.y * 65536), 40704);
  // Points are longitude, then latitude. One degree is about 111 km on the equator, but at 60
  // degrees north a degree of longitude is only half as long.
  struct {
    Vec2 a, b;
    double kilometres;
  } const ways[] = {{{0, 0}, {1, 0}, 111.1949},
                    {{0, 0}, {0, 1}, 111.1949},
                    {{5, 60}, {6, 60}, 55.5969},
                    {{3, 4}, {3, 4}, 0}};
  for (auto& way : ways) EXPECT_NEAR(Util::DistanceBetweenPointsD(way.a, way.b), way.kilometres, 0.01);
  struct {
    float lat1, lng1, lat2, lng2, kilometres;
  } const players[] = {{0, 179.9f, 0, -179.9f, 22.2f},  // across the date line
                       {51.5f, -0.12f, 40.7f, -74, 5587}};
  for (auto& at : players) {
    // Metres, turned into kilometres. Across the date line the two are 0.2 degrees apart, about 22
    // km; a way round the world would be far beyond the 20 km allowed.
    EXPECT_NEAR(GPSManager::GetDistance(at.lat1, at.lng1, at.lat2, at.lng2) / 1000, at.kilometres, 20)
        << at.lat1;
    // The same places as whole numbers, in hundred-thousandths of a degree, the form in which the
    // server gets them. These pick the other overload.
    auto whole = [](float degrees) { return int(degrees * 100000); };
    EXPECT_NEAR(
        GPSManager::GetDistance(whole(at.lat1), whole(at.lng1), whole(at.lat2), whole(at.lng2)) / 1000,
        at.kilometres, 20);
  }
  EXPECT_NEAR(GPSManager::GetDistance(3990000, 11600000, 3991000, 11600000), 1111.8f, 1);
  // Cut off, not rounded: 2254309.6 becomes 2254309.
  EXPECT_EQ(Util::LocationToServer(22.543096f), 2254309);
  EXPECT_EQ(Util::LocationToServer(-33.8688f), -3386880);
}

// The local server's picture of the whole world.
TEST(MapTiles, LandGoesOnBeyondTheDateLine) {
  Ref<Sprite> picture = Sprite::Decode(server::MapTile(0, 0, 0));
  const Bitmap& world = picture->texture->Pixels();
  int breaks = 0;
  // The first and the last pixel of a row meet at the date line, so they should be equal. A few
  // rows may differ.
  for (int y = 0; y < world.height; ++y) breaks += world.Row(y)[0] != world.Row(y)[world.width - 1];
  EXPECT_LT(breaks, 20);
}

TEST(Radar, WhatTheBeamPasses) {
  // A thin slice to the right of o and just below the axis. At x = 100 it reaches from 0 down to
  // about -14, so -5 lies inside and 5 outside. The last point mirrors the first through o and
  // must not count as inside.
  Vec2 o{0, 0}, a{1000, 0}, b{990, -140};
  EXPECT_TRUE(RadarLogic::isINTriangle({100, -5}, o, a, b));
  EXPECT_FALSE(RadarLogic::isINTriangle({100, 5}, o, a, b));
  EXPECT_FALSE(RadarLogic::isINTriangle({-100, 5}, o, a, b));
}

TEST(Radar, SearchesThatFitIntoTheWait) {
  struct {
    // The results follow (3600 - left) / 600 + 1 as long as "left" is not above 3600. From 3000
    // one search brings the wait to 3600 and one more may start there, which makes 2; from 4000
    // none may.
    int left, most;
  } const cases[] = {{0, 7}, {3000, 2}, {3600, 1}, {4000, 0}};
  for (auto& each : cases) EXPECT_EQ(AutoCatchView::MostSearches(each.left, 3600, 600), each.most);
  // A search that adds no wait must not lead to a division by zero.
  EXPECT_GT(AutoCatchView::MostSearches(0, 3600, 0), 1);
}

TEST(Location, ReadsWhatTheDeviceSays) {
  // Longitude comes first in the device's text.
  EXPECT_EQ(LocationManagerX::Parse("116.5,39.25").lng, 116.5f);
  EXPECT_EQ(LocationManagerX::Parse("116.5,39.25").lat, 39.25f);
  EXPECT_EQ(LocationManagerX::Parse("").lat, 0);
  EXPECT_EQ(LocationManagerX::Parse("x,2").lng, 0);
  // Each half is read by itself: "12x" is no number and gives 0 as a whole, not 12, while the 2
  // behind the blank is still read.
  EXPECT_EQ(LocationManagerX::Parse("12x, 2").lng, 0);
  EXPECT_EQ(LocationManagerX::Parse("12x, 2").lat, 2);
}

// A location service that does as it is told.
struct Place : platform::LocationProvider {
  // Stays at Initialising unless a test sets it to Running, so by default no place is ever found.
  // "starts" tells how often the map asked for one.
  int status = Initialising, starts = 0;
  void startLocation() override { ++starts; }
  void stopLocation() override {}
  int getStatus() override { return status; }
  // Longitude first, as Parse expects. The tests wait for it as 12147370 in Me().lng.
  std::string getLocation() override { return "121.4737,31.2304"; }
};

class MapTest : public kit::IslandTest {
 protected:
  MapTest() {
    auto made = std::make_unique<Place>();
    // The pointer is taken before the ownership goes to LocationProvider, so that the tests can
    // still set the status and read the count. It holds until the destructor replaces the
    // instance.
    place = made.get();
    platform::LocationProvider::SetInstance(std::move(made));
    SignIn();
    // Off at the start of each test, which turns it on with the button But_OpenLS where it needs
    // it.
    MainData::gameSave()->开启GPS = false;
  }
  ~MapTest() override { platform::LocationProvider::SetInstance(nullptr); }
  // Returns when the map stands and the waiting sign has gone, so a tap right afterwards is not
  // caught by it. The reference belongs to this opening; after closing the map, call it again.
  SubScreen_Map& OpenMap() {
    SubScreen_Map::ShowAsync();
    WaitForAnswer([] { return bool(SubScreen_Map::instance); });
    Wait(1);
    WaitForAnswer([] { return !Stage::Find("StaticRoot/GameUI/WaittingUI"); });
    return *SubScreen_Map::instance;
  }
  Node* Box() { return Stage::Find("StaticRoot/GameUI/MessageBox"); }
  Place* place;
};

TEST_F(MapTest, TheAddressTellsWhichMapsToAsk) {
  Me().ip = "192.168.1.5";
  EXPECT_TRUE(Me().InChina());
  Me().ip = "8.8.8.8";
  EXPECT_FALSE(Me().InChina());
  // Tile rows in the address are counted from the north, the map's own from the south: 65536 - 1 -
  // 40704 = 24831. The column stays as it is.
  String url = RealMapProvider_AMap().Url(53958, 40704, 16);
  EXPECT_NE(url.view().find("t=AMap&x=53958&y=24831&z=16&l="), std::string::npos);
}

TEST_F(MapTest, WithoutAPlaceThereIsAPictureOfTheWorld) {
  SubScreen_Map& map = OpenMap();
  EXPECT_TRUE(map.trs静态世界地图->IsActiveSelf());
  WaitForAnswer([&] { return map.markerContainer->ChildCount() > 3; });
  SavePicture("map_world");
}

TEST_F(MapTest, TheMapIsDrawnAroundThePlayer) {
  place->status = Place::Running;
  SubScreen_Map& map = OpenMap();
  Tap("But_LS/But_OpenLS");
  WaitForAnswer([&] { return Me().lng == 12147370; });
  EXPECT_FALSE(map.trs静态世界地图->IsActiveSelf());
  EXPECT_EQ(map.realMap->zoom(), 16);
  // Counts the tiles whose picture is already visible, not those still waiting for it.
  auto shown = [&] {
    int count = 0;
    for (auto* tile : map.realMap->tilesRoot->GetAllBelow<RealMapTile>())
      count += tile->img->Owner().IsActiveSelf();
    return count;
  };
  WaitForAnswer([&] { return map.realMap->Center().x > 0.8; });  // not the middle of the world any more
  WaitForAnswer([&] { return shown() >= 35; }, 20);
  auto inView = [&] {
    int count = 0;
    for (Node* marker : map.markerContainer->Children()) {
      Vec2 at = marker->WorldRect().Centre();
      // The screen is 1280 by 720 with 0,0 in its middle.
      count += std::abs(at.x) < 640 && std::abs(at.y) < 360;
    }
    return count;
  };
  WaitForAnswer([&] { return inView() > 3; });  // the player, and others near by
  SavePicture("map_real");
  Vector2d before = map.realMap->Center();
  DragAt({0, 100}, {200, 100});
  // At zoom 16 the world is 65536 tiles of 256 pixels wide, so the factor turns the fraction into
  // pixels. Pulling the map 200 to the right moves its centre 200 to the left.
  EXPECT_NEAR((before.x - map.realMap->Center().x) * 65536 * 256, 200, 12);
  DoubleTap("realMap");
  Wait(0.5f);
  EXPECT_EQ(map.realMap->zoom(), 17);

  // Hidden under the player's finger, it forgets that finger.
  Down({0, 100}, 1);
  Move({100, 100}, 1);
  map.realMap->Owner().SetActive(false);
  // The map is switched off and does not see this finger leave. If it still counted finger 1, the
  // drag with finger 2 below would be taken for a pinch and change the zoom.
  Up({100, 100}, 1);
  map.realMap->Owner().SetActive(true);
  before = map.realMap->Center();
  DragAt({0, 100}, {200, 100}, 2);
  // Twice the factor from before, since each zoom level doubles the width of the world.
  EXPECT_NEAR((before.x - map.realMap->Center().x) * 65536 * 2 * 256, 200, 12);
  EXPECT_EQ(map.realMap->zoom(), 17);

  // What was seen once lies on the disk, soon after it came.
  WhileSilent([&] {
    WaitForAnswer([&] {
      // Goes back to zoom 16, whose tiles were all seen before. If some are not yet stored, it
      // returns to 17 and tries again, so each attempt begins at the same level.
      TurnWheel(-1);
      bool isAllThere = shown() >= 35;
      if (!isAllThere) TurnWheel(1);
      return isAllThere;
    });
  });
}

// The player's marker lies above the map, so a drag, a turn of the wheel or a pinch that begins on
// it must still reach the map.
TEST_F(MapTest, OnPlayersTheMapIsMovedAndPinchedToo) {
  place->status = Place::Running;
  SubScreen_Map& map = OpenMap();
  Tap("But_LS/But_OpenLS");
  WaitForAnswer([&] { return Me().lng == 12147370; });
  // Looked up again at each use, as it is missing until the markers have come and moves with the
  // map.
  auto own = [&] { return map.markerContainer->Find(Concat(Me().uId)); };
  WaitForAnswer([&] { return own() && std::abs(own()->WorldPosition().x) < 1; });
  Vec2 at = own()->WorldRect().Centre();
  double before = map.realMap->Center().x;
  DragAt(at, at + Vec2{200, 0});
  EXPECT_NEAR((before - map.realMap->Center().x) * 65536 * 256, 200, 12);
  TurnWheel(1, own()->WorldRect().Centre());
  EXPECT_EQ(map.realMap->zoom(), 17);

  // One finger stays, the other pulls again and again.
  at = own()->WorldRect().Centre();
  Down(at, 1);
  Move(at + Vec2{20, 0}, 1);
  for (int i = 0; i < 8; ++i) {
    Down(at - Vec2{300, 0}, 2);
    // The second finger closes in from 320 to 60 pixels, which is about 2.4 zoom levels. Eight
    // such pulls would be some 19 levels, more than enough to go from 17 to the lowest, 3.
    for (float way : {280, 200, 100, 40}) Move(at - Vec2{way, 0}, 2);
    Up(at - Vec2{40, 0}, 2);
  }
  // Checked while the first finger is still down: tiles of the levels passed through must be
  // dropped during the pinch, not only after it.
  EXPECT_LT(map.realMap->TileCount(), 100);
  Up(at + Vec2{20, 0}, 1);
  EXPECT_EQ(map.realMap->zoom(), 3);
  SavePicture("map_pinched");
}

// The place stays at Initialising all the time. After 20 seconds a box comes up; confirming starts
// a second attempt, and refusing after that one ends it.
TEST_F(MapTest, APlaceThatIsNotFoundIsAskedAboutOnce) {
  OpenMap();
  Tap("But_LS/But_OpenLS");
  Frames(5);
  EXPECT_EQ(place->starts, 1);
  Wait(20.5f);
  ASSERT_TRUE(Box());
  Confirm();
  Wait(1);
  EXPECT_EQ(place->starts, 2);
  Wait(20.5f);
  Tap("MessageBox/window/b_n");
  Wait(1);
  EXPECT_TRUE(Box()) << "how to allow it";
  EXPECT_FALSE(MainData::gameSave()->开启GPS) << "it turns itself off";
}

TEST_F(MapTest, PetsAreFoundAndCaught) {
  ChangePlayer([](BonDocument player) { player.Set("monBallNum", 50); });
  Reload();
  OpenMap();
  Tap("But_Radar");
  WaitForAnswer([&] { return RadarLogic::instance && RadarLogic::instance->trsPets->ChildCount() > 1; });
  Wait(2);
  SavePicture("radar");
  auto& radar = *RadarLogic::instance;
  int pets = int(Me().mypets.Count()), markers = radar.trsPets->ChildCount(), copies = 0;
  // Counts the copies too, because a catch may add to a kind the player already has instead of
  // bringing a new one.
  for (auto [id, pet] : Me().mypets) copies += pet->petNum;
  radar.trsPets->Child(0)->Get<PetOnRadarItem>()->data->catchRate = 100;
  // The rate is raised on both sides: on the client for the chance shown in the panel, on the
  // server so that the catch succeeds.
  server.WithWorld([&](server::World& world) {
    for (const auto& pet : world.Player(Me().uId)["myCatch"]["pets"].AsBonArray())
      pet.AsBonDocument().Set("catchRate", 100);
  });
  radar.trsPets->Child(0)->SetPosition({0, -220});  // where the buttons come
  Vec2 at = radar.trsPets->Child(0)->WorldPosition();
  // Two quick taps on the spot where the buttons are about to appear. The second must not hit one
  // of them, so no catch may have been asked for yet.
  for (int taps = 0; taps < 2; ++taps) TapAt(at), Wait(0.35f);
  Wait(0.6f);
  EXPECT_EQ(Asked("gs villagecp/catch2/catch"), 0);
  SavePicture("radar_pet");
  EXPECT_NE(Reads("信息面板").find("距离|1米|徒手几率|100%|50个"), std::string::npos);
  Tap("But_CatchBall");
  WaitForAnswer([] { return Mixer::Hears("sounds/success.wav"); });
  WaitForAnswer([&] { return radar.trsPets->ChildCount() == markers - 1; });
  EXPECT_EQ(Me().monBallNum, 49);
  int copiesNow = 0;
  for (auto [id, pet] : Me().mypets) copiesNow += pet->petNum;
  EXPECT_TRUE(int(Me().mypets.Count()) > pets || copiesNow > copies);
  EXPECT_EQ(Me().TaskManager()->hasNewAchievement, Me().mypets.Count() >= 5) << "for five kinds";
  EXPECT_GT(SearchCDTime::GetLeftCDSecond(), 0);
  kit::ExpectSameBooks(server);
}

TEST_F(MapTest, ACaughtPetCanFlyIntoTheBag) {
  OpenMap();
  Tap("But_Radar");
  auto hasPets = [] { return RadarLogic::instance && RadarLogic::instance->trsPets->ChildCount() > 1; };
  WaitForAnswer(hasPets);
  // Closes the map with its search still open. After it is opened again, the pets must come
  // without a tap on the radar.
  kit::CloseAll();
  Wait(0.5f);
  OpenMap();
  EXPECT_TRUE(WaitForAnswer(hasPets)) << "a search that was left comes back";
  auto& radar = *RadarLogic::instance;
  // Turns the first pet into a kind the player owns, so the sign for a new one must stay hidden.
  radar.trsPets->Child(0)->Get<PetOnRadarItem>()->data->pId = (*Me().mypets.begin()).value->pId;
  Tap(radar.trsPets->Child(0));
  Wait(1);
  PetInfoView& view = *radar.petInfoView;
  EXPECT_FALSE(view.trsNew->IsActiveSelf()) << "the player has such a pet";
  Vec2 place = view.怪兽父节点->Position();
  int markers = radar.trsPets->ChildCount();
  // Called directly, without a throw, to see the flight alone. At its end the marker is gone, the
  // view is closed and the pet's node is back in its place for the next one.
  view.捕捉成功();
  Wait(0.6f);
  SavePicture("radar_caught");
  WaitUntil([&] { return radar.trsPets->ChildCount() == markers - 1; });
  EXPECT_FALSE(view.Owner().IsActiveSelf());
  EXPECT_EQ(view.怪兽父节点->Position(), place);
}

TEST_F(MapTest, QuickCatchingListsEverySearch) {
  ChangePlayer([](BonDocument player) {
    player.Set("monBallNum", 5), player.Set("vipLevel", 9), player.Set("level", 60);
  });
  Reload();
  OpenMap();
  AutoCatchView::Show({});
  Wait(0.5f);
  SavePicture("quick_catch");
  auto isOn = [&](const char* box) { return Get<Toggle>(box)->IsOn(); };
  for (auto [chosen, other] :
       {std::pair("trsTogAutoCatch", "trsTogAutoCatchLevel"), {"trsTogAutoCatchLevel", "trsTogAutoCatch"}}) {
    // Taps only if this choice is not already on. Closing and opening the form then shows that the
    // choice is kept and that the other one is off.
    if (!isOn(chosen)) Tap(chosen);
    Press("AutoCatchFrom", "关");
    AutoCatchView::Show({});
    Wait(0.5f);
    EXPECT_TRUE(isOn(chosen) && !isOn(other)) << chosen << " was chosen";
  }
  Get<NumUpDownUI>("numTimes")->value = 3;
  Tap("But_Go");
  WaitForAnswer([&] { return Stage::Find("StaticRoot/GameUI/AutoCatchResultForm") != nullptr; });
  Wait(2.5f);
  SavePicture("quick_results");
  EXPECT_EQ(Get<ListViewNotFixed>("listViewNotFixed")->dataSource.Count(), 3);
  int caught = 0;
  for (const std::string& text : Texts("右边_GLGroup")) {
    // stoi reads the number in front and stops at 只, so "3只" adds 3. The sum over the kinds must
    // be the number of pets marked as caught.
    if (text.ends_with("只")) caught += std::stoi(text);
  }
  EXPECT_EQ(caught,
            std::ranges::count_if(Me().myCatch->pets.Data(), [](auto& pet) { return pet->catched > 0; }));
  EXPECT_EQ(TextOf("右边_消耗怪兽球数量"), Concat(5 - Me().monBallNum, "个"));
  EXPECT_GT(Me().monBallNum, 0) << "balls are for the strong ones alone";
  EXPECT_TRUE(Sees("top"));
  EXPECT_GE(Me().mypets.Count(), 5);
  EXPECT_TRUE(Me().TaskManager()->hasNewAchievement) << "for five kinds";
  kit::ExpectSameBooks(server);
}

TEST_F(MapTest, TheRadarRestsAndGrows) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 9), player.Set("FBMoney", 500), player.Set("radarLevel", 1);
  });
  Reload();
  SubScreen_Map& map = OpenMap();
  // 3725 seconds are one hour, two minutes and five seconds.
  Me().myCatch->cdEndTime = MainData::ServerTimeInt() + 3725;
  Frames(2);
  EXPECT_EQ(TextOf("Txt_CDTime"), "01:02:05");
  kit::Fits().Look(*Panels());
  Tap("But_ClearCD");
  Wait(0.5f);
  SavePicture("radar_rest");
  EXPECT_EQ(Reads("MapUI_MessageBox"), "清除冷却时间|花费 13 钻石|确定");
  // Taken away without confirming, so no diamonds are spent. The rest is then ended by setting its
  // end to now.
  Find("MapUI_MessageBox")->DestroyNow();
  Me().myCatch->cdEndTime = MainData::ServerTimeInt();
  Frames(2);
  EXPECT_FALSE(Sees("But_ClearCD")) << "it has rested";
  Tap("But_UpGrade");
  Wait(0.3f);
  SavePicture("radar_level");
  EXPECT_EQ(
      Reads("textInfo"),
      "当前雷达 1 级，每次发现 2~3 只怪兽。 升到 2 级后，每次发现 3~4 只怪兽。 需要玩家 3 级，花费：10钻石");
  Tap("升级/UI_按钮_绿l");
  // The level is read from the player, so this waits until the upgrade has really come through.
  WaitForAnswer([&] { return Me().radarLevel == 2; });
  map.Btn_区域信息();
  Wait(0.5f);
  SavePicture("radar_history");
  EXPECT_EQ(TextOf("已拥有"), "已拥有：4/28");
  kit::ExpectSameBooks(server);
}

}  // namespace
}  // namespace game
