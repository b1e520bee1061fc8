using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using static Lyrra.Workshop.Notation;

namespace Lyrra.Workshop;

/// <summary>
/// The words in which scripts are written, beside the operators of <see cref="Term"/>. For <c>using static</c>:
/// <code>If(Name("hp") &lt; 5, "weak", Text($"{Name("hp")} left"))</code>
/// </summary>
public static class Terms
{
    public static readonly Term Null = new(new LiteralExpression());

    /// <summary>The value or function that the scope knows under a name.</summary>
    public static Term Name(string name_) => new(Node<PropertyExpression>(name_, ("_key", (Term)name_)));

    /// <summary>Calls a function that the scope knows; functions of a value are called as <c>items["first"].Call()</c>.</summary>
    public static Term Call(string function_, params ReadOnlySpan<Term> args_) => Name(function_).Call(args_);

    /// <summary>A value of any other kind that stories can store.</summary>
    public static Term Value(object? value_) => Literal(value_);

    public static Term List(params ReadOnlySpan<Term> items_) =>
        new(Node<ArrayExpression>($"[{Join(items_)}]", ("_expressions", Nodes(items_))));

    public static Term Dict(params ReadOnlySpan<(Term Key, Term Value)> entries_)
    {
        if (entries_.IsEmpty) return Name("dict").CallAs("[:]");
        Expression[] entries = entries_.ToArray().Select(entry => (Expression)Entry(entry.Key, entry.Value)).ToArray();
        return new Term(Node<ArrayExpression>(
            $"{{{string.Join<Expression>(", ", entries)}}}", ("_expressions", entries), ("_isDictionary", true)));
    }

    /// <summary>A pair. A map whose results are pairs gives a dictionary.</summary>
    public static Term Entry(Term key_, Term value_)
    {
        string key = NameIn(key_) ?? ((Expression)key_ is LiteralExpression ? key_.ToString() : $"[{key_}]");
        return new Term(Node<KeyValueExpression>($"{key}: {value_}", ("Key", key_), ("Value", value_)));
    }

    /// <summary>A place, a rotation in degrees, or a size.</summary>
    public static Term V3(Term x_, Term y_, Term z_) => Call("v3", x_, y_, z_);

    /// <summary>A colour, such as <c>#FFB866</c>.</summary>
    public static Term Rgb(string code_)
    {
        int value = Convert.ToInt32(code_[1..], 16);
        return Call("rgba", (value >> 16) / 255.0, (value >> 8 & 255) / 255.0, (value & 255) / 255.0, 1);
    }

    /// <summary>Whole numbers in a row, both ends included.</summary>
    public static Term Seq(Term from_, Term to_) => Name("seq").CallAs($"{from_.Operand}..{to_.Operand}", from_, to_);

    public static Term If(Term condition_, Term then_, Term otherwise_) => If([(condition_, then_)], otherwise_);

    /// <summary>The result of the first condition that is true.</summary>
    public static Term If(ReadOnlySpan<(Term Condition, Term Result)> cases_, Term otherwise_)
    {
        string texts = string.Concat(cases_.ToArray().Select(entry => $"{entry.Condition.Operand} ? {entry.Result.Operand} : "));
        return new Term(Node<MapExpression>(
            texts + otherwise_.Operand, ("_map", Map(cases_)), ("_default", otherwise_)), isOperation_: true);
    }

    /// <summary>
    /// A function of the script: <c>Lambda((a, b) => a + b)</c>. Its parameters have their names in the script too, and the defaults
    /// belong to the last of them. One whose parameters all have defaults runs wherever its value is read: to hand it on as a function,
    /// wrap it in a call of no_unwrap.
    /// </summary>
    public static Term Lambda(Func<Term> body_) => Function(body_, []);

    /// <inheritdoc cref="Lambda(Func{Term})"/>
    public static Term Lambda(Func<Term, Term> body_, params ReadOnlySpan<Term> defaults_) => Function(body_, defaults_);

    /// <inheritdoc cref="Lambda(Func{Term})"/>
    public static Term Lambda(Func<Term, Term, Term> body_, params ReadOnlySpan<Term> defaults_) => Function(body_, defaults_);

    /// <inheritdoc cref="Lambda(Func{Term})"/>
    public static Term Lambda(Func<Term, Term, Term, Term> body_, params ReadOnlySpan<Term> defaults_) => Function(body_, defaults_);

    /// <summary>A text with terms in it: <c>Text($"{hp} of {max}")</c>.</summary>
    public static Term Text(FormattableString text_)
    {
        Term[] args = text_.GetArguments().Select(argument => argument is Term term ? term : Literal(argument)).ToArray();
        string source = string.Format(text_.Format, args.Select(argument => (object)$"{{{argument}}}").ToArray());
        return new Term(Node<StringExpression>($"'{source}'", ("_format", (Term)text_.Format), ("_args", Nodes(args))));
    }

    /// <summary>Null where the term fails.</summary>
    public static Term Optional(Term term_) => new(Node<OptionalExpression>(term_.Operand + "?", ("_expression", term_)));

    /// <summary>A text for the player, by its id in the string tables.</summary>
    [OverloadResolutionPriority(1)]
    public static Term Localized(string id_, params ReadOnlySpan<Term> args_) =>
        new(Node<LocalizedStringExpression>($"@{id_}({Join(args_)})", ("_id", id_), ("_args", Nodes(args_))));

    /// <summary>A text for the player, by its id in the string tables, with arguments by the names that the text uses.</summary>
    public static Term Localized(string id_, params ReadOnlySpan<(string Name, Term Value)> args_)
    {
        (string Name, Term Value)[] args = args_.ToArray();
        return new Term(Node<LocalizedStringExpression>(
            $"@{id_}({args.Select(arg => $"{arg.Name}: {arg.Value}").Join(", ")})",
            ("_id", id_), ("_namedArgs", args.ToDictionary(arg => arg.Name, arg => (Expression)arg.Value))));
    }

    /// <summary>A roll of dice: <c>RollDice(3, 6)</c> throws three of six sides.</summary>
    public static Term RollDice(int count_, int sides_) =>
        Name("dice")["roll"].CallAs($"{count_}d{sides_}", Name("rand"), count_, sides_);

    /// <summary>A playing card by its face and suit: "QH", "TS", or "JK" for a joker.</summary>
    public static Term NewCard(string code_) => CV.Ivra.Minigames.Card.TryParse(code_, out _)
        ? Name("cards")["new_card"].CallAs(code_, code_)
        : throw new ArgumentException($"There is no card '{code_}'");

    /// <summary>
    /// The memory of tables with a KarmaKey. A simulation in which they are rolled has it as a value: <c>["karma_datastore"] = new
    /// ProtoVarValue { Value = NewKarma }</c>
    /// </summary>
    public static Term NewKarma => Name("from_b64").CallAs("new karma", "BAEA/n50KgAAAAAAAAEAAAAEAAAAAAAAAP//AAAAAA==");

    private static Term Function(Delegate body, ReadOnlySpan<Term> defaults)
    {
        (string[] names, Term result) = Apply(body);
        if (defaults.Length > names.Length)
            throw new ArgumentException($"{defaults.Length} defaults for {names.Length} parameters: {Join(defaults)}");
        var parameters = new Dictionary<string, Expression?>();
        var texts = new List<string>();
        for (int i = 0; i < names.Length; i++)
        {
            int position = i - (names.Length - defaults.Length);
            parameters.Add(names[i], position < 0 ? null : (Expression)defaults[position]);
            texts.Add(position < 0 ? names[i] : $"{names[i]} = {defaults[position]}");
        }
        return new Term(Node<LambdaExpression>(
            $"({texts.Join(", ")}) => {result}", ("_args", parameters), ("_body", result)), isOperation_: true);
    }
}
