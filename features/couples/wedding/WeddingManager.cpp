/*
 * Keeps the account's record of the wedding under way, its hall and the invitations received, and
 * acts on the server's messages about them. Handlers store what they get before they emit
 * hallChanged, because the listening screens read the record back through currentWedding, hall and
 * isOwnWedding. The host's scene gets its own copy of the couple and the state. The rest decides
 * how the player gets to a wedding and which main screens hide during the parade or in the hall;
 * these functions are also offered to code outside the layer.
 */
#include "features/couples/wedding/WeddingManager.h"

#include <algorithm>

#include "config/MapAi.h"
#include "config/columns.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/Subscription.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "features/assistant/AssistantManager.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/WeddingBookingManager.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/InputPanel.h"
#include "host/Notices.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Weddings.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/start/SceneReports.h"

namespace layer {

using ChatManager::safe;
using ScriptCallHost::GetGlobalSetupTextParam2, ScriptCallHost::phrase;

namespace WeddingManager {
namespace {

struct State {
  msg::GS2U_WeddingCeremonyInfo wedding;
  // Kept apart from the two messages that carry them, since either the wedding's record or the
  // hall's may arrive first.
  int64_t groomId = 0, brideId = 0;
  Hall hall;
  int64_t ended = 0;       // how many weddings have ended since the login
  bool guestAsks = false;  // somebody has asked the player for an invitation
  List<msg::Invited> invitations;
  Subscription shown;  // the host's scene shows the couple; its end clears that
};
AccountState<State> state;

// Called for each message that names the couple. The ids are renewed every time, but the
// subscription that clears the host's scene is made just once and stays for later couples.
void setLovers(int64_t groomId, int64_t brideId) {
  state->groomId = groomId;
  state->brideId = brideId;
  GameSceneManager::SetLoversCode(groomId, brideId);
  if (state->shown) return;
  state->shown = Subscription([] {
    GameSceneManager::SetLoversCode(0, 0);
    GameSceneManager::SetWedding("", "", none, 0);
    BattleUIManager::SetSendInvitedRedPoint(false);
  });
}

// During the parade the host knows whether the player takes part; in the other states the map
// decides.
bool isAtWedding() {
  return weddingState() == cruise ? GameSceneManager::IsCruising() : CoupleManager::isOnWeddingMap();
}

void openNextInvitation();
const MainMenuEntry cardEntry{
    {.name = "InviteCardBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return !state->invitations.empty(); },
     .press = openNextInvitation,
     .textKey = "MainMenu_InviteCard"}};
// The state none is 0, so the button is absent without a wedding, and also for a player who is
// already there.
const MainMenuEntry weddingEntry{
    {.name = "WeddingBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return weddingState() && !isAtWedding(); },
     .press = goToWedding,
     .textKey = "MainMenu_Wedding"}};

// ---- the hall ----

void enterCeremony() { send(msg::U2GS_RequestEnterCeremonyMap{}); }
// The last function remembers how many weddings had ended when the question was put. If that was
// 2, the next end makes it 3 and the function turns true, so the question no longer applies.
void GS2U_CeremonyNotity(const msg::GS2U_CeremonyNotity& call) {
  CommonNotice::askInTurn(
      phrase("{0}和{1}即将开始拜堂，请立即前往", safe(call.m_playerNameA), safe(call.m_playerNameB)),
      enterCeremony, {}, phrase("占时不去"), phrase("立即前往"), 0,
      [before = state->ended] { return state->ended != before; });
}
// The end time comes with the reply to entering and not with the map's info. A refusal leaves the
// former time as it was.
void GS2U_RequestEnterCeremonyMapRet(const msg::GS2U_RequestEnterCeremonyMapRet& reply) {
  if (refused(reply.m_errorCode)) return;
  state->hall.endTime = reply.m_time;
  eventHub::emit(hallChanged);
}
void GS2U_WeddingMarryMapInfo(const msg::GS2U_WeddingMarryMapInfo& info) {
  state->hall.info = info;
  // Has to come before the event, as the hall's screen then asks isOwnWedding, which compares
  // these ids.
  setLovers(info.m_playerID1, info.m_playerID2);
  eventHub::emit(hallChanged);
}
const MapRule hall{{.ais = {MapAi::wedding}, .entered = [](int64_t) { WeddingHallPanel.Open(); }}};
// The type counts from 1 and the setup rows from 0, so type 1 takes row 0. A type outside the
// setup is dropped before it can be used as an index. Of the four columns, the currency and the
// amount make up the item shown.
void GS2U_blessWeddingResult(const msg::GS2U_blessWeddingResult& reply) {
  if (refused(reply.m_result)) return;
  const auto& blessings = GetGlobalSetupTextParam2("LoveCereBless");
  if (reply.m_type < 1 || reply.m_type > blessings.size()) return;
  const auto [number, other, currency, amount] = columns<4>(blessings[reply.m_type - 1]);
  CommonNotice::showGained({CommonUI::coinItem(currency, amount)});
}
// Players below level 100 see neither step. For the others the congratulation needs the wedding
// map or the main city, while the main screens are asked to return on any map; showMainScreens
// itself refuses while the player is on the wedding map.
void GS2U_WeddingMarryFinishNotify(const msg::GS2U_WeddingMarryFinishNotify& end) {
  constexpr int64_t level = 100;
  if (PlayerInfo::myLevel() < level) return;
  if (const int64_t ai = DungeonManager::map().ai; ai == MapAi::wedding || ai == MapAi::mainCity)
    WeddingCompletePanel.Open(end);
  showMainScreens();
}

// ---- invitations ----

void GS2U_WeddingInviteAskNotify(const msg::GS2U_WeddingInviteAskNotify&) { setGuestsRed(true); }
// Invitations queue in the order in which they arrive, and the menu's button shows as long as one
// is left.
void GS2U_WeddingInviteSendNotify(const msg::GS2U_WeddingInviteSendNotify& invited) {
  state->invitations.push_back(invited);
}
void openNextInvitation() {
  if (state->invitations.empty()) return;
  // A copy, because the entry may be erased below.
  const msg::Invited first = state->invitations.front();
  openInvitation(first);
  // An invitation with m_isMarryNotify stays while the ceremony is held, so the button can open it
  // again. It also stays in front, and later ones wait behind it. Other invitations are gone once
  // they have been opened.
  if (!first.m_isMarryNotify || weddingState() != ceremony)
    state->invitations.erase(state->invitations.begin());
}

// ---- the wedding under way ----

// The player is the groom or the bride, and isn't on the map of their parade.
bool missesCruise() { return weddingState() == cruise && isOwnWedding() && !GameSceneManager::IsCruising(); }
bool rides() { return isOwnWedding() && LocalPlayer::IsCruising(); }
// The record is stored before the event and before the delayed check, both of which read it. A
// wedding that ends raises the count instead, by which open questions notice that they are out of
// date.
void GS2U_WeddingCeremonyInfo(const msg::GS2U_WeddingCeremonyInfo& wedding) {
  setLovers(wedding.m_playerID1, wedding.m_playerID2);
  GameSceneManager::SetWedding(wedding.m_playerName1, wedding.m_playerName2, wedding.m_state, wedding.m_type);
  state->wedding = wedding;
  if (wedding.m_state == none) ++state->ended;
  else eventHub::emit(hallChanged);
  constexpr int64_t frames = 60;
  ScriptCallHost::PostCallScriptFunction(
      [] {
        // Looks at the state as it is 60 frames later, not as it was in the message. One of the
        // couple who isn't in the parade by then is brought to the palace. Otherwise the screens
        // are arranged if the player rides, or if the skip panel is still there from a ride and
        // has to close.
        if (missesCruise()) CoupleManager::enterPalace();
        else if (rides() || WeddingBookingManager::WeddingSkipPanel.isThere()) arrangeMainScreens();
      },
      frames);
}
void GS2U_transToWeddingCruiseResult(const msg::GS2U_transToWeddingCruiseResult& reply) {
  refused(reply.m_result);
}

const Handlers handlers{
    GS2U_CeremonyNotity,          GS2U_RequestEnterCeremonyMapRet, GS2U_WeddingInviteAskNotify,
    GS2U_WeddingInviteSendNotify, GS2U_WeddingMarryMapInfo,        GS2U_WeddingMarryFinishNotify,
    GS2U_WeddingCeremonyInfo,     GS2U_blessWeddingResult,         GS2U_transToWeddingCruiseResult};

// Tests the state anew, since the wedding may have moved on or ended while the player was being
// asked. For the parade the server wants the bride's id; for the ceremony nothing is sent if the
// player is already there.
void enterWedding() {
  if (weddingState() == cruise)
    send(msg::U2GS_transToWeddingCruise{.m_brideID = currentWedding().m_playerID2});
  else if (weddingState() != ceremony) say("暂时不能前往");
  else if (!isAtWedding()) enterCeremony();
}

// ---- the main screen ----

// The screens that hide for whoever rides in the parade, and those that show again afterwards. Whether they
// are hidden is seen by the first one.
struct Around {
  List<std::string_view> hides, shows;
};
// Gives null on maps where nothing is to be arranged, and the callers stop there. In the palace
// the push item panel is hidden with the others but isn't in the list that shows again.
const Around* screensHere() {
  static const Around inPalace{
      {MainMenuManager::MainScreenPanel.name, MainMenuManager::MenuStripPanel.name, "TimeLinePanel",
       PushItemManager::PushItemPanel.name, "GuildTeamMainPanel"},
      {MainMenuManager::MainScreenPanel.name, MainMenuManager::MenuStripPanel.name, "TimeLinePanel",
       "GuildTeamMainPanel"}};
  static const List<std::string_view> ofEscort{
      "TimeLinePanel", "WildEscortBattleInfo", "BattleMapTweenBtnPanel", "GuildTeamMainPanel"};
  static const Around onEscort{ofEscort, ofEscort};
  constexpr int64_t escort = 105;
  return CoupleManager::isInPalace() ? &inPalace : DungeonManager::map().ai == escort ? &onEscort : nullptr;
}
MapState<Subscription> noMountButton;  // until the ride is over, or the player is on another map
// If the first screen isn't active, the others count as hidden too, so a second call changes
// nothing.
void hideForRide() {
  const Around* here = screensHere();
  if (!here || !ScriptCallHost::OnlyFindActiveUIScene(here->hides[0])) return;
  for (auto screen : here->hides) ScriptCallHost::TryHideUIScene(screen);
  *noMountButton = Subscription([] { InputPanel::SetMountButtonShow(true); });
  // Comes after the assignment, so that the end of an earlier subscription can't show the button
  // again.
  InputPanel::SetMountButtonShow(false);
}
void showAfterRide() {
  // Done before the map is looked at, so the mount button returns even where no screens are to be
  // shown.
  noMountButton->end();
  const Around* here = screensHere();
  if (!here || ScriptCallHost::OnlyFindActiveUIScene(here->hides[0])) return;
  for (auto screen : here->shows) ScriptCallHost::TryShowUIScene(screen);
}

}  // namespace

// Follows what the player does at the moment, so it serves for the start and the end of a ride
// alike. The skip panel opens and closes along with the change.
void arrangeMainScreens() {
  if (!screensHere()) return;
  if (rides()) {
    hideForRide();
    WeddingBookingManager::WeddingSkipPanel.Open();
  } else {
    showAfterRide();
    WeddingBookingManager::WeddingSkipPanel.Close();
  }
}

namespace {

// Hiding and showing both go through this one list, so a screen added here is also brought back.
const std::string_view mainScreens[] = {
    PushItemManager::PushItemPanel.name,
    MainMenuManager::MainScreenPanel.name,
    MainMenuManager::MenuStripPanel.name,
    "MainMenutaskPanel",
    "UseSkillPanel",
    MainMenuManager::BattleTeamPanel.name};

// The player has pressed the host's own button for the red envelopes of a wedding.
void openEnvelopes(int64_t) {
  // Parade and ceremony are 2 and 3, so both open the games; a smaller state hides the host's
  // barrage instead.
  if (weddingState() < cruise) BattleUIManager::HideBarrageUI();
  else WeddingGamesOfEnginePanel.Open();
}

}  // namespace

const msg::GS2U_WeddingCeremonyInfo& currentWedding() { return state->wedding; }
bool isOwnWedding() {
  const int64_t me = PlayerInfo::me().id;
  // Without the test for 0, a player whose id isn't known yet would match the empty ids of a
  // couple and count as one of them.
  return me && (me == state->groomId || me == state->brideId);
}
const Hall& hall() { return state->hall; }

// Leaving the border comes first and ends the call if it takes over. Then the current map has to
// be in the first row of the setup; an empty setup allows no map. The wedding's state is checked
// later, in enterWedding.
void goToWedding() {
  if (StormCityManager::leaveBorder(true)) return;
  const auto& from = GetGlobalSetupTextParam2("chuansong_map");
  if (from.empty() || !contains(from[0], DungeonManager::map().id)) return say("No_chuansong");
  CommonNotice::showRedBox(
      "", {phrase("是否前往婚礼现场？")}, phrase("CANCEL"), phrase("SURE"), {}, enterWedding);
}

std::string weddingName(int64_t kind) {
  using CoupleManager::quiet, CoupleManager::royal;
  return phrase(kind == royal ? "Yingqin_text61" : kind == quiet ? "Yingqin_text62" : "LOVEMain_DESC114");
}

// Goes on just for the three results listed; any other refusal ends here without an offer.
static void offerInvitationRequest(const msg::GS2U_RequestEnterMapResult& reply) {
  constexpr int64_t needsInvitation[] = {144303, 144306, 144307};
  if (!contains(needsInvitation, reply.m_result)) return;
  const std::string ask = phrase("AutoExport1541");
  auto asks = [] {
    say("Syqt_ye2");
    send(msg::U2GS_WeddingInviteAsk{.m_playerID = state->groomId});
  };
  // The request reads the groom's id when the player confirms. unlessChanged compares it with the
  // id from when the box opened, so the request can't go to the groom of a later wedding.
  CommonNotice::showRedBox(
      ask, {phrase("Syqt_ye1")}, phrase("CANCEL"), ask, {},
      unlessChanged([] { return state->groomId; }, asks));
}
const EventHandler refused{DungeonManager::enterRefused, [](const Value& reply) {
                             offerInvitationRequest(reply.as<msg::GS2U_RequestEnterMapResult>());
                           }};
// A couple that has parted has no guests left to invite, so the dot goes out.
const EventHandler parted{CoupleManager::parted, [] { setGuestsRed(false); }};
const EventHandler onBattleScreen{SceneReports::battleScreenReady, [] {  // each map has a new one
                                    if (state->guestAsks) BattleUIManager::SetSendInvitedRedPoint(true);
                                  }};
bool guestsAreRed() { return state->guestAsks; }
// Stored first, because the hall's button reads guestsAreRed on the event. The host's battle
// screen has a dot of its own, which has to be told separately.
void setGuestsRed(bool shows) {
  state->guestAsks = shows;
  BattleUIManager::SetSendInvitedRedPoint(shows);
  eventHub::emit(hallChanged);
}

// Called when the hall's screen is enabled. The backdrop opens here if the couple's ids are
// already known; otherwise the hall's screen opens it at a later change.
void hideMainScreens() {
  for (auto screen : mainScreens) ScriptCallHost::TryHideUIScene(screen);
  WeddingChatButtonPanel.Open();
  ScriptCallHost::TryCloseUIScene("AiFridayIcon");
  if (isOwnWedding()) WeddingHallBackdropPanel.Open();
}
void showMainScreens() {
  // The end of a wedding can be announced while the player is still in the hall, where the main
  // screens have to stay hidden.
  if (CoupleManager::isOnWeddingMap()) return;
  for (auto screen : mainScreens) ScriptCallHost::TryShowUIScene(screen);
  WeddingChatButtonPanel.Close();
  AssistantManager::openIcon();
  // Closes what may be left over from the wedding, including screens that are known here by name
  // alone.
  for (auto screen :
       {"MarrySkipPanel", "BarrageGiftPanel", "BarrageButtonPanel", "BarrageInputPanel", "BarragePanel",
        "SuperBarragePanel", "MarryNoticePanel", "MarryRedBag", "BaiTangPanelBG"})
    ScriptCallHost::TryCloseUIScene(screen);
}

}  // namespace WeddingManager

namespace MarryManager = WeddingManager;  // its name outside the layer
// The names in quotes are what callers outside the layer use, so their spelling has to stay. The
// two callbacks for the ride reach hideForRide and showAfterRide directly, which leaves the skip
// panel as it is.
MODULE(
    "manager/MarryManager", MarryManager, knownAs("HideOrShowMainPanelInWedding", arrangeMainScreens),
    knownAs("StartCuriseCallBack", hideForRide), knownAs("EndCuriseCallBack", showAfterRide),
    knownAs("OpenRednBagPanel", openEnvelopes), knownAs("OpenSendInvitePanel", openInviting),
    knownAs("OpenRequestInvitePanel", openRequests), knownAs("GoToWeddingPoint", goToWedding))

}  // namespace layer
