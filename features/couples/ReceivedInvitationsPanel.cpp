/*
 * Lists the wedding invitations that the player has received and lets them open one. Each Show
 * forgets the old list and asks the server again, and the handler stores the reply and redraws.
 * Opening an invitation closes this screen and the main panel, and hands over a way back that
 * opens the list anew.
 */
#include "core/timeText.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/Texts.h"
#include "schema/OwnWeddingPanel.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"

namespace layer {

using namespace CoupleManager;
using Markup::safe;
using ScriptCallHost::phrase;

namespace {

class InvitationsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&InvitationsPanel::Back)},
        {"Title", label("LOVEMain_DESC152")},
        {"None", label("LOVEMain_DESC153"),
         showsWhile([this] { return invitations_ && invitations_->empty(); })},
        {"Invitation", hidden()},
        {"List", copies(
                     "Invitation", [this] { return invitations_.value_or(List<msg::Invited>()); },
                     &InvitationsPanel::draw)},
    };
  }
  void awake() override { on(&InvitationsPanel::GS2U_WeddingInviteReceiveList); }
  void GS2U_WeddingInviteReceiveList(const msg::GS2U_WeddingInviteReceiveList& reply) {
    invitations_ = reply.m_inviteReceiveList;
    redraw();
  }
  void draw(Node row, const msg::Invited& invited) {
    row.child("Heading").setText(phrase("LOVEMain_DESC151"));
    row.child("Time").setText(
        phrase("LOVEMain_DESC150", dateText("Y.MM.DD hh:mm", double(invited.m_ceremonyTime))));
    row.child("Groom").setText(str(phrase("LOVEMain_DESC106"), "[", safe(invited.m_name1), "]"));
    row.child("Bride").setText(str(phrase("LOVEMain_DESC107"), "[", safe(invited.m_name2), "]"));
    row.child("Btn_Open").setText(phrase("打开请柬"));
    // The invitation is captured by value, since a later reply replaces the list it came from. On
    // the way back home() runs first, and the reopened list gets an empty way back of its own.
    row.child("Btn_Open").onPress(whileHere([this, invited] {
      Close();
      eventHub::emit(CoupleManager::closeMainPanel);
      WeddingManager::openInvitation(invited, [home = wayHome()] {
        home();
        ReceivedInvitationsPanel.Open({});
      });
    }));
  }

  // Without a value the reply is still awaited, so the None label stays hidden; it shows only once
  // an empty list has come.
  std::optional<List<msg::Invited>> invitations_;

 public:
  void Show(const Callback<>& back) {
    comesBackTo(back);
    invitations_.reset();
    send(msg::U2GS_WeddingInviteReceiveList{});
  }
};

}  // namespace

SCREEN(CoupleManager::ReceivedInvitationsPanel, InvitationsPanel)

}  // namespace layer
