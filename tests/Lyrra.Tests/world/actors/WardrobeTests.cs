using System;
using System.Collections.Generic;
using System.Linq;
using CV.Engine;
using CV.Praxel;
using CV.Spine;
using Stage;
using Stage.Drawing;
using Xunit;

namespace Lyrra.Tests.Presentation.Actors;

/// <summary>Actors change clothes all the time, textures come late or never, and actors go.</summary>
public sealed class WardrobeTests : FigureTest
{
    private static readonly string[] _clothes = ["hat", "coat"];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Everybody_wears_what_was_asked_for_last(int seed)
    {
        var random = new Random(seed);
        string[][] outfits = [["hat"], ["coat"], ["hat", "coat"], [], ["coat", "nothing"]];
        var actors = new List<Wearer>();
        for (int step = 0; step < 500; step++)
        {
            Wearer? one = actors.ElementAtOrDefault(random.Next(actors.Count + 1));
            switch (random.Next(12))
            {
                case < 6 when one is not null:
                    one.Wear(outfits[random.Next(outfits.Length)]);
                    break;
                case 6 when one is not null:
                    one.Paint(random.Next(2) == 0 ? "red" : "blue");
                    break;
                case 7 when actors.Count > 2 && one is not null:
                    one.Actor.SceneObject.Destroy();
                    actors.Remove(one);
                    break;
                case 8 or 9:
                    Hold(_clothes[random.Next(2)]);
                    break;
                case 10:
                    LetGo(_clothes[random.Next(2)]);
                    break;
                default:
                    if (actors.Count < 6) actors.Add(random.Next(2) == 0 ? new ModelledOne(MakeFigure()) : new PaperOne(MakeDoll(), isTorn: random.Next(5) == 0));
                    break;
            }
            Engine.Run(frames: random.Next(3));
        }

        foreach (string cloth in _clothes) LetGo(cloth);
        // Actors that were told to go are still there until the frame ends.
        Engine.Run(frames: 1);
        foreach (Wearer one in actors) RunUntil(() => !one.IsLoading && one.Shown == string.Join(' ', one.Outfit.Where(_clothes.Contains)));
        foreach (Wearer one in actors) one.Check();
        // Figures share what they load: the coat comes with its mask.
        string[] shared = [.. actors.OfType<ModelledOne>().SelectMany(one => one.Outfit).Distinct()];
        int expected = actors.OfType<PaperOne>().Sum(one => one.Outfit.Count(part => _clothes.Contains(part) && !one.IsTorn(part)))
            + (shared.Contains("hat") ? 1 : 0) + (shared.Contains("coat") ? 2 : 0);
        Assert.Equal(expected, AddressablesManager.HeldCount);
        foreach (Wearer one in actors) one.Actor.SceneObject.DestroyNow();
        Assert.Equal(0, AddressablesManager.HeldCount);
        Assert.All(TakeLog(), line => Assert.Matches("nothing|torn", line));
    }

    private abstract class Wearer
    {
        public abstract ActorController Actor { get; }

        /// <summary>The clothes that can be seen.</summary>
        public abstract string Shown { get; }

        /// <summary>Clothes that are on may load when they are asked for again, and a torn texture each time.</summary>
        public virtual bool IsLoading => false;

        public string[] Outfit { get; private set; } = [];

        protected string? Look { get; private set; }

        public virtual void Wear(string[] outfit) => Outfit = outfit;

        public virtual void Paint(string look) => Look = look;

        public abstract void Check();
    }

    private sealed class PaperOne : Wearer
    {
        private readonly ActorControllerSpine _actor;

        public PaperOne(ActorControllerSpine actor, bool isTorn)
        {
            _actor = actor;
            if (isTorn) Managed(actor, "hat").MainTextureAddress = "cloth/torn";
        }

        public override ActorController Actor => _actor;

        public override string Shown => Shown(_actor)["body".Length..].Trim();

        public override bool IsLoading => _clothes.Any(part => Managed(_actor, part).State == TextureStatus.Loading);

        public bool IsTorn(string part) => Managed(_actor, part).MainTextureAddress == "cloth/torn";

        public override void Wear(string[] outfit)
        {
            base.Wear(outfit);
            _actor.ActiveSkin = ["bare", .. outfit];
        }

        public override void Paint(string look)
        {
            base.Paint(look);
            _actor.SetMaterialGroup("cloth", look);
        }

        public override void Check()
        {
            foreach (string part in _clothes)
            {
                ManagedMaterial managed = Managed(_actor, part);
                bool isWorn = Outfit.Contains(part);
                Assert.Equal(isWorn ? TextureStatus.Loaded : TextureStatus.Unloaded, managed.State);
                Assert.Equal(isWorn && !IsTorn(part) ? $"{part}.cloth" : "Clear", managed.Override!.MainTexture!.Name);
                Assert.Equal(Look switch { "red" => Red, "blue" => Blue, _ => default }, Dye(_actor, part));
            }
        }
    }

    private sealed class ModelledOne(ActorControllerMaya actor) : Wearer
    {
        public override ActorController Actor => actor;

        public override string Shown => Shown(actor)["skin".Length..].Trim();

        public override void Wear(string[] outfit)
        {
            base.Wear(outfit);
            actor.ApplySkin(["wear/skin", .. outfit.Select(part => $"wear/{part}")]);
        }

        public override void Paint(string look)
        {
            base.Paint(look);
            actor.ApplyColors([$"dyes/{look}"]);
        }

        public override void Check()
        {
            foreach (string part in Outfit.Where(_clothes.Contains))
            {
                Material material = MaterialOf(actor, part);
                Assert.Equal($"{part}.cloth", material.GetTexture(part == "hat" ? "_MainTex" : "_MainTex1")!.Name);
                Assert.Equal(Look is null ? null : $"{Look}.cloth", material.GetTexture("_Grad0")?.Name);
            }
        }
    }
}
