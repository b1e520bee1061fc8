using System;
using Stage;

namespace CVOrmelle.SDKInt._AppsFlyer;

/// <summary>A part of the attribution of which one instance counts.</summary>
public interface ICVAppsFlyerReferenceMixins;

public static class CVAppsFlyerReferenceMixins
{
    public static bool _IsDebug => SdkObject.IsDebug;

    /// <summary>Debug lines can't be written before the scene with the attribution is there.</summary>
    private static AttributionObject SdkObject => CVAppsFlyerAPI.API is { IsAlive: true, AFObjectScript: { IsAlive: true } sdk }
        ? sdk
        : throw new NullReferenceException("The scene has no attribution object");

    public static bool IsDebug(this ICVAppsFlyerReferenceMixins holder) => _IsDebug;

    public static void OverwriteInstance<T>(this T holder, ref T? slot) where T : class, ICVAppsFlyerReferenceMixins => slot = holder;

    public static void DeleteInstance<T>(this T holder, ref T? slot) where T : class, ICVAppsFlyerReferenceMixins => slot = null;

    internal static void WriteDebugLine(string operation, string? text) => SdkObject.WriteDebugLine(operation, text);
}
