using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>A dialog that content describes.</summary>
public class ScriptedDialog : DialogBase<ScriptSetupState>
{
    private static (Stage.Engine Engine, Camera[] Cameras)? _cameras;

    /// <summary>The cameras that were on at the first call, highest layer first.</summary>
    public static IReadOnlyList<Camera> Cameras
    {
        get
        {
            if (_cameras?.Engine != Stage.Engine.Current)
                _cameras = (Stage.Engine.Current, [.. Camera.All.OrderByDescending(static camera => camera.SceneObject.Layer)]);
            return _cameras.Value.Cameras;
        }
    }

    /// <summary>The dialog is called as its definition.</summary>
    public override void SetupFromObject(object? setupState, Action? postSetupCallback)
    {
        if (setupState.ScriptInspect<string>("proto", "name") is { Length: > 0 } name) SceneObject.Name = name;
        base.SetupFromObject(setupState, postSetupCallback);
    }
}
