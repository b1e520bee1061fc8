using System;
using System.Collections.Generic;
using System.Numerics;
using System.Reflection;
using CV.Praxel;
using Stage;
using Stage.Tests;
using Stage.UI;
using Xunit;
using State = CV.Praxel.TransitionManager.TransitionState;

namespace Lyrra.Tests.Presentation;

public class DialogTransitionTests : ContentTest
{
    protected override IReadOnlyList<Assembly> Components => [.. base.Components, typeof(UIManager).Assembly];

    /// <summary>R reveals, H hides and C closes, in small letters where there is nothing to do; a point ends the operation that runs.</summary>
    [Theory]
    [InlineData("R.", "R1", State.revealed)]
    [InlineData("R.r", "R1", State.revealed)]
    [InlineData("Rr.", "R1", State.revealed)]
    [InlineData("RC..", "R1 C2", State.lifecycle_closed)]
    [InlineData("RCH..", "R1 H3", State.stack_hidden)]
    [InlineData("R.HR..", "R1 H2 R3", State.revealed)]
    [InlineData("RHR.", "R1 R3", State.revealed)]
    [InlineData("R.C.cR.", "R1 C2 R4", State.revealed)]
    public void One_operation_runs_at_a_time(string steps, string ended, State last)
    {
        var slow = new SceneObject("dialog", rectangle: true).Add<Slow>();
        var manager = slow.SceneObject.Add<TransitionManager>();
        var ends = new List<string>();
        int number = 0;
        foreach (char step in steps)
        {
            if (step == '.')
            {
                slow.End();
                continue;
            }

            string name = $"{step}{++number}";
            Func<Action?, bool> ask = char.ToUpper(step) switch { 'R' => manager.Reveal, 'H' => manager.StackHide, _ => manager.Close };
            Assert.Equal(char.IsUpper(step), ask(() => ends.Add(name)));
        }

        Assert.Equal((ended, last), (string.Join(' ', ends), manager.CurrentTransitionState));
    }

    /// <summary>Each kind goes through its four operations, also while a story has stopped time.</summary>
    [Theory]
    [InlineData("DialogTransitionFade", """ "duration": 0.5 """, "0/1 1/1 0/1 1/1 0/1")]
    [InlineData("DialogTransitionFade", """ "duration": 0.5, "inverted": true """, "1/1 0/1 1/1 0/1 1/1")]
    [InlineData("DialogTransitionPop", """ "scaleClosedHidden": [0.9, 0.9, 0.9] """, "0/0.9 1/1 0/0.75 1/1 0/0.9")]
    public void Groups_come_and_go(string kind, string fields, string expected)
    {
        TransitionManager manager = Make($$""" "CanvasGroup": {}, "{{kind}}": { {{fields}} } """);
        var group = manager.SceneObject.GetBelow<CanvasGroup>()!;
        Time.Scale = 0;
        var seen = new List<string> { See() };
        foreach (Func<Action?, bool> operation in (Func<Action?, bool>[])[manager.Reveal, manager.StackHide, manager.Reveal, manager.Close])
        {
            int frames = 0;
            bool isOver = false;
            Assert.True(operation(() => isOver = true));
            for (; !isOver; frames++) Engine.Run(frames: 1);
            Assert.InRange(frames, 29, 31);
            seen.Add(See());
        }

        Assert.Equal(expected, string.Join(' ', seen));

        string See() => $"{group.Alpha:0.##}/{group.Transform.LocalScale.X:0.##}";
    }

    /// <summary>Hidden, then after each of the four operations: the panel's alpha and place, and the frames that it took.</summary>
    [Theory]
    [InlineData("DialogTransitionModal", """ "slideBackground": "#panel:CanvasGroup", "darkBG": "#dark:CanvasGroup", "transitionChildren": ["#part:CanvasGroup"] """,
        "0/0,-100 1/0,0:58 0/0,-100:31 1/0,0:31 0/0,-100:31")]
    [InlineData("DialogTransitionModal", """ "slideBackground": "#panel:CanvasGroup" """, "0/0,-100 1/0,0:43 0/0,-100:31 1/0,0:16 0/0,-100:31")]
    [InlineData("DialogTransitionSlide", "", "0/400,0 1/0,0:31 0/-400,0:31 1/0,0:31 0/400,0:31")]
    [InlineData("DialogTransitionSlide", """ "slideMode": "EdgeVertical", "delta": 50 """, "0/0,50 1/0,0:31 0/0,50:31 1/0,0:31 0/0,50:31")]
    [InlineData("DialogTransitionSlideConfigurable", """ "fadeDuration": 0, "slideDuration": -1, "slideDelay": 0.5 """,
        "0/400,0 1/0,0:61 0/-400,0:61 1/0,0:61 0/400,0:61")]
    [InlineData("DialogTransitionSimpleShow", "", "0/0,0 1/0,0:0 0/0,0:0 1/0,0:0 0/0,0:0")]
    public void Panels_come_from_aside_while_time_stands_still(string kind, string fields, string expected)
    {
        Write("modal.json", $$"""
            { "object": { "rect": {}, "components": { "TransitionManager": {} }, "children": [
                { "id": "dark", "rect": {}, "components": { "CanvasGroup": {} } },
                { "id": "panel", "rect": {}, "components": { "CanvasGroup": {}, "{{kind}}": { {{fields}} } }, "children": [
                    { "id": "part", "rect": {}, "components": { "CanvasGroup": {} } } ] } ] } }
            """);
        SceneObject dialog = Engine.Assets.LoadBuiltIn<SceneObject>("modal")!.Copy();
        var manager = dialog.Get<TransitionManager>()!;
        var panel = (RectTransform)dialog.GetBelow<DialogTransitionBase>()!.Transform;
        Time.Scale = 0;
        var seen = new List<string> { See() };
        foreach (Func<Action?, bool> operation in (Func<Action?, bool>[])[manager.Reveal, manager.StackHide, manager.Reveal, manager.Close])
        {
            int frames = 0;
            bool isOver = false;
            operation(() => isOver = true);
            for (; !isOver; frames++) Engine.Run(frames: 1);
            seen.Add($"{See()}:{frames}");
        }

        Assert.Equal(expected, string.Join(' ', seen));

        string See() => $"{panel.SceneObject.Get<CanvasGroup>()!.Alpha:0.##}/{panel.AnchoredPosition.X:0.##},{panel.AnchoredPosition.Y:0.##}";
    }

    [Fact]
    public void A_panel_moves_between_its_layouts()
    {
        TransitionManager manager = Make(""" "DialogTransitionRectTransform": { "open": "#open", "close": "#close", "transitionTime": 1, "ease": "Linear" } """);
        var panel = manager.SceneObject.GetBelow<DialogTransitionRectTransform>(includeInactive: true)!;
        var shape = (RectTransform)panel.Transform;
        Assert.Equal((DialogTransitionRectTransform.State.Closed, false, 20), (panel.CurrentState, panel.SceneObject.IsActive, shape.Size.X));
        bool isOver = false;
        manager.Reveal(() => isOver = true);
        Engine.Run(frames: 30);
        Assert.Equal((DialogTransitionRectTransform.State.Opening, true, false), (panel.CurrentState, panel.SceneObject.IsActive, isOver));
        Assert.Equal(60, shape.Size.X, 2f);
        // Turned round, it takes the time that it has spent.
        panel.TransitionClose(_ => isOver = true);
        Engine.Run(frames: 32);
        Assert.Equal((DialogTransitionRectTransform.State.Closed, false, true), (panel.CurrentState, panel.SceneObject.IsActive, isOver));
        Assert.Equal(new Vector2(20, 10), shape.Size);
    }

    [Fact]
    public void A_panel_without_its_layouts_keeps_no_dialog_waiting()
    {
        bool isOver = false;
        Make(""" "DialogTransitionRectTransform": { "transitionTime": 1 } """).Reveal(() => isOver = true);
        Assert.True(isOver);
    }

    /// <summary>A dialog with one transition of a kind, beside the layouts of a panel.</summary>
    private TransitionManager Make(string components)
    {
        Write("panel.json", $$"""
            { "object": { "rect": {}, "components": { "TransitionManager": {} }, "children": [
                { "id": "open", "rect": { "size": [100, 50] } }, { "id": "close", "rect": { "size": [20, 10] } },
                { "rect": { "size": [100, 50] }, "components": { {{components}} } } ] } }
            """);
        SceneObject dialog = Engine.Assets.LoadBuiltIn<SceneObject>("panel")!.Copy();
        return dialog.Get<TransitionManager>()!;
    }

    private sealed class Slow : DialogTransitionBase
    {
        private Action<DialogTransitionBase>? _whenOver;

        public void End() => _whenOver!(this);

        public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB) => _whenOver = transitionCompleteCB;

        public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB) => _whenOver = transitionCompleteCB;

        public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB) => _whenOver = transitionCompleteCB;

        public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB) => _whenOver = transitionCompleteCB;
    }
}
