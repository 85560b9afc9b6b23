// Small components that tie a thing to something that moves.

/// <summary>Follows another object at a distance, without turning with it.</summary>
public class Attach : BehaviourBase
{
    public Transform? attachToTransform;
    public Vector3 offset;

    protected override void OnUpdate()
    {
        if (attachToTransform.Exists())
            Transform.Position = attachToTransform.Position + offset;
    }
}

/// <summary>Puts its object below the player's camera as soon as there is one. It ends with the land that it belongs to.</summary>
public class AttachToCamera : ManagedBehaviour
{
    protected override void MOnEnable()
    {
        base.MOnEnable();
        StartRoutine(WaitForCamera());
    }

    private IEnumerator WaitForCamera()
    {
        while (!PlayerCamera.instance.Exists() || !PlayerCamera.instance.CachedCamera.Exists())
            yield return null;
        var camera = PlayerCamera.instance.CachedCamera.SceneObject;
        if (SceneObject.Parent == camera)
            yield break;
        EndsWithScene.Tie(SceneObject);
        SceneObject.SetParent(camera, keepWorld: false);
    }
}

/// <summary>Puts its object below the player's creature as soon as there is one. It ends with the land that it belongs to.</summary>
public class AttachToPlayer : ManagedBehaviour
{
    protected override void MOnEnable()
    {
        base.MOnEnable();
        StartRoutine(WaitForPlayer());
    }

    private IEnumerator WaitForPlayer()
    {
        while (!Avatar_Local.instance.Exists())
            yield return null;
        var player = Avatar_Local.instance.SceneObject;
        if (SceneObject.Parent != player)
        {
            EndsWithScene.Tie(SceneObject);
            SceneObject.SetParent(player);
        }
        Transform.LocalPosition = Vector3.Zero;
    }
}

/// <summary>Destroys its object together with a scene, although the object has moved to another one.</summary>
public class EndsWithScene : BehaviourBase
{
    private Scene? _scene;

    internal static void Tie(SceneObject tied) => tied.GetOrAdd<EndsWithScene>()._scene ??= tied.Scene;

    protected override void OnCreate() => Scenes.SceneUnloaded += End;
    protected override void OnDestroy() => Scenes.SceneUnloaded -= End;

    private void End(Scene scene)
    {
        if (scene == _scene)
            SceneObject.Destroy();
    }
}

/// <summary>Hangs its object on a node of a creature.</summary>
public class AttachToNPC : ManagedBehaviour
{
    public Transform? parentTransform;

    /// <summary>The name of the node contains this text.</summary>
    public string attachName = "";
    public Vector3 positionOffset;
    public Vector3 rotationOffset;
    private Transform? foundTransform;

    public void FindAttachTransform() => foundTransform = parentTransform.FindChildByName(attachName);

    [Callable]
    public void Attach()
    {
        FindAttachTransform();
        if (!foundTransform.Exists())
            return;
        SceneObject.SetParent(foundTransform.SceneObject);
        Transform.LocalPosition = positionOffset;
        Transform.LocalAngles = rotationOffset;
    }
}

/// <summary>Keeps its object on a leash.</summary>
public class TransformDistanceContraint : BehaviourBase
{
    public Transform? target;

    /// <summary>The length of the leash.</summary>
    public float distance;

    protected override void OnUpdate()
    {
        if (!target.Exists())
            return;
        var away = Transform.Position - target.Position;
        if (away.LengthSquared() > distance * distance)
            Transform.Position = target.Position + away.Normalized() * distance;
    }
}
