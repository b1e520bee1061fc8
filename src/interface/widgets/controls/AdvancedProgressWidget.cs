using System;
using System.Collections.Generic;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A bar for the way from one level to the next. Offered to stories.</summary>
public class AdvancedProgressWidget : Image
{
    /// <summary>In seconds.</summary>
    public float Length = 3;

    public Ease Ease = Ease.Linear;

    private int _value = 1;
    private SetupState? _setupState;
    private Tween _updateTween;

    /// <summary>Setting it plays the way there.</summary>
    [Authored(false)]
    public int Value
    {
        get => _value;
        set
        {
            int former = _value;
            _value = value;
            UpdateProgress(former, value, true);
        }
    }

    /// <summary>How many thresholds the value has reached.</summary>
    [Authored(false)] public int CurrentTableIndex { get; private set; }

    public void Setup(SetupState? setup)
    {
        _updateTween.Kill();
        _setupState = setup;
        if (setup is null) return;
        _value = setup.CurrentValue;
        setup.OnValueChange?.Invoke(_value);
        // The callback may have set the bar up anew.
        if (_setupState != setup) return;
        FillAmount = GetLevelProgress(_value);
        if (setup.Thresholds is null) return;
        CurrentTableIndex = FindBand(_value);
        setup.OnThresholdChange?.Invoke(CurrentTableIndex);
    }

    public void UpdateProgress(float from, float to, bool animate = false)
    {
        _updateTween.Kill();
        if (!animate)
        {
            FillAmount = GetLevelProgress((int)to);
            _setupState?.OnValueChange?.Invoke((int)to);
            return;
        }

        float at = from;
        _updateTween = Tween.To(() => at, Show, to, Length).With(Ease).WhenCompleted(() => _setupState?.OnValueReached?.Invoke((int)to));

        void Show(float value)
        {
            at = value;
            FillAmount = GetLevelProgress(value);
            SetupState? setup = _setupState;
            setup?.OnValueChange?.Invoke((int)value);
            if (_setupState != setup || setup?.OnThresholdChange is not { } tell || FindBand((int)value) is var band && band == CurrentTableIndex) return;
            CurrentTableIndex = band;
            tell(band);
        }
    }

    /// <summary>The share of the level in which a value lies: 0 before the first threshold, and 1 from the last one on.</summary>
    public float GetLevelProgress(float value)
    {
        if (_setupState?.Thresholds is not { Count: > 0 } thresholds) return value;
        int band = FindBand((int)value);
        if (band == 0) return 0;
        if (band == thresholds.Count) return 1;
        (float start, float end) = (thresholds[band - 1], thresholds[band]);
        return Math.Clamp((value - start) / (end - start), 0, 1);
    }

    protected override void WhenDestroyed() => _updateTween.Kill();

    private int FindBand(int value)
    {
        List<int> thresholds = _setupState?.Thresholds ?? [];
        int above = thresholds.FindIndex(threshold => threshold > value);
        return above < 0 ? thresholds.Count : above;
    }

    public class SetupState
    {
        public int CurrentValue { get; set; }

        /// <summary>Where levels begin, in order.</summary>
        public List<int>? Thresholds { get; set; }

        public Action<int>? OnValueChange { get; set; }

        /// <summary>Called when the bar has reached its new value.</summary>
        public Action<int>? OnValueReached { get; set; }

        /// <summary>Gets the number of thresholds that are reached.</summary>
        public Action<int>? OnThresholdChange { get; set; }
    }
}
