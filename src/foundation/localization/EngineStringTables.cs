/*
 * Passes the string table calls through to the localizer and turns the status of a load into a yes
 * or no answer.
 */
using System;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Stage.Localization;

namespace CV.Core;

/// <summary>The engine's string tables, as texts ask for them.</summary>
public sealed class EngineStringTables(Localizer localizer) : IStringTables
{
    public CultureInfo Culture => localizer.Culture;

    /// <summary>
    /// Any status but Succeeded answers false, upon which StringTableManager forgets the table.
    /// </summary>
    public void Load(string table, Action<bool> loaded) =>
        localizer.Preload(table).Completed += load => loaded(load.Status == Stage.OperationStatus.Succeeded);

    public void Release(string table) => localizer.Release(table);

    public bool TryGetText(string table, string id, object?[]? arguments, [NotNullWhen(true)] out string? text) =>
        localizer.TryGetText(table, id, arguments, out text);
}
