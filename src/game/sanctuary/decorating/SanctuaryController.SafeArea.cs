// Moves the player's creature away from objects that were put where it stands.
public partial class SanctuaryController
{
    private const float SafeFadeSeconds = 0.25f;

    /// <summary>Seconds between the start of the fade and the move.</summary>
    private const float SafeFadeWait = 0.5f;

    private bool _teleporting;

    /// <param name="inFade">Hides the move behind a black picture.</param>
    /// <param name="inSkipUpdateItens">Moves the creature in any case, without looking for an object that stands on it.</param>
    public void TeleportToSafeArea(bool inFade, bool inSkipUpdateItens)
    {
        if (!_teleporting && SceneObject.Active)
            StartRoutine(GoToSafeArea(inFade, inSkipUpdateItens));
    }

    private IEnumerator GoToSafeArea(bool fades, bool skipsTest)
    {
        _teleporting = true;
        bool mustGo = skipsTest;
        if (!skipsTest)
            yield return ShouldTeleport(answer => mustGo = answer);
        var target = mustGo || !StandsWhereItShould() ? FindSafeSpot() : null;
        if (fades)
        {
            FadeToBlack(SafeFadeSeconds);
            yield return Wait.Seconds(SafeFadeWait);
        }
        if (!skipsTest)
            yield return null;
        if (target.Exists())
            Avatar_Local.instance.OrNull()?.Teleport(FindArrival(target.Position, target.Rotation), target.Rotation);
        yield return null;
        if (target.Exists())
            TamselCamera.ForceSnapRecenter();
        if (fades)
            FadeToGame(SafeFadeSeconds);
        _teleporting = false;
    }

    /// <summary>Whether the creature is in the room that the camera shows, or in no room if the player is outside.</summary>
    private bool StandsWhereItShould()
    {
        if (Avatar_Local.instance.OrNull()?.Transform.Position is not { } place)
            return true;
        return currentRoom.OrNull() is { } room
            ? IsIn(room)
            : sanctuaryInterior.OrNull()?.indoorRooms.Exists(IsIn) != true;

        bool IsIn(SanctuaryIndoorRoom other) => other.roomBoxCollider.OrNull()?.Bounds.Contains(place) == true;
    }

    private Transform? FindSafeSpot() => (isInterior
        ? currentRoom!.GetSafeSpawns().FirstOrDefault().OrNull() ?? safeSpawnInterior.OrNull()?.Transform
        : safeSpawnExterior.OrNull()?.Transform).OrNull();

    /// <summary>Finds out whether an object that was moved stands on the player's creature.</summary>
    public IEnumerator ShouldTeleport(Action<bool> inResult)
    {
        bool answer = false;
        foreach (var update in updateItems.ToArray())
        {
            // Coverings never have a touch collider.
            if (_furniture.Find(update.denItemInvId).OrNull() is not { isRoomMaterial: false } placed)
                continue;
            while (placed.Exists() && placed.touchCollider.OrNull() is { IsOn: false })
                yield return null;
            if (!placed.Exists() || update.position == placed.localSurfacePosition || !placed.ShouldTeleport())
                continue;
            answer = true;
            break;
        }
        inResult(answer);
    }

    /// <summary>Moves the creature if an object that was moved stands on it.</summary>
    public IEnumerator CheckTeleportToSafeArea()
    {
        bool mustGo = false;
        yield return ShouldTeleport(answer => mustGo = answer);
        if (mustGo)
            TeleportToSafeArea(inFade: false, inSkipUpdateItens: false);
    }
}
