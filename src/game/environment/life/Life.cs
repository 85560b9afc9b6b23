/// <summary>Puts birds, squirrels and other decorations into the trees of the land. They are shown only near the player.</summary>
public class Life : ManagedBehaviour
{
    private const float ShownWithin = 100;

    /// <summary>What belongs into some kinds of trees.</summary>
    [Authored]
    public class TreeInfo
    {
        public List<int> terrainTreeIndexes = [];
        public ObjectInfo[] objectInfos = [];
    }

    [Authored]
    public class ObjectInfo
    {
        public SceneObject template;

        /// <summary>The offset from the foot of the tree. It doesn't turn with the tree; what stands inside the template does.</summary>
        public Vector3 position;

        /// <summary>Added to the template's own angles.</summary>
        public Vector3 rotation;
    }

    public TreeInfo[] treeInfos = [];

    protected override void MStart()
    {
        base.MStart();
        if (treeInfos.Length == 0 || !Terrain.Active.Exists())
            return;
        foreach (var tree in Terrain.Active.Trees.ToArray())
        {
            foreach (var info in treeInfos)
            {
                if (!info.terrainTreeIndexes.Contains(tree.Kind))
                    continue;
                foreach (var decoration in info.objectInfos)
                    Place(decoration, tree.Transform);
            }
        }
    }

    private void Place(ObjectInfo info, Transform tree)
    {
        var own = info.template.Transform.LocalAngles;
        var holder = new SceneObject("EnableInRangeToLocalActor TreeFx", SceneObject);
        holder.Transform.Position = tree.Position + info.position;
        holder.Transform.Rotation = Rotations.FromAngles(own + info.rotation + new Vector3(0, tree.Angles.Y, 0));
        // Large trees have their branches higher up.
        holder.Transform.LocalScale = tree.WorldScale;
        var made = info.template.Copy(holder);
        made.Transform.LocalPosition = Vector3.Zero;
        made.Transform.LocalRotation = Quaternion.Identity;
        EnableInRangeToLocalActor.Setup(holder, made, ShownWithin, inDisableOffScreen: true);
    }
}
