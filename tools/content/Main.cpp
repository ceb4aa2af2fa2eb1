#include <cstdio>

#include "game/app/Engine.h"
#include "tools/content/ContentBuilder.h"

// content-builder [content [build/content]]: turns the content's text into what the game downloads.
int main(int count, char** arguments) {
    const std::filesystem::path content = count > 1 ? arguments[1] : "content";
    const std::filesystem::path output = count > 2 ? arguments[2] : "build/content";
    AddAllComponents();
    Faults faults;
    try {
        faults = BuildContent(content, output);
    } catch (const std::runtime_error& error) {  // of a file that can't be read or written
        faults = {error.what()};
    }
    for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
    return faults.empty() ? 0 : 1;
}
