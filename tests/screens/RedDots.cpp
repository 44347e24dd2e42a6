#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "schema/ServerValueManager.h"
#include "screens/PanelScript.h"
#include "shared/screens/TabStrip.h"
#include "tests/Game.h"

// A board with red dots for news. No event tells when these come and go.
namespace {

struct News {
  bool letter = false, parcel = false, damaged = false, postIsOpen = true;
  int64_t drawn = 0;
} news;

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Drawn", says([] { return ++news.drawn; })},
        {"Btn_Letter", press([] {}),
         redPoint([] { return news.damaged ? throw std::runtime_error("no letter") : news.letter; })},
        {"Post", showsWhile([] { return news.postIsOpen; })},
        {"Post/Btn_Parcel", press([] {}), redPoint([] {
           return news.postIsOpen ? news.parcel : throw std::logic_error("asked while it hides");
         })},
    };
  }
  void awake() override {
    tabs_.addTab({.name = "Parcels", .redPoint = [] { return news.parcel; }});
    tabs_.addTab({.name = "Post", .shows = [] { return news.postIsOpen; }});
  }
  TabStrip tabs_{*this, "Tabs"};
};
const Screen<> board{.path = "tests/NewsPanel"};
SCREEN(board, Panel)

struct RedDots : InGame {
  RedDots() {
    news = {};
    board.Open();
  }
  ~RedDots() override { headless::closeScreens(); }  // closed here, as the screen counts its drawings
  // How many dots the player sees after that time, and how often the board was drawn meanwhile.
  std::pair<int64_t, int64_t> after(double seconds) {
    const int64_t before = news.drawn;
    tick(seconds);
    const std::string all = headless::show();
    int64_t dots = 0;
    for (size_t at = all.find("NewsPanel"); (at = all.find("(!)", at)) != all.npos; ++at) ++dots;
    return {dots, news.drawn - before};
  }
};
using Seen = std::pair<int64_t, int64_t>;

TEST_F(RedDots, ComeAndGoWhileTheirScreenShows) {
  EXPECT_EQ(after(5), Seen(0, 0)) << "nothing is drawn while all stays as it is";
  news.letter = true;
  EXPECT_EQ(after(1), Seen(1, 1));
  news.parcel = true;  // the parcel has a dot on a button and one on a tab
  EXPECT_EQ(after(1), Seen(3, 1));
  news.letter = news.parcel = false;
  EXPECT_EQ(after(1), Seen(0, 1));
}

TEST_F(RedDots, AreAskedOnlyWhereTheyShow) {
  news.parcel = true;
  EXPECT_EQ(after(1), Seen(2, 1));
  EXPECT_TRUE(sees("NewsPanel", "Tabs/btn_2"));
  news.postIsOpen = false;
  EXPECT_EQ(after(5), Seen(1, 1)) << "the tab has gone, and the part with the button";
  EXPECT_FALSE(sees("NewsPanel", "Tabs/btn_2"));
}

// Any record may change the answers, or what else the screen shows.
TEST_F(RedDots, AreDrawnWithItsNewsFourTimesASecond) {
  receive(msg::GS2U_ServerTime{});
  EXPECT_EQ(after(0).second, 1) << "in the next frame";
  after(1);
  int64_t drawn = 0;
  for (int frame = 0; frame < 60; ++frame) {
    receive(msg::GS2U_ServerTime{});
    drawn += after(1 / 60.).second;
  }
  EXPECT_GE(drawn, 3);
  EXPECT_LE(drawn, 5);
}

TEST_F(RedDots, FailOnce) {
  news.damaged = true;
  EXPECT_EQ(after(5), Seen(0, 1));
  EXPECT_TRUE(logged("no letter"));
}

}  // namespace
