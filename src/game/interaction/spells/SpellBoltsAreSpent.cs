/// <summary>Whether the player has thrown all the spell bolts of their ring.</summary>
public sealed class SpellBoltsAreSpent : ConditionTask
{
    public override string Info => "Local Player has no spell bolts left";

    protected override bool OnCheck() =>
        Avatar_Local.instance.OrNull()?.equippableManager.CurrentEquippable is SpellBoltContainer { IsAttached: true, Count: 0 };
}
