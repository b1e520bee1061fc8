using System;

namespace CV.ICU;

/// <summary>The names under which failures are known to those who write messages.</summary>
internal enum MessageError
{
    /// <summary>A text where a plural asks for a number, or an unknown kind of argument.</summary>
    U_ILLEGAL_ARGUMENT_ERROR,

    /// <summary>A text for a number, or a number for a select.</summary>
    U_INVALID_FORMAT_ERROR,
    U_UNSUPPORTED_ERROR,
    U_PATTERN_SYNTAX_ERROR,
    U_UNMATCHED_BRACES,

    /// <summary>A choice without "other".</summary>
    U_DEFAULT_KEYWORD_MISSING,
}

internal sealed class MessageException(MessageError code) : Exception(code.ToString())
{
    public MessageError Code => code;
}
