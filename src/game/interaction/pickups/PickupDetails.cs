using EActorType = NetworkedObjectInfo.EActorType;

namespace Prototype;

/// <summary>What a <see cref="PickupSpawn"/> puts into a level.</summary>
[Authored]
public abstract record PickupDetails
{
    /// <summary>What players get for picking it up.</summary>
    [ChartDef("CraftableItem", Needs = typeof(ItemDefComponent))] public string defId = "";

    public abstract EActorType ActorType { get; }

    /// <summary>The definition of how players pick it up.</summary>
    public abstract string Use { get; }

    /// <returns>An inactive copy of the template.</returns>
    internal abstract SceneObject Make(SceneObject parent);
}

[Authored]
public record IngredientDetails : PickupDetails
{
    /// <summary>The model of the ingredient.</summary>
    public SceneObject look;

    /// <summary>The definition of a small game that sometimes begins when a player has picked it up. Empty for none.</summary>
    [ChartDef("BundleID", Needs = typeof(QuickGameDefComponent))] public string quickGame = "";

    /// <summary>
    /// The definition of how players pick it up. If that names a harvest point, it says how much they get, and when the ingredient is back. Otherwise
    /// they get one piece.
    /// </summary>
    [ChartDef("Interactable", Needs = typeof(InteractableDefComponent))] public string take = InteractableDefDefines.TAKE_INGREDIENT;

    public override EActorType ActorType => EActorType.harvestItem;
    public override string Use => take;

    internal override SceneObject Make(SceneObject parent)
    {
        var made = CraftIngredient.Get()!.Copy(parent, active: false);
        made.Get<CraftIngredient>()!.Setup(defId, quickGame);
        made.Get<CraftIngredient>()!.interactableDefId = take;
        look.Copy(made, active: true);
        return made;
    }
}

[Authored]
public record InspirationDetails : PickupDetails
{
    public override EActorType ActorType => EActorType.npcQuestItem;
    public override string Use => InteractableDefDefines.TAKE_SKETCH;

    internal override SceneObject Make(SceneObject parent)
    {
        var made = CraftInspiration.Get()!.Copy(parent, active: false);
        made.Get<CraftInspiration>()!.Setup(defId);
        return made;
    }
}
