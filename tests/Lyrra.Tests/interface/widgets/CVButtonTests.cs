using System.Numerics;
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
