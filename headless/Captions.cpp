/*
 * Finds words for screens and controls, so that they can be told as text. caption() tries one
 * source after another: a label beside the control, the item in its cell, the text written in it,
 * its own name, and at last the row it stands in, through rowName(). writtenText() gathers the
 * texts below a widget, with markup removed by plain() and items named by itemIn(). inWords()
 * turns names of nodes into words for most of the others. The one state kept here is the table of
 * screen names, which nameScreen() fills and screenWords() asks first.
 */
#include "headless/Captions.h"

#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"

namespace layer::headless {
namespace {

bool isCount(const Widget& widget) { return widget.name == "Count"; }

bool isUpper(char c) { return std::isupper(static_cast<unsigned char>(c)); }

// "ReduceTenButton" is Reduce, Ten, Button; "BGBig" is BG, Big.
std::vector<std::string_view> partsOf(std::string_view name) {
  std::vector<std::string_view> parts;
  for (size_t at = 0; at < name.size();) {
    size_t end = at + 1;
    if (isDigit(name[at])) {
      while (end < name.size() && isDigit(name[end])) ++end;
    } else if (isLetter(name[at])) {
      while (end < name.size() && isUpper(name[at]) && isUpper(name[end])) ++end;
      // In "BGBig" the run of capitals ends behind the second B. A letter follows, so it steps
      // back and leaves BG. In "VIP3" a digit follows, and VIP stays whole.
      const bool many = end > at + 1;
      if (many && end < name.size() && isLetter(name[end])) --end;  // the last capital begins the next word
      else
        while (!many && end < name.size() && isLetter(name[end]) && !isUpper(name[end])) ++end;
    } else {
      // Other characters separate words and are dropped: "Btn_Buffs" gives Btn and Buffs.
      at = end;
      continue;
    }
    parts.push_back(name.substr(at, end - at));
    at = end;
  }
  return parts;
}

// The names of some buttons as players would say them.
std::string_view actionWords(std::string_view words) {
  // The keys have the form that inWords() returns, with one capital at the start:
  // "ReduceTenButton" arrives as "Reduce ten" and leaves as "10 less". There is a single lookup,
  // so "Switch" becomes "Fold" and not "Smaller".
  static constexpr std::pair<std::string_view, std::string_view> deeds[] = {
      {"Quit", "Close"},     {"Return", "Back"},       {"Add", "More"},        {"Reduce", "Less"},
      {"Minus", "Less"},     {"Sub", "Less"},          {"Add ten", "10 more"}, {"Reduce ten", "10 less"},
      {"Add 10", "10 more"}, {"Sub 10", "10 less"},    {"Min", "Least"},       {"Max", "Most"},
      {"Rule", "Rules"},     {"Help info", "Help"},    {"Switch", "Fold"},     {"Open", "Fold"},
      {"Head", "Portrait"},  {"Chat content", "Chat"}, {"Expand", "Bigger"},   {"Fold", "Smaller"},
  };
  const auto found = std::ranges::find(deeds, words, &std::pair<std::string_view, std::string_view>::first);
  // Words that aren't listed come back as the caller's own view, which is valid just as long as
  // the caller's string.
  return found == std::end(deeds) ? words : found->second;
}

// Whether it lies behind a window, and takes the taps beside that.
bool isBackdrop(const Widget& control) {
  const std::string name = lower(control.name);
  // The control must stand directly below the root. A "MaskBtn" further down is an ordinary
  // button.
  return control.parent && !control.parent->parent &&
         std::ranges::any_of(std::array{"bg", "background", "mask"}, [&](const char* word) {
           return name.find(word) != std::string::npos;
         });
}

// Words from the name of its picture: "Titles/Pathfinder" shows a pathfinder.
std::string pictureWords(const Widget& widget) {
  if (!isVisible(widget)) return {};
  if (!widget.image.empty()) {
    // "Icons/Sword12" gives "Sword". A widget with a picture answers for itself, even with no
    // words, and its children aren't asked.
    std::string name = widget.image.substr(widget.image.rfind('/') + 1);
    std::erase_if(name, isDigit);
    return inWords(name);
  }
  for (const Widget* child : widget.children)
    if (std::string words = pictureWords(*child); !words.empty()) return words;
  return {};
}

// "Places" becomes "Place", for one of several.
std::string singular(std::string words) {
  if (words.ends_with('s') && !words.ends_with("ss")) words.pop_back();
  return words;
}

bool isCollection(const Widget& widget) {  // its name says nothing about what it holds
  return widget.name == "List" || widget.name == "Grid" || widget.name == "Bag";
}

// Names for screens without a title.
ModuleState<std::map<std::string, std::string, std::less<>>> screenNames;

}  // namespace

std::string lower(std::string_view text) {
  std::string lower(text);
  // std::tolower() is undefined for negative values, which a plain char can have in text beyond
  // ASCII, hence the unsigned parameter.
  std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
  return lower;
}

// An empty text counts as a number too, so callers that mind must check for it first, as
// isBareNumber() does.
bool isNumber(std::string_view text) { return std::ranges::all_of(text, isDigit); }

bool hasControl(const Widget& cell) {
  return std::ranges::any_of(
      cell.children, [](const Widget* part) { return isVisible(*part) && isControl(*part); });
}

std::string itemName(int64_t itemId) {
  // The brackets mark an item inside a longer text, where putCountsFirst() looks for them.
  // firstWords() and itemIn() take them off again.
  std::string name = ScriptCallHost::GetItemName(itemId);
  return name.empty() ? str("<item ", itemId, '>') : str('<', name, '>');
}

// In a text, the picture of an item with its number reads "<Key>3". This makes it "3 Key".
static void putCountsFirst(std::string& text) {
  // In "<Key>3" open is 0, close is 4 and the number is "3", so 6 characters become the 5 of "3
  // Key". The result is one character shorter, so going on at close + 1 skips nothing that stood
  // behind the number.
  for (size_t close = 0; (close = text.find('>', close)) != text.npos; ++close) {
    const size_t open = text.rfind('<', close), end = text.find_first_not_of("0123456789", close + 1);
    const std::string number = text.substr(close + 1, end == text.npos ? end : end - close - 1);
    if (open == text.npos || number.empty()) continue;
    text.replace(
        open, close + 1 + number.size() - open, str(number, ' ', text.substr(open + 1, close - open - 1)));
  }
}

// The words for pictures in a text that say what the number behind them counts.
static std::string_view meaningOf(std::string_view image) {
  // The words end with a blank because the number follows the picture directly, as in "peak 12".
  static constexpr std::pair<std::string_view, std::string_view> pictures[] = {
      {"03_ic_DianFengDJ", "peak "}, {"03_ic_shenhuaDJ", "myth "}};
  for (const auto& [picture, words] : pictures)
    if (image.find(picture) != image.npos) return words;
  return {};
}

static std::string withoutTags(std::string_view text, bool inLine) {
  // With inLine, tags vanish unless they name an item or a known picture, which turn into words.
  // Without it, just the tags listed here vanish, and others such as "<Key>" stay as written. For
  // "</color>" the slash is skipped, and for "<color=red>" the name ends at the equals sign, so
  // both are found as "color".
  static constexpr std::string_view looks[] = {"color", "gradient", "size", "outline", "b", "i"};
  std::string plain;
  for (size_t open; (open = text.find('<')) != text.npos;) {
    size_t close = text.find('>', open);
    // A '<' that is never closed is plain text, and the rest is appended as it stands.
    if (close == text.npos) break;
    std::string_view tag = text.substr(open + 1, close - open - 1);
    std::string_view name = tag.substr(tag.starts_with('/'));
    name = name.substr(0, name.find_first_of(" ="));
    plain.append(text, 0, open);
    if (auto id = tag.find("cfgid="); inLine && id != tag.npos) {
      int64_t itemId = 0;
      // The 6 is the length of "cfgid=". Reading stops where the number ends, and itemId stays 0
      // if there is none.
      std::from_chars(tag.data() + id + 6, tag.data() + tag.size(), itemId);
      plain += itemName(itemId);
    } else if (inLine && name == "Image") {
      plain += meaningOf(tag);
    } else if (!inLine && std::ranges::find(looks, name) == std::end(looks)) {
      plain.append(text, open, close + 1 - open);
    }
    text.remove_prefix(close + 1);
  }
  plain.append(text);
  if (inLine) putCountsFirst(plain);
  return plain;
}

std::string plain(std::string_view text, bool inLine) {
  std::string plain = withoutTags(text, inLine);
  std::ranges::replace(plain, '\n', ' ');
  return plain;
}

// A line that begins with a capital or a number is an entry of its own, such as "3 star dust" below "2
// berries". Sentences aren't.
std::string plainEntries(std::string_view text, bool inLine) {
  const std::string lines = withoutTags(text, inLine);
  std::string all;
  for (const auto line : split(lines, "\n")) {
    // "2 berries" and "3 star dust" become "2 berries, 3 star dust". After "You get:" no comma is
    // added, since that line ends in neither a letter nor a digit.
    const bool isEntry = !line.empty() && (isDigit(line[0]) || isUpper(line[0])) && !line.ends_with('.');
    if (isEntry && !all.empty() && (isDigit(all.back()) || isLetter(all.back()))) all += ',';
    if (!all.empty()) all += ' ';
    all += line;
  }
  return all;
}

// "62" or "91k": a number that doesn't say what it counts.
static bool isBareNumber(std::string_view text) {
  return !text.empty() && isDigit(text[0]) && isNumber(text.substr(0, text.size() - text.ends_with('k')));
}

std::string firstWords(const Widget& widget) {
  if (!isVisible(widget) || widget.input) return {};
  std::string text = widget.itemIcon ? itemName(widget.itemIcon) : plain(widget.text, widget.inLine);
  if (text.starts_with('<')) text = text.substr(1, text.size() - 2);
  // "91k" has a letter but names nothing, so the second check is needed to go on to the children.
  if (std::ranges::any_of(text, isLetter) && !isBareNumber(text)) return text;
  for (const Widget* child : widget.children)
    if (!isControl(*child))
      if (text = firstWords(*child); !text.empty()) return text;
  return {};
}

std::string ownWords(const Widget& control) {
  // An empty answer sends caption() on to rowName(), which names the control by its item.
  if (control.itemIcon) return {};
  if (isBackdrop(control)) return "Anywhere";
  const std::string words = inWords(control.name);
  if (words == "Tips") return {};
  return words.empty() ? firstWords(control) : std::string(actionWords(words));
}

std::string itemIn(const Widget& cell) {
  if (cell.name != "UIItem") return {};
  const auto icon =
      lookUpIf(cell.children, [](const Widget* part) { return isVisible(*part) && part->itemIcon; });
  if (!icon) return {};
  std::string name = itemName((*icon)->itemIcon);
  if (name.starts_with('<')) name = name.substr(1, name.size() - 2);
  for (const Widget* part : cell.children)
    if (isCount(*part) && isVisible(*part) && !part->text.empty()) {
      const std::string count = plain(part->text, part->inLine);
      const size_t slash = count.find('/');
      // A count of "3" gives "Key x3", and "1/2" gives "Key: takes 2, you have 1".
      if (slash == count.npos) name += str(isDigit(count[0]) ? " x" : " ", count);
      else name += str(": takes ", count.substr(slash + 1), ", you have ", count.substr(0, slash));
    }
  return name;
}

static std::string withLabel(std::string_view number, const Widget& by) {
  static constexpr std::string_view mere[] = {"num", "count", "gold", "value", "place", "point", "equip"};
  std::string words = inWords(by.name);
  // Numbers at the end of the name go: a text 62 in "Level2" becomes "Level 62". If nothing else
  // is left, npos + 1 is 0 and the words are empty.
  words.resize(words.find_last_not_of(" 0123456789") + 1);
  if (words == "Power") words = "Battle value";
  const std::string last = lower(words.substr(words.rfind(' ') + 1));
  // Names such as "GoldNum" end in a word that explains nothing, so the number stands alone.
  // "Battle value" needs its exception because "value" is among those words.
  const bool isMere =
      words != "Battle value" && (last.empty() || std::ranges::find(mere, last) != std::end(mere));
  return isMere ? std::string(number) : str(words, ' ', number);
}

// Whether a text isn't a name, but says something about the thing that was just named: "Yes or no: It has
// begun. Come in".
static bool isProse(std::string_view text) {
  constexpr ptrdiff_t someWords = 5;
  // Five words have four blanks, hence the minus 1. The text must not be empty, as its first
  // character is read.
  const bool isLong = isUpper(text[0]) && std::ranges::count(text, ' ') >= someWords - 1;
  return isSentence(text) || text.find(". ") != text.npos || (isLong && text.find(':') == text.npos);
}

static bool hasLabel(std::string_view text) { return text.find(": ") != text.npos; }  // "Done: 0/2"

std::string writtenText(const Widget& widget, bool tags) {
  // A widget's own text hides whatever its children say.
  if (!widget.text.empty()) return tags ? widget.text : plain(widget.text, widget.inLine);
  std::string all;
  // A cell with a visible control of its own isn't named here, since caption() can give the item's
  // name to that control. Where the item is named, the loop below leaves out its count, which
  // itemIn() has already told.
  if (!tags && !hasControl(widget)) all = itemIn(widget);
  const bool isItem = !all.empty();
  const auto isMissing = [&](const Widget& child) {
    return widget.holdsItems && child.grey;
  };  // a grey cell only shows what would fit there
  for (const Widget* child : widget.children)
    if (isVisible(*child) && !isControl(*child) && !child->input && !(isItem && isCount(*child)) &&
        !isMissing(*child) && (tags || !child->rows))  // the rows of a list are told one by one
      if (std::string text = writtenText(*child, tags); !text.empty()) {
        if (!tags && !all.empty() && isBareNumber(text)) text = withLabel(text, *child);
        // This also takes the first text, because every text starts with an empty one, so
        // all.back() below is read just when there is something. Later texts follow a colon if
        // they explain a name, or a comma beside labels: "Done: 0/2, Level 5".
        if (text.starts_with(all)) all = text;  // the name of a thing beside its picture
        else if (!tags && isLetter(all.back()) && (isProse(text) || child->name == "ActiveStateText"))
          all += str(": ", text);
        else
          all += str(
              !tags && (hasLabel(text) || hasLabel(all)) && isUpper(text[0]) && !isSentence(all) ? ", " : " ",
              text);
      }
  return all;
}

std::string inWords(std::string_view name) {
  static constexpr std::string_view kinds[] = {
      "Btn", "btn",  "Button", "Tog",    "Toggle", "Ts",   "Node",      "Img", "Image",
      "Raw", "Icon", "icon",   "Text",   "UI",     "Com",  "Clone",     "L",   "Bg",
      "BG",  "bg",   "Item",   "Prefab", "Panel",  "Area", "Background"};
  // The bars with money at the top of many screens.
  static constexpr std::pair<std::string_view, std::string_view> money[] = {
      {"ComUI_currencyBar_coin", "Coins"},
      {"ComUI_currencyBar_Zuan", "Diamonds"},
      {"ComUI_currencyBar_bangZuan", "Bound diamonds"},
      {"ComUI_currencyBar_RawImg", ""},
      {"ComUI_currencyBar", "Money"},
  };
  // These names are compared by their start, so "ComUI_currencyBar" must stay last, or it would
  // hide the longer ones.
  for (const auto& [node, words] : money)
    if (name.starts_with(node)) return std::string(words);
  // Names in the game's prefabs that players wouldn't understand. Some only hold others, and need no words.
  static constexpr std::pair<std::string_view, std::string_view> others[] = {
      {"OptionSmall", ""},
      {"OptionBig", ""},
      {"SystemNode", ""},
      {"ChatNode", ""},
      {"NRank", "Tag"},
      {"HornContent", "Trumpet"},
      {"Combal", "Combo"},
      {"AutoVoice", "Speaks"},
      {"MicSelect", "Channels"},
      {"MICS", "Mics"},
      {"MIC", "Mic"},
      {"CheckTeamBattle", ""},
      {"CheckTeamBattleHero", ""},
      {"CheckTeamAssistHero", ""},
      {"EquipName", ""},
      {"LV_", "Level"},
      {"LV1", ""},
      {"LV2", ""},
      {"Text_HeroName", ""},
      {"Text_Fetter", ""},
      {"myPlayer", "Own"},
      {"enemyPlayer", "Rival"},
      {"1V1ModelPanel", "Best of each career"},
      {"NumImg", "Count"},
      {"GetImg", "Got"},
      {"IconGrid", "Gains"},
      {"GrowUpPanel", "Levels"},
      {"QualityUpPanel", "Grades"},
      {"ActivationPanel", "Locked"},
      {"AlreadyBattle", ""},
      {"Have_Content", ""},
      {"Need_Content", ""},
  };
  for (const auto& [node, words] : others)
    if (name == node) return std::string(words);
  std::string words;
  for (std::string_view part : partsOf(name)) {
    if (std::ranges::find(kinds, part) != std::end(kinds) || part.ends_with("icon")) continue;
    if (part == "Atk") part = "Power";
    if (part == "Award") part = "Reward";
    if (part == "Awards") part = "Rewards";
    // The place where this part will begin, behind the blank if there is one. "VIPRewardBtn" first
    // gives "VIP"; then start is 4, and the R there becomes small: "VIP reward".
    const size_t start = words.size() + !words.empty();
    words += str(words.empty() ? "" : " ", part);
    const bool isShort = part.size() > 1 && isUpper(part[1]);  // such as VIP
    if (!isShort) words[start] = static_cast<char>(start ? std::tolower(part[0]) : std::toupper(part[0]));
  }
  // Digits alone name nothing. Callers then look for text inside, or further up.
  return isNumber(words) ? std::string() : words;
}

std::string screenWords(const Widget& screen) {
  for (const Widget* part : screen.children)
    if (part->name.find("Title") != std::string::npos && isVisible(*part))
      if (std::string title = writtenText(*part, false); !title.empty()) return title;
  return screenWords(screen.name);
}

void nameScreen(std::string_view name, std::string_view words) {
  screenNames->insert_or_assign(std::string(name), words);
}

std::string screenWords(std::string_view name) {
  // Names given by nameScreen() win over the fixed ones below, even if they are empty.
  if (const auto words = lookUp(*screenNames, name)) return *words;
  static constexpr std::pair<std::string_view, std::string_view> menus[] = {
      {"NewMainMenuPanel", "the menu"},
      {"MainMenuPanelDy", "what is on now"},
      {"MainMenutaskPanel", "what to do"},
      {"Chat_MiniPanel", "the chat"},
      {"PushItemPanel", "the offer"}};
  for (const auto& [menu, words] : menus)
    if (name == menu) return std::string(words);
  return {};
}

const Widget* labelBeside(const Widget& control) {
  // A "Select" with words of its own needs no label, and caption() then reads those.
  if (control.name != "Select" || !control.parent || !writtenText(control, false).empty()) return nullptr;
  const auto label = lookUpIf(control.parent->children, [](const Widget* other) {
    return other->name == "Text" && isVisible(*other);
  });
  return label ? *label : nullptr;
}

std::string caption(const Widget& control) {
  if (const Widget* label = labelBeside(control)) return writtenText(*label, false);
  if (control.press && control.parent)
    if (std::string item = itemIn(*control.parent); !item.empty()) return item;
  if (std::string text = writtenText(control, false); !text.empty()) {
    // Each button shows in brackets, so its own text may have none.
    std::erase_if(text, [](char c) { return c == '[' || c == ']'; });
    // "Send 5": it can be pressed again in 5 seconds.
    return isNumber(text) ? withLabel(text, control) : text;
  }
  // The node's raw name is the last resort, so a control isn't left without a caption unless its
  // name is empty.
  if (std::string words = ownWords(control); !words.empty()) return words;
  const RowName row = rowName(control);
  return row.of ? row.text : control.name;
}

RowName rowName(const Widget& control) {
  const bool isOfItem = control.press && control.parent && !itemIn(*control.parent).empty();
  // These are sources that caption() prefers. The empty result has no `of`, which tells callers
  // that no row names the control.
  if (isOfItem || !writtenText(control, false).empty() || !ownWords(control).empty()) return {};
  bool isOneOfMany = isNumber(control.name) || control.name.starts_with("btn_");  // a row or a tab
  if (control.itemIcon) return {firstWords(control), control.parent};
  for (const Widget* row = control.parent; row; row = row->parent) {
    if (isCollection(*row)) continue;
    // At the root just the screen's name is left, so a row or tab tries its own picture first.
    if (isOneOfMany && !row->parent)
      if (std::string words = pictureWords(control); !words.empty()) return {words, row};
    // The first text in a row names a single control there, but would be wrong for one of many,
    // and the first text of a whole screen says little about a control deep inside. Those use the
    // name of the node: "btn_2" in "Grid" in "Places" skips the grid and becomes "Place".
    std::string words =
        isOneOfMany || (!row->parent && row != control.parent) ? std::string() : firstWords(*row);
    if (words.empty()) words = inWords(row->name);
    if (!words.empty()) return {isOneOfMany ? singular(words) : words, row};
    isOneOfMany |= isNumber(row->name);  // what stands further up belongs to all rows
  }
  return {};
}

}  // namespace layer::headless
