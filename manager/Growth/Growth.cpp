/*
 * Keeps the player's records of one kind of thing that grows, works out what their next steps
 * need, and sends and answers those steps. The records are built from the tables at first use, and
 * know() then overwrites them with the news. next() judges a step from a record and the tables;
 * red points, automatic raising and raise() rest on it. answered() reads what raise() noted and
 * what know() changed, so the news has to be taken in before the answer to the same step.
 */
#include "manager/Growth/Growth.h"

#include "common/gates.h"
#include "core/helper.h"
#include "core/print.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "manager/BattleValueManager.h"
#include "manager/CommonUI/Screens.h"
#include "manager/GuideManager.h"
#include "manager/PlayerInfo.h"
#include "manager/VariantDataSetInfo.h"
#include "ui/Common/CommonNotice.h"
#include "ui/Common/FunctionGates.h"

using enum GrowthStep;

// The parameter has been moved from once the member is set, so what follows reads this->kind; the
// plain name would mean the emptied parameter.
Growth::Growth(GrowthKind kind)
    : kind(std::move(kind)),
      spirit(this->kind.spirit),
      slots(this->kind.slots, this->kind.skillPlaces),
      up(0.3,
         [this] {
           // Level goes before break: at the top level of its band the level step is refused, and
           // only then does the break get its turn. Returning false tells the automatic raising
           // that nothing is left to do.
           for (GrowthStep step : {level, breaks})
             if (auto record = find(state_->chosen); record && next(step, *record).canStart())
               return raise(step, record->m_cfgId), true;
           return false;
         }),
      entry_({.name = this->kind.button,
              .functionId = this->kind.functionId,
              .red = [this] { return redPoint() || spirit.redPoint(); },
              .press = this->kind.open}) {}

// Connects the answers of this kind and redraws the entry button whenever changed() raises the
// kind's event. unreg() undoes both.
void Growth::reg() {
  for (const GrowthRequest& request : kind.requests) request.answer.reg();
  *redrawsEntry_ = iochandler::subscribe(kind.changed, [this] { entry_.refresh(); });
}
void Growth::unreg() {
  redrawsEntry_->end();
  for (const GrowthRequest& request : kind.requests) request.answer.unreg();
}
void Growth::changed() const { iochandler::onmsg(kind.changed); }

// ---- the records ----

namespace {

// The first limit is for ordinary records and the second for reincarnated ones: {80, 120} gives 80
// or 120. A list too short for the one asked gives 0.
int64_t limit(const List<int64_t>& limits, bool isReincarnated) {
  return limits.size() > isReincarnated ? limits[isReincarnated] : 0;
}

void setLimits(GrowthRecord& record, Found<GrowthReincarnationRow> row) {
  // Without a row the limits stay as they were.
  if (!row) return;
  record.m_maxLevel = limit(row->LevelMax, record.m_is_rein);
  record.m_maxStarLv = limit(row->StarMax, record.m_is_rein);
  record.m_maxAwakeLv = limit(row->AwakenMax, record.m_is_rein);
}

}  // namespace

// Builds the list once, on the first call; later calls return it as know() has left it. Callers
// therefore needn't care whether any news has come yet.
GrowthState& Growth::state() const {
  GrowthState& state = *state_;
  if (state.all) return state;
  state.all.emplace();
  auto souls = kind.souls.Get(1);
  for (const GrowthBaseRow& row : kind.base.rows()) {
    if (kind.isListed && !kind.isListed(row)) continue;
    GrowthRecord record{.m_cfgId = row.ID,
                        .m_ssr = row.RareType,
                        .m_grade = row.RareType,
                        .m_starLv = row.StarIniti,
                        .m_maxSoulLv = souls ? souls->MaxLv : 50,
                        .m_needShow = row.Open == 1};
    setLimits(record, kind.reincarnations.Get(row.ID));
    // The size before the push is the index that the new record gets. own() finds records by it,
    // so the list must not be reordered or have records taken out.
    state.places.emplace(row.ID, state.all->size());
    state.all->push_back(record);
  }
  return state;
}

// Points into the list itself, so writing through it changes the kept record. An id that the table
// lacks or isListed refused gives null.
GrowthRecord* Growth::own(int64_t id) const {
  GrowthState& now = state();
  auto place = now.places.find(id);
  return place == now.places.end() ? nullptr : &(*now.all)[place->second];
}

const List<GrowthRecord>& Growth::all() const { return *state().all; }
Found<GrowthRecord> Growth::find(int64_t id) const { return own(id); }

bool Growth::isOwned(int64_t id) const {
  auto record = find(id);
  return record && record->m_isHave;
}

bool Growth::isMaxStar(int64_t id) const {
  auto record = find(id);
  return record && record->m_starLv >= record->m_maxStarLv;
}

List<int64_t> Growth::listed() const {
  // The one in battle, then the player's own, best first; then the others, those first that are easiest to
  // get.
  using Rank = std::tuple<bool, bool, int64_t, int64_t, int64_t>;
  // Smaller ranks come first and false sorts before true, hence the negated flags. Rarity and
  // level are negated for owned ones: rarity 4 becomes -4 and stands before -3, while among the
  // others 3 stands before 4. OrderId settles what is left, and full ties keep the order of the
  // table.
  std::vector<std::pair<Rank, int64_t>> ranked;
  for (const GrowthRecord& record : all()) {
    if (!record.m_needShow) continue;
    auto row = kind.base.Get(record.m_cfgId);
    int64_t order = row ? row->OrderId : 0, sign = record.m_isHave ? -1 : 1;
    ranked.push_back({{!record.m_isBattle, !record.m_isHave, sign * rarity(record),
                       record.m_isHave ? -record.m_level : 0, order},
                      record.m_cfgId});
  }
  std::ranges::stable_sort(ranked, {}, &std::pair<Rank, int64_t>::first);
  List<int64_t> ids;
  for (const auto& [rank, id] : ranked) ids.push_back(id);
  return ids;
}

// Follows the order of listed(), so an owned one in battle is taken first; 0 when none of those
// shown is owned.
int64_t Growth::firstOwned() const {
  for (int64_t id : listed())
    if (isOwned(id)) return id;
  return 0;
}

bool Growth::isOpen(int64_t page, int64_t tab) const {
  // bFunctionOpen is asked only about a function that IsLock calls locked, and can still let it
  // through.
  auto isOpen = [](int64_t functionId) {
    return !GuideManager::IsLock(functionId) || CommonNotice::bFunctionOpen(functionId);
  };
  // The kind's own function must be open, and so must the function of each lock that applies. A
  // lock with tab 0 covers its whole page: one for page 2 counts on page 2 with tab 3, but not on
  // page 1.
  return isOpen(kind.functionId) && std::ranges::all_of(kind.locks, [&](const GrowthKind::Lock& lock) {
           return lock.page != page || (lock.tab && lock.tab != tab) || isOpen(lock.functionId);
         });
}

void Growth::know(const msg::GrowthNews& news) {
  for (const msg::GrowthEntry& entry : news.m_list) {
    GrowthRecord* record = own(entry.m_id);
    // An id without a record is reported and skipped, so the rest of the news still gets in.
    if (!record) {
      print_e(str(kind.unknown, entry.m_id));
      continue;
    }
    // A copy, since the record is overwritten below and the panels depend on what has changed.
    const GrowthRecord before = *record;
    // answered() reads this to tell of a new level. It is set anew for each known entry, so it
    // speaks of the last one in the news.
    state_->hasRisen = entry.m_level > record->m_level;
    record->m_level = entry.m_level;
    record->m_exp = entry.m_exp;
    record->m_breakLv = entry.m_break_lv;
    record->m_starLv = entry.m_star;
    record->m_awakeLv = entry.m_awaken_lv;
    record->m_soulLv = entry.m_sublimate_lv;
    record->m_ele_awaken = entry.m_ele_awaken;
    if (kind.hasGrades) record->m_grade = entry.m_grade;
    // The flag is only ever set here, never taken back, and the limits are read again just at the
    // moment it turns.
    if (entry.m_is_rein && !std::exchange(record->m_is_rein, true))
      setLimits(*record, kind.reincarnations.Get(entry.m_id));
    record->m_isHave = record->m_needShow = true;
    // Kinds with collectedOnce raise this only when the thing is new to the player; the others
    // raise it for each entry.
    if (!before.m_isHave || !kind.collectedOnce) iochandler::onmsg("checkTuJianTaskActTarget", entry.m_id);
    // A newly gained one opens no panel from here, nor does anything while the flag of the kind's
    // panel is off. Of the two panels below, reincarnation goes before a new star.
    if (!before.m_isHave || !CommonUI::CommonUI_Flag(kind.panel)) continue;
    if (record->m_is_rein != before.m_is_rein)
      CommonArrivedManager::OpenCommonSamsaraPanel({kind.showcase, entry.m_id});
    else if (record->m_starLv > before.m_starLv)
      CommonArrivedManager::OpenCommonArrivedPanel({.kind = kind.showcase, .record = *record});
  }
  changed();
}

void Growth::know(const msg::SpiritNews& news) {
  spirit.know(news.m_spirit);
  changed();
}

void Growth::know(const msg::SkillPlaceNews& news) {
  // The entry is a copy because its skill may be filled in before the slots take it.
  for (msg::SkillPlaceEntry entry : news.m_skills)
    guarded([&] {
      auto record = find(entry.m_id);
      // The index counts from 1, so index 2 reads the second skill in the row of the record's
      // present stars; the second number of that pair is the skill's id.
      if (record && entry.m_skill_idx)  // one of those that its stars give
        entry.m_skill_id = kind.stars.Get(key(entry.m_id, record->m_starLv))->Skill[entry.m_skill_idx - 1][1];
      // know() is true only when the place was closed before, so putting another skill into an
      // open place doesn't show the panel again.
      if (slots.know(entry) && CommonUI::CommonUI_Flag(kind.spiritPanel))
        CommonUI::OpenCommonSkillDeblockingPanel(CommonUI::Grown(kind.showcase));
    });
  changed();
}

// At most one record is in battle: the rest are cleared in the same pass, and an id that no record
// has clears them all.
void Growth::battleChanged(int64_t id) {
  for (GrowthRecord& record : *state().all) record.m_isBattle = record.m_cfgId == id;
  changed();
}

// ---- the steps ----

Raise Growth::next(GrowthStep step, const GrowthRecord& record) const {
  const int64_t id = record.m_cfgId;
  auto needs = [](std::string_view textKey, int64_t level) { return ScriptCallHost::String(textKey, level); };
  // A step that is full or lacks a table row returns early, before it is allowed. Where a
  // condition on levels fails, why is filled instead of allowed; when the record isn't owned or
  // the function is locked, neither is set.
  switch (step) {
    case level: {
      Raise next{.level = record.m_level, .most = record.m_maxLevel, .exp = record.m_exp};
      auto row = kind.levels.Get(record.m_level);
      auto band = kind.breaks.Get(record.m_breakLv);
      if (!row || !band || next.isFull()) return next;
      next.fullExp = row->Exp;
      // The band of the present break caps the level: with MaxLv 20, level 20 has to break first.
      // After that the player's own level caps it, so at 34 for both, the text asks for player
      // level 35.
      if (record.m_level >= band->MaxLv) next.why = needs("GrowthPanel_NeedsBreak", band->MaxLv);
      else if (record.m_level >= PlayerInfo::me().level)
        next.why = needs("GrowthPanel_NeedsPlayerLevel", record.m_level + 1);
      else next.allowed = record.m_isHave;
      // The food is only looked up for a step that may be taken.
      if (next.allowed) next.food = foodOf(kind.expItems);
      return next;
    }
    case breaks: {
      // The present break's row gives the level to be reached, the next one's the price and the
      // spirit level needed.
      auto band = kind.breaks.Get(record.m_breakLv), row = kind.breaks.Get(record.m_breakLv + 1);
      Raise next{.level = record.m_breakLv, .most = band ? band->MaxBL : record.m_breakLv};
      if (!band || !row || next.isFull()) return next;
      next.costs = firstCost(row->NeedItem);
      // The level must be exactly the top of the band. A record already at its highest level may
      // not break further, and then no reason is given.
      if (record.m_level != band->MaxLv) next.why = needs("GrowthPanel_NeedsLevel", band->MaxLv);
      else if (spirit.level() < row->NeedLv) next.why = needs("GrowthPanel_NeedsSpirit", row->NeedLv);
      else next.allowed = record.m_isHave && record.m_level < record.m_maxLevel;
      return next;
    }
    case star: {
      // For one that isn't owned yet this step is the activation: a single step, paid by the base
      // row's Consume and open only to those that are shown.
      if (!record.m_isHave) {
        auto row = kind.base.Get(id);
        return {.most = 1,
                .allowed = row && record.m_needShow,
                .costs = row ? firstCost(row->Consume) : List<Cost>()};
      }
      Raise next{.level = record.m_starLv, .most = record.m_maxStarLv};
      if (next.isFull()) return next;
      auto row = kind.stars.Get(key(id, record.m_starLv + 1));
      if (!row) return next;
      // Prices stand in the row of the star to be reached: from 2 stars the row of star 3 is read.
      // No other condition is set here.
      next.costs = firstCost(row->NeedItem);
      next.allowed = true;
      return next;
    }
    case awaken: {
      Raise next{.level = record.m_awakeLv, .most = record.m_maxAwakeLv};
      if (next.isFull()) return next;
      auto row = kind.awakens.Get(key(id, record.m_awakeLv + 1));
      if (!row) return next;
      next.costs = firstCost(row->NeedItem);
      // The price is already filled in, so a screen can show it even while the stars are too few.
      if (record.m_starLv < row->NeedLv) next.why = needs("GrowthPanel_NeedsStars", row->NeedLv);
      else next.allowed = record.m_isHave && !GuideManager::IsLock(kind.awakenId);
      return next;
    }
    case soul: {
      Raise next{.level = record.m_soulLv, .most = record.m_maxSoulLv};
      if (next.isFull()) return next;
      // One table of soul levels serves all records of the kind, unlike stars and awakenings,
      // whose keys hold the id too.
      auto row = kind.souls.Get(record.m_soulLv + 1);
      if (!row) return next;
      next.costs = firstCost(row->NeedItem);
      if (record.m_awakeLv < row->NeedAwaken) next.why = needs("GrowthPanel_NeedsAwakening", row->NeedAwaken);
      else next.allowed = record.m_isHave && !GuideManager::IsLock(kind.soulId);
      return next;
    }
    default: return {};
  }
}

bool Growth::redPoint(GrowthStep step, const GrowthRecord& record) const {
  // Awakening has a further test, under a key for each id: record 7 uses
  // "AwakeAlreadyShowRedPoint7". It is made only when the step can be taken.
  return next(step, record).can() &&
         (step != awaken || VariantDataSetInfo::IsOneNewDay(str("AwakeAlreadyShowRedPoint", record.m_cfgId)));
}

bool Growth::redPoint(const GrowthRecord& record) const {
  // Only activation can matter before the thing is owned.
  if (!record.m_isHave) return redPoint(star, record);
  return std::ranges::any_of(std::array{level, breaks, star, awaken, soul},
                             [&](GrowthStep step) { return redPoint(step, record); });
}

bool Growth::redPoint() const {
  return std::ranges::any_of(all(), [&](const GrowthRecord& record) { return redPoint(record); });
}

// Sends through the first request made for this step; a step without one sends nothing.
void Growth::ask(GrowthStep step, const msg::GrowthAsk& ask) {
  for (const GrowthRequest& request : kind.requests)
    if (request.step == step) return request.ask(ask);
}

void Growth::raise(GrowthStep step, int64_t id) {
  Meal meal;
  // The step needs its full name, as the member spirit hides the enumerator inside this class.
  if (step == GrowthStep::spirit) meal = spirit.next().meal();
  else if (auto record = find(id)) meal = next(step, *record).meal();
  msg::GrowthAsk wish{.m_id = id};
  for (const Cost& item : meal.items) wish.m_costs.push_back({item.item, item.count});
  // Noted before asking, because answered() tells the experience from it and the answer itself
  // doesn't carry it.
  state_->fed = meal.exp;
  ask(step, wish);
}

void Growth::choose(int64_t id) {
  // Automatic raising works on the chosen one, so another choice stops it, while choosing the same
  // one again lets it run.
  if (std::exchange(state_->chosen, id) != id) up.turn(false);
}

void Growth::answered(GrowthStep step, const msg::GrowthAnswer& answer) {
  using CommonNotice::UpFloatText, ScriptCallHost::String;
  const bool isWell = !answer.m_err_code;
  auto tell = [&](std::string_view text, std::string_view sound) {
    succeeded(answer.m_err_code, text, sound);
  };
  auto tellExp = [&](std::string_view before) {
    // Without experience fed, or after a failure, the text is empty.
    tell(isWell && state_->fed > 0 ? str(String(before), state_->fed) : "", "*jingyanzengjia");
  };
  switch (step) {
    case level:
      tellExp("AutoExport410");
      if (isWell && state_->hasRisen) tell("AutoExport411", "*yangchengshengji");
      // Passes the result to the automatic raising, which takes its next step only after an
      // answer.
      up.answered(isWell);
      break;
    case breaks:
      tell("突破成功！", "");
      up.answered(isWell);
      break;
    case star:
      // The record already holds the new stars, so 1 means it has just been activated and 2 or
      // more that a star was added. A success for an unknown id ends here, before the events and
      // changed().
      if (auto record = find(answer.m_id); isWell && !record) return;
      else if (isWell && record->m_starLv == 1) tell("激活成功！", "*yangchengjihuo");
      else tell("升星成功！", "*yangchengshengxin");
      if (isWell) iochandler::onmsg("OnGuardStarChange", answer.m_id);
      // Raised after a failure too, unlike the event before it.
      iochandler::onmsg("ShowFirstPush");
      break;
    case awaken:
      tell(kind.awakened, "*yangchengjuexin");
      if (auto record = find(answer.m_id); isWell && record && CommonUI::CommonUI_Flag(kind.panel))
        celebrateSkill(*record);
      break;
    case soul: tell("炼魂成功！", "*yangchenglianhun"); break;
    case GrowthStep::spirit:
      tellExp("经验+");
      if (isWell && spirit.hasRisen()) tell(kind.spiritRisen, "*yangchengshengji");
      break;
    case pill: tell("", "*yangchengshengxiaojie"); break;
    case place: tell("AutoExport1167", ""); break;
    case skill:
      tell(answer.m_type == 0 ? "AutoExport971" : answer.m_type == 1 ? "AutoExport970" : "", "");
      break;
  }
  if (isWell) changed();
}

// Reads the skill of the present awakening. The grade picks the column, from Skill for 0 to Skill3
// for 3, and a higher one counts as 3; kinds or things without grades use Skill. The list holds
// type and id, and a shorter one means no skill.
SkillOffer Growth::awakenedSkill(const GrowthRecord& record) const {
  auto row = kind.awakens.Get(key(record.m_cfgId, record.m_awakeLv));
  if (!row) return {};
  const List<int64_t>* ofGrades[] = {&row->Skill, &row->Skill1, &row->Skill2, &row->Skill3};
  bool isGraded = kind.hasGrades && kind.base.Get(record.m_cfgId).orEmpty().GradeUpOpen == 1;
  int64_t grade = isGraded ? std::clamp<int64_t>(record.m_grade, 0, 3) : 0;
  const List<int64_t>& skill = *ofGrades[grade];
  if (skill.size() < 2) return {};
  return {.owner = record.m_cfgId, .type = skill[0], .skill = skill[1], .level = row->SkillLv};
}

// Compares the skill with that of one awakening earlier, at the same grade. Nothing shows unless
// the skill's level went up; where there was no skill before, it is shown as a new one, otherwise
// old and new appear together.
void Growth::celebrateSkill(const GrowthRecord& record) const {
  GrowthRecord before = record;
  --before.m_awakeLv;
  SkillOffer had = awakenedSkill(before), has = awakenedSkill(record);
  const auto shown = SkillArrivedPanelEnum(kind.showcase);
  if (!has.skill || had.level >= has.level) return;
  if (!had.skill)
    CommonArrivedManager::OpenCommonSkillActivePanel({shown, record.m_cfgId, has.type, has.skill});
  else
    CommonArrivedManager::OpenCommonSkillArrivedPanel({.kind = shown,
                                                       .cfgId = record.m_cfgId,
                                                       .skillType = has.type,
                                                       .before = {had.skill, had.level},
                                                       .now = {has.skill, has.level}});
}

// ---- what they add ----

namespace {

void add(PropertyList& properties, const Rows& column) {
  for (const auto& pair : column) properties.add(pair[0], double(pair[1]));
}

// Only to what is there already.
void raiseBy(PropertyList& properties, const Rows& column) {
  // Attributes that the sum lacks are dropped: if it holds only attribute 1 at 100, the pairs {1,
  // 20} and {2, 5} leave 1 at 120 and no 2.
  for (const auto& pair : column)
    if (std::ranges::find(properties, pair[0], &PropertyList::Property::id) != properties.end())
      properties.add(pair[0], double(pair[1]));
}

template <class Row>
const Rows& column(Found<Row> row, const Rows Row::*column) {
  // Static, because a reference to it is returned and has to outlive the call. A missing row thus
  // counts as an empty column.
  static const Rows none{};
  return row ? (*row).*column : none;
}

}  // namespace

PropertyList Growth::attributes(GrowthStep step, const GrowthRecord& record) const {
  const int64_t id = record.m_cfgId;
  PropertyList sum;
  switch (step) {
    case level:
    case breaks:
      add(sum, column(kind.base.Get(id), &GrowthBaseRow::AttrBase));
      raiseBy(sum, column(kind.levels.Get(record.m_level), &GrowthLevelRow::AttrAdd));
      // The break step includes base and level, so the two must not be added together.
      if (step == breaks) raiseBy(sum, column(kind.breaks.Get(record.m_breakLv), &GrowthBreakRow::Attribute));
      break;
    case star:
      if (auto row = kind.stars.Get(key(id, record.m_starLv))) {
        // Stars give a share, in ten-thousandths, of what base, level and break give: 200 with
        // AttrIncrease 1500 makes 30. The row's fixed attributes come on top.
        for (auto [attribute, value] : attributes(breaks, record))
          sum.set(attribute, value * double(row->AttrIncrease) / 10000);
        add(sum, row->AttrAdd);
      }
      break;
    case awaken:
      // Only the row of the present awakening counts, without those below it; souls work the same
      // way.
      add(sum, column(kind.awakens.Get(key(id, record.m_awakeLv)), &GrowthAwakenRow::AttrAdd));
      break;
    case soul: add(sum, column(kind.souls.Get(record.m_soulLv), &GrowthSublimateRow::AttrAdd)); break;
    default: break;
  }
  return sum;
}

PropertyList Growth::attributes(const GrowthRecord& record) const {
  PropertyList sum;
  // Level is left out because breaks already contains it and would count it twice.
  for (GrowthStep step : {breaks, star, awaken, soul}) sum.add(attributes(step, record));
  if (record.m_is_rein)
    add(sum, column(kind.reincarnations.Get(record.m_cfgId), &GrowthReincarnationRow::AttrAdd));
  return sum;
}

int64_t Growth::battleValue(const GrowthRecord& record) const {
  return record.m_isHave ? BattleValueManager::GetBattleValue(attributes(record)) : 0;
}

// Values a made-up record that isn't in the list; marking it as owned keeps battleValue() from
// answering 0.
int64_t Growth::previewValue(int64_t id) const { return battleValue({.m_cfgId = id, .m_isHave = true}); }

int64_t Growth::highestValue(int64_t id) const {
  auto row = kind.base.Get(id);
  auto levels = kind.levels.Get(1);
  auto breaks = kind.breaks.Get(1);
  auto stars = kind.stars.Get(key(id, 1));
  if (!row || !levels || !breaks || !stars) return 0;
  // The highest level, break and star are read from the first rows of their tables, and awakening
  // and soul stay as a new record has them. ValueTips then scales the value, which is rounded up.
  return math::ceil(row->ValueTips * double(battleValue({.m_cfgId = id,
                                                         .m_level = levels->MaxLv,
                                                         .m_breakLv = breaks->MaxBL,
                                                         .m_starLv = stars->StarMax,
                                                         .m_isHave = true})));
}

PropertyList Growth::bondAttributes(int64_t bondId, double value) const {
  PropertyList sum, share;
  // A bond covers one rarity, counted from firstBond: if that is 100, bond 103 takes the owned
  // ones with m_ssr 3. Only base and level attributes count.
  for (const GrowthRecord& record : all())
    if (record.m_isHave && record.m_ssr == bondId - kind.firstBond) sum.add(attributes(level, record));
  // Rounded down once per attribute, after summing: 1234 with value 500 gives 61.7, so 61.
  // Rounding for each record would lose more.
  for (auto [id, all] : sum) share.set(id, double(math::floor(all * value / 10000)));
  return share;
}
