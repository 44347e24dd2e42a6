/*
 * Binds the handlers of server messages at login and removes them at logout, and keeps prepared
 * records until they are sent. beginSession() looks up messages and features by name, binds the
 * shared handlers, lets the features register their own, and finishes with the handlers declared
 * as objects and the ignored messages. endSession() undoes this from its own lists, which are not
 * a mirror of those used at login. The kept records and the wait time are separate from this and
 * serve callers outside the layer.
 */
#include "shared/start/SessionManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"

namespace layer {

// Features are named here only as text, so that those which aren't there are passed over.
namespace SessionManager {
namespace {

// Shared by all functions here. Only keepMessage() adds to the records, and a wait time of -1
// means that none is set.
struct State {
  std::map<std::string, Value> records;  // each a message::PackedRecord
  double waitTime = -1;
  bool initialized = false;
};
ModuleState<State> state;

// The messages that belong to no single screen, in the order in which they are bound at login.
struct Binding {
  // Both are names to be looked up at run time. In `released` an empty handler stands for all
  // handlers of the message.
  std::string_view message, handler;
};
// A line takes effect only if both its message and its handler are found, so a feature can be
// absent without a change here.
constexpr Binding bindings[] = {
    {"PlayerBaseInfo", "PlayerInfo.init"},
    {"GS2U_currency_list", "PlayerInfo.init_currency"},
    {"GS2U_currency_update", "PlayerInfo.update_currency"},
    {"GS2U_SurrenderInfo", "SurrenderManager.init"},
    {"GS2U_SurrenderUpdate", "SurrenderManager.update"},
    {"PlayerBasePropertyChanged", "PlayerInfo.playerBasePropertyChange"},
    {"GS2U_OfficeChange", "PlayerInfo.playerOfficeChange"},
    {"GS2U_fightRingScore", "PlayerInfo.playerFightingScoreChange"},
    {"GS2U_ActivityOpenList", "BenefitManager.ActivityOpenList"},
    {"GS2U_CareerInfoList", "RedPoint.SetActiveCareers"},
    {"GS2U_PlayerBattleInfo", "CheckTeamManager.GS2U_PlayerBattleInfo"},
};

// Features that bind their own handlers, in this order: the first one sees a shared message first. The
// handlers in `bindings` are bound before them, all others after them.
// clang-format off
constexpr std::string_view registrations[] = {
    "AntiAddictionSysManager.Reg", "GroupCopyManager.Reg", "ItemBagBaseClass.reg", "DragonTowerManager.reg",
    "GuildBonfire.reg",
    "KeepSakeManager.reg", "UnchartedTrialManager.reg",
    "CPDateManager.reg",
    "DarkPhlogisticManager.Reg",
    "LongYanChiefManager.Reg", "BaseTeamManager.regMsg", "GameSettingData.Reg",
    "AcquireManager.reg", "PushMsgManager.reg",
    "Variant.Init", "CommonNotice.InitMsg", "PromotionCenterManager.Init",
    "SoulPanelManager.InitMessage", "ProposeAllLifeManager.reg",
    "DragonGodPanelManager.InitMessage",
    "UpCareerManager.InitMessage", "PetManager.Reg", "WingManager.Reg", "MountManagerNew.Reg",
    "HeadManager.Reg", "HeadFrameManager.Reg", "BubbleManager.Reg",
    "TrumpetBubbleManager.Reg", "LoversManager.Reg", "MaxLevelManager.Reg",
    "XZManager.Reg", "CareerChangeManager.Reg",
    "SecretCopyManager.Reg", "PredictionBookManager.RegMessage",
    "PlayerInfo.reg", "GeniusSkillManager.RegMessage", "StrengthenManager.Reg",
    "GuildContendHegemonyManager.Reg", "TreasureHuntManager.RegMessage",
    "ZeroRMBBuyManager.Reg",
    "TotalRechargeManager.Reg", "DemonSquareManager.Reg",
    "DragonKnightManager.Reg",
    "ResourceTreasureManager.Reg", "SquardManager.regMsg",
    "NewChatManager.Reg",
    "TaskManager.reg",
    "GuildStationManager.reg",
    "SuperVipZarnManager.Reg",
    "ElementStrengthenManager.RegMsg", "HolyArmorManager.Reg",
    "RewardOrderManager.Reg", "RechargeDayGetManager.Reg",
    "EquipCollectionManager.RegMsg",
    "NewBattlePassManager.Reg", "AbysmalSeaChiefManager.Reg",
    "GodBlessManager.Reg", "RelicChiefManager.Reg",
};
// clang-format on

// Some features stay bound after a logout, so this list is shorter than the one above. It has another order.
// clang-format off
constexpr std::string_view removals[] = {
    "ItemBagBaseClass.unreg", "DragonTowerManager.unreg", "BaseTeamManager.unregMsg", "GuildBonfire.unreg",
    "Variant.UnInit",
    "PromotionCenterManager.UnInit",
    "KeepSakeManager.unreg",
    "UnchartedTrialManager.unreg", "CPDateManager.unreg",
    "RewardOrderManager.UnReg",
    "DarkPhlogisticManager.UnReg", "LongYanChiefManager.UnReg",
    "GodBlessManager.UnReg",
    "GameSettingData.UnReg", "AcquireManager.unreg", "PushMsgManager.unreg",
    "SoulPanelManager.UnInitMessage", "ProposeAllLifeManager.unreg",
    "DragonGodPanelManager.UnInitMessage",
    "UpCareerManager.UnInitMessage", "PetManager.UnReg", "WingManager.UnReg", "MountManagerNew.UnReg",
    "HeadManager.UnReg", "HeadFrameManager.UnReg",
    "BubbleManager.UnReg", "TrumpetBubbleManager.UnReg", "LoversManager.UnReg", "MaxLevelManager.UnReg",
    "XZManager.UnReg", "CareerChangeManager.UnReg",
    "SecretCopyManager.UnReg",
    "PredictionBookManager.UnregMessage", "PlayerInfo.unreg",
    "GeniusSkillManager.UnregMessage", "GuildContendHegemonyManager.UnReg",
    "TreasureHuntManager.UnregMessage", "ZeroRMBBuyManager.UnReg",
    "TotalRechargeManager.UnReg",
    "DemonSquareManager.UnReg",
    "DragonKnightManager.UnReg",
    "ResourceTreasureManager.UnReg", "SquardManager.unreg",
    "NewChatManager.UnReg",
    "GroupCopyManager.UnReg",
    "GuildStationManager.unreg",
    "SuperVipZarnManager.Unreg",
    "ElementStrengthenManager.UnregMsg", "HolyArmorManager.UnReg",
    "RechargeDayGetManager.UnReg",
    "EquipCollectionManager.UnRegMsg",
    "NewBattlePassManager.UnReg", "AbysmalSeaChiefManager.UnReg",
    "RelicChiefManager.UnReg",
};
// clang-format on

// Messages that lose their handlers at logout: the one named, or all of them, whoever registered them.
constexpr Binding released[] = {
    {"PlayerBaseInfo", "PlayerInfo.init"},
    {"GS2U_currency_list", "PlayerInfo.init_currency"},
    {"GS2U_currency_update", "PlayerInfo.update_currency"},
    {"GS2U_MountList", ""},
    {"GS2U_MountUpdate", ""},
    {"GS2U_ShowMountID", ""},
    {"GS2U_SurrenderInfo", ""},
    {"GS2U_SurrenderUpdate", ""},
    {"PlayerBasePropertyChanged", ""},
    {"GS2U_OfficeChange", ""},
    {"GS2U_fightRingScore", ""},
    {"GS2U_ChatInfo", ""},
    {"GS2U_TreeBaseInfo", ""},
    {"GS2U_hasInsect", ""},
    {"GS2U_feedbackPickFruit", ""},
    {"GS2U_openMineRsult", ""},
    {"GS2U_HeroDrawNotify", ""},
    {"GS2U_HeroDraw", ""},
    {"GS2U_HeroDrawLevel", ""},
    {"GS2U_HeroDrawLevelPreview", ""},
    {"GS2U_HomeEvent", ""},
    {"GS2U_SyncIsWinChallenge", ""},
    {"GS2U_DealHomeEventResult", ""},
    {"GS2U_inviteDefend", ""},
    {"GS2U_sendHomeBoxInfo", ""},
    {"GS2U_feedbackCloseFlag", ""},
    {"GS2U_feedBackCatchInsect", ""},
    {"GS2U_UpdateBuildingResult", ""},
    {"GS2U_ActivityOpenList", ""},
    {"GS2U_ActiveDungeonFightResult", ""},
    {"GS2U_NewRechargeResult", ""},
    {"GS2U_SevenRewardInfo", ""},
    {"GS2U_SevenRewardUpdate", ""},
    {"GS2U_SevenRewardFinish", ""},
    {"GS2U_SevenRewardBuy", ""},
    {"GS2U_SevenRewardBuyNumUpdate", ""},
    {"GS2U_FWTOpenNotify", ""},
    {"GS2U_PonchoData", ""},
    {"PlayerBaseInfo", ""},
    {"GS2U_HeroAddChara", ""},
    {"GS2U_CareerInfoList", ""},
    {"GS2U_AllManorInfo", ""},
    {"GS2U_dissolveManorResult", ""},
    {"GS2U_getProsperityRewardResult", ""},
    {"GS2U_PlayerBattleInfo", ""},
    {"GS2U_ResourseFindBackRedPoint", ""},
    {"GS2U_sendRouletteInfo", ""},
    {"GS2U_sendRouletteSaveInfo", ""},
    {"GS2U_rouletteItemMsg", ""},
    {"GS2U_sendLookRoulette", ""},
    {"GS2U_sendSarlaryRecord", ""},
    {"GS2U_WealthTime", ""},
    {"GS2U_RequestEnterMapResult", ""},  // a late one would lead out of the login
    {"GS2U_EnterMapResult", ""},
};

// Messages that arrive but that nothing here has to act on. reg() gives them a handler that does
// nothing.
constexpr std::string_view unreadMessages[] = {
    "GS2U_Rebate",         "GS2U_GodSystemInfoRet", "GS2U_DragonEqUpdate",       "GS2U_GS2U_ShoulingUpdate",
    "LS2U_GameServerList", "GS2U_sendAchievement",  "GS2U_SendAchievementTarget"};
// One shared object, so that bindHandler() can recognise it on a message that already has it.
const message::Handler ignore(nullptr, [](void*, const void*) {});

// Skips an unknown message, and a handler that the message already holds. So a second login
// doesn't make a handler that stayed bound run twice.
void bindHandler(std::string_view name, message::Handler handler) {
  const RecordType* type = findRecord(name);
  if (type && !message::holds(type->id, handler)) message::reg(type->id, handler);
}

// Finds the handler that a feature offers under this name. The result is empty if there is no such
// function or if it isn't offered as a message handler, and beginSession() then passes over the
// line.
message::Handler handlerOf(std::string_view function) {
  const OfferedFunction* offered = findFunction(function);
  if (!offered || !offered->handles) return {};
  // The function's address travels as the untyped context, and `handle` is the matching routine
  // that receives it. Both must come from the same entry. Looking up the same name again gives the
  // same pair, which is how endSession() names a handler that was bound at login.
  return {reinterpret_cast<void*>(offered->function), offered->handle};
}

void reg() {
  for (auto name : unreadMessages) bindHandler(name, ignore);
}

// Releases only the first of the ignored messages. The others keep their handler, and the check in
// bindHandler() stops the next reg() from adding it again.
void unreg() {
  if (auto rebate = findRecord("GS2U_Rebate")) message::unreg(rebate->id);
}

}  // namespace

// The order matters where several handlers share a message: those bound earlier see it first. So
// the player's own data is taken in before the features react to the same message.
void beginSession() {
  for (const Binding& binding : bindings)
    if (auto handler = handlerOf(binding.handler)) bindHandler(binding.message, handler);
  // Called by name, so this source needs no header of any feature.
  for (auto registration : registrations) callFeature(registration);
  // Handlers declared as objects come after the named registrations.
  Handlers::regAll();
  reg();
  // Set as the last step, so nobody reads true during the first login while handlers are still
  // missing. endSession() leaves it set, so it doesn't tell whether a session is running now.
  state->initialized = true;
}

// Messages are cleared by name first, then the features remove what they had bound themselves, and
// the handlers declared as objects go last.
void endSession() {
  unreg();
  for (const Binding& binding : released) {
    const RecordType* type = findRecord(binding.message);
    // A message that has no record type here can't have a handler, so the line is passed over.
    if (!type) continue;
    // With no handler named, the message loses all of them. PlayerBaseInfo is listed both ways:
    // first its named handler goes, and a later line removes whatever is left.
    if (binding.handler.empty()) message::unreg(type->id);
    else message::unreg(type->id, handlerOf(binding.handler));
  }
  for (auto removal : removals) callFeature(removal);
  Handlers::unregAll();
}

bool isInitialized() { return state->initialized; }

namespace {

// The host prepares records under a name and has them sent when it likes.
void keepMessage(const std::string& name, const Value& record) {
  // Refuses an empty name and any value that isn't a packed record. sendKept() relies on this, as
  // it reads the value as one without checking again.
  if (name.empty() || !record.is<message::PackedRecord>()) return printError("存储的消息或ID为空");
  // A record kept under the same name before is replaced.
  state->records[name] = record;
}

// An empty name is reported but still looked up. It finds no record, because keepMessage() never
// stores one under it.
Value keptMessage(const std::string& name) {
  if (name.empty()) printError("获取msg的Id为空");
  return valueAt(state->records, name);
}

// An unknown name sends nothing and reports nothing. The record stays in the map after sending, so
// it can be sent again under the same name.
void sendKept(const std::string& name) {
  if (auto found = lookUp(state->records, name))
    message::sendUntyped(found->as<message::PackedRecord>(), quietly);
}

// The wait time is only stored for callers outside; nothing here acts on it. Clearing puts back
// -1, the value it starts with.
void setWaitTime(double waitTime) { state->waitTime = waitTime; }
void clearWaitTime() { state->waitTime = -1; }
double timeToWait() { return state->waitTime; }

}  // namespace
}  // namespace SessionManager

namespace MsgManager = SessionManager;  // its name outside the layer
// Outside callers use the names given here, so a function may be renamed in this source as long as
// its knownAs() text stays. `reg` has no such text and is offered under its own name.
MODULE(
    "manager/MsgManager", MsgManager, knownAs("initGlobalMsg", beginSession),
    knownAs("releaseGlobalMsg", endSession), knownAs("Initialized", isInitialized), reg,
    knownAs("UnReg", unreg), knownAs("AddMessage", keepMessage), knownAs("GetMessage", keptMessage),
    knownAs("SendMessage", sendKept), knownAs("OnInitMsg", setWaitTime),
    knownAs("ClearInitMsg", clearWaitTime), knownAs("GetWaitTime", timeToWait))

}  // namespace layer
