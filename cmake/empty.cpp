// A library needs a source, also where there are no fixtures.
