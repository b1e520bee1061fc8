using System;

namespace CV.Hub.Core.ActionPaths;

/// <summary>The words of action paths. A path says what a button does, as in "navigate.settings".</summary>
public static class ActionPathConstants
{
    public const char Separator = '.';
    public const string Navigate = "navigate";
    public const string Episode = "episode";

    /// <summary>Empty values at the beginning are left out.</summary>
    public static string CreatePath(params ReadOnlySpan<string?> values)
    {
        string path = "";
        foreach (string? value in values) path = path.Length == 0 ? value ?? "" : $"{path}{Separator}{value}";
        return path;
    }

    public static class NavigatePaths
    {
        public const string SignIn = "signin";
        public const string Join = "join";
        public const string LoginLanding = "loginlanding";
        public const string CatalogLanding = "cataloglanding";
        public const string EpisodeDetails = "episodedetails";
        public const string ComingSoon = "comingsoon";
        public const string Settings = "settings";
        public const string Home = "home";
        public const string Back = "back";
        public const string PlayEpisode = "playepisode";
        public const string PlayPrologueEpisode = "playprologueepisode";
    }

    public static class EpisodePaths
    {
        public const string UserExit = "userexit";
        public const string Completed = "completed";
        public const string RestartSeries = "restartseries";
        public const string NextEpisode = "nextepisode";
    }
}
