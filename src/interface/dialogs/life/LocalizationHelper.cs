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
    public static void Localize(Component? component_)
    {
        if (component_ is null) return;
        foreach ((FieldInfo field, LocalizedTextAttribute text) in _fields.GetOrAdd(component_.GetType(), FindFields))
            LocalizeFieldValue(text, field.GetValue(component_));
    }

    /// <param name="value_">Something with a label on it or below it, something with a text of its own, or several of these.</param>
    public static void LocalizeFieldValue(LocalizedTextAttribute attribute_, object? value_)
    {
        switch (value_)
        {
            case null or string: break;
            case IEnumerable several:
                foreach (object? each in several) LocalizeFieldValue(attribute_, each);
                break;
            case Component component: GuiHelper.SetLabelText(component, attribute_); break;
            case SceneObject body: GuiHelper.SetLabelText(body, attribute_); break;
            default:
                Type type = value_.GetType();
                PropertyInfo? text = type.GetProperty("text", typeof(string)) is { CanWrite: true } lower ? lower : type.GetProperty("Text", typeof(string));
                if (text is { CanWrite: true }) text.SetValue(value_, attribute_.ToString());
                break;
        }
    }

    public static string? GetLocalizedString(string? id_, string? fallback_) => TryGetLocalizedString(id_, out string? text) ? text : fallback_;

    public static bool TryGetLocalizedString(string? id_, [NotNullWhen(true)] out string? text_)
    {
        bool isFound = TryFind(id_, out LocalizedString? found);
        text_ = isFound ? found?.ToString() ?? "" : null;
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
