#pragma once

#include <optional>
#include <string>

#include "game/data/ShopTables.h"

class Engine;

// The settings that differ between builds.
struct ProjectSettings {
    std::string Server = "http://127.0.0.1:5000/";
    // Pages that the game opens in the browser. What has no address isn't offered; these are samples.
    std::string KoreanTerms = "https://example.com/ko/terms", EnglishTerms = "https://example.com/en/terms";
    std::string CommunityChat = "https://example.com/chat", KoreanLounge = "https://example.com/ko/lounge";
    std::string StorePage;
    eStoreType Store = eStoreType::Google;  // whose rows of the shop table are for sale
    std::optional<uint64_t> Seed;           // of all that is drawn by lot; none: every run has its own

    std::string Content() const { return Server + "Assets/ServerData/Android/"; }
};

// Says what the game consists of, in the order in which it comes alive. Everything named here exists once, as long
// as the program runs, and finds the others through its constructor.
void InstallBindings(Engine& engine, const ProjectSettings& settings);

// Ends what is going on, while everything that it uses is still there.
void EndPlay();
