using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Tweens;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>An arrow that shows a player where to press. Stories that are played without the hub have it.</summary>
public class UIPointer : CVWidget
{
    private static readonly PerEngine<List<UIPointer>> _uiPointers = new(static () => []);

    /// <summary>The arrow of each side.</summary>
    public SceneObject? TopLeft, Top, TopRight, Right, BottomRight, Bottom, BottomLeft, Left;

    private SetupState? _setupState;
    private Tween _delay;

    /// <summary>The side of the control on which the arrow sits.</summary>
    public enum Direction
    {
        /// <summary>The one that looks to the middle of the screen.</summary>
        Auto = 0,
        TopLeft = 1,
        Top = 2,
        TopRight = 3,
        Right = 4,
        BottomRight = 5,
        Bottom = 6,
        BottomLeft = 7,
        Left = 8,
    }

    /// <summary>The pointers that live, also while they wait for their time.</summary>
    public static IReadOnlyList<UIPointer> All => _uiPointers.Current;

    public static UIPointer Add(Transform control, Direction direction = Direction.Auto) =>
        Add(new SetupState { Control = control, Direction = direction });

    /// <summary>A control has one arrow: the new one takes the place of another.</summary>
    public static UIPointer Add(SetupState setup)
    {
        if (KelvarUIManager.Instance is not { Pointer: { IsAlive: true } template } ui)
            throw new InvalidOperationException("Only stories that are played without the hub have pointers");
        _uiPointers.Current.RemoveAll(static pointer => !pointer.IsAlive);
        if (_uiPointers.Current.Find(pointer => pointer.PointsInto(setup.Control)) is { } former) Remove(former);
        UIPointer added = template.Copy(ui.TopOverlayCanvas?.Transform);
        _uiPointers.Current.Add(added);
        added.Setup(setup);
        return added;
    }

    public static void Remove(UIPointer? pointer, bool isInstant = false)
    {
        if (pointer is null) return;
        _uiPointers.Current.Remove(pointer);
        pointer.Remove(isInstant);
    }

    public static void RemoveAll(bool isInstant = false)
    {
        foreach (UIPointer pointer in (UIPointer[])[.. _uiPointers.Current]) Remove(pointer, isInstant);
    }

    public void Setup(SetupState? setup)
    {
        if (setup is null) return;
        _setupState = setup;
        if (!setup.IsWorldSpace && setup.Control is { IsAlive: true } control) Transform.SetParent(control, keepWorld: false);
        (Transform.LocalPosition, Transform.LocalScale) = (setup.Offset, Vector3.One);
        Direction direction = setup.Direction == Direction.Auto ? GetAutoDirection() : setup.Direction;
        if (Transform is RectTransform own)
        {
            own.Pivot = GetPivot(direction);
            own.SetAnchor(GetAnchor(direction));
            own.AnchoredPosition = new Vector2(setup.Offset.X, setup.Offset.Y);
        }

        EnableArrow(direction);
    }

    public void Remove(bool isInstant = false)
    {
        _delay.Kill();
        if (isInstant) SceneObject.DestroyNow();
        else SceneObject.Destroy();
    }

    public static Vector2 GetPivot(Direction direction) => Find(direction).Pivot;

    public static AnchorPresets GetAnchor(Direction direction) => Find(direction).Anchor;

    /// <summary>The corner that looks to the middle of the screen.</summary>
    public Direction GetAutoDirection()
    {
        if (_setupState is not { Control: { IsAlive: true } control } setup) return Direction.TopRight;
        Vector2 place = setup.IsWorldSpace
            ? ScreenPoints.FromWorld(control.Position, setup.Camera ?? Camera.Main)
            : UIHelpers.ScreenRect(control).Centre;
        bool isRight = place.X > Screen.Width / 2, isUp = place.Y > Screen.Height / 2;
        return (isUp, isRight) switch
        {
            (true, true) => Direction.BottomLeft,
            (true, false) => Direction.BottomRight,
            (false, true) => Direction.TopLeft,
            _ => Direction.TopRight,
        };
    }

    /// <summary>Follows its control in the world, and goes with it.</summary>
    protected override void AfterFrame()
    {
        if (_setupState is not { IsWorldSpace: true } setup) return;
        if (setup.Control is not { IsAlive: true } control) Remove(this);
        else UIHelpers.PlaceOnScreen(Transform, ScreenPoints.FromWorld(control.Position + setup.Offset, setup.Camera ?? Camera.Main));
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        _delay.Kill();
        _uiPointers.Current.Remove(this);
    }

    private static (Vector2 Pivot, AnchorPresets Anchor) Find(Direction direction) => direction switch
    {
        Direction.Auto => (new(0, 0), AnchorPresets.BottomCenter),
        Direction.TopLeft => (new(1, 0), AnchorPresets.TopLeft),
        Direction.Top => (new(0.5f, 0), AnchorPresets.TopCenter),
        Direction.TopRight => (new(0, 0), AnchorPresets.TopRight),
        Direction.Right => (new(0, 0.5f), AnchorPresets.MiddleRight),
        Direction.BottomRight => (new(0, 1), AnchorPresets.BottomRight),
        Direction.Bottom => (new(0.5f, 1), AnchorPresets.BottomCenter),
        Direction.BottomLeft => (new(1, 1), AnchorPresets.BottomLeft),
        Direction.Left => (new(1, 0.5f), AnchorPresets.MiddleLeft),
        _ => throw new ArgumentOutOfRangeException("direction_"),
    };

    private bool PointsInto(Transform? control) =>
        control is { IsAlive: true } && _setupState?.Control is { IsAlive: true } own && own.IsWithin(control);

    private void EnableArrow(Direction direction)
    {
        SceneObject?[] arrows = [TopLeft, Top, TopRight, Right, BottomRight, Bottom, BottomLeft, Left];
        foreach (SceneObject? arrow in arrows) arrow.SetGameObjectActive(false);
        if (direction == Direction.Auto) return;
        _delay.Kill();
        if (_setupState!.Delay > 0) _delay = Tween.Call(_setupState.Delay, Show).InRealTime();
        else Show();

        void Show()
        {
            if (!IsAlive) return;
            arrows[(int)direction - 1].SetGameObjectActive(true);
            SceneObject.SetActive(true);
        }
    }

    public class SetupState
    {
        public Direction Direction { get; set; }

        public Vector3 Offset { get; set; }

        /// <summary>The element that it points at.</summary>
        public Transform? Control { get; set; }

        /// <summary>Whether the control isn't an element, but stands in the scene.</summary>
        public bool IsWorldSpace { get; set; }

        /// <summary>The one that sees such a control; by default the main camera.</summary>
        public Camera? Camera { get; set; }

        /// <summary>In seconds of real time.</summary>
        public float Delay { get; set; }

        public static SetupState FromScriptSetupState(ScriptSetupState state) => new()
        {
            Direction = state.Param("direction", Direction.Auto),
            Offset = state.Param("offset", Vector3.Zero),
            Control = state.Param<Transform>("control"),
            IsWorldSpace = state.Param("is_world_space", false),
            Camera = state.Param<Camera>("camera"),
            Delay = state.Param("delay", 0f),
        };
    }
}
