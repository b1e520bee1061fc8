using System;

namespace Util;

/// <summary>Tells by the active scene what the program shows. Offered to programs that build on this one.</summary>
public static class ContentEnvironment
{
    private const string GameScenePrefix = "Velk";

    public static bool IsRunningHub => !Stage.Engine.Current.Scenes.Active.Name.StartsWith(GameScenePrefix, StringComparison.Ordinal);
}
