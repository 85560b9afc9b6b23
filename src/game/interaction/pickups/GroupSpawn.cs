namespace Prototype;

/// <summary>Scatters ingredients and sketches over an area. They lie somewhere else each time that the level starts.</summary>
public class GroupSpawn : PickupSpawn
{
    public enum EShape { SPHERE = 0, RECTANGLE = 1 }

    /// <summary>A thing for which no place is found so often is left out.</summary>
    private const int MostTries = 100;

    /// <summary>How far above the area the search for the ground begins.</summary>
    private const float SearchHeight = 20;

    [Authored] private List<IngredientDetails> _ingredientDetails = [];
    [Authored] private List<InspirationDetails> _inspirationDetails = [];

    private readonly List<Vector3> _usedPositions = [];

    public override IEnumerable<Pickup> Pickups => _ingredientDetails.Select(static one => new Pickup(one, one.details))
        .Concat(_inspirationDetails.Select(static one => new Pickup(one, one.details)))
        .SelectMany(static one => Enumerable.Repeat(one, one.Area!.enabled ? one.Area.amountToSpawn : 0));

    protected override void MStart()
    {
        base.MStart();
        _usedPositions.AddRange((Terrain.Active.OrNull()?.Trees ?? []).Select(static tree => tree.Transform.Position with { Y = 0 }));
        StartRoutine(Spawn());
    }

    private IEnumerator Spawn()
    {
        foreach (var (made, (_, area)) in Made.Zip(Pickups))
        {
            Vector3? found = null;
            for (int tries = 0; found is null && tries < MostTries; tries++)
            {
                found = FindPlace(area!);
                yield return null;
            }
            if (found is { } place)
                made.OrNull()?.Transform.Position = place;
            else
            {
                Dbg.LogWarning($"There is no room for {made.Name}. Make the area larger, or let fewer things lie there.", this);
                made.Destroy();
            }
        }
    }

    /// <summary>A random point on the ground. Null if something else is there.</summary>
    private Vector3? FindPlace(SharedDetails area)
    {
        var size = area.spawnAreaRectangle;
        var place = Transform.Position + area.spawnAreaOffset + (area.shape == EShape.SPHERE ? Rng.InUnitSphere() * area.spawnAreaSphere
            : new Vector3(Rng.Range(-size.X, size.X) / 2, 0, Rng.Range(-size.Z, size.Z) / 2));
        var ray = new Ray(place with { Y = place.Y + SearchHeight }, -Vector3.UnitY);
        if (!IsValidPosition(area, place) || !Physics.Cast(ray, out var hit, 2 * SearchHeight, area.groundLayermask, TriggerRule.Ignore)
            || area.checkForTerrain && !SurfaceProbe.TerrainOf(hit.Collider).Exists())
            return null;
        _usedPositions.Add(place with { Y = 0 });
        return hit.Point + area.offsetY * Vector3.UnitY;
    }

    private bool IsValidPosition(SharedDetails area, Vector3 place) =>
        _usedPositions.TrueForAll(used => Vector3.Distance(used, place with { Y = 0 }) > area.minSpacing);

    /// <summary>How many things there are, and where they can lie.</summary>
    [Authored]
    public record SharedDetails
    {
        public bool enabled = true;
        public int amountToSpawn = 10;
        public float minSpacing = 1;
        public float offsetY = 0.5f;

        /// <summary>They lie only on the ground of the land, not on what stands there.</summary>
        public bool checkForTerrain;
        public LayerMask groundLayermask = LayerMask.All;
        public Vector3 spawnAreaOffset;
        public float spawnAreaSphere = 1;
        public Vector3 spawnAreaRectangle = Vector3.One;
        public EShape shape;

        /// <summary>How far from the spawner they can lie, in metres.</summary>
        public float Reach => (spawnAreaOffset with { Y = 0 }).Length()
            + (shape == EShape.SPHERE ? spawnAreaSphere : (spawnAreaRectangle with { Y = 0 }).Length() / 2);
    }

    [Authored]
    public record IngredientDetails : Prototype.IngredientDetails
    {
        public SharedDetails details = new();
    }

    [Authored]
    public record InspirationDetails : Prototype.InspirationDetails
    {
        public SharedDetails details = new();
    }
}
