namespace Stage;

/// <summary>A scene on its way: read first, then woken in the frame's place for that.</summary>
internal sealed class SceneLoad(string name, bool additive, Operation<SceneContent>? content) : Operation<Scene>
{
    public string SceneName => name;

    public bool IsAdditive => additive;

    /// <summary>Null where there is no such scene.</summary>
    public Operation<SceneContent>? Content => content;

    public override float Progress => IsDone ? 1 : 0.9f * (content?.Progress ?? 0);
}
