using Quorrel.UI;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Switches a value on and off.</summary>
public class TogglingWidget : ValueChangeRequestWidget
{
    [Authored]
    public Sprite? UntoggledSprite { get; set; }

    [Authored]
    public Sprite? ToggledSprite { get; set; }

    [Authored]
    public Image? Indicator { get; set; }

    [Authored]
    public CVButton? ToggleButton { get; set; }

    public override string Type => "toggle";

    public bool IsToggled => GetValueFromGame<bool>();

    public override object ValueToChange => IsToggled;

    public string Status => StatusOf(IsToggled);

    public Sprite? CurrentSprite => SpriteOf(IsToggled);

    public override void SetupSelf(SetupWidgetData data)
    {
        ToggleButton?.OnClick.Add(Toggle);
        base.SetupSelf(data);
    }

    public override void UpdateWidget()
    {
        bool isToggled = IsToggled;
        ShowText(StatusOf(isToggled));
        Indicator.SetSprite(SpriteOf(isToggled));
    }

    public virtual void Toggle() => Send(!IsToggled);

    private static string StatusOf(bool isToggled) => isToggled ? "ON" : "OFF";

    private Sprite? SpriteOf(bool isToggled) => isToggled ? ToggledSprite : UntoggledSprite;
}
