namespace Stage.Text;

/// <summary>Mesh text in the scene, seen by cameras.</summary>
public class MeshTextScene : MeshText;
