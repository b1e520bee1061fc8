using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>
/// Adds values from the left, as <see cref="ScriptFunctions.Add"/> does. Once the sum is a plain text, what follows is collected in one
/// buffer, so that the time grows with the length of the text and not with its square.
/// </summary>
/// <param name="first">Stays what it is when nothing is added.</param>
internal ref struct RunningSum(object? first)
{
    private object? _sum = first;

    /// <summary>The sum, once it is a text to which something was added.</summary>
    private DefaultInterpolatedStringHandler _text;

    private bool _isWriting;

    public void Add(object? added)
    {
        object? value = added.UnwrapGettable();
        if (!TryWrite("", value)) _sum = ScriptFunctions.Add(Finish(), value);
    }

    /// <summary>Adds the sum of a separator and a value.</summary>
    public void Add(object between, object? added)
    {
        object? value = added.UnwrapGettable();
        if (between is not string separator || !TryWrite(separator, value)) Add(ScriptFunctions.Add(between, value));
    }

    public object? Finish()
    {
        if (_isWriting) _sum = _text.ToStringAndClear();
        _isWriting = false;
        return _sum;
    }

    /// <summary>
    /// False if the sum is no text, or the value can't be written behind one. Then the operators give the result or the error.
    /// </summary>
    private bool TryWrite(string separator, object? value)
    {
        if (!_isWriting && _sum is not string || !TextType.TryGetText(value, out string? text)) return false;
        if (!_isWriting)
        {
            _text = new DefaultInterpolatedStringHandler(0, 0);
            _text.AppendLiteral((string)_sum!);
            _isWriting = true;
        }
        _text.AppendLiteral(separator);
        _text.AppendLiteral(text);
        return true;
    }
}
