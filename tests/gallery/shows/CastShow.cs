using System.Collections.Generic;
using System.Linq;
using CV.Praxel;
using CV.Spine;
using Stage;
using Stage.Drawing;

namespace Gallery;

/// <summary>What the buttons of the cast's page do. They ask all puppets; those who don't know something leave it.</summary>
internal sealed class CastShow : ScriptBehaviour
{
    [Authored] private List<ActorControllerSpine> _cast = [];

    public void Feel(string mood) => Play(mood, track: 1, loop: true);

    public void Gesture(string name) => Play(name, track: 3, loop: false);

    /// <summary>Puts something on, or takes it off again.</summary>
    public void Wear(string clothes)
    {
        foreach (ActorControllerSpine actor in _cast.Where(actor => actor.GetSkinNames().Contains(clothes)))
        {
            string[] worn = actor.ActiveSkin ?? ["default"];
            actor.ActiveSkin = worn.Contains(clothes) ? [.. worn.Where(one => one != clothes)] : [.. worn, clothes];
        }
    }

    public void Colour(string option)
    {
        foreach (ActorControllerSpine actor in _cast)
        {
            foreach (string group in actor.GetGroupList().Where(group => actor.GetGroupOptionList(group)!.Contains(option))) actor.SetMaterialGroup(group, option);
        }
    }

    public void Talk(bool talks) => _cast.ForEach(actor => actor.IsTalking = talks);

    public void Walk(bool walks) => _cast.ForEach(actor => actor.PlayAnimation(walks ? "walk" : "idle"));

    public void Turn(bool left) => _cast.ForEach(actor => actor.FacingTarget = left ? "left" : "right");

    public void Darken(bool isNight) => CVLightingManager.CurrentLightSet = isNight ? "Night" : "Default";

    public void Fade(float alpha)
    {
        var renderers = new List<Renderer>();
        foreach (ActorControllerSpine actor in _cast) actor.SceneObject.GetAllBelow(renderers, includeInactive: true);
        foreach (Renderer renderer in renderers)
        {
            foreach (Material? material in renderer.Materials) material!.Colour = new Colour(1, 1, 1, alpha);
        }
    }

    private void Play(string name, int track, bool loop)
    {
        foreach (ActorControllerSpine actor in _cast.Where(actor => actor.GetAnimationNames().Contains(name)))
            actor.PlayAnimation(new SpineTrackModel { Animation = name, Track = track, Loop = loop, Blend = 1 });
    }
}
