/*
 * Keeps the account's constellations and answers which are listed, what their next star costs and
 * whether something wants attention. The list is built from the tables with all of them inactive;
 * the server's messages then write activity, stars, souls and guards into it and emit the event on
 * which the panels redraw. Requests only go out, and the stored state follows from what comes
 * back. The functions that open screens for the menu, for jumps and for other modules first turn
 * the wanted id into one that can be shown.
 */
#include "features/constellations/ConstellationManager.h"

#include "core/Module.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/constellations/ConstellationGuards.h"
#include "features/constellations/ConstellationSkills.h"
#include "features/constellations/StarSouls.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace ConstellationManager {
namespace {

// The menu entry, isOpen and the first jump target share this gate, so they can't disagree on when
// the feature is open.
constexpr Gate gate{.functionId = 325, .switchId = 436};

const ConstellationBaseRow& row(int64_t id) { return ConstellationBaseData.Get(id).orEmpty(); }

// Constellations whose tables lack a row are left out.
bool isComplete(int64_t id) {
  // Star 1 is needed because nextStar reads StarMax from its row, the guard rows because
  // guardPlace reads a type and a rarity for each place.
  for (int64_t position = 1; position <= guardPlaces; ++position)
    if (!ConstellationGuardData.Get(key(id, position))) return false;
  return ConstellationStarData.Get(key(id, 1)) && ConstellationSkillData.Get(key(id, 0));
}

struct State {
  State() {
    for (const auto& base : ConstellationBaseData.rows()) {
      if (!isComplete(base.ID)) continue;
      // The star is set before activation already: the panel shows its attributes as what
      // activation brings. m_guard isn't filled, so all places start locked.
      Constellation constellation{.id = base.ID, .m_star = base.InitStar};
      // One slot for each entry of EquipLevel, in order of position. updateSlot relies on this, as
      // it finds position 1 at index 0.
      for (int64_t position = 1; position <= base.EquipLevel.size(); ++position)
        constellation.m_star_soul.push_back({.m_position = position});
      constellations.push_back(std::move(constellation));
    }
  }
  List<Constellation> constellations;
};
// The optional puts off the building of State until all() is first called.
AccountState<std::optional<State>> state;
List<Constellation>& all() {
  if (!*state) state->emplace();
  return (*state)->constellations;
}
// Null for an id that isn't in the list, for instance one that isComplete turned away, so the
// handlers test it. The list doesn't grow once State is built, so the pointers stay good as long
// as that State lives.
Constellation* ownConstellation(int64_t id) { return lookUp(all(), id, &Constellation::id); }

void emitChanged() { eventHub::emit(changed); }

// ---- what the server tells ----

void updateSlot(Constellation& constellation, const msg::StarSoulSlot& news) {
  // A position that the table gave no slot for is ignored; it would otherwise write outside the
  // list.
  if (news.m_position >= 1 && news.m_position <= constellation.m_star_soul.size())
    constellation.m_star_soul[news.m_position - 1] = news;
}
void updateSlot(Constellation& constellation, const msg::GuardSlot& news) {
  // Storing any id, even 0, gives the optional a value. This is how a locked place becomes an
  // unlocked one without a guard.
  if (news.m_position >= 1 && news.m_position <= std::ssize(constellation.m_guard))
    constellation.m_guard[static_cast<size_t>(news.m_position - 1)] = news.m_guard_id;
}

void GS2U_constellation_info(const msg::GS2U_constellation_info& news) {
  for (const auto& entry : news.m_constellation_list) {
    Constellation* constellation = ownConstellation(entry.m_id);
    if (!constellation) continue;
    // Being named in this message is what makes a constellation active. Those that it doesn't name
    // keep the state they had.
    constellation->isActive = true;
    constellation->m_star = entry.m_star;
    for (const auto& slot : entry.m_star_soul) updateSlot(*constellation, slot);
    for (const auto& slot : entry.m_guard) updateSlot(*constellation, slot);
  }
  for (const auto& hole : news.m_constellation_skill) setHole(hole);
  // Emitted once and last, so that listeners see all constellations and skill holes already
  // updated.
  emitChanged();
}
void GS2U_constellation_update_star(const msg::GS2U_constellation_update_star& news) {
  if (Constellation* constellation = ownConstellation(news.m_id)) constellation->m_star = news.m_star;
  emitChanged();
}
void GS2U_constellation_update_star_soul(const msg::GS2U_constellation_update_star_soul& news) {
  if (Constellation* constellation = ownConstellation(news.m_id))
    updateSlot(*constellation, news.m_star_soul);
  emitChanged();
}
void GS2U_constellation_update_guard(const msg::GS2U_constellation_update_guard& news) {
  if (Constellation* constellation = ownConstellation(news.m_id)) updateSlot(*constellation, news.m_guard);
  emitChanged();
}
void GS2U_constellation_update_skill(const msg::GS2U_constellation_update_skill& news) {
  setHole(news.m_skill);
  emitChanged();
}

void GS2U_constellation_up_star_ret(const msg::GS2U_constellation_up_star_ret& reply) {
  Constellation* constellation = ownConstellation(reply.m_id);
  // The same reply answers activation and raising. Which of them it was shows only in isActive, so
  // this has to be read before it is set below.
  const bool isActivation = constellation && !constellation->isActive;
  // After a failure nothing is stored and no event goes out.
  if (!succeeded(reply.m_err_code, isActivation ? "Activatesucc" : "Sb_text70")) return;
  // Only the activity is stored here; the star itself comes with GS2U_constellation_update_star.
  if (isActivation) constellation->isActive = true;
  emitChanged();
}

template <std::derived_from<msg::XZAnswer> Reply>
void announceSuccess(const Reply& reply, std::string_view text) {
  // The reply's own data isn't stored. What changed arrives in the update messages, and the event
  // just lets the screens redraw.
  if (succeeded(reply.m_err_code, text)) emitChanged();
}
void GS2U_constellation_battle_guard_ret(const msg::GS2U_constellation_battle_guard_ret& reply) {
  announceSuccess(reply, "AutoExport2529");
}
void GS2U_constellation_remove_guard_ret(const msg::GS2U_constellation_remove_guard_ret& reply) {
  announceSuccess(reply, "AutoExport2530");
}
void GS2U_constellation_battle_guard_one_ret(const msg::GS2U_constellation_battle_guard_one_ret& reply) {
  announceSuccess(reply, "AutoExport2531");
}
void GS2U_constellation_unlock_skill_position_ret(
    const msg::GS2U_constellation_unlock_skill_position_ret& reply) {
  announceSuccess(reply, "Sb_text87");
}
void GS2U_constellation_equip_skill_ret(const msg::GS2U_constellation_equip_skill_ret& reply) {
  announceSuccess(reply, "AutoExport971");
}
void GS2U_constellation_remove_skill_ret(const msg::GS2U_constellation_remove_skill_ret& reply) {
  announceSuccess(reply, "AutoExport970");
}

// reg and unreg work through this list, so a new handler has to be added here as well.
const Handlers handlers{
    GS2U_constellation_info,
    GS2U_constellation_update_star,
    GS2U_constellation_update_star_soul,
    GS2U_constellation_update_guard,
    GS2U_constellation_update_skill,
    GS2U_constellation_up_star_ret,
    GS2U_constellation_battle_guard_ret,
    GS2U_constellation_remove_guard_ret,
    GS2U_constellation_battle_guard_one_ret,
    GS2U_constellation_unlock_skill_position_ret,
    GS2U_constellation_equip_skill_ret,
    GS2U_constellation_remove_skill_ret};
// The star souls' handlers come and go with these. Whatever is added here needs its counterpart in
// unreg.
void reg() {
  handlers.reg();
  soulHandlers.reg();
}
void unreg() {
  handlers.unreg();
  soulHandlers.unreg();
}

const MainMenuEntry entry{
    {.name = "XZBtn", .gate = gate, .red = isRed, .press = [] { openConstellation(); }}};

// 0 means that nothing can be shown: the gate is closed, or no id was given and nothing is listed.
// A given id is passed on without a look at the list.
int64_t constellationToOpen(int64_t id) { return !isOpen() ? 0 : id ? id : firstListed(); }
void openSkills() {
  if (const int64_t id = constellationToOpen(0)) ConstellationSkillPanel.Open(id);
}

}  // namespace

const List<Constellation>& allConstellations() { return all(); }
LookupResult<Constellation> find(int64_t id) { return ownConstellation(id); }

List<int64_t> listedIds() {
  // Id 1930203 gives 1930203 - 1930200 = 3 and is listed from season 3 on.
  constexpr int64_t idOfSeasonZero = 1930200;  // the id minus this is the constellation's first season
  std::vector<std::tuple<bool, int64_t, int64_t>> ranked;
  for (const Constellation& constellation : all()) {
    const auto& base = row(constellation.id);
    // An active constellation stays listed whatever its Open and the season say.
    if (constellation.isActive ||
        (base.Open == 1 && constellation.id - idOfSeasonZero <= BorderInvasionManager::seasonNumber()))
      ranked.push_back({!constellation.isActive, base.Rank, constellation.id});
  }
  // Tuples compare from the left and false comes before true, so active ones lead. Within each
  // group Rank decides, and the id settles equal ranks.
  std::ranges::sort(ranked);
  List<int64_t> ids;
  for (const auto& [isInactive, rank, id] : ranked) ids.push_back(id);
  return ids;
}
int64_t firstListed() {
  const auto listed = listedIds();
  return listed.empty() ? 0 : listed[0];
}
int64_t totalStars() {
  int64_t stars = 0;
  for (const Constellation& constellation : all())
    if (constellation.isActive) stars = math::sum(stars, constellation.m_star);
  return stars;
}

Raise nextStar(const Constellation& constellation) {
  const auto& base = row(constellation.id);
  if (!constellation.isActive) {
    // Activation is shown as a raise from 0 to 1, apart from the star that the constellation
    // already carries. If Consume has fewer than two entries, no cost is set.
    Raise next{.level = 0, .most = 1, .allowed = base.Open == 1};
    if (base.Consume.size() > 1) next.costs = {flatCost(base.Consume)};
    return next;
  }
  const int64_t star = constellation.m_star;
  const auto& cost = ConstellationStarData.Get(key(constellation.id, star)).orEmpty().NeedItem;
  // Level and most are equal here, which says that there is nothing left to raise.
  if (cost.size() < 2) return {.level = star, .most = star};  // only the row of the last star has no price
  const int64_t most = ConstellationStarData.Get(key(constellation.id, 1)).orEmpty().StarMax;
  // A star with a price can be raised, so most is kept at least one above it: at star 5 with a
  // StarMax of 5 it becomes 6.
  return {.level = star, .most = std::max(most, star + 1), .allowed = true, .costs = {flatCost(cost)}};
}
bool starsAreRed() {
  // The ids come from the same list that find searches, so the result can be used without a test.
  return anyOf(listedIds(), [](int64_t id) { return nextStar(*find(id)).can(); });
}
// Serves activation as well; the handler of the reply tells the two apart.
void raiseStar(int64_t id) { send(msg::U2GS_constellation_up_star{id}); }

bool isOpen() { return gate.isOpen(); }
bool isRed() {
  // The gate stands first, so a closed feature shows no red point and the other checks aren't run.
  return isOpen() && (starsAreRed() || guardsAreRed() || canImproveAny(Improvement::wear) ||
                      canImproveAny(Improvement::strengthen) || canImproveAny(Improvement::awaken) ||
                      canImproveAny(Improvement::bless) || canImproveAny(Improvement::blessPro) ||
                      lockedHolesAreRed() || emptyHolesAreRed());
}

// The tab is taken but not used. If nothing can be opened, back is called at once, so that the
// caller still gets its turn; otherwise the panel receives it.
void openConstellation(int64_t, int64_t id, Callback<> back) {
  if (const int64_t shown = constellationToOpen(id)) return ConstellationPanel.Open({shown, std::move(back)});
  say("AutoExport2516");
  back();
}
void openGuards(int64_t constellationId, int64_t position) {
  // A position below 1 becomes 1. If nothing can be opened, this stays silent, unlike
  // openConstellation.
  if (const int64_t id = constellationToOpen(constellationId))
    ConstellationGuardPanel.Open({id, std::max<int64_t>(position, 1)});
}
WayBack wayBackTo(int64_t id) { return ConstellationPanel.wayBack({constellationToOpen(id)}); }

template <Improvement improvement>
void jumpToSouls(const JumpRequest& to) {
  // The main panel opens first and takes the way back; the page for the souls follows it.
  openConstellation(0, 0, to.back);
  openGrowthBy(int64_t(improvement));
}
const JumpTarget jumps[]{
    {{gate.functionId},
     [](const JumpRequest& to) {
       // The values run from 1 to 5, and the range test below relies on their order. With p1 = 4
       // the main panel opens and then the guards; 1 opens the main panel alone.
       enum : int64_t { constellations = 1, growth, resolving, guards, skills };
       if (to.p1 < constellations || to.p1 > skills) return to.refuse();
       openConstellation(0, 0, to.back);
       if (to.p1 == growth) openGrowth();
       if (to.p1 == resolving) openBreakDown();
       if (to.p1 == guards) openGuards();
       if (to.p1 == skills) openSkills();
     }},
    {{awakenGate.functionId}, jumpToSouls<Improvement::awaken>},
    {{blessGate.functionId}, jumpToSouls<Improvement::bless>},
    {{blessProGate.functionId}, jumpToSouls<Improvement::blessPro>},
};

}  // namespace ConstellationManager

namespace XZManager = ConstellationManager;  // its name outside the layer
// Callers use the quoted names, so a function can be renamed here as long as its string stays.
MODULE(
    "manager/XZManager", XZManager, reg, knownAs("UnReg", unreg), knownAs("OpenXZPanel", openConstellation),
    knownAs("OpenXZGuardPanel", openGuards), knownAs("OpenXZSkillPanel", openSkills),
    knownAs("OpenXZEquipPanel", openSouls), knownAs("OpenXZSoulUpPanel", openGrowth),
    knownAs("DJOpenXZSoulUpPanel", openGrowthBy), knownAs("OpenXZResolvePanel", openBreakDown),
    knownAs("IsMainMenuRedPoint", isRed), knownAs("GetXZMaxOrder", highestOrder))

}  // namespace layer
