using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class FuncValueTests
{
    private static readonly Dictionary<string, Expression?> _noArgs = [];

    private readonly VarValue<long> _hp = new(10, null);
    private readonly Context _context;
    private int _runs;

    public FuncValueTests()
    {
        Func<object?, object?> count = value =>
        {
            _runs++;
            return value;
        };
        _context = Context.Create(ScriptFunctions.Context).Set("hp", _hp).SetFunction("noted", count).Set("value_scope", "SIM");
    }

    private static Dictionary<string, Expression?> Args(params (string Name, object? Default)[] args)
    {
        var table = new Dictionary<string, Expression?>();
        foreach ((string name, object? standard) in args) table[name] = standard is null ? null : Script.Nodes.Of(standard);
        return table;
    }

    private IGettable Create(ProtoFunc proto) => proto.CreateValueInstance(_context, "SIM", new CallbackToken());

    [Fact]
    public void A_definition_gives_the_least_that_does()
    {
        Expression body = Name("args")[0] + 1;
        (ProtoFunc Proto, Type Value, Type? Function)[] rows =
        [
            (new() { Exp = body }, typeof(InvokableGettableExpression), null),
            (new() { Exp = body, Args = Args(("a", 1)) }, typeof(InvokableGettableExpression), null),
            (new() { Exp = body, Args = Args(("a", null)) }, typeof(Getter<object>), typeof(InvokableExpression)),
            (new() { Exp = body, Args = Args(("a", 1)), Cached = Value(false) }, typeof(GettableFuncValue), null),
            (new() { Exp = body, Args = Args(("a", null)), Effects = [] }, typeof(Getter<object>), typeof(FuncValue)),
        ];
        foreach ((ProtoFunc proto, Type type, Type? function) in rows)
        {
            IGettable value = Create(proto);
            Assert.Equal((type, function), (value.GetType(), function is null ? null : value.Get()!.GetType()));
            Scripts.Give(Context.Create(ScriptFunctions.Context).Set("next", value), (Call("next", 4), "5"));
        }
    }

    [Fact]
    public void Results_are_kept_for_each_set_of_arguments()
    {
        IGettable sum = Create(new()
        {
            Args = Args(("a", null), ("b", 2)), Cached = Value(true), Exp = Call("noted", Name("a").Infix("??", Name("b"))),
        });
        var function = (FuncValue)sum.Get()!;
        (object?[] Args, object? Result, int Runs)[] rows =
        [
            ([1L, 2L], 1L, 1),
            ([1L, 2L], 1L, 1),
            ([new VarValue<long>(1, null)], 1L, 1),
            ([1L, 3L], 1L, 2),
            ([], 2L, 3),
            ([null, 2L], 2L, 3),
            ([1L, 2L, 9L], 1L, 4),
            ([1L, 2L, 9L], 1L, 5),
        ];
        foreach ((object?[] args, object? result, int runs) in rows) Assert.Equal((result, runs), (function.Invoke(args), _runs));

        var dirty = (ISettable)sum.ScriptGet("dirty")!;
        dirty.Set(false);
        function.Invoke(1L, 2L);
        Assert.Equal((5, "SIM"), (_runs, ((IScoped)dirty).Scope));
        dirty.Set(true);
        function.Invoke(1L, 2L);
        Assert.Equal((6, false), (_runs, function.Dirty!.Get()));
    }

    [Fact]
    public void Results_are_kept_until_a_dependency_changes()
    {
        IGettable twice = Create(new()
        {
            Args = _noArgs, DependsOn = List(Name("hp"), Null), Exp = Call("noted", Name("hp") * 2),
        });
        Assert.Equal((20L, 20L, 1), (twice.Get(), twice.Get(), _runs));
        _hp.Set(11);
        Assert.Equal((22L, 22L, 2), (twice.Get(), twice.Get(), _runs));

        var bag = new ListValue(null, "SIM");
        _context.Set("bag", bag);
        IGettable size = Create(new() { Args = _noArgs, DependsOn = Name("bag"), Exp = Name("bag")["count"] + 0 });
        Assert.Equal(0L, size.Get());
        bag.Add("apple");
        Assert.Equal(1L, size.Get());
    }

    [Fact]
    public void A_result_isn_t_kept_when_a_dependency_changes_meanwhile()
    {
        IGettable value = Create(new()
        {
            Args = _noArgs, DependsOn = Name("hp"), Exp = Name("hp"),
            Effects = [new CallEffect(_ => _hp.Set(Math.Min(_hp.Get() + 1, 12)))],
        });
        Assert.Equal((11L, 12L, 12L), (((IGettable)value.Get()!).Get(), ((IGettable)value.Get()!).Get(), _hp.Get()));
    }

    [Fact]
    public void Local_values_and_effects_have_a_scope_of_their_own()
    {
        string? valueScope = null;
        object? manager = "unset";
        _context.Set("task_manager", new object());
        IGettable function = Create(new()
        {
            Args = Args(("n", 3)),
            Values = new() { Values = new() { ["local"] = new ProtoCell(Name("n") + 1) } },
            Effects =
            [
                new CallEffect(scope =>
                {
                    (valueScope, manager) = ((string?)scope.ScriptGet("value_scope"), scope.ScriptGet("task_manager"));
                    ((ISettable)scope.ScriptGet("local")!).Set(ScriptFunctions.Add(scope.ScriptGet("local"), 10));
                }),
            ],
            Exp = Name("local") * 2,
        });
        Assert.Equal((28L, 28L, null), (function.Get(), function.Get(), manager));
        Assert.StartsWith("func_", valueScope);
        Assert.Null(Create(new() { Effects = [] }).Get());
    }

    [Fact]
    public void Failures_say_where_they_are()
    {
        (ProtoFunc Proto, string Message)[] rows =
        [
            (new() { Exp = Value(1), Cached = Value(true), Args = Args(("x", Name("missing"))) }, "Error evaluating arg (x) in <func> (1)"),
            (new() { Effects = [new CallEffect(_ => throw new NotSupportedException("no"))] }, "Error invoking Effect Func ("),
            (new() { Values = new() { Values = new() { ["v"] = new ProtoValue { LazyDefault = false } } } },
                "Error initializing Values in Effect Func ("),
        ];
        foreach ((ProtoFunc proto, string message) in rows)
        {
            string? error = Record.Exception(() => Create(proto).Get())?.Message;
            Assert.StartsWith($"Error invoking <func> {proto.Exp}:\n", error);
            Assert.Contains(message, error);
        }
        Rows.Fail(("ArgumentNullException expression_", () => Create(new ProtoFunc())));
    }
}
