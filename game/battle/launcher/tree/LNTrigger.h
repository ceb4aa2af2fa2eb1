#pragma once

#include <optional>

#include "engine/scene/Node.h"

class LauncherExpress;
struct LNTrigger;
using TriggerList = std::vector<std::unique_ptr<LNTrigger>>;

// How often reactions are to run, where 0 is no. Nothing means "ask me again": some triggers wait. They are asked
// in every frame, and allocate nothing while nothing happens.
using TriggerCount = std::optional<int32_t>;

// Asks triggers one after the other, and goes on where one has made it wait. The first 0 is the answer, or else
// the largest count, from the last trigger on that forces its own.
class TriggerWalk {
public:
    TriggerCount Ask(const TriggerList& triggers, LauncherExpress& tree, int32_t least);

private:
    size_t _next = 0;
    int32_t _count = 0;
};

// Something that a tree waits for or asks. Its children refine it, as further triggers behind it would.
struct LNTrigger : Node<LNTrigger> {
    static NameTable<LNTrigger>& Kinds();

    static void SetupAll(const TriggerList& triggers, LauncherExpress& tree);
    TriggerCount Ask(LauncherExpress& tree);  // no during a pause, unless it waits already
    virtual bool ForcesItsCount() const { return false; }

protected:
    virtual void Setup(LauncherExpress&) {}
    virtual TriggerCount Process(LauncherExpress& tree) = 0;

private:
    bool _isWaiting = false;
    TriggerCount _own;  // while a child waits
    TriggerWalk _walk;
};

void AddEventTriggers(NameTable<LNTrigger>& kinds);
void AddConditionTriggers(NameTable<LNTrigger>& kinds);
