using System;
using System.Linq;

namespace Stage.Animation;

/// <summary>One stay of an animator in a state. Clips that mix keep step with each other, also where their lengths differ.</summary>
internal sealed class StateRun
{
    private const double Tolerance = 1e-6;

    private readonly Animator _animator;
    private readonly Playhead[] _heads;
    private readonly BoundClip[] _clips;
    private readonly float[] _weights;
    private int _loudest;

    /// <summary>How often it has been through, and how often in the frame before.</summary>
    private double _passes;
    private double _passesBefore;

    public StateRun(Animator animator, StatePlan plan)
    {
        (_animator, Plan, Behaviours) = (animator, plan, animator.BehavioursOf(plan));
        _heads = [.. plan.Playing.Select(blended => new Playhead(blended.Clip!))];
        _clips = [.. plan.Playing.Select(blended => animator.Pose.Bind(blended.Clip!))];
        _weights = new float[_heads.Length];
        foreach (Playhead head in _heads)
        {
            // Only a way to another state ends a state.
            if (head.EndsItself) head.WrapMode = WrapMode.ClampForever;
        }

        Weigh();
    }

    public StatePlan Plan { get; }

    public StateBehaviour[] Behaviours { get; }

    public StateInfo Info => new(Plan.Name, Plan.Path, (float)Length, (float)_passes);

    private double Length
    {
        get
        {
            double length = 0;
            for (int i = 0; i < _heads.Length; i++) length += _heads[i].Clip.Length * _weights[i];
            return length;
        }
    }

    public void Advance(float seconds)
    {
        Weigh();
        double length = Length;
        double step = length > 0 ? seconds * Plan.Speed / length : 1;
        (_passesBefore, _passes) = (_passes, _passes + step);
        foreach (Playhead head in _heads) head.Advance(step * head.Clip.Length);
    }

    /// <summary>Whether it has got to that time; where its clip repeats, whether it just passes it.</summary>
    public bool Passes(float time) => time < 1 && _heads.Length > 0 && _heads[0].WrapMode != WrapMode.ClampForever
        ? Math.Floor(_passes - time + Tolerance) > Math.Floor(_passesBefore - time + Tolerance)
        : _passes >= time - Tolerance;

    public void Show(float weight)
    {
        for (int i = 0; i < _clips.Length; i++)
        {
            if (_weights[i] > 0) _clips[i].Add(_heads[i].Moment, weight * _weights[i]);
        }
    }

    /// <summary>Calls the events of the clip; of several that mix, only those of the one that shows most.</summary>
    public void TellEvents()
    {
        for (int i = 0; i < _heads.Length; i++) _heads[i].TellEvents(i == _loudest ? _animator.SceneObject : null);
    }

    /// <summary>Shares the weight between the two clips whose places are next to the parameter.</summary>
    private void Weigh()
    {
        double value = Plan.BlendIndex < 0 ? 0 : _animator.ValueAt(Plan.BlendIndex);
        BlendedClip[] clips = Plan.Playing;
        Array.Clear(_weights);
        int next = 0;
        while (next < clips.Length && clips[next].At <= value) next++;
        if (next == 0 || next == clips.Length)
        {
            _loudest = Math.Max(next - 1, 0);
            if (clips.Length > 0) _weights[_loudest] = 1;
            return;
        }

        _weights[next] = (float)((value - clips[next - 1].At) / (clips[next].At - clips[next - 1].At));
        _weights[next - 1] = 1 - _weights[next];
        _loudest = _weights[next] > 0.5f ? next : next - 1;
    }
}
