using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using Any = CV.Core.TypeMap.Any;
using Null = CV.Core.TypeMap.Null;

namespace CV.Core;

/// <summary>
/// How scripts convert collections, values behind values, and anything to texts or lists. Types add the rules of their own.
/// </summary>
internal static class ConversionRules
{
    public static void Register()
    {
        ScriptConvert.Register(typeof(IDictionary), typeof(Dictionary<,>), ToDictionary);
        ScriptConvert.Register<IList, IList>(ToCollection);
        ScriptConvert.Register(typeof(IList), typeof(IList<>), ToList);
        ScriptConvert.Register<IEnumerable, IList>(ToCollection);
        ScriptConvert.Register(typeof(IEnumerable), typeof(IEnumerable<>), ToList);
        ScriptConvert.Register<IGettable, Any>(FromGettable);
        ScriptConvert.Register<Delegate, IScriptInvokable>(static function => ScriptFunction.Create(function));

        ScriptConvert.Register<Null, Any>(NullToDefault);
        ScriptConvert.Register(typeof(Any), typeof(Nullable<>), ToNullable);
        ScriptConvert.Register<Any, IScriptInspectable>(ToInspectable, TypeMatch.Exact, TypeMatch.Exact);
        ScriptConvert.Register<Any, string>(ToText);
        ScriptConvert.Register<Any, IList>(ToCollectionOfOne);
        ScriptConvert.Register(typeof(Any), typeof(KeyValuePair<,>), ToKeyValuePair);
        ScriptConvert.Register<Any, Any>(ToPlatformType);
    }

    private static bool ToDictionary(object? value, Type type, out object? result)
    {
        result = null;
        Type[] types = type.GetGenericArguments();
        var dictionary = (IDictionary)Activator.CreateInstance(type)!;
        foreach (DictionaryEntry entry in (IDictionary)value!)
        {
            if (!ScriptConvert.Apply(entry.Key, types[0], out object? key)) return false;
            if (!ScriptConvert.Apply(entry.Value, types[1], out object? item)) return false;
            dictionary.Add(key!, item);
        }
        result = dictionary;
        return true;
    }

    /// <summary>An array, or any other collection that takes elements one by one.</summary>
    private static bool ToCollection(object? value, Type type, out object? result)
    {
        result = null;
        Type? elementType = type.GetElementType() ?? (type.IsGenericType ? type.GetGenericArguments()[0] : null);
        // A value that is also a sequence of its items may give what is asked for.
        if (elementType is null) return value is IGettable && FromGettable(value, type, out result);

        var elements = new List<object?>(value is ICollection collection ? collection.Count : 0);
        foreach (object? item in (IEnumerable)value!)
        {
            if (!ScriptConvert.Apply(item, elementType, out object? element)) return false;
            elements.Add(element);
        }

        var list = (IList)(type.IsArray ? Array.CreateInstance(elementType, elements.Count) : Activator.CreateInstance(type)!);
        for (int i = 0; i < elements.Count; i++)
        {
            if (type.IsArray) list[i] = elements[i];
            else list.Add(elements[i]);
        }
        result = list;
        return true;
    }

    private static bool ToCollectionOfOne(object? value, Type type, out object? result) =>
        ToCollection(new[] { value }, type, out result);

    private static bool ToList(object? value, Type type, out object? result) =>
        ScriptConvert.Apply(value, typeof(List<>).MakeGenericType(type.GetGenericArguments()), out result);

    private static bool FromGettable(object? value, Type type, out object? result) =>
        ScriptConvert.Apply(((IGettable)value!).Get(), type, out result);

    private static bool NullToDefault(object? value, Type type, out object? result)
    {
        result = type.IsValueType && Nullable.GetUnderlyingType(type) is null ? RuntimeHelpers.GetUninitializedObject(type) : null;
        return true;
    }

    private static bool ToNullable(object? value, Type type, out object? result) =>
        ScriptConvert.Apply(value, Nullable.GetUnderlyingType(type)!, out result);

    private static bool ToInspectable(object? value, Type type, out object? result)
    {
        result = value.AsScriptInspectable();
        return result is not null;
    }

    private static bool ToText(object? value, Type type, out object? result)
    {
        result = value is IFormattable formattable ? formattable.ToString(null, CultureInfo.InvariantCulture) : value!.ToString();
        return true;
    }

    private static bool ToKeyValuePair(object? value, Type type, out object? result)
    {
        result = null;
        PropertyInfo? keyProperty = value!.GetType().GetProperty("Key"), valueProperty = value.GetType().GetProperty("Value");
        if (keyProperty is null || valueProperty is null) return false;
        Type[] types = type.GetGenericArguments();
        if (!ScriptConvert.Apply(keyProperty.GetValue(value), types[0], out object? key)) return false;
        if (!ScriptConvert.Apply(valueProperty.GetValue(value), types[1], out object? item)) return false;
        result = Activator.CreateInstance(type, key, item);
        return true;
    }

    /// <summary>Conversions of the platform itself, between truth values, characters, numbers, dates and texts.</summary>
    private static bool ToPlatformType(object? value, Type type, out object? result)
    {
        result = null;
        TypeCode code = Type.GetTypeCode(type);
        // The platform raises for all others.
        if (value is not IConvertible || type.IsEnum || code == TypeCode.Object) return false;
        if (value is string text)
        {
            result = code switch
            {
                TypeCode.Boolean => bool.TryParse(text, out bool flag) ? Boxed.Of(flag) : null,
                TypeCode.Char => text.Length == 1 ? text[0] : null,
                TypeCode.DateTime => DateTime.TryParse(text, CultureInfo.InvariantCulture, out DateTime date) ? date : null,
                _ => null,
            };
            return result is not null;
        }
        try
        {
            result = Convert.ChangeType(value, type, CultureInfo.InvariantCulture);
            return true;
        }
        catch (Exception error) when (error is InvalidCastException or OverflowException)
        {
            return false;
        }
    }
}
