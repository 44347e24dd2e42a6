/*
 * Runs one kind of thing that grows, described by its GrowthKind: the tables, requests, panels and
 * texts come from there, so the same code serves several kinds. Records are built from the config
 * on first use, and the server's news then overwrites them. A step goes from next, which says what
 * it costs and whether it may start, through raise and ask to the server; its answer comes back
 * through answered, which gives the notices. Both paths end in changed, the event that listeners
 * follow. Attributes, battle values and red points are computed from the records whenever they are
 * asked for.
 */
#include "features/growth/Growth/Growth.h"

#include "core/Hears.h"
#include "core/helper.h"
#include "core/print.h"
#include "core/timer.h"
#include "features/attributes/BattleValueManager.h"
#include "features/growth/GrownKind.h"
#include "features/growth/Growth/Conditions.h"
#include "features/guides/GuideManager.h"
#include "features/menu/FunOpenAdvanceNoticeManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "screens/Sections.h"
#include "screens/gates.h"
#include "shared/buying/FunctionGates.h"
#include "shared/gains/ItemCard.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/Screens.h"

using enum GrowthStep;

// The parameter is moved into the member first, so what follows has to say this->kind: the plain
// name means the parameter, which is empty by then.
Growth::Growth(GrowthKind kind)
    : kind(std::move(kind)),
      spirit(this->kind.spirit),
      gear(this->kind.gear, spirit),
      slots(this->kind.slots, this->kind.skillPlaces),
      up(0.3,
         [this] {
           // A level is tried first and a break when no level can start, so an automatic run
           // climbs through a break by itself. False tells AutoRaise that nothing is left to do,
           // which ends the run.
           for (GrowthStep step : {level, breaks})
             if (auto record = find(state_->chosen); record && next(step, *record).canStart())
               return raise(step, record->m_cfgId), true;
           return false;
         }),
      upSpirit(0.3, [this] { return spirit.next().canStart() && (raise(GrowthStep::spirit, 0), true); }),
      entry_(
          {.name = this->kind.button,
           .functionId = this->kind.functionId,
           .red =
               [this] { return redPoint() || spiritRed() || (this->kind.alsoRed && this->kind.alsoRed()); },
           .press = [this] { this->kind.open(0, 0, 0, {}); }}),
      grown_(grownKindOf(*this)),
      hint_(hintOf(*this)),
      pushed_(pushedOf(*this)) {}

void Growth::reg() {
  kind.news.reg();
  for (const GrowthRequest& request : kind.requests) request.answer.reg();
}
void Growth::unreg() {
  kind.news.unreg();
  for (const GrowthRequest& request : kind.requests) request.answer.unreg();
}
void Growth::changed() const { iochandler::onmsg(kind.changed); }
// The player's own level limits how far things can grow, so a new one may free a level or a red
// point without news about the records.
static const Hears levelUp{PlayerInfo::levelled, [] {
                             for (const GrownKind* kind : GrownKind::all())
                               if (kind->told.growth) guarded([&] { kind->told.growth->changed(); });
                           }};

// ---- the records ----

namespace {

// The flag serves as an index: {100, 150} gives 100 before reincarnation and 150 after it. A list
// too short for the index gives 0.
int64_t limit(const List<int64_t>& limits, bool isReincarnated) {
  return limits.size() > isReincarnated ? limits[isReincarnated] : 0;
}

// Depends on m_is_rein, so it has to run again when that flag changes. Without a row the limits
// stay as they are.
void setLimits(GrowthRecord& record, Found<GrowthReincarnationRow> row) {
  if (!row) return;
  record.m_maxLevel = limit(row->LevelMax, record.m_is_rein);
  record.m_maxStarLv = limit(row->StarMax, record.m_is_rein);
  record.m_maxAwakeLv = limit(row->AwakenMax, record.m_is_rein);
}

}  // namespace

// Fills the list once, with a record for each listed row of the base table, owned or not. News
// changes these records later but doesn't add any, so an id missing here stays unknown.
GrowthState& Growth::state() const {
  GrowthState& state = *state_;
  if (state.all) return state;
  state.all.emplace();
  auto souls = kind.souls.Get(1);
  for (const GrowthBaseRow& row : kind.base.rows()) {
    if (kind.isListed && !kind.isListed(row)) continue;
    GrowthRecord record{
        .m_cfgId = row.ID,
        .m_ssr = row.RareType,
        .m_grade = row.RareType,
        .m_starLv = row.StarIniti,
        .m_maxSoulLv = souls ? souls->MaxLv : 50,
        .m_needShow = row.Open == 1};
    setLimits(record, kind.reincarnations.Get(row.ID));
    // Taken before the push, so the size is the very index that the new record gets.
    state.places.emplace(row.ID, state.all->size());
    state.all->push_back(record);
  }
  return state;
}

// The pointer leads into the list itself, so writing through it changes the state. It is nullptr
// for an id that isn't listed.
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
  // Tuples sort upwards and false comes before true, so the flags are negated. The sign turns
  // rarity round for owned ones: 3 becomes -3 and comes before -1, while among the others 1 comes
  // before 3.
  std::vector<std::pair<Rank, int64_t>> ranked;
  for (const GrowthRecord& record : all()) {
    if (!record.m_needShow) continue;
    auto row = kind.base.Get(record.m_cfgId);
    int64_t order = row ? row->OrderId : 0, sign = record.m_isHave ? -1 : 1;
    ranked.push_back(
        {{!record.m_isBattle, !record.m_isHave, sign * rarity(record), record.m_isHave ? -record.m_level : 0,
          order},
         record.m_cfgId});
  }
  // Records with equal ranks keep the order of the table.
  std::ranges::stable_sort(ranked, {}, &std::pair<Rank, int64_t>::first);
  List<int64_t> ids;
  for (const auto& [rank, id] : ranked) ids.push_back(id);
  return ids;
}

// Follows the order of listed: the one in battle if there is one, otherwise the rarest, and among
// equals the highest level.
int64_t Growth::firstOwned() const {
  for (int64_t id : listed())
    if (isOwned(id)) return id;
  return 0;
}

// Rarity 0 stands for A and 3 for SSS; a value outside that range gives no badge instead of
// reading past the array.
std::string Growth::badge(const GrowthRecord& record) const {
  constexpr std::string_view letters[] = {"A", "S", "SS", "SSS"};
  const int64_t rarity = this->rarity(record);
  return rarity >= 0 && rarity < std::ssize(letters) ? str(kind.badges, letters[rarity]) : "";
}

// canGrade also checks that the kind has a table of grades, so the pointer can be used after it.
Found<GrowthGradeRow> Growth::gradeOf(const GrowthRecord& record) const {
  return canGrade(record) ? kind.grades->Get(key(record.m_cfgId, record.m_grade)) : nullptr;
}
std::string Growth::picture(const GrowthRecord& record) const {
  auto grade = gradeOf(record);
  return "Textures/png/itemicon/" +
         (grade ? grade->HeadPic : kind.base.Get(record.m_cfgId).orEmpty().HeadPic);
}
// A record that can rise by grades takes its looks from the row of its grade; another one is shown
// under its own id.
int64_t Growth::looksLike(const GrowthRecord& record) const {
  auto grade = gradeOf(record);
  return grade ? grade->UpID : record.m_cfgId;
}

int64_t Growth::countStars(int64_t rarity) const {
  int64_t stars = 0;
  for (const GrowthRecord& record : all())
    if (record.m_isHave && this->rarity(record) == rarity) stars += record.m_starLv;
  return stars;
}

// 1 if owned, 0 if no cost is listed for the first star, otherwise the share of that cost at hand:
// 30 of 80 gives 0.375. A surplus still counts as 1.
double Growth::progress(const GrowthRecord& record) const {
  auto row = kind.stars.Get(key(record.m_cfgId, 1));
  if (record.m_isHave || !row || row->NeedItem.empty()) return record.m_isHave;
  Cost cost = firstCost(row->NeedItem)[0];
  return cost.enough() ? 1 : double(cost.held()) / double(cost.count);
}

int64_t Growth::speed(const GrowthRecord& record) const {
  return math::floor(kind.stars.Get(key(record.m_cfgId, record.m_starLv)).orEmpty().Speed);
}

bool Growth::isOpen(int64_t page, int64_t tab) const {
  auto isOpen = [](int64_t functionId) {
    return !GuideManager::IsLock(functionId) || CommonNotice::bFunctionOpen(functionId);
  };
  // The kind's own function has to be open, and so do the locks that concern this page. A lock
  // without a tab holds for the whole page, one with a tab for that tab alone.
  return isOpen(kind.functionId) && std::ranges::all_of(kind.locks, [&](const GrowthKind::Lock& lock) {
           return lock.page != page || (lock.tab && lock.tab != tab) || isOpen(lock.functionId);
         });
}

// Takes over the server's values and reacts to what they changed. An entry with an unknown id is
// logged and skipped, and the rest of the list is still read.
void Growth::know(const msg::GrowthNews& news) {
  for (const msg::GrowthEntry& entry : news.m_list) {
    GrowthRecord* record = own(entry.m_id);
    if (!record) {
      print_e(str(kind.unknown, entry.m_id));
      continue;
    }
    // A copy, not a reference: the comparisons further down need the values from before the record
    // is overwritten.
    const GrowthRecord before = *record;
    // Kept for answered, which announces a new level by it. With several entries in one message
    // the last known one decides.
    state_->hasRisen = entry.m_level > record->m_level;
    record->m_level = entry.m_level;
    record->m_exp = entry.m_exp;
    record->m_breakLv = entry.m_break_lv;
    record->m_starLv = entry.m_star;
    record->m_awakeLv = std::max<int64_t>(entry.m_awaken_lv, 0);  // previews count up from it
    record->m_soulLv = entry.m_sublimate_lv;
    record->m_ele_awaken = entry.m_ele_awaken;
    if (kind.grades) record->m_grade = std::clamp<int64_t>(entry.m_grade, 0, 3);
    // The limits are renewed once, at the moment the flag turns true. It isn't reset here if later
    // news lacks it.
    if (entry.m_is_rein && !std::exchange(record->m_is_rein, true))
      setLimits(*record, kind.reincarnations.Get(entry.m_id));
    // What the player owns is listed even if the config doesn't show it.
    record->m_isHave = record->m_needShow = true;
    if (!before.m_isHave) {
      // Places may already hold skills of this owner that couldn't be named before; now that its
      // stars are known they can be.
      holdSkillsOf(entry.m_id);
      firstOwned(*record);
    }
    if (!before.m_isHave || !kind.collectedOnce) iochandler::onmsg("checkTuJianTaskActTarget", entry.m_id);
    // A new arrival has had its card from firstOwned, so no second screen follows. The screens
    // below need the kind's own panel to be open, and reincarnation takes precedence over a star
    // that came with it.
    if (!before.m_isHave || !CommonUI::CommonUI_Flag(kind.panel)) continue;
    if (record->m_is_rein != before.m_is_rein)
      CommonArrivedManager::OpenCommonSamsaraPanel({kind.showcase, entry.m_id});
    else if (record->m_starLv > before.m_starLv)
      CommonArrivedManager::OpenCommonArrivedPanel({.kind = kind.showcase, .record = *record});
  }
  // Sent once for the whole message, when the records agree with each other again.
  changed();
}

// The card and the story need the main menu, but kind.owned is called without it. The card comes
// first; if the player had asked for this very one through activate, its screen follows half a
// second later.
void Growth::firstOwned(const GrowthRecord& record) {
  if (CommonUI::CommonUI_Flag("NewMainMenuPanel")) {
    ItemCard::ItemCardPanel({.kind = ItemCard::Card::grown, .id = record.m_cfgId, .of = kind.showcase});
    if (state_->wish.id == record.m_cfgId)
      timer::Delay(0.5, [this, id = record.m_cfgId] {  // unless another player has come by then
        // The exchange empties the wish while handing over its callback, so the same wish can't
        // open the screen twice.
        if (state_->wish.id == id) kind.open(id, 0, 0, std::exchange(state_->wish, {}).back);
      });
    guarded([&] { mayBegin(kind.story); });
  }
  if (kind.owned) kind.owned();
}

void Growth::know(const msg::SpiritNews& news) {
  spirit.know(news.m_spirit);
  changed();
}

// hold stores the entry and so has to stand first in the condition; behind the test of the panel
// it would be skipped whenever that panel is closed.
void Growth::know(const msg::SkillPlaceNews& news) {
  for (const msg::SkillPlaceEntry& entry : news.m_skills)
    if (hold(entry) && CommonUI::CommonUI_Flag(kind.spiritPanel))
      CommonUI::OpenCommonSkillDeblockingPanel(kind.showcase);
  changed();
}

// An index counts the skills that the owner's stars give at that moment. News of a place may come ahead of the
// owner's own; its skill is known once they are here.
bool Growth::hold(msg::SkillPlaceEntry entry) {
  // Type 1 and no skill are what remains if the owner isn't here yet. holdSkillsOf then calls this
  // again once the owner has come.
  entry.m_type = 1;
  if (entry.m_skill_idx) {
    entry.m_skill_id = 0;
    guarded([&] {
      if (auto owner = find(entry.m_id); owner && owner->m_isHave)
        for (const SkillOffer& skill : starSkills(*owner))
          if (skill.index == entry.m_skill_idx) entry.m_type = skill.type, entry.m_skill_id = skill.skill;
    });
  }
  return slots.know(entry);
}
// Repeats the entry of each place that names this owner and a skill index, now that the index can
// be resolved.
void Growth::holdSkillsOf(int64_t owner) {
  // Goes through a copy of the list, because hold writes to the slots while the loop runs.
  for (const SkillSlot& slot : List<SkillSlot>(slots.all()))
    if (slot.owner == owner && slot.m_skill_idx)
      hold({.m_pos = slot.m_pos, .m_id = owner, .m_skill_idx = slot.m_skill_idx});
}

void Growth::know(const msg::GrowthBondNews& news) {
  for (const msg::GrowthBondEntry& entry : news.m_bonds) state_->bonds[entry.m_f_id] = entry.m_f_lv;
  changed();
}
void Growth::know(const msg::GearPlaceNews& news) {
  gear.know(news);
  changed();
}
void Growth::know(const msg::GearNews& news) {
  gear.know(news);
  changed();
}
void Growth::know(const msg::ForgeNews& news) {
  // Positions outside 1 to forgeCount are ignored. What is kept is the id of a record, not of a
  // skill; forged looks the skill up from it.
  for (const msg::ForgeSlot& entry : news.m_skills)
    if (entry.m_pos >= 1 && entry.m_pos <= forgeCount) state_->forged[entry.m_pos] = entry.m_id;
  changed();
}

// Marks one record and clears the others in the same pass, so at most one is in battle. An id that
// isn't listed leaves none marked.
void Growth::battleChanged(int64_t id) {
  for (GrowthRecord& record : *state().all) record.m_isBattle = record.m_cfgId == id;
  changed();
}

// ---- the steps ----

namespace {
std::string needs(std::string_view textKey, auto... numbers) {
  return ScriptCallHost::String(textKey, numbers...);
}
}  // namespace

// The one place that decides about a step; the red points, the automatic runs and raise ask here.
// The cases share a pattern: level and maximum first, an early return if the step is full or its
// row is missing, then the costs, and last either a reason or the permission. A level or grade is
// paid by the row of the present one; stars, breaks, awakenings and souls by the row of the next.
Raise Growth::next(GrowthStep step, const GrowthRecord& record) const {
  const int64_t id = record.m_cfgId;
  switch (step) {
    case level: {
      Raise next{.level = record.m_level, .most = record.m_maxLevel, .exp = record.m_exp};
      auto row = kind.levels.Get(record.m_level);
      auto band = kind.breaks.Get(record.m_breakLv);
      if (!row || !band || next.isFull()) return next;
      next.fullExp = row->Exp;
      // The break is asked for ahead of the player's level. In a band that ends at 20, a record at
      // level 20 needs a break even if the player's level is too low as well.
      if (record.m_level >= band->MaxLv) next.why = needs("GrowthPanel_NeedsBreak", band->MaxLv);
      else if (record.m_level >= PlayerInfo::me().level)
        next.why = needs("GrowthPanel_NeedsPlayerLevel", record.m_level + 1);
      else next.allowed = record.m_isHave;
      // Food is chosen only for a level that may be raised, so a blocked one shows its reason
      // without a meal.
      if (next.allowed) next.food = foodOf(kind.expItems);
      return next;
    }
    case breaks: {
      // Two rows take part: the present band says which level has to be reached and how many
      // breaks there are, the next one holds the price and the spirit's level.
      auto band = kind.breaks.Get(record.m_breakLv), row = kind.breaks.Get(record.m_breakLv + 1);
      Raise next{.level = record.m_breakLv, .most = band ? band->MaxBL : record.m_breakLv};
      if (!band || !row || row->NeedItem.empty() || next.isFull()) return next;
      next.costs = firstCost(row->NeedItem);
      if (record.m_level != band->MaxLv) next.why = needs("GrowthPanel_NeedsLevel", band->MaxLv);
      else if (spirit.level() < row->NeedLv) next.why = needs("GrowthPanel_NeedsSpirit", row->NeedLv);
      else next.allowed = record.m_isHave && record.m_level < record.m_maxLevel;
      return next;
    }
    case star: {
      // For something not yet owned this step is the activation: from 0 to 1, paid by Consume in
      // the base table instead of the table of stars.
      if (!record.m_isHave) {
        auto row = kind.base.Get(id);
        return {
            .most = 1,
            .allowed = row && record.m_needShow && !row->Consume.empty(),  // else nothing leads to it
            .costs = row ? firstCost(row->Consume) : List<Cost>()};
      }
      Raise next{.level = record.m_starLv, .most = record.m_maxStarLv};
      if (next.isFull()) return next;
      auto row = kind.stars.Get(key(id, record.m_starLv + 1));
      if (!row || row->NeedItem.empty()) return next;
      next.costs = firstCost(row->NeedItem);
      // No ownership test is needed here, because the branch above has already returned for what
      // isn't owned.
      next.allowed = true;
      return next;
    }
    case awaken: {
      Raise next{.level = record.m_awakeLv, .most = record.m_maxAwakeLv};
      if (next.isFull()) return next;
      auto row = kind.awakens.Get(key(id, record.m_awakeLv + 1));
      if (!row || row->NeedItem.empty()) return next;
      next.costs = firstCost(row->NeedItem);
      // Enough stars are asked for first. Souls below depend on awakening in the same way, so the
      // steps build on one another.
      if (record.m_starLv < row->NeedLv) next.why = needs("GrowthPanel_NeedsStars", row->NeedLv);
      else next.allowed = record.m_isHave && !GuideManager::IsLock(kind.awakenId);
      return next;
    }
    case soul: {
      Raise next{.level = record.m_soulLv, .most = record.m_maxSoulLv};
      if (next.isFull()) return next;
      auto row = kind.souls.Get(record.m_soulLv + 1);
      if (!row || row->NeedItem.empty()) return next;
      next.costs = firstCost(row->NeedItem);
      if (record.m_awakeLv < row->NeedAwaken) next.why = needs("GrowthPanel_NeedsAwakening", row->NeedAwaken);
      else next.allowed = record.m_isHave && !GuideManager::IsLock(kind.soulId);
      return next;
    }
    case element: {
      // With no element awake, the first is described even if it can't be paid, so a screen has
      // something to show. After that the lowest one that can be woken is returned, or an empty
      // Raise if there is none.
      if (!record.m_ele_awaken) return nextElement(record, 1);
      for (int64_t type = 2; type <= 6; ++type)
        if (Raise next = nextElement(record, type); next.can()) return next;
      return {};
    }
    case grade: {
      if (!canGrade(record)) return {};
      // The maximum comes from the row of the original rarity, the price from the row of the
      // present grade.
      Raise next{
          .level = record.m_grade, .most = kind.grades->Get(key(id, record.m_ssr)).orEmpty().RareTypeLimit};
      auto row = kind.grades->Get(key(id, record.m_grade));
      if (!row || row->NeedItem.empty() || next.isFull()) return next;
      next.costs = {flatCost(row->NeedItem)};
      next.allowed = record.m_isHave;
      return next;
    }
    case reincarnate: {
      Raise next{.level = record.m_is_rein, .most = 1};
      auto row = kind.reincarnations.Get(id);
      if (!row || next.isFull()) return next;
      next.costs = allCosts(row->Consume);
      next.allowed =
          record.m_isHave && anyGroupHolds(row->Condition, [&](int64_t what, int64_t value) {
            // Conditions number these from 1: a condition of kind 1 and value 100 asks for level
            // 100, one of kind 2 for stars. A kind outside 1 to 4 counts as met, so it can't block
            // the step.
            const std::array has{record.m_level, record.m_starLv, record.m_awakeLv, record.m_soulLv};
            return what < 1 || what > std::ssize(has) || has.at(static_cast<size_t>(what - 1)) >= value;
          });
      return next;
    }
    default: return {};
  }
}

Raise Growth::nextElement(const GrowthRecord& record, int64_t type) const {
  constexpr int64_t last = 6, ahead = 0b11111;
  // Element n is bit n - 1 of the mask. With 0b00101 the elements 1 and 3 are awake: shifting by 2
  // leaves 1, so element 3 has level 1 of 1 and is full.
  Raise next{.level = record.m_ele_awaken >> (type - 1) & 1, .most = 1};
  auto row = kind.elements ? kind.elements->Get(key(record.m_ssr + 1, type)) : nullptr;
  if (!row || row->Consume.empty() || next.isFull()) return next;
  next.costs = {flatCost(row->Consume)};
  // The sixth needs the five lower bits set: 0b01111 lacks the fifth and is refused with a reason.
  if (type == last && (record.m_ele_awaken & ahead) != ahead) next.why = needs("GrowthPanel_NeedsElements");
  else next.allowed = record.m_isHave && IsOpenFunction(kind.elementId, kind.elementSwitch);
  return next;
}

bool Growth::canGrade(const GrowthRecord& record) const {
  return kind.grades && kind.base.Get(record.m_cfgId).orEmpty().GradeUpOpen == 1;
}

// The table has a row for each level of a bond, so an id is taken when it is the next one
// expected: 1, 1, 2, 2, 3 gives 1, 2, 3. The ids have to run on from 1, since a gap ends the list.
List<int64_t> Growth::bonds() const {
  List<int64_t> ids;
  for (const GrowthBondRow& row : kind.bonds.rows())
    if (row.ID == ids.size() + 1) ids.push_back(row.ID);
  return ids;
}

// One that can rise by grades counts for each rarity from its own up to its grade.
int64_t Growth::countOf(int64_t rarity) const {
  // A record of rarity 1 that has risen to grade 3 counts for 1, 2 and 3; one that can't rise
  // counts for its own rarity alone.
  return std::ranges::count_if(all(), [&](const GrowthRecord& record) {
    if (!record.m_isHave) return false;
    return record.m_ssr == rarity || (record.m_ssr < rarity && rarity <= record.m_grade && canGrade(record));
  });
}

Raise Growth::nextBond(int64_t bond) const {
  auto level = state_->bonds.find(bond);
  Raise next{.level = level == state_->bonds.end() ? 0 : level->second};
  // The maximum begins at the present level and goes one up when a row for the next exists, so a
  // bond without a further row is full.
  next.most = next.level;
  auto row = kind.bonds.Get(key(bond, next.level + 1));
  if (!row) return next;
  ++next.most;
  // Bond 1 counts rarity 0, bond 2 rarity 1, and so on.
  const int64_t owned = countOf(bond - 1);
  next.allowed = owned >= row->Num;
  if (!next.allowed) next.why = needs("GrowthPanel_NeedsOwned", row->Num, owned);
  return next;
}

// Awakening is subject to a daily mark kept for each record; the other steps show their red point
// as long as they can be taken.
bool Growth::redPoint(GrowthStep step, const GrowthRecord& record) const {
  return next(step, record).can() &&
         (step != awaken || VariantDataSetInfo::IsOneNewDay(str("AwakeAlreadyShowRedPoint", record.m_cfgId)));
}

// Something not owned can be activated and nothing else, so the star step alone is asked.
bool Growth::redPoint(const GrowthRecord& record) const {
  if (!record.m_isHave) return redPoint(star, record);
  return std::ranges::any_of(
      std::array{level, breaks, star, awaken, soul, element, grade, reincarnate},
      [&](GrowthStep step) { return redPoint(step, record); });
}

bool Growth::redPoint() const {
  return std::ranges::any_of(all(), [&](const GrowthRecord& record) { return redPoint(record); }) ||
         std::ranges::any_of(bonds(), [&](int64_t bond) { return nextBond(bond).can(); });
}

// Remembers the request after it has really gone out. The answer to a bond relies on this, as it
// takes the bond and its level from here. False if the kind has no such request or it wasn't sent.
bool Growth::ask(GrowthStep step, const msg::GrowthAsk& ask) {
  auto request = std::ranges::find(kind.requests, step, &GrowthRequest::step);
  if (request == kind.requests.end() || !request->ask(ask)) return false;
  state_->asked = ask;
  return true;
}

// The meal of next becomes the list of costs in the request. The spirit has no record, so it
// supplies its own meal and the id means nothing for it.
bool Growth::raise(GrowthStep step, int64_t id) {
  Meal meal;
  if (step == GrowthStep::spirit) meal = spirit.next().meal();
  else if (auto record = find(id)) meal = next(step, *record).meal();
  msg::GrowthAsk wish{.m_id = id};
  for (const Cost& item : meal.items) wish.m_costs.push_back({item.item, item.count});
  if (!ask(step, wish)) return false;
  // Kept until the answer comes, which tells the player how much experience was gained.
  state_->fed = meal.exp;
  return true;
}

// The wish is noted once the request is out. It ends in firstOwned, when the new record opens its
// screen, or in answered, when the server refuses.
void Growth::activate(int64_t id, Callback<> back) {
  if (raise(star, id)) state_->wish = {id, std::move(back)};
}

// The automatic run works on the chosen record, so choosing another one stops it rather than
// letting it spend on the new choice.
void Growth::choose(int64_t id) {
  if (std::exchange(state_->chosen, id) != id) up.turn(false);
}

namespace {

const Screen<Sections> PWMAssembleGetShowPanel{
    .path = Sections::screen, .name = "PWMAssembleGetShowPanel", .chain = 301, .layer = 2};

// What the bond adds from now on.
void showBond(const GrowthKind& kind, int64_t bond, int64_t level) {
  PropertyList adds;
  for (const auto& pair : kind.bonds.Get(key(bond, level)).orEmpty().AttrAdd)
    adds.add(pair[0], double(pair[1]));
  PWMAssembleGetShowPanel(
      {.title = needs("GrowthPanel_Bond", bond, level),
       .sections = {{.lines = Section::attributes(adds, "+")}}});
}

}  // namespace

// Tells the player how a step went, then lets the automatic run go on or end. The values
// themselves arrive as news through know; here the state is read for the texts. Steps that don't
// belong to a record go to spiritAnswered, and a success is followed by changed in either case.
void Growth::answered(GrowthStep step, const msg::GrowthAnswer& answer) {
  using ScriptCallHost::String;
  const bool isWell = !answer.m_err_code;
  auto tell = [&](std::string_view text, std::string_view sound = {}) {
    succeeded(answer.m_err_code, text, sound);
  };
  switch (step) {
    case level:
      tell(isWell && state_->fed > 0 ? str(String("AutoExport410"), state_->fed) : "", "*jingyanzengjia");
      // Reads what the latest news left in hasRisen.
      if (isWell && state_->hasRisen) tell("AutoExport411", "*yangchengshengji");
      up.answered(isWell);
      break;
    case breaks:
      tell("突破成功！");
      up.answered(isWell);
      break;
    case star:
      // A success for an unknown id ends here, without an event and without changed. A record that
      // stands at star 1 has just been activated, so it gets the other text and sound.
      if (auto record = find(answer.m_id); isWell && !record) return;
      else if (isWell && record->m_starLv == 1) tell("激活成功！", "*yangchengjihuo");
      else tell("升星成功！", "*yangchengshengxin");
      if (isWell) iochandler::onmsg("OnGuardStarChange", answer.m_id);
      else state_->wish = {};
      iochandler::onmsg("ShowFirstPush");
      break;
    case awaken:
      tell(kind.awakened, "*yangchengjuexin");
      if (auto record = find(answer.m_id); isWell && record && CommonUI::CommonUI_Flag(kind.panel))
        celebrateSkill(*record);
      break;
    case soul: tell("炼魂成功！", "*yangchenglianhun"); break;
    case element: tell(answer.m_type == 1 ? "YSJXText015" : "YSJXText016"); break;
    case grade:
    case reincarnate: tell(""); break;
    case GrowthStep::bond:
      tell("羁绊激活成功");
      // The bond and its level come from the remembered request: m_id is the bond, m_num the
      // level.
      if (isWell) showBond(kind, state_->asked.m_id, state_->asked.m_num);
      break;
    default: spiritAnswered(step, answer);
  }
  if (isWell) changed();
}

// Reached through answered, which sends changed afterwards, so nothing here needs to.
void Growth::spiritAnswered(GrowthStep step, const msg::GrowthAnswer& answer) {
  const bool isWell = !answer.m_err_code;
  auto tell = [&](std::string_view text, std::string_view sound = {}) {
    succeeded(answer.m_err_code, text, sound);
  };
  switch (step) {
    case GrowthStep::spirit:
      tell(isWell ? str("经验+", state_->fed) : "", "*jingyanzengjia");
      if (isWell && spirit.hasRisen()) tell(kind.spiritRisen, "*yangchengshengji");
      upSpirit.answered(isWell);
      break;
    case pill: tell("", "*yangchengshengxiaojie"); break;
    case place: tell("AutoExport1167"); break;
    case skill: tell(answer.m_type == 0 ? "AutoExport971" : answer.m_type == 1 ? "AutoExport970" : ""); break;
    case wear: tell("穿戴成功"); break;
    case wearBest: say(isWell ? "AstrolabeText10" : "AutoExport1009"); break;
    case GrowthStep::gear:
      // An attempt on gear can be answered without an error and still fail; m_is_success tells the
      // two apart. The sound of failure covers both ways.
      if (!isWell || !answer.m_is_success) SFXManager::Play2DSound("*qianghuashibai");
      tell(
          answer.m_is_success ? "STRENGTHEN_SUCC" : "AutoExport414",
          answer.m_is_success ? "*qianghuachenggong" : "");
      break;
    case gearBreak: tell("AutoExport415"); break;
    case forge:
      tell(
          ScriptCallHost::String("AutoExport982", answer.m_success_times, answer.m_fail_times),
          "*jinengshengji");
      break;
    case forgePlace: tell("技能格子开启成功"); break;
    default: break;
  }
  if (isWell && (step == wear || step == wearBest)) FunOpenAdvanceNoticeManager::CheckWillOpenFun(true);
}

namespace {
// One column of skills for each grade from 0 to 3. The clamp keeps the index within the four, and
// the reference leads into the row, so it is good as long as the row is.
template <class Row>
const auto& skillsOf(const Row& row, int64_t grade) {
  const std::array ofGrades{&row.Skill, &row.Skill1, &row.Skill2, &row.Skill3};
  return *ofGrades.at(static_cast<size_t>(std::clamp<int64_t>(grade, 0, 3)));
}
}  // namespace

// Hands over the skills at the present star one by one. The index counts from 1 in the order of
// the column, and hold compares it with the index that the server sends, so the order matters.
// Without grades the first column is used.
template <class Each>
void Growth::starSkills(const GrowthRecord& record, Each each) const {
  auto row = kind.stars.Get(key(record.m_cfgId, record.m_starLv));
  if (!row) return;
  int64_t index = 0;
  for (const auto& skill : skillsOf(*row, canGrade(record) ? record.m_grade : 0))
    each(SkillOffer{record.m_cfgId, ++index, skill[0], skill[1], row->SkillLv});
}
List<SkillOffer> Growth::starSkills(const GrowthRecord& record) const {
  List<SkillOffer> all;
  starSkills(record, [&](const SkillOffer& skill) { all.push_back(skill); });
  return all;
}

// Empty if the level has no row or its column holds fewer than a type and a skill.
SkillOffer Growth::awakenedSkill(const GrowthRecord& record) const {
  auto row = kind.awakens.Get(key(record.m_cfgId, record.m_awakeLv));
  if (!row) return {};
  const List<int64_t>& skill = skillsOf(*row, canGrade(record) ? record.m_grade : 0);
  if (skill.size() < 2) return {};
  return {.owner = record.m_cfgId, .type = skill[0], .skill = skill[1], .level = row->SkillLv};
}

SkillOffer Growth::nextAwakenedSkill(const GrowthRecord& record) const {
  const SkillOffer now = awakenedSkill(record);
  // Tries the higher awakenings on a copy: at awakening 2 with a maximum of 5 it looks at 3, 4 and
  // 5 and stops at the first whose skill level is higher.
  for (GrowthRecord later = record; ++later.m_awakeLv <= record.m_maxAwakeLv;)
    if (SkillOffer skill = awakenedSkill(later); skill.level > now.level) return skill;
  return {};
}

// The state before isn't stored, so it is rebuilt by taking one awakening off. That is right only
// while the record already holds the new awakening.
void Growth::celebrateSkill(const GrowthRecord& record) const {
  GrowthRecord before = record;
  --before.m_awakeLv;
  SkillOffer had = awakenedSkill(before), has = awakenedSkill(record);
  const auto shown = kind.showcase;
  // An awakening may leave the skill as it was; then there is nothing to celebrate. A skill that
  // wasn't there before gets the screen for a new one, otherwise old and new are shown side by
  // side.
  if (!has.skill || had.level >= has.level) return;
  if (!had.skill)
    CommonArrivedManager::OpenCommonSkillActivePanel({shown, record.m_cfgId, has.type, has.skill});
  else
    CommonArrivedManager::OpenCommonSkillArrivedPanel(
        {.kind = shown,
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
  for (const auto& pair : column)
    if (std::ranges::find(properties, pair[0], &PropertyList::Property::id) != properties.end())
      properties.add(pair[0], double(pair[1]));
}

// A missing row gives a static empty column, so callers can add the result without a test. Being
// static, it can be returned by reference.
template <class Row>
const Rows& column(Found<Row> row, const Rows Row::*column) {
  static const Rows none{};
  return row ? (*row).*column : none;
}

}  // namespace

// What a single step adds. Level and breaks overlap: breaks contains the base and the level's part
// as well, so the two must not be added together.
PropertyList Growth::attributes(GrowthStep step, const GrowthRecord& record) const {
  const int64_t id = record.m_cfgId;
  PropertyList sum;
  switch (step) {
    case level:
    case breaks:
      add(sum, column(kind.base.Get(id), &GrowthBaseRow::AttrBase));
      // Raises the attributes that the base row lists; one that appears just in the level's row is
      // left out.
      raiseBy(sum, column(kind.levels.Get(record.m_level), &GrowthLevelRow::AttrAdd));
      if (step == breaks) raiseBy(sum, column(kind.breaks.Get(record.m_breakLv), &GrowthBreakRow::Attribute));
      break;
    case star:
      if (auto row = kind.stars.Get(key(id, record.m_starLv))) {
        // A star adds a share, in 1/10000, of what base, level and breaks give: 1200 at 2500 adds
        // 300. The star's own fixed attributes come on top.
        for (auto [attribute, value] : attributes(breaks, record))
          sum.set(attribute, value * double(row->AttrIncrease) / 10000);
        add(sum, row->AttrAdd);
      }
      break;
    case awaken:
      add(sum, column(kind.awakens.Get(key(id, record.m_awakeLv)), &GrowthAwakenRow::AttrAdd));
      break;
    case soul: add(sum, column(kind.souls.Get(record.m_soulLv), &GrowthSublimateRow::AttrAdd)); break;
    case element:
      if (kind.elements && record.m_isHave)
        for (int64_t type = 1; type <= 6; ++type)
          if (record.m_ele_awaken >> (type - 1) & 1)
            add(sum, column(kind.elements->Get(key(record.m_ssr + 1, type)), &GrowthElementRow::AttrAdd));
      break;
    case grade:
      if (canGrade(record))
        add(sum, column(kind.grades->Get(key(id, record.m_grade)), &GrowthGradeRow::AttrAdd));
      break;
    case reincarnate:
      if (record.m_is_rein) add(sum, column(kind.reincarnations.Get(id), &GrowthReincarnationRow::AttrAdd));
      break;
    default: break;
  }
  return sum;
}

PropertyList Growth::attributes(const GrowthRecord& record) const {
  PropertyList sum;
  // `level` is missing on purpose, since breaks already includes it.
  for (GrowthStep step : {breaks, star, awaken, soul, reincarnate, element, grade})
    sum.add(attributes(step, record));
  return sum;
}

// 0 for what isn't owned, which is why sample marks its record as owned.
int64_t Growth::battleValue(const GrowthRecord& record) const {
  return record.m_isHave ? BattleValueManager::GetBattleValue(attributes(record)) : 0;
}

int64_t Growth::baseValue(int64_t id) const {
  PropertyList base;
  add(base, column(kind.base.Get(id), &GrowthBaseRow::AttrBase));
  return BattleValueManager::GetBattleValue(base);
}

PropertyList Growth::soulExtras(const GrowthRecord& record) const {
  PropertyList sum;
  for (const GrowthSublimateRow& row : kind.souls.rows()) {
    // Stops at the first row above the soul level, so the table has to be sorted by ID.
    if (row.ID > record.m_soulLv) break;
    if (!row.ShowAtt.empty()) sum.add(row.ShowAtt[0][0], double(row.ShowAtt[0][1]));
  }
  return sum;
}

// An invented record, owned and otherwise at its defaults, for asking what something would be
// worth. It isn't part of the state.
GrowthRecord Growth::sample(int64_t id) const {
  const int64_t rarity = kind.base.Get(id).orEmpty().RareType;
  return {.m_cfgId = id, .m_ssr = rarity, .m_grade = rarity, .m_isHave = true};
}

int64_t Growth::previewValue(int64_t id) const { return battleValue(sample(id)); }

// Puts a sample at the highest level, break and star and scales its battle value by ValueTips,
// rounded up. The maxima are read from the first row of each table; if one of the rows is missing
// the result is 0.
int64_t Growth::highestValue(int64_t id) const {
  auto row = kind.base.Get(id);
  auto levels = kind.levels.Get(1);
  auto breaks = kind.breaks.Get(1);
  auto stars = kind.stars.Get(key(id, 1));
  if (!row || !levels || !breaks || !stars) return 0;
  GrowthRecord grown = sample(id);
  grown.m_level = levels->MaxLv;
  grown.m_breakLv = breaks->MaxBL;
  grown.m_starLv = stars->StarMax;
  return math::ceil(row->ValueTips * double(battleValue(grown)));
}

// Sums what base and level give, without breaks, over the owned records of one rarity, which is
// the distance of bondId from firstBond. The share is in 1/10000 and floored for each attribute:
// 1234 at 500 gives 61.7, so 61.
PropertyList Growth::bondAttributes(int64_t bondId, double value) const {
  PropertyList sum, share;
  for (const GrowthRecord& record : all())
    if (record.m_isHave && record.m_ssr == bondId - kind.firstBond) sum.add(attributes(level, record));
  for (auto [id, all] : sum) share.set(id, double(math::floor(all * value / 10000)));
  return share;
}

// ---- the skills of the spirit ----

// Stars give several each, or awakening gives one; each hears (offer).
template <class Each>
void Growth::offers(Each each) const {
  // Includes shown records that aren't owned; the callers sort out ownership. A kind with grades
  // takes the skill from awakening, another one takes those of its stars.
  for (const GrowthRecord& record : all()) {
    if (!record.m_needShow) continue;
    if (kind.grades) {
      SkillOffer offer = awakenedSkill(record);
      if (offer.skill) each(record, offer);
    } else starSkills(record, [&](const SkillOffer& offer) { each(record, offer); });
  }
}

List<SkillOffer> Growth::offers() const {
  List<SkillOffer> all;
  offers([&](const GrowthRecord& record, SkillOffer offer) {
    offer.isOwned = record.m_isHave;
    offer.isHeld = slots.positionOf(offer.owner, offer.index);
    all.push_back(offer);
  });
  sortOffers(all);
  return all;
}

// Two reasons for a red point: a place that VIP opens can be opened now, shown by a daily mark, or
// a place is free while an owned skill waits for one. Kinds without grades also ask whether the
// slots take that type of skill.
bool Growth::skillRed() const {
  if (!spirit.isUnlocked()) return false;
  for (const SkillSlot& slot : slots.all())
    if (slots.opensAtVip(slot.m_pos) && slots.canOpen(slot.m_pos) &&
        VariantDataSetInfo::IsOneNewDay(kind.skillMark))
      return true;
  if (!slots.firstFree()) return false;
  bool isWaiting = false;
  offers([&](const GrowthRecord& record, const SkillOffer& offer) {
    // The walk can't be stopped from inside the callback, so the flag keeps its value once it is
    // true.
    isWaiting = isWaiting || (record.m_isHave && !slots.positionOf(offer.owner, offer.index) &&
                              (kind.grades || slots.takes(assemblingType(offer.type, offer.skill))));
  });
  return isWaiting;
}

bool Growth::isForgeOpen(int64_t place) const {
  // Place n is bit n of the mask itself, unlike the elements, which start at bit 0: place 3 is
  // open if the mask contains 8.
  return kind.forgePlaces && place >= 1 && place <= forgeCount && spirit.slotMask() >> place & 1;
}
bool Growth::canOpenForge(int64_t place) const {
  auto row = kind.forgePlaces ? kind.forgePlaces->Get(place) : nullptr;
  return row && !isForgeOpen(place) && row->NeedLv <= spirit.level() && row->VIPLv <= PlayerInfo::me().vip;
}

// The skill is looked up from the record's present awakening, so a forged place follows its owner
// as it grows. An empty place or an unknown record gives an empty offer.
SkillOffer Growth::forged(int64_t place) const {
  auto found = state_->forged.find(place);
  auto record = found == state_->forged.end() ? nullptr : find(found->second);
  return record ? awakenedSkill(*record) : SkillOffer();
}
// An entry whose record is gone or has no skill compares as 0, so ask with a real skill; forgeRed
// rules 0 out beforehand.
bool Growth::isForged(int64_t skill) const {
  return std::ranges::any_of(
      state_->forged, [&](const auto& held) { return forged(held.first).skill == skill; });
}

List<Cost> Growth::forgeCost() const {
  auto row = kind.forgeCosts ? kind.forgeCosts->Get(0) : nullptr;
  return row ? firstCost(row->NeedItem) : List<Cost>();
}

// A place that can be opened shows by a daily mark. Otherwise it takes several things together:
// the forge not looked at yet, an open place still empty, its price at hand, and an owned skill
// that isn't forged so far.
bool Growth::forgeRed() const {
  if (!kind.forgePlaces || !spirit.isUnlocked()) return false;
  int64_t open = 0, filled = 0;
  for (int64_t place = 1; place <= forgeCount; ++place) {
    if (canOpenForge(place) && VariantDataSetInfo::IsOneNewDay(kind.forgeMark)) return true;
    open += isForgeOpen(place);
    filled += forged(place).skill != 0;
  }
  return !state_->hasSeenForge && filled < open && std::ranges::all_of(forgeCost(), &Cost::enough) &&
         std::ranges::any_of(all(), [&](const GrowthRecord& record) {
           const int64_t skill = record.m_isHave ? awakenedSkill(record).skill : 0;
           return skill && !isForged(skill);
         });
}

bool Growth::spiritRed() const { return spirit.redPoint() || gear.redPoint() || skillRed() || forgeRed(); }
