using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Localization;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

public static class LocKeyConstants
{
    public const string FatalNetworkError = "FatalNetworkError";
}

/// <summary>Switches languages by hand, and tries out a text that no table has.</summary>
public class LocalizationTestScript : ScriptBehaviour, IEventHandler
{
    public ChoiceList? localeDropDown;
    public MeshText? currentLocaleText, testInjectionStringText;
    public string testInjectionString = "";

    private IEventDispatcher? _events;

    public void PopulateSupportedLanguageDropDown()
    {
        if (localeDropDown is not { IsAlive: true } choice || LocalizationManager.Instance is not { } manager) return;
        choice.Clear();
        choice.Add(manager.GetSupportedLanguages());
        ShowLanguage();
    }

    public void RunTestInjectionString() => GuiHelper.SetTextSafe(testInjectionStringText, testInjectionString);

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is LanguageChangeEvent) ShowLanguage();
    }

    protected override void WhenStarted()
    {
        localeDropDown?.OnChange.Add(ChangeLanguage);
        Stage.Engine.Current.Localizer.SelectedChanged += OnLanguageChanged;
        _events = GameManager.UX?.Manager;
        _events?.AddSubscription(this, HubScopedSubscription.Instance);
        PopulateSupportedLanguageDropDown();
    }

    protected override void WhenDestroyed()
    {
        localeDropDown?.OnChange.RemoveAll();
        if (Stage.Engine.Running is { } engine) engine.Localizer.SelectedChanged -= OnLanguageChanged;
        _events?.RemoveHandler(this);
    }

    private void ChangeLanguage(int index)
    {
        string language = localeDropDown!.ChosenText;
        HubDebug.Log($"[LocalizationManager] About to update the language using this: {language}");
        LocalizationManager.Instance?.UpdateLanguageCode(language);
    }

    private void OnLanguageChanged(Locale locale)
    {
        HubDebug.Log($"[LocalizationTestScript] Localization OnLanguageChanged: {locale.Code}");
        ShowLanguage();
    }

    /// <summary>Only another choice than the one that is shown is a change: another part of the program may have changed the language.</summary>
    private void ShowLanguage()
    {
        string language = LocalizationManager.Instance?.GetLanguage() ?? "";
        GuiHelper.SetTextSafe(currentLocaleText, language);
        if (localeDropDown is { IsAlive: true } choice) choice.SetSilently(choice.Options.IndexOf(language));
    }
}
