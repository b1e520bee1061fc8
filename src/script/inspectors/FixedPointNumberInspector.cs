using System;

namespace CV.Core;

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
