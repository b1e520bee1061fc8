using System.Collections.Generic;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>Shows messages one after another, each for as long as its animation takes. Offered to stories.</summary>
public class BillboardWidget : CVWidget, IScriptInspectable
{
    private static readonly ScriptMembers<BillboardWidget> _members = new ScriptMembers<BillboardWidget>()
        .Settable("animating", it => it.Animating, (it, isOn) => it.Animating = isOn)
        .Settable("label", it => it.Label, (it, text) => it.Label = text)
        .Settable("sprite", it => it.Sprite, (it, address) => it.Sprite = address);

    /// <summary>Opens and closes the board once.</summary>
    public TimelinePlayer? DirectorOpenAndClose;

    public MeshText? Text;
    public Image? Image;

    private readonly List<string> _messages = [], _sprites = [];
    private Tween _animation;
    private bool _animating;
    private object?[]? _kept;
    private BehaviourInspector? _inspector;

    /// <summary>The next message that waits. Setting it adds one.</summary>
    public string Label { get => _messages is [var next, ..] ? next : ""; set => _messages.Add(value); }

    /// <summary>The address of the picture that comes next. Setting it adds one.</summary>
    public string Sprite { get => _sprites is [var next, ..] ? next : ""; set => _sprites.Add(value); }

    /// <summary>Setting it to true shows the next message, where none is seen.</summary>
    public bool Animating
    {
        get => _animating;
        set
        {
            if (value) Animate();
            _animating = value;
        }
    }

    public void Play(string text, string sprite)
    {
        (Label, Sprite) = (text, sprite);
        Animate();
    }

    public bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, ref _kept, key, out result) || (_inspector ??= new BehaviourInspector(this)).ScriptTryGet(key, out result);

    protected override void EachFrame() => Animate();

    private void Animate()
    {
        if (_messages.Count == 0 || _animation.IsActive || DirectorOpenAndClose is { IsAlive: true, State: PlayState.Playing }) return;
        SceneObject.SetActive(true);
        GuiHelper.SetTextSafe(Text, _messages[0]);
        _messages.RemoveAt(0);
        // A message without a picture keeps the last one.
        if (_sprites.Count > 0)
        {
            GuiHelper.SetSprite(Image, _sprites[0]);
            _sprites.RemoveAt(0);
        }

        DirectorOpenAndClose.SafePlay();
        _animation = Tween.Call((float)(DirectorOpenAndClose?.Duration ?? 0), static () => { }).InRealTime();
    }
}
