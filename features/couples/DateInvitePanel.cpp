/*
 * Lets the player choose a kind of date and a friend, checks what can be checked here, and sends
 * the invitation. Show asks for the friends; when they come, listFriends filters, sorts and draws
 * them. The dates that friends have had come in a reply of their own and are read from
 * DateManager's state. kind_ and friend_ hold the choice, and a press on a tile or row changes one
 * of them and redraws.
 */
#include "features/couples/CoupleManager.h"
#include "features/couples/DateManager.h"
#include "features/people/SocialManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Safe.h"
#include "shared/cells/TablesByName.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/Sex.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/TimeManager.h"

namespace layer {

using namespace DateManager;
using ScriptCallHost::phrase;

// The player chooses a kind of date, and a friend to ask.
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Close", press(&Panel::Back)},
        {"HelpInfo", press([] { CommonNotice::showHelp("Yuehui_text19"); })},
        {"Left", says([this] { return phrase("Yuehui_text5", datesLeft(kind_)); })},
        {"Top/Text", label("Yuehui_text49")},
        {"Kinds/Kind", hidden()},
        {"Kinds/List", Trait{.draw = [this](Node tiles) { drawKinds(tiles); }}},
        // The last tile, which the prefab brings, promises more kinds of dates.
        {"Kinds/List/qidai", sprite("Atlas64/64_bb_YueHuiCJ002")},
        {"Currencies/Currency", hidden()},
        {"Currencies/List", copies("Currencies/Currency", prices, &Panel::drawPrice)},
        {"NoFriends", label("Date_NoFriends"), showsWhile([this] { return isTold_ && friends_.empty(); })},
        {"FriendsList", showsWhile([this] { return !friends_.empty(); }),
         rows([this] { return friends_.size(); }, &Panel::drawFriend)},
        {"Bottom/Text", label("Yuehui_text6")},
        {"Bottom/Invite", label("Date_Ask"), press(&Panel::invite)},
    };
  }
  void awake() override {
    on(SocialManager::friendsCame, &Panel::listFriends);
    on(&Panel::GS2U_RequestFriendsCanTrystTimesRet);
  }
  void enable() override {
    // A refused or expired invitation may have changed how many dates are left, so the numbers are
    // asked for again.
    on(inviteOver, &Panel::askForDates);
    TimeManager::askEachDay("CoupleDateInvite", whileHere(&Panel::askForDates));
  }
  void disable() override { eventHub::emit(CoupleManager::redDotsChanged); }
  void askForDates() { send(msg::U2GS_RequestFriendsCanTrystTimes{}); }

  // Before the friends have come there is nothing to sort, and listing would set isTold_ and show
  // the notice about having no friends. listFriends reads the numbers through datesOfFriends(), so
  // DateManager's handler must have stored this reply first.
  void GS2U_RequestFriendsCanTrystTimesRet(const msg::GS2U_RequestFriendsCanTrystTimesRet&) {
    if (isTold_) listFriends();
  }

  static const List<LoveEngaRow>& allKinds() { return LoveEngaData.rows(); }
  // One cell for each kind that costs something, from the first entry of its cost. Kinds that cost
  // the same item each get a cell.
  static List<Cost> prices() {
    List<Cost> all;
    for (const auto& kind : allKinds())
      if (const auto cost = firstCost(kind.Cost); !cost.empty()) all.push_back(cost[0]);
    return all;
  }

  // Tiles are named by their place, "0", "1" and so on, so a redraw finds the same ones again.
  // With three kinds they take 0 to 2, and the tile from the prefab moves to 3, behind them.
  void drawKinds(Node tiles) {
    int64_t place = 0;
    for (const auto& kind : allKinds())
      guarded([&] { drawKind(childNamed(tiles, child("Kinds/Kind"), str(place++)), kind); });
    tiles.child("qidai").setSiblingIndex(place);
  }
  void drawKind(Node tile, const LoveEngaRow& kind) {
    tile.child("Picture").setSprite(str("Atlas64/", kind.MapImage));
    tile.child("Name").setText(mapName(kind.ID));
    tile.child("Points").setText(phrase("Yuehui_text3", kind.PointMax));
    tile.child("Chosen").setActive(kind.ID == kind_);
    const auto cost = firstCost(kind.Cost);
    tile.child("Cost").setActive(!cost.empty());
    if (!cost.empty()) {
      tile.child("Cost/Icon").setItemIcon(cost[0].item);
      tile.child("Cost/Count").setText(str("×", cost[0].count));
    }
    // The redraw moves the mark, and shows the dates left and the state of each friend for the new
    // kind. The order of the friends stays until listFriends runs again.
    tile.onPress(whileHere([this, id = kind.ID] {
      kind_ = id;
      redraw();
    }));
  }
  void drawPrice(Node cell, const Cost& cost) {
    cell.child("Icon").setItemIcon(cost.item);
    cell.child("Count").setText(CommonUI::shortAmount(double(cost.held())));
    cell.onPress(whileHere([this, cost] { showItemWays(cost.item); }));
  }
  void showItemWays(int64_t itemId) { ItemWayManager::show(itemId, wayBack()); }

  // In the order in which friends are listed. hadDates: they have had all dates that they can have today.
  enum Group { partner, ready, hadDates, away, tooYoung };
  static int64_t neededLevel() { return TablesByName::openingLevel(CoupleManager::gate.functionId); }
  // With 3 dates a day, a friend who has had 2 has 1 left, and one who has had 4 has 0, not -1.
  // Somebody who isn't in the reply also gets 0, so before it has come no friend can be chosen.
  int64_t datesLeftWith(const msg::Friend& person) const {
    for (const auto& had : datesOfFriends().m_timesList)
      if (had.m_playerID == person.m_playerID) return std::max<int64_t>(datesADay(kind_) - had.m_times, 0);
    return 0;
  }
  // The first match decides, and the value of the enum is the place in the list. A partner comes
  // first even when offline, and a friend below the level goes last even when offline.
  Group groupOf(const msg::Friend& person) const {
    if (PlayerInfo::isPartner(person.m_playerID)) return partner;
    if (person.m_level < neededLevel()) return tooYoung;
    if (person.m_offlineTime > 0) return away;
    return datesLeftWith(person) ? ready : hadDates;
  }
  // Only friends whose sex is known and differs from the player's stay in the list.
  void listFriends() {
    isTold_ = true;
    friends_ = SocialManager::allFriends();
    erase_if(friends_, [](const msg::Friend& person) {
      return person.m_sex == Sex::untold || person.m_sex == PlayerInfo::me().sex;
    });
    // Tuples compare from left to right, and the negated numbers put higher ones first. Two
    // friends who are ready, with intimacy 5 and 9, have keys that begin (1, -5) and (1, -9), so
    // the one with 9 stands above.
    std::ranges::stable_sort(friends_, {}, [this](const msg::Friend& person) {
      return std::tuple(
          groupOf(person), -person.m_intimacyLevel, -person.m_vip, -person.m_fightPower, -person.m_level);
    });
    redraw();
    // Comes after the redraw, so that it applies to the new rows.
    child("FriendsList").scrollTo(0);
  }
  // Empty means that the friend can be chosen. A partner gets no exception here, though groupOf
  // lists them first: offline or without dates left, they have no button either.
  std::string whyNot(const msg::Friend& person) const {
    if (person.m_offlineTime > 0) return phrase("Yuehui_text10");
    if (!datesLeftWith(person)) return phrase("Yuehui_text7");
    return person.m_level < neededLevel() ? phrase("Yuehui_text8", neededLevel()) : "";
  }
  void drawFriend(Node row, int64_t index) {
    const msg::Friend& person = friends_[index];
    const std::string why = whyNot(person);
    constexpr double scale = 0.8;
    HeadManager::createHead(row.child("Head"), person.m_headID, person.m_career, person.m_frame, scale);
    row.child("Name").setText(Markup::safe(person.m_playerName));
    row.child("Guild").setText(
        person.m_guildName.empty() ? phrase("暂无") : Markup::safe(person.m_guildName));
    row.child("BattleValue").setText(phrase("Talisman_text17", person.m_fightPower));
    row.child("Intimacy").setText(phrase("Yuehui_text45", person.m_intimacyLevel));
    row.child("Partner").setActive(PlayerInfo::isPartner(person.m_playerID));
    row.child("State").setText(why);
    row.child("Btn_Choose").setActive(why.empty());
    row.child("Btn_Choose/Chosen").setActive(person.m_playerID == friend_);
    // A second press on the chosen friend takes the choice back; friend_ 0 is nobody, which
    // invite() refuses.
    row.child("Btn_Choose").onPress(whileHere([this, id = person.m_playerID] {
      friend_ = friend_ == id ? 0 : id;
      redraw();
    }));
  }

  // Each check that fails gives its own hint and sends nothing; for a missing item that is the
  // screen with the ways to get it. The panel stays open after sending: the server's reply reaches
  // DateManager, which opens the waiting screen.
  void invite() {
    if (!datesLeft(kind_)) return say("Yuehui_text7");
    const auto kind = LoveEngaData.Get(kind_);
    if (!kind) return say("Yuehui_text47");
    for (const Cost& cost : firstCost(kind->Cost))
      if (!cost.enough()) return showItemWays(cost.item);
    if (!friend_) return say("Yuehui_text48");
    send(msg::U2GS_RequestTryst{{friend_}, kind_});
  }

  List<msg::Friend> friends_;
  bool isTold_ = false;
  int64_t kind_ = usualDate, friend_ = 0;
  KeptChoice kept_{*this, "Kinds/List", kind_};

 public:
  // The first row of the table is chosen at the start; usualDate stands in only when the table is
  // empty. The friends asked for here arrive through friendsCame.
  void Show(const Callback<>& back) {
    kind_ = allKinds().empty() ? usualDate : allKinds()[0].ID;
    comesBackTo(back);
    send(msg::U2GS_requestFriendInfo{});
  }
};

}  // namespace

SCREEN(DateManager::DateInvitePanel, Panel)

}  // namespace layer
