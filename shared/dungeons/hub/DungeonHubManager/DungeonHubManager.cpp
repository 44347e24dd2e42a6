/*
 * Keeps what the hub knows for the account: the current tab and group of tabs, the dungeon chosen
 * in each tab, the dungeon groups from the server, the red dots and the way back. Server news
 * changes the groups and emits events, on which open screens redraw. openHubTab() is the way in:
 * it stores the tab, its argument and its group first and opens the panel last, since the panel
 * reads them. The remaining functions work out from tables which dungeons belong to a tab and on
 * which days they are open.
 */
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"

#include "config/MapAi.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "schema/FunctionFore.h"
#include "screens/numberWords.h"
#include "shared/activities/FirstDay.h"
#include "shared/activities/Schedule.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManagerPrivate.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DungeonHubManager {
namespace {

// clang-format off
const HubTab tabs[]{
    HubTab{{pet, weekdays, "Chongwu_NewDesc33", 2340001, 150, 140, "PetTimesConsum", 3, "Fuben_bg_01/Fuben_bg_01"}},
    HubTab{{mount, weekdays, "Chongwu_NewDesc35", 2350001, 152, 142, "MountTimesConsum", 2, "Fuben_bg_02/Fuben_bg_02"}},
    HubTab{{wing, weekdays, "Chongwu_NewDesc34", 2360001, 151, 141, "WingsTimesConsum", 1, "Fuben16_bg_03/Fuben16_bg_03"}},
    HubTab{{treasury, always, "Fuben_BaseDesc2", 2380001, 153, 143, "DragonTimesConsum", 5, "Fuben_bg_01/Fuben_bg_01"}},
    HubTab{{holy, weekdays, "Fuben_BaseDesc3", 2400001, 190, 166, "ConsTimeID_Dun24", 7, "Fuben_bg_01/Fuben_bg_01"}},
    HubTab{{dragon, weekdays, "Fuben_BaseDesc4", 2410001, 191, 167, "ConsTimeID_Dun25", 8, "Fuben_bg_01/Fuben_bg_01"}},
};
// clang-format on

// The Type of a tab's dungeons, or 0 if the hub doesn't list them.
int64_t typeOf(int64_t id) {
  // The resource tabs have one dungeon type in common, so the type alone can't tell them apart;
  // tabOfDungeon() uses the row's Oder for that.
  return id >= pet && isResources(id) ? MapAi::resourceDungeon : tab(id).orEmpty().type;
}

struct State {
  int64_t current = pet, groupOnScreen = weekdays;
  std::map<int64_t, int64_t> chosen;  // the difficulty of each tab
  // By the group's m_type, which is the id of its tab.
  std::map<int64_t, msg::ExtendDungeonGroup> groups;
  std::set<int64_t> red;  // tabs of other features with a red dot
  int64_t argument = 0;   // what openHubTab() was given for the tab's screen
  Callback<> back;
  bool canSwitchTabs = true;
};
AccountState<State> state;

void showRedPoints() { eventHub::emit(redPoints); }

LookupResult<msg::ExtendDungeonGroup> groupOf(int64_t tab) { return lookUp(state->groups, tab); }

void GS2U_ActiveExtendDungeonInfo(const msg::GS2U_ActiveExtendDungeonInfo& info) {
  // This news covers the resource tabs only. Groups of other tabs, which come through
  // updateGroup(), have to survive it.
  std::erase_if(state->groups, [](const auto& group) { return isResources(group.first); });
  for (const auto& group : info.m_groupList) {
    const auto& dungeons = group.m_dungeonList;
    // The first dungeon decides whether a group belongs to another feature. An empty group can't
    // be judged this way and is kept.
    if (!isResources(group.m_type) || (!dungeons.empty() && belongsElsewhere(dungeons[0].m_dungeonID)))
      continue;
    auto& known =
        state->groups[group.m_type];  // two groups may have the same number: the one with dungeons counts
    // A group with dungeons replaces an empty one with the same number, whichever comes first. Of
    // two groups with dungeons, the first stays.
    if (known.m_dungeonList.empty()) known = group;
  }
  // Emitted before the red dots: the hub builds its tabs on this event, and the dots are then
  // checked on the new ones.
  eventHub::emit(dungeonsChanged);
  showRedPoints();
}

// After the login, the hub's dungeons are asked for, so that the main menu can show their red dots.
const EventHandler login{
    ServerValueManager::settled, [] {
      if (std::ranges::any_of(HubTab::all(), [](auto tab) { return !tab->entry.isLocked(); }))
        send(msg::U2GS_ActiveExtendDungeonInfo{}, quietly);
    }};

const Handlers handlers{GS2U_ActiveExtendDungeonInfo,        GS2U_buyDungeonFightCountResult,
                        GS2U_MopupDungeonActiveExtend,       GS2U_HelperMopUpRet,
                        GS2U_ActiveExtendDungeonFightResult, GS2U_CopyMapSettleAccounts};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace

// The tabs

std::string TabEntry::tabName() const { return phrase(nameKey); }
bool TabEntry::isLocked() const { return !Gate{tabFunctionId, tabSwitchId}.isOpen(); }

// The base reads the id before tabEntry is moved from, and the button reads entry afterwards. So
// entry has to be declared before button_ in the class. The button's functions copy the id and
// don't refer to the tab.
HubTab::HubTab(TabEntry tabEntry, std::source_location at)
    : Registered(at, tabEntry.id),
      entry(std::move(tabEntry)),
      button_(
          {.name = entry.nameKey,
           .gate = {entry.tabFunctionId, entry.tabSwitchId},
           .area = MainMenuEntry::dungeons,
           .red = [id = entry.id] { return isTabRed(id); },
           .press = [id = entry.id] { openHubTab(id); },
           .textKey = entry.nameKey},
          at) {}

// Gives null for an id that no tab has, such as 0; callers either test it or use orEmpty().
LookupResult<TabEntry> tab(int64_t id) {
  for (const HubTab* tab : HubTab::all())
    if (tab->entry.id == id) return &tab->entry;
  return nullptr;
}
bool belongsElsewhere(int64_t dungeonId) {
  return std::ranges::any_of(NotOfHub::all(), [=](auto other) { return other->isOwn(dungeonId); });
}

List<LookupResult<TabEntry>> shownTabs() {
  List<LookupResult<TabEntry>> shown;
  for (const HubTab* tab : HubTab::all())
    if (tab->entry.tabGroup == state->groupOnScreen && !tab->entry.isLocked()) shown.push_back(&tab->entry);
  return shown;
}

void openHubTab(int64_t index, Callback<> back, int64_t argument) {
  if (index == 0) index = pet;
  auto opened = tab(index);
  // A locked tab is refused before anything is stored, so the current tab and the earlier way back
  // stay as they were.
  if (opened && opened->isLocked()) {
    say("AutoExport1611");
    return back();  // whoever called has already closed their screen
  }
  state->back = std::move(back);
  if (DungeonHubPanel.isOpen()) DungeonHubPanel.Close();  // it may show the tabs of the other group
  state->canSwitchTabs = true;
  // Has to come before the argument is stored, because a change of tab sets the argument to 0.
  chooseTab(index);
  state->argument = argument;
  if (opened) state->groupOnScreen = opened->tabGroup;
  callFeature("DemonSquareManager.RequestDemonSquareData");
  DungeonHubPanel.Open();
}

void openScreen(const TabEntry& tab) {
  // A tab without an open function does nothing here.
  if (tab.open) tab.open(state->argument);
}

void closeTabs() {
  DungeonHubTabPanel.Close();
  for (const HubTab* tab : HubTab::all())
    if (!tab->entry.screen.empty()) detours::close(tab->entry.screen);
}
void closeHub() {
  // Before its tabs: if the player is only away, the hub remembers which tab was open.
  DungeonHubPanel.Close();
  closeTabs();
}

Callback<> backFromHub() { return state->back; }
// The callback is taken out of the state before it runs. It therefore can't be run twice from
// here, and it may itself open the hub with a new way back that isn't wiped afterwards.
void leadBack() { std::exchange(state->back, {})(); }

WayBack wayToHub() {
  // The tab and the callback are copied now, so the way leads to this tab even if another is
  // chosen meanwhile. The argument isn't taken along.
  return {closeHub, [tab = state->current, back = state->back] { openHubTab(tab, back); }};
}

void setCanSwitchTabs(bool able) {
  state->canSwitchTabs = able;
  eventHub::emit(tabsPressableChanged, able);
}
bool canSwitchTabs() { return state->canSwitchTabs; }

// Red dots

void setTabRed(int64_t tab, bool red) {
  // insert() tells whether the tab was new and erase() how many it removed, so this returns if
  // nothing changes. Setting a red tab red again emits no event.
  if (red ? !state->red.insert(tab).second : !state->red.erase(tab)) return;
  showRedPoints();
}

// Tabs without a type take their dot from what other features have set. The others need their
// group from the server, a run that is left or free, and an open day: 2 of 3 runs used gives a
// dot, 3 of 3 only with a free run. Resource tabs skip the check of the player's level.
bool isTabRed(int64_t id) {
  auto entry = tab(id);
  if (entry && !isResources(id) &&
      PlayerInfo::me().level < entryConditions(DungeonBaseNewData.Get(entry->dungeonID).orEmpty()).level)
    return false;  // the tab may be open before the player may enter its dungeon
  if (!typeOf(id)) return state->red.contains(id);
  auto group = groupOf(id);
  auto isFree = [](const msg::ExtendDungeon& dungeon) { return dungeon.m_freeTimes > 0; };
  return entry && group &&
         (group->m_maxFightCount > group->m_fightCount ||
          std::ranges::any_of(group->m_dungeonList, isFree)) &&
         isOpenToday(id);
}

// The current tab

void chooseTab(int64_t tab) {
  if (tab != state->current) state->argument = 0;  // the argument belonged to the last tab
  state->current = tab;
}
int64_t chosenTab() { return state->current; }
int64_t shownGroup() { return state->groupOnScreen; }

void askForDungeons() { send(msg::U2GS_ActiveExtendDungeonInfo{}); }

void updateGroup(msg::ExtendDungeonGroup group) {
  // Read first, since the next line moves the group away.
  const int64_t id = group.m_type;
  state->groups[id] = std::move(group);
  showRedPoints();
  // The dot may belong to any tab, but only the page of the current one is refreshed, and only
  // while the hub is open.
  if (state->current != id || !DungeonHubPanel.isOpen()) return;
  const Screen<HubTabVisit> page = tabScreenCalled(tab(id)->screen);
  // A page that is already open keeps the dungeon chosen on it. One that opens now gets the
  // argument with which the hub was opened.
  page.Open({id, page.isOpen() ? chosenDungeon(id) : state->argument});
}
RunCounts countsOf(int64_t tab) {
  const auto& group = groupOf(tab).orEmpty();
  return {group.m_fightCount, group.m_maxFightCount, group.m_buyFightCountDay};
}
void setRunCounts(int64_t tab, const RunCounts& counts) {
  auto group = lookUp(state->groups, tab);
  // Counts for a group that hasn't arrived are dropped; the group brings its own.
  if (!group) return;
  group->m_fightCount = counts.m_fightCount;
  group->m_maxFightCount = counts.m_maxFightCount;
  group->m_buyFightCountDay = counts.m_buyFightCountDay;
  showRedPoints();
}
const List<msg::ExtendDungeon>& dungeonsOf(int64_t tab) { return groupOf(tab).orEmpty().m_dungeonList; }

void chooseDungeon(int64_t tab, int64_t dungeonId) { state->chosen[tab] = dungeonId; }
int64_t chosenDungeon(int64_t id) {
  auto chosen = lookUp(state->chosen, id);
  // Until the player has chosen, the dungeon of the tab's entry counts, or 0 for an unknown tab.
  return chosen ? *chosen : tab(id).orEmpty().dungeonID;
}

int64_t difficultyCount(int64_t tab) {
  // Resource tabs read the number from their chapter's row; for the others each dungeon is one
  // difficulty.
  if (!isResources(tab)) return allDungeons(tab).size();
  return DungeonChapterData.Get(key(typeOf(tab), tab)).orEmpty().MaxOder;
}
std::string difficultyName(int64_t difficulty) {
  std::string names = phrase("Fbdiffcult_desc1");
  auto all = split(std::string_view(names), "|");
  // Difficulties count from 1. From "A|B|C", 2 gives "B", while 0 and 4 give an empty text.
  return difficulty >= 1 && difficulty <= all.size() ? std::string(all[difficulty - 1]) : "";
}

LookupResult<TabEntry> tabOfDungeon(int64_t dungeonId) {
  auto row = DungeonBaseNewData.Get(dungeonId);
  if (!row || belongsElsewhere(dungeonId)) return {};
  if (row->Type == MapAi::resourceDungeon) return row->Oder.empty() ? nullptr : tab(row->Oder[0]);
  // Tabs with type 0 are passed over, or a dungeon whose Type is 0 would be given to the first of
  // them.
  for (const HubTab* tab : HubTab::all())
    if (tab->entry.type && tab->entry.type == row->Type) return &tab->entry;
  return nullptr;
}
List<LookupResult<DungeonBaseNewRow>> allDungeons(int64_t tab) {
  List<LookupResult<DungeonBaseNewRow>> dungeons;
  for (const auto& row : DungeonBaseNewData.rows())
    if (auto owner = tabOfDungeon(row.ID); owner && owner->id == tab) dungeons.push_back(&row);
  // Compares Oder number by number, so {1, 2} comes before {1, 10} and that before {2, 1}. Rows
  // with equal Oder keep the order of the table.
  std::ranges::stable_sort(
      dungeons, std::ranges::lexicographical_compare, [](const auto& row) -> auto& { return row->Oder; });
  return dungeons;
}

// Days on which dungeons are open

OpenDays openDays(int64_t openId) {
  auto row = FunctionForeData.Get(key(openId, 1));
  // Without a row the result is neither open on all days nor has a text.
  if (!row) return {};
  const auto& week = WorldServerManager::isOpenWorldServer() ? row->WeekUnite : row->Week;
  // Seven entries, or a 0 among them, stand for the whole week.
  if (week.size() == 7 || contains(week, 0)) return {.all = true};
  std::string days;
  for (int64_t day : week) {
    if (!days.empty()) days += phrase("、");
    // Day 7 gets no numeral and falls through to the weekday's name. So does a day whose numeral
    // is just its digits, as "1" for 1.
    const std::string numeral = day == 7 ? "" : numberWords::chineseNumeral(day);
    days += numeral.empty() || numeral == str(day) ? CommonUI::weekdayName(day) : numeral;  // "一" or "Mon"
  }
  return {.text = days};
}

// Goes by the group on screen, while isOpenToday() goes by the tab's own group and so also works
// for tabs that aren't shown.
bool isOpenInShownGroup(int64_t openId) {
  return state->groupOnScreen != weekdays || DailyTaskManager::isInOpenHours(openId);
}

bool isOpenToday(int64_t id) {
  const TabEntry& entry = tab(id).orEmpty();
  return !entry.isLocked() &&
         (entry.tabGroup != weekdays || DailyTaskManager::isInOpenHours(entry.tabFunctionId));
}

// True means that the player has been told the open days, and the caller should stop. If it is
// open, nothing is said.
bool isClosedAndSays(int64_t openId) {
  auto days = openDays(openId);
  if (days.all || isOpenInShownGroup(openId)) return false;
  say("Chongwu_NewDesc38", days.text);
  return true;
}

// The first row takes the tab from the request, where 0 leads to the pet tab. The others lead to a
// fixed tab and hand extra1 to its screen.
const JumpTarget jumps[]{
    {{43, 150, 151, 152, 153, 190, 191}, [](const JumpRequest& to) { openHubTab(to.p1, to.back); }},
    {{184}, [](const JumpRequest& to) { openHubTab(secret, to.back, to.extra1); }},
    {{185}, [](const JumpRequest& to) { openHubTab(boneYardTrial, to.back, to.extra1); }},
    {{165}, [](const JumpRequest& to) { openHubTab(demonSquare, to.back, to.extra1); }},
    {{270}, [](const JumpRequest& to) { openHubTab(seaOfAbyss, to.back, to.extra1); }}};

}  // namespace DungeonHubManager

namespace AcquireManager = DungeonHubManager;  // its name outside the layer
MODULE("manager/AcquireManager", AcquireManager, reg, unreg, knownAs("OpenAcquireMainPanel", openHubTab))

}  // namespace layer
