#pragma once
#include <string>

#include "core/List.h"
#include "host/Letters.h"
#include "screens/Screen.h"

// The player's questions to the people who run the game, and their answers.
namespace layer::CustomerServiceManager {

struct ServiceMessage {
  int64_t sender = 0;  // 0: the service
  std::string name = {}, text = {};
  int64_t time = 0;
};
const List<ServiceMessage>& messages();
void sendMessage(const std::string& question, const Callback<>& failed = {});

// Breaks a text into lines that fit into the screen's column. Colour tags take no room.
std::string wrapText(std::string_view text, const Letters& letters);

inline constexpr std::string_view changed = "CustService_Changed";
inline const Screen<> CustomerServicePanel{
    .path = "ui/CustServicePanel/CustServicePanel", .chain = 1600, .layer = 1};

}  // namespace layer::CustomerServiceManager
