/*
 * Lists the systems in which two players can be compared, with both battle values and bars drawn
 * to the scale of the larger. enable() copies the entries from viewed() into systems_, and the
 * rows are drawn from that copy. Waking the screen opens the panel with the two figures as well,
 * and when this screen goes, closeComparison() is called.
 */
#include "features/people/ComparisonHeading.h"
#include "features/people/ViewPlayerManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/notices/say.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace ViewPlayerManager;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// Compares the battle value that each system of the game gives both players. Where the other player is ahead,
// a button leads to where the player can raise theirs.
class Panel final : public PanelScript, public VisitListener {
  using Compared = msg::ComparedSystem;

  Controls controls() override {
    return {
        {"Btn_Quit", quits(quitComparison)},
        {"Systems", arrows(),
         rows(
             [this] { return int64_t(systems_.size()); },
             [this](Node row, int64_t index) { draw(row, systems_[index]); })},
    };
  }
  void enable() override {
    systems_.clear();
    // An entry that systemOf() doesn't know is dropped here, which is why draw() may dereference
    // its result without asking.
    for (const Compared& compared : viewed().m_battle_value_list)
      if (systemOf(compared.m_id)) systems_.push_back(compared);
  }
  void awake() override {
    tabs::setHost(ComparePlayersModelPanel.name, ComparePlayersPanel.name);
    ComparePlayersModelPanel.Open();
  }
  void gone() override { closeComparison(); }

  void draw(Node row, const Compared& compared) {
    const ComparableSystem& system = *systemOf(compared.m_id);
    const int64_t other = compared.m_other_value, own = compared.m_value;
    const bool isBehind = other > own;
    // With other 200 and own 50 the bars are 1 and 0.25; with other 50 and own 200 they are 0.25
    // and 1. Where both are 0 both bars stay empty, as nothing is divided by zero.
    auto part = [](int64_t value, int64_t of) {
      return value > 0 && of > 0 ? double(value) / double(of) : 0;
    };
    row.child("Icon").setSprite(str("Atlas53/53_ic_", system.icon));
    row.child("Icon").setNativeSize();
    row.child("Name").setText(phrase(system.name));
    row.child("Other").setText(GetNumberString(other));
    row.child("Own").setText(GetNumberString(own));
    row.child("OtherBar").setFill(isBehind ? 1 : part(other, own));
    row.child("OwnBar").setFill(isBehind ? part(own, other) : part(own, own));
    if (own > 0) row.child("OwnBar").setSprite(isBehind ? "Atlas53/53_ln_DuiBi_3" : "Atlas53/53_ln_DuiBi_2");
    row.child("Note").setText(own <= 0 && !system.isOpen() ? phrase("ViewPlayer20") : std::string());

    Node jump = row.child("Btn_Jump");
    // A system in which the player has no value yet gets the button only if it is open to them.
    jump.setActive(isBehind && system.jumpId && (own > 0 || system.isOpen()));
    jump.child("Text").setText(phrase("ViewPlayer21"));
    jump.onPress([id = system.jumpId] {
      // Asked before anything closes, so a refused jump leaves the comparison on the screen.
      if (UIJumpManager::verdictOn(id) != UIJumpManager::goes) return say("AutoExport613");
      closeComparison();
      UIJumpManager::jumpTo(id);
    });
    Node details = row.child("Btn_Details");
    const auto& places = compared.m_playerInfo;
    details.setActive(system.hasDetails && !(places.m_self.empty() && places.m_other.empty()));
    details.child("Text").setText(phrase("ViewPlayer14"));
    // The handler keeps its own copy of the entry, because enable() may refill systems_ while the
    // row still exists.
    details.onPress([compared] { ComparePlayersDetailPanel.Open(compared); });
  }

  List<Compared> systems_;
  ComparisonHeading other_{*this, "Left", true}, own_{*this, "Right", false};
};

}  // namespace

SCREEN(ComparePlayersPanel, Panel)

}  // namespace layer
