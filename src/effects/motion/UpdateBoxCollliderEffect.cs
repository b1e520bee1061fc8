using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Fits the area where an object can be touched to the object's picture. Stored data spell the name so.</summary>
public class UpdateBoxCollliderEffect : Effect
{
    public Expression? Target;

    /// <summary>Brings back the area that the object had at first.</summary>
    public Expression? Restore;

    public static new readonly StoredMembers<UpdateBoxCollliderEffect> Stored = new(Effect.Stored)
    {
        { "Restore", effect => ref effect.Restore },
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        object? target = Target is null ? context.ScriptGet("this") : Target.Evaluate(context);
        ScriptConvert.ConvertOrDefault<ScriptableUXObject>(target)?.UpdateBoxCollider(Restore.EvaluateAs<bool>(context));
    }
}
