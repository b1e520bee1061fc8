using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A named place on a presented object. Scripts call it for its transform, with an origin if they like.</summary>
public class ProtoOffset : StoredObject, IScriptInvokable, IScriptInspectable
{
    /// <summary>For cameras. A transform carries it in place of its scale.</summary>
    public Expression? FOV;

    public Expression? Origin;

    /// <summary>Counts from <see cref="Origin"/>.</summary>
    public Expression? Position;

    public Expression? Rotation;
    public Expression? Scale;

    public static readonly StoredMembers<ProtoOffset> Stored = new()
    {
        { "FOV", "fov", offset => ref offset.FOV },
        { "Origin", "origin", offset => ref offset.Origin },
        { "Position", "position", offset => ref offset.Position },
        { "Rotation", "rotation", offset => ref offset.Rotation },
        { "Scale", "scale", offset => ref offset.Scale },
    };

    protected override StoredMembers Members => Stored;

    bool IScriptInvokable.EvaluateArgs => false;

    /// <param name="origin">Counts in place of <see cref="Origin"/>.</param>
    public FTransform BuildTransform(IScriptInspectable? context_, FVector3? origin = null)
    {
        ArgumentNullException.ThrowIfNull(context_);
        return new FTransform
        {
            Position = Position.EvaluateAs<FVector3>(context_) + (origin ?? Origin.EvaluateAs<FVector3>(context_)),
            Rotation = Rotation.EvaluateAs<FVector3>(context_),
            Scale = FOV is null
                ? Scale.EvaluateAs(context_, FVector3.One)
                : new FVector3(FOV.EvaluateAs<FixedPointNumber>(context_), FixedPointNumber.One, FixedPointNumber.One),
        };
    }

    /// <param name="args">The caller's scope, and the expression of an origin.</param>
    public bool TryInvoke(out object? result, List<string>? errors, params object?[] args)
    {
        object? caller = args.Length > 0 ? args[0] : null;
        IScriptInspectable? context = caller.AsScriptInspectable();
        if (context is null) errors?.Add($"Invalid Context: {caller ?? "<null>"}");
        result = context is null
            ? default(FTransform)
            : BuildTransform(context, args.Length > 1 ? (args[1] as Expression).EvaluateAs<FVector3?>(context) : null);
        return context is not null;
    }

    public bool ScriptTryGet(object? key, out object? result) => Members.Script.TryGet(this, key, out result);
}
