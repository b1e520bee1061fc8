using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel.Data;

namespace CV.Praxel;

/// <summary>Tells the analytics that something has happened in a story.</summary>
public class TelemetryEffect : Effect
{
    /// <summary>The name under which a story keeps the scope of all events that name none themselves.</summary>
    public const string DEFAULT_SCOPE_KEY = "default_telemetry_scope";

    public Dictionary<string, Expression>? Params;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExp;

    public Expression? Populate;
    public Expression? Scope;
    public Expression? ThrottleKind;

    /// <summary>The event's name.</summary>
    public Expression? TypeExp;

    public static new readonly StoredMembers<TelemetryEffect> Stored = new(Effect.Stored)
    {
        { "Params", effect => ref effect.Params },
        { "ParamsExp", effect => ref effect.ParamsExp },
        { "Populate", effect => ref effect.Populate },
        { "Scope", effect => ref effect.Scope },
        { "ThrottleKind", effect => ref effect.ThrottleKind },
        { "TypeExp", effect => ref effect.TypeExp },
    };

    private static readonly Stack<IScriptDictionary?> _staticParams = [];
    private static readonly Popper _popper = new();

    /// <summary>The parameters that <see cref="SetTelemetryParamsEffect"/> has set for the effects that run now.</summary>
    public static IScriptDictionary? StaticParams => _staticParams.TryPeek(out IScriptDictionary? top) ? top : null;

    protected override StoredMembers Members => Stored;

    public static void PushParams(IReadOnlyDictionary<string, object?>? parameters) => _staticParams.Push(parameters.AsScriptDictionary());

    /// <summary>Adds parameters to those that are set, which they hide.</summary>
    public static void MergeParams(IReadOnlyDictionary<string, object?>? parameters) => Push(parameters.AsScriptDictionary());

    public static void PopParams() => _staticParams.Pop();

    /// <summary>The parameters are set until the result is disposed.</summary>
    public static IDisposable UseParams(IReadOnlyDictionary<string, object?>? parameters)
    {
        MergeParams(parameters);
        return _popper;
    }

    /// <inheritdoc cref="UseParams(IReadOnlyDictionary{string, object?})"/>
    public static IDisposable UseParams(params ReadOnlySpan<(string Name, object? Value)> pairs) => UseParams(NamedValues.Create(pairs));

    /// <summary>Parameters that fail are left out. Where nobody wants the event, none is evaluated.</summary>
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        TelemetryScope scope = Scope.EvaluateOrGet(context, DEFAULT_SCOPE_KEY, TelemetryScope.Unspecified);
        if (scope == TelemetryScope.Unspecified || !Telemetry.HasRelevantScope(scope)) return;
        Params.TryEvaluate(context, out Dictionary<string, object?>? parameters, unwrap: true);
        var data = new Dictionary<string, object?>();
        foreach ((string name, object? value) in ParamsExp.EvaluateAs<Dictionary<string, object?>>(context) ?? [])
            data[name] = value.UnwrapGettable();
        foreach ((string name, object? value) in parameters ?? []) data[name] = value;
        string? type = TypeExp?.Evaluate<string>(context);
        if (type is TelemetryConstants.Event_Mini_Game_Skipped or TelemetryConstants.Event_Chapter_Choice)
            TelemetryDataHelper.AddCommonChapterData(data);
        Telemetry.Publish(type, data, dictionaryIsPooled: false, scope);
    }

    /// <summary>Lays parameters over those that are set.</summary>
    internal static void Push(IScriptDictionary? parameters) => _staticParams.Push(
        parameters is null ? StaticParams
        : StaticParams is { } outer && parameters.TryImport(outer, out IScriptDictionary? layered) ? layered
        : parameters);

    private sealed class Popper : IDisposable
    {
        public void Dispose() => PopParams();
    }
}

/// <summary>Runs effects while parameters are set for their events.</summary>
public class SetTelemetryParamsEffect : Effect
{
    public List<IExecutable>? Effects;
    public Dictionary<string, Expression>? Params;

    /// <summary>Gives further parameters, as a map. They count only beside others.</summary>
    public Expression? ParamsExpression;

    public static new readonly StoredMembers<SetTelemetryParamsEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Params is null)
        {
            Effects.ExecuteAll(context);
            return;
        }

        TelemetryEffect.Push(Params.Evaluate(context).Import(ParamsExpression.EvaluateAs<IReadOnlyDictionary<string, object?>>(context)));
        try
        {
            Effects.ExecuteAll(context);
        }
        finally
        {
            TelemetryEffect.PopParams();
        }
    }
}
