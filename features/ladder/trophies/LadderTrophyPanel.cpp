/*
 * Draws the player's trophy screen: a list of trophies, the model, name and skills of the chosen
 * one, and tabs that feed its levels, feed its grades or show its stamps. The chosen trophy, tab
 * and food live in `visit`, which the pages read, so a press writes there first and then redraws.
 * Ownership decides what may show: without the trophy only the level tab is offered, and that tab
 * turns on LockedPage instead of the feeding page. Requests go out through feed() and wear(), and
 * the `changed` event brings the screen up to date through showCup().
 */
#include "core/textAndNumbers.h"
#include "features/ladder/trophies/LadderTrophyManager.h"
#include "host/Items.h"
#include "host/Scrolling.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitState.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Markup.h"
#include "shared/models/Models.h"
#include "shared/models/ShownFigures.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ModelView.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace LadderTrophyManager;
using ScriptCallHost::phrase;

namespace {

// What the player has chosen on the screen. It stays so until the next login.
struct Visit {
  // 0 is no trophy. enable() replaces it, or an id that isn't in the list, by the first of the
  // list.
  int64_t cup = 0;
  // The tab to return to, as a `Growing` value. turn() writes it only for an owned trophy, so a
  // look at a locked one, which forces the level tab, doesn't lose the choice.
  int64_t page = byLevel;
  int64_t food[2] = {};  // which food is used up first, by its place in the list: for levels, and for grades
};
VisitState<Visit> visit{LadderTrophyPanel.name};

// Draws a skill of the chosen trophy and of its next grade alike. `now.owner` is looked up as a
// trophy id; if the player lacks that trophy, the icon is dark and locked, the level is hidden and
// a red text takes the place of the name.
void drawSkill(Node cell, const Skill& skill) {
  const auto& [now, next, isSoul] = skill;
  const bool isOwned = bool(owned(now.owner));
  Tips::SkillTips tips{now.type, now.skill, now.level, next.skill, next.level, phrase("1v1Cup_Doc34")};
  // For a trophy not owned the tips go from level 0 to level 1 of the same skill, so that what
  // `now` offers is shown as still to come.
  if (!isOwned) tips = {now.type, now.skill, 0, now.skill, 1, phrase("1v1Cup_Doc35")};
  const int64_t quality = ItemDisplay::lookOf(now.type, now.skill).quality;
  cell.child("Level").setActive(isOwned);
  cell.child("Level").setText(phrase("1v1Cup_Doc33", now.level));
  cell.child("Name").setText(
      isOwned ? Markup::inColourOf(quality, skillName(now)) : Markup::inRed(phrase("1v1Cup_Doc32")));
  ItemDisplay::showSkill(
      cell.child("Icon"), {.type = now.type,
                           .id = now.skill,
                           .press = [tips] { Tips::showSkillTips(tips); },
                           .isDark = !isOwned,
                           .isLocked = !isOwned});
}

// Shows a trophy that the player lacks, as it would be when they get it.
class LockedPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override {
    return {
        {"Title", says([] { return phrase("1v1Cup_Doc11", cupName(visit->cup), visit->cup); })},
        {"Text", label("1v1Cup_Doc56")},
        {"Attributes",
         Trait{
             .draw =
                 [](Node node) {
                   const auto& base = LMatch1v1CupData.Get(key(visit->cup, 1)).orEmpty().AttrBase;
                   showSections(node, {{.lines = Section::attributes(base)}});
                 }}},
    };
  }
};

// Feeds a trophy's levels, or its grades. The player chooses which food is used up first.
class FeedingPage final : public Page {
 public:
  FeedingPage(Page& owner, std::string_view path, Growing kind) : Page(owner, path), kind_(kind) {}

 private:
  Controls controls() override {
    const bool isLevel = kind_ == byLevel;
    return {
        {"Title", says([=, this] {
           return nextRaise().isFull() ? phrase(isLevel ? "1v1Cup_Doc12" : "1v1Cup_Doc14")
                                       : phrase(isLevel ? "1v1Cup_Doc9" : "1v1Cup_Doc13");
         })},
        {"Now", showsWhile(isLevel), says([this] { return phrase("1v1Cup_Doc22", nextRaise().level); })},
        {"Next", showsWhile([=, this] { return isLevel && !nextRaise().isFull(); }),
         says([this] { return phrase("1v1Cup_Doc22", nextRaise().level + 1); })},
        {"Foods", copies("Food", &FeedingPage::foods, &FeedingPage::drawFood)},
        {"Btn_All", press([=, this] { feed(isLevel ? Portion::all : Portion::step); }),
         showsWhile([this] { return !nextRaise().isFull(); }),
         redPoint([this] { return canRaise(visit->cup, kind_); })},
        {"Btn_All/Text", label(isLevel ? "1v1Cup_Doc10" : "1v1Cup_Doc15")},
    };
  }
  void awake() override { raise_.turnOn(true); }

  // Asks without a chosen food, so the list keeps the table's order. If the chosen food were moved
  // to the front here, the places would shift with a press and `visit->food` would point at
  // another item. Empty at the last level or grade.
  List<Food> foods() const { return LadderTrophyManager::nextRaise(visit->cup, kind_).food; }
  // `Growing` less one: byLevel is 1 and uses slot 0, byGrade is 2 and uses slot 1. byStamp would
  // fall outside the array, so this page must not be made with it.
  int64_t& chosenFoodPlace() const { return visit->food[kind_ - 1]; }
  // Turns the chosen place into an item. It gives 0 if the list is too short for that place, as
  // when nothing is left to raise; foodOf() then finds no such item and keeps the order as it is.
  int64_t chosenFoodItem() const {
    const auto all = foods();
    return chosenFoodPlace() < all.size() ? all[chosenFoodPlace()].item : 0;
  }
  Raise nextRaise() const { return LadderTrophyManager::nextRaise(visit->cup, kind_, chosenFoodItem()); }
  void feed(Portion portion) const {
    LadderTrophyManager::feed(visit->cup, kind_, chosenFoodItem(), portion);
  }
  void drawFood(Node cell, const Food& food, int64_t index) {
    cell.child("Icon").setItemIcon(food.item);
    const int64_t quality = ScriptCallHost::GetItemPinzhi(food.item);
    cell.child("Bg").setSprite(CommonUI::qualityBackground(quality));
    ItemDisplay::colourFrame(cell.child("Frame"), quality);
    cell.child("Count").setText(Cost{food.item}.held());
    cell.child("Chosen").setActive(food.item == nextRaise().food[0].item);
    cell.onPress(whileHere([this, index] {
      chosenFoodPlace() = index;
      redraw();
    }));
  }
  // Describes the step button to the RaisePage. For levels it feeds a whole step, for grades one
  // item; Btn_All covers the larger portion, which is all further levels or the rest of the grade.
  RaisePage::Definition way() {
    const bool isLevel = kind_ == byLevel;
    RaisePage::Definition way{
        .button = isLevel ? "1v1Cup_Doc6" : "1v1Cup_Doc7",
        .next =
            [=, this] {
              Raise next = nextRaise();
              // Each food is made to be worth all that is missing, so that one item is enough on
              // this page: with 120 of 300 gathered, each counts as 180. Only this copy is
              // changed; feed() works out its own raise from the table's values.
              if (!isLevel)  // a press feeds one item, however much the grade still takes
                for (Food& food : next.food) food.exp = next.fullExp - next.exp;
              return next;
            },
        .ask = [=, this](const Raise&) { feed(isLevel ? Portion::step : Portion::item); },
        .gain = "1v1Cup_Doc23",
        .red = [this] { return canRaise(visit->cup, kind_); },
        .lacks = "Hallows_Desc7"};
    if (isLevel)
      way.brings = [] {
        const auto [now, after, order] = levelGain(visit->cup);
        return RaisePage::Gain{now, after, order};
      };
    return way;
  }

  // Must stand before `raise_`: members are initialised in the order of their declaration, and
  // way() reads `kind_` while `raise_` is made.
  const Growing kind_;
  RaisePage raise_{*this, "Step", way()};
};

class StampPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override {
    return {{"Stamps", copies("Stamp", [] { return List<int64_t>{1, 2, 3, 4}; }, &StampPage::draw)}};
  }
  void disable() override { effects_.end(); }

  void draw(Node cell, int64_t number) {
    const int64_t cup = visit->cup;
    // Stamps are counted, not stored one by one: with 2 stamps, numbers 1 and 2 are active, and 3
    // and 4 aren't.
    const bool isActive = trophy(cup).stamps >= number;
    cell.child("Name").setText(stampName(number));
    cell.child("State").setText(isActive ? std::string() : missingText(cup, number));
    if (number == stamps) cell.child("Icon").setSprite(str("Atlas81/81_zhu_", cup));
    cell.child("Icon").setGrey(!isActive);
    constexpr double sizes[]{200, 240, 310, 550};
    if (const Node effect = effects_.keep(
            cell.child("Effect"), isActive ? "Prefabs/VFX/UI/Fx_ui_bingshuangxuemai_yijihuo" : ""))
      effect.setScale(sizes[number - 1]);
    cell.onPress([=] { LadderTrophyStampPanel.Open({cup, number}); });
  }
  // Tells the first condition that isn't met, or that the stamp can be activated.
  static std::string missingText(int64_t cup, int64_t number) {
    const auto& row = LMatch1v1CupMarkData.Get(key(cup, number)).orEmpty();
    if (row.Conditions.empty()) return {};  // this stamp can't be activated
    // Conditions come before costs, so a lacking item is named only when all conditions are met.
    // The stamp's own screen keeps the same order.
    for (const Condition& condition : conditionsOf(cup, number))
      if (!condition.isMet()) return phrase(condition.missing, condition.needs);
    for (const Cost& cost : allCosts(row.Consume))
      if (!cost.enough()) return phrase("1v1Cup_Doc95", ScriptCallHost::GetItemName(cost.item), cost.count);
    return Markup::inGreen(phrase("1v1Cup_Doc28"));
  }

  Effects effects_;
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"List", copies("Trophy", all, &Panel::draw)},
        {"Name", says([] { return nameOf(trophy(visit->cup)); })},
        {"Btn_Query", press([] { showTips(trophy(visit->cup)); })},
        {"AlreadyBattle", showsWhile([] { return owned(visit->cup) && worn() == visit->cup; })},
        {"AlreadyBattle/Text", label("1v1Cup_Doc4")},
        {"Battle_Btn", showsWhile([] { return owned(visit->cup) && worn() != visit->cup; }),
         press([] { wear(visit->cup); })},
        {"Battle_Btn/Text", label("1v1Cup_Doc3")},
        {"NotActiveBtn", showsWhile([] { return !owned(visit->cup); }), press([] { say("1v1Cup_Doc51"); })},
        {"LevelUpPanel", showsWhile([this] { return levels_.isShown() || locked_.isShown(); })},
        {"LevelUpPanel/LevelTopPanel", hidden()},  // for the last level, which shows as the others do
        {"SkillsTitle", label("1v1Cup_Doc44"), showsWhile([] {
           return std::ranges::any_of(skills(), [](const Skill& skill) { return !skill.isSoul; });
         })},
        {"Skills", copies("Skill", skills, drawSkill)},
        {"NextGrade", showsWhile([this] { return grades_.isShown(); })},
        {"NextGrade/Name", says([] { return nameOf(nextGrade()); })},
        {"NextGrade/Skills", copies("Skill", skillsOfNextGrade, drawSkill)},
        {"NextGrade/Model",
         Trait{
             .draw = [this](Node node) { figures_.showPlaced(node, model(visit->cup, Place::nextGrade)); }}},
    };
  }
  static List<Skill> skills() { return skillsOf(visit->cup, trophy(visit->cup).grade); }
  // The chosen trophy one grade higher, but not above the top grade: grade 3 of 5 gives 4, and
  // grade 5 stays 5. Only the copy is changed.
  static Trophy nextGrade() {
    Trophy next = trophy(visit->cup);
    next.grade = std::min(next.grade + 1, LadderTrophyManager::nextRaise(next.cup, byGrade).most);
    return next;
  }

  static List<Skill> skillsOfNextGrade() { return mainSkillsOf(visit->cup, nextGrade().grade); }

  void awake() override {
    struct Tab {
      Growing kind;
      std::string_view name;
      Page* page;
    };
    // The tabs are added in the order of `Growing`, since showCup() passes such a value to
    // switchTo().
    for (const auto& [kind, name, page] :
         {Tab{byLevel, "1v1Cup_Doc6", &levels_},
          {byGrade, "1v1Cup_Doc7", &grades_},
          {byStamp, "1v1Cup_Doc8", &stamps_}})
      tabs_.addTab(
          {.name = phrase(name),
           .turned = [this, kind, page](bool on) { turn(kind, *page, on); },
           .shows = [kind] { return kind == byLevel || owned(visit->cup); },
           .redPoint = [kind] { return canRaise(visit->cup, kind); }});
    setScrollArrows(child("List"), child("Btn_Up"), child("Btn_Down"), [](int64_t index) {
      const auto cups = all();
      return index < cups.size() && canRaise(cups[index]);
    });
  }
  void enable() override {
    on(changed, &Panel::showCup);
    const auto cups = all();
    if (!contains(cups, visit->cup)) visit->cup = cups.empty() ? 0 : cups[0];
    showCup();
  }
  void disable() override { figures_.releaseAll(); }

  // Called for a tab that goes on or off. The level tab has two pages, and ownership tells whether
  // `locked_` or `levels_` shows; turning the tab off turns both off.
  void turn(Growing kind, Page& page, bool on) {
    const bool isOwned = bool(owned(visit->cup));
    if (on && isOwned) visit->page = kind;
    if (kind == byLevel) locked_.turnOn(on && !isOwned);
    page.turnOn(on && isOwned);
    redraw();
  }
  void showCup() {
    // A locked trophy gets the level tab, the only one whose `shows` holds for it. The pages
    // depend on ownership, so this has to run again when `changed` tells of a new trophy.
    tabs_.switchTo(owned(visit->cup) ? visit->page : int64_t{byLevel});
    if (const auto row = LMatch1v1CupModelData.Get(visit->cup); row && !row->Model.empty()) {
      List<int64_t> model{row->ModelID};
      for (int64_t number : row->Model) model.push_back(number);
      model_.show(model);
    }
    redraw();
  }
  void draw(Node cell, int64_t cup) {
    cell.child("Icon").setSprite(str("Atlas81/81_oth_xingzuo", cup));
    cell.child("Name").setText(cupName(cup));
    for (std::string_view dark : {"Mask", "Lock"}) cell.child(dark).setActive(!owned(cup));
    cell.child("Image_Battle").setActive(owned(cup) && worn() == cup);
    cell.child("Image_Battle/Text").setText(phrase("GodSave_Text15"));
    cell.child("Chosen").setActive(cup == visit->cup);
    cell.setRedPoint(canRaise(cup));
    // showCup() and not just redraw(), as the new trophy may need another tab and another model.
    cell.onPress(whileHere([this, cup] {
      visit->cup = cup;
      showCup();
    }));
  }

  TabStrip tabs_{*this, "Tabs"};
  ModelView model_{*this, "Model", ModelPurpose::LadderTrophy_Main};
  LockedPage locked_{*this, "LevelUpPanel/ActivationPanel"};
  FeedingPage levels_{*this, "LevelUpPanel/GrowUpPanel", byLevel}, grades_{*this, "QualityUpPanel", byGrade};
  StampPage stamps_{*this, "StampPanel"};
  ShownFigures figures_{*this};
};

}  // namespace

SCREEN(LadderTrophyPanel, Panel)

}  // namespace layer
