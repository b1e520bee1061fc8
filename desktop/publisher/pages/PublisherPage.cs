using System;
using Stage;
using Stage.Input;
using Stage.Text;
using Stage.UI;

namespace Lyrra.Desktop.Publisher;

/// <summary>The base of the platform's pages.</summary>
internal abstract class PublisherPage : ScriptBehaviour
{
    /// <summary>In seconds. A note on work that ends sooner would only flash.</summary>
    private const float Patience = 0.5f;

    [Authored] private EventSystem? _events;

    /// <summary>Holds all that can be used.</summary>
    [Authored] private CanvasGroup? _input;

    /// <summary>Says what is going on, or why something didn't.</summary>
    [Authored] private MeshText? _note;

    /// <summary>The table's entry that the note shows; empty for none.</summary>
    private string _said = "";

    private float _busyTime;
    private bool _isEnding;

    protected static PublisherPlatform Platform => PublisherPlatform.Current;

    protected bool IsBusy { get; private set; }

    /// <summary>Leaves the page, for the close button and the escape key.</summary>
    public virtual void Leave()
    {
        if (!IsBusy) Platform.ClosePage();
    }

    /// <summary>Ends the page: nobody can use it any more, and it fades out.</summary>
    /// <param name="isLast">No other page follows. Then this one keeps pointers and keys from the program for a moment.</param>
    public void End(bool isLast)
    {
        _isEnding = true;
        _events?.Enabled = isLast;
        EventSystem.SkipDoubleClick();
        if (_input is not null) _input.Interactable = _input.BlocksHits = false;
    }

    protected override void WhenEnabled() => EventSystem.SkipDoubleClick();

    protected override void EachFrame()
    {
        if (_isEnding)
        {
            if (_input is { Alpha: > 0 }) _input.Alpha = Math.Max(0, _input.Alpha - Time.RealDelta / PublisherPlatform.FadeTime);
            else if (EventSystem.TakesPresses) SceneObject.Destroy();
            return;
        }

        if (_events?.WentDown(Key.Escape) == true) Leave();
        // Each frame, since the language may change.
        if (_note is null) return;
        _busyTime = IsBusy ? _busyTime + Time.RealDelta : 0;
        bool isSaid = _said.Length > 0 && (!IsBusy || _busyTime > Patience);
        _note.SceneObject.SetActive(isSaid);
        if (isSaid) _note.Text = Platform.Text(_said);
    }

    protected void Say(string text) => _said = text;

    /// <summary>Lets another player go on, or signs the last one out. The page waits for the saves; where they fail, it stays.</summary>
    protected async void Enter(Profile? next)
    {
        if (IsBusy || !Platform.HasOpened(this)) return;
        SetBusy(true);
        Say("saving");
        string? problem = await Platform.ChangePlayer(next);
        if (problem is null)
        {
            // Nobody can use the program without a player.
            if (next is null) Platform.Turn(PageKind.Players);
            else Platform.ClosePage();
        }
        else if (IsAlive)
        {
            SetBusy(false);
            Say(problem);
        }
    }

    private void SetBusy(bool isBusy)
    {
        IsBusy = isBusy;
        if (_input is not null) _input.Interactable = !isBusy;
    }
}
