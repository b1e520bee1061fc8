using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>The root of the user interface.</summary>
public class UIManager : ScriptBehaviour
{
    /// <summary>None until a scene brings it.</summary>
    public static UIManager? Instance { get => field is { IsAlive: true } ? field : null; private set; }

    /// <summary>Where elements are shown if no other canvas is named.</summary>
    [Authored]
    public Canvas? UICanvas { get; set; }

    /// <summary>The camera that sees the elements.</summary>
    [Authored]
    public Camera? UICamera { get; set; }

    /// <summary>Copied for each badge.</summary>
    [Authored]
    public PipNotificationWidget? Pip { get; set; }

    /// <summary>Said while the player waits for a server. Null while he doesn't.</summary>
    public string? ConnectingText { get; private set; }

    /// <param name="delayUntilShown_">In seconds.</param>
    public void ShowConnectingPopUp(string? title_, string? body_, float delayUntilShown_) => ConnectingText = body_;

    public void HideConnectingPopUp() => ConnectingText = null;

    protected override void WhenWoken() => Instance = this;
}
