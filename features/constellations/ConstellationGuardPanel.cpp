/*
 * Lets the player pick guards for the places of one constellation. The shown place is the state
 * behind it: a press on a place cell changes its position and redraws, and the candidates, the
 * removal button and the chosen mark are worked out from it anew. Presses on a guard or on the
 * buttons below only send requests; the new guard shows up once the manager has stored the
 * server's news and emitted the event on which the panel redraws.
 */
#include "features/constellations/ConstellationGuards.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/screens/KeptChoice.h"

namespace layer {

using namespace ConstellationManager;
using ScriptCallHost::phrase;

namespace {

// The four guards' places of a constellation, and the guards that the chosen place could have.
class Panel final : public PanelScript {
  Controls controls() override {
    // A locked place lists no candidates, since guardAt is missing there. An empty one lists them
    // but hides Btn_Down, which needs an id above 0.
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title",
         says([this] { return phrase(ConstellationBaseData.Get(place_.constellationId).orEmpty().Name); })},
        {"BattleValue", says([this] { return guardsBattleValue(find(place_.constellationId).orEmpty()); })},
        {"Places", copies(
                       "Place", [] { return List<int64_t>{1, 2, 3, 4}; }, &Panel::drawPlace)},
        {"Guards", copies(
                       "Guard", [this] { return guardAt(place_) ? candidates(place_) : List<int64_t>(); },
                       &Panel::drawGuard)},
        {"Btn_Down/Text", label("XZGuardPanel_Down")},
        {"Btn_Down", press([this] { removeGuard(place_); }),
         showsWhile([this] { return guardAt(place_).value_or(0) > 0; })},
        {"Btn_All/Text", label("XZGuardPanel_All")},
        {"Btn_All", press([this] { setBestGuards(place_.constellationId); }),
         redPoint([this] { return isAnyGuardPlaceRed(find(place_.constellationId).orEmpty()); })},
    };
  }
  void enable() override { redrawsOn(changed, starRaised); }

  void drawPlace(Node cell, int64_t position) {
    const Place place{place_.constellationId, position};
    const auto& takes = guardPlace(place);
    const auto id = guardAt(place);
    const auto guard = id ? guardOf(*id, takes.GuardType) : std::nullopt;
    // A missing id never equals 0, so a place can't be both locked and empty; with a guard's id it
    // is neither.
    const bool isLocked = !id, isEmpty = id == 0;

    cell.child("Image_Icon").setActive(bool(guard));
    cell.child("SSR_Img").setActive(bool(guard));
    if (guard) {
      cell.child("Image_Icon").setTexture(guard->picture);
      cell.child("SSR_Img").setSprite(rarityIcon(guard->rarity));
    }
    cell.child("Ts_Change").setActive(guard && guard->isReborn);
    // Only an empty place tells what it asks for: a GuardGrade of 2 shows as "SS".
    cell.child("TypeText").setText(isEmpty ? guardTypeName(takes.GuardType) : "");
    cell.child("QualityText").setText(isEmpty ? rarityLetters(takes.GuardGrade) : "");
    cell.child("Ts_Lock").setActive(isLocked);
    if (isLocked)
      cell.child("Ts_Lock/UnlockCondition/Text").setText(phrase("Constellation_Desc71", unlockStar(place)));
    cell.child("Chosen").setActive(position == place_.position);
    cell.setRedPoint(isGuardPlaceRed(place));
    cell.onPress(whileHere([this, position] {
      place_.position = position;
      redraw();
    }));
  }
  void drawGuard(Node row, int64_t id) {
    // The type comes from the place, as an id alone doesn't tell whether to look among mounts,
    // pets, wings or relics.
    const int64_t type = guardPlace(place_).GuardType;
    const auto guard = guardOf(id, type);
    if (!guard) return;
    row.child("Icon").setTexture(guard->picture);
    row.child("Rarity").setSprite(rarityIcon(guard->rarity));
    row.child("Name").setText(phrase(guard->name));
    row.child("Star").setText(phrase("XZPanel_Star", guard->star));
    row.child("BattleValue").setText(guardBattleValue(id, type));
    row.child("WithoutStars").setText(phrase("XZGuardPanel_WithoutStars", battleValueWithoutStars(id, type)));
    // The place is copied, so the request names the one for which this row was drawn even if
    // place_ has changed by then.
    onPressOnceRead(row, str(id), [place = place_, id] { setGuard(place, id); });
  }

  Place place_;
  // Has to stand after place_: members are initialised in order of declaration, and this one is
  // given place_.position.
  KeptChoice kept_{*this, "Places", place_.position};

 public:
  void Show(const Place& place) { place_ = place; }
};

}  // namespace

SCREEN(ConstellationGuardPanel, Panel)

}  // namespace layer
