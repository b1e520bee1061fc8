using System.Collections.Generic;
using System.Linq;
using Stage.Drawing;
using Stage.Skeletons;

namespace CV.Spine;

/// <summary>Reads the skins and materials of characters. A missing view or skeleton has none.</summary>
public static class SpineUtilityExtensions
{
    /// <summary>Makes the skeleton, if the view hasn't done so yet.</summary>
    public static T? MakeValid<T>(this T? view) where T : class, ISkeletonView
    {
        if (view is { IsAlive: true, IsValid: false }) view.Initialize();
        return view;
    }

    public static Skeleton? SkeletonAccess(this ISkeletonView? view) => view.MakeValid()?.Skeleton;

    public static Skin? GetSkin(this ISkeletonView? view, string? name) => view.SkeletonAccess().GetSkin(name);

    public static Skin? GetSkin(this Skeleton? skeleton, string? name) => skeleton?.Data.FindSkin(name);

    public static List<string> GetSkinNames(this Skeleton? skeleton) => [.. skeleton?.Data.Skins.Select(skin => skin.Name) ?? []];

    public static List<string> GetSlotNames(this Skeleton? skeleton) => [.. skeleton?.Data.Slots.Select(slot => slot.Name) ?? []];

    /// <summary>The materials of the pages that it needs, each once. Null without a skin.</summary>
    public static List<Material>? GetMaterialsForSkin(this Skin? skin) =>
        skin is null ? null : [.. skin.Attachments.Select(attachment => attachment.Region?.Page?.Material).OfType<Material>().Distinct()];

    public static List<Material>? GetMaterialsForSkin(this Skeleton? skeleton, string? name) => skeleton.GetSkin(name).GetMaterialsForSkin();
}
