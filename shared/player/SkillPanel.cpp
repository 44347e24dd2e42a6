/*
 * Draws the skill screen: the three places, the learned skills and the page that raises the chosen
 * one. Two members carry the state, chosen_ for the skill and isPicked_ for whether the player has
 * just selected it. Presses change these or send a request through SkillManager; its View calls
 * then bring the screen up to date. Changes of the skill list go through refreshChoice(), which
 * makes sure that the choice still exists before drawing.
 */
#include "core/lookUp.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/growth/drawSkill.h"
#include "shared/menu/MainMenuDotManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/SkillManager.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace SkillManager;
using ScriptCallHost::phrase;

namespace {

// The skills of the player: those on the buttons of the battle view, and all that were learned. The chosen
// one can be raised, or put on a button.
class Panel final : public PanelScript, public View {
  Controls controls() override {
    return {
        {"None", label("SkillPanel_None"), showsWhile([] { return learnedSkills().empty(); })},
        {"Score", says([] { return phrase("SkillPanel_Score", skillScore()); })},
        {"Bound", label("SkillPanel_Bound")},
        {"Places", copies(
                       "Place", [] { return std::span(places); }, &Panel::drawPlace)},
        {"Learned", label("SkillPanel_Learned")},
        {"Skills", copies("Skill", &Panel::skills, &Panel::drawRow)},
        {"Btn_All", press(raiseAllSkills), showsWhile([] { return canRaiseSkill(); }), redPoint(true)},
        {"Btn_All/Text", label("SkillPanel_RaiseAll")},
    };
  }
  void enable() override {
    keep(view.take(*this));
    on(MainMenuDotManager::skillsChanged, &Panel::refreshChoice);
    refreshChoice();
  }
  void refreshSkillList() override { refreshChoice(); }
  void refreshBoundSkills() override { redraw(); }
  void refreshChoice() {
    const auto& all = learnedSkills();
    // A choice that is no longer learned falls to the lowest index, since the map is sorted: with
    // 3, 5 and 8 learned, a chosen 9 becomes 3. With no skills it is 0, and the raise page is
    // turned off.
    if (!all.contains(chosen_)) chosen_ = all.empty() ? 0 : all.begin()->first;
    growth_.turnOn(chosen_ != 0);
    redraw();
  }

  static List<msg::Skill> skills() {
    List<msg::Skill> all;
    for (const auto& [index, skill] : learnedSkills()) all.push_back(skill);
    return all;
  }
  static SkillOffer offerOf(const msg::Skill& skill) {
    return {.index = skill.m_index, .skill = skill.m_skillID, .level = skill.m_skillLevel, .isOwned = true};
  }

  void drawPlace(Node cell, int64_t place) {
    const auto& all = learnedSkills();
    const auto skill = lookUp(all, skillInSlot(place));
    // A place without a skill is drawn with a default offer, which clears what the cell showed
    // before.
    drawSkill(cell, skill ? offerOf(*skill) : SkillOffer());
    const bool isOpen = PlayerInfo::me().level >= slotOpensAt(place);
    // A closed place shows the level that opens it, even if a skill were bound there; an open one
    // has text only while empty.
    cell.child("Opens").setText(
        !isOpen ? phrase("SkillPanel_Level", slotOpensAt(place))
        : skill ? ""
                : phrase("SkillPanel_Empty"));
    cell.setGrey(!isOpen);
    cell.setRedPoint(isEmpty(place));
    onPressOnceRead(cell, str(skillInSlot(place)), whileHere([=, this] { putChosenSkill(place); }));
  }
  // If the chosen skill stands on another button already, an empty one takes the next skill that has none,
  // unless the player has just picked the chosen one.
  void putChosenSkill(int64_t place) {
    const auto isFree = [](int64_t index) {
      return std::ranges::none_of(places, [=](int64_t other) { return skillInSlot(other) == index; });
    };
    // Say 5 is chosen and on place 1, place 2 is empty, and 3, 5 and 8 are learned, with 3 not
    // active. A press on place 2 binds 8. Had the player just picked 5, it would move on to
    // bindSkill() with 5 instead. The exchange reads and clears the pick in one step, so one pick
    // spares one press. If no free active skill is found, the chosen one is tried.
    if (isEmpty(place) && !std::exchange(isPicked_, false) && !isFree(chosen_))
      for (const auto& [index, skill] : learnedSkills())
        if (isFree(index) && isActive(skill)) return bindSkill(place, index);
    bindSkill(place, chosen_);
  }
  void drawRow(Node row, const msg::Skill& skill) {
    drawSkill(row, offerOf(skill));
    row.child("Chosen").setActive(skill.m_index == chosen_);
    row.setRedPoint(canRaiseSkill(skill.m_index));
    // The index is copied into the handler, because the skill belongs to a temporary list from
    // skills().
    row.onPress(whileHere([this, index = skill.m_index] {
      chosen_ = index;
      isPicked_ = true;
      redraw();
    }));
  }

  int64_t chosen_ = 0;
  // A choice handed back here passes through refreshChoice(), so an index that the player has not
  // learned is replaced. chosen_ is declared first because members are initialised in this order.
  KeptChoice kept_{*this, "Skills", chosen_, [this](int64_t index) {
                     chosen_ = index;
                     refreshChoice();
                   }};
  bool isPicked_ = false;  // the player has chosen a skill since they last filled a button
  KeptChoice keptPick_{*this, "Skills/Picked", isPicked_};
  // Both callbacks read chosen_ when they are called, so a new choice needs only a redraw and not
  // a new page.
  RaisePage growth_{
      *this,
      "Growth",
      {.button = "SkillPanel_Raise",
       .next = [this] { return nextRaise(chosen_); },
       .ask = [this](const Raise&) { raiseSkill(chosen_); }}};
};

}  // namespace

SCREEN(SkillPanel, Panel)

}  // namespace layer
