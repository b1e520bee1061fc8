/*
 * Compares the parameter part of a Java signature with a C# method by building the same short text
 * from its parameter types. The return type after the bracket is cut off, so
 * "(Landroid/os/Vibrator;I)V" is compared as "(L;I".
 */
using System;
using System.Linq;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Stage.Bridge;

/// <summary>Java's short form of what a method takes.</summary>
internal static partial class JavaSignature
{
    private const string Text = "Ljava/lang/String;";

    /// <summary>Classes other than texts aren't told apart: they have other names here.</summary>
    public static bool Fits(string signature, MethodInfo method) =>
        OtherClass().Replace(signature.Split(')')[0], "L;") == "(" + string.Concat(method.GetParameters().Select(p => Of(p.ParameterType)));

    /// <summary>
    /// Arrays come first, since their type code is Object and would end as "L;"; int[] gives "[I".
    /// </summary>
    private static string Of(Type type) => Type.GetTypeCode(type) switch
    {
        _ when type.IsArray => "[" + Of(type.GetElementType()!),
        TypeCode.Boolean => "Z",
        TypeCode.SByte => "B",
        TypeCode.Char => "C",
        TypeCode.Int16 => "S",
        TypeCode.Int32 => "I",
        TypeCode.Int64 => "J",
        TypeCode.Single => "F",
        TypeCode.Double => "D",
        TypeCode.String => Text,
        _ => "L;",
    };

    /// <summary>
    /// The lookahead spares strings, which keep their full name on both sides.
    /// </summary>
    [GeneratedRegex($"L(?!java/lang/String;)[^;]+;")]
    private static partial Regex OtherClass();
}
