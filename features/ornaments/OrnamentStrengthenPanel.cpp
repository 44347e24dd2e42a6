/*
 * Lets the player choose a worn ornament and raise its level or order. The choice is kept in
 * strengthenedId(), outside the panel: Show and the rows set it, and piece() turns it into a worn
 * piece or null. The raise page builds on piece() for the next step, the request and the gain. The
 * replies only bring up a message, while the redraw comes from `changed`.
 */
#include "features/ornaments/OrnamentManager.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace OrnamentManager;

namespace {

// Shows the pieces that the player wears, and what the next level or order of the chosen one brings.
class StrengthenPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&StrengthenPanel::Close)},
        {"Worn", rows([] { return pieces().worn().size(); }, &StrengthenPanel::drawPiece)},
    };
  }
  void awake() override {
    page_.turnOn(true);
    on(&StrengthenPanel::GS2U_OrnamentIntRet);
    on(&StrengthenPanel::GS2U_OrnamentBreakRet);
  }
  void enable() override { redrawsOn(changed); }
  // The piece's new level may come only later, so the player reads just its name.
  void GS2U_OrnamentIntRet(const msg::GS2U_OrnamentIntRet& reply) {
    const auto risen = pieces().find(reply.m_uid);
    if (!reply.m_err_code && risen) say("OrnamentPanel_Stronger", ItemDisplay::itemName(risen->m_cfg_id));
  }
  // This reply carries the piece itself, so the name needs no lookup, unlike after a level.
  void GS2U_OrnamentBreakRet(const msg::GS2U_OrnamentBreakRet& reply) {
    if (!reply.m_err_code) say("OrnamentPanel_Higher", ItemDisplay::itemName(reply.m_orn.m_cfg_id));
  }

  // Null when the chosen piece is gone or has been taken off, so what is shown is limited to worn
  // pieces.
  static LookupResult<LinePiece> piece() {
    auto found = pieces().find(strengthenedId());
    return found && found->m_isEquipOn ? found : nullptr;
  }

  void drawPiece(Node row, int64_t index) {
    const LinePiece& worn = pieces().worn()[index];
    clearCells(row.child("Icon"));
    ItemDisplay::showItem(row.child("Icon"), cellOf(worn));
    row.child("Name").setText(nameOfPlace(worn.m_part));
    row.child("Chosen").setActive(worn.m_uid == strengthenedId());
    row.setRedPoint(nextRaise(worn).can());
    row.onPress(whileHere([this, id = worn.m_uid] {
      strengthenedId() = id;
      redraw();
    }));
  }
  // Raises a copy by one step and compares the attributes, so the real piece stays as it is. If a
  // piece of order 2 and level 10 needs an order, it is compared with order 3 and level 10.
  static RaisePage::Gain nextGain() {
    if (!piece()) return {};
    LinePiece after = *piece();
    ++(needsOrder(*piece()) ? after.m_order : after.m_level);
    return {attributesOf(*piece()), attributesOf(after)};
  }

  // An id handed back is taken only if that piece is still worn; otherwise the current choice
  // stays.
  KeptChoice kept_{
      *this, "Worn", [] { return List<int64_t>{strengthenedId()}; },
      [](const List<int64_t>& ids) {
        if (pieces().isWorn(ids[0])) strengthenedId() = ids[0];
      }};
  RaisePage page_{
      *this,
      "StrengthenPage",
      {.button = "OrnamentPanel_Strengthen",
       .next = [] { return piece() ? nextRaise(*piece()) : Raise(); },
       .ask = [] { raise(*piece()); },
       .repeats = &autoStrengthening,
       .repeatsAnywhere = true,
       .brings = nextGain}};

 public:
  // Keeps the wanted id if it is worn, else takes the first worn piece. If nothing is worn the id
  // is stored as it is, and piece() then gives null.
  void Show(int64_t id) {
    strengthenedId() = pieces().isWorn(id) || pieces().worn().empty() ? id : pieces().worn()[0].m_uid;
  }
};

}  // namespace

SCREEN(OrnamentStrengthenPanel, StrengthenPanel)

}  // namespace layer
