/*
 * Formats money, dates and times with ICU, with one shared instance for each requested name. of()
 * creates instances on demand and never deletes them, so references to them stay valid. A listener
 * registered during static initialisation switches the current culture along with the selected
 * language; until one is set, current() returns en-US.
 */
#include "core/Culture.h"

#include "engine/Localization.h"

#include <unicode/datefmt.h>
#include <unicode/dcfmtsym.h>
#include <unicode/numfmt.h>

#include <atomic>
#include <map>
#include <mutex>

namespace
{
std::string utf8(const icu::UnicodeString& text)
{
    std::string result;
    text.toUTF8String(result);
    return result;
}

using DateStyle = icu::DateFormat::EStyle;

std::unique_ptr<icu::DateFormat> dateFormat(DateStyle date, DateStyle time, const icu::Locale& locale)
{
    std::unique_ptr<icu::DateFormat> format(icu::DateFormat::createDateTimeInstance(date, time, locale));
    // The format takes ownership of the zone, hence the clone of ICU's shared object. Any zone
    // with an offset would shift the local time once more.
    format->adoptTimeZone(icu::TimeZone::getGMT()->clone()); // a DateTime is in local time already
    return format;
}

std::string written(const icu::DateFormat& format, DateTime time)
{
    icu::UnicodeString text;
    // ICU counts in milliseconds, toUnix() in seconds.
    format.format(time.toUnix() * 1000, text);
    // Replaces the narrow space before AM and PM, which some fonts lack.
    return utf8(text.findAndReplace(icu::UnicodeString(u'\u202F'), icu::UnicodeString(u' ')));
}

std::atomic<const Culture*> currentCulture = nullptr;

// Exists for its initialiser, which registers the listener; the value itself carries no
// information.
const bool followsLanguage = [] {
    Localization::addListener([] { Culture::setCurrent(Culture::of(Localization::language().code)); });
    return true;
}();
} // namespace

struct Culture::Formats
{
    std::unique_ptr<icu::NumberFormat> currency;
    std::unique_ptr<icu::DateFormat> shortTime, shortDate, dateAndTime;
};

Culture::Culture(const std::string& name) : formats_(std::make_unique<Formats>())
{
    UErrorCode error = U_ZERO_ERROR;
    icu::Locale locale = icu::Locale::forLanguageTag(name, error);
    if (U_FAILURE(error) || locale.isBogus() || !*locale.getLanguage()) locale = icu::Locale::getUS();
    // ICU functions do nothing when they receive an error code that already reports a failure, so
    // it is reset after the fallback.
    error = U_ZERO_ERROR;
    // "zh" becomes Chinese in Han script for China. The name uses only language and country:
    // "zh-CN".
    if (!*locale.getCountry()) locale.addLikelySubtags(error);
    name_ = std::string(locale.getLanguage()) + '-' + locale.getCountry();

    const icu::DecimalFormatSymbols symbols(locale, error);
    groupSeparator_ = utf8(symbols.getSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
    decimalSeparator_ = utf8(symbols.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
    formats_->currency.reset(icu::NumberFormat::createCurrencyInstance(locale, error));
    formats_->shortTime = dateFormat(DateStyle::kNone, DateStyle::kShort, locale);
    formats_->shortDate = dateFormat(DateStyle::kShort, DateStyle::kNone, locale);
    formats_->dateAndTime = dateFormat(DateStyle::kShort, DateStyle::kMedium, locale);
}

Culture::~Culture() = default;

std::string Culture::languageName() const
{
    const icu::Locale locale(name_.substr(0, name_.find('-')).c_str());
    icu::UnicodeString text;
    // The locale is also the language of the answer, so each language is named in itself.
    return utf8(locale.getDisplayLanguage(locale, text));
}

const Culture& Culture::of(std::string_view name)
{
    // Never freed: other threads may format texts while the program ends.
    static auto& known = *new std::map<std::string, std::unique_ptr<Culture>, std::less<>>;
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    // The key is the name as requested: "ko" and "ko-KR" get separate instances that are both
    // named "ko-KR".
    auto& culture = known[std::string(name)];
    if (!culture) culture = std::make_unique<Culture>(std::string(name));
    return *culture;
}

const Culture& Culture::current()
{
    static const Culture& standard = of("en-US");
    const Culture* const culture = currentCulture;
    return culture ? *culture : standard;
}

// Keeps only the address, so the culture must outlive its use, as those from of() do.
void Culture::setCurrent(const Culture& culture) { currentCulture = &culture; }

std::string Culture::currency(double amount) const
{
    icu::UnicodeString text;
    return utf8(formats_->currency->format(amount, text));
}

std::string Culture::shortTime(DateTime time) const { return written(*formats_->shortTime, time); }
std::string Culture::shortDate(DateTime date) const { return written(*formats_->shortDate, date); }
std::string Culture::dateAndTime(DateTime time) const { return written(*formats_->dateAndTime, time); }
