using System;
using System.Linq;
using System.Reflection;

namespace CV.Core;

/// <summary>Calls a native method with the arguments of a script, brought to the types of its parameters.</summary>
internal sealed class NativeMethod
{
    private readonly Type[] _types;
    private readonly int _firstOptional;

    /// <summary>The element type of a last parameter that takes all further arguments.</summary>
    private readonly Type? _restType;

    private readonly MethodInvoker _invoker;
    private readonly StaticCall? _call;

    public NativeMethod(MethodInfo info)
    {
        Info = info;
        ParameterInfo[] parameters = info.GetParameters();
        _types = Array.ConvertAll(parameters, parameter => parameter.ParameterType);
        _firstOptional = Array.FindIndex(parameters, parameter => parameter.IsOptional);
        DeclaredDefaults = parameters.Where(parameter => parameter.IsOptional).Select(parameter => parameter.DefaultValue).ToArray();
        if (parameters.Length > 0 && parameters[^1].IsDefined(typeof(ParamArrayAttribute), false)) _restType = _types[^1].GetElementType();
        _invoker = MethodInvoker.Create(info);
        if (_restType is null) _call = StaticCall.TryCreate(info, _types);
    }

    public MethodInfo Info { get; }

    /// <summary>The values that the method itself declares for its optional parameters.</summary>
    public object?[] DeclaredDefaults { get; }

    /// <summary>One value for each optional parameter. Null, where none is given, stands for the type's zero value.</summary>
    public object?[] FitDefaults(object?[]? defaults)
    {
        int count = DeclaredDefaults.Length;
        if (count == 0) return [];
        if (defaults?.Length == count) return defaults;
        var fitted = new object?[count];
        defaults?.AsSpan(0, Math.Min(defaults.Length, count)).CopyTo(fitted);
        return fitted;
    }

    public object? Invoke(object? target, ReadOnlySpan<object?> args, object?[] defaults) =>
        _call is not null && args.Length >= _types.Length
            ? _call.Invoke(args)
            : _invoker.Invoke(target, BuildArgs(args, defaults).AsSpan());

    /// <summary>Arguments without a parameter are ignored.</summary>
    private object?[] BuildArgs(ReadOnlySpan<object?> args, object?[] defaults)
    {
        var native = new object?[_types.Length];
        int fixedCount = _restType is null ? _types.Length : _types.Length - 1;
        for (int i = 0; i < fixedCount; i++)
        {
            native[i] = i < args.Length ? ScriptConvert.Convert(args[i], _types[i])
                : _firstOptional >= 0 && i >= _firstOptional ? defaults[i - _firstOptional]
                : throw new InvalidOperationException("Unexpected Argument to ScriptFuncton " + Info.Name);
        }
        if (_restType is not null) native[fixedCount] = Rest(_restType, args[Math.Min(fixedCount, args.Length)..]);
        return native;
    }

    private static Array Rest(Type type, ReadOnlySpan<object?> args)
    {
        if (type == typeof(object)) return args.ToArray();
        var rest = Array.CreateInstance(type, args.Length);
        for (int i = 0; i < args.Length; i++) rest.SetValue(ScriptConvert.Convert(args[i], type), i);
        return rest;
    }
}
