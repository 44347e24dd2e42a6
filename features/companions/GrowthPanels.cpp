/*
 * Runs one growth screen that mounts, pets and wings share; the small classes at the end give it
 * their Growth and the function that shows their model. The centre is chosen_: the details, the
 * raise pages and the presses work on the record found by it. Show and a press on the list go
 * through choose, which brings the growth, the awakening mark and the model in line with the new
 * id. The raise pages take their costs from next and their before and after from gain, and send
 * their requests through growth_. When the kind's `changed` event arrives, the screen redraws with
 * the new records.
 */
#include "features/companions/MountGrowthManager.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Prefabs/Cells.h"
#include "shared/growth/Growth/Reincarnation.h"
#include "shared/growth/drawSkill.h"
#include "shared/models/Models.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"
#include "shared/screens/gates.h"

namespace layer {
namespace {

using enum GrowthStep;

const Screen<Sections> GrowthTogetherPanel{
    .path = Sections::screen, .name = "GrowthTogetherPanel", .chain = 141, .layer = 2};

// The list of all mounts, pets or wings, and the chosen one. If the player has it, it has tabs for its level,
// stars, awakening, soul, and elements or grades; otherwise the screen shows what it takes to get it. Below
// stand the bonds between those of one rarity.
class GrowthPanel : public PanelScript {
 protected:
  // Both are kept as references, so whatever a subclass passes must outlive the panel.
  GrowthPanel(Growth& growth, const CommonUI::ModelShower& showModel)
      : growth_(growth), showModel_(showModel) {}
  bool isOwned() const { return growth_.isOwned(chosen_); }
  // record() and row() can be empty, for instance while chosen_ is 0, so controls that may draw at
  // such a time test them before they read a value. Controls that read *record() directly rely on
  // their showsWhile condition to keep them away until then.
  Controls controls() override {
    return {
        {"List", copies(
                     "Item", [this] { return growth_.listed(); }, &GrowthPanel::drawItem)},
        {"Name", says([this] { return row() ? row()->Name : std::string(); })},
        {"Rarity",
         Trait{
             .draw =
                 [this](Node image) {
                   if (record()) image.setSprite(growth_.badge(*record()));
                 }}},
        {"BattleValue", says([this] { return record() ? growth_.battleValue(*record()) : 0; })},
        {"Btn_Battle", press(&GrowthPanel::switchFighting), showsWhile(&GrowthPanel::isOwned),
         restsOnceChanged([this] { return record() && record()->m_isBattle; })},
        {"Btn_Battle/Text", says([this] {
           // One button serves both directions, so its text offers rest to one that is in battle
           // and battle to one that is not.
           return ScriptCallHost::phrase(
               record() && record()->m_isBattle ? growth_.kind.restKey : growth_.kind.fightKey);
         })},
        {"Speed", showsWhile([this] { return speed() > 0; }), says(&GrowthPanel::speed)},
        {"Skills", copies(
                       "Skill", &GrowthPanel::skills,
                       [](Node cell, const SkillOffer& skill) { drawSkill(cell, skill); })},
        {"Btn_Preview", press(&GrowthPanel::showPreview),
         showsWhile([this] { return growth_.kind.preview && record() && !isOwned(); })},
        {"Btn_Preview/Text", label("GrowthPanel_Preview")},
        {"Btn_Together", press([this] { GrowthTogetherPanel.Open(growth_.totals()); })},
        {"Btn_Together/Text", label("GrowthPanel_Together")},
        {"Btn_Reincarnate", press(&GrowthPanel::openReincarnation), showsWhile(&GrowthPanel::canBeBornAnew),
         redPoint([this] { return record() && growth_.hasRedPoint(reincarnate, *record()); })},
        {"Btn_Reincarnate/Text", label("GrowthPanel_Reincarnate")},
        {"Bonds", copies(
                      "Bond", [this] { return growth_.bonds(); }, &GrowthPanel::drawBond)},
        {"Own", showsWhile(&GrowthPanel::isOwned)},
        {"Own/SoulExtras", showsWhile([this] { return soul_.isShown(); }), says(&GrowthPanel::soulExtras)},
        {"Own/Elements", showsWhile([this] { return element_.isShown(); }),
         copies(
             "Element",
             [this] { return element_.isShown() ? List<int64_t>{1, 2, 3, 4, 5, 6} : List<int64_t>(); },
             &GrowthPanel::drawElement)},
        {"Own/Btn_GradePreview", press([this] { PetManager::openGradePreview(*record()); }),
         showsWhile([this] { return grade_.isShown() && growth_.canGrade(*record()); })},
        {"Own/Btn_GradePreview/Text", label("GrowthPanel_Preview")},
        {"Own/Btn_SkillPreview", press([this] { PetManager::openSkillPreview(*record()); }),
         showsWhile([this] { return grade_.isShown() && growth_.canGrade(*record()); })},
        {"Own/Btn_SkillPreview/Text", label("GrowthPanel_Skills")},
    };
  }

 private:
  void awake() override {
    struct Tab {
      std::string_view name;
      // A tab may hold several pages. The level tab has two, for levels and for breaks; they turn
      // on and off together, and either can light the tab's red dot.
      std::vector<std::pair<GrowthStep, RaisePage*>> pages;
      int64_t functionId = 0;
      Function<bool()> shows = {};
    };
    const GrowthKind& kind = growth_.kind;
    // The fifth tab is for grades or for elements, as kind.grades says, and it shows once the
    // kind's last step is open. Both pages exist as members, but the one without a tab is not
    // turned on by any.
    auto lastOpens = [this] { return growth_.kind.lastStep.isOpen(); };
    // The lambdas below copy `tab`, since this list is gone when the loop ends.
    for (const Tab& tab :
         {Tab{"GrowthPanel_Level", {{level, &level_}, {breaks, &breaks_}}},
          Tab{"GrowthPanel_Stars", {{star, &star_}}},
          Tab{"GrowthPanel_Awakening", {{awaken, &awaken_}}, kind.awakenId},
          Tab{"GrowthPanel_Soul", {{soul, &soul_}}, kind.soulId},
          kind.grades ? Tab{"GrowthPanel_Grades", {{grade, &grade_}}, 0, lastOpens}
                      : Tab{"GrowthPanel_Elements", {{element, &element_}}, 0, lastOpens}})
      tabs_.addTab(
          {.name = ScriptCallHost::phrase(tab.name),
           .turned =
               [this, tab](bool on) {
                 // The pages turn first: checkAwakening asks whether the awakening page is shown,
                 // and the redraw asks the same of the soul, element and grade pages.
                 for (auto [step, page] : tab.pages) page->turnOn(on);
                 checkAwakening();
                 redraw();
               },
           .functionId = tab.functionId,
           .shows = tab.shows,
           .redPoint =
               [this, tab] {
                 return record() && std::ranges::any_of(tab.pages, [&](auto& page) {
                          return growth_.hasRedPoint(page.first, *record());
                        });
               }});
  }
  void enable() override {
    on(growth_.kind.changed, [this] {
      // The news may have made the chosen one the player's own or changed its grade, so the
      // activation page and the model are brought up to date before the redraw.
      showChosen();
      if (growth_.kind.preview && isOwned()) growth_.kind.preview->Close();  // it was for those not yet owned
      redraw();
    });
    CommonUI::openModelPanel(0, showModel_.showType);
    // Forgets which model was shown last. Otherwise showChosen would find the same look as before
    // the screen was closed and would not show the model in the panel just opened.
    looks_ = 0;
    choose(chosen_);
  }
  void disable() override {
    // Leaving the screen also ends the look at an awakening, so its red dot is marked as seen here
    // too.
    lookAtAwakening(0);
    CommonUI::closeModelPanel(0);
  }

  LookupResult<GrowthRecord> record() const { return growth_.find(chosen_); }
  LookupResult<GrowthBaseRow> row() const { return growth_.kind.base.Get(chosen_); }
  bool canBeBornAnew() const {  // now or later: the reincarnation's screen tells what it still needs
    // isOwned comes first, so the raise is asked just for one that the player has. The button
    // stays away at the last reincarnation, and for an id whose table row is missing or has no
    // condition.
    return isOwned() && !growth_.nextRaise(reincarnate, *record()).isFull() &&
           !growth_.kind.reincarnations.Get(chosen_).orEmpty().Condition.empty();
  }

  int64_t speed() const { return record() ? growth_.speed(*record()) : 0; }

  List<SkillOffer> skills() const {
    if (!record()) return {};
    List<SkillOffer> all = growth_.starSkills(*record());
    // The awakening's skill stands after those of the stars. An offer whose skill is 0 means that
    // there is none, and it is left out.
    if (SkillOffer awakened = growth_.awakenedSkill(*record()); awakened.skill) all.push_back(awakened);
    return all;
  }

  // Takes its record and its table row without a test, so each id in growth_.listed() must have
  // both.
  void drawItem(Node item, int64_t id) {
    auto record = growth_.find(id);
    item.child("Name").setText(growth_.kind.base.Get(id)->Name);
    item.child("Icon").setTexture(growth_.picture(*record));
    item.child("Rarity").setSprite(growth_.badge(*record));
    item.child("Stars").setText(record->m_starLv);
    item.child("Grey").setActive(!record->m_isHave);
    item.child("Progress").setActive(!record->m_isHave);
    item.child("Progress").setFill(growth_.progress(*record));
    item.child("Chosen").setActive(id == chosen_);
    item.setRedPoint(growth_.hasRedPoint(*record));
    item.onPress(whileHere([this, id] {
      // choose does not redraw. Without the redraw after it, the mark would stay on the old item
      // and the details would still show the old one.
      choose(id);
      redraw();
    }));
  }
  void choose(int64_t id) {
    // chosen_ is set first because checkAwakening and showChosen both read it.
    chosen_ = id;
    growth_.choose(id);
    checkAwakening();
    showChosen();
  }
  // The player looks at this one's awakening; 0: at none. Once they leave it, its red dot is gone for today.
  void lookAtAwakening(int64_t id) {
    // The exchange stores the new id and gives back the one looked at before, and it is that one
    // which gets the mark. Moving from 12 to 15 with the awakening page open marks 12, provided
    // its red dot was on. A call with the same id again marks nothing, so it can be repeated
    // freely.
    const int64_t seen = std::exchange(awakening_, id);
    if (seen != id && growth_.isOwned(seen) && growth_.hasRedPoint(awaken, *growth_.find(seen)))
      ServerValueManager::markToday(str("AwakeAlreadyShowRedPoint", seen));
  }
  // Needed after a change of tab as well as after a new choice, since either can end the look.
  void checkAwakening() { lookAtAwakening(awaken_.isShown() ? chosen_ : 0); }
  void showChosen() {  // the model may also change with the grade
    // The activation page takes the place of the tabs: it is on while there is a record that the
    // player does not own yet.
    activate_.turnOn(record() && !isOwned());
    const int64_t looks = record() ? growth_.lookId(*record()) : 0;
    // The model is shown again only when the look differs from the last one. A look of 0 shows
    // nothing but is still remembered, so the next real look counts as a change.
    if (std::exchange(looks_, looks) != looks && looks)
      showModel_(0, {.what = {.configId = looks}, .origin = child("Model")});
  }
  void drawBond(Node row, int64_t bond) {
    const Raise next = growth_.nextBond(bond);
    row.child("Name").setText(ScriptCallHost::phrase("GrowthPanel_Bond", bond, next.level));
    // The reason is worked out once for both uses: it stands in the row, and it floats up when the
    // player presses a bond that cannot rise.
    const std::string why = next.isFull() ? std::string(ScriptCallHost::phrase("RaisePage_Full")) : next.why;
    row.child("Why").setText(why);
    row.setRedPoint(next.can());
    row.onPress(whileHere([=, this] {
      // next.level is the bond's present level, and the request names the one above it: at level 2
      // it asks for 3.
      if (next.can()) growth_.sendRequest(GrowthStep::bond, {.m_id = bond, .m_num = next.level + 1});
      else CommonNotice::floatText(why);
    }));
  }
  void drawElement(Node row, int64_t type) {
    // These rows exist just while the element page is shown, and they count on a record being
    // chosen then. The type runs from 1 to 6.
    const Raise next = growth_.nextElement(*record(), type);
    row.child("Name").setText(ScriptCallHost::phrase(str("GrowthPanel_Element", type)));
    // An element has a single step, so a raise that is full means that it is awake.
    row.child("Awake").setActive(next.isFull());
    row.child("Chosen").setActive(type == chosenElement_);
    row.setRedPoint(next.can());
    row.onPress(whileHere([this, type] {
      // The element page reads chosenElement_ through next and gain, so storing it and redrawing
      // is enough to turn that page to the other element.
      chosenElement_ = type;
      redraw();
    }));
  }
  std::string soulExtras() const {
    std::string all;
    if (record())
      for (const auto& line : Section::attributes(growth_.soulExtras(*record()), "+"))
        all += str(line.text, " ", line.value, "\n");
    return all;
  }
  void showPreview() {
    // The button on the preview may be pressed later, so it keeps this id and the growth, and not
    // the panel. The screen's own button shows only while the kind has a preview and the record
    // exists, so both can be read here without a test.
    const int64_t id = chosen_;
    Sections card{
        .title = row()->Name,
        // What it adds as soon as the player has it.
        .sections = {{.lines = Section::attributes(gain(star).after, "+")}},
        .battleValue = str(growth_.baseValue(id))};
    // For one not yet owned, the star step is its activation. The preview offers the button just
    // when that step can be done at once.
    if (growth_.nextRaise(star, *record()).can())
      card.buttons = {
          {.name = ScriptCallHost::phrase("GrowthPanel_Activate"),
           .press = [&growth = growth_, id] { growth.activate(id, {}); }}};
    (*growth_.kind.preview).Open(card);
  }
  // The reincarnation screen stays tied to this id even if another is chosen later. `next` finds
  // the record anew at each call, so it follows the server's news. The table row is there, because
  // canBeBornAnew shows the button only if that row has a condition.
  void openReincarnation() {
    Growth& growth = growth_;
    const int64_t id = chosen_;
    ReincarnatePanel.Open(
        {.kind = growth.kind.number,
         .id = id,
         .row = *growth.kind.reincarnations.Get(id),
         .next = [&growth, id] { return growth.nextRaise(reincarnate, *growth.find(id)); },
         .ask = [&growth, id] { growth.raise(reincarnate, id); },
         .changed = std::string(growth.kind.changed)});
  }
  // m_type carries the present state, not the wanted one. The button shows only for an owned one,
  // which is why the record is read without a test.
  void switchFighting() { growth_.kind.fight({.m_id = chosen_, .m_type = record()->m_isBattle}); }
  // Describes the page of one step. Its lambdas read chosen_ when they are called, so one page
  // serves whichever is chosen at that time.
  RaisePage::Definition way(GrowthStep step, std::string button, AutoRaise* repeats = nullptr) {
    return {
        .button = std::move(button),
        .next = [this, step] { return next(step); },
        .ask =
            [this, step] {
              // An element's request must also name its type, which raise has no place for, so it
              // is sent directly.
              if (step == element) growth_.sendRequest(step, {.m_id = chosen_, .m_type = chosenElement_});
              else growth_.raise(step, chosen_);
            },
        .repeats = repeats,
        .brings = [this, step] { return gain(step); },
        .red =
            [this, step] {
              // For elements the dot speaks of the chosen one alone, since the page's button wakes
              // just that one. The other steps use the same test as their tab.
              return record() && (step == element ? next(step).can() : growth_.hasRedPoint(step, *record()));
            }};
  }
  // The level page is the ordinary one with more: it can repeat by itself, buy the food that is
  // missing and offer food for sale.
  RaisePage::Definition levelWay() {
    RaisePage::Definition all = way(level, "GrowthPanel_LevelUp", &growth_.up);
    all.buys = &growth_.buysMissingFood;
    all.buysFood = [this](const WayBack& way) { return growth_.offerFood(level, chosen_, way); };
    // Begins with the break as soon as one is allowed, and otherwise with the next level.
    all.begins = [this] {
      const Raise breaking = next(breaks);
      return breaking.allowed ? breaking : next(level);
    };
    return all;
  }
  // Without a record it gives an empty raise, so a page may ask even while nothing is chosen.
  Raise next(GrowthStep step) const {
    if (!record()) return {};
    return step == element ? growth_.nextElement(*record(), chosenElement_)
                           : growth_.nextRaise(step, *record());
  }
  // Works out before and after on a copy of the record, so a record must be there when this is
  // called.
  RaisePage::Gain gain(GrowthStep step) const {
    GrowthRecord after = *record();
    // One not yet owned adds nothing so far, so `before` is empty whatever the step is.
    if (!isOwned()) {
      after.m_starLv = 1;  // a new one has one star
      return {{}, growth_.attributes(after)};
    }
    // Each element has one bit, counted from type 1: type 3 sets 1 << 2, which is 4, and a mask of
    // 1 becomes 5, so those already awake stay so. The other steps add one to their own field. Any
    // step not named there counts as the soul, so a new step needs a branch of its own.
    if (step == element) after.m_ele_awaken |= 1 << (chosenElement_ - 1);
    else
      ++(step == level    ? after.m_level
         : step == breaks ? after.m_breakLv
         : step == star   ? after.m_starLv
         : step == awaken ? after.m_awakeLv
         : step == grade  ? after.m_grade
                          : after.m_soulLv);
    // This has to follow the increment. Done earlier, it would raise m_breakLv instead of m_level.
    if (step == level) step = breaks;  // levels and breaks add to the same attributes
    return {growth_.attributes(step, *record()), growth_.attributes(step, after)};
  }

  // Members are built in the order in which they stand here. The pages below call way and levelWay
  // while they are built, and levelWay already reads growth_, so growth_ must stay above them.
  Growth& growth_;
  const CommonUI::ModelShower& showModel_;
  // 0 means none for the first two and for awakening_. looks_ is the model last shown, and
  // awakening_ is the one whose awakening is on view. chosenElement_ starts at 1 because element
  // types do.
  int64_t chosen_ = 0, looks_ = 0, chosenElement_ = 1, awakening_ = 0;
  // A kept choice counts only if it is still in the list; otherwise chosen_ stays as it is.
  KeptChoice kept_{*this, "List", chosen_, [this](int64_t id) {
                     if (contains(growth_.listed(), id)) choose(id);
                   }};
  GrowthLight light_{*this, "Name"};
  TabStrip tabs_{*this, "Own/Tabs"};
  KeptChoice keptElement_{*this, "Own/Elements", chosenElement_};
  // Activation is the star step of one not yet owned. The page stands outside "Own", which is
  // hidden at that time.
  RaisePage activate_{*this, "ActivatePage", way(star, "GrowthPanel_Activate")};
  RaisePage level_{*this, "Own/LevelPage", levelWay()};
  RaisePage breaks_{*this, "Own/BreakPage", way(breaks, "GrowthPanel_Break")};
  RaisePage star_{*this, "Own/StarPage", way(star, "GrowthPanel_StarUp")};
  RaisePage awaken_{*this, "Own/AwakenPage", way(awaken, "GrowthPanel_Awaken")};
  RaisePage soul_{*this, "Own/SoulPage", way(soul, "GrowthPanel_SoulUp")};
  RaisePage element_{*this, "Own/ElementPage", way(element, "GrowthPanel_WakeElement")};
  RaisePage grade_{*this, "Own/GradePage", way(grade, "GrowthPanel_GradeUp")};

 public:
  void Show(const GrowthVisit& visit) {
    const List<int64_t> listed = growth_.listed();
    auto isListed = [&](int64_t id) { return std::ranges::find(listed, id) != listed.end(); };
    // The visit's id is taken if it is listed, then the earlier choice, then the first in the
    // list. With {11, 12} listed, a visit to 99 keeps 12 if that was chosen. An empty list gives
    // 0.
    choose(isListed(visit.id) ? visit.id : isListed(chosen_) ? chosen_ : listed.empty() ? 0 : listed[0]);
    // With nothing chosen, no page may stay on. Otherwise the visit's tab goes first and 0 keeps
    // the current one; if there is none yet either, the max makes it tab 1.
    if (!chosen_) tabs_.turnAllOff();
    else tabs_.switchTo(std::max<int64_t>(visit.tab ? visit.tab : tabs_.currentTab(), 1));
  }
};

class Mounts final : public GrowthPanel {
  Controls controls() override {
    Controls all = GrowthPanel::controls();
    // Mounts alone add a control to the shared ones: the way to get a mount, as long as the chosen
    // one is not owned.
    all.push_back({"GetMount", showsWhile([this] { return !isOwned(); }), Trait{.draw = [this](Node node) {
                     Prefabs::addWayToMounts(node, wayBack());
                   }}});
    return all;
  }

 public:
  Mounts() : GrowthPanel(MountGrowthManager::mounts, CommonUI::ShowMountModel) {}
};
struct Pets final : GrowthPanel {
  Pets() : GrowthPanel(PetManager::pets, CommonUI::ShowPetModel) {}
};
struct Wings final : GrowthPanel {
  Wings() : GrowthPanel(WingManager::wings, CommonUI::ShowWingsModel) {}
};

}  // namespace

SCREEN(MountGrowthManager::MountGrowthPanel, Mounts)
SCREEN(PetManager::PetGrowthPanel, Pets)
SCREEN(WingManager::WingGrowthPanel, Wings)

}  // namespace layer
