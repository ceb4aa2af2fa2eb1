/*
 * Reads and writes the counts and texts of stored records, where ByteReader::TextView has to undo
 * exactly what ByteWriter::Text writes.
 */
#include "engine/base/fields/Bytes.h"

size_t ByteReader::Count(size_t leastSize) {
    const auto count = Read<int32_t>();
    if (count <= 0) return 0;
    // Tested before the caller makes room, so a broken count cannot ask for huge memory.
    if (size_t(count) * leastSize > _bytes.size()) throw BadData("a list is longer than its data");
    return size_t(count);
}

// The length comes first, seven bits a byte, the lowest first.
std::string_view ByteReader::TextView() {
    size_t length = 0;
    for (int shift = 0;; shift += 7) {
        const auto byte = Read<uint8_t>();
        length |= size_t(byte & 127) << shift;
        if (byte < 128) break;
        if (shift >= 28) throw BadData("a text has no sound length");
    }
    const auto bytes = Take(length);
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

void ByteWriter::Text(std::string_view text) {
    size_t length = text.size();
    // The high bit says that more follows: 300 becomes 172, then 2.
    for (; length >= 128; length >>= 7) Write(uint8_t(length | 128));
    Write(uint8_t(length));
    _bytes.insert(_bytes.end(), text.begin(), text.end());
}
