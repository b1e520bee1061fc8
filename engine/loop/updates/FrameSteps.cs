using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>What runs in the slots of a frame: lower order first, then in the order of adding.</summary>
public sealed class FrameSteps
{
    private readonly record struct Step(int Order, Action Run);

    private readonly List<Step>[] _slots = new List<Step>[Enum.GetValues<FrameSlot>().Length];

    public void Add(FrameSlot slot, int order, Action step)
    {
        List<Step> steps = _slots[(int)slot] ??= [];
        int index = steps.FindIndex(other => other.Order > order);
        steps.Insert(index < 0 ? steps.Count : index, new Step(order, step));
    }

    /// <summary>A step that fails is logged, the others run.</summary>
    internal void Run(FrameSlot slot)
    {
        if (_slots[(int)slot] is not { } steps) return;
        for (int i = 0; i < steps.Count; i++) Guarded.Run(steps[i].Run);
    }
}

/// <summary>Places in a frame where the engine's parts hang in their work, in the order in which they run.</summary>
public enum FrameSlot
{
    /// <summary>Input states of the frame.</summary>
    Input,
    /// <summary>After each fixed step.</summary>
    Physics,
    /// <summary>Callbacks of pointer events, before the updates.</summary>
    Pointer,
    Tweens,
    Animation,
    Particles,
    /// <summary>Layout, then texts and meshes that changed; also without a window.</summary>
    Layout,
    Sound,
    /// <summary>Only where there is a picture.</summary>
    Draw,
    /// <summary>Last of all, before the picture is shown: writing what is due, tidying up.</summary>
    End,
}
