# Makes the folder `content` that games and servers have beside them, from the files in content/.
#
# VERBATIM quotes the paths for the shell. Without it, a build in a folder "R&D" would delete a folder "R"
# beside it.
set(content ${CMAKE_SOURCE_DIR}/content)
set(art ${CMAKE_SOURCE_DIR}/build/art)  # once for all presets
set(built ${CMAKE_BINARY_DIR}/content)

# Draws the pictures and skeletons, and makes the sounds. What didn't change isn't drawn again.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${content}/art/* ${content}/definitions/*)
add_custom_command(
  OUTPUT ${art}.drawn.json
  COMMAND flock ${art}.lock ${content}/art/make ${art}
  DEPENDS ${sources}
  COMMENT "Drawing the game"
  JOB_POOL by_memory
  VERBATIM)
add_custom_target(art DEPENDS ${art}.drawn.json)

# Packs what comes with the game: the plain files of content/program, and the art that they name.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${content}/program/*)
add_custom_command(
  OUTPUT ${built}/program.bundle
  COMMAND pack named ${built}/program.bundle ${content}/program ${art}
  DEPENDS ${sources} ${art}.drawn.json pack
  COMMENT "Packing program.bundle"
  VERBATIM)
add_custom_target(program_bundle ALL DEPENDS ${built}/program.bundle)
add_dependencies(program_bundle art)

# Packs what a game server offers below /resources: the plain files of content/resources, and the art.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${content}/resources/*)
add_custom_command(
  OUTPUT ${built}/resources/master/data.zip
  COMMAND ${CMAKE_COMMAND} -E rm -rf ${built}/resources
  COMMAND pack server ${built}/resources/master ${content}/resources ${art}
  DEPENDS ${sources} ${art}.drawn.json pack
  COMMENT "Packing the resources"
  VERBATIM)
add_custom_target(resources_folder ALL DEPENDS ${built}/resources/master/data.zip)
add_dependencies(resources_folder art)

# Copies the definitions, so that servers find everything in one folder.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${content}/definitions/*)
add_custom_command(
  OUTPUT ${built}/definitions.copied
  COMMAND ${CMAKE_COMMAND} -E rm -rf ${built}/definitions
  COMMAND ${CMAKE_COMMAND} -E copy_directory ${content}/definitions ${built}/definitions
  COMMAND ${CMAKE_COMMAND} -E touch ${built}/definitions.copied
  DEPENDS ${sources}
  VERBATIM)
add_custom_target(definitions_folder ALL DEPENDS ${built}/definitions.copied)

# Checks the templates. A mistake in one keeps all players out, so it ends the build. Only a program that knows all
# classes of components finds it.
add_custom_command(
  OUTPUT ${built}/templates.checked
  COMMAND check_templates ${built}/program.bundle ${built}/resources
  COMMAND ${CMAKE_COMMAND} -E touch ${built}/templates.checked
  DEPENDS ${built}/program.bundle ${built}/resources/master/data.zip check_templates
  COMMENT "Checking the templates"
  VERBATIM)
add_custom_target(templates_checked DEPENDS ${built}/templates.checked)
add_dependencies(templates_checked program_bundle resources_folder)

# Programs and tests that need these files.
add_dependencies(game_app program_bundle resources_folder definitions_folder templates_checked)
add_dependencies(server_app resources_folder definitions_folder templates_checked)
add_dependencies(ui_fixtures program_bundle)
target_compile_definitions(ui_fixtures PUBLIC PROGRAM_BUNDLE="${built}/program.bundle")
add_dependencies(catalogue_fixtures resources_folder)
target_compile_definitions(catalogue_fixtures PUBLIC RESOURCES="${built}/resources")
