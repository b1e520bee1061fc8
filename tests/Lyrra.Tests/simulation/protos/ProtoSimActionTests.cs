/*
 * Exercises ProtoSimAction through a sample action that buys things for gold: whether it may run,
 * at what cost and with which messages, asked from C# and from scripts. The given parameters are
 * validated against the schema and put in the scope under the name action, where the sample's rule
 * and price read count. Rule and Price replace expression-driven requirements and costs by plain
 * functions, so the expected results follow from count and the 5 gold. Further tests cover
 * defaults, the refusal to execute, and how a command merges its two fetch expressions.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static CV.Ivra.ProtoSimAction;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ProtoSimActionTests
{
    /// <summary>
    /// Static, and so shared by the tests and by several actions: no test may change it. Count is
    /// required and has no default, which makes a run of the sample action without parameters fail
    /// validation.
    /// </summary>
    private static readonly ProtoParams _schema = new()
    {
        Params = new() { ["count"] = new ProtoParameterInfo { Name = "count", Required = true } },
    };

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so what one test sets in this scope
    /// is not seen by the next.
    /// </summary>
    private readonly Context _scope = Context.Create(ScriptFunctions.Context).Set("gold", 5L);

    /// <summary>Buys a number of things for a gold piece each, at most three at once.</summary>
    private readonly ProtoSimAction _buy = new()
    {
        Name = "buy",
        BlockParams = _schema,
        ActionRequirement = new Rule(scope => Give<long>(scope, Name("action")["count"]) <= 3, "too many"),
        Costs = [new Price(scope => Give<long>(scope, Name("action")["count"]))],
        Requirements = new() { ["cheap"] = new Rule(scope => Give<long>(scope, Name("action")["count"]) < 2, "dear") },
    };

    private static T Give<T>(IScriptInspectable? scope, Term term) => ((Expression)term).Evaluate<T>(scope);

    private static Dictionary<string, object?> Count(long count) => new() { ["count"] = count };

    /// <summary>
    /// A count of 2 passes both checks; 4 breaks the limit of three but is covered by 5 gold; 6
    /// breaks both, and the flags are combined. Without parameters only the validation failure is
    /// reported, while MeetActionReqs still answers true.
    /// </summary>
    [Fact]
    public void An_action_says_whether_it_may_run_and_why_not()
    {
        (Dictionary<string, object?>? Given, EvalResult Result, string Texts, bool Required)[] rows =
        [
            (Count(2), EvalResult.Passed, "", true),
            (Count(4), EvalResult.ActionRequirementsFailed, "too many", false),
            (Count(6), EvalResult.ActionRequirementsFailed | EvalResult.CostsFailed, "too many, no gold", false),
            (null, EvalResult.ParameterValidationFailed, "", true),
        ];
        foreach ((Dictionary<string, object?>? given, EvalResult result, string texts, bool required) in rows)
        {
            var messages = new List<LocalizedString>();
            // One list serves both message arguments, so the joined text also fixes that the
            // requirement speaks before the cost.
            Assert.Equal((result, result == EvalResult.Passed), (_buy.Evaluate(_scope, given, messages, messages), _buy.CanExecute(_scope, given)));
            Assert.Equal((texts, required), (string.Join(", ", messages), _buy.MeetActionReqs(_scope, given)));
        }
        // The same missing count does not stop an action that has neither an action requirement
        // nor costs.
        Assert.Equal(EvalResult.Passed, new ProtoSimAction { BlockParams = _schema }.Evaluate(_scope, null));
    }

    [Fact]
    public void Costs_and_named_requirements_are_asked_with_the_parameters_of_the_run()
    {
        // Five gold pays for 5 and not for 6, unless the third argument is true. Parameters that
        // fail validation give false for costs met and null for the list of costs. A name missing
        // among the action's requirements is false, while an action without requirements gives
        // null.
        Rows.AreEqual(
            (true, _buy.CostsMet(_scope, Count(5))), (false, _buy.CostsMet(_scope, Count(6))), (true, _buy.CostsMet(_scope, Count(6), true)),
            (false, _buy.CostsMet(_scope, null)), (true, new ProtoSimAction().CostsMet(_scope, null)),
            (6L, _buy.GetCosts(_scope, Count(6))!.Single().Amount), (null, _buy.GetCosts(_scope, null)),
            (true, _buy.EvalRequirement(_scope, "cheap", Count(1))), (false, _buy.EvalRequirement(_scope, "cheap", Count(2))),
            (false, _buy.EvalRequirement(_scope, "cheap", null)), (false, _buy.EvalRequirement(_scope, "other", Count(1))),
            (null, new ProtoSimAction().EvalRequirement(_scope, "cheap", null)));
    }

    [Fact]
    public void Scripts_ask_the_same()
    {
        // The handler has the same costs but no limit on count, so its refusal of 6 comes from the
        // costs.
        _scope.Set("buy", _buy).Set("handler", new ProtoSimActionHandler { BlockParams = _schema, Costs = _buy.Costs }).Set("n", 6L);
        // The count is itself an expression, n, which has to be resolved to 6 in the scope of the
        // calling script.
        Term buy = Name("buy"), six = Dict(("count", Name("n")));
        Rows.AreEqual(
            (false, Give<bool>(_scope, buy["can_execute"].Call(six))), (false, Give<bool>(_scope, buy["can_execute"].Call())),
            (false, Give<bool>(_scope, buy["meet_action_reqs"].Call(six))), (6L, Give<long>(_scope, buy["get_costs"].Call(six)[0]["amount"])),
            (false, Give<bool>(_scope, buy["eval_requirement"].Call("cheap", six))),
            (6L, Give<long>(_scope, buy["build_proxy_context"].Call(six)["action"]["count"])),
            (null, Give<object?>(_scope, buy["build_proxy_context"].Call())),
            (false, Give<bool>(_scope, Name("handler")["can_execute"].Call(six))));
    }

    [Fact]
    public void Defaults_fill_in_and_wrong_parameters_never_run()
    {
        // The given 4 takes the place of the default 1 for a, and b then reads it twice, once by
        // name and once through params: 4 + 4 = 8.
        var action = new ProtoSimAction { Params = new() { ["a"] = Value(1), ["b"] = Name("a") + Name("params")["a"] } };
        Assert.True(action.BuildAndValidateParameters(_scope, new() { ["a"] = 4L }, out Dictionary<string, object?>? parameters));
        Assert.Equal((4L, 8L), (parameters!["a"], parameters["b"]));
        // Execute does not report bad parameters as a result but throws.
        var error = Assert.Throws<InvalidOperationException>(() => _buy.Execute(new CV.Ivra.Simulation(), _scope, null, null));
        Assert.Equal("Action parameter validation failed", error.Message);
    }

    [Fact]
    public void A_command_fetches_what_both_its_expressions_give()
    {
        var kept = new Dictionary<string, object?> { ["a"] = 1L };
        _scope.Set("kept", kept);
        var child = new ExpressionMap { Evaluatables = new() { ["a"] = (Expression)Value(2), ["b"] = (Expression)Value(3) } };
        string? Fetch(Expression? param, ExpressionMap? map) =>
            new ProtoSimCommand { FetchParam = param, FetchChild = map }.EvaluateFetch(_scope) is { } fetched ? ScriptFunctions.Print(fetched) : null;
        // Where both give a, FetchParam wins: kept has 1 and child has 2, so the result has 1, and
        // only b comes from child. The last pair is evaluated after the fetches and shows that b
        // was not written into kept itself.
        Rows.AreEqual(
            ("""{"a": 1, "b": 3}""", Fetch(Name("kept"), child)), ("""{"a": 2, "b": 3}""", Fetch(null, child)), ("""{"a": 1}""", Fetch(Name("kept"), null)),
            (null, Fetch(null, null)), (1, kept.Count));
    }

    /// <summary>
    /// Overrides Evaluate altogether, so the predicate alone decides. The message is added only on
    /// failure, and a null list means that the caller wants none.
    /// </summary>
    private sealed class Rule(Predicate<IScriptInspectable?> holds, string message) : Requirement
    {
        public override bool Evaluate(IScriptInspectable? context, List<LocalizedString>? messages)
        {
            bool isMet = holds(context);
            if (!isMet) messages?.Add(LocalizedString.Invalid(message));
            return isMet;
        }
    }

    /// <summary>
    /// Evaluate asks its own EvaluateCost, so the verdict and the listed amount come from one
    /// calculation.
    /// </summary>
    private sealed class Price(Func<IScriptInspectable?, long> amount) : Cost
    {
        public override bool Evaluate(IScriptInspectable? context, List<LocalizedString>? messages)
        {
            bool isMet = EvaluateCost(context, [])![0].CostMet;
            if (!isMet) messages?.Add(LocalizedString.Invalid("no gold"));
            return isMet;
        }

        public override List<Data> EvaluateCost(IScriptInspectable? context, List<Data>? list)
        {
            // The gold is read as a number and wrapped in a new value for the entry. The list
            // belongs to the caller and must not be null, since the entry is added to it and the
            // same list returned.
            list!.Add(new Data(new VarValue<long>(context.ScriptGetOrDefault<long>("gold"), null), amount(context), this));
            return list;
        }
    }
}
