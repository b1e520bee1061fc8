using System.Diagnostics.CodeAnalysis;
using Stage;
using Stage.Sound;

namespace CV.Engine;

/// <summary>Leads to a sound bank by an address that follows from its name.</summary>
public class SoundBankAssetWrapper : DataAsset
{
    public SoundBank? SoundBank;
}

public static class SoundBankAssetWrapperHelperMethods
{
    /// <summary>Whether there is nothing in it that can be heard in the present language.</summary>
    public static bool IsNull([NotNullWhen(false)] this SoundBankAssetWrapper? wrapper) => !wrapper.IsNotNull();

    public static bool IsNotNull([NotNullWhen(true)] this SoundBankAssetWrapper? wrapper) =>
        wrapper is { IsAlive: true, SoundBank: { IsAlive: true } bank } && bank.For(Stage.Engine.Current.Sound.Language) is not null;
}
