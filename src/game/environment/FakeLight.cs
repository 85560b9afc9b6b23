/// <summary>A volume of a level that tints the creatures in it.</summary>
public partial class FakeLight : ManagedBehaviour
{
    /// <summary>What multiplies a creature's colours at a place, and what is added to them.</summary>
    public static (Color Multiplied, Color Added) GetColorsForPosition(Vector3 inPosition) => (Color.White, default);
}
