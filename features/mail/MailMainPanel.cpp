/*
 * Lists the player's mails next to the chosen one, with buttons to take items or delete, for one
 * mail or for all. MailManager owns the list and the choice; the panel remembers only shown_, the
 * id it drew last. Both `changed` and a press on a row lead to refresh, which reports a newly
 * shown mail through choose() and redraws.
 */
#include "core/timeText.h"
#include "features/mail/MailManager.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/gains/Gains.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace MailManager;

namespace {

LookupResult<msg::MailHead> mail() { return MailManager::chosen(); }

class MainPanel final : public PanelScript {
  Controls controls() override {
    auto has = [] { return bool(mail()); };
    // The conditions for Btn_Take and Btn_Delete are opposites built on this: a mail whose items
    // still wait offers Take, and any other offers Delete.
    auto holds = [] { return mail() && !mail()->m_items.empty(); };
    auto shown = [] { return mail().orEmpty().m_mailID; };
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"None", label("Mail_None"), showsWhile([=] { return !has(); })},
        {"Mails", copies("Mail", mails, &MainPanel::drawMail)},
        {"View", showsWhile(has)},
        {"View/Title", says([] { return mail().orEmpty().m_title; })},
        {"View/Sender", says([] { return mail().orEmpty().m_senderName; })},
        {"View/Text", says([] { return mail().orEmpty().m_content; })},
        {"View/Items", itemCells(&MainPanel::items)},
        {"View/Btn_Take", press([] { actOnMail(MailManager::take); }),
         showsOnceChosen([=] { return holds() && mail()->m_state != taken; }, shown)},
        {"View/Btn_Take/Text", label("Mail_Take")},
        {"View/Btn_Delete", press([] { actOnMail(drop); }),
         showsOnceRead([=] { return !holds() || mail()->m_state == taken; }, shown)},
        {"View/Btn_Delete/Text", label("Mail_Delete")},
        {"Btn_TakeAll", press([] { actOnAllMails(MailManager::take); })},
        {"Btn_TakeAll/Text", label("Mail_TakeAll")},
        {"Btn_DeleteAll", press([] { actOnAllMails(drop); }), restsOnceChanged(shown)},
        {"Btn_DeleteAll/Text", label("Mail_DeleteAll")},
    };
  }
  void enable() override {
    // Registered first, because refresh() may send a request through choose(), and the reply
    // raises `changed`.
    on(changed, &MainPanel::refresh);
    refresh();
  }
  void refresh() {
    const int64_t id = mail().orEmpty().m_mailID;
    // shown_ is replaced before choose() runs, and the same id isn't reported twice. Without that,
    // the reply to reading a mail would lead through `changed` to yet another choose().
    if (std::exchange(shown_, id) != id) choose(id);  // a mail that shows counts as read
    redraw();
  }

  static Gains items() { return gains(mail().orEmpty()); }
  void drawMail(Node row, const msg::MailHead& head) {
    row.child("Title").setText(head.m_title);
    row.child("Time").setText(timer::monthAndDay(double(head.m_sendTime)));
    row.child("Chosen").setActive(head.m_mailID == shown_);
    row.setRedPoint(head.m_state == unread);
    // Reading a mail doesn't clear this sign; only taking its items does.
    row.child("Gift").setActive(!head.m_items.empty() && head.m_state != taken);
    // The id is copied, since new heads from the server replace the list that `head` belongs to.
    row.onPress(whileHere([this, id = head.m_mailID] {
      choose(id);
      // Brings shown_ into line with the choice. It calls choose() again for the new id, which
      // returns early while the first request awaits its reply.
      refresh();
    }));
  }

  int64_t shown_ = 0;
};

}  // namespace

SCREEN(MailMainPanel, MainPanel)

}  // namespace layer
