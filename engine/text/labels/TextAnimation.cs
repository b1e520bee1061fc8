namespace Stage.Text;

/// <summary>Lets the text on its object appear letter by letter, each out of nothing.</summary>
public class TextAnimation : ScriptBehaviour
{
    private const float LettersPerSecond = 40;

    private MeshText? _shown;

    public string Text { get => Shown?.Text ?? ""; set => SetText(value, hides: false); }

    /// <summary>Whether all letters have arrived.</summary>
    public bool IsComplete => Shown is not { } shown || float.IsPositiveInfinity(shown.Arrived);

    /// <summary>Shows all letters at once, also those that are still to come.</summary>
    [Authored]
    public bool AutoComplete
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value) && value) Complete();
        }
    }

    private MeshText? Shown => _shown is { IsAlive: true } ? _shown : _shown = SceneObject.Get<MeshText>();

    /// <summary>Replaces the text. Where asked to, its letters are hidden first and then appear.</summary>
    public void SetText(string text, bool hides)
    {
        if (Shown is not { } shown) return;
        shown.Text = text;
        shown.Arrived = hides && !AutoComplete && IsActiveAndEnabled ? 0 : float.PositiveInfinity;
    }

    protected override void EachFrame()
    {
        if (IsComplete || _shown is null) return;
        float arrived = _shown.Arrived + Time.Delta * LettersPerSecond;
        _shown.Arrived = arrived >= _shown.Text.Length + TextLook.Faint ? float.PositiveInfinity : arrived;
    }

    /// <summary>Letters that were on their way arrive at once: no frame would go on with them.</summary>
    protected override void WhenDisabled() => Complete();

    private void Complete()
    {
        if (Shown is { } shown) shown.Arrived = float.PositiveInfinity;
    }
}
