using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Stage.Content;

/// <summary>
/// Plain records as JSON, as other programs exchange them: the keys are the names of the public fields. Unknown keys are skipped, and
/// what is missing keeps what the constructor gives it. Text that isn't such JSON is an error.
/// </summary>
public static class RecordJson
{
    private static readonly JsonSerializerOptions _options = new()
    {
        IncludeFields = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepFields } },
    };

    public static T? Read<T>(string json) => JsonSerializer.Deserialize<T>(json, _options);

    public static string Write<T>(T record) => JsonSerializer.Serialize(record, _options);

    private static void KeepFields(JsonTypeInfo type)
    {
        for (int i = type.Properties.Count - 1; i >= 0; i--)
        {
            if (type.Properties[i].AttributeProvider is not FieldInfo) type.Properties.RemoveAt(i);
        }
    }
}
