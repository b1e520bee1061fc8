namespace Stage.Animation;

/// <summary>Whether something moves while nobody sees it. Its time goes on in any case.</summary>
public enum CullingMode
{
    AlwaysAnimate,
    WhenVisible,
}
