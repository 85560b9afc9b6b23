/// <summary>A look that the player edits. Changes are made to a copy until the player saves it.</summary>
public class CreatureCustomizationTarget(Item inItem)
{
    public Item Item { get; } = inItem;
    public AvatarLookItemComponent Look { get; } = inItem.GetComponent<AvatarLookItemComponent>()!;
    public ActorInfo ClonedInfo { get; } = inItem.GetComponent<AvatarLookItemComponent>()!.info.Clone<ActorInfo>();

    /// <summary>The creature on the stage. It shows the copy.</summary>
    public ActorBase? actor;
}
