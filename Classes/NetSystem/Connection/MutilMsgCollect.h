#pragma once

#include "Classes/NetSystem/Connection/Message.h"

#include <optional>

// The batch that is being put together. Batches inside a batch become part of it.
class MutilMsgCollect {
public:
    using Done = std::function<void(bool success)>;

    bool isInCollectState() const { return depth > 0; }
    void startCollect(const std::string& name);
    // Its event is numbered, so that the same request may stand in a batch twice.
    void add(Request request, const std::string& data);
    // The outermost end gives the whole batch, which may hold no request.
    std::optional<Message> endCollect(Done done, SendOptions options);

private:
    int depth = 0;
    Message message;
    std::vector<Done> callbacks;
};
