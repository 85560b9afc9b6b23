// Changes the position, layer and state of nodes.
public static partial class CoreTransformExtensions
{
    private const string EffectNode = "FX";

    public static void ResetToZero(this Transform node) => node.ResetLocal();
    [NotYetUsed(Reason)]
    public static void Clear(this Transform node) => node.ResetLocal();

    public static void SetParentAndResetToZero(this Transform node, Transform parent)
    {
        node.SceneObject.SetParent(parent.SceneObject);
        node.ResetToZero();
    }

    /// <summary>Moves a node below an element of the interface, and to the layer of that element.</summary>
    [NotYetUsed(Reason)]
    public static void SetParentUI(this Transform node, Transform parent)
    {
        node.SceneObject.SetParent(parent.SceneObject);
        node.SceneObject.SetLayerRecursively(parent.SceneObject.Layer);
        node.ResetToZero();
    }

    /// <summary>The direction to another node in the x-y plane, from 0 to 360 degrees: 0 is straight up, 90 to the left.</summary>
    [NotYetUsed(Reason)]
    public static float AngleTo(this Transform node, Transform other) => node.AngleTo(other.Position);

    [NotYetUsed(Reason)]
    public static float AngleTo(this Transform node, Vector3 position)
    {
        var difference = node.Position - position;
        return (MathF.Atan2(difference.Y, difference.X) * Maths.ToDegrees + 360 + 90) % 360;
    }

    /// <summary>Sets the layer of the node and everything below it. A layer that does not exist is ignored.</summary>
    public static void SetLayer(this Transform node, int layer)
    {
        if (layer is >= 0 and < 32)
            node.SceneObject.SetLayerRecursively(layer);
    }

    /// <summary>
    /// Marks a node and everything below it as static. Children with a rigid body can move: they are left out, with
    /// everything below them.
    /// </summary>
    [NotYetUsed(Reason)]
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

    /// <summary>Activates or deactivates the nodes named "FX". Nodes inside such a node are left alone.</summary>
    [NotYetUsed(Reason)]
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

    /// <summary>Lets all particle effects on the node and below it emit, or stops them.</summary>
    [NotYetUsed(Reason)]
    public static void SetRecursiveEmission(this Transform node, bool enabled)
    {
        foreach (var effect in node.SceneObject.GetAllInChildren<ParticleEffect>(inactive: true))
            effect.SetEmissionEnabled(enabled);
    }
}
