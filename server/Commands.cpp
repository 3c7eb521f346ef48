#include "server/Commands.h"

#include "engine/base/Log.h"

#include <cstdlib>

namespace server {

const Command* findCommand(const std::string& number)
{
    static const auto all = [] {
        std::map<std::string, const Command*> all;
        for (const auto family :
             {playerCommands(), valueCommands(), itemCommands(), chestCommands(), talentCommands(),
              progressCommands(), cupCommands(), designCommands(), oldSaveCommands()})
            for (const Command& command : family)
                if (!all.emplace(command.number, &command).second) {
                    engine::log("two commands have the number %s", command.number);
                    std::abort();
                }
        return all;
    }();
    const auto found = all.find(number);
    return found == all.end() ? nullptr : found->second;
}

Json status(bool good)
{
    return Json::object().append("status", good);
}

int number(const Json& value, int least, int most)
{
    const std::int64_t given = value.isBool() ? value.asBool() : value.asInt64(INT64_MIN);
    if (given < least || given > most)
        throw Refusal{badData};
    return int(given);
}

bool truth(const Json& value)
{
    return number(value, 0, 1) == 1;
}

std::string text(const Json& value, std::size_t longest)
{
    if (!value.isString() || value.asString().size() > longest)
        throw Refusal{badData};
    return value.asString();
}

} // namespace server
