/// <summary>Opens the map of all lands.</summary>
public class InteractableWorldMap : Interactable
{
    public override void Interact() => UI_Window_QuickTravel.OpenWindow();
}
