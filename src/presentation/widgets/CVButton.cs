using System;
using System.Collections.Generic;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;

namespace Quorrel.UI;

/// <summary>The program's button.</summary>
public class CVButton : Button
{
    public Image? Background, Glow1, Glow2, Glow3, Border, Highlight;
    public MeshText? Text;

    /// <summary>Played on each press; empty for none.</summary>
    public string SoundToPlayOnClick = "";

    public List<ColorState> ColorStates = [];

    /// <summary>Published when it is clicked; empty for nothing.</summary>
    [Authored]
    public string UXEvent { get; set; } = "";

    /// <summary>What a click on it shows.</summary>
    [Authored]
    public TapFXManager.TapQuality CurrentTapQuality { get; set; }

    [Authored]
    public ButtonColor CurrentColor { get; set; }

    /// <summary>Without colours of its own the button stays as it is.</summary>
    public void SetColor(ButtonColor color_) => throw new NotImplementedException("CVButton.SetColor is missing");

    /// <summary>To enable it again, set its colour.</summary>
    public void SetDisabled(bool disabled_) => SetColor(disabled_ ? ButtonColor.Disabled : CurrentColor);

    public enum ButtonColor
    {
        Default = 0,
        Green = 1,
        Blue = 2,
        Red = 3,
        Unfocused = 4,
        Disabled = 5,
    }

    /// <summary>How the button looks in one of its colours.</summary>
    [Authored]
    public class ColorState
    {
        /// <summary>The name of a <see cref="ButtonColor"/>.</summary>
        public string ColorName = "";

        public Colour Background, PrimaryGlow, SecondaryGlow, TernaryGlow, Border, Highlight, Text;

        /// <summary>The label keeps its own where there is none, as below.</summary>
        public FontFamily? Font;

        public Material? Material;
    }
}
