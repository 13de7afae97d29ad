/*
 * Checks the shipped translations and the service that looks texts up in them. The first test and
 * the last one go through the catalogs themselves, for missing keys, leftover English and damaged
 * placeholders. The others apply a locale to a RuntimeLocalizationService and look at what Resolve
 * and its relatives return, including the ways back to English. The service keeps the applied
 * locale, so the order of calls within a test matters.
 */
#include <algorithm>
#include <ranges>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Platform.Base/Failure.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

TEST(Localization, EveryLanguageHasEveryText) {
    const auto& sources = PlayerTextCatalogs::EnglishSources();
    const auto& codes = PlayerSettingsSchema::DefaultSupportedLocales;
    for (const auto& [locale, catalog] : PlayerTextCatalogs::Translations()) {
        EXPECT_NE(std::ranges::find(codes, locale), codes.end()) << "PlayerSettingsSchema.h lacks " << locale;
        // Both directions are needed: the first loop finds texts that were never translated, the
        // second finds translations whose English source is gone.
        for (const auto& [key, source] : sources) EXPECT_TRUE(catalog.contains(key)) << locale << " lacks " << key;
        for (const auto& [key, text] : catalog) EXPECT_TRUE(sources.contains(key)) << locale << " has " << key;
    }
    auto texts = RuntimeLocalizationService::FromPlayerCatalog();
    for (const auto& locale : texts.SelectableLocales()) {
        texts.ApplyCommittedLocale(locale);
        EXPECT_FALSE(texts.EnglishFallbackActive()) << locale;
        EXPECT_EQ(texts.ContentLocale(), locale);
        for (const auto& [key, source] : sources) {
            SCOPED_TRACE(locale + "/" + key);
            const auto& text = texts.Resolve(key);
            // Resolve returns the key itself when it finds no text, so getting the key back means
            // that the text is missing.
            EXPECT_NE(text, key);
            // A backslash in the finished text is left over from an escape such as \n that was
            // written twice.
            EXPECT_EQ(text.find('\\'), std::string::npos) << text;
            EXPECT_EQ(std::ranges::count(text, '\n'), std::ranges::count(source, '\n')) << text;
            // Short words may be the same in two languages.
            if (locale != "en" && source.size() > 12) EXPECT_NE(text, source) << "is still English";
        }
    }
}

TEST(Localization, NamesEachLanguageInThatLanguage) {
    EXPECT_EQ(PlayerTextCatalogs::Autonym("en"), "English");
    EXPECT_EQ(PlayerTextCatalogs::Autonym("ja"), "日本語");
    EXPECT_EQ(PlayerTextCatalogs::Autonym("xx"), "xx");
}

TEST(Localization, FindsTextsInThePlayersLanguage) {
    auto texts = RuntimeLocalizationService::FromPlayerCatalog();
    EXPECT_EQ(texts.Resolve("settlement.shop"), "SHOP");
    EXPECT_EQ(texts.Resolve("shop.seller.thanks.hope-you-like-it"), "HOPE YOU\nLIKE IT");

    texts.ApplyCommittedLocale("fr");
    EXPECT_EQ(texts.Resolve("settlement.shop"), texts.Resolve("home.shop")) << "one text under two keys";
    EXPECT_NE(texts.Resolve("home.shop"), "SHOP");
    // The lookup goes by the exact English text. "Shop" differs from "SHOP" in case, so it isn't
    // found and comes back unchanged.
    EXPECT_EQ(texts.ResolveEnglishCopy("SHOP"), texts.Resolve("home.shop"));
    EXPECT_EQ(texts.ResolveEnglishCopy("Shop"), "Shop");
    EXPECT_EQ(texts.ResolveOrFallback("home.shop", "Store"), texts.Resolve("home.shop"));
    EXPECT_EQ(texts.ResolveOrFallback("no.such.text", "Store"), "Store");
    EXPECT_EQ(texts.Resolve(std::string("no.such.text.at") + ".all"), "no.such.text.at.all");

    // Locale codes are case-sensitive, and a refused one leaves the current locale in place.
    EXPECT_THROW(texts.ApplyCommittedLocale("EN"), Platform::ArgumentException);
    EXPECT_EQ(texts.CurrentLocale(), "fr");
    // U+3000 is the wide space of East Asian text, and a key made of it counts as blank.
    EXPECT_THROW(texts.Resolve("\u3000"), Platform::ArgumentException);
}

TEST(Localization, ChoosesTheClosestLanguageForAPlayer) {
    // The player's languages are tried in order: "nl" has no translation, so "de-AT" decides and
    // loses its region, before "fr" gets a turn. Chinese regions lead to a script, and a player
    // without a supported language gets English.
    const std::pair<std::vector<std::string>, std::string> players[] = {{{}, "en"}, {{"nl-NL"}, "en"},
        {{"nl", "de-AT", "fr"}, "de"}, {{"es-ES"}, "es-419"}, {{"pt"}, "pt-BR"}, {{"zh-SG"}, "zh-Hans"},
        {{"zh-HK"}, "zh-Hant"}};
    for (const auto& [languages, closest] : players) {
        auto texts = RuntimeLocalizationService::FromPlayerCatalog();
        texts.ApplyClosestLocale(languages);
        EXPECT_EQ(texts.CurrentLocale(), closest);
    }
}

TEST(Localization, FillsInPlaceholdersOrFallsBackToEnglish) {
    // These catalogs are incomplete on purpose. The constructor accepts them, since completeness
    // is checked by Validate, and so the fallbacks can be tested.
    const TextCatalogs translations{{"de",
                                        {{"cloud.location", "Tag {1}, Ort {0}"}, {"cloud.coins", "{0} von {1} Münzen"},
                                            {"named", "{gems} und {Coins}"}}},
        {"ja", {}}};
    RuntimeLocalizationService texts(translations);
    EXPECT_EQ(texts.ResolveFormatted("cloud.location", {"2", "31"}), "Location 2: Day 31");
    texts.ApplyCommittedLocale("de");
    // The numbers refer to the values and not to their places in the text, so a translation may
    // use them in another order.
    EXPECT_EQ(texts.ResolveFormatted("cloud.location", {"2", "31"}), "Tag 31, Ort 2");
    // The German text also wants {1}, but one value is given. The English text needs just {0}.
    EXPECT_EQ(texts.ResolveFormatted("cloud.coins", {"5"}), "Coins: 5")
        << "a text that wants too much gives way to English";
    EXPECT_EQ(texts.Resolve("named", {{"gems", "3"}, {"Coins", "40"}}), "3 und 40");
    // There is no German text for this key, and the English one can't be filled with a single
    // value either. Then no fallback is left.
    EXPECT_THROW(texts.ResolveFormatted("cloud.truck", {"5"}), Platform::FormatException);

    texts.ApplyCommittedLocale("ja");
    // "ja" stays the chosen locale, but its empty catalog means that the content is English.
    EXPECT_TRUE(texts.EnglishFallbackActive());
    EXPECT_EQ(texts.ContentLocale(), "en");
    EXPECT_EQ(texts.Resolve("home.shop"), "SHOP");
}

TEST(Localization, ReportsWhichTranslationIsInvalid) {
    // Puts one text into a copy of the real Korean translations and returns the message of
    // Validate, or "accepted". The copy is new for each call, so earlier changes don't affect the
    // answer. The key must exist in the Korean catalog, because the result of find is used
    // unchecked.
    const auto refusal = [](std::string_view key, std::string_view text) -> std::string {
        auto translations = PlayerTextCatalogs::Translations();
        translations.find("ko")->second.find(key)->second = text;
        try {
            PlayerTextCatalogs::Validate(PlayerTextCatalogs::EnglishSources(), translations);
            return "accepted";
        } catch (const Platform::InvalidOperationException& error) {
            return error.what();
        }
    };
    EXPECT_EQ(refusal("cloud.location", "{1} {0}"), "accepted");
    // The texts are blank, lack {1}, use {1} twice, or contain markup.
    for (const char* text : {"\u3000", "{0}", "{0} {1} {1}", "{0} {1} <b>"})
        EXPECT_EQ(refusal("cloud.location", text), "Invalid player translation: ko/cloud.location") << text;
    EXPECT_EQ(refusal("home.shop", "100 }"), "Invalid player translation format: ko/home.shop");

    auto translations = PlayerTextCatalogs::Translations();
    translations.find("ko")->second.clear();
    const auto& sources = PlayerTextCatalogs::EnglishSources();
    // With all Korean texts gone, the alphabetically first key is reported, so the message doesn't
    // depend on the order in which a catalog is stored.
    const auto firstKey = std::ranges::min(std::views::keys(sources));
    EXPECT_EQ(Platform::FailureOf([&] { PlayerTextCatalogs::Validate(sources, translations); }),
        "Invalid player translation: ko/" + firstKey);
    translations.erase("ja");
    EXPECT_THROW(PlayerTextCatalogs::Validate(PlayerTextCatalogs::EnglishSources(), translations),
        Platform::InvalidOperationException);
}

}  // namespace Pelmora::Core::Application
