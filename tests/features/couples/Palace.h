#pragma once
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/Weddings.h"
#include "host/GameStates.h"
#include "host/Screens.h"
#include "schema/CoupleManager.h"
#include "schema/DungeonManager.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "schema/WeddingManager.h"
#include "tests/Game.h"

// The player is Mira, and it is 10:00. couple() gives her Tom as her partner.
struct Palace : Game {
  static constexpr int64_t city = 2000000, palace = 2000002, hall = 2600001, field = 5, me = 1, tom = 2;
  static constexpr int64_t now = 1772445600, hour = 3600, day = 24 * hour;

  explicit Palace(std::string_view setup = {}, std::string_view lists = {}) {
    headless::clock::set(double(now));
    table("Mapsetting", "ID MapAi\n2000000 999\n2000002 999\n2600001 109\n5 101");
    table("globalSetup", str("ID Param\nJiehun_04 2000002\nJiehun_05 2600001\n", setup));
    table("globalSetupText", str("ID Param2\n", lists));
    text("MainMenu_Trigger", "What is here");
  }

  void logIn(int64_t map = city, int64_t level = 80) {
    GameStates::LoggedIn();
    receive(msg::PlayerBaseInfo{.m_id = me, .m_name = "Mira", .m_career = 1004, .m_level = level});
    if (map) enter(map);
  }
  void enter(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    for (int frame = 0; frame < 4; ++frame) tick();  // until the screens of the map have opened
    headless::net::sentRecords().clear();
  }
  void couple(int64_t state, int64_t ceremony = 0, int64_t begin = 0, int64_t end = 0) {
    receive(msg::GS2U_WeddingInfo{
        .m_state = state,
        .m_otherPlayerID = state ? tom : 0,
        .m_otherPlayerName = state ? "Tom" : "",
        .m_ceremonyType = ceremony,
        .m_ceremonyBeginTime = begin,
        .m_ceremonyEndTime = end});
  }
  void wedding(int64_t state) {  // the wedding of Mira and Tom
    receive(msg::GS2U_WeddingCeremonyInfo{
        .m_playerID1 = tom,
        .m_playerName1 = "Tom",
        .m_playerID2 = me,
        .m_playerName2 = "Mira",
        .m_state = state,
        .m_type = 1});
  }
  void own(int64_t itemId, int64_t count) {
    receive(msg::GS2U_item_bag_change{
        .m_bag_type = 1, .m_capacity = 200, .m_update_item_list = {{1, itemId, count}}});
  }
  bool menuShows(std::string_view button) {  // one of the buttons that come and go on the main menu
    tick(1);
    return sees("MainMenuPanelDy", button);
  }
  std::string box() {  // reads the text of the red box, and closes it
    tick();
    if (!isOpen("RedConfirmUI")) return "";
    const std::string text = read("RedConfirmUI", "OneLine");
    ScriptCallHost::TryCloseUIScene("RedConfirmUI");
    return text;
  }
};
