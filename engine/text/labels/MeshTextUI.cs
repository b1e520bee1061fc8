namespace Stage.Text;

/// <summary>Mesh text in a canvas.</summary>
public class MeshTextUI : MeshText;
