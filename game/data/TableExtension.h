#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Task.h"

class Assets;
class ITable;
class Services;
struct ItemInfo;

// One of the game's tables. Its source is "<Name>.tsv", the asset that the game loads "<Name>BTable".
struct TableEntry {
    std::string_view Name;
    std::unique_ptr<ITable> (*Make)();
    void (*AddTo)(Services& services);
    ITable& (*In)(Services& services);
    // Shows every item entry of its rows, however deep in lists and records it stands.
    void (*EachItem)(ITable& table, const std::function<void(ItemInfo& entry)>& show);

    std::string BinaryAssetKey() const { return std::string(Name) + "BTable"; }
};
std::span<const TableEntry> AllTables();

// Loads all that are not loaded yet, or have changed since, side by side. Gives a line for each that failed; none
// is success.
Task<std::vector<std::string>> LoadTableAsync(Assets& assets, Scope& scope);

// Ties the rows together, once all tables are loaded: every item entry to its item and to what it stands for,
// heroes to their skins, skins to their portraits, the collection to its cards and skills.
void BuildTableDatas();
