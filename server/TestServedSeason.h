#pragma once

#include <gtest/gtest.h>

#include "engine/base/Services.h"
#include "engine/base/TestPaths.h"
#include "engine/platform/Files.h"
#include "game/data/TableExtension.h"
#include "game/data/base/Seasons.h"

// The tables of the season that people play.
struct TestServedSeason : testing::Test {
    Services Tables;

    void SetUp() override {
        for (const TableEntry& entry : AllTables()) entry.AddTo(Tables);
        for (const TableEntry& entry : AllTables()) {
            const auto file = SourceDir() / "content/tables" / entry.Name;
            std::vector<std::string> faults;
            if (const auto source = ReadFile(file.string() + ".tsv"))
                entry.In(Tables).LoadSource(entry.Name, WithNextSeasons(*source, faults));
        }
        BuildTableDatas();
    }
};
