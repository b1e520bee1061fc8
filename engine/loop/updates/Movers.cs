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

    public Movers(FrameSteps steps)
    {
        for (int i = 0; i < _movers.Length; i++)
        {
            List<IMover?> movers = _movers[i] = [];
            steps.Add(i == (int)MoveOrder.FixedSteps ? FrameSlot.Physics : FrameSlot.Animation, i, () => Run(movers));
        }
    }

    public void Add(MoveOrder order, IMover mover) => _movers[(int)order].Add(mover);

    public void Remove(MoveOrder order, IMover mover)
    {
        List<IMover?> movers = _movers[(int)order];
        int index = movers.IndexOf(mover);
        if (index >= 0) movers[index] = null;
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
