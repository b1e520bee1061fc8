using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a function that scripts call.</summary>
public class ProtoFunc : ProtoValue
{
    public Expression? Exp;

    /// <summary>Whether results are kept for each set of arguments.</summary>
    public Expression? Cached;

    /// <summary>Local values, made anew for each call.</summary>
    public ProtoValueCollection? Values;

    public List<Effect>? Effects;

    /// <summary>The parameters in their order, with their defaults. One without a default is required.</summary>
    public Dictionary<string, Expression?>? Args;

    public static new readonly StoredMembers<ProtoFunc> Stored = new(ProtoValue.Stored)
    {
        { "Args", "args", proto => ref proto.Args },
        { "Cached", "cached", proto => ref proto.Cached },
        { "Effects", "effects", proto => ref proto.Effects },
        { "Exp", "exp", proto => ref proto.Exp },
        { "Values", "values", proto => ref proto.Values },
        new ScriptMembers<ProtoFunc>().Value<object?>("args_expression", _ => null),
    };

    protected override StoredMembers Members => Stored;

    /// <summary>Scripts that read the value of a function call it, unless it has required parameters: then they get the function.</summary>
    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        bool isGettable = Args?.ContainsValue(null) != true;
        if (Values is null && Effects is null && DependsOn is null && Cached is null)
        {
            if (isGettable) return new InvokableGettableExpression(Exp!, Args, context!);
            var expression = new InvokableExpression(Exp!, Args, context!);
            return new Getter<object?>(() => expression);
        }
        object? dependsOn = DependsOn?.Evaluate(context);
        // One bindable is taken for itself, also a list.
        IBindable?[] dependencies = ScriptConvert.TryConvert(dependsOn, out IBindable? one) ? [one] : ScriptConvert.ConvertToArray<IBindable?>(dependsOn);
        bool isCached = DependsOn is not null || Cached?.Evaluate<bool>(context) == true;
        FuncValue function = isGettable
            ? new GettableFuncValue(Exp, Args, Values, Effects, context, isCached)
            : new FuncValue(Exp, Args, Values, Effects, context, isCached);
        foreach (IBindable? dependency in dependencies) dependency?.OnChange?.Add(function.ClearCache);
        return function as IGettable ?? new Getter<object?>(() => function);
    }

    public bool TryInvoke<T>(IScriptInspectable? context, out T? result, params object?[] args) =>
        throw new NotImplementedException("Invoking Proto Values is no longer supported.");
}
