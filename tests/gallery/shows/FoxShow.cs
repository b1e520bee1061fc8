/*
 * Dresses and animates a skeleton. Play, Wave and Talk use tracks 0, 1 and 2, so a wave or talking
 * doesn't replace the animation on track 0. At the start a routine dresses the fox and later swaps
 * the texture of its clothes.
 */
using System.Collections;
using System.Linq;
using Stage;
using Stage.Assets;
using Stage.Drawing;
using Stage.Skeletons;

namespace Gallery;

/// <summary>What the buttons of the skeleton page do. The picture of the clothes arrives some time after the fox.</summary>
internal sealed class FoxShow : ScriptBehaviour
{
    [Authored] private SkeletonView? _fox = null;
    [Authored] private Material? _clothes = null;

    public void Dress(string skins)
    {
        // Merges the named parts into one skin; empty pieces from doubled spaces are dropped
        // before the lookup.
        var skin = new Skin(skins);
        foreach (string part in skins.Split(' ').Where(part => part.Length > 0)) skin.Add(_fox!.Skeleton!.Data.FindSkin(part)!);
        _fox!.Skeleton!.Skin = skin;
    }

    public void Play(string animation) => _fox!.State!.SetAnimation(0, animation, loop: true);

    public void Talk(bool talks)
    {
        if (talks) _fox!.State!.SetAnimation(2, "talk", loop: true);
        else _fox!.State!.SetEmptyAnimation(2, 0.2f);
    }

    public void Wave()
    {
        _fox!.State!.SetAnimation(1, "wave", loop: false);
        // Queued behind the wave, this lets the track fade out once the wave has ended.
        _fox.State.AddEmptyAnimation(1, 0.2f);
    }

    public void Turn(bool left) => _fox!.Skeleton!.ScaleX = left ? -1 : 1;

    protected override void WhenStarted() => StartRoutine(Arrive());

    private IEnumerator Arrive()
    {
        // Gives the material a picture of one pixel until the real one has loaded.
        var nothing = new Texture(new Picture(1, 1));
        _clothes!.MainTexture = nothing;
        Dress("wanderer");
        yield return Wait.Seconds(1.5f);
        AssetHandle<Texture> load = Engine.Current.Assets.Load<Texture>("gallery/parts/fox-clothes-texture");
        yield return load;
        _clothes.MainTexture = load.Result;
    }
}
