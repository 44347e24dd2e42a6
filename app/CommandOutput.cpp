#include "app/CommandOutput.h"

#include <iostream>

#include "app/Commands.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/Captions.h"
#include "headless/GameStates.h"
#include "headless/Log.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "headless/ScreensForPlayers.h"
#include "host/Items.h"
#include "screens/PanelScript.h"
#include "screens/tabs.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"

namespace layer {

// What is printed once a command has done something.

namespace net = headless::net;
using namespace commandOutput;

bool commandOutput::isEmpty(std::string_view screen) { return screen.find('\n') == screen.npos; }

bool commandOutput::isMenu(std::string_view screen) {
  static constexpr std::string_view menu[] = {"NewMainMenuPanel", "MainMenuPanelDy",   "PlayerHeadPanel",
                                              "Chat_MiniPanel",   "MainMenutaskPanel", "PushItemPanel",
                                              "PlayerState"};
  return contains(menu, headless::nameOf(screen));
}

bool commandOutput::isAsking() {
  constexpr ptrdiff_t mostLines = 6;
  const std::string shown = headless::show();
  const auto top = headless::topmost(shown);
  return top.find("?\"") != top.npos && std::ranges::count(top, '\n') <= mostLines;
}

bool commandOutput::hidesMenu() {
  const auto screens = headless::openScreens();
  const auto menu = lookUp(screens, "NewMainMenuPanel", &headless::OpenScreen::name);
  return PlayerInfo::me().id && DungeonManager::isMainCity() && !(menu && menu->shown);
}

std::string commandOutput::harmless(std::string text) {
  std::erase_if(text, [](char c) { return (c >= 0 && c < ' ' && c != '\n') || c == 127; });
  return text;
}

std::string commandOutput::inOneLine(std::string_view text) {
  std::string line(trimmed(text));
  std::ranges::replace(line, '\n', ' ');
  return line;
}

// Whether the screen is a call, such as "Rolf and Ann are about to marry. Come now.": it opens by itself,
// whatever was pressed.
static bool isCall(std::string_view screen) {
  constexpr ptrdiff_t mostLines = 4;
  const auto parts = split(screen, "\"");  // its first text, not the name that it was given
  return std::ranges::count(screen, '\n') <= mostLines && parts.size() > 1 && headless::isSentence(parts[1]);
}

// Names a page after the chosen tab. One that comes back by itself, as after a fight, may belong to another
// tab than before.
static void callPageByItsTab(std::string_view page, std::string_view screens) {
  constexpr std::string_view chosen = "[x] ";
  const auto host = tabs::hostOf(headless::findScreen(page));
  if (!host) return;
  std::string name;
  for (const auto& open : headless::openScreens())
    if (open.scene == host->scene()) name = open.name;
  const std::string_view screen = headless::screenIn(screens, name);
  const size_t at = screen.find(chosen);
  if (at == screen.npos || at != screen.rfind(chosen)) return;
  const std::string_view tab = screen.substr(at + chosen.size());
  headless::nameScreen(page, tab.substr(0, std::min({tab.find('\n'), tab.find("  "), tab.find(" (")})));
}

void Commands::nameScreens() {
  for (const std::string& screen : happened_.shown)
    if (isCall(screen)) headless::nameScreen(headless::nameOf(screen), {});  // whatever it was called before
  const auto place = std::exchange(nameForNextScreen_, {});
  if (contains(happened_.closed, pressedScreen_) && !headless::findScreen(pressedScreen_)) {  // for good
    for (size_t i = 0; i < happened_.shown.size(); ++i)
      if (happened_.before[i].empty())
        callPageByItsTab(headless::nameOf(happened_.shown[i]), watch_.screens());
    return;
  }
  for (size_t i = 0; i < happened_.shown.size() && place; ++i) {
    const std::string& screen = happened_.shown[i];
    const std::string name(headless::nameOf(screen));
    const bool isNotice = !contains(screen, '[');  // notices have no buttons, and open by themselves
    const bool opens =
        !contains(screensAtPress_, name) && !isNotice && !isCall(screen) && !headless::standsBesideMap(name);
    // A window that opens below that place keeps its own name.
    const bool isBelow = i + 1 < happened_.shown.size() && !headless::screenWords(name).empty();
    if (opens && !isBelow) headless::nameScreen(name, *place);  // also when it was called otherwise before
    const bool isNameless = place->empty() && screen.find("[Close]") != screen.npos &&
                            headless::heading(screen) == headless::placeName();
    if (isNameless && !pressedScreenTitle_.empty()) headless::nameScreen(name, pressedScreenTitle_);
  }
}

// "Pay 6 for 60 (181201)" ends with the number by which the phone's shop knows the goods. Players read what
// comes of it instead.
static std::string withoutId(std::string_view words, bool isStory) {
  constexpr size_t digits = 6;
  const size_t open = words.rfind(" (");
  const bool isId = open != words.npos && words.size() == open + 3 + digits && words.ends_with(')') &&
                    headless::isNumber(words.substr(open + 2, digits));
  if (!isId) return std::string(words);
  return str(words.substr(0, open), isStory ? "." : ". Here nothing is paid, and nothing comes.");
}

// Short texts, one on each line. One that comes more than 3 times in a row is printed once.
static std::string notices(const auto& said, bool tellsCode, bool isStory) {
  std::string all;
  for (auto text = said.begin(); text != said.end();) {
    const auto other = std::find_if(text, said.end(), [&](const auto& next) { return next != *text; });
    const auto times = other - text;
    constexpr ptrdiff_t few = 3;
    const std::string words = headless::plain(*text);
    const std::string line =
        str("* ", tellsCode ? words : withoutId(words, isStory),
            times > few ? str(" (", times, " times)") : "", "\n");
    for (text = times > few ? other - 1 : text; text != other; ++text) all += harmless(line);
  }
  return all;
}

static bool foldsForFights(std::string_view menu) {
  return menu == "NewMainMenuPanel" || menu == "MainMenuPanelDy";
}

// The menu hides while somebody talks, and folds up for a fight. Once it is back it is compared with what it
// showed before, so that only real changes are printed.
void Commands::recognizeMenus() {
  const bool arrives = mapToldLast_ != headless::scene().mapId, isHome = DungeonManager::isCity();
  const bool opensWindow = std::ranges::any_of(
      happened_.shown, [](const std::string& screen) { return !isEmpty(screen) && !isMenu(screen); });
  for (size_t i = 0; i < happened_.shown.size(); ++i) {
    const std::string name(headless::nameOf(happened_.shown[i]));
    std::string& before = happened_.before[i];
    // That screen is hidden only as long as the window shows.
    if (isEmpty(happened_.shown[i]) && opensWindow) hidden_[name] = before;
    if (arrives && !isHome && foldsForFights(name) && !before.empty()) hidden_[name] = before;
    else if (const auto known = hidden_.find(name);
             known != hidden_.end() && (isEmpty(before) || (arrives && isHome)))
      before = known->second;
  }
  for (const std::string& screen : happened_.gone)
    if (const std::string name(headless::nameOf(screen));
        headless::standsBesideMap(name) && name != "GuidePanel")
      hidden_[name] = screen;                 // a guide that speaks again is news
  if (!PlayerInfo::me().id) hidden_.clear();  // the player has left the game
}

std::map<int64_t, int64_t> commandOutput::allItems() {
  constexpr int64_t bags = 100;
  std::map<int64_t, int64_t> counts;
  for (int64_t bag = 0; bag < bags; ++bag)
    for (const auto& stack : ItemBags::itemsIn(bag)) counts[stack.m_cfg_id] += stack.m_amount;
  constexpr int64_t currencies = 100;
  for (int64_t type = 0; type < currencies; ++type)
    if (const auto amount = PlayerInfo::currencyAmount(type)) counts[CurrencyType::asItem(type)] = *amount;
  return counts;
}

// Lines for goods that have come into bags and purse although no text or new window says so.
std::string Commands::takeSilentGains() {
  const auto before = std::exchange(items_, allItems());
  if (std::exchange(ownerOfItems_, PlayerInfo::me().id) != ownerOfItems_ || !isByHand()) return {};
  std::string shown = shortTexts_, gains;
  for (size_t i = 0; i < happened_.shown.size(); ++i)
    if (happened_.before[i].empty() && !headless::standsBesideMap(headless::nameOf(happened_.shown[i])))
      shown += happened_.shown[i];
  for (const auto& [item, count] : items_) {
    const int64_t more = count - valueAt(before, item);
    const std::string name = ScriptCallHost::GetItemName(item);
    if (more > 0 && shown.find(name) == shown.npos) gains += str("* ", name, " +", more, "\n");
  }
  return gains;
}

bool Commands::tellChanges() {
  happened_ = watch_.newChanges();
  if (byHand_ && !traces) recognizeMenus();
  heading_.clear();
  nameScreens();
  const size_t toldBefore = shortTexts_.size();
  shortTexts_ += notices(happened_.said, tellsCode(), !isByHand());
  shortTexts_ += takeSilentGains();
  if (isHushed()) return false;
  if (isStory()) return tellStory(), true;
  if (traces)
    for (const std::string& request : happened_.sent) out_ << "sent " << harmless(request) << "\n";
  const std::string_view news = std::string_view(shortTexts_).substr(toldBefore);
  out_ << news << unfolded_;
  bool hasPrinted = !std::exchange(unfolded_, {}).empty() || (traces ? !happened_.isEmpty() : !news.empty());
  hasPrinted |= tellShown();
  // Whoever arrives on another map needn't read which screens have closed.
  const int64_t map = headless::scene().mapId;
  const bool arrives = std::exchange(mapToldLast_, map) != map && byHand_ && !traces;
  if (arrives) hasPrinted = hasPrinted || tellArrival();
  else hasPrinted = tellClosed() || hasPrinted || tellFolded() || tellWayBack();
  if (net::isWaiting()) out_ << "(the game waits for an answer)\n";
  if (const auto unanswered = servers_.takeUnanswered(); tellsFailures && traces) tellFailures(unanswered);
  return hasPrinted;
}

bool Commands::isTold(std::string_view screen) const {
  if (screen.starts_with("NullPanel")) return false;  // holds a part of another screen
  if (byHand_ && !traces && !DungeonManager::isCity() && foldsForFights(headless::nameOf(screen)))
    return false;  // players read what is new there once they are back in the city
  return traces ? !brief || !isMenu(screen) : !headless::isPicture(screen);
}

// Whether a screen reads as before, but for clocks, and for the bar of a notice, which runs down.
static bool readsSame(std::string_view before, std::string_view now) {
  const auto asRead = [](std::string_view notice) { return headless::textForPlayers(notice, notice, 10); };
  return headless::isSame(before, now) ||
         (!before.empty() && !contains(now, '[') && headless::isSame(asRead(before), asRead(now)));
}

// Prints new screens, and what is new on others.
bool Commands::tellShown() {
  bool hasPrinted = false;
  for (size_t i = 0; i < happened_.shown.size(); ++i) {
    const std::string &screen = happened_.shown[i], &before = happened_.before[i];
    const bool isRead = !traces && !before.empty();
    const std::string news = isRead                            ? headless::news(screen, before)
                             : tellsFailures && isMenu(screen) ? headless::newLines(screen, before)
                                                               : screen;
    if (!isTold(news) || isEmpty(news) || (!traces && readsSame(before, screen))) continue;
    out_ << asTold(news, screen) << "\n";
    if (byHand_ && !traces && news.find("[¥") != news.npos && !std::exchange(knowsPayment_, true))
      out_ << "(Prices in ¥ are a phone's business: stories pay them, but nobody can by hand.)\n";
    hasPrinted = true;
  }
  return hasPrinted;
}

bool Commands::tellClosed() {
  bool hasPrinted = false;
  for (size_t i = 0; i < happened_.closed.size(); ++i) {
    const std::string &screen = happened_.closed[i], &gone = happened_.gone[i];
    const bool goesByItself = !contains(gone, '[') || headless::standsBesideMap(screen);
    if (!isTold(gone) || (!traces && goesByItself)) continue;
    const std::string last = heading_, name = asTold(screen, gone);
    const bool goesOn = std::ranges::any_of(  // only the page of another tab has closed
        headless::screensIn(watch_.screens()), [&](auto open) { return headless::heading(open) == name; });
    if (!traces && (name == last || goesOn || headless::isSentence(name))) continue;
    out_ << name << " is closed\n";
    hasPrinted = true;
  }
  return hasPrinted;
}

static std::string closedText(std::string_view screen) {
  const std::string name = harmless(headless::heading(screen));
  return headless::isSentence(name) ? str("Closed: ", name, "\n") : str(name, " is closed\n");
}

// The quote or bracket that closes a line which was cut short within a text or a button.
static std::string_view closingMark(std::string_view line) {
  if (std::ranges::count(line, '"') % 2) return "\"";
  return std::ranges::count(line, '[') > std::ranges::count(line, ']') ? "]" : "";
}

// The first line with a text or button that a screen no longer shows. Its value and red dot are left out, as
// these may have changed alone.
static std::string firstGone(std::string_view gone, std::string_view now) {
  const auto lines = split(gone, "\n");
  now.remove_prefix(std::min(now.find('\n'), now.size()));  // without its name
  for (const auto line : std::span(lines).subspan(std::min<size_t>(1, lines.size()))) {
    if (line.find_first_of("\"[(") == line.npos) continue;  // it is only the name of a part
    const auto words = trimmed(line.substr(0, std::min(line.find(": "), line.find(" (!)"))));
    if (!words.empty() && now.find(words) == now.npos) return str(words, closingMark(words));
  }
  return {};
}

bool Commands::tellFolded() {
  for (size_t i = 0; i < happened_.shown.size(); ++i) {
    const std::string &screen = happened_.shown[i], &before = happened_.before[i];
    const auto asRead = [&](std::string_view part) {
      return isMenu(screen) ? std::string(part) : headless::textForPlayers(part, screen, mostRows_);
    };
    const std::string gone = firstGone(asRead(headless::newLines(before, screen)), asRead(screen));
    if (gone.empty() || readsSame(before, screen)) continue;
    // Rows of the menu go without the player, as the chat clears itself.
    if (headless::nameOf(screen) == "Chat_MiniPanel" || (isMenu(screen) && headless::isDigit(gone[0])))
      continue;
    if (isEmpty(screen)) {  // nothing is left of it
      out_ << closedText(before);
      return true;
    }
    const bool isFolded = isMenu(screen) && !contains(gone, '[');
    out_ << headless::heading(screen) << "\n  no longer: " << harmless(gone)
         << (isFolded ? " (the same press brings it back)" : "") << "\n";
    return true;
  }
  return false;
}

bool Commands::tellWayBack() {
  const auto gone =
      std::ranges::find_if(happened_.gone, [](const std::string& screen) { return contains(screen, '['); });
  if (gone == happened_.gone.end()) return false;
  const std::string now = headless::heading(headless::topmost(watch_.screens()));
  out_ << (now == headless::placeName() ? closedText(*gone) : str("Back: ", now, "\n"));
  return true;
}

bool Commands::tellArrival() {
  const std::string place = headless::placeName();
  if (place.empty() || servers_.isPlayerFighting())
    return servers_.isPlayerFighting();  // a fight is told of by itself
  out_ << (DungeonManager::isMainCity() ? "Back: " : "You are there: ") << place << "\n";
  return true;
}

void Commands::tellFailures(std::span<const std::string_view> unanswered) {
  if (!unanswered.empty()) {
    out_ << "nobody answers ";
    for (auto name : unanswered) out_ << name << (name == unanswered.back() ? "" : ", ");
    out_ << ": on " << unanswered[0] << ": RECORDS would\n";
  }
  for (const auto& line : happened_.logged)
    if (line.level == host::LogLevel::error) out_ << "log: " << harmless(inOneLine(line.text)) << "\n";
}

void Commands::tellStory() {
  out_ << shortTexts_;
  for (size_t i = 0; i < happened_.shown.size(); ++i)
    if (isMenu(happened_.shown[i]) || headless::isPicture(happened_.shown[i])) continue;
    else if (const std::string news = headless::newLines(happened_.shown[i], happened_.before[i]);
             !isEmpty(news))
      out_ << asTold(news, happened_.shown[i]) << "\n";
}

std::string Commands::asTold(std::string_view part, std::string_view screen) {
  if (traces) return harmless(std::string(part));
  const std::string text = headless::textForPlayers(part, screen, mostRows_);
  const std::string heading(headless::nameOf(text));
  // A page of the same window needs no second heading.
  const bool goesOn = std::exchange(heading_, heading) == heading && !isEmpty(text);
  return harmless(goesOn ? text.substr(heading.size() + 1) : text);
}

}  // namespace layer
