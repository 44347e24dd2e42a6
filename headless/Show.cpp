/*
 * Writes the open screens as text and lets a caller act on them by name. show() builds a tree of
 * Seen with look(), which drops nodes that say nothing, and write() prints it with indents. The
 * actions, such as press(), go through reachScreen(), matching() and reach(), which insists on
 * exactly one widget and otherwise throws with a list of names. They also refuse a screen that
 * another one covers, while read() and column() work there too.
 */
#include "headless/Show.h"
#include "headless/Overlap.h"

#include "core/Trail.h"
#include "headless/Screens.h"
#include "host/Items.h"
#include "host/Screens.h"

namespace headless {
namespace {

constexpr size_t lineWidth = 100;

bool isControl(const Widget& widget) { return widget.press || widget.toggle; }
// Looks at this widget alone, not at those above it. The walks down the tree stop at a hidden
// widget and so leave out what lies under it.
bool isVisible(const Widget& widget) { return widget.active && widget.alpha > 0; }

bool isCount(const Widget& widget) { return widget.name == "Count"; }

std::string itemName(int64_t itemId) {
  std::string name = ScriptCallHost::GetItemName(itemId);
  return name.empty() ? str("<item ", itemId, '>') : str('<', name, '>');
}

// A text as the player reads it: without the tags that only colour it.
std::string plain(std::string_view text, bool inLine) {
  // Used when inLine is false: tags with these names go and others stay as written. With inLine
  // all tags go, but one with cfgid= leaves the item's name.
  static constexpr std::string_view looks[] = {"color", "gradient", "size", "outline", "b", "i"};
  std::string plain;
  for (size_t open; (open = text.find('<')) != text.npos;) {
    size_t close = text.find('>', open);
    if (close == text.npos) break;
    std::string_view tag = text.substr(open + 1, close - open - 1);
    // The bool counts as 1 and skips a leading slash, so /color and color=#f00 both come down to
    // color.
    std::string_view name = tag.substr(tag.starts_with('/'));
    name = name.substr(0, name.find_first_of(" ="));
    plain.append(text, 0, open);
    if (auto id = tag.find("cfgid="); inLine && id != tag.npos) {
      int64_t itemId = 0;
      std::from_chars(tag.data() + id + 6, tag.data() + tag.size(), itemId);
      plain += itemName(itemId);
    } else if (!inLine && std::ranges::find(looks, name) == std::end(looks)) {
      plain.append(text, open, close + 1 - open);
    }
    text.remove_prefix(close + 1);
  }
  plain.append(text);
  std::ranges::replace(plain, '\n', ' ');
  return plain;
}

// What the cell of an item shows: "Healing potion x8". Other widgets show none.
std::string itemIn(const Widget& cell) {
  const auto icon = std::ranges::find_if(
      cell.children, [](const Widget* part) { return isVisible(*part) && part->itemIcon; });
  if (cell.name != "UIItem" || icon == cell.children.end()) return {};
  std::string name = itemName((*icon)->itemIcon);
  // The brackets from itemName() come off, so that look() can put them round name and count
  // together.
  if (name.starts_with('<')) name = name.substr(1, name.size() - 2);
  for (const Widget* part : cell.children)
    if (isCount(*part) && isVisible(*part) && !part->text.empty()) {
      // A count of 8 is added as x8, one like Lv 3 as it is. If plain() leaves nothing, count[0]
      // is the string's closing zero, not a digit.
      const std::string count = plain(part->text, part->inLine);
      name += str(std::isdigit(static_cast<unsigned char>(count[0])) ? " x" : " ", count);
    }
  return name;
}
bool hasControl(const Widget& cell) {  // which stands for the item
  return std::ranges::any_of(
      cell.children, [](const Widget* part) { return isVisible(*part) && isControl(*part); });
}

// What is written on a widget, or on the texts below it; without tags also the items there.
std::string written(const Widget& widget, bool tags) {
  if (!widget.text.empty()) return tags ? widget.text : plain(widget.text, widget.inLine);
  std::string all;
  if (!tags && !hasControl(widget)) all = itemIn(widget);
  const bool isItem = !all.empty();
  // A text that begins with all gathered so far takes its place: Potion, then Potion of fire, give
  // Potion of fire, but Potion, then New, give Potion New. The first text replaces the empty
  // string, so no space comes before it.
  for (const Widget* child : widget.children)
    if (isVisible(*child) && !isControl(*child) && !child->input && !(isItem && isCount(*child)))
      if (std::string text = written(*child, tags); !text.empty())
        all = text.starts_with(all) ? text : all + " " + text;  // a name beside its picture says the same
  return all;
}

// Whether a text on the widget, or below it, reads so.
bool reads(const Widget& widget, std::string_view text) {
  if (!isVisible(widget)) return false;
  if (!widget.text.empty() && plain(widget.text, widget.inLine) == text) return true;
  return std::ranges::any_of(widget.children, [&](const Widget* child) { return reads(*child, text); });
}

std::string caption(const Widget& control) {
  // A control with press in an item cell is called by the item, before its own text is asked. The
  // node's name is the last resort.
  if (control.press && control.parent)
    if (std::string item = itemIn(*control.parent); !item.empty()) return item;
  std::string text = written(control, false);
  return text.empty() ? control.name : text;
}

std::string number(double value) {
  return value == std::floor(value) ? str(std::llround(value)) : str(value);
}

// What there is to see of a node and the nodes below it.
struct Seen {
  std::string name;
  std::string own;
  std::vector<Seen> inner;
};

std::string own(const Widget& widget, bool inControl) {
  std::string seen;
  auto add = [&](const std::string& more) { seen += (seen.empty() ? "" : " ") + more; };
  // A toggle is asked first, so one that also has press shows as a box. Square brackets mean it
  // can be pressed now, round ones that it can't. A text inside a control is left out, as the
  // caption covers it.
  if (widget.toggle) add(str(widget.toggle->on ? "[x] " : "[ ] ", caption(widget)));
  else if (widget.press && widget.pressable) add(str('[', caption(widget), ']'));
  else if (widget.press) add(str('(', caption(widget), ')'));
  else if (widget.input) add(str('{', widget.text, '}'));
  else if (!widget.text.empty() && !inControl) add(str('"', plain(widget.text, widget.inLine), '"'));
  if (widget.node.isTypewriting()) seen += "...";
  if (const auto& slider = widget.slider)
    add(number(slider->value) + " of " + number(slider->least) + " to " + number(slider->most));
  if (const auto& dropdown = widget.dropdown; dropdown && !dropdown->options.empty())
    add(str('<', dropdown->options[static_cast<size_t>(dropdown->choice)], '>'));
  if (widget.itemIcon) add(itemName(widget.itemIcon));
  if (!widget.model.empty()) add(str('<', widget.model, '>'));
  if (widget.fill != 1) add(str(std::lround(widget.fill * 100), '%'));
  if (widget.redPoint) add("(!)");
  return seen;
}

// What stands behind or around the rest, and never says anything.
bool isScenery(std::string_view name) {
  constexpr std::string_view names[] = {"Background", "ground", "bg", "Picture", "Model", "ModelNode"};
  return std::ranges::find(names, name) != std::end(names) || name.starts_with("Fx_");
}

// Rows of small pictures; a text beside them tells the same.
bool isCounted(std::string_view name) { return name == "FiveStar" || name == "SmallQuality"; }

bool isCalledText(std::string_view name) { return name == "Text" || name == "text"; }

// The name doesn't count, so look() and show() drop a node that has nothing but a name.
bool isEmpty(const Seen& seen) { return seen.own.empty() && seen.inner.empty(); }

Seen look(const Widget& widget, bool inControl = false) {
  Seen seen{widget.name, own(widget, inControl), {}};  // a control says the texts in it
  const std::string item = itemIn(widget);
  if (!item.empty() && !hasControl(widget)) {
    seen.name.clear();
    if (!inControl) seen.own = str('<', item, '>');
  }
  inControl |= isControl(widget);
  for (const Widget* child : widget.children)
    if (isVisible(*child) && !isCounted(child->name) &&
        (item.empty() || (!child->itemIcon && !isCount(*child))))
      if (Seen inner = look(*child, inControl); !isEmpty(inner)) seen.inner.push_back(std::move(inner));
  // The star keeps a placed widget without words from being dropped as empty, and must be set
  // before the folding below.
  if (widget.placed && isEmpty(seen) && !isScenery(widget.name)) seen.own = "*";
  if (isControl(widget)) seen.name.clear();
  // A node that only holds one other gives way to it. Title over a Text that reads "Shop" becomes
  // Title "Shop", and a Panel round just that Title adds nothing.
  if (!seen.own.empty() || seen.inner.size() != 1) return seen;
  Seen only = std::move(seen.inner[0]);  // a chain of nodes is one
  if (isCalledText(only.name)) only.name = seen.name;
  return only;
}

std::string head(const Seen& seen) {
  if (seen.own.empty()) return seen.name;
  return seen.name.empty() || isCalledText(seen.name) ? seen.own : seen.name + " " + seen.own;
}

void write(const Seen& seen, size_t depth, std::string& out) {
  std::string line(depth * 2, ' ');
  line += head(seen);
  bool flat = std::ranges::all_of(seen.inner, [](const Seen& inner) { return inner.inner.empty(); });
  std::string all = line;
  for (const Seen& inner : seen.inner) all += (&inner == &seen.inner[0] ? ": " : "  ") + head(inner);
  // Children share their parent's line if none has children itself and the whole fits, indent
  // included, as in Header: Title "Shop"  [Close]. At depth 0 stands the screen's name, which
  // keeps a line to itself.
  if (depth && flat && all.size() <= lineWidth) {
    out += all + "\n";
    return;
  }
  out += line + "\n";
  for (const Seen& inner : seen.inner) write(inner, depth + 1, out);
}

// A widget that the player sees, with the ways to name it.
struct Reached {
  Widget* widget;
  std::string path;
};

// Goes depth first, so a parent comes before its children. Paths leave out the name of the widget
// where the walk starts, as in Panel/Close.
void collect(Widget& from, const std::string& path, std::vector<Reached>& reached) {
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
  // Goes backwards, so of several shown screens with one name the last in openScreens() is taken.
  for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
    if (!screen->shown) continue;
    if (screen->name == name) return screen->scene;
    open.push_back(screen->name);
  }
  throw std::invalid_argument(str("no screen ", name, " is open; there is ", closest(name, std::move(open))));
}

using Kind = bool (*)(const Widget&);

// Tries the strictest way to name a widget first. An empty name can mean the screen itself, a full
// path wins at its first match, and only then come ends of paths and, for controls, captions and
// texts. The early returns leave others unfilled; reach() reads it only when nothing matched.
std::vector<Reached> matching(
    UIScene scene, std::string_view name, Kind is, std::vector<Reached>* others = nullptr) {
  std::vector<Reached> all, matches;
  if (name.empty() && is(widget(scene))) return {{&widget(scene), ""}};
  collect(widget(scene), "", all);
  std::erase_if(all, [&](const Reached& one) { return !is(*one.widget); });
  for (const Reached& one : all)
    if (one.path == name) return {one};
  for (const Reached& one : all) {
    // The name must start right after a slash: Close fits Panel/Close but not Panel/AutoClose.
    bool byEnd = one.path.size() > name.size() && one.path.ends_with(name) &&
                 one.path[one.path.size() - name.size() - 1] == '/';
    if (byEnd || (isControl(*one.widget) && (caption(*one.widget) == name || reads(*one.widget, name))))
      matches.push_back(one);
  }
  if (others) *others = std::move(all);
  return matches;
}

Widget& reach(std::string_view screen, std::string_view name, Kind is, std::string_view what) {
  UIScene scene = reachScreen(screen);
  std::vector<Reached> others;
  auto matches = matching(scene, name, is, &others);
  if (matches.size() == 1) return *matches[0].widget;

  std::vector<std::string> names;
  for (const Reached& one : matches.empty() ? others : matches) {
    std::string said = isControl(*one.widget) ? caption(*one.widget) : one.widget->name;
    names.push_back(said == one.widget->name ? one.path : str(one.path, " (", said, ")"));
  }
  if (matches.size() > 1)
    throw std::invalid_argument(str(screen, " has several ", name, ": ", closest(name, std::move(names))));
  // collect() passes over hidden widgets, so find() is asked too, to tell a missing node from one
  // of another kind and from one that isn't seen now.
  Node hidden = find(scene, name);
  std::string_view why = !hidden               ? " has no "
                         : !is(widget(hidden)) ? " has something else at "
                                               : " doesn't show ";
  throw std::invalid_argument(str(screen, why, name, "; ", what, ": ", closest(name, std::move(names))));
}

// For what the player does: no screen may lie over it.
Widget& reachOnTop(std::string_view screen, std::string_view name, Kind is, std::string_view what) {
  Widget& reached = reach(screen, name, is, what);
  if (std::string above = coveredBy(reachScreen(screen)); !above.empty())
    throw std::invalid_argument(str(screen, " lies under ", above));
  return reached;
}

// What a tap there presses: a picture or text without a handler leaves it to what it stands on.
const Widget* takesTap(const Widget& widget) {
  // Starts at the widget itself, so a control takes its own tap. Null means that nothing up to the
  // top is a control, which isTapped() turns into false.
  const Widget* taker = &widget;
  while (taker && !isControl(*taker)) taker = taker->parent;
  return taker;
}
bool isTapped(const Widget& widget) { return takesTap(widget); }

size_t distance(std::string_view a, std::string_view b) {
  // Edit distance without regard to case, in a single row. Here before keeps the value up and to
  // the left, which writing row[j] destroys. From bag to Bags it is 1.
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

}  // namespace

std::string closest(std::string_view word, std::vector<std::string> candidates) {
  constexpr size_t most = 12;
  if (candidates.empty()) return "none";
  // Up to 12 candidates keep their order. With more, those that contain the word come first, as
  // false sorts before true, then those with the fewest changes, and the rest is cut off.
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

std::string plain(std::string_view text) { return plain(text, true); }

std::string show() {
  std::string out;
  for (const OpenScreen& screen : openScreens()) {
    if (!screen.shown || widget(screen.scene).parent) continue;  // one on another is seen there
    Seen seen{screen.name, {}, {}};
    for (const Widget* child : widget(screen.scene).children)
      if (isVisible(*child))
        if (Seen inner = look(*child); !isEmpty(inner)) seen.inner.push_back(std::move(inner));
    write(seen, 0, out);
  }
  return out;
}

void press(std::string_view screen, std::string_view name) {
  const UIScene scene = reachScreen(screen);
  // A name that no control answers to may belong to a picture or text on one, and passes if it
  // fits a single such part. Otherwise controls are searched, so that an error lists those.
  const bool isPart = matching(scene, name, isControl).empty() && matching(scene, name, isTapped).size() == 1;
  const Widget& part = reachOnTop(screen, name, isPart ? isTapped : isControl, "there is to press");
  // Not null here, since both kinds ask for a control at or above the part.
  Widget& control = widget(takesTap(part)->node);
  if (!control.pressable) throw std::invalid_argument(str(name, " of ", screen, " can't be pressed now"));
  Trail trail("button", name);
  // A copy, so it stays whole even if the toggle or the handler itself replaces the widget's
  // press.
  auto handler = control.press;
  if (control.toggle) tapToggle(control);
  handler();
}

void type(std::string_view screen, std::string_view name, std::string_view text) {
  auto is = [](const Widget& widget) { return widget.input.has_value(); };
  type(reachOnTop(screen, name, is, "there is to type into"), text);
}

void slide(std::string_view screen, std::string_view name, double value) {
  auto is = [](const Widget& widget) { return widget.slider || (widget.rows && widget.scrolled); };
  Widget& slider = reachOnTop(screen, name, is, "there is to slide");
  if (slider.slider) return slider.node.setValue(value);
  // A list's handler is called by hand once the list has moved, with the value held to 0 to 1, so
  // 1.4 arrives as 1.0.
  slider.node.scrollTo(value);
  slider.scrolled(std::clamp(value, 0.0, 1.0));
}

void choose(std::string_view screen, std::string_view name, std::string_view option) {
  auto is = [](const Widget& widget) { return widget.dropdown.has_value(); };
  Widget& dropdown = reachOnTop(screen, name, is, "there is to choose from");
  const auto& options = dropdown.dropdown->options;
  auto chosen = std::ranges::find(options, option);
  if (chosen == options.end())
    throw std::invalid_argument(
        str(name, " doesn't offer ", option, "; there is ", closest(option, options)));
  dropdown.node.setChoice(chosen - options.begin());
}

std::vector<std::string> pressable(std::string_view screen) {
  std::vector<Reached> all;
  collect(widget(reachScreen(screen)), "", all);
  std::vector<std::string> paths;
  // Gives full paths, which matching() tries before captions, so press() can take them. Whether
  // another screen lies over this one is left for press() to ask.
  for (const Reached& one : all)
    if (isControl(*one.widget) && one.widget->pressable) paths.push_back(one.path);
  return paths;
}

std::string read(std::string_view screen, std::string_view name) {
  // An input can be read even when empty; other widgets need a text on or below them. Tags stay
  // in, unlike in captions.
  auto is = [](const Widget& widget) { return widget.input || !written(widget, true).empty(); };
  return written(reach(screen, name, is, "there is to read"), true);
}

std::vector<std::string> column(std::string_view screen, std::string_view list, std::string_view name) {
  auto any = [](const Widget&) { return true; };
  std::vector<std::string> texts;
  for (const Widget* row : reach(screen, list, any, "there is").children) {
    if (!isVisible(*row)) continue;
    Node node = find(row->node, name);
    // A visible row without that node, or with it hidden, still gives an empty entry, so two
    // columns of one list keep in step.
    texts.push_back(node && widget(node).visible() ? written(widget(node), true) : "");
  }
  return texts;
}

bool sees(std::string_view screen, std::string_view name) {
  auto any = [](const Widget&) { return true; };
  // reachScreen() throws if the screen isn't there, so this is asked first. Unlike in reach(),
  // several matches are as good as one.
  return ScriptCallHost::UIIsOpenByName(screen) && !matching(reachScreen(screen), name, any).empty();
}

}  // namespace headless
