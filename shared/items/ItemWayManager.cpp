/*
 * Works out where an item can be got and sends the player there. show() stores the item and the
 * caller's WayBack in the state and opens the screen; waysTo() turns the ids in the item's GetWay
 * into Ways, and go() combines the chosen Way with the stored WayBack. Ids below 10000 are rows of
 * JumpData, except for one plain notice, and the others are rows of SpecialJumpData. Callers by
 * name set the WayBack after opening the screen, so go() must read it when the player presses and
 * not earlier.
 */
#include "shared/items/ItemWayManager.h"

#include "core/Module.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "host/BattleUIManager.h"
#include "host/Log.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/Host.h"
#include "schema/TaskManager.h"
#include "schema/UIJumpManager.h"
#include "screens/VisitState.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/activities/WorldServer.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/story/EliteDungeonManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ItemWayManager {
namespace {

struct State {
  int64_t itemID = 0;
  WayBack way;
};
VisitState<State> state{GainWayPanel.name};

// The way, locked if there is a reason.
Way lockedBy(std::optional<std::string> reason, Way way) {
  way.isLocked = bool(reason);
  way.unlock = reason.value_or("");
  return way;
}

// No value means open. A functionId of 0 stands for a way that no function guards.
std::optional<std::string> functionLock(int64_t functionId) {
  if (functionId == 0 || !GuideManager::isLocked(functionId)) return {};
  return GuideManager::lockText(functionId);
}

// The special checks come first, and whatever passes them must still pass functionLock. The shop
// check answers with a list: whether the shop is open, then the reason. An empty answer doesn't
// lock the way, and a refusal with an empty reason gets a general phrase.
std::optional<std::string> lockOf(const JumpRow& jump) {
  constexpr int64_t shops = 70, worldServer = 266, grown = 3;
  if (jump.OpenAction == shops)
    if (const Value answer = callFeature("ShopManager.CheckShopIdShowReturnLockStr", {jump.Pram1});
        !answer.empty() && !answer.list()[0].truth()) {
      const std::string& reason = answer.list()[1].text();
      return reason.empty() ? phrase("AutoExport613") : reason;
    }
  // Only the values 2 and 5 of Pram1 depend on the state of the world server: at state 2 they are
  // locked, at 3 they go on to functionLock.
  if (jump.OpenAction == worldServer && (jump.Pram1 == 2 || jump.Pram1 == 5) &&
      WorldServerManager::state() < grown)
    return phrase("AutoExport1866");
  return functionLock(jump.OpenAction);
}

void addJump(List<Way>& ways, int64_t itemId, int64_t jumpId, int64_t place) {
  constexpr int64_t firstSwitch = 80;
  auto jump = JumpData.Get(jumpId);
  if (!jump) return;
  // A closed switch leaves the way out altogether, whereas a lock shows it with its reason. The
  // column is offset by 80: a FunctionSwitch of 95 asks for activity 15.
  if (jump->FunctionSwitch != 0 && !ServerSwitchManager::activityIsOpen(jump->FunctionSwitch - firstSwitch))
    return print(str(itemId, " JumpIndex ", jumpId, " FunctionSwitch未开启,不显示:", jump->FunctionSwitch));
  ways.push_back(lockedBy(lockOf(*jump), {.jumpId = jumpId, .desc = phrase(jump->Desc), .place = place}));
}

std::optional<std::string> eliteLock(int64_t dungeonId) {
  if (EliteDungeonManager::isUnlocked(dungeonId)) return {};
  return EliteDungeonManager::whyLocked(dungeonId);
}
// An empty text makes the screen fall back to its usual button text. Runs left are checked before
// resets, so the text about resets appears only once the runs are used up.
std::string sweepText(int64_t dungeonId) {  // the button's text; dungeons with 3 stars can be swept
  if (StoryDungeonManager::starsOf(dungeonId) < 3) return "";
  if (StoryDungeonManager::runsLeftToday(dungeonId) > 0) return phrase("AutoExport1635");
  return StoryDungeonManager::resetsLeftToday(dungeonId) > 0 ? phrase("AutoExport1636") : "";
}

// The kinds of rows in SpecialJump, by their column Type, from 1 on. `eachPair`: each pair in the column Parm
// is a way of its own; if there is a `lock`, the pair begins with the id of a dungeon.
struct SpecialKind {
  const char* desc;
  bool eachPair = false;
  std::optional<std::string> (*lock)(int64_t dungeonId) = nullptr;
  std::string (*buttonText)(int64_t dungeonId) = nullptr;
};
// The position matters: a row of Type 2 takes specialKinds[1], the one with eliteLock. New kinds
// belong at the end, as one put in between would shift all those after it.
constexpr SpecialKind specialKinds[] = {
    {"AutoExport1634", true, StoryDungeonManager::whyLocked, sweepText},
    {"AutoExport1637", true, eliteLock},
    {"TaskGuild4"},
    {"ChengJiuMenu5_2"},
    {"AutoExport1639"},
    {"Sevenday_Title11"},
    {"RW3210941", true},
};

void addSpecial(List<Way>& ways, int64_t jumpId) {
  constexpr int64_t dungeons = 56;
  auto jump = SpecialJumpData.Get(jumpId);
  if (!jump || jump->Type < 1 || jump->Type > std::ssize(specialKinds)) return;
  const SpecialKind& kind = specialKinds[jump->Type - 1];
  // An empty Parm gives no way at all, even for the kinds that don't use the pairs.
  for (int64_t place = 0; place < jump->Parm.size(); ++place) {
    const auto& pair = jump->Parm[place];
    Way way{.jumpId = jumpId, .desc = phrase(kind.desc), .place = place};
    // The function's lock takes precedence, and the dungeon is asked only if the function is open.
    // Rows without an OpenAction are guarded by function 56.
    auto lock = functionLock(jump->OpenAction ? jump->OpenAction : dungeons);
    if (kind.lock) {
      way.dungeonId = pair[0];
      way.desc += DungeonBaseNewData.Get(way.dungeonId).orEmpty().DungeonName;
      if (!lock) lock = kind.lock(way.dungeonId);
    }
    // Skipped for a locked way, whose button the screen hides.
    if (!lock && kind.buttonText) way.buttonText = kind.buttonText(way.dungeonId);
    ways.push_back(lockedBy(lock, way));
    if (!kind.eachPair) break;
  }
}

void addWay(List<Way>& ways, int64_t itemId, int64_t id, int64_t place) {
  constexpr int64_t notice = 270;
  // The notice has no jumpId, so there is nowhere to send the player; being locked keeps its
  // button hidden.
  if (id == notice) ways.push_back({.desc = phrase("AutoExport2030"), .unlock = " ", .isLocked = true});
  else if (id < 10000) addJump(ways, itemId, id, place);
  else addSpecial(ways, id);
}

// For the screen that a player sees after dying: whoever goes elsewhere from there is led back to it.
void leadBackToDeadPanel() { state->way.back = BattleUIManager::RefreshDeadPanel; }

}  // namespace

void show(int64_t itemId, const WayBack& way, int64_t quality, int64_t star) {
  // Converted before anything is stored, so that the state and the screen work with the same id.
  itemId = CurrencyType::asItem(itemId);
  *state = {itemId, way};
  GainWayPanel.Open({itemId, quality, star});
}

void showAny(const std::function<bool(const ItemRow&)>& fits, const WayBack& around) {
  const auto item =
      lookUpIf(ItemData.rows(), [&](const ItemRow& item) { return !item.GetWay.empty() && fits(item); });
  if (item) show(item->ID, around);
  else say("GainWayPanel_NoPiece");
}

bool hasEnoughOrShows(int64_t itemId, int64_t count, const WayBack& way) {
  if (ItemBags::countOf(itemId) >= count) return true;
  show(itemId, way);
  return false;
}

// The open ways come ahead of the locked ones. In both groups the special ones come first, by their type; the
// rest keeps the order of the item's row.
List<Way> waysTo(int64_t itemId) {
  constexpr int64_t testersMakeItems = 11, anyItem = 9999;
  List<Way> ways;
  const bool isTester = host::Platform().ends_with("Editor");
  if (isTester && ServerSwitchManager::activityIsOpen(testersMakeItems))
    ways.push_back({.jumpId = anyItem, .desc = "GM"});
  // `place` counts the ids in the row, including those that add no way, so it still gives their
  // order in GetWay.
  for (int64_t place = 0; int64_t id : ItemData.Get(itemId).orEmpty().GetWay)
    guarded([&] { addWay(ways, itemId, id, place++); });
  // false sorts before true, hence the negated isSpecial(). An open special way of Type 1 has the
  // key (false, false, 1, 0) and precedes an open ordinary one with (false, true, 0, 4); a locked
  // one begins with true and follows both. Reading Type needs no check, because addSpecial adds
  // ways only for rows that exist. The sort is stable, so the testers' way, pushed first with
  // place 0, stays ahead of an ordinary one with an equal key.
  std::ranges::stable_sort(ways, {}, [](const Way& way) {
    return std::tuple(
        way.isLocked, !way.isSpecial(), way.isSpecial() ? SpecialJumpData.Get(way.jumpId)->Type : 0,
        way.place);
  });
  return ways;
}

void go(const Way& way) {
  // One open screen of this sort is enough to refuse, and then neither the state nor GainWayPanel
  // is touched.
  for (const KeepsHere* screen : KeepsHere::all())
    if (screen->isOpen()) return CommonNotice::floatText(screen->why());
  // `leave` is copied into the lambda, so it no longer depends on what happens to the state. This
  // screen closes before the caller's.
  auto leave = [leave = state->way.leave] {
    GainWayPanel.Close();
    leave();
  };
  if (way.isSpecial()) UIJumpManager::jumpToSpecial(way.jumpId, way.dungeonId, {leave, state->way.back});
  else UIJumpManager::jumpTo(way.jumpId, {leave, state->way.back}, 0, 0, state->itemID);
}

void go(const Way& way, const WayBack& around) {
  // Must be stored before the call, since the other go() takes the WayBack from the state.
  state->way = around;
  go(way);
}

// Callers by name open the screen first, and then tell how to leave theirs and how to come back.
namespace byName {
static void show(int64_t itemId, int64_t quality, int64_t star) {
  // The empty WayBack replaces that of an earlier visit, so the two setters below have to be
  // called after this and not before.
  ItemWayManager::show(itemId, {}, quality, star);
}
static void clear() { state->way = {}; }
static void SetFuncForClosePrePanel(Callback<> leave) { state->way.leave = std::move(leave); }
static void SetFuncForOpenPrePanel(Callback<> back) { state->way.back = std::move(back); }
}  // namespace byName
}  // namespace ItemWayManager

namespace GetItemWayManger = ItemWayManager;  // its name outside the layer
MODULE(
    "manager/GetItemWayManger", GetItemWayManger, byName::show, byName::clear,
    byName::SetFuncForClosePrePanel, byName::SetFuncForOpenPrePanel,
    knownAs("BackToLocalDeadPanel", leadBackToDeadPanel))

}  // namespace layer
