/// <summary>Whether the player's creature carries something of a class, such as a spear.</summary>
public sealed class LocalPlayerHolds : ConditionTask
{
    /// <summary>The name of the class.</summary>
    public string thing = "";

    public override string Info => $"Local Player holds a {thing}";

    protected override bool OnCheck()
    {
        var held = Avatar_Local.instance.OrNull()?.equippableManager.CurrentEquippable;
        // A spear stays registered after it has gone back to its rack.
        return held is not QuestSpear { UnderPlayerControl: false } && held?.GetType().Name == thing;
    }
}
