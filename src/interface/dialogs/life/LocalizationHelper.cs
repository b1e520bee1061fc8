using System;
using System.Collections;
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Reflection;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>Texts of the loaded content.</summary>
public static class LocalizationHelper
{
    private const BindingFlags AnyInstance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Kept, since each attribute that is made listens to changes of the content from then on.</summary>
    private static readonly ConcurrentDictionary<Type, (FieldInfo Field, LocalizedTextAttribute Text)[]> _fields = new();

    /// <summary>Fills the fields that are marked with a text.</summary>
    public static void Localize(Component? component)
    {
        if (component is null) return;
        foreach ((FieldInfo field, LocalizedTextAttribute text) in _fields.GetOrAdd(component.GetType(), FindFields))
            LocalizeFieldValue(text, field.GetValue(component));
    }

    /// <param name="value">Something with a label on it or below it, something with a text of its own, or several of these.</param>
    public static void LocalizeFieldValue(LocalizedTextAttribute attribute, object? value)
    {
        switch (value)
        {
            case null or string: break;
            case IEnumerable several:
                foreach (object? each in several) LocalizeFieldValue(attribute, each);
                break;
            case Component component: GuiHelper.SetLabelText(component, attribute); break;
            case SceneObject body: GuiHelper.SetLabelText(body, attribute); break;
            default:
                Type type = value.GetType();
                PropertyInfo? text = type.GetProperty("text", typeof(string)) is { CanWrite: true } lower ? lower : type.GetProperty("Text", typeof(string));
                if (text is { CanWrite: true }) text.SetValue(value, attribute.ToString());
                break;
        }
    }

    public static string? GetLocalizedString(string? id, string? fallback) => TryGetLocalizedString(id, out string? text) ? text : fallback;

    public static bool TryGetLocalizedString(string? id, [NotNullWhen(true)] out string? text)
    {
        bool isFound = TryFind(id, out LocalizedString? found);
        text = isFound ? found?.ToString() ?? "" : null;
        return isFound;
    }

    internal static bool TryFind(string? id, out LocalizedString? found)
    {
        found = null;
        return !string.IsNullOrEmpty(id) && GameProtoData.LoadedData?.Strings?.TryGetValue(id, out found) == true;
    }

    private static (FieldInfo, LocalizedTextAttribute)[] FindFields(Type type) =>
    [
        .. from field in type.GetFields(AnyInstance)
           let text = field.GetCustomAttribute<LocalizedTextAttribute>()
           where text is not null
           select (field, text),
    ];
}
