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

    public void Setup(SetupState? setup_)
    {
        _updateTween.Kill();
        _setupState = setup_;
        if (setup_ is null) return;
        _value = setup_.CurrentValue;
        setup_.OnValueChange?.Invoke(_value);
        FillAmount = GetLevelProgress(_value);
        if (setup_.Thresholds is null) return;
        CurrentTableIndex = FindBand(_value);
        setup_.OnThresholdChange?.Invoke(CurrentTableIndex);
    }

    public void UpdateProgress(float from_, float to_, bool animate_ = false)
    {
        _updateTween.Kill();
        if (!animate_)
        {
            FillAmount = GetLevelProgress((int)to_);
            _setupState?.OnValueChange?.Invoke((int)to_);
            return;
        }

        float at = from_;
        _updateTween = Tween.To(() => at, Show, to_, Length).With(Ease).WhenCompleted(() => _setupState?.OnValueReached?.Invoke((int)to_));

        void Show(float value)
        {
            at = value;
            FillAmount = GetLevelProgress(value);
            _setupState?.OnValueChange?.Invoke((int)value);
            if (_setupState?.OnThresholdChange is not { } tell || FindBand((int)value) is var band && band == CurrentTableIndex) return;
            CurrentTableIndex = band;
            tell(band);
        }
    }

    /// <summary>The share of the level in which a value lies: 0 before the first threshold, and 1 from the last one on.</summary>
    public float GetLevelProgress(float value_)
    {
        if (_setupState?.Thresholds is not { Count: > 0 } thresholds) return value_;
        int band = FindBand((int)value_);
        if (band == 0) return 0;
        if (band == thresholds.Count) return 1;
        (float start, float end) = (thresholds[band - 1], thresholds[band]);
        return Math.Clamp((value_ - start) / (end - start), 0, 1);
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
