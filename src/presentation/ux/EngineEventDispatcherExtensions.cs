using System.Diagnostics.CodeAnalysis;
using Stage;

namespace CV.Praxel;

public static class EngineEventDispatcherExtensions
{
    /// <summary>What tells of the object, added where it has none.</summary>
    [return: NotNullIfNotNull(nameof(object_))]
    public static OnEngineEventComponent? GetEventDispatcher(this SceneObject? object_) =>
        object_?.Get<OnEngineEventComponent>() ?? object_?.Add<OnEngineEventComponent>();
}
