/*
 * Yields one pickup at most, which the base class builds when it wakes. Its area is null, so
 * nothing here looks for another place for it.
 */
namespace Prototype;

/// <summary>Puts one ingredient or one sketch into a level, where it stands itself.</summary>
public class SingleSpawn : PickupSpawn
{
    [Authored] private InspirationDetails? _inspirationDetails;
    [Authored] private IngredientDetails? _ingredientDetails;

    public override IEnumerable<Pickup> Pickups
    {
        get
        {
            // With both set, it logs an error and yields nothing. With neither, it yields nothing
            // silently.
            if (_inspirationDetails is not null && _ingredientDetails is not null)
                Dbg.LogError("This will work for a Inspiration or an ingredient, but not both in the same object", this);
            else if (((PickupDetails?)_inspirationDetails ?? _ingredientDetails) is { } what)
                yield return new Pickup(what, null);
        }
    }
}
