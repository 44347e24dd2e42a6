/*
 * Stands in for the host's short messages: it draws nothing and instead hands texts to
 * noteRequest(), tagged with a kind. The two clear functions take the records of their own kind
 * out of headless::announcements() again. GetLoadingString() records nothing and only returns a
 * hint.
 */
#include "host/Notices.h"

#include "headless/HostAnnouncements.h"
#include "host/GotItems.h"
#include "host/Texts.h"
#include "schema/Host.h"

namespace layer {

using headless::noteRequest, headless::HostAnnouncement;

namespace ScriptCallHost {

void ShowFloatText(std::string_view text) { noteRequest(HostAnnouncement::floatText, text); }
void ClearFloatText() {
  // Removes all float texts that still wait in the list, not just the latest; other kinds stay.
  std::erase_if(headless::announcements(), [](const HostAnnouncement& asked) {
    return asked.kind == HostAnnouncement::floatText;
  });
}
void ShowFloatErrorMessage(int64_t code) {
  // A code without a row in the table shows nothing.
  if (auto row = ErrorMessageData.Get(code)) ShowFloatText(row->ErrorString);
}
void ShowMarquee(std::string_view text, int64_t) { noteRequest(HostAnnouncement::marquee, text); }
void ClearMarquee() {
  std::erase_if(headless::announcements(), [](const HostAnnouncement& asked) {
    return asked.kind == HostAnnouncement::marquee;
  });
}
void ShowPopTwoSide(std::string_view text) { noteRequest(HostAnnouncement::twoSideText, text); }
void ShowMarryNotice(std::string_view text) { noteRequest(HostAnnouncement::marryNotice, text); }
void ShowLocalInfoText(std::string_view text) { noteRequest(HostAnnouncement::localInfo, text); }
void SystemTip(std::string_view text, int64_t) { noteRequest(HostAnnouncement::localInfo, text); }
std::string GetLoadingString(int64_t level) {
  constexpr std::string_view hints[] = {"GotItems_Hint1", "GotItems_Hint2", "GotItems_Hint3"};
  // The cast comes before the remainder, so even a negative level gives an index from 0 to 2.
  // Level 4 gives 4 % 3 = 1, the second hint.
  return phrase(hints[static_cast<size_t>(level) % std::size(hints)]);
}
void OpenSharePanel(int64_t itemId) { noteRequest(HostAnnouncement::localInfo, str("share ", itemId)); }

}  // namespace ScriptCallHost
}  // namespace layer
