using System;
using System.Collections.Generic;
using CV.Hub.Behaviours.ActionPaths;
using Stage;

namespace CV.Hub.UI;

/// <summary>Tells the story of clicks on buttons that have no action of their own.</summary>
public class EngineButtonHandler : HubActionPathButtonHandler
{
    public override void Initialize(SceneObject go, params IReadOnlyList<object?>? actionData) =>
        throw new NotImplementedException("EngineButtonHandler.Initialize is missing");
}
