using CV.Ivra;

namespace CV.Core;

/// <summary>
/// The one pass that fills the conversion and the operator tables, before the first lookup in any of them. Each type that adds rows has
/// its method here, so that no result depends on which type was used first. The order settles ties between interfaces.
/// </summary>
public static class ScriptRegistrations
{
    static ScriptRegistrations()
    {
        ConversionRules.Register();
        OperatorRules.Register();
        Context.RegisterRules();
        PreventGettableUnwrap.RegisterRules();
        EngineValueRules.Register();
        EngineObjectRules.Register();
        ModifyEffect.RegisterOperations();
        RandContext.RegisterRules();
    }

    /// <summary>Called by the tables. The pass runs on the first call, and other threads wait for it.</summary>
    internal static void Ensure()
    {
    }
}
