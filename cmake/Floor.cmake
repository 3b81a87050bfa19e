# precompile(TARGET FIRST header...)
# The standard library takes longer to read than most of our files to compile, so it is read once, for the target FIRST;
# the others take it from there. Each file still includes what it uses: CMAKE_DISABLE_PRECOMPILE_HEADERS=ON proves it.
function(precompile target first)
    if(target STREQUAL first)
        target_precompile_headers(${target} PRIVATE ${ARGN})
    else()
        target_precompile_headers(${target} REUSE_FROM ${first})
    endif()
endfunction()

# floor(NAME BELOW lower... LIBRARIES library...)
# One library of all sources in the calling folder and its sub-folders, and one test program of all files *Test.cpp.
function(floor name)
    cmake_parse_arguments(FLOOR "" "" "BELOW;LIBRARIES" ${ARGN})

    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    set(tests ${sources})
    list(FILTER tests INCLUDE REGEX "Test\\.cpp$")
    list(FILTER sources EXCLUDE REGEX "(Test|/main)\\.cpp$")

    if(sources)
        add_library(${name} STATIC ${sources})
        target_link_libraries(${name} PUBLIC ${FLOOR_BELOW} ${FLOOR_LIBRARIES})
        precompile(${name} core <algorithm> <chrono> <cmath> <functional> <future> <map> <memory> <optional> <set> <span>
                   <string> <vector> <tinyxml.h>)
    else()
        add_library(${name} INTERFACE)
        target_link_libraries(${name} INTERFACE ${FLOOR_BELOW} ${FLOOR_LIBRARIES})
    endif()

    if(tests AND GTest_FOUND)
        add_executable(${name}_tests ${tests})
        target_link_libraries(${name}_tests PRIVATE ${name} GTest::gmock GTest::gtest_main)
        file(RELATIVE_PATH data ${CMAKE_SOURCE_DIR} ${ASSETS_BUILD}/data)    # so that every clone compiles the same
        target_compile_definitions(${name}_tests PRIVATE GAME_DATA="${data}")
        target_compile_options(${name}_tests PRIVATE -O0 -U_FORTIFY_SOURCE)    # twice as fast to build, and as fast to run
        set_target_properties(${name}_tests PROPERTIES UNITY_BUILD_BATCH_SIZE 8)    # whoever changes one waits for few
        precompile(${name}_tests core_tests <gmock/gmock.h>)
        gtest_discover_tests(${name}_tests NO_PRETTY_VALUES DISCOVERY_MODE PRE_TEST
                             WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} PROPERTIES LABELS ${name})
    endif()
endfunction()
