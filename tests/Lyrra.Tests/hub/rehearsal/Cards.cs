using System;
using CV.Hub.UI;
using Stage;

namespace Lyrra.Tests.Hub;

/// <summary>The hub's screens as empty cards, which come as <see cref="RehearsalHub.Screens"/> says.</summary>
internal static class Cards
{
    public static async void Come(ScriptBehaviour card, Action preShow)
    {
        await RehearsalHub.Screens.Answer(static () => true);
        if (card.IsAlive) preShow();
    }
}

internal sealed class ListingsCard : ListingsDialog
{
    public override void PreShow(Action? callback) => Cards.Come(this, () => base.PreShow(callback));
}

internal sealed class DetailsCard : EpisodeDetailsDialog
{
    public override void PreShow(Action? callback) => Cards.Come(this, () => base.PreShow(callback));
}

internal sealed class HudCard : HubHudDialog
{
    public override void PreShow(Action? callback) => Cards.Come(this, () => base.PreShow(callback));
}

internal sealed class LoadingCard : HubLoadingDialog
{
    public override void PreShow(Action? callback) => Cards.Come(this, () => base.PreShow(callback));
}

internal sealed class EpisodeLoadingCard : EpisodeLoadingDialog
{
    public override void PreShow(Action? callback) => Cards.Come(this, () => base.PreShow(callback));
}

internal sealed class PlayHudCard : EpisodePlayHudDialog
{
    public override void PreShow(Action? callback) => Cards.Come(this, () => base.PreShow(callback));
}

internal sealed class CompleteCard : EpisodeCompleteDialog
{
    public override void PreShow(Action? callback) => Cards.Come(this, () => base.PreShow(callback));
}
