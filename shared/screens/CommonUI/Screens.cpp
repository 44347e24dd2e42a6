/*
 * Opens screens for events in and around battles, and leads players back to the screen from which
 * they entered a map. For that, `entrances` joins a number to an opener and to what runs when the
 * opened screen closes; `openWayIn` finds the entry and hands the second to the first. Some
 * features are reached by name through `callFeature`, others by direct calls.
 */
#include "shared/screens/CommonUI/Screens.h"

#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/GameConfigManager.h"
#include "host/GameSceneManager.h"
#include "host/PlatformInterface.h"
#include "host/PlayerPrefs.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "shared/buying/Buying.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/hub/TreasureDungeons.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer::CommonUI {

bool isScreenSeen(std::string_view name) { return bool(ScriptCallHost::OnlyFindActiveUIScene(name)); }

namespace {

void reportLevelUp(int64_t level) {
  const auto& me = PlayerInfo::me();
  int64_t now = math::floor(timer::time());
  // A value of 3000000000 is reported as 2147483640, while 2147483646 still goes out unchanged.
  int64_t battleValue = me.battleValue < INT32_MAX ? me.battleValue : 2147483640;  // platforms read 32 bits
  // The key begins with the player's id, so that several players on one device keep separate
  // times.
  PlayerPrefs::SetString(str(me.id, "LevelUpTime"), str(now));
  PlatformInterface::SetOtherRoleInfo(
      {.levelUpTime = now,
       .guildName = me.guildName,
       .guildId = me.guildID,
       .battleValue = battleValue,
       .vipLevel = me.vip,
       .level = level});
}

}  // namespace

// Calls `awaitOpener` at once but decides about the screen three frames later. The report to the
// platform does not wait for that, and goes out even when the screen gives way to another.
void openLevelUp(int64_t level) {
  constexpr int64_t frames = 3;
  PopupManager::awaitOpener();
  ScriptCallHost::PostCallScriptFunction(
      [level] {
        // Tested only after the frames have passed, so a panel that opened in between counts too.
        // If either is open, this call never opens the level-up screen.
        for (auto screen : {"NewFunctionPanel", "NewSkillActivePanel"})
          if (ScriptCallHost::UIIsOpenByName(screen)) return PopupManager::makeOthersWaitBehind({});
        // Closing first makes a screen left from an earlier level start over with the new one.
        LevelUpShowPanel.Close();
        LevelUpShowPanel.Open(level);
      },
      frames);
  if (GameConfigManager::loginType() == LOGIN_TYPE::SDK) reportLevelUp(level);
}

void showFailure(const DungeonFailure& failure) {
  if (!DungeonManager::isMainCity()) DungeonFailurePanel.Open(failure);
}

void openNpcDialogue(int64_t npcId, std::string text, List<NpcDialogueButton> buttons) {
  if (!callFeature("ProposeAllLifeManager.hadPanelOpened").truth() && !NpcDialoguePanel.isOpen())
    NpcDialoguePanel.Open({npcId, std::move(text), std::move(buttons)});
}

void showBattleTip(std::string_view text, double time) {
  if (!text.empty()) GameSceneManager::ShowTextTips(text, time * 3);
}

void uncoverBattle() { eventHub::emit("ioc_closepanleinbattle"); }
void openGuild(Callback<> back) { callFeature("GuildManager.openGuildUI", {asValue(back)}); }
void returnToCity() { DungeonManager::enterOrLeaveMap(); }

namespace {

// The last chapter is read when the opener runs, so the table below can be constant and still lead
// to the current chapter.
void openChapter(Callback<> back) { DungeonWays::openMainStory(DungeonManager::marks().lastChapter, back); }

void openGuildMaps(Callback<> back) {
  if (PlayerInfo::isInGuild()) callFeature("GuildManager.openGuildCopyMap", {asValue(back)});
}

void openChapterWithConquests(Callback<> back) {
  openChapter(back);
  StoryDungeonManager::askForConquests(DungeonManager::marks().lastChapter);
}

// Opens the main story with 0 first, whatever the player has reached. If the dungeon has a row,
// the chapter in its `Oder[0]` follows, which takes `back` along, and then the dungeon itself.
// This order matters, as each step goes deeper than the one before.
void openHighestDungeon(Callback<> back) {
  int64_t highest = ServerValueManager::info().storyReached;
  DungeonWays::openMainStory(0);
  if (auto row = DungeonBaseNewData.Get(highest)) {  // the player has reached one
    DungeonWays::openMainStory(row->Oder[0], back);
    DungeonWays::openStoryDungeon(highest);
  }
  buyEnergy();
}

void openStages(Callback<> back) { callFeature("FM.ShowMinSt", {callFeature("FM.GetStMin"), asValue(back)}); }

void openElites(Callback<>) {
  DungeonWays::openElite();
  buyEnergy();
}

// The screens from which players enter maps, by the number that is kept until they have left the map again.
struct Entrance {
  int64_t id;
  // Gets the entry's own `back`. The openers of 15 and 205 ignore their argument, so these entries
  // give none.
  void (*open)(Callback<> back);
  void (*back)() = nullptr;  // runs when the player closes that screen
};
constexpr int64_t arenaFunction = 6, personalBossesFunction = 132;
// Number 16 opens no screen: it runs its `back` at once, which is `returnToCity`.
constexpr Entrance entrances[] = {
    {0, openChapter, returnToCity},
    {1, openChapter, returnToCity},
    {9, [](Callback<> back) { UIJumpManager::jumpToFunction(arenaFunction, {.back = back}); }, returnToCity},
    {11, openGuildMaps, returnToCity},
    {14, [](Callback<> back) { DungeonWays::openWorldBosses(0, back); }, returnToCity},
    {15, [](Callback<>) { DungeonWays::openElite(); }},
    {16, [](Callback<> back) { back(); }, returnToCity},
    {17, [](Callback<> back) { TreasureDungeons::openScreen(back); }, returnToCity},
    {23, [](Callback<> back) { UIJumpManager::jumpToFunction(personalBossesFunction, {.back = back}); },
     returnToCity},
    {106, [](Callback<> back) { DungeonWays::openArtifacts(back); }, uncoverBattle},
    {107, openStages, uncoverBattle},
    {201, openChapterWithConquests, uncoverBattle},
    {202, openHighestDungeon, uncoverBattle},
    {205, openElites},
};

}  // namespace

// A number without an entry opens nothing. The loop goes on after a match, so the numbers have to
// stay unique, or two screens would open.
void openWayIn(int64_t id) {
  for (const Entrance& entrance : entrances)
    if (entrance.id == id) entrance.open(entrance.back);
}

void addFoldButton(Node buttonParent, Node information) {
  if (!buttonParent) return;
  Node button = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/MainMenuPanel/SwitchBtn", buttonParent);
  // The button's own x scale is the only record of the state. At 1 a press folds and mirrors the
  // button to -1; the next press finds -1, unfolds and sets 1 again. Nothing else may change that
  // scale.
  button.onPress([button, information] {
    bool folds = button.scale().x == 1;
    information.play("SwitchAnim", {}, !folds);
    button.setScale({folds ? -1.0 : 1.0, 1, 1});
  });
}

}  // namespace layer::CommonUI
