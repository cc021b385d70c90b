# Most of a source's compile time goes into the headers and templates that its neighbours need, too. So the sources of
# one folder are compiled together, and a change in one folder never reshuffles another. Names that are private to a
# source must therefore differ from those of its neighbours.
set(sourcesInBatch 12)

# batches(RESULT SOURCE...): the files to compile in place of these sources, which are given relative to this folder.
function(batches result)
    set(names)
    foreach(source IN LISTS ARGN)
        cmake_path(GET source PARENT_PATH folder)
        string(MAKE_C_IDENTIFIER "${folder}_" room)
        if(NOT DEFINED count_${room})
            set(count_${room} 0)
        endif()
        math(EXPR number "${count_${room}} / ${sourcesInBatch} + 1")
        math(EXPR count_${room} "${count_${room}} + 1")
        list(APPEND names ${room}${number})
        string(APPEND text_${room}${number} "#include \"${source}\"\n")
    endforeach()
    list(REMOVE_DUPLICATES names)
    set(files)
    foreach(name IN LISTS names)
        file(CONFIGURE OUTPUT batches/${name}.cpp CONTENT "${text_${name}}")
        list(APPEND files ${CMAKE_CURRENT_BINARY_DIR}/batches/${name}.cpp)
    endforeach()
    set(${result} ${files} PARENT_SCOPE)
endfunction()

# sources_apart(RESULT [ONLY REGEX] [EXCEPT REGEX]): every source below this folder, so that a new file needs no line
# anywhere.
function(sources_apart result)
    cmake_parse_arguments(PARSE_ARGV 1 wanted "" "ONLY;EXCEPT" "")
    file(GLOB_RECURSE found CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.cpp)
    list(FILTER found EXCLUDE REGEX "(^|/)main\\.cpp$")
    if(wanted_ONLY)
        list(FILTER found INCLUDE REGEX "${wanted_ONLY}")
    endif()
    if(wanted_EXCEPT)
        list(FILTER found EXCLUDE REGEX "${wanted_EXCEPT}")
    endif()
    set(${result} ${found} PARENT_SCOPE)
endfunction()

# sources_here(...): the same, compiled together.
function(sources_here result)
    sources_apart(found ${ARGN})
    set(${result}_apart ${found} PARENT_SCOPE)
    if(FENWOBLE_BATCHES)
        batches(found ${found})
    endif()
    set(${result} ${found} PARENT_SCOPE)
endfunction()

# editors_know(TARGET PRECOMPILED SOURCE...): an editor looks up how a single source is compiled. What stands in batches
# is listed for it in a target that is never built.
function(editors_know target precompiled)
    if(NOT FENWOBLE_BATCHES)
        return()
    endif()
    add_library(${target}_apart OBJECT EXCLUDE_FROM_ALL ${ARGN})
    foreach(kind INCLUDE_DIRECTORIES COMPILE_DEFINITIONS LINK_LIBRARIES)
        get_target_property(value ${target} ${kind})
        if(value)
            set_target_properties(${target}_apart PROPERTIES ${kind} "${value}")
        endif()
    endforeach()
    target_precompile_headers(${target}_apart REUSE_FROM ${precompiled})
endfunction()
