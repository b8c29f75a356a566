# VERBATIM quotes the paths for the shell. Without it, a build in a folder "R&D" would delete a folder "R"
# beside it.

# Draws the pictures, skeletons and sounds of the game into build/art, once for all presets. What didn't
# change isn't drawn again.
set(art ${CMAKE_SOURCE_DIR}/build/art)
file(GLOB_RECURSE art_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/art/*
     ${CMAKE_SOURCE_DIR}/content/definitions/*)
add_custom_command(
  OUTPUT ${art}.drawn.json
  COMMAND flock ${art}.lock ${CMAKE_SOURCE_DIR}/content/art/make ${art}
  DEPENDS ${art_sources}
  COMMENT "Drawing the game"
  JOB_POOL by_memory
  VERBATIM)
add_custom_target(art DEPENDS ${art}.drawn.json)

# arena_bundle(<name> <folder>): packs the plain files of a folder, and the art that they name, into
# content/<name>.bundle in the build folder.
function(arena_bundle name folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*)
  set(bundle ${CMAKE_BINARY_DIR}/content/${name}.bundle)
  add_custom_command(
    OUTPUT ${bundle}
    COMMAND pack named ${bundle} ${CMAKE_SOURCE_DIR}/${folder} ${art}
    DEPENDS ${sources} ${art}.drawn.json pack
    COMMENT "Packing ${name}.bundle"
    VERBATIM)
  add_custom_target(${name}_bundle ALL DEPENDS ${bundle})
  add_dependencies(${name}_bundle art)
endfunction()

# arena_resources(<folder>): packs the art and the plain files of a folder into content/resources in the build
# folder. A game server offers them below /resources.
function(arena_resources folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*)
  set(resources ${CMAKE_BINARY_DIR}/content/resources)
  add_custom_command(
    OUTPUT ${resources}/master/data.zip
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${resources}
    COMMAND pack server ${resources}/master ${CMAKE_SOURCE_DIR}/${folder} ${art}
    DEPENDS ${sources} ${art}.drawn.json pack
    COMMENT "Packing the resources"
    VERBATIM)
  add_custom_target(resources_folder ALL DEPENDS ${resources}/master/data.zip)
  add_dependencies(resources_folder art)
endfunction()

# arena_definitions(<folder>): the definitions for the game's own server, in content/definitions in the build.
function(arena_definitions folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*)
  set(copy ${CMAKE_BINARY_DIR}/content/definitions)
  add_custom_command(
    OUTPUT ${copy}.copied
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${copy}
    COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/${folder} ${copy}
    COMMAND ${CMAKE_COMMAND} -E touch ${copy}.copied
    DEPENDS ${sources}
    VERBATIM)
  add_custom_target(definitions_folder ALL DEPENDS ${copy}.copied)
endfunction()

# arena_check_templates(): a mistake in a template keeps all players out, so it ends the build. Only a program
# that knows all classes of components finds it.
function(arena_check_templates)
  set(content ${CMAKE_BINARY_DIR}/content)
  add_custom_command(
    OUTPUT ${content}/templates.checked
    COMMAND check_templates ${content}/program.bundle ${content}/resources
    COMMAND ${CMAKE_COMMAND} -E touch ${content}/templates.checked
    DEPENDS ${content}/program.bundle ${content}/resources/master/data.zip check_templates
    COMMENT "Checking the templates"
    VERBATIM)
  add_custom_target(templates_checked DEPENDS ${content}/templates.checked)
  add_dependencies(templates_checked program_bundle resources_folder)
endfunction()
