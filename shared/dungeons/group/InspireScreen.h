#pragma once
#include "screens/PanelScript.h"
#include "shared/dungeons/group/InspireManager.h"

namespace layer {

// The two columns, and a button below each. They differ in what was bought, and in how one more is.
class InspireScreen : public PanelScript {
 protected:
  Controls controls() override;
  void disable() override { Close(); }  // another one may open under its name

  virtual int64_t bought(int64_t column) const = 0;
  virtual void buy(int64_t column) = 0;
  virtual int64_t runs() const { return InspireManager::mergedRuns(); }  // merged into this one
  virtual std::string merged() const = 0;                                // what it says of them

  Cost price(int64_t column) const;

 private:
  int64_t left(int64_t column) const;
};

std::string inspiresLeft(int64_t left, int64_t most);

}  // namespace layer
