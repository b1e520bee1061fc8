using System.Numerics;

namespace CV.Praxel;

/// <summary>Copies of engine vectors with one component changed.</summary>
public static class VectorExtensions
{
    public static Vector2 WithX(this Vector2 v_, float f_) => v_ with { X = f_ };
    public static Vector2 WithY(this Vector2 v_, float f_) => v_ with { Y = f_ };
    public static Vector3 WithX(this Vector3 v_, float f_) => v_ with { X = f_ };
    public static Vector3 WithY(this Vector3 v_, float f_) => v_ with { Y = f_ };
    public static Vector3 WithZ(this Vector3 v_, float f_) => v_ with { Z = f_ };
    public static Vector3 AddX(this Vector3 v_, float f_) => v_ with { X = v_.X + f_ };
    public static Vector3 AddY(this Vector3 v_, float f_) => v_ with { Y = v_.Y + f_ };
    public static Vector3 AddZ(this Vector3 v_, float f_) => v_ with { Z = v_.Z + f_ };
}
