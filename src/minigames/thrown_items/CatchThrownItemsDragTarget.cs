/// <summary>The basket of <see cref="CatchThrownItems"/>. The player drags it.</summary>
[Requires(typeof(DraggedBody))]
public class CatchThrownItemsDragTarget : BehaviourBase
{
    /// <summary>Where the player can take hold of the basket.</summary>
    [Authored] private Rect _moverCollider;

    /// <summary>The opening. Things above it are caught.</summary>
    [Authored] private Rect _catcherCollider;

    /// <summary>The parent of the places in the basket. They are filled in the order of their names, again and again.</summary>
    [Authored] private SceneObject _catchPoints;

    /// <summary>How far the basket goes, seen from the middle of the field.</summary>
    public float maxY = 200, minY = -200, maxX = 500;

    private DraggedBody _body = null!;
    private Transform[] _places = [];
    private int _caughtPositionIndex;

    protected override void OnCreate()
    {
        base.OnCreate();
        _body = Get<DraggedBody>()!;
        _places = [.. _catchPoints.Children.OrderBy(static place => place.Name, StringComparer.Ordinal).Select(static place => place.Transform)];
    }

    /// <summary>One step. The game calls it while it is played.</summary>
    /// <param name="pointer">The pointer in the field.</param>
    public void DragTargetUpdate(Vector2 pointer)
    {
        bool isOnGrip = Covers(_moverCollider, SceneObject.Parent!.Transform.ToWorld(new Vector3(pointer, 0)));
        _body.Drag(pointer, isOnGrip, new Vector2(-maxX, minY), new Vector2(maxX, maxY));
    }

    public bool Catches(Vector3 world) => Covers(_catcherCollider, world);

    public Transform GetCaughtPos() => _places[_caughtPositionIndex++ % _places.Length];

    private static bool Covers(Rect area, Vector3 world)
    {
        var local = area.ToLocal(world);
        return area.Area.Contains(new Vector2(local.X, local.Y));
    }
}
