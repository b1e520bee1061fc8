using Stage;
using Stage.Localization;
using Stage.Text;

namespace CV.Hub.UI;

/// <summary>A text on the same object.</summary>
public class HubStringLocalizationEvent : HubLocalizationEvent
{
    public MeshText? TargetTextObject => SceneObject.Get<MeshText>();

    protected override HubTableReferenceCollection Tables => tableRefs.IsValid ? tableRefs : HubTableReferenceCollection.StringTables;

    /// <summary>Null for an entry that the table lacks. A pseudo-locale changes the text.</summary>
    public static string? GetLocalizedText(StringTable table, string entryName)
    {
        if (!table.Entries.TryGetValue(entryName, out string? text)) return null;
        return Stage.Engine.Current.Localizer.Selected?.Transform(text) ?? text;
    }

    /// <summary>All texts of a frame are laid out together, before it is drawn.</summary>
    public static void SetLocalizedText(string? text, MeshText? target)
    {
        if (target is { IsAlive: true }) target.Text = text ?? "";
    }

    public void FormatAndSetText(StringTable? table, string? text) => SetLocalizedText(FormatText(table, text), TargetTextObject);

    /// <summary>The text as the formatter on the same object changes it, if there is one.</summary>
    public string? FormatText(StringTable? table, string? text) =>
        SceneObject.Get<HubStringFormatter>() is { } formatter ? formatter.FormatText(table, text) : text;

    protected override void HandleTableLoaded(DataAsset? table, string? entryName)
    {
        var strings = table as StringTable;
        if (strings is not null && !string.IsNullOrEmpty(entryName) && GetLocalizedText(strings, entryName) is { } text)
        {
            FormatAndSetText(strings, text);
            return;
        }

        TableError(table?.Name ?? "Unknown Table", entryName, "");
        FormatAndSetText(strings, NoLocMessage);
    }
}
