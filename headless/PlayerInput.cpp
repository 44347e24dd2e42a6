#include "headless/Captions.h"
#include "headless/NameMatch.h"
#include "headless/ObservedChanges.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "headless/ScreensForPlayers.h"
#include "host/Screens.h"

namespace layer::headless {
namespace {

// Whether a text on the widget, or on something below it that is no button, reads like that.
bool reads(const Widget& widget, std::string_view text) {
  if (!isVisible(widget)) return false;
  if (!widget.text.empty() && plain(widget.text, widget.inLine) == text) return true;
  return std::ranges::any_of(
      widget.children, [&](const Widget* child) { return !isControl(*child) && reads(*child, text); });
}

// A widget that the player sees, with its path on the screen.
struct VisibleWidget {
  Widget* widget;
  std::string path;
};

void collect(Widget& from, const std::string& path, std::vector<VisibleWidget>& reached) {
  for (Widget* child : from.children) {
    if (!isVisible(*child)) continue;
    std::string childPath = path.empty() ? child->name : path + "/" + child->name;
    reached.push_back({child, childPath});
    collect(*child, childPath, reached);
  }
}

UIScene reachScreen(std::string_view name) {
  std::vector<std::string> open;
  auto screens = openScreens();
  for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
    if (!screen->shown) continue;
    if (screen->name == name) return screen->scene;
    open.push_back(screen->name);
  }
  throw std::invalid_argument(str("no screen ", name, " is open; there is ", closest(name, std::move(open))));
}

using Kind = bool (*)(const Widget&);
bool isField(const Widget& widget) { return widget.input.has_value(); }
bool isSlider(const Widget& widget) { return widget.slider || (widget.rows && widget.scrolled); }
bool isDropdown(const Widget& widget) { return widget.dropdown.has_value(); }

// Whether a control has that name by itself: by a text on it, or as what it does. The name of its row doesn't
// count.
bool isCalled(const Widget& control, std::string_view name) {
  return reads(control, name) || (caption(control) == name && !rowName(control).of);
}

std::vector<VisibleWidget> matching(
    UIScene scene, std::string_view name, Kind is, std::vector<VisibleWidget>* others = nullptr) {
  std::vector<VisibleWidget> all, matches;
  if (name.empty() && is(widget(scene))) return {{&widget(scene), ""}};
  collect(widget(scene), "", all);
  std::erase_if(all, [&](const VisibleWidget& candidate) { return !is(*candidate.widget); });
  for (const VisibleWidget& candidate : all)
    if (candidate.path == name) return {candidate};
  for (const VisibleWidget& candidate : all) {
    bool byEnd = candidate.path.size() > name.size() && candidate.path.ends_with(name) &&
                 candidate.path[candidate.path.size() - name.size() - 1] == '/';
    if (byEnd || (isControl(*candidate.widget) && isCalled(*candidate.widget, name)))
      matches.push_back(candidate);
  }
  if (others) *others = std::move(all);
  return matches;
}

Widget& reach(std::string_view screen, std::string_view name, Kind is, std::string_view listTitle) {
  UIScene scene = reachScreen(screen);
  std::vector<VisibleWidget> others;
  auto matches = matching(scene, name, is, &others);
  if (matches.size() == 1) return *matches[0].widget;

  std::vector<std::string> names;
  for (const VisibleWidget& candidate : matches.empty() ? others : matches) {
    std::string said = isControl(*candidate.widget) ? caption(*candidate.widget) : candidate.widget->name;
    names.push_back(said == candidate.widget->name ? candidate.path : str(candidate.path, " (", said, ")"));
  }
  if (matches.size() > 1)
    throw std::invalid_argument(str(screen, " has several ", name, ": ", closest(name, std::move(names))));
  Node hidden = find(scene, name);
  std::string_view why = !hidden               ? " has no "
                         : !is(widget(hidden)) ? " has something else at "
                                               : " doesn't show ";
  throw std::invalid_argument(str(screen, why, name, "; ", listTitle, ": ", closest(name, std::move(names))));
}

// Like reach(), for what the player does: it throws if another screen lies over that one.
Node reachOnTop(std::string_view screen, std::string_view name, Kind is, std::string_view listTitle) {
  const Node reached = reach(screen, name, is, listTitle).node;
  if (std::string above = screenAbove(reachScreen(screen)); !above.empty())
    throw std::invalid_argument(str(screen, " lies under ", above));
  return reached;
}

// The control that a tap there presses. A picture or text without a handler passes the tap on to what it
// stands on.
const Widget* tapTaker(const Widget& widget) {
  const Widget* taker = &widget;
  while (taker && !isControl(*taker)) taker = taker->parent;
  return taker;
}
bool isTapped(const Widget& widget) { return tapTaker(widget); }

size_t distance(std::string_view a, std::string_view b) {
  std::vector<size_t> row(b.size() + 1);
  for (size_t j = 0; j <= b.size(); ++j) row[j] = j;
  for (size_t i = 1; i <= a.size(); ++i) {
    size_t before = std::exchange(row[0], i);
    for (size_t j = 1; j <= b.size(); ++j) {
      size_t changed = before + (std::tolower(a[i - 1]) != std::tolower(b[j - 1]));
      before = row[j];
      row[j] = std::min({changed, row[j] + 1, row[j - 1] + 1});
    }
  }
  return row.back();
}

std::string nameOf(const Widget& widget) {
  const std::string name = isControl(widget) ? caption(widget) : inWords(widget.name);
  return name.empty() ? widget.name : name;
}

// The texts and items on a row; with `names` without sentences, which name nothing.
enum class TextChoice { all, names };
std::string textOn(const Widget& row, TextChoice choice = TextChoice::all) {
  if (!row.text.empty()) {
    std::string text = plain(row.text, row.inLine);
    return choice == TextChoice::names && text.ends_with('.') ? "" : text;
  }
  if (std::string item = itemIn(row); !item.empty()) return item;
  std::string all;
  for (const Widget* part : row.children) {
    if (!isVisible(*part) || isControl(*part) || part->input) continue;
    if (const std::string text = textOn(*part, choice); !text.empty() && all.find(text) == all.npos)
      all += str(all.empty() ? "" : ", ", text);
  }
  return all;
}

// The heading of the screen on which it stands.
std::string headingOf(const Widget& part) {
  const std::string &screen = screenOf(part).name, shown = show();
  const auto text = screenIn(shown, screen);
  return text.empty() ? screen : heading(text);
}

int64_t controlsOn(const Widget& part) {
  int64_t all = 0;
  for (const Widget* child : part.children)
    if (isVisible(*child)) all += isControl(*child) ? 1 : controlsOn(*child);
  return all;
}

// The text beside a widget. A part with many buttons has none that belongs to a single one.
std::string rowOf(const Widget& widget, TextChoice choice = TextChoice::all) {
  constexpr int64_t few = 6;
  const std::string name = nameOf(widget);
  for (const Widget* row = widget.parent; row && row->parent && controlsOn(*row) <= few; row = row->parent)
    if (std::string text = textOn(*row); !text.empty() && text != name) {
      std::string names = textOn(*row, choice);
      return names.empty() ? text : names;  // if rows have nothing but sentences, those have to do
    }
  return {};
}

// The name of the thing to which a widget belongs, or of that part of the screen.
std::string partOf(const Widget& widget) {
  for (const Widget* thing : widget.parent->children)
    if (isVisible(*thing) && thing != &widget && isControl(*thing) && rowName(*thing).of)
      return caption(*thing);
  for (const Widget* part = widget.parent; part && part->parent; part = part->parent)
    if (std::string words = isNumber(part->name) ? "" : inWords(part->name); !words.empty()) return words;
  return {};
}

// How well the typed words name a widget. What the player reads goes before names in the code.
NameMatch fitOf(const Widget& widget, const TypedWords& name) {
  const std::string said = isControl(widget) ? caption(widget) : inWords(widget.name),
                    inCode = isNumber(widget.name) ? "" : widget.name;
  const NameMatch asSaid = name.match(said);
  if (asSaid == NameMatch::exact) return asSaid;
  if (name.isNumber())
    return asSaid <= NameMatch::words ? asSaid : NameMatch::none;  // in the code, rows have numbers as names
  const NameMatch asCoded = name.match(inCode);
  if (asCoded == NameMatch::exact || (isControl(widget) && name.match(ownWords(widget)) == NameMatch::exact))
    return NameMatch::exactInCode;
  if (asSaid <= NameMatch::beginnings) return asSaid;
  NameMatch beside = name.matchBeside(said, partOf(widget));
  if (const NameMatch row = name.matchBeside(said, rowOf(widget, TextChoice::names));
      row < beside && rowOf(widget) != headingOf(widget))
    beside = row;  // the heading of a screen names none of its buttons
  if (beside != NameMatch::none) return beside;
  if (asSaid == NameMatch::part) return asSaid;
  const bool isRead = isControl(widget) && !writtenText(widget, false).empty();
  return asCoded == NameMatch::none || isRead ? NameMatch::none : NameMatch::partInCode;
}

bool isChosenFrom(const Widget& list, const Dropdown& offers, std::string_view name) {
  return !offers.options.empty() &&
         (fitOf(list, TypedWords(name)) == NameMatch::exact ||
          TypedWords(name).match(offers.options[static_cast<size_t>(offers.choice)]) == NameMatch::exact);
}

std::vector<VisibleWidget> allOf(std::span<const OpenScreen> screens, Kind is) {
  std::vector<VisibleWidget> all;
  for (const OpenScreen& screen : screens) collect(widget(screen.scene), "", all);
  std::erase_if(all, [is](const VisibleWidget& candidate) { return !is(*candidate.widget); });
  return all;
}

constexpr size_t longestTyped = 30;  // letters that anybody would type
bool saysMuch(const Widget& control) { return isControl(control) && caption(control).size() > longestTyped; }

template <class Is>
bool isWithin(const Widget& part, Is is) {
  return part.parent && (is(part.parent) || isWithin(*part.parent, is));
}

// The widgets that the typed words fit best, if they fit any. On covered screens names in the code don't
// count, except for buttons with a long text, such as the chat's: nobody types all that others say there.
struct BestMatches {
  NameMatch fit = NameMatch::none;
  std::vector<VisibleWidget> all = {};
};
BestMatches nearest(
    std::span<const OpenScreen> screens, const TypedWords& name, Kind is, bool isCovered = false) {
  auto [least, best] = BestMatches();
  for (const VisibleWidget& candidate : allOf(screens, is)) {
    const NameMatch fit = fitOf(*candidate.widget, name);
    const bool isRead =
        isControl(*candidate.widget) && name.match(caption(*candidate.widget)) <= NameMatch::beginnings;
    const bool isInCode = !isRead && (fit == NameMatch::partInCode ||
                                      (fit == NameMatch::exactInCode && !saysMuch(*candidate.widget)));
    if (fit == NameMatch::none || fit > least || (isCovered && isInCode)) continue;
    if (fit < std::exchange(least, fit)) best.clear();
    best.push_back(candidate);
  }
  // A row that can be pressed goes before a picture in it, which has the same name.
  const auto isFound = [all = best](const Widget* row) {
    return std::ranges::count(all, row, &VisibleWidget::widget) > 0;
  };
  std::erase_if(best, [&](const VisibleWidget& candidate) { return isWithin(*candidate.widget, isFound); });
  return {least, std::move(best)};
}

bool isChosenTab(const Widget& control) {
  return control.toggle && control.toggle->group && control.toggle->on;
}

std::string withoutDigits(const NamedControl& spot) {
  std::string name = spot.name;
  std::erase_if(name, isDigit);
  return name;
}

// What tells a control from others of the same name.
std::string whereIs(const Widget& control) {
  if (control.toggle && control.toggle->group) return "the tab";
  // Letters, also Chinese ones, or a time.
  const auto tells = [](unsigned char c) { return std::isalpha(c) || c > 127 || c == ':'; };
  std::string row = rowOf(control);
  if (std::ranges::none_of(row, tells)) row = partOf(control);
  return row.empty() ? headingOf(control) : row;
}

std::vector<NamedControl> namedControls(std::vector<VisibleWidget> found) {
  // A press does nothing there, or it is a button to speak into.
  const auto isUnlikely = [](const VisibleWidget& candidate) {
    const Widget& control = *candidate.widget;
    const bool isSpokenInto = control.hold && standsBesideMap(screenOf(control).name);
    return isControl(control) && (!control.pressable || isSpokenInto || isChosenTab(control));
  };
  if (!std::ranges::all_of(found, isUnlikely)) std::erase_if(found, isUnlikely);
  std::vector<NamedControl> spots;
  for (const VisibleWidget& candidate : found)
    spots.push_back({candidate.widget->node, nameOf(*candidate.widget)});
  for (size_t i = 0; i < spots.size(); ++i)
    if (std::ranges::count(spots, withoutDigits(spots[i]), withoutDigits) > 1)
      spots[i].row = whereIs(*found[i].widget);
  // "Learn for 60" and "Learn for 30" need the text beside them, which says what is learned. "Buy 1" and "Buy
  // 10" of the same good don't.
  const auto all = spots;
  for (NamedControl& spot : spots)
    if (std::ranges::count(all, spot.name, &NamedControl::name) == 1 &&
        std::ranges::count(all, spot.row, &NamedControl::row) > 1)
      spot.row.clear();
  return spots;
}

// Whether something else may be meant: "Be" begins "Begin" and "Bears", and the words of "Storage" may stand
// in the text below its title.
bool isGuess(const NamedControl& spot, const TypedWords& name) {
  const Widget& thing = widget(spot.node);
  const std::string title = writtenText(thing, false).empty() ? "" : firstWords(thing);
  const NameMatch fit = name.match(spot.name);
  if (name.isShort()) return fit > NameMatch::words;
  return !title.empty() && fit != NameMatch::none && name.match(title) == NameMatch::none;
}

// What a press on the screen means: a control of that name, or a part that passes its taps on to one.
Node tappedAt(std::string_view screen, std::string_view name) {
  const UIScene scene = reachScreen(screen);
  const bool isPart = matching(scene, name, isControl).empty() && matching(scene, name, isTapped).size() == 1;
  return reachOnTop(screen, name, isPart ? isTapped : isControl, "there is to press");
}

Widget& controlAt(Node part, std::string_view name) {
  if (const Widget* taker = tapTaker(widget(part))) return widget(taker->node);
  throw std::invalid_argument(str(name, " takes no tap"));
}

void tap(Node part, std::string_view name) {
  Widget& control = controlAt(part, name);
  if (!control.pressable) throw std::invalid_argument(str(name, " can't be pressed now"));
  tap(control, str(screenOf(control).name, "/", name));
}

void readAndTap(Node part, std::string_view name) {
  const Widget& button = controlAt(part, name);
  if (!waitUntilRead(UIScene(screenOf(button).node.key()), button.node) || !part)
    throw std::invalid_argument(str(name, " has gone: something else is asked by now"));
  tap(part, name);
}

constexpr struct {
  Kind is;
  std::string_view listTitle;
} uses[] = {
    {isControl, "there is to press"},
    {isField, "there is to type into"},
    {isSlider, "there is to slide"},
    {isDropdown, "there is to choose from"},
};

std::vector<VisibleWidget> controlsCalled(
    std::span<const OpenScreen> screens, std::string_view name, ControlUse use) {
  const Kind is = uses[static_cast<size_t>(use)].is;
  std::vector<VisibleWidget> found;
  for (const OpenScreen& screen : screens) {
    auto here = matching(screen.scene, name, is);
    if (isNumber(name))  // in the code, rows have numbers as names
      std::erase_if(here, [&](const VisibleWidget& candidate) { return !isCalled(*candidate.widget, name); });
    if (here.empty() && use == ControlUse::press && name.find('/') != name.npos)
      here = matching(screen.scene, name, isTapped);
    // A press is hardly meant for a button that has to be held, such as one to speak into.
    const bool isTap =
        std::ranges::any_of(here, [](const VisibleWidget& candidate) { return !candidate.widget->hold; });
    if (found.empty() || isTap) found = std::move(here);
    if (isTap) break;
  }
  const auto saysSo = [&](const VisibleWidget& candidate) {
    return isControl(*candidate.widget) && caption(*candidate.widget) == name;
  };
  // Those that the player reads go before names in the code.
  if (std::ranges::any_of(found, saysSo)) std::erase_if(found, std::not_fn(saysSo));
  return found;
}

// Throws if the name is that of a list to choose from, which can't be pressed, and tells how to choose.
void refuseOffers(std::span<const OpenScreen> screens, std::string_view name) {
  for (const VisibleWidget& list : allOf(screens, isDropdown))
    if (const Dropdown& offers = *list.widget->dropdown; isChosenFrom(*list.widget, offers, lower(name)))
      throw std::invalid_argument(
          str("choose from it: ", closest("", offers.options), "; it goes: choose ", offers.options.back(),
              " from ", nameOf(*list.widget)));
}

bool areBesideTheMap(const BestMatches& some) {
  return std::ranges::all_of(some.all, [](const VisibleWidget& candidate) {
    return standsBesideMap(screenOf(*candidate.widget).name);
  });
}

// Controls that are named by a part of their name or by the text beside them. None if a covered one has
// exactly that name, and these are only guesses; a button of the main screen also goes before other parts of
// names.
std::vector<NamedControl> controlsCalledLike(
    std::span<const OpenScreen> onTop, std::span<const OpenScreen> covered, const TypedWords& name, Kind is) {
  const auto above = nearest(onTop, name, is), below = nearest(covered, name, is, true);
  auto spots = namedControls(above.all);
  for (NamedControl& spot : spots) spot.isGuess = isGuess(spot, name);
  if (below.fit != NameMatch::exact || above.fit <= NameMatch::exactInCode) return spots;
  const bool yields = areBesideTheMap(below) || above.fit > NameMatch::beginnings ||
                      std::ranges::all_of(spots, &NamedControl::isGuess);
  return yields ? std::vector<NamedControl>() : spots;
}

// Whether a button of the main screen is meant, though a tab above it has the same name: that tab is chosen
// already, so a press there would do nothing. Buttons of the chat have the same names as its tabs, and are
// never meant.
bool isMeantBelow(
    std::span<const OpenScreen> onTop, std::span<const OpenScreen> covered, const TypedWords& name) {
  const auto above = nearest(onTop, name, isControl), below = nearest(covered, name, isControl);
  const auto isOfChat = [](const VisibleWidget& candidate) {
    return screenOf(*candidate.widget).name == "Chat_MiniPanel";
  };
  return below.fit == NameMatch::exact && areBesideTheMap(below) && !above.all.empty() &&
         std::ranges::none_of(below.all, isOfChat) &&
         std::ranges::all_of(
             above.all, [](const VisibleWidget& candidate) { return isChosenTab(*candidate.widget); });
}

// The answers to a question: "Let it play or Stop it".
std::string answersOn(UIScene question) {
  std::vector<VisibleWidget> controls;
  collect(widget(question), "", controls);
  std::string all;
  for (const VisibleWidget& candidate : controls)
    if (isControl(*candidate.widget) && candidate.widget->pressable && !candidate.widget->toggle)
      all += str(all.empty() ? "" : " or ", nameOf(*candidate.widget));
  return all;
}

void refuseCovered(std::span<const OpenScreen> covered, const TypedWords& name, Kind is) {
  auto [fit, below] = nearest(covered, name, is, true);
  if (fit >= NameMatch::part || isGuess({below[0].widget->node, nameOf(*below[0].widget)}, name))
    return;  // it may not be meant, so nobody has to leave a screen for it
  const Widget& screen = screenOf(*below[0].widget);
  UIScene above = UIScene(screen.node.key());
  // The foremost one is what the player sees.
  for (std::string next; !(next = screenAbove(above)).empty();) above = reachScreen(next);
  const std::string why =
      str(nameOf(*below[0].widget), " lies under ", headingOf(widget(above)), ": ",
          questionOn(above).empty() ? "go back first" : str("press ", answersOn(above), " first"));
  throw ControlCovered(why, screen.name, namedControls(std::move(below)));
}

// Tells that there is no such thing, and what there is.
std::string missingMessage(std::span<const OpenScreen> screens, std::string_view name, ControlUse use) {
  const auto [is, listTitle] = uses[static_cast<size_t>(use)];
  std::set<std::string> others;
  for (const VisibleWidget& candidate : allOf(screens, is)) {
    const std::string called = nameOf(*candidate.widget), title = firstWords(*candidate.widget);
    others.insert(called.size() > longestTyped && !title.empty() ? title : called);
  }
  if (others.empty()) return str("there is nothing ", listTitle.substr(listTitle.find("to ")));
  return str(
      "nothing is called ", name, "; ", listTitle, ": ", closest(name, {others.begin(), others.end()}));
}

}  // namespace

std::string closest(std::string_view word, std::vector<std::string> candidates) {
  constexpr size_t most = 12;
  if (candidates.empty()) return "none";
  if (candidates.size() > most) {
    auto alike = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
    std::ranges::stable_sort(candidates, {}, [&](const std::string& other) {
      return std::pair(std::ranges::search(other, word, alike).empty(), distance(word, other));
    });
    candidates.resize(most);
  }
  std::string all = std::move(candidates[0]);
  for (size_t i = 1; i < candidates.size(); ++i) all += ", " + candidates[i];
  return all;
}

std::vector<NamedControl> meantControls(std::string_view name, ControlUse use) {
  const auto [is, listTitle] = uses[static_cast<size_t>(use)];
  auto screens = openScreens();
  std::erase_if(screens, [](const OpenScreen& screen) { return !screen.shown; });
  if (screens.empty()) throw std::runtime_error("no screen is open");
  std::ranges::reverse(screens);
  for (const OpenScreen& screen : screens)
    if (name.starts_with(screen.name + "/")) {
      const auto path = name.substr(screen.name.size() + 1);
      const Node spot = use == ControlUse::press ? tappedAt(screen.name, path)
                                                 : reachOnTop(screen.name, path, is, listTitle);
      return {{spot, nameOf(widget(spot))}};
    }

  const auto isOnTop = [](const OpenScreen& screen) { return screenAbove(screen.scene).empty(); };
  const auto border = std::stable_partition(screens.begin(), screens.end(), isOnTop);
  const std::span onTop(screens.begin(), border), covered(border, screens.end());
  if (name.empty())
    if (auto all = allOf(onTop, is); !all.empty()) return namedControls(std::move(all));
  const TypedWords typed(name);
  if (use == ControlUse::press && isMeantBelow(onTop, covered, typed)) refuseCovered(covered, typed, is);
  if (auto found = controlsCalled(onTop, name, use); !found.empty()) return namedControls(std::move(found));
  if (use == ControlUse::press) refuseOffers(onTop, name);
  if (auto spots = controlsCalledLike(onTop, covered, typed, is); !spots.empty()) return spots;
  refuseCovered(covered, typed, is);
  throw ControlMissing(missingMessage(onTop, name, use));
}

void press(Node button) { readAndTap(button, nameOf(widget(button))); }
void press(std::string_view screen, std::string_view name) { readAndTap(tappedAt(screen, name), name); }
void tapAgain(Node button) { tap(button, nameOf(widget(button))); }

bool type(Node field, std::string_view text) { return type(widget(field), text); }
void type(std::string_view screen, std::string_view name, std::string_view text) {
  type(reachOnTop(screen, name, isField, "there is to type into"), text);
}

void slide(Node node, double value) {
  const Widget& slider = widget(node);
  if (slider.slider) return node.setValue(value);
  node.scrollTo(value);
  slider.scrolled(std::clamp(value, 0.0, 1.0));
}
void slide(std::string_view screen, std::string_view name, double value) {
  slide(reachOnTop(screen, name, isSlider, "there is to slide"), value);
}

void choose(Node dropdown, std::string_view option) {
  const auto& options = widget(dropdown).dropdown->options;
  const auto fit = [name = TypedWords(option)](const std::string& offered) { return name.match(offered); };
  const auto chosen = std::ranges::min_element(options, {}, fit);
  if (chosen == options.end() || fit(*chosen) == NameMatch::none)
    throw std::invalid_argument(str("it doesn't offer ", option, "; there is ", closest(option, options)));
  dropdown.setChoice(chosen - options.begin());
}
void choose(std::string_view screen, std::string_view name, std::string_view option) {
  choose(reachOnTop(screen, name, isDropdown, "there is to choose from"), option);
}

std::vector<std::string> pressablePaths(std::string_view screen) {
  std::vector<VisibleWidget> all;
  collect(widget(reachScreen(screen)), "", all);
  std::vector<std::string> paths;
  for (const VisibleWidget& candidate : all)
    if (isControl(*candidate.widget) && candidate.widget->pressable) paths.push_back(candidate.path);
  return paths;
}

ControlPlace placeOf(Node part) {
  const Widget* at = &widget(part);
  std::string path = at->name;
  for (at = at->parent; at && at->parent; at = at->parent) path = str(at->name, '/', path);
  for (const OpenScreen& screen : openScreens())
    if (at && screen.scene == UIScene(at->node.key())) return {screen.name, path};
  return {};
}

std::string read(std::string_view screen, std::string_view name) {
  auto is = [](const Widget& widget) { return widget.input || !writtenText(widget, true).empty(); };
  return writtenText(reach(screen, name, is, "there is to read"), true);
}

std::vector<std::string> columnTexts(std::string_view screen, std::string_view list, std::string_view name) {
  auto any = [](const Widget&) { return true; };
  std::vector<std::string> texts;
  for (const Widget* row : reach(screen, list, any, "there is").children) {
    if (!isVisible(*row)) continue;
    Node node = find(row->node, name);
    texts.push_back(node && widget(node).visible() ? writtenText(widget(node), true) : "");
  }
  return texts;
}

bool sees(std::string_view screen, std::string_view name) {
  auto any = [](const Widget&) { return true; };
  return ScriptCallHost::UIIsOpenByName(screen) && !matching(reachScreen(screen), name, any).empty();
}

}  // namespace layer::headless
