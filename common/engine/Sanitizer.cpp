// Default options of the address sanitizer.

#ifdef __SANITIZE_ADDRESS__
extern "C" {
const char* __asan_default_options();
const char* __asan_default_options()
{
    return "quarantine_size_mb=16:" // size of the quarantine for freed memory; a larger one slows zones down by a quarter
           "intercept_tls_get_addr=0"; // LeakSanitizer crashes when a library's thread-local data begins 16 bytes into a page
}

// Libraries that keep memory until the program ends, which looks like a leak.
const char* __lsan_default_suppressions();
const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\n" // refers to its data by offsets, not by pointers
           "leak:libdbus\n"
           "leak:libvorbis\n"; // leaks memory for damaged files
}
const char* __lsan_default_options();
const char* __lsan_default_options() { return "print_suppressions=0"; }
}
#endif
