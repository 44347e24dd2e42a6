/*
 * Builds small test screens around a museum and checks what is kept when the player leaves them,
 * comes back, or has them covered. A detour starts with a way's leave() and ends with its back():
 * screens vanish, their timers wait, and they return in the state they had. A cover hides screens
 * too, but the visit goes on and timers run. Scripts log to the string heard, where isPause()
 * tells away and back from disable and enable. The chain numbers set the order: a cover from 250
 * hides the painting at 300 and leaves the map at 100.
 */
#include "screens/detours.h"

#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/start.h"
#include "headless/Screens.h"
#include "host/UIManager.h"
#include "schema/AshuraManager.h"
#include "schema/GameMessageManager.h"
#include "screens/Once.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/leaveForGood.h"
#include "screens/tabs.h"
#include "shared/gains/GotItems.h"
#include "shared/screens/TabbedScreen.h"
#include "shared/start/TimeManager.h"
#include "tests/Game.h"
#include "tests/coverAndDetour.h"

// A museum. From a painting the player can go to the shop, and come back.
namespace {

std::string heard;

// The page number is the state to be kept, and the lines in the log show whether a return woke the
// same visit or opened a new one.
class Painting final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Painting::Back)},
        {"Btn_Next", press([this] {
           ++page_;
           redraw();
         })},
        {"Btn_Shop", press([this] { way_ = wayBack(); })},
        {"Page", says([this] { return page_; })},
    };
  }
  void enable() override { heard += isPause() ? "back " : "enable "; }
  void disable() override { heard += isPause() ? "away " : "disable "; }
  int64_t page_ = 0;

 public:
  // Static, so it outlasts the script: a detour may end after the painting was closed or deleted.
  static inline WayBack way_;
  void Show(int64_t page) {
    page_ = page;
    comesBackTo([] { heard += "home "; });
    // Counts up without a redraw. A detour lets this handler run while the player is away, but
    // holds the timer below until they are back.
    on("Museum_Moves", [this] { ++page_; });
    after(5, [] { heard += "tired "; });
  }
};
const Screen<int64_t> painting{.path = "tests/PaintingPanel", .chain = 300};
SCREEN(painting, Painting)

template <int number>
class Plain final : public PanelScript {
  // The template's number is not used; it makes Plain<1>, Plain<2> and Plain<3> separate types,
  // one for each screen registered with them.
  Controls controls() override { return {{"Btn_Quit", press(&Plain::Close)}}; }
};
const Screen<> guide{.path = "tests/GuidePanel2", .chain = 301},
    shop{.path = "tests/GiftShopPanel", .chain = 200};
using Guide = Plain<1>;
using Shop = Plain<2>;
SCREEN(guide, Guide)
SCREEN(shop, Shop)

class Banner final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Banner::Close)}}; }
  // keep() ties the cover to the time the banner shows, so closing it uncovers the screens again.
  void enable() override { keep(covering(scene(), 250)); }
};
// A screen that only stands beside the main screen.
const Screen<> map{.path = "tests/FloorMapPanel", .chain = 100};
using Map = Plain<3>;
SCREEN(map, Map)

const Screen<> banner{.path = "tests/BannerPanel", .chain = 400};
SCREEN(banner, Banner)

// A screen that covers others until it is deleted, not only while it shows.
class Shutter final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Shutter::Close)}}; }
  void enable() override { covers_ = covering(scene(), 250); }
  Subscription covers_;
};
const Screen<> shutter{.path = "tests/ShutterPanel", .chain = 400};
SCREEN(shutter, Shutter)

class Speech final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Speech::Close)}}; }
  // Covers from 0, so even the map at 100 is hidden.
  void enable() override { keep(covering(scene(), 0)); }
};
const Screen<> speech{.path = "tests/SpeechPanel", .chain = 400};
SCREEN(speech, Speech)

// Once it is dark, a row of this screen opens another screen as it is drawn.
bool isDark = false;
class Sculpture final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&Sculpture::Close)}, {"Lamp", Trait{.draw = [](Node) {
                                                       if (isDark) guide.Open();
                                                     }}}};
  }
  void enable() override { redrawsOn("Museum_Darkens"); }
};
const Screen<> sculpture{.path = "tests/SculpturePanel", .chain = 300};
SCREEN(sculpture, Sculpture)

struct Room {
  int64_t number = 0;
  Callback<> back = {};
  Once<bool> rings = {};  // a bell that rings once, as the screen opens
};
class Exhibit final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&Exhibit::Back)}, {"Room", says([this] { return number_; })}};
  }
  int64_t number_ = 0;

 public:
  void Show(const Room& room) {
    number_ = room.number;
    comesBackTo(room.back);
    // take() hands the value out once, so showing the same room again after a detour rings no
    // second bell.
    if (room.rings.take()) heard += "bell ";
  }
};
const Screen<Room> exhibit{.path = "tests/ExhibitPanel", .chain = 300};
SCREEN(exhibit, Exhibit)

// A screen that hides itself on an event, also while it is covered.
class Book final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Book::Close)}}; }
  void awake() override { on("Museum_FillsBook", &Book::Hide); }
};
const Screen<> book{.path = "tests/GuestBookPanel", .chain = 300};
SCREEN(book, Book)

// A screen that closes others when it hides.
class Catalogues final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Catalogues::Close)}}; }
  // Also runs when a detour or a cover hides the catalogues, and would then close the dialogs with
  // them. Several tests check that these still return.
  void disable() override { guide.Close(), book.Close(); }
};
const Screen<> catalogues{.path = "tests/CataloguePanel", .chain = 300};
SCREEN(catalogues, Catalogues)

// A screen with tabs that belong to different features.
constinit TabbedScreen hall{.name = "HallPanel", .chain = 250, .layer = 1, .backdrop = "HallBGPanel"};
// This tab has no screen of its own and just logs. The second one opens the painting with the page
// as its argument and closes it when the tab hides.
const FeatureTab first{hall, 1, {.name = "1", .show = [] { heard += "1 "; }, .hide = [] { heard += "-1 "; }}};
const FeatureTab second{
    hall,
    2,
    {.name = "2",
     .show = [](int64_t page, int64_t) { painting.Open(page); },
     .hide = [] { painting.Close(); }}};

struct Detours : Game {
  Detours() { heard.clear(); }
  static std::string news() { return std::exchange(heard, {}); }
  void goShopping() {
    press("PaintingPanel", "Btn_Shop");
    Painting::way_.leave();
    shop.Open();
    tick();
  }
  void comeBack() {
    shop.Close();
    // Takes the way out of way_ before back() runs, so the finished way isn't kept for the next
    // detour.
    std::exchange(Painting::way_, {}).back();
    tick();
  }
};

// Follows one detour: page 2 becomes 3 by the button and 4 by the event that arrives meanwhile.
// The timer of 5 waits through tick(6) and fires once the painting is back.
TEST_F(Detours, LeaveNoTrace) {
  painting.Open(2);
  guide.Open();
  press("GuidePanel2", "Btn_Quit");
  guide.Open();
  // The dialog is hidden and shown through the host, with a press on the painting in between. The
  // painting must not count as left by that, so the log holds a single enable.
  UIManager::HideUIScene(headless::findScreen("GuidePanel2"));
  press("PaintingPanel", "Btn_Next");
  UIManager::ShowUIScene(headless::findScreen("GuidePanel2"));
  Painting::way_ = painting.wayBack(2);
  EXPECT_EQ(news(), "enable ");
  {
    const WayBack way = Painting::way_;
    way.leave();
    EXPECT_FALSE(isOpen("PaintingPanel"));
    EXPECT_FALSE(isOpen("GuidePanel2")) << "the shop opens beneath it";
    eventHub::emit("Museum_Moves");
    tick(6);
    EXPECT_EQ(news(), "away ");
    way.back();
  }
  EXPECT_EQ(news(), "back tired ");
  EXPECT_TRUE(isOpen("GuidePanel2"));
  EXPECT_EQ(read("PaintingPanel", "Page"), "4") << "page 2, the next one, and what was heard meanwhile";
  guide.Close();
  press("PaintingPanel", "Btn_Quit");
  EXPECT_EQ(news(), "disable home ");
}

TEST_F(Detours, CloseWhatNobodyComesBackTo) {
  painting.Open(2);
  guide.Open();
  // Both halves come from different calls of wayBack().
  const WayBack way{painting.wayBack(2).leave, painting.wayBack(2).back};
  keeping({[&] { guide.Close(), way.leave(); }}).leave();
  tick();
  // The guide was closed as part of leaving, yet it still exists while the detour lasts. It has to
  // be gone once the way has led back.
  EXPECT_TRUE(headless::findScreen("GuidePanel2"));
  way.back();
  tick();
  EXPECT_TRUE(isOpen("PaintingPanel"));
  EXPECT_FALSE(headless::findScreen("GuidePanel2"));

  guide.Open();
  keeping({[&] { guide.Close(), way.leave(); }}).leave();
  painting.Open(7);  // the player's way leads through the same screen once more
  painting.Close();
  way.back();
  tick();
  EXPECT_EQ(read("PaintingPanel", "Page"), "2");
  EXPECT_FALSE(headless::findScreen("GuidePanel2"));
}

TEST_F(Detours, CloseWhatTheyLedThroughAlsoWhereNothingShowedBefore) {
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  // Opened on the detour, so it isn't among the things that way has left. The second leave() hides
  // it, and way.back() has to delete it.
  painting.Open(2);
  leavingAll({[] {}, [] {}}).leave();
  way.back();
  tick();
  EXPECT_FALSE(headless::findScreen("PaintingPanel"));
}

TEST_F(Detours, LeadBackToAllThatWasLeftAlsoWithTheHalvesOfTwoWays) {
  painting.Open(2);
  guide.Open();
  const WayBack way{painting.wayBack(2).leave, painting.wayBack(2).back};
  way.leave();
  EXPECT_FALSE(isOpen("GuidePanel2"));
  way.back();
  EXPECT_TRUE(isOpen("PaintingPanel") && isOpen("GuidePanel2"));
}

TEST_F(Detours, LeadBackThroughTheSameScreenEachTimeAlsoWithTheHalvesOfTwoWays) {
  exhibit.Open({1});
  const WayBack first = leavingAll({[] {}, [] {}});
  first.leave();
  // Room 2 leads back to room 1, and room 3 to room 2, all on one panel. The quits must unwind
  // them as 3, 2, 1.
  exhibit.Open({2, first.back});
  const Callback<> second = exhibit.wayBack({2}).back;
  exhibit.wayBack({2}).leave();
  exhibit.Open({3, second});
  for (auto room : {"3", "2", "1"}) {
    EXPECT_EQ(read("ExhibitPanel", "Room"), room);
    press("ExhibitPanel", "Btn_Quit");
  }
}

TEST_F(Detours, CloseTheScreenOfWhoeverLeavesForGood) {
  guide.Open();
  painting.Open(2);
  leaveForGood(painting.wayBack(2).leave);
  tick();
  EXPECT_FALSE(headless::findScreen("PaintingPanel"));
  EXPECT_TRUE(isOpen("GuidePanel2"));
  painting.Open(2);
  leaveForGood(leavingAll({[] {}}).leave);  // as from a screen above both
  tick();
  EXPECT_FALSE(headless::findScreen("PaintingPanel") || headless::findScreen("GuidePanel2"));
}

TEST_F(Detours, EndWhereAFeatureHasItsWay) {
  painting.Open(2);
  goShopping();
  // Closing the painting during the detour ends its visit, so back() finds nothing to show.
  painting.Close();  // as the guild's screen closes once the player has left the guild
  comeBack();
  EXPECT_FALSE(isOpen("PaintingPanel"));

  painting.Open(2);
  goShopping();
  painting.Close();
  painting.Open(7);  // as when the player joins another guild
  // This time another opening came in between. back() then shows page 2 anew, although the first
  // visit was closed here as well.
  painting.Close();
  comeBack();
  EXPECT_EQ(read("PaintingPanel", "Page"), "2");

  goShopping();
  painting.Open(7);
  EXPECT_EQ(read("PaintingPanel", "Page"), "7");
  painting.Close();
  comeBack();
  EXPECT_EQ(read("PaintingPanel", "Page"), "2") << "nothing is left of the first one but how it was opened";

  // The page goes to 3, and the new map deletes the screen that held it. What returns is page 2,
  // the argument of the first opening.
  press("PaintingPanel", "Btn_Next");
  goShopping();
  AnyModuleState::renewMap();
  tick();
  EXPECT_FALSE(headless::findScreen("PaintingPanel"));
  comeBack();
  EXPECT_EQ(read("PaintingPanel", "Page"), "2") << "on another map it opens anew";
}

TEST_F(Detours, OpenAnewWhatTheHostHasClosedMeanwhile) {
  painting.Open(2);
  goShopping();
  // The host removes the screens itself, with no Close() from the museum, so back() has to open
  // the painting again with page 2.
  headless::leaveScene();  // a lost connection is back, and the same map loads once more
  tick();
  EXPECT_FALSE(headless::findScreen("PaintingPanel"));
  comeBack();
  EXPECT_EQ(read("PaintingPanel", "Page"), "2");
}

TEST_F(Detours, DontRepeatWhatAScreenHasDoneOnce) {
  exhibit.Open({.number = 3, .rings = true});
  EXPECT_EQ(news(), "bell ");
  // Room 7 rings its own bell on the detour. Room 3 returns afterwards with its bell already
  // taken, so the log has one bell and not two.
  onADetour([] {
    exhibit.Open({.number = 7, .rings = true});
    exhibit.Close();
  });
  EXPECT_EQ(read("ExhibitPanel", "Room"), "3");
  EXPECT_EQ(news(), "bell ") << "of the other room";
}

TEST_F(Detours, DontBringBackWhatHasHiddenItself) {
  book.Open();
  painting.Open(2);
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  // The book hides itself while it is away already, and that counts: way.back() shows the painting
  // alone.
  eventHub::emit("Museum_FillsBook");
  way.back();
  EXPECT_TRUE(isOpen("PaintingPanel"));
  EXPECT_FALSE(isOpen("GuestBookPanel"));

  book.Open();
  // The same with a guide's cover: the book opens under it and hides on the event. Neither the
  // detour nor uncover() may show it after that.
  detours::cover(250);
  book.Open();  // the screen at which the guide points
  eventHub::emit("Museum_FillsBook");
  onADetour([] {});
  detours::uncover();
  EXPECT_TRUE(isOpen("PaintingPanel"));
  EXPECT_FALSE(isOpen("GuestBookPanel"));
}

TEST_F(Detours, LeaveWhatIsOnlyCoveredAsItWas) {
  painting.Open(2);
  press("PaintingPanel", "Btn_Next");
  const WayBack way = painting.wayBack(2);
  banner.Open();
  news();
  way.leave();
  EXPECT_FALSE(isOpen("BannerPanel") || isOpen("PaintingPanel"));
  // The detour holds the painting's timer even though the banner had covered it first. Its time is
  // up by the end, so tired follows right after back.
  tick(6);
  EXPECT_EQ(news(), "") << "the player is away";
  way.back();
  EXPECT_TRUE(isOpen("BannerPanel"));
  banner.Close();
  EXPECT_EQ(read("PaintingPanel", "Page"), "3");
  EXPECT_EQ(news(), "back tired ");
}

TEST_F(Detours, LeaveAlsoWhatAGuideHasCovered) {
  map.Open();
  painting.Open(2);
  detours::cover(0);
  // The cover hides both the map and the painting, but the detour takes over just the painting.
  // Lifting the cover then shows the map at once, while the painting waits for back().
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  shop.Open();
  detours::uncover();
  EXPECT_FALSE(isOpen("PaintingPanel")) << "it would cover the shop";
  EXPECT_TRUE(isOpen("FloorMapPanel")) << "it stands beside what they do";
  shop.Close();
  way.back();
  EXPECT_TRUE(isOpen("PaintingPanel"));
}

TEST_F(Detours, LeaveOnceWhatAGuideHasCoveredWithItsScreen) {
  catalogues.Open();
  book.Open();
  detours::cover(250);
  // Both screens are hidden by the cover before the detour starts. It has to take them over as
  // they are, without letting the catalogues close the book.
  onADetour([] {});
  EXPECT_TRUE(isOpen("GuestBookPanel"));
  eventHub::emit("Museum_FillsBook");
  EXPECT_FALSE(isOpen("GuestBookPanel")) << "it still hears that";
}

TEST_F(Detours, BeginAlsoOnceTheHostHasClosedWhatAGuideHadCovered) {
  painting.Open(2);
  detours::cover(250);
  headless::leaveScene();
  tick();
  const WayBack way = leavingAll({[] {}, [] { shop.Open(); }});
  way.leave();
  way.back();
  EXPECT_TRUE(isOpen("GiftShopPanel"));
}

TEST_F(Detours, UncoverNothing) {
  painting.Open(2);
  banner.Open();
  EXPECT_FALSE(isOpen("PaintingPanel"));
  // The banner had hidden the painting before the detour, so back() shows the banner and leaves
  // the painting to banner.Close().
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  EXPECT_FALSE(isOpen("BannerPanel"));
  EXPECT_FALSE(isOpen("PaintingPanel"));
  way.back();
  EXPECT_TRUE(isOpen("BannerPanel"));
  EXPECT_FALSE(isOpen("PaintingPanel"));
  banner.Close();
  EXPECT_TRUE(isOpen("PaintingPanel"));
}

// After a quiet request the player may go on to another screen. Then its answer opens none.
TEST_F(Detours, ArentCoveredByTheAnswerToWhatWasAskedBefore) {
  painting.Open(1);
  // Each case is what the player does between a quiet request and its answer; opens says whether
  // the answer may still open the exhibit. What counts is where they stand when it arrives: going
  // to the shop and back again is as good as having stayed.
  const struct {
    const char* what;
    void (*goesOn)();
    bool opens;
  } cases[] = {
      {"stays", [] {}, true},
      {"has closed it", [] { painting.Close(); }, false},
      {"has opened another one", [] { shop.Open(); }, false},
      {"sees something beside it", [] { map.Open(); }, true},
      {"was elsewhere",
       [] {
         shop.Open();
         shop.Close();
       },
       true},
  };
  for (const auto& [what, goesOn, opens] : cases) {
    SCOPED_TRACE(what);
    if (!isOpen("PaintingPanel")) painting.Open(1);
    send(msg::U2GS_AshuraState{}, quietly, exhibit.onceAnswered({3}));
    // Two frames separate the request from the player's next step. Further down the painting
    // closes in the same frame as the request and so counts as part of the same press.
    tick();
    tick();
    goesOn();
    receive(msg::GS2U_AshuraState{});
    EXPECT_EQ(isOpen("ExhibitPanel"), opens);
    exhibit.Close();
    shop.Close();
  }

  send(msg::U2GS_AshuraState{}, quietly, exhibit.onceAnswered({3}));
  painting.Close();  // the press that has asked also closes this screen
  tick();
  tick();
  receive(msg::GS2U_AshuraState{});
  EXPECT_TRUE(isOpen("ExhibitPanel"));
  exhibit.Close();

  send(msg::U2GS_AshuraState{}, exhibit.onceAnswered({3}));
  tick();
  tick();
  shop.Open();  // this opens by itself: the player can't press anything while they wait
  receive(msg::GS2U_AshuraState{});
  EXPECT_TRUE(isOpen("ExhibitPanel"));
}

TEST_F(Detours, LetWhatAnAnswerHasOpenedAskOn) {
  auto asks = [this](After after) {
    send(msg::U2GS_AshuraState{}, quietly, std::move(after));
    for (int frames = 0; frames < 3; ++frames) tick();
  };
  painting.Open(1);
  asks({.then = [] {
    shop.Open();
    // Sent from inside an answer that has opened the shop itself. The shop must count as the place
    // where this request starts, or its own answer would open nothing.
    send(msg::U2GS_AshuraState{}, quietly, exhibit.onceAnswered({3}));
  }});
  receive(msg::GS2U_AshuraState{});
  for (int frames = 0; frames < 3; ++frames) tick();
  receive(msg::GS2U_AshuraState{});
  EXPECT_TRUE(isOpen("ExhibitPanel"));
}

TEST_F(Detours, LeaveAScreenItsParts) {
  painting.Open(1);
  send(msg::U2GS_AshuraState{}, quietly, {.then = [] {
         isDark = true;
         // The sculpture opened after the request, so the answer could open no screen itself. Here
         // it makes the sculpture redraw, and the guide that opens from the Lamp row is allowed.
         eventHub::emit("Museum_Darkens");
       }});
  for (int frames = 0; frames < 3; ++frames) tick();
  sculpture.Open();
  receive(msg::GS2U_AshuraState{});
  EXPECT_TRUE(isOpen("GuidePanel2"));
  isDark = false;
}

TEST_F(Detours, LeadNobodyOnWhoHasGoneElsewhere) {
  painting.Open(1);
  send(msg::U2GS_AshuraState{}, quietly, {.then = [] {
         leavingAll({[] {}, [] {}}).leave();
         exhibit.Open({3});
       }});
  for (int frames = 0; frames < 3; ++frames) tick();
  shop.Open();
  receive(msg::GS2U_AshuraState{});
  EXPECT_TRUE(isOpen("GiftShopPanel"));
  EXPECT_FALSE(isOpen("ExhibitPanel"));
}

// The screen opens some frames later, and a refusal may come before that.
TEST_F(Detours, LeadNobodyBackFromAScreenThatStillLoads) {
  bool isBack = false;
  const Screen<> hall{.path = shop.path, .chain = shop.chain, .later = true};
  auto visit = [&] {
    hall.Open();
    send(msg::U2GS_AshuraState{}, quietly);
  };
  auto isRefused = [&] {
    receive(msg::GS2U_GenErrorNotify{77});
    tick();
    return isBack;
  };
  leadOn(visit, [&] { isBack = true; });
  // The refusal comes before the shop has loaded, yet the visit is on its way there, so isBack
  // stays false. Closing the screen before it loads, as below, makes the same refusal lead back.
  EXPECT_FALSE(isRefused());
  EXPECT_TRUE(isOpen("GiftShopPanel"));

  hall.Close();
  leadOn(visit, [&] { isBack = true; });
  hall.Close();
  EXPECT_TRUE(isRefused()) << "it never came";
}

// A vote that covers the screens is no place where the player has come. An arena covers them as well, but is
// one: nobody is led back from there.
TEST_F(Detours, LeadBackWhoeverIsRefusedWhileAVoteShows) {
  for (const bool isVote : {true, false}) {
    bool isBack = false;
    leadOn(
        [=] {
          if (!isVote) banner.Open();
          send(msg::U2GS_AshuraState{}, quietly);
        },
        [&] { isBack = true; });
    if (isVote) speech.Open();
    receive(msg::GS2U_GenErrorNotify{77});
    EXPECT_EQ(isBack, isVote);
    speech.Close();
    banner.Close();
  }

  bool isBack = false;
  leadOn(
      [] {
        shop.Open();
        send(msg::U2GS_AshuraState{}, quietly);
      },
      [&] { isBack = true; });
  speech.Open();
  receive(msg::GS2U_GenErrorNotify{77});
  EXPECT_FALSE(isBack) << "it covers where they have come";
}

// What the player has gained shows wherever they are.
TEST_F(Detours, HideNoGains) {
  painting.Open(1);
  send(msg::U2GS_AshuraState{}, quietly, {.then = [] { CommonNotice::showGained({{.m_itemId = 1001}}); }});
  for (int frames = 0; frames < 3; ++frames) tick();
  // With the painting closed, this answer would open no ordinary screen; the notice of gains shows
  // all the same.
  painting.Close();
  receive(msg::GS2U_AshuraState{});
  EXPECT_TRUE(isOpen("CommonAnim"));
}

TEST_F(Detours, CoverOnANewDayWhatTheyHadCovered) {
  painting.Open(2);
  banner.Open();
  guide.Open();
  // The event reaches the museum while the painting is covered, and the cover has to hold until
  // the banner closes.
  eventHub::emit(TimeManager::newDay);
  EXPECT_TRUE(isOpen("GuidePanel2")) << "it lies above";
  EXPECT_FALSE(isOpen("PaintingPanel"));
  banner.Close();
  EXPECT_TRUE(isOpen("PaintingPanel"));
}

// A guide covers some screens, and another screen covers all of them for a moment.
TEST_F(Detours, LeaveCoveredWhatAGuideStillCovers) {
  painting.Open(2);
  // Two covers overlap: first the banner ends while the guide's cover stays, then the guide's ends
  // while the banner stays. Each time the one that is left still holds the painting back.
  detours::cover(250);
  banner.Open();
  banner.Close();
  EXPECT_FALSE(isOpen("PaintingPanel"));
  banner.Open();
  detours::uncover();
  EXPECT_FALSE(isOpen("PaintingPanel"));
  banner.Close();
  EXPECT_TRUE(isOpen("PaintingPanel"));

  detours::cover(250);
  // The new map doesn't lift the cover from the painting. The old cover must not reach the guide
  // panel that opens afterwards, though, once the banner above it has come and gone.
  AnyModuleState::renewMap();
  EXPECT_FALSE(isOpen("PaintingPanel")) << "nobody ends it while the next map loads";
  guide.Open();
  banner.Open();
  banner.Close();
  EXPECT_TRUE(isOpen("GuidePanel2")) << "there is no guide here";
}

TEST_F(Detours, ShowAgainWhatOnlyASpeechHadHiddenOverAGuide) {
  map.Open();
  painting.Open(2);
  detours::cover(250);
  // The speech hides the map at 100, which the cover from 250 had left alone. Closing the speech
  // has to give back the map, but not the painting.
  speech.Open();
  EXPECT_FALSE(isOpen("FloorMapPanel"));
  speech.Close();
  EXPECT_TRUE(isOpen("FloorMapPanel"));
  eventHub::emit(TimeManager::newDay);
  EXPECT_FALSE(isOpen("PaintingPanel")) << "the guide still points at what is below";
  detours::uncover();
  EXPECT_TRUE(isOpen("PaintingPanel"));
}

TEST_F(Detours, ShowWhatHasOpenedWhileASpeechWasCovered) {
  map.Open();
  hall.Open(2, {}, 5);
  speech.Open();
  // The banner covers even the speech, and the guide panel opens above the banner. When the banner
  // closes, the speech is back and its own cover still hides the map.
  banner.Open();
  EXPECT_FALSE(isOpen("SpeechPanel"));
  guide.Open();
  banner.Close();
  EXPECT_TRUE(isOpen("SpeechPanel") && isOpen("GuidePanel2"));
  EXPECT_FALSE(isOpen("FloorMapPanel")) << "somebody still speaks";
  speech.Close();
  EXPECT_TRUE(isOpen("FloorMapPanel"));
  EXPECT_TRUE(isOpen("HallPanel") && isOpen("PaintingPanel")) << "its visit has gone on";
}

TEST_F(Detours, AreCoveredByNothingThatIsGone) {
  const struct {
    const char* what;
    Callback<> isCutOff;
  } cases[] = {
      {"a guide, by a lost connection",
       [] {
         detours::cover(250);
         Visits::endWithMap();
       }},
      {"a question, which its feature still waits for",
       [] {
         // Static, so the subscription outlasts this function although the guide that it covers
         // for is closed.
         static Subscription waits;
         guide.Open();
         waits = covering(headless::findScreen("GuidePanel2"), 250);
         guide.Close();
       }},
  };
  {
    SCOPED_TRACE("a question that nobody answers any more");
    painting.Open(2);
    guide.Open();
    // Still held when the guide closes: the cover has to end with its screen and not wait for the
    // subscription.
    const Subscription waits = covering(headless::findScreen("GuidePanel2"), 250);
    EXPECT_FALSE(isOpen("PaintingPanel"));
    guide.Close();
    EXPECT_TRUE(isOpen("PaintingPanel"));
    painting.Close();
  }
  for (const auto& [what, isCutOff] : cases) {
    SCOPED_TRACE(what);
    isCutOff();
    painting.Open(2);
    speech.Open();
    speech.Close();
    EXPECT_TRUE(isOpen("PaintingPanel"));
    painting.Close();
  }
}

TEST_F(Detours, EndWithTheLayerWhateverIsCoveredThen) {
  painting.Open(2);
  shutter.Open();
  guide.Open();
  tick();
  init_script();
  EXPECT_FALSE(isOpen("ShutterPanel"));
}

TEST_F(Detours, AskAgainWhatTheScreenWasOpenedFor) {
  // Tells whether something was sent since the last call and forgets it. Called alone, it just
  // clears the record.
  auto isAsked = [this] {
    const bool isAsked = !sentNothing();
    forgetSent();
    return isAsked;
  };
  // The exhibit opens on the answer and remembers the request as what it was opened for. A refusal
  // runs the room's callback instead.
  auto visit = [] { send(msg::U2GS_AshuraState{}, exhibit.onceAnswered({3, [] { heard += "home "; }})); };
  visit();
  EXPECT_FALSE(isOpen("ExhibitPanel"));
  receive(msg::GS2U_GenErrorNotify{5});
  EXPECT_EQ(news(), "home ");
  receive(msg::GS2U_AshuraState{});
  EXPECT_FALSE(isOpen("ExhibitPanel")) << "the answer comes too late";

  visit();
  receive(msg::GS2U_AshuraState{});
  EXPECT_EQ(read("ExhibitPanel", "Room"), "3");
  isAsked();
  banner.Open();
  banner.Close();
  EXPECT_FALSE(isAsked()) << "it was only covered";
  banner.Open();
  eventHub::emit(TimeManager::newDay);
  banner.Close();
  EXPECT_TRUE(isAsked()) << "that was yesterday's";

  const WayBack way = leavingAll({[] {}, [] {}});
  // A detour differs from a cover here: coming back sends the request again even on the same day.
  way.leave();
  EXPECT_FALSE(isAsked());
  way.back();
  EXPECT_TRUE(isAsked());
  exhibit.Hide();
  // Answers the request that was sent on the return. The exhibit has hidden meanwhile, and the
  // answer must not show it again.
  receive(msg::GS2U_AshuraState{});
  EXPECT_FALSE(isOpen("ExhibitPanel")) << "nothing follows the answer";
  ScriptCallHost::TryShowUIScene(exhibit.name);
  eventHub::emit("NewDay");
  EXPECT_TRUE(isAsked());
  press("ExhibitPanel", "Btn_Quit");
  EXPECT_EQ(news(), "home ");
}

TEST_F(Detours, KeepTheTabsOfAScreenAndWhatTheyShow) {
  hall.Open(2, [] { heard += "out "; }, 5);
  guide.Open();  // a dialog that belongs to the tab
  guide.Hide();
  press("PaintingPanel", "Btn_Next");
  guide.Open();
  news();
  guide.Hide();
  press("PaintingPanel", "Btn_Shop");
  guide.Open();
  const WayBack way = Painting::way_;
  way.leave();
  for (auto screen : {"HallPanel", "HallBGPanel", "PaintingPanel", "GuidePanel2"})
    EXPECT_FALSE(isOpen(screen)) << screen;
  // back() has to work from the local copy with way_ empty. Page 5 went to 6 by the button, and
  // the log must hold one away and one back.
  std::exchange(Painting::way_, {});
  way.back();
  for (auto screen : {"HallPanel", "HallBGPanel", "PaintingPanel", "GuidePanel2"})
    EXPECT_TRUE(isOpen(screen)) << screen;
  EXPECT_EQ(read("PaintingPanel", "Page"), "6");
  EXPECT_EQ(news(), "away back ");
  guide.Close();
  press("PaintingPanel", "Btn_Quit");
  EXPECT_EQ(news(), "disable home ");
}

// An item on one page leads to another page of the same screen.
TEST_F(Detours, LeadBackToAPageFromAnotherOneOfItsScreen) {
  hall.Open(2, {}, 5);
  press("PaintingPanel", "Btn_Shop");
  const WayBack way = std::exchange(Painting::way_, {});
  way.leave();
  // Opens tab 1 of the same hall that waits at tab 2. Quitting runs way.back, which brings back
  // the hall together with the painting.
  hall.Open(1, way.back);
  EXPECT_FALSE(isOpen("PaintingPanel"));
  press("HallPanel", "Btn_Quit");
  EXPECT_TRUE(isOpen("HallPanel") && isOpen("PaintingPanel"));
}

TEST_F(Detours, LeadToTheTabThatIsAskedForAlsoOnceAnotherOneWasLeft) {
  hall.Open(1);
  press("HallPanel", "Tabs/btn_2");
  const WayBack way = hall.wayBackTo(2);
  way.leave();
  hall.Open(1, way.back);
  // Called during the visit to tab 1, with way.back still pending and no new leave() before it. It
  // must show tab 2, and the hall must still obey turnTo() afterwards.
  hall.wayBackTo(2).back();  // a button that only turns to that tab calls just `back`
  EXPECT_TRUE(isOpen("PaintingPanel"));
  hall.turnTo(1);
  EXPECT_FALSE(isOpen("PaintingPanel"));
}

TEST_F(Detours, TakeATabAlongThatComesOnlyThen) {
  hall.Open(2, {}, 5);
  press("PaintingPanel", "Btn_Shop");
  Painting::way_.leave();
  // Makes the sculpture a part of the hall: opened while the hall is away or covered, it stays
  // hidden, and it shows up when the hall does.
  tabs::setHost(sculpture.name, "HallPanel");
  sculpture.Open();  // it was still loading when the player left
  EXPECT_FALSE(isOpen("SculpturePanel")) << "nothing leads out of a tab without its screen";
  std::exchange(Painting::way_, {}).back();
  EXPECT_TRUE(isOpen("HallPanel") && isOpen("SculpturePanel"));
  sculpture.Close();
  banner.Open();
  sculpture.Open();
  EXPECT_TRUE(isOpen("BannerPanel") && !isOpen("SculpturePanel"));
  banner.Close();
  EXPECT_TRUE(isOpen("HallPanel") && isOpen("SculpturePanel"));
  sculpture.Close();
  unseen([&] {  // a guide covers them as well
    sculpture.Open();
    EXPECT_FALSE(isOpen("SculpturePanel"));
  });
  EXPECT_TRUE(isOpen("HallPanel") && isOpen("SculpturePanel"));
}

TEST_F(Detours, LeadBackToTheForemostScreenAlsoIfATabCameLate) {
  shop.Open();
  hall.Open(2, {}, 5);
  tabs::setHost(sculpture.name, "HallPanel");
  // The sculpture arrives while the shop and the hall are away. As part of the hall it must end up
  // in front of the shop, which was opened first.
  onADetour([] { sculpture.Open(); });
  EXPECT_EQ(PanelScript::showing().back()->scene().name(), sculpture.name);
}

// Some screens open their tab each time they show, also if it shows already.
TEST_F(Detours, HideWhatIsLoadingOnceMore) {
  hall.Open(1);
  tabs::setHost(sculpture.name, "HallPanel");
  for (const auto& screen : {sculpture, shop, catalogues}) {
    screen.Open();
    // Opens a screen that shows already, this time loading late. The load is still under way when
    // the detour starts, and the tick after leave() lets it go on.
    Screen<>{.path = screen.path, .chain = screen.chain, .later = true}.Open();
  }
  guide.Open();  // the catalogues close it as they hide
  const WayBack way = hall.wayBackTo(1);
  way.leave();
  tick();
  EXPECT_FALSE(isOpen("SculpturePanel")) << "nothing leads out of a tab without its screen";
  EXPECT_FALSE(isOpen("GiftShopPanel"));
  way.back();
  for (auto screen : {"HallPanel", "SculpturePanel", "GiftShopPanel", "CataloguePanel", "GuidePanel2"})
    EXPECT_TRUE(isOpen(screen)) << screen;
}

TEST_F(Detours, CloseATabAlsoWhileItIsLoadingOnceMore) {
  hall.Open(2, {}, 5);
  // The painting shows and loads again at the same time. Turning to tab 1 closes it, and the load
  // that goes on later must not bring it back.
  Screen<int64_t>{.path = painting.path, .chain = painting.chain, .later = true}.Open(5);
  hall.wayBackTo(2).leave();
  hall.Open(1);  // the player's way leads to another tab of the same screen
  tick();
  EXPECT_FALSE(isOpen("PaintingPanel"));
}

TEST_F(Detours, AreNoneForWhatIsOnlyCovered) {
  hall.Open(2, {}, 5);
  press("PaintingPanel", "Btn_Next");
  guide.Open();
  news();
  banner.Open();
  for (auto screen : {"HallPanel", "HallBGPanel", "PaintingPanel", "GuidePanel2"})
    EXPECT_FALSE(isOpen(screen)) << screen;
  // Runs out the painting's timer beneath the banner, where a detour would have held it.
  tick(6);
  EXPECT_EQ(news(), "away tired ") << "it is covered, and the player is still there";
  banner.Close();
  for (auto screen : {"HallPanel", "HallBGPanel", "PaintingPanel", "GuidePanel2"})
    EXPECT_TRUE(isOpen(screen)) << screen;
  EXPECT_EQ(read("PaintingPanel", "Page"), "6");
  EXPECT_EQ(news(), "back ");

  banner.Open();
  hall.Close();  // as the guild's screen closes once the player has left the guild
  banner.Close();
  tick();
  for (auto screen : {"HallPanel", "HallBGPanel", "PaintingPanel"})
    EXPECT_FALSE(isOpen(screen)) << screen << " doesn't come back alone";
}

TEST_F(Detours, BringBackNothingThatStoodBehindAScreen) {
  const struct {
    const char* what;
    void (*ends)();
  } cases[] = {
      {"it closes", [] { unseen([] { hall.Close(); }); }},
      {"it hides", [] { unseen([] { ScriptCallHost::TryHideUIScene("HallPanel"); }); }},
      {"it closes while the player is elsewhere",
       [] {
         // The cover hides the hall before the detour starts and is lifted during it. Neither that
         // nor the closing of the hall may leave the backdrop standing.
         detours::cover(0);
         onADetour([] {
           detours::uncover();
           EXPECT_FALSE(ScriptCallHost::UIIsOpenByName("HallBGPanel"));
           hall.Close();
         });
       }},
  };
  for (const auto& [what, ends] : cases) {
    SCOPED_TRACE(what);
    hall.Open(1);
    EXPECT_TRUE(isOpen("HallBGPanel"));
    ends();
    EXPECT_FALSE(isOpen("HallPanel") || isOpen("HallBGPanel"));
    tick();
  }
}

TEST_F(Detours, LeaveWhatIsCoveredBeneathWhatCoversIt) {
  hall.Open(1);
  banner.Open();
  onADetour([] {});
  EXPECT_TRUE(isOpen("BannerPanel"));
  EXPECT_FALSE(isOpen("HallPanel") || isOpen("HallBGPanel"));
  banner.Close();
  EXPECT_TRUE(isOpen("HallPanel") && isOpen("HallBGPanel"));
}

TEST_F(Detours, BringBackNoDialogWithoutItsScreen) {
  catalogues.Open();
  guide.Open();
  onADetour([] {});
  EXPECT_TRUE(isOpen("CataloguePanel") && isOpen("GuidePanel2"));
  // On the detour above, the guide returned with the catalogues although they close it as they
  // hide. This time they are closed meanwhile, so the guide has no screen to return to.
  onADetour([] { catalogues.Close(); });
  EXPECT_FALSE(isOpen("CataloguePanel") || isOpen("GuidePanel2"));
}

// The catalogues close this dialog, too, when they hide.
TEST_F(Detours, BringADialogBackOnlyToWhereItWasLeft) {
  guide.Open();
  const WayBack way = leavingAll({[] {}, [] {}});
  way.leave();
  catalogues.Open();
  // The guide was left before the catalogues opened and waits for way.back(). Detours from the
  // catalogues must neither show it early nor lose it, and the same goes for the cover and the
  // unfinished detour below.
  for (int i = 0; i < 2; ++i) onADetour([] {});
  EXPECT_FALSE(isOpen("GuidePanel2"));
  detours::cover(250);
  leavingAll({[] {}, [] {}}).leave();
  way.back();
  EXPECT_TRUE(isOpen("GuidePanel2"));
}

}  // namespace
