/// <summary>Whether the player's creature carries something of a class, such as a spear.</summary>
public sealed class LocalPlayerHolds : ConditionTask
{
    /// <summary>The name of the class.</summary>
    public string thing = "";

    public override string Info => $"Local Player holds a {thing}";

    protected override bool OnCheck() => Avatar_Local.instance.OrNull()?.equippableManager.CurrentEquippable?.GetType().Name == thing;
}
