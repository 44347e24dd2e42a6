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

// What the device, the publisher's platform and the web tell the layer. Each start of the layer sets all
// back.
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
  std::string opened;  // the latest address that was opened in the browser
  std::map<std::string, WebTools::NodeList, std::less<>> notices;  // by kind

  std::optional<PlatformInterface::Role> role;  // what the layer has last told about the player

  // The player's settings.
  bool hidesNotices = false, hidesFlowers = false, rejectsStrangers = false, acceptsTeams = false,
       refusesGuilds = false, revivesByItself = false;

  std::map<std::string, std::string, std::less<>> protectedTexts;  // lasts only until the next start

  std::map<int64_t, int64_t> pushTimes;  // in how many seconds the device reminds the player, by reason
  std::vector<int64_t> telemetry;        // the points that the player has reached
  std::set<int64_t> featuresOff;
  bool inReview = false;  // a build for the reviewers of an app store
  bool mainCamera = true;
  bool soundToString = false;
};
Platform& platform();

}  // namespace layer::headless
