using Stage;

namespace CV.Praxel;

/// <summary>Marks a place on a path where something happens. Offered to stories.</summary>
public class PathEventNode : ScriptBehaviour
{
    public string EventName = "";
    public float DistanceAlongPath;
}

/// <summary>Says where the end of a path looks to. Offered to stories.</summary>
public class PathFinalLookat : ScriptBehaviour
{
    public SceneObject? Lookat;
}
