/*
 * Finds out what has changed since the last look, and compares screens as text.
 * ChangeWatch::newChanges() empties the shared lists of sent records, announcements, scene
 * requests and missing texts, so a second watch wouldn't find the same entries. For the screens it
 * compares the present text of show() with the one kept from the previous call. screensIn() cuts
 * such a text into one part per screen, and the other helpers work on these parts or on single
 * lines.
 */
#include "headless/ObservedChanges.h"

#include "core/codec.h"
#include "core/textAndNumbers.h"
#include "headless/Captions.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Networker.h"
#include "headless/PlayerView.h"
#include "headless/Texts.h"

namespace layer::headless {

std::string writtenText(const Record& sent) {
  const RecordType* type = findRecord(sent.id);
  // An unknown id is reported by its number; bytes that don't decode leave only the type's name.
  if (!type) return str("record ", sent.id);
  auto record = type->make();
  return decode(sent.bytes, type->shape, record.get()) ? show(type->shape, record.get())
                                                       : std::string(type->name());
}

std::string_view nameOf(std::string_view screen) { return screen.substr(0, screen.find('\n')); }

std::string withoutClocks(std::string_view line) {
  constexpr std::string_view units[] = {":", " s", " min", " h", "秒"};
  std::string rest;
  for (size_t at = 0, end; at < line.size(); at = end) {
    end = at;
    while (end < line.size() && isDigit(line[end])) ++end;
    const auto next = line.substr(end);
    // Digits count as a time if a unit follows them or a colon was kept just before. In "01:59:57"
    // the colons after 01 and 59 mark those two, and the colon before 57 marks the last, so "::"
    // remains. The 12 of "Level 12" stays.
    const bool isTime = end > at && (rest.ends_with(':') || std::ranges::any_of(units, [&](auto unit) {
                                       return next.starts_with(unit);
                                     }));
    // A byte that is no digit forms a piece of its own; without this step the loop would never
    // move on.
    if (end == at) ++end;
    if (!isTime) rest += line.substr(at, end - at);
  }
  return rest;
}
bool isSame(std::string_view before, std::string_view now) {
  return before == now || withoutClocks(before) == withoutClocks(now);
}

// A screen's name stands at the start of a line, all else is indented.
std::vector<std::string_view> screensIn(std::string_view shown) {
  std::vector<std::string_view> screens;
  // A line break followed by a space belongs to the same screen: "Bag\n Sword\nShop" gives "Bag\n
  // Sword" and "Shop". The parts are views into the text passed in, which has to outlive them.
  while (!shown.empty()) {
    size_t end = shown.find('\n');
    while (end != shown.npos && end + 1 < shown.size() && shown[end + 1] == ' ')
      end = shown.find('\n', end + 1);
    screens.push_back(shown.substr(0, end));
    shown.remove_prefix(end == shown.npos ? shown.size() : end + 1);
  }
  return screens;
}
std::string_view screenIn(std::string_view shown, std::string_view name) {
  for (const auto screen : screensIn(shown))
    if (nameOf(screen) == name) return screen;
  return {};
}

std::string newLines(std::string_view screen, std::string_view before) {
  // Each old line can excuse just one new line, as it is erased once matched. If a line stood
  // there once and now stands there twice, it is reported once.
  auto had = split(before, "\n");
  std::string lines(nameOf(screen));
  for (auto line : split(screen, "\n"))
    if (const auto same = std::ranges::find_if(had, [&](auto old) { return isSame(old, line); });
        same != had.end())
      had.erase(same);
    else if (line != nameOf(screen)) lines += str('\n', line);
  return lines;
}

bool ObservedChanges::isEmpty(bool seesRequests) const {
  // Keys without a text don't count either. The lists before and gone need no test, as they grow
  // together with shown and closed.
  return (sent.empty() || !seesRequests) && said.empty() && shown.empty() && closed.empty() &&
         sceneRequests.empty();
}

ObservedChanges ChangeWatch::newChanges() {
  ObservedChanges now;
  for (const Record& record : std::exchange(net::sentRecords(), {})) now.sent.push_back(writtenText(record));
  // Sounds and effects leave the shared list too, but aren't reported.
  for (HostAnnouncement& asked : std::exchange(headless::announcements(), {}))
    if (asked.kind != HostAnnouncement::sound && asked.kind != HostAnnouncement::effect)
      now.said.push_back(std::move(asked.text));
  now.sceneRequests = std::exchange(scene().hostRequests, {});
  now.textless = std::exchange(textless(), {});

  const auto& lines = log::lines();
  // The number of lines written since the last call is capped by those that the log holds: with 5
  // new ones and 3 held, the last 3 are taken. Otherwise the start would lie before the list.
  const auto latest =
      std::min<int64_t>(log::linesWritten() - std::exchange(logged_, log::linesWritten()), std::ssize(lines));
  now.logged.assign(lines.end() - latest, lines.end());

  // The old text needs a variable of its own, because the views in old point into it. Those in
  // fresh point into screens_, which mustn't change until the end.
  const std::string before = std::exchange(screens_, show());
  // Several may have one name, such as questions that wait behind one another.
  auto old = screensIn(before), fresh = screensIn(screens_);
  // Drops pairs that are exactly equal, one for one. A clock that has gone on makes a difference
  // here, so its screen counts as changed.
  std::erase_if(fresh, [&](std::string_view screen) {
    const auto same = std::ranges::find(old, screen);
    return same != old.end() && (old.erase(same), true);
  });
  for (auto screen : fresh) {
    // Pairs a changed screen with the first old one of its name that is still free. If two of a
    // name have become three, all with new texts, the third gets "" as its earlier state.
    const auto earlier = std::ranges::find(old, nameOf(screen), nameOf);
    now.shown.emplace_back(screen);
    now.before.emplace_back(earlier == old.end() ? "" : *earlier);
    if (earlier != old.end()) old.erase(earlier);
  }
  for (auto screen : old) {
    now.closed.emplace_back(nameOf(screen));
    now.gone.emplace_back(screen);
  }
  return now;
}

}  // namespace layer::headless
