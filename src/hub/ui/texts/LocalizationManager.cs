using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using CV.Core;
using CV.Hub.App;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Util;
using Ormelle;
using Stage;
using Stage.Localization;

namespace CV.Hub.Core.Managers.Localization;

using Task = System.Threading.Tasks.Task;

/// <summary>Decides which language the program speaks: the player's own choice, or else that of the platform's profile.</summary>
public class LocalizationManager : Manager<LocalizationManager>
{
    public const string DEFAULT_LANGUAGE_CODE = "en-US";

    /// <summary>The names as players read them, by code, in the order of the settings.</summary>
    private static readonly OrderedDictionary<string, string> _languages = new()
    {
        ["en-US"] = "English",
        ["es-ES"] = "Español (ES)",
        ["es-MX"] = "Español (LA)",
        ["fr-FR"] = "Français",
        ["de-DE"] = "Deutsch",
        ["it-IT"] = "Italiano",
        ["pt-BR"] = "Português (BR)",
    };

    private Task _switch = Task.CompletedTask;

    public LocalizationManager() => ManagerType = ManagerTypes.Localization;

    /// <summary>Null until it is known who plays.</summary>
    public string? LanguageCode { get; private set; }

    /// <summary>The language that the player reads now: until it is known who plays, that of the start.</summary>
    public static string? PresentCode => Instance?.LanguageCode ?? HubManager.Session?.CurrentLanguage;

    public override async void Initialize(Action<bool>? onInitialized)
    {
        base.Initialize(onInitialized);
        _ = LangLocMappingCollection.Load();
        await Stage.Engine.Current.Localizer.Initialize();
        Initialized = true;
        onInitialized?.Invoke(true);
    }

    public override void OnEvent(IEventScope?[] scopes, CV.Core.Event happened)
    {
        switch (happened)
        {
            case ProfileChangeEvent change:
                SetLanguageCode(ConvertLocaleToLanguageCode(change.Locale));
                break;
            case PlayerLoadedEvent { Player.LanguageCode: { Length: > 0 } code }:
                if (code != LanguageCode || !_switch.IsCompleted) SetLanguageCode(code);
                break;
            case PlayerLoadedEvent:
                ManagerLog("HandlePlayerLoadedEvent: PlayerLoadedEvent Language is null or empty.");
                Announce();
                break;
        }
    }

    /// <summary>Switches to the language that suits the code. That takes until the first one is known.</summary>
    public void SetLanguageCode(string? languageCode) => _switch = Switch(languageCode);

    /// <summary>Changes the language for a player who has chosen another one. The player's record follows.</summary>
    /// <param name="language">One of <see cref="GetSupportedLanguages"/>.</param>
    public void UpdateLanguageCode(string? language)
    {
        if (_languages.FirstOrDefault(pair => pair.Value == language).Key is not { } code)
        {
            ManagerLog($"Unsupported language: {language}", LogKind.Warning);
            return;
        }

        SetLanguageCode(code);
        Announce();
    }

    /// <summary>The language's name as players read it.</summary>
    public string GetLanguage() => _languages[LanguageCode ?? DEFAULT_LANGUAGE_CODE];

    public IReadOnlyList<string> GetSupportedLanguages() => _languages.Values;

    public bool VerifyLanguageCodeSupport(string? languageCode)
    {
        if (!string.IsNullOrEmpty(languageCode) && _languages.ContainsKey(languageCode)) return true;
        ManagerLog($"No support for languageCode: {languageCode}", LogKind.Warning);
        return false;
    }

    /// <summary>The code in the form "pt-BR".</summary>
    public static string? ConvertLocaleToLanguageCode(OrmelleSdk.Locale? locale)
    {
        if (locale is null) return null;
        if (locale is { language: { } language, country: { } country }) return $"{language.ToLowerInvariant()}-{country.ToUpperInvariant()}";
        HubDebug.Log($"Locale had a null language or country ({locale.language}, {locale.country}). Defaulting to: {DEFAULT_LANGUAGE_CODE}");
        return DEFAULT_LANGUAGE_CODE;
    }

    /// <summary>The program's language for a profile: its own, that of its home country, or that of the player's system.</summary>
    public string DeriveLanguageCode(OrmelleSdk.Locale? locale)
    {
        string? code = ConvertLocaleToLanguageCode(locale);
        if (VerifyLanguageCodeSupport(code)) return code!;
        code = CoerceLanguageCode(code);
        if (!VerifyLanguageCodeSupport(code)) code = CultureInfo.CurrentUICulture.IetfLanguageTag;
        if (VerifyLanguageCodeSupport(code)) return code!;
        ManagerLog($"Unsupported cultureInfo languageCode: {code}. Defaulting to {DEFAULT_LANGUAGE_CODE}", LogKind.Warning);
        return DEFAULT_LANGUAGE_CODE;
    }

    /// <summary>Takes the language for the country, as in "fr-FR" for "fr-CA".</summary>
    public string? CoerceLanguageCode(string? languageCode)
    {
        if (GetCultureInfo(languageCode) is not { TwoLetterISOLanguageName: { } language }) return null;
        string coerced = $"{language.ToLowerInvariant()}-{language.ToUpperInvariant()}";
        ManagerLog($"Coerced languageCode from {languageCode} to {coerced}");
        return coerced;
    }

    public OrmelleSdk.Locale? ConvertLanguageCodeToLocale(string? languageCode) => GetCultureInfo(languageCode) is not { } culture ? null : new()
    {
        language = culture.TwoLetterISOLanguageName.ToLowerInvariant(),
        country = new RegionInfo(CultureInfo.CreateSpecificCulture(culture.Name).Name).TwoLetterISORegionName.ToUpperInvariant(),
    };

    public CultureInfo? GetCultureInfo(string? languageCode)
    {
        try
        {
            if (!string.IsNullOrEmpty(languageCode)) return CultureInfo.GetCultureInfo(languageCode, predefinedOnly: true);
        }
        catch (CultureNotFoundException)
        {
            // Codes come from outside.
        }

        ManagerLog($"No culture info for: {languageCode}", LogKind.Warning);
        return null;
    }

    private async Task Switch(string? languageCode)
    {
        // Without the mapping a code stands for itself.
        string? code = await LangLocMappingCollection.Load() is { } mapping ? mapping.MapUserLangLocCodeToLangLocCode(languageCode) : languageCode;
        // The next hub has its own.
        if (Instance != this) return;
        if (!VerifyLanguageCodeSupport(code))
        {
            ManagerLog($"No support for languageCode: {code}. Defaulting to {DEFAULT_LANGUAGE_CODE}", LogKind.Warning);
            code = DEFAULT_LANGUAGE_CODE;
        }

        LanguageCode = code;
        if (LangLocMappingCollection.GetLocaleFromString(code!) is { } locale) Stage.Engine.Current.Localizer.Selected = locale;
    }

    /// <summary>Tells of the new language after the switch: before that, the old language would be saved.</summary>
    private async void Announce()
    {
        await _switch;
        if (Instance == this) Publish(new LanguageChangeEvent(LanguageCode ?? DEFAULT_LANGUAGE_CODE));
    }
}
