// Keeps the player's creature inside the home and out of the furniture, whatever the owner changes.
public partial class SanctuaryController
{
    private const float SafeFadeSeconds = 0.25f;

    /// <summary>At least so many seconds pass between the start of the fade and the move.</summary>
    private const float SafeFadeWait = 0.5f;

    private const float SecondsBetweenLooks = 0.2f;

    private const float BodyRadius = 0.3f;

    /// <summary>If furniture stands on a safe spot, the game looks for a free place in such steps, up to this distance. In metres.</summary>
    private const float ArrivalStep = 0.6f, FarthestArrival = 2.5f;

    /// <summary>
    /// Where a free place is looked for, the best direction first: in degrees from ahead. Behind the player may be the door. Straight
    /// ahead, somebody who stands at the first place would hide the player from the camera.
    /// </summary>
    private static readonly float[] _arrivalSides = [45, -45, 0, 90, -90];

    private bool _teleporting;

    /// <summary>Each client does this for its own player: owners don't see their guests while they decorate.</summary>
    private IEnumerator KeepPlayerSafe()
    {
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
            if (_teleport is not { IsRunning: true } && Avatar_Local.instance.OrNull()?.Transform.Position is { } place && !IsSafe(place))
                TeleportToSafeArea(FindRoom(place), inFade: !SanctuaryManager.mySanctuary);
        }
    }

    /// <summary>Whether a creature at this place has neither fallen out of the house nor is inside furniture.</summary>
    private bool IsSafe(Vector3 place) => FindRoom(place).OrNull()?.Holds(place) != false && !IsInFurniture(place);

    private bool IsInFurniture(Vector3 place) => sanctuaryObjectsInScene.Exists(placed => placed.Exists() && placed.Covers(place));

    /// <summary>The room around a place. Null outside.</summary>
    private SanctuaryIndoorRoom? FindRoom(Vector3 place) =>
        sanctuaryInterior.OrNull()?.indoorRooms.Find(room => room.roomBoxCollider.OrNull()?.Bounds.Contains(place) == true);

    /// <summary>The creature of an owner who has decorated another room comes into that room.</summary>
    private void BringPlayerIntoView()
    {
        if (Avatar_Local.instance.OrNull() is { } player && !ReferenceEquals(FindRoom(player.Transform.Position).OrNull(), currentRoom.OrNull()))
            TeleportToSafeArea(currentRoom, inFade: false);
    }

    /// <summary>Moves the player's creature to a safe spot.</summary>
    /// <param name="inRoom">The room with the spot. Null for the garden.</param>
    /// <param name="inFade">Hides the move behind a black picture.</param>
    public void TeleportToSafeArea(SanctuaryIndoorRoom? inRoom, bool inFade)
    {
        if (!_teleporting && SceneObject.Active && Avatar_Local.instance.OrNull() is { } player
            && FindSafePlace(inRoom, player.Transform.Position) is { } place)
            StartRoutine(GoToSafeArea(place, inFade));
    }

    private IEnumerator GoToSafeArea(Pose place, bool fades)
    {
        _teleporting = true;
        if (fades)
        {
            FadeToBlack(SafeFadeSeconds);
            yield return UI_Window_Blackout.AwaitBlack(SafeFadeWait);
        }
        Avatar_Local.instance.OrNull()?.Teleport(place.Position, place.Rotation);
        yield return null;
        TamselCamera.ForceSnapRecenter();
        if (fades)
            FadeToGame(SafeFadeSeconds);
        _teleporting = false;
    }

    /// <summary>The safe spot with room for a creature that is nearest to a place. Null if furniture stands on all of them.</summary>
    private Pose? FindSafePlace(SanctuaryIndoorRoom? room, Vector3 near)
    {
        foreach (var spot in SafeSpotsOf(room).OrderBy(spot => Vector3.DistanceSquared(spot.Position, near)))
        {
            if (FindFree(spot.Position, spot.Rotation) is { } place)
                return new Pose(place, spot.Rotation);
        }
        return null;
    }

    /// <summary>The safe spots of a room, and those of the garden far above it. Nobody can be in a locked room.</summary>
    private List<Transform> SafeSpotsOf(SanctuaryIndoorRoom? room)
    {
        List<Transform> spots = [safeSpawnExterior.Transform, safeSpawnHouseEntrance.Transform];
        AddSpawns(spots, [.. exteriorSafeSpawnObject.OrNull()?.SceneObject.Children.Select(static place => place.Transform) ?? []]);
        if (!room.Exists())
            return spots;
        AddSpawns(spots, room.locked ? [] : room.GetSafeSpawns());
        AddSpawns(spots, safeSpawnInterior.OrNull()?.Transform);
        return spots;
    }

    /// <summary>
    /// The place itself, or the nearest one ahead or to the sides, without furniture and if possible without another player. Null if there is none.
    /// </summary>
    private Vector3? FindFree(Vector3 place, Quaternion rotation) => PlacesFrom(place, rotation).Where(HasSpace)
        .OrderByDescending(Avatar_Local.IsFree).Select(static spot => (Vector3?)spot).FirstOrDefault();

    private static IEnumerable<Vector3> PlacesFrom(Vector3 place, Quaternion rotation)
    {
        yield return place;
        for (float distance = ArrivalStep; distance < FarthestArrival; distance += ArrivalStep)
        {
            foreach (float side in _arrivalSides)
            {
                var spot = place + Vector3.Transform(Vector3.UnitZ, rotation * Rotations.FromAngles(0, side, 0)) * distance;
                if (ActorGround.FindBelow(spot, out var ground) && MathF.Abs(ground.Y - place.Y) < ActorStride.BodyHeight / 2)
                    yield return ground;
            }
        }
    }

    private bool HasSpace(Vector3 ground) => !IsInFurniture(ground) && !Physics.Overlaps(
        Probe.Capsule(ground + Vector3.UnitY * 0.5f, ground + Vector3.UnitY * 0.9f, BodyRadius), ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore);
}
