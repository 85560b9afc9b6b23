namespace Tamsel.Engine;

/// <summary>Lets the pointer find colliders that a camera shows. Their objects get the same events as interface elements.</summary>
[Requires(typeof(Camera))]
public sealed class ColliderTargets : Behaviour
{
    [Authored] private LayerMask _layers = LayerMask.All;

    private static readonly CastHit[] _found = new CastHit[20];

    public LayerMask Layers
    {
        get => _layers;
        set => _layers = value;
    }

    /// <summary>Appends the colliders under the point, nearest first.</summary>
    internal void AddHits(Camera camera, Ray ray, List<PointerHit> into)
    {
        int count = Physics.CastAll(ray, _found, camera.Far - camera.Near, _layers & camera.Layers);
        int start = into.Count;
        for (int i = 0; i < count; i++)
        {
            var hit = new PointerHit(_found[i].SceneObject, _found[i].Point, _found[i].Distance, camera);
            int at = into.Count;
            while (at > start && into[at - 1].Distance > hit.Distance)
                at--;
            into.Insert(at, hit);
        }
        Array.Clear(_found, 0, count);
    }
}
