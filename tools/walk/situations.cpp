#include "tools/walk/situations.h"

#include <sstream>

#include "app/Commands.h"
#include "config/Chains.h"
#include "core/codec.h"
#include "core/message.h"
#include "core/seed.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "host/GameSceneManager.h"
#include "schema/GameMessageManager.h"
#include "schema/Host.h"
#include "schema/UIJumpManager.h"
#include "screens/PanelScript.h"
#include "screens/detours.h"
#include "shared/notices/NpcDialoguePanel.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"
#include "tools/walk/Copy.h"
#include "tools/walk/buttonsAndScreens.h"
#include "tools/walk/compareScreens.h"
#include "tools/walk/news.h"
#include "tools/walk/questions.h"
#include "tools/walk/spending.h"

namespace layer::walk {
namespace {

namespace net = headless::net;

// What the player sees

constexpr int64_t playerFunction = 182;  // the function whose screen, that of the player, opens anywhere

std::string screensInFront(std::string_view but = {}) {
  auto names = shownScreens();
  std::erase_if(names, [=](const auto& name) { return name == but || headless::standsBesideMap(name); });
  return joined(names);
}

// A name with all numbers replaced by "#", so that rows, tabs and days count as one.
std::string masked(std::string_view name) {
  std::string all;
  for (char c : name)
    if (c < '0' || c > '9') all += c;
    else if (!all.ends_with('#')) all += '#';
  return all;
}

// Servers that say no

constexpr int64_t refusalCode = 77;

// The field in which a record tells a refusal; nullptr if it has none.
int64_t* codeOf(const RecordType& type, void* record) {
  constexpr std::string_view names[] = {"m_err_code", "m_result", "m_errorCode", "m_error_code",
                                        "m_errCode",  "m_err",    "m_error"};
  for (const Field& field : type.shape.fields)
    if (contains(names, field.name) && field.kind < FieldKind::f32)
      return reinterpret_cast<int64_t*>(static_cast<char*>(record) + field.offset);
  return nullptr;
}

// Copies the numbers of a request to the fields of the same names in its answer.
void copySame(const Shape& from, const void* request, const Shape& to, void* reply) {
  for (const Field& field : to.fields)
    if (const Field* same = from.find(field.name);
        same && same->kind == field.kind && field.kind < FieldKind::f32)
      *reinterpret_cast<int64_t*>(static_cast<char*>(reply) + field.offset) =
          *reinterpret_cast<const int64_t*>(static_cast<const char*>(request) + same->offset);
}

// Refuses all requests that have gone out, each by its own answer if that can refuse. Returns the names of
// the requests.
std::set<std::string> refuseAll() {
  std::set<std::string> names;
  const auto requests = std::exchange(net::sentRecords(), {});
  if (requests.empty()) return names;
  bool isTold = true;
  for (auto type : recordTypes()) {
    if (!message::awaitsReply(type->id)) continue;
    auto reply = type->make();
    int64_t* code = codeOf(*type, reply.get());
    isTold = isTold && code;
    if (!code) continue;
    for (const auto& request : requests) {
      const RecordType& asked = *findRecord(request.id);
      auto question = asked.make();
      decode(request.bytes, asked.shape, question.get());
      copySame(asked.shape, question.get(), type->shape, reply.get());
    }
    *code = refusalCode;
    net::receive(type->id, encode(type->shape, reply.get()));
  }
  if (!isTold) net::receive(msg::GS2U_GenErrorNotify{.m_errorCode = refusalCode});
  for (const auto& request : requests) names.emplace(findRecord(request.id)->name());
  return names;
}

std::set<std::string> refuseFor(double seconds) {
  std::set<std::string> names;
  for (const double end = headless::elapsed() + seconds; headless::elapsed() < end;
       headless::runFrame(aFrame))
    names.merge(refuseAll());
  return names;
}

void beginToRefuse() {
  net::goOffline();
  refuseFor(aFrame);  // requests that were still under way
}

// Presses a button, and refuses all. Returns what the press itself has asked, without the requests that
// follow.
std::set<std::string> pressRefused(const Button& button) {
  refuseAll();
  headless::press(button.screen, button.path);
  auto asked = refuseAll();
  refuseFor(3);  // some features go on with their next request
  return asked;
}

std::vector<EarlierPress> presses;  // all presses since the play's end that have led here
std::optional<Prices> prices;

// The text of the latest entry of the main menu that was pressed, such as "Invitation". Empty if it no longer
// shows.
std::string entryThatLedHere() {
  for (size_t i = presses.size(); i-- > 0;)
    if (!presses[i].caption.empty()) return isOnMenu(presses[i].caption) ? presses[i].caption : "";
  return {};
}

// Tries the findings "refused" and "offer". After a refusal at most three back keys have to lead to where the
// player was, and the same press has to ask the same again. It is also right if the player is where an answer
// would have led them.
void refuse(Commands& game, const Button& button) {
  const std::string before = screensInFront(), others = screensInFront(button.screen);
  const std::string entry = entryThatLedHere();
  const auto went = askCopy([&]() -> std::string {
    beginToRefuse();
    const auto asked = pressRefused(button);
    const std::string there = screensInFront();
    if (!asked.empty() && !entry.empty() && !isOnMenu(entry)) return str("offer\n", entry);
    if (!others.empty() && there == others) return "";  // only a dialog has closed
    for (int keys = 0; keys < 3 && screensInFront() != before && headless::pressBack(); ++keys) refuseFor(1);
    if (const auto end = screensInFront(); end != before) return str("leads to\n", there, '\n', end);
    if (asked.empty() || isChosen(button) || isMarked(button)) return "";
    refuseFor(3);  // after a refusal that doesn't say what it is about, purchases are held back for that long
    const auto again = buttons().contains(button) ? pressRefused(button) : std::set<std::string>();
    return again == asked ? "" : str("asks\n", joined(asked), '\n', joined(again));
  });
  if (went.value_or("").empty()) return;
  const auto parts = split(std::string_view(*went), "\n");
  if (parts[0] == "offer") {
    const auto stays = askCopy([&]() -> std::string {  // some entries go by themselves
      beginToRefuse();
      refuseFor(1);
      return isOnMenu(entry) ? "yes" : "";
    });
    if (!stays.value_or("").empty()) tellFinding("offer", str(parts[1], " after ", button.name()));
    return;
  }
  std::string answered;
  if (parts[0] == "leads to") {
    answered = askCopy([&] {
                 game.run(str("press ", button.name()));
                 return screensInFront();
               }).value_or("");
    if (answered == parts[1]) return;
  }
  tellFinding(
      "refused", masked(button.name()),
      str(wayHere, ": ", parts[0], " ", parts[1], " -> ", parts[2], " (", answered, ")"));
}

// Tries the finding "spending".
void spend(const Button& button) {
  auto ask = [](const Function<void()>& press) {
    return askCopy([&] {
             beginToRefuse();
             takeSpending();
             press();
             pass(aFrame);
             return joined(takeSpending());
           })
        .value_or("");
  };
  const std::string alone = ask([] {}), all = ask([&] { headless::press(button.screen, button.path); });
  std::string request;  // the one that the press sends, and that doesn't go out by itself
  for (auto name : split(std::string_view(all), " "))
    if (!contains(split(std::string_view(alone), " "), name)) request = name;
  if (request.empty()) return;
  auto fault = [&](std::string_view situation, const std::string& what) {
    tellFinding(
        "spending", str(situation, ' ', withoutRowNumbers(button.name()), ' ', request),
        str(wayHere, ": ", what));
  };
  for (const Situation& situation : situations())
    inCopy([&] {
      beginToRefuse();
      auto press = [&] {
        headless::press(button.screen, button.path);
        pass(aFrame);
      };
      goThrough(situation, *findRecord(request), press, [&](const std::string& what) {
        fault(situation.name, what);
      });
      bool isAgain = false;
      for (double patience : {1, 15, 1}) {  // the first press may only end something, or come too early
        for (int keys = 0; keys < 3 && !buttons().contains(button) && headless::pressBack(); ++keys)
          pass(aFrame);
        if (isAgain || !buttons().contains(button)) return;
        headless::press(button.screen, button.path);
        pass(patience);
        isAgain = takeSpending().contains(request);
      }
      if (!isAgain) fault(situation.name, "can't be pressed again");
    });
}

void jump(int64_t function) {
  if (headless::gameState() == "gamestate/LoginState") return;  // nobody has entered the game
  beginToRefuse();
  const auto before = shownScreens();
  headless::scene().hostRequests.clear();
  bool left = false, isBack = false;
  UIJumpManager::jumpToFunction(function, {[&] { left = true; }, [&] { isBack = true; }});
  auto isLost = [&] {
    return left && !isBack && shownScreens() == before && headless::scene().hostRequests.empty();
  };
  auto asked = refuseFor(1);
  if (isLost()) asked.merge(refuseFor(11));  // an answer may take that long
  if (isLost()) tellFinding("jump", str(function), str(wayHere, " ", joined(asked)));
}

// Answers that come late

// Presses a button without an answer. If a wait sign holds the player up, this waits until it gives up.
void pressUnanswered(const Button& button) {
  constexpr int most = 11;
  headless::press(button.screen, button.path);
  for (int frames = 0; frames < 3; ++frames) headless::runFrame(aFrame / 3);
  for (int seconds = 0; seconds < most && net::isWaiting(); ++seconds) headless::runFrame(1);
}

void leave(const Button& button) {
  constexpr int most = 6;
  for (int keys = 0; keys < most && headless::pressBack(); ++keys) {
    headless::runFrame(aFrame);
    if (!shownScreens().contains(button.screen)) return;
  }
}
void openAnother() {
  UIJumpManager::jumpToFunction(playerFunction);
  for (int frames = 0; frames < 3; ++frames) headless::runFrame(aFrame);
}

// What comes to a player who has closed the screen, and opened another one, before the answer: screens,
// purchases, ways, a wait sign. All copies of a game share its connection, so this one waits for all answers
// before it ends.
std::set<std::string> lateNews(Commands& game, const Button& button) {
  std::set<std::string> news;
  const int64_t map = GameSceneManager::mapId();
  pressUnanswered(button);
  net::sentRecords().clear();
  leave(button);
  // Leaving has sent a request, whose answer comes now, too.
  const bool isLedBack = !net::sentRecords().empty();
  openAnother();
  const auto there = shownScreens();
  net::sentRecords().clear();
  game.run("wait 0");
  if (isLedBack || GameSceneManager::mapId() != map) return news;
  for (const std::string& request : game.happened().sent)
    if (const auto name = request.substr(0, request.find('(')); !isQuestion(name)) news.insert(name);
  for (const std::string& screen : shownScreens())
    if (!there.contains(screen) && !headless::standsBesideMap(screen)) news.insert(screen);
  if (net::isWaiting()) news.insert("a wait sign");
  return news;
}

// The last row of the same list, if one is chosen there.
std::optional<Button> otherRow(const Button& button) {
  std::optional<Button> other;
  for (const Button& candidate : buttons())
    if (candidate.screen == button.screen && candidate != button &&
        masked(candidate.name()) == masked(button.name()) && isChoice(candidate))
      other = candidate;
  return other;
}
// What shows once another row was chosen, after the answer to the first press or, with `isLate`, before it.
std::string chosenNext(Commands& game, const Button& button, const Button& row, bool isLate) {
  return askCopy([&]() -> std::string {
           if (isLate) pressUnanswered(button);
           else game.run(str("press ", button.name()));
           const bool isThere = buttons().contains(row);
           if (isThere) pressUnanswered(row);
           game.run("wait 0");
           if (!isThere) return "";
           redrawAll();
           return headless::show();
         })
      .value_or("");
}

void answerLate(Commands& game, const Button& button) {
  if (headless::gameState() == "gamestate/LoginState") return;
  inCopy([&] {
    for (const std::string& news : lateNews(game, button))
      tellFinding("late", str(news, " after ", masked(button.name())));
  });
  const auto row = otherRow(button);
  if (!row) return;
  const std::string inTime = chosenNext(game, button, *row, false);
  const std::string late = inTime.empty() ? "" : chosenNext(game, button, *row, true);
  if (late.empty()) return;
  if (const auto difference = compare(inTime, late); difference && difference->screen == button.screen)
    tellFinding("late", str("another row than ", masked(button.name())), str(wayHere, ": ", difference->how));
}

// Detours

// In this copy of the game all items are found on one screen, that of the player.
void findAllItemsThere() {
  auto& jump = const_cast<JumpRow&>(JumpData.rows().front());
  jump = {.ID = jump.ID, .OpenAction = playerFunction};
  for (const ItemRow& item : ItemData.rows()) const_cast<ItemRow&>(item).GetWay = {jump.ID};
}

std::string findButton(std::string_view screen, std::string_view path) {
  for (const Button& button : buttons())
    if (button.screen.ends_with(screen) && button.path.ends_with(path)) return button.name();
  return {};
}

// The last item that can be tapped: the first row of a list is chosen already.
std::string itemToTap() {
  std::string item;
  for (const Button& button : buttons())
    if (!headless::standsBesideMap(button.screen) && button.path.find("UIItem") != button.path.npos)
      item = button.name();
  return item;
}

// Compares what shows after a moment elsewhere with what shows without that. What the game asks meanwhile,
// the other copy asks as well, as the answers may bring news.
template <class Begin, class Leave>
void leaveForAMoment(Commands& game, std::string_view kind, Begin begin, Leave leaveAndComeBack) {
  const double end = headless::elapsed() + 8;
  const auto after = askCopy([&]() -> std::string {
    begin();
    std::string asked;
    auto run = [&](const std::string& command) {
      game.run(command);
      for (const auto& request : game.happened().sent) asked += request + '\n';
    };
    if (!leaveAndComeBack(run)) return "";
    passUntil(end);
    game.run("wait 0");
    return str(asked, '\f', headless::show());
  });
  if (after.value_or("").empty()) return;
  const size_t middle = after->find('\f');
  const auto without = askCopy([&] {
    begin();
    std::istringstream requests(after->substr(0, middle));
    for (std::string request; std::getline(requests, request);) {
      const RecordType& type = *findRecord(std::string_view(request).substr(0, request.find('(')));
      auto record = type.make();
      std::string error;
      read(request, type.shape, record.get(), error);
      message::sendUntyped(type, record.get(), quietlyForFree);
    }
    game.run("wait 0");
    passUntil(end);
    game.run("wait 0");
    redrawAll();
    return headless::show();
  });
  if (without) tellDifference(kind, *without, after->substr(middle + 1));
}

void takeDetour(Commands& game) {
  const std::string item = itemToTap();
  if (item.empty()) return;
  leaveForAMoment(game, "detour", findAllItemsThere, [&](auto run) {
    auto press = [&](const std::string& button) {
      if (!button.empty()) run(str("press ", button));
      return !button.empty();
    };
    return press(item) && press(findButton("Tips", "Btn_Get")) &&
           press(findButton("GainWayPanel", "Btn_Go")) && press(findButton("PlayerBasePanel", "Btn_Quit"));
  });
}

// Types something into all fields.
void typeSomething() {
  try {
    for (const auto& field : headless::meantControls("", headless::ControlUse::type))
      headless::type(field.node, "7");
  } catch (const std::invalid_argument&) {  // there is no field, or another screen lies over it
  }
}
void cover(Commands& game) {
  leaveForAMoment(game, "covered", typeSomething, [](auto run) {
    detours::cover(Chains::battleInfoScreens);
    run("wait 1");
    detours::uncover();
    run("wait 0");
    return true;
  });
}

// Lost connections

bool hasLeft(std::string_view screen) { return !shownScreens().contains(std::string(screen)); }

// Tries the finding "connection". The server lets the player into the map on which they were. All that stands
// beside the other screens has to be there as before, also after somebody has spoken, and nothing may be
// bought.
void loseConnection(Commands& game) {
  const int64_t map = GameSceneManager::mapId();
  if (headless::gameState() == "gamestate/LoginState") return;
  const double end = headless::elapsed() + 20;
  auto look = [&](bool isLost) {
    return askCopy([&] {
      std::set<std::string> spent;
      auto run = [&](const std::string& command) {
        game.run(command);
        for (const std::string& request : game.happened().sent)
          if (const auto name = request.substr(0, request.find('(')); findRecord(name)->awaited.costs)
            spent.insert(name);
      };
      if (isLost) {
        run("lose connection");
        run(
            str("server sends GS2U_RequestEnterMapResult(m_mapDataID ", map,
                ") GS2U_EnterMapResult(m_mapDataID ", map, ")"));
      }
      constexpr int most = 8;
      for (int keys = 0; keys < most && !screensInFront().empty() && headless::pressBack(); ++keys)
        run("wait 0.1");
      NpcDialoguePanel.Open({.text = "Well?", .atOnce = true});
      run("wait 1");
      for (int keys = 0; keys < most && !hasLeft(NpcDialoguePanel.name) && headless::pressBack(); ++keys)
        run("wait 0.1");
      passUntil(end);
      run("wait 0");
      return str(joined(spent), '\f', headless::show());
    });
  };
  const auto lost = look(true), kept = look(false);
  if (!lost || !kept) return tellFinding("connection", "crash");
  const size_t afterLost = lost->find('\f'), afterKept = kept->find('\f');
  if (lost->substr(0, afterLost) != kept->substr(0, afterKept))
    tellFinding("connection", lost->substr(0, afterLost));
  if (const auto difference = compare(kept->substr(afterKept + 1), lost->substr(afterLost + 1), true))
    tellFinding("connection", difference->screen, str(wayHere, ": ", difference->how));
}

// Time

// Compares a screen that has been open for a long time with one that is opened only then.
void leaveOpen(
    Commands& game, const Button& button, std::string_view kind, double seconds,
    const Function<void()>& sleep) {
  const double end = headless::elapsed() + seconds;
  const std::string caption = menuCaption(button);
  auto press = [&] { game.run(str("press ", button.name())); };
  auto lookLater = [&] {
    passUntil(end);
    game.run("wait 0");
    return headless::show();
  };
  const auto before = askCopy([&] {
    press();
    sleep();
    return lookLater();
  });
  const auto after = askCopy([&]() -> std::string {
    sleep();
    if (!buttons().contains(button) || menuCaption(button) != caption) return "";
    press();
    passUntil(end - 1);
    redrawAll();
    return lookLater();
  });
  if (!before.value_or("").empty() && !after.value_or("").empty()) tellDifference(kind, *after, *before);
}

void spendMidnight(Commands& game, const Button& button) {
  const double midnight = timer::time() + double(timer::secondsToMidnight());
  leaveOpen(game, button, "midnight", 10, [&] {
    timer::set_cur_ser_time(timer::time());  // a new day begins only once the server has told the time
    headless::runFrame(aFrame);
    timer::set_cur_ser_time(midnight - 1);
    passUntil(headless::elapsed() + 2);
    game.run("wait 0");
  });
}
void spendHours(Commands& game, const Button& button) {
  constexpr int64_t hours = 3 * 3600;
  if (timer::secondsToMidnight() < 2 * hours) return;
  leaveOpen(game, button, "hours", 75, [&] {
    timer::set_cur_ser_time(timer::time() + hours);
    passUntil(headless::elapsed() + 65);  // some screens look again each minute
    game.run("wait 0");
  });
}

// News

// Adds 1 to all amounts in a record, but not to ids, times, types, or the numbers under which the server
// keeps values.
void changeNumbers(const Shape& shape, void* record) {
  for (const Field& field : shape.fields) {
    void* to = static_cast<char*>(record) + field.offset;
    if (field.kind == FieldKind::record) changeNumbers(*field.record, to);
    if (field.kind == FieldKind::list && field.item->kind == FieldKind::record) {
      const int64_t count = field.list->size(to);
      auto item = static_cast<char*>(field.list->resize(to, count));
      for (int64_t i = 0; i < count; ++i, item += field.list->stride)
        changeNumbers(*field.item->record, item);
    }
    auto says = [&](std::string_view part) { return field.name.find(part) != field.name.npos; };
    if (field.kind < FieldKind::f32 && !says("id") && !says("Id") && !says("ID") && !says("ime") &&
        !says("index") && !says("type"))
      ++*static_cast<int64_t*>(to);
  }
}

bool sendAgain(uint16_t id, bool refuses) {
  const RecordType& type = *findRecord(id);
  auto record = type.make();
  decode(latestRecords.at(id), type.shape, record.get());
  int64_t* code = codeOf(type, record.get());
  if (refuses && !code) return false;
  if (!refuses) changeNumbers(type.shape, record.get());
  if (code) *code = refuses ? refusalCode : 0;
  net::receive(id, encode(type.shape, record.get()));
  return true;
}

// The first thing that changes after these records have come again. When they refuse something, it is
// compared with a copy of the game without them, otherwise with the same screens drawn anew.
std::optional<Difference> hearAgain(std::span<const uint16_t> records, bool refuses) {
  const auto looks = askCopy([&] {
    net::goOffline();
    for (uint16_t id : records) sendAgain(id, refuses);
    passUntil(headless::elapsed() + 2 * aFrame);
    const std::string all = headless::show();
    redrawAll();
    if (refuses) return headless::show();
    return str(all, '\f', headless::show());
  });
  if (!looks) return Difference{"crash", ""};
  if (!refuses) return compare(looks->substr(0, looks->find('\f')), looks->substr(looks->find('\f') + 1));
  if (records.empty()) return Difference{"", *looks};
  return compare(hearAgain({}, true)->how, *looks);
}

void hearAllAgain() {
  std::vector<uint16_t> all;
  for (const auto& [id, bytes] : latestRecords) all.push_back(id);
  for (bool refuses : {true, false})
    if (hearAgain(all, refuses))
      for (uint16_t id : all)
        if (const auto difference = hearAgain(std::span(&id, 1), refuses))
          tellFinding(
              "news", str(refuses ? "no " : "", findRecord(id)->name(), ' ', difference->screen),
              str(wayHere, ": ", difference->how));
}

// The places where situations are tried, and the ways there

struct SituationTrial {
  std::vector<std::string> steps;  // commands from the end of the play on
  bool isPlace = false;  // true: tries the place to which they lead; false: tries to refuse the last of them
  bool isThorough = false;  // also tries the late answer and all that concerns spending
  bool isMap = false;       // only loses the connection there
  auto operator<=>(const SituationTrial&) const = default;
};

Button buttonOf(std::string_view step) {
  step.remove_prefix(std::string_view("press ").size());
  size_t end = step.find('/');
  for (const auto& screen : headless::openScreens())  // names of screens may hold a "/"
    if (step.starts_with(screen.name + "/")) end = screen.name.size();
  return {std::string(step.substr(0, end)), std::string(step.substr(end + 1))};
}

// Makes all trials. They are sorted, and steps that several share are taken once.
void follow(Commands& game, std::span<const SituationTrial> tries, size_t taken = 0) {
  for (; !tries.empty() && tries.front().steps.size() == taken; tries = tries.subspan(1)) {
    if (tries.front().isMap) {
      loseConnection(game);
      continue;
    }
    takeDetour(game);
    cover(game);
    hearAllAgain();
  }
  while (!tries.empty()) {
    const std::string& step = tries.front().steps[taken];
    const auto end =
        std::ranges::find_if(tries, [&](const SituationTrial& trial) { return trial.steps[taken] != step; });
    std::span through(tries.begin(), end);
    tries = {end, tries.end()};
    const std::string before =
        std::exchange(wayHere, str(wayHere, wayHere.ends_with(':') ? " " : ", ", step));
    auto isNext = [&] { return !through.empty() && through.front().steps.size() == taken + 1; };
    for (; isNext() && !through.front().isPlace; through = through.subspan(1)) {
      refuse(game, buttonOf(step));
      if (!through.front().isThorough) continue;
      answerLate(game, buttonOf(step));
      agreeTwice(game, presses, buttonOf(step));
      agreeToOldPrice(game, *prices, presses, buttonOf(step));
      spend(buttonOf(step));
      moveNews(game, buttonOf(step));
    }
    if (isNext()) {
      spendMidnight(game, buttonOf(step));
      spendHours(game, buttonOf(step));
    }
    if (!through.empty())
      inCopy([&] {
        presses.emplace_back(buttonOf(step));
        game.run(step);
        follow(game, through, taken + 1);
      });
    wayHere = before;
  }
}

// The shortest ways to each thing of that kind, over all plays. "ShopPanel/Buy shop" is the button and the
// play.
std::vector<std::string> shortestWays(std::string_view kind, size_t most) {
  std::map<std::string, std::vector<std::string>> ways;
  for (const auto& [what, how] : found)
    if (what.kind == kind) ways[what.name.substr(0, what.name.rfind(' '))].push_back(how);
  std::vector<std::string> all;
  for (auto& [name, some] : ways) {
    std::ranges::sort(some, {}, [](const std::string& how) { return std::pair(how.size(), how); });
    some.resize(std::min(most, some.size()));
    all.insert(all.end(), some.begin(), some.end());
  }
  return all;
}

}  // namespace

void trySituations(const std::vector<std::string>& plays) {
  std::map<std::string, std::vector<SituationTrial>> tries;  // by play
  auto add = [&](const std::string& how, SituationTrial trial) {
    const size_t colon = how.find(':');
    for (auto step : split(std::string_view(how).substr(colon + 1), ","))
      if (!step.empty()) trial.steps.emplace_back(trimmed(step));
    tries[how.substr(0, colon)].push_back(std::move(trial));
  };
  const auto once = shortestWays("asked", 4);
  for (const auto& how : shortestWays("asked", 12)) add(how, {.isThorough = contains(once, how)});
  for (const auto& how : shortestWays("offered", 4)) add(how, {});
  for (const auto& how : shortestWays("place", 25)) add(how, {.isPlace = true});
  for (const auto& how : shortestWays("map", 5)) add(how, {.isPlace = true, .isMap = true});
  for (const auto& play : plays) add(play + ":", {.isPlace = true, .isMap = true});

  struct Part {
    std::string play;
    std::span<const SituationTrial> tries;  // if there are none, jumps are tried
    int64_t firstJump = 0;
  };
  std::vector<Part> parts;
  for (auto& [play, all] : tries) {
    std::ranges::sort(all);
    constexpr size_t each = 30;
    for (std::span rest(all); !rest.empty(); rest = rest.subspan(std::min(each, rest.size())))
      parts.push_back({play, rest.first(std::min(each, rest.size()))});
  }
  constexpr int64_t functions = 699, apart = 8;  // each function is tried from every eighth play
  for (const auto& play : plays) parts.push_back({play, {}, 1 + (&play - plays.data()) % apart});
  runInCopies(parts.size(), [&](size_t index) {
    const Part& part = parts[index];
    wayHere = part.play + ":";
    std::ostringstream out;
    math::seed(1);
    Commands game(out);
    const auto notes = noteNews();
    prices.emplace();
    if (part.firstJump)  // only in one part of each play
      game.beforePress = [&](const headless::NamedControl& control) {
        const auto [screen, path] = headless::placeOf(control.node);
        wayHere = str(part.play, ": press ", screen, '/', path);
        moveNews(game, {screen, path});
      };
    game.play(part.play);
    game.beforePress = {};
    wayHere = part.play + ":";
    follow(game, part.tries);
    if (!part.firstJump) return;
    constexpr int most = 8;  // some screens ask whether to leave, and take the next key for a no
    for (int keys = 0; keys < most && headless::pressBack(); ++keys) game.run("wait 0");
    for (int64_t function = part.firstJump; function <= functions; function += plays.size() > 1 ? apart : 1)
      inCopy([&] { jump(function); });
  });
}

}  // namespace layer::walk
