#include "Classes/SocketLib/RingLoopBuffer.h"

#include <algorithm>

int RingLoopBuffer::writeModelToDataArray(const void* bytes, std::uint16_t length)
{
    if (held + length > storage.size())
        grow(held + length);
    const auto* from = static_cast<const std::uint8_t*>(bytes);
    const std::size_t end = (start + held) % storage.size();
    const std::size_t beforeEnd = std::min<std::size_t>(length, storage.size() - end);
    std::copy_n(from, beforeEnd, storage.data() + end);
    std::copy_n(from + beforeEnd, length - beforeEnd, storage.data());
    held += length;
    return int(held);
}

bool RingLoopBuffer::readModelFromDataArray(void* bytes, std::uint16_t length, bool peek)
{
    if (held < length)
        return false;
    auto* to = static_cast<std::uint8_t*>(bytes);
    const std::size_t beforeEnd = std::min<std::size_t>(length, storage.size() - start);
    std::copy_n(storage.data() + start, beforeEnd, to);
    std::copy_n(storage.data(), length - beforeEnd, to + beforeEnd);
    if (!peek) {
        start = (start + length) % storage.size();
        held -= length;
    }
    return true;
}

void RingLoopBuffer::grow(std::size_t least)
{
    // The oldest byte comes first again.
    std::rotate(storage.begin(), storage.begin() + std::ptrdiff_t(start), storage.end());
    start = 0;
    storage.resize((least + block - 1) / block * block);
}
