namespace CV.Hub.Core.Util.Mocks;

/// <summary>An action path that the hub follows after the sign-in, in place of the way to the catalog.</summary>
public static class MockDeepLinkService
{
    public static bool HasAction { get; set; }

    public static string? ActionPath { get; set; }

    /// <summary><see cref="HasAction"/> stays as it is.</summary>
    public static string? GetActionPathAndClear()
    {
        string? path = ActionPath;
        ActionPath = null;
        return path;
    }
}

/// <summary>Plays a sign-in for tools.</summary>
public static class MockAccountService
{
    public static bool IsLoggedIn { get; set; } = true;

    public static void Login() => IsLoggedIn = true;
}
