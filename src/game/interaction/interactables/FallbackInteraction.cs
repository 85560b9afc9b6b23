/// <summary>An action for the interact key while there is no interactable near the player.</summary>
/// <param name="imageDefId">The picture for the button on the HUD.</param>
public class FallbackInteraction(Action? action, string imageDefId)
{
    public readonly Action? action = action;
    public readonly string imageDefId = imageDefId;
}
