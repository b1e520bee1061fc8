using CV.Engine;
using CV.Hub.Core.Util;
using Stage;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>Shows an entry of the hub's tables, in the player's language.</summary>
public abstract class HubLocalizationEvent : ScriptBehaviour
{
    public const string NoLocMessage = "No translation found";
    public const string InvalidTableOrEntryError = "Invalid localization table or entry";

    /// <summary>The table of each language. Empty for texts from <see cref="HubTableReferenceCollection.StringTables"/>.</summary>
    public HubTableReferenceCollection tableRefs = new();

    /// <summary>The key of the entry. Empty where the object chooses by itself what it shows.</summary>
    public string entryName = "";

    /// <summary>The language of the load that runs.</summary>
    private string? _loading;

    /// <summary>Tells the log about missing tables and entries.</summary>
    public static bool LogLocalizationWarnings { get; set; }

    public bool HasTableSet => Tables.IsValid;

    public bool HasKeySet => !string.IsNullOrEmpty(entryName);

    public bool HasDataSet => HasTableSet && HasKeySet;

    public string EntryName => entryName;

    protected virtual HubTableReferenceCollection Tables => tableRefs;

    /// <summary>Shows another entry.</summary>
    public void ManuallyLocalize(string? entryName)
    {
        this.entryName = entryName ?? "";
        Load(Stage.Engine.Current.Localizer.Selected?.Code);
    }

    /// <summary>While it runs, another language is refused; another entry is not.</summary>
    public void Load(string? localeCode)
    {
        if (!HasKeySet) return;
        if (string.IsNullOrEmpty(localeCode))
        {
            HubDebug.LogError("Invalid Locale Code", true);
            return;
        }

        if (_loading is not null)
        {
            if (_loading != localeCode) HubDebug.LogError("Loading in progress, ignoring locale change.", true);
            return;
        }

        if (Tables.GetByLocale(localeCode) is { IsValid: true } reference && AddressablesManager.Exists(reference.tableAddress))
        {
            _loading = localeCode;
            SharedTables.Load(localeCode, reference.tableAddress, this);
            return;
        }

        TableError(Tables.GetByLocale(localeCode)?.ToString(), entryName, localeCode);
        OnTableLoaded(null, entryName);
    }

    /// <summary>Takes an entry out of a table. Callers may have loaded the table themselves.</summary>
    public void OnTableLoaded(DataAsset? table, string? entryName)
    {
        _loading = null;
        HandleTableLoaded(table, entryName);
        LocalizationDone();
    }

    /// <summary>Tells all that the object lies in.</summary>
    public void LocalizationDone()
    {
        if (IsAlive) SceneObject.SendUp("SetDirty");
    }

    protected virtual void TableError(string? tableName, string? entryName, string? locale)
    {
        _loading = null;
        if (LogLocalizationWarnings) HubDebug.LogWarning($"{InvalidTableOrEntryError} : {tableName ?? "?"} {entryName ?? "?"} {locale ?? "?"}");
    }

    protected abstract void HandleTableLoaded(DataAsset? table, string? entryName);

    protected override void WhenStarted()
    {
        Localizer localizer = Stage.Engine.Current.Localizer;
        localizer.SelectedChanged += OnLocaleChange;
        if (localizer.Selected is { } locale) Load(locale.Code);
    }

    protected override void WhenDestroyed()
    {
        if (Stage.Engine.Running is { } engine) engine.Localizer.SelectedChanged -= OnLocaleChange;
    }

    /// <summary>A disabled one keeps what it shows.</summary>
    private void OnLocaleChange(Locale locale)
    {
        if (Enabled) Load(locale.Code);
    }
}
