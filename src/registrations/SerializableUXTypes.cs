using CV.Core;
using CV.Hub.App;
using CV.Praxel;

/// <summary>The types of a user interface's root, in addition to all <see cref="SerializableTypes"/>.</summary>
public sealed class SerializableUXTypes : CVSerializableTypeRegistry
{
    public static SerializableUXTypes Instance { get; } = new();

    private SerializableUXTypes()
    {
        RegisterObjectType<GameUX>();
        RegisterObjectType<HubUX>();
        RegisterDictionaryType<object, object>();
        Import(SerializableTypes.Instance);
    }
}
