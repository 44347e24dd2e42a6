/*
 * Turns the condition of an activity entry or task into what a screen shows for it: a tip and, for
 * most conditions, an action that leads the player to where it can be met. The sorted table of
 * ways is the centre: a condition id finds its row, and the row's kind decides both how the tip is
 * worded and what the action does. Entries and tasks first pass through the same unpacking, then
 * differ only in text prefix and suffix before they meet in wayOfCondition. The action is only
 * stored at that point, so the guild camp, the bag and the world server are looked at when it
 * runs, not when the tip is made.
 */
#include "features/promotions/ActivityConditions.h"

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "host/Texts.h"
#include "schema/PromotionCenterManager.h"
#include "screens/detours.h"
#include "shared/activities/WorldServer.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// Where the player can meet a condition.
struct Way {
  enum Kind {
    jump,
    jumpForGood,  // the caller's screen stays closed afterwards
    boss,         // the text of the condition has no number
    item,
    worldServer,
    elsewhere,  // its feature leads there: a ConditionDestination
    missing,    // the player reads that nothing leads there
    anywhere    // there is no button, as nothing has to lead there
  };
  // The target is 0 in the rows of kind elsewhere, missing and anywhere, which use no jump number.
  int64_t condition = 0, target = 0;  // target: the number of the jump
  // Rows that give only two numbers rely on this default, so {2, 233} is a plain jump to 233.
  Kind kind = jump;
  // When true, the player is refused with a notice while in the guild camp, whatever the kind of
  // the row.
  bool notFromCamp = false;
};

// clang-format off
constexpr Way ways[] = {
    {1, 99, Way::jump, true}, {2, 233}, {3, 167}, {4, 233}, {5, 132}, {6, 0, Way::missing, true},
    {7, 0, Way::missing, true}, {8, 0, Way::missing, true}, {9, 140}, {10, 0, Way::missing, true},
    {11, 161, Way::jump, true}, {12, 0, Way::missing, true}, {13, 91}, {14, 120}, {18, 233},
    {19, 0, Way::anywhere}, {20, 161}, {21, 139}, {22, 108}, {23, 328}, {24, 110}, {25, 332}, {26, 164}, {27, 164},
    {28, 0, Way::missing}, {29, 0, Way::missing}, {30, 0, Way::missing}, {31, 164}, {32, 143},
    {33, 0, Way::anywhere}, {34, 54, Way::item}, {35, 138}, {36, 134}, {37, 136}, {38, 0, Way::anywhere},
    {39, 0, Way::anywhere}, {40, 142}, {41, 0, Way::anywhere}, {42, 0, Way::anywhere}, {43, 89}, {44, 141},
    {46, 167}, {47, 0, Way::elsewhere}, {48, 0, Way::elsewhere}, {50, 103}, {51, 249}, {52, 330}, {53, 331},
    {54, 0, Way::missing, true}, {55, 103}, {56, 107}, {57, 96}, {58, 108}, {59, 183}, {60, 183}, {61, 87}, {62, 100},
    {63, 101}, {64, 85}, {65, 86}, {66, 88}, {67, 0, Way::anywhere}, {68, 91}, {69, 97}, {70, 92}, {71, 133},
    {72, 104}, {73, 105}, {74, 106}, {75, 107}, {76, 36}, {77, 137}, {78, 1}, {79, 248}, {80, 1}, {81, 1}, {82, 1},
    {83, 1}, {84, 165}, {85, 250}, {86, 82}, {87, 251}, {88, 251}, {89, 251}, {90, 82}, {91, 183}, {92, 82}, {93, 164},
    {94, 252}, {95, 252}, {96, 252}, {97, 29}, {98, 29}, {99, 10256, Way::boss}, {100, 10257, Way::boss},
    {101, 10258, Way::boss}, {102, 10259, Way::boss}, {103, 10260, Way::boss}, {104, 10261, Way::boss},
    {105, 10262, Way::boss}, {106, 253}, {107, 253}, {108, 253}, {109, 253}, {110, 227}, {111, 228}, {112, 229},
    {113, 230}, {114, 231}, {115, 1}, {116, 1}, {117, 1}, {118, 253}, {119, 103}, {120, 10263, Way::boss}, {121, 131},
    {122, 257, Way::jumpForGood}, {123, 271, Way::worldServer}, {124, 291}, {125, 333}, {126, 90},
    {127, 336, Way::jumpForGood}, {128, 343, Way::jumpForGood}, {129, 272, Way::worldServer},
    {136, 288, Way::jumpForGood}, {137, 95, Way::jumpForGood}, {138, 332, Way::jumpForGood},
    {139, 233, Way::jumpForGood}, {140, 167, Way::jumpForGood}, {201, 2}, {202, 3}, {203, 4}, {204, 5}, {205, 6},
    {206, 6}, {207, 9}, {208, 10}, {209, 11}, {210, 12}, {211, 13}, {212, 14}, {213, 14}, {214, 17}, {215, 18},
    {216, 19}, {217, 20}, {218, 21}, {219, 21}, {220, 23}, {221, 26}, {222, 27}, {223, 163}, {224, 25}, {225, 56},
    {226, 57}, {227, 58}, {228, 59}, {229, 59}, {230, 61}, {231, 62}, {232, 64}, {233, 65}, {234, 69}, {235, 67},
    {236, 71}, {237, 73}, {238, 78}, {239, 77}, {240, 83}, {241, 81}, {242, 45}, {243, 289}, {244, 290}, {245, 292},
    {246, 292}, {247, 292},
    // Conditions for the first kill of a boss on the server.
    {9901, 10256, Way::boss}, {10001, 10257, Way::boss}, {10101, 10258, Way::boss}, {10201, 10259, Way::boss},
    {10301, 10260, Way::boss}, {10401, 10261, Way::boss}, {10501, 10262, Way::boss}, {12001, 10263, Way::boss},
};
// clang-format on
static_assert(std::ranges::is_sorted(ways, {}, &Way::condition));

// Binary search, so the table must stay sorted by condition; the assertion above stops the build
// otherwise, though it lets equal ids pass, and then the first row wins. The search yields the
// first row not below the id: asked for 45 it lands on 46, hence the comparison before the row is
// returned. Gives null for an id without a row.
const Way* wayTo(int64_t conditionId) {
  const Way* found = std::ranges::lower_bound(ways, conditionId, {}, &Way::condition);
  return found != std::end(ways) && found->condition == conditionId ? found : nullptr;
}

ModuleState<std::set<int64_t>> loggedConditions;  // unknown ones, which the log needs only once

// The end of the key of a condition's text. Conditions about bosses have other texts while players of several
// servers hunt them together.
std::string_view suffixOf(const ActivityCondition& condition, std::string_view suffix) {
  // Indexed by the limit kind, so the order matters: kind 1 gives "_4". A kind outside 0 to 4
  // falls back to the first, "_5". The caller's suffix is ignored in this case.
  constexpr std::string_view across[] = {"_5", "_4", "_3", "_6", "_7"};
  const int64_t limit = condition.limitKind;
  switch (condition.id) {
    case ActivityCondition::logins: return "";
    case ActivityCondition::ofOneKind:
    case ActivityCondition::ofOneKindToo:
      // Under other limits these conditions have one text without a suffix, whatever the caller
      // asked for.
      return limit == ActivityCondition::eachWeek || limit == ActivityCondition::endless ? suffix : "";
    case ActivityCondition::bossesHunted:
    case ActivityCondition::bossesHuntedToo:
      return WorldServerManager::huntsAcross() ? across[limit >= 0 && limit < std::ssize(across) ? limit : 0]
                                               : suffix;
    default: return suffix;
  }
}

std::string tipOf(
    const Way& way, const ActivityCondition& condition, std::string_view prefix, std::string_view suffix) {
  // Prefix, id and suffix run together: "YYHD_Des", 22 and "_1" make "YYHD_Des22_1". A new
  // condition or suffix therefore needs a text under the matching key.
  const std::string key = str(prefix, condition.id, suffixOf(condition, suffix));
  if (way.kind == Way::boss) return phrase(key);
  // For conditions that count diamonds the target is turned into money before it is shown; all
  // others show it as it came.
  const std::string target = GetNumberString(
      countsDiamonds(condition.id) ? RechargeManager::moneyFor(condition.target) : condition.target);
  // Here only the param is an amount to convert, while the target stays a plain number. The order
  // of arguments must fit the placeholders of the text: target first here, but the item's name
  // first for itemsHeld below.
  if (condition.id == ActivityCondition::rechargesOf)
    return phrase(key, target, GetNumberString(RechargeManager::moneyFor(condition.param)));
  if (condition.id == ActivityCondition::itemsHeld)
    return phrase(key, ItemDisplay::itemName(condition.param), target);
  return phrase(key, target);
}

void followWay(const Way& way, int64_t param, const WayBack& around) {
  // Comes before the switch, so in the camp even a row of kind missing gives this notice rather
  // than its own.
  if (way.notFromCamp && DungeonManager::isInGuildCamp()) return say("Guild_Limit_Text1");
  switch (way.kind) {
    case Way::jump: return UIJumpManager::jumpTo(way.target, around);
    // Hands on only the leave part of the caller's way back; the rest keeps its defaults, so
    // nothing tells the jump to bring the caller's screen back.
    case Way::jumpForGood: return UIJumpManager::jumpTo(way.target, {around.leave});
    case Way::boss: return UIJumpManager::jumpToSpecial(way.target, 0, around);
    case Way::item:
      // The param is the item's id here. With at least one in the bag the player goes to the
      // target; with none, to the ways of getting the item.
      return ItemBags::countOf(param) > 0 ? UIJumpManager::jumpTo(way.target, around)
                                          : ItemWayManager::show(param, around);
    case Way::elsewhere:
      // The features register themselves by condition. If none has claimed this one, the press
      // does nothing.
      if (const auto feature =
              lookUp(ConditionDestination::all(), way.condition, &ConditionDestination::condition))
        (*feature)->go(around);
      return;
    case Way::worldServer:
      return WorldServerManager::huntsAcross() ? UIJumpManager::jumpTo(way.target, around)
                                               : say("FUNCTION_NO");
    case Way::missing: return UIJumpManager::refuseJump(str("无此跳转。id:", way.condition));
    // Not reached through wayOfCondition, which gives such rows no action; it keeps the switch
    // complete.
    case Way::anywhere: return;
  }
}

struct Asked {
  ActivityCondition condition;
  int64_t times = 0;  // how often the entry can be claimed
};
// Unpacks the lists of the message, either of which may be empty; what is absent keeps its
// default. Only the first condition counts. The limit list holds the kind first and then the
// number of times.
Asked askedBy(const msg::ActivityEntry& entry) {
  Asked asked;
  if (!entry.m_condition_list.empty()) {
    const auto& first = entry.m_condition_list[0];
    asked.condition = {first.m_conditionID, first.m_targetNum, first.m_param1};
  }
  // Must follow the block above, which assigns the condition as a whole and would wipe a limit
  // kind set earlier.
  if (!entry.m_limit.empty()) asked.condition.limitKind = entry.m_limit[0];
  if (entry.m_limit.size() > 1) asked.times = entry.m_limit[1];
  return asked;
}

}  // namespace

// Conditions whose target is a sum of diamonds, which tipOf shows as money.
bool countsDiamonds(int64_t id) {
  return id == ActivityCondition::recharged || id == ActivityCondition::singleRecharge ||
         id == ActivityCondition::rechargedToo;
}

// Gives an empty result, without tip or action, for id 0 and for an id the table lacks. A caller
// has to check that the action is set before running it, since rows of kind anywhere carry a tip
// alone.
ConditionWay wayOfCondition(
    const ActivityCondition& condition, std::string_view prefix, std::string_view suffix,
    const WayBack& around) {
  if (!condition.id) return {};
  const Way* way = wayTo(condition.id);
  if (!way) {
    // The insertion succeeds only for an id not yet in the set, so a screen that redraws often
    // does not flood the log.
    if (loggedConditions->insert(condition.id).second) printError(str("未知的conditionID：", condition.id));
    return {};
  }
  ConditionWay shown{.tip = tipOf(*way, condition, prefix, suffix)};
  // The action outlives this call, so param and the way back are copied into it. The pointer to
  // the row may be kept, as the table lasts as long as the program.
  if (way->kind != Way::anywhere)
    shown.go = [way, param = condition.param, around] { followWay(*way, param, around); };
  return shown;
}

// A daily limit takes the text "_1", a limit over the whole activity the bare key, and every other
// kind "_2". suffixOf may still replace or drop that choice for some conditions.
ConditionWay wayOfEntry(const msg::ActivityEntry& entry, const WayBack& around) {
  const ActivityCondition condition = askedBy(entry).condition;
  const int64_t limit = condition.limitKind;
  const std::string_view suffix = limit == ActivityCondition::eachDay ? "_1"
                                  : limit == ActivityCondition::inAll ? ""
                                                                      : "_2";
  return wayOfCondition(condition, "YYHD_Des", suffix, around);
}
// Differs from wayOfEntry in two cases besides the prefix: a weekly limit uses the bare key, and a
// daily one takes "_1" only if it can be claimed exactly once. A daily task with 3 claims, or with
// no number sent, gets "_2".
ConditionWay wayOfTask(const msg::ActivityEntry& entry, const WayBack& around) {
  const auto [condition, times] = askedBy(entry);
  const int64_t limit = condition.limitKind;
  std::string_view suffix = "_2";
  if (limit == ActivityCondition::inAll || limit == ActivityCondition::eachWeek) suffix = "";
  else if (limit == ActivityCondition::eachDay && times == 1) suffix = "_1";
  return wayOfCondition(condition, "YYHD_TaskDes", suffix, around);
}

}  // namespace layer
