using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using CV.Core.CollectionPool;

namespace CV.Core;

/// <summary>How scripts read the members of any value, and how native code reads what scripts see.</summary>
public static partial class CVScriptInspectableExtensions
{
    public static IScriptInspectable AsScriptInspectable(this IScriptInspectable object_) => object_;

    /// <summary>
    /// The view of a value: itself, the one it hands out, that of what it gives, or the one that <see cref="ScriptInspectors"/> makes.
    /// </summary>
    public static IScriptInspectable? AsScriptInspectable(this object? object_) => object_ switch
    {
        null => null,
        IScriptInspectable inspectable => inspectable,
        IHasInspector owner when owner.GetInspector() is { } inspector => inspector,
        IGettable gettable when gettable.Get().AsScriptInspectable() is { } inspector => inspector,
        _ => ScriptInspectors.Get(object_),
    };

    /// <summary>False for a value that shows scripts nothing.</summary>
    public static bool ScriptTryGet(this object? value, object? key_, out object? result_)
    {
        result_ = null;
        return value.AsScriptInspectable() is { } inspectable && inspectable.ScriptTryGet(key_, out result_);
    }

    /// <summary>Null also for a member that isn't there.</summary>
    public static object? ScriptGet(this object? value, object? key_) => value.ScriptTryGet(key_, out object? result) ? result : null;

    /// <summary>False, and never an error, for a member that isn't there or doesn't convert.</summary>
    public static bool ScriptTryGetAs<T>(this object? value, object? key_, [MaybeNullWhen(false)] out T result_)
    {
        try
        {
            if (value.ScriptTryGet(key_, out object? member)) return ScriptConvert.TryConvert(member, out result_);
        }
        catch (Exception)
        {
            // Whatever a getter lets through counts as a member that can't be read.
        }
        result_ = default;
        return false;
    }

    [return: NotNullIfNotNull(nameof(default_))]
    public static T? ScriptGetOrDefault<T>(this object? value, object? key_, T? default_ = default) =>
        value.ScriptTryGetAs(key_, out T? result) ? result : default_;

    /// <summary>Follows a path of keys. The last member is converted; a path that breaks off gives the default.</summary>
    public static T? ScriptInspect<T>(this object? value, params ReadOnlySpan<object?> keys_) =>
        value.ScriptTryInspect(out T? result, keys_) ? result : default;

    public static bool ScriptTryInspect<T>(this object? value, [MaybeNullWhen(false)] out T result_, params ReadOnlySpan<object?> keys_)
    {
        result_ = default;
        if (keys_.IsEmpty) return false;
        foreach (object? key in keys_[..^1])
        {
            if (!value.ScriptTryGetAs(key, out IScriptInspectable? next) || next is null) return false;
            value = next;
        }
        return value.ScriptTryGetAs(keys_[^1], out result_);
    }

    /// <summary>Calls a member. Raises an error that names it when it can't be called or fails.</summary>
    public static object? ScriptInvoke(this object? value, string name_, params object?[] args_)
    {
        IScriptInvokable invokable = value.ScriptGetOrDefault<IScriptInvokable>(name_)
            ?? throw new InvalidOperationException($"Failed to get invokable '{name_}' from {value}");
        using Pool<List<string>>.Returner _ = ListPool<string>.Use(out List<string> errors);
        return invokable.TryInvoke(out object? result, errors, args_)
            ? result
            : throw new InvalidOperationException($"Error invoking {value}.{name_}:\n{errors.Join("\n")}");
    }

    /// <summary>False for a member that can't be set.</summary>
    public static bool ScriptSet(this object? value, string name_, object? newValue_)
    {
        ISettable? settable = value.ScriptGetOrDefault<ISettable>(name_);
        settable?.Set(newValue_);
        return settable is not null;
    }

    /// <summary>A new scope in front of this one, in which the names have these values.</summary>
    public static Context With(this IScriptInspectable? scope_, params ReadOnlySpan<(string Name, object? Value)> values_)
    {
        Context context = Context.Create(scope_);
        foreach ((string name, object? value) in values_) context.Set(name, value);
        return context;
    }

    /// <summary>The members that script dictionaries answer before they look at their own keys.</summary>
    public static bool ScriptTryGetKeyword(this IScriptDictionary? source, object? key, out object? result)
    {
        string? keyword = source is null ? null : key?.ToString();
        result = keyword switch
        {
            "any" => source!.GetCount() > 0,
            "count" => source!.GetCount(),
            "entries" => source!.GetScriptEntries(),
            "keys" => source!.GetScriptKeys(),
            "values" => source!.GetScriptValues(),
            "import" => new ScriptDictionaryImport(source),
            _ => null,
        };
        return result is not null;
    }
}
