# Draws the pictures, skeletons and sounds of the game: content/art in the build. What didn't change isn't
# drawn again.
set(art ${CMAKE_BINARY_DIR}/content/art)
file(GLOB_RECURSE art_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/art/*
     ${CMAKE_SOURCE_DIR}/content/definitions/*)
add_custom_command(
  OUTPUT ${art}.drawn.json
  COMMAND ${CMAKE_SOURCE_DIR}/content/art/make ${art}
  DEPENDS ${art_sources}
  COMMENT "Drawing the game")
add_custom_target(art DEPENDS ${art}.drawn.json)

# Packs them with the plain files of a folder into a bundle: content/<name>.bundle in the build.
function(house_bundle name folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*)
  set(files ${CMAKE_BINARY_DIR}/content/${name})
  add_custom_command(
    OUTPUT ${files}.bundle
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${files}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${art} ${files}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/${folder} ${files}
    COMMAND pack ${files} ${files}.bundle
    DEPENDS ${sources} ${art}.drawn.json pack
    COMMENT "Packing ${name}.bundle")
  add_custom_target(${name}_bundle ALL DEPENDS ${files}.bundle)
  add_dependencies(${name}_bundle art)
endfunction()
