using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using CV.Core;

namespace CV.Praxel;

/// <summary>The shape of the methods by which types read themselves from texts.</summary>
public delegate bool TryParseDelegate<T>(string str, out T result);

/// <summary>Converts values and reads texts with what their types offer for it.</summary>
public static class ReflectionExt
{
    private const BindingFlags StaticMembers = BindingFlags.Public | BindingFlags.Static;

    /// <summary>Members of enumerations are read by their exact names or numbers, everything else by the type's own TryParse.</summary>
    public static bool TryParse(Type target, string? value, out object? result)
    {
        result = null;
        if (value is null) return false;
        if (target.IsEnum) return Enum.TryParse(target, value, out result);
        MethodInfo shape = typeof(TryParseDelegate<>).MakeGenericType(target).GetMethod("Invoke")!;
        MethodInfo? parse = Array.Find(
            target.GetMethods(StaticMembers | BindingFlags.DeclaredOnly),
            method => method.Name == "TryParse" && method.HasSignature(shape, true));
        if (parse is null) return false;
        object?[] arguments = [value, null];
        bool isRead = (bool)parse.Invoke(null, BindingFlags.DoNotWrapExceptions, null, arguments, null)!;
        result = arguments[1];
        return isRead;
    }

    /// <summary>By implicit conversions alone.</summary>
    public static bool TryConvert<TSource>(Type target, TSource value, out object? result) =>
        TryConvert(target, value, "op_Implicit", out result);

    /// <summary>Converts a value by its type's implicit and explicit conversions, or by a constructor that takes it.</summary>
    public static bool TryAnyConvert<TSource>(Type target, TSource value, out object? result)
    {
        if (TryConvert(target, value, "op_Implicit", out result) || TryConvert(target, value, "op_Explicit", out result)) return true;
        ConstructorInfo? constructor = Array.Find(
            target.GetConstructors(),
            candidate => candidate.GetParameters() is [var only] && only.ParameterType.IsAssignableFrom(typeof(TSource)));
        result = constructor?.Invoke(BindingFlags.DoNotWrapExceptions, null, [value], null);
        return constructor is not null;
    }

    /// <summary>The first method with exactly the signature of another one, or else the first that can stand in for it.</summary>
    public static MethodInfo? GetBestMethod(IEnumerable<MethodInfo> methods, MethodInfo signature)
    {
        MethodInfo? best = null;
        foreach (MethodInfo method in methods)
        {
            if (!method.HasSignature(signature, best is not null)) continue;
            if (method.HasSignature(signature, true)) return method;
            best = method;
        }

        return best;
    }

    /// <inheritdoc cref="GetBestMethod(IEnumerable{MethodInfo}, MethodInfo)"/>
    public static MethodInfo? GetBestMethod(Type type, string name, MethodInfo signature, BindingFlags flags) =>
        GetBestMethod(type.GetMethods(flags).Where(method => method.Name == name), signature);

    private static bool TryConvert<TSource>(Type target, TSource value, string conversion, out object? result)
    {
        result = null;
        if (target.IsAssignableFrom(typeof(TSource)))
        {
            result = value;
            return true;
        }

        MethodInfo shape = typeof(Func<,>).MakeGenericType(typeof(TSource), target).GetMethod("Invoke")!;
        MethodInfo? convert = GetBestMethod(
            PublicStatic(target).Concat(PublicStatic(typeof(TSource))).Where(method => method.Name == conversion), shape);
        result = convert?.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [value], null);
        return convert is not null;

        static MethodInfo[] PublicStatic(Type type) => type.GetMethods(StaticMembers | BindingFlags.FlattenHierarchy);
    }
}
