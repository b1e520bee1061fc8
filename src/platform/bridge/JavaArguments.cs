using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Reflection;

namespace Stage.Bridge;

/// <summary>Takes values from one side to the other, and finds what can be called with them.</summary>
internal static class JavaArguments
{
    /// <summary>The first of the methods that takes the arguments as they are, or else the first that they can be converted for.</summary>
    public static (T Method, object?[] Converted)? Choose<T>(IEnumerable<T> methods, object?[] arguments) where T : MethodBase
    {
        (T Method, object?[] Converted)? convertible = null;
        foreach (T method in methods)
        {
            ParameterInfo[] parameters = method.GetParameters();
            object?[] converted = new object?[arguments.Length];
            if (parameters.Length != arguments.Length
                || parameters.Where((parameter, i) => !TryConvert(arguments[i], parameter.ParameterType, out converted[i])).Any()) continue;
            if (converted.SequenceEqual(arguments)) return (method, converted);
            convertible ??= (method, converted);
        }

        return convertible;
    }

    public static bool TryConvert(object? value, Type type, out object? converted)
    {
        if (value is JavaObject device && type != typeof(JavaObject)) value = device.Target;
        converted = value;
        if (value is null) return !type.IsValueType || Nullable.GetUnderlyingType(type) is not null;
        if (type.IsInstanceOfType(value)) return true;
        if (type == typeof(JavaObject))
        {
            converted = new JavaObject(value);
            return true;
        }

        if (!IsWider(Type.GetTypeCode(value.GetType()), Type.GetTypeCode(type))) return false;
        try
        {
            converted = type.IsEnum ? Enum.ToObject(type, value) : Convert.ChangeType(value, type, CultureInfo.InvariantCulture);
            return true;
        }
        catch (OverflowException)
        {
            return false;
        }
    }

    public static string Describe(object?[] arguments) =>
        string.Join(", ", arguments.Select(static argument => argument switch
        {
            null => "null",
            JavaObject device => JavaClasses.NameOf(device.Target.GetType()),
            _ => argument.GetType().Name,
        }));

    /// <summary>Whole numbers also become smaller ones, where there is room for them; fractions stay fractions.</summary>
    private static bool IsWider(TypeCode from, TypeCode to) =>
        from is >= TypeCode.SByte and <= TypeCode.UInt64 && to is >= TypeCode.SByte and <= TypeCode.Double
        || from is TypeCode.Single && to is TypeCode.Double;
}
