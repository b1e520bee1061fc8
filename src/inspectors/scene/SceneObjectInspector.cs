/*
 * Answers a script's keys on a scene object: state such as name, visibility and tint, its children
 * and components, and points on the screen and in the world. Keys from the table of members come
 * from lambdas that mostly wrap the object or one of its components with Expose, which gives null
 * for a missing or dead target. Several helpers rest on that null to try one kind of component
 * after another with ??. A key that names a child is looked up by TryGet. Position, rotation and
 * scale are borrowed from the object's TransformInspector, so both ways lead to the same values.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Quorrel.UI;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A scene object as scripts see it. All other keys name the nearest object of that name below it.</summary>
public class SceneObjectInspector(SceneObject? sceneObject) : Inspector<SceneObject?>(sceneObject), IGrounded
{
    /// <summary>
    /// Must stand above _members: static fields are filled in the order of the text, and _members
    /// copies from this table. "rotation" here is the transform's "euler_angles", not its
    /// "rotation". "token" can't be written, as it is exposed with a fallback instead of a setter.
    /// </summary>
    protected static readonly ScriptMembers<SceneObjectInspector> CommonMembers = new ScriptMembers<SceneObjectInspector>()
        .Kept("name", it => it.Value.Expose(o => o.Name, (o, name) => o.Name = name))
        .Kept("active", it => it.Value.Expose(o => o.IsActive, (o, active) => o.SetActive(active)))
        .Kept("visible", it => it.Value.Expose(IsVisible, SetVisible))
        .Kept("transform", it => it.Value.Expose(o => o.Transform))
        .Kept("position", it => it.ScriptGet("transform").ScriptGet("position"))
        .Kept("rotation", it => it.ScriptGet("transform").ScriptGet("euler_angles"))
        .Kept("scale", it => it.ScriptGet("transform").ScriptGet("scale"))
        .Kept("interactable", it => ExposeInteractable(it.Value))
        .Kept("layer", it => it.Value.Expose(o => o.Layer, (o, layer) => o.Layer = layer))
        .Value("screen_pos", it => it.ScreenPos)
        .Kept("parent", it => it.Value.Expose(o => o.Transform.Parent?.SceneObject, (o, parent) => o.Transform.Parent = parent?.Transform))
        .Kept("tint", it => ExposeTint(it.Value))
        .Kept("alpha", it => ExposeAlpha(it.Value))
        .Value("children", it => it.Children)
        .Kept("components", it => new ComponentGetter(it.Value))
        .Kept("token", it => it.Value.Expose(o => o.GetEventDispatcher().Token, default(CallbackToken)))
        .Function("get_component", it => it.GetComponent)
        .Function("projected_world_pos", it => it.ProjectedWorldPos);

    /// <summary>
    /// Adds "game_object" to the common keys. A derived inspector that builds on CommonMembers has
    /// to add that key itself if it wants it.
    /// </summary>
    private static readonly ScriptMembers<SceneObjectInspector> _members = new ScriptMembers<SceneObjectInspector>(CommonMembers)
        .Value("game_object", it => it.Value);

    protected override ScriptMembers Members => _members;

    bool IGrounded.Holds => Live is not null;

    /// <summary>
    /// Folds an object that is gone into null, so that the members below need one test for both
    /// cases. Value itself may still refer to a dead object.
    /// </summary>
    private SceneObject? Live => Value is { IsAlive: true } ? Value : null;

    /// <summary>The place where the object's camera sees it, in pixels; zero without a camera.</summary>
    private Vector3 ScreenPos => Live is { } it && OwnCamera is { } camera ? camera.WorldToScreen(it.Transform.Position) : default;

    /// <summary>Elements of the user interface have a camera of their own.</summary>
    private Camera? OwnCamera => Living(Value?.Transform is RectTransform ? UIManager.Instance?.UICamera : Camera.Main);

    /// <summary>
    /// Built anew at each read, so a collection that a script holds on to doesn't follow later
    /// changes of the tree. It is null for an object that is gone, and empty for one without
    /// children.
    /// </summary>
    private IndexedCollection<string, SceneObject>? Children
    {
        get
        {
            if (Live is null) return null;
            var children = new IndexedCollection<string, SceneObject>(child => child.Name);
            foreach (Transform child in Live.Transform.Children) children.Add(child.SceneObject);
            return children;
        }
    }

    /// <summary>
    /// Takes the object itself or a script component, which leads to the object it sits on.
    /// Anything else, null and dead objects give null rather than an inspector without a target.
    /// </summary>
    public static SceneObjectInspector? Create(object? instance) => instance switch
    {
        SceneObject { IsAlive: true } inspected => new SceneObjectInspector(inspected),
        ScriptBehaviour { SceneObject: { IsAlive: true } inspected } => new SceneObjectInspector(inspected),
        _ => null,
    };

    /// <summary>By the name of its type.</summary>
    public Component? GetComponent(string? type) => type is null ? null : Value?.Get(type);

    /// <summary>The point behind the object, as a camera sees it, where the world is so deep.</summary>
    /// <param name="camera">The main camera unless another one is named.</param>
    public FVector3 ProjectedWorldPos(float z, Camera? camera = null)
    {
        // The object's own camera is tested here as well, because ScreenPos would be zero without
        // it and a point in the corner would pass for a real one.
        if (Live is null || OwnCamera is null || Living(camera ?? Camera.Main) is not { } target) return default;
        // Depth is counted from the camera along the Z axis, which supposes a camera that looks
        // that way. With the camera at Z -10 and z = 5 the depth is 5 - (-10) = 15. X and Y stay
        // the pixels where the object's own camera sees it.
        Vector3 seen = ScreenPos with { Z = z - target.Transform.Position.Z };
        return target.ScreenToWorld(seen).ToFVector3();
    }

    protected override bool TryGet(object? key, out object? result)
    {
        // Keys go by their text, so the number 3 finds a child called "3". Where nothing is found
        // the answer is false, which tells the caller that the key is unknown.
        result = Utility.GetNamedChild(Value, key?.ToString());
        return result is not null;
    }

    private static Camera? Living(Camera? camera) => camera is { IsAlive: true } ? camera : null;

    /// <summary>Whether a renderer of the object, or of an active object below it, is on.</summary>
    private static bool IsVisible(SceneObject it) =>
        RenderersOf(it).Any(renderer => renderer.Enabled)
        || it.DepthFirstPostTraversal(ActiveChildren).Any(at => at.Get<Renderer>() is { Enabled: true });

    /// <summary>
    /// Also reaches renderers of inactive objects, which IsVisible passes over. If the only
    /// renderers sit on an inactive child, writing true turns them on, yet the value still reads
    /// false until that child is active.
    /// </summary>
    private static void SetVisible(SceneObject it, bool visible)
    {
        // Listeners may change the tree.
        Renderer?[] renderers = [.. RenderersOf(it), .. it.DepthFirstPostTraversal(AllChildren).Select(at => at.Get<Renderer>())];
        foreach (Renderer? renderer in renderers)
        {
            // Objects without a renderer have left a null in the array.
            if (renderer is not null) renderer.Enabled = visible;
        }
    }

    /// <summary>
    /// Takes in all renderers among the object's own components, whereas of an object below the one
    /// that Get returns is used.
    /// </summary>
    private static IEnumerable<Renderer> RenderersOf(SceneObject it) => it.Components.OfType<Renderer>();

    private static IEnumerable<SceneObject> AllChildren(SceneObject it) => it.Transform.Children.Select(child => child.SceneObject);

    /// <summary>
    /// Leaving out an inactive child also leaves out the whole branch below it, since the traversal
    /// never gets to ask for its children.
    /// </summary>
    private static IEnumerable<SceneObject> ActiveChildren(SceneObject it) => AllChildren(it).Where(child => child.IsActive);

    /// <summary>
    /// The first component found decides, from the widest switch to the narrowest: a canvas group,
    /// the program's own button, another control, then a collider. On an object with both a group
    /// and a button, a write changes the group and leaves the button's own switch as it is.
    /// Changing the order changes what existing scripts switch.
    /// </summary>
    private static IValue<bool>? ExposeInteractable(SceneObject? it) =>
        it?.Get<CanvasGroup>().Expose(group => group.Interactable, (group, on) => group.Interactable = on)
        ?? CVButtonInspector.ExposeSwitch(it?.Get<CVButton>())
        ?? it?.Get<Control>().Expose(control => control.Interactable, (control, on) => control.Interactable = on)
        ?? it?.GetBelow<Collider>().Expose(collider => collider.Enabled, (collider, on) => collider.Enabled = on);

    /// <summary>
    /// Elements of the user interface have their colour in the Graphic, so that goes first; the
    /// material counts for objects without one.
    /// </summary>
    private static IValue<Colour>? ExposeTint(SceneObject? it) =>
        it?.Get<Graphic>().Expose(graphic => graphic.Colour, (graphic, colour) => graphic.Colour = colour)
        ?? FindColoured(it).Expose(material => material.Colour, (material, colour) => material.Colour = colour);

    /// <summary>
    /// A fader goes before the group and the group before the single graphic. Only the last two
    /// touch a colour, and they keep its other parts: writing 0.5 to a red material leaves it red.
    /// </summary>
    private static IValue<float>? ExposeAlpha(SceneObject? it) =>
        it?.Get<CanvasGroupAlphaController>().Expose(fader => fader.alpha, (fader, alpha) => fader.alpha = alpha)
        ?? it?.Get<CanvasGroup>().Expose(group => group.Alpha, (group, alpha) => group.Alpha = alpha)
        ?? it?.Get<Graphic>().Expose(graphic => graphic.Colour.A, SetAlpha)
        ?? FindColoured(it).Expose(material => material.Colour.A, (material, alpha) => material.Colour = material.Colour with { A = alpha });

    /// <summary>Colours of elements move in steps of a byte. Easings overshoot, and the byte beyond full is the one of nothing.</summary>
    private static void SetAlpha(Graphic graphic, float alpha) =>
        graphic.Colour = graphic.Colour.ToColor32().WithA(Math.Clamp(alpha, 0, 1)).ToColor();

    /// <summary>The material that gives the object its colour, for all objects that share it.</summary>
    private static Material? FindColoured(SceneObject? it)
    {
        // A skinned mesh is preferred to any other renderer. Just this one material is looked at,
        // so there is no second try if it has no colour.
        Material? material = (it?.GetBelow<SkinnedMeshRenderer>() ?? it?.GetBelow<Renderer>())?.SharedMaterial;
        // Without the colour property the result is null, Expose then gives null too, and "tint"
        // and "alpha" have no value from here.
        return material is { IsAlive: true } && material.Has(ShaderProperty.Colour) ? material : null;
    }

    /// <summary>Components by the names of their types.</summary>
    private sealed class ComponentGetter(SceneObject? sceneObject) : IScriptInspectable
    {
        public bool ScriptTryGet(object? key, out object? result)
        {
            // Looked up at each call, so a component that is added later is found. A key that
            // isn't text, or a type the object lacks, counts as an unknown key.
            result = ScriptConvert.TryConvert(key, out string? type) && type is not null ? sceneObject?.Get(type) : null;
            return result is not null;
        }
    }
}
