/*
 * Keeps the records of one growing feature in step with the server and answers questions about
 * them. The tables fill the list of records on first use, through state(); each takeNews then
 * stores what has arrived and raises the event `kind.changed`, at which screens and red dots ask
 * again. News of a record can also open a showcase or a card, and can give skills to places of the
 * spirit that were waiting for their owner.
 */
#include "shared/growth/Growth/Growth.h"

#include "core/EventHandler.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/gains/ItemCard.h"
#include "shared/growth/Growable.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using enum GrowthStep;

// The parameter has the same name as the member and is moved from at once, so everything after it
// reads this->kind. The spirit, the gear and the slots are built from that member, which is why it
// is declared ahead of them.
Growth::Growth(GrowthKind kind)
    : kind(std::move(kind)),
      spirit(this->kind.spirit),
      gear(this->kind.gear, spirit),
      slots(this->kind.slots, this->kind.skillPlaces),
      up(0.3,
         [this] {
           // A breakthrough is tried only when no level can be raised.
           for (GrowthStep step : {level, breaks})
             if (const Raise nextRaise = nextFed(step, state_->chosen); nextRaise.canStart()) {
               // `nextRaise` was worked out before the request, so AutoRaise gets the costs of the
               // step that was just asked for, not of the one after it.
               raise(step, state_->chosen);
               return nextRaise;
             }
           return Raise();
         }),
      upSpirit(
          0.3,
          [this] {
            const Raise nextRaise = spirit.nextRaise();
            if (!nextRaise.canStart()) return Raise();
            raise(GrowthStep::spirit, 0);
            return nextRaise;
          }),
      entry_(
          {.name = this->kind.button,
           .gate = {this->kind.functionId},
           .red =
               [this] {
                 return hasRedPoint() || spiritIsRed() || (this->kind.alsoRed && this->kind.alsoRed());
               },
           .press = [this] { open(); }}),
      grown_(growableOf(*this)),
      hint_(hintOf(*this)),
      pushed_(pushedOf(*this)),
      records_(
          this->kind.panel, recordsPage,
          {.name = "GrowthPanel_Grow",
           .show = [this](int64_t id, int64_t tab) { this->kind.records.Open({id, tab}); },
           .hide = [this] { this->kind.records.Hide(); },
           .redPoint = [this] { return hasRedPoint(); }}),
      companion_(
          this->kind.panel, spiritPage,
          {.name = "GrowthPanel_Spirit",
           .show = [this](int64_t, int64_t tab) { this->kind.companion.Open(tab); },
           .hide = [this] { this->kind.companion.Hide(); },
           .functionId = this->kind.spirit.functionId,
           .redPoint = [this] { return spiritIsRed(); }}) {}

// Whatever is registered here has to be unregistered in unreg() as well.
void Growth::reg() {
  kind.news.reg();
  for (const GrowthRequest& request : kind.requests) request.answer.reg();
}
void Growth::unreg() {
  kind.news.unreg();
  for (const GrowthRequest& request : kind.requests) request.answer.unreg();
}
void Growth::emitChanged() const { eventHub::emit(kind.changed); }
void Growth::open(int64_t id, int64_t page, int64_t tab, Callback<> back) const {
  if (!isOpen(page, tab)) return back();  // the caller's screen is closed by now
  kind.panel.Open(page, std::move(back), id, tab);
}
// A new player level raises the event too, although no record has changed by it.
static const EventHandler levelUp{PlayerInfo::levelled, [] {
                                    for (const Growable* kind : Growable::all())
                                      if (kind->definition.growth)
                                        guarded([&] { kind->definition.growth->emitChanged(); });
                                  }};

// ---- the records ----

namespace {

// The list has one limit for before the reincarnation, and one for after it.
int64_t limit(const List<int64_t>& limits, bool isReincarnated) {
  // With {100, 200} the limit is 100 before reincarnation and 200 after it; with {100} alone it is
  // 0 after it.
  const int64_t place = isReincarnated ? 1 : 0;
  return place < limits.size() ? limits[place] : 0;
}

void setLimits(GrowthRecord& record, LookupResult<GrowthReincarnationRow> row) {
  if (!row) return;
  record.m_maxLevel = limit(row->LevelMax, record.m_is_rein);
  record.m_maxStarLv = limit(row->StarMax, record.m_is_rein);
  record.m_maxAwakeLv = limit(row->AwakenMax, record.m_is_rein);
}

}  // namespace

// Later calls return at once, since `all` has a value by then. A row that isListed refuses gets no
// record, so findRecord returns null for its id.
GrowthState& Growth::state() const {
  GrowthState& state = *state_;
  if (state.all) return state;
  state.all.emplace();
  // Row 1 sets the soul limit for all records; without that row it is 50.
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
    // The size before the push is the position that the new record gets, so this has to come
    // first.
    state.places.emplace(row.ID, state.all->size());
    state.all->push_back(record);
  }
  return state;
}

GrowthRecord* Growth::findRecord(int64_t id) const {
  GrowthState& now = state();
  auto place = lookUp(now.places, id);
  return place ? &(*now.all)[*place] : nullptr;
}

const List<GrowthRecord>& Growth::all() const { return *state().all; }
LookupResult<GrowthRecord> Growth::find(int64_t id) const { return findRecord(id); }

bool Growth::isOwned(int64_t id) const {
  auto record = find(id);
  return record && record->m_isHave;
}

// False for an id that has no record.
bool Growth::isMaxStar(int64_t id) const {
  auto record = find(id);
  return record && record->m_starLv >= record->m_maxStarLv;
}

List<int64_t> Growth::listed() const {
  // First the one in battle, then the player's others, the best first, then those that the player doesn't
  // own, the easiest to get first.
  using Rank = std::tuple<bool, bool, int64_t, int64_t, int64_t>;
  // Ranks sort upwards and false comes before true, hence the negations. Owned records of rarity 3
  // and 1 rank as -3 and -1, so the higher comes first; those not owned rank as 1 and 3, so the
  // lower does. Levels count only among owned ones, and OrderId decides between equals.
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
  // Stable, so records with equal ranks keep the order of the table.
  std::ranges::stable_sort(ranked, {}, &std::pair<Rank, int64_t>::first);
  List<int64_t> ids;
  for (const auto& [rank, id] : ranked) ids.push_back(id);
  return ids;
}

// Because of the order of listed(), this is the one in battle if it is owned and shown, or else
// the one of the highest rarity.
int64_t Growth::firstOwned() const {
  for (int64_t id : listed())
    if (isOwned(id)) return id;
  return 0;
}

std::string Growth::badge(const GrowthRecord& record) const {
  constexpr std::string_view letters[] = {"A", "S", "SS", "SSS"};
  const int64_t rarity = this->rarity(record);
  // Rarity 0 gives "A" and 3 gives "SSS"; a rarity outside that range gives an empty path.
  return rarity >= 0 && rarity < std::ssize(letters) ? str(kind.badges, letters[rarity]) : "";
}

LookupResult<GrowthGradeRow> Growth::gradeOf(const GrowthRecord& record) const {
  // kind.grades can be null, so canGrade has to be asked before it is read. Callers fall back on
  // the record's own data when they get no row.
  return canGrade(record) ? kind.grades->Get(key(record.m_cfgId, record.m_grade)) : nullptr;
}
std::string Growth::picture(const GrowthRecord& record) const {
  auto grade = gradeOf(record);
  return "Textures/png/itemicon/" +
         (grade ? grade->HeadPic : kind.base.Get(record.m_cfgId).orEmpty().HeadPic);
}
int64_t Growth::lookId(const GrowthRecord& record) const {
  auto grade = gradeOf(record);
  return grade ? grade->UpID : record.m_cfgId;
}

int64_t Growth::countStars(int64_t rarity) const {
  int64_t stars = 0;
  // Where the feature has grades, stars count towards the record's present grade, not its original
  // rarity.
  for (const GrowthRecord& record : all())
    if (record.m_isHave && this->rarity(record) == rarity) stars += record.m_starLv;
  return stars;
}

double Growth::progress(const GrowthRecord& record) const {
  // The price of star 1 is what unlocking costs. An owned record gives 1, and one without a price
  // gives 0. With 15 of 60 pieces the result is 0.25; a count of 0 passes enough(), so nothing is
  // divided by it.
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
    // The notice is asked only about a function that is locked for GuideManager, and it tells the
    // player if the answer is no.
    return !GuideManager::isLocked(functionId) || CommonNotice::isOpenOrSays(functionId);
  };
  auto allows = [&](const GrowthKind::Lock& lock) {
    // A lock with tab 0 holds for the whole page, one with a tab only for that tab. Asking for tab
    // 0 therefore passes the locks of single tabs.
    return lock.page != page || (lock.tab && lock.tab != tab) || isOpen(lock.functionId);
  };
  const GrowthKind::Lock usual[]{
      {recordsPage, awakeningTab, kind.awakenId},
      {recordsPage, soulTab, kind.soulId},
      {spiritPage, 0, kind.spirit.functionId},
      {spiritPage, gearTab, kind.gear.functionId}};
  // The checks stop at the first refusal, so the player isn't told of several locks at once.
  return isOpen(kind.functionId) && std::ranges::all_of(usual, allows) &&
         std::ranges::all_of(kind.locks, allows);
}

void Growth::takeNews(const msg::GrowthNews& news) {
  for (const msg::GrowthEntry& entry : news.m_list) {
    GrowthRecord* record = findRecord(entry.m_id);
    if (!record) {
      // An unknown id is logged and skipped, and the remaining entries still count.
      printError(str(kind.unknown, entry.m_id));
      continue;
    }
    // A copy, because the record is overwritten below, and the showcases depend on what it was
    // like before.
    const GrowthRecord before = *record;
    state_->hasRisen = entry.m_level > record->m_level;
    record->m_level = entry.m_level;
    record->m_exp = entry.m_exp;
    record->m_breakLv = entry.m_break_lv;
    record->m_starLv = entry.m_star;
    // Previews add to it, so it mustn't be below 0.
    record->m_awakeLv = std::max<int64_t>(entry.m_awaken_lv, 0);
    record->m_soulLv = entry.m_sublimate_lv;
    record->m_ele_awaken = entry.m_ele_awaken;
    // Keeps the grade within the four rarities that badge() has letters for.
    if (kind.grades) record->m_grade = std::clamp<int64_t>(entry.m_grade, 0, 3);
    // The flag only ever goes from false to true here. It is set before setLimits runs, which
    // picks the limits by it.
    if (entry.m_is_rein && !std::exchange(record->m_is_rein, true))
      setLimits(*record, kind.reincarnations.Get(entry.m_id));
    // An owned record is shown even if its row isn't marked as open.
    record->m_isHave = record->m_needShow = true;
    if (!before.m_isHave) {
      // Places may have been waiting for this owner. This has to follow the lines above, since the
      // skills depend on its star and on m_isHave.
      updateSkillsOf(entry.m_id);
      celebrateNew(*record);
    }
    if (!before.m_isHave || !kind.collectedOnce) eventHub::emit("checkTuJianTaskActTarget", entry.m_id);
    // A new record has its own celebration, so the showcases are for ones already owned, and only
    // while their screen is seen. Reincarnation goes before a new star if both arrive together.
    if (!before.m_isHave || !CommonUI::isScreenSeen(kind.records.name)) continue;
    if (record->m_is_rein != before.m_is_rein)
      GrowthShowcaseManager::ReincarnationShowcasePanel.Open({kind.number, entry.m_id});
    else if (record->m_starLv > before.m_starLv)
      GrowthShowcaseManager::GrowthShowcasePanel.Open({.kind = kind.number, .record = *record});
  }
  // Raised once, after all entries, so that listeners find the whole news stored.
  emitChanged();
}

void Growth::celebrateNew(const GrowthRecord& record) {
  // Without the main menu there is no card and no story, and a wish stays as it is; onGained runs
  // in either case.
  if (CommonUI::isScreenSeen("NewMainMenuPanel")) {
    ItemCard::ItemCardPanel.Open(
        {.kind = ItemCard::Card::grown, .id = record.m_cfgId, .whatGrows = kind.number});
    if (state_->wish.id == record.m_cfgId)
      timer::delay(0.5, [this, id = record.m_cfgId] {
        if (state_->wish.id != id) return;  // the player has logged out, or waits for another one
        // The wish is cleared before the screen opens, so it is fulfilled only once. If the
        // records are already on screen, `back` is dropped.
        const auto back = std::exchange(state_->wish, {}).back;
        if (!CommonUI::isScreenSeen(kind.records.name)) open(id, 0, 0, back);
      });
    guarded([&] { offerStory(kind.story); });
  }
  if (kind.onGained) kind.onGained();
}

void Growth::takeNews(const msg::SpiritNews& news) {
  spirit.takeNews(news.m_spirit);
  emitChanged();
}

void Growth::takeNews(const msg::SkillPlaceNews& news) {
  for (const msg::SkillPlaceEntry& entry : news.m_skills)
    if (updateSkillPlace(entry) && CommonUI::isScreenSeen(kind.companion.name))
      CommonUI::SkillPlaceOpenedPanel.Open(kind.number);
  emitChanged();
}

// m_skill_idx is the position among the skills that the owner has from its stars by now. The news of a place
// may come before that of its owner. Then the place has no skill until updateSkillsOf runs.
bool Growth::updateSkillPlace(msg::SkillPlaceEntry entry) {
  entry.m_type = 1;
  if (entry.m_skill_idx) {
    // Cleared first, so that a place whose skill can't be found stays empty. Once the owner is
    // known, index 2 takes the skill whose own index is 2. An entry without an index skips this
    // and keeps the id it came with.
    entry.m_skill_id = 0;
    guarded([&] {
      if (auto owner = find(entry.m_id); owner && owner->m_isHave)
        for (const SkillOffer& skill : starSkills(*owner))
          if (skill.index == entry.m_skill_idx) {
            entry.m_type = skill.type;
            entry.m_skill_id = skill.skill;
          }
    });
  }
  return slots.takeNews(entry);
}
void Growth::updateSkillsOf(int64_t owner) {
  // Goes through a copy, because updateSkillPlace passes news to the same slots during the loop.
  for (const SkillSlot& slot : List<SkillSlot>(slots.all()))
    if (slot.owner == owner && slot.m_skill_idx)
      updateSkillPlace({.m_pos = slot.m_pos, .m_id = owner, .m_skill_idx = slot.m_skill_idx});
}

void Growth::takeNews(const msg::GrowthBondNews& news) {
  // Bonds that the news doesn't mention keep their level.
  for (const msg::GrowthBondEntry& entry : news.m_bonds) state_->bonds[entry.m_f_id] = entry.m_f_lv;
  emitChanged();
}
void Growth::takeNews(const msg::GearPlaceNews& news) {
  gear.takeNews(news);
  emitChanged();
}
void Growth::takeNews(const msg::GearNews& news) {
  gear.takeNews(news);
  emitChanged();
}
void Growth::takeNews(const msg::ForgeNews& news) {
  // Places run from 1 to forgeCount; entries for others are ignored.
  for (const msg::ForgeSlot& entry : news.m_skills)
    if (entry.m_pos >= 1 && entry.m_pos <= forgeCount) state_->forged[entry.m_pos] = entry.m_id;
  emitChanged();
}

void Growth::setInBattle(int64_t id) {
  // One pass sets the new one and clears the one before, so at most one record is in battle.
  for (GrowthRecord& record : *state().all) record.m_isBattle = record.m_cfgId == id;
  emitChanged();
}

}  // namespace layer
