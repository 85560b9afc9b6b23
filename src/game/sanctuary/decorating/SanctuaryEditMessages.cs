/// <summary>Asks to move or turn an object of the home.</summary>
public class SanctuaryObjectUpdateMessage : Message
{
    /// <param name="inObject">The object to change.</param>
    /// <param name="inRotation">Degrees to turn it about its own axis.</param>
    /// <param name="inHit">Where the pointer meets a surface or another object; null for nowhere.</param>
    /// <param name="inSurface">The surface on which the object is afterwards; null keeps the old one.</param>
    /// <param name="inMove">Moves it to the hit.</param>
    /// <param name="inRotate">Aligns it with the surface and turns it.</param>
    /// <param name="inActiveObject">It is the selected object.</param>
    /// <param name="inUpdateToLastGood">Puts it back where it last fitted.</param>
    public SanctuaryObjectUpdateMessage(SanctuaryObjectBase? inObject, float? inRotation, CastHit? inHit, SanctuarySurface? inSurface,
        bool inMove, bool inRotate, bool inActiveObject, bool inUpdateToLastGood)
    {
        (sanctuaryObject, rotation, surface) = (inObject, inRotation, inSurface);
        (hitPoint, hitNormal) = (inHit?.Point, inHit?.Normal);
        (move, rotate, activeObject, updateToLastGood) = (inMove, inRotate, inActiveObject, inUpdateToLastGood);
    }

    public SanctuaryObjectBase? sanctuaryObject { get; }
    public SanctuarySurface? surface { get; }
    public Vector3? hitPoint { get; }
    public Vector3? hitNormal { get; }
    public bool move { get; }
    public bool rotate { get; }
    public float? rotation { get; }
    public bool activeObject { get; }
    public bool updateToLastGood { get; }
}

/// <summary>The player has selected an object of the home, or nothing.</summary>
public class SanctuaryObjectSelectedMessage(SanctuaryObjectBase? inObject) : Message
{
    public SanctuaryObjectBase? sanctuaryObject { get; } = inObject;
}

public class SanctuaryObjectDragStartMessage(SceneObject inObject) : Message
{
    public SceneObject gameObject { get; } = inObject;
}

public class SanctuaryObjectDraggingMessage(SceneObject inObject) : Message
{
    public SceneObject gameObject { get; } = inObject;
}

public class SanctuaryObjectDragEndMessage(SceneObject inObject) : Message
{
    public SceneObject gameObject { get; } = inObject;
}
