# How a folder becomes a library with its tests and benchmarks. New files need no entry anywhere.
option(QUICK_BUILD "Compile in batches, and leave cold code and tests unoptimised" ON)
set(batch_size 10)

# Where file(GLOB) looks. It would take a bracket in the checkout's path for a pattern.
string(REPLACE "[" "[[]" GLOB_DIR ${CMAKE_SOURCE_DIR})

file(CONFIGURE OUTPUT TestPaths.cpp CONTENT [[
#include "engine/base/TestPaths.h"
std::filesystem::path SourceDir() { return "@CMAKE_SOURCE_DIR@"; }
std::filesystem::path BuildDir() { return "@CMAKE_BINARY_DIR@"; }
]])
# For tests, each of which is a program's whole life: large pages halve what a start costs.
set(test_environment GLIBC_TUNABLES=glibc.malloc.hugetlb=1)

add_library(test_paths STATIC ${CMAKE_BINARY_DIR}/TestPaths.cpp)
target_include_directories(test_paths PUBLIC ${CMAKE_SOURCE_DIR})

# batch(<list> <alone>...): replaces the sources in the list by files that include several of one folder, so that
# their headers are read once. Hence the private names of a folder's sources must differ, and none says `using enum`
# or `using namespace` for the whole file. CMake's own batches would name the checkout and miss the cache.
function(batch list)
    set(units)
    set(folders)
    foreach(source ${${list}})
        cmake_path(GET source PARENT_PATH folder)
        cmake_path(GET source FILENAME file)
        if(NOT QUICK_BUILD OR file IN_LIST ARGN)
            list(APPEND units ${source})
        else()
            list(APPEND folders ${folder})
            list(APPEND in_${folder} "#include \"${source}\"")
        endif()
    endforeach()
    list(REMOVE_DUPLICATES folders)
    foreach(folder ${folders})
        list(LENGTH in_${folder} count)
        math(EXPR last "${count} - 1")
        foreach(first RANGE 0 ${last} ${batch_size})
            list(SUBLIST in_${folder} ${first} ${batch_size} lines)
            list(JOIN lines "\n" text)
            set(unit ${CMAKE_BINARY_DIR}/batches/${folder}/From${first}.cpp)
            file(CONFIGURE OUTPUT ${unit} CONTENT "${text}\n")
            list(APPEND units ${unit})
        endforeach()
    endforeach()
    set(${list} ${units} PARENT_SCOPE)
endfunction()

# module(<folder> [COLD] [IN_GAME] [FAMILIES] [LONG] [PRELUDE <name>] [ALONE <files>...] [LINK <targets>...])
#
# One library a folder, named like it (game/data -> game_data), from every source below it. Files beside them
# that end in Test.cpp become <name>_tests, those that end in Bench.cpp become <name>_bench.
#   COLD      no frame waits for this code, so it compiles without optimisation
#   IN_GAME   its tests and benchmarks play in the whole game, through game/testing
#   FAMILIES  each folder inside has its own program of tests
#   LONG      tests whose names begin with Long run only with ./check --long
#   ALONE     sources too heavy for a batch
function(module folder)
    cmake_parse_arguments(ARG "COLD;IN_GAME;FAMILIES;LONG" "PRELUDE" "ALONE;LINK" ${ARGN})
    if(NOT ARG_PRELUDE)
        set(ARG_PRELUDE Standard)
    endif()
    string(REPLACE "/" "_" name ${folder})
    set(for_tests ${name} test_paths PkgConfig::HTTPLIB $<$<BOOL:${ARG_IN_GAME}>:game_testing>)

    file(GLOB_RECURSE sources RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS ${GLOB_DIR}/${folder}/*.cpp)
    set(tests ${sources})
    set(benches ${sources})
    list(FILTER tests INCLUDE REGEX "Test\\.cpp$")
    list(FILTER benches INCLUDE REGEX "Bench\\.cpp$")
    list(FILTER sources EXCLUDE REGEX "(Test|Bench|/Main)\\.cpp$")

    if(sources)
        batch(sources ${ARG_ALONE})
        add_library(${name} STATIC ${sources})
        target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
        target_link_libraries(${name} PUBLIC ${ARG_LINK})
        if(ARG_COLD)
            use_prelude(${name} ${ARG_PRELUDE} COLD)
        else()
            use_prelude(${name} ${ARG_PRELUDE})
        endif()
    else()
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${CMAKE_SOURCE_DIR})
        target_link_libraries(${name} INTERFACE ${ARG_LINK})
    endif()

    set(programs)
    foreach(test ${tests})
        set(program ${name}_tests)
        if(ARG_FAMILIES AND test MATCHES "^${folder}/([^/]+)/")
            set(program ${name}_${CMAKE_MATCH_1}_tests)
        endif()
        list(APPEND programs ${program})
        list(APPEND of_${program} ${test})
    endforeach()
    list(REMOVE_DUPLICATES programs)
    foreach(program ${programs})
        add_executable(${program} ${of_${program}})
        target_link_libraries(${program} PRIVATE ${for_tests} GTest::gtest GTest::gtest_main)
        use_prelude(${program} ${ARG_PRELUDE} COLD WITH_TESTS)
        set(discovery DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 PROPERTIES ENVIRONMENT ${test_environment})
        if(ARG_LONG)
            gtest_discover_tests(${program} TEST_FILTER -Long* ${discovery})
            gtest_discover_tests(${program} TEST_FILTER Long* ${discovery} LABELS long COST 100)
        else()
            gtest_discover_tests(${program} ${discovery})
        endif()
    endforeach()

    # Only the preset `release` gives true figures; elsewhere a benchmark is built to see that it still compiles.
    if(benches)
        add_executable(${name}_bench ${benches})
        target_link_libraries(${name}_bench PRIVATE ${for_tests} benchmark::benchmark benchmark::benchmark_main)
        use_prelude(${name}_bench ${ARG_PRELUDE} COLD WITH_TESTS)
        set_property(GLOBAL APPEND PROPERTY benchmarks ${name}_bench)
    endif()
endfunction()

# program(<name> <folder> <targets>...): the executable whose Main.cpp stands in that folder.
function(program name folder)
    string(REPLACE "/" "_" library ${folder})
    add_executable(${name} ${folder}/Main.cpp)
    target_link_libraries(${name} PRIVATE ${library} ${ARGN})
    use_prelude(${name} Account COLD)
endfunction()
