using CV.Hub.Core.Util;
using Ormelle;

namespace CV.Hub.Core.Managers.Localization;

/// <summary>Decides which language the program speaks.</summary>
public static class LocalizationManager
{
    public const string DEFAULT_LANGUAGE_CODE = "en-US";

    /// <summary>As in "pt-BR".</summary>
    public static string? ConvertLocaleToLanguageCode(OrmelleSdk.Locale? locale)
    {
        if (locale is null) return null;
        if (locale is { language: { } language, country: { } country }) return $"{language.ToLowerInvariant()}-{country.ToUpperInvariant()}";
        HubDebug.Log($"Locale had a null language or country ({locale.language}, {locale.country}). Defaulting to: {DEFAULT_LANGUAGE_CODE}");
        return DEFAULT_LANGUAGE_CODE;
    }
}
