using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Runs effects in a scope of their own: another object's, with more names, or with another clock.</summary>
public class WithEffect : Effect
{
    /// <summary>Writes the variables to the log.</summary>
    public Expression? Log;

    /// <summary>The scope to begin with, where it isn't the caller's.</summary>
    public Expression? Context;

    /// <summary>One scope or several, whose names are added.</summary>
    public Expression? Import;

    /// <summary>How fast the effects' clock runs.</summary>
    public Expression? TimeScale;

    /// <summary>The effects' clock shows real time.</summary>
    public Expression? RealTime;

    /// <summary>Each sees those before it.</summary>
    public Dictionary<string, Expression>? Vars;

    public ProtoValueCollection? Values;
    public Dictionary<string, ProtoEffect>? NamedEffects;
    public List<IExecutable>? Effects;

    public static new readonly StoredMembers<WithEffect> Stored = new(Effect.Stored)
    {
        { "Context", effect => ref effect.Context },
        { "Effects", effect => ref effect.Effects },
        { "Import", effect => ref effect.Import },
        { "Log", effect => ref effect.Log },
        { "NamedEffects", effect => ref effect.NamedEffects },
        { "RealTime", effect => ref effect.RealTime },
        { "TimeScale", effect => ref effect.TimeScale },
        { "Values", effect => ref effect.Values },
        { "Vars", effect => ref effect.Vars },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        IScriptInspectable? scope = AddClock(AddImports(Context?.Evaluate<IScriptInspectable?>(context) ?? context, context), context);
        if (Vars is not null) scope = AddVariables(scope);
        // The effects of the values' changes call them, too.
        if (NamedEffects is not null) scope = CV.Core.Context.Create(scope).MergeNamedEffects(NamedEffects);
        if (Values is not null) scope = AddValues(scope, Values);
        Effects.QueueAll(scope);
    }

    private IScriptInspectable? AddImports(IScriptInspectable? scope, IScriptInspectable? context)
    {
        Context? child = null;
        object? imports = Import?.Evaluate(context);
        // A value is a scope itself, also one that holds several.
        if (imports is BaseValue or ContentValue && imports.UnwrapGettable() is IList scopes) imports = scopes;
        foreach (IScriptInspectable? import in ScriptConvert.ConvertToArray<IScriptInspectable?>(imports))
        {
            if (import is not null) child = (child ?? CV.Core.Context.Create(scope)).Import(import);
        }
        return child ?? scope;
    }

    private IScriptInspectable? AddClock(IScriptInspectable? scope, IScriptInspectable? context)
    {
        if (TimeScale is null && RealTime is null) return scope;
        if (context.ScriptGet("time_provider") is not ITimeProvider time) throw new InvalidOperationException("Unable to find time_provider");
        if (TimeScale is not null) return scope.With("time_provider", new ScaledTimeProvider(time, TimeScale.Evaluate<FixedPointNumber>(scope)));
        return RealTime!.Evaluate<bool>(scope) ? scope.With("time_provider", new RealTimeTimeProvider(time)) : scope;
    }

    private Context AddVariables(IScriptInspectable? scope)
    {
        var variables = new Dictionary<string, object?>(Vars!.Count);
        Context child = CV.Core.Context.Create(variables, scope);
        foreach ((string name, Expression expression) in Vars) variables[name] = expression.Evaluate(child).UnwrapGettable();
        if (Log?.Evaluate<bool>(child) == true) Stage.Log.Info(ScriptFunctions.Print(variables));
        return child;
    }

    private static Context AddValues(IScriptInspectable? scope, ProtoValueCollection proto)
    {
        var values = new ValueCollection();
        Context child = CV.Core.Context.Create(values, scope).Set("values", values);
        // The effects of the values mostly come when these here have ended.
        Context later = child.ForLater();
        values.Initialize(proto, later, child.ScriptGetOrDefault<string>("value_scope"));
        values.SetOnChangeContext(later);
        return child;
    }
}
