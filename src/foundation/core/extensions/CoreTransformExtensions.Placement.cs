// Place, layer and marks.
public static partial class CoreTransformExtensions
{
    private const string EffectNode = "FX";

    public static void ResetToZero(this Transform node) => node.ResetLocal();
    public static void Clear(this Transform node) => node.ResetLocal();

    public static void SetParentAndResetToZero(this Transform node, Transform parent)
    {
        node.SceneObject.SetParent(parent.SceneObject);
        node.ResetToZero();
    }

    /// <summary>Puts it below an element of the interface, on that element's layer.</summary>
    public static void SetParentUI(this Transform node, Transform parent)
    {
        node.SceneObject.SetParent(parent.SceneObject);
        node.SceneObject.SetLayerRecursively(parent.SceneObject.Layer);
        node.ResetToZero();
    }

    /// <summary>Degrees from 0 to 360 on the x-y plane: 0 with the other point straight above, 90 to the left.</summary>
    public static float AngleTo(this Transform node, Transform other) => node.AngleTo(other.Position);

    public static float AngleTo(this Transform node, Vector3 position)
    {
        var way = node.Position - position;
        return (MathF.Atan2(way.Y, way.X) * Maths.ToDegrees + 360 + 90) % 360;
    }

    /// <summary>For the node and everything below; a layer that there is not changes nothing.</summary>
    public static void SetLayer(this Transform node, int layer)
    {
        if (layer is >= 0 and < 32)
            node.SceneObject.SetLayerRecursively(layer);
    }

    /// <summary>Marks everything that stays where it is. What has a body moves, and all below it with it.</summary>
    public static void SetStatic(this Transform node, bool isStatic)
    {
        if (!isStatic)
            return;
        if (!node.Get<RigidBody>().Exists())
            node.SceneObject.IsStatic = true;
        foreach (var child in node.SceneObject.Children)
        {
            if (!child.Get<RigidBody>().Exists())
                child.Transform.SetStatic(true);
        }
    }

    /// <summary>Switches the nodes named "FX", but none inside another.</summary>
    public static void SetActiveFXRecursively(this Transform node, bool active)
    {
        if (node.Name == EffectNode)
        {
            node.SceneObject.SetActive(active);
            return;
        }
        foreach (var child in node.SceneObject.Children)
            child.Transform.SetActiveFXRecursively(active);
    }
}
