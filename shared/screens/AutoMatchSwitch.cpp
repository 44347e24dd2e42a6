/*
 * Keeps a yes-or-no setting per player in PlayerPrefs and draws it as a button with a tick. Both
 * the button and the tick lead to turnOnOrOff(), which turns off at once but asks before turning
 * on.
 */
#include "shared/screens/AutoMatchSwitch.h"

#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

// The player's id follows the key, so accounts on one device don't share the setting:
// "1V1IsAutoMatch" and 42 give "1V1IsAutoMatch42".
static std::string keyOfPlayer(std::string_view key) { return str(key, PlayerInfo::me().id); }
bool AutoMatchSwitch::isOn(std::string_view key) { return PlayerPrefs::GetInt(keyOfPlayer(key)) == 1; }
void AutoMatchSwitch::set(std::string_view key, bool on) { PlayerPrefs::SetInt(keyOfPlayer(key), on); }
void AutoMatchSwitch::set(bool on) {
  set(key_, on);
  redraw();
}

Controls AutoMatchSwitch::controls() {
  return {
      {"", label("organize_team12"), press(&AutoMatchSwitch::turnOnOrOff)},
      {"Toggle", onWhile([this] { return isOn(); }), toggles([this] {
         redraw();  // the tick changes only once the player has agreed
         turnOnOrOff();
       })}};
}
void AutoMatchSwitch::turnOnOrOff() {
  if (isOn()) return set(false);
  auto sets = [this](bool on) { return whileHere([=, this](bool) { set(on); }); };
  CommonNotice::confirm(
      {.title = phrase("Convoy_Whole_Text23"),
       .content = phrase("YiWeiYi_Desc36"),
       .buttons = noOrYes("CANCEL", "SURE", sets(true), sets(false))});
}

}  // namespace layer
