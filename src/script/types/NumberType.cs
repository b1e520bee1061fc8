using System;
using System.Globalization;
using Number = CV.Core.TypeMap.Number;

namespace CV.Core;

/// <summary>
/// How scripts convert numbers. What they compute with them stands with the operators, in <see cref="Arithmetic"/> and
/// <see cref="Comparison"/>.
/// </summary>
internal static class NumberType
{
    public static void Register()
    {
        ScriptInspectors.Register<FixedPointNumber>(static number => new FixedPointNumberInspector(number));
        ScriptConvert.Register<Number, bool>(ToBool);
        ScriptConvert.Register<Number, Number>(ToNumber);
    }

    private static bool ToBool(object? value, Type type, out object? result)
    {
        object? number = value.ToScriptNumber();
        result = Boxed.Of(number is FixedPointNumber fraction ? fraction.Raw != 0 : number is not null && (long)number != 0);
        return number is not null;
    }

    private static bool ToNumber(object? value, Type type, out object? result)
    {
        object? number = value.ToScriptNumber();
        result = number is null ? null
            : number is not FixedPointNumber && type == typeof(FixedPointNumber) ? FixedPointNumber.Create((long)number)
            : Convert.ChangeType(number, type, CultureInfo.InvariantCulture);
        return number is not null;
    }
}

/// <summary>Writes fractions as texts.</summary>
public sealed class FixedPointNumberInspector(FixedPointNumber number) : Inspector<FixedPointNumber>(number)
{
    private static readonly ScriptMembers<FixedPointNumberInspector> _members = new ScriptMembers<FixedPointNumberInspector>()
        .Function("format", it => it.Format)
        .Function("to_string", it => (Func<string?, string>)it.ToString);

    protected override ScriptMembers Members => _members;

    /// <param name="trim">Whether to leave out zeros at the end.</param>
    public string Format(int precision, bool trim = false) => Value.ToString(precision, trim);

    public string ToString(string? format = null) => format is null ? Value.ToString() : Value.ToString(format);
}
