namespace CV.ICU;

/// <summary>A piece of a message. A message is an array of them.</summary>
internal abstract record MessagePart;

internal sealed record TextPart(string Text) : MessagePart;

/// <summary>The <c>#</c> of a plural: its number less the offset.</summary>
internal sealed record CountPart : MessagePart;

internal abstract record ArgumentPart(string Name) : MessagePart;

/// <summary>An argument shown as it is, or a number shown by a pattern.</summary>
internal sealed record ValuePart(string Name, NumberPattern? Pattern) : ArgumentPart(Name);

internal sealed record SelectPart(string Name, Choice[] Choices) : ArgumentPart(Name);

/// <summary>Its keywords go by the digits that <paramref name="Shown"/> gives: 1 and 1.00 may differ.</summary>
internal sealed record PluralPart(string Name, bool Ordinal, double Offset, Choice[] Choices, NumberPattern Shown) : ArgumentPart(Name);

/// <summary>A message for a keyword, or for an exact number.</summary>
internal sealed record Choice(string? Keyword, double? Exact, MessagePart[] Message);
