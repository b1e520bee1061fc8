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
