using System;
using System.Collections.Generic;
using System.Linq;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Input;
using Stage.Text;
using Stage.UI;

namespace Quorrel.UI;

/// <summary>The program's button: it has several looks, each with a colour for every part of it.</summary>
public class CVButton : Button
{
    private DialogBase? _dialog;

    /// <summary>What a script's switch has covered with the disabled look; null while it hasn't.</summary>
    private CoveredLook? _covered;

    [Authored]
    public PipNotificationWidget? Pip { get; set; }

    [Authored]
    public Image? Background { get; set; }

    [Authored]
    public Image? Glow1 { get; set; }

    [Authored]
    public Image? Glow2 { get; set; }

    [Authored]
    public Image? Glow3 { get; set; }

    [Authored]
    public Image? Border { get; set; }

    [Authored]
    public Image? Highlight { get; set; }

    [Authored]
    public MeshText? Text { get; set; }

    /// <summary>Published when it is clicked; empty for nothing.</summary>
    [Authored]
    public string UXEvent { get; set; } = "";

    /// <summary>The sound event of each press; empty for none.</summary>
    [Authored]
    public string SoundToPlayOnClick { get; set; } = "";

    [Authored]
    public List<ColorState> ColorStates { get; set; } = [];

    [Authored]
    public ButtonColor CurrentColor { get; set; }

    /// <summary>The effect that a click on the button shows.</summary>
    [Authored]
    public TapFXManager.TapQuality CurrentTapQuality { get; set; }

    /// <summary>
    /// Gives the button the look of a colour. It can be used in all colours but the disabled one. A button without looks stays as it is.
    /// </summary>
    public void SetColor(ButtonColor color)
    {
        if (ColorStates.Count == 0) return;
        Interactable = color != ButtonColor.Disabled;
        CurrentColor = color;
        Show(color);
    }

    /// <summary>False leaves a disabled button disabled: <see cref="SetColor"/> brings it back.</summary>
    public void SetDisabled(bool disabled) => SetColor(disabled ? ButtonColor.Disabled : CurrentColor);

    /// <summary>Gives each colour that has no look yet one to fill in.</summary>
    public void IntializeColors()
    {
        foreach (string name in Enum.GetNames<ButtonColor>())
        {
            if (!ColorStates.Exists(state => state.ColorName == name)) ColorStates.Add(new ColorState { ColorName = name });
        }
    }

    public void SetupPip(PipNotificationWidget.SetupState state) => Pip?.Setup(state);

    public void SetPipActive(bool active) => Pip?.SceneObject.SetActive(active);

    /// <summary>
    /// Switches the button for a script, which has no colours to give: while it is off it looks disabled. Code that sets
    /// <see cref="Control.Interactable"/> chooses the look itself.
    /// </summary>
    internal void SwitchByScript(bool isOn)
    {
        Interactable = isOn;
        if (!isOn && _covered is null) Cover();
    }

    public override void OnPointerDown(PointerData data)
    {
        if (SoundToPlayOnClick.Length > 0 && IsInteractable) CVAudioManager.PostEvent(SoundToPlayOnClick);
        base.OnPointerDown(data);
    }

    /// <summary>A dialog that takes no input has no buttons either.</summary>
    public override void OnPointerClick(PointerData data)
    {
        // A tooltip that has come with this very click stays.
        TooltipManager.HideCurrentTooltip(Time.ExactRealNow);
        if (_dialog is not { IsAlive: true }) _dialog = GuiHelper.GetDialog(this);
        if (_dialog is { InputEnabled: false } || !IsInteractable || data.Button != MouseButton.Left) return;
        TapFXManager.Instance.PlayTapClickFX(CurrentTapQuality, data.Position);
        // Several dialogs may have buttons with the same event.
        if (UXEvent.Length > 0) GameManager.UX?.Manager?.Publish(new NamedEvent(UXEvent, "button", SceneObject), _dialog?.UXDialog);
        base.OnPointerClick(data);
    }

    /// <summary>What was switched off before anybody saw it stays off.</summary>
    protected override void WhenWoken()
    {
        if (Interactable)
        {
            SetColor(CurrentColor);
            return;
        }

        bool isCovered = _covered is not null;
        Show(CurrentColor);
        if (isCovered) Cover();
    }

    /// <summary>The button gets its look back, whoever switches it on again.</summary>
    protected override void WhenSwitched()
    {
        if (Interactable) Uncover();
    }

    private ColorState? FindLook(ButtonColor color)
    {
        string name = color.ToString();
        return ColorStates.FirstOrDefault(state => state.ColorName == name);
    }

    private void Show(ButtonColor color)
    {
        _covered = null;
        if (FindLook(color) is not { } look) return;
        foreach ((Graphic part, Colour colour) in PartsIn(look)) part.Colour = colour;
        SetType(look.Font, look.Material);
    }

    private void Cover()
    {
        if (FindLook(ButtonColor.Disabled) is not { } look) return;
        var covered = new CoveredLook(
            [.. PartsIn(look).Select(static it => (it.Part, it.Part.Colour, it.Colour))],
            look.Font is null ? null : Text?.Font,
            look.Material is null ? null : Text?.SharedMaterial);
        Show(ButtonColor.Disabled);
        _covered = covered;
    }

    /// <summary>A part that was painted meanwhile keeps that colour. Opacity alone doesn't count: it is faded.</summary>
    private void Uncover()
    {
        if (_covered is not { } covered) return;
        _covered = null;
        foreach ((Graphic part, Colour own, Colour cover) in covered.Parts)
        {
            if (part.Colour.ToColor32().WithA(1) == cover.ToColor32().WithA(1)) part.Colour = own;
        }

        SetType(covered.Font, covered.Material);
    }

    private void SetType(FontFamily? font, Material? material)
    {
        if (Text is not { IsAlive: true } label) return;
        if (font is not null) label.Font = font;
        if (material is { IsAlive: true }) label.SharedMaterial = material;
    }

    private IEnumerable<(Graphic Part, Colour Colour)> PartsIn(ColorState look)
    {
        foreach ((Graphic? part, Colour colour) in ((Graphic?, Colour)[])
        [
            (Background, look.Background), (Border, look.Border), (Glow1, look.PrimaryGlow), (Glow2, look.SecondaryGlow),
            (Glow3, look.TernaryGlow), (Highlight, look.Highlight), (Text, look.Text),
        ])
        {
            if (part is { IsAlive: true }) yield return (part, colour);
        }
    }

    private sealed record CoveredLook((Graphic Part, Colour Own, Colour Cover)[] Parts, FontFamily? Font, Material? Material);

    public enum ButtonColor
    {
        Default = 0,
        Green = 1,
        Blue = 2,
        Red = 3,
        Unfocused = 4,
        Disabled = 5,
    }

    /// <summary>The look of the button's parts in one of its colours.</summary>
    [Authored]
    public class ColorState
    {
        public string ColorName = "";
        public Colour Background, PrimaryGlow, SecondaryGlow, TernaryGlow, Border, Highlight, Text;
        public FontFamily? Font;
        public Material? Material;
    }
}
