namespace Stage.Text;

/// <summary>Shows the text on its object letter by letter.</summary>
public class TextAnimation : ScriptBehaviour
{
    public string Text
    {
        get => SceneObject.Get<MeshText>()?.Text ?? "";
        set => SetText(value, hides: false);
    }

    /// <summary>Whether all letters have arrived.</summary>
    public bool IsComplete => true;

    /// <summary>Shows all letters at once, also those that are still to come.</summary>
    [Authored]
    public bool AutoComplete { get; set; }

    /// <summary>Replaces the text. Where asked to, its letters are hidden first and then appear.</summary>
    public void SetText(string text, bool hides)
    {
    }
}
