# Makes the texts of all languages part of the program.
file(GLOB tables CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/resources/texts/*.tsv")
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${tables})
foreach(table ${tables})
  get_filename_component(locale "${table}" NAME_WLE)
  file(READ "${table}" text)
  string(APPEND entries "    {\"${locale}\", R\"tsv(${text})tsv\"},\n")
endforeach()
file(GENERATE OUTPUT "${CMAKE_BINARY_DIR}/TextTables.cpp" CONTENT
"#include \"Pelmora.Core.Application/Localization/TextTables.h\"

constexpr Pelmora::Core::Application::TextTable tables[]{
${entries}};
constinit const std::span<const Pelmora::Core::Application::TextTable> Pelmora::Core::Application::TextTables(tables);
")
target_sources(Pelmora.Core.Application PRIVATE "${CMAKE_BINARY_DIR}/TextTables.cpp")
