// Runs the project's own tests up to each press that spends something. From there copies of the game try what
// else may happen:
//
//   twice     the same press comes again ahead of the answer
//   refused   the server refuses something, and doesn't tell what
//   silent    the server says nothing
//   lost      the connection is lost, and made anew
//   offline   there is no connection yet
//   busy      another request of its kind is under way
//   price     all prices rise while a question stands, and the player agrees to it
//   answered  a refusal that was meant for something else comes before the good answer
//
// It is a fault if a request goes out twice or by itself, if a screen opens by itself, or if the press can't
// be made again the way that led to it. For each file of tests a button is tried once; nodes whose names
// differ only by a number count as one.
//
//   walk-tests [NAME...]    without names all of them; they may hold "*"

#include <fnmatch.h>
#include <gtest/gtest.h>

#include <iostream>

#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/Clock.h"
#include "headless/Frame.h"
#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "tests/Game.h"
#include "tools/walk/Copy.h"
#include "tools/walk/buttonsAndScreens.h"
#include "tools/walk/prices.h"
#include "tools/walk/spending.h"

namespace layer::walk {
namespace {

namespace net = headless::net;

// Findings that are right as they are, or still to be mended, with the reason. "*" stands for any text.
struct KnownFinding {
  std::string_view situation, test, reason;
  bool isFault() const { return reason.starts_with("still to be mended"); }
};
constexpr KnownFinding knownFindings[] = {
    {"answered", "HolyShields.WhatWasJustUsedUpIsOfferedNoSecondTime",
     "what goes on by itself does so after the good answer"},
    {"busy", "BorderGuards.AreReachedUnlessTheirBorderIsClosed", "the page asks anew for what it shows"},
    {"offline", "BorderGuards.AreReachedUnlessTheirBorderIsClosed", "the same"},
    {"lost", "Gifts.AChestOpensOnceAndGivesEachThingInOneSum",
     "it opens once, however often it is asked for"},
    {"offline", "Gifts.AChestOpensOnceAndGivesEachThingInOneSum", "the same"},
    {"lost", "Lanterns.ACardGivesBackWhatItsStarsHaveCost", "the card before is still to be used"},
    {"offline", "Lanterns.ACardGivesBackWhatItsStarsHaveCost", "the same"},
    {"*", "Talking.TheLoudspeakerKeepsHowOften", "its order still runs, and is given once"},
    {"answered", "Talking.TheServiceAnswers", "the question stands there again, as it seemed to be refused"},
    {"twice", "Quiz.*", "an answer may be given again until the time is up"},
    {"lost", "Ring.*", "whoever has left calls the match off over the new connection, too, which is free"},
    {"offline", "Ring.*", "the same"},
    {"silent", "Kinds.*", "the sale has ended meanwhile"},
    {"*", "Chores.*", "the assistant goes on with the next chore, until its time ends"},
    {"*", "Pushes.*", "the item is still in the bag, and is offered again later"},
    {"*", "Artifacts.EmblemsOpenTheSlotAfterThem", "the places show, from where it is chosen again"},
    {"silent", "FieldBosses.AMatchedFightTellsItsEnd",
     "its time has passed meanwhile, and others are found anew"},
    {"*", "Hub.AllRunsAreSweptOnceWhatIsMissingWasBought",
     "the server knows how many runs there are to sweep"},
    {"busy", "DaySweeps.*", "whatever is refused, the sweep goes on with what can be had"},
    {"*", "DaySweeps.CardsGiveRunsThatNeedntBeBought", "the same"},
    {"*", "DungeonSweeps.*", "a refusal ends the run, and the page begins the next one"},
    {"*", "InGame.APieceGivesWayToAnotherByBeingTakenOff",
     "what the player wants to wear is worn in the end"},
    {"*", "CoupleFights.AnInvitationCanBeAnsweredOnceAndNotTooLate",
     "whoever looks at an invitation uses it up"},
    {"*", "CoupleTrials.WhoeverPaysForTheCardHasTheMoney", "a no is final"},
    {"*", "PersonalBosses.ARewardWithoutAFightKeepsTheWayOut",
     "the question's toggle is turned back on the way"},
};

bool fits(std::string_view pattern, std::string_view text) {
  return !fnmatch(std::string(pattern).c_str(), std::string(text).c_str(), 0);
}

void settle() { headless::runFrame(0), headless::runFrame(0); }  // some screens open in the next frame

// A step of the test: a press, the back key (no screen is named), or a record that has come (`type`).
struct TestStep {
  std::string screen = {}, node = {};
  const RecordType* type = nullptr;
  std::string bytes = {};
  std::set<std::string> before = {};  // the screens that showed
};

// Closes the screens that cover that one.
void uncover(const std::string& screen) {
  for (int keys = 0; keys < 3; ++keys) {
    const UIScene scene = headless::findScreen(screen);
    if (!scene || headless::screenAbove(scene).empty() || !headless::pressBack()) return;
    settle();
  }
}
void takeStep(const TestStep& step) {
  if (step.type) return net::receive(step.type->id, step.bytes);
  if (step.screen.empty()) return void(headless::pressBack());
  try {
    headless::press(step.screen, step.node);
  } catch (const std::exception&) {  // it isn't there
  }
}

class Watcher final : public Game::Meddler {
 public:
  Watcher(std::string file, std::string test) : file_(std::move(file)), test_(std::move(test)) {}

  // Called when the test is over or presses the next button. A copy that still waits for an answer ends here.
  void end() const {
    if (awaited_) answerAsCopy("");
  }

 private:
  std::string table(std::string text) override { return text; }
  void goesOn() override {  // a screen that opens without a step was opened by the test itself
    if (!std::exchange(hasStep_, false)) noteOpened();
    shown_ = screens();
  }
  void receive(const RecordType& type, const std::string& bytes) override {
    noteStep({.type = &type, .bytes = bytes});
    takeStep(steps_.back());
    if (type.id == awaited_) {
      net::sentRecords().clear();
      takeStep(*pressed_);
      settle();
      answerAsCopy(str(joined(takeSpending()), '\t'));
    }
    shown_ = screens();
  }
  void back() override {
    noteStep({});
    takeStep(steps_.back());
    shown_ = screens();
  }
  void press(std::string_view screen, std::string_view node) override {
    end();
    noteStep({.screen = std::string(screen), .node = std::string(node)});
    wayHere = str(test_, ": press ", screen, '/', node);
    const TestStep press = steps_.back();
    const auto request = askCopy([&] { return requestSpentBy(press); }).value_or("");
    if (!request.empty() && isFirstToAsk(str(file_, ' ', request, ' ', screen, '/', withoutDigits(node)))) {
      const RecordType& type = *findRecord(request);
      inCopy([&] { tryAll(press, type); });
      if (type.awaited.reply && answer(press, type)) return;
    }
    takeStep(press);
    shown_ = screens();
  }

  void noteOpened() {
    for (const auto& screen : screens())
      if (!shown_.contains(screen)) byTest_.insert(screen);
  }
  void noteStep(TestStep step) {
    noteOpened();
    hasStep_ = true;
    step.before = screens();
    steps_.push_back(std::move(step));
  }

  // The name of the request that the press sends. Empty if it costs nothing, or if no finger could press
  // there.
  static std::string requestSpentBy(const TestStep& press) {
    settle();
    const UIScene scene = headless::findScreen(press.screen);
    if (!scene || !headless::screenAbove(scene).empty()) return "";
    net::sentRecords().clear();
    takeStep(press);
    settle();
    const auto names = takeSpending();
    return names.empty() ? "" : *names.begin();
  }

  void tellFault(std::string_view situation, const RecordType& request, const std::string& how) const {
    tellFinding(situation, str(test_, ' ', request.name()), str(wayHere, ": ", how));
  }

  void tryAll(const TestStep& press, const RecordType& request) {
    settle();
    net::sentRecords().clear();
    inCopy([&] {
      takeStep(press);
      settle();
      const auto first = std::exchange(net::sentRecords(), {});
      takeStep(press);
      settle();
      for (const auto& again : net::sentRecords())
        for (const auto& earlier : first)
          if (earlier.id == again.id && earlier.bytes == again.bytes && costs(earlier))
            tellFault("twice", request, "goes out twice");
    });
    agreeToOldPrice(press, request);
    for (const Situation& situation : situations())
      if (!inCopy([&] { judge(situation, press, request); })) tellFault(situation.name, request, "crashes");
  }

  // Tries the finding "price", on a window with a number to which presses have led.
  void agreeToOldPrice(const TestStep& press, const RecordType& request) {
    const bool isNumber = textOf(press.screen).find_first_of("123456789") != std::string::npos;
    if (!isNumber || !isLedTo(steps_.size() - 1)) return;
    auto rise = [&](int64_t times) {
      if (times) prices_.multiply(times);
      settle();
      net::sentRecords().clear();
    };
    auto agreeLate = [&](int64_t times) {
      return askCopy([&]() -> std::string {
               rise(times);
               const std::string question = textOf(press.screen);
               takeStep(press);
               settle();
               const std::string paid = prices_.paidRequests();
               return paid.empty() ? "" : str(paid, '\f', question);
             })
          .value_or("");
    };
    auto askAnew = [&](int64_t times) {
      return askCopy([&] {
               rise(times);
               for (int keys = 0; keys < 8 && !screens().empty() && headless::pressBack(); ++keys) settle();
               leadTo(steps_.size() - 1);
               return textOf(press.screen);
             })
          .value_or("");
    };
    findOldPrice(agreeLate, askAnew, [&](const std::string&, const std::string& how) {
      tellFault("price", request, how);
    });
  }

  // Whether presses have led to the screen of that step. Otherwise the server or the test itself has opened
  // it.
  bool isLedTo(size_t index) const {
    const std::string& screen = steps_[index].screen;
    size_t opener = index;
    while (opener && steps_[opener].before.contains(screen)) --opener;
    if (opener == index || byTest_.contains(screen) || steps_[opener].screen.empty()) return false;
    return headless::sees(steps_[opener].screen, "") || isLedTo(opener);
  }

  void judge(const Situation& situation, const TestStep& press, const RecordType& request) {
    auto pressOnce = [&] {
      takeStep(press);
      settle();
    };
    goThrough(situation, request, pressOnce, [&](const std::string& what) {
      tellFault(situation.name, request, what);
    });
    const auto after = screens();

    headless::announcements().clear();
    auto isAsked = [&] { return takeSpending().contains(std::string(request.name())); };
    leadTo(steps_.size() - 1);
    if (!headless::sees(press.screen, "") && !isLedTo(steps_.size() - 1)) return;
    bool isAgain = isAsked();
    for (double patience : {1, 15, 1}) {  // the first press may only end something, or come too early
      if (isAgain) break;
      uncover(press.screen);
      takeStep(press);
      pass(patience);
      isAgain = isAsked();
    }
    if (!isAgain)
      tellFault(situation.name, request, str("can't be pressed again from ", joined(after), ' ', said()));
  }

  static std::string said() {
    std::string all;
    for (const auto& announcement : headless::announcements())
      if (announcement.kind == headless::HostAnnouncement::floatText)
        all += str('"', announcement.text, "\" ");
    return all;
  }
  // Takes the steps again that led to the screen of that step. If a record had opened the screen, a press had
  // asked for it before. A way leads through at most three other screens, though long tests open many.
  void leadTo(size_t index, int through = 3) {
    const std::string& screen = steps_[index].screen;
    if (screen.empty() || byTest_.contains(screen)) return;
    size_t from = index;
    while (from && steps_[from].before.contains(screen)) --from;
    for (int tries = 0; tries < 3 && from < index && !headless::sees(screen, ""); ++tries) {
      auto isPress = [&] { return !steps_[from].screen.empty(); };
      while (from && !isPress()) --from;
      if (!isPress()) return;
      if (through) leadTo(from, through - 1);
      uncover(steps_[from].screen);
      for (size_t next = from; next < index; ++next) takeStep(steps_[next]), settle();
      if (from) --from;
    }
  }

  // Tries the finding "answered": what a second press sends after the good answer, with a refusal before that
  // answer and without. Returns true in a child process, where the test goes on until the answer comes.
  bool answer(const TestStep& press, const RecordType& request) {
    std::string sent[2];
    for (const bool isRefused : {false, true}) {
      auto answer = forkCopy();
      if (answer) {
        sent[isRefused] = *answer;
        if (answer->empty()) return false;
        continue;
      }
      awaited_ = request.awaited.reply;
      pressed_ = press;
      takeStep(press);
      if (isRefused) refuseSomething();
      return true;
    }
    if (sent[1] != sent[0] && sent[1] != "\t")
      tellFault("answered", request, str("pays again with ", sent[1]));
    return false;
  }

  static std::string withoutDigits(std::string_view text) {
    std::string rest(text);
    std::erase_if(rest, [](char c) { return c >= '0' && c <= '9'; });
    return rest;
  }

  std::string file_, test_;
  Prices prices_;
  std::vector<TestStep> steps_;
  // Screens that showed after the last step, and screens that the test itself has opened.
  std::set<std::string> shown_, byTest_;
  bool hasStep_ = false;  // a step was taken since time last passed
  uint16_t awaited_ = 0;  // in the child process: the answer that it waits for
  std::optional<TestStep> pressed_;
};

// The tests that play the game, by file. All others test the layer's ground.
using Tests = std::map<std::string, std::vector<std::string>>;
Tests tests(const std::vector<std::string>& likes) {
  Tests tests;
  const auto& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i)
    for (int j = 0; j < all.GetTestSuite(i)->total_test_count(); ++j) {
      const auto& test = *all.GetTestSuite(i)->GetTestInfo(j);
      const std::string file = test.file();
      const std::string name = str(test.test_suite_name(), '.', test.name());
      if ((file.find("tests/features/") != file.npos || file.find("tests/shared/") != file.npos) &&
          (likes.empty() || std::ranges::any_of(likes, [&](const auto& like) { return fits(like, name); })))
        tests[file].push_back(name);
    }
  return tests;
}

void runTest(const std::string& file, const std::string& test) {
  headless::clock::set(1'700'049'600);  // a Wednesday at noon
  Watcher watcher(file, test);
  Game::meddler = &watcher;
  GTEST_FLAG_SET(filter, test);
  std::ignore = RUN_ALL_TESTS();  // it passes: CI has run it before
  watcher.end();
}

}  // namespace
}  // namespace layer::walk

using namespace walk;

int main(int count, char** arguments) {
  const bool isWhole = count == 1;
  const Tests all = tests({arguments + 1, arguments + count});
  count = 1;  // the rest isn't GoogleTest's
  testing::InitGoogleTest(&count, arguments);
  auto& listeners = testing::UnitTest::GetInstance()->listeners();
  delete listeners.Release(listeners.default_result_printer());
  runInCopies(all.size(), [&](size_t index) {
    const auto& [file, names] = *std::next(all.begin(), static_cast<ptrdiff_t>(index));
    for (const auto& name : names) inCopy([&] { runTest(file, name); });
  });

  int failures = 0;
  std::set<const KnownFinding*> met;
  for (const auto& [finding, how] : found) {
    const auto match = std::ranges::find_if(knownFindings, [&](const KnownFinding& entry) {
      return fits(entry.situation, finding.kind) &&
             fits(entry.test, finding.name.substr(0, finding.name.find(' ')));
    });
    if (match != std::end(knownFindings)) {
      met.insert(match);
      continue;
    }
    ++failures;
    std::cout << finding.kind << ' ' << finding.name << "\n    " << how << '\n';
  }
  for (const KnownFinding& entry : knownFindings) {
    if (!isWhole || met.contains(&entry)) continue;
    failures += !entry.isFault();
    std::cout << "no longer so, take it out of the list: " << entry.situation << ' ' << entry.test << '\n';
  }
  std::cout << failures << " findings, " << std::ranges::count_if(knownFindings, &KnownFinding::isFault)
            << " known kinds still to be mended\n";
  return failures != 0;
}
