using System;

namespace Ormelle;

/// <summary>The door to the publisher's platform: who plays, its menu, and reports. Features have facades of their own.</summary>
public static partial class OrmelleSdk
{
    public const int TOP_LEFT = 1;
    public const int TOP_RIGHT = 2;
    public const int BOTTOM_LEFT = 3;
    public const int BOTTOM_RIGHT = 4;
    public const int CENTER_RIGHT = 5;

    public static bool IsInitialized => SdkProvider.IsInitialized();

    /// <inheritdoc cref="SdkApi.CheckUserAuth"/>
    public static void CheckUserAuth() => SdkHolder.Sdk.CheckUserAuth();

    /// <inheritdoc cref="SdkApi.ShowOrmelleMenu"/>
    public static void ShowOrmelleMenu(int location) => SdkHolder.Sdk.ShowOrmelleMenu(location);

    public static void HideOrmelleMenu() => SdkHolder.Sdk.HideOrmelleMenu();

    public static void ShowOrmelleAccessButton() => SdkHolder.Sdk.ShowOrmelleAccessButton();

    public static void HideOrmelleAccessButton() => SdkHolder.Sdk.HideOrmelleAccessButton();

    public static void SetLocale(Locale locale) => SdkHolder.Sdk.SetLocale(locale);

    /// <inheritdoc cref="SdkApi.LogHandledException"/>
    public static void LogHandledException(Exception exception) => SdkHolder.Sdk.LogHandledException(exception);

    /// <inheritdoc cref="SdkApi.LeaveBreadcrumb"/>
    public static void LeaveBreadcrumb(string? message) => SdkHolder.Sdk.LeaveBreadcrumb(message);

    public static void SendCLEvent(string clTypeName, string eventDataJson) => SdkHolder.Sdk.SendCLEvent(clTypeName, eventDataJson);

    /// <summary>The event tells what its properties are now; it can be sent again.</summary>
    public static void LogInGameEvent(InGameEvent inGameEvent) => SendCLEvent(inGameEvent.name, inGameEvent.ToJson());

    public static string? GetSdkVersion() => SdkHolder.Sdk.GetNativeSdkVersion();

    public static Stats GetOrmelleStats() => new();
}
