namespace Stage;

/// <summary>Calls one frame hook. A type of its own for each hook lets the compiler put the call right into the loop.</summary>
internal interface IFrameHook
{
    static abstract Hooks Hook { get; }

    static abstract void Call(ScriptBehaviour component);
}
