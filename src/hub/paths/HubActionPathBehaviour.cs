using System.Collections.Generic;
using System.Numerics;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Drawing;
using Stage.Input;
using Stage.UI;
using static CV.Hub.Core.ActionPaths.ActionPathConstants;

namespace CV.Hub.Behaviours.ActionPaths;

/// <summary>Says what the button on the same object does. One that leads back is also pressed with the back key, as one that closes a card can be.</summary>
public class HubActionPathBehaviour : ScriptBehaviour
{
    private static readonly string _back = CreatePath(Navigate, NavigatePaths.Back);

    [Authored]
    public string? actionPath;

    [Authored]
    public bool takesBackKey;

    /// <summary>The objects that the path is about, such as an entry of the catalog.</summary>
    public List<object?>? data;

    public string? ActionPathId => actionPath;

    public IReadOnlyList<object?>? ActionPathData => data;

    [Authored(false)]
    public bool IsInitialized { get; set; }

    /// <summary>Once.</summary>
    public void Initialize(string? action, params IReadOnlyList<object?>? actionData)
    {
        if (IsInitialized) return;
        actionPath = action;
        (data ??= []).AddRange(actionData ?? []);
        IsInitialized = true;
    }

    public void ReInitialize(string? action, params IReadOnlyList<object?>? actionData)
    {
        if (IsInitialized) Clear();
        Initialize(action, actionData);
    }

    public void Clear() => (actionPath, data, IsInitialized) = (null, null, false);

    public void Cleanup() => Clear();

    protected override void EachFrame()
    {
        if ((!takesBackKey && actionPath != _back) || !Keyboard.WentDown(Key.Escape)) return;
        if (SceneObject.Get<CVButton>() is not { IsInteractable: true } button || !IsWithinReach(button)) return;
        UIManager.Instance?.UseUpBackKey();
        button.Press();
    }

    /// <summary>Whether a click in its middle would press it. Something may lie over it, or keep all input off.</summary>
    private static bool IsWithinReach(CVButton button)
    {
        if (EventSystem.Current is not { } events || UIManager.Instance is { IsBackKeyUsedUp: true }
            || GuiHelper.GetDialog(button) is { InputEnabled: false }) return false;
        RectTransform place = button.RectTransform;
        Camera? camera = button.Canvas?.Root is { Mode: not CanvasMode.Overlay } canvas ? canvas.Camera ?? Camera.Main : null;
        List<Hit> hits = [];
        events.FindHits(ScreenPoints.FromWorld(Vector3.Transform(new Vector3(place.Rect.Centre, 0), place.LocalToWorld), camera), hits);
        return hits.Count == 0 || hits[0].Object?.GetAbove<Button>() == button;
    }
}

/// <summary>A button that runs an action path.</summary>
public class HubActionPathButtonBehaviour : CVButton
{
    /// <summary>Added where the object has none.</summary>
    public HubActionPathBehaviour ActionPath => SceneObject.Get<HubActionPathBehaviour>() ?? SceneObject.Add<HubActionPathBehaviour>();

    public void Initialize(string? actionPath, params IReadOnlyList<object?>? actionData) => ActionPath.Initialize(actionPath, actionData);

    /// <summary>Keeps the path.</summary>
    public void ReInitialize(IReadOnlyList<object?>? actionData) => ActionPath.ReInitialize(ActionPath.actionPath, actionData);

    public void ReInitialize(string? actionPath, params IReadOnlyList<object?>? actionData) => ActionPath.ReInitialize(actionPath, actionData);

    public void Cleanup() => ActionPath.Cleanup();
}
