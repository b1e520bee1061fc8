using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace CV.Praxel;

/// <summary>
/// Names something that the program can do, as <c>scheme:link?option&amp;name=value</c>. The scheme and what follows the link can be left
/// out. A single quote takes the next character as it is.
/// </summary>
public class LinkURI
{
    public const char SCHEME_DELIM = ':';
    public const char QUERY_DELIM = '?';
    public const char VALUE_DELIM = '=';
    public const char PARAM_DELIM = '&';
    public const char ESCAPE_CHAR = '\'';

    private readonly List<string> _options = [];
    private readonly OrderedDictionary<string, LinkParam> _params = [];

    public LinkURI(string? text)
    {
        OriginalString = text ?? "";
        int end = OriginalString.IndexOf(QUERY_DELIM);
        string address = end < 0 ? OriginalString : OriginalString[..end];
        int scheme = address.IndexOf(SCHEME_DELIM);
        (Scheme, Link) = (address[..Math.Max(scheme, 0)], address[(scheme + 1)..]);
        int start = end < 0 ? OriginalString.Length : end + 1;
        Query = OriginalString[start..];
        // Links to other programs may have any query.
        if (Scheme is "cvml" or "dialog" or "") QueryError = !TryParse(start);
    }

    public string OriginalString { get; }

    public string Scheme { get; }

    public string Link { get; }

    /// <summary>All behind the question mark.</summary>
    public string Query { get; }

    public bool QueryError { get; }

    public bool Valid => Link.Length > 0 && !QueryError;

    /// <summary>The names without a value, each once.</summary>
    public IEnumerable<string> Options => _options;

    /// <summary>Of several values of a name, the last one.</summary>
    public IEnumerable<KeyValuePair<string, LinkParam>> Params => _params;

    public bool HasOption(string? name) => name is not null && _options.Contains(name);

    public bool TryGetParam(string name, out LinkParam param) => _params.TryGetValue(name, out param);

    private bool TryParse(int at)
    {
        string text = OriginalString;
        while (at < text.Length)
        {
            int start = at;
            while (at < text.Length && (char.IsLetterOrDigit(text[at]) || text[at] == '_')) at++;
            string name = text[start..at];
            if (at == text.Length || text[at] == PARAM_DELIM)
            {
                if (!_options.Contains(name)) _options.Add(name);
            }
            else
            {
                if (text[at++] != VALUE_DELIM) return false;
                start = at;
                string? value = Read(text, ref at, text.Length, PARAM_DELIM, VALUE_DELIM, QUERY_DELIM);
                if (value is null || at < text.Length && text[at] != PARAM_DELIM) return false;
                _params[name] = new LinkParam(text, start, at - start, value);
            }

            at++;
        }

        return true;
    }

    /// <summary>Takes what stands before the next of the given characters. Null where the text ends behind a quote.</summary>
    private static string? Read(string text, ref int at, int end, params ReadOnlySpan<char> stops)
    {
        var value = new StringBuilder();
        for (; at < end && !stops.Contains(text[at]); at++)
        {
            if (text[at] == ESCAPE_CHAR && ++at == end) return null;
            value.Append(text[at]);
        }

        return value.ToString();
    }

    /// <summary>A value as it stands in its link. In one that holds several, quotes keep their delimiters inside.</summary>
    public readonly struct LinkParam
    {
        private readonly string _text;
        private readonly int _start, _length;

        internal LinkParam(string text, int start, int length, string value) => (_text, _start, _length, Value) = (text, start, length, value);

        /// <summary>Without the quotes.</summary>
        public string Value { get; }

        public string OriginalValue => _text.Substring(_start, _length);

        public IEnumerable<string> AsEnumerable(char delim)
        {
            for (int at = _start, end = _start + _length; at < end; at++) yield return Read(_text, ref at, end, delim)!;
        }

        /// <summary>Ends at the first pair that isn't one.</summary>
        public IEnumerable<KeyValuePair<string, string>> AsDictionaryEntries(char keyvalDelim, char delim, Action? onError = null)
        {
            for (int at = _start, end = _start + _length; at < end; at++)
            {
                string key = Read(_text, ref at, end, keyvalDelim, delim)!;
                if (at + 1 >= end || _text[at] != keyvalDelim)
                {
                    onError?.Invoke();
                    yield break;
                }

                at++;
                string value = Read(_text, ref at, end, keyvalDelim, delim)!;
                if (at < end && _text[at] == keyvalDelim)
                {
                    onError?.Invoke();
                    yield break;
                }

                yield return new KeyValuePair<string, string>(key, value);
            }
        }
    }
}
