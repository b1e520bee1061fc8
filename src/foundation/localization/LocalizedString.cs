namespace CV.Core;

/// <summary>A text for the player, on its way to being shown.</summary>
public class LocalizedString
{
    /// <summary>A text that did not come from a string table.</summary>
    public static LocalizedString Invalid(string? text) => new() { ID = text };

    public string? ID { get; set; }
}
