# Draws the pictures and sounds of the game and packs them, with the plain files of a folder, into a bundle:
# content/<name>.bundle in the build.
function(house_bundle name folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/art/* ${CMAKE_SOURCE_DIR}/${folder}/*)
  set(files ${CMAKE_BINARY_DIR}/content/${name})
  add_custom_command(
    OUTPUT ${files}.bundle
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${files}
    COMMAND ${CMAKE_SOURCE_DIR}/content/art/make ${files}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/${folder} ${files}
    COMMAND pack ${files} ${files}.bundle
    DEPENDS ${sources} pack
    COMMENT "Drawing and packing ${name}.bundle")
  add_custom_target(${name}_bundle ALL DEPENDS ${files}.bundle)
endfunction()
