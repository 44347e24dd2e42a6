#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/DungeonManager.h"
#include "schema/WeddingManager.h"
#include "screens/Screen.h"

// Weddings: the cruise, then the ceremony in the hall.
namespace layer::WeddingManager {

// The one that is under way, whoever's it is.
enum State : int64_t { none = 0, cruise = 2, ceremony = 3 };
const msg::GS2U_WeddingCeremonyInfo& currentWedding();
inline int64_t weddingState() { return currentWedding().m_state; }
bool isOwnWedding();  // it is the player's own
void goToWedding();   // once the player agrees
std::string weddingName(int64_t kind);

// The verdict on an entry may be that guests need an invitation: the player can ask for one.
bool guestsAreRed();  // somebody asks the player for one
void setGuestsRed(bool shows);

// The player's screen in the hall, and what opens from it.
struct Hall {
  int64_t endTime = 0;  // of what goes on
  msg::GS2U_WeddingMarryMapInfo info = {};
};
const Hall& hall();
inline constexpr std::string_view hallChanged = "WeddingHallChanged";
inline const Screen<> WeddingHallPanel{.path = "ui/MarryPanel/BaiTangPanel", .chain = 97};
inline const Screen<> WeddingHallBackdropPanel{.path = "ui/MarryPanel/BaiTangPanelBG", .chain = 40};
inline const Screen<> WeddingGiftPanel{
    .path = "ui/MarryPanel/CheakGiftPanel", .chain = Chains::weddingGiftScreens};
inline const Screen<> WeddingGuestGiftPanel{
    .path = "ui/MarryPanel/CheakGiftPanel_Guest", .chain = Chains::weddingGiftScreens};
inline const Screen<> WeddingLeavePanel{
    .path = "ui/MarryPanel/BaiTangPanel_Comfirm",  // to leave the hall
    .chain = 2000,
    .layer = 3,
    .later = true};

// The games, from the host's own button.
inline const Screen<> WeddingGamesOfEnginePanel{
    .path = "ui/MarryPanel/MarryRedBag", .chain = Chains::invitationScreens};

// Invitations that the player sends, to friends, to the guild, and to those who asked; and one they got.
enum Guests : int64_t { friends = 1, guildMembers, whoAsked };
struct WeddingGuestsVisit {
  int64_t page = friends;
  Callback<> back = {};
};
inline const Screen<WeddingGuestsVisit> WeddingGuestsPanel{
    .path = "ui/MarryPanel/SendInvitePanel", .chain = Chains::weddingInviteScreens};
struct WeddingInvitation {
  msg::Invited invited = {};
  Callback<> back = {};
};
inline const Screen<WeddingInvitation> WeddingInvitationPanel{
    .path = "ui/MarryPanel/InviteCardPanel", .chain = Chains::invitationScreens};
inline void openInviting(Callback<> back = {}) { WeddingGuestsPanel.Open({friends, std::move(back)}); }
inline void openRequests(Callback<> back = {}) { WeddingGuestsPanel.Open({whoAsked, std::move(back)}); }
inline void openInvitation(const msg::Invited& invited, Callback<> back = {}) {
  WeddingInvitationPanel.Open({invited, std::move(back)});
}

// The end: of the love tasks, or of the wedding that the record tells of.
inline const Screen<std::optional<msg::GS2U_WeddingMarryFinishNotify>> WeddingCompletePanel{
    .path = "ui/MarryPanel/MarryComplete", .chain = 1800, .layer = 2};

// The main screen makes room for a wedding, and comes back.
void hideMainScreens();
void showMainScreens();
void arrangeMainScreens();  // as it is on this map for who rides in the parade
inline const Screen<> WeddingChatButtonPanel{
    .path = "ui/MainMenuPanel/SingleSocialButton", .chain = Chains::mainMenuScreens, .later = true};

}  // namespace layer::WeddingManager
