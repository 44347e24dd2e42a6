/*
 * Runs the guild's wishing well: one panel lists the members' wishes, lets the player wish for a
 * card's piece and see who gave, and a second one asks before a piece is given. Both draw from the
 * wishes held by GuildManager and listen to wishesChanged. The second keeps just the wisher's id
 * and looks the wish up each time, so it follows changes made while it is open. The first asks the
 * server for the wishes whenever it is enabled.
 */
#include "features/collection/AlbumManager.h"
#include "features/guild/GuildManagerPrivate.h"
#include "host/Texts.h"
#include "schema/AlbumManager.h"
#include "schema/ServerValueManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "shared/cells/Safe.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace GuildManager;
using Markup::safe, ScriptCallHost::phrase;

namespace {

// Wishes name a card, while item cells need the item id of its piece. A card without a row in the
// table gives the PieceID of an empty row.
int64_t pieceOf(int64_t card) { return GuildMakeWishData.Get(card).orEmpty().PieceID; }

// The player's own wish, and those of others.
class WishingWellPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    // One wish made today is enough to hide the choice of cards.
    auto mayWish = [] { return wishesToday() == 0; };
    auto own = [] { return wishOf(PlayerInfo::me().id); };
    return {
        {"Btn_Quit", press(&WishingWellPanel::Back)},
        {"GivesLeft", says([] { return phrase("Guild_GivesLeft", wishGiftsLeft()); })},
        {"Wish", hidden()},
        {"Wishes", copies("Wish", wishesInOrder, &WishingWellPanel::drawWish)},
        {"New", showsWhile(mayWish)},
        {"New/Text", label("Guild_ChooseWish")},
        {"New/Card", hidden()},
        {"New/Cards", copies("New/Card", wishableCards, &WishingWellPanel::drawCard)},
        {"Own", showsWhile([=] { return bool(own()); })},
        {"Own/Btn_Tell", press([] { send(msg::U2GS_sendPieceMsg{}); })},
        {"Own/Btn_Tell/Text", label("Guild_TellWish")},
        {"Own/Btn_Gifts", redPoint(hasNewGifts), press([this] {
           // Looks at the gifts on closing as well as on opening, so those that came in while the
           // list was open are covered too.
           showsGifts_ = !showsGifts_;
           lookAtGifts();
         })},
        {"Own/Btn_Gifts/Text", label("Guild_WhoGave")},
        {"Own/Gifts", showsWhile([this] { return showsGifts_; })},
        {"Own/Gifts/None", label("Guild_NobodyGave"), showsWhile([=] { return own()->m_give_List.empty(); })},
        {"Own/Gifts/Gift", hidden()},
        {"Own/Gifts/List",
         copies(
             "Own/Gifts/Gift", [=] { return own()->m_give_List; }, &WishingWellPanel::drawGift)},
    };
  }
  // The handler is registered before the request goes out, so it is in place for the reply.
  void enable() override {
    redrawsOn(wishesChanged, redPoints, AlbumManager::changed);
    on(&WishingWellPanel::GS2U_GetMyGuildWishDataRet);
    send(msg::U2GS_GetMyGuildWishData{}, quietly);
  }
  void gone() override { markLookedAt(theWishes); }
  void GS2U_GetMyGuildWishDataRet(const msg::GS2U_GetMyGuildWishDataRet&) {
    if (!wishOf(PlayerInfo::me().id)) lookAtGifts();  // without a wish there is nowhere to see its gifts
  }

  void drawWish(Node row, const msg::GuildWish& wish) {
    row.child("Name").setText(safe(wish.m_strPlayerName));
    row.child("Post").setText(postName(wish.m_nRank));
    showItemCells(row.child("Icon"), {{.m_itemId = pieceOf(wish.m_pieceID)}});
    row.child("Count").setText(str(wish.m_reciveCount, "/", wishLimit(wish)));
    // The player cannot give to themselves. For others, an empty text from whyNoGift means that
    // nothing stands in the way; a reason turns the button grey.
    row.child("Btn_Give").setActive(wish.m_playerID != PlayerInfo::me().id);
    row.child("Btn_Give").setGrey(!whyNoGift(wish).empty());
    row.child("Btn_Give/Text").setText(phrase("Guild_GivePiece"));
    row.child("Btn_Give").onPress([id = wish.m_playerID] { openGiftFor(id); });
  }
  void drawCard(Node row, int64_t card) {
    row.child("Name").setText(phrase(IllustrationsBaseData.Get(card).orEmpty().Name));
    showItemCells(row.child("Icon"), {{.m_itemId = pieceOf(card), .m_itemNum = ownWishLimit(card)}});
    row.child("Btn_Wish/Text").setText(phrase("Guild_Wish"));
    row.child("Btn_Wish").onPress([card] {
      send(msg::U2GS_releaseWish{card}, until([] { return wishesToday(); }));
    });
  }
  void drawGift(Node row, const msg::WishGift& gift) {
    row.setText(phrase("Guild_GaveYou", safe(gift.m_strPlayerName), gift.m_num));
  }

  bool showsGifts_ = false;
};

class GivePiecePanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    auto row = [this] { return GuildMakeWishData.Get(wish().m_pieceID); };
    return {
        {"Btn_Quit", press(&GivePiecePanel::Close)},
        {"Text", says([=, this] {
           return phrase("Guild_AskGive", safe(wish().m_strPlayerName), row().orEmpty().GivenNum);
         })},
        {"Icon", itemCells([=] {
           return List<ItemCellData>{
               {.m_itemId = row().orEmpty().PieceID, .m_itemNum = row().orEmpty().GivenNum}};
         })},
        {"Btn_Give", press([=, this] {
           // Asked again at the press, as the state may have moved on since the last drawing. A
           // reason is floated as text and nothing is sent.
           const std::string why = whyNoGift(wish());
           if (!why.empty()) return CommonNotice::floatText(why);
           send(msg::U2GS_givePiece{whose_, row()->GivenNum}, until([] { return givenToday(); }));
         })},
        {"Btn_Give/Text", label("Guild_GivePiece")},
    };
  }
  void awake() override {
    on(wishesChanged, [this] {  // the member may have another wish now, have got it all, or have left
      if (whyNoGift(wish()).empty()) redraw();
      else Close();
    });
    on(&GivePiecePanel::GS2U_givePieceResult);
  }
  // Closes on result 0, provided that the request being answered was for whose_. A failure leaves
  // the panel open, and so does a reply about a gift to another member.
  void GS2U_givePieceResult(const msg::GS2U_givePieceResult& reply) {
    if (!reply.m_result && answersMine(&msg::U2GS_givePiece::m_playerID, whose_)) Close();
  }
  // A member without a wish gives an empty one, so the texts can be drawn without a check;
  // whyNoGift is what tells whether giving is possible.
  const msg::GuildWish& wish() const { return wishOf(whose_).orEmpty(); }

  int64_t whose_ = 0;

 public:
  void Show(int64_t playerId) { whose_ = playerId; }
};

}  // namespace

SCREEN(GuildWishingWellPanel, WishingWellPanel)
SCREEN(GuildGivePiecePanel, GivePiecePanel)

}  // namespace layer
