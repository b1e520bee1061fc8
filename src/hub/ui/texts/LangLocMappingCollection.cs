using System;
using System.Collections.Generic;
using System.Linq;
using System.Text.RegularExpressions;
using System.Threading.Tasks;
using CV.Engine;
using CV.Hub.Core.Util;
using CV.Lyrra.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Localization;

namespace CV.Hub.Core.Managers.Localization;

/// <summary>Says in which of the program's languages a player from elsewhere reads.</summary>
public class LangLocMappingCollection : DataAsset
{
    public const string ConfigAddress = "hub/configs/LangLocMapping.asset";

    private static readonly PerHub<Task<LangLocMappingCollection?>> _loading = new(Begin);

    /// <summary>The first row that matches, and whose locale there is, counts.</summary>
    [Authored] private List<LangLocMappingEntry> _mappings = [];

    /// <summary>For players whom nothing else fits.</summary>
    [Authored] private string _defaultTargetLangLocCode = "";

    /// <summary>The collection, which is loaded once. Null where it can't be.</summary>
    public static Task<LangLocMappingCollection?> Load() => _loading.Current;

    /// <summary>The code of one of the program's locales; null where nothing fits.</summary>
    public string? MapUserLangLocCodeToLangLocCode(string? code) => MapUserLangLocCodeToLocale(code)?.Code;

    /// <inheritdoc cref="MapUserLangLocCodeToLangLocCode"/>
    public Locale? MapUserLangLocCodeToLocale(string? code)
    {
        if (string.IsNullOrEmpty(code))
        {
            Log.Info("LangLocMapping: sourceUserLangLocCode is null.");
            return null;
        }

        Locale? mapped = _mappings.Where(row => row.Match(code)).Select(row => GetLocaleFromString(row.TargetLangLocCode))
            .FirstOrDefault(found => found is not null);
        if (mapped is not null)
        {
            Log.Info($"LangLocMapping: {code} maps to {mapped}");
            return mapped;
        }

        if (GetLocaleFromString(code) is { } same) return same;
        if (_defaultTargetLangLocCode.Length == 0) return null;
        Log.Info($"LangLocMapping: no mappings found using {code} using default {_defaultTargetLangLocCode}");
        return GetLocaleFromString(_defaultTargetLangLocCode);
    }

    /// <summary>The code can be in upper or lower case.</summary>
    public static Locale? GetLocaleFromString(string code)
    {
        Localizer localizer = Stage.Engine.Current.Localizer;
        if (!localizer.IsInitialized) localizer.InitializeNow();
        return localizer.Locales.FirstOrDefault(locale => locale.Code.Equals(code, StringComparison.OrdinalIgnoreCase));
    }

    private static Task<LangLocMappingCollection?> Begin()
    {
        var loaded = new TaskCompletionSource<LangLocMappingCollection?>();
        AddressablesManager.LoadAssetAsync<LangLocMappingCollection>(ConfigAddress, handle => loaded.SetResult(handle.Result));
        return loaded.Task;
    }
}

/// <param name="UserLangLocCodePattern">A pattern that may match anywhere in the player's code.</param>
/// <param name="UseRegex">Without it the pattern is the code itself.</param>
/// <param name="Notes">For those who write the rows.</param>
[Authored]
public sealed record LangLocMappingEntry(string UserLangLocCodePattern, string TargetLangLocCode, bool UseRegex = true, string Notes = "")
{
    public bool Match(string code) => UseRegex
        ? ValidateRegexUtil.VerifyRegEx(UserLangLocCodePattern)
            && Regex.IsMatch(code, UserLangLocCodePattern, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)
        : code.Equals(UserLangLocCodePattern, StringComparison.OrdinalIgnoreCase);
}
