namespace Stage.Text;

/// <summary>Mesh text in the scene, seen by cameras. Below a canvas it is a part of that.</summary>
public class MeshTextScene : MeshText
{
    /// <summary>Higher ones lie above lower ones, among all that the scene shows.</summary>
    [Authored]
    public int SortingOrder { get => Read(field); set => Change(ref field, value); }

    private protected override void SwitchOn()
    {
        Engine.Current.UI.SceneTexts.Add(this);
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        Engine.Current.UI.SceneTexts.Remove(this);
        base.SwitchOff();
    }
}
