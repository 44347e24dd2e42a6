/*
 * Fills in the host interface for an engine that leaves parts of it undefined, so the program
 * still links and the calls return at once. Setters and effects drop their arguments and no state
 * is kept, so a getter doesn't show what the matching setter was given. Queries mostly answer with
 * a value-initialised result, while a few pick 1 or true because 0 or false would mislead their
 * callers. Some functions forward to a simpler one, which lets an engine define that one alone.
 * Handlers are dropped without being called, except that onWordsPress hands its own on to the
 * node.
 */
#include "host/Activities.h"
#include "host/Arenas.h"
#include "host/BattleManager.h"
#include "host/BattleUIManager.h"
#include "host/Bubbles.h"
#include "host/Buffs.h"
#include "host/CameraManager.h"
#include "host/CellMarks.h"
#include "host/ConfigManager.h"
#include "host/Dates.h"
#include "host/Downloads.h"
#include "host/Equipment.h"
#include "host/GameConfigManager.h"
#include "host/GameResourceVersion.h"
#include "host/GameSceneManager.h"
#include "host/GameStates.h"
#include "host/Gems.h"
#include "host/GhostGoManager.h"
#include "host/GotItems.h"
#include "host/GuildCamp.h"
#include "host/GuildContests.h"
#include "host/Hang.h"
#include "host/Heads.h"
#include "host/HostGuideManager.h"
#include "host/HostTaskManager.h"
#include "host/InputPanel.h"
#include "host/ItemCells.h"
#include "host/LayerUtils.h"
#include "host/Letters.h"
#include "host/LocalPlayer.h"
#include "host/Log.h"
#include "host/MapTriggers.h"
#include "host/Materials.h"
#include "host/Memory.h"
#include "host/MenuEntries.h"
#include "host/Models.h"
#include "host/Networker.h"
#include "host/Node.h"
#include "host/Notices.h"
#include "host/Pattern.h"
#include "host/Placing.h"
#include "host/PlatformInterface.h"
#include "host/PlatformToGame.h"
#include "host/PropertiesCalculatorHost.h"
#include "host/SFXManager.h"
#include "host/SceneObjects.h"
#include "host/Screens.h"
#include "host/Scrolling.h"
#include "host/Tip.h"
#include "host/Titles.h"
#include "host/Tweens.h"
#include "host/UILayers.h"
#include "host/UIManager.h"
#include "host/UIScene.h"
#include "host/UITouchRotate.h"
#include "host/VFXManager.h"
#include "host/VoIPManager.h"
#include "host/Walking.h"
#include "host/WebTools.h"
#include "host/Weddings.h"

namespace layer {

// Functions that an engine needn't have: here they do nothing, and return nothing or a harmless value. They
// are weak symbols, so a function that the engine defines takes the place of the one here.

// ASCII letters are half as wide as others.
[[gnu::weak]] Letters lettersOf(Node) {
  // The node isn't asked for its font. The size is the one a new Letters starts with, and the
  // widths are half of it: a size of 24 would give widths of 12.
  Letters letters;
  letters.widths.fill(letters.size / 2);
  return letters;
}
// All of the text can be pressed.
[[gnu::weak]] void onWordsPress(Node text, std::string_view, Callback<> handler) { text.onPress(handler); }
// No scroll is ever reported, so rows that a caller loads only from this handler don't get loaded.
[[gnu::weak]] void onScroll(Node, Callback<double>) {}
[[gnu::weak]] void onSwipe(Node, double, Callback<int64_t>) {}
[[gnu::weak]] void setScrollArrows(Node, Node, Node, Function<bool(int64_t)>) {}
[[gnu::weak]] void setTwoColors(Node, std::string_view, std::string_view) {}
[[gnu::weak]] void setMaterial(Node, std::string_view) {}
[[gnu::weak]] void setTitleEffect(Node, int64_t) {}
[[gnu::weak]] void setEntryIcon(Node, std::string_view) {}
[[gnu::weak]] void snapToCells(Node, double) {}
[[gnu::weak]] void turnByDragging(Node, Node) {}
// The third node is dropped. An engine that defines just the overload with two nodes serves this
// call as well.
[[gnu::weak]] void turnByDragging(Node area, Node model, Node) { turnByDragging(area, model); }
[[gnu::weak]] void layOutLine(Node, const Bubble&) {}

namespace BattleManager {

[[gnu::weak]] void CreateGuidePlayer(int64_t) {}
[[gnu::weak]] std::string killerName() { return {}; }
[[gnu::weak]] void SetDungeonState(int64_t) {}
[[gnu::weak]] bool isLocalPlayerDead() { return {}; }
// Full life goes together with isLocalPlayerDead, which says false. A 0 would describe a living
// player with no life left.
[[gnu::weak]] double localPlayerLife() { return 1; }
[[gnu::weak]] int64_t bossInFight() { return {}; }
[[gnu::weak]] void UpdateRewardState(bool) {}
[[gnu::weak]] void SetCurseFull(bool) {}
[[gnu::weak]] void SetAltarContested(bool) {}
[[gnu::weak]] bool ForcePushItem() { return {}; }
// For an optional, {} means no value at all, not an Inspired full of zeros. Callers must test it
// before they read it.
[[gnu::weak]] std::optional<Inspired> inspired(int64_t) { return {}; }
[[gnu::weak]] int64_t MergeTimes() { return {}; }
[[gnu::weak]] void SetMergeTimes(int64_t) {}
[[gnu::weak]] List<Fighter> fighters() { return {}; }
// Reads as a time that has run out, not as one without a limit.
[[gnu::weak]] double timeLeft() { return {}; }
// As an addition, 0 changes nothing in a sum. It would be wrong as a factor.
[[gnu::weak]] double ExpMedicineBuffAddition() { return {}; }

}  // namespace BattleManager

namespace BattleUIManager {

[[gnu::weak]] void ShowRebornButton(bool) {}
[[gnu::weak]] void PlayAutoFightingEffect() {}
[[gnu::weak]] void ShowStartCountDown(double) {}
[[gnu::weak]] void HideStartCountDown() {}
// The handler runs neither after the countdown nor at once, so a step that has to follow can't
// hang on it alone. The returned Node is an empty one.
[[gnu::weak]] Node PopCountDownTip(std::string_view, double, Callback<>) { return {}; }
[[gnu::weak]] void DestroyPopTips() {}
[[gnu::weak]] void DeleteYanmoTips() {}
[[gnu::weak]] void HideAutoAttackPanel(bool) {}
[[gnu::weak]] void PlayerMoveToFight() {}
[[gnu::weak]] void ClearLeaveTime() {}
[[gnu::weak]] void SetActiveTime(double) {}
[[gnu::weak]] void CloseActiveOpenTime() {}
[[gnu::weak]] void OpenStormBarragePanel(int64_t, int64_t) {}
[[gnu::weak]] void RefreshDeadPanel() {}
[[gnu::weak]] void BossTalk(int64_t) {}
[[gnu::weak]] void SetSendInvitedRedPoint(bool) {}
[[gnu::weak]] void HideBarrageUI() {}

}  // namespace BattleUIManager

namespace CameraManager {

[[gnu::weak]] void EnableMainCamera(bool) {}
[[gnu::weak]] Vector3 PlaceOnScreen(double, double) { return {}; }

}  // namespace CameraManager

namespace DownLoadAssetHelper {

// The two overloads differ only in their parameter: without one it reads the switch, with a bool
// it sets it. Setting true here still reads back as false.
[[gnu::weak]] bool EnableAutoDownloadAsset() { return {}; }
[[gnu::weak]] void EnableAutoDownloadAsset(bool) {}
[[gnu::weak]] bool EnableDownloadAllAsset() { return {}; }
[[gnu::weak]] void EnableDownloadAllAsset(bool) {}

}  // namespace DownLoadAssetHelper

namespace GameConfigManager {

[[gnu::weak]] LOGIN_TYPE loginType() { return {}; }
// There is no sign of failure in the result. A caller finds out that nothing was loaded only by
// looking at the fields.
[[gnu::weak]] LoginServer LoadFile() { return {}; }
[[gnu::weak]] ChargePage GetChargePage() { return {}; }
[[gnu::weak]] void SetFeature(int64_t, bool) {}

}  // namespace GameConfigManager

namespace GameResourceVersion {

[[gnu::weak]] bool inReviewTag() { return {}; }

}  // namespace GameResourceVersion

namespace GameSceneManager {

[[gnu::weak]] void ActiveTrigger(int64_t) {}
[[gnu::weak]] void YanmoGuideRobotAddBuff(int64_t) {}
// The player isn't moved, so LocalPlayer::place gives the same place before and after.
[[gnu::weak]] void Teleport(const LocalPlayer::Place&) {}
[[gnu::weak]] void ResetBlockState(std::string_view) {}
[[gnu::weak]] void CloseOrOpenBlock(std::string_view, bool) {}
[[gnu::weak]] void LoadXoEffect(bool) {}
[[gnu::weak]] void SetSpectator(Entity, bool) {}
[[gnu::weak]] void PlayDateFireworks(int64_t, int64_t, int64_t) {}
[[gnu::weak]] Vector3 GetPlayerHeadPosition(int64_t) { return {}; }
// False lets callers that wait for a scene go on. After a true they would wait without end,
// because nothing here finishes a load.
[[gnu::weak]] bool IsLoading() { return {}; }
[[gnu::weak]] bool IsGuideScene() { return {}; }
[[gnu::weak]] bool IsDemonSquareGuid() { return {}; }
[[gnu::weak]] bool IsBattleFieldGuide() { return {}; }
[[gnu::weak]] void SetBaseProp(Entity, std::string_view, int64_t) {}
[[gnu::weak]] void CheckEntity(Entity) {}
[[gnu::weak]] void EnableHUD(Entity, bool) {}
[[gnu::weak]] void SetDropOwner(int64_t) {}
[[gnu::weak]] void RequestBattleProp(const BattleProps&, int64_t) {}
[[gnu::weak]] void EnterMapResult(double, double, int64_t) {}
[[gnu::weak]] void LoadStormDCStatue() {}
[[gnu::weak]] bool isLocalMode() { return {}; }
[[gnu::weak]] void SetCurWave(int64_t) {}
[[gnu::weak]] void CloseBattleUI() {}
[[gnu::weak]] void SceneGamePlayEnd() {}
[[gnu::weak]] void OpenTheChest(bool) {}
[[gnu::weak]] void SetHeartBeatOutTime() {}
[[gnu::weak]] void isWorldServerState(bool) {}
[[gnu::weak]] void SetServerState(int64_t) {}
[[gnu::weak]] void SetCombatWait(bool) {}
[[gnu::weak]] void SetControllerAIControl(int64_t) {}
[[gnu::weak]] void PlayDatingCinematic() {}
[[gnu::weak]] void KingOfDragonCityCreatTeleport() {}
[[gnu::weak]] void ShowTextTips(std::string_view, double) {}
[[gnu::weak]] void LocalDeadPanelToggleSet(bool) {}
[[gnu::weak]] void ReleaseLocalState() {}
[[gnu::weak]] void OpenSettlement() {}
[[gnu::weak]] void GuildContendHegemonyLayDownBridge() {}
[[gnu::weak]] void GuildContendHegemonyLayDownBlocker() {}
[[gnu::weak]] void KingOfDragonCityLoadDoor(int64_t) {}
[[gnu::weak]] void KingOfDragonCityCloseDoorDynamicBlocker(int64_t) {}
[[gnu::weak]] void LoadAiHostScene(Node, int64_t, int64_t) {}
[[gnu::weak]] void UnLoadAiHostScene() {}
// Reads 0 from the start, which is why forgetTriggerMainDungeon has nothing to clear.
[[gnu::weak]] int64_t m_TriggerMainDungeonID() { return {}; }
[[gnu::weak]] void forgetTriggerMainDungeon() {}
[[gnu::weak]] void LocalPlayerMoveToTrigger(int64_t) {}
[[gnu::weak]] void LocalPlayerTeleportNextFloorNpc_ColdWindForest() {}
// The empty Node may go to DestoryPattern later, which ignores what it gets.
[[gnu::weak]] Node CreatePattern(const Pattern&, int64_t) { return {}; }
[[gnu::weak]] void DestoryPattern(Node) {}
// Reports that the object isn't there, unlike FindNpc below, which reports a place for any id.
// Callers need a branch for the missing object.
[[gnu::weak]] std::optional<LocalPlayer::Place> FindSceneObject(int64_t) { return {}; }
[[gnu::weak]] int64_t GetTransIndexByBorderId(int64_t) { return {}; }
[[gnu::weak]] void CopyMapAwardList(const List<Drop>&, const List<Drop>&, int64_t) {}
// Loops over the drops run zero times, but reading a first element needs a check.
[[gnu::weak]] List<Fallen> dropItems() { return {}; }
// LocalPlayer has a function of the same name, and neither calls the other. An engine that defines
// one of them should define both, or the two answers can differ.
[[gnu::weak]] bool IsCruising() { return {}; }
// Nobody here knows where others stand. They count as near, and the server decides.
[[gnu::weak]] int64_t FindPlayer(int64_t playerId) { return playerId != 0; }
// Returns the player's own place, so the distance to an NPC comes out as 0 and the NPC counts as
// reached, whatever its id. If the engine defines LocalPlayer::place, its answer is used here too.
[[gnu::weak]] std::optional<LocalPlayer::Place> FindNpc(int64_t) { return LocalPlayer::place(); }
[[gnu::weak]] void AddClientBuff(int64_t, int64_t) {}
[[gnu::weak]] void RemoveClientBuff(int64_t, int64_t) {}
[[gnu::weak]] void SetLoversCode(int64_t, int64_t) {}
[[gnu::weak]] void SetWedding(std::string_view, std::string_view, int64_t, int64_t) {}

}  // namespace GameSceneManager

namespace GhostGoManager {

[[gnu::weak]] Vector3 GetTowerTransform(int64_t) { return {}; }
[[gnu::weak]] void ShowUpLevelVfx(int64_t, bool) {}
[[gnu::weak]] void ShowGuidVfx() {}
[[gnu::weak]] void RemoveGuidVfx() {}

}  // namespace GhostGoManager

namespace HostGuideManager {

[[gnu::weak]] void RigistCallBack() {}
[[gnu::weak]] void HidePanel() {}
[[gnu::weak]] void FinishCur() {}
[[gnu::weak]] void FinishId(int64_t) {}
// OnGuide, GetGuideId and IsSpeaking agree that no guide is running: false, 0 and false. Replace
// them together, so that callers don't see a running guide with the id 0.
[[gnu::weak]] bool OnGuide() { return {}; }
[[gnu::weak]] int64_t GetGuideId() { return {}; }
[[gnu::weak]] bool IsSpeaking() { return {}; }

}  // namespace HostGuideManager

namespace HostTaskManager {

// DealMainTask and GetCurrentTaskID build on this one. Without a task the first does nothing and
// the second returns 0.
[[gnu::weak]] std::optional<Task> GetMainTask() { return {}; }
[[gnu::weak]] std::optional<Task> GetBountyTask() { return {}; }
[[gnu::weak]] std::optional<Task> GetGuildTask() { return {}; }
[[gnu::weak]] std::vector<Task> GetBranchTasks() { return {}; }
[[gnu::weak]] int64_t GetCurrentGuildTaskSchedule() { return {}; }
[[gnu::weak]] std::vector<int64_t> GetGuildTaskStageReward() { return {}; }
[[gnu::weak]] void SetLastDealTaskType(int64_t) {}
[[gnu::weak]] void SetGuideTaskAsAutoComplete() {}
// False offers no reward. A true would invite callers to claim one that nothing here has checked.
[[gnu::weak]] bool CanGetActiveReward(int64_t) { return {}; }

}  // namespace HostTaskManager

namespace InputPanel {

[[gnu::weak]] void setActive(bool) {}
[[gnu::weak]] void SetMountButtonShow(bool) {}
[[gnu::weak]] void ResetMountButton() {}

}  // namespace InputPanel

namespace LayerUtils {

[[gnu::weak]] int64_t UI() { return {}; }
// Known and unknown names alike give 0, the same number as UI(). The result can't tell whether a
// layer exists.
[[gnu::weak]] int64_t Named(std::string_view) { return {}; }
[[gnu::weak]] void Set(Node, int64_t) {}

}  // namespace LayerUtils

namespace LocalPlayer {

[[gnu::weak]] void AddLocalBuff(int64_t) {}
[[gnu::weak]] void OnCarrier() {}
[[gnu::weak]] void ClearSkillCD() {}
// An empty list fits GetReplaceBuff below, which finds no buff to replace. Keep the two in step.
[[gnu::weak]] std::vector<Buff> buffs() { return {}; }
// The answer is whatever a value-initialised CanTake means. Changing the defaults of that type, or
// the order of its values if it is an enum, also changes what callers are told here.
[[gnu::weak]] CanTake CheckAdd(int64_t) { return {}; }
[[gnu::weak]] std::optional<Buff> GetReplaceBuff(int64_t) { return {}; }
[[gnu::weak]] void UpdatePlayerProps(const Dressed&) {}
[[gnu::weak]] void EquipWithEquipment(int64_t, bool) {}
[[gnu::weak]] void EquipWithEquipmentAndLevel(int64_t, int64_t) {}
[[gnu::weak]] void EquipWithFashion(int64_t, bool) {}
// True because no refresh takes place here that could finish later. Callers that poll this until
// it is done would otherwise never get past it.
[[gnu::weak]] bool skinAllRefreshDone() { return true; }
[[gnu::weak]] void SetBattleState(bool) {}
[[gnu::weak]] void CheckCamp() {}
[[gnu::weak]] void SetBaseProp(std::string_view, int64_t) {}
[[gnu::weak]] void SetGuildName(std::string_view) {}
[[gnu::weak]] void CreateGuard(int64_t) {}
[[gnu::weak]] void SetAIControl(bool) {}
[[gnu::weak]] void UnloadFollowObject() {}
[[gnu::weak]] bool isTransformed() { return {}; }
[[gnu::weak]] bool isFighting() { return {}; }
[[gnu::weak]] void PlayerBasePropertyChanged(int64_t, int64_t) {}
[[gnu::weak]] void SetName(std::string_view) {}
[[gnu::weak]] void SetCharaSuitLevel(int64_t) {}
[[gnu::weak]] void OnGuildTeamChanged() {}
[[gnu::weak]] void SetWeddingInfo(int64_t, std::string_view, int64_t) {}
// Other defaults build on this: FindNpc returns it and CheckPlayerIsInCampTrigger measures from
// it. If the default place has zeros for x and z, a camp point at (2, 2) is about 2.83 away and
// counts as near.
[[gnu::weak]] Place place() { return {}; }
[[gnu::weak]] bool IsOnConvoyCar() { return {}; }
// Arrival isn't reported for any of the walks here. The handler of WalkTo isn't told false either,
// so callers can't take silence for a failed walk.
[[gnu::weak]] void MoveTo(Place, Callback<>) {}
[[gnu::weak]] void WalkTo(Place, Callback<bool>) {}
[[gnu::weak]] void MoveToPlayer(int64_t, Callback<>) {}
[[gnu::weak]] void FlyTo(Place) {}
[[gnu::weak]] void SetLocalMoveTarget(int64_t) {}
[[gnu::weak]] void Stop() {}
// Unlike the walks with handlers, this one tells the caller straight away, with false, that it
// didn't set out.
[[gnu::weak]] bool MoveToTrigger(int64_t) { return {}; }
[[gnu::weak]] bool IsCruising() { return {}; }

}  // namespace LocalPlayer

namespace Networker {

[[gnu::weak]] void RegisterScriptHooks() {}
[[gnu::weak]] bool USE_NETPROTO_GTS() { return {}; }
[[gnu::weak]] void SendFields(std::string_view, const Value&) {}
[[gnu::weak]] Value ArrivedFields() { return {}; }
// The connection reads as down, and HeartResume does nothing to bring it up. Code that polls until
// this is true needs a way out.
[[gnu::weak]] bool NetIsConnection() { return {}; }
[[gnu::weak]] void HeartResume() {}
[[gnu::weak]] void ShowWaitMsgPanel() {}
[[gnu::weak]] void CloseWaitMsgPanel() {}

}  // namespace Networker

namespace PlatformInterface {

[[gnu::weak]] int64_t GetPlatformID() { return {}; }
[[gnu::weak]] Account GetAccount() { return {}; }
[[gnu::weak]] void GameToPlatformLogout() {}
// Gives an empty text for a key that was set a moment ago as well as for one that never was.
// Callers can't tell the two apart, so an empty text has to be a normal case for them.
[[gnu::weak]] std::string GetProtectedText(std::string_view) { return {}; }
[[gnu::weak]] void SetProtectedText(std::string_view, std::string_view) {}
[[gnu::weak]] void SetOtherRoleInfo(const Role&) {}
[[gnu::weak]] Device GetDevice() { return {}; }
// The list can be empty, so picking its first server needs a check.
[[gnu::weak]] std::vector<GameServer> GetGameServerInfoList() { return {}; }
[[gnu::weak]] void GetPayList(bool, std::string_view) {}
// No payment starts, and PaymentEnded isn't called from here either.
[[gnu::weak]] void Pay(std::string_view, std::string_view, std::string_view, int64_t, double) {}
[[gnu::weak]] void PaymentEnded() {}
[[gnu::weak]] void OpenUrlByBrowser(std::string_view) {}

}  // namespace PlatformInterface

namespace PlatformToGame {

// Code that splits the version into numbers has to cope with an empty one.
[[gnu::weak]] std::string getVersionName() { return {}; }
[[gnu::weak]] void SoundToString(bool) {}
[[gnu::weak]] void setPushTime(Push, int64_t) {}

}  // namespace PlatformToGame

namespace PropertiesCalculatorHost {

[[gnu::weak]] List<std::string> CheckNewFetter(
    const List<int64_t>&, const List<int64_t>&, const List<int64_t>&, const List<int64_t>&) {
  return {};
}
// Returns a plain BaseValues, so a caller can't tell a missing item from one whose values are all
// defaults. GetEquipStarProps can say that there is nothing, by its empty optional.
[[gnu::weak]] BaseValues GetEquipBaseValues(int64_t, int64_t, int64_t, int64_t, int64_t) { return {}; }
[[gnu::weak]] std::optional<EquipProps> GetEquipStarProps(int64_t, int64_t, int64_t, int64_t, int64_t) {
  return {};
}

}  // namespace PropertiesCalculatorHost

namespace SFXManager {

[[gnu::weak]] void Play2DSound(std::string_view) {}
// An engine that defines only Play2DSound gets its sound started by this call too, but nothing
// here asks for a repeat.
[[gnu::weak]] void Loop2DSound(std::string_view path) { Play2DSound(path); }
[[gnu::weak]] void PlayShowSound(Node) {}
[[gnu::weak]] void StopSound(std::string_view) {}
[[gnu::weak]] void StopSoundsFrom(std::string_view) {}
// Stays false right after Play2DSound. Code that starts a sound whenever it isn't playing will
// therefore ask for it each time.
[[gnu::weak]] bool IsPlayingSound(std::string_view) { return {}; }

}  // namespace SFXManager

namespace ScriptCallHost {

[[gnu::weak]] void SetItemTL(Node, int64_t, double, double) {}
[[gnu::weak]] void SetDoubleIcon(Node, int64_t) {}
[[gnu::weak]] Node SetAssembleFlag(Node) { return {}; }
[[gnu::weak]] Node SetHeadIconWithLevel(Node, const LevelHead&) { return {}; }
[[gnu::weak]] void SetVipBgDisplay(Node, int64_t, bool) {}
[[gnu::weak]] void Play(Node, const Pictures&) {}
[[gnu::weak]] bool HasDownloadFileData() { return {}; }
[[gnu::weak]] bool IsDownloadPaused() { return {}; }
[[gnu::weak]] void PauseDownloadAssets() {}
[[gnu::weak]] void ResumeDownloadAssets() {}
// Total and downloaded size are both 0, so a share made from them would divide by zero. GetPercent
// guards against that and gives "0%" for a whole of 0.
[[gnu::weak]] int64_t GetTotalBaseResSize() { return {}; }
[[gnu::weak]] int64_t GetDownloadedSize() { return {}; }
[[gnu::weak]] int64_t GetDownloadAssetsSpeed() { return {}; }
[[gnu::weak]] bool Is4G() { return {}; }
// An item without entries and an unknown item look the same. Look keys up with find, since at()
// throws on an empty map.
[[gnu::weak]] std::map<int64_t, int64_t> GetItemDecoItems(int64_t) { return {}; }
[[gnu::weak]] std::map<int64_t, int64_t> GetGemBaseAttribute(int64_t, int64_t, int64_t) { return {}; }
[[gnu::weak]] std::string GetLoadingString(int64_t) { return {}; }
[[gnu::weak]] void OpenSharePanel(int64_t) {}
[[gnu::weak]] void LoadCampFire(std::string_view) {}
[[gnu::weak]] void LoadCampBBQLevel(int64_t, std::string_view) {}
[[gnu::weak]] void RefreshBBQModel(std::string_view, std::string_view) {}
[[gnu::weak]] void ClearCurCampFire() {}
[[gnu::weak]] void ClearCurBBQ() {}
[[gnu::weak]] void SetBonfireTime(int64_t, int64_t) {}
[[gnu::weak]] void GuildSceneLoadSetInfo(const std::vector<TakenSeat>&) {}
[[gnu::weak]] void ClearPlayerSit(int64_t) {}
[[gnu::weak]] void StopBonfire() {}
// Life and full life are both 1, so the building counts as whole: GetPercent(1, 1) gets 10000
// hundredths, which is 100. With 0 for both, a bar that divides one by the other would have no
// valid value.
[[gnu::weak]] int64_t GetGuardGuildBuildHP(int64_t) { return 1; }
[[gnu::weak]] int64_t GetGuardGuildBuildMaxHP(int64_t) { return 1; }
[[gnu::weak]] void SetAutoHostState(bool) {}
[[gnu::weak]] void CheckCurrencyResultCall(int64_t, int64_t) {}
[[gnu::weak]] int64_t GetModelId(Node) { return {}; }
// The file isn't opened, and no error is raised. The empty Node can go on to PlayClips,
// TurnInWorld and UnloadModel, which ignore it.
[[gnu::weak]] Node LoadModelFromFile(int64_t) { return {}; }
[[gnu::weak]] Node LoadModelFromPool(std::string_view) { return {}; }
[[gnu::weak]] void UnloadModel(Node) {}
[[gnu::weak]] void PlayClips(Node, const List<std::string>&, bool) {}
[[gnu::weak]] void TurnInWorld(Node, Vector3) {}
[[gnu::weak]] void ShowFloatText(std::string_view) {}
// Sets no limit on how many texts show at once: each one goes straight to ShowFloatText.
[[gnu::weak]] void ShowFloatTextLimitNum(std::string_view text) { ShowFloatText(text); }
[[gnu::weak]] void ClearFloatText() {}
[[gnu::weak]] void ShowMarquee(std::string_view, int64_t) {}
[[gnu::weak]] void ClearMarquee() {}
[[gnu::weak]] void ShowPopTwoSide(std::string_view) {}
[[gnu::weak]] void ShowMarryNotice(std::string_view) {}
[[gnu::weak]] void ShowLocalInfoText(std::string_view) {}
[[gnu::weak]] void SystemTip(std::string_view, int64_t) {}
[[gnu::weak]] void ShowWait4Click() {}
[[gnu::weak]] void CloseSampleWait() {}
[[gnu::weak]] Vector3 placeInView(Node) { return {}; }
[[gnu::weak]] void putBeside(Node, Node, Vector3) {}
[[gnu::weak]] void AddUIEmotion(Node, int64_t) {}
[[gnu::weak]] void ScaleTo(Node, double, double, double) {}
// The node isn't put at the end point either, but stays where it was. A panel that has to be at
// its goal afterwards must be placed there by other means.
[[gnu::weak]] void Slide(Node, Vector3, Vector3, double) {}
[[gnu::weak]] void FlyTo(Node, Node, double) {}
[[gnu::weak]] void FlyTo(Node, Vector3, double) {}
[[gnu::weak]] void Float(Node, Vector3, Vector3) {}
[[gnu::weak]] void StopFloating(Node) {}
[[gnu::weak]] void Pulse(Node, bool) {}
[[gnu::weak]] void Turn(Node, Vector3) {}

}  // namespace ScriptCallHost

namespace Tip {

[[gnu::weak]] void CheckState(TipDefine) {}

}  // namespace Tip

namespace UILayers {

[[gnu::weak]] void moveTo(std::string_view, int64_t) {}
// Says false also after moveTo, which records nothing. Code that waits for the layer to be free
// goes on at once.
[[gnu::weak]] bool isAnyOpen(int64_t) { return {}; }

}  // namespace UILayers

namespace UIManager {

// With 1, sizes stay the same whether callers multiply or divide by it: 200 remains 200. A 0 would
// shrink them to nothing or divide by zero.
[[gnu::weak]] double GetCanvasScaleFactor() { return 1; }
[[gnu::weak]] void CloseAllScene() {}
[[gnu::weak]] void HideAllUIScene(UIScene, std::string_view) {}
[[gnu::weak]] void HideTopScene(int64_t, std::string_view) {}
// The hiding functions above note no scenes, so there is nothing to bring back and the order of
// the calls doesn't matter here.
[[gnu::weak]] void ShowBeHideScene() {}
[[gnu::weak]] void OpenCameraTopUI() {}

}  // namespace UIManager

namespace VFXManager {

// The empty Node can be handed to SetDepth, Play and RemoveImmediate, which do nothing with it.
// IsEffect doesn't count it as an effect.
[[gnu::weak]] Node Load(std::string_view, Node) { return {}; }
[[gnu::weak]] void LevelUp(std::string_view) {}
[[gnu::weak]] void SetDepth(Node, int64_t) {}
[[gnu::weak]] Node LoadUIVFX(std::string_view, bool) { return {}; }
[[gnu::weak]] void Play(Node, bool) {}
[[gnu::weak]] void AdaptCanvasScale(Node, double) {}
[[gnu::weak]] void SetScaleSizeInScript(Node, double) {}
[[gnu::weak]] bool IsEffect(Node) { return {}; }
[[gnu::weak]] void RemoveImmediate(Node) {}
[[gnu::weak]] void SetScriptCallback(std::string_view) {}

}  // namespace VFXManager

namespace VoIPManager {

[[gnu::weak]] void StartRecord(int64_t) {}
// False means that there is no recording to send, in line with isRecording, which stays false
// after StartRecord.
[[gnu::weak]] bool FinishRecord() { return {}; }
[[gnu::weak]] void Cancel() {}
[[gnu::weak]] bool isRecording() { return {}; }
[[gnu::weak]] bool isPlaying() { return {}; }
[[gnu::weak]] void PlayVoice(int64_t, int64_t, int64_t) {}

}  // namespace VoIPManager

namespace WebTools {

// The handler isn't called with an empty list either. A caller that shows a waiting sign until the
// notices come has to take it away by itself.
[[gnu::weak]] void GetNoticeNodeAsyn(std::string_view, Callback<const NodeList&>) {}
[[gnu::weak]] void sendPointer(int64_t) {}

}  // namespace WebTools

namespace host {

// Messages of each level are lost, errors included, until the engine defines this.
[[gnu::weak]] void CommonLog(LogLevel, std::string_view, std::string_view) {}
// A default string_view is empty and its data() is null. Compare it or use its size, but don't
// pass data() to functions that want a C string.
[[gnu::weak]] std::string_view Platform() { return {}; }
[[gnu::weak]] bool IsDesktop() { return {}; }
[[gnu::weak]] int64_t ReleaseMemory() { return {}; }

}  // namespace host

// The setters of Node are const, so they can also be called on a const Node or on a temporary one.
[[gnu::weak]] void Node::setSiblingIndex(int64_t) const {}
// False lets code that waits for the text to be written out go on directly.
[[gnu::weak]] bool Node::isTypewriting() const { return {}; }
[[gnu::weak]] void Node::setAlignment(int64_t) const {}
[[gnu::weak]] void Node::setSprite(std::string_view) const {}
[[gnu::weak]] void Node::setTexture(std::string_view) const {}
[[gnu::weak]] void Node::setItemIcon(int64_t) const {}
[[gnu::weak]] void Node::setFill(double) const {}
[[gnu::weak]] void Node::setGrey(bool) const {}
[[gnu::weak]] void Node::setColor(Color) const {}
[[gnu::weak]] void Node::setOutline(Color) const {}
[[gnu::weak]] void Node::setAlpha(double) const {}
[[gnu::weak]] void Node::setRedPoint(bool) const {}
[[gnu::weak]] void Node::setPressable(bool) const {}
[[gnu::weak]] void Node::setOn(bool) const {}
// A toggle can't be read back: after setOn(true) this is still false. Code that flips it by
// setting !isOn() will set true each time.
[[gnu::weak]] bool Node::isOn() const { return {}; }
[[gnu::weak]] void Node::setToggleGroup(Node) const {}
[[gnu::weak]] void Node::onToggle(Callback<bool>) const {}
[[gnu::weak]] void Node::clearToggleListeners() const {}
[[gnu::weak]] void Node::setRange(double, double) const {}
[[gnu::weak]] void Node::setValue(double) const {}
[[gnu::weak]] void Node::onSlide(Callback<double>) const {}
[[gnu::weak]] void Node::setOptions(const std::vector<std::string>&) const {}
[[gnu::weak]] void Node::setChoice(int64_t) const {}
// Gives 0 after setChoice(2), and also when setOptions was given no options. Check the list before
// using this as an index.
[[gnu::weak]] int64_t Node::choice() const { return {}; }
[[gnu::weak]] void Node::onType(Callback<const std::string&>, int64_t) const {}
[[gnu::weak]] void Node::onChoose(Callback<int64_t>) const {}
[[gnu::weak]] void Node::scrollTo(double) const {}
[[gnu::weak]] void Node::setScrollArrows(Node, Node) const {}
[[gnu::weak]] void Node::setPosition(Vector3) const {}
// Moves that add an offset to the current position don't add up here, as each one starts from the
// same default.
[[gnu::weak]] Vector3 Node::position() const { return {}; }
[[gnu::weak]] void Node::hangBelow(Node) const {}
[[gnu::weak]] void Node::setScale(Vector3) const {}
// Unscaled, not {}: code that multiplies the current scale by a factor, say 1.2, gets 1.2 on each
// axis. Starting from zeros it would get 0 and make the node vanish.
[[gnu::weak]] Vector3 Node::scale() const { return {1, 1, 1}; }
[[gnu::weak]] void Node::setRotation(Vector3) const {}
[[gnu::weak]] void Node::setSize(Size) const {}
[[gnu::weak]] void Node::setNativeSize() const {}
// A layout that divides by the width or height has to allow for zero.
[[gnu::weak]] Size Node::size() const { return {}; }
[[gnu::weak]] void Node::alignTo(Node, int64_t, double) const {}
// False tells callers that the node fits, so they have no reason to push it back inside.
[[gnu::weak]] bool Node::leavesCanvas() const { return {}; }
// No value means that the node has no grid, which differs from a grid with default fields. Test it
// before reading columns or spacing.
[[gnu::weak]] std::optional<Node::Grid> Node::grid() const { return {}; }
[[gnu::weak]] void Node::layOut() const {}
[[gnu::weak]] void UIScene::moveBack() const {}
[[gnu::weak]] void UIScene::setCanHide(bool) const {}
[[gnu::weak]] void UIScene::setPersistent(bool) const {}
// The empty Node can be given to releasePattern like a real one, so callers can keep their create
// and release calls paired.
[[gnu::weak]] Node UIScene::createPattern(const Pattern&, Node) const { return {}; }
[[gnu::weak]] void UIScene::releasePattern(Node) const {}
[[gnu::weak]] Node UIScene::createFootPlatform(int64_t, Node) const { return {}; }
// False fits createFootPlatform, which returns an empty Node with nothing on it to turn.
[[gnu::weak]] bool UIScene::canTurnFootPlatform(int64_t) { return {}; }

}  // namespace layer
