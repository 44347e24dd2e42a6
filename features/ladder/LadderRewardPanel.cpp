/*
 * Builds the reward panel with its five tabs: trophies, the best three places, tasks for grades,
 * tasks for fights, and the auction. The panel hands its pages to the tab strip together with the
 * red-point functions, and redraws when the season changes, which is also how a claimed task gets
 * its new look. An auction's share has a path of its own: askForShare plans the request, the reply
 * fills the share's page, and endShare ends both. A reply counts only between these two.
 */
#include "core/timeText.h"
#include "features/ladder/LadderAuctionPage.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/LadderRewardManager.h"
#include "features/ladder/WorldAuctionManager.h"
#include "features/ladder/trophies/LadderTrophyManager.h"
#include "host/Placing.h"
#include "host/Texts.h"
#include "schema/BuffShowManager.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/Markup.h"
#include "shared/models/ShownFigures.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace LadderRewardManager;
using ScriptCallHost::phrase;
using WorldAuctionManager::Auction, WorldAuctionManager::nextAuction;

namespace {

// Shows the trophies of the month, and all that the champion gets.
class ChampionPage final : public Page {
 public:
  explicit ChampionPage(PanelScript& screen) : Page(screen, "Peak"), figures_(screen) {}

 private:
  using Place = LadderTrophyManager::Place;

  Controls controls() override {
    return {
        {"First", press([] { showTrophy(1); })},
        {"First/Summary", label("NEW_1v1_Des109")},
        {"First/Name", label("NEW_1v1_Des110")},
        {"First/Model", trophy(Place::first)},
        {"Second", press([] { showTrophy(2); })},
        {"Second/Summary", label("NEW_1v1_Des185")},
        {"Second/Name", label("NEW_1v1_Des186")},
        {"Second/Model", trophy(Place::second)},
        {"Title", label("NEW_1v1_Des111")},
        {"Awards", itemCells([] { return rewardsOfRow(LMatch1v1RankingData.Get(1).orEmpty()); })},
        {"Ends", says([] {
           return phrase("NEW_1v1_Des113", timer::fullDate(LadderManager::calendar().regularEnd));
         })},
        {"Btn_All", label("King1V1AwardPanel_All"), press([] {
           LadderRewardPanel.Close();
           LadderRankRewardPanel.Open();
         })},
        {"Btn_Trophies", label("1v1Cup_Doc1"), press([this] {
           constexpr int64_t trophies = 499;
           UIJumpManager::jumpTo(trophies, wayBack());
         })},
    };
  }
  // The figures are let go when the page is disabled; the draw of each trophy asks for them again.
  void disable() override { figures_.releaseAll(); }

  // The place is copied into the trait, which runs after this method has returned. The month is
  // read at each draw, so a new month brings its own model.
  Trait trophy(Place place) {
    return {.draw = [this, place](Node node) {
      figures_.showPlaced(node, LadderTrophyManager::model(LadderManager::month(), place));
    }};
  }
  // trophyOf gives 0 if the place has no trophy this month, and the press then does nothing.
  static void showTrophy(int64_t place) {
    if (const int64_t item = trophyOf(place))
      LadderTrophyManager::showTips(LadderTrophyManager::trophyOfItem(item));
  }

  ShownFigures figures_;
};

// Shows the best three of the last season, and the buffs that their servers have for it.
class AreaPage final : public Page, public VisitListener {
 public:
  using Page::Page;

 private:
  using King = decltype(msg::KingSeason::m_king_tops)::value_type;

  Controls controls() override {
    // The lambdas below copy this one, which reads shown_ at each call. Taking the buff's id here
    // instead would fix it at the place shown when the controls were built.
    auto buff = [this] { return LMatch1v1ServerData.Get(shown_).orEmpty().BuffId1; };
    return {
        {"Places", copies(
                       "Place", [] { return List<int64_t>{1, 2, 3}; }, &AreaPage::draw)},
        {"Note", label("NEW_1v1_Des142")},
        {"Buff", showsWhile([this] { return shown_ != 0; })},
        {"Buff/Btn_Quit", quits([this] { show(0); })},
        {"Buff/Tip/Icon", texture([=] { return ItemDisplay::buffTexture(buff()); })},
        {"Buff/Tip/Name", says([=] { return phrase(BuffBaseData.Get(buff()).orEmpty().Name); })},
        {"Buff/Tip/Text", says([this] { return phrase(LMatch1v1ServerData.Get(shown_).orEmpty().Desc); })},
        {"Buff/Tip/Time", says([] {
           return phrase("NEW_1v1_Des155", daysIn(LadderManager::calendar().nextRegularEnd - timer::time()));
         })},
        {"Buff/Tip", Trait{.draw = [this](Node tip) { putAbovePlace(tip); }}},
    };
  }
  // Without this the buff explained last would still be open at the next visit.
  void gone() override { shown_ = 0; }
  // 1 to 3 opens the explanation for that place, 0 closes it. The controls read shown_ when they
  // are drawn, hence the redraw.
  void show(int64_t place) {
    shown_ = place;
    redraw();
  }
  // Copies are numbered from 0 and places from 1, so the tip for place 2 goes beside Places/1. The
  // layout has to come before the placing, which would otherwise use the size for the former
  // texts.
  void putAbovePlace(Node tip) const {
    const Vector3 topMiddle{0.5, 1};
    tip.layOut();  // it is as large as its texts
    ScriptCallHost::putBeside(tip, child(str("Places/", shown_ - 1)), topMiddle);
  }

  // The place comes from the list 1, 2, 3 in controls(), which keeps place - 1 within the names. A
  // longer list there needs more names here.
  void draw(Node node, int64_t place) {
    constexpr std::string_view names[]{"NEW_1v1_Des86", "NEW_1v1_Des87", "NEW_1v1_Des88"};
    node.child("Title").setText(phrase(names[place - 1]));
    const int64_t buff = LMatch1v1ServerData.Get(place).orEmpty().BuffId1;
    const Node icon = node.child("Btn_Buff");
    icon.setActive(bool(BuffBaseData.Get(buff)));
    icon.setTexture(ItemDisplay::buffTexture(buff));
    icon.onPress(whileHere([this, place] { show(place); }));

    // Several kings can hold the same place, so all with this rank are gathered first. Up to three
    // go into the single text, four or more into the list, and one of the two is hidden.
    List<King> kings;
    for (const King& king : LadderManager::season().orEmpty().m_king_tops)
      if (king.m_king_rank == place) kings.push_back(king);
    const bool isList = kings.size() > 3;  // then each has a line
    node.child("Kings").setActive(!isList);
    node.child("Kings").setText(isList ? std::string() : kingsText(kings));
    const Node list = node.child("List");
    list.setActive(isList);
    // King is the pattern for the copies and stays hidden itself. copyForEach is also called when
    // the text is used, then with no kings, so that the list follows a change from many kings to
    // few.
    list.child("King").setActive(false);
    copyForEach(list, list.child("King"), isList ? kings : List<King>(), [](Node row, const King& king) {
      row.setText(str(nameOf(king), '[', king.m_server_name, ']'));
    });
  }
  static std::string nameOf(const King& king) { return Markup::inSexColour(king.m_sex, king.m_player_name); }
  // One king is written as name, tab, server. Two or three put the server first, as in [S1]A, tab,
  // [S2]B. The line is empty only before the first king, so no tab leads it.
  static std::string kingsText(const List<King>& kings) {
    if (kings.empty()) return phrase("NEW_1v1_Des114");
    if (kings.size() == 1) return str(nameOf(kings[0]), "\t[", kings[0].m_server_name, ']');
    std::string line;
    for (const King& king : kings)
      line += str(line.empty() ? "" : "\t", '[', king.m_server_name, ']', nameOf(king));
    return line;
  }

  int64_t shown_ = 0;  // the place whose buff is explained; 0: none
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("NEW_1v1_Des6")},
        {"Btn_Share", label("ShiJieShangHang_Text47"), showsWhile([this] { return auction_.isShown(); }),
         press(&Panel::askForShare)},
    };
  }
  void awake() override {
    struct Tab {
      std::string_view name;
      Page* page;
      bool (*red)();
    };
    // The order has to follow the enum Tab, whose numbers Show passes on: auction is 5 and stands
    // fifth. Turning a tab redraws the panel because Btn_Share depends on whether the auction's
    // page is shown.
    for (const auto& [name, page, red] :
         {Tab{"NEW_1v1_Des105", &peak_, nullptr},
          {"NEW_1v1_Des106", &area_, nullptr},
          {"NEW_1v1_Des107", &grades_, gradesAreRed},
          {"NEW_1v1_Des108", &battles_, fightsAreRed},
          {"ShiJieShangHang_Text38", &auction_, auctionIsRed}})
      tabs_.addTab(
          {.name = phrase(name), .turned = [this](bool) { redraw(); }, .page = page, .redPoint = red});
  }
  void enable() override {
    redrawsOn(LadderManager::changed);
    on(&Panel::GS2U_cluster_auction_bonus);
  }
  // Red points, the auction and a waiting share can change as time passes, without a change of the
  // season, so redrawsOn alone isn't enough for them.
  void secondUpdate() override {
    tabs_.redraw();
    auction_.followAuction();
    share_.redraw();
  }

  // The server knows shares only once the auction has begun. Until then the player sees how long that takes.
  void askForShare() {
    constexpr double afterStart = 10;
    // endShare has to run before the flag is set, as it clears the flag and cancels a request
    // planned by an earlier press. The request goes out 10 seconds after the opening: 60 seconds
    // before it the wait is 70, 4 seconds after it 6, and later 0. If the next auction is on
    // another day nothing is sent.
    const Auction next = nextAuction();
    endShare();
    asksForShare_ = true;
    if (!next.isOpen()) share_.showText(phrase("ShiJieShangHang_Text48"));
    if (timer::isSameDate(next.day, timer::time()))
      after(
          std::max(0., next.opens + afterStart - timer::time()),
          [] { send(msg::U2GS_cluster_auction_bonus{LadderManager::gate.functionId}); }, "share");
  }
  // A reply that arrives after the share was closed is dropped. For a player who took part the
  // flag stays set, so a further reply still updates the text; otherwise a notice is shown and the
  // asking ends.
  void GS2U_cluster_auction_bonus(const msg::GS2U_cluster_auction_bonus& reply) {
    if (!asksForShare_) return;
    constexpr int64_t coin = CurrencyItem::boundDiamonds;
    if (reply.m_is_join > 0)
      return share_.showText(phrase("ShiJieShangHang_Text49", coin, reply.m_total, coin, reply.m_bonus));
    say("WorldBusinessPanel_NoShare", fightsForShare());
    endShare();
  }
  // The flag, the planned request and the page end together, so that none of them can bring the
  // share back. The key must be the one that askForShare gave to after().
  void endShare() {
    asksForShare_ = false;
    cancel("share");
    share_.turnOn(false);
  }

  bool asksForShare_ = false;
  AuctionSharePage share_{*this, [this] { endShare(); }};
  // awake gives this strip the addresses of the pages below, so they have to be members that live
  // as long as the panel.
  TabStrip tabs_{*this, "Tabs"};
  ChampionPage peak_{*this};
  AreaPage area_{*this, "Area"};
  static constexpr TaskTexts ofTasks{
      .claim = "NEW_1v1_Des118", .claimed = "NEW_1v1_Des119", .doing = "NEW_1v1_Des120"};
  TaskList grades_{*this, "Grades", gradeTasks, claim, ofTasks};
  TaskList battles_{*this, "Battles", fightTasks, claim, ofTasks};
  LadderAuctionPage auction_{*this, "Auction"};

 public:
  // A tab of 0 or less opens the first one; 4 stays 4.
  void Show(int64_t tab) { tabs_.switchTo(std::max<int64_t>(tab, championsTab)); }
};

}  // namespace

SCREEN(LadderRewardPanel, Panel)

}  // namespace layer
