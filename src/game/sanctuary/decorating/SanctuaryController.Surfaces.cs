// Translates between places in the world and places on a surface, as the server stores them.
public partial class SanctuaryController
{
    /// <summary>The index of places that lie on no surface. They are stored as they are in the world.</summary>
    private const int NoSurface = -1;

    /// <summary>Whether a surface with this normal is level enough to stand on.</summary>
    [NotYetUsed("Use SanctuaryManager.IsWall.")]
    public static bool IsOnGround(Vector3 inNormal) => !SanctuaryManager.IsWall(inNormal);

    /// <summary>The number of a surface; -1 if the home doesn't have it.</summary>
    public int GetSurfaceIndex(SanctuarySurface? inSurface)
    {
        foreach (var surface in data.sanctuarySurfaces)
        {
            if (surface.Exists() && ReferenceEquals(surface, inSurface))
                return surface.GetIndex();
        }
        return NoSurface;
    }

    public int GetSurfaceIndex(SanctuaryObjectBase inObject) => GetSurfaceIndex(inObject.onSurface);

    /// <summary>The surface with a number. If there is none, the first one.</summary>
    public SanctuarySurface? GetSanctuarySurface(int inIndex) => Find(inIndex).OrNull() ?? Find(0);

    private SanctuarySurface? Find(int index) => data.sanctuarySurfaces.Find(surface => surface.Exists() && surface.GetIndex() == index);

    /// <summary>What the stored place of an object is relative to: the room of a covering, the surface of anything else.</summary>
    private Transform? BaseOf(SanctuaryObjectBase it, int index) =>
        it.isRoomMaterial ? GetRoomIndex(index).OrNull()?.Transform : GetSanctuarySurface(index).OrNull()?.Transform;

    public Vector3 GetWorldPosition(SanctuaryObjectBase inObject, int inIndex, Vector3 inLocalPosition)
    {
        if (inIndex == NoSurface && !inObject.isRoomMaterial)
            return inLocalPosition;
        return BaseOf(inObject, inIndex).OrNull()?.ToWorld(inLocalPosition) ?? Vector3.Zero;
    }

    [NotYetUsed("Objects know their place on their surface.")]
    public Vector3 GetLocalPosition(SanctuaryObjectBase inObject, int inIndex, Vector3 inWorldPosition)
    {
        if (inIndex == NoSurface && !inObject.isRoomMaterial)
            return inWorldPosition;
        return BaseOf(inObject, inIndex).OrNull()?.ToLocal(inWorldPosition) ?? Vector3.Zero;
    }

    /// <summary>Puts an object where the server has stored it.</summary>
    public void SetPositionAndRotation(SanctuaryObjectBase inObject, int inIndex, Vector3 inLocalPosition, Quaternion inRotation)
    {
        inObject.MovePosition(GetWorldPosition(inObject, inIndex, inLocalPosition));
        inObject.MoveRotation(inRotation);
    }

    /// <summary>Replaces the list of surfaces.</summary>
    [NotYetUsed("Building the rooms fills the list of surfaces.")]
    public void AddSurfaces(SanctuarySurface[] inSurfaces)
    {
        data.sanctuarySurfaces.Clear();
        data.sanctuarySurfaces.AddRange(inSurfaces);
    }
}
