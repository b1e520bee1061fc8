using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>The clips of a body: what plays now, what plays while nothing else does, and how one gives way to the next.</summary>
/// <param name="updateRate">Gives all clips the speed of the object's clock.</param>
internal sealed class ModelClips(ClipPlayer player, ProtoModel? model, Action updateRate)
{
    public const string Idle = "idle";
    public const string Death = "die";

    /// <summary>Stands for a clip that plays, in place of the time of a pose.</summary>
    private static readonly FixedPointNumber _plays = -FixedPointNumber.One;

    private readonly List<ClipState> _allowed = [];
    private string? _current;
    private FixedPointNumber _resumeAt;
    private string? _idleName;

    public ClipPlayer Player { get; } = player;

    /// <summary>By their names in the definition, from the start on.</summary>
    public Dictionary<string, AnimationInfo>? Animations { get; private set; }

    /// <summary>A name that has no clip changes nothing.</summary>
    public string? IdleName
    {
        get => _idleName;
        set
        {
            if (Find(value) is not { } state) return;
            _idleName = value;
            state.Layer = 0;
            Player.CrossFade(state.Name, Player.IsPlaying(state.Name) ? 0 : 0.1f);
        }
    }

    public void Start()
    {
        if (model?.Animations is { Count: > 0 } animations)
        {
            Animations = [];
            foreach ((string key, ProtoAnimInfo info) in animations)
            {
                if (info.Name is { } clip && Player[clip] is { } state) Animations[key] = new AnimationInfo(state, info);
            }
        }
        IdleName = Idle;
        if (Find(Idle) is { } idle) Player.DefaultClip = idle.Clip;
    }

    public ClipState? Find(string? name) =>
        string.IsNullOrEmpty(name) ? null : Animations?.GetValueOrDefault(name)?.State ?? Player[name];

    public float BlendTime(string? name, FixedPointNumber blend)
    {
        if (blend >= FixedPointNumber.Zero) return (float)blend;
        float own = name is null ? -1 : Animations?.GetValueOrDefault(name)?.Info.Blend ?? -1;
        return own >= 0 ? own : model?.DefaultBlendTime ?? 0;
    }

    /// <inheritdoc cref="ScriptableUXObject.PlayAnimation"/>
    public void Play(string? name, FixedPointNumber blend, FixedPointNumber specificTime, bool restart, FixedPointNumber startTime)
    {
        // A clip that is asked for while the body is hidden begins when the body is shown.
        (_current, _resumeAt) = (name, startTime);
        float fade = BlendTime(name, blend);
        bool isIdle = name == Idle;
        if (Find(isIdle ? _idleName : name) is not { } state) return;
        if (isIdle) PlayIdle(state, fade, specificTime == _plays, startTime);
        else PlayOver(state, name == Death, fade, specificTime == _plays, restart, startTime);
        if (fade > 0 || specificTime == _plays) return;
        (state.Time, state.Speed) = ((float)specificTime, 0);
        Player.Play(state.Name, stopAll: true);
    }

    /// <summary>Remembers the clip that plays. Called before the body is hidden, which sets all clips back.</summary>
    public void Rest()
    {
        bool goesOn = Find(_current) is { } state && Player.IsPlaying(state.Name);
        (_current, _resumeAt) = goesOn ? (_current, (FixedPointNumber)Find(_current)!.Time) : (null, FixedPointNumber.Zero);
    }

    /// <summary>Plays the clip on from where the body was hidden.</summary>
    public void Resume() => Play(string.IsNullOrEmpty(_current) ? Idle : _current, FixedPointNumber.Zero, _plays, false, _resumeAt);

    public bool IsIdling(List<string>? exceptions)
    {
        if (Find(_idleName) is not { } idle) return true;
        _allowed.Clear();
        _allowed.Add(idle);
        foreach (string name in exceptions ?? [])
        {
            if (Find(name) is { } state) _allowed.Add(state);
        }
        foreach (ClipState state in Player.States)
        {
            if (state != idle && state.Enabled && !_allowed.Exists(allowed => state.Name.StartsWith(allowed.Name, StringComparison.Ordinal)))
                return false;
        }
        return true;
    }

    public bool LiesDead(string name) =>
        Player[name] is { Enabled: true, NormalizedTime: >= 1, WrapMode: WrapMode.ClampForever };

    private void PlayIdle(ClipState state, float fade, bool plays, FixedPointNumber startTime)
    {
        updateRate();
        // A crowd doesn't breathe in step.
        state.Speed *= SharedRandom.NextFloat(0.9f, 1.1f);
        if (fade > 0)
        {
            Player.CrossFade(state.Name, fade, stopAll: true);
        }
        else if (plays)
        {
            if (startTime > FixedPointNumber.Zero) state.Time = (float)startTime;
            Player.Play(state.Name, stopAll: true);
        }
    }

    private void PlayOver(ClipState state, bool isDeath, float fade, bool plays, bool restart, FixedPointNumber startTime)
    {
        bool isPlaying = Player.IsPlaying(state.Name);
        if (isDeath) state.WrapMode = WrapMode.ClampForever;
        state.Layer = 1;
        if (restart && isPlaying || state.Speed == 0 && plays) (state.Time, isPlaying) = (0, false);
        else if (startTime > FixedPointNumber.Zero) (state.Time, isPlaying) = ((float)startTime, false);
        updateRate();
        if (fade <= 0 && !plays) return;
        if (!isPlaying) Player.CrossFade(state.Name, fade);
        else if (state.Weight < 1 || state.WrapMode is WrapMode.Once or WrapMode.Default) Player.CrossFadeAnew(state.Name, fade);
    }
}
