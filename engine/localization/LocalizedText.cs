namespace Stage.Localization;

/// <summary>Hands the text of a table's entry on, at first and whenever the language changes.</summary>
public sealed class LocalizedText : ScriptBehaviour
{
    [Authored] private string _table = "";
    [Authored] private string _entry = "";

    /// <summary>The methods that show the text.</summary>
    public SceneEvent<string> Changed = new();

    public string Table { get => _table; set => Point(value, _entry); }

    public string Entry { get => _entry; set => Point(_table, value); }

    /// <summary>The text as it is now.</summary>
    public string GetText() => Engine.Current.Localizer.GetText(_table, _entry);

    /// <summary>Points at another entry.</summary>
    public void Point(string table, string entry)
    {
        (_table, _entry) = (table, entry);
        if (IsActiveAndEnabled) Show();
    }

    public void Show()
    {
        if (_entry.Length > 0) Changed.Raise(GetText());
    }

    protected override void WhenEnabled()
    {
        Engine.Current.Localizer.SelectedChanged += WhenLanguageChanged;
        Show();
    }

    protected override void WhenDisabled()
    {
        if (Engine.Running is { } engine) engine.Localizer.SelectedChanged -= WhenLanguageChanged;
    }

    private void WhenLanguageChanged(Locale locale) => Show();
}
