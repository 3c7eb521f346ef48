#pragma once

// Names what differs from the usual way of sending: {.spinner = false}
struct SendOptions {
    // What happens 8 s after a request that has no answer: it fails and the player is told, if its
    // errors are handled; nothing; or it is sent again.
    enum Style { once = 0, whenever = 1, untilAnswered = 2 };
    // Without a spinner nobody waits: a lost line is brought back unseen, or not at all.
    bool spinner = true, handleErrors = true;
    Style style = untilAnswered;
    bool withMessageId = true;
};

// For what nobody waits for, such as a look at something new: no late answer is told to the player.
constexpr SendOptions inPassing = {
    .spinner = false, .handleErrors = false, .style = SendOptions::once, .withMessageId = false};
