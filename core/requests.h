#pragma once
#include "core/message.h"

// Between core/requests.cpp, which knows what was asked of the server until that is over, and core/message.cpp, which
// talks with the host.
namespace layer::message {

void sendToHost(const PackedRecord& record);  // to the host, at once

namespace requests {

void noteArrival(uint16_t id);    // a record, ahead of all who hear it
bool awaits(uint16_t id);         // some request does
void stopHoldingUp(uint16_t id);  // nobody is held up for it any longer
// It may answer a request: what follows that runs after all who hear the record.
void handleRecord(const RecordType& type, const void* record, bool isWhole, const Callback<>& handle);
void noteHeard(uint16_t id);
bool saysNo(const Shape& shape, const void* record);  // by its error code or result

}  // namespace requests
}  // namespace layer::message
