using Stage;

namespace CV.Praxel;

/// <summary>The layers of scenes that the program has a name for.</summary>
public static class SceneLayers
{
    /// <summary>Stand out from the picture.</summary>
    public const int Heroes = 8;

    /// <summary>Floors, on which falling limbs come to lie.</summary>
    public const int Ground = 9;

    /// <summary>Models that only the camera of small pictures sees.</summary>
    public const int Thumbnail = 28;

    /// <summary>The limbs of those who fall.</summary>
    public const int Ragdoll = 29;

    /// <summary>Names the layers, and lets limbs fall through all but the ground and each other: boxes for taps don't hold them.</summary>
    public static void SetNames()
    {
        Layers.SetName(Heroes, nameof(Heroes));
        Layers.SetName(Ground, nameof(Ground));
        Layers.SetName(Thumbnail, nameof(Thumbnail));
        Layers.SetName(Ragdoll, nameof(Ragdoll));
        Layers.SetCollisions(Ragdoll, 1 << Ragdoll | 1 << Ground);
    }
}
