/*
 * Gathers the entries of the hub, makes the main menu's buttons from them and opens the hub on
 * request. Entries come from the activities and from guests, and are sorted once in hubEntries, on
 * whose order the buttons rely. Opening usually takes two steps: openHub stores a wish and asks
 * the server, then countHubAnswer opens the panel when enough answers are in. If they don't come,
 * giveUp ends the wish. The group that is shown lets openHub skip the wait when the hub is already
 * there.
 */
#include "features/promotions/PromotionHub.h"

#include "core/guarded.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"

namespace layer {

std::string hubButtonIcon(const List<std::string>& pictures) {
  return pictures.empty() ? "" : str("YYHDicon/YYHD_icon", pictures[0]);
}

namespace PromotionCenterManager {
namespace {

// The visit to the hub that the player has asked for. It begins once the server has told the latest.
struct Wish {
  HubVisit visit;
  int64_t answers = 0;
};
MapState<std::optional<Wish>> wish;
AccountState<int64_t> shownGroup;  // the group that the hub shows

// The hub doesn't open, so the player is led back to where they asked for it.
void giveUp() {
  // The wish is emptied before `closed` runs. So a second call does nothing, and a new wish made
  // by `closed` isn't wiped out.
  if (const auto asked = std::exchange(*wish, {})) asked->visit.closed();
}

const ActivityKind online{{.type = 106, .isElsewhere = true}};  // no screen shows this type

std::string newMark(const Activity& activity) { return str("YYHD_NEW_", activity.m_id); }

std::string picture(const Activity& activity) {
  return activity.m_pic_list.empty() ? std::string() : activity.m_pic_list[0];
}

// Nothing can be claimed any more. Funds go on paying for a while after their sale has ended.
bool isOver(const Activity& activity) {
  // An end of 0 means that the activity doesn't end.
  const int64_t end = activity.m_type == funds ? activity.m_showEndTime : activity.m_endTime;
  return end && double(end) <= timer::time();
}

// The activity's entry in the hub; none while it has nothing to show to this player.
std::optional<PromotionHubEntry> entryOf(const Activity& activity) {
  const ActivityKind::Definition& kind = ActivityKind::of(activity.m_type);
  const Player& me = player(activity.m_id);
  List<ActivityKind::Row> rows;
  // Rows are worked out only where they matter: to hide an entry that has none, or to find the dot
  // for a kind without a dot function.
  if (kind.rows && (kind.hiddenWithoutRows || !kind.dot)) rows = kind.rows(activity, me);
  if (kind.hiddenWithoutRows && rows.empty()) return {};
  ActivityKind::Dot dot;
  // An activity that is over isn't asked for its dot, and isn't marked as new even if it began
  // today.
  if (isOver(activity)) dot.orNew = false;
  else if (kind.dot) dot = kind.dot(activity, me);
  else
    dot.red = std::ranges::find(rows, ActivityKind::Row::claimable, &ActivityKind::Row::state) != rows.end();
  return PromotionHubEntry{
      .id = activity.m_id,
      .group = activity.m_teamType,
      .title = titleOf(activity),
      .groupName = activity.m_teamName,
      .icon = picture(activity),
      .red = dot.red || (dot.orNew && isNewToday(activity)),
      .effect = dot.effect,
      .page = kind.page};
}

void addActivities(List<PromotionHubEntry>& all, int64_t group) {
  for (const auto* list : activities())
    for (const Activity& activity : *list) {
      // Activities without a group have no place in the hub, whichever group is asked for.
      if (!activity.m_teamType || (group && activity.m_teamType != group)) continue;
      if (ActivityKind::of(activity.m_type).isElsewhere) continue;
      if (auto entry = guarded([&] { return entryOf(activity); })) all.push_back(std::move(*entry));
    }
}

List<MainMenuEntry::Button> buttons() {
  List<MainMenuEntry::Button> buttons;
  int64_t group = 0;
  // Relies on the order of hubEntries: groups stand together, so a new group number starts a new
  // button. Within a group the highest id comes first, so the first name and icon found are the
  // ones to keep.
  for (PromotionHubEntry& entry : hubEntries()) {
    if (!entry.hasButton) continue;
    if (entry.group != group) {
      group = entry.group;
      buttons.push_back({.press = [group] { openHub(group); }});
    }
    // There is a button by now: `group` starts at 0, and hubEntries returns no entry with group 0.
    MainMenuEntry::Button& button = *(buttons.end() - 1);
    if (button.text.empty()) button.text = std::move(entry.groupName);
    if (button.icon.empty() && !entry.icon.empty()) button.icon = str("YYHDicon/YYHD_icon", entry.icon);
    button.red = button.red || entry.red;
    button.effect = button.effect || entry.effect;
  }
  // The default icon has to wait until all entries were seen, or it would keep out the icon of a
  // later one.
  for (MainMenuEntry::Button& button : buttons)
    if (button.icon.empty()) button.icon = "YYHDicon/YYHD_icon0";
  return buttons;
}

const MainMenuEntry entry{{.name = "Promotion", .area = MainMenuEntry::strip, .buttons = buttons}};

}  // namespace

// The first line of an activity's description is its name, all others are its rules.
std::string titleOf(const Activity& activity) {
  // Without a line break, find returns npos and substr takes the whole text. An empty first line
  // falls back to the name of the group.
  const std::string title = activity.m_describe.substr(0, activity.m_describe.find('\n'));
  return title.empty() ? activity.m_teamName : title;
}
std::string rulesOf(const Activity& activity) {
  const size_t end = activity.m_describe.find('\n');
  return end == std::string::npos ? std::string() : activity.m_describe.substr(end + 1);
}

static std::string pictureOf(const Activity& activity, std::string_view kind) {
  // The first picture is the icon, the second one belongs to the page. If that is "3", the
  // background becomes "QDHD_bg3/QDHD_bg3"; without a second picture "0" takes its place.
  const std::string sprite = str(kind, activity.m_pic_list.size() > 1 ? activity.m_pic_list[1] : "0");
  return str(sprite, '/', sprite);
}
std::string backgroundOf(const Activity& activity) { return pictureOf(activity, "QDHD_bg"); }
std::string bannerOf(const Activity& activity) { return pictureOf(activity, "QDHD_banner"); }

bool isNewToday(const Activity& activity) {
  // A date on which the clocks are set back lasts 25 hours, so two times on the same date are
  // never further apart.
  constexpr double longestDay = 25 * 3600;
  const double start = double(activity.m_startTime), now = timer::time();
  return activity.m_startTime && std::abs(now - start) < longestDay && timer::isSameDate(start, now) &&
         ServerValueManager::isNewDayFor(newMark(activity));
}
void markSeen(const Activity& activity) {
  if (isNewToday(activity)) ServerValueManager::markToday(newMark(activity));
}

List<PromotionHubEntry> hubEntries(int64_t group) {
  List<PromotionHubEntry> all;
  // The gate holds back only activities; guests are asked even while it is closed.
  if (gate.isOpen()) addActivities(all, group);
  for (const PromotionHubGuests* guests : PromotionHubGuests::all())
    for (PromotionHubEntry& guest : guarded(guests->entriesNow))
      if (guest.group && (!group || guest.group == group)) all.push_back(std::move(guest));
  // The id is negated to put the highest first: in group 2 the ids 5 and 9 give (2, -9) before (2,
  // -5).
  std::ranges::stable_sort(
      all, {}, [](const PromotionHubEntry& entry) { return std::pair(entry.group, -entry.id); });
  return all;
}

void openHub(int64_t group, int64_t id, Callback<> closed) {
  if (!group) {
    // Finds the group through the entry with this id, or takes the first entry if there is none.
    // With no entries at all the player gets a notice and `closed` runs at once.
    const List<PromotionHubEntry> all = hubEntries();
    auto found = std::ranges::find(all, id, &PromotionHubEntry::id);
    if (found == all.end()) found = all.begin();
    if (found == all.end()) {
      say("Jump_YYHD");
      return closed();
    }
    group = found->group;
  }
  wish->reset();
  const HubVisit visit{group, id, std::move(closed)};
  // The hub already shows this group, so it can turn to the activity without waiting for the
  // server.
  if (id && *shownGroup == group) return PromotionHubPanel.Open(visit);
  *wish = Wish{visit};
  // Asked only after the wish is stored, because countHubAnswer ignores answers while there is
  // none.
  askForActivities(group);
  message::follow(msg::GS2U_sendActivityBaseListEx::id, {.otherwise = giveUp});
  // Only that request reports a lost answer. If another list is lost, the player waits ten seconds at most.
  constexpr std::string_view patience = "PromotionHubAnswers";
  // A delay left from an earlier request would otherwise end this wish too soon.
  timer::cancelDelay(patience);
  timer::delay(10, giveUp, patience);
}

void countHubAnswer() {
  // The first two answers are only counted.
  if (!*wish || ++(*wish)->answers < 3) return;
  // The wish is taken out before the panel opens, so neither a further answer nor the delay can
  // act on it again.
  PromotionHubPanel.Open(std::exchange(*wish, {})->visit);
}

bool isHubAwaited() { return wish->has_value(); }

void setShownGroup(int64_t group) {
  *shownGroup = group;
  // This drops the wish without running its `closed`, unlike giveUp.
  if (!group) wish->reset();
}

}  // namespace PromotionCenterManager
}  // namespace layer
