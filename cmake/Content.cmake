# The content lies beside the program: what artists and designers supply, and links to the system's fonts.
set(content ${PROJECT_BINARY_DIR}/content)
set(fonts
  fonts/opentype/dosis/Dosis-ExtraBold.otf
  fonts/truetype/dejavu/DejaVuSans-Bold.ttf
  fonts/truetype/lato/Lato-Bold.ttf
  fonts/truetype/lohit-devanagari/Lohit-Devanagari.ttf
  fonts/truetype/noto/NotoColorEmoji.ttf
  fonts/truetype/tlwg/Loma-Bold.ttf
  fonts-droid-fallback/truetype/DroidSansFallback.ttf)
list(TRANSFORM fonts PREPEND /usr/share/)
file(GLOB_RECURSE supplied CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/content/*)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${supplied} ${fonts})

file(REMOVE_RECURSE ${content})
file(COPY ${PROJECT_SOURCE_DIR}/content/ DESTINATION ${content})
file(MAKE_DIRECTORY ${content}/fonts)
foreach(font ${fonts})
  if(NOT EXISTS ${font})
    message(FATAL_ERROR "${font} is missing")
  endif()
  get_filename_component(name ${font} NAME)
  file(CREATE_LINK ${font} ${content}/fonts/${name} SYMBOLIC)
endforeach()
