#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <vector>

using Bytes = std::vector<std::uint8_t>;

// Whole numbers travel lowest byte first, whatever the device's own order is.
class ByteWriter {
public:
    void add(std::uint32_t number, int size)
    {
        for (int i = 0; i < size; ++i)
            bytes.push_back(std::uint8_t(number >> (8 * i)));
    }
    void addInt(std::int32_t number) { add(std::uint32_t(number), 4); }
    // Cut to leave a zero at the end of the field
    void addText(const std::string& text, std::size_t size)
    {
        const std::size_t length = std::min(text.size(), size - 1);
        bytes.insert(bytes.end(), text.begin(), text.begin() + std::ptrdiff_t(length));
        bytes.resize(bytes.size() + size - length);
    }
    std::size_t size() const { return bytes.size(); }
    Bytes take() { return std::move(bytes); }

private:
    Bytes bytes;
};

// Past the end it reads zeros, and says so.
class ByteReader {
public:
    explicit ByteReader(std::span<const std::uint8_t> bytes) : bytes(bytes) {}

    std::uint32_t read(int size)
    {
        std::uint32_t number = 0;
        for (const std::uint8_t byte : take(std::size_t(size)))
            number = number >> 8 | std::uint32_t(byte) << 24;
        return size == 4 ? number : number >> (8 * (4 - size));
    }
    std::int32_t readInt() { return std::int32_t(read(4)); }
    // Up to the first zero; the field's last byte never counts.
    std::string readText(std::size_t size)
    {
        const auto field = take(size);
        const auto* text = reinterpret_cast<const char*>(field.data());
        return field.empty() ? "" : std::string(text, strnlen(text, size - 1));
    }
    std::size_t left() const { return bytes.size(); }
    bool isGood() const { return good; }

private:
    std::span<const std::uint8_t> take(std::size_t size)
    {
        if (bytes.size() < size) {
            good = false;
            bytes = {};
            return {};
        }
        const auto taken = bytes.first(size);
        bytes = bytes.subspan(size);
        return taken;
    }

    std::span<const std::uint8_t> bytes;
    bool good = true;
};
