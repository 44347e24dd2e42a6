#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "headless/Networker.h"
#include "host/GameConfigManager.h"
#include "host/PlatformInterface.h"
#include "host/WebTools.h"

namespace layer::headless {

// What the device, its platform and the web tell the layer; each start of the layer sets it back.
struct Platform {
  std::string name = "Headless";
  LOGIN_TYPE loginType = LOGIN_TYPE::OWN;
  GameConfigManager::LoginServer loginServer{"127.0.0.1", net::loginPort};
  int64_t platformId = 1;
  std::string versionName = "1.0.0";
  PlatformInterface::Account account;
  PlatformInterface::Device device;
  std::vector<PlatformInterface::GameServer> gameServers;
  std::vector<PlatformInterface::PayItem> products;
  GameConfigManager::ChargePage chargePage;
  std::string opened;                                              // in the browser, as the last address
  std::map<std::string, WebTools::NodeList, std::less<>> notices;  // by kind

  std::optional<PlatformInterface::Role> role;  // as the layer last reported it

  // What the player set.
  bool hidesNotices = false, hidesFlowers = false, rejectsStrangers = false, acceptsTeams = false,
       refusesGuilds = false, revivesByItself = false;

  std::map<std::string, std::string, std::less<>> protectedTexts;  // in memory only

  std::map<int64_t, int64_t> pushTimes;  // seconds until the player is called back, by reason
  std::vector<int64_t> telemetry;        // what the layer reported
  std::set<int64_t> featuresOff;
  bool inReview = false;  // by an app store
  bool mainCamera = true;
  bool soundToString = false;
};
Platform& platform();

}  // namespace layer::headless
