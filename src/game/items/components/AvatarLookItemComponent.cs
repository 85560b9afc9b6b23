/// <summary>A look that the player's creature can take.</summary>
public partial class AvatarLookItemComponent : InfoItemComponent<ActorInfo>
{
    public enum Gender { Male = 0, Female = 1, Neutral = 2 }

    public Gender gender;

    public bool IsPrimaryLook => item.HasComponent<PrimaryLookItemComponent>();

    /// <summary>Kept by the item's own component; without one there is nothing to name.</summary>
    public string? Name
    {
        get => item.GetComponent<NameItemComponent>()?.value;
        set => item.GetComponent<NameItemComponent>()?.value = value ?? "";
    }

    public bool IsEmpty => string.IsNullOrEmpty(Name);
}
