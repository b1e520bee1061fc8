namespace Ormelle;

public static partial class OrmelleSdk
{
    /// <summary>The profile that is signed in, and the one that was when the program was last told.</summary>
    public sealed class OrmelleSdkState
    {
        public OrmelleProfile? currentProfile;
        public OrmelleProfile? previousProfile;
    }

    public sealed class OrmelleProfile
    {
        public string? gamerProfileId;
        public string? loggingId;

        /// <summary>Opens the content server: no log may show it.</summary>
        public string? ormelleAccessToken;

        public Locale? locale;

        /// <summary>Two profiles with one id are the same player.</summary>
        public string? playerId;
    }

    public sealed class Locale
    {
        public string? language;
        public string? country;
        public string? variant;
    }
}
