#pragma once
#include "core/message.h"

// What core/requests.cpp and core/message.cpp need from each other. The first knows each request until it is
// over, the second exchanges records with the host.
namespace layer::message {

void sendToHost(const PackedRecord& record);  // at once, whatever the server awaits

namespace requests {

void noteArrival(uint16_t id);    // a record has arrived; its handlers run later
bool awaits(uint16_t id);         // some request awaits this record as its reply
void stopHoldingUp(uint16_t id);  // closes the wait panel if it shows for this reply
// Runs `handle`, which calls the record's handlers. If the record answers a request, its `then` or
// `otherwise` follows.
void handleRecord(const RecordType& type, const void* record, bool isWhole, const Callback<>& handle);
void noteHandled(uint16_t id);                        // the record's handlers have run
bool saysNo(const Shape& shape, const void* record);  // the record's error code or result isn't 0

}  // namespace requests
}  // namespace layer::message
