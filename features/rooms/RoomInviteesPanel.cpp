/*
 * Lets the player pick friends or guild members and hands on their ids. Show takes over both
 * lists, showInvitees filters the one for the open tab into players_, and presses on the rows add
 * ids to chosen_ or remove them. The choice is kept apart from the visible list, so it survives a
 * change of tab, and submit sends friends and guild members together.
 */
#include "core/textAndNumbers.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/rooms/RoomManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/looks/HeadManager.h"

namespace layer {

using namespace RoomManager;

namespace {

// Friends and guild members, from whom the player chooses those to invite into a room.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("发送邀请")},
        {"Btn_Friends", label("organize_team47"), onWhile([this] { return !ofGuild_; }),
         press([this] { showInvitees(false); })},
        {"Btn_Guild", label("ALLIANCE"), onWhile([this] { return ofGuild_; }),
         press([this] { showInvitees(true); })},
        {"Players", rows([this] { return players_.size(); }, &Panel::drawPlayer)},
        {"Text_None", label("Squard_Nobody"), showsWhile([this] { return players_.empty(); })},
        {"Btn_Sure", label("SURE"), press(&Panel::submit), showsWhile([this] { return !chosen_.empty(); })},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }

  void showInvitees(bool ofGuild) {
    ofGuild_ = ofGuild;
    players_ = ofGuild ? invitees_.guild : invitees_.friends;
    // Filters the copy only, so invitees_ stays whole for the next change of tab. Who is in the
    // room was settled when the panel opened.
    erase_if(players_, [this](const auto& player) { return contains(invitees_.inRoom, player.m_playerID); });
    redraw();
  }
  void drawPlayer(Node row, int64_t index) {
    const msg::RoomInvitee& player = players_[index];
    // The press handler outlives this call, and players_ may be replaced by then, so it captures
    // the id and not the reference.
    const int64_t id = player.m_playerID;
    HeadManager::createHead(row.child("Head"), player.m_headID, player.m_career, player.m_frame);
    row.child("Text_Name")
        .setInLineText(Markup::nameWithIcon(player.m_sex, ChatManager::safe(player.m_playerName)));
    row.child("Text_Level").setText(player.m_level);
    row.child("Text_Atk").setText(shortNumber(player.m_fightPower));
    row.child("Chosen").setActive(contains(chosen_, id));
    row.onPress([=, this] {
      if (contains(chosen_, id)) erase_if(chosen_, [=](int64_t other) { return other == id; });
      else chosen_.push_back(id);
      redraw();
    });
  }
  void submit() {
    // Wrapped as script values, which playersOf turns back into ids. They are collected before the
    // panel closes, and listeners run after that.
    Value::Values ids;
    for (int64_t id : chosen_) ids.emplace_back(id);
    Close();
    eventHub::emit(RoomManager::inviteSubmitted, std::move(ids));
  }

  Invitees invitees_;
  bool ofGuild_ = false;
  List<msg::RoomInvitee> players_;
  List<int64_t> chosen_;

 public:
  void Show(const Invitees& invitees) {
    invitees_ = invitees;
    chosen_.clear();
    showInvitees(false);
  }
};

}  // namespace

SCREEN(RoomInviteesPanel, Panel)

}  // namespace layer
