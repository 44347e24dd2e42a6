/*
 * Plays out, in copies of the game, what an agreement spends when the question was opened under
 * other conditions. Both tests pair two copies run by askCopy: one agrees late and returns the
 * costly requests and the question it read, with a form feed between them, and the other goes the
 * way anew and returns the text it reads then. agreeTwice compares the two itself, while
 * agreeToOldPrice leaves that to findOldPrice.
 */
#include "tools/walk/questions.h"

#include "core/message.h"
#include "core/textAndNumbers.h"
#include "headless/Frame.h"
#include "headless/Networker.h"
#include "headless/ObservedChanges.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "tools/walk/Copy.h"

namespace layer::walk {
namespace {

// Presses a button, without waiting for the answer. Returns the requests that cost something.
std::set<std::string> press(const Button& button) {
  constexpr double aFrame = 0.0625;
  // Forgets earlier requests, so that the result holds only what this press and the three frames
  // after it (3 * 0.0625 = 0.1875 s) send.
  headless::net::sentRecords().clear();
  headless::press(button.screen, button.path);
  for (int frames = 0; frames < 3; ++frames) headless::runFrame(aFrame);
  std::set<std::string> spent;
  for (const auto& request : headless::net::sentRecords())
    if (const RecordType& type = *findRecord(request.id); type.awaited.costs) spent.emplace(type.name());
  return spent;
}

// Closes what an answer has opened over the button. False if the button isn't there.
bool uncoverButton(const Button& button) {
  constexpr int most = 4;
  for (int keys = 0; keys < most; ++keys) {
    // Looked up before each key, so no key is pressed if the button already shows.
    if (buttons().contains(button)) return true;
    const UIScene scene = ScriptCallHost::OnlyFindActiveUIScene(button.screen);
    // With nothing above the button's screen, the back key would act on that screen itself.
    if (!scene || headless::screenAbove(scene).empty() || !headless::pressBack()) return false;
    headless::runFrame(1);
  }
  return false;
}

// The presses that lead from the screens that show now to the question.
std::span<const EarlierPress> wayTo(const std::vector<EarlierPress>& before, const Button& agree) {
  const auto there = shownScreens();
  if (there.contains(agree.screen)) return {};
  // Searches from the latest press backwards, which gives the shortest way. If the screens that
  // show now are those before the second of three presses, the result is the second and third. It
  // points into the caller's vector, and is empty if the question still shows or no press matches.
  for (size_t i = before.size(); i-- > 0;)
    if (before[i].screens == there) return std::span(before).subspan(i);
  return {};
}

// All copies of a game share its connection. So each has to wait for all answers before it ends.
struct AnswersAtEnd {
  // Has to be declared first in a copy, so that it also waits on each early return. The returned
  // text is already built by then.
  Commands& game;
  ~AnswersAtEnd() { game.run("wait 0"); }
};

}  // namespace

void agreeTwice(Commands& game, const std::vector<EarlierPress>& before, const Button& agree) {
  // If the question's screen showed before each press, or there was no press, none of them opened
  // it and there is no way to repeat.
  if (std::ranges::all_of(
          before, [&](const EarlierPress& earlier) { return earlier.screens.contains(agree.screen); }))
    return;
  const auto late = askCopy([&]() -> std::string {
    const AnswersAtEnd answers(game);
    if (press(agree).empty()) return "";
    const auto way = wayTo(before, agree);
    for (const EarlierPress& earlier : way)
      if (!uncoverButton(earlier.button)) return "";
      else press(earlier.button);
    if (way.empty() || !uncoverButton(agree)) return "";
    // Only now, with the old question open again, are the answers waited for.
    game.run("wait 0");
    if (!uncoverButton(agree)) return "";
    // Read before the press, which may close the question.
    const std::string question = textOf(agree.screen);
    std::string spent;
    for (const auto& name : press(agree)) spent += name + " ";
    return spent.empty() ? "" : str(spent, '\f', question);
  });
  if (late.value_or("").empty()) return;
  const size_t middle = late->find('\f');
  const auto inTime = askCopy([&]() -> std::string {
    const AnswersAtEnd answers(game);
    press(agree);
    // Taken before the answer, as in the late copy, so that both look for the way from the same
    // moment.
    const auto way = wayTo(before, agree);
    game.run("wait 1");
    for (const EarlierPress& earlier : way) {
      if (!uncoverButton(earlier.button)) return "";
      press(earlier.button);
      game.run("wait 0");
    }
    return textOf(agree.screen);
  });
  // An empty text differs as well: then the question can't be reached any more.
  if (inTime && *inTime != late->substr(middle + 1))
    tellFinding(
        "question", agree.name(),
        str(wayHere, ": sends ", late->substr(0, middle), "for ", late->substr(middle + 1), " -> ", *inTime));
}

// Whether it is a window with a number, over the screen that led there.
static bool isOffer(const std::vector<EarlierPress>& before, const Button& agree) {
  // The latest press before which the question's screen didn't show is the one that opened it.
  const auto opener = std::ranges::find_if(before.rbegin(), before.rend(), [&](const EarlierPress& earlier) {
    return !earlier.screens.contains(agree.screen);
  });
  if (opener == before.rend()) return false;
  const UIScene below = ScriptCallHost::OnlyFindActiveUIScene(opener->button.screen);
  return below && !headless::standsBesideMap(opener->button.screen) &&
         !headless::screenAbove(below).empty() &&
         textOf(agree.screen).find_first_of("123456789") != std::string::npos;
}

void agreeToOldPrice(
    Commands& game, Prices& prices, const std::vector<EarlierPress>& before, const Button& agree) {
  if (!isOffer(before, agree)) return;
  // With 0 the prices stay as they are but the wait remains, so that both cases take the same
  // course.
  auto rise = [&](int64_t times) {
    if (times) prices.multiply(times);
    game.run("wait 0");
  };
  auto agreeLate = [&](int64_t times) {
    return askCopy([&]() -> std::string {
             const AnswersAtEnd answers(game);
             rise(times);
             if (!uncoverButton(agree)) return "";
             const std::string question = textOf(agree.screen);
             press(agree);
             const std::string paid = prices.paidRequests();
             return paid.empty() ? "" : str(paid, '\f', question);
           })
        .value_or("");
  };
  auto askAnew = [&](int64_t times) {
    return askCopy([&]() -> std::string {
             const AnswersAtEnd answers(game);
             rise(times);
             constexpr int most = 8;
             // Closes what is open, at most eight keys deep, so that the question is really opened
             // anew at the new prices.
             for (int keys = 0; keys < most && !screens().empty() && headless::pressBack(); ++keys)
               headless::runFrame(1);
             const auto way = wayTo(before, agree);
             for (const EarlierPress& earlier : way) {
               if (!uncoverButton(earlier.button)) return "";
               press(earlier.button);
               game.run("wait 0");
             }
             return way.empty() ? "" : textOf(agree.screen);
           })
        .value_or("");
  };
  findOldPrice(agreeLate, askAnew, [&](const std::string& paid, const std::string& how) {
    tellFinding("price", str(paid, "after ", agree.name()), str(wayHere, ": ", how));
  });
}

}  // namespace layer::walk
