// For builds with the address sanitizer: libraries that keep data to the end of the program, in ways that it takes
// for lost memory.

#ifdef __SANITIZE_ADDRESS__
extern "C" {
const char* __lsan_default_suppressions();
const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\n" // it refers to its data by distances, not by pointers
           "leak:libdbus\n";
}
const char* __lsan_default_options();
const char* __lsan_default_options() { return "print_suppressions=0"; }
}
#endif
