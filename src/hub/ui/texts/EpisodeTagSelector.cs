using System.Collections.Generic;
using System.Text;
using CV.Hub.Core.Util;
using Stage;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>
/// Names the genres of a story, behind a label of another colour. Nothing remains of the text itself. Offered to the hub's templates.
/// </summary>
public class EpisodeTagSelector : HubStringFormatter
{
    public const string GenreTagLocKeyPrefix = "shared_genre_";
    public const string TranslationNotFoundString = "No translation found";
    public const string ColorReplacementText = "{selected_color}";
    public const string EndColorTextString = "</color>";
    public const string LabelSeparator = ": ";

    public string ColorTextString = "<color=#{selected_color}>";
    public string TagSeparator = " • ";
    public List<string> SelectedTags = [];

    /// <summary>Empty for no label.</summary>
    public string LabelLocKey = "";

    public Colour LabelColor = new(0.8f, 0.8f, 0.8f);

    public override string? FormatText(StringTable? table, string? text)
    {
        if (table is null || string.IsNullOrEmpty(text)) return text;
        var result = new StringBuilder(GetLabelText());
        string separator = "";
        foreach (string tag in SelectedTags)
        {
            string key = (GenreTagLocKeyPrefix + tag.Replace('-', '_')).ToLowerInvariant();
            if (HubStringLocalizationEvent.GetLocalizedText(table, key) is not { Length: > 0 } name || name.Contains(TranslationNotFoundString))
            {
                HubDebug.LogWarning($"Unable to find loc string with key: {key}");
                continue;
            }

            result.Append(separator).Append(name);
            separator = TagSeparator;
        }

        return result.ToString();
    }

    /// <summary>A label without a translation is its key.</summary>
    public string GetLabelText()
    {
        if (LabelLocKey.Length == 0) return "";
        var colour = (Colour32)LabelColor;
        string table = SceneObject.Get<LocalizedText>()?.Table ?? "HubStringTable";
        if (!Stage.Engine.Current.Localizer.TryGetText(table, LabelLocKey, null, out string? label) || label.Length == 0) label = LabelLocKey;
        return ColorTextString.Replace(ColorReplacementText, $"{colour.R:X2}{colour.G:X2}{colour.B:X2}") + label + LabelSeparator + EndColorTextString;
    }
}
