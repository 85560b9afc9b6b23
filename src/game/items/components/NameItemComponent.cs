/// <summary>The name that the player gave to the item.</summary>
public class NameItemComponent : SingleStringItemComponentBase
{
    public override string JsonKey => "name";
}
