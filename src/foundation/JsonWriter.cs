/*
 * Turns a tree of plain values into JSON text in one growing byte buffer. Write picks a form by
 * the value's type and calls itself for the items of dictionaries and lists, between Open and
 * Close, which keep the stack of containers around the current value. Commas, line breaks and
 * indents follow from that stack and from the last byte written. A caller reads Text after Write,
 * and calls Clear before the next value, also after an exception, which can leave containers on
 * the stack.
 */
using System;
using System.Buffers;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace CV.Core;

/// <summary>
/// Writes values as JSON into a buffer that it keeps, so that a writer used again allocates nothing. The text is the same on every
/// device, down to the last letter: ids are made of it.
/// </summary>
internal sealed class JsonWriter(Func<object?, object?>? convert = null, bool indent = false)
{
    /// <summary>
    /// Printable ASCII without the quotation mark and the backslash. Everything else is escaped, so
    /// a run of these takes one byte per character.
    /// </summary>
    private static readonly SearchValues<char> _plain = SearchValues.Create(
        " !#$%&'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[]^_`abcdefghijklmnopqrstuvwxyz{|}~");

    private readonly ArrayBufferWriter<byte> _text = new();
    /// <summary>The containers around the value that is being written.</summary>
    private readonly List<object> _open = [];

    /// <summary>ASCII.</summary>
    public ReadOnlySpan<byte> Text => _text.WrittenSpan;

    /// <summary>
    /// The buffer keeps its room, so a span taken from Text earlier is overwritten by later writes.
    /// </summary>
    public void Clear()
    {
        _text.ResetWrittenCount();
        _open.Clear();
    }

    public void Write(object? value)
    {
        // Sees a container before its items, and the items through the recursion, but no keys. Its
        // result isn't converted a second time.
        if (convert is not null) value = convert(value);
        switch (value)
        {
            case null: _text.Write("null"u8); break;
            case bool flag: _text.Write(flag ? "true"u8 : "false"u8); break;
            case double number when !double.IsFinite(number): _text.Write("null"u8); break;
            case float number when !float.IsFinite(number): _text.Write("null"u8); break;
            case sbyte or byte or short or ushort or int or uint or long or ulong or float or double:
                WriteNumber((IUtf8SpanFormattable)value);
                break;
            case string word: WriteQuoted(word); break;
            // Has to stand before IDictionary, which it also is. Walking the typed pairs spares a
            // boxed DictionaryEntry for each member.
            case Dictionary<string, object?> map:
                Open(map, '{');
                foreach ((string key, object? item) in map) WriteMember(key, item);
                Close('}');
                break;
            case IDictionary map:
                Open(map, '{');
                foreach (DictionaryEntry entry in map) WriteMember(entry.Key.ToString(), entry.Value);
                Close('}');
                break;
            case IList list:
                Open(list, '[');
                for (int i = 0; i < list.Count; i++)
                {
                    Separate();
                    Write(list[i]);
                }
                Close(']');
                break;
            // Types without a case of their own, such as decimal, char and enums, become quoted
            // text.
            default: WriteQuoted(value.ToString()); break;
        }
    }

    private void Open(object container, char bracket)
    {
        // Very deep nesting ends in an exception that can be caught, not in a stack overflow. This
        // also stops a convert that gives a new container each time, which the comparison below
        // can't notice.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        // Compares only with the containers around this one, so one list may stand twice side by
        // side.
        foreach (object outer in _open)
        {
            if (ReferenceEquals(outer, container)) throw new InvalidOperationException("A dictionary or list that holds itself can't be JSON");
        }
        _open.Add(container);
        Put(bracket);
    }

    private void Close(char bracket)
    {
        // Comes before the line break, so that the closing bracket is indented like the line that
        // opened it. An empty container stays on one line.
        _open.RemoveAt(_open.Count - 1);
        if (indent && !IsFirst) BreakLine();
        Put(bracket);
    }

    private void WriteMember(string? key, object? value)
    {
        Separate();
        WriteQuoted(key);
        _text.Write(indent ? ": "u8 : ":"u8);
        Write(value);
    }

    private void Separate()
    {
        if (!IsFirst) Put(',');
        if (indent) BreakLine();
    }

    /// <summary>
    /// Whether the next item is the first in its brackets. Only a bracket can end the text like that: texts end with their quotation mark.
    /// </summary>
    private bool IsFirst => _text.WrittenSpan[^1] is (byte)'{' or (byte)'[';

    private void BreakLine()
    {
        // A newline and two spaces for each open container: 5 bytes inside two of them.
        int width = 1 + 2 * _open.Count;
        Span<byte> line = _text.GetSpan(width)[..width];
        line.Fill((byte)' ');
        line[0] = (byte)'\n';
        _text.Advance(width);
    }

    private void WriteNumber(IUtf8SpanFormattable number)
    {
        // 32 bytes are enough for the longest number: a double takes up to 24, as in
        // -1.7976931348623157E+308.
        number.TryFormat(_text.GetSpan(32), out int length, default, CultureInfo.InvariantCulture);
        _text.Advance(length);
    }

    private void WriteQuoted(ReadOnlySpan<char> word)
    {
        Put('"');
        while (!word.IsEmpty)
        {
            int end = word.IndexOfAnyExcept(_plain);
            if (end < 0) end = word.Length;
            _text.Advance(Encoding.ASCII.GetBytes(word[..end], _text.GetSpan(end)));
            // The run reached the end of the word, so no character is left to escape.
            if (end == word.Length) break;
            WriteEscaped(word[end]);
            word = word[(end + 1)..];
        }
        Put('"');
    }

    private void WriteEscaped(char letter)
    {
        Put('\\');
        // Both texts have the same order: a newline is at 4 in this one, and its letter n is at 4
        // in the other. What isn't found gets four hex digits per UTF-16 unit, so a surrogate pair
        // gives two escapes.
        int escape = "\"\\\b\f\n\r\t".IndexOf(letter);
        if (escape >= 0)
        {
            Put("\"\\bfnrt"[escape]);
            return;
        }
        Put('u');
        ((int)letter).TryFormat(_text.GetSpan(4), out int length, "x4", CultureInfo.InvariantCulture);
        _text.Advance(length);
    }

    private void Put(char letter)
    {
        _text.GetSpan(1)[0] = (byte)letter;
        _text.Advance(1);
    }
}
