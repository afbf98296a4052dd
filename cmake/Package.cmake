# What players get: the program with all that belongs beside it in a folder of its own, and a link in `bin`.
# scripts/package makes a Debian package of it.
include(GNUInstallDirs)
set(folder ${CMAKE_INSTALL_LIBDIR}/board-game)
install(TARGETS program webpage DESTINATION ${folder})
install(DIRECTORY ${content} DESTINATION ${folder})
set(link ${PROJECT_BINARY_DIR}/CMakeFiles/board-game)
file(CREATE_LINK ../${folder}/program ${link} SYMBOLIC)
install(FILES ${link} DESTINATION ${CMAKE_INSTALL_BINDIR})
install(FILES cmake/board-game.desktop DESTINATION ${CMAKE_INSTALL_DATADIR}/applications)
install(FILES content/pictures/app_icon.png RENAME board-game.png
  DESTINATION ${CMAKE_INSTALL_DATADIR}/pixmaps)

set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME board-game)
set(CPACK_PACKAGE_FILE_NAME board-game)
set(CPACK_PACKAGE_CONTACT "Board Game maintainers")
set(CPACK_STRIP_FILES ON)
set(CPACK_DEBIAN_COMPRESSION_TYPE xz)
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
set(CPACK_DEBIAN_PACKAGE_DEPENDS "ca-certificates, fonts-dejavu-core, fonts-dosis, fonts-droid-fallback, \
fonts-lato, fonts-lohit-deva, fonts-noto-color-emoji, fonts-tlwg-loma-ttf, xdg-utils")
include(CPack)
