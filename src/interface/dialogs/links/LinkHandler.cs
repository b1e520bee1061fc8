using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Numerics;
using System.Reflection;
using CV.Core;
using CV.Ivra;
using Stage.Device;

namespace CV.Praxel;

/// <summary>Follows links: to a named effect, to a web page, or to a dialog, which the link can set up.</summary>
public static class LinkHandler
{
    /// <summary>Between the elements of a value.</summary>
    public const char DELIM_CHAR = ',';

    /// <summary>In the entries of a dictionary.</summary>
    public const char KEYVAL_DELIM_CHAR = ':';

    private static readonly Dictionary<Type, Func<IEnumerable<string>, object>> _vectors = new()
    {
        [typeof(Vector2)] = static parts => new Vector2(Numbers(parts, 2)),
        [typeof(Vector3)] = static parts => new Vector3(Numbers(parts, 3)),
        [typeof(Vector4)] = static parts => new Vector4(Numbers(parts, 4)),
    };

    public static void FollowLink(string? text) => FollowLink(new LinkURI(text));

    /// <summary>Runs an effect, opens a page in the browser or leads to a dialog. A link that leads nowhere is dropped.</summary>
    public static void FollowLink(LinkURI? link)
    {
        if (link is not { Valid: true }) return;
        switch (link.Scheme)
        {
            case "cvml": ExecuteCVML(link); break;
            case "http" or "https": Application.OpenLink(link.OriginalString); break;
            case "dialog" or "": UIManager.Instance?.LinkToDialog(link); break;
        }
    }

    /// <summary>Runs an effect of the session. It knows the options as true, and the values as texts.</summary>
    public static void ExecuteCVML(LinkURI link)
    {
        if (GameManager.UX is not { } ux || ux.GetNamedEffect(link.Link) is not { } effect) return;
        var arguments = new Dictionary<string, object?>();
        foreach (string option in link.Options) arguments[option] = true;
        foreach ((string name, LinkURI.LinkParam param) in link.Params) arguments[name] = param.Value;
        effect.Execute(ux.Context, arguments);
    }

    /// <summary>Null for a type that is no setup state.</summary>
    public static SetupStateBase? CreateSetupState(Type? setupStateType, LinkURI link)
    {
        if (setupStateType?.IsAssignableTo(typeof(SetupStateBase)) != true || Create(setupStateType) is not { } state) return null;
        if (!link.Valid) return state;
        foreach (string option in link.Options) SetOption(state, option);
        foreach ((string name, LinkURI.LinkParam param) in link.Params) SetParam(state, name, param);
        return state;
    }

    /// <summary>False where nothing takes the name.</summary>
    public static bool SetOption(object? obj, string? name) =>
        obj is not null && name is not null && LinkTargets.TrySetOption(obj, name);

    /// <inheritdoc cref="SetOption"/>
    public static bool SetParam(object? obj, string? name, LinkURI.LinkParam param) =>
        obj is not null && name is not null && LinkTargets.TrySetValue(obj, name, type => EvaluateParam(type, param));

    /// <summary>The parameter's text as a value of a type. Text that can't be read gives the default.</summary>
    public static object? EvaluateParam(Type type, LinkURI.LinkParam param)
    {
        if (TryGetReader(type, out Func<string, object?>? read)) return read(param.Value);
        if (_vectors.TryGetValue(type, out Func<IEnumerable<string>, object>? makeVector)) return makeVector(param.AsEnumerable(DELIM_CHAR));
        if (type.IsArray || type.IsGenericType && type.GetGenericArguments().Length == 1)
        {
            Type element = type.GetElementType() ?? type.GetGenericArguments()[0], list = typeof(List<>).MakeGenericType(element);
            if (type.IsArray ? type.GetArrayRank() == 1 : type.IsAssignableFrom(list))
            {
                var elements = (IList)Activator.CreateInstance(list)!;
                foreach (object? each in ReadElements(element, param)) elements.Add(each);
                return type.IsArray ? list.GetMethod("ToArray")!.Invoke(elements, null) : elements;
            }
        }

        if (type.IsGenericType && type.GetGenericArguments() is [Type key, Type value] && !type.IsValueType
            && typeof(Dictionary<,>).MakeGenericType(key, value) is var kind && type.IsAssignableFrom(kind))
        {
            var entries = (IDictionary)Activator.CreateInstance(kind)!;
            foreach ((object? name, object? each) in ReadEntries(key, value, param))
            {
                if (name is not null) entries[name] = each;
            }

            return entries;
        }

        return DefaultOf(type);
    }

    /// <summary>By the type's own factory, where it has one.</summary>
    private static SetupStateBase? Create(Type type)
    {
        MethodInfo? factory = type.GetMethod("CreateDefault", BindingFlags.Public | BindingFlags.Static, []);
        return (factory?.ReturnType == type ? factory.Invoke(null, null) : null) as SetupStateBase
            ?? (type is { IsAbstract: false } && type.GetConstructor([]) is not null ? (SetupStateBase?)Activator.CreateInstance(type) : null);
    }

    /// <summary>For single values, which can also be elements of others.</summary>
    private static bool TryGetReader(Type type, [NotNullWhen(true)] out Func<string, object?>? read)
    {
        Type own = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsAssignableFrom(typeof(string))) read = static text => text;
        // Links name no other types than those of dialogs.
        else if (type == typeof(Type)) read = static text => UIManager.DialogTypesContext.TryGet(text, out object? found) ? found as Type : null;
        else if (type == typeof(LocalizedString)) read = static text => GameProtoData.LocString(text);
        else if (own.IsPrimitive || own.IsEnum) read = text => ReflectionExt.TryParse(own, text, out object? value) ? value : DefaultOf(type);
        else read = null;
        return read is not null;
    }

    private static IEnumerable<object?> ReadElements(Type type, LinkURI.LinkParam param)
    {
        if (TryGetReader(type, out Func<string, object?>? read)) return param.AsEnumerable(DELIM_CHAR).Select(read);
        if (!type.IsGenericType || type.GetGenericTypeDefinition() != typeof(KeyValuePair<,>)) return [];
        return ReadEntries(type.GetGenericArguments()[0], type.GetGenericArguments()[1], param)
            .Select(entry => Activator.CreateInstance(type, entry.Key, entry.Value));
    }

    private static IEnumerable<(object? Key, object? Value)> ReadEntries(Type key, Type value, LinkURI.LinkParam param) =>
        TryGetReader(key, out Func<string, object?>? readKey) && TryGetReader(value, out Func<string, object?>? readValue)
            ? param.AsDictionaryEntries(KEYVAL_DELIM_CHAR, DELIM_CHAR).Select(entry => (readKey(entry.Key), readValue(entry.Value)))
            : [];

    /// <summary>From the first part on that is no number, all are 0.</summary>
    private static float[] Numbers(IEnumerable<string> parts, int count)
    {
        var numbers = new float[count];
        int i = 0;
        foreach (string part in parts.Take(count))
        {
            if (!float.TryParse(part, out numbers[i++])) break;
        }

        return numbers;
    }

    private static object? DefaultOf(Type type) => type.IsValueType ? Activator.CreateInstance(type) : null;
}
