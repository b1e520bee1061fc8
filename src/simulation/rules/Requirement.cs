/*
 * Decides whether a condition holds and collects the texts that say why it doesn't. Evaluate
 * layers the parameters over the caller's context, then either hands over to the requirement that
 * Ref gives, or combines its own expression with the nested requirements by ReqOp. The nested ones
 * go through the list helpers at the end, which call Evaluate again, so a whole tree fills one
 * shared message list. Scripts come in through ScriptEvaluate, which supplies that list and wraps
 * it with the result.
 */
using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A condition, with the text that says why something can't be had while it doesn't hold.</summary>
public class Requirement : ProtoBreakIf, IScriptInspectable
{
    public Expression? Expression;
    public Expression? Log;
    public Expression? LogExp;
    public Expression? Message;
    public string? Name;
    public Dictionary<string, Expression>? Params;

    /// <summary>Gives the requirement that counts in place of this one.</summary>
    public Expression? Ref;

    /// <summary>How <see cref="Requirements"/> count beside <see cref="Expression"/>.</summary>
    public Op ReqOp;

    public List<Requirement>? Requirements;

    public static new readonly StoredMembers<Requirement> Stored = new(ProtoBreakIf.Stored)
    {
        { "Expression", requirement => ref requirement.Expression },
        { "Log", requirement => ref requirement.Log },
        { "LogExp", requirement => ref requirement.LogExp },
        { "Message", "message", requirement => ref requirement.Message },
        { "Name", "name", requirement => ref requirement.Name },
        { "Params", "params", requirement => ref requirement.Params },
        { "Ref", requirement => ref requirement.Ref },
        { "ReqOp", requirement => ref requirement.ReqOp },
        { "Requirements", "requirements", requirement => ref requirement.Requirements },
        new ScriptMembers<Requirement>().Function("eval", requirement => requirement.ScriptEvaluate, evaluateArgs: false),
    };

    protected override StoredMembers Members => Stored;

    /// <param name="messages">Takes the texts that say what isn't met.</param>
    public virtual bool Evaluate(IScriptInspectable? context, List<LocalizedString>? messages)
    {
        // This runs again at each hop, because following a Ref calls Evaluate on the target.
        Reference.EnsureEnd(this, Name ?? Ref?.ToString());
        // Everything below sees the parameters through this context: the Ref, the expression, the
        // nested requirements and the message.
        context = context.With(Params.Evaluate(context));
        if (Ref is not null)
        {
            Requirement? target = Reference.Follow(
                Ref, context, static value => ScriptConvert.ConvertOrDefault<Requirement>(value),
                $"Failed to evaluate Requirement Ref: {Ref}");
            // A Ref that leads to no requirement counts as met. With a Ref set, this object's own
            // expression, nested requirements and message play no part.
            return target is null || target.Evaluate(context, messages);
        }

        // Without an expression the condition starts as met, so an empty requirement holds.
        bool isMet = Expression is null || Holds(Expression, context, messages);
        if (Requirements is { Count: > 0 })
        {
            // With And, a failed expression leaves the nested requirements unasked, so their
            // messages are missing. With Or, a missing expression must not count as a met
            // alternative: with no expression and two nested requirements that both fail, isMet
            // starts as true, but the null check drops it and the result is false.
            if (ReqOp == Op.And) isMet = isMet && Requirements.EvaluateAnd(context, messages);
            else if (ReqOp == Op.Or) isMet = Expression is not null && isMet || Requirements.EvaluateOr(context, messages);
        }
        // The own message comes after those of the nested requirements, and is evaluated only if
        // the condition failed and someone wants the texts.
        if (!isMet && messages is not null && Message?.Evaluate<LocalizedString?>(context) is { } message) messages.Add(message);
        return isMet;
    }

    /// <param name="parameters">Gives names that the requirement sees first.</param>
    public ReqEval ScriptEvaluate(IScriptInspectable? context, Expression? parameters = null)
    {
        List<LocalizedString> messages = [];
        // The parameters arrive unevaluated, as "eval" is registered with evaluateArgs: false, so
        // they are worked out here in the caller's context.
        context = context.With(parameters?.Evaluate<Dictionary<string, object?>?>(context));
        // Evaluate fills the same list that the answer holds.
        return new ReqEval(messages, Evaluate(context, messages));
    }

    /// <summary>
    /// A test that can't be evaluated counts as not met. Its error text stays in the list even if
    /// an Or is then met by a nested requirement.
    /// </summary>
    private static bool Holds(Expression test, IScriptInspectable? context, List<LocalizedString>? messages)
    {
        if (test.TryEvaluate(context, out bool holds)) return holds;
        messages?.Add(LocalizedString.Invalid($"Failed to evaluate requirement expression: {test}"));
        return false;
    }

    public enum Op
    {
        /// <summary>
        /// Being zero, this is what ReqOp has when nothing sets it.
        /// </summary>
        And = 0,
        Or = 1,
    }

    /// <summary>The answer that scripts get: it counts as a truth value, and says why.</summary>
    public class ReqEval(List<LocalizedString> messages, bool result) : IGettable<bool>, IScriptInspectable
    {
        private static readonly ScriptMembers<ReqEval> _members = new ScriptMembers<ReqEval>()
            .Value("message", answer => answer.Message)
            .Value("messages", answer => answer.Messages)
            .Value("result", answer => answer.Result);

        public List<LocalizedString> Messages { get; } = messages;

        public bool Result { get; } = result;

        /// <summary>
        /// Joined anew at each read.
        /// </summary>
        public LocalizedString Message => LocalizedString.Join(Messages, "\n");

        /// <summary>
        /// A null answer counts as false.
        /// </summary>
        public static implicit operator bool(ReqEval? answer) => answer?.Result == true;

        public bool Get() => Result;

        object IGettable.Get() => Boxed.Of(Result)!;

        public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);

        public override string ToString() => $"ReqEval ({Result}): {Message}";
    }
}

public static class RequirementHelperExtensions
{
    /// <summary>Whether all are met. Those after the first that isn't are only asked for their messages.</summary>
    public static bool EvaluateAnd(this List<Requirement>? requirements, IScriptInspectable? context, List<LocalizedString>? messages = null)
    {
        bool isMet = true;
        foreach (Requirement requirement in requirements ?? [])
        {
            // Once false, isMet stays false. If the second of three fails, the third is still
            // evaluated when messages are wanted; without a list the loop ends at the second.
            isMet &= requirement.Evaluate(context, messages);
            if (!isMet && messages is null) break;
        }
        return isMet;
    }

    /// <summary>Whether there is one that is met, or none at all. The messages of those before it stay.</summary>
    public static bool EvaluateOr(this List<Requirement>? requirements, IScriptInspectable? context, List<LocalizedString>? messages = null) =>
        requirements is not { Count: > 0 } || requirements.Exists(requirement => requirement.Evaluate(context, messages));
}
