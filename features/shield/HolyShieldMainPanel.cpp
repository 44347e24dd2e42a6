/*
 * Builds the shield's screen: a name, a battle value and a model, with tabs for levels, stages and
 * skills. What it shows is read from HolyShieldManager at each draw, and presses go back there as
 * requests. The panel keeps little more than the id of the shown model and the chosen skill. It
 * redraws when the manager emits `changed`, so a request needs no further handling here.
 */
#include "features/shield/HolyShieldManager.h"
#include "host/Texts.h"
#include "schema/HolyShieldManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/models/Models.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace HolyShieldManager;
using ScriptCallHost::phrase;

namespace {

// A stage that the table lacks gives an empty row, so callers can read fields without a check.
const ShengdunStarNewRow& stage() { return ShengdunStarNewData.Get(shield().m_stage).orEmpty(); }

// The page of stages. Each takes several presses; the player also reads when the next look and rank come.
class StagePage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override {
    return {
        {"Exp", showsWhile([] { return !nextStage().isFull(); }), filled([] {
           // The divisor is at least 1, so an empty row causes no division by zero. The clamp
           // stops surplus experience from overfilling the bar: 150 of 100 gives 1.
           return std::clamp(
               double(shield().m_stage_exp) / double(std::max<int64_t>(stage().Exp, 1)), 0., 1.);
         })},
        {"Exp/Text", says([] { return str(shield().m_stage_exp, "/", stage().Exp); })},
        {"NextLook", showsWhile([] { return rankOfNextLook() != 0; }),
         says([] { return phrase("HolyShield_NextLook", rankOfNextLook()); })},
        {"NextRank", showsWhile([] { return nextRankStage() != 0; }),
         says([] { return phrase("HolyShield_NextRank", stage().ShowStairs + 1, nextRankStage()); })},
        {"Toggle_Buy", showsWhile(canBuyStageFood), onWhile(buysStageFood), toggles(setBuysStageFood)},
        {"Toggle_Buy/Text", label("HolyShield_Buy")},
    };
  }
  // There is just one thing to raise here, so the step is on from the start; the skill page needs
  // a choice first.
  void awake() override { step_.turnOn(true); }
  static RaisePage::Definition stagePageDefinition() {
    return {
        .button = "HolyShield_RaiseStage",
        .next = nextStage,
        .ask = [](const Raise&) { raiseStage(); },
        .repeats = &autoStageUp,
        .brings =
            [] {
              const auto [before, after] = nextPressGives();
              return RaisePage::Gain{before, after};
            },
        .red = canRaiseStage,
        .diamondsStandIn = true};
  }

  RaisePage step_{*this, "Step", stagePageDefinition()};
};

// The skills, and the next level of the one that is chosen.
class SkillPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override {
    return {
        {"List", copies(
                     "Skill", [] { return skillEntries(); }, &SkillPage::draw)},
        {"Btn_Resolve", press(openBreakDown)},
        {"Btn_Resolve/Text", label("fuwentext9")},
    };
  }
  void enable() override {
    // An id of 0 means that nothing is chosen. An earlier choice stays; otherwise the first entry
    // is taken, and with an empty list the step stays off.
    if (const auto skills = skillEntries(); !id_ && !skills.empty()) id_ = skills[0].now.index;
    step_.turnOn(id_ != 0);
  }
  void draw(Node cell, const SkillEntry& skill) {
    const auto& [now, next] = skill;
    ItemDisplay::showSkill(
        cell.child("Icon"), {.type = now.type,
                             .id = now.skill,
                             .press =
                                 [=] {
                                   Tips::showSkillTips(
                                       {.kind = now.type,
                                        .id = now.skill,
                                        .level = now.level,
                                        .nextId = next.skill,
                                        .nextLevel = next.level});
                                 },
                             .isDark = now.level == 0});
    cell.child("Name").setText(skillName(now));
    cell.child("Level").setText(now.level ? str("Lv.", now.level) : phrase("HolyShield_NotLearnt"));
    cell.child("Chosen").setActive(now.index == id_);
    cell.setRedPoint(nextSkill(now.index).can());
    // The id is copied because `skill` refers to an entry of a list that skillEntries() builds
    // anew at each call. The redraw moves the "Chosen" mark from the old cell to this one.
    cell.onPress(whileHere([this, id = now.index] {
      id_ = id;
      step_.turnOn(true);
      redraw();
    }));
  }
  // Both lambdas read id_ when they are called, not when the definition is made, so one step
  // serves whichever skill is chosen at the time.
  RaisePage::Definition skillPageDefinition() {
    return {
        .button = "HolyShield_RaiseSkill",
        .next = [this] { return nextSkill(id_); },
        .ask = [this](const Raise&) { raiseSkill(id_); }};
  }

  // Stays above kept_, whose constructor takes it, since members are initialised in the order of
  // their declaration.
  int64_t id_ = 0;
  KeptChoice kept_{*this, "Skills/List", id_};
  RaisePage step_{*this, "Step", skillPageDefinition()};
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Name", says([] { return phrase("HolyShield_Rank", stage().ShowStairs, stage().ShowLv); })},
        {"BattleValue", says(battleValue)},
        {"Model", Trait{.draw = [this](Node) { showModel(); }}},
    };
  }
  void awake() override {
    tabs_.addTab({.name = phrase("HolyShield_Levels"), .page = &level_, .redPoint = canRaiseLevel});
    tabs_.addTab(
        {.name = phrase("HolyShield_Stages"),
         .page = &stage_,
         .functionId = functionOfStages,
         .redPoint = canRaiseStage});
    tabs_.addTab(
        {.name = phrase("HolyShield_Skills"),
         .page = &skills_,
         .functionId = functionOfSkills,
         .redPoint = canRaiseSkill});
  }
  void enable() override {
    CommonUI::openModelPanel(0, ModelPurpose::HolyShield);
    // Without this, showModel() would find the same id as before closing and leave the reopened
    // panel empty.
    model_ = 0;  // the panel for the model is empty when it opens
    redrawsOn(changed);
  }
  void disable() override { CommonUI::closeModelPanel(0); }

  void showModel() {
    const int64_t model = ShengdunShowNewData.Get(stage().ShowID).orEmpty().Model;
    // The exchange stores the new id and compares the old one, so redraws don't load the same
    // model again: with model_ at 0, model 7 is shown once, and the next draw returns here. A
    // stage without a model leaves the present one standing.
    if (!model || std::exchange(model_, model) == model) return;
    CommonUI::showPatternModel(0, {.what = {.configId = model}, .origin = child("Model")});
  }

  static RaisePage::Definition levelPageDefinition() {
    return {
        .button = "HolyShield_Feed",
        .next = nextLevel,
        .ask = [](const Raise&) { raiseLevel(); },
        .repeats = &autoLevelUp,
        .adds = levelGives};
  }

  int64_t model_ = 0;
  GrowthLight light_{*this, "Name"};
  TabStrip tabs_{*this, "Tabs"};
  RaisePage level_{*this, "Level", levelPageDefinition()};
  StagePage stage_{*this, "Stage"};
  SkillPage skills_{*this, "Skills"};

 public:
  void Show(int64_t tab) { tabs_.switchTo(tab); }
};

}  // namespace

SCREEN(HolyShieldMainPanel, Panel)

}  // namespace layer
