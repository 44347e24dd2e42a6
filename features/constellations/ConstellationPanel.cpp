/*
 * Shows the chosen constellation with its strength and effects, lists the ones to choose from, and
 * lets the player activate or raise it. One id drives all of this: Show, a press in the list and
 * the kept choice set it and then call refresh. That plays the activation effect if it is due,
 * turns on the page that fits and redraws; the events of the manager, the growths and the bag lead
 * there too.
 */
#include "core/textAndNumbers.h"
#include "features/constellations/ConstellationGuards.h"
#include "features/constellations/ConstellationSkills.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/screens/Effect.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace ConstellationManager;
using ScriptCallHost::phrase;

namespace {

// All constellations, the next star of the chosen one, and buttons for its guards, skills and souls.
class Panel final : public PanelScript {
  Controls controls() override {
    // BattleValue adds the constellation's own attributes and its guards. The red point for skills
    // asks about the holes without an id, so it is the same for each constellation.
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Background", texture([this] { return row(id_).background; })},
        {"Effect", Trait{.draw = [this](Node place) { shine(place); }}},
        {"List", copies("Constellation", listedIds, &Panel::draw)},
        {"Name", says([this] { return phrase(row(id_).Name); })},
        {"BattleValue", says([this] {
           return BattleValueManager::battleValue(attributes(chosen())) + guardsBattleValue(chosen());
         })},
        {"Btn_Guards/Text", label("XZPanel_Guards")},
        {"Btn_Guards", press([this] { openGuards(id_); }),
         redPoint([this] { return isAnyGuardPlaceRed(chosen()); })},
        {"Btn_Skills/Text", label("XZPanel_Skills")},
        {"Btn_Skills", press([this] { ConstellationSkillPanel.Open(id_); }),
         redPoint([] { return lockedHolesAreRed() || emptyHolesAreRed(); })},
        {"Btn_Souls/Text", label("XZPanel_Souls")},
        {"Btn_Souls", press([this] { openSouls(id_); }), redPoint([this] { return areSoulsRed(id_); })},
    };
  }
  void awake() override {
    // These call refresh and not just a redraw, because an activation also has to swap the two
    // pages.
    on(changed, &Panel::refresh);
    on(starRaised, &Panel::refresh);
    on(ItemBags::itemsChanged, &Panel::refresh);
  }

  void disable() override {
    shine_.end();
    birth_.end();
  }

  static bool areSoulsRed(int64_t id) {
    return canImproveAny(Improvement::wear, id) ||
           std::ranges::any_of(
               growths, [id](Improvement improvement) { return canImproveAny(improvement, id); });
  }
  static const ConstellationBaseRow& row(int64_t id) { return ConstellationBaseData.Get(id).orEmpty(); }
  const Constellation& chosen() const { return find(id_).orEmpty(); }
  // A star without a row gives the properties of an empty row, so asking for one beyond the last
  // is allowed.
  PropertyList starAttributes(int64_t star) const {
    return EquipManager::asProperties(ConstellationStarData.Get(key(id_, star)).orEmpty().AttrAdd);
  }

  void shine(Node place) {
    const std::string& path = row(id_).BackEffect;
    // A constellation without an effect has to end the one that runs, or that of the one chosen
    // before would go on behind it.
    if (path.empty()) shine_.end();
    else shine_.keep(path, place, effectAt());
  }
  Vector3 effectAt() const {
    const auto& at = row(id_).EffectPosition;
    // Fewer than three numbers mean no position, and the default vector is used.
    return at.size() < 3 ? Vector3() : Vector3{at[0], at[1], at[2]};
  }

  void refresh() {
    const bool isActive = chosen().isActive;
    // The exchange stands left of && so that it runs on every refresh. While constellation 5 is
    // inactive, sleeps_ is 5; the first refresh after its activation gets 5 back, finds it active
    // and plays the effect, and leaves 0, so it plays once. Choosing 6, already active, gets 5
    // back and plays nothing.
    const bool isNew = std::exchange(sleeps_, isActive ? 0 : id_) == id_ && isActive;
    if (const auto& path = row(id_).ActivationEffect; isNew && !path.empty())
      birth_.play(path, child("Effect"), effectAt());
    // Both are set each time, so that one of the two pages is on and the other off.
    activation_.turnOn(!chosen().isActive);
    star_.turnOn(chosen().isActive);
    redraw();
  }
  void draw(Node cell, int64_t id) {
    const Constellation& constellation = *find(id);
    cell.child("Icon").setTexture("Textures/png/itemicon/" + row(id).HeadPic);
    cell.child("Name").setText(phrase(row(id).Name));
    cell.child("Star").setText(constellation.isActive ? phrase("XZPanel_Star", constellation.m_star) : "");
    cell.child("Chosen").setActive(id == id_);
    cell.setGrey(!constellation.isActive);
    cell.setRedPoint(nextStar(constellation).can() || isAnyGuardPlaceRed(constellation) || areSoulsRed(id));
    cell.onPress(whileHere([this, id] {
      id_ = id;
      // A redraw alone would leave the page of the constellation chosen before.
      refresh();
    }));
  }

  // Both pages share this and differ in the button only. The lambdas look up chosen() when they
  // are called, so they follow a change of id_.
  RaisePage::Definition way(std::string_view button) {
    return {
        .button = std::string(button),
        .next = [this] { return nextStar(chosen()); },
        .ask = [this](const Raise&) { raiseStar(id_); },
        .brings =
            [this] {
              const Constellation& now = chosen();
              // At star 3 the page compares the rows of stars 3 and 4. Before activation it
              // compares nothing with the row of the star already set.
              return now.isActive
                         ? RaisePage::
                               Gain{starAttributes(now.m_star), starAttributes(math::sum(now.m_star, 1))}
                         : RaisePage::Gain{{}, starAttributes(now.m_star)};
            }};
  }

  int64_t id_ = 0;
  KeptChoice kept_{*this, "List", id_, [this](int64_t id) {
                     id_ = id;
                     refresh();
                   }};
  int64_t sleeps_ = 0;    // id_ as long as that constellation isn't active
  Effect shine_, birth_;  // behind the constellation, and when the player activates it
  // way runs while the panel is still being built. It only makes lambdas and reads no state
  // itself.
  RaisePage activation_{*this, "Activation", way("SKILL_ACTIVE")}, star_{*this, "Star", way("XZPanel_Raise")};

 public:
  void Show(const ConstellationVisit& shown) {
    comesBackTo(shown.back);
    // Has to be set before refresh, which works out the page, the effects and sleeps_ from it.
    id_ = shown.id;
    refresh();
  }
};

}  // namespace

SCREEN(ConstellationPanel, Panel)

}  // namespace layer
