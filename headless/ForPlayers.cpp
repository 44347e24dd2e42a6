/*
 * Rewrites the indented text of screens for players: it picks the topmost screen, finds a heading
 * for it, and leaves out names from the code, row numbers and details of figures. forPlayers takes
 * the heading first, drops what would repeat it, lets write nest the other lines by their
 * indentation, and shortens figures last. Helpers such as toldOn return views into the text they
 * are given, which must outlive them.
 */
#include "headless/ForPlayers.h"

#include <span>

#include "core/helper.h"
#include "core/str.h"
#include "headless/Captions.h"
#include "headless/GameStates.h"
#include "headless/Happened.h"
#include "headless/Overlap.h"

namespace headless {
namespace {

bool isDigit(char c) { return c >= '0' && c <= '9'; }
// Where char is signed, the bytes of UTF-8 characters beyond ASCII are negative. They count as
// letters, so texts in other scripts do too.
bool isLetter(char c) { return c < 0 || std::isalpha(static_cast<unsigned char>(c)); }

std::string_view nameOf(std::string_view screen) { return screen.substr(0, screen.find('\n')); }

// Each text on it, with its label.
struct Told {
  std::string_view label, text;
};
std::vector<Told> toldOn(std::string_view screen) {
  std::vector<Told> all;
  for (auto line : split(screen, "\n")) {
    for (size_t open, at = 0; (open = line.find('"', at)) != line.npos;) {
      // A text ends at a quote before two spaces or before ": ", otherwise with the line, so that
      // it can hold quotes itself. In "Count: Label "How many"  [1]" the label is "Label" and the
      // text "How many".
      const size_t close =
          std::min({line.find("\"  ", open + 1), line.find("\": ", open + 1), line.size() - 1});
      auto label = line.substr(at, open - at);
      if (const size_t colon = label.rfind(": "); colon != label.npos) label.remove_prefix(colon + 1);
      all.push_back({trimmed(label), line.substr(open + 1, close - open - 1)});
      at = close + 1;
    }
  }
  return all;
}

// A part may have one of its own, as an opened mail has.
std::string titleIn(std::string_view screen, size_t deepest) {
  // Titles that are indented deeper than `deepest` are passed over.
  for (auto line : split(screen, "\n"))
    for (const auto& [label, text] : toldOn(line))
      if (label == "Title" && !text.empty() && line.find_first_not_of(' ') <= deepest)
        return std::string(text);
  return {};
}

// Whether the line has nothing but that text, and its label.
bool isOnly(std::string_view line, std::string_view text) {
  // A colon before the quote means that a named part holds the text: Title "Shop" passes, Box:
  // Title "Shop" doesn't.
  const auto open = line.find('"');
  return open != line.npos && line.substr(open) == str('"', text, '"') && line.find(':') > open;
}

// The first text that says more than a number, if possible one without numbers.
std::string firstText(std::string_view screen) {
  std::string first;
  for (const auto& [label, text] : toldOn(screen)) {
    if (std::ranges::none_of(text, isLetter)) continue;
    // A text without digits wins at once. "Level 5" is kept only in case none follows, and "Time:
    // 3" is never taken.
    if (std::ranges::none_of(text, isDigit)) return std::string(text);
    if (first.empty() && text.find(':') == text.npos) first = text;
  }
  return first;
}

// "<pet 1290101 plays idle>" is a pet to whoever sees no figures. Items begin with a capital.
std::string withoutFigures(std::string_view text) {
  std::string seen;
  for (size_t open; (open = text.find('<')) != text.npos;) {
    const size_t close = std::min(text.find('>', open), text.size());
    auto figure = text.substr(open, close - open);
    // The example is cut to "<pet", and its ">" stays in the text to be copied with what follows.
    // "<Herbs>" is left whole.
    if (figure.size() > 1 && std::islower(static_cast<unsigned char>(figure[1])))
      for (std::string_view more : {" in ", " with ", " plays ", " of star "})
        figure = figure.substr(0, std::min(figure.find(more), figure.find_first_of("0123456789")));
    seen += str(text.substr(0, open), trimmed(figure));
    text.remove_prefix(close);
  }
  return seen.append(text);
}

std::string chosenTab(std::string_view screen) {
  constexpr std::string_view chosen = "[x] ";
  const size_t at = screen.find(chosen);
  if (at == screen.npos) return {};
  const auto tab = screen.substr(at + chosen.size());
  // "[x] Bag (!)  [ ] Shop" gives "Bag".
  return std::string(tab.substr(0, std::min({tab.find('\n'), tab.find("  "), tab.find(" (!)")})));
}

// Of a notice that only counts: "Level 30".
std::string counts(std::string_view screen) {
  constexpr size_t most = 2;
  const auto told = toldOn(screen);
  // More than two texts, or a "[" or "<", make it more than such a notice.
  if (told.size() > most || contains(screen, '[') || contains(screen, '<')) return {};
  std::string all;
  for (const auto& [label, text] : told)
    all += str(all.empty() ? "" : ", ", label, label.empty() ? "" : " ", text);
  return all;
}

// Whether it is only called so in the code, and divides a screen: "Box".
bool isPart(std::string_view line) { return line.find_first_of("\"[(<{:0123456789") == line.npos; }

size_t indentOf(std::string_view line) { return line.find_first_not_of(' '); }

// "Count: Label "How many"  [1]" is "How many: [1]" to whoever reads it.
std::string calledAsItReads(std::string_view line) {
  const size_t colon = line.find(": ");
  // Only a name from the code gives way, and only to a text with something after it. Other lines
  // stay as they are.
  if (colon != line.npos && isPart(line.substr(0, colon)))
    for (std::string_view label : {"Title \"", "Label \"", "Caption \""})
      if (const auto rest = line.substr(colon + 2); rest.starts_with(label))
        if (const size_t end = rest.find("\"  "); end != rest.npos)
          return str(rest.substr(label.size(), end - label.size()), ": ", rest.substr(end + 3));
  return std::string(line);
}

// A line that only tells the title of a part.
std::string titleLine(std::string_view line) {
  const auto told = toldOn(line);
  return told.size() == 1 && told[0].label == "Title" && isOnly(line, told[0].text)
             ? std::string(told[0].text)
             : std::string();
}

std::string without(std::string_view what, std::string_view line) {
  const size_t at = line.find(what);
  return at == line.npos ? std::string(line) : str(line.substr(0, at), line.substr(at + what.size()));
}

using Lines = std::span<const std::string_view>;

// "0: Name ..." or "0", with what the row holds below it. A player needs no number.
bool isRow(std::string_view line) {
  // "3" and "3: Sword" are rows, "3x" and "12/20" aren't.
  const size_t end = std::min(line.find_first_not_of("0123456789"), line.size());
  return end > 0 && (end == line.size() || line[end] == ':' || line[end] == ' ');
}
std::string_view withoutNumber(std::string_view row) {
  // Stops at the first space, so numbers of the row's own stay: "0: 3 coins" becomes "3 coins".
  return trimmed(row.substr(std::min(row.find_first_not_of("0123456789:"), row.size())));
}

// Lines of one depth with what stands below them. A single part divides nothing, and isn't named.
void write(Lines lines, size_t depth, size_t mostRows, std::string& out) {
  std::vector<Lines> parts;
  for (size_t from = 0, to; from < lines.size(); from = to) {
    // Deeper lines go with the line above them: indents of 2, 4, 4 and 2 make two parts, of three
    // lines and of one.
    to = from + 1;
    while (to < lines.size() && indentOf(lines[to]) > indentOf(lines[from])) ++to;
    parts.push_back(lines.subspan(from, to - from));
  }
  const auto isNamed = [](Lines part) { return part.size() > 1 && isPart(part[0]); };
  const bool isDivided = std::ranges::count_if(parts, isNamed) > 1;
  const std::string start = '\n' + std::string(depth * 2, ' ');
  size_t rows = 0;
  for (Lines part : parts) {
    const auto line = trimmed(part[0]);
    if (isRow(line)) {
      // Rows past the limit are still counted, for the last line. Each call has its own count, so
      // a nested list has its own limit.
      if (++rows > mostRows) continue;
      std::string row = start + "  ";
      if (const auto rest = withoutNumber(line); !rest.empty()) row += rest;
      else row.clear();
      write(part.subspan(1), depth + 1, mostRows, row);
      // Either way the row begins with a line break and two spaces more than this depth, and the
      // first of these becomes the dash. A row of only a number thus gets its dash on the first
      // line below it, and one without any content vanishes.
      if (!row.empty()) row[start.size()] = '-';
      out += row;
    } else if (isNamed(part) && !isDivided) {
      write(part.subspan(1), depth, mostRows, out);
    } else {
      // A title right below the name replaces it, and both lines are then skipped: "Box" above
      // Title "Gifts" is written as "Gifts".
      const std::string title = isNamed(part) ? titleLine(part[1]) : "";
      out += start + (title.empty() ? calledAsItReads(line) : title);
      write(part.subspan(title.empty() ? 1 : 2), depth + 1, mostRows, out);
    }
  }
  if (rows > mostRows) out += str(start, "... and ", rows - mostRows, " more, which \"look\" shows");
}

}  // namespace

bool isSentence(std::string_view heading) {
  return heading.ends_with('.') || heading.ends_with('?') || heading.ends_with('!');
}

// The first screen is only a fallback. Each later one with a "[" replaces it, unless standsBeside
// holds for its name, so the last of these wins.
std::string_view topmost(std::string_view shown) {
  std::string_view top;
  for (auto screen : screensIn(shown))
    if (top.empty() || (contains(screen, '[') && !standsBeside(nameOf(screen)))) top = screen;
  return top;
}

// Tries one source after another until one has words. "Here" comes last, so the heading is never
// empty.
std::string heading(std::string_view screen) {
  constexpr size_t itself = 2, itsParts = 4;  // how far their lines are indented
  const auto lines = split(screen, "\n");
  // If a single line stands at the screen's own depth, the title of that part counts at once.
  // Otherwise it is asked only after the screen's name has given no words.
  const bool isOne =
      std::ranges::count(lines, itself, [](auto line) { return line.find_first_not_of(' '); }) == 1;
  const std::string_view name = nameOf(screen);
  std::string words = titleIn(screen, isOne ? itsParts : itself);
  if (words.empty()) words = screenWords(name);
  if (words.empty()) words = titleIn(screen, itsParts);
  if (words.empty())
    if (words = firstText(screen); standsBeside(name) && !isSentence(words)) words = placeName();
  if (words.empty()) words = counts(screen);
  if (words.empty()) words = chosenTab(screen);
  if (words.empty()) words = placeName();
  if (words.empty()) words = "Here";
  words[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(words[0])));
  return words;
}

std::string forPlayers(std::string_view part, std::string_view screen, size_t mostRows) {
  const std::string name = heading(screen);
  if (name == counts(screen)) return name;  // that is all of it
  std::vector<std::string> kept;
  for (auto line : split(part.substr(nameOf(part).size()), "\n"))
    if (!line.empty() && !isOnly(line, name)) kept.push_back(without(str("Title \"", name, "\"  "), line));
  // A single line needs no name from the code: "Count: [1]" is written as "[1]".
  if (const size_t colon = kept.size() == 1 ? kept[0].find(": ") : std::string::npos;
      colon != std::string::npos && isPart(kept[0].substr(0, colon)))
    kept[0].replace(0, colon + 1, " ");
  // These are views into kept, which must not change from here on.
  const std::vector<std::string_view> lines(kept.begin(), kept.end());
  std::string text = name;
  write(lines, 1, mostRows, text);
  return withoutFigures(text);
}

bool isPicture(std::string_view screen) {
  // There is a figure if something was cut: "<pet 12 plays idle>" counts, "<Herbs>" doesn't.
  return screen.find_first_of("\"[({%") == screen.npos && withoutFigures(screen) != screen;
}

}  // namespace headless
