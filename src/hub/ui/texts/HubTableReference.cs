using System.Collections.Generic;
using System.Linq;
using CV.Engine;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Assets;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>Where the table of one language is.</summary>
[Authored]
public class HubTableReference
{
    public string localeCode = "";
    public string tableAddress = "";

    public bool IsValid => !string.IsNullOrEmpty(localeCode) && !string.IsNullOrEmpty(tableAddress);

    public override string ToString() => $"TableRef: {localeCode} @ {tableAddress}";
}

/// <summary>A table in several languages.</summary>
[Authored]
public class HubTableReferenceCollection
{
    private static readonly PerEngine<HubTableReferenceCollection> _stringTables = new(FindStringTables);

    public List<HubTableReference> tableRefs = [];

    /// <summary>The hub's own texts. A pseudo-locale shows those of the language that it helps to try.</summary>
    public static HubTableReferenceCollection StringTables => _stringTables.Current;

    public bool IsValid => tableRefs.Count > 0;

    /// <summary>The code has to be the same, letter by letter.</summary>
    public HubTableReference? GetByLocale(string? code) => tableRefs.Find(reference => reference.localeCode == code);

    /// <summary>Takes the place of an earlier one in the same language.</summary>
    public void Add(HubTableReference? reference)
    {
        if (reference is { IsValid: true }) Add(reference.localeCode, reference.tableAddress);
        else HubDebug.LogWarning("Trying to add invalid table reference.");
    }

    /// <inheritdoc cref="Add(HubTableReference?)"/>
    public void Add(string? localeCode, string? address)
    {
        if (string.IsNullOrEmpty(localeCode) || string.IsNullOrEmpty(address)) return;
        if (GetByLocale(localeCode) is { } known) known.tableAddress = address;
        else tableRefs.Add(new HubTableReference { localeCode = localeCode, tableAddress = address });
    }

    private static HubTableReferenceCollection FindStringTables()
    {
        Localizer localizer = Stage.Engine.Current.Localizer;
        if (!localizer.IsInitialized) localizer.InitializeNow();
        var tables = new HubTableReferenceCollection();
        string? first = localizer.Locales.FirstOrDefault(static locale => !locale.Pseudo)?.Code;
        foreach (Locale locale in localizer.Locales) tables.Add(locale.Code, $"HubStringTable_{(locale.Pseudo ? locale.Fallback ?? first : locale.Code)}");
        return tables;
    }
}

/// <summary>Loads each table once for all that show something of it. The tables of the selected language stay.</summary>
internal sealed class SharedTables
{
    private static readonly PerEngine<SharedTables> _shared = new(static () => new SharedTables());

    private readonly Dictionary<string, AssetHandle<DataAsset>> _loads = [];
    private string? _locale;

    /// <summary>Ends at once for a table that is there.</summary>
    public static void Load(string locale, string address, HubLocalizationEvent receiver)
    {
        // By then the receiver may be gone, or show another entry.
        _shared.Current.Find(locale, address).Completed += load =>
        {
            if (receiver.IsAlive) receiver.OnTableLoaded(load.Result, receiver.entryName);
        };
    }

    private AssetHandle<DataAsset> Find(string locale, string address)
    {
        if (_locale != locale)
        {
            // A load that still runs is given back once those who wait for it have got the table.
            foreach (AssetHandle<DataAsset> old in _loads.Values) old.Completed += static done => done.Release();
            _loads.Clear();
            _locale = locale;
        }

        if (_loads.TryGetValue(address, out AssetHandle<DataAsset>? load) && load is { IsValid: true, Status: not OperationStatus.Failed }) return load;
        return _loads[address] = AddressablesManager.LoadAssetAsync<DataAsset>(address);
    }
}
