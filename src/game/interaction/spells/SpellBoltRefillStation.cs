/// <summary>Gives players a ring of spell bolts, or fills theirs again.</summary>
public class SpellBoltRefillStation : ManagedBehaviour
{
    public SpellBoltContainer SpellboltContainerTemplate;

    [Callable]
    public void OnInteract()
    {
        if (Avatar_Local.instance.OrNull() is not { } player
            || QuestManager.instance.OrFail().SendsToIntroduction(static (title, text) => UI_Window_OkPopup.OpenWindow(title, text)))
            return;
        // If the player's current equippable is already a ring, it is reloaded and the method ends
        // there, so no second ring is made. The type test alone is not enough: a ring that no
        // longer exists is replaced by a fresh copy of the template.
        if (player.equippableManager.CurrentEquippable is SpellBoltContainer container && container.Exists())
        {
            container.Reload();
            return;
        }
        var ring = SpellboltContainerTemplate.SceneObject.Copy(active: true).Get<SpellBoltContainer>()!;
        ring.OnPickup();
        player.equippableManager.RegisterNewEquippable(ring);
    }
}
