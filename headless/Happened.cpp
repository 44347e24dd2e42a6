/*
 * Tells what changed between two looks at the headless host and words it for a reader.
 * Watch::happened() empties the lists of sent records and requests, takes the new log lines, and
 * compares the text of all screens with that of the last call. The other functions work on that
 * text alone: they split it into screens, find headings and quoted texts, and leave out clocks and
 * details of figures. Many of them return views into the text they were given, which must outlive
 * the result.
 */
#include "headless/Happened.h"

#include "core/codec.h"
#include "core/helper.h"
#include "core/str.h"
#include "headless/Asked.h"
#include "headless/Captions.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "headless/Show.h"
#include "headless/Texts.h"

namespace headless {
namespace {

bool isDigit(char c) { return c >= '0' && c <= '9'; }
// Where char is signed, the bytes of characters outside ASCII are negative; they count as letters,
// so texts in other scripts do too.
bool isLetter(char c) { return c < 0 || std::isalpha(static_cast<unsigned char>(c)); }

std::string_view nameOf(std::string_view screen) { return screen.substr(0, screen.find('\n')); }

std::string written(const Record& sent) {
  const RecordType* type = findRecord(sent.id);
  if (!type) return str("record ", sent.id);
  auto record = type->make();
  // Bytes that don't decode leave only the type's name; an unknown id gives "record 12".
  return decode(sent.bytes, type->shape, record.get()) ? show(type->shape, record.get())
                                                       : std::string(type->name());
}

// Without the time that a clock shows: "Come again 01:59:57", "Begins in 0 min 44 s".
std::string withoutClocks(std::string_view line) {
  constexpr std::string_view units[] = {":", " s", " min", " h"};
  std::string rest;
  for (size_t at = 0, end; at < line.size(); at = end) {
    end = at;
    while (end < line.size() && isDigit(line[end])) ++end;
    const auto next = line.substr(end);
    // A number is part of a clock if a unit follows it or a colon was just kept. "01:59:57"
    // becomes "::", where the colon before it drops the 57, while "Level 30" stays whole.
    const bool isTime = end > at && (rest.ends_with(':') || std::ranges::any_of(units, [&](auto unit) {
                                       return next.starts_with(unit);
                                     }));
    // A character that is no digit goes alone; without this step the loop would stand still.
    if (end == at) ++end;
    if (!isTime) rest += line.substr(at, end - at);
  }
  return rest;
}
// Each text on it, with its label.
struct Told {
  std::string_view label, text;
};
std::vector<Told> toldOn(std::string_view screen) {
  std::vector<Told> all;
  for (auto line : split(screen, "\n")) {
    for (size_t open, at = 0; (open = line.find('"', at)) != line.npos;) {
      // A quote ends the text only before two spaces or a colon and a space, or at the end of the
      // line. So quotes within a text stay part of it.
      const size_t close =
          std::min({line.find("\"  ", open + 1), line.find("\": ", open + 1), line.size() - 1});
      auto label = line.substr(at, open - at);
      // The label begins after the last colon: in 'Slot: Name "Axe"' it is "Name".
      if (const size_t colon = label.rfind(": "); colon != label.npos) label.remove_prefix(colon + 1);
      all.push_back({trimmed(label), line.substr(open + 1, close - open - 1)});
      at = close + 1;
    }
  }
  return all;
}

std::string titleIn(std::string_view screen) {
  constexpr std::string_view inParts = "      ";  // those have titles of their own
  for (auto line : split(screen, "\n"))
    for (const auto& [label, text] : toldOn(line))
      if (label == "Title" && !text.empty() && !line.starts_with(inParts)) return std::string(text);
  return {};
}

// Whether the line has nothing but that text, and its label.
bool isOnly(std::string_view line, std::string_view text) {
  const auto open = line.find('"');
  return open != line.npos && line.substr(open) == str('"', text, '"') && line.find(':') > open;
}

// The first text that says more than a number, if possible one without numbers.
std::string firstText(std::string_view screen) {
  std::string first;
  for (const auto& [label, text] : toldOn(screen)) {
    if (std::ranges::none_of(text, isLetter)) continue;
    if (std::ranges::none_of(text, isDigit)) return std::string(text);
    // "Day 3" is kept in case no text without digits follows. A text with a clock is passed over,
    // as the heading would change with each second.
    if (first.empty() && withoutClocks(text) == text) first = text;
  }
  return first;
}

// "<pet 1290101 plays idle>" is a pet to whoever sees no figures. Items begin with a capital.
std::string withoutFigures(std::string_view text) {
  std::string seen;
  for (size_t open; (open = text.find('<')) != text.npos;) {
    const size_t close = std::min(text.find('>', open), text.size());
    auto figure = text.substr(open, close - open);
    // "<pet 1290101 plays idle>" is cut at the earliest of these words or digits and becomes
    // "<pet>". The closing bracket isn't part of figure; it stays in text and is copied with what
    // follows.
    if (figure.size() > 1 && std::islower(static_cast<unsigned char>(figure[1])))
      for (std::string_view more : {" in ", " with ", " plays ", " of star "})
        figure = figure.substr(0, std::min(figure.find(more), figure.find_first_of("0123456789")));
    seen += str(text.substr(0, open), trimmed(figure));
    // Without a closing bracket, close is the end of the text, so the loop ends.
    text.remove_prefix(close);
  }
  return seen.append(text);
}

// Of a notice that only counts: "Level 30".
std::string counts(std::string_view screen) {
  constexpr size_t most = 2;
  const auto told = toldOn(screen);
  // Empty if there is more than a count to tell: over two texts, or a '[' or '<' on the screen.
  if (told.size() > most || contains(screen, '[') || contains(screen, '<')) return {};
  std::string all;
  for (const auto& [label, text] : told)
    all += str(all.empty() ? "" : ", ", label, label.empty() ? "" : " ", text);
  return all;
}

}  // namespace

// "Begins in 44 s" and "Begins in 43 s" are the same, "Level 30" and "Level 31" are not.
bool isSame(std::string_view before, std::string_view now) {
  return before == now || withoutClocks(before) == withoutClocks(now);
}

bool isSentence(std::string_view heading) {
  return heading.ends_with('.') || heading.ends_with('?') || heading.ends_with('!');
}

std::string_view topmost(std::string_view shown) {
  std::string_view top;
  // The last screen that has a '[' and doesn't stand beside others wins; if there is none, the
  // first screen stays.
  for (auto screen : screensIn(shown))
    if (top.empty() || (contains(screen, '[') && !standsBeside(nameOf(screen)))) top = screen;
  return top;
}

// A screen's name stands at the start of a line, all else is indented.
std::vector<std::string_view> screensIn(std::string_view shown) {
  std::vector<std::string_view> screens;
  while (!shown.empty()) {
    size_t end = shown.find('\n');
    // A line break followed by a space is inside the screen, so the search goes on to the next
    // one.
    while (end != shown.npos && end + 1 < shown.size() && shown[end + 1] == ' ')
      end = shown.find('\n', end + 1);
    screens.push_back(shown.substr(0, end));
    shown.remove_prefix(end == shown.npos ? shown.size() : end + 1);
  }
  return screens;
}

std::string newLines(std::string_view screen, std::string_view before) {
  auto had = split(before, "\n");
  std::string lines(nameOf(screen));
  // An old line is used up by the first new line that matches it. If a line stood there once and
  // now stands twice, the second one counts as new.
  for (auto line : split(screen, "\n"))
    if (const auto same = std::ranges::find_if(had, [&](auto old) { return isSame(old, line); });
        same != had.end())
      had.erase(same);
    else if (line != nameOf(screen)) lines += str('\n', line);
  return lines;
}

// Tries the sources from the most to the least telling: a title, the words known for the screen's
// name, its first text, its counts, the place. "Here" makes sure that words[0] below exists.
std::string heading(std::string_view screen) {
  const std::string_view name = nameOf(screen);
  std::string words = titleIn(screen);
  if (words.empty()) words = screenWords(name);
  if (words.empty())
    if (words = firstText(screen); standsBeside(name) && !isSentence(words)) words = placeName();
  if (words.empty()) words = counts(screen);
  if (words.empty()) words = placeName();
  if (words.empty()) words = "Here";
  words[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(words[0])));
  return words;
}

// The part begins with the screen's name, as newLines() returns it. The heading replaces that
// name, and a line that only repeats the heading is left out.
std::string forPlayers(std::string_view part, std::string_view screen) {
  const std::string name = heading(screen);
  if (name == counts(screen)) return name;  // that is all of it
  std::string text = name;
  for (auto line : split(part.substr(nameOf(part).size()), "\n"))
    if (!line.empty() && !isOnly(line, name)) text += str('\n', line);
  return withoutFigures(text);
}

bool isPicture(std::string_view screen) {
  return screen.find_first_of("\"[({%") == screen.npos && withoutFigures(screen) != screen;
}

// Closed and shown screens count, but log lines and textless don't: they alone make no event.
bool Happened::nothing(bool seesRequests) const {
  return (sent.empty() || !seesRequests) && said.empty() && shown.empty() && closed.empty() && scene.empty();
}

Happened Watch::happened() {
  Happened now;
  for (const Record& record : std::exchange(net::sent(), {})) now.sent.push_back(written(record));
  for (Asked& asked : std::exchange(headless::asked(), {}))
    if (asked.kind != Asked::sound && asked.kind != Asked::effect) now.said.push_back(std::move(asked.text));
  now.scene = std::exchange(scene().asked, {});
  now.textless = std::exchange(textless(), {});

  const auto& lines = log::lines();
  // Counts the lines written since the last call, but no more than the log still holds: with 20
  // new lines and 15 held, it takes those 15.
  const auto latest =
      std::min<int64_t>(log::written() - std::exchange(logged_, log::written()), std::ssize(lines));
  now.logged.assign(lines.end() - latest, lines.end());

  // Both strings must stay unchanged until the end, because old and fresh are views into them.
  const std::string before = std::exchange(screens_, show());
  // Several may have one name, such as questions that wait behind one another.
  auto old = screensIn(before), fresh = screensIn(screens_);
  // Removes equal screens in pairs, one old for one new, so that of two equal questions the
  // closing of one is noticed. This compares exactly, so a moved clock leaves its screen in fresh.
  std::erase_if(fresh, [&](std::string_view screen) {
    const auto same = std::ranges::find(old, screen);
    return same != old.end() && (old.erase(same), true);
  });
  for (auto screen : fresh) {
    // What is left pairs up by name: that is a changed screen. Both lists grow together, so
    // before[i] belongs to shown[i] and is empty for a new screen.
    const auto earlier = std::ranges::find(old, nameOf(screen), nameOf);
    now.shown.emplace_back(screen);
    now.before.emplace_back(earlier == old.end() ? "" : *earlier);
    if (earlier != old.end()) old.erase(earlier);
  }
  // Old screens without a partner have closed; closed has their names and gone their full text, in
  // the same order.
  for (auto screen : old) {
    now.closed.emplace_back(nameOf(screen));
    now.gone.emplace_back(screen);
  }
  return now;
}

}  // namespace headless
