using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;

namespace CV.Core;

/// <summary>
/// A native method that scripts can call. Arguments are converted to the types of its parameters, and every error becomes a message.
/// An optional parameter without an argument gets the default that was given here, else its type's zero value: not the one that
/// the method declares.
/// </summary>
public sealed class ScriptFunction : IScriptInvokable
{
    private const BindingFlags Instance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
    private const BindingFlags Static = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly NativeMethod? _method;
    private readonly object?[] _defaultParams;
    private readonly string? _name;

    internal ScriptFunction(object? target, NativeMethod method, object?[]? defaultParams, bool evaluateArgs, bool staticEvaluate)
    {
        Target = target;
        _method = method;
        _defaultParams = method.FitDefaults(defaultParams);
        EvaluateArgs = evaluateArgs;
        StaticEvaluate = staticEvaluate;
    }

    private ScriptFunction(object target, string name)
    {
        Target = target;
        _name = name;
        _defaultParams = [];
        EvaluateArgs = true;
    }

    public string Name => _name ?? Info!.Name;

    /// <summary>Null for a function that looks its method up at every call.</summary>
    public MethodInfo? Info => _method?.Info;

    public object? Target { get; }

    public bool EvaluateArgs { get; }

    /// <summary>Stored only: nothing here depends on it.</summary>
    public bool StaticEvaluate { get; }

    public static ScriptFunction Create(
        object? target, MethodInfo info_, object?[]? defaultParams = null, bool evaluateArgs = true, bool staticEvaluate = true)
    {
        ArgumentNullException.ThrowIfNull(info_);
        return new ScriptFunction(target, new NativeMethod(info_), defaultParams, evaluateArgs, staticEvaluate);
    }

    /// <summary>The instance method of that name; there must be only one.</summary>
    public static ScriptFunction Create(
        object target_, string methodName, object?[]? defaultArgs = null, bool evaluateArgs = true, bool staticEvaluate = true)
    {
        ArgumentNullException.ThrowIfNull(target_);
        MethodInfo info = target_.GetType().GetMethod(methodName, Instance) ?? throw new InvalidOperationException(
            $"MethodInfo not found: {target_.GetTypeDeclarationName(false)}.{methodName}");
        return Create(target_, info, defaultArgs, evaluateArgs, staticEvaluate);
    }

    /// <summary>The static method of that name, which the class itself must declare.</summary>
    public static ScriptFunction Create<T>(
        string methodName, object?[]? defaultParams = null, bool evaluateArgs = true, bool staticEvaluate = true)
    {
        MethodInfo? info = typeof(T).GetMethod(methodName, Static);
        if (info is null) Console.WriteLine($"{methodName} does not exist on {typeof(T).FullName}");
        return Create(null, info!, defaultParams, evaluateArgs, staticEvaluate);
    }

    /// <summary>Any method as C# names it: <c>ScriptFunction.Create(Math.Add)</c>.</summary>
    public static ScriptFunction Create(
        Delegate call, object?[]? defaultParams = null, bool evaluateArgs = true, bool staticEvaluate = true) =>
        // The target of an extension method is its first argument, which only the delegate itself can add.
        call.Method.IsStatic && call.Target is not null
            ? Create(call, nameof(Action.Invoke), defaultParams, evaluateArgs, staticEvaluate)
            : Create(call.Target, call.Method, defaultParams, evaluateArgs, staticEvaluate);

    /// <summary>A function that looks its method up at every call, by the types of the arguments, which it passes on unconverted.</summary>
    public static ScriptFunction CreateDynamic(object target_, string methodName_)
    {
        ArgumentNullException.ThrowIfNull(target_);
        if (string.IsNullOrEmpty(methodName_)) throw new ArgumentException(nameof(methodName_));
        MethodInfo? info = target_.GetType().GetMethods(Instance)
            .FirstOrDefault(method => string.Equals(method.Name, methodName_, StringComparison.OrdinalIgnoreCase));
        return new ScriptFunction(target_, info?.Name ?? throw new ArgumentException($"Method {methodName_} not found!"));
    }

    public bool TryInvoke(out object? result, List<string>? errors, object?[] args) => TryInvoke(out result, errors, args.AsSpan());

    /// <summary>Calls the function with arguments that stand on the stack.</summary>
    internal bool TryInvoke(out object? result, List<string>? errors, ReadOnlySpan<object?> args)
    {
        try
        {
            result = _method is not null
                ? _method.Invoke(Target, args, _defaultParams)
                : Target!.GetType().InvokeMember(
                    _name!, Instance | BindingFlags.InvokeMethod | BindingFlags.DoNotWrapExceptions, null, Target, args.ToArray());
            return true;
        }
        catch (Exception error)
        {
            errors?.Add(error.GetMessages());
            result = null;
            return false;
        }
    }
}

/// <summary>Fails at every call, without a message.</summary>
public sealed class NullScriptInvokable : IScriptInvokable
{
    public static readonly NullScriptInvokable Instance = new();

    private NullScriptInvokable()
    {
    }

    public bool EvaluateArgs => false;

    public bool TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        result = null;
        return false;
    }
}

/// <summary>The other ways in which scripts may write a native name.</summary>
[Flags]
public enum Alias
{
    Normal = 0,

    /// <summary>darkred</summary>
    Lower = 1,

    /// <summary>dark_red</summary>
    CVML = 2,

    All = Lower | CVML,
}

public static class ScriptAliasExtension
{
    /// <summary>A new table in which each value also answers to its aliases. Of equal ones the last stays.</summary>
    public static Dictionary<string, T> WithScriptAliases<T>(this IReadOnlyDictionary<string, T> dictionary, Alias include)
    {
        var result = new Dictionary<string, T>();
        foreach ((string key, T value) in dictionary)
        {
            result[key] = value;
            if (include.HasFlag(Alias.Lower)) result[key.ToLowerInvariant()] = value;
            if (include.HasFlag(Alias.CVML)) result[key.Scriptify()!] = value;
        }
        return result;
    }
}
