/// <summary>Whether the player's creature wears wings.</summary>
public sealed class LocalPlayerHasWings : ConditionTask
{
    protected override bool OnCheck() => UserManager.Me?.HasWings(inNeedsToBeEquipped: true) == true;
}
