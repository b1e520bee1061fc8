using System;
using System.Collections.Generic;
using System.Globalization;

namespace CV.Core;

/// <summary>A value that stands in the script. Numbers are 64-bit integers or <see cref="FixedPointNumber"/>s.</summary>
public sealed class LiteralExpression : Expression, IGettable
{
    public static new readonly StoredMembers<LiteralExpression> Stored = new(Expression.Stored)
    {
        { "_value", node => ref node._value, Unless.Never },
    };

    private object? _value;

    public LiteralExpression()
    {
    }

    public LiteralExpression(object? value) => _value = value is LiteralExpression literal ? literal._value : value;

    public object? Value => _value;

    protected override StoredMembers Members => Stored;

    public object? Get() => _value;

    public override object? Evaluate(IScriptInspectable? context) => _value;

    public override bool TryEvaluate(IScriptInspectable? context, out object? result, List<string>? errors = null) =>
        TryEvaluateNode(context, out result, errors);

    public override string ToString() => _value is null ? "<null>" : Convert.ToString(_value, CultureInfo.InvariantCulture) ?? "";

    public override void PostObjectDeserialize() => PostDeserialize();

    /// <summary>Brings a number to 64 bits. Only fixed-point numbers keep their fractions; others go to the nearest integer.</summary>
    public void PostDeserialize()
    {
        if (_value is FixedPointNumber || !_value.IsNumeric()) return;
        _value = Boxed.Of(Convert.ToInt64(_value.UnwrapGettable(), CultureInfo.InvariantCulture));
    }

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = _value;
        return true;
    }
}
