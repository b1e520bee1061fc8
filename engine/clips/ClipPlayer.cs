using System.Collections.Generic;
using System.Linq;
using Stage.Drawing;

namespace Stage.Animation;

/// <summary>Plays clips on its object and on everything below, several at once.</summary>
public sealed class ClipPlayer : Behaviour, IMover
{
    private const float UsualFade = 0.3f;

    [Authored]
    private List<AnimationClip?> _clips = [];

    private readonly List<ClipState> _mix = [];
    private readonly List<Renderer> _renderers = [];

    public ClipPlayer() => Pose = new Pose(this);

    /// <summary>The clip that plays where none is named.</summary>
    [Authored]
    public AnimationClip? DefaultClip { get; set; }

    /// <summary>Whether the default clip begins when the player is switched on.</summary>
    [Authored]
    public bool PlayAutomatically { get; set; } = true;

    /// <summary>Whether it moves with the fixed steps.</summary>
    [Authored]
    public bool AnimatePhysics
    {
        get;
        set
        {
            if (IsOn) Engine.Current.Movers.Remove(Order, this);
            field = value;
            if (IsOn) Engine.Current.Movers.Add(Order, this);
        }
    }

    /// <summary>Whether poses may be left out while no camera sees them.</summary>
    [Authored]
    public CullingMode Culling { get; set; }

    /// <summary>One for each clip, and the passes that are fading out while their clips have begun anew.</summary>
    public IReadOnlyList<ClipState> States => IsAlive ? StateList : [];

    public ClipState? this[string name] => IsAlive ? StateList.Find(state => state.Name == name) : null;

    internal Pose Pose { get; }

    private List<ClipState> StateList => field ??= [.. _clips.OfType<AnimationClip>().Select(clip => new ClipState(this, clip, clip.Name))];

    private MoveOrder Order => AnimatePhysics ? MoveOrder.FixedSteps : MoveOrder.Clips;

    /// <summary>Adds a clip under its name, in place of another of that name.</summary>
    public void Add(AnimationClip clip)
    {
        if (this[clip.Name] is { } other) Remove(other);
        StateList.Add(new ClipState(this, clip, clip.Name));
        _clips.Add(clip);
    }

    /// <summary>Whether a clip plays, or any; also while only its last pass is fading out.</summary>
    public bool IsPlaying(string? name = null) =>
        States.Any(state => state.Enabled && (name is null || state.Name == name || state.Successor?.Name == name));

    /// <summary>
    /// Plays a clip from its present time on and stops the others of its layer, or all. False where there is no such clip.
    /// </summary>
    public bool Play(string? name = null, bool stopAll = false) => CrossFade(name, 0, stopAll);

    /// <summary>As <see cref="Play"/>, but by and by.</summary>
    public bool CrossFade(string? name, float seconds = UsualFade, bool stopAll = false)
    {
        if (Find(name) is not { } state) return false;
        foreach (ClipState other in StateList)
        {
            if (other != state && other.Enabled && (stopAll || other.Layer == state.Layer)) other.FadeTo(0, seconds);
        }

        if (!state.Enabled) (state.Enabled, state.Weight) = (true, 0);
        state.FadeTo(1, seconds);
        return true;
    }

    /// <summary>Plays a clip from its beginning. Where it is playing already, its present pass fades out meanwhile.</summary>
    public bool CrossFadeAnew(string? name, float seconds = UsualFade, bool stopAll = false)
    {
        if (Find(name) is not { } state) return false;
        if (state.Enabled && seconds > 0) StateList.Add(state.SplitOff());
        state.Time = 0;
        return CrossFade(name, seconds, stopAll);
    }

    /// <summary>Stops a clip, or all, and sets it back to its beginning.</summary>
    public void Stop(string? name = null)
    {
        foreach (ClipState state in States)
        {
            if (name is null || state.Name == name || state.Successor?.Name == name) state.Stop();
        }
    }

    /// <summary>Shows what plays at its present time, also while the player is switched off.</summary>
    public void Sample()
    {
        _mix.Clear();
        foreach (ClipState state in StateList)
        {
            int index = _mix.Count;
            while (index > 0 && _mix[index - 1].Layer < state.Layer) index--;
            if (state.Enabled) _mix.Insert(index, state);
        }

        for (int i = 0; i < _mix.Count; i++)
        {
            _mix[i].Show();
            if (i + 1 == _mix.Count || _mix[i + 1].Layer != _mix[i].Layer) Pose.EndLayer();
        }

        Pose.Apply();
    }

    void IMover.Move()
    {
        float seconds = AnimatePhysics ? Time.FixedStep : Time.Delta;
        List<ClipState> states = StateList;
        for (int i = 0; i < states.Count; i++) states[i].Advance(seconds);
        if (Culling == CullingMode.AlwaysAnimate || IsSeen()) Sample();
        for (int i = 0; i < states.Count; i++) states[i].Finish();
        for (int i = states.Count - 1; i >= 0; i--)
        {
            if (states[i] is { Successor: not null, Enabled: false }) Remove(states[i]);
        }
    }

    protected override void WhenEnabled()
    {
        Engine.Current.Movers.Add(Order, this);
        if (PlayAutomatically && !IsPlaying()) Play();
    }

    protected override void WhenDisabled()
    {
        Engine.Current.Movers.Remove(Order, this);
        Stop();
    }

    /// <summary>Whether a camera has any of what it moves in its view. What shows nothing at all is never left out.</summary>
    private bool IsSeen()
    {
        _renderers.Clear();
        SceneObject.GetAllBelow(_renderers, includeInactive: true);
        if (_renderers.Count == 0) return true;
        foreach (Renderer renderer in _renderers)
        {
            if (renderer.IsVisible) return true;
        }

        return false;
    }

    private ClipState? Find(string? name) => (name ?? DefaultClip?.Name) is { } wanted ? this[wanted] : null;

    private void Remove(ClipState state)
    {
        state.Stop();
        state.IsRemoved = true;
        StateList.Remove(state);
        if (state.Successor is null) _clips.Remove(state.Clip);
    }
}

/// <summary>Whether something moves while no camera sees it. Its time goes on in any case.</summary>
public enum CullingMode
{
    AlwaysAnimate,
    WhenVisible,
}
