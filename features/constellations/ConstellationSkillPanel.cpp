/*
 * Draws the holes that constellations share above the list of skills on offer, and turns taps into
 * requests. A tap on a hole asks to open it, empty it or fill it; a press on a skill puts it into
 * the first free hole. The panel changes no hole itself: it sends through openHole, insertSkill
 * and removeSkill, and draws anew on changed or starRaised. The id from Show puts that
 * constellation's skills first, which also decides what a tapped empty hole receives.
 */
#include "config/columns.h"
#include "core/lookUp.h"
#include "features/constellations/ConstellationSkills.h"
#include "features/constellations/StarSouls.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/growth/drawSkill.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

using namespace ConstellationManager;
using ScriptCallHost::phrase;

namespace {

// The holes, which all constellations share, and the skills that the player can put there.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("XZPanel_Skills")},
        {"Holes", copies(
                      "Hole", [] { return skillHoles().all(); }, &Panel::drawHole)},
        {"Skills", copies("Skill", &Panel::offers, &Panel::drawOffer)},
    };
  }
  void enable() override { redrawsOn(changed, starRaised); }

  List<SkillOffer> offers() const {  // first those of the constellation from which the player came
    auto all = allSkills();
    // The key is a bool, and false sorts before true, so offers of id_ lead. The stable sort
    // leaves the others in the order of allSkills.
    std::ranges::stable_sort(all, {}, [this](const SkillOffer& offer) { return offer.owner != id_; });
    return all;
  }

  static std::string nameIn(const SkillSlot& hole) {
    if (!hole.owner) return {};
    for (const auto& row : ConstellationSkillData.rows())  // the skill may come from guards who have left
      if (row.ID == hole.owner)
        for (const auto& [type, skill] : rowsOf<2>(row.SkillId))
          if (skill == hole.m_skillId) return skillName({.type = type, .skill = skill});
    // No row lists this skill for the owner, as with a default skill, so the name is looked up
    // without a type.
    return skillName({.skill = hole.m_skillId});
  }
  void drawHole(Node cell, const SkillSlot& hole) {
    const int64_t position = hole.m_pos;
    cell.child("Name").setText(nameIn(hole));
    cell.child("Opens").setText(hole.m_isOpen ? "" : opensWhen(position));
    cell.setGrey(!hole.m_isOpen);
    cell.setRedPoint(lockedHoleIsRed(position) || (hole.m_isOpen && !hole.owner && emptyHolesAreRed()));
    onPressOnceRead(cell, str(hole.owner), whileHere([this, hole] { tap(hole); }));
  }
  void tap(const SkillSlot& hole) {
    if (!hole.m_isOpen) offerHole(hole.m_pos);
    else if (hole.owner) removeSkill(hole.m_pos);
    else fill(hole.m_pos);
  }
  void fill(int64_t position) {
    const auto all = offers();
    const auto idle = lookUpIf(all, isIdle);
    // Takes the first idle offer in the order of offers(), so a skill of id_ wins over those of
    // other constellations.
    if (idle) insertSkill(position, *idle);
    else say("XZSkillPanel_NoSkill");
  }
  void offerHole(int64_t position) {
    if (!canOpenHole(position)) return sayIsClosed(opensWhen(position));
    // Marked before the player answers, so the red dot goes even if the question is declined.
    markOfferSeen(position);
    redraw();
    auto open = [position, way = wayBackTo(id_)] {
      // The price is read again here, because the player may answer the question much later.
      if (hasAllOrShows(priceOf(position), "Shouhu13", way)) openHole(position);
    };
    const auto price = priceOf(position);
    // A hole without a price opens unasked. The return also keeps price[0] below within the list.
    if (price.empty()) return open();
    CommonNotice::askToConfirm(
        phrase("XZSkillPanel_Open", price[0].count, ItemDisplay::itemName(price[0].item)), open);
  }

  void drawOffer(Node row, const SkillOffer& offer) {
    drawSkill(row, offer);
    row.child("Held").setActive(offer.isHeld);
    const bool isActive = find(offer.owner).orEmpty().isActive;
    row.setGrey(!offer.isOwned || !isActive);
    row.onPress([offer, isActive] {
      // The refusals go from the broadest reason to the narrowest; the first that applies is the
      // one told.
      if (!isActive) return say("XZSkillPanel_Inactive");
      if (!offer.isOwned) return say("XZSkillPanel_NeedsGuards");
      if (offer.isHeld) return say("XZSkillPanel_InHole", holeOf(offer));
      // firstFree gives 0 when no hole is free, since positions count from 1.
      if (const int64_t free = skillHoles().firstFree()) insertSkill(free, offer);
      else say("SpiritPanel_NoPlace");
    });
  }

  int64_t id_ = 0;

 public:
  void Show(int64_t id) { id_ = id; }
};

}  // namespace

SCREEN(ConstellationSkillPanel, Panel)

}  // namespace layer
