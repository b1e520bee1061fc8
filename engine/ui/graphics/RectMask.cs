namespace Stage.UI;

/// <summary>Shows what lies below its object only inside of the object's rectangle.</summary>
public sealed class RectMask : UIElement;
