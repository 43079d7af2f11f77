# Every folder of src/ is a library of its own, and its tests and benchmarks are programs of their own.
#
# Others may include only what lies in the folder's public/, as "engine/time/clock.h" for
# src/engine/time/public/clock.h. Each library brings an include path that holds nothing but its own public/,
# so a header compiles only in folders that name the library as a need.

# file(GLOB ...), also for a checkout with brackets in its name, which would have a meaning in the pattern.
function(tamsic_glob kind result pattern)
  string(REPLACE "[" "[[]" pattern ${pattern})
  file(${kind} files ${ARGN} CONFIGURE_DEPENDS ${pattern})
  set(${result} ${files} PARENT_SCOPE)
endfunction()

# Headers that nearly every file includes, directly or not.
function(tamsic_precompile name)
  file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${PROJECT_BINARY_DIR}/${name}.cpp)
  target_precompile_headers(${name} PRIVATE ${ARGN})
endfunction()

# Every folder with sources stands in the CMakeLists.txt of its top folder, or it would be left out without a word, and
# its tests would never run. Those that need no line of their own are named in FREE.
function(tamsic_check_list kind)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "FREE")
  tamsic_glob(GLOB_RECURSE folders ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp RELATIVE ${CMAKE_CURRENT_SOURCE_DIR})
  list(TRANSFORM folders REPLACE "/[^/]*$" "")
  list(REMOVE_DUPLICATES folders)
  get_property(listed GLOBAL PROPERTY ${kind}.folders)
  list(REMOVE_ITEM folders ${listed} ${arg_FREE})
  if(folders)
    message(FATAL_ERROR "${CMAKE_CURRENT_SOURCE_DIR}/CMakeLists.txt has no ${kind}(...) for: ${folders}")
  endif()
endfunction()

# The names of folders as targets: engine/net is engine.net.
function(tamsic_target_names result)
  string(REPLACE "/" "." names "${ARGN}")
  set(${result} ${names} PARENT_SCOPE)
endfunction()

# Folders stand on those before them, and the folders within one top folder stand together. So the top folders have an
# order, and none can need one above it.
function(tamsic_check_place folder)
  foreach(need IN LISTS ARGN)
    tamsic_target_names(target ${need})
    if(NOT TARGET ${target})
      message(FATAL_ERROR "${folder} needs ${need}, which does not come before it.")
    endif()
  endforeach()
  string(REGEX REPLACE "/.*" "" top ${folder})
  get_property(tops GLOBAL PROPERTY TAMSIC_TOP_FOLDERS)
  list(FIND tops ${top} place)
  if(place EQUAL -1)
    set_property(GLOBAL PROPERTY TAMSIC_TOP_FOLDERS ${top} ${tops})
  elseif(place GREATER 0)
    message(FATAL_ERROR "${folder} stands apart from the other folders of ${top}/.")
  endif()
endfunction()

# tamsic_folder(engine/net NEEDS engine/loop engine/streams LIBRARIES CURL::libcurl)
#   NEEDS      folders before this one whose public headers it uses; whoever uses this folder may use them too
#   LIBRARIES  packages that only this folder's own sources see
function(tamsic_folder folder)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "NEEDS;LIBRARIES")
  set_property(GLOBAL APPEND PROPERTY tamsic_folder.folders ${folder})
  tamsic_check_place(${folder} ${arg_NEEDS})
  tamsic_target_names(name ${folder})
  tamsic_target_names(needs ${arg_NEEDS})
  set(source_dir ${PROJECT_SOURCE_DIR}/src/${folder})
  set(include_dir ${PROJECT_BINARY_DIR}/include/${name})
  get_filename_component(parent ${include_dir}/${folder} DIRECTORY)
  file(MAKE_DIRECTORY ${parent})
  file(CREATE_LINK ${source_dir}/public ${include_dir}/${folder} SYMBOLIC)

  tamsic_glob(GLOB sources ${source_dir}/*.cpp)
  list(REMOVE_ITEM sources ${source_dir}/main.cpp)
  if(sources)
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${include_dir})
    target_link_libraries(${name} PUBLIC ${needs} Threads::Threads PRIVATE ${arg_LIBRARIES})
    target_precompile_headers(${name} REUSE_FROM precompiled)
  else()
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${include_dir})
    target_link_libraries(${name} INTERFACE ${needs})
  endif()
endfunction()

# A program made from tests/engine/net/*.cpp or bench/engine/net/*.cpp, on the folder of the same name. It also sees the
# classes that folders keep to themselves, by their paths within src/.
#   NEEDS      further folders that only the program uses
#   LIBRARIES  further packages
function(tamsic_program kind folder)
  cmake_parse_arguments(PARSE_ARGV 2 arg "" "" "NEEDS;LIBRARIES")
  tamsic_target_names(name ${folder})
  tamsic_target_names(needs ${folder} ${arg_NEEDS})
  tamsic_glob(GLOB sources ${PROJECT_SOURCE_DIR}/${kind}/${folder}/*.cpp)
  add_executable(${kind}.${name} ${sources})
  target_link_libraries(${kind}.${name} PRIVATE ${needs} ${arg_LIBRARIES})
  target_include_directories(${kind}.${name} PRIVATE ${PROJECT_SOURCE_DIR}/${kind} ${PROJECT_SOURCE_DIR}/src)
endfunction()

# The tests of a folder.
#   THREADS  for code that crosses threads: its tests also run under the thread sanitiser
#   SHARDS   runs them in so many processes at once
function(tamsic_tests folder)
  cmake_parse_arguments(PARSE_ARGV 1 arg "THREADS" "SHARDS" "NEEDS;LIBRARIES")
  set_property(GLOBAL APPEND PROPERTY tamsic_tests.folders ${folder})
  if(TAMSIC_SANITISE STREQUAL "thread" AND NOT arg_THREADS)
    return()
  endif()
  tamsic_program(tests ${folder} NEEDS ${arg_NEEDS} LIBRARIES ${arg_LIBRARIES} GTest::gmock GTest::gtest_main)
  tamsic_target_names(name ${folder})
  target_precompile_headers(tests.${name} REUSE_FROM tests.precompiled)
  if(TAMSIC_SANITISE STREQUAL "thread")
    target_sources(tests.${name} PRIVATE ${PROJECT_SOURCE_DIR}/tests/support/thread_sanitiser.cpp)
    target_link_options(tests.${name} PRIVATE -Wl,--export-dynamic-symbol=__tsan_default_suppressions
                        -Wl,--wrap=__cxa_end_catch -Wl,--wrap=_ZNSt15__exception_ptr13exception_ptr10_M_releaseEv)
  elseif(TAMSIC_SANITISE)
    target_sources(tests.${name} PRIVATE ${PROJECT_SOURCE_DIR}/tests/support/leak_sanitiser.cpp)
    target_link_options(tests.${name} PRIVATE -Wl,--export-dynamic-symbol=__lsan_default_suppressions)
  endif()
  add_dependencies(checks tests.${name})
  if(NOT arg_SHARDS)
    add_test(NAME ${name} COMMAND tests.${name})
    return()
  endif()
  math(EXPR last "${arg_SHARDS} - 1")
  foreach(shard RANGE ${last})
    add_test(NAME ${name}.${shard} COMMAND tests.${name})
    set_tests_properties(${name}.${shard} PROPERTIES
      ENVIRONMENT "GTEST_TOTAL_SHARDS=${arg_SHARDS};GTEST_SHARD_INDEX=${shard}")
  endforeach()
endfunction()

# The benchmarks of a folder. Where there are tests, these run each of them for a moment, to see that it still works.
function(tamsic_benchmarks folder)
  cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "NEEDS;LIBRARIES")
  set_property(GLOBAL APPEND PROPERTY tamsic_benchmarks.folders ${folder})
  tamsic_program(bench ${folder} NEEDS ${arg_NEEDS} LIBRARIES ${arg_LIBRARIES} benchmark::benchmark_main)
  tamsic_target_names(name ${folder})
  target_include_directories(bench.${name} PRIVATE ${PROJECT_SOURCE_DIR}/tests)
  if(TAMSIC_TESTS)
    add_test(NAME bench.${name} COMMAND bench.${name})
    set_tests_properties(bench.${name} PROPERTIES ENVIRONMENT BENCHMARK_MIN_TIME=0 TIMEOUT 300)
  endif()
endfunction()

# Puts the texts of files into a library, as `std::span<const std::string_view> function()`.
function(tamsic_embed target namespace function pattern)
  tamsic_glob(GLOB files ${pattern})
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${files})
  foreach(file IN LISTS files)
    file(READ ${file} text)
    string(APPEND texts "R\"text(${text})text\",\n")
  endforeach()
  file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/${function}.cpp @ONLY CONTENT [[
#include <span>
#include <string_view>
namespace @namespace@ {
std::span<const std::string_view> @function@() {
  static constexpr std::string_view texts[] = {@texts@};
  return texts;
}
}]])
  target_sources(${target} PRIVATE ${PROJECT_BINARY_DIR}/${function}.cpp)
endfunction()

# Puts the message classes of a folder's Protocol Buffers schemas into a library, whose own sources include them as
# "name.pb.h".
function(tamsic_messages target source_dir)
  tamsic_glob(GLOB schemas ${source_dir}/*.proto)
  set(output_dir ${PROJECT_BINARY_DIR}/messages)
  file(MAKE_DIRECTORY ${output_dir})
  foreach(schema IN LISTS schemas)
    get_filename_component(name ${schema} NAME_WE)
    list(APPEND outputs ${output_dir}/${name}.pb.cc ${output_dir}/${name}.pb.h)
  endforeach()
  add_custom_command(OUTPUT ${outputs} DEPENDS ${schemas} VERBATIM
    COMMAND protobuf::protoc --proto_path=${source_dir} --cpp_out=${output_dir} ${schemas})
  set_source_files_properties(${outputs} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
  target_sources(${target} PRIVATE ${outputs})
  target_include_directories(${target} SYSTEM PRIVATE ${output_dir})
endfunction()
