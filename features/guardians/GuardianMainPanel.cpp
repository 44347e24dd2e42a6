/*
 * Puts two screens over the rules in GuardianManager: a main panel that lists one guardian per
 * type and details the chosen one, and a small panel that asks for the payment of a single step.
 * The controls read the state through callbacks, so a redraw is enough to bring them up to date.
 * Their buttons send requests or open another screen, and leave the state of the owned guardians
 * alone. What the server answers comes back as events, which make the panels redraw, follow an
 * advanced guardian, play an effect or close.
 */
#include "core/timer.h"
#include "features/guardians/GuardianManagerPrivate.h"
#include "host/CameraManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/restingButtons.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/models/Models.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace GuardianManager;
using ScriptCallHost::phrase;

namespace {

std::string nameOf(int64_t id) { return phrase(GuardBaseNewData.Get(id).orEmpty().NameText); }
// An owned guardian with m_time 0 is kept for good. Otherwise m_time is the moment at which it
// ends, on the clock of timer::time(), in seconds.
std::string timeOf(int64_t id) {
  const auto guard = ownedGuard(id);
  if (!guard) return phrase("Guard_None");
  return guard->m_time ? timeLeftText(double(guard->m_time) - timer::time()) : phrase("Guard_Forever");
}

// The guardians' screen: the player wears one, and activates, renews, advances, awakens and blesses them.
class Panel final : public PanelScript {
  Controls controls() override {
    // The lambdas below copy this one, but it holds only the panel's pointer, so each call asks
    // about the guardian chosen at that moment.
    auto has = [this] { return ownsGuard(id_); };
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Guards", copies("Guard", guardsInOrder, &Panel::draw)},
        {"Name", says([this] { return nameOf(id_); })},
        {"Time", live(says([this] { return timeOf(id_); }))},
        {"Skill", Trait{.draw = [this](Node node) { drawSkill(node, id_); }}},
        {"Awakening", showsWhile([=, this] { return has() && nextAwakening(id_).most > 0; })},
        {"Blessing", showsWhile([=, this] { return has() && nextBlessing(id_).most > 0; })},
        {"Effects", Trait{.hide = [this](Node) { effect_.end(); }}},
        {"Costs", costs([=, this] { return has() ? List<Cost>{} : activationChoice(id_).costs; })},
        {"Btn_Active", showsWhile([=, this] { return !has() && !activationChoice(id_).costs.empty(); }),
         press([this] { activateGuard(id_, wayBack()); }), redPoint([this] { return canTakeNextStep(id_); })},
        {"Btn_Active/Text", label("Guard_Activate")},
        {"Btn_Wear", showsOnceChosen([=, this] { return has() && !isWorn(); }, [this] { return id_; }),
         press([this] { wearGuard(id_); })},
        {"Btn_Wear/Text", label("Guard_Wear")},
        {"Btn_TakeOff", showsOnceRead([=, this] { return has() && isWorn(); }), press([] { wearGuard(0); })},
        {"Btn_TakeOff/Text", label("Guard_TakeOff")},
        {"Btn_Renew", showsWhile([=, this] {
           // has() has to come first, because ownedGuard(id_) is dereferenced right after it. The
           // test of m_time leaves out guardians kept for good, which runsOutSoon() alone would
           // let through.
           return has() && ownedGuard(id_)->m_time && runsOutSoon(id_) && !renewalChoice(id_).costs.empty();
         }),
         press([this] { openStep(GuardianStep::renewal); }),
         redPoint([this] { return canTakeNextStep(id_); })},
        {"Btn_Renew/Text", label("Guard_Renew")},
        {"Btn_Advance", showsWhile([=, this] { return has() && !advanceCost(id_).empty(); }),
         press([this] { openStep(GuardianStep::advance); }), redPoint([this] { return isAdvanceRed(id_); })},
        {"Btn_Advance/Text", label("Guard_Advance")},
        {"Btn_Forever", showsWhile([this] { return !foreverCost(id_).empty(); }),
         press([this] { openStep(GuardianStep::forever); })},
        {"Btn_Forever/Text", label("Guard_Keep")},
        {"Btn_Switch", showsWhile([] { return PlayerInfo::record().guardID != 0; }), press(switchGuard)},
        {"Btn_Switch/Text", label("Guard_Switch")},
    };
  }
  void awake() override {
    awakening_.turnOn(true);
    blessing_.turnOn(true);
    // Both events are needed: markAdvanceSeen() emits only guardOrDotChanged, while the replies to
    // wearing, awakening and blessing emit only changed.
    for (auto event : {changed, guardOrDotChanged}) on(event, &Panel::follow);
  }
  void enable() override {
    on(guardGained, [this](const Value& guard) {  // the player may look at another one by now
      if (typeOf(guard.whole()) == typeOf(id_))
        effect_.play("Prefabs/VFX/UI/Fx_UI_shouhu_xuqi_2", child("Effects"));
    });
  }

  // Doesn't redraw: follow() and the press on a cell do that after it. Marking the guardian as
  // seen before the redraw takes the dot for unseen ones off its cell.
  void choose(int64_t id) {
    id_ = id;
    markGuardSeen(id);
  }
  void follow() {  // if the chosen guardian has advanced, the next one of its type is chosen
    // The list holds one id per type, preferring the last owned row of the table. Once an advance
    // has put a later guardian into the list, the old id is no longer in it, and its type leads to
    // the new one.
    if (!contains(guardsInOrder(), id_)) choose(guardOfType(GuardBaseNewData.Get(id_).orEmpty().Type));
    redraw();
  }
  bool isWorn() const { return PlayerInfo::record().guardID == id_; }
  void openStep(GuardianStep::Kind kind) { screenOf(kind).Open({kind, id_}); }
  void draw(Node cell, int64_t id) {
    cell.child("Name").setText(nameOf(id));
    cell.child("Worn").setActive(PlayerInfo::record().guardID == id);
    cell.child("Chosen").setActive(id == id_);
    cell.setGrey(!ownsGuard(id));
    cell.child("Progress").setActive(!ownsGuard(id) && !activationChoice(id).costs.empty());
    cell.child("Progress").setFill(activationProgress(id));
    // Wider than isAnyRed(): a guardian that the player neither owns nor has looked at gets a dot
    // on its cell, but that alone doesn't redden the menu entry.
    cell.setRedPoint(canTakeNextStep(id) || isAdvanceRed(id) || canAwaken(id) || isUnseen(id));
    cell.onPress(whileHere([this, id] {
      choose(id);
      redraw();
    }));
  }

  static void drawSkill(Node node, int64_t guard) {
    using namespace ItemDisplay;
    const auto skill = EquipGhostNewData.Get(guard).orEmpty().Skill;
    node.setActive(skill.size() >= 2);
    if (skill.size() < 2) return;
    // The column is a pair of kind and id. A kind other than skill is shown as a correction.
    const int64_t kind = skill[0] == ItemDisplay::skill ? ItemDisplay::skill : correction, id = skill[1];
    showSkill(node, {.type = kind, .id = id, .press = [=] {
                       Tips::showSkillTips({.kind = kind, .id = id, .level = 1});
                     }});
  }

  // The callbacks read id_ when they are called, so the one page serves whichever guardian is
  // chosen. The same holds for the blessing page.
  RaisePage::Definition awakeningDefinition() {
    return {
        .button = "GrowthPanel_Awaken",
        .next = [this] { return nextAwakening(id_); },
        .ask = [this](const Raise&) { awaken(id_); },
        .adds = [this](int64_t level) { return awakeningAttributes(id_, level); }};
  }

  RaisePage::Definition blessingDefinition() {
    return {
        .button = "Guard_Bless",
        .next = [this] { return nextBlessing(id_); },
        .ask = [this](const Raise&) { bless(id_); },
        .adds = [this](int64_t level) { return blessingAttributes(id_, level); }};
  }

  // Has to stay above kept_, which is built from it: members are initialised in the order of their
  // declaration.
  int64_t id_ = 0;
  // A kept id is taken only while the list still has it. The id of a guardian that has since been
  // advanced is dropped, and id_ stays as it was.
  KeptChoice kept_{*this, "Guards", id_, [this](int64_t id) {
                     if (contains(guardsInOrder(), id)) choose(id);
                   }};
  Effect effect_;
  RaisePage awakening_{*this, "Awakening", awakeningDefinition()};
  RaisePage blessing_{*this, "Blessing", blessingDefinition()};

 public:
  // An id that isn't listed, such as 0, falls back to the first of the list, which is the worn
  // guardian if it is listed. With an empty list the id is taken as it is, since all[0] wouldn't
  // exist.
  void Show(const GuardianVisit& visit) {
    comesBackTo(visit.back);
    const auto all = guardsInOrder();
    choose(contains(all, visit.id) || all.empty() ? visit.id : all[0]);
  }
};

// Asks the player to pay for one step of a guardian.
class AskedPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", says([this] { return nameOf(asked_.id); })},
        {"Text", says([this] {
           // Indexed by the kind, as are the steps of Btn_Yes and the names in screenOf(). All
           // three tables have to keep the order renewal, ranOut, advance, forever.
           constexpr std::string_view texts[] = {
               "Guard_AskRenewal", "Guard_AskAnew", "Guard_AskAdvance", "Guard_AskForever"};
           return phrase(texts[asked_.kind], timeOf(asked_.id));
         })},
        {"Costs", costs([this] {
           return asked_.kind == GuardianStep::renewal   ? renewalChoice(asked_.id).costs
                  : asked_.kind == GuardianStep::ranOut  ? activationChoice(asked_.id).costs
                  : asked_.kind == GuardianStep::forever ? foreverCost(asked_.id)
                                                         : advanceCost(asked_.id);
         })},
        {"Btn_Yes", press([this] {
           constexpr void (*steps[])(int64_t, const WayBack&) = {
               renewGuard, activateGuard, advanceGuard, keepForGood};
           steps[asked_.kind](asked_.id, screenOf(asked_.kind).wayBack(asked_));
         })},
        {"Btn_Yes/Text", label("Guard_Yes")},
        {"Btn_Quit", press(&AskedPanel::Back)},
    };
  }
  void awake() override {
    on(guardGained, [this](const Value& guard) {  // after an advance this is the next one's id
      if (typeOf(guard.whole()) != typeOf(asked_.id)) return;
      // An open main panel plays its own effect on the same event, so this one is only for
      // questions that were opened without it.
      if (!GuardianMainPanel.isOpen()) shine();
      Back();
    });
    on(changed, [this] {  // a guardian that has run out meanwhile can only be activated anew
      // Renewal, advance and forever need an owned guardian, ranOut one that isn't owned. When a
      // guardian under renewal runs out, false == true fails and the panel closes. While a ranOut
      // one stays unowned, false == false holds and it redraws.
      if (ownsGuard(asked_.id) == (asked_.kind != GuardianStep::ranOut)) redraw();
      else Back();
    });
  }

  static void shine() {  // over all screens, as this one closes
    constexpr int64_t frames = 120;
    const Node effect = VFXManager::Load("Prefabs/VFX/UI/Fx_UI_shouhu_xuqi_1");
    effect.setPosition(CameraManager::PlaceOnScreen(0.5, 0.5));
    // The callback captures the node and not the panel, which closes right after. It destroys the
    // node after 120 frames, unless the node is gone by then.
    ScriptCallHost::PostCallScriptFunction(
        [effect] {
          if (effect) effect.destroy();
        },
        frames);
  }

  GuardianStep asked_;

 public:
  void Show(const GuardianStep& asked) {
    asked_ = asked;
    comesBackTo(asked.back);
    // Showing the question uses up today's reminder. Afterwards isAdvanceRed() is true only if the
    // player can pay.
    if (asked.kind == GuardianStep::advance) markAdvanceSeen(asked.id);
  }
};

// The path is the same as in screenOf(), whose named screens are the ones opened, so a change to
// one has to be made in both.
const Screen<GuardianStep> anyCard{.path = "ui/GuardPanel/GuardAskedPanel"};

}  // namespace

SCREEN(GuardianManager::GuardianMainPanel, Panel)
SCREEN(anyCard, AskedPanel)

}  // namespace layer
