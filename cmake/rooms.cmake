# One folder of src/ is one room: an object library made of all its .cpp files. All rooms are linked
# into one shared library, so that classes which only templates name are never dropped.
define_property(GLOBAL PROPERTY ROOMS BRIEF_DOCS "Names of all rooms")

function(add_room name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${name}/*.cpp)
  if(NOT sources)
    return()
  endif()
  string(REPLACE "/" "_" target room_${name})
  add_library(${target} OBJECT ${sources})
  target_include_directories(${target} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${target} PUBLIC ${ARGN})
  set_property(GLOBAL APPEND PROPERTY ROOMS ${target})
endfunction()
