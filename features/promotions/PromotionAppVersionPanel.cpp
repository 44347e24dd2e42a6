/*
 * Offers a reward that depends on the installed version of the app. The version is compared number
 * by number with the one that the activity asks for, and the result decides whether the reward is
 * due. That drives both the button and the red dot. A player whose version is too old gets the dot
 * as a daily reminder, which goes out once the page has been looked at.
 */
#include <charconv>

#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/PlatformToGame.h"
#include "host/Texts.h"
#include "shared/player/DayMarks.h"

namespace layer {

using namespace PromotionCenterManager;
using ScriptCallHost::phrase;

// A reward for players who have installed a new version of the app. Each can take it once.
namespace {

// Compares the numbers between the dots. A number that one of the versions lacks counts as 0.
bool isAtLeast(std::string_view version, std::string_view wanted) {
  // An unknown version never suffices. Without this test, two empty texts would count as equal and
  // return true.
  if (version.empty() || wanted.empty()) return false;
  // Cuts the first number off the text: "1.10.2" gives 1 and leaves "10.2". from_chars stops at
  // the first character that isn't a digit and leaves 0 if there is none.
  auto next = [](std::string_view& text) {
    const size_t dot = text.find('.');
    int64_t number = 0;
    std::from_chars(text.data(), text.data() + std::min(dot, text.size()), number);
    text = dot == text.npos ? std::string_view() : text.substr(dot + 1);
    return number;
  };
  // The first difference decides, by number and not by text: "1.10" is above "1.9", since 10 > 9.
  // "1.2" and "1.2.0" come out equal, which is enough.
  while (!version.empty() || !wanted.empty()) {
    const int64_t has = next(version), needs = next(wanted);
    if (has != needs) return has > needs;
  }
  return true;
}

bool isTaken(const Activity& activity, const Player& player) {
  const int64_t id = activity.m_change_package.m_id;
  // An activity without a reward id counts as taken, so it shows no dot and its reward is never
  // due.
  return !id || contains(player.m_change_package, id);
}
bool isDue(const Activity& activity, const Player& player) {
  const auto& reward = activity.m_change_package;
  // A reward with type 0 asks for no version and is due until it is taken.
  return !isTaken(activity, player) &&
         (!reward.m_type || isAtLeast(PlatformToGame::getVersionName(), reward.m_package_num));
}

List<ItemCellData> items(const Activity& activity) {
  List<ItemCellData> items;
  for (const auto& entry : activity.m_activityList)
    for (const ItemCellData& cell : cellsOf(entry)) items.push_back(cell);
  return items;
}

// Holds the activity's id, so that looking at one activity doesn't silence the reminder of
// another.
std::string seenMark(int64_t id) { return str("PromotionNew_ChangeVersion", id); }
ActivityKind::Dot dot(const Activity& activity, const Player& player) {
  return {
      .red = isDue(activity, player) ||
             (!isTaken(activity, player) && ServerValueManager::isNewDayFor(seenMark(activity.m_id)))};
}

class Panel final : public ActivityPage {
  List<Line> lines() override {
    const auto& reward = activity().m_change_package;
    return {
        {.text = reward.m_type ? phrase("PromotionVersion_Needs", reward.m_package_num) : "",
         .items = items(activity()),
         .button = takeButton(
             isDue(activity(), player()), isTaken(activity(), player()),
             actionCallback(Action::claim, reward.m_id))}};
  }
  void looked() override { ServerValueManager::markToday(seenMark(id())); }
};

constexpr Screen<int64_t> PromotionAppVersionPanel = pageCard("ui/PromotionNew/PromotionNew_ChangeVersion");
// `gives` ignores the action and returns the items of all entries, because the claim is sent with
// the reward's id and not with that of an entry.
const ActivityKind kind{
    {.type = 123,
     .dot = dot,
     .page = &PromotionAppVersionPanel,
     .gives = [](const Activity& activity, const msg::ActivityAction&) { return items(activity); }}};

}  // namespace

SCREEN(PromotionAppVersionPanel, Panel)

}  // namespace layer
