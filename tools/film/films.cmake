# Films are templates in sample/film/, played and written down. That needs no more of the game than its figures.
add_executable(film tools/film/Main.cpp tools/film/Actor.cpp game/figure/BodyFaces.cpp)
target_link_libraries(film PRIVATE engine)
add_custom_target(films ALL
  COMMAND ${Python3_EXECUTABLE} ${CMAKE_SOURCE_DIR}/tools/film/films.py --program $<TARGET_FILE:film> --out ${CMAKE_SOURCE_DIR}/build/media
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)
add_dependencies(films film media)
