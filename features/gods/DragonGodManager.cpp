/*
 * Keeps the player's gods and carries out what the screens ask for. Requests go to the server, its
 * answers and news come back to the handlers here, and these update the records in state and emit
 * godsChanged, on which the screens redraw. The records belong to the account, while the sorting
 * of gods into kinds comes from configuration. A celebration needs both the server's agreement and
 * the new record, so the request first notes how the god was before.
 */
#include "features/gods/DragonGodManager.h"

#include <unordered_map>

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "features/gods/DragonGodManagerPrivate.h"
#include "host/GameSceneManager.h"
#include "host/Items.h"
#include "host/LocalPlayer.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/gains/GrowthShowcaseManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/Stories.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DragonGodManager {
namespace {

constexpr ServerValue godInBattle{valueOfPlayer, 136};
// The god in battle is a value of the player and not part of the gods' records, so its change has
// to be told separately.
const HearsServerValue battleGodChange{godInBattle, tellGodsChanged};

// Sent to the server as m_op, 0 for equips and 1 for takesOff, so the order must stay.
enum SkillOp { equips, takesOff };

struct State {
  std::unordered_map<int64_t, God> gods;
  int64_t autoLevelledGod = 0;
  struct {  // the god for which the player last asked a level or star, as it was before
    int64_t id = 0, level = 0, star = 0;
    GrowthShowcaseManager::GrownSubject::God before = {};
    // The server has agreed. This change is celebrated once its news of the grown god has come too.
    std::optional<GrowthChange> change = {};
  } asked;
};
AccountState<State> state;

struct Kinds {  // the ids of all gods by their GodType, and the GodType of each
  std::array<List<int64_t>, 4> gods;
  std::unordered_map<int64_t, int64_t> byGod;
};
ModuleState<std::optional<Kinds>> sortedGods;
// Sorts the configured gods on the first call and reuses the result. Type 1 goes to gods[0] and
// type 4 to gods[3]. A row with a type outside 1 to 4 is reported and left out, so typeOf doesn't
// know its id.
const Kinds& kinds() {
  if (*sortedGods) return **sortedGods;
  Kinds& kinds = sortedGods->emplace();
  for (const DragonBaseNewRow& god : DragonBaseNewData.rows()) {
    if (god.Type < 1 || god.Type > std::ssize(kinds.gods)) {
      printWarning(str("Error:DragonBaseNewData is error, please check.:", god.Type));
      continue;
    }
    kinds.gods[static_cast<size_t>(god.Type - 1)].push_back(god.ID);
    kinds.byGod[god.ID] = god.Type;
  }
  return kinds;
}

const DragonBaseNewRow& rowOf(int64_t id) { return DragonBaseNewData.Get(id).orEmpty(); }

God* godRecord(int64_t id) { return lookUp(state->gods, id); }

// Takes a snapshot of what a raise changes, so that the showcase can set the old values beside the
// new ones.
GrowthShowcaseManager::GrownSubject::God worthOf(const God& god) {
  return {
      .attributes = attributes(god),
      .battleValue = battleValue(god.m_id),
      .rank = DragonLevelNewData.Get(god.m_level).orEmpty().ShowStairs};
}
// Opens the showcase once the server has agreed and the record differs from the noted one. Both
// messages call this, so their order doesn't matter. If level 10 was noted and the agreement comes
// first, nothing happens until the record says 11.
void celebrate() {
  auto& asked = state->asked;
  const auto god = owned(asked.id);
  if (!asked.change || !god || (god->m_level == asked.level && god->m_star == asked.star)) return;
  // Clears the change before the view is checked, so a raise that ends with no gods' panel open
  // isn't celebrated later.
  const GrowthChange change = *std::exchange(asked.change, {});
  if (!godsView.taken()) return;
  GrowthShowcaseManager::GrowthShowcasePanel.Open(
      {.kind = WhatGrows::Dragon,
       .change = change,
       .record =
           {.m_cfgId = god->m_id,
            .m_level = god->m_level,
            .m_starLv = god->m_star,
            .m_isHave = true,
            .m_is_rein = god->m_is_rein == 1},
       .before = asked.before,
       .now = worthOf(*god)});
}
void celebrate(GrowthChange change) {
  state->asked.change = change;
  celebrate();
}

// The first message about some kinds names only the gods that the player has, or has pieces of. All other
// gods of these kinds are added as not yet won.
template <class Record>
void storeGods(const List<Record>& news, std::initializer_list<GodType> kinds) {
  for (const msg::DragonHeld& record : news) {
    // An id missing from the configuration is skipped, so the records hold only gods whose kind is
    // known.
    if (!typeOf(record.m_id)) continue;
    God& god = state->gods[record.m_id];
    // Compared with the old record, which the next line overwrites. On the first message no god is
    // owned yet here, so gods reborn long ago open no showcase.
    const bool isReborn = god.owned && record.m_is_rein > god.m_is_rein;
    // A mask of 0 means that the god is won; while its pieces are being gathered, the mask holds
    // their bits.
    god = {record, record.m_active_mask == 0};
    if (isReborn && godsView.taken())
      GrowthShowcaseManager::ReincarnationShowcasePanel.Open({WhatGrows::Dragon, record.m_id});
  }
  // try_emplace leaves gods that already have a record untouched, so later messages that name a
  // few gods don't reset the others.
  for (GodType kind : kinds)
    for (int64_t id : allOf(kind)) state->gods.try_emplace(id, God{{.m_id = id, .m_level = 1}});
  // The records are complete by now, so the showcase and the listeners of godsChanged read the new
  // values.
  celebrate();
  tellGodsChanged();
}
void GS2U_DragonUpdate(const msg::GS2U_DragonUpdate& news) { storeGods(news.m_ds, {mainGod, secondGod}); }
void GS2U_DragonEqUpdate(const msg::GS2U_DragonEqUpdate& news) {
  storeGods(news.m_des, {godScroll, godEquipment});
}

// ---- answers of the server ----

void announceGod(int64_t id) {
  tellGodsChanged();
  eventHub::emit("checkTuJianTaskActTarget", id);
  eventHub::emit(PushItemManager::showFirst);
}

// Plays the film of a new god, and then shows its card. The notice of
// the new battle value waits until the end.
void playActivation(int64_t id) {
  godsView.tell(&GodsView::showGods, false);
  PlayerInfo::holdBattleValue(true);
  // Runs after the film, or at once if the god has no scene. Both ways must reach it, as it brings
  // the panel back and releases the battle value held above.
  auto end = [id] {
    if (owned(id)) openCard(id);  // another account may have logged in meanwhile
    godsView.tell(&GodsView::showGods, true);
    PlayerInfo::holdBattleValue(false);
  };
  const std::string& scene = rowOf(id).GodCinematicsResName;
  if (scene.empty()) return end();
  constexpr std::string_view film = "God";  // in every god's scene
  eventHub::emit("SetNowPlayCineName", film);
  ScriptCallHost::PlayCinematicIn(scene, film, end);
}

void GS2U_DragonAwakeRet(const msg::GS2U_DragonAwakeRet& reply) {
  const int64_t id = reply.m_d_id, type = typeOf(id);
  if (!succeeded(reply.m_err_code, {}, "*yangchengjihuo")) return;
  if (!type) return printError(str("an unknown dragon god has awakened: ", id));
  if (God* god = godRecord(id)) {
    // Marks the god as won without waiting for its record. The card at the end of the film depends
    // on this, since it opens only for an owned god.
    god->owned = true;
    god->m_active_mask = 0;
  }
  // A new main god goes into battle at once, except while the player is transformed, when they get
  // a message instead.
  if (type == mainGod) {
    if (LocalPlayer::isTransformed()) say("AutoExport972");
    else send(msg::U2GS_DragonSetBattle{id}, quietlyForFree);
    offerStory(Story::dragon);
  }
  // Equipment and scrolls close their panel and show their card directly. Other gods get the film,
  // and only while a gods' panel is there to be hidden and shown again.
  if (type == godEquipment) {
    ScriptCallHost::TryHideUIScene("DragonGodEquipPanel");
    openCard(id, equipmentCard);
  } else if (type == godScroll) {
    DragonGodMainPanel.Hide();
    openCard(id, scrollCard);
  } else if (godsView.taken()) {
    playActivation(id);
  }
  announceGod(id);
}
void GS2U_DragonActiveArtiRet(const msg::GS2U_DragonActiveArtiRet& reply) {
  if (!succeeded(reply.m_err_code, "AutoExport1191", "*yangchengjihuo")) return;
  DragonGodPiecePanel.Close();
  if (!typeOf(reply.m_d_id)) return printError(str("a piece of an unknown dragon god: ", reply.m_d_id));
  // Piece 1 sets bit 0 and piece 3 sets bit 2, which adds 4 to the mask. The range keeps the shift
  // within 0 to 62. An owned god is left alone, as its mask has to stay 0.
  if (God* god = godRecord(reply.m_d_id); god && !god->owned && reply.m_index >= 1 && reply.m_index < 64)
    god->m_active_mask |= int64_t{1} << (reply.m_index - 1);
  announceGod(reply.m_d_id);
}
void GS2U_DragonSetBattleRet(const msg::GS2U_DragonSetBattleRet& reply) {
  if (reply.m_err_code) return;
  say("Dragon_text13");
  tellGodsChanged();
}

// Only a rise in rank is celebrated, not each level. Automatic levelling hears of a refusal too,
// since it waits for an answer to each of its requests.
void GS2U_DragonAddLevelRet(const msg::GS2U_DragonAddLevelRet& reply) {
  const bool risen = succeeded(reply.m_err_code, "AutoExport1192");
  if (risen && reply.m_is_stage_up) celebrate(GrowthChange::rank);
  if (risen) tellGodsChanged();
  autoLevelling.takeAnswer(risen);
}
void GS2U_DragonAddStarRet(const msg::GS2U_DragonAddStarRet& reply) {
  if (!succeeded(reply.m_err_code, "AutoExport1193")) return;
  celebrate(GrowthChange::star);
  tellGodsChanged();
}
void GS2U_DragonSkillOpRet(const msg::GS2U_DragonSkillOpRet& reply) {
  // A skill handed back successfully needs no further step here, and the lender panel stays open
  // so that another god can be chosen. A refusal goes on to the next line.
  if (!reply.m_err_code && reply.m_op != equips) return;
  if (!succeeded(reply.m_err_code, "AutoExport1194")) return;
  DragonGodLenderPanel.Hide();
  tellGodsChanged();
}
void GS2U_DragonEqAwakenRet(const msg::GS2U_DragonEqAwakenRet& reply) {
  if (refused(reply.m_err_code)) return;
  tellGodsChanged();
  eventHub::emit(GrowthLight::risen);
  eventHub::emit(PushItemManager::showFirst);
}
void GS2U_DragonEqSplitRet(const msg::GS2U_DragonEqSplitRet& reply) {
  // An answer without goods has nothing to show.
  if (refused(reply.m_err_code) || reply.m_adds.empty()) return;
  CommonNotice::showGained(gains(reply));
  tellGodsChanged();
}

void GS2U_DragonReincarnationRet(const msg::GS2U_DragonReincarnationRet& reply) {
  refused(reply.m_err_code);  // the god's new record comes in a message of its own
}

const Handlers handlers{GS2U_DragonUpdate,        GS2U_DragonAwakeRet,        GS2U_DragonSetBattleRet,
                        GS2U_DragonActiveArtiRet, GS2U_DragonAddLevelRet,     GS2U_DragonAddStarRet,
                        GS2U_DragonSkillOpRet,    GS2U_DragonEqUpdate,        GS2U_DragonEqAwakenRet,
                        GS2U_DragonEqSplitRet,    GS2U_DragonReincarnationRet};
// Starts the handlers of the gods and of their gear together; unreg must stop the same two.
void reg() {
  handlers.reg();
  startReceivingGear();
}
void unreg() {
  handlers.unreg();
  stopReceivingGear();
}

bool secondGodsAreOpen() { return secondGodsGate.isOpen(); }

}  // namespace

void tellGodsChanged() { eventHub::emit(godsChanged); }

// ---- the gods ----

LookupResult<God> find(int64_t id) { return godRecord(id); }
// Gives the record only for a god that is won, while find also gives those still being gathered.
LookupResult<God> owned(int64_t id) {
  const auto god = find(id);
  return god && god->owned ? god : nullptr;
}
int64_t typeOf(int64_t id) { return valueAt(kinds().byGod, id); }
// An unknown type gives a list that is static, so the returned reference stays valid.
const List<int64_t>& allOf(int64_t type) {
  static const List<int64_t> none{};
  const auto& gods = kinds().gods;
  return type >= 1 && type <= std::ssize(gods) ? gods[static_cast<size_t>(type - 1)] : none;
}
bool hasPiece(int64_t id, int64_t piece) {
  const auto god = find(id);
  return god && god->hasPiece(piece);
}
// A god that isn't open to everyone still shows once the player owns it or has handed in a piece
// of it.
bool maySeeGod(int64_t id) {
  if (rowOf(id).Open == 1) return true;
  const auto god = find(id);
  return god && (god->owned || god->m_active_mask);
}
bool ownsGod(int64_t id) {
  // An unknown id is reported as an error, and the answer is then false.
  if (!typeOf(id)) printError(str("Error cfgId:traceback:Type:", id, ":0"));
  return bool(owned(id));
}
int64_t battleGod() { return godInBattle(); }

// The god in battle comes first, then the player's other gods by level, and
// then those that they don't have. Scrolls are listed by quality: the player's
// own from the highest on, and then the others from the lowest on.
List<int64_t> listedGods(int64_t type) {
  using Rank = std::tuple<bool, bool, int64_t, int64_t, int64_t>;
  // Ranks compare field by field, with false before true and numbers negated where the highest
  // comes first. A god of level 30 in battle is listed before one of level 50, because the first
  // field decides.
  std::vector<std::pair<Rank, int64_t>> ranked;
  for (int64_t id : allOf(type)) {
    const auto god = find(id);
    // Before the first message from the server there are no records, and the list is empty.
    if (!god || !maySeeGod(id)) continue;
    const int64_t quality = type == godScroll ? ScriptCallHost::GetItemPinzhi(id) : 0;
    const bool fights = god->owned && id == battleGod();
    // Own scrolls of quality 5 and 3 rank as -5 and -3, so 5 comes first; those not owned rank as
    // 3 and 5. Equal quality goes by awakening level, then by id.
    if (type == godScroll)
      ranked.push_back({{false, !god->owned, god->owned ? -quality : quality, -god->m_awaken_lv, id}, id});
    else if (god->owned)
      ranked.push_back({{!fights, false, -god->m_level, -god->m_star, rowOf(id).Rank}, id});
    else ranked.push_back({{true, true, 0, 0, rowOf(id).Rank}, id});
  }
  // Gods with equal ranks keep their order from the configuration.
  std::ranges::stable_sort(ranked, {}, &std::pair<Rank, int64_t>::first);
  List<int64_t> ids;
  for (const auto& [rank, id] : ranked) ids.push_back(id);
  return ids;
}

// ---- requests to the server ----

void handIn(int64_t id, int64_t piece) { send(msg::U2GS_DragonActiveArti{id, piece}); }
// Notes the god's state only if the request went out. Writing asked anew also drops a change still
// waiting to be celebrated, which would otherwise be compared with the wrong values.
static void raiseLevel(const God& god, bool whole) {
  const auto before = worthOf(god);
  if (send(msg::U2GS_DragonAddLevel{god.m_id, whole}))
    state->asked = {god.m_id, god.m_level, god.m_star, before};
}
static void raiseStar(const God& god) {
  const auto before = worthOf(god);
  if (send(msg::U2GS_DragonAddStar{god.m_id})) state->asked = {god.m_id, god.m_level, god.m_star, before};
}
// Uses find and not owned, because activation is for a god that the player hasn't won yet.
void takeStep(Step step, int64_t id) {
  const auto god = find(id);
  if (!god) return;
  switch (step) {
    case Step::activate:
      // A god won by pieces hands in the next one that is ready. With no piece to hand in, or for
      // a god that needs none, the god itself is asked for.
      if (int64_t piece = takesPieces(rowOf(id)) ? pieceToHandIn(*god) : 0) handIn(id, piece);
      else send(msg::U2GS_DragonAwake{id});
      return;
    case Step::level: return raiseLevel(*god, false);
    case Step::star: return raiseStar(*god);
    case Step::awaken: send(msg::U2GS_DragonEqAwaken{id}); return;
    case Step::reincarnate: send(msg::U2GS_DragonReincarnation{id});
  }
}
// Does nothing for a god that isn't owned.
void raiseWholeLevel(int64_t id) {
  if (const auto god = owned(id)) raiseLevel(*god, true);
}
AutoRaise autoLevelling{0.3, [] {
                          // The god is read anew at each step, so the levelling follows
                          // setAutoLevelledGod.
                          const int64_t id = state->autoLevelledGod;
                          // An empty Raise tells the caller that no request was sent. If the
                          // player may not level automatically yet, the VIP level and the level
                          // that allow it are told first.
                          if (!mayLevelAutomatically()) {
                            const auto [vip, level] =
                                columns<2>(ScriptCallHost::GetGlobalSetupTextParam2("ZDYC_lssj")[0]);
                            say("DragonGodPanel_NotYet", vip, level);
                            return Raise();
                          }
                          // Worked out before the request, so what is returned describes the raise
                          // that was asked for.
                          const Raise step = nextRaise(Step::level, id);
                          if (!step.canStart()) return Raise();
                          takeStep(Step::level, id);
                          return step;
                        }};
void setAutoLevelledGod(int64_t id) { state->autoLevelledGod = id; }

void sendToBattle(int64_t id) { send(msg::U2GS_DragonSetBattle{id}); }
void lendSkill(int64_t id, int64_t lender) {
  send(msg::U2GS_DragonSkillOp{.m_op = equips, .m_id1 = id, .m_id2 = lender});
}
void returnSkill(int64_t id) {
  // The lender comes from the god's own record, so callers need to name only the main god.
  send(msg::U2GS_DragonSkillOp{.m_op = takesOff, .m_id1 = id, .m_id2 = find(id).orEmpty().m_relate_id});
}

// Items in the bag and newly opened features decide what can be raised and which dots are red, so
// both count as a change of the gods.
static const EventHandler items{ItemBags::itemsChanged, tellGodsChanged};
static const EventHandler opened{GuideManager::opened, tellGodsChanged};

namespace byName {
// Lists the skills of the scrolls that the player may see. Each key joins the scroll's id and its
// awakening level: id 7001 at level 3 gives 7001_3, and a scroll not owned counts as level 1.
static Value::Values GetDragonMDSkillStatus() {
  Value::Values skills;
  for (int64_t scroll : allOf(godScroll))
    if (const SkillOffer skill = maySeeGod(scroll) ? scrollSkill(scroll) : SkillOffer(); skill.skill)
      skills.push_back(skillStatus(skill, str(scroll, '_', owned(scroll) ? owned(scroll)->m_awaken_lv : 1)));
  return skills;
}
// Turns attributes into plain pairs of id and value for the functions that are called by name.
static List<std::pair<int64_t, double>> pairsOf(const PropertyList& attributes) {
  List<std::pair<int64_t, double>> pairs;
  for (const auto& [id, value] : attributes) pairs.push_back({id, value});
  return pairs;
}
static auto BTV_DragonBaseAttrList(int64_t id, int64_t rate) { return pairsOf(attributeShare(id, rate)); }
static auto BTV_MultiDragonBaseAttrList(const List<int64_t>& ids, int64_t rate) {
  return pairsOf(attributeShares(ids, rate));
}
}  // namespace byName
}  // namespace DragonGodManager

namespace DragonGodPanelManager = DragonGodManager;  // its name outside the layer
// Callers outside find these functions by the names in quotes. A function here can be renamed
// freely as long as its knownAs text stays the same.
MODULE(
    "manager/DragonGodPanelManager", DragonGodPanelManager, byName::GetDragonMDSkillStatus,
    knownAs("InitMessage", reg), knownAs("UnInitMessage", unreg),
    knownAs("LZDFuncIsOpenHostCall", secondGodsAreOpen), knownAs("OpenDragonGodHeroPanel", openGods),
    knownAs("OpenDragonGodEquipPanel", openEquipment), knownAs("BHadRedOfTypeEnum", isAnyRed),
    knownAs("BHadRedCfgIdOfTypeEnum", firstRed), knownAs("bGodActivedByCfgId", ownsGod), hasPiece,
    isWeaponWorn, knownAs("MainDragonAllFuncRedCheck", isRed), knownAs("DragonLevelCanUp", canLevelUp),
    knownAs("GetNextActiveDragonGodId", firstToRise), knownAs("GetDragon1Evaluate", mainGodScore),
    knownAs("GetDragon1LevelEvaluate", mainGodLevels), knownAs("GetDragon1StarEvaluate", mainGodStarScore),
    knownAs("GetDragon2Evaluate", secondGodScore), knownAs("GetDragon2LevelEvaluate", secondGodLevels),
    knownAs("GetDragon2StarEvaluate", secondGodStarScore), knownAs("GetDragon3Evaluate", scrollScore),
    knownAs("GetDragon3AwakenLevelEvaluate", equipmentAwakenScore),
    knownAs("GetDragon4Evaluate", equipmentScore),
    knownAs("GetDragon4AwakenLevelEvaluate", equipmentAwakenings), byName::BTV_DragonBaseAttrList,
    byName::BTV_MultiDragonBaseAttrList, knownAs("GetDragonTransformSkillId", transformSkillOf),
    knownAs("GetDragonTransformId", transformOf), knownAs("GetSeverOpenDayCondi", openingDayOf),
    knownAs("GotoPanel", openScreenOf))

}  // namespace layer
