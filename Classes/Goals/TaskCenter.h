#pragma once

#include <functional>

// The tasks that go on for weeks, from level to level.
// NOT_BUILT_YET: long-term tasks; there is none to make progress.
class TaskCenter {
public:
    explicit TaskCenter(const std::function<void(bool success)>& done)
    {
        if (done)
            done(true);
    }

    // Adds to the task's count, or raises it to the number.
    void updateTask(int /*type*/, int /*number*/, bool /*add*/) {}
    // The same during a match. All of it is sent at its end.
    void pushTaskUpdateAddQuene(int /*type*/, int /*number*/) {}
    void updateAllTaskInMap() {}
};
