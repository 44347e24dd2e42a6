/*
 * Lists the skills of one bloodline and shows the details of the chosen one, with its price and a
 * button to learn or raise it. place_ holds the choice, and 0 closes the details. stateOf()
 * derives one of four states from the skill's level, and the texts, prices and buttons follow from
 * it at each redraw. grow() only sends the request; the panel hears the answer, redraws and calls
 * celebrate() for a raised skill.
 */
#include "features/bloodlines/BloodlineSkillsPage.h"

#include "config/columns.h"
#include "core/lookUp.h"
#include "features/bloodlines/BloodlineManager.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "schema/Skill.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Markup.h"
#include "shared/models/ModelManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BloodlineManager;
using ScriptCallHost::phrase;

namespace {

// Type 1 has its texts in one skill table and all other types in another; cooldown() makes the
// same division.
std::string description(const SkillOffer& skill) {
  return skill.type == 1 ? ScriptCallHost::GetSkillSkillInfoString(skill.skill, skill.level)
                         : ScriptCallHost::GetSkillCorrSkillInfoString(skill.skill, skill.level);
}
std::string cooldown(const SkillOffer& skill) {
  enum { milliseconds = 1, times = 3 };
  const auto& cooldown = skill.type == 1 ? SkillBaseData.Get(skill.skill).orEmpty().CDPara
                                         : SkillCorrData.Get(skill.skill).orEmpty().CDPara;
  // The highest index read is 3, so a shorter list gives no text, and neither does a count below
  // 1.
  if (cooldown.size() <= times || cooldown[times] < 1) return "";
  const int64_t time = cooldown[milliseconds];
  // Whole seconds are divided as integers and so carry no decimals: 8000 gives 8, while 1500 gives
  // 1.5. With a count of 2 the text names both the count and the seconds.
  const std::string seconds =
      Markup::inBrightGreen(time % 1000 ? str(double(time) / 1000) : str(time / 1000));
  return cooldown[times] > 1 ? phrase("AutoExport888", Markup::inBrightGreen(cooldown[times]), seconds)
                             : phrase("AutoExport518", seconds);
}

}  // namespace

Controls BloodlineSkillsPage::controls() {
  // This builds a condition that holds in any of the given states. It looks at place_ when it is
  // called, not when the controls are set up.
  auto atState = [this](auto... states) {
    return [=, this] { return ((stateOf(place_) == states) || ...); };
  };
  // The same text functions serve both columns, once with the skill as it is and once a level
  // ahead.
  auto now = [this](auto text) { return [=, this] { return text(skill()); }; };
  auto next = [this](auto text) { return [=, this] { return text(skill(1)); }; };
  return {
      {"Title", label("XMText003")},
      {"List", copies("Skill", &BloodlineSkillsPage::places, &BloodlineSkillsPage::draw)},
      {"Detail", showsWhile([this] { return place_ != 0; })},
      {"Detail/Btn_Quit", quits([this] { choose(0); })},
      {"Detail/Icon",
       Trait{
           .draw =
               [this](Node icon) {
                 // The comparison below relies on the order in which State declares its values, so
                 // a new state has to be put in with care.
                 const State state = stateOf(place_);
                 ItemDisplay::showSkill(
                     icon, {.type = skill().type,
                            .id = skill().skill,
                            .isDark = state <= learnable,
                            .isLocked = state == locked});
               }}},
      {"Detail/Name", says(&BloodlineSkillsPage::name)},
      {"Detail/Now/Title", says(&BloodlineSkillsPage::title)},
      {"Detail/Now/Text", says(now(description))},
      {"Detail/Now/Cooldown", says(now(cooldown))},
      {"Detail/Next", showsWhile(atState(learnt))},
      {"Detail/Next/Title", says([this] { return str(phrase("LHSDText40"), "  Lv.", skill(1).level); })},
      {"Detail/Next/Text", says(next(description))},
      {"Detail/Next/Cooldown", says(next(cooldown))},
      {"Detail/Top", label("XMText008"), showsWhile(atState(full))},
      {"Detail/Condition", says(&BloodlineSkillsPage::condition)},
      {"Detail/Cost", showsWhile(atState(locked, learnable, learnt))},
      {"Detail/Cost/Title", says([this] {
         // The title follows the state: a condition while locked, then the price of learning, then
         // that of raising.
         const State state = stateOf(place_);
         return phrase(
             state == locked      ? "TianFu_text6"
             : state == learnable ? "AutoExport1175"
                                  : "AutoExport621");
       })},
      {"Detail/Cost/Items",
       costs([this] { return nextSkill(id_, place_).costs; }, [this] { return wayBackTo(id_); })},
      {"Detail/Btn_Up", press(&BloodlineSkillsPage::grow), showsWhile(atState(learnable, learnt)),
       redPoint([this] { return nextSkill(id_, place_).can(); })},
      {"Detail/Btn_Up/Text",
       says([this] { return phrase(stateOf(place_) == learnable ? "XMText014" : "Hallows_Desc14"); })},
  };
}

void BloodlineSkillsPage::show(int64_t id) {
  // A place number means something only within its bloodline, so the details close when another
  // one is shown. Showing the same one again keeps them open.
  if (id != id_) place_ = 0;
  id_ = id;
  redraw();
}
void BloodlineSkillsPage::celebrate() { celebration_.play("Prefabs/VFX/UI/Fx_UI_shengji_success", root()); }
void BloodlineSkillsPage::disable() {
  glows_.end();
  celebration_.end();
}

List<BloodlineSkillsPage::Place> BloodlineSkillsPage::places() const {
  List<Place> places;
  // The table pairs a place with the level that opens it, but players are told the step. If level
  // 11 belongs to step 3, opensAt is 3.
  for (const auto& [place, level] : rowsOf<2>(BloodLlineageBaseData.Get(id_).orEmpty().Skill))
    places.push_back({place, levelRow(id_, level).Step});
  return places;
}
BloodlineSkillsPage::State BloodlineSkillsPage::stateOf(int64_t place) const {
  const auto level = skillLevel(id_, place);
  // Fullness is tested before the level, or a skill at its highest level would be reported as
  // merely learnt. Of the rest, level 0 can be learnt and anything above it is learnt.
  return !level ? locked : nextSkill(id_, place).isFull() ? full : *level ? learnt : learnable;
}
SkillOffer BloodlineSkillsPage::skill(int64_t levelsAhead) const {
  // A locked skill counts as level 0, so skill(1) is its first level.
  return skillAt(id_, place_, skillLevel(id_, place_).value_or(0) + levelsAhead);
}

void BloodlineSkillsPage::draw(Node button, const Place& place) {
  const State state = stateOf(place.number);
  const int64_t level = skillLevel(id_, place.number).value_or(0);
  const SkillOffer shown = skillAt(id_, place.number, level);
  button.child("State").setText(
      state == locked      ? Markup::inRed(phrase("XMText034", place.opensAt))
      : state == full      ? Markup::inGreen(phrase("AutoExport1756"))
      : state == learnable ? Markup::inGreen(phrase("XMText013"))
                           : Markup::inGreen(str("Lv.", level)));
  ItemDisplay::showSkill(
      button.child("Icon"), {.type = shown.type,
                             .id = shown.skill,
                             .press = whileHere([=, this] {
                               // Looking at a skill ends automatic feeding, as opening the other
                               // panels does.
                               autoFeeding.turn(false);
                               choose(place.number);
                             }),
                             .isDark = state <= learnable,
                             .isLocked = state == locked});
  button.child("Chosen").setActive(place.number == place_);
  // The same test lights the button in the details, so the list and the details agree.
  const bool isRed = nextSkill(id_, place.number).can();
  button.setRedPoint(isRed);
  glows_.keep(button.child("Icon"), isRed ? "Prefabs/VFX/UI/Fx_UI_chongwuhuanxingguang" : "");
}
void BloodlineSkillsPage::choose(int64_t place) {
  place_ = place;
  redraw();
}

std::string BloodlineSkillsPage::name() const {
  const std::string name = skillName(skill());
  // Locked and learnable skills carry their state in place of a level, which would be 0.
  switch (stateOf(place_)) {
    case locked: return str(name, " (", phrase("GSSZ_text34"), ")");
    case learnable: return str(name, " (", phrase("XMText015"), ")");
    case full: return phrase("{0}{1}", name, str("(", phrase("AutoExport1756"), ")"));
    default: return phrase("{0}{1}", name, str("Lv.", skill().level));
  }
}
std::string BloodlineSkillsPage::title() const {
  switch (stateOf(place_)) {
    case locked:
    // Level 1 is written out because skill().level is still 0 before the skill is learnt.
    case learnable: return str(phrase("Sb_text28"), "  Lv.1");
    case full: return str(phrase("GhostDes7"), " (", phrase("AutoExport1756"), ")");
    default: return str(phrase("GhostDes7"), "  Lv.", skill().level);
  }
}
std::string BloodlineSkillsPage::condition() const {
  if (stateOf(place_) != locked) return "";
  const auto all = places();
  // The step is taken from places(), so it matches the one in the list. If the place isn't found,
  // the text names step 0.
  const auto place = lookUp(all, place_, &Place::number);
  const std::string name = BloodLlineageBaseData.Get(id_).orEmpty().Name;
  return phrase("XMText007", phrase(name), place ? place->opensAt : 0);
}
void BloodlineSkillsPage::grow() {
  const Raise next = nextSkill(id_, place_);
  // Permission is tested first, so a locked skill or one without a price never leads to the hint
  // about lacking items. That hint gets a way back to this bloodline.
  if (next.allowed && hasAllOrShows(next.costs, "Hallows_Desc7", wayBackTo(id_))) raiseSkill(id_, place_);
}

}  // namespace layer
