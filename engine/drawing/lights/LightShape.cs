/*
 * Selects how a light spreads; PictureLight ignores Range for directional ones.
 */
namespace Stage.Drawing;

public enum LightShape
{
    Spot = 0,
    Directional = 1,
    Point = 2,
}
