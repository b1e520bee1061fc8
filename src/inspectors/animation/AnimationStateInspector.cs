using System;
using CV.Core;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>A clip that plays on an object, as scripts see it. Times are whole milliseconds.</summary>
public sealed class AnimationStateInspector(ClipState? state) : Inspector<ClipState?>(state)
{
    private static readonly ScriptMembers<AnimationStateInspector> _members = new ScriptMembers<AnimationStateInspector>()
        .Kept("enabled", it => it.Part(state => state.Enabled, (state, on) => state.Enabled = on))
        .Kept("layer", it => it.Part(state => state.Layer, (state, layer) => state.Layer = layer))
        .Kept("normalized_time", it => it.Part(state => state.NormalizedTime, (state, share) => state.NormalizedTime = share))
        .Kept("normalized_speed", it => it.Part(state => state.NormalizedSpeed, (state, speed) => state.NormalizedSpeed = speed))
        .Kept("speed", it => it.Part(state => state.Speed, (state, speed) => state.Speed = speed))
        .Kept("weight", it => it.Part(state => state.Weight, (state, weight) => state.Weight = weight))
        .Kept("time", it => it.Part(state => ToSpan(state.Time), (state, time) => state.Time = (float)time.TotalSeconds))
        .Kept("blend_mode", it => it.Part(state => state.BlendMode, (state, mode) => state.BlendMode = mode))
        .Kept("wrap_mode", it => it.Part(state => state.WrapMode, (state, mode) => state.WrapMode = mode))
        .Value("length", it => ToSpan(it.Value?.Length ?? 0))
        .Value("name", it => it.Value?.Name);

    protected override ScriptMembers Members => _members;

    private static TimeSpan ToSpan(float seconds) => TimeUtils.FromMilliseconds(seconds * 1000.0);

    private GetterSetter<T> Part<T>(Func<ClipState, T> get, Action<ClipState, T> set) => new(
        () => Value is { } state ? get(state) : default!,
        value =>
        {
            if (Value is { } state) set(state, value);
        },
        "UX", true);
}
