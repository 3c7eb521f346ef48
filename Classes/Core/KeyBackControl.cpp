#include "Classes/Core/KeyBackControl.h"

#include "Classes/Core/Global.h"

#include <utility>

void KeyBackControl::sweep()
{
    while (!entries.empty() && entries.back()->gone)
        entries.pop_back();
}

std::size_t KeyBackControl::count()
{
    std::erase_if(entries, [](const auto& entry) { return entry->gone; });
    return entries.size();
}

void KeyBackControl::pushKeyBackCallFunc(const std::string& name, Handler handler)
{
    sweep();
    if (!entries.empty() && entries.back()->name == name)
        return;
    entries.push_back(std::make_shared<Entry>(Entry{name, std::move(handler)}));
}

void KeyBackControl::popKeyBackCallFunc()
{
    sweep();
    if (!entries.empty())
        entries.pop_back();
}

void KeyBackControl::keyBackCalled()
{
    sweep();
    if (entries.empty())
        return;
    // A copy: the handler may take its entry away while it runs.
    if (const Handler handler = entries.back()->handler)
        handler();
}

void backKeyPressed()
{
    if (KeyBackControl* keys = Global::In().m_keyBackControl.get())
        keys->keyBackCalled();
}

void KeyBackControl::clear()
{
    entries.clear();
}

void BackKeyEntry::push(KeyBackControl* stack, const std::string& name,
                        KeyBackControl::Handler handler)
{
    remove();
    if (!stack)
        return;
    entry =
        std::make_shared<KeyBackControl::Entry>(KeyBackControl::Entry{name, std::move(handler)});
    stack->entries.push_back(entry);
}

void BackKeyEntry::remove()
{
    if (!entry)
        return;
    entry->gone = true;
    entry->handler = nullptr;
    entry.reset();
}
