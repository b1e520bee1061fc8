using CV.Core;

namespace CV.Ivra;

/// <summary>Changes the particles of a visual effect as long as it plays.</summary>
[ProtoName("ux_vfx")]
public class ProtoUXVfx : ProtoUX
{
    /// <summary>Frames per second of the texture sheet. Zero leaves them as they are.</summary>
    public FixedPointNumber FrameOverTime;

    /// <summary>The name of the particle systems in the effect's template. Without one it is the topmost.</summary>
    public string? GameObjectReference;

    public CVColor MaxStartColor;
    public CVColor StartColor;

    /// <summary>"Color" or "TwoColors". Without one the colors stay as they are.</summary>
    public string? StartColorMode;

    public int TextureSheetRowIndex;

    public static new readonly StoredMembers<ProtoUXVfx> Stored = new(ProtoUX.Stored)
    {
        { "FrameOverTime", "frame_over_time", vfx => ref vfx.FrameOverTime },
        { "GameObjectReference", "game_object_reference", vfx => ref vfx.GameObjectReference },
        { "MaxStartColor", "max_start_color", vfx => ref vfx.MaxStartColor },
        { "StartColor", "start_color", vfx => ref vfx.StartColor },
        { "StartColorMode", "start_color_mode", vfx => ref vfx.StartColorMode },
        { "TextureSheetRowIndex", "texture_sheet_row_index", vfx => ref vfx.TextureSheetRowIndex },
    };

    protected override StoredMembers Members => Stored;
}
