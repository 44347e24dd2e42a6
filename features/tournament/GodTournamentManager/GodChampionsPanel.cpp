/*
 * Shows a row of cells, one for each kind of gods, with the title, name, guild and figure of its
 * champion. Show() keeps the server's message, draws the cells from it and scrolls to the player's
 * own kind. The figures belong to figures_ and are released when the panel is disabled.
 */
#include "core/lookUp.h"
#include "features/tournament/GodTournamentManager/GodTournamentManagerPrivate.h"
#include "host/Scrolling.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/looks/PlayerLook.h"
#include "shared/models/ShownFigures.h"

namespace layer {

using namespace GodTournamentManager;

namespace {

// The champions of all kinds of gods, side by side.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"ChangeGod", label("DWZD_Text34")},
        {"God", hidden()},
        {"Gods", copies("God", kinds, &Panel::draw), arrows("Btn_Left", "Btn_Right")},
    };
  }
  void awake() override { snapToCells(child("Gods"), 150); }
  void disable() override { figures_.releaseAll(); }

  void draw(Node cell, int64_t kind) {
    // A kind without an entry in the message still gets its cell, with a placeholder for the name,
    // no guild and no figure.
    const auto found = lookUp(champions_.m_tops, kind, [](const auto& top) { return top.m_type; });
    const msg::GodChampion* champion = found ? &found->m_topMsg : nullptr;
    cell.child("Background").setSprite("bg_CSZuoWeiCS/bg_CSZuoWeiCS");
    showLordTitle(cell.child("Title"), kind);
    cell.child("Name").setText(
        champion ? Markup::inSexColour(champion->m_sex, nameOf(champion->m_name, champion->m_serverName))
                 : ScriptCallHost::phrase("DWZD_Text15"));
    cell.child("Guild").setText(champion ? guildLine(champion->m_guildName) : "");
    std::optional<Pattern> look;
    if (champion) {
      look = figure(*champion);
      look->scale = 0.4;
      look->clips = {"idle_mount2"};
    }
    // Called with an empty look too, so that the cell is told when there is nobody to show.
    figures_.show(cell.child("Model"), look);
  }

  msg::GS2U_GodFightTopsRet champions_;
  ShownFigures figures_{*this};

 public:
  void Show(const msg::GS2U_GodFightTopsRet& champions) {
    champions_ = champions;
    const auto all = kinds();
    constexpr int64_t inView = 3;
    // The scroll position is a share of the cells that don't fit. With 7 kinds, last is 4: the
    // third kind scrolls to 2 / 4 = 0.5, and the sixth is held at 4 / 4 = 1. If the own kind isn't
    // in the list, own equals its size and nothing scrolls.
    const int64_t last = all.size() - inView, own = std::ranges::find(all, ownKind()) - all.begin();
    redraw();  // there is nothing to scroll before
    if (last > 0 && own < all.size()) child("Gods").scrollTo(double(std::min(own, last)) / double(last));
  }
};

}  // namespace

SCREEN(GodChampionsPanel, Panel)

}  // namespace layer
