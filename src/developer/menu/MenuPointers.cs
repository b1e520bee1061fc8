using System.Collections.Generic;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Makes pointers reach the menu in scenes that have no event system, and in those that have switched theirs off: then a shield keeps them
/// from everything else.
/// </summary>
internal sealed class MenuPointers : ScriptBehaviour
{
    [Authored] private SceneObject? _shield = null;

    private readonly List<EventSystem> _systems = [];
    private EventSystem? _other;

    protected override void EachFrame()
    {
        if (_other is not { IsAlive: true })
        {
            _systems.Clear();
            Stage.Engine.Current.Scenes.FindAll(_systems, includeInactive: true);
            _other = _systems.Find(system => system.SceneObject != SceneObject && !system.IsInFront);
        }

        _shield?.SetActive(_other is { IsAlive: true, IsActiveAndEnabled: false });
    }
}
