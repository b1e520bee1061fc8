using System.Collections.Generic;
using System.Linq;
using Stage.Drawing;
using Stage.Skeletons;

namespace CV.Spine;

/// <summary>Reads the skins and materials of characters. A missing view or skeleton has none.</summary>
public static class SpineUtilityExtensions
{
    /// <summary>Makes the skeleton, if the view hasn't done so yet.</summary>
    public static T? MakeValid<T>(this T? view_) where T : class, ISkeletonView
    {
        if (view_ is { IsAlive: true, IsValid: false }) view_.Initialize();
        return view_;
    }

    public static Skeleton? SkeletonAccess(this ISkeletonView? view_) => view_.MakeValid()?.Skeleton;

    public static Skin? GetSkin(this ISkeletonView? view_, string? name_) => view_.SkeletonAccess().GetSkin(name_);

    public static Skin? GetSkin(this Skeleton? skeleton_, string? name_) => skeleton_?.Data.FindSkin(name_);

    public static List<string> GetSkinNames(this Skeleton? skeleton_) => [.. skeleton_?.Data.Skins.Select(skin => skin.Name) ?? []];

    public static List<string> GetSlotNames(this Skeleton? skeleton_) => [.. skeleton_?.Data.Slots.Select(slot => slot.Name) ?? []];

    /// <summary>The materials of the pages that it needs, each once. Null without a skin.</summary>
    public static List<Material>? GetMaterialsForSkin(this Skin? skin_) =>
        skin_ is null ? null : [.. skin_.Attachments.Select(attachment => attachment.Region?.Page?.Material).OfType<Material>().Distinct()];

    public static List<Material>? GetMaterialsForSkin(this Skeleton? skeleton_, string? name_) => skeleton_.GetSkin(name_).GetMaterialsForSkin();
}
