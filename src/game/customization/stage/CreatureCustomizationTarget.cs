/// <summary>A look that is being edited: all changes go into a copy, until it is saved.</summary>
public class CreatureCustomizationTarget(Item inItem)
{
    public Item Item { get; } = inItem;
    public AvatarLookItemComponent Look { get; } = inItem.GetComponent<AvatarLookItemComponent>()!;
    public ActorInfo ClonedInfo { get; } = inItem.GetComponent<AvatarLookItemComponent>()!.info.Clone<ActorInfo>();

    /// <summary>The creature that shows the copy.</summary>
    public ActorBase? actor;
}
