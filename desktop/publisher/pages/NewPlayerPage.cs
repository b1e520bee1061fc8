using System;
using System.IO;
using System.Linq;
using Quorrel.UI;
using Stage;
using Stage.Localization;
using Stage.UI;

namespace Lyrra.Desktop.Publisher;

/// <summary>Asks a new player for a name and a language. The language shows at once.</summary>
internal sealed class NewPlayerPage : PublisherPage
{
    [Authored] private InputField? _name;
    [Authored] private Transform? _languages;

    /// <summary>Two languages side by side.</summary>
    [Authored] private RectTransform? _pair;
    [Authored] private CVButton? _language;
    [Authored] private SceneObject? _back;

    private (Locale Locale, CVButton Button)[] _choices = [];

    public override void Leave()
    {
        if (Platform.Profiles.All.Count > 0) Platform.Turn(PageKind.Players);
    }

    public void Play()
    {
        if (!Platform.HasOpened(this)) return;
        string name = _name!.Text.Trim();
        string problem = !Profile.CanBeCalled(name) ? "unfit_name" : Platform.Profiles.FindByName(name) is not null ? "taken_name" : "";
        Say(problem);
        if (problem.Length > 0) return;
        try
        {
            Enter(Platform.Profiles.Add(name, Engine.Current.Localizer.Selected!.Code));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"A new player can't be stored. {error.Message}");
            Say("not_stored");
        }
    }

    protected override void WhenWoken()
    {
        _back!.SetActive(Platform.Profiles.All.Count > 0);
        _choices = Array.ConvertAll(Platform.Locales, locale => (locale, _language!.Copy()));
        foreach ((Locale, CVButton Button)[] pair in _choices.Chunk(2))
        {
            RectTransform row = _pair!.Copy(_languages);
            foreach ((Locale locale, CVButton button) in pair)
            {
                button.Transform.SetParent(row, keepWorld: false);
                button.Text!.Text = Platform.Text($"language_{locale.Code}");
                button.OnClick.Add(() => Choose(locale));
            }
        }

        ShowChoice();
        _name!.OnKeyboardStatus.Add(status =>
        {
            if (status == KeyboardStatus.Done) Play();
        });
    }

    /// <summary>The next key that is typed replaces the name that stands ready.</summary>
    protected override void WhenStarted()
    {
        if (!Platform.HasOpened(this)) return;
        string user = new([.. Environment.UserName.Where(static part => !char.IsControl(part) && part != '<').Take(Profile.LongestName)]);
        if (Profile.CanBeCalled(user) && Platform.Profiles.FindByName(user) is null) _name!.Text = user;
        _name!.Focus();
        _name.SelectionStart = 0;
    }

    private void Choose(Locale locale)
    {
        Engine.Current.Localizer.Selected = locale;
        ShowChoice();
    }

    private void ShowChoice()
    {
        foreach ((Locale locale, CVButton button) in _choices)
            button.SetColor(locale == Engine.Current.Localizer.Selected ? CVButton.ButtonColor.Default : CVButton.ButtonColor.Unfocused);
    }
}
