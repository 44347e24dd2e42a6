#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/DungeonManager.h"
#include "schema/WeddingManager.h"
#include "screens/Screen.h"

// Weddings of all players: first the couple rides in a parade through the palace, and then the ceremony is
// held in the hall. Only one wedding is held at a time.
namespace layer::WeddingManager {

// The wedding that is under way, whoever the couple is. cruise: their parade.
enum State : int64_t { none = 0, cruise = 2, ceremony = 3 };
const msg::GS2U_WeddingCeremonyInfo& currentWedding();
inline int64_t weddingState() { return currentWedding().m_state; }
bool isOwnWedding();  // the player is the groom or the bride
void goToWedding();   // asks the player first
std::string weddingName(int64_t kind);

// Who is turned away, as they have no invitation, can ask the couple for one. The couple then sees a red dot.
bool guestsAreRed();
void setGuestsRed(bool shows);

// The hall: a screen over the scene, from which further ones open.
struct Hall {
  int64_t endTime = 0;  // when the present part of the ceremony ends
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
    .path = "ui/MarryPanel/BaiTangPanel_Comfirm", .chain = 2000, .layer = 3, .later = true};

// The same screen as WeddingGames::WeddingGamesPanel, at the path that the host's own button opens.
inline const Screen<> WeddingGamesOfEnginePanel{
    .path = "ui/MarryPanel/MarryRedBag", .chain = Chains::invitationScreens};

// WeddingGuestsPanel: the player invites guests to their own wedding. Its pages list
// friends, members of the guild, and players who have asked for an invitation.
// WeddingInvitationPanel: an invitation that the player has received.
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

// Congratulates the couple on the end of their wedding, or without a record on the end of the love tasks.
inline const Screen<std::optional<msg::GS2U_WeddingMarryFinishNotify>> WeddingCompletePanel{
    .path = "ui/MarryPanel/MarryComplete", .chain = 1800, .layer = 2};

// The screens of the main menu hide while the player is in the hall.
void hideMainScreens();
void showMainScreens();
void arrangeMainScreens();  // hides some for the couple while they ride in their parade
inline const Screen<> WeddingChatButtonPanel{
    .path = "ui/MainMenuPanel/SingleSocialButton", .chain = Chains::mainMenuScreens, .later = true};

}  // namespace layer::WeddingManager
