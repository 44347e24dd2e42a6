/*
 * Keeps the player's runes in step with the server and describes them to the code that both lines
 * of seals share. Server messages and bag changes flow into the Pieces held in `state`, while
 * requests leave through the functions handed to `runes` near the end. A rune that lands in the
 * store bag plans a delayed look at the room left, which may resolve poor runes. That resolving
 * waits until the first GS2U_RuneList has set isTold.
 */
#include "features/souls/RuneManager.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "shared/growth/SealPanels.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace RuneManager {
namespace {

// Read by calling it: the number of ordinary places that are open, counted from 1. openCores works
// as a mere yes or no, as anything above 0 opens the place for cores.
constexpr ServerValue openPlaces{valueOfPlayer, 122};
constexpr ServerValue openCores{valueOfPlayer, 180};

constexpr Gate gate{.functionId = 137}, stagesGate{.functionId = 328, .switchId = 439};
constexpr int64_t functionOfStars = 291;
constexpr int64_t storeBag = 5, wornBag = 6;

struct State {
  Pieces<msg::Seal> runes{storeBag, wornBag, SoulsOrRunes::complete};
  bool isTold = false;  // the server has told how far the runes have grown
  // Set by checkRoomSoon() and cleared by checkRoom(), so that one timer at most is waiting.
  bool checks = false;  // checkRoom() will run in a moment
};
AccountState<State> state;

// Ordinary places are 1 to 8. This number is for use on this side only: withServerPosition()
// translates it before a request goes out.
constexpr int64_t corePosition = 9;

// The new value itself isn't needed: openPositions() reads both values afresh at each call, so
// listeners only have to ask again.
void tellPlacesChanged(int64_t) { eventHub::emit(SoulsOrRunes::changed); }
const HearsServerValue places[]{
    {openPlaces.type, openPlaces.index, tellPlacesChanged},
    {openCores.type, openCores.index, tellPlacesChanged}};

// With openPlaces() at 3 and openCores() at 1 this gives 1, 2, 3, 9. The std::min keeps a larger
// count, say 12, from running into the core place: the loop then stops at 8.
List<int64_t> openPositions() {
  List<int64_t> positions;
  for (int64_t position = 1; position <= std::min(openPlaces(), corePosition - 1); ++position)
    positions.push_back(position);
  if (openCores() > 0) positions.push_back(corePosition);
  return positions;
}
bool areStarsOpen() { return !GuideManager::isLocked(functionOfStars); }
bool areStagesOpen() { return stagesGate.isOpen(); }

// Tells the player when the bag is full, or nearly so. If they have set that, poor runes are resolved then.
void checkRoom() {
  // Cleared before any return below, else no later rune could plan a check again.
  state->checks = false;
  const bool isFull = runes.stored().size() == runes.limit();
  // With a setup value of 180 and a limit of 200, 179 runes pass in silence, 180 to 199 count as
  // nearly full and 200 as full. A full bag is reported even if the setup value is higher than the
  // limit.
  if (!isFull && runes.stored().size() < ScriptCallHost::GetGlobalSetupParam("Fuwenbeibao2", runes.limit()))
    return;
  if (!runes.resolvesItself()) return say(isFull ? "AutoExport1067" : "AutoExport1069");
  // Before that list, a rune that has been raised can't be told from a fresh one, so nothing may
  // be picked for resolving yet.
  if (!state->isTold) return;  // GS2U_RuneList will check again
  say(isFull ? "AutoExport1068" : "AutoExport1070");
  // This message comes on top of the one above, when resolvePoor() answers false.
  if (!runes.resolvePoor()) say("AutoExport1071");
}
void checkRoomSoon() {
  // The exchange hands back the old flag: the first call starts the timer, and further ones within
  // the 0.2 seconds find it set and do nothing. Ten runes that arrive together so cause one check
  // and one message.
  if (!std::exchange(state->checks, true)) timer::delay(0.2, checkRoom);
}
const OwnsBags bags{
    {.bags = {storeBag, wornBag},
     .put =
         [](int64_t bag, const BagItemRecord&, BagOwner::Cause) {
           // Runes put into the worn bag take no room in the store, so they need no check.
           if (bag == storeBag) checkRoomSoon();
         },
     .move = [](const List<int64_t>&, int64_t) {},  // else a rune that is taken off would count as a new one
     .after = [](int64_t, bool) { eventHub::emit(SoulsOrRunes::changed); }}};

void GS2U_RuneList(const msg::GS2U_RuneList& all) {
  for (const auto& rune : all.m_rune_list) runes.takeNews(rune);
  for (const auto& place : all.m_rune_equip_list) runes.takeNews(place);
  // Only the first list gets here with isTold still false. It makes up for a check that
  // checkRoom() broke off. Without automatic resolving there is nothing to make up for, as
  // checkRoom() then speaks without waiting for the list.
  if (!std::exchange(state->isTold, true) && runes.resolvesItself()) checkRoomSoon();
  eventHub::emit(SoulsOrRunes::changed);
}
void GS2U_RuneUpdate(const msg::GS2U_RuneUpdate& news) {
  for (const auto& rune : news.m_rune) runes.takeNews(rune);
  eventHub::emit(SoulsOrRunes::changed);
}
void GS2U_RunePosUpdate(const msg::GS2U_RunePosUpdate& news) {
  // The move has to be applied first, so that the event below carries the new position. If the
  // rune isn't found, there is no event.
  runes.applyMove(news.m_rune_pos);
  if (const auto rune = runes.find(news.m_rune_pos.m_uid))
    eventHub::emit(SoulsOrRunes::putOn, rune->m_position);
}
// The three replies about growth take the same path through applyGrowth() and differ only in the
// text key.
void GS2U_RuneAddLevelRet(const msg::GS2U_RuneAddLevelRet& reply) {
  runes.applyGrowth(reply, "AutoExport411");
}
void GS2U_RuneAddStarRet(const msg::GS2U_RuneAddStarRet& reply) {
  runes.applyGrowth(reply, "AutoExport1193");
}
void GS2U_RuneAddStageRet(const msg::GS2U_RuneAddStageRet& reply) {
  runes.applyGrowth(reply, "AutoExport1192");
}
void GS2U_RuneFadeRet(const msg::GS2U_RuneFadeRet& reply) { runes.applyResolve(reply); }
void GS2U_RuneSeparateRet(const msg::GS2U_RuneSeparateRet& reply) { runes.applySeparation(reply); }

const Handlers handlers{GS2U_RuneList,       GS2U_RuneUpdate,      GS2U_RunePosUpdate, GS2U_RuneAddLevelRet,
                        GS2U_RuneAddStarRet, GS2U_RuneAddStageRet, GS2U_RuneFadeRet,   GS2U_RuneSeparateRet};

// To the server the place for cores is -1.
msg::SealAsk withServerPosition(msg::SealAsk ask) {
  // `ask` is a copy, so the caller's position stays as it was. Position 9 goes out as -1, while 3
  // stays 3.
  if (ask.m_position == corePosition) ask.m_position = -1;
  return ask;
}
void putOn(const msg::SealAsk& ask) { sendSealRequest<msg::U2GS_RuneEquipOn>(withServerPosition(ask)); }
void takeOff(const msg::SealAsk& ask) { sendSealRequest<msg::U2GS_RuneEquipOff>(withServerPosition(ask)); }

const MainMenuEntry entry{{.name = "RuneBtn", .gate = gate, .red = isRed, .press = [] { openScreen(); }}};

void openStars(Callback<> back) { runes.openGrowthIf(areStarsOpen(), SoulsOrRunes::stars, std::move(back)); }
void openStages(Callback<> back) {
  runes.openGrowthIf(areStagesOpen(), SoulsOrRunes::stages, std::move(back));
}

}  // namespace

// `pieces` and `isTold` are functions, so each use looks into `state` at that moment and no
// reference to it is kept. Putting on and taking off go through the wrappers above because of the
// core position; the other requests are sent as they come.
const SoulsOrRunes runes{{
    .pieces = []() -> Pieces<msg::Seal>& { return state->runes; },
    .isTold = [] { return state->isTold; },
    .store = storeBag,
    .core = corePosition,
    .functionId = gate.functionId,
    .levels = RuneAttributeData,
    .stars = RuneStarData,
    .steps = RuneStepData,
    .types = RuneTypeData,
    .texts =
        {.coreElsewhere = "AutoExport2420",
         .otherInCore = "同属性的龙印只能装配一个",
         .coreTaken = "fuwentext21",
         .noneFree = "fuwentext21",
         .notBetter = "fuwentext22",
         .notOpen = "fuwentext21",
         .nothingFits = "AutoExport1066",
         .bagFull = "fuwentext46",
         .noneWorn = "AutoExport870",
         .separated = "拆解成功！"},
    .setting = "RuneAutoResolveSetting_",
    .main = "RuneMainPanel",
    .levelUp = "RuneLevelUpPanel",
    .resolve = "RuneResolvePanel",
    .battleValuePart = 2,
    .battleValueChanged = "RuneMainPanel_RefreshBattleValue",
    .onlyBetter = true,
    .isCore = [](const msg::Seal& rune) { return ScriptCallHost::GetItemDetailedType3(rune.m_cfg_id) == 1; },
    .openPlaces = openPositions,
    .starOpen = areStarsOpen,
    .stageOpen = areStagesOpen,
    .putOn = putOn,
    .takeOff = takeOff,
    .addLevel = sendSealRequest<msg::U2GS_RuneAddLevel>,
    .addStar = sendSealRequest<msg::U2GS_RuneAddStar>,
    .addStage = sendSealRequest<msg::U2GS_RuneAddStage>,
    .resolveSeals = sendSealRequest<msg::U2GS_RuneFade>,
    .separate = sendSealRequest<msg::U2GS_RuneSeparate>,
}};

bool isRed() { return runes.isRed(); }
bool isNeverRaised(int64_t uid) { return runes.isNeverRaised(uid); }

// Pages below 1 open the main screen as well. For a page above 2 nothing opens and `back` is
// dropped without being called, so callers must rule that out first, as the jump below does.
void openScreen(int64_t page, Callback<> back) {
  if (page <= 1) runes.openMain(std::move(back));
  else if (page == 2) runes.openGrowth(SoulsOrRunes::levels, std::move(back));
}

// Soul tips use the same path, and the name tells the two screens apart.
const Screen<PieceTips> RuneTips{
    .path = PieceTips::screen, .name = "RuneTips", .chain = Chains::tipsScreens, .layer = 3};
const Tips::TipsOfItemType tips{
    ItemType::rune, RuneTips, [](const ItemCellData& cell) { return runes.tipsOf(cell); },
    [](int64_t itemId) { return runes.isKnown(itemId); },
    [](std::string_view record, std::string_view) { return runes.tipsOf(record); }};

const SynthesisManager::MaterialStock stock{{.kind = SynthesisManager::Material::rune, .seals = &runes}};
// Pages above 2 are refused here, before openScreen() would ignore them. Stars and stages take no
// page and leave the test of whether they are open to openGrowthIf().
const JumpTarget jumps[]{
    {{gate.functionId}, [](const JumpRequest& to) { to.p1 > 2 ? to.refuse() : openScreen(to.p1, to.back); }},
    {{functionOfStars}, [](const JumpRequest& to) { openStars(to.back); }},
    {{stagesGate.functionId}, [](const JumpRequest& to) { openStages(to.back); }},
};

const StrengthHint hint{{.group = 6, .functionId = gate.functionId, .causes = {{20, isRed}}}};

}  // namespace RuneManager

// Callers from outside use these strings, so the functions may be renamed but the strings may not.
// openStars and openStages aren't in the header and are reached by name or by a jump.
MODULE(
    "manager/RuneManager", RuneManager, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenStarUpPanel", openStars), knownAs("OpenStageUpPanel", openStages),
    knownAs("CheckMainMenuRedPoint", isRed))

}  // namespace layer
