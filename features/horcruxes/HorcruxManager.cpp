/*
 * Keeps what the server has told about the account's horcruxes, their common soul and its places
 * for skills, and answers the screens from that. Requests change none of this growth themselves:
 * it is stored when a sync or update message comes, and tellScreens then has the screens drawn.
 * Replies bring the sounds, texts and celebrations, and drive the repetition of steps. The objects
 * between the functions register the tab, the jump, the events and the entry points called by
 * name.
 */
#include "features/horcruxes/HorcruxManager.h"

#include <set>

#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/SFXManager.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/HorcruxManager.h"
#include "shared/bag/FedBy.h"
#include "shared/growth/Growable.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerTabs.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/gates.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace HorcruxManager {
namespace {

constexpr int64_t tabOfHorcruxes = 3, places = 5;

// `horcruxes` is filled on first use, so read it through horcruxes() and not directly. `raised` is
// set by asking for a step and by choosing a horcrux on the screen.
struct State {
  std::vector<Horcrux> horcruxes;  // all in the table, also those that the player doesn't have
  std::set<int64_t> isNew;
  int64_t raised = 0;     // the horcrux whose next step `autoUp` repeats
  int64_t gainedExp = 0;  // what the soul gets for the food in the last request
};
AccountState<State> state;
SkillSlots skillSlots{places, HorcuxSkillOpensData};

// An unknown combination gives an empty row instead of failing; nextStep recognises it by its Mark
// of 0.
const HorcuxLevelRow& row(int64_t page, int64_t point, int64_t level, int64_t id) {
  return HorcuxLevelData.Get(key(page, point, level, id)).orEmpty();
}
// Mark names the kind of step that leads to a row. The row for level 1 is there for both kinds of
// points, so it can be asked before the kind is known.
bool hasLevels(const Horcrux& horcrux) {  // its present point has several levels; other points have one
  return row(horcrux.m_order, horcrux.m_point, 1, horcrux.m_cfgId).Mark == level;
}
// At a point without levels the horcrux's own level is ignored and the row for level 1 is read, as
// the table has no other there.
const HorcuxLevelRow& row(const Horcrux& horcrux) {
  return row(horcrux.m_order, horcrux.m_point, hasLevels(horcrux) ? horcrux.m_level : 1, horcrux.m_cfgId);
}
// Builds the list from the base table the first time it is asked for. The limits are taken from
// the first row of each horcrux and hold for its whole growth. Nothing is added later, so the
// pointers that find gives stay good while this state lasts.
std::vector<Horcrux>& horcruxes() {
  if (state->horcruxes.empty())
    for (const auto& base : HorcuxBaseData.rows()) {
      Horcrux horcrux{.m_cfgId = base.ID};
      if (const auto first = HorcuxLevelData.Get(key(1, 1, 1, base.ID))) {
        horcrux.m_maxOrder = first->PageMax;
        horcrux.m_maxPoint = first->PointMax;
        horcrux.m_maxLevel = first->LvMax;
      }
      state->horcruxes.push_back(horcrux);
    }
  return state->horcruxes;
}
Horcrux* find(int64_t id) { return lookUp(horcruxes(), id, &Horcrux::m_cfgId); }

void tellScreens() { eventHub::emit(changed); }

// ---- what the server tells ----

bool isEarnedByWinning(int64_t id) {  // others are got with items
  // The first number of the first way decides; a horcrux without ways doesn't count as won.
  constexpr int64_t byWinning = 2;
  const auto& ways = HorcuxBaseData.Get(id).orEmpty().OpenWay;
  return !ways.empty() && !ways[0].empty() && ways[0][0] == byWinning;
}
void storeNews(const List<msg::HorcruxEntry>& news, bool isLogin) {
  for (const auto& entry : news) {
    Horcrux* horcrux = find(entry.m_id);
    // News of an id that the table doesn't have is dropped.
    if (!horcrux) continue;
    // Has to come before m_isHave is set, or nothing would ever count as new. What the login list
    // brings is not marked, nor what comes while the feature is locked.
    if (!isLogin && !horcrux->m_isHave && isUnlocked() && isEarnedByWinning(entry.m_id))
      state->isNew.insert(entry.m_id);
    horcrux->m_isHave = true;
    horcrux->m_order = entry.m_page;
    horcrux->m_point = entry.m_point;
    horcrux->m_level = entry.m_lv;
  }
}
bool storeNews(const msg::HorcruxSoul& news, bool isLogin) {  // true: it has a new place for a skill
  soul.takeNews(
      {.m_lv = news.m_lv,
       .m_exp = news.m_exp,
       .m_pill1 = news.m_pill1,
       .m_pill2 = news.m_pill2,
       .m_pill3 = news.m_pill3},
      isLogin);
  bool opened = false;
  // Uses |= rather than ||, so that takeNews runs for the remaining places, too, after one of them
  // has opened.
  for (const auto& place : news.m_skills)
    opened |= skillSlots.takeNews(
        {.m_pos = place.m_pos, .m_id = place.m_horcrux_id, .m_skill_id = place.m_skill_id});
  return opened;
}
// Both parts are stored before the screens are told, so none is drawn with new horcruxes and an
// old soul.
void GS2U_HorcruxSync(const msg::GS2U_HorcruxSync& news) {
  storeNews(news.m_horcrux_list, true);
  storeNews(news.m_horus, true);
  tellScreens();
}
void GS2U_HorcruxUpdate(const msg::GS2U_HorcruxUpdate& news) {
  storeNews(news.m_horcrux_list, false);
  tellScreens();
}
void GS2U_HorusUpdate(const msg::GS2U_HorusUpdate& news) {
  // storeNews stands first in the condition because it must run even when the screen is closed;
  // only the notice of a new place depends on the screen.
  if (storeNews(news.m_horus, false) && HorcruxMainPanel.isOpen())
    CommonUI::SkillPlaceOpenedPanel.Open(WhatGrows::Horcrux);
  tellScreens();
}

// ---- skills ----

// A page teaches or raises a skill once all its points are done. The table lists these pages behind a first
// number that isn't a page, so the place in the list is the skill's level.
bool isDone(const Horcrux& horcrux, int64_t page) {
  // On page 3 at point 2 of 9, pages 1 and 2 are done and page 3 is not; at point 9 it is,
  // whatever the level there.
  return horcrux.m_order > page || (horcrux.m_order == page && horcrux.m_point == horcrux.m_maxPoint);
}
// Page 0 means the skill that comes with the horcrux itself, which stands in its very first row. A
// row without a type and an id gives skill 0, which skills() leaves out. The level is left to the
// caller.
SkillOffer skillAt(const Horcrux& horcrux, int64_t page) {
  const auto& skill =
      page ? row(page, horcrux.m_maxPoint, 1, horcrux.m_cfgId).Skill : row(1, 1, 1, horcrux.m_cfgId).Skill;
  return {
      .owner = horcrux.m_cfgId,
      .type = skill.size() < 2 ? 1 : skill[0],
      .skill = skill.size() < 2 ? 0 : skill[1]};
}
// Works out how far the horcrux has brought its skill for the soul. With the pages {9, 0, 3, 5}
// and an owned horcrux on page 4, the 0 asks for no page, which gives level 1; page 3 is done,
// which gives level 2; page 5 is not, so the count stops there.
SkillOffer soulSkill(const Horcrux& horcrux) {
  const auto orders = HorcuxBaseData.Get(horcrux.m_cfgId).orEmpty().SkillOrder;
  if (orders.empty() || orders[0].size() < 2) return {};
  const auto& pages = orders[0];
  int64_t level = 0;
  if (pages[1] ? isDone(horcrux, pages[1]) : horcrux.m_isHave) level = 1;
  for (int64_t i = 2; level && i < pages.size() && isDone(horcrux, pages[i]); ++i) ++level;
  // A skill not yet learnt is described as it will be at level 1, so it can be listed before it is
  // owned; its level stays 0.
  SkillOffer offer = skillAt(horcrux, pages[std::max<int64_t>(level, 1)]);
  offer.level = level;
  offer.isOwned = level > 0;
  offer.isHeld = skillSlots.positionOf(horcrux.m_cfgId) > 0;
  return offer;
}

// Shows the skill that a horcrux has learnt or raised with a finished page: a passive one if there is
// one, else the one for the soul.
void celebrateSkill(const Horcrux& horcrux) {
  if (!isDone(horcrux, horcrux.m_order)) return;
  const int64_t id = horcrux.m_cfgId;
  const auto& base = HorcuxBaseData.Get(id).orEmpty();
  // Looks for the level that the present page gives and opens the fitting panel. The result tells
  // whether there was one, so that a single skill is celebrated per page.
  auto show = [&](const List<int64_t>& pages, auto skillOf) {
    for (int64_t level = 1; level < pages.size(); ++level) {
      if (pages[level] != horcrux.m_order) continue;
      auto at = [&](int64_t level) {
        SkillOffer skill = skillOf(pages[level]);
        skill.level = level;
        return skill;
      };
      const bool isNew = level == 1;
      // Both panels are closed first, so that one left from an earlier step, as happens when steps
      // repeat, doesn't stay beside the new one.
      HorcruxSkillUpPanel.Close();
      HorcruxSkillGetPanel.Close();
      (isNew ? HorcruxSkillGetPanel : HorcruxSkillUpPanel)
          .Open(
              {.title = phrase(isNew ? "Horcrux_SkillGot" : "Horcrux_SkillUp"),
               .name = phrase(base.Name),
               .skill = at(level),
               .skillBefore = isNew ? SkillOffer() : at(level - 1)});
      return true;
    }
    return false;
  };
  for (int64_t i = 0; i < base.PSkillOrder.size(); ++i) {
    auto passive = [&](int64_t page) {
      // The lists of passive skills and the entries in a row go together by their place: list `i`
      // tells the pages, entry `i` the skill. An entry that is too short gives an empty offer.
      const auto& skills = row(page, horcrux.m_maxPoint, 1, id).PassiveSkill;
      return i < skills.size() && skills[i].size() >= 2
                 ? SkillOffer{.type = skills[i][0], .skill = skills[i][1]}
                 : SkillOffer();
    };
    if (show(base.PSkillOrder[i], passive)) return;
  }
  if (!base.SkillOrder.empty())
    show(base.SkillOrder[0], [&](int64_t page) { return skillAt(horcrux, page); });
}

// ---- replies ----

bool finishStep(const msg::HorcruxAnswer& answer) {
  const bool well = succeeded(answer.m_err_code);
  autoUp.takeAnswer(well);
  if (!well) return false;
  tellScreens();
  eventHub::emit(GrowthLight::risen);
  return true;
}
void laugh() {
  SFXManager::Play2DSound("Sounds/UI/tianfujihuo2");
  // The voice is not started again while it is still heard, as may happen when steps follow
  // quickly.
  if (!SFXManager::IsPlayingSound("k_hqlaugh")) SFXManager::Play2DSound("Sounds/UI/k_hqlaugh");
}
void GS2U_HorcruxAddLvRet(const msg::GS2U_HorcruxAddLvRet& reply) {
  // finishStep stands first so that the repetition and the screens are served even when the panel
  // is closed; sounds and celebration are left out then.
  if (!finishStep(reply) || !HorcruxMainPanel.isOpen()) return;
  constexpr int64_t highest = 5;
  if (reply.m_new_lv == highest) laugh();
  else SFXManager::Play2DSound("Sounds/UI/UI_tianfujiadian");
  constexpr int64_t reached = 1;  // a page is done as soon as its last point is reached
  // Asks for level 1 so that raising the last point through its further levels doesn't celebrate
  // the same skill again.
  if (const Horcrux* horcrux = find(reply.m_horcrux_id); horcrux && reply.m_new_lv == reached)
    celebrateSkill(*horcrux);
}
// Unlike a new level, a break is heard even when the panel is closed; only the celebration needs
// it open.
void celebrateBreak(const msg::HorcruxAnswer& reply) {
  if (!finishStep(reply)) return;
  laugh();
  if (const Horcrux* horcrux = find(reply.m_horcrux_id); horcrux && HorcruxMainPanel.isOpen())
    celebrateSkill(*horcrux);
}
void GS2U_HorcruxPointBreakRet(const msg::GS2U_HorcruxPointBreakRet& reply) { celebrateBreak(reply); }
void GS2U_HorcruxPageBreakRet(const msg::GS2U_HorcruxPageBreakRet& reply) { celebrateBreak(reply); }
void GS2U_HorusAddLvRet(const msg::GS2U_HorusAddLvRet& reply) {
  // Taken out and reset before the check, so that the amount from a failed request isn't shown
  // with a later reply.
  const int64_t exp = std::exchange(state->gainedExp, 0);
  if (!succeeded(reply.m_err_code, {}, "*jingyanzengjia")) return;
  if (exp > 0) CommonNotice::floatText(str(phrase("AutoExport410"), exp));
  if (soul.hasRisen()) succeeded(0, "AutoExport411", "*yangchengshengji");
  tellScreens();
  eventHub::emit(GrowthLight::fed);
  if (soul.hasRisen()) eventHub::emit(GrowthLight::risen);
}
template <class Reply>
void finishRequest(const Reply& reply) {
  // These replies have no data to store here. GS2U_HorusUpdate brings the new pills and places.
  if (succeeded(reply.m_err_code)) tellScreens();
}
void GS2U_HorusPillRet(const msg::GS2U_HorusPillRet& reply) { finishRequest(reply); }
void GS2U_HorusSkillBoxOpenRet(const msg::GS2U_HorusSkillBoxOpenRet& reply) { finishRequest(reply); }
void GS2U_HorusSkillOpRet(const msg::GS2U_HorusSkillOpRet& reply) { finishRequest(reply); }

const Handlers handlers{GS2U_HorcruxSync,     GS2U_HorcruxUpdate,        GS2U_HorusUpdate,
                        GS2U_HorcruxAddLvRet, GS2U_HorcruxPointBreakRet, GS2U_HorcruxPageBreakRet,
                        GS2U_HorusAddLvRet,   GS2U_HorusPillRet,         GS2U_HorusSkillBoxOpenRet,
                        GS2U_HorusSkillOpRet};

// Tab numbers below developTab, such as the 0 of a caller that names none, lead to the develop
// page. The dot joins those of the three pages.
const FeatureTab tab{
    PlayerTabs::panel,
    tabOfHorcruxes,
    {.name = "Horcrux_Name",
     .show = [](int64_t tab, int64_t) { HorcruxMainPanel.Open(std::max<int64_t>(tab, developTab)); },
     .hide = [] { HorcruxMainPanel.Close(); },
     .functionId = gate.functionId,
     .shows = isUnlocked,
     .redPoint = [] { return horcruxesAreRed() || soulIsRed() || skillsAreRed(); }}};

// Tells the player why the steps are no longer repeated.
void explain(const Raise& step) {
  // A finished horcrux needs no explanation. If a condition fails, its text is shown; what remains
  // is a lack of items, for which the player is offered ways to get them and a way back to this
  // tab.
  if (step.isFull()) return;
  if (!step.allowed) CommonNotice::floatText(step.why);
  else hasAllOrShows(step.costs, "Hallows_Desc7", {PlayerTabs::leave, reopening(developTab)});
}

// These are called by name, each to renew some of the red dots. As red dots are worked out whenever a screen
// is drawn, all of them just have screens drawn anew.
void refreshAllDots() { tellScreens(); }
void refreshBaseDots() { tellScreens(); }
void refreshHorcruxDots() { tellScreens(); }
void refreshSoulDots() { tellScreens(); }

}  // namespace

// The soul's growth is reckoned by Spirit from these tables; only the requests and replies are
// handled here.
Spirit soul{
    {.levels = HorcuxSoulLvData,
     .pills = HorcuxPillData,
     .pillAttributes = HorcuxPillAttrData,
     .expItems = HorcuxBaseExpItemData,
     .percentage = 151,
     .functionId = gate.functionId,
     .switchId = gate.switchId}};

// Takes the next step of the horcrux in state->raised, worked out afresh each time from what the
// server has told by then. If it can't be taken, the player reads why, and the empty Raise says
// that nothing was asked for.
AutoRaise autoUp{0.5, [] {
                   const auto horcrux = findHorcrux(state->raised);
                   const Raise step = horcrux ? nextStep(*horcrux).raise : Raise();
                   if (step.can()) askForNextStep(state->raised);
                   else explain(step);
                   return step.can() ? step : Raise();
                 }};

List<Horcrux> all() {
  List<Horcrux> shown;
  // An owned horcrux is listed even if the table doesn't have it open.
  for (const Horcrux& horcrux : horcruxes())
    if (horcrux.m_isHave || HorcuxBaseData.Get(horcrux.m_cfgId).orEmpty().Open == 1) shown.push_back(horcrux);
  std::ranges::stable_sort(shown, {}, [](const Horcrux& horcrux) {
    // The smallest tuple comes first: false sorts before true, so owned ones lead, and the minus
    // puts high orders in front. An owned one of order 5 precedes an owned one of order 2, and
    // both precede those not owned; ties go by id.
    return std::tuple(!horcrux.m_isHave, -horcrux.m_order, horcrux.m_cfgId);
  });
  return shown;
}
LookupResult<Horcrux> findHorcrux(int64_t id) { return find(id); }
// The level at the last point isn't asked for, in keeping with isDone and raised, which also count
// that point as finished once it is reached.
bool isFullyGrown(const Horcrux& horcrux) {
  return horcrux.m_order >= horcrux.m_maxOrder && horcrux.m_point >= horcrux.m_maxPoint;
}

// Works on its own copy and gives the state one step later. With 9 points and 5 levels, point 3 at
// level 4 goes to level 5, then to point 4 at level 1, and point 9 to point 1 of the next page. It
// doesn't stop at the last page; nextStep checks isFullyGrown before calling it.
Horcrux raised(Horcrux horcrux) {
  if (horcrux.m_point >= horcrux.m_maxPoint) {
    ++horcrux.m_order;
    horcrux.m_point = horcrux.m_level = 1;
  } else if (hasLevels(horcrux) && horcrux.m_level < horcrux.m_maxLevel) {
    ++horcrux.m_level;
  } else {
    ++horcrux.m_point;
    horcrux.m_level = 1;
  }
  return horcrux;
}
// Counts progress in points across the pages: page 3, point 4, with 10 points to a page, is 2 * 10
// + 4 = 24. Levels within a point don't move this number.
Next nextStep(const Horcrux& horcrux) {
  Next next{
      .raise = {
          .level = (horcrux.m_order - 1) * horcrux.m_maxPoint + horcrux.m_point,
          .most = horcrux.m_maxOrder * horcrux.m_maxPoint}};
  if (isFullyGrown(horcrux)) {
    // Makes both numbers equal even if the order or point lies beyond its limit.
    next.raise.most = next.raise.level;
    return next;
  }
  const Horcrux higher = raised(horcrux);
  // Conditions, costs and the kind of step stand in the row that is to be reached, not in the
  // present one.
  const auto& step = row(higher);
  next.step = Step(step.Mark);
  next.raise.allowed = horcrux.m_isHave && step.Mark && soul.nextRaise().level >= step.LvLimit;
  // The first reason that applies is told: not owned, then no row to go to, then a soul whose
  // level is below LvLimit. The costs are filled in regardless, so the screen can show them for a
  // step that isn't allowed yet.
  if (!horcrux.m_isHave) next.raise.why = phrase("Horcrux_None");
  else if (!step.Mark) next.raise.why = phrase("魂器未知错误 11268");
  else if (!next.raise.allowed)
    next.raise.why = phrase(step.Mark == level ? "AutoExport2266" : "AutoExport2267", step.LvLimit);
  next.raise.costs = firstCost(step.NeedItem);
  return next;
}
// Remembers the horcrux so that autoUp can go on with it. Whether the step is allowed and paid for
// isn't checked here, so callers look at can() first. A kind of step outside the three cases sends
// nothing.
void askForNextStep(int64_t id) {
  const auto horcrux = findHorcrux(id);
  if (!horcrux) return;
  state->raised = id;
  switch (nextStep(*horcrux).step) {
    case level: send(msg::U2GS_HorcruxAddLv{id}); break;
    case pointBreak: send(msg::U2GS_HorcruxPointBreak{id}); break;
    case pageBreak: send(msg::U2GS_HorcruxPageBreak{id});
  }
}
bool isNew(int64_t id) { return state->isNew.contains(id); }
// Also points autoUp at this horcrux. The screens are told only if the mark was really there,
// which spares a redraw at every other choice.
void markSeen(int64_t id) {
  state->raised = id;
  if (state->isNew.erase(id)) tellScreens();
}
// The present row holds the whole sum, so nothing from earlier points is added. A horcrux that
// isn't owned gives an empty list, which lets the screen reckon with it all the same.
PropertyList attributes(const Horcrux& horcrux) {
  PropertyList sum;
  if (horcrux.m_isHave)
    for (const auto& [id, value] : rowsOf<2>(row(horcrux).AttrAdd)) sum.set(id, double(value));
  return sum;
}

// An empty meal sends nothing. The experience is noted only if the request went out, and waits for
// GS2U_HorusAddLvRet to show it.
void feedSoul() {
  const Meal meal = soul.nextRaise().meal();
  msg::U2GS_HorusAddLv request;
  for (const Cost& item : meal.items) request.m_cost_list.push_back({item.item, item.count});
  if (request.m_cost_list.empty()) return;
  if (send(request)) state->gainedExp = meal.exp;
}
// Gives as many pills at once as fit and are held: at 7 of 10 with 5 in the bag, 3 are sent.
void eatPills(int64_t type, const Raise& next) {
  if (next.costs.empty()) return;
  send(msg::U2GS_HorusPill{type, std::min(next.most - next.level, next.costs[0].held())});
}

const SkillSlots& slots() { return skillSlots; }
const List<SkillSlot>& skillPlaces() { return skillSlots.all(); }
std::string openingText(int64_t position) {
  const auto& row = HorcuxSkillOpensData.Get(position).orEmpty();
  return openingText(row, phrase("AutoExport65", row.NeedPetLv));
}
// Goes through the whole table, so skills of horcruxes that the player lacks are offered, too,
// with isOwned false.
List<SkillOffer> skills() {
  List<SkillOffer> offers;
  for (const Horcrux& horcrux : horcruxes())
    if (SkillOffer offer = soulSkill(horcrux); offer.skill) offers.push_back(offer);
  sortOffers(offers, EqualOffers::lowerIdFirst);
  return offers;
}
void openPlace(int64_t position) { send(msg::U2GS_HorusSkillBoxOpen{position}); }
void putSkill(int64_t position, const SkillOffer& skill, bool on) {
  // The order of the names matters, as their numbers are sent: 0 puts a skill in, 1 takes it out.
  enum Op : int64_t { puts, takes };
  send(msg::U2GS_HorusSkillOp{
      .m_op = on ? puts : takes, .m_pos = position, .m_skill_id = skill.skill, .m_horcrux_id = skill.owner});
}

bool horcruxesAreRed() {
  if (!isUnlocked()) return false;
  return !state->isNew.empty() || anyOf(horcruxes(), [](const Horcrux& horcrux) {
    return horcrux.m_isHave && nextStep(horcrux).raise.can();
  });
}
bool soulIsRed() { return isUnlocked() && soul.hasRedPoint(); }
// There are two reasons for the dot: a place that the soul's level lets the player open, or an
// owned skill left over while a place is free.
bool skillsAreRed() {
  if (!isUnlocked()) return false;
  for (const SkillSlot& slot : skillPlaces())
    if (slots().canOpen(slot.m_pos, soul.nextRaise().level)) return true;
  return slots().firstFree() && std::ranges::any_of(skills(), [](const SkillOffer& offer) {
           return offer.isOwned && !offer.isHeld;
         });
}
void tellChange() { eventHub::emit(changed); }
void refreshPillDots() { tellScreens(); }
const EventHandler levelUp{PlayerInfo::levelled, refreshPillDots};

void openAt(int64_t tab, Callback<> back) {
  // While the feature is locked, `back` is called at once, so a caller that waits for the screen
  // to close isn't left hanging.
  if (!isUnlocked()) {
    say("功能尚未开放");
    return back();
  }
  PlayerTabs::Open(tabOfHorcruxes, std::move(back), tab);
}
// A function without parameters for the call by name, since default arguments don't go along when
// a function is passed on.
static void openScreen() { openAt(); }
Callback<> reopening(int64_t tab) { return PlayerTabs::back(tabOfHorcruxes, tab); }

const JumpTarget jump{{gate.functionId}, [](const JumpRequest& to) { openAt(to.p1, to.back); }};

// ---- what screens of shared/ show of horcruxes ----

namespace {

// A place knows its owner and skill; type and level are taken from the owner's present growth, so
// they are up to date after a raise. An empty place keeps the defaults.
List<Growable::Place> shownPlaces() {
  List<Growable::Place> places;
  for (const SkillSlot& slot : skillPlaces()) {
    Growable::Place place{
        .isOpen = slot.m_isOpen, .skill = slot.m_skillId, .whenOpens = openingText(slot.m_pos)};
    if (auto horcrux = findHorcrux(slot.owner); horcrux && place.skill) {
      const SkillOffer skill = soulSkill(*horcrux);
      place.type = skill.type;
      place.level = skill.level;
    }
    places.push_back(place);
  }
  return places;
}
const Growable kind{
    {.number = WhatGrows::Horcrux,
     .placeOpened = "恭喜你解锁了新的魂灵技技能槽，可以装备更多的魂灵技能",
     .places = shownPlaces,
     .spirit = [] {
       constexpr int64_t modelOfSoul = 2200001;
       return placedModel(modelOfSoul, "SoulModelPosition8");
     }}};

}  // namespace

const EventHandler vip{ServerValueManager::vipChanged, tellChange};
static const FedBy food{{.functionId = gate.functionId, .materials = {142, 143, 146}, .events = {{changed}}}};

namespace byName {
static void OpenMainPanelByIndex(int64_t tab, int64_t /*subTab*/, int64_t /*horcrux*/, Callback<> back) {
  HorcruxManager::openAt(tab, std::move(back));
}
}  // namespace byName
}  // namespace HorcruxManager

// The quoted names are what callers use and must stay as they are, while the functions behind them
// may be renamed. OpenMainPanelByIndex has no quoted name, so there the function's own name is the
// one to keep.
MODULE(
    "manager/HorcruxManager", HorcruxManager, knownAs("OpenMainPanel", openScreen),
    byName::OpenMainPanelByIndex, knownAs("RefreshAllRedPoint", refreshAllDots),
    knownAs("RefreshPlayerBaseRedPoint", refreshBaseDots),
    knownAs("RefreshAllHorcruxRedPoint", refreshHorcruxDots), knownAs("RefreshSoulRedPoint", refreshSoulDots),
    knownAs("RefreshPilRedPoint", refreshPillDots))

}  // namespace layer
