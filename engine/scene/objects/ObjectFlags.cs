using System;

namespace Stage;

/// <summary>Marks that tools read; the engine itself only keeps them.</summary>
[Flags]
public enum ObjectFlags
{
    None = 0,
    Hidden = 0x01,
    NotSavedInEditor = 0x04,
    NotSavedInBuild = 0x10,
    NotUnloaded = 0x20,
    NotSavedOrUnloaded = NotSavedInEditor | NotSavedInBuild | NotUnloaded,
}
