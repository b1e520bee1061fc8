using System;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Stage.Localization;

namespace CV.Core;

/// <summary>The source of the texts in the selected locale.</summary>
public interface IStringTables
{
    /// <summary>Culture of the selected locale.</summary>
    CultureInfo Culture { get; }

    /// <summary>
    /// Loads a table for the selected locale. Answers once, on the main thread, whether it is there, or at least the first locale's;
    /// possibly inside the call.
    /// </summary>
    void Load(string table, Action<bool> loaded);

    void Release(string table);

    /// <summary>
    /// The text of an id, with positional arguments filled in; untouched without any. False without the table or the id. Finishes a
    /// running load by itself, without another frame.
    /// </summary>
    bool TryGetText(string table, string id, object?[]? arguments, [NotNullWhen(true)] out string? text);
}

/// <summary>The engine's string tables, as texts ask for them.</summary>
public sealed class EngineStringTables(Localizer localizer) : IStringTables
{
    public CultureInfo Culture => localizer.Culture;

    public void Load(string table, Action<bool> loaded) => localizer.Preload(table).Completed += selected =>
    {
        if (selected.Status == Stage.OperationStatus.Succeeded) loaded(true);
        else localizer.PreloadFirst(table).Completed += first => loaded(first.Status == Stage.OperationStatus.Succeeded);
    };

    public void Release(string table) => localizer.Release(table);

    public bool TryGetText(string table, string id, object?[]? arguments, [NotNullWhen(true)] out string? text) =>
        localizer.TryGetText(table, id, arguments, out text);
}
