using System;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Stage;

namespace CV.Core;

/// <summary>The string tables in use. The one loaded last answers first, also while it is still loading.</summary>
public class StringTableManager
{
    /// <summary>Replaced at every change: a lookup may end a load, whose callers load and unload others.</summary>
    private Table[] _loadedTables = [];

    public static StringTableManager Instance { get; } = new();

    /// <summary>Set once at program start. Without it no id has a text. Another one has loaded nothing yet.</summary>
    public IStringTables? Tables { get; set => (field, _loadedTables) = (value, []); }

    /// <summary>Culture of the selected locale, in which display texts are written.</summary>
    public CultureInfo Culture => Tables?.Culture ?? CultureInfo.InvariantCulture;

    /// <summary>
    /// Answers when the table can be used, or can't: then <paramref name="onFailed"/>, or <paramref name="onComplete"/> where none is
    /// given. A table that failed is forgotten, so that the next call tries again.
    /// </summary>
    public void LoadStringTable(string tableName, Action? onComplete, Action? onFailed = null)
    {
        Table? table = Find(tableName);
        bool isNew = table is null;
        if (table is null) _loadedTables = [table = new Table(tableName), .. _loadedTables];
        else Log.Info($"StringTableManager: Attempting to load a StringTable that has already been added ({tableName})");

        if (table.IsLoaded) onComplete?.Invoke();
        else table.Answer += loaded => (loaded ? onComplete : onFailed ?? onComplete)?.Invoke();

        if (!isNew) return;
        if (Tables is null) Finish(table, false);
        else Tables.Load(tableName, loaded => Finish(table, loaded));
    }

    /// <summary>Callers that still wait for the table are told that it failed.</summary>
    public void UnloadStringTable(string tableName)
    {
        if (Find(tableName) is not { } table)
        {
            Log.Info($"StringTableManager: Attempting to unload a StringTable that hasn't been loaded yet ({tableName})");
            return;
        }
        Tables?.Release(tableName);
        Finish(table, false);
    }

    public string GetLocalizedString(string id, object?[]? parameters = null) => TryGetText(id, parameters, out string? text)
        ? text
        : $"No translation found for string ID {id} in any loaded string tables";

    internal bool TryGetText(string id, object?[]? parameters, [NotNullWhen(true)] out string? text)
    {
        text = null;
        if (Tables is null) return false;
        foreach (Table table in _loadedTables)
        {
            if (Tables.TryGetText(table.Name, id, parameters is [] ? null : parameters, out text)) return true;
        }
        return false;
    }

    private Table? Find(string tableName) => Array.Find(_loadedTables, table => table.Name == tableName);

    /// <summary>A table that was unloaded meanwhile has answered already.</summary>
    private void Finish(Table table, bool loaded)
    {
        if (Array.IndexOf(_loadedTables, table) < 0) return;
        if (!loaded) _loadedTables = Array.FindAll(_loadedTables, other => other != table);
        table.IsLoaded = loaded;
        Action<bool>? answer = table.Answer;
        table.Answer = null;
        answer?.Invoke(loaded);
    }

    private sealed class Table(string name)
    {
        public readonly string Name = name;
        public bool IsLoaded;
        public Action<bool>? Answer;
    }
}
