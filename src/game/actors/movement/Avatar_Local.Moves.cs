// Sends the moves of the player's creature to the server, five times per second. Teleports are sent at once.
public partial class Avatar_Local
{
    private const float MovementSampleInterval = MovePace.Interval;
    private const float RespawnPause = 0.25f;

    /// <summary>If something puts the creature farther away than this, such as a trap, the others see it appear there. In metres.</summary>
    private const float LongestStep = 2;

    private bool _wasPutElsewhere;
    private Vector3 _lastSentPosition;
    private WorldObjectMoverNodeType _lastSentNodeType = WorldObjectMoverNodeType.Move;
    private ActorActionType _lastSentActionType;
    private float _sendTimer;

    public void SendLatestMovement()
    {
        if (!UI_ProgressScreen.instance.Exists() || UI_ProgressScreen.instance.IsVisibleOrFading)
            return;
        // Without the rest, others would see the creature walk unevenly if frames are long.
        _sendTimer = MathF.Max(_sendTimer - MovementSampleInterval, 0) % MovementSampleInterval;
        var position = transform.Position;
        var rotation = transform.Rotation;
        bool hasMoved = position != _lastSentPosition || MoverLastGoodRotation != rotation;
        if (!hasMoved && MoverLastGoodNodeType == _lastSentNodeType && MoverLastGoodActionType == _lastSentActionType)
            return;
        bool isHeldBack = MoverDontAllowMovement;
        if (isHeldBack)
            _sendTimer -= RespawnPause;
        else
        {
            // The others would see it run there, through walls and rocks. If it has sat down there already, they would see it get up.
            if (_wasPutElsewhere && (Vector3.Distance(position, _lastSentPosition) > LongestStep || LoopedAction != ActorActionType.None))
                SendPlace();
            _wasPutElsewhere = false;
            _lastSentPosition = position;
            WorldXtHandler.RequestUpdate(MoverLastGoodNodeType, position, MoverMoveInputVector, rotation, MoverVelocityMagnitude,
                MoverLastGoodActionType);
        }
        MoverResetNodeAndPositionData(isSent: !isHeldBack);
        _lastSentNodeType = MoverLastGoodNodeType;
        _lastSentActionType = MoverLastGoodActionType;
    }

    /// <summary>
    /// Tells the server before it shows the creature to the others again. If another program runs the server now, it doesn't know where the
    /// creature is, and whether it sits, for example.
    /// </summary>
    internal void SendStand() =>
        WorldXtHandler.RequestUpdate(WorldObjectMoverNodeType.Action, transform.Position, Vector3.Zero, transform.Rotation, 0, LoopedAction);

    /// <summary>Tells the server at once where the creature stands. The others see it there without a walk.</summary>
    internal void SendPlace()
    {
        _lastSentPosition = transform.Position;
        WorldXtHandler.RequestUpdate(WorldObjectMoverNodeType.Teleporter, transform.Position, Vector3.Zero, transform.Rotation, 0,
            ActorActionType.None);
        // A new server doesn't know that the creature sits, for example.
        if (LoopedAction != ActorActionType.None)
            MoverSetNodeTypeAndDetails(WorldObjectMoverNodeType.Action, LoopedAction);
    }

    public override void Teleport(Vector3 inPosition, Quaternion inRotation)
    {
        base.Teleport(inPosition, inRotation);
        _wasPutElsewhere = true;
    }

    public override void Teleport(Vector3 inPosition, Quaternion inRotation, string? inUniqueMapId, string? userToGoToId)
    {
        base.Teleport(inPosition, inRotation, inUniqueMapId, userToGoToId);
        if (string.IsNullOrEmpty(inUniqueMapId) && string.IsNullOrEmpty(userToGoToId))
            return;
        WorldXtHandler.RequestUpdate(WorldObjectMoverNodeType.Teleporter, ActorActionType.None, inUniqueMapId, userToGoToId);
        // The server only knows to whom or where the player goes. The exact place must follow, even if it is the one that was sent last.
        MoverResetNodeAndPositionData(isSent: false);
    }

    /// <summary>How far beside another creature a guest appears.</summary>
    private const float GuestDistance = 1.1f;

    /// <summary>How far below a gliding creature its guests look for the ground.</summary>
    private const float HighestGlide = 40;

    /// <summary>Half the width of a body. In metres.</summary>
    private const float BodyRadius = 0.28f;

    /// <summary>The back of a bench is higher than this above its seat. In metres.</summary>
    private const float HighestEdge = 0.4f;

    /// <summary>Degrees from the direction of the other creature, the best place first.</summary>
    private static readonly float[] _guestSides = [60, -60, 110, -110, 180, 0];

    /// <summary>A place for a guest, one step beside another creature and facing it. Where there is no room, the creature's own place.</summary>
    /// <param name="ahead">How many others look for a place at the same moment and choose first.</param>
    private static Pose PlaceBeside(Transform other, int ahead)
    {
        // The other one may be gliding. Guests can't fall before the end of their arrival, so they begin on the ground below.
        bool hasGround = ActorGround.Find(other.Position, 0.5f, HighestGlide, COLLISION_LAYER_MASK | GetLayer.Water(true), out var below)
            && !ActorGround.IsHazard(below.SceneObject);
        var host = hasGround ? below.Point : other.Position;
        var chest = host + Vector3.UnitY * ActorStride.BodyHeight / 2;
        // The second round also takes lower places, such as the ground beside a bench. Beside a dock, they would be in the water.
        for (int i = 0; i < 2 * _guestSides.Length; i++)
        {
            float deepest = i < _guestSides.Length ? ActorStride.BodyHeight / 2 : ActorStride.BodyHeight;
            float side = _guestSides[(i + ahead) % _guestSides.Length];
            var way = Vector3.Transform(other.Forward with { Y = 0 }, Rotations.FromAngles(0, side, 0)).Normalized();
            bool isFree = !Physics.Cast(new Ray(chest, way), out _, GuestDistance + ActorStride.BodyDistance / 2, COLLISION_LAYER_MASK,
                TriggerRule.Ignore);
            var spot = host + way * GuestDistance;
            if (isFree && FindRoom(spot, out var ground) && IsFree(ground)
                && ground.Y > host.Y - deepest && ground.Y < host.Y + ActorStride.BodyHeight / 2)
                return new Pose(ground, Rotations.Look(-way));
        }
        return new Pose(host, other.Rotation);
    }

    /// <summary>Finds the ground at a place, if a body has room on it. The back of a bench and the top of a fence are too narrow.</summary>
    private static bool FindRoom(Vector3 place, out Vector3 ground) => ActorGround.FindBelow(place, out ground)
        && ActorGround.FindBelow(place + Vector3.UnitX * BodyRadius, out var beside) && MathF.Abs(beside.Y - ground.Y) < HighestEdge
        && ActorGround.FindBelow(place + Vector3.UnitZ * BodyRadius, out var ahead) && MathF.Abs(ahead.Y - ground.Y) < HighestEdge;

    /// <summary>The creature of another player that stands at a place, or so close to it that there is no room for a second one.</summary>
    private static Avatar_Network? FindAt(Vector3 place)
    {
        foreach (var other in Objects.All<Avatar_Network>())
        {
            if (IsAt(other, place))
                return other;
        }
        return null;
    }

    private static bool IsAt(Avatar_Network other, Vector3 place) =>
        Vector3.Distance(other.transform.Position, place) < ActorStride.BodyDistance;

    /// <summary>Whether no other player's creature stands or sits at a place.</summary>
    internal static bool IsFree(Vector3 place) => !FindAt(place).Exists();

    /// <summary>
    /// How many of the players in the same place choose before this one where to stand. It is different for each of them, so that no two
    /// choose the same new place.
    /// </summary>
    /// <param name="host">A player who stays there and doesn't count.</param>
    internal int CountAhead(Transform? host = null) => Objects.All<Avatar_Network>().Count(other => !ReferenceEquals(other.transform, host)
        && IsAt(other, transform.Position) && string.CompareOrdinal(User?.UUID, other.User?.UUID) < 0);

    /// <summary>Makes room after an arrival, or after a game, where somebody else already stands.</summary>
    public void StepAside()
    {
        if (FindAt(transform.Position).OrNull() is not { } other)
            return;
        // Friends who come through a gate together all step aside. They must not choose the same side.
        Teleport(PlaceBeside(other.transform, CountAhead()).Position, transform.Rotation);
        TamselCamera.ForceSnapRecenter();
    }

    /// <summary>Brings the player one step beside another creature, and shows both.</summary>
    /// <param name="userToGoToId">Tells the server whom the player has joined.</param>
    public void TeleportBeside(Transform other, string? userToGoToId = null)
    {
        // Several guests who arrive together all begin where their host stands.
        var place = PlaceBeside(other, CountAhead(other));
        Teleport(place.Position, place.Rotation, null, userToGoToId);
        TouchGround();
        TamselCamera.ForceSnapRecenter();
    }

    /// <summary>
    /// Ends a fall or glide at the place of an arrival. The creature doesn't move before the arrival is over, and would go on falling on the spot.
    /// </summary>
    internal void TouchGround() => MoverCharController.OrNull()?.Move(-0.1f * Vector3.UnitY);

    /// <summary>Removes water effects, so that they don't appear at the new place.</summary>
    public void ClearEffectsForTeleport()
    {
        foreach (var node in SceneObject.GetAllInChildren<SurfaceFXWaterNode>())
            node.DestroyBuiltFX();
    }

    public void TeleportFromMap(WorldMapLocation? location)
    {
        if (location.Exists())
            TeleportFromMap(location.uniqueMapId);
    }

    [NotYetUsed("The map knows the ids of its places.")]
    public void TeleportFromMap(Transform? place) => TeleportFromMap(place.OrNull()?.Get<WorldMapLocation>());

    /// <summary>Moves the creature to a place of the current level. If there is no place with this id, the creature stays.</summary>
    public void TeleportFromMap(string uniqueMapId)
    {
        if (RoomManager.PlaceOnMap(uniqueMapId).OrNull() is not { } place)
        {
            LogError($"This level has no place \"{uniqueMapId}\" to which the creature could teleport.");
            return;
        }
        Teleport(place.Position + Vector3.UnitY, place.Rotation, uniqueMapId, null);
        TamselCamera.ForceSnapRecenter();
    }
}
