using System.Collections.Generic;

namespace Stage;

/// <summary>Objects that come and go together.</summary>
public sealed class Scene
{
    internal Scene(string address)
    {
        Address = address;
        Name = address[(address.LastIndexOf('/') + 1)..];
    }

    /// <summary>The last part of the address.</summary>
    public string Name { get; }

    public string Address { get; }

    /// <summary>True from before its objects wake until they are gone.</summary>
    public bool IsLoaded { get; internal set; }

    /// <summary>The transforms at the top, in order.</summary>
    public TransformChildren Tops => new(RootTransforms);

    internal List<Transform> RootTransforms { get; } = [];
}
