using System.Linq;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Localization;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Switches to longer texts with accents, which show where a page has too little room, and back.</summary>
public class TogglePseudoLoc : ScriptBehaviour
{
    private static readonly PerEngine<Locales> _locales = new(static () => new Locales());

    public bool IsPseudoLocOn => Localizer.Selected is { Pseudo: true };

    public bool IsEnabled => _locales.Current is { Pseudo: not null, Previous: not null };

    private static Localizer Localizer => Stage.Engine.Current.Localizer;

    public void OnClick()
    {
        if (_locales.Current is not { Pseudo: { } pseudo, Previous: { } previous }) return;
        Localizer.Selected = IsPseudoLocOn ? previous : pseudo;
        UpdateDisplayState();
    }

    public void UpdateDisplayState()
    {
        if (SceneObject.Get<Button>() is { } button && !IsEnabled) button.Interactable = false;
        if (SceneObject.Get<DebugElement>()?.Label is { } label) label.Text = IsPseudoLocOn ? "Turn PseudoLoc OFF" : "Turn PseudoLoc ON";
    }

    protected override void WhenWoken()
    {
        Locales known = _locales.Current;
        known.Previous ??= Localizer.Selected;
        known.Pseudo ??= Localizer.Locales.FirstOrDefault(static locale => locale.Pseudo);
        if (known.Pseudo is null) HubDebug.LogWarning("No PseudoLocale found.");
        UpdateDisplayState();
        SceneObject.Get<Button>()?.OnClick.Add(OnClick);
    }

    protected override void WhenDestroyed() => SceneObject.Get<Button>()?.OnClick.Remove(OnClick);

    /// <summary>The pseudo-locale, and the one before it. Both outlive the dialog.</summary>
    private sealed class Locales
    {
        public Locale? Pseudo, Previous;
    }
}
