using Lyrra.Desktop.Publisher;
using Stage;

namespace Gallery;

/// <summary>Shows a page of the publisher's platform, where some have played before: the first of them has the longest name.</summary>
internal sealed class PublisherShow : ScriptBehaviour
{
    private static readonly string[] _names =
    [
        "Wilhelmina Wunderlichs W", "Ann", "Bo", "Ciarán", "Дарья", "Émilie", "Frida aus dem 3. Stock", "Giovanni", "Hü", "Zoë & Zak",
    ];

    [Authored] private PageKind _page = default;

    /// <summary>How many there are, ten at most.</summary>
    [Authored] private int _players = 10;

    [Authored] private string _language = "en-US";

    protected override void WhenStarted()
    {
        PublisherPlatform platform = PublisherPlatform.Current;
        for (int i = 0; i < _players; i++)
        {
            if (platform.Profiles.FindByName(_names[i]) is null) platform.Profiles.Add(_names[i], _language);
        }

        if (_page is PageKind.Menu or PageKind.Achievements) platform.SignInAtStart(_names[0]);
        Engine.Current.Localizer.Selected = Engine.Current.Localizer.Find(_language)!;
        platform.ShowAccessButton();
        platform.Turn(_page);
    }
}
