/*
 * Two screens of the trial: a list of the dungeon kinds, and the dungeons of the kind that the
 * player picked. The first asks the server for its dungeons when it is enabled and at midnight.
 * The reply goes through setGroups, and both screens read the result back with groups and groupOf.
 * Pressing a kind that is open today marks it as looked at and hands it to the second screen,
 * which checks day, level, progress and runs, in that order, before it enters a dungeon.
 */
#include "core/lookUp.h"
#include "features/trials/uncharted/UnchartedTrialManager.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace UnchartedTrialManager;
using ScriptCallHost::phrase;

namespace {

// An id without a row gives an empty one, so its fields can be read without a check;
// ChallengePanel::draw tells it by its ID of 0.
const DungeonBaseNewRow& dungeon(int64_t id) { return DungeonBaseNewData.Get(id).orEmpty(); }

// The kinds of dungeons.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Text_Title", label("UnchartedTrialPanel_Title")},
        {"Kinds", rows([] { return groups().size(); }, &Panel::draw)},
        {"Nothing", label("UnchartedTrialPanel_Nothing"),
         showsWhile([this] { return isTold_ && groups().empty(); })},
    };
  }
  // Which kinds are open depends on the weekday, so the list has to be fetched again when the day
  // changes.
  void awake() override { TimeManager::atMidnight("UnchartedTrialPanel", DungeonHubManager::askForDungeons); }
  void enable() override {
    // Listening starts before the request goes out, so that the reply finds a listener.
    on(&Panel::GS2U_ActiveExtendDungeonInfo);
    DungeonHubManager::askForDungeons();
  }
  void GS2U_ActiveExtendDungeonInfo(const msg::GS2U_ActiveExtendDungeonInfo& info) {
    setGroups(info);
    isTold_ = true;
    redraw();
  }

  void draw(Node row, int64_t index) {
    const Group& group = groups()[index];
    const int64_t kind = group.m_type, level = entryLevel(kind);
    row.child("Name").setText(dungeon(group.m_fbId).DungeonName);
    // A closed day comes before a low level: on such a day even a player below the level reads
    // "Closed". The runs show only once both hurdles are passed.
    row.child("State").setText(
        !isOpenToday(kind) ? phrase("UnchartedTrialPanel_Closed")
        : PlayerInfo::myLevel() < level
            ? phrase("UnchartedTrialPanel_Level", level)
            : phrase("UnchartedTrialPanel_Runs", group.m_fightCount, group.m_maxFightCount));
    row.setRedPoint(isRed(kind));
    // Keeps the kind, not the group, which is a reference into a list that setGroups fills anew.
    // The day is checked again because it may have changed since the row was drawn.
    row.onPress(whileHere([this, kind] {
      if (!isOpenToday(kind)) return say("UnchartedTrialPanel_Closed");
      markLookedAt(kind);
      redraw();
      UnchartedTrialChallengePanel.Open(kind);
    }));
  }

  // Tells "no answer yet" from "an empty answer": without it, "Nothing" would show while the list
  // is still on its way.
  bool isTold_ = false;
};

// The dungeons of a kind, which open one after the other.
class ChallengePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ChallengePanel::Close)},
        {"Text_Title", says([this] { return dungeon(dungeonsOf(kind_)[0]).DungeonName; })},
        {"Dungeons", rows(dungeonsOfKind, &ChallengePanel::draw)},
    };
  }

  void draw(Node row, int64_t index) {
    const DungeonBaseNewRow& place = dungeon(dungeonsOf(kind_)[index]);
    row.setActive(place.ID != 0);
    row.child("Name").setText(place.DungeonName);
    row.child("BattleValue").setText(phrase("Chongwu_NewDesc6", place.BattlePoint));
    row.child("Btn_Challenge").child("Text").setText(phrase("UnchartedTrialPanel_Challenge"));
    // The button gets its handler even when it is grey, and challenge has a message for a dungeon
    // that isn't open yet.
    row.child("Btn_Challenge").setGrey(!progress(place.ID));
    row.child("Btn_Challenge").onPress(whileHere([this, id = place.ID] { challenge(id); }));
  }
  LookupResult<msg::ExtendDungeon> progress(int64_t dungeonId) const {  // nothing: it isn't open yet
    // A kind that the server didn't tell of has an empty list here, so none of its dungeons counts
    // as open.
    const auto& open = groupOf(kind_).orEmpty().m_dungeonList;
    return lookUp(open, dungeonId, &msg::ExtendDungeon::m_dungeonID);
  }
  void challenge(int64_t dungeonId) const {
    const Group& group = groupOf(kind_).orEmpty();
    auto open = progress(dungeonId);
    if (!isOpenToday(kind_)) return say("UnchartedTrialPanel_Closed");
    if (PlayerInfo::myLevel() < entryLevel(kind_)) return say("Fuben_BaseDesc8", entryLevel(kind_));
    if (!open) return say("NewMiaoShuDesc23");
    // Free times of the dungeon go before the runs of the whole kind: with 3 of 3 runs fought, 1
    // free time still lets the player in, and 0 free times don't.
    if (open->m_freeTimes <= 0 && group.m_fightCount >= group.m_maxFightCount) return say("NewMiaoShuDesc24");
    if (DungeonManager::canEnterMapOrSays(dungeonId)) DungeonHubManager::enterHubDungeon(dungeonId);
  }

  int64_t kind_ = 1;

 public:
  void Show(int64_t kind) { kind_ = kind; }
};

}  // namespace

SCREEN(UnchartedTrialPanel, Panel)
SCREEN(UnchartedTrialChallengePanel, ChallengePanel)

}  // namespace layer
