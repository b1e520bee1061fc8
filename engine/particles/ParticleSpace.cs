namespace Stage.Particles;

/// <summary>With what particles move once they are there.</summary>
public enum ParticleSpace
{
    /// <summary>With their system.</summary>
    Local,
    /// <summary>With nothing.</summary>
    World,
    /// <summary>With another object.</summary>
    Custom,
}
