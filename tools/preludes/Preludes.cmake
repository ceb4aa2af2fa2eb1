# Precompiled headers: four fifths of a source's time would go into reading what every other one reads as well.
#
# They are made here and not by target_precompile_headers, because ccache should know one by what it says (the .sum
# beside it) and not by its bytes, which name the checkout. So several checkouts still share their cache.
option(PRELUDES "Precompile the headers that most sources read" ON)

separate_arguments(prelude_flags UNIX_COMMAND "${CMAKE_CXX_FLAGS}")
get_directory_property(options COMPILE_OPTIONS)
list(APPEND prelude_flags ${options} ${CMAKE_CXX23_STANDARD_COMPILE_OPTION} -x c++-header)

# An update of the system leaves its headers with old dates, which only the compiler would notice.
file(GLOB installed_packages /var/lib/dpkg/status)

# use_prelude(<target> <name> [COLD] [WITH_TESTS]): every source of the target begins with tools/preludes/<name>.h.
# A prelude must be compiled as its users are, so this is also where cold code loses its optimisation.
function(use_prelude target name)
    cmake_parse_arguments(ARG "COLD;WITH_TESTS" "" "" ${ARGN})
    set(flags)
    if(ARG_COLD AND QUICK_BUILD)
        set(flags -O0)
        target_compile_options(${target} PRIVATE ${flags})
    endif()
    if(NOT PRELUDES)
        return()
    endif()
    string(JOIN _ prelude prelude ${name} ${ARGN})
    set(pch ${CMAKE_BINARY_DIR}/${prelude}.pch)
    if(NOT TARGET ${prelude})
        if(ARG_WITH_TESTS)
            list(APPEND flags -DWITH_TESTS)
        endif()
        set(header tools/preludes/${name}.h)
        set(script ${CMAKE_SOURCE_DIR}/tools/preludes/precompile.sh)
        add_custom_command(
            OUTPUT ${pch}
            COMMAND ${script} ${header} ${pch} ${CMAKE_CXX_COMPILER} ${prelude_flags} ${flags}
            DEPENDS ${script} ${installed_packages}
            DEPFILE ${pch}.d
            WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
            COMMENT "Precompiling ${header} ${ARGN}"
            VERBATIM)
        add_custom_target(${prelude} DEPENDS ${pch})
    endif()
    add_dependencies(${target} ${prelude})
    target_compile_options(${target} PRIVATE -include-pch ${pch})
    get_target_property(sources ${target} SOURCES)
    set_source_files_properties(${sources} PROPERTIES OBJECT_DEPENDS ${pch})
endfunction()
