/*
 * Keeps a string with a start and an exclusive end index, and reads that range through the span
 * Chars. Cutting, trimming and splitting give new views over the same string, so characters are
 * copied only by ToString, and a view can keep a much longer string alive. Substring demands a
 * range inside the view, while RemovePrefix and RemoveSuffix, on which trimming rests, accept
 * excessive counts. A default view has no string and behaves as an empty one.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core.Collections;

namespace CV.Core;

/// <summary>
/// A range of characters inside a string, without a copy of them. Positions count from the start of the view. Searches and equality are
/// ordinal; the order is that of the current culture unless another is asked for.
/// </summary>
public readonly struct StringView : IComparable, IComparable<StringView>, IEquatable<StringView>, IEnumerable<char>
{
    public static readonly StringView Empty = new(0, 0, "");

    /// <summary>
    /// Null only in a default view, since the constructors put an empty string there; reads go
    /// through SafeString.
    /// </summary>
    private readonly string? _value;
    private readonly int _start;
    private readonly int _end;

    /// <summary>Takes the indexes as they are: the caller answers for them.</summary>
    public StringView(int start, int end, string? value)
    {
        _value = value ?? "";
        _start = start;
        _end = end;
    }

    public StringView(string? str) : this(0, str?.Length ?? 0, str)
    {
    }

    /// <summary>As much of the range as lies in the string.</summary>
    public StringView(string? str, int startIndex, int length)
    {
        str ??= "";
        // The start is clamped first, then the length: on "hello", 3 and 10 give "lo". A negative
        // start becomes 0 without shortening the length, so -2 and 3 give "hel".
        int start = Math.Clamp(startIndex, 0, str.Length);
        int end = start + Math.Clamp(length, 0, str.Length - start);
        this = start == end ? Empty : new(start, end, str);
    }

    public int Length => _end - _start;

    /// <summary>
    /// This is the whole underlying string, not the view's part of it; an index into it needs
    /// _start added.
    /// </summary>
    public string SafeString => _value ?? "";

    public char this[int index]
    {
        get
        {
            // The cast turns a negative index into a huge one, so one comparison covers both ends.
            // Without the check an index past the view could still read the string behind it.
            Contract.Requires<ArgumentOutOfRangeException>((uint)index < (uint)Length);
            return SafeString[_start + index];
        }
    }

    private ReadOnlySpan<char> Chars => SafeString.AsSpan(_start, Length);

    public static implicit operator StringView(string? str) => new(str);

    public static explicit operator string(StringView view) => view.ToString();

    public override string ToString() => Chars.ToString();

    public ViewEnumerator GetEnumerator() => new(this);

    IEnumerator<char> IEnumerable<char>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// _SubString takes indexes into the string, hence the added start. Substring(Length) is
    /// allowed and gives an empty view.
    /// </summary>
    public StringView Substring(int startIndex) => _SubString(_start + startIndex, _end);

    public StringView Substring(int startIndex, int length) => _SubString(_start + startIndex, _start + startIndex + length);

    public StringView RemovePrefix(int count) =>
        count < 1 ? this
        : count < Length ? new(_start + count, _end, _value)
        : Empty;

    public StringView RemoveSuffix(int count) =>
        count < 1 ? this
        : count < Length ? new(_start, _end - count, _value)
        : Empty;

    public StringView TrimStart() => RemovePrefix(Length - Chars.TrimStart().Length);

    public StringView TrimEnd() => RemoveSuffix(Length - Chars.TrimEnd().Length);

    public StringView Trim() => TrimStart().TrimEnd();

    // The platform takes no characters for white space.
    public StringView TrimStart(char[]? characters) =>
        characters is { Length: > 0 } ? RemovePrefix(Length - Chars.TrimStart(characters).Length) : this;

    public StringView TrimEnd(char[]? characters) =>
        characters is { Length: > 0 } ? RemoveSuffix(Length - Chars.TrimEnd(characters).Length) : this;

    public StringView Trim(char[]? characters) => TrimStart(characters).TrimEnd(characters);

    /// <summary>The pieces between the separators. A count of 0 gives none; any other gives all of them.</summary>
    public StringView[] Split(char[]? separators, int count = int.MaxValue, StringSplitOptions options = StringSplitOptions.None)
    {
        if (count == 0) return [];
        bool keepEmpty = !options.HasFlag(StringSplitOptions.RemoveEmptyEntries);
        using ScratchList<StringView> pieces = ScratchList.Create<StringView>();
        StringView rest = this;
        while (true)
        {
            // Without separators nothing is found and the view stays in one piece; string.Split
            // would use white space.
            int length = rest.Chars.IndexOfAny(separators);
            StringView piece = length < 0 ? rest : new(rest._start, rest._start + length, _value);
            if (keepEmpty || piece.Length > 0) pieces.Add(piece);
            if (length < 0) return pieces.ToArray();
            // Skips the separator itself. After one at the very end the rest is empty, so "a,"
            // gives "a" and, if empty pieces are kept, "".
            rest = new(piece._end + 1, _end, _value);
        }
    }

    public int IndexOf(StringView val, bool ignoreCase = false) => Chars.IndexOf(val.Chars, Ordinal(ignoreCase));

    public int IndexOf(char val) => Chars.IndexOf(val);

    public int IndexOf(char val, int startIndex) => IndexOf(val, startIndex, Length - startIndex);

    public int IndexOf(char val, int startIndex, int count)
    {
        int found = Chars.Slice(startIndex, count).IndexOf(val);
        // The slice counts from its own start: in "abcabc" from 1 on, 'a' is at 2 of the slice and
        // at 3 of the view.
        return found < 0 ? -1 : startIndex + found;
    }

    /// <summary>An empty text is found at 0.</summary>
    public int LastIndexOf(StringView val, bool ignoreCase = false) =>
        val.Length == 0 ? 0 : Chars.LastIndexOf(val.Chars, Ordinal(ignoreCase));

    public int LastIndexOf(char val) => Chars.LastIndexOf(val);

    public int LastIndexOf(char val, int startIndex) => LastIndexOf(val, startIndex, startIndex + 1);

    /// <summary>Searches <paramref name="count"/> characters from the start down.</summary>
    public int LastIndexOf(char val, int startIndex, int count)
    {
        Contract.Requires<ArgumentOutOfRangeException>((uint)startIndex < (uint)Length);
        // The window ends at startIndex: 4 and a count of 3 cover 2 to 4. A count above startIndex
        // + 1 makes this negative, and Slice throws.
        int first = startIndex - count + 1;
        int found = Chars.Slice(first, count).LastIndexOf(val);
        return found < 0 ? -1 : first + found;
    }

    public bool Contains(StringView val, bool ignoreCase = false) => IndexOf(val, ignoreCase) >= 0;

    public bool StartsWith(StringView str) => Chars.StartsWith(str.Chars);

    /// <summary>
    /// Culture order can call texts equal that Equals, which is ordinal, keeps apart, so 0 here is
    /// no proof of equality.
    /// </summary>
    public int CompareTo(StringView val) => CompareTo(val, StringComparison.CurrentCulture);

    /// <summary>Compares as much as both have; then the shorter one comes first.</summary>
    public int CompareTo(StringView val, StringComparison comparisonType)
    {
        int length = Math.Min(Length, val.Length);
        int order = Chars[..length].CompareTo(val.Chars[..length], comparisonType);
        return order != 0 ? order : Length.CompareTo(val.Length);
    }

    /// <summary>
    /// This unboxes, so only a boxed StringView will do. A string throws in spite of the implicit
    /// conversion, and so does null.
    /// </summary>
    public int CompareTo(object? val) => CompareTo((StringView)val!);

    public bool Equals(StringView other) => Chars.SequenceEqual(other.Chars);

    public override bool Equals(object? obj) => obj is StringView view && Equals(view);

    /// <summary>
    /// Agrees with Equals across different strings, as it hashes the characters in view. The value
    /// changes from one process to the next, so it must not be stored.
    /// </summary>
    public override int GetHashCode() => string.GetHashCode(Chars);

    public static bool operator ==(StringView a, StringView b) => a.Equals(b);

    public static bool operator !=(StringView a, StringView b) => !a.Equals(b);

    private StringView _SubString(int startIndex, int endIndex)
    {
        Contract.Requires<ArgumentOutOfRangeException>(startIndex <= endIndex && startIndex >= _start && endIndex <= _end);
        return Length == 0 ? Empty : new(startIndex, endIndex, _value);
    }

    private static StringComparison Ordinal(bool ignoreCase) => ignoreCase ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal;

    public struct ViewEnumerator(StringView view) : IEnumerator<char>
    {
        /// <summary>
        /// Stands before the first character until MoveNext is called, so reading Current too early
        /// fails the index check.
        /// </summary>
        private int _idx = -1;

        public readonly char Current => view[_idx];

        readonly object IEnumerator.Current => Current;

        public bool MoveNext() => ++_idx < view.Length;

        public void Reset() => _idx = -1;

        public readonly void Dispose()
        {
        }
    }
}
