#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

class Animator;

// What the content builder learns from the parts of one missile. A part that waits for an event which no other
// tells would do nothing, and nobody would know why.
class MissileCheck {
public:
    void Tells(const std::string& event) { _told.insert(event); }
    void Hears(const std::string& event) { _heard.insert(event); }
    // A part plays one of these clips, and tells their events.
    void Plays(const Animator* animator, std::string_view clips);
    void Needs(bool isThere, std::string_view field);

    std::vector<std::string> Faults() const;

private:
    std::set<std::string> _told, _heard;
    std::vector<std::string> _faults;
};
