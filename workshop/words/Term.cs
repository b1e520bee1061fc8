using System;
using System.Linq;
using CV.Core;
using static Lyrra.Workshop.Notation;

namespace Lyrra.Workshop;

/// <summary>
/// A part of a script, written in C#: <c>(Name("hp") + 1) * 2 > 10 &amp; Name("alive")</c>. It converts to the expression that stories
/// store. Texts, numbers and truth values stand for themselves, and <see cref="Terms"/> has everything that no operator of C# can say.
/// </summary>
public readonly struct Term
{
    private readonly Expression? _node;

    /// <summary>Whether the term needs parentheses within others.</summary>
    private readonly bool _isOperation;

    internal Term(Expression node, bool isOperation = false) => (_node, _isOperation) = (node, isOperation);

    /// <summary>A member: <c>hero["name"]</c>, <c>items[0]</c>.</summary>
    public Term this[Term key] => new(Node<PropertyExpression>(
        Operand + (NameIn(key) is { } name ? "." + name : $"[{key}]"), ("_root", this), ("_key", key)));

    public static implicit operator Expression(Term given) => given._node ?? Terms.Null._node!;

    /// <summary>A parameter that was left out gives none.</summary>
    public static implicit operator Expression?(Term? given) => given is { } term ? (Expression)term : null;

    public static implicit operator Term(Expression node) => new(node);
    public static implicit operator Term(string text) => Literal(text);
    public static implicit operator Term(bool flag) => Literal(flag);
    public static implicit operator Term(long number) => Literal(number);
    public static implicit operator Term(double number) => Literal(number);
    public static implicit operator Term(FixedPointNumber number) => Literal(number);

    public static Term operator +(Term a, Term b) => a.Infix("+", b);
    public static Term operator -(Term a, Term b) => a.Infix("-", b);
    public static Term operator *(Term a, Term b) => a.Infix("*", b);
    public static Term operator /(Term a, Term b) => a.Infix("/", b);
    public static Term operator %(Term a, Term b) => a.Infix("%", b);
    public static Term operator <(Term a, Term b) => a.Infix("<", b);
    public static Term operator <=(Term a, Term b) => a.Infix("<=", b);
    public static Term operator ==(Term a, Term b) => a.Infix("==", b);
    public static Term operator >=(Term a, Term b) => a.Infix(">=", b);
    public static Term operator >(Term a, Term b) => a.Infix(">", b);
    public static Term operator !=(Term a, Term b) => a.Infix("!=", b);
    public static Term operator &(Term a, Term b) => a.Infix("&&", b);
    public static Term operator |(Term a, Term b) => a.Infix("||", b);
    public static Term operator -(Term a) => Operation("prefix -", $"-{a.Operand}", a);
    public static Term operator !(Term a) => Operation("prefix !", $"!{a.Operand}", a);

    /// <summary>The operators that C# lacks, or to which it gives another rank: ^, ===, !==, ??, in, not in.</summary>
    public Term Infix(string symbol, Term other) =>
        Operation("infix " + symbol, $"{Operand} {symbol} {other.Operand}", this, other);

    /// <summary>
    /// The term's value at that moment, to be kept. Something that is set to a value itself follows that value, until the next load.
    /// </summary>
    public Term Now => (Expression)this switch
    {
        LiteralExpression => this,
        ArrayExpression { IsDictionary: false, Expressions: { } items } => Terms.List([.. items.Select(static item => ((Term)item).Now)]),
        _ => new Term(
            Node<MapExpression>(
                ToString(), ("_root", this), ("_element", "item"), ("_default", Terms.Call("get", Terms.Name("item")))),
            _isOperation),
    };

    public Term Factorial() => Operation("postfix !", Operand + "!", this);

    public Term Call(params ReadOnlySpan<Term> args) => CallAs($"{Operand}({Join(args)})", args);

    /// <summary>
    /// Each element in turn: <c>items.Map(item => item * 2)</c>. The parameters, a second one for the position, have their names in the
    /// script too. All elements share one scope: functions that are made here see the last element when they run later.
    /// </summary>
    public Term Map(Func<Term, Term> each) => ForEach("map", "_default", each);

    /// <inheritdoc cref="Map(Func{Term, Term})"/>
    public Term Map(Func<Term, Term, Term> each) => ForEach("map", "_default", each);

    /// <summary>The elements for which the test is true.</summary>
    public Term Filter(Func<Term, Term> test) => ForEach("filter", "_filter", test);

    /// <inheritdoc cref="Filter(Func{Term, Term})"/>
    public Term Filter(Func<Term, Term, Term> test) => ForEach("filter", "_filter", test);

    /// <summary>
    /// The result of the first case that equals the value, or a list of cases that holds it. Of a list or a dictionary, that of each
    /// element. Without any, the value itself.
    /// </summary>
    public Term Switch(params ReadOnlySpan<(Term Case, Term Result)> cases) => Switch(cases, "", null);

    /// <inheritdoc cref="Switch(ReadOnlySpan{ValueTuple{Term, Term}})"/>
    public Term Switch(ReadOnlySpan<(Term Case, Term Result)> cases, Term otherwise) =>
        Switch(cases, $", else: {otherwise}", otherwise);

    /// <summary>The term as messages show it.</summary>
    public override string ToString() =>
        _node is null or LiteralExpression ? LiteralText((_node as LiteralExpression)?.Value) : _node.ToString();

    public override bool Equals(object? obj) => obj is Term other && ReferenceEquals(_node, other._node);

    public override int GetHashCode() => _node?.GetHashCode() ?? 0;

    internal string Operand => _isOperation ? $"({this})" : ToString();

    /// <summary>A call that messages show in another way.</summary>
    internal Term CallAs(string source, params ReadOnlySpan<Term> args) =>
        new(Node<FunctionExpression>(source, ("_func", this), ("_args", Nodes(args))));

    private static Term Operation(string function, string source, params ReadOnlySpan<Term> operands) =>
        new(Terms.Name(function).CallAs(source, operands), isOperation: true);

    private Term Switch(ReadOnlySpan<(Term Case, Term Result)> cases, string end, Term? standard)
    {
        string texts = cases.ToArray().Select(entry => $"{entry.Case}: {entry.Result}").Join(", ");
        return new Term(Node<MapExpression>(
            $"{Operand} switch {{{texts}{end}}}",
            ("_root", this), ("_map", Notation.Map(cases)), ("_default", standard)), isOperation: true);
    }

    private Term ForEach(string kind, string member, Delegate body)
    {
        (string[] names, Term result) = Apply(body);
        return new Term(Node<MapExpression>(
            $"{kind}({names.Join(", ")} in {this}: {result})",
            ("_root", this), ("_element", names[0]), ("_index", names.ElementAtOrDefault(1)), (member, result)));
    }
}
