/*
 * Answers the layer's calls to the device, the publisher's platform, the settings, the camera and
 * the web from one shared headless::Platform. Getters read its fields and setters write them, so
 * what is put there beforehand decides what the layer is told, and what the layer did can be read
 * there afterwards. Payments and opened pages become announcements instead of real actions.
 */
#include "headless/Platform.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/HostAnnouncements.h"
#include "headless/keepLatest.h"
#include "host/CameraManager.h"
#include "host/GameSettingManager.h"
#include "host/GameStates.h"
#include "host/Log.h"
#include "host/PlatformToGame.h"

namespace layer {

using headless::platform;

namespace {
// platform() hands this out by reference, so a change made through it shows in all the functions
// below.
ModuleState<headless::Platform> state;
}
headless::Platform& headless::platform() { return *state; }

std::string_view host::Platform() { return platform().name; }
LOGIN_TYPE GameConfigManager::loginType() { return platform().loginType; }
GameConfigManager::LoginServer GameConfigManager::LoadFile() { return platform().loginServer; }
GameConfigManager::ChargePage GameConfigManager::GetChargePage() { return platform().chargePage; }
// Only features that are off are stored. One that was never set looks the same as one that was
// switched on.
void GameConfigManager::SetFeature(int64_t feature, bool on) {
  if (on) platform().featuresOff.erase(feature);
  else platform().featuresOff.insert(feature);
}

int64_t PlatformInterface::GetPlatformID() { return platform().platformId; }
PlatformInterface::Account PlatformInterface::GetAccount() { return platform().account; }
PlatformInterface::Device PlatformInterface::GetDevice() { return platform().device; }
std::vector<PlatformInterface::GameServer> PlatformInterface::GetGameServerInfoList() {
  return platform().gameServers;
}
void PlatformInterface::GetPayList(bool, std::string_view) {
  // The products don't come back as a return value: they go, as the single argument, to the
  // function at this path. Both parameters are ignored.
  const Value list = Value::object(platform().products);
  callByPath("RechargerManager.updatePayList", std::span(&list, 1));
}
void PlatformInterface::Pay(
    std::string_view item, std::string_view name, std::string_view, int64_t, double price) {
  // Keeps decimals out of whole prices: 6.0 equals its floor and is written as 6, while 4.99
  // differs from 4 and is written as it is.
  const int64_t whole = math::floor(price);
  const bool isWhole = static_cast<double>(whole) == price;
  // Only a notice is left, and no goods are handed out here. Without a name the "for" goes too, so
  // that just the price and the item in brackets remain.
  headless::noteRequest(
      headless::HostAnnouncement::localInfo,
      str("A phone would ask you to pay ", isWhole ? str(whole) : str(price), name.empty() ? "" : " for ",
          name, " (", item, ")"));
}
void PlatformInterface::OpenUrlByBrowser(std::string_view address) {
  // Keeps just the latest address; the notice doesn't contain it.
  platform().opened = address;
  headless::noteRequest(headless::HostAnnouncement::localInfo, "the browser opens a page");
}
void PlatformInterface::SetOtherRoleInfo(const Role& role) { platform().role = role; }
std::string PlatformInterface::GetProtectedText(std::string_view key) {
  return valueAt(platform().protectedTexts, key);
}
void PlatformInterface::SetProtectedText(std::string_view key, std::string_view text) {
  // An empty text deletes the entry, so the map never gets an empty one from here.
  if (text.empty()) platform().protectedTexts.erase(std::string(key));
  else platform().protectedTexts.insert_or_assign(std::string(key), std::string(text));
}
void PlatformInterface::GameToPlatformLogout() { GameStates::BackToLogin(); }

std::string PlatformToGame::getVersionName() { return platform().versionName; }
// There is one time for each reason, and a later call replaces it.
void PlatformToGame::setPushTime(Push reason, int64_t seconds) { platform().pushTimes[reason] = seconds; }
void PlatformToGame::SoundToString(bool on) { platform().soundToString = on; }

void WebTools::GetNoticeNodeAsyn(std::string_view kind, Callback<const NodeList&> onResult) {
  auto found = lookUp(platform().notices, kind);
  // The callback runs before this function returns, so the caller must be ready for it by then. An
  // unknown kind gives an empty list. The list passed is a temporary copy, so the callback has to
  // copy what it wants to keep.
  onResult(found ? *found : NodeList());
}
void WebTools::sendPointer(int64_t point) { headless::keepLatest(platform().telemetry, point); }

// Nothing is projected: x and y come back unchanged, with a depth of 0.
Vector3 CameraManager::PlaceOnScreen(double x, double y) { return {x, y, 0}; }
void CameraManager::EnableMainCamera(bool on) { platform().mainCamera = on; }

bool GameSettingManager::HideNotice() { return platform().hidesNotices; }
bool GameSettingManager::HideFlowers() { return platform().hidesFlowers; }
bool GameSettingManager::RejectStrangerChat() { return platform().rejectsStrangers; }
bool GameSettingManager::AutoAcceptTeam() { return platform().acceptsTeams; }
bool GameSettingManager::RefuseGuild() { return platform().refusesGuilds; }
bool GameSettingManager::AutomaticResurrection() { return platform().revivesByItself; }
void GameSettingManager::Set(Setting setting, bool on) {
  headless::Platform& all = platform();
  // A new setting needs a case here as well as a getter above; without the case, setting it would
  // change nothing.
  switch (setting) {
    case Setting::hidesNotices: all.hidesNotices = on; break;
    case Setting::hidesFlowers: all.hidesFlowers = on; break;
    case Setting::rejectsStrangers: all.rejectsStrangers = on; break;
    case Setting::acceptsTeams: all.acceptsTeams = on; break;
    case Setting::refusesGuilds: all.refusesGuilds = on; break;
    case Setting::revives: all.revivesByItself = on; break;
  }
}

}  // namespace layer
