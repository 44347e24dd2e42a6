/*
 * Shows an invitation with its countdown and sends the player's acceptance. The menu button and
 * the opening panel both ask currentInvitation, which looks at the FightRooms first and then at
 * RoomManager. The panel works on a copy taken in awake, because the original is marked as used at
 * that moment and no longer counts as pending.
 */
#include "features/rooms/FightRoom.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// The first invitation that can still be answered.
struct Invited {
  // Points at the owner's invitation, not at a copy, so that markUsed reaches the shared state.
  // Null: nothing can be answered.
  RoomManager::Invitation* invitation = nullptr;
  std::string_view text = {};
  bool intoDungeon = false;
};
Invited currentInvitation() {
  if (const FightRoom* room = FightRoom::inviting())
    return {&room->invitation(), room->definition.invitationText};
  auto& dungeons = RoomManager::invitation();
  if (dungeons.secondsLeft() > 0) return {&dungeons, "Squard_InvitesYou", true};
  return {};
}
const MainMenuEntry entry{
    {.name = "CrossServerInvitBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return currentInvitation().invitation != nullptr; },
     .press = [] { RoomInvitationPanel.Open(); },
     .textKey = "InviPanel_Entry"}};

// An invitation into a room. The player has half a minute to accept it.
class InvitationPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    auto isLate = [this] { return invitation_.secondsLeft() <= 0; };
    return {
        {"Text", says([this] { return text_; })},
        {"Name", says([this] { return Prefabs::inNameColour(Markup::safe(news().m_invitePlayerName)); })},
        {"Level", says([this] { return news().m_level; })},
        {"BattleValue", says([this] { return str(phrase("战力"), " ", news().m_battleValue); })},
        {"Head",
         Trait{
             .draw = [this](Node node) { HeadManager::createHead(node, news().m_headID, news().m_career); }}},
        {"Time", showsWhile([=] { return !isLate(); }),
         countsDown(
             "{0}", [this] { return invitation_.secondsLeft(); }, Node::Timer::seconds,
             &InvitationPanel::redraw),
         live(Trait{
             .draw =
                 [this](Node time) {
                   if (invitation_.secondsLeft() <= hurry) time.setColor(Color::rgb(255, 60, 60));
                 }})},
        {"Late", showsWhile(isLate), label("已超时")},
        {"Btn_Sure", press([=, this] {
           // The time is checked again at the press. A dungeon's room goes through RoomManager,
           // which checks the city and adds the choice of reward; a FightRoom is joined directly
           // by its id.
           if (isLate()) say("邀请过期！");
           else if (intoDungeon_) joinForDungeon();
           else send(msg::U2GS_JoinRoom{.m_roomID = news().m_roomID}, quietly);
           Close();
         })},
        {"Btn_Sure/Text", label("同意")},
        {"Btn_Cancel", press(&InvitationPanel::Close)},
        {"Btn_Cancel/Text", label("拒绝")},
    };
  }
  void awake() override {
    const auto [invitation, text, intoDungeon] = currentInvitation();
    // The invitation may have run out since the button was drawn. The fields then keep their
    // defaults, and the panel shows it as late.
    if (!invitation) return;
    text_ = phrase(text);
    intoDungeon_ = intoDungeon;
    // Has to be copied before markUsed, which ends the original: a later copy would be late from
    // the start.
    invitation_ = *invitation;
    invitation->markUsed();
    // With 30 seconds left the panel is redrawn after 25, when the time turns red; with 3 left the
    // delay is 0.
    after(std::max(0., invitation_.secondsLeft() - hurry), [this] { redraw(); });
  }
  void joinForDungeon() {
    // Outside the main city joinRoom only refuses, so the invitation is handed back first, unless
    // a newer one is still running there. The copy keeps its old end, so the player gains no time.
    auto& latest = RoomManager::invitation();
    if (!DungeonManager::isMainCity() && latest.secondsLeft() <= 0)
      latest = invitation_;  // the player can still accept it once they are in the main city
    RoomManager::joinRoom(news().m_roomID);
  }
  const msg::RoomInvitation& news() const { return invitation_.news(); }

  static constexpr double hurry = 5;
  RoomManager::Invitation invitation_;
  std::string text_;
  bool intoDungeon_ = false;
};

}  // namespace

SCREEN(RoomInvitationPanel, InvitationPanel)

}  // namespace layer
