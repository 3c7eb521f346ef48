#include "engine/base/Log.h"
#include "server/Accounts.h"

namespace server {

namespace {

constexpr int slots = 5;
constexpr int secondsADiamond = 600;
// The client's clock runs a little behind.
constexpr int clockTolerance = 5;
constexpr int longestVideo = 1800;
// What the opening shows
constexpr std::size_t mostRewards = 6;
constexpr int noKind = 8;

struct Slot {
    int holder;
    Json row;
    int unlockTime;

    Slot(Call& call, const Json& holderId) : holder(number(holderId, 0, slots - 1))
    {
        row = call.database.row("SELECT slot.*, unlockTime FROM slot LEFT JOIN design.ChestInfo "
                                "ON chestId = chest WHERE account = ? AND holder = ?",
                                call.account, holder);
        unlockTime = row["unlockTime"].asInt();
    }
    bool isOpen() const { return row["open"].asInt() != 0; }
    bool hasChest() const { return !row["chest"].isNull(); }
    bool isStarted() const { return row["started"].asInt64() > 0; }
    std::int64_t secondsLeft(std::int64_t now) const
    {
        if (!isStarted())
            return unlockTime;
        // The server's clock may have been ahead when it started.
        return std::clamp<std::int64_t>(row["started"].asInt64() + unlockTime - now, 0, unlockTime);
    }
    void mustHoldChest() const
    {
        if (!isOpen())
            throw Refusal{slotLocked};
        if (!hasChest())
            throw Refusal{slotEmpty};
    }
};

void set(Call& call, int holder, const std::string& column, const Json& value)
{
    call.database.run("UPDATE slot SET " + column + " = ? WHERE account = ? AND holder = ?", value,
                      call.account, holder);
}

Json design(Call& call, int chest)
{
    Json found = call.database.row("SELECT * FROM design.ChestInfo WHERE chestId = ?", chest);
    if (found.isNull())
        throw Refusal{noSuchChest};
    return found;
}

// What is in a chest, drawn and granted. The rows of the design tables say how likely and how much.
class Opening {
public:
    Opening(Call& call, const Json& chest) : call(call), chest(chest) {}

    Json open(std::int64_t diamonds)
    {
        Json reply = Json::object();
        reply.append("costDiamonds", diamonds)
            .append("coinsNum", money("PropCoins", "propCoinsId", "PropCoinsId", "coins"))
            .append("diamondsNum",
                    money("PropDiamonds", "propDiamondsId", "PropDiamondsId", "diamonds"))
            .append("ticketsNum",
                    money("PropTickets", "propTicketsId", "PropTicketsId", "tickets"));
        pieces();
        itemsOfQuality();
        namedItem();
        return reply.append("specificEquips", items);
    }

private:
    int draw(int least, int most)
    {
        return std::uniform_int_distribution(least, std::max(least, most))(call.luck);
    }

    // How much a row pays; `row` gets its columns.
    int amount(const std::string& table, const std::string& key, const char* link, Json& row)
    {
        row = call.database.row("SELECT * FROM design." + table + " WHERE " + key + " = ?",
                                chest[link]);
        if (row.isNull() || draw(0, 100) > row["outPutChance"].asInt())
            return 0;
        return std::max(draw(row["minimumOutputCount"].asInt(), row["maximumOutPutCount"].asInt()),
                        0);
    }

    int money(const std::string& table, const std::string& key, const char* link,
              const std::string& balance)
    {
        Json row;
        const int count = amount(table, key, link, row);
        addMoney(call, balance, count);
        shown += count > 0;
        return count;
    }

    void addItem(int kind, int id, bool turned, int pieces)
    {
        items.add(Json::object()
                      .append("equipId", id)
                      .append("equipType", kind)
                      .append("transToBlocks", turned)
                      .append("blocksNum", pieces));
        addMoney(call, "pieces", pieces);
        ++shown;
    }

    // The reply can't say "pieces". It can say that an item which the player has turned into some.
    void pieces()
    {
        Json row;
        const int count = amount("PropEquipPieces", "propEquipPiecesId", "PropEquipPiecesId", row);
        if (count == 0)
            return;
        const Json::Array owned = call.database.rows(
            "SELECT kind, id FROM item WHERE account = ? AND kind < ? AND owned = 1 "
            "ORDER BY kind, id",
            call.account, skinKind);
        if (owned.empty())
            return;
        const Json& item = owned[std::size_t(draw(0, int(owned.size()) - 1))];
        addItem(item["kind"].asInt(), item["id"].asInt(), true, count);
    }

    void itemsOfQuality()
    {
        Json row;
        int count = amount("PropEquipQuality", "equipQualityId", "PropEquipQualityId", row);
        for (; count > 0 && shown < mostRewards; --count) {
            const int kind = draw(0, skinKind - 1);
            const Json::Array choice = call.database.rows(
                "SELECT ID FROM design." + std::string(itemKindWords[kind].table) +
                    "Info WHERE Quality = ? AND UnlockType < 2 ORDER BY ID",
                row["equipQualityType"]);
            if (!choice.empty())
                give(kind, choice[std::size_t(draw(0, int(choice.size()) - 1))]["ID"].asInt());
        }
    }

    void namedItem()
    {
        Json row;
        int count = amount("PropEquipSpecific", "propEquipSpecificId", "PropEquipSpecificId", row);
        if (row.isNull() || row["equipType"].asInt(noKind) > skinKind)
            return;
        for (; count > 0 && shown < mostRewards; --count)
            give(row["equipType"].asInt(), row["equipId"].asInt());
    }

    void give(int kind, int id)
    {
        static constexpr int piecesOfQuality[] = {0, 0, 1, 3, 5, 10};
        const Json item = call.database.row(
            "SELECT owned, Quality FROM item JOIN design." +
                std::string(itemKindWords[kind].table) +
                "Info i ON i.ID = item.id WHERE account = ? AND kind = ? AND item.id = ?",
            call.account, kind, id);
        if (item.isNull())
            return;
        const bool had = item["owned"].asInt() != 0;
        own(call, kind, id);
        addItem(kind, id, had,
                had ? piecesOfQuality[std::clamp(item["Quality"].asInt(), 0, 5)] : 0);
    }

    Call& call;
    const Json& chest;
    Json items = Json::array();
    std::size_t shown = 0;
};

Json allSlots(Call& call, const Json&)
{
    return Json::object().append("userChestInfoModels", chestSlots(call));
}

Json insert(Call& call, const Json& data)
{
    const int chest = number(data["chestId"], 0, INT32_MAX);
    design(call, chest);
    const Json free = call.database.row("SELECT holder FROM slot WHERE account = ? AND open = 1 "
                                        "AND chest IS NULL ORDER BY holder",
                                        call.account);
    if (free.isNull())
        throw Refusal{chestSlotsFull};
    const int holder = free["holder"].asInt();
    set(call, holder, "chest", chest);
    set(call, holder, "started", 0);
    return chestSlots(call)[holder];
}

Json startUnlocking(Call& call, const Json& data)
{
    const Slot slot(call, data["holderId"]);
    slot.mustHoldChest();
    for (int holder = 0; holder < slots; ++holder) {
        const Slot other(call, holder);
        if (holder != slot.holder && other.hasChest() && other.isStarted() &&
            other.secondsLeft(call.now) > 0)
            throw Refusal{refused};
    }
    if (!slot.isStarted())
        set(call, slot.holder, "started", call.now);
    return chestSlots(call)[slot.holder];
}

Json shortenByVideo(Call& call, const Json& data)
{
    const Slot slot(call, data["holderId"]);
    const int seconds = number(data["tSeconds"], 1, longestVideo);
    if (!slot.hasChest() || !slot.isStarted() || slot.secondsLeft(call.now) == 0)
        return status(false);
    set(call, slot.holder, "started",
        std::min<std::int64_t>(slot.row["started"].asInt64(), call.now) - seconds);
    return status();
}

Json openSlot(Call& call, const Json& data)
{
    const Slot slot(call, data["holderId"]);
    if (slot.isOpen())
        throw Refusal{slotOpenAlready};
    const int price = slot.row["price"].asInt();
    addMoney(call, "diamonds", -price);
    set(call, slot.holder, "open", 1);
    return status().append(
        "cost",
        Json::object().append("coinsNum", 0).append("ticketsNum", 0).append("diamondsNum", price));
}

Json openFromSlot(Call& call, const Json& data)
{
    const Slot slot(call, data["holderId"]);
    slot.mustHoldChest();
    const std::int64_t left = slot.secondsLeft(call.now);
    const std::int64_t price =
        left <= clockTolerance ? 0 : (left + secondsADiamond - 1) / secondsADiamond;
    addMoney(call, "diamonds", -price);
    set(call, slot.holder, "chest", {});
    set(call, slot.holder, "started", 0);
    return Opening(call, design(call, slot.row["chest"].asInt())).open(price);
}

// Prizes and purchases. Whether it was earned, only the client knows.
Json openDirectly(Call& call, const Json& data)
{
    const int chest = number(data["chestId"], 0, INT32_MAX);
    engine::log("server: player %d gets chest %d", call.account, chest);
    const Json content = Opening(call, design(call, chest)).open(0);
    // For a player whose game ended before he saw it
    setValue(call, "LastChest", content.write());
    return content;
}

constexpr Command commands[] = {
    {"301", openDirectly, true},   {"302", openFromSlot, true}, {"303", insert, true},
    {"304", startUnlocking},       {"305", openSlot, true},     {"306", allSlots},
    {"307", shortenByVideo, true},
};

} // namespace

std::span<const Command> chestCommands()
{
    return commands;
}

} // namespace server
