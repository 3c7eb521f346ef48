#include "Classes/Versus/Link/MatchDatagrams.h"

namespace {

enum Type { start = 1, commands = 2, end = 3, acknowledgement = 4 };
// Other builds compare them.
constexpr std::int32_t commandsValue = 111, acknowledgementValue = 66;
constexpr std::int32_t checksums[] = {123, 234, 345};
constexpr std::size_t mostKeys = 3, headSize = 10, recordSize = 18, keysSize = 5;

std::optional<InputCmd_Multi> readCommand(ByteReader& reader)
{
    InputCmd_Multi command;
    command.frame = reader.readInt();
    for (const std::int32_t checksum : checksums)
        if (reader.readInt() != checksum)
            return std::nullopt;
    const std::uint32_t count = reader.read(2);
    if (count > mostKeys)
        return std::nullopt;
    for (std::uint32_t i = 0; i < count; ++i) {
        const auto key = [&reader] { return std::uint8_t(reader.read(1) & 1); };
        InputCmd_Raw keys;
        for (std::uint8_t* state :
             {&keys.left, &keys.right, &keys.shortHit, &keys.longHit, &keys.smash})
            *state = key();
        command.keys.push_back(keys);
    }
    return reader.isGood() ? std::optional(command) : std::nullopt;
}

} // namespace

Bytes MatchDatagram::write(const std::vector<InputCmd_Multi>& list)
{
    std::size_t size = headSize, count = 0;
    for (const InputCmd_Multi& command : list) {
        size += recordSize + keysSize * command.keys.size();
        if (size > longest)
            break;
        ++count;
    }
    ByteWriter writer;
    writer.addInt(Type::commands);
    writer.addInt(commandsValue);
    writer.add(std::uint32_t(count), 2);
    for (const InputCmd_Multi& command : std::span(list).first(count)) {
        writer.addInt(command.frame);
        for (const std::int32_t checksum : checksums)
            writer.addInt(checksum);
        writer.add(std::uint32_t(command.keys.size()), 2);
        for (const InputCmd_Raw& keys : command.keys)
            for (const std::uint8_t state :
                 {keys.left, keys.right, keys.shortHit, keys.longHit, keys.smash})
                writer.add(state, 1);
    }
    return writer.take();
}

Bytes MatchDatagram::writeAcknowledgement(int frame)
{
    ByteWriter writer;
    writer.addInt(Type::acknowledgement);
    writer.addInt(acknowledgementValue);
    writer.addInt(frame);
    return writer.take();
}

std::optional<MatchDatagram> MatchDatagram::read(std::span<const std::uint8_t> bytes)
{
    ByteReader reader(bytes);
    const std::int32_t type = reader.readInt();
    reader.readInt(); // a value that nobody looks at
    MatchDatagram datagram;
    switch (type) {
    case Type::start:
    case Type::end:
        break; // Allowed, and without a meaning.
    case Type::acknowledgement:
        datagram.acknowledged = reader.readInt();
        break;
    case Type::commands:
        for (std::uint32_t count = reader.read(2); count > 0; --count) {
            auto command = readCommand(reader);
            if (!command || command->frame < 0 ||
                (!datagram.commands.empty() &&
                 command->frame - 1 != datagram.commands.back().frame))
                return std::nullopt;
            datagram.commands.push_back(std::move(*command));
        }
        break;
    default:
        return std::nullopt;
    }
    return reader.isGood() && reader.left() == 0 ? std::optional(datagram) : std::nullopt;
}
