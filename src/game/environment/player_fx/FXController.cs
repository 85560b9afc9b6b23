public enum FXType { NONE = 0, SWIRL = 1 }

/// <summary>Attaches effects to objects, one at a time to each. When a level begins, the player's creature gets a swirl.</summary>
public class FXController : Behaviour
{
    [Authored]
    public class FXInfo
    {
        public FXType type;
        public FXObject prefab;
    }

    /// <summary>The first entry of a type is used.</summary>
    [Authored] private FXInfo[] fxList = [];

    private readonly Dictionary<Transform, FXInfo> _fxDictionay = [];

    protected override void OnStart() => StartRoutine(SpawnFXToPlayer());

    /// <summary>Replaces the effect on an object, unless it is of this type already.</summary>
    public void SetFXToObject(FXType type, Transform target)
    {
        if (_fxDictionay.TryGetValue(target, out var present))
        {
            if (present.type == type)
                return;
            target.SceneObject.GetInChildren<FXObject>().OrNull()?.SceneObject.Destroy();
            _fxDictionay.Remove(target);
        }
        if (Array.Find(fxList, entry => entry.type == type) is { } info)
            SpawnFXObject(info, target);
    }

    public void SpawnFXObject(FXInfo info, Transform target)
    {
        var made = info.prefab.SceneObject.Copy(target.SceneObject, active: true);
        (made.Transform.LocalPosition, made.Transform.LocalRotation, made.Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        _fxDictionay[target] = info;
    }

    public IEnumerator SpawnFXToPlayer()
    {
        while (!Avatar_Local.instance.Exists())
            yield return null;
        SetFXToObject(FXType.SWIRL, Avatar_Local.instance.Transform);
    }
}
