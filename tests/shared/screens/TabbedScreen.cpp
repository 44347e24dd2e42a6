/*
 * Checks how a tabbed screen switches, locks, marks and closes its tabs. The tabs are static
 * FeatureTab objects that join the book when they are built, in no numerical order; some write to
 * a shared string when they show or hide, others open a screen of their own. Tests take that
 * string with news(), which empties it, so an expectation covers just what happened since the last
 * one. Two flags decide whether the third tab is there and whether it has a dot.
 */
#include "shared/screens/TabbedScreen.h"

#include "core/eventHub.h"
#include "headless/Overlap.h"
#include "headless/Screens.h"
#include "screens/PanelScript.h"
#include "tests/Game.h"

// A book whose chapters belong to different features.
namespace {

// Constant initialisation has the book ready before any FeatureTab that refers to it is built, in
// whatever order static objects come to life.
constinit TabbedScreen book{
    .name = "BookPanel", .chain = 7, .backdrop = "CoverPanel", .closingEvent = "LeaveBook"};
std::string heard;
bool thirdIsOpen, isRed;

Callback<> says(std::string_view what) {
  return [=] { heard += str(what, " "); };
}
// The two flags are read at each call, so a test can change them while the book is open. Record
// and page are written without a gap: 5 and 6 give "third56 ".
const FeatureTab third{
    book,
    3,
    {.name = "third",
     .show = [](int64_t record, int64_t page) { heard += str("third", record, page, " "); },
     .hide = says("-third"),
     .shows = [] { return thirdIsOpen; },
     .redPoint = [] { return isRed; }}};
class Chapter final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Read", press([] {})}};
  }
};
const Screen<> chapter{.path = "tests/ChapterPanel", .chain = 8, .later = true};
SCREEN(chapter, Chapter)
const FeatureTab second{
    book, 2, {.name = "second", .show = [] { chapter.Open(); }, .hide = [] { chapter.Close(); }}};
class Note final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&Note::Close)}}; }
};
const Screen<> note{.path = "tests/NotePanel", .chain = 900};
SCREEN(note, Note)
class Preface final : public PanelScript {
  // Opens a second screen while the tab's own one is still starting, the case in which their order
  // could go wrong.
  void start() override { note.Open(); }
};
const Screen<> preface{.path = "tests/PrefacePanel", .chain = 8};
SCREEN(preface, Preface)
const FeatureTab fourth{
    book, 4, {.name = "fourth", .show = [] { preface.Open(); }, .hide = [] { preface.Close(); }}};
const FeatureTab first{book, 1, {.name = "first", .show = says("first"), .hide = says("-first")}};

struct Book : Game {
  // The string and the flags are globals and outlive a test, so each one starts by setting them
  // back.
  Book() {
    heard.clear();
    thirdIsOpen = true;
    isRed = false;
    text("first", "First");
    text("second", "Second");
    text("third", "Third");
  }
  static std::string news() { return std::exchange(heard, {}); }
};

TEST_F(Book, EachFeatureShowsItsOwnTab) {
  book.Open(3, says("back"), 5, 6);
  EXPECT_TRUE(isOpen("CoverPanel"));
  EXPECT_EQ(news(), "third56 ");
  // Leaving a tab hides it before the next one shows. The record and page given to Open are used
  // up by then, so the third tab comes back with 00.
  press("BookPanel", "First");
  press("BookPanel", "Third");
  EXPECT_EQ(news(), "-third first -first third00 ") << "what was asked for shows once";
  press("BookPanel", "Btn_Quit");
  tick();
  EXPECT_EQ(news(), "-third back ");
  EXPECT_FALSE(isOpen("CoverPanel"));

  // Zero names no tab, and the first one shows.
  book.Open(0);
  EXPECT_EQ(news(), "first ");
  book.Open(3, {}, 7);
  EXPECT_EQ(news(), "-first third70 ") << "it is open already";
}

TEST_F(Book, WhoeverIsSentElsewhereDoesNotComeBackByItself) {
  book.Open(3, says("back"));
  // The closing event shuts the book without calling "back", unlike its Quit button.
  eventHub::emit("LeaveBook");
  tick();
  EXPECT_FALSE(book.isOpen());
  EXPECT_EQ(news(), "third00 -third ");
}

TEST_F(Book, ItsTabsLeadOutOfIt) {
  book.Open(2, says("back"));
  tick();
  press("BookPanel", "Second");  // the tab is on already, and its screen shows
  EXPECT_TRUE(isOpen("ChapterPanel"));
  // Going back from the chapter closes the book as well and calls the callback, rather than
  // leaving the book open without its page.
  back();
  EXPECT_FALSE(book.isOpen());
  EXPECT_EQ(news(), "back ");
}

TEST_F(Book, WhatATabsScreenOpensLiesAboveIt) {
  book.Open(4);
  EXPECT_EQ(headless::screenAbove(headless::findScreen("PrefacePanel")), "NotePanel");
  press("NotePanel", "Btn_Quit");
}

TEST_F(Book, DotsComeAndGoByThemselves) {
  book.Open(1);
  EXPECT_EQ(headless::show().find("(!)"), std::string::npos);
  // No event tells of this change; the dot has to appear within a second of ticking.
  isRed = true;
  tick(1);
  EXPECT_NE(headless::show().find("(!)"), std::string::npos);
}

TEST_F(Book, ALockedTabGivesWayAndShowsNoDot) {
  isRed = true;
  // The book answers this while it is closed. Once the third tab is locked its red point no longer
  // counts, though isRed is still true.
  EXPECT_TRUE(book.hasRedPoint());
  thirdIsOpen = false;
  EXPECT_FALSE(book.hasRedPoint());
  book.Open(3, {}, 5);
  EXPECT_EQ(news(), "first ");
  EXPECT_EQ(floatTexts(), "This function isn't open yet.");
  EXPECT_FALSE(sees("BookPanel", "Third"));
}

TEST_F(Book, ATabThatClosesWhileItShowsGivesWay) {
  for (bool isAtOnce : {false, true}) {
    thirdIsOpen = true;
    book.Open(3);
    news();
    thirdIsOpen = false;
    // With a tick the book notices the change itself and moves on to the first tab, which Quit
    // then hides. Without one, Quit comes first, and the third tab must be hidden just once, with
    // no other shown in between.
    if (!isAtOnce) tick(1);
    press("BookPanel", "Btn_Quit");
    EXPECT_EQ(news(), isAtOnce ? "-third " : "-third first -first ") << "nothing of it stays";
  }
}

}  // namespace
