/*
 * Draws the temple's screen with two tabs, one for the ruling guild and its rewards, one for the
 * guild that holds the dragon city. Each page asks the server for its data when it is enabled and
 * reads what GuildContestManager holds at that moment, so an earlier answer can show until the new
 * one comes. The panel listens for the events that the replies send, and the number passed on
 * opening picks the tab.
 */
#include "config/columns.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/contest/GuildContestManager.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/Safe.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace GuildContestManager;
using ScriptCallHost::phrase;

namespace {

// The ruling guild, and what its members get each day.
struct KingPage final : Page {
  using Page::Page;
  Controls controls() override {
    return {
        {"Guild", says([] {
           // An empty name means that nobody rules, and a phrase takes its place.
           const auto& king = temple().m_guild_name;
           return king.empty() ? phrase("GodTempleMainPanel_Nobody") : Markup::safe(king);
         })},
        {"Streak", says([] { return phrase("GodTempleMainPanel_Streak", temple().m_t1); })},
        {"ShotDown", says([] { return phrase("GodTempleMainPanel_ShotDown", temple().m_t2); })},
        {"Titles", copies(
                       "Titles/Title", [] { return numbers(palace().TitleID); },
                       [](Node image, int64_t title) { PlayerTitleManager::showTitle(image, title); })},
        {"Buffs", copies(
                      "Buffs/Buff", [] { return numbers(palace().BuffID); }, &KingPage::drawBuff)},
        {"AwardTitle", label("GodTempleMainPanel_Award")},
        {"Award", itemCells([] { return CommonUI::rewards(templeReward()); })},
        {"Leader", showsWhile([] { return !palace().AwardLeader.empty(); })},
        {"Leader/Title", label("GodTempleMainPanel_Leader")},
        {"Leader/Award", itemCells([] { return CommonUI::rewards(palace().AwardLeader); })},
        {"Btn_Take", label("GodTempleMainPanel_Take"), redPoint(canTakeTempleReward),
         enabledWhile(canTakeTempleReward), press(takeTempleReward)},
        {"Btn_Auction", label("GodTempleMainPanel_Auction"), showsWhile(GuildAuctionManager::isAvailable),
         redPoint(GuildAuctionManager::isContestRed), press([this] {
           // The way back is fetched before this screen leaves, because the auction needs its
           // `back` part to return here.
           const WayBack way = wayBack();
           way.leave();  // the temple would cover the auction
           GuildAuctionManager::openScreen(GuildAuctionManager::contest, way.back);
         })},
    };
  }
  void enable() override { askForTemple(); }

  // Keeps the second number of each entry and drops the first: {{1, 501}, {2, 502}} becomes {501,
  // 502}.
  static List<int64_t> numbers(const List<List<int64_t>>& entries) {
    List<int64_t> all;
    for (const auto& [tier, number] : rowsOf<2>(entries)) all.push_back(number);
    return all;
  }
  void drawBuff(Node row, int64_t buff) {
    row.child("Icon").setTexture(ItemDisplay::buffTexture(buff));
    // A buff that the table lacks takes its name from an empty row, so the lookup needs no check
    // of its own.
    row.child("Name").setText(phrase(BuffBaseData.Get(buff).orEmpty().Name));
  }
};

struct CityPage final : Page {
  using Page::Page;
  Controls controls() override {
    return {
        {"Guild", says([] {
           const auto& lords = dragonCity().m_guild_name;
           return lords.empty() ? phrase("GodTempleMainPanel_Nobody")
                                : phrase("GodTempleMainPanel_CityGuild", Markup::safe(lords));
         })},
        {"Server", showsWhile(isHeld), says([] {
           return phrase("GodTempleMainPanel_CityServer", Markup::safe(dragonCity().m_server_name));
         })},
        {"Player", showsWhile(isHeld), says([] {
           return phrase("GodTempleMainPanel_CityLord", Markup::safe(dragonCity().m_player_name));
         })},
    };
  }
  // The guild's name alone decides; server and lord stay hidden without it, as their texts would
  // have nobody to name.
  static bool isHeld() { return !dragonCity().m_guild_name.empty(); }
  void enable() override { askForDragonCity(); }
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Quit", press(&Panel::Close)}, {"Title", label("GodTempleMainPanel_Title")}};
  }
  void awake() override {
    // The order counts: openTemple() passes 1 for the ruling guild and 2 for the dragon city, and
    // Show() hands that number to the tabs unchanged.
    tabs_.addTab({.name = phrase("GodTempleMainPanel_King"), .page = &king_});
    tabs_.addTab({.name = phrase("GodTempleMainPanel_City"), .page = &city_});
  }
  void enable() override {
    keep(opened(GodTempleBackdropPanel));
    redrawsOn(templeChanged, templeRedPoint);
  }

  TabStrip tabs_{*this, "Tabs"};
  // The pages are members because awake() gives their addresses to the tabs, which need them as
  // long as the panel lives.
  KingPage king_{*this, "King"};
  CityPage city_{*this, "City"};

 public:
  void Show(int64_t shown) { tabs_.switchTo(shown); }
};

}  // namespace

SCREEN(GodTempleMainPanel, Panel)

}  // namespace layer
