using CV.Core;
using CV.Hub.Core.Managers.Localization;
using Ormelle;

namespace CV.Hub.Core.Managers.Player;

/// <summary>The player's record was read, or made.</summary>
public class PlayerLoadedEvent(Player player) : NamedEvent("playerLoadedEvent")
{
    public Player Player { get; } = player;
}

public class PlayerSavedEvent() : NamedEvent("playerSavedEvent");

/// <summary>Another player is signed in, or the same one with other settings.</summary>
public class ProfileChangeEvent(string? playerId, OrmelleSdk.Locale? locale) : NamedEvent("profileChangeEvent")
{
    public string? PlayerId { get; } = playerId;

    public OrmelleSdk.Locale? Locale { get; } = locale;

    public string? LanguageCode { get; } = LocalizationManager.ConvertLocaleToLanguageCode(locale);
}

public class LanguageChangeEvent(string? languageCode) : NamedEvent("languageChangeEvent")
{
    public string? LanguageCode { get; } = languageCode;
}
