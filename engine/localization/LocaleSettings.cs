using System.Collections.Generic;

namespace Stage.Localization;

/// <summary>The languages of the program, in the order in which it offers them.</summary>
public sealed class LocaleSettings : DataAsset
{
    /// <summary>The address of the program's own settings.</summary>
    public const string Address = "localization/locales";

    public List<Locale> Locales = [];

    public BadPlaceholder BadPlaceholder = BadPlaceholder.LeaveOut;

    internal bool HasLanguage => Locales.Exists(locale => !locale.Pseudo);
}
