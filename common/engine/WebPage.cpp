#include "engine/WebPage.h"

#include "engine/Log.h"

bool isWebPage(const std::string& url)
{
    const bool is = url.starts_with("http://") || url.starts_with("https://");
    if (!is) Log::warning("Not a web address: " + url);
    return is;
}
