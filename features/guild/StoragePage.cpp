/*
 * Runs the guild's storage of equipment: members donate spare pieces for score, take stored ones
 * for score and contribute coins, while officers set which pieces are cleared away. Two lists show
 * the guild's pieces and the player's own, priced from a piece's grade. Pressing a stored piece
 * opens ItemTips, where it is taken or removed; pressing an own one asks and then donates it.
 * storageChanged serves both screens: it redraws the page, and closes ItemTips when its piece is
 * gone.
 */
#include "features/guild/GuildPages.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/SliderPad.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using ScriptCallHost::phrase;

namespace GuildManager {
namespace {

class Storage final : public Page {
 public:
  explicit Storage(Page& owner) : Page(owner, "Storage") {}

 private:
  Controls controls() override {
    return {
        {"Score", says([] { return phrase("Guild_Score", PlayerInfo::purse().guildScore); })},
        {"StoredHere", label("Guild_StoredHere")},
        {"YourPieces", label("Guild_YourPieces")},
        {"Piece", hidden()},
        {"Pieces", copies(
                       "Piece", [] { return membership().storage; }, &Storage::drawStored)},
        {"Own", copies("Piece", &Storage::sparePieces, &Storage::drawOwn)},
        {"Btn_Contribute", press(&Storage::typeCoins)},
        {"Btn_Contribute/Text",
         says([this] { return coins_ ? phrase("Guild_ContributeSo", coins_) : phrase("Guild_Contribute"); })},
        {"Clear/Order/Name", label("Guild_ClearOrder")},
        {"Clear/Quality/Name", label("Guild_ClearQuality")},
        {"Clear/Star/Name", label("Guild_ClearStars")},
        {"Clear", showsWhile(isOfficer)},
        {"Clear/Text", says([] {
           // This is the grade in force for the guild; the score line further down uses the one on
           // the sliders.
           const Grade most = bestCleared();
           return phrase(
               clearsStorage() ? "Guild_Clears" : "Guild_KeepsAll", most.order, most.quality, most.star);
         })},
        {"Clear/Btn_On", press([this] {
           // The grade is read once, so the question and the request name the same one even if a
           // slider moves in between.
           const Grade most = chosen();
           CommonNotice::askToConfirm(
               phrase("Guild_AskClear", most.order, most.quality, most.star),
               unlessChanged(ownGuildId, [most] { setClearing(true, most); }));
         })},
        {"Clear/Btn_On/Text", label("Guild_ClearFrom")},
        {"Clear/Btn_Off", showsWhile(clearsStorage), press([this] { setClearing(false, chosen()); })},
        {"Clear/Btn_Off/Text", label("Guild_ClearNothing")},
        {"Clear/Score", says([this] {
           const Grade most = chosen();
           return phrase("Guild_ClearScore", most.order, most.quality, most.star, clearingScore(most));
         })},
    };
  }
  // The listener is set before the request goes out, and the page is drawn from what is already
  // known without waiting for the reply.
  void enable() override {
    on(storageChanged, &Storage::updateClearing);
    send(msg::U2GS_GetGuildBagData{});
    updateClearing();
  }
  // What the guild clears away. A slider stays where the player has moved it until that changes.
  void updateClearing() {
    const Grade most = bestCleared();
    // clearing_ starts empty, which differs from every grade, so the first call sets the sliders.
    // Later, with 5 as the guild's order and the slider moved to 9, a call that still finds 5
    // leaves the 9, while one that finds 6 sets the slider to 6.
    if (std::exchange(clearing_, most) != most) {
      order_.setLimits(1, 15, most.order);
      quality_.setLimits(0, 7, most.quality);
      star_.setLimits(0, 3, most.star);
    }
    redraw();
  }

  // While the player types, coins_ puts the amount on the button. It goes back to 0 before the
  // question comes up, so the button has its plain text again and the amount lives on in the
  // question alone.
  void typeCoins() {
    auto typed = whileHere([this](int64_t amount) {
      coins_ = amount;
      redraw();
    });
    // Runs however the player leaves the number pad; 0: they typed nothing.
    auto submitted = whileHere([this, way = wayBack()](int64_t amount) {
      coins_ = 0;
      redraw();
      if (amount > 0)
        CommonNotice::askToConfirm(
            phrase("Guild_AskContribute", amount),
            unlessChanged(ownGuildId, [amount, way] { contribute(amount, way); }));
    });
    CommonNotice::openNumberPad(child("Btn_Contribute"), typed, submitted, 0, PlayerInfo::purse().coins);
  }
  // The coins are checked after the player agrees, since they may have been spent while the
  // question was open. Being static, this does not need the page to be still there.
  static void contribute(int64_t amount, const WayBack& way) {
    const Cost coins{CurrencyItem::coins, amount};
    if (hasAllOrShows({coins}, "Guild_CantPay", way))
      send(msg::U2GS_RequestGuildContribute{CurrencyType::coins, amount});
  }

  Grade chosen() const { return {order_.value(), quality_.value(), star_.value()}; }
  static void setClearing(bool on, const Grade& most) {
    send(msg::U2GS_GuildDepotAutoClearSet{{on, most.order, most.quality, most.star}});
  }

  // Goes through the normal bag and drops the items for which pieceOf gives nothing. Pieces in
  // other bags are not offered.
  static List<msg::EquipPiece> sparePieces() {
    List<msg::EquipPiece> pieces;
    for (const auto& item : ItemBags::itemsIn(BagType::BagNormal))
      if (auto piece = EquipManager::pieceOf(item.m_id)) pieces.push_back(*piece);
    return pieces;
  }
  // Returns the icon's frame so that the callers can hang their own press on it.
  static Node drawPiece(Node row, const msg::EquipPiece& piece, int64_t worth) {
    row.child("Score").setText(worth);
    return ItemDisplay::showItem(row.child("Icon"), ItemDisplay::cell(piece)).frame;
  }
  void drawStored(Node row, const msg::EquipPiece& piece) {
    drawPiece(row, piece, exchangeScore(gradeOf(piece))).onPress([piece] {
      GuildStoredPiecePanel.Open(piece);
    });
  }
  void drawOwn(Node row, const msg::EquipPiece& piece) {
    const int64_t worth = donationScore(gradeOf(piece));
    drawPiece(row, piece, worth).onPress([piece, worth] {
      CommonNotice::askToConfirm(
          phrase("Guild_AskDonate", ItemDisplay::itemName(piece.m_cfg_id, piece.m_character), worth),
          unlessChanged(
              [id = piece.m_equid] {  // the player may wear it by the time they agree
                // Two things must stay as they were: the guild, and the bag that holds the piece.
                // A change in either one stops the donation.
                return std::pair(ownGuildId(), ItemBags::bagOf(id));
              },
              [id = piece.m_equid] { send(msg::U2GS_donateItem{{id}}); }));
    });
  }

  int64_t coins_ = 0;  // what stands on the number pad
  std::optional<Grade> clearing_;
  // Must stand before the sliders: members are built in the order of their declaration, and the
  // sliders are handed this callback. A move redraws the page, which brings the clearing score up
  // to date.
  Callback<int64_t> slid_ = [this](int64_t) { redraw(); };
  SliderPad order_{*this, "Clear/Order", slid_}, quality_{*this, "Clear/Quality", slid_},
      star_{*this, "Clear/Star", slid_};
};

// A piece in the storage, which the player can take for score.
class ItemTips final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&ItemTips::Close)},
        {"Name", says(&ItemTips::name)},
        {"Icon", itemCells([this] { return List<ItemCellData>{ItemDisplay::cell(piece_)}; })},
        {"Price",
         says([this] { return phrase("Guild_ExchangeScore", price(), PlayerInfo::purse().guildScore); })},
        {"Btn_Exchange", press(&ItemTips::exchangeItem)},
        {"Btn_Exchange/Text", label("Guild_Exchange")},
        {"Btn_Remove", showsWhile(isOfficer), press(&ItemTips::discard)},
        {"Btn_Remove/Text", label("Guild_Remove")},
    };
  }
  void awake() override {
    on(storageChanged, [this] {  // somebody else may have taken it
      if (!std::ranges::count(membership().storage, piece_.m_equid, &msg::EquipPiece::m_equid)) Close();
    });
  }
  std::string name() const { return ItemDisplay::itemName(piece_.m_cfg_id, piece_.m_character); }
  void discard() {
    // If the piece goes while the question is open, the panel closes, and whileHere then keeps the
    // request from going out.
    CommonNotice::askToConfirm(phrase("Guild_AskRemove", name()), whileHere([this] {
                                 if (send(msg::U2GS_deleteFromGuildBag{{piece_.m_equid}})) Close();
                               }));
  }
  int64_t price() const { return exchangeScore(gradeOf(piece_)); }
  void exchangeItem() {
    // A score equal to the price is enough: 300 pays for 300, and 299 does not.
    if (price() > PlayerInfo::purse().guildScore) return say("Guild_NoScore");
    if (send(msg::U2GS_changeItem{piece_.m_equid})) Close();
  }

  // A copy, so the name and price can still be shown when the storage list is replaced.
  msg::EquipPiece piece_;

 public:
  void Show(const msg::EquipPiece& piece) { piece_ = piece; }
};

}  // namespace

std::unique_ptr<Page> makeStorage(Page& owner) { return std::make_unique<Storage>(owner); }

}  // namespace GuildManager

using GuildManager::ItemTips;
SCREEN(GuildManager::GuildStoredPiecePanel, ItemTips)

}  // namespace layer
