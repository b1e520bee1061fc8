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
        ShowLanguage();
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

    private void ShowLanguage() => GuiHelper.SetTextSafe(currentLocaleText, LocalizationManager.Instance?.GetLanguage() ?? "");
}
