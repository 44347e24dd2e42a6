/*
 * Keeps the player's souls in step with the server and describes them to the code that both lines
 * of seals share. Bag changes and server messages update the Pieces in `state`, and `souls` is the
 * way in for screens, tips, synthesis and requests. Which places are open follows from the
 * player's level and a setup text, not from a value of the server. When new souls have filled the
 * bag, poor ones are resolved after a short delay, or the player is told.
 */
#include "features/souls/SoulManager.h"

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/timer.h"
#include "host/Setup.h"
#include "shared/growth/SealPanels.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace SoulManager {
namespace {

constexpr Gate gate{.functionId = 192}, starsGate{.functionId = 295, .switchId = 239},
    stagesGate{.functionId = 329, .switchId = 440};
constexpr int64_t storeBag = 3, wornBag = 4;

struct State {
  Pieces<msg::Seal> souls{storeBag, wornBag, SoulsOrRunes::complete};
  bool isTold = false;    // the server has told how far the souls have grown
  // Set by `put` and taken back by `after`, so it never outlives the change it belongs to.
  bool came = false;      // a new soul has come with the change that is being applied
  // Keeps a second timer from starting while one is waiting.
  bool resolves = false;  // resolvePoor() will run in a moment
};
AccountState<State> state;

// The setup text gives pairs of position and level. With (1, 10) and (2, 30), a player of level 20
// gets only position 1. Nothing is stored, so a new level counts from the next call on.
List<int64_t> openPositions() {
  List<int64_t> positions;
  for (const auto& [position, level] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("SoulHole")))
    if (level <= PlayerInfo::myLevel()) positions.push_back(position);
  return positions;
}
// Names the level for a position whether or not it is open by now. With the pair (2, 30), position
// 2 gives the phrase with 30. A position that isn't in the setup text gives an empty string.
std::string unlockText(int64_t position) {
  for (const auto& [hole, level] : rowsOf<2>(ScriptCallHost::GetGlobalSetupTextParam2("SoulHole")))
    if (hole == position) return ScriptCallHost::phrase("Seal_FromLevel", level);
  return {};
}
bool areStarsOpen() { return starsGate.isOpen(); }
bool areStagesOpen() { return stagesGate.isOpen(); }

// Once the bag is full, resolves poor souls if the player has set that. Otherwise they read that it is full,
// if they are looking at their souls.
void checkRoom() {
  // Unlike with runes, there is no early word when the bag is nearly full.
  if (!souls.isFull()) return;
  if (!souls.resolvesItself()) {
    if (mainOf(souls).isOpen()) say("DragSoul_Desc6");
  } else if (!std::exchange(state->resolves, true)) {
    // The delay lets souls that arrive shortly after each other be handled in one go.
    timer::delay(0.2, [] {
      // Cleared before the resolving, so that a change which comes out of it, or any later one,
      // can start a new timer.
      state->resolves = false;
      souls.resolvePoor();
    });
  }
}
// `put` runs for single records and only takes a note; the work waits for `after`. A change with
// five souls for the store so leads to one check, made when all five are in.
const OwnsBags bags{
    {.bags = {storeBag, wornBag},
     .put = [](int64_t bag, const BagItemRecord&, BagOwner::Cause) { state->came |= bag == storeBag; },
     .move = [](const List<int64_t>&, int64_t) {},  // else a soul that is taken off would count as a new one
     .after =
         [](int64_t, bool) {
           // The exchange reads and clears the note at once. Changes that brought nothing into the
           // store, such as a soul being put on, skip the check but still emit the event.
           if (std::exchange(state->came, false)) checkRoom();
           eventHub::emit(SoulsOrRunes::changed);
         }}};

void GS2U_SoulList(const msg::GS2U_SoulList& all) {
  for (const auto& soul : all.m_soul_list) souls.takeNews(soul);
  for (const auto& place : all.m_soul_equip_list) souls.takeNews(place);
  // True for the first list only; later ones just refresh the data. The check is needed here
  // because the bag may have been full before, with no new soul to set it off.
  if (!std::exchange(state->isTold, true) && souls.resolvesItself()) checkRoom();
  eventHub::emit(SoulsOrRunes::changed);
}
void GS2U_SoulUpdate(const msg::GS2U_SoulUpdate& news) {
  for (const auto& soul : news.m_soul) souls.takeNews(soul);
  eventHub::emit(SoulsOrRunes::changed);
}
// No event of its own is emitted here, while the same message for runes also emits
// SoulsOrRunes::putOn.
void GS2U_SoulPosUpdate(const msg::GS2U_SoulPosUpdate& news) { souls.applyMove(news.m_soul_pos); }
void GS2U_SoulAddLevelRet(const msg::GS2U_SoulAddLevelRet& reply) {
  souls.applyGrowth(reply, "AutoExport411");
}
void GS2U_SoulAddStarRet(const msg::GS2U_SoulAddStarRet& reply) {
  souls.applyGrowth(reply, "AutoExport1193");
}
void GS2U_SoulAddStageRet(const msg::GS2U_SoulAddStageRet& reply) {
  souls.applyGrowth(reply, "AutoExport1192");
}
void GS2U_SoulFadeRet(const msg::GS2U_SoulFadeRet& reply) { souls.applyResolve(reply); }
void GS2U_SoulSeparateRet(const msg::GS2U_SoulSeparateRet& reply) { souls.applySeparation(reply); }

const Handlers handlers{GS2U_SoulList,       GS2U_SoulUpdate,      GS2U_SoulPosUpdate, GS2U_SoulAddLevelRet,
                        GS2U_SoulAddStarRet, GS2U_SoulAddStageRet, GS2U_SoulFadeRet,   GS2U_SoulSeparateRet};

const MainMenuEntry entry{
    {.name = "GatherSoulBtn", .gate = gate, .red = isRed, .press = [] { openScreen(); }}};

void openStars(Callback<> back) { souls.openGrowthIf(areStarsOpen(), SoulsOrRunes::stars, std::move(back)); }
void openStages(Callback<> back) {
  souls.openGrowthIf(areStagesOpen(), SoulsOrRunes::stages, std::move(back));
}

}  // namespace

// `state` is looked up at each use through the functions, so no reference to it is kept. The core
// place is 7 here, and requests carry that number as it is, without the translation that runes
// need. `whenOpens` can be given because the levels are known from the setup text.
const SoulsOrRunes souls{{
    .pieces = []() -> Pieces<msg::Seal>& { return state->souls; },
    .isTold = [] { return state->isTold; },
    .store = storeBag,
    .core = 7,
    .functionId = gate.functionId,
    .levels = SoulAttributeData,
    .stars = SoulStarData,
    .steps = SoulStepData,
    .types = SoulTypeData,
    .texts =
        {.coreElsewhere = "DragSoul_Desc20",
         .otherInCore = "DragSoul_Desc20",
         .coreTaken = "DragSoul_Desc2",
         .noneFree = "DragSoul_Desc3",
         .notBetter = "",
         .notOpen = "DragSoul_Desc12",
         .nothingFits = "AutoExport1013",
         .bagFull = "DragSoul_Desc6",
         .noneWorn = "AutoExport859",
         .separated = "DragSoul_Desc10"},
    .setting = "SoulAutoResolveSetting_",
    .main = "GatherSoulMainPanel",
    .levelUp = "GatherSoulLevelUpPanel",
    .resolve = "GatherSoulResolvePanel",
    .battleValuePart = 1,
    .battleValueChanged = "GatherSoulMainPanel_RefreshBattleValue",
    .isCore =
        [](const msg::Seal& soul) {
          // The second part of the key is 1 for every soul, so the answer depends on the kind of
          // soul alone and not on how far it has grown. orEmpty() allows for a kind without such a
          // row.
          return SoulAttributeData.Get(key(soul.m_cfg_id, 1)).orEmpty().IsCore == 1;
        },
    .openPlaces = openPositions,
    .whenOpens = unlockText,
    .starOpen = areStarsOpen,
    .stageOpen = areStagesOpen,
    .putOn = sendSealRequest<msg::U2GS_SoulEquipOn>,
    .takeOff = sendSealRequest<msg::U2GS_SoulEquipOff>,
    .addLevel = sendSealRequest<msg::U2GS_SoulAddLevel>,
    .addStar = sendSealRequest<msg::U2GS_SoulAddStar>,
    .addStage = sendSealRequest<msg::U2GS_SoulAddStage>,
    .resolveSeals = sendSealRequest<msg::U2GS_SoulFade>,
    .separate = sendSealRequest<msg::U2GS_SoulSeparate>,
}};

bool isRed() { return souls.isRed(); }
bool isNeverRaised(int64_t uid) { return souls.isNeverRaised(uid); }

// Doesn't ask resolvesItself() first, as checkRoom() does: here the mail is the reason to make
// room. It works at once, without the delay, so that the caller can go by the result.
void makeRoomForMail() {
  constexpr int64_t soulsFull = 113;
  // One of the two messages is given in any case, depending on whether resolvePoor() answers true.
  if (souls.resolvePoor()) say("Sh_bbmax");
  else refused(soulsFull);
}

// Anything up to 1 opens the main screen. Above 2 nothing opens and `back` isn't called, which is
// why the jump below refuses such pages itself.
void openScreen(int64_t page, Callback<> back) {
  if (page <= 1) souls.openMain(std::move(back));
  else if (page == 2) souls.openGrowth(SoulsOrRunes::levels, std::move(back));
}

// Has its path in common with the rune tips, so the name must stay different.
const Screen<PieceTips> SoulTips{
    .path = PieceTips::screen, .name = "GatherSoulTips", .chain = Chains::tipsScreens, .layer = 3};
// Tips can be asked for in two ways: from a cell that shows the soul, or from a record in text
// form. Both end in `souls`.
const Tips::TipsOfItemType tips{
    ItemType::soul, SoulTips, [](const ItemCellData& cell) { return souls.tipsOf(cell); },
    [](int64_t itemId) { return souls.isKnown(itemId); },
    [](std::string_view record, std::string_view) { return souls.tipsOf(record); }};

// Keeps a pointer to `souls`, which is a constant of this namespace and so lives until the program
// ends.
const SynthesisManager::MaterialStock stock{{.kind = SynthesisManager::Material::soul, .seals = &souls}};
const JumpTarget jumps[]{
    {{gate.functionId}, [](const JumpRequest& to) { to.p1 > 2 ? to.refuse() : openScreen(to.p1, to.back); }},
    {{stagesGate.functionId}, [](const JumpRequest& to) { openStages(to.back); }},
};

// Goes by the same test as the menu button, so the hint and the red point agree.
const StrengthHint hint{{.group = 5, .functionId = gate.functionId, .causes = {{19, isRed}}}};

}  // namespace SoulManager

namespace GatherSoulManager = SoulManager;  // its name outside the layer
// These strings are what outside callers use, so they must stay even if a function is renamed.
// openStars is reached only this way.
MODULE(
    "manager/GatherSoulManager", GatherSoulManager, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenStarUpPanel", openStars), knownAs("OpenStageUpPanel", openStages),
    knownAs("CheckMainMenuRedPoint", isRed))

}  // namespace layer
