#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Stored data that cannot be what it claims to be.
struct BadData : std::runtime_error {
    using std::runtime_error::runtime_error;
};

static_assert(std::endian::native == std::endian::little, "stored numbers are little-endian");

// Reads stored records. Every length is tested against the bytes that are left, and fails as BadData.
class ByteReader {
public:
    explicit ByteReader(std::span<const uint8_t> bytes) : _bytes(bytes) {}

    template <class T>
        requires std::is_arithmetic_v<T>
    T Read() {
        if constexpr (std::is_same_v<T, bool>) return Read<uint8_t>() != 0;
        T value;
        std::memcpy(&value, Take(sizeof(T)).data(), sizeof(T));
        return value;
    }
    std::string Text() { return std::string(TextView()); }
    std::string_view TextView();  // as long as the bytes live
    // A number of items of which each takes at least so many bytes.
    size_t Count(size_t leastSize = 1);

    std::span<const uint8_t> Take(size_t count) {
        if (count > _bytes.size()) throw BadData("the data ends too early");
        const auto taken = _bytes.first(count);
        _bytes = _bytes.subspan(count);
        return taken;
    }
    size_t Left() const { return _bytes.size(); }

private:
    std::span<const uint8_t> _bytes;
};

class ByteWriter {
public:
    template <class T>
        requires std::is_arithmetic_v<T>
    void Write(T value) {
        const auto* bytes = reinterpret_cast<const uint8_t*>(&value);
        _bytes.insert(_bytes.end(), bytes, bytes + sizeof(T));
    }
    void Text(std::string_view text);

    const std::vector<uint8_t>& Bytes() const { return _bytes; }
    std::vector<uint8_t> Take() { return std::move(_bytes); }

private:
    std::vector<uint8_t> _bytes;
};
