/*
 * Lists the kinds of drink with what each brings, costs and has left, and lets the player order
 * one. Rows are drawn from the drink table and drawn again when the server reports a changed
 * field, so an order shows up here through that report and not through the press itself.
 */
#include "features/guild/camp/GuildCampManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace GuildCampManager;
using ScriptCallHost::phrase;

namespace {

class DrinkPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&DrinkPanel::Close)},
        {"Title", label("BanquetDrinkPanel_Title")},
        {"Drinks/Drink", hidden()},
        {"Drinks", copies(
                       "Drinks/Drink", [] { return GuildDinneDrinkData.rows(); }, draw)},
    };
  }
  void enable() override { redrawsOn(updated); }

  static void draw(Node row, const GuildDinneDrinkRow& kind) {
    const int64_t had = drinkCount(kind.ID);
    row.child("Name").setText(phrase(kind.Name));
    row.child("Bonus").setText(phrase(
        "BanquetDrinkPanel_Bonus", drinkBonus(kind.ID, Whose::player), drinkBonus(kind.ID, Whose::guild)));
    row.child("Had").setText(str(had, "/", kind.DrinkLimit));
    // Only kind 2 has a count for the whole guild; the text is emptied for the others.
    row.child("Guild").setText(kind.ID == 2 ? phrase("BanquetDrinkPanel_Guild", info().m_guild_t2) : "");
    List<ItemCellData> costs;
    for (const Cost& cost : allCosts(kind.DrinkCost))
      costs.push_back(costCell(cost.item, cost.count, cost.held()));
    showItemCells(row.child("Cost"), costs);
    Node button = row.child("Btn_Drink");
    button.setText(phrase("BanquetRewardInfo_Drink"));
    // Grey is only a look here: drink() checks the limit again.
    button.setGrey(had >= kind.DrinkLimit);
    button.onPress([id = kind.ID] { drink(id); });
  }
};

}  // namespace

SCREEN(GuildCampManager::GuildFeastDrinkPanel, DrinkPanel)

}  // namespace layer
