/*
 * Shows floating texts by key and turns the error codes of replies into texts: any code but 0 is a
 * refusal, explained by its table row or, without one, by the number itself.
 */
#include "shared/notices/say.h"

#include "core/message.h"
#include "host/Notices.h"
#include "host/SFXManager.h"
#include "schema/Host.h"

namespace layer {

void say(std::string_view key, std::initializer_list<Piece> arguments) {
  ScriptCallHost::ShowFloatText(ScriptCallHost::FormatByName(key, arguments));
}

bool refused(int64_t code) {
  constexpr int64_t tooMany = 144124;
  if (code == 0) return false;
  message::refuse();
  if (code == tooMany) say("exceed_maxnumber");
  else if (auto row = ErrorMessageData.Get(code)) ScriptCallHost::ShowFloatText(row->ErrorString);
  else ScriptCallHost::ShowFloatText(str(ScriptCallHost::phrase("未知的错误码："), code));
  return true;
}

// refused() already tells the player the reason, so calling both for one reply would show it
// twice.
bool succeeded(int64_t code, std::string_view key, std::string_view sound) {
  if (refused(code)) return false;
  if (!key.empty()) say(key);
  if (!sound.empty()) SFXManager::Play2DSound(sound);
  return true;
}

}  // namespace layer
