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

    /// <summary>Saves and stories name their types by these hashes: a type that is renamed or left out makes them unreadable. New types have no data yet.</summary>
    [Fact]
    public void Types_in_stored_data_keep_their_names_and_hashes() => Assert.Empty(_storedTypes.Except(_registeredTypes));

    private static Dictionary<string, int> ReadStoredTypes()
    {
        using var reader = new StreamReader(typeof(SerializableTypesTests).Assembly.GetManifestResourceStream("stored-types.txt")!);
        return reader.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('\t'))
            .ToDictionary(parts => parts[0], parts => int.Parse(parts[1]));
    }
}
