/// <summary>Scatters what players can pick up over an area. It lies somewhere else each time that the level starts.</summary>
public class GroupSpawn : ManagedBehaviour
{
    public enum EShape { SPHERE = 0, RECTANGLE = 1 }

    /// <summary>If an area has no room, its things stay where the level has put them.</summary>
    private const int MostTries = 300;

    /// <summary>How far above the ground the search begins.</summary>
    private const float SearchHeight = 20;

    /// <summary>The things to scatter. The server knows each of them, so the level must always hold the same ones.</summary>
    [Authored] private List<Transform> _pickups = [];
    public float minSpacing = 1;
    public float offsetY;
    public EShape shape;
    public float spawnAreaSphere = 1;
    public Vector3 spawnAreaRectangle = Vector3.One;
    public LayerMask groundLayermask = LayerMask.All;

    private readonly List<Vector3> _usedPositions = [];

    protected override void MStart()
    {
        base.MStart();
        StartRoutine(Spawn());
    }

    private IEnumerator Spawn()
    {
        int tries = 0;
        foreach (var pickup in _pickups)
        {
            Vector3? found = null;
            while (found is null && tries++ < MostTries)
            {
                found = FindPlace();
                yield return null;
            }
            if (found is { } place && pickup.Exists())
                pickup.Position = place + new Vector3(0, offsetY, 0);
        }
    }

    /// <summary>A random point on the terrain. Null if something else is there.</summary>
    private Vector3? FindPlace()
    {
        var offset = shape == EShape.SPHERE ? Rng.InUnitSphere() * spawnAreaSphere
            : new Vector3(Rng.Range(-0.5f, 0.5f) * spawnAreaRectangle.X, 0, Rng.Range(-0.5f, 0.5f) * spawnAreaRectangle.Z);
        var place = Transform.Position + offset;
        var ray = new Ray(place with { Y = place.Y + SearchHeight }, -Vector3.UnitY);
        if (!IsValidPosition(place) || !Physics.Cast(ray, out var hit, 2 * SearchHeight, groundLayermask, TriggerRule.Ignore)
            || !SurfaceProbe.TerrainOf(hit.Collider).Exists())
            return null;
        _usedPositions.Add(place with { Y = 0 });
        return hit.Point;
    }

    private bool IsValidPosition(Vector3 place) => _usedPositions.TrueForAll(used => Vector3.Distance(used, place with { Y = 0 }) > minSpacing);
}
