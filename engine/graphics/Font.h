#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// A typeface. Its signs are drawn from distance fields: crisp at any size, with outline and shadow for little.
class Font {
public:
    // None when the bytes are no font. A collection holds several faces, by number.
    static std::shared_ptr<Font> Load(std::vector<uint8_t> file, int face = 0);
    ~Font();

    // Who is asked, in this order, for signs that this font lacks. A change acts on texts that are set afterwards.
    void SetFallbacks(std::vector<std::shared_ptr<Font>> fallbacks);
    const std::vector<std::shared_ptr<Font>>& Fallbacks() const { return _fallbacks; }

private:
    friend class Typesetter;
    struct Face;
    Font();

    std::unique_ptr<Face> _face;
    std::vector<std::shared_ptr<Font>> _fallbacks;
};
