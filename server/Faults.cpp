#include "server/Faults.h"

#include "engine/base/Clock.h"

#include <algorithm>
#include <sstream>

namespace server {

namespace {

struct Effect {
    enum Argument { none, number, text, path, pathAndJson, json };
    const char* name;
    Argument argument = none;
    // Of one command, not of the whole message.
    bool running = false;
};

constexpr Effect effects[] = {
    {"lose-request"},
    {"lose-reply"},
    {"close-before"},
    {"close-instead"},
    {"close-within"},
    {"close-after"},
    {"refuse-connections", Effect::number},
    {"delay", Effect::number},
    {"repeat", Effect::number},
    {"swap"},
    {"set", Effect::pathAndJson},
    {"remove", Effect::path},
    {"copy", Effect::path},
    {"text", Effect::text},
    {"cut"},
    {"binary"},
    {"long", Effect::number},
    {"push", Effect::text},
    {"clock", Effect::number},
    {"status", Effect::number},
    {"code", Effect::number, true},
    {"busy", Effect::none, true},
    {"answer", Effect::json, true},
};

const Effect* findEffect(const std::string& name)
{
    for (const Effect& effect : effects)
        if (name == effect.name)
            return &effect;
    return nullptr;
}

std::string firstWord(const std::string& text)
{
    return text.substr(0, text.find(' '));
}

std::string rest(const std::string& text)
{
    const std::size_t space = text.find(' ');
    return space == std::string::npos ? "" : text.substr(space + 1);
}

bool fits(Effect::Argument wanted, const std::string& argument)
{
    char more = 0;
    double value = 0;
    switch (wanted) {
    case Effect::none:
        return argument.empty();
    case Effect::number:
        return std::sscanf(argument.c_str(), "%lf%c", &value, &more) == 1;
    case Effect::text:
        return true;
    case Effect::path:
        return !argument.empty() && rest(argument).empty();
    case Effect::pathAndJson:
        return !argument.empty() && Json::parse(rest(argument));
    case Effect::json:
        return Json::parse(argument).has_value();
    }
    return false;
}

// The value with what is at the path replaced by these; by itself twice when there are none given.
Json edit(const Json& value, const std::string& path, const std::string& effect, const Json& given)
{
    const std::size_t dot = path.find('.');
    const std::string name = path.substr(0, dot);
    const auto put = [&](const Json& old, const auto& add) {
        if (dot != std::string::npos) {
            add(edit(old, path.substr(dot + 1), effect, given));
            return;
        }
        if (effect == "set")
            add(given);
        if (effect == "copy") {
            add(old);
            add(old);
        }
    };
    if (value.isArray()) {
        Json result = Json::array();
        for (std::size_t i = 0; i < value.size(); ++i)
            if (name == std::to_string(i))
                put(value[i], [&result](const Json& item) { result.add(item); });
            else
                result.add(value[i]);
        return result;
    }
    Json result = Json::object();
    for (const auto& [key, old] : value.members())
        if (key == name)
            put(old, [&result, &key = key](const Json& item) { result.append(key, item); });
        else
            result.append(key, old);
    if (effect == "set" && dot == std::string::npos && !value.has(name))
        result.append(name, given);
    return result;
}

std::vector<std::string> commandsOf(const std::string& text)
{
    std::vector<std::string> commands;
    const auto message = Json::parse(text);
    if (!message)
        return commands;
    commands.push_back((*message)["header"]["cmd"].asString());
    for (const Json& part : (*message)["data"].elements())
        commands.push_back(part["header"]["cmd"].asString());
    return commands;
}

} // namespace

bool Faults::add(const std::string& line)
{
    const std::size_t start = line.find_first_not_of(" \t\r");
    if (start == std::string::npos || line[start] == '#')
        return true;
    const std::string text = line.substr(start, line.find_last_not_of(" \t\r") + 1 - start);
    Fault fault;
    fault.command = firstWord(text);
    fault.effect = firstWord(rest(text));
    fault.argument = rest(rest(text));
    if (unsigned seed = 0; std::sscanf(text.c_str(), "seed %u", &seed) == 1) {
        luck.seed(seed);
        return true;
    }
    if (const std::size_t colon = fault.command.find(':'); colon != std::string::npos) {
        const std::string which = fault.command.substr(colon + 1);
        char percent = 0, more = 0;
        int count = 0;
        const int read = std::sscanf(which.c_str(), "%d%c%c", &count, &percent, &more);
        if (count < 1 || read > 2 || (read == 2 && percent != '%'))
            return false;
        (read == 2 ? fault.percent : fault.which) = count;
        fault.command.resize(colon);
    }
    const Effect* effect = findEffect(fault.effect);
    if (!effect || !fits(effect->argument, fault.argument))
        return false;
    faults.push_back(fault);
    return true;
}

Faults::Found Faults::meet(const std::vector<std::string>& commands, bool running)
{
    Found found;
    for (Fault& fault : faults) {
        const bool counts = findEffect(fault.effect)->running == running &&
                            (fault.command == "*" || std::find(commands.begin(), commands.end(),
                                                               fault.command) != commands.end());
        if (!counts)
            continue;
        ++fault.met;
        if (fault.which && fault.which != fault.met)
            continue;
        if (fault.percent == 100 || int(luck() % 100) < fault.percent)
            found.push_back(fault);
    }
    return found;
}

Faults::Found Faults::ofMessage(const std::vector<std::string>& commands)
{
    return meet(commands, false);
}

std::optional<Json> Faults::instead(const std::string& command)
{
    for (const Fault& fault : meet({command}, true)) {
        if (fault.effect == "code")
            throw Refusal{Code(std::stoi(fault.argument))};
        if (fault.effect == "busy")
            throw DatabaseError("busy on purpose");
        return Json::parse(fault.argument);
    }
    return std::nullopt;
}

HttpAnswer Faults::change(HttpAnswer answer)
{
    for (const Fault& fault : meet({"http"}, false)) {
        if (fault.effect == "lose-reply")
            answer.delay = -1;
        else if (fault.effect == "delay")
            answer.delay = std::stod(fault.argument);
        else if (fault.effect == "status")
            answer.status = std::stoi(fault.argument);
        else
            answer.body = change(answer.body, fault);
    }
    return answer;
}

std::string Faults::change(std::string text, const Fault& fault)
{
    if (fault.effect == "text")
        return fault.argument;
    if (fault.effect == "cut")
        return text.substr(0, text.size() / 2);
    if (fault.effect == "long")
        return std::string(std::size_t(std::stod(fault.argument) * 1e6), ' ');
    if (fault.effect != "set" && fault.effect != "remove" && fault.effect != "copy")
        return text;
    const auto reply = Json::parse(text), given = Json::parse(rest(fault.argument));
    return reply ? edit(*reply, firstWord(fault.argument), fault.effect, given ? *given : Json())
                       .write()
                 : text;
}

void FaultyClient::received(const std::string& text)
{
    if (faults.none()) {
        sessions.take(*this, text);
        return;
    }
    now = faults.ofMessage(commandsOf(text));
    const Faults::Found mine = now;
    for (const Faults::Fault& fault : mine)
        if (fault.effect == "clock")
            sessions.clockError += std::stod(fault.argument);
    if (has("close-before"))
        line.close();
    else if (!has("lose-request"))
        sessions.received(*this, text);
    if (has("close-instead") || has("close-after"))
        line.close();
    for (const Faults::Fault& fault : mine)
        if (fault.effect == "refuse-connections") {
            network.refuseUntil = engine::secondsSince1970() + std::stod(fault.argument);
            line.close();
        }
    now.clear();
}

bool FaultyClient::has(const char* effect) const
{
    return std::any_of(now.begin(), now.end(),
                       [effect](const Faults::Fault& fault) { return fault.effect == effect; });
}

void FaultyClient::send(const std::string& reply)
{
    std::string text = reply;
    for (const Faults::Fault& fault : now) {
        if (fault.effect == "push")
            line.send(fault.argument);
        text = Faults::change(text, fault);
    }
    if (has("lose-reply") || has("close-instead") || has("refuse-connections"))
        return;
    if (has("close-within")) {
        line.send(text, Line::half);
        return;
    }
    if (has("binary")) {
        line.send(text, Line::binary);
        return;
    }
    if (has("swap")) {
        swapped = text;
        return;
    }
    bool late = false;
    for (const Faults::Fault& fault : now) {
        if (fault.effect != "delay" && fault.effect != "repeat")
            continue;
        late = late || fault.effect == "delay";
        network.later(std::stod(fault.argument), [me = weak_from_this(), text] {
            if (const auto alive = me.lock())
                alive->line.send(text);
        });
    }
    if (late)
        return;
    line.send(text);
    if (!swapped.empty())
        line.send(std::exchange(swapped, ""));
}

} // namespace server
