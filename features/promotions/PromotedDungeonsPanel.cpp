/*
 * Finds activities that multiply what dungeons give, marks such dungeons with a tag and leads
 * players to them. The lookup by kind of dungeon serves the tag as well as the scripts, which can
 * also ask about activities that don't run now. A press on the tag opens the hub of promotions at
 * that activity, while the selection panel leads the other way, from kinds of dungeons to the
 * dungeons themselves.
 */
#include "core/Module.h"
#include "core/timer.h"
#include "features/promotions/ActivityKind.h"
#include "features/promotions/PromotionCenterManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/notices/say.h"
#include "shared/screens/Effect.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace PromotionCenterManager {
namespace {

// Makes a row for each kind of dungeon in the first item list. The index is the place in
// m_multiType, and an activity without item lists gets no rows.
List<ActivityKind::Row> dungeons(const Activity& activity, const Player&) {
  List<ActivityKind::Row> rows;
  if (!activity.m_multiItemList.empty())
    for (int64_t i = 0; i < activity.m_multiItemList[0].m_multiType.size(); ++i) rows.push_back({.index = i});
  return rows;
}
const ActivityKind kind{
    {.type = doubleGain, .rows = dungeons, .page = &PromotionListPanel, .picture = {"YYHDSB_", 1}}};

constexpr std::string_view tagName = "PromotionDuringBtn", effectName = "VFX";

// Leads to a kind of dungeon. Most have a tab in the hub of dungeons, the others a function of their own.
void leadTo(int64_t kind, const WayBack& way) {
  for (const DungeonHubManager::HubTab* tab : DungeonHubManager::HubTab::all()) {
    if (tab->entry.promotionKind != kind) continue;
    // A closed function ends the search here: the player has been told, and the list of other
    // functions below is not tried.
    if (!CommonNotice::isOpenOrSays(tab->entry.tabFunctionId)) return;
    // The open screens are left before the tab opens, and the tab receives the matching way back
    // to them.
    const WayBack there = leavingAll(way);
    there.leave();
    return DungeonHubManager::openHubTab(tab->entry.id, there.back);
  }
  constexpr std::pair<int64_t, int64_t> others[] = {
      {6, 56}, {9, 195}, {10, 180}, {11, 125}};  // functions of story, couples, dwarfs, omens
  for (auto [ofKind, function] : others) {
    if (ofKind != kind) continue;
    if (CommonNotice::isOpenOrSays(function)) UIJumpManager::jumpToFunction(function, way);
    return;
  }
  // Reached only when neither a tab nor the table above knows the kind.
  UIJumpManager::refuseJump(str("no dungeons give more by kind ", kind));
}

class SelectPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&SelectPanel::Close)},
        {"Title", label("PromotionDouble_Title")},
        {"Dungeons", rows(
                         [this] { return kinds_.size(); },
                         [this](Node row, int64_t index) {
                           row.setText(ScriptCallHost::phrase(str("PromotionDouble_", kinds_[index])));
                           // Copies the kind, so the press doesn't depend on the row's index
                           // later.
                           row.onPress(whileHere([this, kind = kinds_[index]] { leadTo(kind, wayBack()); }));
                         })}};
  }
  List<int64_t> kinds_;

 public:
  void Show(const List<int64_t>& kinds) { kinds_ = kinds; }
};

void sparkle(Node button) {
  if (button.hasChild(effectName)) {  // makes it start again
    button.child(effectName).setActive(false);
    return button.child(effectName).setActive(true);
  }
  // The effect gets a fixed name below, by which the next call finds it and restarts it instead of
  // adding a second one.
  const Node effect = playOn(button, "Prefabs/VFX/UI/Fx_UI_jingcaihuodong_banner");
  if (effect) effect.setName(effectName);
}

// The last activity that makes this kind of dungeon give more: one that runs now, or (`runs` false) doesn't.
std::optional<GainMultiple> latest(int64_t dungeonKind, bool runs) {
  const double now = timer::time();
  std::optional<GainMultiple> latest;
  for (const int64_t id : activityIdsOfType(doubleGain)) {
    const Activity& promotion = activity(id).orEmpty();
    // The start belongs to the running time and the end doesn't: from 100 to 200, the activity
    // runs at 100 but no longer at 200. So `runs` false covers activities still to come as well as
    // those that have ended.
    const bool runsNow = double(promotion.m_startTime) <= now && now < double(promotion.m_endTime);
    if (runsNow != runs || promotion.m_multiItemList.empty()) continue;
    // Goes on after a match, so with several matching activities the last in the order of
    // activityIdsOfType() wins.
    for (const auto& [type, multiple] : promotion.m_multiItemList[0].m_multiType)
      if (type == dungeonKind) latest = {multiple, id};
  }
  return latest;
}

}  // namespace

std::optional<GainMultiple> multipleOf(int64_t dungeonKind) { return latest(dungeonKind, true); }

Node showTag(Node holder, int64_t dungeonKind, Callback<> leave, Callback<> back) {
  if (!gate.isOpen()) return {};
  const auto multiple = multipleOf(dungeonKind);
  if (!multiple) {
    // The tag is hidden, not removed, so that it can be shown again when another activity begins.
    if (holder.hasChild(tagName)) holder.child(tagName).setActive(false);
    return {};
  }
  const Node tag = Prefabs::loadOnce(holder, tagName, "UI/Prefabs/PromotionCenter/PromotionDuringBtn");
  // Without a loaded tag there is nothing to fill, and the caller gets an empty node, as when no
  // activity runs.
  if (!tag) return {};
  tag.setActive(true);
  const Node button = tag.child("Btn");
  button.setText(ScriptCallHost::phrase("PromotionDuring_Times", multiple->m_multiNum));
  sparkle(button);
  // The handler owns the id and both callbacks, as `multiple` and the parameters are gone when the
  // player presses.
  button.onPress([id = multiple->m_id, leave = std::move(leave), back = std::move(back)] {
    // Outside the main city the player only gets a message, and `leave` must not have run by then,
    // or the screen would close for nothing. Otherwise it runs before the hub opens, which takes
    // `back` along.
    if (!DungeonManager::isMainCity()) return say("DoubleActivityText2");
    leave();
    openHub(0, id, back);
  });
  return tag;
}

SCREEN(PromotedDungeonsPanel, SelectPanel)

namespace byName {

// Returns false if no activity makes this kind of dungeon give more. Otherwise it returns whether one runs
// now, how many times as much the dungeons give, and the activity's id.
static Value GetMultyNew(int64_t dungeonKind) {
  // Tries the running activities first, so one that has ended or is still to come is reported only
  // if none runs.
  for (const bool runs : {true, false})
    if (const auto multiple = latest(dungeonKind, runs))
      return Value::Values{runs, multiple->m_multiNum, multiple->m_id};
  return false;
}
static Node CheckTag(  // returns the tag while it shows
    const Value& /*screen*/, int64_t dungeonKind, Node holder, Callback<> leave, Callback<> back) {
  return PromotionCenterManager::showTag(holder, dungeonKind, leave, back);
}

}  // namespace byName
}  // namespace PromotionCenterManager

MODULE("manager/PromotionCenterManager", PromotionCenterManager, byName::GetMultyNew, byName::CheckTag)

}  // namespace layer
