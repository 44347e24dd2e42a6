/*
 * Feeds login news to the game and checks that an empty message opens nothing, that of three pages
 * the last one gives the title, text and pictures, and that the same news, once closed, stays
 * away.
 */
#include "schema/loginNotices.h"

#include "tests/Game.h"

namespace {

constexpr std::string_view panel = "LoginActivityPopPanel";

TEST_F(InGame, TheNewsOfALoginShowOnceWithTheWordsOfTheirLastPage) {
  const msg::GS2U_SwitchBaseType100Sync news{
      {{"Old", "Nothing", {"a"}}, {"Bare", "", {""}}, {"New", "A feast", {"b", "c"}}}, {{1100300, 2, 1}}};
  receive(msg::GS2U_SwitchBaseType100Sync{});
  tick(4);
  EXPECT_FALSE(isOpen(panel));
  receive(news);
  tick(4);
  EXPECT_EQ(read(panel, "Title") + ": " + read(panel, "Text"), "New: A feast");
  EXPECT_TRUE(sees(panel, "Pictures/2"));
  EXPECT_FALSE(sees(panel, "Pictures/3"));
  press(panel, "Btn_Quit");
  receive(news);
  tick(4);
  EXPECT_FALSE(isOpen(panel));
}

}  // namespace
