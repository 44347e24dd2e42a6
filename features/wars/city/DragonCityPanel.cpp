/*
 * Draws the screen of the cities and the report of the last war. The first keeps no data: its
 * controls read war() and the functions built on it at each redraw, and presses send requests
 * whose replies come back as events that redraw it. The report differs, as its cities come from a
 * copy handed to Show(), while its ranking is read from the shared state.
 */
#include "features/guild/GuildManager.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/city/DragonCityManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/Schedule.h"
#include "shared/cells/Safe.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using namespace DragonCityManager;
using ScriptCallHost::phrase;

namespace {

// The cities, who holds and who attacks them, and the ways into the war.
class Panel final : public PanelScript {
  using City = msg::GS2U_GetManorInfoRet::Manors;

  Controls controls() override {
    return {
        {"Title", label("KingOfDragonCityPanel_Tab")},
        {"Closed", label("KingOfDragonCityPanel_Closed"), live(showsWhile([] { return !isOpen(); }))},
        {"Open", live(showsWhile(isOpen))},
        {"Open/Time", says([] { return CommonUI::scheduleText(gate.functionId, true); })},
        {"Open/Stage", says([] {
           // The stage is part of the text's key, so it is held between 0 and 3: a stage of 5
           // would read the text for 3.
           return phrase(
               str("KingOfDragonCityPanel_Stage", std::clamp<int64_t>(war().m_ac_state, noWar, fought)));
         })},
        {"Open/Cities", live(copies(
                            "Open/Cities/City", [] { return war().m_manors; }, &Panel::draw))},
        {"Open/Btn_Award", label("KingOfDragonCityPanel_Award"), showsWhile([] { return heldCity() > 0; }),
         redPoint(rewardWaits), enabledWhile(rewardWaits), press(takeDailyReward)},
        {"Open/Btn_Auction", label("KingOfDragonCityPanel_Auction"),
         showsWhile(GuildAuctionManager::isAvailable), redPoint(bidsAreOpen), press([] {
           // The way back is taken while this screen is still there, then handed to the auction so
           // that it can lead here again.
           const WayBack way = WorldServerManager::panel.wayBackTo(WorldServerManager::dragonCities);
           way.leave();
           GuildAuctionManager::openScreen(GuildAuctionManager::dragonCity, way.back);
         })},
        {"Open/Btn_Report", label("KingOfDragonCityPanel_Report"), press(askForRanking)},
    };
  }
  void enable() override {
    // `changed` brings a new war, while the auction's timer and markBidsSeen() report through the
    // red points.
    redrawsOn(changed, GuildManager::changed, GuildManager::redPoints);
    // The screen first shows the last reply; the fresh one follows through `changed`.
    if (isOpen()) askWar();
  }

  void draw(Node row, const City& city) {
    const int64_t id = city.m_manor_id;
    const bool isOwn = id == ownCity();
    row.child("Name").setText(nameOfCity(id));
    row.child("Holder").setText(guildOrNobody(city.m_guild_name));
    row.child("Attacker").setActive(!city.m_atk_guild_name.empty());
    row.child("Attacker")
        .setText(phrase("KingOfDragonCityPanel_Attacked", Markup::safe(city.m_atk_guild_name)));
    row.child("Own").setActive(isOwn);
    // On the marked row a held city is the guild's own by ownCity(), which prefers it to an
    // attacked one, so the two texts can't be mixed up.
    row.child("Own").setText(
        phrase(heldCity() ? "KingOfDragonCityPanel_Held" : "KingOfDragonCityPanel_Target"));

    const Node declare = row.child("Btn_Declare"), enter = row.child("Btn_Enter");
    // A guild may declare only while it has no city at all, and only on one that nobody attacks
    // yet.
    declare.setActive(
        war().m_ac_state == declaring && !ownCity() && GuildManager::isOfficer() &&
        city.m_atk_guild_name.empty());
    declare.setText(phrase("KingOfDragonCityPanel_Declare"));
    // The id is copied into both functions, because they run long after the reference to the city
    // has ended.
    declare.onPress([id] {
      CommonNotice::askToConfirm(
          phrase("KingOfDragonCityPanel_DeclareAsk", nameOfCity(id)), [id] { declareWar(id); });
    });
    // The button goes away when this city's battle is won early, even though the stage is still
    // `fought`. enterCity() needs no id, since only the row of ownCity() offers it.
    enter.setActive(isOwn && battleGoesOn());
    enter.setText(phrase("KingOfDragonCityPanel_Enter"));
    enter.setRedPoint(true);
    enter.onPress(enterCity);
  }
};

// How the last war ended, and who did most in it.
class ReportPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ReportPanel::Close)},
        {"Title", label("KingOfDCWarReportPanel_Title")},
        {"Cities", copies(
                       "Cities/City", [this] { return report_.m_rs; },
                       [](Node row, const auto& city) {
                         row.child("Name").setText(nameOfCity(city.m_manor_id));
                         row.child("Winner").setText(
                             city.m_guild_name.empty()
                                 ? phrase("KingOfDragonCityPanel_Nobody")
                                 : phrase(
                                       "KingOfDCWarReportPanel_Winner", Markup::safe(city.m_guild_name),
                                       Markup::safe(city.m_server_name)));
                       })}};
  }
  // The ranking's reply emits this event, so a ranking that comes while the report is open is
  // drawn too.
  void enable() override { redrawsOn(battleChanged); }

  // A copy, independent of the message that the handler received.
  msg::GS2U_GetManorWarResultRet report_;
  // Reads the ranking from the manager's state at each drawing; nothing of it is in `report_`.
  RankPage ranks_{*this, "Ranks", fighters()};

 public:
  void Show(const msg::GS2U_GetManorWarResultRet& report) { report_ = report; }
};

}  // namespace

SCREEN(DragonCityPanel, Panel)
SCREEN(DragonCityWarReportPanel, ReportPanel)

}  // namespace layer
