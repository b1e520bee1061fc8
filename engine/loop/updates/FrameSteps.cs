using System;

namespace Stage;

/// <summary>The steps in the slots of a frame: lower order first, then in the order of adding.</summary>
public sealed class FrameSteps
{
    /// <summary>Lists are replaced, not changed: steps may come and go while others run.</summary>
    private readonly Step[][] _slots = new Step[Enum.GetValues<FrameSlot>().Length][];

    internal FrameSteps() => Array.Fill(_slots, []);

    /// <summary>Disposing the result takes the step away, also while it runs.</summary>
    public IDisposable Add(FrameSlot slot, int order, Action step)
    {
        var added = new Step(this, slot, order, step);
        Step[] steps = _slots[(int)slot];
        int index = Array.FindIndex(steps, other => other.Order > order);
        if (index < 0) index = steps.Length;
        _slots[(int)slot] = [.. steps[..index], added, .. steps[index..]];
        return added;
    }

    internal int Count(FrameSlot slot) => _slots[(int)slot].Length;

    /// <summary>A step that fails is logged, the others run.</summary>
    internal void Run(FrameSlot slot)
    {
        foreach (Step step in _slots[(int)slot])
        {
            if (!step.IsOver) Guarded.Run(step.Run);
        }
    }

    private sealed class Step(FrameSteps owner, FrameSlot slot, int order, Action run) : IDisposable
    {
        public int Order => order;

        public Action Run => run;

        public bool IsOver { get; private set; }

        public void Dispose()
        {
            IsOver = true;
            owner._slots[(int)slot] = Array.FindAll(owner._slots[(int)slot], step => step != this);
        }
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
    /// <summary>Only where there is a picture, and something new in it. Steps of others have each frame drawn.</summary>
    Draw,
    /// <summary>Last of all, before the picture is shown: writing what is due, tidying up.</summary>
    End,
}
