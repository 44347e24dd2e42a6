/*
 * Shows the player's current career title beside the next one, and below them the promotion with
 * its costs. The data comes from CareerTitleManager, and the panel redraws when a title or the
 * player's record changes. Pressing the button sends the request, and isHigher() picks out the
 * message that counts as its answer.
 */
#include "features/achievements/CareerTitleManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/RaisePage.h"

namespace layer {

using namespace CareerTitleManager;

namespace {

// At level 3, a message with level 4 for the own career passes, one with level 3 doesn't. The
// stored level must still be the old one when this runs: once the manager has stored 4, the test 4
// > 4 fails.
bool isHigher(const msg::GS2U_PlayerTitleSync& title) {  // the server also tells titles of other careers
  return title.m_career == PlayerInfo::me().career &&
         title.m_intensity_lv > CareerTitleManager::nextPromotion().level;
}

// The player's title, and what the promotion to the next one costs.
class Panel final : public PanelScript {
  Controls controls() override {
    auto shows = [this](auto title) { return showsWhile([title] { return bool(title()); }); };
    auto name = [this](auto title) {
      // Reads the title without a check, so this text may be asked for only while there is one.
      return says([title] { return ScriptCallHost::phrase(title()->name); });
    };
    return {
        {"Title", label("TitlePanel_Title")}, {"Btn_Quit", press(&Panel::Back)},
        {"Now/Picture", sprite(ownPicture)},  {"Now/Name", shows(currentTitle), name(currentTitle)},
        {"Next", shows(nextTitle)},           {"Next/Picture", sprite([] { return nextTitle()->HeadPic; })},
        {"Next/Name", name(nextTitle)},
    };
  }
  void enable() override {
    redrawsOn(changed, PlayerInfo::recordChanged);
    promotion_.turnOn(true);
  }

  RaisePage promotion_{
      *this, "Promotion", {.button = "TitlePanel_Promote", .next = nextPromotion, .ask = [](const Raise&) {
                             send(msg::U2GS_PlayerTitleUp{}, when<isHigher>());
                           }}};
};

}  // namespace

SCREEN(CareerTitleManager::CareerTitlePanel, Panel)

}  // namespace layer
