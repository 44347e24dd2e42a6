/*
 * Lets a wedding guest pay for an envelope whose phrase the groom or the bride must say. GamePanel
 * offers the tiers from the setup and passes the chosen one to SendPanel, or leads to the recharge
 * screen if diamonds are short. SendPanel takes the phrase and the target, sends them, and closes
 * the game screens when the reply comes. HelpPanel shows whatever title and text it is opened
 * with.
 */
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "features/couples/wedding/WeddingGames.h"
#include "features/couples/wedding/WeddingManager.h"
#include "features/guild/envelopes/RedEnvelopes.h"
#include "features/vip/VipScreenManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {

using namespace WeddingGames;
using ScriptCallHost::phrase;

namespace {

class GamePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&GamePanel::Close)},
        {"Btn_Help", press([] { WeddingGameHelpPanel.Open({.content = phrase("WeddingPlayGame_Rules")}); })},
        {"Text", label("naodongfang_text5")},
        {"Tiers/Tier", hidden()},
        {"Tiers", copies("Tiers/Tier", tiers, &GamePanel::draw)},
        {"Gold", press(&GamePanel::recharge)},
        {"Gold/Icon", itemIcon(CurrencyItem::diamonds)},
        {"Gold/Count",
         says([] { return CommonUI::shortAmount(double(ItemBags::countOf(CurrencyItem::diamonds))); })},
    };
  }
  // Without tiers the panel would just look empty, so the log tells why.
  void enable() override {
    if (tiers().empty()) printError("no tiers of wedding envelopes");
  }

  // Reads the setup afresh at each call and keeps the first three rows at most. A row gives its
  // first, second and fourth columns; the third is passed over.
  static List<Tier> tiers() {
    constexpr int64_t places = 3;
    List<Tier> tiers;
    for (const auto& row : ScriptCallHost::GetGlobalSetupTextParam2("LoveRedP2"))
      if (tiers.size() < places) guarded([&] { tiers.push_back({row[0], row[1], row[3]}); });
    return tiers;
  }
  // The names take their number from the row's place, and naodongfang_text4 is already the
  // button's caption. More than three tiers would need other keys.
  void draw(Node row, const Tier& tier, int64_t index) {
    row.child("Name").setText(phrase(str("naodongfang_text", index + 1)));
    row.child("Icon").setItemIcon(CurrencyItem::diamonds);
    row.child("Price").setText(tier.price);
    row.child("Btn_Choose").setText(phrase("naodongfang_text4"));
    // The purse is checked at the press, since it can change after the row was drawn. At a price
    // of 60, a purse of 59 leads to the recharge and one of 60 to the next panel.
    row.child("Btn_Choose").onPress(whileHere([tier, this] {
      if (PlayerInfo::purse().diamonds < tier.price) recharge();
      else WeddingGameSendPanel.Open(tier);
    }));
  }
  // The way back is taken while this panel is still open, then handed to the recharge screen so
  // that the player can return here.
  void recharge() {
    const auto [leave, back] = wayBack();
    leave();
    VipScreenManager::openRecharge(back);
  }
};

class SendPanel final : public PanelScript, public QuickTapGuard {
  // nobody has to stay 0, because sendEnvelope tests the target with a plain !target_.
  enum Partner { nobody, groom, bride };

  Controls controls() override {
    return {
        {"Btn_Quit", press(&SendPanel::Close)},
        {"Text", says([this] { return phrase("naodongfang_text6", tier_.money); })},
        {"Phrase", typed()},
        {"Tog_Groom", label("naodongfang_text7"), onWhile([this] { return target_ == groom; }),
         toggles([this](bool on) { choose(groom, on); })},
        {"Tog_Bride", label("naodongfang_text8"), onWhile([this] { return target_ == bride; }),
         toggles([this](bool on) { choose(bride, on); })},
        {"Btn_Send", label("SEND"), press(&SendPanel::sendEnvelope)},
    };
  }
  void awake() override { on(&SendPanel::GS2U_Red_EnvelopeRet); }

  // Switching off clears the target only if it is still this partner. With groom chosen, a press
  // on bride sets bride, and the groom toggle's switching off afterwards changes nothing.
  void choose(Partner partner, bool on) {
    if (on) target_ = partner;
    else if (target_ == partner) target_ = nobody;
    redraw();
  }
  // Checks what the player can correct first and keeps the panel open for that. The wedding is
  // looked up at the press, as it may have ended while they typed; then both panels close.
  void sendEnvelope() {
    constexpr double widest = 20;
    constexpr int64_t perWedding = RedEnvelopes::ofWedding;
    const std::string phrase = child("Phrase").text();
    if (!target_) return say("需要指定一人说此红包");
    if (phrase.empty()) return say("请输入红包口令");
    // A width of exactly 20 still passes.
    if (displayWidth(phrase) > widest) return say("限制20字以内");
    const auto& wedding = WeddingManager::currentWedding();
    const int64_t target = target_ == groom ? wedding.m_playerID1 : wedding.m_playerID2;
    if (!target || WeddingManager::weddingState() == WeddingManager::none) {
      say("婚礼已结束！");
      return closeBoth();
    }
    send(msg::U2GS_Red_Envelope{
        .m_type = perWedding, .m_param = tier_.parameter, .m_command = phrase, .m_targetID = target});
  }
  // Any reply closes the panels, with an error or without, so another try starts from the tiers
  // again.
  void GS2U_Red_EnvelopeRet(const msg::GS2U_Red_EnvelopeRet& reply) {
    refused(reply.m_errorCode);
    closeBoth();
  }
  // The tiers may have been opened through either of two screens, so both are closed.
  void closeBoth() {
    WeddingGamesPanel.Close();
    WeddingManager::WeddingGamesOfEnginePanel.Close();
    Close();
  }

  Tier tier_;
  Partner target_ = nobody;

 public:
  // Forgets the last target and fills in a ready phrase that the player can overwrite: a random 3
  // gives Barbecue_Hongbao_Text3.
  void Show(const Tier& tier) {
    tier_ = tier;
    target_ = nobody;
    child("Phrase").setText(phrase(str("Barbecue_Hongbao_Text", math::random(1, 5))));
  }
};

// Shows the given text. An empty title falls back to a general one, as when GamePanel passes only
// the content.
class HelpPanel final : public PanelScript {
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  Controls controls() override {
    return {
        {"Title", says([this] { return help_.title.empty() ? phrase("Wing_text42") : help_.title; })},
        {"Content", says([this] { return help_.content; })},
        {"Btn_Sure", label("SURE"), press(&HelpPanel::Close)},
    };
  }

  Help help_;

 public:
  void Show(const Help& help) { help_ = help; }
};

// One class serves both screens, so it is bound to each of them here and has no SCREEN line below.
const PanelClass games[] = {
    PanelClass::of<GamePanel>(WeddingGamesPanel),
    PanelClass::of<GamePanel>(WeddingManager::WeddingGamesOfEnginePanel)};

}  // namespace

SCREEN(WeddingGames::WeddingGameSendPanel, SendPanel)
SCREEN(WeddingGames::WeddingGameHelpPanel, HelpPanel)

}  // namespace layer
