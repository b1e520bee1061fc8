using System;
using System.Collections.Concurrent;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A scope in which the members of an enumeration are names, before all that it imports: as declared, in lower case and in snake_case.
/// </summary>
public class EnumContext : Context
{
    private static readonly ConcurrentDictionary<Type, DictionaryWrapper> _enumEntries_ = new();

    public EnumContext(Type enumType, params ReadOnlySpan<object?> imports)
    {
        Import(Get(enumType));
        foreach (object? import in imports) Import(import.AsScriptInspectable());
    }

    public static EnumContext Create<T>(params ReadOnlySpan<object?> imports) => new(typeof(T), imports);

    /// <summary>The names of an enumeration, and nothing else.</summary>
    public static IScriptInspectable Get(Type enumType_)
    {
        if (!enumType_.IsEnum) throw new InvalidOperationException("!enumType_.IsEnum");
        return _enumEntries_.GetOrAdd(enumType_, static type =>
        {
            var members = new Dictionary<string, object?>();
            foreach (string name in Enum.GetNames(type)) members[name] = Enum.Parse(type, name);
            return new DictionaryWrapper(members.WithScriptAliases(Alias.All));
        });
    }

    public static bool TryConvert(Type enumType, object? instance, out object? result)
    {
        result = null;
        return enumType.IsEnum && Get(enumType).ScriptTryGet(instance, out result);
    }

    /// <summary>Texts convert to the members that they name, and equal them.</summary>
    internal static void RegisterRules()
    {
        ScriptConvert.Register<string, TypeMap.Enum>(
            static (object? text, Type type, out object? result) => Get(type).ScriptTryGet(text, out result));
        ScriptMath.EqualTo.Register<string, TypeMap.Enum>(
            static (text, value) => ScriptConvert.TryConvert(text, value!.GetType(), out object? member) && member!.Equals(value),
            symmetric: true);
    }
}
