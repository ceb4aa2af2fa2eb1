#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/base/Task.h"
#include "engine/base/math/Math.h"
#include "engine/graphics/Image.h"

// Call it when the device has taken back what lay on its graphics chip, as phones do during a pause: textures,
// buffers and glyphs are made again when they are next used.
void WhenGraphicsLost();
uint32_t GraphicsLosses();

// When a picture is unpacked. Late ones hold up the frame that first draws them, and cost nothing when none does.
enum class eUnpack { BeforeDrawn, WhenDrawn };

// A picture on the graphics chip.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    // Gives the picture, on whatever thread, and again after a loss.
    using Source = std::function<Image()>;

    explicit Texture(Image image);  // keeps it in memory, for a loss
    // One that is unpacked when somebody waits for it.
    Texture(Vec2 size, Source picture, eUnpack when = eUnpack::BeforeDrawn);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    // Its greys are shades of the tint: black a dark rim, middle grey the tint itself, white stays white.
    bool Toned = false;
    std::string Origin;  // for the log

    Vec2 Size() const { return _size; }
    // It stands in the present picture of the screen. False when it isn't there: it comes, and until then the last
    // picture should stay.
    bool Show() const;
    uint32_t Name() const;  // as the graphics library knows it; uploads when needed

    // --- Ahead of the frame that draws it ---

    bool IsThere() const;  // can be drawn at once
    // Has workers unpack them, and waits until the driver has them all.
    static Task<> ArriveAsync(std::vector<std::shared_ptr<const Texture>> sheets, Scope& scope);
    // Gives the driver what workers have unpacked, for about so many seconds. Call it in every frame.
    static void HandOver(double seconds);
    static void FetchLost();   // all that were there before a loss, first what the screen has shown last
    static bool LacksShown();  // the present picture of the screen does
    // By how many seconds of real time unpacking one is drawn out: tours make a slow device of a quick one.
    static inline double SlowedBy = 0;

    // --- What all of them weigh ---

    // Bytes of unpacked pictures, wherever they lie, and of those that stood in one of the last so many pictures
    // of the screen.
    struct Weight {
        int64_t Unpacked = 0, Shown = 0;
    };
    static Weight Weigh(int pictures);

    // What the screen has shown stays for a while, as it may well come back: a list that is scrolled, a tab. Call
    // it before each picture of the screen.
    static void NextPicture();
    static void LetGoShown(int pictures = 0);  // but for what the last so many pictures have shown

private:
    // A picture, its half and its quarter; below that the neighbours on a sheet would shine into each other.
    using Levels = std::vector<Image>;
    static Levels LevelsOf(Image image);

    void Fetch() const;
    Task<> FetchAsync() const;
    void Upload() const;
    int64_t Bytes() const;
    static std::vector<const Texture*> All();

    Vec2 _size;
    Source _again;
    eUnpack _when;
    mutable Levels _levels;
    mutable uint32_t _name = 0;
    mutable uint32_t _losses = 0;
    mutable int64_t _shown = 0;  // in which picture of the screen last
    mutable bool _isComing = false, _isKept = false;
    LinkOf<const Texture> _one{*this};
    mutable LinkOf<const Texture> _unpacked{*this};  // while it waits for the driver
    mutable Scope _life;
};
