using System;
using System.Globalization;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Text;
using static CV.ICU.MessageError;

namespace CV.ICU;

/// <summary>Puts a message together for one set of arguments.</summary>
internal sealed class MessageWriter(string[] names, Formattable[] values, CultureInfo culture)
{
    private readonly StringBuilder _text = new();

    public string Write(MessagePart[] message)
    {
        Write(message, default);
        return _text.ToString();
    }

    private void Write(MessagePart[] message, Formattable count)
    {
        if (!RuntimeHelpers.TryEnsureSufficientExecutionStack()) throw new MessageException(U_PATTERN_SYNTAX_ERROR);
        foreach (MessagePart part in message)
        {
            switch (part)
            {
                case TextPart text:
                    _text.Append(text.Text);
                    break;
                case CountPart:
                    NumberPattern.Standard.Write(_text, count, culture);
                    break;
                case ArgumentPart argument when Array.IndexOf(names, argument.Name) is var index:
                    if (index < 0) _text.Append('{').Append(argument.Name).Append('}');
                    else Write(argument, values[index]);
                    break;
            }
        }
    }

    private void Write(ArgumentPart argument, Formattable value)
    {
        switch (argument)
        {
            case ValuePart { Pattern: var pattern }:
                if (value.Text is null) (pattern ?? NumberPattern.Standard).Write(_text, value, culture);
                else if (pattern is null) _text.Append(value.Text);
                else throw new MessageException(U_INVALID_FORMAT_ERROR);
                break;
            case SelectPart select:
                Write(Choose(select.Choices, value.Text ?? throw new MessageException(U_INVALID_FORMAT_ERROR)), default);
                break;
            case PluralPart plural:
                if (value.Text is not null) throw new MessageException(U_ILLEGAL_ARGUMENT_ERROR);
                Formattable count = plural.Offset == 0 ? value : new Formattable(value.Number - plural.Offset);
                MessagePart[]? exact = plural.Choices.FirstOrDefault(choice => choice.Exact == value.Number)?.Message;
                Write(exact ?? Choose(plural.Choices, Keyword(plural, count)), count);
                break;
        }
    }

    private string Keyword(PluralPart plural, Formattable count) =>
        double.IsFinite(count.Number) ? PluralRules.For(culture, plural.Ordinal).Select(plural.Shown.Round(count)) : "other";

    private static MessagePart[] Choose(Choice[] choices, string keyword) =>
        (choices.FirstOrDefault(choice => choice.Keyword == keyword) ?? choices.First(choice => choice.Keyword == "other")).Message;
}
