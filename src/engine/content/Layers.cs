namespace Tamsel.Engine;

/// <summary>The 32 layers with their names, and which of them collide. The content's project file defines them.</summary>
public static class Layers
{
    private static readonly string[] _names = new string[32];
    private static readonly uint[] _collisions = new uint[32];

    static Layers() => Reset();

    /// <summary>The index of a layer. -1 if there is no layer with this name.</summary>
    public static int Index(string name) => string.IsNullOrEmpty(name) ? -1 : Array.IndexOf(_names, name);

    /// <summary>The name of a layer. Empty if it has none.</summary>
    public static string Name(int index) => (uint)index < 32 ? _names[index] : "";

    /// <summary>The layers with these names. Unknown names are ignored.</summary>
    public static LayerMask Mask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
        {
            int index = Index(name);
            if (index >= 0)
                mask |= 1 << index;
        }
        return new LayerMask(mask);
    }

    /// <summary>True if colliders of these two layers collide.</summary>
    public static bool Meet(int a, int b) => (_collisions[a & 31] >> (b & 31) & 1) != 0;

    internal static void Define(int index, string name) => _names[index] = name;

    internal static void SetMeet(int a, int b, bool meet)
    {
        (_collisions[a], _collisions[b]) = meet
            ? (_collisions[a] | 1u << b, _collisions[b] | 1u << a)
            : (_collisions[a] & ~(1u << b), _collisions[b] & ~(1u << a));
    }

    /// <summary>Leaves only the layer "Default", and lets all layers collide.</summary>
    internal static void Reset()
    {
        Array.Fill(_names, "");
        Array.Fill(_collisions, uint.MaxValue);
        _names[0] = "Default";
    }
}
