using System.Collections.Generic;

namespace Stage;

/// <summary>Starts components and calls their frame hooks.</summary>
internal sealed class Updates
{
    /// <summary>A component that starts another in its start, and so on, would hold up the frame for ever.</summary>
    private const int MostRounds = 1000;

    private List<Turn> _starting = [];
    private List<Turn> _current = [];

    public HookList<ScriptBehaviour.FixedStepHook> FixedSteps { get; } = new();

    public HookList<ScriptBehaviour.FrameHook> Frames { get; } = new();

    public HookList<ScriptBehaviour.AfterFrameHook> AfterFrames { get; } = new();

    /// <summary>Called when a component is enabled. It has to start before its frame hooks are called.</summary>
    public void Add(ScriptBehaviour component)
    {
        var turn = new Turn(component, component.TurnNumber);
        if (component.IsStarted) Join(turn);
        else _starting.Add(turn);
    }

    /// <summary>Starts what was enabled, and what that enables.</summary>
    public void Start()
    {
        for (int round = 0; round < MostRounds && _starting.Count > 0; round++)
        {
            (_starting, _current) = (_current, _starting);
            _current.Sort(Turn.Order);
            foreach (Turn turn in _current)
            {
                if (turn.IsOver) continue;
                turn.Component.Start();
                if (!turn.IsOver) Join(turn);
            }

            _current.Clear();
        }
    }

    private void Join(Turn turn)
    {
        FixedSteps.Join(turn);
        Frames.Join(turn);
        AfterFrames.Join(turn);
    }
}
