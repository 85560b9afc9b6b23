/// <summary>What the interact key does while nothing is near.</summary>
/// <param name="imageDefId">The picture of it on the HUD.</param>
public class FallbackInteraction(Action? action, string imageDefId)
{
    public readonly Action? action = action;
    public readonly string imageDefId = imageDefId;
}
