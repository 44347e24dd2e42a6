/*
 * Shows the horcruxes on three tabs: one grows a chosen horcrux, one feeds the common soul, one
 * fills the places for skills. The pages keep hardly more than the choice and what the model
 * shows; the rest is read from HorcruxManager at each drawing. Buttons send requests through it,
 * and its `changed` event has the screen drawn again. The panel also passes that event to the
 * first page, whose model stays in view beside the others.
 */
#include "core/lookUp.h"
#include "features/horcruxes/HorcruxManager.h"
#include "host/Texts.h"
#include "schema/HorcruxManager.h"
#include "screens/PanelScript.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/models/Models.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace HorcruxManager;
using ScriptCallHost::phrase;

namespace {

constexpr char missingItemsTextKey[] = "Hallows_Desc7";

// Lists all horcruxes, and offers the next step of the chosen one.
class DevelopPage final : public Page {
 public:
  using Page::Page;
  // Notes what the model is built from, so that followGrowth can tell when it is out of date.
  // Before a horcrux is chosen no model is shown, and showOrder clears the effect.
  void showModel() {  // the model of the chosen horcrux stands beside the other pages, too
    isGrowing_ = isGrowing();
    if (id_)
      CommonUI::showHorcruxModel(
          0, {.what = {.configId = id_, .isGrowing = isGrowing_}, .origin = child("ModelPos")});
    showOrder();
  }
  // `changed` also comes for things that don't touch the model. It is therefore built anew just
  // when the horcrux starts or ceases to grow; a new order alone changes the effect. showModel
  // ends with showOrder, so one branch is enough.
  void followGrowth() {
    if (isGrowing() != isGrowing_) showModel();
    else if (order() != order_) showOrder();
  }

 private:
  Controls controls() override {
    return {
        {"List", copies("Horcrux", all, &DevelopPage::draw)},
        {"Name", says([this] { return nameOf(chosen()); })},
        {"Progress", says([this] {
           const Horcrux horcrux = chosen();
           return phrase("Horcrux_Progress", horcrux.m_order, horcrux.m_point, horcrux.m_level);
         })},
        {"BattleValue", says([this] { return BattleValueManager::battleValue(attributes(chosen())); })},
    };
  }
  void awake() override { step_.turnOn(true); }
  // Keeps an earlier choice. Otherwise it takes the first of all(), which puts owned horcruxes of
  // the highest order in front; with an empty list nothing is chosen.
  void enable() override {
    if (const auto shown = all(); !id_ && !shown.empty()) choose(shown[0].m_cfgId);
  }

  static std::string nameOf(const Horcrux& horcrux) {
    return phrase(HorcuxBaseData.Get(horcrux.m_cfgId).orEmpty().Name);
  }
  // Looked up at each call, so the texts and steps follow the server's news; without a match it is
  // an empty horcrux.
  Horcrux chosen() const { return findHorcrux(id_).orEmpty(); }
  bool isGrowing() const { return chosen().m_isHave && !isFullyGrown(chosen()); }
  // 0 stands for a horcrux that isn't owned, and makes showOrder clear the effect.
  int64_t order() const { return chosen().m_isHave ? chosen().m_order : 0; }
  void showOrder() {  // each has an effect of its own, beside the model
    order_ = order();
    if (order_) eventHub::emit("CreateHorcruxModelOrderVfx", order_);
    else eventHub::emit("ClearHorcruxModelOrderVfx");
  }
  // The repetition is stopped before markSeen, which points it at the new horcrux; left running,
  // it would go on to spend items on that one.
  void choose(int64_t id) {
    id_ = id;
    autoUp.turn(false);
    markSeen(id);
    showModel();
    redraw();
  }
  void draw(Node cell, const Horcrux& horcrux) {
    cell.child("Name").setText(nameOf(horcrux));
    cell.child("Chosen").setActive(horcrux.m_cfgId == id_);
    cell.setGrey(!horcrux.m_isHave);
    // Red for a horcrux not yet looked at, or one whose next step can be taken now.
    // horcruxesAreRed uses the same two reasons for the tab.
    cell.setRedPoint(isNew(horcrux.m_cfgId) || nextStep(horcrux).raise.can());
    cell.onPress(whileHere([this, id = horcrux.m_cfgId] { choose(id); }));
  }
  // `ask` needs no more than the id, because askForNextStep works out the step again from the
  // present state. `brings` sets the attributes now against those after a single step.
  RaisePage::Definition stepWay() {
    return {
        .button = "Horcrux_Step",
        .next = [this] { return nextStep(chosen()).raise; },
        .ask = [this](const Raise&) { HorcruxManager::askForNextStep(id_); },
        .repeats = &autoUp,
        .brings = [this] { return RaisePage::Gain{attributes(chosen()), attributes(raised(chosen()))}; },
        .lacks = missingItemsTextKey};
  }

  int64_t id_ = 0;
  bool isGrowing_ = false;  // as the model shows it
  int64_t order_ = 0;       // likewise
  // Takes id_ in its constructor, so it has to stay declared after it: members are initialised in
  // the order of their declaration.
  KeptChoice kept_{*this, "Develop/List", id_, [this](int64_t id) { choose(id); }};
  GrowthLight light_{*this, "Name"};
  RaisePage step_{*this, "StepPage", stepWay()};
};

// Feeds the soul that all horcruxes share, and gives it pills.
class SoulPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override {
    // A pill's controls are shown only while the soul names an item for that type; 0 means there
    // is none.
    auto exists = [this](int64_t type) { return showsWhile([type] { return soul.pill(type) != 0; }); };
    return {
        {"BattleValue", says([] { return soul.battleValue(); })},
        {"Pill1", exists(1)},
        {"Pill2", exists(2)},
        {"Pill3", exists(3)}};
  }
  void awake() override {
    for (RaisePage* page : {&level_, &pill1_, &pill2_, &pill3_}) page->turnOn(true);
  }
  static RaisePage::Definition levelWay() {
    return {
        .button = "Horcrux_Feed",
        .next = [] { return soul.nextRaise(); },
        .ask = [](const Raise&) { feedSoul(); },
        .adds = [](int64_t level) { return soul.attributes(level); },
        .lacks = missingItemsTextKey};
  }
  // The step is passed on to eatPills, which reckons from it how many pills to send.
  static RaisePage::Definition pillWay(int64_t type) {
    return {
        .button = "Horcrux_Eat",
        .next = [type] { return soul.nextPill(type); },
        .ask = [type](const Raise& next) { eatPills(type, next); },
        .lacks = missingItemsTextKey};
  }

  GrowthLight light_{*this, "BattleValue"};
  RaisePage level_{*this, "LevelPage", levelWay()};
  RaisePage pill1_{*this, "Pill1", pillWay(1)}, pill2_{*this, "Pill2", pillWay(2)},
      pill3_{*this, "Pill3", pillWay(3)};
};

// The soul's places for skills, and the skills that the horcruxes offer for them.
class SkillPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override {
    return {
        {"Places", copies("Place", skillPlaces, &SkillPage::drawPlace)},
        {"Offers", copies("Offer", skills, &SkillPage::drawOffer)},
    };
  }
  void drawPlace(Node cell, const SkillSlot& slot) {
    const auto offers = skills();
    const auto held = lookUp(offers, slot.owner, &SkillOffer::owner);
    // An owner of 0 is an empty place. A place whose owner is not among the offers is drawn as
    // empty too.
    const bool isFilled = slot.owner && held;
    cell.child("Name").setText(isFilled ? skillName(*held) : std::string());
    cell.child("Opens").setText(slot.m_isOpen ? std::string() : openingText(slot.m_pos));
    const bool canOpen = slots().canOpen(slot.m_pos, soul.nextRaise().level);
    cell.setRedPoint(canOpen);
    // The offer is copied into the handler, since `offers` is a local list that is gone by the
    // time of the press. Pressing an open place takes its skill out, or does nothing if it is
    // empty; a closed one is opened if it can be, else the player reads what opens it.
    cell.onPress([=, offer = isFilled ? *held : SkillOffer{}] {
      if (slot.m_isOpen) {
        if (offer.skill) putSkill(slot.m_pos, offer, false);
      } else if (canOpen) openPlace(slot.m_pos);
      else sayIsClosed(openingText(slot.m_pos));
    });
  }
  void drawOffer(Node row, const SkillOffer& offer) {
    row.child("Name").setText(skillName(offer));
    row.child("Level").setText(str("Lv.", offer.level));
    row.child("Held").setActive(offer.isHeld);
    row.setGrey(!offer.isOwned);
    // firstFree gives 0 when no place is free, so the dot goes out once the places are filled.
    row.setRedPoint(offer.isOwned && !offer.isHeld && slots().firstFree());
    row.child("Btn_Tips").onPress([offer] { Tips::showSkillTips({offer.type, offer.skill, offer.level}); });
    // Reasons against it come first; then the skill goes into the first free place, and the player
    // doesn't choose which.
    row.onPress([offer] {
      if (!offer.isOwned || offer.isHeld)
        return say(offer.isHeld ? "SpiritPanel_Held" : "SpiritPanel_NotOwned");
      if (const int64_t free = slots().firstFree()) putSkill(free, offer, true);
      else say("SpiritPanel_NoPlace");
    });
  }
};

class Panel final : public PanelScript {
  void awake() override {
    tabs_.addTab({.name = phrase("Horcrux_Develop"), .page = &develop_, .redPoint = horcruxesAreRed});
    tabs_.addTab({.name = phrase("Horcrux_Soul"), .page = &soul_, .redPoint = soulIsRed});
    tabs_.addTab({.name = phrase("Horcrux_Skills"), .page = &skills_, .redPoint = skillsAreRed});
  }
  // The model panel is opened before the model is shown in it, both under number 0, which disable
  // closes again. followGrowth is hooked up apart from the redrawing because the model isn't one
  // of the controls.
  void enable() override {
    CommonUI::openModelPanel(0, ModelPurpose::Horcrux_Main);
    develop_.showModel();
    on(changed, [this] { develop_.followGrowth(); });
    redrawsOn(changed);
  }
  void disable() override { CommonUI::closeModelPanel(0); }

  TabStrip tabs_{*this, "Tabs"};
  DevelopPage develop_{*this, "Develop"};
  SoulPage soul_{*this, "Soul"};
  SkillPage skills_{*this, "Skills"};

 public:
  void Show(int64_t tab) { tabs_.switchTo(tab); }
};

}  // namespace

SCREEN(HorcruxMainPanel, Panel)

}  // namespace layer
