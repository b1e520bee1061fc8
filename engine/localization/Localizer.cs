using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Linq;
using Stage.Assets;

namespace Stage.Localization;

/// <summary>The selected language, and texts in it by table and id.</summary>
public sealed class Localizer
{
    private readonly AssetLibrary _assets;
    private readonly Dictionary<(string Table, Locale? Locale), AssetHandle<StringTable>> _tables = [];
    private readonly HashSet<string> _preloaded = [];
    private readonly Dictionary<(string Table, Locale? Locale), IReadOnlyList<AssetCatalog>> _broken = [];
    private readonly LocaleSettings _none = new(), _builtIn = new() { Locales = [Locale.BuiltIn()] };
    private AssetHandle<LocaleSettings>? _settings;
    private Locale? _selected;

    internal Localizer(Engine engine)
    {
        _assets = engine.Assets;
        engine.AddStartup(async () => await Initialize());
    }

    /// <summary>Raised after the texts have changed their language.</summary>
    public event Action<Locale>? SelectedChanged;

    public bool IsInitialized => _settings is { IsDone: true };

    /// <summary>In the order of the settings; empty until they are read.</summary>
    public IReadOnlyList<Locale> Locales => Settings.Locales;

    /// <summary>
    /// The first locale in the language of the player's system, or else the first of all, until another is chosen. Null until
    /// the settings are read.
    /// </summary>
    [DisallowNull]
    public Locale? Selected
    {
        get => _selected ??= Locales.FirstOrDefault(SpeaksLikeTheSystem) ?? First;
        set
        {
            if (value == Selected) return;
            _selected = value;
            foreach (string table in _preloaded) LoadTable(table, SourceOf(value));
            Guarded.Raise(SelectedChanged, value);
        }
    }

    /// <summary>How the selected locale writes numbers and dates.</summary>
    public CultureInfo Culture => Selected?.Culture ?? CultureInfo.InvariantCulture;

    private LocaleSettings Settings =>
        !IsInitialized ? _none
        : _settings!.Result is { HasLanguage: true } settings ? settings
        : _builtIn;

    /// <summary>The one that all others translate.</summary>
    private Locale? First => Locales.FirstOrDefault(locale => !locale.Pseudo);

    /// <summary>
    /// Reads the settings. The engine does so before its first scene wakes. Where there are none, or they can't be read, the program
    /// has one locale: "en-US".
    /// </summary>
    public Operation Initialize()
    {
        if (_settings is not null) return _settings;
        _settings = _assets.Load<LocaleSettings>(LocaleSettings.Address);
        _settings.Completed += load =>
        {
            if (load.Result is { HasLanguage: false }) Log.Error($"{LocaleSettings.Address}: there is no locale.");
            else if (load.Error is { } error && _assets.Find(LocaleSettings.Address) is not null) Log.Error(error.Message);
        };
        return _settings;
    }

    /// <summary>Reads the settings without waiting for another frame.</summary>
    public void InitializeNow()
    {
        Initialize();
        _settings!.Wait();
    }

    /// <summary>Adds a locale that only some runs of the program have, such as a pseudo-locale for developers.</summary>
    public void Add(Locale locale)
    {
        InitializeNow();
        locale.WhenRead();
        Settings.Locales.Add(locale);
    }

    public Locale? Find(string code) => Locales.FirstOrDefault(locale => locale.Code == code);

    /// <summary>
    /// Loads a table for the selected locale, and again for each one that is selected later. A table that isn't there ends as failed.
    /// </summary>
    public Operation<StringTable> Preload(string table)
    {
        if (!IsInitialized) InitializeNow();
        _preloaded.Add(table);
        return LoadTable(table, SourceOf(Selected));
    }

    /// <summary>Loads a table for the first locale, which all others translate.</summary>
    public Operation<StringTable> PreloadFirst(string table) => LoadTable(table, First);

    /// <summary>Whether a table is there in the selected locale.</summary>
    public bool IsLoaded(string table) =>
        _tables.TryGetValue((table, SourceOf(Selected)), out AssetHandle<StringTable>? handle) && handle.Status == OperationStatus.Succeeded;

    public void Release(string table)
    {
        _preloaded.Remove(table);
        foreach (Locale locale in Locales)
        {
            if (_tables.Remove((table, locale), out AssetHandle<StringTable>? handle)) handle.Release();
        }
    }

    /// <summary>The ids of a table: those of the first locale, which all others translate.</summary>
    public IReadOnlyCollection<string> Ids(string table) =>
        Read(table, First)?.Entries.Keys ?? (IReadOnlyCollection<string>)[];

    /// <summary>
    /// The text in the selected locale, or else in those that help out. Without arguments it is the stored text, untouched. A load
    /// that is still running is ended at once.
    /// </summary>
    public bool TryGetText(string table, string id, object?[]? arguments, [NotNullWhen(true)] out string? text)
    {
        if (!IsInitialized) InitializeNow();
        text = null;
        Locale? locale = SourceOf(Selected);
        for (int tries = Locales.Count; locale is not null && tries > 0; tries--)
        {
            if (Read(table, locale)?.Entries.TryGetValue(id, out text) == true)
            {
                text = Selected!.Transform(text);
                if (arguments is { Length: > 0 }) text = Placeholders.Fill(text, Culture, arguments, Settings.BadPlaceholder);
                return true;
            }

            locale = locale.Fallback is { } next ? Find(next) : null;
        }

        return false;
    }

    /// <inheritdoc cref="TryGetText"/>
    public string GetText(string table, string id, params object?[] arguments) =>
        TryGetText(table, id, arguments, out string? text) ? text : $"No translation found for '{id}' in {table}";

    /// <summary>
    /// Asked for in every frame, a table that doesn't exist or can't be read must cost little: a later catalog may bring it.
    /// </summary>
    private StringTable? Read(string table, Locale? locale)
    {
        if (_tables.TryGetValue((table, locale), out AssetHandle<StringTable>? handle) && handle.Status != OperationStatus.Failed)
            return handle.Result ?? handle.Wait();
        IReadOnlyList<AssetCatalog> catalogs = _assets.Catalogs;
        if (_broken.GetValueOrDefault((table, locale)) == catalogs || _assets.Find(AddressOf(table, locale)) is null) return null;
        handle = LoadTable(table, locale);
        if (handle.Wait() is { } read) return read;
        _broken[(table, locale)] = catalogs;
        Log.Error(handle.Error!.Message);
        return null;
    }

    private AssetHandle<StringTable> LoadTable(string table, Locale? locale)
    {
        if (_tables.TryGetValue((table, locale), out AssetHandle<StringTable>? handle) && handle.Status != OperationStatus.Failed)
            return handle;
        return _tables[(table, locale)] = _assets.Load<StringTable>(AddressOf(table, locale));
    }

    /// <summary>The locale whose tables it shows.</summary>
    private Locale? SourceOf(Locale? locale)
    {
        if (locale is not { Pseudo: true }) return locale;
        // In a loop, since a lambda would cost every lookup of a text some memory.
        foreach (Locale other in Locales)
        {
            if (!other.Pseudo && other.Code == locale.Fallback) return other;
        }

        return First;
    }

    private static string AddressOf(string table, Locale? locale) => $"{table}_{locale?.Code}";

    private static bool SpeaksLikeTheSystem(Locale locale) =>
        !locale.Pseudo && locale.Culture.TwoLetterISOLanguageName == CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
}
