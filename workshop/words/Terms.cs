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
    public static Term Name(string name) => new(Node<PropertyExpression>(name, ("_key", (Term)name)));

    /// <summary>Calls a function that the scope knows; functions of a value are called as <c>items["first"].Call()</c>.</summary>
    public static Term Call(string function, params ReadOnlySpan<Term> args) => Name(function).Call(args);

    /// <summary>A value of any other kind that stories can store.</summary>
    public static Term Value(object? value) => Literal(value);

    public static Term List(params ReadOnlySpan<Term> items) =>
        new(Node<ArrayExpression>($"[{Join(items)}]", ("_expressions", Nodes(items))));

    public static Term Dict(params ReadOnlySpan<(Term Key, Term Value)> pairs)
    {
        if (pairs.IsEmpty) return Name("dict").CallAs("[:]");
        Expression[] entries = pairs.ToArray().Select(entry => (Expression)Entry(entry.Key, entry.Value)).ToArray();
        return new Term(Node<ArrayExpression>(
            $"{{{string.Join<Expression>(", ", entries)}}}", ("_expressions", entries), ("_isDictionary", true)));
    }

    /// <summary>A pair. A map whose results are pairs gives a dictionary.</summary>
    public static Term Entry(Term name, Term value)
    {
        string key = NameIn(name) ?? ((Expression)name is LiteralExpression ? name.ToString() : $"[{name}]");
        return new Term(Node<KeyValueExpression>($"{key}: {value}", ("Key", name), ("Value", value)));
    }

    /// <summary>A place, a rotation in degrees, or a size.</summary>
    public static Term V3(Term x, Term y, Term z) => Call("v3", x, y, z);

    /// <summary>A camera's angle of view in degrees, for one that sees so far above and below its middle at a distance.</summary>
    public static Term AngleOf(Term half, double distance) =>
        Call("radians_to_degrees", Call("acos", distance / Call("sqrt", half * half + distance * distance)) * 2);

    /// <summary>A colour, such as <c>#FFB866</c>.</summary>
    public static Term Rgb(string code)
    {
        int value = Convert.ToInt32(code[1..], 16);
        return Call("rgba", (value >> 16) / 255.0, (value >> 8 & 255) / 255.0, (value & 255) / 255.0, 1);
    }

    /// <summary>Whole numbers in a row, both ends included.</summary>
    public static Term Seq(Term from, Term to) => Name("seq").CallAs($"{from.Operand}..{to.Operand}", from, to);

    public static Term If(Term condition, Term then, Term otherwise) => If([(condition, then)], otherwise);

    /// <summary>The result of the first condition that is true.</summary>
    public static Term If(ReadOnlySpan<(Term Condition, Term Result)> cases, Term otherwise)
    {
        string texts = string.Concat(cases.ToArray().Select(entry => $"{entry.Condition.Operand} ? {entry.Result.Operand} : "));
        return new Term(Node<MapExpression>(
            texts + otherwise.Operand, ("_map", Map(cases)), ("_default", otherwise)), isOperation: true);
    }

    /// <summary>
    /// A function of the script: <c>Lambda((a, b) => a + b)</c>. Its parameters have their names in the script too, and the defaults
    /// belong to the last of them. One whose parameters all have defaults runs wherever its value is read: to hand it on as a function,
    /// wrap it in a call of no_unwrap.
    /// </summary>
    public static Term Lambda(Func<Term> body) => Function(body, []);

    /// <inheritdoc cref="Lambda(Func{Term})"/>
    public static Term Lambda(Func<Term, Term> body, params ReadOnlySpan<Term> defaults) => Function(body, defaults);

    /// <inheritdoc cref="Lambda(Func{Term})"/>
    public static Term Lambda(Func<Term, Term, Term> body, params ReadOnlySpan<Term> defaults) => Function(body, defaults);

    /// <inheritdoc cref="Lambda(Func{Term})"/>
    public static Term Lambda(Func<Term, Term, Term, Term> body, params ReadOnlySpan<Term> defaults) => Function(body, defaults);

    /// <summary>A text with terms in it: <c>Text($"{hp} of {max}")</c>.</summary>
    public static Term Text(FormattableString text)
    {
        Term[] args = text.GetArguments().Select(argument => argument is Term term ? term : Literal(argument)).ToArray();
        string source = string.Format(text.Format, args.Select(argument => (object)$"{{{argument}}}").ToArray());
        return new Term(Node<StringExpression>($"'{source}'", ("_format", (Term)text.Format), ("_args", Nodes(args))));
    }

    /// <summary>Null where the term fails.</summary>
    public static Term Optional(Term term) => new(Node<OptionalExpression>(term.Operand + "?", ("_expression", term)));

    /// <summary>A text for the player, by its id in the string tables.</summary>
    [OverloadResolutionPriority(1)]
    public static Term Localized(string id, params ReadOnlySpan<Term> arguments) =>
        new(Node<LocalizedStringExpression>($"@{id}({Join(arguments)})", ("_id", id), ("_args", Nodes(arguments))));

    /// <summary>A text for the player, by its id in the string tables, with arguments by the names that the text uses.</summary>
    public static Term Localized(string id, params ReadOnlySpan<(string Name, Term Value)> arguments)
    {
        (string Name, Term Value)[] args = arguments.ToArray();
        return new Term(Node<LocalizedStringExpression>(
            $"@{id}({args.Select(arg => $"{arg.Name}: {arg.Value}").Join(", ")})",
            ("_id", id), ("_namedArgs", args.ToDictionary(arg => arg.Name, arg => (Expression)arg.Value))));
    }

    /// <summary>A roll of dice: <c>RollDice(3, 6)</c> throws three of six sides.</summary>
    public static Term RollDice(int count, int sides) =>
        Name("dice")["roll"].CallAs($"{count}d{sides}", Name("rand"), count, sides);

    /// <summary>A playing card by its face and suit: "QH", "TS", or "JK" for a joker.</summary>
    public static Term NewCard(string code) => CV.Ivra.Minigames.Card.TryParse(code, out _)
        ? Name("cards")["new_card"].CallAs(code, code)
        : throw new ArgumentException($"There is no card '{code}'");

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
            $"({texts.Join(", ")}) => {result}", ("_args", parameters), ("_body", result)), isOperation: true);
    }
}
