/*
 * Decides for each step of growth whether it can be taken, at what cost and why not, then sends
 * the request and handles the answer. The nextRaise family builds a Raise that red points and
 * requests share, so a rule changed there changes both. sendRequest remembers what was asked for
 * each step, and takeAnswer reads that back to tell the player what was gained. Spirit, gear and
 * forge answers branch off to takeSpiritAnswer. After a successful answer, listeners hear of the
 * change first and of the light effects afterwards.
 */
#include "shared/growth/Growth/Growth.h"

#include "core/anyOf.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/growth/Growth/anyGroupHolds.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/Sections.h"
#include "shared/screens/gates.h"

namespace layer {

using enum GrowthStep;

// The steps of growth: what each needs and costs, the request for it, and what its answer brings.

namespace {

std::string needText(std::string_view textKey, auto... numbers) {
  return ScriptCallHost::phrase(textKey, numbers...);
}
// Why a step can't be taken yet: when its function opens. Empty if it is open.
std::string whyClosed(int64_t functionId) {
  return GuideManager::isLocked(functionId) ? CommonNotice::unlockText(functionId, true) : "";
}
// The same, or if the function is open, what else has to be reached first.
std::string whyClosedOr(int64_t functionId, std::string_view textKey, int64_t number) {
  const std::string later = whyClosed(functionId);
  return later.empty() ? needText(textKey, number) : later;
}

// The level is held back first by its breakthrough band and then by the player's own level. With a
// band that ends at 40, a record at 40 is told to break through even if the player is also at 40.
// Without a row or band, or at the top, the result is returned with neither permission nor reason.
Raise nextLevel(const GrowthKind& kind, const GrowthRecord& record) {
  Raise next{.level = record.m_level, .most = record.m_maxLevel, .exp = record.m_exp};
  auto row = kind.levels.Get(record.m_level);
  auto band = kind.breaks.Get(record.m_breakLv);
  if (!row || !band || next.isFull()) return next;
  next.fullExp = row->Exp;
  if (record.m_level >= band->MaxLv) next.why = needText("GrowthPanel_NeedsBreak", band->MaxLv);
  else if (record.m_level >= PlayerInfo::me().level)
    next.why = needText("GrowthPanel_NeedsPlayerLevel", record.m_level + 1);
  else next.allowed = record.m_isHave;
  // Food is listed only when feeding is allowed, so an empty list can also mean that something
  // else comes first.
  if (next.allowed) next.food = foodOf(kind.expItems);
  return next;
}
Raise nextBreak(const GrowthKind& kind, const GrowthRecord& record, int64_t spiritLevel) {
  // band belongs to the breakthrough reached and row to the next one. The level limit comes from
  // band, the costs and the spirit level needed from row.
  auto band = kind.breaks.Get(record.m_breakLv), row = kind.breaks.Get(record.m_breakLv + 1);
  // most starts at the present breakthrough and is counted up. With m_breakLv 1, m_maxLevel 100
  // and bands ending at 40, 60 and 100, it rises to 2 and then 3, and stops there because 100
  // isn't below 100, provided MaxBL is at least 3.
  Raise next{.level = record.m_breakLv, .most = record.m_breakLv};
  // Counts the breakthroughs that lie ahead. Those beyond m_maxLevel need a reincarnation first.
  for (auto at = band; at && at->MaxLv < record.m_maxLevel && next.most < at->MaxBL;)
    at = kind.breaks.Get(++next.most);
  if (!band || !row || row->NeedItem.empty() || next.isFull()) return next;
  next.costs = firstCost(row->NeedItem);
  if (record.m_level != band->MaxLv) next.why = needText("GrowthPanel_BreaksAt", band->MaxLv);
  else if (spiritLevel < row->NeedLv) {
    // If the spirit itself is still closed, the text names both the level needed and when the
    // spirit opens.
    const std::string later = whyClosed(kind.spirit.functionId);
    next.why = later.empty() ? needText("GrowthPanel_BreakNeedsSpirit", row->NeedLv)
                             : ScriptCallHost::phrase("GrowthPanel_NeedsSpiritLater", row->NeedLv, later);
  } else next.allowed = record.m_isHave;
  return next;
}
// Unlocking is shaped like a first star, from level 0 to 1, and goes through the star step. A
// record that isn't to be shown, or has no price in Consume, is not allowed.
Raise activation(const GrowthKind& kind, const GrowthRecord& record) {
  auto row = kind.base.Get(record.m_cfgId);
  return {
      .most = 1,
      .allowed = row && record.m_needShow && !row->Consume.empty(),  // some can't be unlocked this way
      .costs = row ? firstCost(row->Consume) : List<Cost>()};
}
Raise nextStar(const GrowthKind& kind, const GrowthRecord& record) {
  if (!record.m_isHave) return activation(kind, record);
  Raise next{.level = record.m_starLv, .most = record.m_maxStarLv};
  if (next.isFull()) return next;
  // The price of a star stands in the row of the star to be reached: going from 2 to 3 reads the
  // row for 3.
  auto row = kind.stars.Get(key(record.m_cfgId, record.m_starLv + 1));
  if (!row || row->NeedItem.empty()) return next;
  next.costs = firstCost(row->NeedItem);
  next.allowed = true;
  return next;
}
Raise nextAwakening(const GrowthKind& kind, const GrowthRecord& record) {
  Raise next{.level = record.m_awakeLv, .most = record.m_maxAwakeLv};
  if (next.isFull()) return next;
  auto row = kind.awakens.Get(key(record.m_cfgId, record.m_awakeLv + 1));
  if (!row || row->NeedItem.empty()) return next;
  next.costs = firstCost(row->NeedItem);
  if (record.m_starLv < row->NeedLv) next.why = needText("GrowthPanel_NeedsStars", row->NeedLv);
  else next.allowed = record.m_isHave && !GuideManager::isLocked(kind.awakenId);
  // Missing stars are named first. Only when there are enough does the text say when awakening
  // opens, and it stays empty if the function is already open.
  if (next.why.empty()) next.why = whyClosed(kind.awakenId);
  return next;
}
Raise nextSoul(const GrowthKind& kind, const GrowthRecord& record) {
  Raise next{.level = record.m_soulLv, .most = record.m_maxSoulLv};
  if (next.isFull()) return next;
  // Unlike stars and awakenings, soul rows are keyed by level alone, so all records of a kind
  // share them.
  auto row = kind.souls.Get(record.m_soulLv + 1);
  if (!row || row->NeedItem.empty()) return next;
  next.costs = firstCost(row->NeedItem);
  if (record.m_awakeLv < row->NeedAwaken)
    next.why = whyClosedOr(kind.awakenId, "GrowthPanel_NeedsAwakening", row->NeedAwaken);
  else next.allowed = record.m_isHave && !GuideManager::isLocked(kind.soulId);
  if (next.why.empty()) next.why = whyClosed(kind.soulId);
  return next;
}
// kind.grades is read without a test, so call this only if canGrade holds, as nextRaise does. The
// limit comes from the row of the record's own rarity, while the price comes from the row of its
// present grade, not the next one.
Raise nextGrade(const GrowthKind& kind, const GrowthRecord& record) {
  const int64_t id = record.m_cfgId;
  Raise next{
      .level = record.m_grade, .most = kind.grades->Get(key(id, record.m_ssr)).orEmpty().RareTypeLimit};
  auto row = kind.grades->Get(key(id, record.m_grade));
  if (!row || row->NeedItem.empty() || next.isFull()) return next;
  next.costs = {flatCost(row->NeedItem)};
  next.allowed = record.m_isHave && kind.lastStep.isOpen();
  next.why = whyClosed(kind.lastStep.functionId);
  return next;
}
Raise nextReincarnation(const GrowthKind& kind, const GrowthRecord& record) {
  Raise next{.level = record.m_is_rein, .most = 1};
  auto row = kind.reincarnations.Get(record.m_cfgId);
  if (!row || next.isFull()) return next;
  next.costs = allCosts(row->Consume);
  // The order must match that of the array in holds, as a condition's number picks from both: 1
  // level, 2 stars, 3 awakening, 4 soul.
  constexpr std::string_view texts[] = {
      "GrowthPanel_NeedsLevel", "GrowthPanel_NeedsStars", "GrowthPanel_NeedsAwakening",
      "GrowthPanel_NeedsSoul"};
  std::string missing;
  auto holds = [&](int64_t need, int64_t value) {
    const std::array has{record.m_level, record.m_starLv, record.m_awakeLv, record.m_soulLv};
    // A condition number outside 1 to 4 counts as met. For need 2 and value 5, a record with 3
    // stars fails and the text asks for 5 stars.
    if (need < 1 || need > std::ssize(has) || has.at(static_cast<size_t>(need - 1)) >= value) return true;
    missing = needText(texts[need - 1], value);
    return false;
  };
  // Ownership is tested first, so for a record not owned no condition runs and the reason stays
  // empty. Otherwise the reason is the last condition that failed, and it is dropped if another
  // group holds.
  next.allowed = record.m_isHave && anyGroupHolds(row->Condition, holds);
  if (!next.allowed) next.why = missing;
  return next;
}

}  // namespace

Raise Growth::nextRaise(GrowthStep step, const GrowthRecord& record) const {
  switch (step) {
    case level: return nextLevel(kind, record);
    case breaks: return nextBreak(kind, record, spirit.level());
    case star: return nextStar(kind, record);
    case awaken: return nextAwakening(kind, record);
    case soul: return nextSoul(kind, record);
    case element:
      // While no element is awakened, only the first is offered, even if it can't be paid. After
      // that the result is the lowest of 2 to 6 that can be taken, or an empty Raise.
      if (!record.m_ele_awaken) return nextElement(record, 1);
      for (int64_t type = 2; type <= 6; ++type)
        if (Raise next = nextElement(record, type); next.can()) return next;
      return {};
    case grade: return canGrade(record) ? nextGrade(kind, record) : Raise();
    case reincarnate: return nextReincarnation(kind, record);
    default: return {};
  }
}

Raise Growth::nextElement(const GrowthRecord& record, int64_t type) const {
  constexpr int64_t last = 6, ahead = 0b11111;
  // Element n is bit n - 1 of m_ele_awaken: with 0b00101, elements 1 and 3 are awakened. Each has
  // one level, so a set bit makes it full.
  Raise next{.level = record.m_ele_awaken >> (type - 1) & 1, .most = 1};
  auto row = kind.elements ? kind.elements->Get(key(record.m_ssr + 1, type)) : nullptr;
  if (!row || row->Consume.empty() || next.isFull()) return next;
  next.costs = {flatCost(row->Consume)};
  // The sixth element needs all five before it, so 0b01111 is not enough and 0b11111 is.
  if (type == last && (record.m_ele_awaken & ahead) != ahead)
    next.why = needText("GrowthPanel_NeedsElements");
  else next.allowed = record.m_isHave && kind.lastStep.isOpen();
  return next;
}

bool Growth::canGrade(const GrowthRecord& record) const {
  // The test for kind.grades also guards nextGrade, which reads that table directly.
  return kind.grades && kind.base.Get(record.m_cfgId).orEmpty().GradeUpOpen == 1;
}

List<int64_t> Growth::bonds() const {
  List<int64_t> ids;
  for (const GrowthBondRow& row : kind.bonds.rows())
    if (row.ID == ids.size() + 1) ids.push_back(row.ID);
  return ids;
}

// How many records of a rarity the player owns. One that has risen to a higher grade counts for its own
// rarity and for each one up to that grade.
int64_t Growth::countOf(int64_t rarity) const {
  return std::ranges::count_if(all(), [&](const GrowthRecord& record) {
    if (!record.m_isHave) return false;
    // A record of rarity 2 at grade 4 counts for 2, 3 and 4, but if it can't be graded, only for
    // 2.
    return record.m_ssr == rarity || (record.m_ssr < rarity && rarity <= record.m_grade && canGrade(record));
  });
}

Raise Growth::nextBond(int64_t bond) const {
  auto level = lookUp(state_->bonds, bond);
  Raise next{.level = level ? *level : 0};
  // most is only the next level, not the last one: it stays equal to level when there is no
  // further row, which makes the bond full.
  next.most = next.level;
  auto row = kind.bonds.Get(key(bond, next.level + 1));
  if (!row) return next;
  ++next.most;
  // Bonds are numbered one above the rarity they count, so bond 3 counts records of rarity 2.
  const int64_t owned = countOf(bond - 1);
  next.allowed = owned >= row->Num;
  if (!next.allowed) next.why = needText("GrowthPanel_NeedsOwned", row->Num, owned);
  return next;
}

bool Growth::hasRedPoint(GrowthStep step, const GrowthRecord& record) const {
  return nextRaise(step, record).can() &&
         (step != awaken || ServerValueManager::isNewDayFor(str("AwakeAlreadyShowRedPoint", record.m_cfgId)));
}

bool Growth::hasRedPoint(const GrowthRecord& record) const {
  // A record not owned can only be unlocked, which is what the star step means for it.
  if (!record.m_isHave) return hasRedPoint(star, record);
  return std::ranges::any_of(
      std::array{level, breaks, star, awaken, soul, element, grade, reincarnate},
      [&](GrowthStep step) { return hasRedPoint(step, record); });
}

bool Growth::hasRedPoint() const {
  return anyOf(all(), [&](const GrowthRecord& record) { return hasRedPoint(record); }) ||
         anyOf(bonds(), [&](int64_t bond) { return nextBond(bond).can(); });
}

bool Growth::sendRequest(GrowthStep step, const msg::GrowthAsk& ask) {
  auto request = lookUp(kind.requests, step, &GrowthRequest::step);
  if (!request || !request->ask(ask)) return false;
  // The entry is replaced as a whole, and only once the request was accepted, so experience noted
  // for an earlier request doesn't carry over.
  state_->asked[step] = {ask};
  return true;
}

Raise Growth::nextFed(GrowthStep step, int64_t id) const {
  // The spirit is a single thing without records, so its id is ignored.
  if (step == GrowthStep::spirit) return spirit.nextRaise();
  const auto record = find(id);
  return record ? nextRaise(step, *record) : Raise();
}

bool Growth::raise(GrowthStep step, int64_t id, const Cost& bought) {
  const Meal meal = nextFed(step, id).meal(bought);
  msg::GrowthAsk wish{.m_id = id};
  for (const Cost& item : meal.items) wish.m_costs.push_back({item.item, item.count});
  if (!sendRequest(step, wish)) return false;
  // This has to come after sendRequest, which has just replaced the entry. takeAnswer shows this
  // number as the experience gained.
  state_->asked[step].exp = meal.exp;
  return true;
}

bool Growth::offerFood(GrowthStep step, int64_t id, const WayBack& way) {
  const Raise next = nextFed(step, id);
  if (!next.allowed || next.isFull() || next.food.empty()) return false;
  // The kind's basic food is preferred for buying. If it isn't among the foods offered, the first
  // one is taken, which the test for an empty list above makes possible.
  const auto basic = lookUp(next.food, kind.basicFood, &Food::item);
  const Food food = basic ? *basic : next.food[0];
  // What is missing is the full bar less the present experience and less what the held food gives.
  // With 1000 needed, 200 reached and 300 from food, 500 are missing. At 0 or below nothing has to
  // be bought.
  const int64_t missing = math::difference(math::difference(next.fullExp, next.exp), next.meal().exp);
  if (missing <= 0 || food.exp <= 0) return false;
  // The count includes what is already held: with 3 held and 5 more needed, it is 8. The same
  // total goes to raise once the purchase is done.
  const Cost all{food.item, math::sum(Cost{food.item}.held(), math::howMany(missing, food.exp))};
  CommonNotice::offerMissing(
      {{.m_itemId = all.item, .m_itemNum = all.count}}, [this, step, id, all] { raise(step, id, all); }, way);
  return true;
}

void Growth::activate(int64_t id, Callback<> back) {
  if (isOwned(id) || !raise(star, id)) return;  // if they own it by now, this would buy a further star
  // The wish is stored only after the request went out, so a refused send leaves none behind. The
  // follow-up below drops it again, along with its callback, if things go otherwise.
  state_->wish = {id, std::move(back)};
  message::follow(0, {.otherwise = [this] { state_->wish = {}; }});
}

void Growth::choose(int64_t id) {
  // The new id is stored in any case, but the raising in progress is turned off only if the choice
  // really changed.
  if (std::exchange(state_->chosen, id) != id) up.turn(false);
}

namespace {

const Screen<Sections> BondRaisedPanel{
    .path = Sections::screen, .name = "PWMAssembleGetShowPanel", .chain = 301, .layer = 2};

// Shows the attributes that the bond adds from now on.
void showBond(const GrowthKind& kind, int64_t bond, int64_t level) {
  PropertyList adds;
  adds.addRows(kind.bonds.Get(key(bond, level)).orEmpty().AttrAdd);
  BondRaisedPanel.Open(
      {.title = needText("GrowthPanel_Bond", bond, level),
       .sections = {{.lines = Section::attributes(adds, "+")}}});
}

}  // namespace

void Growth::takeAnswer(GrowthStep step, const msg::GrowthAnswer& answer) {
  using ScriptCallHost::phrase;
  const bool isWell = !answer.m_err_code;
  // The request is looked up by step, as the answer doesn't carry the experience or the bond level
  // that was asked for.
  const GrowthState::Asked& asked = state_->asked[step];
  auto tell = [&](std::string_view text, std::string_view sound = {}) {
    succeeded(answer.m_err_code, text, sound);
  };
  switch (step) {
    case level:
      tell(isWell && asked.exp > 0 ? str(phrase("AutoExport410"), asked.exp) : "", "*jingyanzengjia");
      // A level gained is told after the experience, as a second message. hasRisen has to be up to
      // date in the shared state before the answer gets here.
      if (isWell && state_->hasRisen) tell("AutoExport411", "*yangchengshengji");
      up.takeAnswer(isWell);
      break;
    case breaks:
      tell("突破成功！");
      up.takeAnswer(isWell);
      break;
    case star:
      // isWell is tested before record is used, because after a refusal there may be no record. A
      // good answer for an unknown record returns at once, without any of the events below. One
      // star after success means that the record was just unlocked.
      if (auto record = find(answer.m_id); isWell && !record) return;
      else if (isWell && record->m_starLv == 1) tell("激活成功！", "*yangchengjihuo");
      else tell("升星成功！", "*yangchengshengxin");
      if (isWell) eventHub::emit(starRaised, answer.m_id);
      eventHub::emit(PushItemManager::showFirst);
      break;
    case awaken:
      tell(kind.awakened, "*yangchengjuexin");
      // The skill is celebrated only while the records screen is seen. The record must already
      // have its new awakening, since celebrateSkill compares it with the one before.
      if (auto record = find(answer.m_id); isWell && record && CommonUI::isScreenSeen(kind.records.name))
        celebrateSkill(*record);
      break;
    case soul: tell("炼魂成功！", "*yangchenglianhun"); break;
    case element: tell(answer.m_type == 1 ? "YSJXText015" : "YSJXText016"); break;
    case grade:
    case reincarnate: tell(""); break;
    case GrowthStep::bond:
      tell("羁绊激活成功");
      // Bond and level come from the remembered request, not from the answer.
      if (isWell) showBond(kind, asked.request.m_id, asked.request.m_num);
      break;
    default: takeSpiritAnswer(step, answer);
  }
  // Refusals end here, after up or upSpirit has been told of them, so a running raise can react.
  if (!isWell) return;
  emitChanged();
  const bool isFed = step == level || step == GrowthStep::spirit;
  // Each step has its own proof of a rise: a flag for level and spirit, the answer itself for gear
  // and forge. Awakening, soul and element rise with each good answer. Stars and breakthroughs
  // count as no rise here.
  const bool hasRisen = step == level                ? state_->hasRisen
                        : step == GrowthStep::spirit ? spirit.hasRisen()
                        : step == GrowthStep::gear   ? answer.m_is_success == 1
                        : step == forge              ? answer.m_success_times > 0
                                                     : step == awaken || step == soul || step == element;
  // One answer can send both: food that also brings a new level emits fed and then risen.
  if (isFed) eventHub::emit(GrowthLight::fed);
  if (hasRisen) eventHub::emit(GrowthLight::risen);
}

void Growth::takeSpiritAnswer(GrowthStep step, const msg::GrowthAnswer& answer) {
  const bool isWell = !answer.m_err_code;
  auto tell = [&](std::string_view text, std::string_view sound = {}) {
    succeeded(answer.m_err_code, text, sound);
  };
  switch (step) {
    case GrowthStep::spirit:
      tell(isWell ? ScriptCallHost::phrase("经验+{0}", state_->asked[step].exp) : "", "*jingyanzengjia");
      // As with levels, the rise is told after the experience gained, so both messages can appear
      // for one feeding.
      if (isWell && spirit.hasRisen()) tell(kind.spiritRisen, "*yangchengshengji");
      upSpirit.takeAnswer(isWell);
      break;
    case pill: tell("", "*yangchengshengxiaojie"); break;
    case place: tell("AutoExport1167"); break;
    case skill: tell(answer.m_type == 0 ? "AutoExport971" : answer.m_type == 1 ? "AutoExport970" : ""); break;
    case wear: tell("穿戴成功"); break;
    // This calls say directly, so a refusal gets its own text instead of going through succeeded
    // with the error code.
    case wearBest: say(isWell ? "AstrolabeText10" : "AutoExport1009"); break;
    case GrowthStep::gear: {
      // An answer without an error code can still be a failed strengthening, so luck is judged by
      // m_is_success alone. The failure sound plays in both cases.
      const bool isStronger = answer.m_is_success == 1;
      if (!isWell || !isStronger) SFXManager::Play2DSound("*qianghuashibai");
      tell(isStronger ? "STRENGTHEN_SUCC" : "AutoExport414", isStronger ? "*qianghuachenggong" : "");
      break;
    }
    case gearBreak: tell("AutoExport415"); break;
    case forge:
      // One request can cover several tries, so the text gives successes and failures together.
      tell(
          ScriptCallHost::phrase("AutoExport982", answer.m_success_times, answer.m_fail_times),
          "*jinengshengji");
      break;
    case forgePlace: tell("技能格子开启成功"); break;
    default: break;
  }
  // Only changes to what is worn refresh the notices, and only after a good answer.
  if (isWell && (step == wear || step == wearBest)) NextFunctionManager::updateNotices(true);
}

}  // namespace layer
