#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/missile/motion/Flights.h"
#include "game/battle/missile/nodes/MissileExpressV2.h"

namespace {

// A motion as a trigger: its fields stand beside those of the trigger.
template <class Motion>
struct MoveTrigger final : MissileTrigger, Motion {
    template <class FieldVisitor>
    void VisitFields(FieldVisitor& visitor) {
        MissileTrigger::VisitFields(visitor);
        Motion::VisitFields(visitor);
    }

    Task<> RunAsync(MissileBase& missile, Scope& step) override { return Motion::RunAsync(missile, step); }
};

// Tells the missile an event again and again: so often, or for so long.
struct MTPublishEvent : MissileTrigger {
    std::string EventName;
    float DueTime = 0, PeriodTime = 0;
    bool IsControlByCount = false;
    int32_t Count = 0;
    float UpkeepTime = 0;
    FIELDS_OF(MissileTrigger, EventName, DueTime, PeriodTime, IsControlByCount, Count, UpkeepTime)

    Task<> RunAsync(MissileBase& missile, Scope& step) final {
        if (EventName.empty()) co_return;
        const FrameLoop& frames = FrameLoop::Current();
        const double finish = frames.Now(Clock::Game) + UpkeepTime;
        double next = frames.Now(Clock::Game) + DueTime;
        for (int32_t told = 0; IsControlByCount ? told < Count : !HasCome(finish, Clock::Game);) {
            if (HasCome(next, Clock::Game)) {
                Publish(missile);
                told++;
                next = frames.Now(Clock::Game) + PeriodTime;
            }
            co_await Delay(0, Clock::Game, step);
        }
    }
    virtual void Publish(MissileBase& missile) const { missile.ProcessEvent(EventName); }
};

// The same for the launcher that fired it.
struct MTPublishLauncherMissileEvent final : MTPublishEvent {
    void Publish(MissileBase& missile) const override { missile.TellLauncher(EventName, {}); }
};

// Tells each event at its own time.
struct MTPublishEventCustomTime final : MissileTrigger {
    struct Data {
        std::string EventName;
        float PublishTime = 0;  // seconds from the beginning
        FIELDS(EventName, PublishTime)
    };
    std::vector<Data> Datas;
    FIELDS_OF(MissileTrigger, Datas)

    Task<> RunAsync(MissileBase& missile, Scope& step) override {
        if (Datas.empty()) co_return;
        for (const Data& data : Datas)
            After(
                data.PublishTime, Clock::Game, [&missile, &data] { missile.ProcessEvent(data.EventName); }, step);
        co_await Delay(std::ranges::max(Datas, {}, &Data::PublishTime).PublishTime, Clock::Game, step);
    }
};

// Only waits, for its children to begin later.
struct MTDelay final : MissileTrigger {
    float Duration = 0;
    FIELDS_OF(MissileTrigger, Duration)

    Task<> RunAsync(MissileBase&, Scope& step) override { co_await Delay(Duration, Clock::Game, step); }
};

struct MTSwitchObject final : MissileTrigger {
    bool IsEnable = false;
    std::vector<Ref<SceneObject>> Objects;
    FIELDS_OF(MissileTrigger, IsEnable, Objects)

    Task<> RunAsync(MissileBase&, Scope&) override {
        for (const auto& object : Objects)
            if (object) object->SetActive(IsEnable);
        co_return;
    }
};

}  // namespace

NameTable<MissileTrigger>& MissileTrigger::Kinds() {
    static NameTable<MissileTrigger> kinds{
        Entry<MoveTrigger<StraightFlight>, MissileTrigger>("MTMoveTargetDir"),
        Entry<MoveTrigger<BentReturnFlight>, MissileTrigger>("MTMoveReturn"),
        Entry<MoveTrigger<StraightReturnFlight>, MissileTrigger>("MTMoveMissileReturn"),
        Entry<MoveTrigger<TargetRide>, MissileTrigger>("MTMoveTargetBody"),
        Entry<MoveTrigger<JumpFlight>, MissileTrigger>("MTMoveJump"),
        Entry<MTPublishEvent, MissileTrigger>("MTPublishEvent"),
        Entry<MTPublishLauncherMissileEvent, MissileTrigger>("MTPublishLauncherMissileEvent"),
        Entry<MTPublishEventCustomTime, MissileTrigger>("MTPublishEventCustomTime"),
        Entry<MTDelay, MissileTrigger>("MTDelay"),
        Entry<MTSwitchObject, MissileTrigger>("MTSwitchObject"),
    };
    return kinds;
}
