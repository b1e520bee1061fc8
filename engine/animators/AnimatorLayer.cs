namespace Stage.Animation;

/// <summary>A layer of an animator: it is in one state, or on its way from one to another.</summary>
public sealed class AnimatorLayer
{
    private const float Tolerance = 1e-5f;

    private readonly Animator _animator;
    private readonly LayerPlan _plan;
    private readonly int _index;

    private StateRun? _current;
    private StateRun? _next;
    private float _fadeLength;
    private float _faded;

    internal AnimatorLayer(Animator animator, LayerPlan plan, int index)
    {
        (_animator, _plan, _index) = (animator, plan, index);
        Weight = plan.Weight;
    }

    public string Name => _plan.Name;

    /// <summary>How far it covers the layers below.</summary>
    public float Weight { get; set; }

    public bool IsInTransition => _next is not null;

    /// <summary>During a transition it is the old one.</summary>
    public StateInfo State => _current?.Info ?? default;

    internal void Advance(float seconds)
    {
        if (_current is null)
        {
            if (_plan.First is { } first) Enter(_current = new StateRun(_animator, first));
            return;
        }

        _current.Advance(seconds);
        _next?.Advance(seconds);
        _faded += seconds;
        if (_next is not null && _faded >= _fadeLength - Tolerance) Arrive(_next);
        if (_next is null && _animator.Plays(this) && FindWay() is { } way) Go(way);
    }

    /// <summary>Adds its states to the animator's pose.</summary>
    internal void Show()
    {
        float share = _next is not null ? _faded / _fadeLength : 0;
        _current?.Show(1 - share);
        _next?.Show(share);
        _animator.Pose.EndLayer(Weight);
    }

    internal void TellEvents()
    {
        _current?.TellEvents();
        _next?.TellEvents();
    }

    private TransitionPlan? FindWay()
    {
        foreach (TransitionPlan way in _plan.FromAny)
        {
            // A condition that goes on holding would begin the same state again and again.
            if (IsOpen(way) && (way.Target != _current!.Plan || _animator.HasTrigger(way))) return way;
        }

        foreach (TransitionPlan way in _current!.Plan.To)
        {
            if (IsOpen(way)) return way;
        }

        return null;
    }

    private bool IsOpen(TransitionPlan way)
    {
        if (way.Target is null || way.ExitTime is { } time && !_current!.Passes(time)) return false;
        foreach (Condition condition in way.Conditions)
        {
            if (!condition.Compare(_animator.ValueAt(condition.Parameter), condition.Value)) return false;
        }

        return true;
    }

    private void Go(TransitionPlan way)
    {
        _animator.UseTriggers(way);
        _next = new StateRun(_animator, way.Target!);
        (_faded, _fadeLength) = (0, way.Duration);
        Enter(_next);
        if (way.Duration <= 0 && _next is not null) Arrive(_next);
    }

    /// <summary>Behaviours that hear that the old state was left can see which one came after it.</summary>
    private void Arrive(StateRun next)
    {
        StateRun old = _current!;
        (_current, _next) = (next, null);
        foreach (StateBehaviour behaviour in old.Behaviours) Guarded.Run(() => behaviour.WhenLeft(_animator, old.Info, _index));
    }

    private void Enter(StateRun state)
    {
        foreach (StateBehaviour behaviour in state.Behaviours) Guarded.Run(() => behaviour.WhenEntered(_animator, state.Info, _index));
    }
}

/// <summary>A state of an animator at some moment. The path is its layer's name and its own, with a dot between them.</summary>
public readonly record struct StateInfo(string Name, string Path, float Length, float NormalizedTime)
{
    public int NameHash => Animator.Hash(Name ?? "");

    public int PathHash => Animator.Hash(Path ?? "");

    /// <summary>By its short name or its path.</summary>
    public bool Is(string name) => name == Name || name == Path;
}
