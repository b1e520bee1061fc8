namespace Stage.UI;

/// <summary>Pages side by side, each as wide as it is.</summary>
public class HorizontalSnapView : SnapView;
