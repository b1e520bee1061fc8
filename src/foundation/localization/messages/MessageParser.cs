/*
 * Turns a message pattern into an array of parts by recursive descent, for MessageFormat to cache
 * and MessageWriter to write. Message collects plain text and hands over to Argument at an opening
 * brace; for a plural or a select, Choices calls Message again for each nested message. The
 * methods share one cursor, so each relies on where the one before left it. What doesn't fit the
 * grammar throws a MessageException, which MessageFormat.Format turns into a log line and the
 * empty text.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Text;
using static CV.ICU.MessageError;

namespace CV.ICU;

/// <summary>Reads a message pattern into its parts.</summary>
internal sealed class MessageParser
{
    private readonly string _pattern;
    /// <summary>
    /// Index of the next unread character. It isn't reset, so a parser serves for one pattern only.
    /// </summary>
    private int _at;

    private MessageParser(string pattern) => _pattern = pattern;

    public static MessagePart[] Parse(string pattern) => new MessageParser(pattern).Message(nested: false, counts: false);

    /// <summary>Reads up to the brace that ends a nested message. Where it counts something, <c>#</c> shows the number.</summary>
    private MessagePart[] Message(bool nested, bool counts)
    {
        // The pattern decides how deep the calls nest, and a stack overflow can't be caught. Too
        // deep a nesting therefore ends as a syntax error.
        if (!RuntimeHelpers.TryEnsureSufficientExecutionStack()) throw new MessageException(U_PATTERN_SYNTAX_ERROR);
        var parts = new List<MessagePart>();
        var text = new StringBuilder();
        while (true)
        {
            // Null stands for the end of the pattern, which only the outermost message may reach.
            // There, in turn, a closing brace is plain text.
            char? c = _at < _pattern.Length ? _pattern[_at++] : null;
            if (c is null && nested) throw new MessageException(U_UNMATCHED_BRACES);
            bool ends = c is null || (c == '}' && nested);
            if (ends || c == '{' || (c == '#' && counts))
            {
                if (text.Length > 0) parts.Add(new TextPart(text.ToString()));
                text.Clear();
                if (ends) return [.. parts];
                parts.Add(c == '{' ? Argument() : new CountPart());
            }
            else if (c == '\'') Apostrophe(text, counts);
            else text.Append(c);
        }
    }

    /// <summary>Two are one. A single one quotes only what would mean something without it.</summary>
    private void Apostrophe(StringBuilder text, bool counts)
    {
        bool quotes = Is('{') || Is('}') || (counts && Is('#'));
        if (!quotes)
        {
            text.Append('\'');
            if (Is('\'')) _at++;
            return;
        }
        // Inside quotes a doubled apostrophe stands for one and a single one ends the quote:
        // '{a''b}' gives {a'b}. A quote left open runs to the end of the pattern.
        for (; _at < _pattern.Length; _at++)
        {
            if (Is('\'') && (++_at == _pattern.Length || !Is('\''))) return;
            text.Append(_pattern[_at]);
        }
    }

    /// <summary>
    /// Starts just after the opening brace and, unless it throws, leaves the cursor just after the
    /// closing one.
    /// </summary>
    private MessagePart Argument()
    {
        Next();
        string name = Word();
        bool isNumber = name.All(char.IsAsciiDigit);
        // A name of digits is a position, as LocalizedString.FormatMessage numbers them. "0" and
        // "10" pass, "01" doesn't.
        if (name.Length == 0 || (isNumber && name.Length > 1 && name[0] == '0')) throw new MessageException(U_PATTERN_SYNTAX_ERROR);
        if (Next() == '}')
        {
            _at++;
            return new ValuePart(name, null);
        }
        Expect(',');

        SkipSpace();
        string kind = TakeWhile(char.IsAsciiLetter).ToLowerInvariant();
        bool hasStyle = Next() == ',';
        if (kind.Length == 0 || (!hasStyle && !Is('}'))) throw new MessageException(U_PATTERN_SYNTAX_ERROR);
        // Next only looked, so this steps over the comma, or over the closing brace where there is
        // no style. In the latter case nothing below may read on, or it would take in text after
        // the argument.
        _at++;
        switch (kind)
        {
            case "plural" or "selectordinal" or "select" when !hasStyle:
                throw new MessageException(U_PATTERN_SYNTAX_ERROR);
            case "select":
                return new SelectPart(name, Choices(counts: false, out _));
            case "plural" or "selectordinal":
                Choice[] choices = Choices(counts: true, out double offset);
                return new PluralPart(name, kind == "selectordinal", offset, choices, Shown(choices, name));
            case "number":
                return new ValuePart(name, NumberPattern.For(hasStyle ? Style() : ""));
            case "choice" or "date" or "time" or "duration" or "spellout" or "ordinal":
                throw new MessageException(U_UNSUPPORTED_ERROR);
            default:
                throw new MessageException(U_ILLEGAL_ARGUMENT_ERROR);
        }
    }

    /// <summary>The text up to the brace that ends the argument.</summary>
    private string Style()
    {
        int start = _at;
        // Nested braces are counted and quoted stretches skipped, so only the argument's own brace
        // ends the style. That brace is consumed but not returned: "{n, number, 0.0}" yields "
        // 0.0", with its leading space.
        for (int depth = 0; _at < _pattern.Length; _at++)
        {
            if (Is('{')) depth++;
            else if (Is('}') && --depth < 0) return _pattern[start.._at++];
            else if (Is('\'') && (_at = _pattern.IndexOf('\'', _at + 1)) < 0) throw new MessageException(U_PATTERN_SYNTAX_ERROR);
        }
        throw new MessageException(U_UNMATCHED_BRACES);
    }

    private Choice[] Choices(bool counts, out double offset)
    {
        offset = 0;
        var choices = new List<Choice>();
        // The flag falls after an offset too, so an offset can stand only once and before all
        // choices.
        for (bool first = true; ; first = false)
        {
            SkipSpace();
            if (Is('}')) break;
            double? exact = null;
            string? keyword = null;
            if (counts && Is('='))
            {
                _at++;
                exact = Number();
            }
            else
            {
                keyword = Word();
                if (counts && keyword == "offset" && Is(':'))
                {
                    if (!first) throw new MessageException(U_PATTERN_SYNTAX_ERROR);
                    _at++;
                    SkipSpace();
                    offset = Number();
                    continue;
                }
                if (keyword.Length == 0) throw new MessageException(U_PATTERN_SYNTAX_ERROR);
            }
            SkipSpace();
            Expect('{');
            // A select passes false for counts, so # is plain text in its messages, even when the
            // select itself stands inside a plural.
            choices.Add(new Choice(keyword, exact, Message(nested: true, counts)));
        }
        _at++;
        return choices.Exists(choice => choice.Keyword == "other")
            ? [.. choices]
            : throw new MessageException(U_DEFAULT_KEYWORD_MISSING);
    }

    /// <summary>The keyword has to fit the number as "other" shows it, whether by <c>#</c> or by its name.</summary>
    private static NumberPattern Shown(Choice[] choices, string name)
    {
        // First can't fail, since Choices throws without an "other". With "other {{n, number, 0.0}
        // gems}" the pattern of 0.0 is used; "#" or a bare "{n}" gives the standard one. Only
        // parts directly in that message count, not those nested deeper.
        MessagePart[] other = choices.First(choice => choice.Keyword == "other").Message;
        MessagePart? number = other.FirstOrDefault(part => part is CountPart || (part is ValuePart value && value.Name == name));
        return (number as ValuePart)?.Pattern ?? NumberPattern.Standard;
    }

    /// <summary>
    /// Takes every character a number may contain and leaves the verdict to the parser: "1-2" is
    /// read whole, then refused. So is an empty stretch, as in "= 1".
    /// </summary>
    private double Number() =>
        double.TryParse(
            TakeWhile(static c => char.IsAsciiDigit(c) || c is '+' or '-' or '.' or 'e' or 'E'),
            NumberStyles.Float, CultureInfo.InvariantCulture, out double number)
            ? number
            : throw new MessageException(U_PATTERN_SYNTAX_ERROR);

    /// <summary>
    /// The underscore is punctuation and needs its exemption. A hyphen ends the word, so "{my-id}"
    /// fails at the comma expected after "my".
    /// </summary>
    private string Word() => TakeWhile(static c =>
        c == '_' || !(char.IsPunctuation(c) || char.IsSymbol(c) || char.IsWhiteSpace(c) || char.IsControl(c)));

    private void SkipSpace() => TakeWhile(char.IsWhiteSpace);

    /// <summary>
    /// May return an empty string without moving, so callers that need something must check.
    /// </summary>
    private string TakeWhile(Predicate<char> fits)
    {
        int start = _at;
        while (_at < _pattern.Length && fits(_pattern[_at])) _at++;
        return _pattern[start.._at];
    }

    /// <summary>
    /// False at the end of the pattern, so it can be asked without a check of the bounds.
    /// </summary>
    private bool Is(char c) => _at < _pattern.Length && _pattern[_at] == c;

    /// <summary>The next character that isn't a space.</summary>
    private char Next()
    {
        SkipSpace();
        return _at < _pattern.Length ? _pattern[_at] : throw new MessageException(U_UNMATCHED_BRACES);
    }

    private void Expect(char c)
    {
        if (!Is(c)) throw new MessageException(U_PATTERN_SYNTAX_ERROR);
        _at++;
    }
}

/// <summary>A piece of a message. A message is an array of them.</summary>
internal abstract record MessagePart;

internal sealed record TextPart(string Text) : MessagePart;

/// <summary>The <c>#</c> of a plural: its number less the offset.</summary>
internal sealed record CountPart : MessagePart;

internal abstract record ArgumentPart(string Name) : MessagePart;

/// <summary>An argument shown as it is, or a number shown by a pattern.</summary>
internal sealed record ValuePart(string Name, NumberPattern? Pattern) : ArgumentPart(Name);

/// <summary>
/// Its choices have keywords only, because Choices reads an exact number just for plurals.
/// </summary>
internal sealed record SelectPart(string Name, Choice[] Choices) : ArgumentPart(Name);

/// <summary>A choice by number. The keywords go by the digits that <paramref name="Shown"/> gives: 1 and 1.00 may differ.</summary>
internal sealed record PluralPart(string Name, bool Ordinal, double Offset, Choice[] Choices, NumberPattern Shown) : ArgumentPart(Name);

/// <summary>A message for a keyword, or for an exact number.</summary>
internal sealed record Choice(string? Keyword, double? Exact, MessagePart[] Message);
