using System;
using Stage.Input;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Stage.Bridge;

/// <summary>
/// A message with one button, above everything else in the window. The frames go on behind it, but pointers and keys belong to it. One that ends
/// without the player counts as answered: something may wait for it.
/// </summary>
internal sealed class Alert : ScriptBehaviour
{
    private const float FadeTime = 0.15f;

    [Authored] private EventSystem? _events;
    [Authored] private CanvasGroup? _group;
    [Authored] private MeshText? _title;
    [Authored] private MeshText? _message;
    [Authored] private MeshText? _button;
    private Action? _answered;

    /// <summary>Shows a message that stays when scenes change. For the main thread.</summary>
    public static Alert Show(string title, string message, string button, Action answered)
    {
        Log.Warning($"{title}: {message}");
        Alert alert = Engine.Current.Assets.LoadBuiltIn<SceneObject>("UI/Alert")!.Copy().Get<Alert>()!;
        Engine.Current.Scenes.Keep(alert.SceneObject);
        (alert._title!.Text, alert._message!.Text, alert._button!.Text, alert._answered) = (title, message, button, answered);
        alert._group!.Alpha = 0;
        Tween.To(alert._group, Properties.GroupAlpha, 1, FadeTime).InRealTime();
        return alert;
    }

    public void Answer() => SceneObject.Destroy();

    protected override void EachFrame()
    {
        if (_events!.WentDown(Key.Escape) || _events.WentDown(Key.Enter) || _events.WentDown(Key.PadEnter)) Answer();
    }

    protected override void WhenDestroyed() => _answered?.Invoke();
}
