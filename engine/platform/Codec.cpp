/*
 * Packs and unpacks gzip in memory, computes SHA-256 and fetches random bytes, with zlib and
 * OpenSSL. Unpacking has a size limit and gives nothing for damaged or cut input. A hash is fed in
 * pieces with Add, then read once with Hex.
 */
#include "engine/platform/Codec.h"

#include <stdexcept>

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

namespace {
constexpr int GzipWindow = 15 + 16;  // the largest window, in a gzip frame

// zlib wants a pointer that isn't const, though it only reads its input. Output goes through here
// too, into strings made on the spot.
Bytef* In(std::string_view bytes) { return reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data())); }
}  // namespace

std::string Gzip(std::string_view bytes) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY);
    // The bound makes room for the whole result, so one deflate call finishes it.
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = In(bytes);
    stream.avail_in = uInt(bytes.size());
    stream.next_out = In(packed);
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::optional<std::string> Gunzip(std::string_view packed, size_t most) {
    z_stream stream{};
    inflateInit2(&stream, GzipWindow);
    stream.next_in = In(packed);
    stream.avail_in = uInt(packed.size());
    std::string bytes;
    int state = Z_OK;
    // Asked after each part, so at most 65536 bytes beyond the limit are unpacked before it stops.
    while (state == Z_OK && bytes.size() <= most) {
        char part[65536];
        stream.next_out = reinterpret_cast<Bytef*>(part);
        stream.avail_out = sizeof part;
        state = inflate(&stream, Z_NO_FLUSH);
        bytes.append(part, sizeof part - stream.avail_out);
    }
    inflateEnd(&stream);
    if (state != Z_STREAM_END || bytes.size() > most) return std::nullopt;
    return bytes;
}

struct Sha256::State {
    EVP_MD_CTX* Context = EVP_MD_CTX_new();
    ~State() { EVP_MD_CTX_free(Context); }
};

Sha256::Sha256() : _state(std::make_unique<State>()) { EVP_DigestInit_ex(_state->Context, EVP_sha256(), nullptr); }
Sha256::~Sha256() = default;

Sha256& Sha256::Add(std::string_view bytes) {
    EVP_DigestUpdate(_state->Context, bytes.data(), bytes.size());
    return *this;
}

std::string Sha256::Hex() {
    unsigned char digest[32];
    // Ends the hash: no Add may follow.
    EVP_DigestFinal_ex(_state->Context, digest, nullptr);
    std::string hex;
    for (const unsigned char byte : digest) {
        // High half first: 63 gives 3 and 15, so "3f".
        hex += "0123456789abcdef"[byte >> 4];
        hex += "0123456789abcdef"[byte & 15];
    }
    return hex;
}

std::string SecureRandomBytes(size_t count) {
    std::string bytes(count, '\0');
    // On failure it throws, so the zeros never pass for random bytes.
    if (RAND_bytes(In(bytes), int(count)) != 1)
        throw std::runtime_error("the system gives no secure random bytes");
    return bytes;
}
