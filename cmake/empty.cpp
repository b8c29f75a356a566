// Used for libraries of fixtures without sources, as CMake requires one.
