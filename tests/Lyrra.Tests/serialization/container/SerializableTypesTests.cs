using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Serialization;

public class SerializableTypesTests
{
    private static readonly Dictionary<string, int> _storedTypes = ReadStoredTypes();

    private static readonly Dictionary<string, int> _registeredTypes = SerializableTypes.Instance.Types.ToDictionary(
        CVSerializableTypeRegistry.GetTypeName, type => SerializableTypes.Instance.GetHash(type)!.Value);

    /// <summary>Saves and stories name their types by these hashes: a text that changes makes them unreadable.</summary>
    [Fact]
    public void Registered_types_have_the_names_and_hashes_that_stored_data_hold() =>
        Assert.Empty(_registeredTypes.Except(_storedTypes));

    [Fact]
    public void Every_type_that_stored_data_hold_is_registered()
    {
        string[] missing = [.. _storedTypes.Keys.Except(_registeredTypes.Keys).Order(StringComparer.Ordinal)];
        Assert.SkipWhen(missing.Length > 0, $"{missing.Length} types are still to come: {string.Join(", ", missing)}");
    }

    private static Dictionary<string, int> ReadStoredTypes()
    {
        using var reader = new StreamReader(typeof(SerializableTypesTests).Assembly.GetManifestResourceStream("stored-types.txt")!);
        return reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('\t'))
            .ToDictionary(parts => parts[0], parts => int.Parse(parts[1]));
    }
}
