// For builds with the address sanitizer.

#ifdef __SANITIZE_ADDRESS__
extern "C" {
const char* __asan_default_options();
const char* __asan_default_options()
{
    return "quarantine_size_mb=16:" // so much given back is watched: more costs a zone a quarter of its time
           "intercept_tls_get_addr=0"; // the search for leaks crashes when a library's thread-local data begins 16 bytes into a page
}

// Libraries that keep data to the end of the program, in ways that it takes for lost memory.
const char* __lsan_default_suppressions();
const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\n" // it refers to its data by distances, not by pointers
           "leak:libdbus\n"
           "leak:libvorbis\n"; // it does forget some, of damaged files
}
const char* __lsan_default_options();
const char* __lsan_default_options() { return "print_suppressions=0"; }
}
#endif
