using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Makes references to named values of a scope, or of any object whose members scripts can read. They keep the name and not the value:
/// <code>ScriptRef.Create(out ReadOnlyScriptRef&lt;long&gt; count, scope, "count");</code>
/// </summary>
public static class ScriptRef
{
    [Flags]
    public enum Options
    {
        None = 0,

        /// <summary>Reads again only after the value has told of a change, which a plain value never does.</summary>
        Cache = 1,
    }

    /// <summary>Lists and dictionaries are cached unless the options say otherwise, since they change in place.</summary>
    public static void Create<T>(
        out ReadOnlyScriptRef<T> reference, object? context, string name,
        Func<object?, T?>? typeConverter = null, Options? refOptions = null) =>
        reference = new ReadOnlyScriptRef<T>(new ScriptRefReader<T>(context, name, typeConverter, refOptions ?? InferOptions<T>()));

    /// <inheritdoc cref="Create{T}(out ReadOnlyScriptRef{T}, object?, string, Func{object?, T?}?, Options?)"/>
    public static void Create<T>(out ScriptRef<T> reference, object? context, string name, Options? refOptions = null) =>
        reference = new ScriptRef<T>(new ScriptRefReader<T>(context, name, null, refOptions ?? InferOptions<T>()));

    private static Options InferOptions<T>()
    {
        Type? definition = typeof(T).IsGenericType ? typeof(T).GetGenericTypeDefinition() : null;
        return definition == typeof(List<>) || definition == typeof(Dictionary<,>) ? Options.Cache : Options.None;
    }
}

public interface IReadOnlyScriptRef<out T>
{
    /// <summary>The default for a value that is missing or doesn't convert.</summary>
    T? Value { get; }

    /// <summary>The value as something to watch, where it is that.</summary>
    IBindable? AsBindable { get; }

    /// <summary>The value that scripts read under the name, not converted.</summary>
    object? RawValue { get; }
}

public interface IScriptRef<T> : IReadOnlyScriptRef<T>
{
    void SetValue(T? value);
}

public readonly struct ReadOnlyScriptRef<T>(IReadOnlyScriptRef<T> impl) : IReadOnlyScriptRef<T>
{
    public T? Value => impl.Value;

    public IBindable? AsBindable => impl.AsBindable;

    public object? RawValue => impl.RawValue;

    public static implicit operator T?(ReadOnlyScriptRef<T> reference) => reference.Value;
}

public sealed class ScriptRef<T>(IScriptRef<T> impl) : IReadOnlyScriptRef<T>
{
    public T? Value { get => impl.Value; set => impl.SetValue(value); }

    public IBindable? AsBindable => impl.AsBindable;

    public object? RawValue => impl.RawValue;

    public static implicit operator T?(ScriptRef<T> reference) => reference.Value;

    public static implicit operator ReadOnlyScriptRef<T>(ScriptRef<T> reference) => new(reference);
}
