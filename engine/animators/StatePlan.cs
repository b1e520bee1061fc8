using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>A state of an animator: one clip, or several that mix along a parameter, or nothing that moves.</summary>
[Authored]
public sealed class StatePlan
{
    public AnimationClip? Clip;

    /// <summary>Mix along the parameter <see cref="Blend"/>.</summary>
    public List<BlendedClip> Clips = [];

    public string? Blend;

    public float Speed = 1;

    /// <summary>The first way that is open is taken.</summary>
    public List<TransitionPlan> To = [];

    /// <summary>Every animator has its own copies of them.</summary>
    public List<StateBehaviour> Behaviours = [];

    internal string Name { get; private set; } = "";

    internal string Path { get; private set; } = "";

    /// <summary>By their places.</summary>
    internal BlendedClip[] Playing { get; private set; } = [];

    /// <summary>The parameter's index in the controller; -1 where nothing mixes.</summary>
    internal int BlendIndex { get; private set; } = -1;

    internal void Connect(string name, LayerPlan layer, AnimatorController controller)
    {
        (Name, Path) = (name, $"{layer.Name}.{name}");
        Playing = Clip is not null
            ? [new BlendedClip { Clip = Clip }]
            : [.. Clips.Where(blended => blended.Clip is not null).OrderBy(blended => blended.At)];
        if (Blend is not null) BlendIndex = controller.FindParameter(Blend, Path);
        foreach (TransitionPlan transition in To) transition.Connect(layer, controller, Path);
    }
}

/// <summary>A clip that shows alone where the parameter of its state has this value.</summary>
[Authored]
public sealed class BlendedClip
{
    public AnimationClip? Clip;
    public float At;
}
