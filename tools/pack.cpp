// Builds the folder of a patch host from the content: pack CONTENT OUT

#include "assets/ContentPack.h"

#include <iostream>

int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "pack CONTENT OUT\n"
                     "  CONTENT  the folder with everything that clients download: content\n"
                     "  OUT      the folder for the web server; only what has changed is made anew\n";
        return 2;
    }
    try {
        packContent(arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
