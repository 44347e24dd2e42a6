#pragma once
#include <string>
#include <vector>

#include "host/Node.h"

// What the layer asked the host to let the player see or hear besides its screens, oldest first.
namespace layer::headless {

struct HostAnnouncement {
  enum Kind { floatText, marquee, twoSideText, marryNotice, localInfo, price, sound, effect } kind;
  std::string text;
  bool operator==(const HostAnnouncement&) const = default;
};

std::vector<HostAnnouncement>& announcements();  // whoever has read it may clear it
void noteRequest(HostAnnouncement::Kind kind, std::string_view text);

double& effectSize(Node effect);

}  // namespace layer::headless
