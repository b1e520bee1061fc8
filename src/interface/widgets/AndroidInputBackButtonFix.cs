using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Puts a field's text back when the player leaves the keyboard on the screen by the back key, which takes it away. Offered to stories.
/// </summary>
public class AndroidInputBackButtonFix : ScriptBehaviour
{
    private bool _keepOldTextInField;

    /// <summary>The text now, and before it changed last.</summary>
    private string _editText = "", _oldEditText = "";

    [Authored]
    public InputField? InputField { get; set; }

    public void ReportChangeStatus(KeyboardStatus status) => _keepOldTextInField |= status == KeyboardStatus.Canceled;

    public void Editing(string text) => (_oldEditText, _editText) = (_editText, text);

    public void EndEdit(string text)
    {
        bool isTakenBack = _keepOldTextInField && _oldEditText.Length > 0;
        // The old text is kept for this edit alone.
        _keepOldTextInField = false;
        if (isTakenBack && InputField is { IsAlive: true } field) field.Text = _editText = _oldEditText;
    }

    protected override void WhenStarted()
    {
        if (InputField is not { IsAlive: true } field) return;
        field.OnChange.Add(Editing);
        field.OnKeyboardStatus.Add(ReportChangeStatus);
        field.OnEndEdit.Add(EndEdit);
    }
}
