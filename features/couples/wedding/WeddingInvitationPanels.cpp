/*
 * Runs two screens: one where the couple invites guests, and one that shows an invitation the
 * player has received. The first asks the server for three lists, shows the one that belongs to
 * the current tab, and asks again after each invitation it has sent. The second compares its card
 * with the wedding under way to decide whether the player can go there. Show gives each of them
 * its data and its way back.
 */
#include <algorithm>

#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/WeddingBookingManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace WeddingManager;
using ChatManager::safe, ScriptCallHost::phrase;

namespace {

class GuestsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&GuestsPanel::Back)},
        {"Title", label("SendInvite_Title")},
        {"Left",
         says([] { return phrase("SendInvite_Left", ItemBags::countOf(CoupleManager::invitationItem)); })},
        {"Guest", hidden()},
        {"Guests", copies("Guest", &GuestsPanel::guests, &GuestsPanel::draw)},
        {"Nobody", label("SendInvite_Nobody"), showsWhile([this] { return guests().empty(); })},
    };
  }
  // The tabs are added in the order of the Guests enum, whose values start at 1. guests() compares
  // the tab's number with these values, so both orders have to change together.
  void awake() override {
    for (auto key : {"SendInvite_Friends", "SendInvite_Guild", "SendInvite_Asked"})
      tabs_.addTab({.name = phrase(key), .turned = [this](bool) { redraw(); }});
    on(CoupleManager::parted, &GuestsPanel::Back);
  }
  void enable() override {
    on(&GuestsPanel::GS2U_WeddingInviteList);
    send(msg::U2GS_WeddingInviteList{});
  }

  void GS2U_WeddingInviteList(const msg::GS2U_WeddingInviteList& lists) {
    lists_ = lists;
    redraw();
  }
  // Returns a reference into lists_, which the next reply overwrites. A page that is neither
  // whoAsked nor guildMembers gives the friends.
  const List<msg::Guest>& guests() const {
    const int64_t page = tabs_.currentTab();
    return page == whoAsked       ? lists_.m_askInviteList
           : page == guildMembers ? lists_.m_guildInviteList
                                  : lists_.m_friendsInviteList;
  }
  void draw(Node row, const msg::Guest& guest) {
    row.child("Name").setText(safe(guest.m_playerName));
    row.child("Invited").setActive(guest.m_isInvited);
    row.child("Btn_Invite").setActive(!guest.m_isInvited);
    row.child("Btn_Invite/Text").setText(phrase("BaiTang_Invite"));
    // The id is copied, as the press may come after a new reply has replaced the list that holds
    // this guest.
    const int64_t id = guest.m_playerID;
    // Nothing is sent unless the player has an invitation item. The lists are asked for anew after
    // a successful send, so the row turns to invited by the server's answer and not by a guess
    // made here.
    onPressOnceRead(row.child("Btn_Invite"), str(id), whileHere([id, way = wayBack()] {
                      if (hasAllOrShows({{CoupleManager::invitationItem, 1}}, {}, way) &&
                          send(msg::U2GS_WeddingInviteSend{id}))
                        send(msg::U2GS_WeddingInviteList{});
                    }));
  }

  TabStrip tabs_{*this, "Tabs", "Guests"};
  msg::GS2U_WeddingInviteList lists_;

 public:
  void Show(const WeddingGuestsVisit& inviting) {
    comesBackTo(inviting.back);
    tabs_.switchTo(inviting.page);
    // Opening the page of those who asked counts as having seen them, which clears the red dot.
    if (inviting.page == whoAsked) setGuestsRed(false);
  }
};

class InvitationPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Names",
         says([this] { return str(safe(card_.invited.m_name1), " & ", safe(card_.invited.m_name2)); })},
        {"Time", says([this] { return WeddingBookingManager::timeText(card_.invited.m_ceremonyTime); })},
        {"Btn_Quit", press(&InvitationPanel::Back)},
        {"Btn_Go", label("map_transfer_to"), showsWhile(&InvitationPanel::isUnderWay), press([this] {
           Close();
           goToWedding();
         })},
    };
  }

  bool isUnderWay() const {  // the wedding to which the player is invited, and not another one
    const auto& wedding = currentWedding();
    // The card and the wedding may name the couple in a different order. Sorting both pairs makes
    // them comparable: A and B on the card match B and A in the wedding.
    return wedding.m_state != none && std::minmax(wedding.m_playerName1, wedding.m_playerName2) ==
                                          std::minmax(card_.invited.m_name1, card_.invited.m_name2);
  }

  WeddingInvitation card_;

 public:
  void Show(const WeddingInvitation& card) {
    card_ = card;
    comesBackTo(card.back);
  }
};

}  // namespace

SCREEN(WeddingGuestsPanel, GuestsPanel)
SCREEN(WeddingInvitationPanel, InvitationPanel)

}  // namespace layer
