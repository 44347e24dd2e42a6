/*
 * Keeps the points and stars the player has put into the talents of their kind, and works out from
 * the tables what can be raised next and what it gives. The server's info and update messages fill
 * the state and call tellChange; the replies to requests only report how they went. Talents, their
 * levels and their conditions are looked up in the tree of ownKind(), so the numbers in the state
 * hold for that kind alone. nextPoint and nextStar join all of this into one answer for the panels
 * and red points.
 */
#include <map>

#include "config/columns.h"
#include "core/anyOf.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/seats/SeatManagerPrivate.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"

namespace layer {

using ScriptCallHost::phrase;

// The talents of the player's kind of god.
namespace SeatManager {
namespace {

constexpr ServerValue earnedPoints{valueOfPlayer, 184};
// The total of earned points comes apart from the talent messages, and free points depend on it,
// so its arrival must tell a change too.
const HearsServerValue pointsCame{earnedPoints.type, earnedPoints.index, tellChange};

// Stars have table rows of their own. A talent of type withStars names such a row in StarNum, and
// that row has the type starsOfAnother.
enum TalentType { withStars = 1, starsOfAnother = 3 };
enum Condition { talentReached = 4, stepReached = 5 };

struct State {
  int64_t usedPoints = 0, resets = 0;
  std::map<int64_t, msg::DivineTalent> talents;  // the server may tell them before the kind
};
AccountState<State> state;

void GS2U_divine_talent_info(const msg::GS2U_divine_talent_info& all) {
  state->usedPoints = all.m_used_point;
  state->resets = all.m_reset_times;
  // The message holds the full list, so talents missing from it, as after a reset, must not
  // linger.
  state->talents.clear();
  for (const auto& talent : all.m_info_list) state->talents[talent.m_id] = talent;
  tellChange();
}
void GS2U_divine_update_talent_point(const msg::GS2U_divine_update_talent_point& news) {
  state->usedPoints = news.m_used_point;
  // Makes the entry if this is the talent's first point, and leaves its stars alone.
  state->talents[news.m_id].m_point = news.m_point;
  tellChange();
}
void GS2U_divine_update_talent_star(const msg::GS2U_divine_update_talent_star& news) {
  state->talents[news.m_id].m_star = news.m_star;
  tellChange();
}

void GS2U_divine_talent_add_point_ret(const msg::GS2U_divine_talent_add_point_ret& reply) {
  // The progress isn't touched here; it changes with the update messages.
  succeeded(reply.m_err_code, "SkillTalent_NewDesc43");
}
void GS2U_divine_talent_add_star_ret(const msg::GS2U_divine_talent_add_star_ret& reply) {
  succeeded(reply.m_err_code, "Sb_text70");
}
void GS2U_divine_talent_reset_ret(const msg::GS2U_divine_talent_reset_ret& reply) {
  succeeded(reply.m_err_code, "ZSDT_Text1");
}

const Handlers handlers{GS2U_divine_talent_info,         GS2U_divine_update_talent_point,
                        GS2U_divine_update_talent_star,  GS2U_divine_talent_add_point_ret,
                        GS2U_divine_talent_add_star_ret, GS2U_divine_talent_reset_ret};

int64_t treeOf(int64_t kind) { return GodSystemData.Get(kind).orEmpty().GeniusID; }
LookupResult<GeniusBaseRow> talentRow(int64_t talent) {
  return GeniusBaseData.Get(key(treeOf(ownKind()), talent));
}
msg::DivineTalent progressOf(int64_t talent) { return valueAt(state->talents, talent); }
int64_t levelOf(const GeniusBaseRow& talent) {
  // The level of a star row is kept as m_star of the talent that owns it. If talent 5 has StarNum
  // 25, the level of 25 is the number of stars on 5. A star row without an owner has level 0.
  if (talent.Type != starsOfAnother) return progressOf(talent.Num).m_point;
  for (const auto& row : GeniusBaseData.rows())
    if (row.ID == talent.ID && row.Type == withStars && row.StarNum == talent.Num)
      return progressOf(row.Num).m_star;
  return 0;
}
// Steps count from 1, so 0 matches none of them and the talent isn't listed.
int64_t stepOf(const GeniusBaseRow& talent) { return talent.ShowSeat.empty() ? 0 : talent.ShowSeat[0]; }
// A lower number is a higher step: a player at step 2 meets a need for 3 but not for 1. Without a
// step they meet none.
bool holdsStep(int64_t step) { return ownStep() && ownStep() <= step; }

struct Need {
  int64_t kind, stepOrTalent, level;
};
// Each row needs two columns at least. The third, the level, counts as 0 if it is left out.
Need asNeed(const List<int64_t>& row) { return {row[0], row[1], row.size() > 2 ? row[2] : 0}; }

// The key of the text for the first condition that doesn't hold; empty: all hold.
std::string_view whatLacks(const Rows& conditions) {
  for (const auto& row : conditions) {
    // Read as {4, 7, 3}: talent 7 must have reached level 3. {5, 2} asks for step 2 or higher. The
    // rows are tried in order, so the first one that fails gives the text.
    const auto [kind, stepOrTalent, level] = asNeed(row);
    if (kind == stepReached && !holdsStep(stepOrTalent)) return "ZSDT_Text45";
    if (kind != talentReached) continue;
    const auto talent = talentRow(stepOrTalent);
    // A talent that isn't in the player's tree counts as a condition that fails.
    if (!talent || levelOf(*talent) < level)
      return talent.orEmpty().Type == starsOfAnother ? "ZSDT_Text43" : "ZSDT_Text44";
  }
  return {};
}

Raise nextRaise(const GeniusBaseRow& talent) {
  const int64_t level = levelOf(talent);
  const bool takesPoints = talent.Type != starsOfAnother;
  // The row of the present level holds the conditions and the price of the next one. If there is
  // no such row, no raise is allowed.
  const auto row = GeniusLvData.Get(key(talent.ID, talent.Num, level));
  // Missing points are told before any condition. Star rows skip that test, as they cost items
  // instead.
  const std::string_view lacks =
      takesPoints && freePoints() <= 0 ? "SkillTalent_NewDesc42" : whatLacks(row.orEmpty().Condition);
  return {
      .level = level,
      .most = talent.MaxLv,
      .allowed = row && lacks.empty(),
      .costs = takesPoints ? List<Cost>{} : allCosts(row.orEmpty().GodStarNeed),
      .why = lacks.empty() ? "" : phrase(lacks)};
}

}  // namespace

void forgetTalents() { state->talents.clear(); }

int64_t freePoints() { return earnedPoints() - state->usedPoints; }
List<int64_t> talents(int64_t kind, int64_t step) {
  List<int64_t> numbers;
  // Star rows are left out because their stars show on the talent that owns them.
  for (const auto& talent : GeniusBaseData.rows())
    if (talent.ID == treeOf(kind) && talent.Type != starsOfAnother && stepOf(talent) == step)
      numbers.push_back(talent.Num);
  return numbers;
}
bool isUnlocked(int64_t talent) {
  const auto row = talentRow(talent);
  return row && whatLacks(row->Condition).empty();
}
static Raise onceUnlocked(int64_t talent, Raise next) {
  // The talent's own condition comes on top of the one for the level. For stars too it is the
  // owner's condition that counts, as nextStar passes the owner here.
  const std::string_view lacks = whatLacks(talentRow(talent).orEmpty().Condition);
  if (!lacks.empty()) {
    next.allowed = false;
    // A reason found earlier, such as missing points, stays.
    if (next.why.empty()) next.why = phrase(lacks);
  }
  return next;
}
Raise nextPoint(int64_t talent) {
  const auto row = talentRow(talent);
  return row && row->Type != starsOfAnother ? onceUnlocked(talent, nextRaise(*row)) : Raise();
}
bool hasStars(int64_t talent) {
  const auto row = talentRow(talent);
  // Checks both ends of the link, so nextStar can follow StarNum without a further test.
  return row && row->Type == withStars && talentRow(row->StarNum).orEmpty().Type == starsOfAnother;
}
Raise nextStar(int64_t talent) {
  return hasStars(talent) ? onceUnlocked(talent, nextRaise(*talentRow(talentRow(talent)->StarNum))) : Raise();
}

List<Section::Line> talentEffects(int64_t talent, int64_t points, int64_t stars) {
  using Row = GeniusLvRow;
  // Each career has its own pair of columns, for skills and for buffs. A career that isn't listed
  // gets no lines.
  static const std::map<int64_t, std::pair<Rows Row::*, Rows Row::*>> careers{
      {1004, {&Row::Skill1004, &Row::BuffCorr1004}},
      {1005, {&Row::Skill1005, &Row::BuffCorr1005}},
      {1006, {&Row::Skill1006, &Row::BuffCorr1006}},
      {1007, {&Row::Skill1007, &Row::BuffCorr1007}}};
  const auto mine = lookUp(careers, PlayerInfo::me().career);
  List<Section::Line> lines;
  auto add = [&](int64_t number, int64_t level) {
    const auto row = GeniusLvData.Get(key(treeOf(ownKind()), number, level));
    if (!row || !mine) return;
    for (const auto& [kind, skill] : rowsOf<2>((*row).*mine->first))
      lines.push_back({.text = skillName({.type = kind, .skill = skill}), .skillKind = kind, .skill = skill});
    // Only the third column, the buff, goes into the line.
    for (const auto& [first, second, buff] : rowsOf<3>((*row).*mine->second))
      lines.push_back(
          {.text = phrase(BuffBaseData.Get(buff).orEmpty().Name),
           .skillKind = ItemDisplay::buff,
           .skill = buff});
  };
  add(talent, points);
  // Star effects come from the star row at level `stars` and follow those of the points.
  if (hasStars(talent)) add(talentRow(talent)->StarNum, stars);
  return lines;
}

void addPoint(int64_t talent) { send(msg::U2GS_divine_talent_add_point{talent, 1}); }
void addStar(int64_t talent) { send(msg::U2GS_divine_talent_add_star{talent, 1}); }
void resetPoints() {
  // With no points used there is nothing to take back, so the player isn't asked.
  if (state->usedPoints == 0) return say("DWZD_Text59");
  CommonNotice::askToConfirm(
      phrase("DivineSeats_AskReset", state->resets), [] { send(msg::U2GS_divine_talent_reset{}); });
}

bool areTalentsRed() {
  return ownKind() && areTalentsOpen() &&
         anyOf(GeniusBaseData.rows(), [tree = treeOf(ownKind())](const auto& talent) {
           return talent.ID == tree && talent.Type != starsOfAnother &&
                  (nextPoint(talent.Num).can() || nextStar(talent.Num).can());
         });
}

}  // namespace SeatManager
}  // namespace layer
