/// <summary>Changes which layers a camera draws.</summary>
public static class CoreCameraExtensions
{
    private const string Reason = "The game sets the layers of cameras in content.";

    /// <summary>
    /// Adds the layers of the mask and leaves the others as they are.
    /// </summary>
    public static void LayerCullingShow(this Camera camera, int mask) => camera.Layers |= mask;
    /// <summary>
    /// Clears only the mask's bits: layers 0111 without 0010 leave 0101.
    /// </summary>
    public static void LayerCullingHide(this Camera camera, int mask) => camera.Layers &= ~mask;
    /// <summary>
    /// Flips each layer of the mask by itself: 0110 with the mask 0011 becomes 0101.
    /// </summary>
    [NotYetUsed(Reason)]
    public static void LayerCullingToggle(this Camera camera, int mask) => camera.Layers = camera.Layers.Bits ^ mask;

    /// <summary>True if the camera draws any layer of the mask. The last layer (31) does not count: its bit makes the number negative.</summary>
    [NotYetUsed(Reason)]
    public static bool LayerCullingIncludes(this Camera camera, int mask) => (camera.Layers.Bits & mask) > 0;

    /// <summary>
    /// Changes nothing if LayerCullingIncludes already gives the wanted answer.
    /// </summary>
    [NotYetUsed(Reason)]
    public static void LayerCullingToggle(this Camera camera, int mask, bool isOn)
    {
        if (camera.LayerCullingIncludes(mask) == isOn)
            return;
        if (isOn)
            camera.LayerCullingShow(mask);
        else
            camera.LayerCullingHide(mask);
    }

    /// <summary>
    /// The overloads with a name build a mask of one bit and call those above: index 3 becomes 8.
    /// C# uses only the low five bits of a shift count, so an index of -1 would shift by 31.
    /// </summary>
    public static void LayerCullingShow(this Camera camera, string layer) => camera.LayerCullingShow(MaskOf(layer));
    public static void LayerCullingHide(this Camera camera, string layer) => camera.LayerCullingHide(MaskOf(layer));
    [NotYetUsed(Reason)]
    public static void LayerCullingToggle(this Camera camera, string layer) => camera.LayerCullingToggle(MaskOf(layer));
    [NotYetUsed(Reason)]
    public static bool LayerCullingIncludes(this Camera camera, string layer) => camera.LayerCullingIncludes(MaskOf(layer));
    [NotYetUsed(Reason)]
    public static void LayerCullingToggle(this Camera camera, string layer, bool isOn) => camera.LayerCullingToggle(MaskOf(layer), isOn);

    /// <summary>An unknown name selects the last layer.</summary>
    private static int MaskOf(string layer) => 1 << Layers.Index(layer);
}
