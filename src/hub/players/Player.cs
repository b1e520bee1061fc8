using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.SaveState;
using CVOrmelle.SDKInt._AppsFlyer.IO;

namespace CV.Hub.Core.Managers.Player;

/// <summary>The record of a player, beside those of the stories.</summary>
public class Player : SavedRecord<Player>
{
    /// <summary>How often a year the player may be asked for a rating.</summary>
    public const int MAXIMUM_ANNUAL_PLATFORM_RATINGS = 2;

    public string? Id;
    /// <summary>UTC.</summary>
    public DateTime CreateDate;
    public string? LanguageCode;
    public long Experience;
    public int Level;
    /// <summary>How often each episode was completed.</summary>
    public Dictionary<string, int>? CompletedChapterAmount = [];
    public int AnnualPlatformRatings;
    public CVAppsFlyerValueObject? AppsFlyerData = new();

    public static readonly StoredMembers<Player> Stored = new()
    {
        { "AnnualPlatformRatings", player => ref player.AnnualPlatformRatings },
        { "AppsFlyerData", player => ref player.AppsFlyerData },
        { "CompletedChapterAmount", player => ref player.CompletedChapterAmount },
        // Stored dates don't tell that they are UTC.
        { "CreateDate", player => player.CreateDate, (player, date) => player.CreateDate = DateTime.SpecifyKind(date, DateTimeKind.Utc) },
        { "Experience", player => ref player.Experience },
        { "Id", player => ref player.Id },
        { "LanguageCode", player => ref player.LanguageCode },
        { "Level", player => ref player.Level },
    };

    protected override StoredMembers Members => Stored;

    public override string ToString() =>
        $"Id: {Id}\nCreateDate: {CreateDate}\nLanguageCode: {LanguageCode}\nExperience: {Experience}\nLevel: {Level}\n"
        + $"CompletedChapterAmount Entries: {CompletedChapterAmount?.Count}\nAnnualPlatformRatings: {AnnualPlatformRatings}\n"
        + $"AppsFlyerData: {AppsFlyerData}\n";
}
