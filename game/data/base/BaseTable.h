#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Text.h"
#include "engine/base/fields/Fields.h"
#include "game/data/base/TableSource.h"

// A table of whatever rows, as those see it who load or build all of them.
class ITable {
public:
    // Not defaulted: it would be constexpr, and every source that sees a table would compile all of its loading.
    virtual ~ITable() {}

    // All or nothing: a false result comes with its reason and leaves the table as it was.
    virtual bool LoadDataFromByteArray(std::span<const uint8_t> bytes, std::string* reason = nullptr) = 0;
    // The same from a source text; the faults say where it is wrong.
    virtual std::vector<std::string> LoadSource(std::string_view file, std::string_view text) = 0;
    virtual std::vector<uint8_t> SaveBinaryData() const = 0;

    // False before the first load, and from the moment the rows are outdated until newer ones have come.
    virtual bool IsLoadCompleted() const = 0;
    // The next load brings newer rows. These serve until then, and outlive it for those who hold a pointer to one.
    virtual void Outdate() = 0;
    std::string Version;  // of the file that the rows came from
    virtual size_t Count() const = 0;
};

// Rows that never change and stay where they are, also when newer ones come, so that everybody may keep a plain
// pointer to one. A row is a struct with its key first:
//
//     struct ActorExpData {
//         int32_t Index = 0;
//         uint32_t Exp = 0;
//         FIELDS(Index, Exp)
//     };
//     class ActorExpTable : public BaseTable<ActorExpData> {};
//
// A row with a WhenColumnsRead completes and tests what a source says of it; a text that it gives is its fault.
template <class Row>
class BaseTable : public ITable {
public:
    using RowType = Row;
    using Key = decltype(Row::Index);
    using KeyView = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;

    // Nothing when there is no such row.
    const Row* Find(KeyView key) const {
        if (_places.empty()) return nullptr;
        const uint32_t place = _places[PlaceOf(_places, _rows, key)];
        return place ? &_rows[place - 1] : nullptr;
    }
    bool ContainsKey(KeyView key) const { return Find(key) != nullptr; }

    // In the order in which they are stored.
    std::span<const Row> Values() const { return _rows; }
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.end(); }
    size_t Count() const override { return _rows.size(); }

    bool IsLoadCompleted() const override { return _isLoadCompleted; }
    void Outdate() override { _isLoadCompleted = false; }

    bool LoadDataFromByteArray(std::span<const uint8_t> bytes, std::string* reason = nullptr) override {
        std::string fault;
        try {
            ByteReader from(bytes);
            std::vector<Row> rows;
            const size_t count = from.Count();
            // A broken count must not take all memory.
            rows.reserve(std::min(count, bytes.size() * 8 / sizeof(Row) + 1));
            for (size_t i = 0; i < count; i++) ReadBytes(rows.emplace_back(), from);
            if (const Row* twice = Take(std::move(rows))) fault = SaidTwice(*twice);
        } catch (const std::exception& error) {
            fault = error.what();
        }
        if (reason) *reason = fault;
        return fault.empty();
    }

    std::vector<std::string> LoadSource(std::string_view file, std::string_view text) override {
        TableSource source(file, text, ClassOf<Row>());
        std::vector<Row> rows;
        while (source.NextLine()) {
            Row& row = rows.emplace_back();
            source.Read(&row);
            if constexpr (requires { row.WhenColumnsRead().empty(); }) {
                if (const auto fault = row.WhenColumnsRead(); !fault.empty()) source.Fault(fault);
            } else if constexpr (requires { row.WhenColumnsRead(); }) {
                row.WhenColumnsRead();
            }
        }
        if (source.Faults().empty())
            if (const Row* twice = Take(std::move(rows)))
                source.FaultInRow(size_t(twice - rows.data()), SaidTwice(*twice));
        return source.Faults();
    }

    std::vector<uint8_t> SaveBinaryData() const override {
        ByteWriter to;
        to.Write(int32_t(_rows.size()));
        for (const Row& row : _rows) WriteBytes(row, to);
        return to.Take();
    }

    // For the link pass, which ties the rows of all tables together before anybody reads them.
    std::span<Row> RowsToLink() { return _rows; }

protected:
    // Derives what else the table knows from its rows, after each load.
    virtual void WhenLoaded() {}

private:
    // Takes none of them when two have the same Index, and gives the second.
    const Row* Take(std::vector<Row>&& rows) {
        // Twice as many places as rows, so that a key stands at its place or close behind it. Never fewer
        // than two: the hash is cut to the bits of their number.
        std::vector<uint32_t> places(std::bit_ceil(rows.size() * 2 + 2));
        for (size_t i = 0; i < rows.size(); i++) {
            uint32_t& place = places[PlaceOf(places, rows, rows[i].Index)];
            if (place) return &rows[i];
            place = uint32_t(i + 1);
        }
        if (!_isLoadCompleted) _outdated.push_back(std::move(_rows));
        _rows = std::move(rows);
        _places = std::move(places);
        _isLoadCompleted = true;
        WhenLoaded();
        return nullptr;
    }
    static std::string SaidTwice(const Row& row) {
        return "two rows have the Index " + FormatValue(row.Index).Text("");
    }
    static size_t PlaceOf(const std::vector<uint32_t>& places, const std::vector<Row>& rows, KeyView key) {
        const uint64_t hash = std::hash<KeyView>()(key) * 0x9E3779B97F4A7C15;
        size_t place = hash >> (64 - std::countr_zero(places.size()));
        while (places[place] && rows[places[place] - 1].Index != key) place = (place + 1) & (places.size() - 1);
        return place;
    }

    std::vector<Row> _rows;
    std::vector<std::vector<Row>> _outdated;  // others may hold pointers to these
    std::vector<uint32_t> _places;            // by hash of the key: number of the row, from 1
    bool _isLoadCompleted = false;
};

// Rows of a table by something that several of them share, in table order. Filled in WhenLoaded:
//
//     _byGroup.Fill(Values(), &ActorData::Group);
template <class Row, class Key = int32_t>
class RowGroups {
public:
    void Fill(std::span<const Row> rows, auto keyOf) {
        std::vector<std::pair<Key, const Row*>> sorted;
        for (const Row& row : rows) sorted.emplace_back(std::invoke(keyOf, row), &row);
        std::ranges::sort(sorted);  // rows stand one behind the other, so their places keep the order
        _keys.clear();
        _rows.clear();
        for (const auto& [key, row] : sorted) {
            _keys.push_back(key);
            _rows.push_back(row);
        }
    }
    std::span<const Row* const> Find(const Key& key) const {
        const auto found = std::ranges::equal_range(_keys, key);
        return std::span(_rows).subspan(size_t(found.begin() - _keys.begin()), found.size());
    }
    const Row* First(const Key& key) const {
        const auto found = Find(key);
        return found.empty() ? nullptr : found.front();
    }

private:
    std::vector<Key> _keys;
    std::vector<const Row*> _rows;
};
