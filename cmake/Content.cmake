# The program reads its content from the build folder: what artists and designers supply, and the fonts of the
# system's packages.
set(content ${PROJECT_BINARY_DIR}/content)
set(fonts
  opentype/dosis/Dosis-ExtraBold.otf
  truetype/dejavu/DejaVuSans-Bold.ttf
  truetype/lato/Lato-Bold.ttf
  truetype/noto/NotoColorEmoji.ttf)
list(TRANSFORM fonts PREPEND /usr/share/fonts/)
file(GLOB_RECURSE supplied CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/content/*)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${supplied} ${fonts})

file(REMOVE_RECURSE ${content})
file(COPY ${PROJECT_SOURCE_DIR}/content/ DESTINATION ${content})
file(COPY ${fonts} DESTINATION ${content}/fonts)
set_source_files_properties(src/engine/assets/ContentFolder.cpp PROPERTIES
  COMPILE_DEFINITIONS DEFAULT_CONTENT_FOLDER="${content}")
