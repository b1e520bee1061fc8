using System.Collections.Generic;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.Managers.Localization;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>The player chooses a language.</summary>
public class HubLocSettingsDialog : HubGenericDialog
{
    public const string LanguageLocKeyPrefix = "hub_language_";
    public const string LanguageButtonLabelPrefix = "btn_Settings_Lang_";

    private const string QuestionAddress = "hub/ui/Dialogs/Menus/Confirm_LanguageSelect.prefab";

    private static readonly string _settingsPath = ActionPathConstants.CreatePath(ActionPathConstants.Navigate, ActionPathConstants.NavigatePaths.Settings);

    public CVButton? cancelButton, backgroundButton;

    /// <summary>Gets a button for each language.</summary>
    public Transform? buttonParent;

    public SceneObject? languageSelectorTemplate;

    private readonly Dictionary<SceneObject, string> availableLanguageButtons = [];
    private SceneObject? _selectedLanguage, _pendingSelection;

    public static string? GetLocKeyFromLanguageName(string? name) => string.IsNullOrEmpty(name) ? name
        : LanguageLocKeyPrefix + name.ToLowerInvariant().Replace(' ', '_').Replace("(", "").Replace(")", "");

    public void HandleNavigateCancel() => UIManager.Instance?.ReleaseDialog(this);

    public void GenerateAvailableLanguageButtons()
    {
        if (buttonParent is not { IsAlive: true } parent || languageSelectorTemplate is not { IsAlive: true } template
            || LocalizationManager.Instance is not { } manager) return;
        string current = manager.GetLanguage();
        foreach (string language in manager.GetSupportedLanguages())
        {
            SceneObject button = template.Copy(parent);
            button.Name = LanguageButtonLabelPrefix + language;
            SetLocalizedLanguageLabel(button, language, current);
            AddListenerForLanguageSelect(button);
            availableLanguageButtons[button] = language;
            if (language == current) _selectedLanguage = button;
        }
    }

    public void SetLocalizedLanguageLabel(SceneObject button, string language, string currentLanguage)
    {
        if (button.Get<SettingsButtonReferences>()?.FeatureLabel?.Get<MeshText>() is { } label) label.Text = language;
        Mark(button, language == currentLanguage);
    }

    public void AddListenerForLanguageSelect(SceneObject button) => button.Get<Button>()?.OnClick.Add(() => OnLanguageSelected(button));

    /// <summary>Asks first.</summary>
    public void OnLanguageSelected(SceneObject button)
    {
        if (button == _selectedLanguage || MenuDialogs.IsOpen<HubConfirmDialog>(QuestionAddress)) return;
        _pendingSelection = button;
        var tokens = new Dictionary<string, object?> { ["selectedLanguage"] = availableLanguageButtons[button] };
        MenuDialogs.Ask(QuestionAddress, new HubConfirmDialogSetup { Confirm = ChangeLanguageSelection }, question => question.ReplaceTokens(tokens));
    }

    public void ChangeLanguageSelection()
    {
        if (_pendingSelection is not { IsAlive: true } pending || pending == _selectedLanguage) return;
        Mark(_selectedLanguage, false);
        Mark(pending, true);
        _selectedLanguage = pending;
        LocalizationManager.Instance?.UpdateLanguageCode(availableLanguageButtons[pending]);
    }

    protected override void WhenWoken()
    {
        base.WhenWoken();
        cancelButton?.OnClick.Add(HandleNavigateCancel);
        backgroundButton?.OnClick.Add(HandleNavigateCancel);
        GenerateAvailableLanguageButtons();
        // For the flow, the player is in the settings already.
        List<HubActionPathBehaviour> ways = [];
        SceneObject.GetAllBelow(ways, includeInactive: true);
        foreach (HubActionPathBehaviour way in ways)
        {
            if (way.actionPath == _settingsPath) way.SceneObject.Get<Button>()?.OnClick.Add(HandleNavigateCancel);
        }
    }

    private static void Mark(SceneObject? button, bool isSelected)
    {
        if (button is { IsAlive: true }) button.Get<SettingsButtonReferences>()?.SecondaryIcon?.SetActive(isSelected);
    }
}
