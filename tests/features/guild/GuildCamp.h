#pragma once
#include "core/timer.h"
#include "tests/LoggedIn.h"

// A member of a guild, on maps of which one is the guild's camp and one the hall for weddings.
struct GuildCamp : LoggedIn {
  static constexpr int64_t camp = 2108000, field = 5, hall = 109;

  GuildCamp() { table("Mapsetting", "ID MapAi\n2000000 999\n2108000 104\n5 101\n109 109"); }
  void logIn() {  // to be called once the test has given its tables
    GameStates::LoggedIn();
    receive(msg::PlayerBaseInfo{
        .m_id = 1,
        .m_name = "Mira",
        .m_career = 1004,
        .m_level = 80,
        .m_guildID = 7,
        .m_guildName = "Larks"});
    enter(city);
  }
};
