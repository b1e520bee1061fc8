using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Reflection;

namespace CV.Ivra;

/// <summary>The names under which scripts and story sources know the definitions of a class.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ProtoNameAttribute(params string[] names) : Attribute
{
    private static readonly ConcurrentDictionary<Type, IReadOnlyList<string>> _names = new();

    public IReadOnlyList<string> Names { get; } = names;

    /// <summary>The names of a class itself, without those of its base class.</summary>
    public static IReadOnlyList<string> Of(Type type) =>
        _names.GetOrAdd(type, static type => type.GetCustomAttribute<ProtoNameAttribute>(inherit: false)?.Names ?? []);
}

public interface IScriptNameProvider
{
    /// <summary>The names under which scripts know the object.</summary>
    IReadOnlyList<string> ScriptNames { get; }
}
