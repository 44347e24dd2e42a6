#include "shared/screens/CommonUI/Screens.h"

#include "core/Call.h"
#include "core/Module.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/print.h"
#include "core/timer.h"
#include "host/GameConfigManager.h"
#include "host/GameSceneManager.h"
#include "host/PlatformInterface.h"
#include "host/PlayerPrefs.h"
#include "host/Screens.h"
#include "schema/FBManager.h"
#include "shared/buying/Buying.h"
#include "shared/dungeons/FBManager/FBManager.h"
#include "shared/dungeons/FBProg/FBProg.h"
#include "shared/dungeons/hub/FaBaoManager.h"
#include "shared/dungeons/story/CopyMapManager.h"
#include "shared/notices/PopupManager.h"
#include "shared/player/Me.h"
#include "shared/player/VariantDataSetInfo.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer::CommonUI {

bool isScreenSeen(std::string_view name) { return bool(ScriptCallHost::OnlyFindActiveUIScene(name)); }

namespace {

void reportLevelUp(int64_t level) {
  const auto& me = PlayerInfo::me();
  int64_t now = math::floor(timer::time());
  int64_t battleValue = me.battleValue < INT32_MAX ? me.battleValue : 2147483640;  // it reads 32 bits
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

void ShowLevelUpPanel(int64_t level) {
  constexpr int64_t frames = 3;
  PopupManager::awaitLockObj();
  ScriptCallHost::PostCallScriptFunction(
      [level] {
        for (auto other : {"NewFunctionPanel", "NewSkillActivePanel"})
          if (ScriptCallHost::UIIsOpenByName(other)) return PopupManager::SetLockObj({});
        LevelUpShowPanel.Close();
        LevelUpShowPanel.Open(level);
      },
      frames);
  if (GameConfigManager::loginType() == LOGIN_TYPE::SDK) reportLevelUp(level);
}

void showFailure(const Failure& failure) {
  if (!FBManager::IsMainCity()) FBFailBG.Open(failure);
}

void openNpcDialogPanel(int64_t npcId, std::string text, List<NpcDialogueButton> buttons) {
  if (!callFeature("ProposeAllLifeManager.hadPanelOpened").truth() && !NpcDialoguePanel.isOpen())
    NpcDialoguePanel.Open({npcId, std::move(text), std::move(buttons)});
}

void ShowSpecTipsPanel(std::string_view text, double time) {
  if (!text.empty()) GameSceneManager::ShowTextTips(text, time * 3);
}

void CloseOtherUI() { iochandler::emit("ioc_closepanleinbattle"); }
void openGuild(Callback<> back) { callFeature("GuildManager.openGuildUI", {asValue(back)}); }
void BackMainCity() { FBManager::U2GS_RequestEnterMap(); }

namespace {

void openChapter(Callback<> back) { FBProg::openMainStory(FBManager::marks().FB_CHAPTER, back); }

void openGuildMaps(Callback<> back) {
  if (PlayerInfo::haveGuild()) callFeature("GuildManager.openGuildCopyMap", {asValue(back)});
}

void openChapterWithConquests(Callback<> back) {
  openChapter(back);
  CopyMapManager::U2GS_GetChapterConqInfo(FBManager::marks().FB_CHAPTER);
}

void openHighestDungeon(Callback<> back) {
  int64_t highest = VariantDataSetInfo::info().MainlineID;
  FBProg::openMainStory(0);
  if (auto row = DungeonBaseNewData.Get(highest)) {  // the player has won one
    FBProg::openMainStory(row->Oder[0], back);
    FBProg::MainLineChallageMode(highest);
  }
  BuyEnergy();
}

void openStages(Callback<> back) { callFeature("FM.ShowMinSt", {callFeature("FM.GetStMin"), asValue(back)}); }

void openElites(Callback<> back) {
  FBProg::Elite(0, back);
  BuyEnergy();
}

// The screens that lead into maps, by the number that is kept of them meanwhile.
struct Entrance {
  int64_t id;
  void (*open)(Callback<> back);
  void (*back)();  // when the player closes that screen
};
constexpr int64_t arena = 6, personalBosses = 132;  // their functions
constexpr Entrance entrances[] = {
    {0, openChapter, BackMainCity},
    {1, openChapter, BackMainCity},
    {9, [](Callback<> back) { UIJumpManager::JumpUI(arena, {.back = back}); }, BackMainCity},
    {11, openGuildMaps, BackMainCity},
    {14, [](Callback<> back) { FBProg::Boss(0, back); }, BackMainCity},
    {15, [](Callback<> back) { FBProg::Elite(0, back); }, BackMainCity},
    {16, [](Callback<> back) { back(); }, BackMainCity},
    {17, [](Callback<> back) { FaBaoManager::openPanel(back); }, BackMainCity},
    {23, [](Callback<> back) { UIJumpManager::JumpUI(personalBosses, {.back = back}); }, BackMainCity},
    {106, [](Callback<> back) { FBProg::openArtifacts(0, back); }, CloseOtherUI},
    {107, openStages, CloseOtherUI},
    {201, openChapterWithConquests, CloseOtherUI},
    {202, openHighestDungeon, CloseOtherUI},
    {205, openElites, CloseOtherUI},
};

}  // namespace

void OpenUI(int64_t id) {
  for (const Entrance& entrance : entrances)
    if (entrance.id == id) entrance.open(entrance.back);
}

void addFoldButton(Node buttonParent, Node information) {
  if (!buttonParent) return;
  Node button = ScriptCallHost::SyncLoadUIPrefab("UI/Prefabs/MainMenuPanel/SwitchBtn", buttonParent);
  button.onPress([button, information] {
    bool folds = button.scale().x == 1;
    information.play("SwitchAnim", {}, !folds);
    button.setScale({folds ? -1.0 : 1.0, 1, 1});
  });
}

}  // namespace layer::CommonUI
