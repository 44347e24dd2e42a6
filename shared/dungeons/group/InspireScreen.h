#pragma once
#include "screens/PanelScript.h"
#include "shared/dungeons/group/InspireManager.h"

namespace layer {

// A screen that sells inspiration: two columns, with a button below each. Its subclasses know
// what was bought, and buy one more.
class InspireScreen : public PanelScript {
 protected:
  Controls controls() override;
  void disable() override { Close(); }  // two screens share the name InspirePanel: neither may wait hidden

  virtual int64_t bought(int64_t column) const = 0;
  virtual void buy(int64_t column) = 0;
  virtual int64_t runs() const { return InspireManager::mergedRuns(); }  // how many were merged into this run
  virtual std::string merged() const = 0;                                // the text that tells how many

  Cost price(int64_t column) const;

 private:
  int64_t left(int64_t column) const;
};

std::string inspiresLeft(int64_t left, int64_t most);  // "2/5", green while some are left, else red

}  // namespace layer
