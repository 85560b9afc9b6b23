/// <summary>The layers that code uses, by name: their numbers or their bit masks.</summary>
public static class GetLayer
{
    public static int Actor(bool returnMask = false) => Find("Actor", returnMask);
    public static int Carpet(bool returnMask = false) => Find("Carpet", returnMask);
    public static int Decal(bool returnMask = false) => Find("Decal", returnMask);
    public static int PlayerAndCameraCollision(bool returnMask = false) => Find("PlayerAndCameraCollision", returnMask);
    public static int PlayerCollision(bool returnMask = false) => Find("PlayerCollision", returnMask);
    public static int Water(bool returnMask = false) => Find("Water", returnMask);

    /// <summary>
    /// The result is either a layer's number or its bit mask, both plain ints, so the compiler
    /// can't catch a mix-up.
    /// </summary>
    private static int Find(string name, bool returnMask) => returnMask ? Layers.Mask(name) : Layers.Index(name);

    /// <summary>
    /// Takes layer numbers, not masks, because it shifts 1 by each: 3 and 5 give 8 | 32 = 40.
    /// Without ids the mask is 0, and a repeated id changes nothing.
    /// </summary>
    public static int CombinedLayerMask(params int[] ids)
    {
        int mask = 0;
        foreach (int id in ids)
            mask |= 1 << id;
        return mask;
    }
}
