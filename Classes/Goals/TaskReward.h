#pragma once

#include <functional>

// The kinds of tasks on the daily screen.
enum class TaskKind { normal, once, video };

struct UserTaskInfoModel;

// Gives the player what a finished task is worth: its reward, its points and a count for the
// trophy. The task is over as soon as the server has granted it, whatever the screen does by then.
// `done` gets false, and nothing has changed, when the server refuses, when the task isn't finished
// or when its reward was asked for already. The video task has no index.
void takeTaskReward(TaskKind kind, int index, const std::function<void(bool success)>& done);

// Draws another task for the slot. For diamonds only if they could be paid; `done` as above.
void changeTask(int index);
void changeTaskForDiamonds(int index, int price, const std::function<void(bool success)>& done);

// Notes what was paid just before the game ended.
void settleTasks();

// Null for one that is none.
UserTaskInfoModel* findTask(TaskKind kind, int index);
