using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>
/// Everything that moves objects each frame, those of one kind in the order in which they were switched on. They may come and go
/// while others move.
/// </summary>
internal sealed class Movers
{
    private readonly List<IMover?>[] _movers = new List<IMover?>[Enum.GetValues<MoveOrder>().Length];

    /// <summary>Movers that came when their kind had moved already: the picture mustn't show them as they were made.</summary>
    private readonly List<IMover?> _late = [];

    /// <summary>How many kinds have begun to move in this frame.</summary>
    private int _begun;

    public Movers(FrameSteps steps)
    {
        for (int i = 0; i < _movers.Length; i++)
        {
            (int order, List<IMover?> movers) = (i, _movers[i] = []);
            steps.Add(i == (int)MoveOrder.FixedSteps ? FrameSlot.Physics : FrameSlot.Animation, i, () =>
            {
                _begun = order;
                Run(movers);
            });
        }

        steps.Add(FrameSlot.Pointer, int.MinValue, () => _begun = (int)MoveOrder.FixedSteps + 1);
        steps.Add(FrameSlot.Animation, int.MaxValue, () => _begun = _movers.Length);
        steps.Add(FrameSlot.Layout, int.MinValue, RunLate);
        steps.Add(FrameSlot.Sound, int.MaxValue, () =>
        {
            RunLate();
            _begun = 0;
        });
    }

    public void Add(MoveOrder order, IMover mover)
    {
        _movers[(int)order].Add(mover);
        if ((int)order < _begun) _late.Add(mover);
    }

    public void Remove(MoveOrder order, IMover mover)
    {
        Leave(_movers[(int)order], mover);
        Leave(_late, mover);
    }

    private static void Leave(List<IMover?> movers, IMover mover)
    {
        int index = movers.IndexOf(mover);
        if (index >= 0) movers[index] = null;
    }

    private void RunLate()
    {
        Run(_late);
        _late.Clear();
    }

    private static void Run(List<IMover?> movers)
    {
        bool hasGaps = false;
        for (int i = 0; i < movers.Count; i++)
        {
            if (movers[i] is { } mover) Guarded.Run(static mover => mover.Move(), mover);
            else hasGaps = true;
        }

        if (hasGaps) movers.RemoveAll(static mover => mover is null);
    }
}

/// <summary>Something that moves objects once a frame.</summary>
internal interface IMover
{
    void Move();
}

/// <summary>The order in which kinds of movers run: a later one has the last word, and sees what the others did.</summary>
internal enum MoveOrder
{
    /// <summary>With each fixed step, before everything else of the frame.</summary>
    FixedSteps,
    Timelines,
    Animators,
    Clips,
    Skeletons,
    Constraints,
    Cameras,
}
