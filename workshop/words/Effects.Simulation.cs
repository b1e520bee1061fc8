using CV.Ivra;
using CV.Praxel;

namespace Lyrra.Workshop;

/// <remarks>How the player's side changes the simulation, and what happens there.</remarks>
public static partial class Effects
{
    /// <summary>
    /// Sends a command to the simulations that know it. What follows runs when it was carried out. Its events may have passed by then: wait
    /// for a value that it changes, <c>Wait(until: ...)</c>, not for the event.
    /// </summary>
    public static Effect SimCommand(Term name, params (string Name, Term Value)[] parameters) =>
        new SimCommandEffect { Name = name, Params = Parameters(parameters) };

    /// <summary>Gives a value another content.</summary>
    public static Effect Set(Term value, Term content) => Notation.Fill<ModifyEffect>(("Value", value), ("Set", content));

    /// <summary>Adds to a number, or appends to a list.</summary>
    public static Effect Add(Term value, Term amount) => Notation.Fill<ModifyEffect>(("Value", value), ("Add", amount));

    /// <summary>Brings an object into the simulation.</summary>
    /// <param name="after">When it comes, if not now.</param>
    /// <param name="lasting">How long it stays, if not for good.</param>
    public static Effect Spawn(Term proto, Term? parent = null, Term? after = null, Term? lasting = null) =>
        new SpawnEffect { Proto = proto, Parent = parent, In = after, For = lasting };

    /// <summary>Has objects of the simulation perform an action that their definitions know by the name.</summary>
    /// <param name="scope">The object whose action sends it, where it isn't said. The simulation hands it on to all its roots.</param>
    public static Effect PerformAction(Term name, Term? scope = null) => new PerformActionEffect { Name = name, Scope = scope };
}
