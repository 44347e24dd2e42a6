#include "headless/ScreensForPlayers.h"

#include <span>

#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/Captions.h"
#include "headless/GameStates.h"
#include "headless/ObservedChanges.h"
#include "headless/Overlap.h"

namespace layer::headless {
namespace {

// All texts on a screen, each with its label.
struct LabelledText {
  std::string_view label, text;
};
std::vector<LabelledText> labelledTexts(std::string_view screen) {
  std::vector<LabelledText> all;
  for (auto line : split(screen, "\n")) {
    for (size_t open, at = 0; (open = line.find('"', at)) != line.npos;) {
      const size_t close = std::min(
          {line.find("\"  ", open + 1), line.find("\": ", open + 1), line.find("\" ★", open + 1),
           line.rfind('"')});
      auto label = line.substr(at, open - at);
      for (std::string_view before : {": ", "  "})
        if (const size_t end = label.rfind(before); end != label.npos)
          label.remove_prefix(end + before.size());
      all.push_back({trimmed(label), line.substr(open + 1, close - open - 1)});
      at = close + 1;
    }
  }
  return all;
}

// The first title that isn't indented further than `deepest`: parts have titles of their own, as an opened
// mail has.
std::string titleIn(std::string_view screen, size_t deepest) {
  for (auto line : split(screen, "\n")) {
    const size_t ofPart = trimmed(line).starts_with("Title") ? 0 : 2;  // "Worth: Title ..."
    for (const auto& [label, text] : labelledTexts(line))
      if (label == "Title" && !text.empty() && line.find_first_not_of(' ') + ofPart <= deepest)
        return std::string(text);
  }
  return {};
}

// Whether the line holds nothing but that text, with or without a label.
bool isOnly(std::string_view line, std::string_view text) {
  const auto open = line.find('"');
  return open != line.npos && line.substr(open) == str('"', text, '"') && line.find(':') > open;
}

// The first text that is more than a number, if possible one without digits. The player's own line in a
// ranking, or a word that the list is empty, don't name a screen.
std::string firstText(std::string_view screen) {
  std::string first;
  for (auto line : split(screen, "\n")) {
    if (trimmed(line).starts_with("Self:")) continue;
    for (const auto& [label, text] : labelledTexts(line)) {
      if (label == "Nobody" || std::ranges::none_of(text, isLetter)) continue;
      if (std::ranges::none_of(text, isDigit)) return std::string(text);
      if (first.empty() && text.find(':') == text.npos) first = text;
    }
  }
  return first;
}

// Leaves out figures, "Pet <pet 1290101 plays idle>", which players here can't see. Items stay: they begin
// with a capital.
std::string withoutFigures(std::string_view line) {
  const size_t indent = std::min(line.find_first_not_of(' '), line.size());
  std::string seen;
  for (size_t open; (open = line.find('<')) != line.npos;) {
    const size_t close = std::min(line.find('>', open), line.size() - 1) + 1;
    // Within quotes players have written it.
    const bool isWritten = std::ranges::count(str(seen, line.substr(0, open)), '"') % 2;
    const bool isFigure = !isWritten && std::islower(static_cast<unsigned char>(line[open + 1]));
    seen += line.substr(0, isFigure ? open : close);
    line.remove_prefix(close);
    if (!isFigure) continue;
    while (seen.size() > indent && (isLetter(seen.back()) || seen.back() == ' '))
      seen.pop_back();  // its label
    line.remove_prefix(std::min(line.find_first_not_of(' '), line.size()));
    if (seen.size() > indent && !line.empty()) seen += "  ";
  }
  seen += line;
  while (seen.ends_with(' ') || seen.ends_with(':')) seen.pop_back();
  return seen;
}

// "Chosen *" becomes "(chosen)".
std::string withMarksInWords(std::string_view line) {
  constexpr std::string_view isThere = " *";
  const auto isWord = [](char c) { return isLetter(c) || isDigit(c); };
  std::string seen;
  for (size_t at, next; (at = line.find(isThere)) != line.npos; line.remove_prefix(next)) {
    next = at + isThere.size();
    seen += line.substr(0, at);
    size_t from = seen.size();
    while (from > 0 &&
           (isWord(seen[from - 1]) || (from > 1 && seen[from - 1] == ' ' && isWord(seen[from - 2]))))
      --from;
    const bool isWritten = std::ranges::count(seen, '"') % 2;  // players have written it
    if (isWritten || from == seen.size() || (next < line.size() && line[next] != ' ')) {
      seen += isThere;
      continue;
    }
    seen[from] = static_cast<char>(std::tolower(static_cast<unsigned char>(seen[from])));
    seen = str(seen.substr(0, from), '(', seen.substr(from), ')');
  }
  return seen.append(line);
}

std::string chosenTab(std::string_view screen) {
  constexpr std::string_view chosen = "[x] ";
  const size_t at = screen.find(chosen);
  if (at == screen.npos) return {};
  const auto tab = screen.substr(at + chosen.size());
  return std::string(tab.substr(0, std::min({tab.find('\n'), tab.find("  "), tab.find(" (!)")})));
}

// All that a notice says which only tells numbers: "Level 30".
std::string countsText(std::string_view screen) {
  constexpr size_t most = 2;
  const auto texts = labelledTexts(screen);
  if (texts.size() > most || contains(screen, '[') || contains(screen, '<')) return {};
  std::string all;
  for (const auto& [label, text] : texts)
    all += str(all.empty() ? "" : ", ", label, label.empty() ? "" : " ", text);
  return all;
}

// Whether the line is only the name of a part in the code, such as "Box", which divides a screen.
bool isPart(std::string_view line) { return line.find_first_of("\"[(<{:0123456789") == line.npos; }

size_t indentOf(std::string_view line) { return line.find_first_not_of(' '); }

// A label such as "Skill trans" is only a name in the code. One word, such as "Winner", may be meant for
// players.
bool isOnlyInCode(std::string_view label) { return contains(label, ' ') || isNumber(label); }

// Gives a line the label that players read: "Count: Label "How many"  [1]" becomes "How many: [1]", and "Pro
// 1: Now value "Attack 81"" only "Now value "Attack 81"".
std::string calledAsItReads(std::string_view line) {
  const size_t colon = line.find(": ");
  if (colon != line.npos && isPart(line.substr(0, colon)))
    for (std::string_view label : {"Title \"", "Label \"", "Caption \""})
      if (const auto rest = line.substr(colon + 2); rest.starts_with(label))
        if (const size_t end = rest.find("\"  "); end != rest.npos) {
          const auto called = rest.substr(label.size(), end - label.size());
          return str(called, called.ends_with(':') ? " " : ": ", rest.substr(end + 3));
        }
  if (colon != line.npos && line.find_first_of("\"[(<{") > colon && isOnlyInCode(line.substr(0, colon)))
    if (const auto texts = labelledTexts(line);
        !texts.empty() && std::ranges::any_of(texts[0].text, isLetter))
      return std::string(line.substr(colon + 2));
  return std::string(line);
}

// Whether a text is clear without its label: "Runs left today: 2/2" doesn't need "Runs".
bool saysItself(std::string_view label, std::string_view text) {
  // Words that only say what kind of text it is.
  static constexpr std::string_view kinds[] = {"name", "title", "label", "caption", "heading", "headline",
                                               "hint", "tip",   "tips",  "desc",    "tag"};
  static constexpr std::string_view ofNumbers[] = {"", "Num", "Value", "Count"};
  if (contains(ofNumbers, label.substr(0, label.find_last_not_of(" 0123456789") + 1))) return true;
  if (std::ranges::none_of(text, isLetter)) return false;
  if (isOnlyInCode(label)) return true;
  const std::string words = lower(label.substr(0, label.find_last_not_of(" 0123456789") + 1));
  if (contains(kinds, std::string_view(words).substr(words.rfind(' ') + 1))) return true;
  constexpr ptrdiff_t fewWords = 4;
  if (std::ranges::count(text, ' ') >= fewWords - 1 && std::ranges::none_of(text, isDigit)) return true;
  const std::string read = lower(text);
  return isSentence(text) || text.find(':') != text.npos ||
         std::ranges::any_of(
             split(label, " "), [&](auto word) { return read.find(lower(word)) != read.npos; });
}

// Leaves out labels that the texts don't need. "Power" becomes "Battle value", as players say.
std::string withoutLabels(std::string_view line) {
  std::string read;
  const char* at = line.data();
  for (const auto& [label, text] : labelledTexts(line)) {
    const bool isLabel =
        std::ranges::all_of(label, [](char c) { return isLetter(c) || isDigit(c) || c == ' '; });
    const bool isBattleValue = label == "Power";
    if (label.empty() || !isLabel || !(isBattleValue || saysItself(label, text))) continue;
    read.append(at, label.data());
    if (isBattleValue && !text.empty() && isDigit(text[0])) read += "Battle value ";
    at = text.data() - 1;  // from its quotation mark on
  }
  return read.append(at, line.data() + line.size());
}

// Closes gaps that a text leaves for pictures: "Bonus   Hit points : 100".
std::string withoutGaps(std::string_view line) {
  std::string read;
  const char* at = line.data();
  for (const auto& [label, text] : labelledTexts(line)) {
    if (contains(text, '"')) continue;  // the text isn't parted rightly: it holds what stands beside it, too
    read.append(at, text.data());
    const size_t start = read.size();
    for (char c : trimmed(text)) {
      const bool isGap = read.size() > start && read.back() == ' ';
      if (isGap && c == ':') read.back() = c;
      else if (!isGap || c != ' ') read += c;
    }
    at = text.data() + text.size();
  }
  return read.append(at, line.data() + line.size());
}

// The title in a line that holds nothing else; "" if there is more.
std::string titleLine(std::string_view line) {
  const auto texts = labelledTexts(line);
  const bool isTitle = texts.size() == 1 && (texts[0].label == "Title" || texts[0].label == "Name");
  return isTitle && isOnly(line, texts[0].text) ? std::string(texts[0].text) : std::string();
}

std::string without(std::string_view part, std::string_view line) {
  const size_t at = line.find(part);
  return at == line.npos ? std::string(line) : str(line.substr(0, at), line.substr(at + part.size()));
}

using Lines = std::span<const std::string_view>;

// Whether a line begins a row of a list: "0: Name ..." or "0". Players don't need the number.
bool isRow(std::string_view line) {
  const size_t end = std::min(line.find_first_not_of("0123456789"), line.size());
  return end > 0 && (end == line.size() || line[end] == ':' || line[end] == ' ');
}
std::string_view withoutNumber(std::string_view row) {
  return trimmed(row.substr(std::min(row.find_first_not_of("0123456789:"), row.size())));
}

// Splits lines into those that are indented least, each with all that stands below it.
std::vector<Lines> partsOf(Lines lines) {
  std::vector<Lines> parts;
  for (size_t from = 0, to; from < lines.size(); from = to) {
    to = from + 1;
    while (to < lines.size() && indentOf(lines[to]) > indentOf(lines[from])) ++to;
    parts.push_back(lines.subspan(from, to - from));
  }
  return parts;
}

void write(Lines lines, size_t depth, size_t mostRows, std::string& out);

// A row of a list, with a dash ahead of it. "" if it says nothing.
std::string rowText(Lines row, size_t depth, size_t mostRows) {
  const std::string start = '\n' + std::string(depth * 2, ' ');
  const auto rest = withoutNumber(trimmed(row[0]));
  std::string text = rest.empty() ? "" : withoutLabels(start + "  " + std::string(rest));
  write(row.subspan(1), depth + 1, mostRows, text);
  if (!text.empty()) text[start.size()] = '-';
  return text;
}

// A part for comparing it with an earlier one: clocks may have gone on, and a row may have another number.
std::string asCompared(Lines part) {
  const auto head = trimmed(part[0]);
  std::string all(isRow(head) ? withoutNumber(head) : head);
  for (auto line : part.subspan(1)) all += str('\n', line);
  return withoutClocks(all);
}
std::string withoutDots(std::string text) {
  constexpr std::string_view dot = " (!)";
  for (size_t at; (at = text.find(dot)) != text.npos;) text.erase(at, dot.size());
  return text;
}

void writeNews(Lines now, Lines before, std::string& out);

// The new rows of a list, or all of them if more than a few are new or gone.
void writeNewRows(std::span<const Lines> rows, std::vector<std::string> known, std::string& out) {
  constexpr size_t few = 3;
  std::vector<Lines> fresh;
  for (const Lines row : rows)
    if (const auto same = std::ranges::find(known, asCompared(row)); same != known.end()) known.erase(same);
    else fresh.push_back(row);
  const bool isReplaced = fresh.size() + known.size() > few;
  for (const Lines row : isReplaced ? rows : std::span<const Lines>(fresh))
    for (auto line : row) out += str('\n', line);
}

void writeNews(Lines now, Lines before, std::string& out) {
  std::vector<Lines> rows;
  std::vector<std::string> known, knownRows;
  const auto old = partsOf(before);
  for (const Lines part : old) (isRow(trimmed(part[0])) ? knownRows : known).push_back(asCompared(part));
  for (const Lines part : partsOf(now)) {
    if (isRow(trimmed(part[0]))) {
      rows.push_back(part);
      continue;
    }
    const std::string read = asCompared(part);
    const bool isKnown = std::ranges::any_of(
        known, [&](const std::string& other) { return other == read || withoutDots(other) == read; });
    if (isKnown) continue;
    const auto same = std::ranges::find(old, part[0], [](Lines other) { return other[0]; });
    std::string below;
    writeNews(part.subspan(1), same == old.end() ? Lines() : same->subspan(1), below);
    if (same != old.end() && below.empty()) continue;
    // Its title is told as well, though that is no news.
    const std::string title = part.size() > 1 ? titleLine(part[1]) : "";
    const bool isKept = !title.empty() && below.find(part[1]) == below.npos;
    out += str('\n', isKept ? str(part[0].substr(0, indentOf(part[0])), title) : part[0], below);
  }
  writeNewRows(rows, std::move(knownRows), out);
}

// How many parts in a row read the same as the first.
size_t repeatCount(std::span<const Lines> parts) {
  const auto other = std::ranges::find_if(
      parts, [&](Lines part) { return part.size() > 1 || trimmed(part[0]) != trimmed(parts[0][0]); });
  return std::max<size_t>(static_cast<size_t>(other - parts.begin()), 1);
}

// Writes the lines for players. If a screen has only one named part, the name is left out. More than three in
// a row that read the same are written once, with their number.
void write(Lines lines, size_t depth, size_t mostRows, std::string& out) {
  const auto parts = partsOf(lines);
  const auto isNamed = [](Lines part) { return part.size() > 1 && isPart(part[0]); };
  const bool isDivided = std::ranges::count_if(parts, isNamed) > 1;
  const std::string start = '\n' + std::string(depth * 2, ' ');
  size_t rows = 0;
  for (size_t i = 0, same; i < parts.size(); i += same) {
    const Lines part = parts[i];
    const auto line = trimmed(part[0]);
    constexpr size_t few = 3;
    if (same = repeatCount(std::span(parts).subspan(i)); same <= few) same = 1;
    if (isRow(line)) {
      if (++rows <= mostRows) out += rowText(part, depth, mostRows);
    } else if (isNamed(part) && !isDivided) {
      write(part.subspan(1), depth, mostRows, out);
    } else {
      const std::string title = isNamed(part) ? titleLine(part[1]) : "";
      const auto name = isNamed(part) && line.ends_with(" page") ? line.substr(0, line.size() - 5) : line;
      out += start + (title.empty() ? withoutLabels(calledAsItReads(name)) : title);
      if (same > 1) out += str(" (", same, " times)");
      write(part.subspan(title.empty() ? 1 : 2), depth + 1, mostRows, out);
    }
  }
  if (rows > mostRows) out += str(start, "... and ", rows - mostRows, " more, which \"look\" shows");
}

}  // namespace

std::string_view topmost(std::string_view shown) {
  std::string_view top;
  for (auto screen : screensIn(shown))
    if (top.empty() || (contains(screen, '[') && !standsBesideMap(nameOf(screen)))) top = screen;
  return top;
}

std::string heading(std::string_view screen) {
  // How far lines of the screen itself are indented, and those of its parts.
  constexpr size_t itself = 2, itsParts = 4;
  const auto lines = split(screen, "\n");
  const bool isOne =
      std::ranges::count(lines, itself, [](auto line) { return line.find_first_not_of(' '); }) == 1;
  const std::string_view name = nameOf(screen);
  std::string words = titleIn(screen, isOne ? itsParts : itself);
  if (words.empty()) words = screenWords(name);
  if (words.empty()) words = titleIn(screen, itsParts);
  if (words.empty())
    if (words = firstText(screen); standsBesideMap(name) && !isSentence(words)) words = placeName();
  if (words.empty()) words = countsText(screen);
  if (words.empty())
    if (words = chosenTab(screen); !words.empty() && isNumber(words))
      words = inWords(name);  // "100" would name nothing
  if (words.empty()) words = placeName();
  if (words.empty()) words = "Here";
  words[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(words[0])));
  return words;
}

std::string textForPlayers(std::string_view part, std::string_view screen, size_t mostRows) {
  const std::string name = heading(screen);
  if (name == countsText(screen)) return name;  // it has nothing else to say
  std::vector<std::string> kept;
  for (auto line : split(part.substr(nameOf(part).size()), "\n"))
    if (!isOnly(line, name))
      if (const std::string seen = withMarksInWords(withoutFigures(line)); !seen.empty())
        kept.push_back(withoutGaps(without(str("Title \"", name, "\"  "), seen)));
  // The name of a single part is left out here as well: "Push: [Herbs]  [Use]".
  if (const size_t colon = kept.size() == 1 ? kept[0].find(": ") : std::string::npos;
      colon != std::string::npos && isPart(kept[0].substr(0, colon)))
    kept[0].replace(0, colon + 1, " ");
  const std::vector<std::string_view> lines(kept.begin(), kept.end());
  std::string text = name;
  write(lines, 1, mostRows, text);
  return text;
}

std::string news(std::string_view screen, std::string_view before) {
  std::string news(nameOf(screen));
  const auto now = split(screen, "\n"), old = split(before, "\n");
  writeNews(Lines(now).subspan(1), Lines(old).subspan(1), news);
  return news;
}

bool isPicture(std::string_view screen) {
  return screen.find_first_of("\"[({%") == screen.npos && withoutFigures(screen) != screen;
}

}  // namespace layer::headless
