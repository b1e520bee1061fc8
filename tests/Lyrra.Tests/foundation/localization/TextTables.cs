using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Linq;
using CV.Core;

namespace Lyrra.Tests;

/// <summary>String tables that tests write down. Loads answer at once, or when the test says so.</summary>
internal sealed class TextTables(string culture = "en-US") : Dictionary<string, Dictionary<string, string>>, IStringTables
{
    private readonly List<(string Table, Action<bool> Loaded)> _loading = [];

    public CultureInfo Culture { get; } = CultureInfo.GetCultureInfo(culture);

    public bool Waits { get; init; }

    public List<string> Released { get; } = [];

    public void Load(string table, Action<bool> loaded)
    {
        if (Waits) _loading.Add((table, loaded));
        else loaded(ContainsKey(table));
    }

    public void FinishLoads()
    {
        foreach ((string table, Action<bool> loaded) in _loading.ToArray()) loaded(ContainsKey(table));
        _loading.Clear();
    }

    public void Release(string table) => Released.Add(table);

    public bool TryGetText(string table, string id, object?[]? arguments, [NotNullWhen(true)] out string? text)
    {
        text = null;
        if (!TryGetValue(table, out Dictionary<string, string>? texts) || !texts.TryGetValue(id, out text)) return false;
        if (arguments is not null) text = string.Format(Culture, text, arguments);
        return true;
    }
}
