/*
 * Checks the order of making, the lookup by interface, the taking down and the refusal of circles
 * and doubles. The small classes need one another through their constructors, and some destructors
 * write a letter into gone, which shows the order they ran in.
 */
#include "engine/base/Services.h"

#include <gtest/gtest.h>

namespace {

struct ISpeaker {
    virtual ~ISpeaker() = default;
    virtual std::string Speak() = 0;
};
std::string gone;
struct Voice {
    ~Voice() { gone += 'v'; }
};
struct Bell {
    int Rings = 3;
};
struct Speaker : Voice, ISpeaker {
    explicit Speaker(Bell& bell) : Bell_(bell) {}
    ~Speaker() override { gone += 's'; }
    std::string Speak() override { return std::string(size_t(Bell_.Rings), '!'); }
    Bell& Bell_;
};
struct Room {
    Room(ISpeaker& speaker, Services& services)
        : Words(speaker.Speak()),
          Same(&services.Get<ISpeaker>() == &speaker) {}
    ~Room() { gone += 'r'; }
    std::string Words;
    bool Same;
};
struct Hen;
struct Egg {
    explicit Egg(Hen&) {}
};
struct Hen {
    explicit Hen(Egg&) {}
};

}  // namespace

TEST(Services, MakeWhatAConstructorAsksForWhateverTheOrder) {
    gone.clear();
    {
        Services services;
        Bell bell;
        // Added before what it needs: MakeAll begins with Room, which pulls in Speaker, which
        // finds the Bell.
        services.Add<Room>();
        services.Add<Speaker, ISpeaker>();
        services.AddExisting(bell);
        services.MakeAll();
        EXPECT_EQ(Service<Room>().Words, "!!!");
        EXPECT_TRUE(Service<Room>().Same);
        EXPECT_EQ(services.Try<Hen>(), nullptr);
    }
    // Room was finished last and goes first; Speaker's own destructor runs before that of its base
    // Voice.
    EXPECT_EQ(gone, "rsv");
}

TEST(Services, NameACircle) {
    Services services;
    services.Add<Egg>();
    services.Add<Hen>();
    // Hen needs Egg, which asks for Hen while that is still being made.
    EXPECT_THROW(services.Get<Hen>(), std::logic_error);
    EXPECT_THROW(services.Add<Hen>(), std::logic_error);
}
