#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

std::string Gzip(std::string_view bytes);
// Nothing when it is damaged, cut off, or unpacks to more than so many bytes.
std::optional<std::string> Gunzip(std::string_view packed, size_t most);

// Of everything that was added, as 64 small hex digits.
class Sha256 {
public:
    Sha256();
    ~Sha256();
    Sha256& Add(std::string_view bytes);
    std::string Hex();  // once, at the end

    static std::string Of(std::string_view bytes) { return Sha256().Add(bytes).Hex(); }

private:
    struct State;
    std::unique_ptr<State> _state;
};

// Unguessable, for keys and tokens.
std::string SecureRandomBytes(size_t count);
