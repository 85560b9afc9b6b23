/// <summary>Copies of vectors with some components replaced.</summary>
[NotYetUsed("The game writes \"vector with { X = x }\".")]
public static class CoreVectorExtensions
{
    /// <summary>
    /// Vector2 is a struct, so returning the parameter already hands the caller a separate copy.
    /// </summary>
    public static Vector2 Clone(this Vector2 vector) => vector;
    public static Vector3 Clone(this Vector3 vector) => vector;

    /// <summary>
    /// The vector arrives by value and "with" copies it again, so the caller's own variable stays
    /// as it was and only the result carries the change: (1, 2).SetX(5) gives (5, 2).
    /// </summary>
    public static Vector2 SetX(this Vector2 vector, float x) => vector with { X = x };
    public static Vector2 SetY(this Vector2 vector, float y) => vector with { Y = y };
    public static Vector3 SetX(this Vector3 vector, float x) => vector with { X = x };
    public static Vector3 SetY(this Vector3 vector, float y) => vector with { Y = y };
    public static Vector3 SetZ(this Vector3 vector, float z) => vector with { Z = z };
    /// <summary>
    /// Sets two components in one copy and keeps the third: (1, 2, 3).SetXY(7, 8) gives (7, 8, 3).
    /// </summary>
    public static Vector3 SetXY(this Vector3 vector, float x, float y) => vector with { X = x, Y = y };
    public static Vector3 SetXZ(this Vector3 vector, float x, float z) => vector with { X = x, Z = z };
    public static Vector3 SetYZ(this Vector3 vector, float y, float z) => vector with { Y = y, Z = z };

    /// <summary>An exact comparison, without tolerance.</summary>
    public static bool IsEqual(this Vector3 a, Vector3 b) => a == b;
}
