/*
 * Offers three actions on one player of a room: chat, view and kick. The opener hands the member
 * over through Show, and each action takes what it needs from member_ and closes the panel before
 * it does its work.
 */
#include "features/people/SocialManager.h"
#include "features/rooms/FightRoom.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"

namespace layer {
namespace {

// Lets the player write to another player in the room, look at them, or send them away.
class MemberPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MemberPanel::Close)},
        {"Btn_Chat", label("Chat_Operation_Chat"), press([this] {
           // A copy taken before Close, so that the later steps don't touch member_ once the panel
           // has closed. Only a chat runs hides.
           const auto [player, room, hides] = member_;
           Close();
           SocialManager::openTalk(
               {player.m_playerID, player.m_playerName, player.m_headID, player.m_fateLevel, player.m_level});
           hides();
         })},
        {"Btn_View", label("Chat_Operation_View"), press([this] {
           const int64_t id = member_.player.m_playerID;
           Close();
           SocialManager::openPlayer(id);
         })},
        {"Btn_Kick", label("Chat_Operation_Kick"), press([this] {
           const auto [player, room, hides] = member_;
           Close();
           // Checked at the press, against the leader the room has then. The panel is closed even
           // when the kick is refused.
           if (room->info().orEmpty().m_masterID != PlayerInfo::me().id) return say("您不是队长，不能踢人");
           send(msg::U2GS_KickRoomPlayer{player.m_playerID});
         })},
    };
  }
  RoomMember member_;

 public:
  void Show(const RoomMember& member) { member_ = member; }
};

}  // namespace

SCREEN(RoomMemberPanel, MemberPanel)

}  // namespace layer
