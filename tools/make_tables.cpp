// Builds the game tables from the rows in content/tables: make_tables CONTENT DATABASE TEXTS

#include "tables/ContentTables.h"

#include <iostream>

// Expects three arguments, hands them to makeTables() for the whole job, and turns the outcome
// into an exit status: 2 for a wrong call, 1 with the message for an exception, 0 for success.
int main(int count, char** arguments)
{
    if (count != 4) {
        std::cerr << "make_tables CONTENT DATABASE TEXTS\n"
                     "  CONTENT   the folder with the rows: content/tables\n"
                     "  DATABASE  the file to make: Table.db\n"
                     "  TEXTS     the file to make with the texts of the rows in every language\n";
        return 2;
    }
    try {
        makeTables(arguments[1], arguments[2], arguments[3]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
