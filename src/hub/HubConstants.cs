using System.Globalization;
using CV.Hub.Core.Managers.Localization;
using CV.Praxel;

namespace CV.Hub.Core;

public static class HubConstants
{
    /// <summary>For players whose language isn't known.</summary>
    public static string? DefaultReportABugUrl => Address("a", "?p=web");

    /// <summary>Where players report what is wrong, in their language. Null where the settings name no site.</summary>
    public static string? ReportABugUrl
    {
        get
        {
            if (LocalizationManager.PresentCode is not { Length: > 0 } code) return DefaultReportABugUrl;
            try
            {
                return Address(CultureInfo.GetCultureInfo(code).TwoLetterISOLanguageName);
            }
            catch (CultureNotFoundException)
            {
                return DefaultReportABugUrl;
            }
        }
    }

    private static string? Address(string language, string query = "") =>
        GameManager.CurrentConfig.GetValue<string>("support.site", null) is { Length: > 0 } site
            ? $"https://{site}/hc/{language}/{GameManager.CurrentConfig.GetValue("support.section", "")}/{query}"
            : null;
}
