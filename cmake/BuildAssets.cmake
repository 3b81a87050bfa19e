# Makes or refreshes the data folder with the project in assets/.
set(source ${CMAKE_CURRENT_LIST_DIR}/../assets)
file(LOCK ${BUILD}.lock)    # ./play and ./check may run side by side
if(NOT EXISTS ${BUILD}/build.ninja)
    execute_process(COMMAND ${CMAKE_COMMAND} -G Ninja -S ${source} -B ${BUILD} -DCMAKE_BUILD_TYPE=Release
                    OUTPUT_QUIET COMMAND_ERROR_IS_FATAL ANY)
endif()
set(ENV{NINJA_STATUS} "Pictures and sounds [%f/%t] ")
execute_process(COMMAND ninja WORKING_DIRECTORY ${BUILD} COMMAND_ERROR_IS_FATAL ANY)
# What is left of a source that has gone would hide that something still asks for it, and an empty folder would be a
# language.
execute_process(COMMAND ninja -t cleandead WORKING_DIRECTORY ${BUILD} OUTPUT_QUIET COMMAND_ERROR_IS_FATAL ANY)
execute_process(COMMAND find data -type d -empty -delete WORKING_DIRECTORY ${BUILD} COMMAND_ERROR_IS_FATAL ANY)
