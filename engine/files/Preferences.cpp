#include "engine/files/Preferences.h"

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cstdlib>
#include <expat.h>
#include <memory>
#include <utility>

namespace engine {

namespace {
// XML has no way to write these characters, and one of them would make the whole file unreadable.
std::string writable(const std::string& text)
{
    std::u16string characters = toUtf16(text);
    std::erase_if(characters, [](char16_t c) {
        return (c < 0x20 && c != '\t' && c != '\n' && c != '\r') || c >= 0xFFFE;
    });
    return toUtf8(characters);
}

template <class Number> std::string shortest(Number number)
{
    char text[64];
    return std::string(text, std::to_chars(text, text + sizeof text, number).ptr);
}
} // namespace

Preferences::Preferences(std::string path) : file(std::move(path))
{
    load();
    writer = std::thread([this] { writeInTurn(); });
}

Preferences::~Preferences()
{
    {
        std::lock_guard lock(mutex);
        ending = true;
    }
    changed.notify_all();
    writer.join();
    writeChanges();
}

Value Preferences::find(const std::string& key) const
{
    std::lock_guard lock(mutex);
    const auto found = entries.find(writable(key));
    return found == entries.end() ? Value() : Value(found->second.text);
}

bool Preferences::getBool(const std::string& key, bool otherwise) const
{
    const Value value = find(key);
    return value.isNull() ? otherwise : value.asBool();
}

int Preferences::getInt(const std::string& key, int otherwise) const
{
    const Value value = find(key);
    return value.isNull() ? otherwise : value.asInt();
}

float Preferences::getFloat(const std::string& key, float otherwise) const
{
    const Value value = find(key);
    return value.isNull() ? otherwise : value.asFloat();
}

double Preferences::getDouble(const std::string& key, double otherwise) const
{
    const Value value = find(key);
    return value.isNull() ? otherwise : value.asDouble();
}

std::string Preferences::getString(const std::string& key, const std::string& otherwise) const
{
    const Value value = find(key);
    return value.isNull() ? otherwise : value.asString();
}

void Preferences::setBool(const std::string& key, bool value)
{
    set(key, {"boolean", value ? "true" : "false"});
}
void Preferences::setInt(const std::string& key, int value)
{
    set(key, {"int", std::to_string(value)});
}
void Preferences::setFloat(const std::string& key, float value)
{
    set(key, {"float", shortest(value)});
}
// The phone's preference files know no element for a double.
void Preferences::setDouble(const std::string& key, double value)
{
    set(key, {"string", shortest(value)});
}
void Preferences::setString(const std::string& key, const std::string& value)
{
    set(key, {"string", writable(value)});
}

void Preferences::set(const std::string& key, Entry entry)
{
    {
        std::lock_guard lock(mutex);
        Entry& old = entries[writable(key)];
        if (old == entry)
            return;
        old = std::move(entry);
        dirty = true;
    }
    changed.notify_all();
}

void Preferences::remove(const std::string& key)
{
    {
        std::lock_guard lock(mutex);
        if (entries.erase(writable(key)) == 0)
            return;
        dirty = true;
    }
    changed.notify_all();
}

void Preferences::flush()
{
    writeChanges();
}

std::string Preferences::path() const
{
    std::lock_guard lock(mutex);
    return file;
}

void Preferences::switchTo(const std::string& name)
{
    std::scoped_lock lock(writing, mutex);
    if (dirty)
        files().write(file, asXml());
    file = file.substr(0, file.rfind('/') + 1) + name + ".xml";
    entries.clear();
    dirty = false;
    load();
}

// The form that Android keeps its applications' preferences in.
std::string Preferences::asXml() const
{
    std::string xml = "<?xml version='1.0' encoding='utf-8' standalone='yes' ?>\n<map>\n";
    for (const auto& [key, entry] : entries) {
        xml += "    <" + entry.type + " name=\"" + escapeXml(key) + "\"";
        if (entry.type == "string")
            xml += ">" + escapeXml(entry.text) + "</string>\n";
        else
            xml += " value=\"" + escapeXml(entry.text) + "\" />\n";
    }
    return xml + "</map>\n";
}

bool Preferences::writeChanges()
{
    std::lock_guard turn(writing);
    std::string xml, path;
    {
        std::lock_guard lock(mutex);
        if (!dirty)
            return true;
        xml = asXml();
        path = file;
        dirty = false;
    }
    if (files().write(path, xml))
        return true;
    std::lock_guard lock(mutex);
    dirty = true;
    return false;
}

void Preferences::writeInTurn()
{
    using namespace std::chrono_literals;
    std::unique_lock lock(mutex);
    while (!ending) {
        changed.wait(lock, [this] { return dirty || ending; });
        // Changes come in groups: one write takes what the next moment brings.
        changed.wait_for(lock, 100ms, [this] { return ending; });
        if (ending)
            return;
        lock.unlock();
        const bool written = writeChanges();
        lock.lock();
        if (!written)
            changed.wait_for(lock, 5s, [this] { return ending; });
    }
}

void Preferences::load()
{
    const auto xml = files().readBytes(file);
    if (!xml)
        return;

    struct Reader {
        std::map<std::string, Entry>& entries;
        Entry* inside = nullptr;
    } reader{entries};
    std::unique_ptr<XML_ParserStruct, void (*)(XML_Parser)> parser(XML_ParserCreate("UTF-8"),
                                                                   XML_ParserFree);
    XML_SetUserData(parser.get(), &reader);
    XML_SetElementHandler(
        parser.get(),
        [](void* data, const XML_Char* element, const XML_Char** attributes) {
            auto& reader = *static_cast<Reader*>(data);
            std::string key;
            Entry entry{element, ""};
            for (; *attributes; attributes += 2) {
                if (std::string_view(attributes[0]) == "name")
                    key = attributes[1];
                else if (std::string_view(attributes[0]) == "value")
                    entry.text = attributes[1];
            }
            if (entry.type == "map" || key.empty())
                return;
            Entry& kept = reader.entries[key] = std::move(entry);
            reader.inside = kept.type == "string" ? &kept : nullptr;
        },
        [](void* data, const XML_Char*) { static_cast<Reader*>(data)->inside = nullptr; });
    XML_SetCharacterDataHandler(parser.get(), [](void* data, const XML_Char* text, int length) {
        if (Entry* entry = static_cast<Reader*>(data)->inside)
            entry->text.append(text, length);
    });
    const auto status = XML_Parse(parser.get(), xml->data(), static_cast<int>(xml->size()), true);
    if (status == XML_STATUS_OK)
        return;
    // What stood before the damage is kept, and so is the damaged file.
    log("broken preferences %s: %s", file.c_str(), XML_ErrorString(XML_GetErrorCode(parser.get())));
    files().copy(file, file + ".broken");
}

namespace {
std::mutex storeMutex;
// Not an object with a destructor: detached threads may still ask while the process ends.
Preferences* store = nullptr;

void openStore(const std::string& folder)
{
    delete store;
    store = new Preferences(folder + preferencesFile);
    static const int atEnd = std::atexit(closePreferences);
    static_cast<void>(atEnd);
}
} // namespace

Preferences& preferences()
{
    std::lock_guard lock(storeMutex);
    if (!store)
        openStore(files().writableFolder());
    return *store;
}

void openPreferencesIn(const std::string& folder)
{
    std::lock_guard lock(storeMutex);
    openStore(folder);
}

void closePreferences()
{
    std::lock_guard lock(storeMutex);
    delete std::exchange(store, nullptr);
}

} // namespace engine
