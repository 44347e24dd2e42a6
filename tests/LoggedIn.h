#pragma once
#include "headless/Clock.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "host/GameStates.h"
#include "schema/DungeonManager.h"
#include "schema/PlayerInfo.h"
#include "tests/Game.h"

// A test whose player logs in by logIn(), once it has set its tables, and goes from map to map.
struct LoggedIn : Game {
  static constexpr int64_t city = 2000000;

  void logIn() {
    GameStates::LoggedIn();
    receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_career = 1004, .m_level = 80});
    enter(city);
  }
  void enter(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    for (int frame = 0; frame < 4; ++frame) tick();  // the map's screens open some frames later
    headless::net::sentRecords().clear();
  }
  void loseConnection() {  // the connection is back at once, on the same map
    headless::scene().reconnected = true;
    enter(headless::scene().mapId);
  }
  void money(int64_t type, int64_t amount) {
    receive(msg::GS2U_currency_update{.m_currency = {.m_id = type, .m_value = amount}});
  }
  bool menuShows(std::string_view button) {  // gives the menu a second to change
    tick(1);
    return headless::show().find(str("[", button, "]")) != std::string::npos;
  }
};
