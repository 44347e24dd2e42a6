#include "shared/cells/Safe.h"

#include <gtest/gtest.h>

TEST(Safe, OfWhatPlayersWriteOnlyColoursAreTags) {
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"Mira 米拉 > all", "Mira 米拉 > all"},
      {"<color=#FF00A8>a</color>", "<color=#FF00A8>a</color>"},
      {"<size=99>a</size>", "＜size=99>a＜/size>"},
      {"<color=red size=99>a", "＜color=red size=99>a"},
      {"<<size=99>color=red>", "＜＜size=99>color=red>"},
      {"I <3 you <", "I ＜3 you ＜"},
      {"\x1b[2J\nb\x7f\xc2\x9b"
       "c",
       "[2Jbc"},
      {"<color=\x01red>", "＜color=red>"},
  };
  for (const auto& [written, shown] : cases) EXPECT_EQ(CW::safe(written), shown);
}
