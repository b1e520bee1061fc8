using System;

namespace Stage.Drawing;

/// <summary>What every shader can do without knowing of it.</summary>
[Flags]
internal enum ShaderUse
{
    None = 0,
    /// <summary>Draws only what lies between four planes.</summary>
    Clipped = 1,
    /// <summary>Leaves nothing behind where it is transparent, so that its shape can be a mask.</summary>
    Mask = 2,
    /// <summary>Takes the colour of the fog with the distance.</summary>
    Fogged = 4,
    /// <summary>The same for what only adds light: it goes out.</summary>
    FadingInFog = 8,
}
