/*
 * Gives scripts a material's colour, main texture placement and shader values. MaterialInspector
 * answers its own members and passes other keys on to the ShaderPropertiesInspector under
 * shader_props, which sorts values by type. From there an index for the type takes the name of the
 * property and yields a value that reads and writes the material.
 */
using System;
using CV.Core;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>A material as scripts see it. All other keys are kinds of shader values.</summary>
public sealed class MaterialInspector(Material? material) : Inspector<Material?>(material)
{
    private static readonly ScriptMembers<MaterialInspector> _members = new ScriptMembers<MaterialInspector>()
        .Kept("color", it => it.Value.Expose(material => material.Colour, (material, colour) => material.Colour = colour))
        .Kept("main_texture_offset", it => it.Value.Expose(
            material => material.MainTextureOffset, (material, offset) => material.MainTextureOffset = offset))
        .Kept("main_texture_scale", it => it.Value.Expose(
            material => material.MainTextureScale, (material, scale) => material.MainTextureScale = scale))
        .Kept("shader_props", it => it.Value is { IsAlive: true } material ? new ShaderPropertiesInspector(material) : null);

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// Saves scripts a step: the key floats isn't a member here, so it is looked up in shader_props
    /// and gives the same index as shader_props.floats would.
    /// </summary>
    protected override bool TryGet(object? key, out object? result) => this.ScriptGet("shader_props").ScriptTryGet(key, out result);
}

/// <summary>The values that a material's shader takes, by kind and then by name.</summary>
public sealed class ShaderPropertiesInspector(Material? material) : Inspector<Material?>(material)
{
    private static readonly ScriptMembers<ShaderPropertiesInspector> _members = new ScriptMembers<ShaderPropertiesInspector>()
        .Kept("floats", it => it.Index((m, name) => m.GetFloat(name), (m, name, number) => m.SetFloat(name, number)))
        .Kept("ints", it => it.Index((m, name) => m.GetInt(name), (m, name, number) => m.SetInt(name, number)))
        .Kept("colors", it => it.Index((m, name) => m.GetColour(name), (m, name, colour) => m.SetColour(name, colour)))
        .Kept("float_arrays", it => it.Index((m, name) => m.GetFloats(name), (m, name, numbers) => m.SetFloats(name, numbers)))
        .Kept("color_arrays", it => it.Index((m, name) => m.GetColours(name), (m, name, colours) => m.SetColours(name, colours)));

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// The first function decides whether a name exists: the material must be alive and have such a
    /// property. The second builds the value for that name, with get and set closed over it. T
    /// comes from what get returns, so set must take the same type.
    /// </summary>
    private ValueIndex<T> Index<T>(Func<Material, string, T> get, Action<Material, string, T> set) => new(
        name => Value is { IsAlive: true } material && material.Has(name),
        name => Value.Expose(material => get(material, name), (material, value) => set(material, name, value))!);
}
