using System.Numerics;
using CV.Core;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Input;
using Stage.Tests;
using Stage.UI;
using Xunit;
using static Quorrel.UI.CVButton;

namespace Lyrra.Tests.Presentation;

public class CVButtonTests : EngineTest
{
    private readonly CVButton _button;
    private int _clicks;

    public CVButtonTests()
    {
        SceneObject dialog = Engine.Scenes.Create("Dialog", rectangle: true);
        dialog.Add<DialogBase>().InputEnabled = true;
        SceneObject made = Engine.Scenes.Create("Button", rectangle: true);
        made.Transform.SetParent(dialog.Transform);
        _button = made.Add<CVButton>();
        _button.Background = made.Add<Image>();
        _button.OnClick.Add(() => _clicks++);
    }

    [Fact]
    public void A_colour_also_says_whether_the_button_can_be_used()
    {
        _button.SetDisabled(true);
        Assert.Equal((ButtonColor.Default, true), (_button.CurrentColor, _button.Interactable));

        _button.ColorStates = [new() { ColorName = "Default", Background = Colour.White }, new() { ColorName = "Disabled", Background = Colour.Black }];
        _button.SetDisabled(true);
        _button.SetDisabled(false);
        Assert.Equal((ButtonColor.Disabled, false, Colour.Black), (_button.CurrentColor, _button.Interactable, _button.Background!.Colour));

        // A state without a look of its own keeps the colours.
        _button.SetColor(ButtonColor.Green);
        Assert.Equal((true, Colour.Black), (_button.Interactable, _button.Background!.Colour));
        _button.SetColor(ButtonColor.Default);
        Assert.Equal(Colour.White, _button.Background!.Colour);
    }

    /// <param name="steps">What happens to a red button, which is disabled in black. "off" and "on" are scripts.</param>
    [Theory]
    [InlineData("off wake", false, "000000")]
    [InlineData("off wake on", true, "FF0000")]
    [InlineData("wake off", false, "000000")]
    [InlineData("wake off off hide show on", true, "FF0000")]
    [InlineData("wake paint off fade on", true, "0000FF")]
    [InlineData("wake off paint on", true, "0000FF")]
    [InlineData("wake off green", true, "00FF00")]
    [InlineData("wake off code-on", true, "FF0000")]
    [InlineData("code-off wake", false, "FF0000")]
    [InlineData("wake code-off", false, "FF0000")]
    [InlineData("wake code-off off on", true, "FF0000")]
    public void What_is_switched_off_stays_off_and_looks_so_for_scripts(string steps, bool isOn, string colour)
    {
        SceneObject made = Engine.Scenes.Create("Choice", rectangle: true);
        made.SetActive(false);
        CVButton button = made.Add<CVButton>();
        Image ground = button.Background = made.Add<Image>();
        button.CurrentColor = ButtonColor.Red;
        button.ColorStates =
        [
            new() { ColorName = "Red", Background = new Colour(1, 0, 0) }, new() { ColorName = "Green", Background = new Colour(0, 1, 0) },
            new() { ColorName = "Disabled", Background = Colour.Black },
        ];
        foreach (string step in steps.Split(' '))
        {
            switch (step)
            {
                case "wake" or "show": made.SetActive(true); break;
                case "hide": made.SetActive(false); break;
                case "off" or "on": ((ISettable)made.ScriptGet("interactable")!).Set(step == "on"); break;
                case "code-off" or "code-on": button.Interactable = step == "code-on"; break;
                case "green": button.SetColor(ButtonColor.Green); break;
                case "paint": ground.Colour = new Colour(0, 0, 1); break;
                case "fade": ground.Colour = ground.Colour with { A = 0.5f }; break;
            }
        }

        Assert.Equal((isOn, UIHelpers.HexToColor(colour)), (button.Interactable, ground.Colour));
    }

    [Fact]
    public void It_is_not_clicked_while_its_dialog_takes_no_input()
    {
        DialogBase dialog = _button.SceneObject.GetAbove<DialogBase>()!;
        var click = new PointerData { Button = MouseButton.Left };
        _button.OnPointerClick(click);
        dialog.InputEnabled = false;
        _button.OnPointerClick(click);
        Assert.Equal(1, _clicks);
    }
}
