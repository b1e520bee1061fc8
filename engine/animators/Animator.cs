using System;
using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>Moves its object and everything below as a controller says: from state to state, steered by parameters.</summary>
public sealed partial class Animator : Behaviour, IMover
{
    private readonly Dictionary<StatePlan, StateBehaviour[]> _behaviours = [];
    private AnimatorController? _prepared;
    private AnimatorLayer[] _layers = [];

    public Animator() => Pose = new Pose(this);

    /// <summary>The controller that is played. Setting another one begins anew, with its own parameters.</summary>
    [Authored]
    public AnimatorController? Controller { get => IsAlive ? field : null; set => Set(ref field, value); }

    [Authored]
    public float Speed { get => IsAlive ? field : 0; set => Set(ref field, value); } = 1;

    /// <summary>Whether the animator goes on from its state when it is switched on again. Otherwise it begins anew.</summary>
    [Authored]
    public bool KeepsStateWhileDisabled { get; set; }

    /// <summary>From the bottom up.</summary>
    public IReadOnlyList<AnimatorLayer> Layers
    {
        get
        {
            Prepare();
            return _layers;
        }
    }

    internal Pose Pose { get; }

    /// <summary>A timeline moves the object for some time; the states go on.</summary>
    internal bool IsTakenOver { get; set; }

    /// <summary>The behaviours of all states that are of some kind.</summary>
    public IEnumerable<T> GetBehaviours<T>()
    {
        Prepare();
        return _behaviours.Values.SelectMany(behaviours => behaviours).OfType<T>();
    }

    void IMover.Move()
    {
        Prepare();
        AnimatorLayer[] layers = _layers;
        foreach (AnimatorLayer layer in layers)
        {
            layer.Advance(Time.Delta * Speed);
            if (!Plays(layer)) return;
        }

        if (!IsTakenOver)
        {
            for (int i = layers.Length - 1; i >= 0; i--) layers[i].Show();
            Pose.Apply();
        }

        foreach (AnimatorLayer layer in layers) layer.TellEvents();
    }

    protected override void WhenEnabled() => Engine.Current.Movers.Add(MoveOrder.Animators, this);

    protected override void WhenDisabled()
    {
        Engine.Current.Movers.Remove(MoveOrder.Animators, this);
        if (!KeepsStateWhileDisabled) Forget();
    }

    /// <summary>Whether the layer still plays: a behaviour may have switched the animator off or replaced its controller.</summary>
    internal bool Plays(AnimatorLayer layer) => ReferenceEquals(_prepared, Controller) && Array.IndexOf(_layers, layer) >= 0;

    internal StateBehaviour[] BehavioursOf(StatePlan state) => _behaviours[state];

    /// <summary>Begins anew where the controller is another than before.</summary>
    private void Prepare()
    {
        AnimatorController? controller = Controller;
        if (ReferenceEquals(_prepared, controller)) return;
        Forget();
        _prepared = controller;
        if (controller is null) return;
        _values = [.. controller.Parameters.Select(parameter => (double)parameter.Default)];
        foreach (StatePlan state in controller.Layers.SelectMany(layer => layer.States.Values))
            _behaviours[state] = [.. state.Behaviours.Select(Copier.CopyRecord)];
        _layers = [.. controller.Layers.Select((plan, index) => new AnimatorLayer(this, plan, index))];
    }

    private void Forget()
    {
        (_prepared, _layers, _values) = (null, [], []);
        _behaviours.Clear();
    }

    private void Set<T>(ref T stored, T value)
    {
        if (IsAlive) stored = value;
    }
}
