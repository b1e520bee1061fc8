using System.Collections.Generic;
using Stage;
using Stage.Drawing;

namespace CV.Spine;

public enum MaterialPropertyType
{
    Texture = 0,
    Color = 1,
    Half = 2,
    Integer = 3,
    Bool = 4,
}

/// <summary>A look for parts of a character, such as a colour: the values that it gives their materials.</summary>
public sealed class MaterialSettings : DataAsset
{
    public MaterialSettingsDefinition? settingsDefinition;
    public List<ConfiguredProperty> settings = [];

    /// <summary>Settings that the definition doesn't have any more.</summary>
    public List<ConfiguredProperty> orphans = [];

    public void ApplyToMaterials(List<ManagedMaterial> materials)
    {
        foreach (ConfiguredProperty property in settings)
        {
            foreach (ManagedMaterial managed in materials)
            {
                if (managed.Override is { } material) property.ApplyTo(material);
            }
        }
    }
}

/// <summary>The properties that several looks can set.</summary>
public sealed class MaterialSettingsDefinition : DataAsset
{
    public MaterialProperty[] definitions = [];
}

[Authored]
public sealed class MaterialProperty
{
    public string name = "";
    public MaterialPropertyType type;
    public string[] userValues = [];
}

[Authored]
public sealed class ConfiguredProperty
{
    /// <summary>The name of the shader's property.</summary>
    public string name = "";
    public MaterialPropertyType type;
    public int intValue;
    public float halfValue;
    public Colour colorValue;
    public Texture? texture;
    public string[] userValues = [];

    internal void ApplyTo(Material material)
    {
        switch (type)
        {
            case MaterialPropertyType.Texture: material.SetTexture(name, texture); break;
            case MaterialPropertyType.Color: material.SetColour(name, colorValue); break;
            case MaterialPropertyType.Half: material.SetFloat(name, halfValue); break;
            case MaterialPropertyType.Integer or MaterialPropertyType.Bool: material.SetInt(name, intValue); break;
        }
    }
}
