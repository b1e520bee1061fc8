using System.Globalization;

namespace CV.ICU;

/// <summary>The value of one argument of a message: a number or a text.</summary>
public readonly struct Formattable
{
    private readonly long? _whole;

    public Formattable(double value) => Number = value;

    public Formattable(string? value) => Text = value ?? "";

    public Formattable(long value)
    {
        _whole = value;
        Number = value;
    }

    public Formattable(int value) : this((long)value)
    {
    }

    /// <summary>Null for a number.</summary>
    internal string? Text { get; }

    internal double Number { get; }

    /// <summary>The number by its shortest digits, within the range of a decimal.</summary>
    internal decimal Exact => _whole
        ?? decimal.Parse(Number.ToString("R", CultureInfo.InvariantCulture), NumberStyles.Float, CultureInfo.InvariantCulture);
}
