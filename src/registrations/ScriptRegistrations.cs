using CV.Ivra;
using CV.Ivra.Minigames;
using CV.Praxel;

namespace CV.Core;

/// <summary>
/// The one pass that tells the script language its types and operators, before the first lookup in any of its tables. All that scripts know
/// of a type stands in one file, and its line is here, so that no result depends on which type was used first. The order settles ties
/// between interfaces.
/// </summary>
public static class ScriptRegistrations
{
    static ScriptRegistrations()
    {
        EngineInspectors.Register();
        ConversionRules.Register();

        Arithmetic.Register();
        Comparison.Register();
        Logic.Register();

        NumberType.Register();
        TextType.Register();
        DateTimeType.Register();
        TimeSpanType.Register();
        ColorType.Register();
        RectangleType.Register();
        TransformType.Register();
        Vector2Type.Register();
        Vector3Type.Register();
        CollectionTypes.Register();
        EnumContext.RegisterRules();
        PreventGettableUnwrap.RegisterRules();

        EngineVectorTypes.Register();
        ColourTypes.Register();
        RectType.Register();
        RotationType.Register();
        BoundsType.Register();
        EngineObjectRules.Register();

        ModifyEffect.RegisterOperations();
        PoolOnRemove.Register();
        RandContext.Register();
        Dice.Register();
        Card.Register();
        ScriptFunctions.Register("sanitize", Simulation.Sanitize);
    }

    /// <summary>Called by the tables. The pass runs on the first call, and other threads wait for it.</summary>
    internal static void Ensure()
    {
    }
}
