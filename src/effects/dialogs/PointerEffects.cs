/*
 * Adds and removes arrows through the static methods of UIPointer, which the first three effects
 * call. AddPointerEffect evaluates its expressions into a SetupState at that moment, and
 * RemovePointerEffect finds a pointer by an expression. The remaining effects only hold
 * expressions: they don't override Execute, so running them does no more than Effect itself does.
 */
using System;
using System.Numerics;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Points at a control. Only stories that are played without the hub have these arrows, and in the hub this is an error: there a
/// <see cref="PointerArrow"/> of the story's own shows the way, as it does in both.
/// </summary>
public class AddPointerEffect : Effect
{
    /// <summary>
    /// All are evaluated once, when the effect executes; the pointer gets the results, not the
    /// expressions.
    /// </summary>
    public Expression? Camera, Control, Delay, Direction, IsWorldSpace, Offset;

    public static new readonly StoredMembers<AddPointerEffect> Stored = new(Effect.Stored)
    {
        { "Camera", effect => ref effect.Camera },
        { "Control", effect => ref effect.Control },
        { "Delay", effect => ref effect.Delay },
        { "Direction", effect => ref effect.Direction },
        { "IsWorldSpace", effect => ref effect.IsWorldSpace },
        { "Offset", effect => ref effect.Offset },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        // Delay is the one part whose absence throws, and it does so before Add is called, so no
        // half-described pointer is added. It is evaluated as a TimeSpan and passed on in seconds:
        // 1500 milliseconds become 1.5.
        UIPointer.Add(new UIPointer.SetupState
        {
            Camera = Camera.EvaluateAs<Camera>(context),
            Control = Control.EvaluateAs<Transform>(context),
            Delay = (float)(Delay ?? throw new InvalidOperationException("A pointer needs a delay")).Evaluate<TimeSpan>(context).TotalSeconds,
            Direction = Direction.EvaluateAs<UIPointer.Direction>(context),
            IsWorldSpace = IsWorldSpace.EvaluateAs<bool>(context),
            Offset = Offset.EvaluateAs<Vector3>(context),
        });
    }
}

/// <summary>Takes a pointer away.</summary>
public class RemovePointerEffect : Effect
{
    public Expression? Pointer;

    public static new readonly StoredMembers<RemovePointerEffect> Stored = new(Effect.Stored)
    {
        { "Pointer", effect => ref effect.Pointer },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        // Leaving out the expression is an error, but one that finds nothing is not: TryFind then
        // returns false and the pointers stay as they are.
        if ((Pointer ?? throw new InvalidOperationException("No pointer is named")).TryFind(context, out object? found))
            UIPointer.Remove(ScriptConvert.Convert<UIPointer>(found));
    }
}

/// <summary>Takes all pointers away.</summary>
public class RemoveAllPointersEffect : Effect
{
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        UIPointer.RemoveAll();
    }
}

/// <summary>Only kept: it does nothing.</summary>
public class AddArrowEffect : Effect
{
    public Expression? Control, Side;

    /// <summary>
    /// The table makes both fields reachable by name, yet neither is evaluated here, so an
    /// expression that would fail raises no error when the effect runs.
    /// </summary>
    public static new readonly StoredMembers<AddArrowEffect> Stored = new(Effect.Stored)
    {
        { "Control", effect => ref effect.Control },
        { "Side", effect => ref effect.Side },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>Only kept: it does nothing.</summary>
public class RemoveArrowEffect : Effect
{
    public Expression? Control, Side;

    /// <summary>
    /// Has the same names as AddArrowEffect's table, but the refs lead to this class's own fields,
    /// so the tables can't be shared.
    /// </summary>
    public static new readonly StoredMembers<RemoveArrowEffect> Stored = new(Effect.Stored)
    {
        { "Control", effect => ref effect.Control },
        { "Side", effect => ref effect.Side },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>Only kept: it does nothing.</summary>
public class FlashAbilityButtonEffect : Effect
{
    public Expression? Ability;

    /// <summary>
    /// Ability can be read and set through this table, though nothing in this class evaluates it.
    /// </summary>
    public static new readonly StoredMembers<FlashAbilityButtonEffect> Stored = new(Effect.Stored)
    {
        { "Ability", effect => ref effect.Ability },
    };

    protected override StoredMembers Members => Stored;
}
