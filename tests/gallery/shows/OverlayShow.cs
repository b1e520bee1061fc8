using System.Collections.Generic;
using System.Numerics;
using Corvane.Kelvar.UI;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Input;

namespace Gallery;

/// <summary>Buttons all around the screen, each with a tooltip and a badge, and one of each kind of message in the middle.</summary>
internal sealed class OverlayShow : ScriptBehaviour
{
    private const float Pause = 1.5f;

    private static readonly (Vector2 Anchor, string Name, string Title, string Body)[] _places =
    [
        (new(0, 1), "Story", "Kapitelübersicht", "Hier siehst du, welche Kapitel du schon gelesen hast und welche noch auf dich warten."),
        (new(0.5f, 1), "Coins", "Coins", "They pay for the bolder choices."),
        (new(1, 1), "Sound", "Settings", "Sound, language and notifications."),
        (new(1, 0.5f), "Diary", "Diary", "What you have written down so far, and what you would rather forget."),
        (new(1, 0), "Data", "Datenschutzgrundverordnungserklärung", "Kurz."),
        (new(0.5f, 0), "Go on", "Go on", "To the next page."),
        (new(0, 0), "Back", "Back", "To where you came from."),
        (new(0, 0.5f), "Map", "Map", "You are here."),
    ];

    private readonly List<CVButton> _buttons = [];
    private int _next;
    private float _wait = 0.5f;
    private bool _isUsed;

    [Authored] private SceneObject? _stage = null;
    [Authored] private SceneObject? _button = null;
    [Authored] private RadialFill? _ring = null;
    [Authored] private AdvancedProgressWidget? _bar = null;
    [Authored] private GraduatedProgressBar? _marks = null;

    protected override void WhenStarted()
    {
        for (int i = 0; i < _places.Length; i++)
        {
            (Vector2 anchor, string name, string title, string body) = _places[i];
            CVButton button = Add(anchor, (new Vector2(0.5f) - anchor) * 48, name);
            int count = i * 20;
            UIHelpers.AddTooltip(button, title, body);
            UIHelpers.AddPipNotification(button, () => count, theme: (PipNotificationWidget.Theme)(i % 5), xOffset: -6, yOffset: -6);
            _buttons.Add(button);
        }

        CVButton toast = Add(new(0.5f), new(0, -60), "Toast"), arrow = Add(new(0.5f), new(0, -150), "Arrow"), words = Add(new(0.5f), new(0, -240), "Words"), ask = Add(new(0.5f), new(0, -330), "Ask");
        toast.OnClick.Add(ShowToast);
        arrow.OnClick.Add(() => UIPointer.Add(toast.Transform));
        words.OnClick.Add(() => Fly(words.SceneObject));
        ask.OnClick.Add(Ask);
        ShowToast();
        UIPointer.Add(arrow.Transform, UIPointer.Direction.Left);
        UIPointer.Add(toast.Transform, UIPointer.Direction.Right);
        UIPointer.Add(words.Transform, UIPointer.Direction.BottomRight);
        _bar!.Setup(new AdvancedProgressWidget.SetupState { Thresholds = [0, 100, 250], CurrentValue = 20 });
        _marks!.SetupMarks(0.1f, 2, 5);
    }

    protected override void EachFrame()
    {
        _isUsed |= Mouse.WentDown(MouseButton.Left) || Touches.Count > 0;
        if (_isUsed || (_wait -= Time.RealDelta) > 0) return;
        _wait = Pause;
        (_, _, string title, string body) = _places[_next];
        TooltipManager.ShowTooltip(_buttons[_next].SceneObject, title, body, isSide: _buttons[_next].RectTransform.AnchorMin.Y == 0.5f);
        Fly(_buttons[_next].SceneObject);
        _next = (_next + 1) % _places.Length;
        _ring!.AnimateRadial(_next % 3 / 2f);
        _bar!.Value = 20 + _next * 30;
    }

    private static void ShowToast() => KelvarUIManager.Instance!.ShowToaster(new ToasterMessage.SetupState
    {
        Title = "Ein neues Kapitel", Description = "The Marrowfen Weather Office goes on.", Image = "UI/Icons/star", Color = new Colour(1, 0.75f, 0.36f),
    });

    private static void Ask() => UIManager.Instance!.PushDialog<PopupDialog>(new PopupDialog.SetupState
    {
        Title = "Eine Brücke bauen?", Description = "Sie hält ein Leben lang.", Image = "UI/Evening/sky",
        CommandSetupState = new CommandButton.SetupState { PrefixString = "Bauen", Callback = ShowToast },
        CommandSetupState2 = new CommandButton.SetupState { PrefixString = "Lieber nicht" },
    }, null);

    private static void Fly(SceneObject source) => KelvarUIManager.Instance!.SpawnFlyoff(source, "+ 20 Punkte", FlyoffWidget.Type.Warning, clampToScreen: true);

    private CVButton Add(Vector2 anchor, Vector2 place, string text)
    {
        CVButton button = _button!.Copy(_stage!.Transform).Get<CVButton>()!;
        (button.RectTransform.AnchorMin, button.RectTransform.AnchorMax, button.RectTransform.Pivot) = (anchor, anchor, anchor);
        (button.RectTransform.AnchoredPosition, button.RectTransform.SizeDelta) = (place, new Vector2(120, 64));
        button.Text!.Text = text;
        return button;
    }
}
