using System;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>Shows one cost: what is paid, how much, and whether the player has it.</summary>
public class CostItem : ScriptBehaviour
{
    /// <summary>The atlas of what can be paid with, for prices within a text.</summary>
    private const string Pictures = "tmpsprite";

    private static readonly Colour _tooMuch = new(1, 0, 0), _unavailable = new(0.5f, 0.5f, 0.5f);

    private Colour _originalAmountColor = Colour.White;
    private string? _iconName;

    public Image? Icon;
    public MeshText? Amount, NameLabel;
    public SceneObject[] Stars = [];

    public void Setup(Cost.Data costData)
    {
        ShowIcon(costData.Resource.ScriptInspect<string>("value_params", "icon"));
        if (Amount is { IsAlive: true } label) label.Text = $"{AmountOf(costData): 0}";
    }

    public void Setup(Cost.Data costData, ProtoSimAction.EvalResult evalResult, bool showMax = false) =>
        Setup("", costData, evalResult, showMax);

    /// <param name="showMax">Whether it says how much the player has, too.</param>
    public void Setup(string? prefix, Cost.Data costData, ProtoSimAction.EvalResult evalResult, bool showMax = false)
    {
        var resource = costData.Resource as BaseValue;
        ShowIcon(resource?.Param<string>("icon"));
        if (Amount is { IsAlive: true } label)
        {
            int amount = AmountOf(costData), held = ScriptConvert.ConvertOrDefault<int>(costData.Resource);
            label.Colour = held < amount ? _tooMuch : evalResult.ActionRequirementsMet() ? _originalAmountColor : _unavailable;
            string icon = Icon is null ? PictureOf(resource?.ProtoValue?.Name) : "";
            label.Text = showMax ? $"{prefix}{icon}{costData.Resource} / {amount: 0}" : $"{prefix}{icon}{amount: 0}";
        }

        string title = $"{resource?.Param<LocalizedString>("friendly_name")}";
        GuiHelper.SetTextSafe(NameLabel, title);
        if (resource?.ProtoValue is null) return;
        int tier = resource.Param("tier", -1);
        for (int i = 0; tier >= 0 && i < Stars.Length; i++) Stars[i].SetActive(tier > i);
        UIHelpers.AddTooltip(this, title, $"{resource.Param<LocalizedString>("friendly_description")}");
    }

    protected override void WhenWoken()
    {
        if (Amount is { IsAlive: true } label) _originalAmountColor = label.Colour;
    }

    /// <summary>Until it is loaded it would be a white square.</summary>
    private void ShowIcon(string? name)
    {
        if (Icon is not { IsAlive: true } icon) return;
        _iconName = name;
        // What the item showed before may have had one.
        if (string.IsNullOrEmpty(name)) icon.Sprite = null;
        icon.Enabled = icon.Sprite is not null;
        GuiHelper.SetSprite(icon, name, sprite =>
        {
            // The item may show another price by then.
            if (icon.IsAlive && name == _iconName) icon.Enabled = sprite is not null;
        });
    }

    private static string PictureOf(string? name) => name is not null && Engine.Current.Assets.LoadBuiltIn<SpriteAtlas>(Pictures)?.Find(name) is not null
        ? $"<sprite=\"{Pictures}\" name=\"{name}\">"
        : "";

    private static int AmountOf(Cost.Data cost) => ScriptConvert.ConvertOrDefault<int>(cost.Amount);
}
