using CV.Core;
using CV.Ivra;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>An animation of a definition, with the clip that plays it.</summary>
public class AnimationInfo(ClipState state, ProtoAnimInfo info) : IScriptInspectable
{
    private static readonly ScriptMembers<AnimationInfo> _members = new ScriptMembers<AnimationInfo>()
        .Value("events", animation => animation.EventGetter)
        .Value("info", animation => animation.Info)
        .Value("length", animation => animation.Length)
        .Value("looping", animation => animation.Looping)
        .Value("name", animation => animation.Name)
        .Value("state", animation => animation.State);

    private HackEventGetter? _eventGetter;

    public ClipState State { get; } = state;

    public ProtoAnimInfo Info { get; } = info;

    public string Name => State.Name;

    /// <summary>In seconds.</summary>
    public float Length => State.Length;

    /// <summary>Whether the clip goes on at its end. One that holds its last frame counts, too.</summary>
    public bool Looping => State.WrapMode is not (WrapMode.Once or WrapMode.Default);

    public HackEventGetter EventGetter => _eventGetter ??= new HackEventGetter(this);

    public bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || Info.ScriptTryGet(key, out result);

    /// <summary>The times of events, in seconds. One that the definition doesn't name comes in the middle of the clip.</summary>
    public class HackEventGetter(AnimationInfo animationInfo) : IScriptInspectable
    {
        public bool ScriptTryGet(object? key, out object? result)
        {
            result = key?.ToString() is { } name && animationInfo.Info.Events?.TryGetValue(name, out FixedPointNumber time) == true
                ? time
                : (FixedPointNumber)(animationInfo.Length / 2);
            return true;
        }
    }
}
