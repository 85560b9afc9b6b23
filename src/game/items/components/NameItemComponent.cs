/// <summary>The name that the player gave it.</summary>
public class NameItemComponent : SingleStringItemComponentBase
{
    public override string JsonKey => "name";
}
