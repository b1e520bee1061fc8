using Ormelle;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace Lyrra.Desktop.Publisher;

/// <summary>The platform's pages, by their templates.</summary>
internal enum PageKind
{
    Players,
    NewPlayer,
    Menu,
    Achievements,
}

/// <summary>
/// The pages that the platform shows above the program. All of them are built in and outlive scenes: the program may start anew below.
/// </summary>
internal sealed partial class PublisherPlatform
{
    public const float FadeTime = 0.25f;

    private SceneObject? _page, _button;
    private PageKind _kind;

    /// <summary>Whether the program was told of a page: belongs to the worker's order.</summary>
    private bool _isVisible;

    public bool IsPageOpen => _page is not null;

    /// <summary>False for a page that a story has made: it can show all templates of the program.</summary>
    public bool HasOpened(PublisherPage page) => _page == page.SceneObject;

    /// <summary>From any thread. Without a player, there is only the page that asks who plays.</summary>
    public void ShowPage(PageKind kind) => MainThread.Post(() =>
    {
        if (_current != this || _page is not null && (Player is null || _kind == kind)) return;
        Turn(Player is not null ? kind : Profiles.All.Count > 0 ? PageKind.Players : PageKind.NewPlayer);
    });

    /// <summary>The page that asks who plays stays: there is nothing to go back to.</summary>
    public void HideMenu() => MainThread.Post(() =>
    {
        if (Player is not null) ClosePage();
    });

    public void ShowAccessButton() => MainThread.Post(() =>
    {
        if (_current != this || Player is null) return;
        // The button may still be there, on its way out.
        if (_button is not { IsAlive: true }) _button = Make("publisher/Access");
        _button.Get<AccessButton>()!.Stay();
    });

    public void HideAccessButton() => MainThread.Post(() =>
    {
        if (_button is { IsAlive: true }) _button.Get<AccessButton>()!.Leave();
    });

    /// <summary>Goes from one page to the next. The program hears of the first one only.</summary>
    public void Turn(PageKind kind)
    {
        SceneObject? before = _page;
        // Pages that ask who plays lie in the same landscape, which stays from one to the next.
        bool keepsLandscape = before is not null && _kind is PageKind.Players or PageKind.NewPlayer;
        (_kind, _page) = (kind, Make($"publisher/{kind}"));
        if (before is not null)
        {
            // It fades out over the next one.
            before.Get<Canvas>()!.SortingOrder++;
            before.Get<PublisherPage>()!.End(isLast: false);
        }
        else
        {
            Worker.Tell(() =>
            {
                _isVisible = true;
                Send(Event.ON_ORMELLE_UI_VISIBLE);
            });
        }

        if (keepsLandscape) return;
        CanvasGroup group = _page.Get<CanvasGroup>()!;
        group.Alpha = 0;
        Tween.To(group, Properties.GroupAlpha, 1, FadeTime).InRealTime();
    }

    public void ClosePage()
    {
        if (_page is null) return;
        _page.Get<PublisherPage>()!.End(isLast: true);
        _page = null;
        Worker.Tell(() =>
        {
            _isVisible = false;
            Send(Event.ON_ORMELLE_UI_HIDDEN);
        });
    }

    private SceneObject Make(string template)
    {
        SceneObject made = _engine.Assets.LoadBuiltIn<SceneObject>(template)!.Copy();
        _engine.Scenes.Keep(made);
        return made;
    }
}
