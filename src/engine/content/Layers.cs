namespace Tamsel.Engine;

/// <summary>The 32 layers by name, and which of them meet in physics. The project file of the content lists them.</summary>
public static class Layers
{
    private static readonly string[] _names = new string[32];
    private static readonly uint[] _meets = new uint[32];

    static Layers() => Reset();

    /// <summary>The layer's number; -1 if there is none of that name.</summary>
    public static int Index(string name) => string.IsNullOrEmpty(name) ? -1 : Array.IndexOf(_names, name);

    /// <summary>The name of a layer; empty if it has none.</summary>
    public static string Name(int index) => (uint)index < 32 ? _names[index] : "";

    /// <summary>All layers of these names; unknown ones add nothing.</summary>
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

    /// <summary>Whether bodies of these two layers touch.</summary>
    public static bool Meet(int a, int b) => (_meets[a & 31] >> (b & 31) & 1) != 0;

    /// <summary>The layers whose bodies a layer touches.</summary>
    public static LayerMask MetBy(int layer) => new((int)_meets[layer & 31]);

    internal static void Define(int index, string name) => _names[index] = name;

    internal static void SetMeet(int a, int b, bool meet)
    {
        (_meets[a], _meets[b]) = meet
            ? (_meets[a] | 1u << b, _meets[b] | 1u << a)
            : (_meets[a] & ~(1u << b), _meets[b] & ~(1u << a));
    }

    /// <summary>Only "Default", and everything meets.</summary>
    internal static void Reset()
    {
        Array.Fill(_names, "");
        Array.Fill(_meets, uint.MaxValue);
        _names[0] = "Default";
    }
}
