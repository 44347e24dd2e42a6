/*
 * Runs the screens of the wedding hall: the buttons over the scene, the backdrop, the question
 * before leaving, the lists of gifts and the chat button. The hall's screen keeps no data of its
 * own. It reads the manager's wedding and hall records again at each redraw, and hallChanged or
 * envelopesChanged sets that off. The gift screens instead ask the server when they are enabled
 * and keep its reply.
 */
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/wedding/WeddingGames.h"
#include "features/couples/wedding/WeddingManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "host/Placing.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace WeddingManager;
using ChatManager::safe, ScriptCallHost::phrase;

namespace {

// The buttons in the hall. Guests bless the couple and play games with them; the couple invites more guests.
class HallPanel final : public PanelScript {
  Controls controls() override {
    auto isGuest = [] { return !isOwnWedding(); };
    return {
        {"Names", showsWhile([] { return !currentWedding().m_playerName1.empty(); }), says([] {
           return str(safe(currentWedding().m_playerName1), " & ", safe(currentWedding().m_playerName2));
         })},
        {"Guests", says([] { return phrase("BaiTang_Guests", hall().info.m_guestCount); })},
        {"Left", showsWhile([] { return secondsLeft() > 0; }),
         countsDown("BaiTang_Left", secondsLeft, Node::Timer::minutes, &HallPanel::redraw)},
        {"Btn_Add", label("BaiTang_Invite"), showsWhile(isOwnWedding), redPoint(guestsAreRed), press([] {
           if (guestsAreRed()) openRequests();
           else openInviting();
         })},
        {"Btn_Gift", label("BaiTang_Gifts"),
         press([] { (isOwnWedding() ? WeddingGiftPanel : WeddingGuestGiftPanel).Open(); })},
        {"Btn_Red", label("WeddingPlayGame_Title"), showsWhile(isGuest),
         press([] { WeddingGames::WeddingGamesPanel.Open(); })},
        {"Btn_Envelopes", label("RedPackage_Title"), showsWhile([] { return RedEnvelopes::countHere() > 0; }),
         press(RedEnvelopes::showWaiting)},
        {"Blessings", showsWhile(isGuest)},
        {"Blessing", hidden()},
        {"Blessings",
         copies(
             "Blessing", [] { return ScriptCallHost::GetGlobalSetupTextParam2("LoveCereBless"); },
             &HallPanel::drawBlessing)},
        {"Btn_Leave", label("BaiTang_Leave"), press([] { WeddingLeavePanel.Open(); })},
    };
  }
  // The listeners are set before the first arrangement, so a change that comes later arranges the
  // buttons again. hideMainScreens already opens the backdrop if the couple is known by then.
  void enable() override {
    on(hallChanged, &HallPanel::arrangeButtons);
    on(RedEnvelopes::envelopesChanged, &HallPanel::arrangeButtons);
    hideMainScreens();
    arrangeButtons();
  }

  void arrangeButtons() {
    // The ids of the couple come with server messages and may arrive after the screen has opened.
    // That is why the backdrop is checked at each change and not just in enable.
    if (isOwnWedding() && !WeddingHallBackdropPanel.isOpen()) WeddingHallBackdropPanel.Open();
    redraw();
    constexpr int64_t frames = 10;  // the buttons lie on the backdrop, which needs a moment to take its place
    constexpr std::string_view tag = "layOut";
    // Several changes can come within ten frames. Cancelling by the tag leaves one pending layout,
    // counted from the latest change.
    cancel(tag);
    scene().postCall(frames, whileHere(&HallPanel::layOut), tag);
  }

  // Only some of a row's buttons may show: these stand in the middle of the row.
  struct Row {  // its ends and its height in the view, and for how many buttons it has room
    double from, to, y;
    int64_t places;
  };
  // Reads which buttons are active, so it has to run after redraw has applied their showsWhile
  // conditions.
  void placeButtons(std::initializer_list<std::string_view> names, const Row& row) {
    List<Node> shown;
    for (auto name : names)
      if (child(name).isActive()) shown.push_back(child(name));
    // The step depends on the row's room, not on how many buttons show, so the gaps stay equal. A
    // row from 0.8 to 1.6 with 4 places has a step of 0.2: two buttons stand at 1.1 and 1.3, a
    // single one at 1.2. With none shown, the loop below does nothing.
    const double step = (row.to - row.from) / double(row.places);
    double x = (row.from + row.to - step * double(shown.size() - 1)) / 2;
    for (Node button : shown) {
      ScriptCallHost::FlyTo(button, {x, row.y}, 0);
      x += step;
    }
  }
  // The couple's row follows the backdrop's image if that is active, reaching 0.35 to either side
  // of it and lying 0.06 below. Without a backdrop the row has a fixed place, which moves left if
  // the gift button would leave the canvas.
  void layOut() {
    Row ofCouple{0.8, 1.6, -0.82, 4};
    if (UIScene backdrop = ScriptCallHost::OnlyFindActiveUIScene(WeddingHallBackdropPanel.name)) {
      const Vector3 at = ScriptCallHost::placeInView(backdrop.child("Image"));
      ofCouple = {at.x - 0.35, at.x + 0.35, at.y - 0.06, 4};
    } else if (child("Btn_Gift").leavesCanvas()) {
      ofCouple = {0.56, 1.2, -0.82, 4};
    }
    placeButtons({"Btn_Add", "Btn_Gift"}, ofCouple);
    placeButtons({"Btn_Red", "Btn_Envelopes"}, {-0.3, 0.3, -0.3, 3});
  }

  // Zero or negative once the end has passed, and also while endTime is still 0 before the
  // server's reply. Both cases hide the countdown.
  static double secondsLeft() { return double(hall().endTime) - timer::time(); }
  // Indices start at 0 but the server's types at 1: the first button has index 0, shows the text
  // BaiTang_Blessing1 and sends type 1. The manager subtracts the 1 again when it looks up the
  // reward.
  static void drawBlessing(Node button, const List<int64_t>&, int64_t index) {
    button.child("Text").setText(phrase(str("BaiTang_Blessing", index + 1)));
    button.onPress([index] { send(msg::U2GS_blessWedding{.m_type = index + 1}); });
  }
};

class HallBackdropPanel final : public PanelScript {};

class LeavePanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Text", says([] { return phrase(isOwnWedding() ? "BaiTang_LeaveOwn" : "BaiTang_LeaveAsk"); })},
        {"Btn_Sure", label("SURE"), press([this] {
           Close();
           DungeonManager::enterOrLeaveMap();
         })},
        {"Btn_Cancel", label("CANCEL"), press(&LeavePanel::Close)},
    };
  }
};

// Serves the couple and the guests alike: the request is the same for both, and just the title
// depends on whose wedding it is.
class GiftPanel : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&GiftPanel::Close)},
        {"Title", says([] { return phrase(isOwnWedding() ? "CheakGift_Own" : "CheakGift_Guest"); })},
        {"Gifts"},
        {"Gift", hidden()},
        {"Gifts", copies(
                      "Gift", [this] { return gifts_.m_gifts; }, &GiftPanel::draw)},
        {"Nothing", label("CheakGift_Nothing"), showsWhile([this] { return gifts_.m_gifts.empty(); })},
    };
  }
  // Listens before it asks, so that the reply finds its handler in place.
  void enable() override {
    on(&GiftPanel::GS2U_WeddingGiftInfo);
    send(msg::U2GS_WeddingGiftInfo{});
  }

  void GS2U_WeddingGiftInfo(const msg::GS2U_WeddingGiftInfo& gifts) {
    gifts_ = gifts;
    redraw();
  }
  static void draw(Node row, const msg::WeddingGift& gift) {
    row.child("Name").setText(safe(gift.m_playerName));
    showItemCells(row.child("Item"), {{.m_itemId = gift.m_itemID, .m_itemNum = gift.m_count}});
  }

  // Kept because the list and the notice for an empty one both read it at each redraw. It is empty
  // until the first reply.
  msg::GS2U_WeddingGiftInfo gifts_;
};
// Behaves like GiftPanel but belongs to another screen path.
class GuestGiftPanel final : public GiftPanel {};

class ChatButtonPanel final : public PanelScript {
  Controls controls() override {
    return {{"Btn_Social", label("SingleSocial_Chat"), press([] { ChatManager::openScreen(); })}};
  }
};

}  // namespace

SCREEN(WeddingHallPanel, HallPanel)
SCREEN(WeddingHallBackdropPanel, HallBackdropPanel)
SCREEN(WeddingLeavePanel, LeavePanel)
SCREEN(WeddingGiftPanel, GiftPanel)
SCREEN(WeddingGuestGiftPanel, GuestGiftPanel)
SCREEN(WeddingChatButtonPanel, ChatButtonPanel)

}  // namespace layer
