/*
 * Links each part that waits into one shared list and, when asked, picks out those whose absence
 * the player would notice at this moment.
 */
#include "engine/ui/AwaitedPart.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollList.h"

namespace {
Link waiting;
}

Guard AwaitedPart::Await() {
    // Guards are counted: of two taken, the first links the part and the last to go unlinks it.
    if (_guards++ == 0) waiting.Append(_waiting);
    // The guard may outlive the part, so it holds a Ref and does nothing once that is empty.
    return Guard([it = Ref<AwaitedPart>(this)] {
        if (it && --it->_guards == 0) it->_waiting.Unlink();
    });
}

const Canvas* AwaitedPart::Sheet() const {
    const Canvas* canvas = Place().GetAbove<Canvas>();
    return canvas ? &canvas->Root() : nullptr;
}

bool AwaitedPart::IsMissing() const {
    const Canvas* sheet = Sheet();
    if (!sheet || !sheet->Active() || sheet->Mode == eCanvasMode::World || !Place().ActiveInTree()) return false;
    if (!sheet->IsSeen()) return true;
    const auto* list = Place().GetAbove<RecycledList>();
    auto* rect = Place().Get<UIRect>();
    return !(list && list->Moves()) && (!rect || rect->IsInSight());
}

std::vector<const AwaitedPart*> AwaitedPart::Missing() {
    std::vector<const AwaitedPart*> missing;
    for (Link* it = waiting.Next; it != &waiting; it = it->Next)
        if (const auto& part = LinkOf<AwaitedPart>::In(it); part.IsMissing()) missing.push_back(&part);
    return missing;
}
