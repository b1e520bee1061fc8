using System.Collections.Generic;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>The meshes of a body, and the materials that are theirs alone.</summary>
internal sealed class ModelMaterials
{
    private readonly List<(Material Material, Colour Colour)> _tinted = [];

    public ModelMaterials(SceneObject body)
    {
        body.GetAllBelow(Renderers, includeInactive: true);
        Renderers.RemoveAll(static renderer => renderer is not (MeshRenderer or SkinnedMeshRenderer));
        foreach (Renderer renderer in Renderers)
        {
            foreach (Material? material in renderer.Materials) Add(material);
        }
    }

    public List<Renderer> Renderers { get; } = [];

    /// <summary>Materials that the body may show later. Known ones keep the colour that they had at first.</summary>
    public void Add(IEnumerable<Material> materials)
    {
        _tinted.RemoveAll(static entry => !entry.Material.IsAlive);
        foreach (Material material in materials) Add(material);
    }

    /// <summary>White gives the colours that the materials had at first.</summary>
    public void Tint(Colour tint)
    {
        foreach ((Material material, Colour colour) in _tinted) material.Colour = tint * colour;
    }

    /// <summary>The material at an index, of each mesh that has so many.</summary>
    public IEnumerable<Material> At(int index)
    {
        foreach (Renderer renderer in Renderers)
        {
            Material?[] materials = renderer.Materials;
            if ((uint)index < (uint)materials.Length && materials[index] is { } material) yield return material;
        }
    }

    private void Add(Material? material)
    {
        if (material is null || !material.Has(ShaderProperty.Colour) || _tinted.Exists(entry => ReferenceEquals(entry.Material, material))) return;
        _tinted.Add((material, material.Colour));
    }
}

/// <summary>A component that changes what the renderers of its body are drawn with.</summary>
public interface IMaterialOwner
{
    /// <summary>The component's own materials, also those that nothing shows now.</summary>
    IEnumerable<Material> OwnedMaterials { get; }
}
