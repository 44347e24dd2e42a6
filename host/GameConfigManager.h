#pragma once
#include <cstdint>
#include <string>

namespace layer {

enum class LOGIN_TYPE { OWN, SDK };  // the game's own accounts, or those of the publisher's platform

// What the installed game is set up for.
namespace GameConfigManager {

LOGIN_TYPE loginType();

struct LoginServer {
  std::string loginIp;
  int64_t loginPort = 0;
};
LoginServer LoadFile();  // from the file of resource versions

// The web page on which players of some platforms pay. Without an address they can't pay there.
struct ChargePage {
  std::string address = {}, appId = {}, appKey = {};
};
ChargePage GetChargePage();

void SetFeature(int64_t feature, bool on);  // one of the engine's own switches, by its number

}  // namespace GameConfigManager
}  // namespace layer
