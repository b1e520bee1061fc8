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

    public NativeMethod(MethodInfo info_)
    {
        Info = info_;
        ParameterInfo[] parameters = info_.GetParameters();
        _types = Array.ConvertAll(parameters, parameter => parameter.ParameterType);
        _firstOptional = Array.FindIndex(parameters, parameter => parameter.IsOptional);
        DeclaredDefaults = parameters.Where(parameter => parameter.IsOptional).Select(parameter => parameter.DefaultValue).ToArray();
        if (parameters.Length > 0 && parameters[^1].IsDefined(typeof(ParamArrayAttribute), false)) _restType = _types[^1].GetElementType();
        _invoker = MethodInvoker.Create(info_);
    }

    public MethodInfo Info { get; }

    /// <summary>The values that the method itself declares for its optional parameters.</summary>
    public object?[] DeclaredDefaults { get; }

    /// <summary>One value for each optional parameter. Null, where none is given, stands for the type's zero value.</summary>
    public object?[] FitDefaults(object?[]? defaults_)
    {
        int count = DeclaredDefaults.Length;
        if (count == 0) return [];
        if (defaults_?.Length == count) return defaults_;
        var fitted = new object?[count];
        defaults_?.AsSpan(0, Math.Min(defaults_.Length, count)).CopyTo(fitted);
        return fitted;
    }

    public object? Invoke(object? target_, object?[] args_, object?[] defaults_) =>
        _invoker.Invoke(target_, BuildArgs(args_, defaults_).AsSpan());

    /// <summary>Arguments without a parameter are ignored.</summary>
    public object?[] BuildArgs(object?[] args_, object?[] defaults_)
    {
        var native = new object?[_types.Length];
        int fixedCount = _restType is null ? _types.Length : _types.Length - 1;
        for (int i = 0; i < fixedCount; i++)
        {
            native[i] = i < args_.Length ? ScriptConvert.Convert(args_[i], _types[i])
                : _firstOptional >= 0 && i >= _firstOptional ? defaults_[i - _firstOptional]
                : throw new InvalidOperationException("Unexpected Argument to ScriptFuncton " + Info.Name);
        }
        if (_restType is not null)
        {
            var rest = Array.CreateInstance(_restType, Math.Max(0, args_.Length - fixedCount));
            for (int i = 0; i < rest.Length; i++) rest.SetValue(ScriptConvert.Convert(args_[fixedCount + i], _restType), i);
            native[fixedCount] = rest;
        }
        return native;
    }
}
