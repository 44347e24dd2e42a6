/*
 * Congratulates the player in one of two forms, chosen by whether Show received a wedding. With
 * one, it names the couple and counts guests and gifts; without one, it offers a button that leads
 * on to the palace to book. Each control tests wedding_ anew, so Show only has to store it.
 */
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

namespace layer {

using ChatManager::safe, ScriptCallHost::phrase;

namespace {

class CompletePanel final : public PanelScript {
  bool onEscKeyDown() override {
    Close();
    return true;
  }
  Controls controls() override {
    return {
        {"Title",
         says([this] { return phrase(wedding_ ? "MarryComplete_Wedding" : "MarryComplete_Tasks"); })},
        {"Names", showsWhile([this] { return wedding_.has_value(); }),
         says([this] { return str(safe(wedding_->m_playerName1), " & ", safe(wedding_->m_playerName2)); })},
        {"Guests", showsWhile([this] { return wedding_.has_value(); }), says([this] {
           // Guests come first, then gifts: 12 guests and 5 gifts fill {0} with 12 and {1} with 5.
           return phrase("MarryComplete_Guests", wedding_->m_guestCount, wedding_->m_giftCount);
         })},
        {"Btn_Book", label("Yingqin_text13"), showsWhile([this] { return !wedding_; }), press([this] {
           // Closes first, so that this panel isn't left open over the palace.
           Close();
           CoupleManager::goToPalace(CoupleManager::Wedding);
         })},
        {"Btn_Sure", label("SURE"), press(&CompletePanel::Close)},
    };
  }

  // Empty when the tasks are what was completed. The texts for names and guests read it unchecked
  // and rely on the showsWhile beside them.
  std::optional<msg::GS2U_WeddingMarryFinishNotify> wedding_;

 public:
  void Show(const std::optional<msg::GS2U_WeddingMarryFinishNotify>& wedding) { wedding_ = wedding; }
};

}  // namespace

SCREEN(WeddingManager::WeddingCompletePanel, CompletePanel)

}  // namespace layer
