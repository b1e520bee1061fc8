using System;
using CV.Core;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>Lets the text of its object appear letter by letter, and rests where a reader would.</summary>
public class CVTypewriter : InspectableBehaviour, IEventHandler
{
    private const string FullStops = ".!?:";
    private const string HalfStops = ",;—";

    private static readonly ScriptMembers<CVTypewriter> _members = new ScriptMembers<CVTypewriter>()
        .Value("done", it => it.Done)
        .Settable("text", it => it.Text, (it, text) => it.Text = text);

    [Authored]
    private int glyphsPerSecond = 33;

    /// <summary>In seconds. Without it there is no rest at all, not even after a half stop.</summary>
    [Authored]
    private float fullStopDelay = 0.3f;

    [Authored]
    private float halfStopDelay = 0.1f;

    /// <summary>Types the text that the scene gives it, which is there at once otherwise.</summary>
    [Authored]
    private bool test;

    /// <summary>Shows all of the text.</summary>
    [Authored]
    private string skipTypingEvent = "any_tapped";

    /// <summary>Published when all of the text is there, with "skipped".</summary>
    [Authored]
    private string typingDoneEvent = "conversation_text_shown";

    private MeshText? _text;
    private float _wait;

    /// <summary>Setting it types it.</summary>
    public string? Text { get => _text?.Text; set => StartTyping(value); }

    public bool Done => !TextValid || _text!.MaxVisibleCharacters >= _text.PlainText.Length;

    private bool TextValid => _text is { IsAlive: true, Text.Length: > 0 };

    public void StartTyping(string? text)
    {
        if (!IsFunctional())
        {
            PublishShown(skipped: false);
            return;
        }
        _text!.Text = text ?? "";
        _text.MaxVisibleCharacters = 0;
    }

    /// <summary>Is told each time, also when the text is there already: the reader wants to go on.</summary>
    public void SkipTypewriter()
    {
        if (TextValid) _text!.MaxVisibleCharacters = _text.PlainText.Length;
        // The story may have the next text typed on hearing this.
        PublishShown(skipped: true);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is NamedEvent named && named.Names.AsSpan().Contains(skipTypingEvent)) SkipTypewriter();
    }

    protected override ScriptMembers Members => _members;

    protected override void WhenWoken()
    {
        if (IsFunctional() && test) _text!.MaxVisibleCharacters = 0;
    }

    protected override void WhenEnabled() => GameManager.UX?.Manager.AddSubscriber(skipTypingEvent, this);

    protected override void WhenDisabled() => GameManager.UX?.Manager.RemoveHandler(this);

    protected override void EachFrame()
    {
        if (!IsFunctional() || Done) return;
        float time = Time.Delta;
        if (_wait > 0) _wait -= time;
        if (_wait > 0) return;
        time -= _wait;
        _wait = 0;

        string plain = _text!.PlainText;
        int start = Math.Max(_text.MaxVisibleCharacters, 0);
        int count = (int)MathF.Ceiling(time * glyphsPerSecond);
        // A rest after the last letter would only hold up what follows.
        ReadOnlySpan<char> next = plain.AsSpan(start, Math.Clamp(plain.Length - start - 1, 0, Math.Max(count, 0)));
        if (fullStopDelay > 0)
        {
            if (CutAt(next, FullStops) is >= 0 and int full) (_wait, count) = (fullStopDelay, full + 1);
            else if (CutAt(next, HalfStops) is >= 0 and int half) (_wait, count) = (halfStopDelay, half + 1);
        }

        _text.MaxVisibleCharacters = start + count;
        if (Done) PublishShown(skipped: false);
    }

    /// <summary>The first place of the first stop that occurs, so that a full stop counts before a question mark.</summary>
    private static int CutAt(ReadOnlySpan<char> letters, string stops)
    {
        foreach (char stop in stops)
        {
            int at = letters.IndexOf(stop);
            if (at >= 0) return at;
        }
        return -1;
    }

    /// <summary>Without a text there is nothing to wait for, and the component switches itself off.</summary>
    private bool IsFunctional()
    {
        if (!IsAlive) return false;
        if (_text is not { IsAlive: true }) _text = SceneObject.Get<MeshText>();
        if (_text is not null) return true;
        if (Enabled) Log.Error($"{SceneObject.Name} has no text component, and cannot perform text.");
        Enabled = false;
        return false;
    }

    private void PublishShown(bool skipped) =>
        GameManager.UX?.Manager.Publish(new NamedEvent([typingDoneEvent], NamedValues.Create(("skipped", skipped))));
}
