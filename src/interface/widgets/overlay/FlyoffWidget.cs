/*
 * Shows a short text at an object, lets it rise by 50 units, waits, fades it out and gives the
 * widget back. Setup runs the whole course: it stops the former sequence, dresses and places the
 * text, and starts a new sequence that calls Release at its end. Release hands the widget to the
 * pool of the manager's template, or destroys it where no live template is found. Disabling the
 * widget kills the sequence.
 */
using System;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>A few words that rise from an object and fade. They come from a pool, and go back to it.</summary>
public class FlyoffWidget : CVWidget, IScriptInspectable
{
    private static readonly ScriptMembers<FlyoffWidget> _members = new ScriptMembers<FlyoffWidget>()
        .Value("label", it => it.Text)
        .Value("label_3d", it => it.Text3D);

    public MeshText? Text, Text3D;
    public Colour NoticeColor = Colour.White, WarningColor = Colour.White, ErrorColor = Colour.White;

    /// <summary>Of the whole way.</summary>
    public Ease Ease = Ease.OutQuad;

    /// <summary>Of the fade, in seconds of real time.</summary>
    public float Duration = 0.5f;

    /// <summary>From the end of the rise to the fade, in seconds.</summary>
    public float FadeOutDelay = 0.5f;

    private Tween _flyoffSequence;
    private BehaviourInspector? _inspector;

    public enum Type
    {
        Notice = 0,
        Warning = 1,
        Error = 2,
    }

    public void Setup(SetupState setup)
    {
        // A reused widget may still have a sequence under way, which would move and fade the new
        // text too.
        _flyoffSequence.Kill();
        ColorUtils.SetColor(Text, setup.Type switch { Type.Error => ErrorColor, Type.Warning => WarningColor, _ => NoticeColor });
        GuiHelper.SetTextSafe(Text, setup.Text);
        Transform.LocalScale = new Vector3(setup.ScaleFactor, setup.ScaleFactor, 1);
        if (setup.Source is { IsAlive: true } source) Place(UIHelpers.ScreenRect(source.Transform).Centre, setup.ClampToScreen);
        // Read after Place, so that the rise starts at the new position: an anchored Y of 120
        // gives 170. Without a RectTransform the sum is null and this is 0.
        float way = (Transform as RectTransform)?.AnchoredPosition.Y + 50 ?? 0;
        _flyoffSequence = Tween.Sequence().InRealTime().With(Ease)
            .Append((Transform as RectTransform).DOAnchorPosYSafe(way, 0.5f))
            .AppendGap(FadeOutDelay)
            .Append(Text.DOFadeSafe(0, Duration))
            .WhenCompleted(Release);
    }

    public void Release()
    {
        if (KelvarUIManager.Instance?.FlyoffWidget is { IsAlive: true } template) PoolManager.Release(template, this);
        else SceneObject.Destroy();
    }

    public bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || (_inspector ??= new BehaviourInspector(this)).ScriptTryGet(key, out result)
        || ScriptInspectors.Get(SceneObject)?.ScriptTryGet(key, out result) == true;

    protected override void WhenDisabled() => _flyoffSequence.Kill();

    private void Place(Vector2 point, bool staysOnScreen)
    {
        if (staysOnScreen && Text is { IsAlive: true } label && Transform.Parent is { } holder)
        {
            Rect room = UIHelpers.ScreenRect(holder), own = UIHelpers.ScreenRect(label.RectTransform);
            // Turns the label's units into pixels: a text of 200 units, in a label 100 wide that
            // covers 150 pixels, takes 300 pixels, so half is 150.
            float half = own.Width <= 0 ? 0 : label.PreferredWidth * own.Width / label.RectTransform.Size.X / 2;
            // In a room from 0 to 1000 with half at 150, 950 becomes 850. The left bound is
            // applied last, so it wins where the text is wider than the room.
            point.X = Math.Max(Math.Min(point.X, room.Max.X - half), room.X + half);
        }
        UIHelpers.PlaceOnScreen(Transform, point);
    }

    public class SetupState
    {
        public string? Text { get; set; }

        public SceneObject? Source { get; set; }

        public float ScaleFactor { get; set; } = 1;

        public Type Type { get; set; }

        /// <summary>Whether the whole text is seen at the edge of the screen.</summary>
        public bool ClampToScreen { get; set; }
    }
}
