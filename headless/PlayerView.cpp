#include "headless/PlayerView.h"

#include "headless/Captions.h"
#include "headless/Screens.h"

namespace layer::headless {
namespace {

constexpr size_t lineWidth = 100;

std::string number(double value) {
  return value == std::floor(value) ? str(std::llround(value)) : str(value);
}
std::string percent(double part) { return str(std::lround(part * 100), '%'); }

// What the player sees of a node and of all below it.
struct ShownNode {
  std::string name;
  std::string own;
  std::vector<ShownNode> inner = {};
  RowName row = {};  // the thing that a button without words stands for
};

constexpr std::string_view nothing = "nothing";  // for an empty list

// Whether it is a place for an item, and empty.
bool isEmptyPlace(const Widget& widget) {
  if (!isVisible(widget)) return false;
  if (widget.holdsItems)  // a grey cell only shows what would fit
    return std::ranges::all_of(widget.children, &Widget::grey);
  return std::ranges::any_of(widget.children, [](const Widget* child) { return isEmptyPlace(*child); });
}

// Whether it lists things; item cells and effects don't count.
bool isList(const Widget& widget) {
  return (widget.rows || widget.holdsCopies) && !widget.holdsItems && !widget.name.starts_with("Fx_");
}
bool hasRows(const Widget& list) {
  return std::ranges::any_of(list.children, [](const Widget* row) {
    return isVisible(*row) && !row->toggle && !writtenText(*row, false).empty();
  });
}
bool tellsWhatIsListed(const Widget& widget) {
  if (!isVisible(widget)) return false;
  if (isList(widget) && hasRows(widget)) return true;
  if (!widget.text.empty() && (widget.name.starts_with("No") || widget.name == "Empty")) return true;
  return std::ranges::any_of(widget.children, [](const Widget* child) { return tellsWhatIsListed(*child); });
}
// Whether it is an empty list on a screen that says nothing about that, and lists nothing else.
bool isBareList(const Widget& list) {
  constexpr std::string_view besides[] = {
      "Filters", "Buttons",  "Gains",    "Groups", "Rewards",
      "Content", "Pictures", "itemInfo", "Entries"};  // nobody misses anything if these are empty
  if (!isList(list) || !list.parent ||
      std::ranges::any_of(list.children, [](auto* row) { return isVisible(*row); }))
    return false;
  if (std::ranges::find(besides, list.name) != std::end(besides)) return false;
  return !tellsWhatIsListed(screenOf(list));
}

std::string ownText(const Widget& widget, bool inControl) {
  std::string seen;
  auto add = [&](const std::string& more) { seen += (seen.empty() ? "" : " ") + more; };
  if (widget.toggle) add(str(widget.toggle->on ? "[x] " : "[ ] ", caption(widget)));
  else if (widget.press && widget.pressable) add(str('[', caption(widget), ']'));
  else if (widget.press) add(str('(', caption(widget), ')'));
  else if (widget.input) add(str('{', widget.text, '}'));
  else if (!widget.text.empty() && !inControl) add(str('"', plainEntries(widget.text, widget.inLine), '"'));
  if (widget.press && isEmptyPlace(widget) && !find(widget.node, "Empty")) add("empty");
  if (isBareList(widget) && !inControl) add(std::string(nothing));
  if (widget.beside && !headless::widget(widget.beside).text.empty())  // such as the field of a number pad
    add(str('"', headless::widget(widget.beside).text, '"'));
  if (widget.node.isTypewriting()) seen += "...";
  if (const auto& slider = widget.slider) {
    const bool isBar = slider->least == 0 && slider->most == 1;
    add(isBar ? percent(slider->value)
              : str(number(slider->value), " of ", number(slider->least), " to ", number(slider->most)));
  }
  if (const auto& dropdown = widget.dropdown; dropdown && !dropdown->options.empty())
    add(str('<', dropdown->options[static_cast<size_t>(dropdown->choice)], '>'));
  if (widget.itemIcon && !isControl(widget)) add(itemName(widget.itemIcon));
  if (!widget.model.empty()) add(str('<', widget.model, '>'));
  if (widget.fill.value_or(1) != 1) add(percent(*widget.fill));
  if (widget.redPoint || waitsToBeOpened(widget)) add("(!)");
  return seen;
}

// Rows of small pictures, which a text beside them counts.
bool isCounted(std::string_view name) { return name == "FiveStar" || name == "SmallQuality"; }

std::string headLine(const ShownNode& seen) {
  if (seen.own.empty() || seen.name.empty() || seen.own == str('"', seen.name, '"'))
    return seen.own.empty() ? seen.name : seen.own;
  return str(seen.name, seen.own == nothing ? ": " : " ", seen.own);
}

// All that there is to see, in one line.
std::string inOneLine(const ShownNode& seen) {
  std::string all = seen.own.empty() ? "" : headLine(seen);
  for (const ShownNode& inner : seen.inner) all += str(all.empty() ? "" : " ", inOneLine(inner));
  return all;
}

bool isEmpty(const ShownNode& seen) { return seen.own.empty() && seen.inner.empty(); }

// The name ahead of what shows: rows have their number, and the marks of an item need none.
std::string label(const Widget& widget) {
  if (isNumber(widget.name)) return widget.name;
  std::string_view name = widget.name;
  const std::string_view around = widget.parent ? widget.parent->name : std::string_view();
  const bool isMark = name.starts_with("Node_") || name.starts_with("VFX");
  const bool isFrame = name == "Scroll" || (name == "Content" && around == "Scroll") ||
                       (name == "Grid" && around == "ChatNode");
  if (isMark || isFrame) return {};
  // "Text_CostLeft" needn't say once more that it is on the left.
  if ((around == "Left" || around == "Right") && name.ends_with(around)) name.remove_suffix(around.size());
  return inWords(name);
}

// A text that is only a number, without its quotation marks; "" for all others.
std::string quotedNumber(std::string_view text) {
  if (text.size() < 3 || text[0] != '"' || !isNumber(text.substr(1, text.size() - 2))) return {};
  return std::string(text.substr(1, text.size() - 2));
}

ShownNode shownNode(const Widget& widget, bool inControl = false);

void lookInto(const Widget& widget, bool inControl, ShownNode& seen) {
  const bool isItem = !itemIn(widget).empty();
  std::vector<const Widget*> labels;  // texts that the buttons beside them are called by
  for (const Widget* child : widget.children)
    if (isControl(*child)) labels.push_back(labelBeside(*child));
  for (const Widget* child : widget.children) {
    if (!isVisible(*child) || isCounted(child->name) || std::ranges::count(labels, child) ||
        (isItem && (child->itemIcon || child->name == "Count")))
      continue;
    ShownNode part = shownNode(*child, inControl && !(child->rows && hasRows(*child)));
    if (isEmpty(part)) continue;
    if (part.own == star && !seen.inner.empty() && seen.inner.back().own.ends_with(star))
      seen.inner.back().own += star;
    else if (const std::string count = seen.inner.empty() ? "" : quotedNumber(seen.inner.back().own);
             part.own == star && !count.empty())  // the number of stars, with a single star behind it
      seen.inner.back() = {{}, count + part.own};
    else if (part.name.empty() && part.own.empty())
      std::ranges::move(part.inner, std::back_inserter(seen.inner));
    else seen.inner.push_back(std::move(part));
  }
  std::vector<std::string> rowNames;  // texts and items that a button is called by, which needn't show twice
  for (const ShownNode& part : seen.inner)
    if (part.row.of == &widget)
      for (auto name : {str('"', part.row.text, '"'), str('<', part.row.text, '>')}) rowNames.push_back(name);
  for (const std::string& name : rowNames)
    std::erase_if(seen.inner, [&](const ShownNode& other) { return other.own == name; });
}

ShownNode shownNode(const Widget& widget, bool inControl) {
  const bool isItem = !itemIn(widget).empty(), isPressed = isControl(widget);
  ShownNode seen{{}, ownText(widget, inControl)};
  if (isItem && !inControl && !hasControl(widget)) seen.own = str('<', itemIn(widget), '>');
  lookInto(widget, inControl || isPressed, seen);  // the texts in a control are its name
  const bool isText = widget.isText || !widget.text.empty();
  const bool isPicture = widget.children.empty() && !widget.rows && !widget.holdsItems && !isText;
  if (std::string ended = outcome(widget); !ended.empty()) return {{}, std::move(ended)};
  if ((widget.placed || widget.turnsGrey) && isPicture && isEmpty(seen)) {
    const std::string means = markText(widget);
    if (means == star) return {{}, widget.grey ? "" : means};  // a grey star is still to be won
    if (widget.placed && widget.fill && !means.empty()) return {label(widget), percent(*widget.fill)};
    if (widget.placed) return {{}, means};
  }
  if (isPressed) seen.row = rowName(widget);
  else if (!isItem && !isEmpty(seen)) seen.name = label(widget);
  if (isItem)  // marks on an item stand behind its name
    for (const ShownNode& part : std::exchange(seen.inner, {}))
      seen.own += str(seen.own.empty() ? "" : " ", inOneLine(part));
  if (!seen.own.empty()) return seen;

  // A button that has the name of its row stands for the whole row, but not if it is one of several in a
  // list.
  const auto isIt = [&](const ShownNode& part) { return part.row.of == &widget; };
  const bool isOneOfMany = isList(widget) && seen.inner.size() > 1;
  if (!isOneOfMany && std::ranges::count_if(seen.inner, isIt) == 1) {
    const auto button = std::ranges::find_if(seen.inner, isIt);
    ShownNode row = std::move(*button);
    seen.inner.erase(button);
    std::ranges::move(seen.inner, std::back_inserter(row.inner));
    return row;
  }
  if (seen.inner.size() != 1) return seen;
  ShownNode only = std::move(seen.inner[0]);            // a node that holds only one other shows as that
  const bool isFrame = widget.name.ends_with("Image");  // its name says nothing about the text on it
  if (only.name.empty() && only.own.starts_with('"') && !isFrame) only.name = seen.name;
  return only;
}

// Puts a caption and what it announces on one line: "Before"  <Coins>  "300", or "Each day:"  [Herbs x4].
std::vector<ShownNode> withCaptions(std::vector<ShownNode> parts) {
  const auto isText = [](const ShownNode& part) { return part.own.starts_with('"') && part.inner.empty(); };
  const auto announces = [&](const ShownNode& part, const ShownNode& next) {
    const bool isCaption = isText(part) && (part.own.ends_with(":\"") || part.own.ends_with(": \""));
    const bool isItem = !next.own.empty() && next.own[0] != '"' && next.inner.empty();
    return isCaption && (isItem || (isText(next) && !next.name.empty() && part.name.starts_with(next.name)));
  };
  std::vector<ShownNode> lines;
  for (size_t i = 0; i < parts.size(); ++i) {
    ShownNode& part = parts[i];
    const bool hasNext = i + 1 < parts.size();
    const bool isPicture = part.own.starts_with('<') && part.own.ends_with('>') && part.inner.empty();
    if (isPicture && hasNext && !quotedNumber(parts[i + 1].own).empty()) {
      std::string price = str(headLine(part), "  ", headLine(parts[++i]));
      if (!lines.empty() && isText(lines.back()) && std::ranges::none_of(lines.back().own, isDigit)) {
        price = str(headLine(lines.back()), "  ", price);
        lines.pop_back();
      }
      lines.push_back({{}, price});
    } else if (hasNext && announces(part, parts[i + 1])) {
      lines.push_back({{}, str(headLine(part), "  ", headLine(parts[++i]))});
    } else {
      lines.push_back(std::move(part));
    }
  }
  return lines;
}

void write(ShownNode seen, size_t depth, std::string& out) {
  std::string line(depth * 2, ' ');
  line += headLine(seen);
  bool flat = std::ranges::all_of(seen.inner, [](const ShownNode& inner) { return inner.inner.empty(); });
  std::string all = line;
  for (const ShownNode& inner : seen.inner) all += (&inner == &seen.inner[0] ? ": " : "  ") + headLine(inner);
  if (depth && flat && all.size() <= lineWidth) {
    out += all + "\n";
    return;
  }
  out += line + "\n";
  for (ShownNode& inner : withCaptions(std::move(seen.inner))) write(std::move(inner), depth + 1, out);
}

}  // namespace

std::string plain(std::string_view text) { return plain(text, true); }

std::string show() {
  std::string out;
  for (const OpenScreen& screen : openScreens()) {
    // A screen that stands on another is shown with that.
    if (!screen.shown || widget(screen.scene).parent) continue;
    ShownNode seen{screen.name, {}};
    lookInto(widget(screen.scene), false, seen);
    write(std::move(seen), 0, out);
  }
  return out;
}

}  // namespace layer::headless
