/// <summary>The basket of <see cref="CatchThrownItems"/>. The player drags it.</summary>
public class CatchThrownItemsDragTarget : BehaviourBase
{
    /// <summary>The part of the way to the pointer that the basket goes in each step.</summary>
    private const float Pull = 0.35f;

    /// <summary>Where the player can take hold of the basket.</summary>
    [Authored] private Rect _moverCollider;

    /// <summary>The opening. Things above it are caught.</summary>
    [Authored] private Rect _catcherCollider;

    /// <summary>The parent of the places in the basket. They are filled in turn, again and again.</summary>
    [Authored] private SceneObject _catchPoints;

    /// <summary>How far the basket goes, seen from the middle of the field.</summary>
    public float maxY = 200, minY = -200, maxX = 500;

    private Vector2 _grabPoint, _target;
    private int _caughtPositionIndex;
    private bool _moverSelected, _wasHeld;

    /// <summary>One step. The game calls it while it is played.</summary>
    /// <param name="pointer">The pointer in the field.</param>
    public void DragTargetUpdate(Vector2 pointer)
    {
        var place = new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        bool isHeld = Mouse.IsHeld(MouseButton.Left);
        if (isHeld && !_wasHeld && Covers(_moverCollider, Transform.ToWorld(new Vector3(pointer - place, 0))))
            (_moverSelected, _grabPoint) = (true, pointer - place);
        _moverSelected &= isHeld;
        _wasHeld = isHeld;
        if (_moverSelected)
            _target = Vector2.Clamp(pointer - _grabPoint, new Vector2(-maxX, minY), new Vector2(maxX, maxY));
        else
            _target = place;
        Transform.LocalPosition = new Vector3(Vector2.Lerp(place, _target, Pull), 0);
    }

    public bool Catches(Vector3 world) => Covers(_catcherCollider, world);

    public Transform GetCaughtPos() => _catchPoints[_caughtPositionIndex++ % _catchPoints.ChildCount].Transform;

    private static bool Covers(Rect area, Vector3 world)
    {
        var local = area.ToLocal(world);
        return area.Area.Contains(new Vector2(local.X, local.Y));
    }
}
