/*
 * Gathers the events that parts tell and wait for, and notes missing fields and clips as soon as
 * they are reported. Events are compared only when the faults are asked for, so the parts may
 * report in any order, but all of them must have done so by then.
 */
#include "game/battle/missile/motion/MissileCheck.h"

#include "engine/animation/Animator.h"
#include "engine/base/Text.h"

void MissileCheck::Plays(const Animator* animator, std::string_view clips) {
    Needs(animator, "MainAnimator");
    if (!animator) return;
    for (const std::string_view name : SplitText(clips, ",")) {
        // An unknown name is a fault, but an empty one, as between two commas, is passed over.
        if (animator->Has(name))
            for (const Animation::Event& event : animator->Clips->Find(name)->Events) Tells(event.Name);
        else if (!name.empty())
            _faults.push_back(Format("the missile's MainAnimator has no clip '{0}'", name));
    }
}

void MissileCheck::Needs(bool isThere, std::string_view field) {
    if (!isThere) _faults.push_back(Format("a part of the missile lacks its {0}", field));
}

std::vector<std::string> MissileCheck::Faults() const {
    // Works on a copy, so asking twice does not list the event faults twice.
    std::vector<std::string> faults = _faults;
    for (const std::string& event : _heard)
        if (!_told.contains(event))
            faults.push_back(
                Format("the missile waits for the event '{0}', which none of its parts tells", event));
    return faults;
}
