/*
 * Logs a player in and puts them into guild 7 with a chosen post and funds, as the server's
 * messages would.
 */
#pragma once
#include "schema/GuildManager.h"
#include "tests/LoggedIn.h"

// A player who may join the guild of the Larks.
struct InGuild : LoggedIn {
  void join(int64_t post = 5, int64_t money = 0) {
    receive(msg::PlayerBaseInfo{
        .m_id = 1,
        .m_name = "Mira",
        .m_career = 1004,
        .m_level = 80,
        .m_guildID = 7,
        .m_guildName = "Larks"});
    receive(msg::GS2U_GuildFullInfo{
        .m_stBase = {.m_guildID = 7, .m_strGuildName = "Larks", .m_guildMoney = money}, .m_my_rank = post});
    // Forgets the requests that joining caused, so a test reads just its own.
    headless::net::sentRecords().clear();
  }
};
