/*
 * Walks the object tree of each root canvas, last root first, and lists the graphics whose
 * rectangle holds a screen point. Find prepares a Hit with the root's layer, camera and distance;
 * Walk hands it down inside a View. The View is passed by value, so what a nested canvas or group
 * changes holds only for its own subtree. The order in which hits are added matters, because
 * Pointers.FindHits keeps it where Hit.CompareTo finds no difference.
 */
using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>Finds graphics under a pointer. Masks, canvas groups and drags keep some from being found.</summary>
internal sealed class GraphicHits(UISystem ui) : IHitSource
{
    /// <summary>The facts that the walk carries from an object to those below it.</summary>
    private readonly record struct View(Vector2 Point, Hit Hit)
    {
        public bool AllowsHits { get; private init; } = true;

        /// <summary>
        /// A group that doesn't block hits shuts them off below it. One that does block them opens
        /// them again only if it ignores its parents: false || true gives true, false || false
        /// stays shut.
        /// </summary>
        public View With(CanvasGroup group) => this with { AllowsHits = group.BlocksHits && (AllowsHits || group.IgnoresParents) };

        public View With(Canvas canvas) => this with { Hit = Hit with { SortingOrder = canvas.SortingOrder } };
    }

    public void Find(Vector2 screenPoint, List<Hit> hits)
    {
        List<Canvas> roots = ui.FindRoots();
        for (int i = roots.Count - 1; i >= 0; i--)
        {
            Canvas canvas = roots[i];
            var hit = new Hit(null) { Layer = HitLayer.Overlay, SortingOrder = canvas.SortingOrder };
            if (canvas.Mode == CanvasMode.World || canvas.SeenBy is not null)
            {
                if ((canvas.SeenBy ?? Camera.Main) is not { IsActiveAndEnabled: true } camera) continue;
                if (!ScreenPoints.TryToWorld(canvas.RectTransform, screenPoint, camera, out Vector3 point)) continue;
                hit = hit with
                {
                    Layer = canvas.Mode == CanvasMode.World ? HitLayer.World : HitLayer.Camera,
                    Camera = camera,
                    Distance = Vector3.Distance(point, camera.ScreenRay(screenPoint).Origin),
                };
            }

            Walk(canvas.RectTransform, new View(screenPoint, hit), hits);
        }
    }

    /// <summary>
    /// Finds hits in an object and below it, those that are drawn last first: children before their parent, the last one before the others.
    /// </summary>
    private void Walk(Transform at, View view, List<Hit> hits)
    {
        SceneObject element = at.SceneObject;
        // Returning here leaves out the whole subtree, so what lies below a dragged object steps
        // aside with it.
        if (!element.IsActive || ui.Pointers.IsOutOfTheWay(element)) return;
        Graphic? graphic = null;
        bool isMask = false;
        foreach (Component component in element.ComponentList)
        {
            switch (component)
            {
                case Canvas { Enabled: false }: return;
                case Canvas { OverridesSorting: true } canvas: view = view.With(canvas); break;
                case CanvasGroup { Enabled: true } group: view = view.With(group); break;
                case Graphic { Enabled: true, TakesHits: true } found: graphic = found; break;
                case Mask { Enabled: true } or RectMask { Enabled: true }: isMask = true; break;
            }
        }

        Vector3 point = default;
        bool isInside = (isMask || graphic is not null) && IsInside((RectTransform)at, view, out point);
        // Only a mask cuts off its children. Without one they are walked even where the point
        // misses their parent's rectangle.
        if (isMask && !isInside) return;
        TransformChildren children = at.Children;
        for (int i = children.Count - 1; i >= 0; i--) Walk(children[i], view, hits);
        // AllowsHits is tested only here and doesn't stop the walk, since a group further down may
        // allow hits again.
        if (isInside && view.AllowsHits && graphic is not null && graphic.IsHit(view.Point, view.Hit.Camera))
            hits.Add(view.Hit with { Object = element, Point = point });
    }

    private static bool IsInside(RectTransform element, View view, out Vector3 point) =>
        ScreenPoints.TryFind(element, view.Point, view.Hit.Camera, out Vector2 local, out point) && element.Rect.Contains(local);
}
