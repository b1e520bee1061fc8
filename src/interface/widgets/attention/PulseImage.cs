using System;
using System.Collections.Generic;
using System.Linq;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Lets an image grow and fade again and again. Offered to stories.</summary>
public class PulseImage : ScriptBehaviour
{
    private bool _initialized, _validScale, _validAlpha, _active;
    private PulseSynchronizationGroup? _syncGroup;
    private Image? _image;
    private RawImage? _rawImage;
    private RectTransform? _rectTransform;
    private Tween _scaleSequence, _alphaSequence;

    [Authored]
    private SequenceInfo? _scale = new(1, new Step(1.5f, 0.25f, 0.5f)), _alpha = new(0.75f, new Step(0, 0.25f, 0.5f));

    /// <summary>Whether it begins when it is enabled.</summary>
    [Authored]
    private bool _autoStart = true;

    /// <summary>Without it the pulse goes on while time stands.</summary>
    [Authored]
    private bool _useTimeScale = true;

    /// <summary>All pulses of a group beat together.</summary>
    public PulseSynchronizationGroup? SynchronizationGroup;

    public Image? Image
    {
        get
        {
            Initialize();
            return _image;
        }
    }

    /// <summary>Whether the sequence changes anything.</summary>
    public static bool IsValidSequence(SequenceInfo? info) =>
        info is { On: true, Steps: { Count: > 0 } steps }
        && steps.All(static step => step is { Duration: >= 0 })
        && steps.Any(step => step.NextValue != info.InitialValue)
        && steps.Any(static step => step.Duration > 0);

    /// <summary>Finds out what there is to move, once.</summary>
    public void Initialize()
    {
        if (_initialized) return;
        _initialized = true;
        (_image, _rawImage, _rectTransform) = (SceneObject.Get<Image>(), SceneObject.Get<RawImage>(), Transform as RectTransform);
        if (_rectTransform is null) return;
        (_validScale, _validAlpha, _syncGroup) = (IsValidSequence(_scale), IsValidSequence(_alpha), SynchronizationGroup);
    }

    /// <summary>A disabled one plays when it is enabled.</summary>
    public void Play()
    {
        if (!IsActiveAndEnabled)
        {
            _active = true;
            return;
        }

        Initialize();
        _Stop();
        if (_validScale) _scaleSequence = CreateSequence((value, duration) => _rectTransform.DOScaleSafe(value, duration), _scale!);
        if (_validAlpha) _alphaSequence = CreateSequence((value, duration) => ((Graphic?)_rawImage ?? _image).DOFadeSafe(value, duration), _alpha!);
        _active = _scaleSequence.IsActive || _alphaSequence.IsActive;
    }

    /// <summary>Ends the pulse for good: it doesn't start again when the image is enabled.</summary>
    public void Stop()
    {
        _Stop();
        _active = _autoStart = false;
    }

    /// <summary>Stops the pulse until the image is enabled again.</summary>
    public void _Stop()
    {
        _scaleSequence.Kill();
        _alphaSequence.Kill();
    }

    /// <param name="createTween">Makes a tween to a value, which takes some seconds.</param>
    public Tween CreateSequence(Func<float, float, Tween> createTween, SequenceInfo info)
    {
        Tween sequence = Tween.Sequence().Append(createTween(info.InitialValue, 0));
        float length = 0;
        foreach (Step step in info.Steps)
        {
            sequence.Insert(length + step.Wait, createTween(step.NextValue, step.Duration));
            length += step.Wait + step.Duration;
        }

        if (info.Loop && length < info.TotalDuration)
        {
            sequence.AppendGap(info.TotalDuration - length);
            length = info.TotalDuration;
        }

        float start = Math.Max(info.Delay, 0);
        if (_syncGroup is { IsAlive: true, CurrentInterval: > 0 and var passed } group)
        {
            if (group.UnitInterval > 0) start += group.UnitInterval - passed;
            else if (length > 0) start += passed % length;
        }

        if (!info.Loop) sequence.After(start);
        else if (start <= 0) sequence.Repeat();
        // A part of a sequence has to end.
        else sequence = Tween.Sequence().Append(createTween(info.InitialValue, 0)).Insert(start, sequence.Repeat(int.MaxValue));
        return sequence.InRealTime(!_useTimeScale);
    }

    protected override void WhenEnabled()
    {
        Initialize();
        if (_autoStart || _active) Play();
    }

    protected override void WhenDisabled() => _Stop();

    protected override void EachFrame()
    {
        if (SynchronizationGroup == _syncGroup) return;
        _syncGroup = SynchronizationGroup;
        if (_syncGroup is not null && _active) Play();
    }

    /// <summary>The values that one property goes through.</summary>
    [Authored]
    public class SequenceInfo
    {
        [Authored] private bool _on = true, _loop = true;
        [Authored] private float _initialValue, _delay, _totalDuration;
        [Authored] private List<Step> _steps = [];

        public SequenceInfo()
        {
        }

        public SequenceInfo(float initialValue, params List<Step> steps) => (_initialValue, _steps) = (initialValue, steps);

        public bool On => _on;

        public bool Loop => _loop;

        public float InitialValue => _initialValue;

        /// <summary>In seconds.</summary>
        public float Delay => _delay;

        /// <summary>The least time that one pass takes.</summary>
        public float TotalDuration { get => _totalDuration; init => _totalDuration = value; }

        public IReadOnlyList<Step> Steps => _steps;
    }

    [Authored]
    public class Step
    {
        [Authored] private float _nextValue, _wait, _duration;

        public Step()
        {
        }

        public Step(float nextValue, float wait, float duration) => (_nextValue, _wait, _duration) = (nextValue, wait, duration);

        public float NextValue => _nextValue;

        /// <summary>In seconds, as the next one.</summary>
        public float Wait => _wait;

        public float Duration => _duration;
    }
}

/// <summary>A clock for pulses that beat together.</summary>
public class PulseSynchronizationGroup : ScriptBehaviour
{
    /// <summary>In seconds. Without one, each pulse counts by its own length.</summary>
    [Authored]
    private float _unitInterval;

    public float UnitInterval => _unitInterval;

    public float CurrentInterval { get; private set; }

    protected override void WhenWoken() => CurrentInterval = 0;

    protected override void EachFrame()
    {
        CurrentInterval += Time.Delta;
        if (_unitInterval > 0) CurrentInterval %= _unitInterval;
    }
}
