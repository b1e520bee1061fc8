using System;
using System.Collections.Generic;
using System.Text.Json;

namespace Stage.Content;

/// <summary>
/// How single values are written in data files, by type. Numbers, texts, enumerations, plain structs, lists, dictionaries, records,
/// events and references need no entry: they follow from the type of the field.
/// </summary>
public sealed class ValueKinds
{
    private readonly Dictionary<Type, Func<JsonElement, object>> _kinds = [];

    /// <summary>What the function throws is logged as a mistake in the file. It may run in any thread.</summary>
    public void Add<T>(Func<JsonElement, T> read) where T : notnull => _kinds[typeof(T)] = json => read(json);
}
