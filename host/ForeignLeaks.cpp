// Keeps the leak check of sanitized builds to our own memory.
#ifdef __SANITIZE_ADDRESS__

// A driver that was unloaded can't be named any more, and so not be told from us.
extern "C" int dlclose(void*) {
    return 0;
}

// What libraries under the window keep until the process ends.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libdbus-1.so\n";
}
extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0";
}

#endif
