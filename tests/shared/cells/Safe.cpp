/*
 * Checks that colour tags are the only markup that survives in text written by players.
 * Markup::safe replaces the < of other tags by a full-width one, balances the colour tags and
 * drops control characters. The second test receives a message from the server and finds its names
 * already treated that way when a subscriber hears them.
 */
#include "shared/cells/Safe.h"

#include "schema/SocialManager.h"
#include "tests/Game.h"

TEST(Safe, OfWhatPlayersWriteOnlyColoursAreTags) {
  // An unclosed colour is closed at the end, and a closing tag without an opening one is dropped.
  // In the last case dropping the control character must not turn the rest into a valid tag.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"Mira 米拉 > all", "Mira 米拉 > all"},
      {"<color=#FF00A8>a</color>", "<color=#FF00A8>a</color>"},
      {"<color=red>a<color=blue>b</color>", "<color=red>a<color=blue>b</color></color>"},
      {"</color><color=red>a", "<color=red>a</color>"},
      {"<color=red>a</color></color>b", "<color=red>a</color>b"},
      {"<size=99>a</size>", "＜size=99>a＜/size>"},
      {"<color=red size=99>a", "＜color=red size=99>a"},
      {"<<size=99>color=red>", "＜＜size=99>color=red>"},
      {"I <3 you <", "I ＜3 you ＜"},
      {"\x1b[2J\nb\x7f\xc2\x9b"
       "c",
       "[2Jbc"},
      {"<color=\x01red>", "＜color=red>"},
  };
  for (const auto& [written, shown] : cases) EXPECT_EQ(Markup::safe(written), shown);
}

TEST_F(Game, NamesArriveWithColoursAtMost) {
  std::string name, guild;
  auto heard = message::subscribe<msg::GS2U_FriendsInfo>([&](const msg::GS2U_FriendsInfo& news) {
    name = news.m_friendList[1].m_playerName;
    guild = news.m_friendList[1].m_guildName;
  });
  // The names to check are in the second entry, so treating only the first of the list would not
  // do.
  receive(msg::GS2U_FriendsInfo{
      {{.m_playerName = "Anna"}, {.m_playerName = "Rolf<size=999>", .m_guildName = "<color=#FF0000>L\n"}}});
  EXPECT_EQ(name, "Rolf＜size=999>");
  EXPECT_EQ(guild, "<color=#FF0000>L</color>");
}
