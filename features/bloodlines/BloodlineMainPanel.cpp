/*
 * Shows one bloodline with its costs, attributes, diagram and skills, and lets the player activate
 * it or feed it. A tab leads to chooseType(), which picks a bloodline through choose(); that sets
 * id_ and passes it on to the diagram and the skills page. Requests go out through
 * BloodlineManager, and their results come back through the View functions, which call arrange()
 * before they show effects. arrange() decides which of the two raise pages is on, redraws and
 * moves the experience bar. The chosen material lives in food_ and is copied to the manager for
 * automatic feeding.
 */
#include "config/columns.h"
#include "core/lookUp.h"
#include "features/bloodlines/BloodlineDiagram.h"
#include "features/bloodlines/BloodlineManager.h"
#include "features/bloodlines/BloodlineSkillsPage.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "schema/Seals.h"
#include "screens/PanelScript.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace BloodlineManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// One bloodline at a time: it is activated, then fed with the chosen material until it is at its highest
// level.
class Panel final : public PanelScript, View {
  Controls controls() override {
    return {
        {"Background", sprite([this] { return type_ == 1 ? "87_bg_01/87_bg_01" : "87_bg_02/87_bg_02"; })},
        {"List", copies(
                     "Bloodline", [this] { return type().BloodID; }, &Panel::drawCell)},
        {"Name", says([this] { return phrase(row().Name); })},
        {"BattleValue", says([this] { return battleValueOf(id_); })},
        {"Develop", label("AddQuality"), redPoint([this] { return isLevelRed(id_); })},
        {"Btn_Bag/Text", label("XMText009")},
        {"Btn_Bag", press([] {
           // Automatic feeding would otherwise go on spending materials behind the bag.
           autoFeeding.turn(false);
           BloodlineFoodPanel.Open();
         })},
        {"Btn_View/Text", label("XMText012")},
        {"Btn_View", press([] {
           autoFeeding.turn(false);
           // These are the attributes of all active bloodlines together, not just of the one on
           // show.
           const PropertyList all = attributesOfAll();
           BloodlineAttributesPanel.Open(
               {.title = phrase("XMText031"),
                .sections = {{.lines = Section::attributes(all, "+")}},
                .none = phrase("XMText010"),
                .battleValue = str(BattleValueManager::battleValue(all))});
         })},
        {"CostTitle", says(&Panel::costTitle)},
        {"AttributesTitle", label("TianFu_text4"), showsWhile([this] { return !isActive(); })},
        {"Step", says(&Panel::stepText)},
        {"Stars",
         copies(
             "Star", [] { return List<int64_t>{1, 2, 3, 4}; }, &Panel::drawStar),
         showsWhile(&Panel::isGrowing)},
        {"Materials", copies("Material", &Panel::materials, &Panel::drawMaterial),
         showsWhile(&Panel::isGrowing)},
        {"Worth", showsWhile([this] { return !isFull(); })},
        {"Worth/Title", label("Sevenday_Title16")},
        {"Worth/Now", says([this] { return GetNumberString(worth(0)); })},
        {"Worth/After", says([this] { return GetNumberString(worth(1)); })},
        {"Worth/Gain", says([this] { return str("(+", GetNumberString(worth(1) - worth(0)), ")"); })},
        {"Top", showsWhile(&Panel::isFull)},
        {"Top/Attributes",
         copies(
             "Attribute", [this] { return Section::attributes(levelRow(id_, level()).AttrAdd); },
             [](Node row, const Section::Line& line) {
               row.child("Name").setText(line.text);
               row.child("Value").setText(line.value);
             })},
        {"Skill", showsWhile([this] { return bool(nextSkillToUnlock()); })},
        {"Skill/Icon",
         Trait{
             .draw =
                 [this](Node icon) {
                   // This needs a skill that is still to be unlocked, the same condition that
                   // shows the Skill node. Such a skill has no level of its own yet, so it is
                   // presented at level 1.
                   const SkillOffer skill = skillAt(id_, (*nextSkillToUnlock())[0], 1);
                   ItemDisplay::showSkill(
                       icon, {.type = skill.type, .id = skill.skill, .press = [=] {
                                Tips::showSkillTips({.kind = skill.type, .id = skill.skill});
                              }});
                 }}},
        {"Skill/Text", says([this] {
           // The text names the step to which the unlocking level belongs, not the level itself.
           const auto skill = nextSkillToUnlock();
           return phrase(
               "XMText005", phrase(row().Name), levelRow(id_, (*skill)[1]).Step,
               skillName(skillAt(id_, (*skill)[0], 1)));
         })},
    };
  }

  void awake() override {
    // The tab functions keep references to the rows, so the table has to outlive this panel.
    for (const auto& type : BloodLlineageTypeData.rows())
      types_.addTab(
          {.name = phrase(type.Name),
           .turned =
               [this, id = type.ID](bool on) {
                 if (on) chooseType(id);
               },
           .shows = [&type] { return isOpen(type); },
           .redPoint = [&type] { return isTypeRed(type); }});
    diagram_.turnOn(true);
    skills_.turnOn(true);
  }
  void enable() override {
    keep(view.take(*this));
    // id_ is still 0 if no bloodline has been chosen, and then there is nothing to arrange.
    if (id_) arrange();  // the bloodline may have risen since
  }
  void disable() override {
    autoFeeding.turn(false);
    fed_.end();
    risen_.end();
  }

  // Before a choice is made, or with an unknown id, this and row() give an empty row, so callers
  // can read fields without a check.
  const BloodLlineageTypeRow& type() const { return BloodLlineageTypeData.Get(type_).orEmpty(); }
  const BloodLlineageBaseRow& row() const { return BloodLlineageBaseData.Get(id_).orEmpty(); }
  int64_t level() const { return nextLevel(id_).level; }  // 0 until it is active
  bool isActive() const { return bool(find(id_)); }
  // For an inactive bloodline nextLevel() returns an empty Raise, which says nothing about being
  // full, hence the first test.
  bool isFull() const { return isActive() && nextLevel(id_).isFull(); }
  bool isGrowing() const { return isActive() && !isFull(); }

  // ---- which bloodline ----

  void chooseType(int64_t number) {
    if (number == type_) return;
    type_ = number;
    // Without an earlier state runBar() compares the new bloodline with itself and starts no
    // animation from the values of another type.
    drawn_.reset();
    choose(type().BloodID.empty() ? 0 : type().BloodID[0]);
  }
  void choose(int64_t id) {
    // Feeding stops before id_ changes, so that no automatic meal falls between the two
    // bloodlines. id_ in turn must be set before chooseFood(), which hands it to the manager. Food
    // 0 makes materials() pick a new one at the redraw.
    autoFeeding.turn(false);
    id_ = id;
    chooseFood(0);
    arrange();
    diagram_.show(id);
    skills_.show(id);
  }
  // An inactive bloodline has the activation page, a growing one the growth page, and a full one
  // neither.
  void arrange() {
    activation_.turnOn(!isActive());
    growth_.turnOn(isGrowing());
    redraw();
    if (isGrowing()) runBar();
  }
  // Fills the bar from where it last stood, or from its beginning if it would have to fall or stand still.
  void runBar() {
    // Both amounts are divided by what the present level needs. From 80 at level 3 to 30 of 200 at
    // level 4, before is 0.4 and now is 0.15, so the bar starts again at 0. From 20 to 50 of 100
    // within a level it runs from 0.2 to 0.5.
    const Raise next = nextLevel(id_), last = std::exchange(drawn_, next).value_or(next);
    const auto partOf = [full = double(std::max<int64_t>(next.fullExp, 1))](int64_t exp) {
      return double(exp) / full;  // may be more than 1, with experience that the last level left over
    };
    const double now = partOf(next.exp), before = partOf(last.exp);
    // The level is compared too, since a rise can end at the same fraction as before. With no
    // experience there is nothing to run.
    if ((before != now || last.level != next.level) && now > 0)
      ScriptCallHost::RunBar(growth_.child("Exp"), before < now ? before : 0, now, 0.2, [](double) {});
  }
  void drawCell(Node cell, int64_t id) {
    cell.setActive(isOffered(id));
    cell.child("Icon").setSprite(BloodLlineageBaseData.Get(id).orEmpty().Icon);
    cell.child("Mask").setActive(!find(id));
    cell.child("Chosen").setActive(id == id_);
    cell.setRedPoint(isBloodlineRed(id));
    // Choosing the same bloodline again would stop automatic feeding and drop the chosen material,
    // so that press is ignored.
    cell.onPress(whileHere([=, this] {
      if (id != id_) choose(id);
    }));
  }

  // ---- how it grows ----

  std::string costTitle() const {
    if (isFull()) return phrase("XMText006");
    if (isActive()) return phrase("LHSDText24");
    return phrase(nextActivation(id_).allowed ? "AutoExport2240" : "TianFu_text6");
  }
  std::string stepText() const {
    if (!isActive()) return "";
    return phrase(isFull() ? "Wing_text5" : "LHSDText17", levelRow(id_, level()).Step);
  }
  void drawStar(Node star, int64_t number) {
    const int64_t lit = levelRow(id_, level()).Star;
    // With Star 2, stars 1 and 2 are coloured and 3 and 4 are grey. A value above 4 leaves all
    // four grey.
    star.setGrey(lit > 4 || number > lit);
  }
  int64_t worth(int64_t levelsAhead) const {
    // An inactive bloodline is worth nothing now, and one step ahead it is worth what its initial
    // level gives, so the gain shown is that whole value.
    if (!isActive())
      return levelsAhead ? BattleValueManager::battleValue(attributes(id_, row().LevelIniti)) : 0;
    return BattleValueManager::battleValue(attributes(id_, level() + levelsAhead));
  }

  // The material is stored twice because the function of autoFeeding reads the manager's copy and
  // knows nothing of this panel. Setting food_ alone would let the two drift apart.
  void chooseFood(int64_t item) {
    food_ = item;
    setAutomaticFood(id_, item);
  }
  // Some materials always show, others only while the player has them or has chosen them.
  List<Food> materials() {
    constexpr int64_t always = 0;
    const List<Food> all = nextLevel(id_).food;
    // The choice is made while the list is drawn: the first material the player holds, or the
    // first of all if none is held. It has to come before the filter below, which lets the chosen
    // material through.
    if (!food_ && !all.empty()) {
      auto held = lookUpIf(all, [](const Food& food) { return Cost{food.item, 1}.enough(); });
      chooseFood(held ? held->item : all[0].item);
    }
    List<Food> shown;
    // An entry is item, experience and an optional third value. One that ends in 0 always shows;
    // one with another third value, or without any, needs to be chosen or held.
    for (const auto& material : row().LevelMaterial)
      if (material.size() > 1 && ((material.size() > 2 && material[2] == always) || material[0] == food_ ||
                                  Cost{material[0], 1}.enough()))
        shown.push_back({material[0], material[1]});
    return shown;
  }
  void drawMaterial(Node cell, const Food& food) {
    ItemDisplay::showItem(cell.child("Item"), {.m_itemId = food.item});
    cell.child("Count").setText(Cost{food.item}.held());
    cell.child("Chosen").setActive(food.item == food_);
    // A first press chooses the material, and a press on the chosen one opens its tips. During
    // automatic feeding the new choice counts from the next meal, as the pair is read anew for
    // each.
    cell.onPress(whileHere([=, this] {
      if (food.item == food_) return Tips::showTips({.m_itemId = food.item}, wayBack());
      chooseFood(food.item);
      redraw();
    }));
  }

  LookupResult<List<int64_t>> nextSkillToUnlock() const {  // its place, and the level that unlocks it
    // The first entry in table order that is still out of reach is returned, as a pointer into the
    // table row.
    for (const auto& skill : row().Skill)
      if (skill.size() > 1 && (!isActive() || skill[1] > level())) return &skill;
    return nullptr;
  }

  // The given level is the one to be reached, and its row also sets the order in which the
  // attributes are listed.
  RaisePage::Gain gain(const PropertyList& now, int64_t level) const {
    RaisePage::Gain gain{now, attributes(id_, level)};
    for (const auto& [attribute, value] : rowsOf<2>(levelRow(id_, level).AttrAdd))
      gain.order.push_back(attribute);
    return gain;
  }
  // The comparison starts from an empty list, because an inactive bloodline gives no attributes
  // yet.
  RaisePage::Definition activationWay() {
    return {
        .button = "SKILL_ACTIVE",
        .next = [this] { return nextActivation(id_); },
        .ask = [this](const Raise&) { activate(id_); },
        .brings = [this] { return gain({}, row().LevelIniti); },
        .lacks = "Hallows_Desc7",
        .hidesBarred = true};
  }
  // Cost and button go by the chosen material alone, while the red point counts all materials. It
  // can therefore be on although the chosen one has run out.
  RaisePage::Definition growthWay() {
    return {
        .button = "LHSDText16",
        .next = [this] { return nextLevel(id_, food_); },
        .ask =
            [this](const Raise&) {
              // A meal by hand ends the automatic run, so the two don't compete for the one
              // request that can be unanswered.
              autoFeeding.turn(false);
              feed(id_, food_);
            },
        .repeats = &autoFeeding,
        .brings = [this] { return gain(attributes(id_, level()), level() + 1); },
        .red = [this] { return isLevelRed(id_); },
        .lacks = "Hallows_Desc7",
        .automatic = "LHSDText25",
        .stop = "ZDYC_text6",
        .hidesBarred = true};
  }

  // ---- what became of a request ----

  void celebrateLevel() { risen_.play("Prefabs/VFX/UI/Fx_UI_shengjie_success", child("Name")); }
  void changed(bool isFeeding) override {
    arrange();
    // Updating the diagram here would show the new step at once and leave moveOn() nothing to
    // glide from.
    if (!isFeeding) diagram_.update();  // while it is being fed, fed() updates it
  }
  void activated(int64_t id) override {
    arrange();
    diagram_.update();
    // The player may have turned to another bloodline while the request was on its way.
    if (id == id_) celebrateLevel();
  }
  void fed(int64_t id, bool hasRisen, bool isNextStep) override {
    arrange();
    // The answer is about another bloodline than the one on show.
    if (id && id != id_) return autoFeeding.takeAnswer(true);
    // An id of 0 means that the request is no longer known, and the answer then counts for the
    // bloodline on show.
    if (hasRisen) celebrateLevel();
    fed_.play("Prefabs/VFX/UI/Fx_UI_xiantiaosaoguang_1", child("Name"));
    // moveOn() calls update(true) itself once the glide has ended, so only one of the two is
    // called here.
    if (isNextStep) diagram_.moveOn();
    else diagram_.update(hasRisen);
    constexpr double whileItMoves = 1.3;
    // The answer is handed on in every case that reaches fed(), also for another bloodline above.
    // The delay keeps the next meal from interrupting the glide.
    autoFeeding.takeAnswer(true, isNextStep ? whileItMoves : 0);
  }
  void skillRaised(int64_t id, bool isNew) override {
    arrange();
    if (!isNew && id == id_) skills_.celebrate();
  }

  // 0 stands for no choice yet, which lets the first tab that is turned on pass the test in
  // chooseType().
  int64_t type_ = 0, id_ = 0;
  int64_t food_ = 0;            // the chosen material
  std::optional<Raise> drawn_;  // the level and experience that the bar has shown last
  Effect fed_, risen_;
  TabStrip types_{*this, "Types"};
  // A kept id is taken only if the present type lists it, so the list and the chosen bloodline
  // can't disagree.
  KeptChoice kept_{*this, "List", id_, [this](int64_t id) {
                     if (contains(type().BloodID, id)) choose(id);
                   }};
  KeptChoice keptFood_{*this, "Materials", food_, [this](int64_t item) { chooseFood(item); }};
  BloodlineDiagram diagram_{*this, "Diagram"};
  BloodlineSkillsPage skills_{*this, "Skills"};
  // The two definitions are built during construction, but they only store functions that read the
  // members later.
  RaisePage activation_{*this, "Activation", activationWay()}, growth_{*this, "Growth", growthWay()};

 public:
  void Show(const BloodlineVisit& visit) {
    // The type comes first, because turning its tab on chooses its first bloodline and the test
    // below looks at that type's list. An id of 0, or one from another type, leaves that choice as
    // it is.
    types_.switchTo(visit.type);
    if (visit.id && contains(type().BloodID, visit.id)) choose(visit.id);
  }
};

}  // namespace

SCREEN(BloodlineMainPanel, Panel)

}  // namespace layer
