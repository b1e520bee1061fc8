/*
 * Shows a value as a small badge and keeps it up to date until the badge is destroyed or set up
 * again. Setup places and colours the badge, then follows the value in one of two ways: through a
 * binding, or by refreshing now, whenever the dialog is shown and, if asked, at an interval. Each
 * way ends in Refresh, which turns the value into text and switches the object off when the text
 * is empty. A script that sets "value" goes through ShowValue into the same path.
 */
using System;
using System.Numerics;
using Corvane.Kelvar.UI;
using CV.Core;
using Stage;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A badge in a corner of its parent, with a count or a mark. It hides where there is nothing to show.</summary>
public class PipNotificationWidget : CVWidget, IScriptInspectable
{
    private static readonly ScriptMembers<PipNotificationWidget> _members = new ScriptMembers<PipNotificationWidget>()
        .Settable("value", pip => pip._value, (pip, value) => pip.ShowValue(value), strict: false);

    private object?[]? _kept;
    private IScriptInspectable? _inspector;

    /// <summary>The value that a script has set.</summary>
    private object? _value;

    /// <summary>
    /// Null until the first Setup, and not cleared afterwards. Refresh does nothing without it.
    /// </summary>
    private SetupState? _currentState;
    /// <summary>
    /// The dialog whose OnShowAction holds Refresh. It is kept because the handler must be taken
    /// off that same dialog, even if Dialog has changed since.
    /// </summary>
    private DialogBase? _shownBy;
    private DialogBase.IntervalCallback? _timer;
    private Tween _ownTimer;

    [Authored]
    public MeshText? Value { get; set; }

    [Authored]
    public Image? PipArt { get; set; }

    [Authored]
    public LayoutGroup? LayoutGroup { get; set; }

    [Authored]
    public ThemeColors RedTheme = new(), BlueTheme = new(), OrangeTheme = new(), GreenTheme = new(), GrayTheme = new();

    /// <summary>An unknown name is orange.</summary>
    public static Theme ThemeString(string? name) =>
        Enum.TryParse(name, ignoreCase: true, out Theme theme) && Enum.IsDefined(theme) ? theme : Theme.Orange;

    /// <summary>Counts above 99 are "99+", nothing is shown below 1, and true is a mark.</summary>
    public static string GetValueSafe(object? value) => value switch
    {
        int and > 99 => "99+",
        int and < 1 or false => "",
        true => "!",
        _ => value?.ToString() ?? "",
    };

    public void Setup(SetupState state)
    {
        // Any Setup after the first comes here, also one that replaces the state on purpose.
        if (_currentState is { } former)
        {
            Log.Warning("Conflicting values are trying to occupy a single pip. "
                + $"Former value: {former.GetValue?.Invoke()} New value: {state.GetValue?.Invoke()}");
        }

        // Has to come before the new binding, timer and handler are made, as it would remove those
        // too.
        StopFollowing();
        _currentState = state;
        if (LayoutGroup is { IsAlive: true } group) group.Alignment = GetLayoutAlignment(state.Anchor);
        if (Transform is RectTransform rectangle)
        {
            // With the pivot in the middle, the badge's centre lies on the chosen corner of the
            // parent, and Offset moves it from there.
            rectangle.Pivot = new Vector2(0.5f, 0.5f);
            rectangle.SetAnchor(GetAnchorPosition(state.Anchor));
            rectangle.AnchoredPosition = state.Offset;
        }

        ApplyTheme(state.Theme);
        // A binding takes the place of the other ways: RefreshInterval and the dialog's show event
        // are not used with it.
        if (state.Binding is { } bound)
        {
            BindingManager.Bind(bound, Refresh);
            return;
        }

        RefreshOnShow();
        if (state.RefreshInterval <= 0) return;
        // The badge may be switched off then, so that it can't count the time itself.
        if (Dialog is { } dialog) _timer = dialog.RegisterIntervalCallback(state.RefreshInterval, Refresh);
        else _ownTimer = Tween.Sequence().AppendGap(state.RefreshInterval).Append(Refresh).Repeat().InRealTime();
    }

    public void Setup(Func<object?> getValue) => Setup(new SetupState { GetValue = getValue });

    /// <summary>Shows what the value converts to at each refresh.</summary>
    public void Setup<T>(IBindable value) => Setup(new SetupState { GetValue = () => ScriptConvert.Convert<T>(value) });

    public void Refresh()
    {
        if (!IsAlive || _currentState is not { } state) return;
        // An override keeps GetValue from being called. An empty one isn't null, so it counts as
        // well and hides the badge.
        string text = state.MessageOverride ?? GetValueSafe(state.GetValue?.Invoke());
        SceneObject.SetActive(text.Length > 0);
        GuiHelper.SetTextSafe(Value, text);
        if (state.RefreshTheme is { } choose) ApplyTheme(choose());
    }

    /// <summary>
    /// Takes the chooser's theme, else the fixed theme of the state, else orange before any Setup.
    /// </summary>
    public void RefreshTheme() => ApplyTheme(_currentState?.RefreshTheme?.Invoke() ?? _currentState?.Theme ?? Theme.Orange);

    /// <summary>Now, and whenever the dialog comes back.</summary>
    public void RefreshOnShow()
    {
        Refresh();
        // Taking the handler off first keeps it to one, so a second call doesn't make each show
        // refresh twice.
        if (_shownBy is { } former) former.OnShowAction -= Refresh;
        _shownBy = Dialog;
        if (_shownBy is { } dialog) dialog.OnShowAction += Refresh;
    }

    /// <summary>
    /// The content lines up on the side that faces the parent's middle: a left corner gives
    /// MiddleRight.
    /// </summary>
    public static ChildAlignment GetLayoutAlignment(Anchor anchor) =>
        anchor is Anchor.TopLeft or Anchor.BottomLeft ? ChildAlignment.MiddleRight : ChildAlignment.MiddleLeft;

    public static AnchorPresets GetAnchorPosition(Anchor anchor) => anchor switch
    {
        Anchor.TopLeft => AnchorPresets.TopLeft,
        Anchor.BottomLeft => AnchorPresets.BottomLeft,
        Anchor.BottomRight => AnchorPresets.BottomRight,
        _ => AnchorPresets.TopRight,
    };

    public ThemeColors GetTheme(Theme theme) => theme switch
    {
        Theme.Red => RedTheme,
        Theme.Blue => BlueTheme,
        Theme.Green => GreenTheme,
        Theme.Gray => GrayTheme,
        _ => OrangeTheme,
    };

    public bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, ref _kept, key, out result) || (_inspector ??= new BehaviourInspector(this)).ScriptTryGet(key, out result);

    protected override void WhenDestroyed()
    {
        // The dialog may outlive the badge, and would go on calling Refresh through its event and
        // timer.
        StopFollowing();
        base.WhenDestroyed();
    }

    /// <summary>Numbers of scripts are longer than those that are counted here.</summary>
    private void ShowValue(object? value)
    {
        object? plain = value.UnwrapGettable();
        _value = plain is null or bool or string ? plain : ScriptConvert.Convert<int>(plain);
        // The getter reads the field, not the value of this moment, so later values need only a
        // Refresh. A script's 150 becomes the int 150 and shows as "99+".
        if (_currentState is null) Setup(() => _value);
        else Refresh();
    }

    private void ApplyTheme(Theme theme)
    {
        ThemeColors colours = GetTheme(theme);
        ColorUtils.SetColor(PipArt, colours.BackgroundColor);
        ColorUtils.SetColor(Value, colours.TextColor);
        // The font size comes from the state, so Setup must store the state before it applies the
        // theme.
        if (Value is { IsAlive: true } label && _currentState is { } state) label.FontSize = state.FontSize;
    }

    /// <summary>
    /// Undoes whatever Setup may have started, whichever way it chose. It leaves the state itself
    /// in place.
    /// </summary>
    private void StopFollowing()
    {
        BindingManager.UnbindAll();
        _timer?.Cancel();
        _ownTimer.Kill();
        if (_shownBy is { } dialog) dialog.OnShowAction -= Refresh;
        (_timer, _shownBy) = (null, null);
    }

    /// <summary>
    /// The badge keeps this object itself, not a copy. GetValue, MessageOverride and RefreshTheme
    /// are read at each refresh, so changes to them show at the next one; Anchor, Offset, Binding
    /// and RefreshInterval are read only in Setup.
    /// </summary>
    public class SetupState
    {
        public Func<object?>? GetValue { get; set; }

        /// <summary>The badge is refreshed with each change of it.</summary>
        public IBindable? Binding { get; set; }

        /// <summary>Shown in place of the value.</summary>
        public string? MessageOverride { get; set; }

        /// <summary>In seconds; 0 for never.</summary>
        public float RefreshInterval { get; set; }

        /// <summary>Chooses the colours anew at each refresh.</summary>
        public Func<Theme>? RefreshTheme { get; set; }

        public int FontSize { get; set; } = 18;

        public Vector2 Offset { get; set; }

        public Anchor Anchor { get; set; } = Anchor.TopRight;

        public Theme Theme { get; set; } = Theme.Orange;
    }

    /// <summary>The colours of a badge.</summary>
    [Authored]
    public class ThemeColors
    {
        public Colour BackgroundColor = Colour.White, TextColor = Colour.Black;
    }

    public enum Anchor
    {
        TopLeft = 0,
        TopRight = 1,
        BottomLeft = 2,
        BottomRight = 3,
    }

    /// <summary>
    /// ThemeString also takes the numbers as text: "3" is Green, while "7" parses but isn't
    /// defined, and so gives Orange.
    /// </summary>
    public enum Theme
    {
        Red = 0,
        Blue = 1,
        Orange = 2,
        Green = 3,
        Gray = 4,
    }
}
