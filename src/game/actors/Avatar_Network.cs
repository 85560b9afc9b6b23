using OverheadBubble = WorldObjectBroadcastSubCmd.OverheadBubble;

/// <summary>The creature of another player.</summary>
public class Avatar_Network : AvatarBase
{
    /// <inheritdoc cref="ActorBase.CreateActor"/>
    [NotYetUsed("The messages of the server create other players, through WorldObjectManager.")]
    public static Avatar_Network? CreateNetwork(string inWorldObjectDefID, ActorInfo? inInfo, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, ActorInfo>? inFinishedCallback = null) =>
        WorldObjectManager.Create(inWorldObjectDefID, inInfo, inPosition, inRotation, inFinishedCallback).OrNull()?.Get<Avatar_Network>();

    /// <summary>Over longer ways than this, the creature appears at its new place instead of walking there. In metres.</summary>
    private const float LongestWalk = 1;

    private string? _lastDescription;

    /// <summary>Where the creature began what it goes on doing, such as sitting. Null while it stands, walks or is in the air.</summary>
    private Vector3? _seat;

    /// <summary>The quest for which the player looks for others; null if they don't.</summary>
    public string? HostedQuestDefId { get; private set; }

    protected internal override bool FadesNearCamera => true;

    /// <summary>Called when the server sends the player for the first time, for each new look, and after a lost connection.</summary>
    public override void OnObjectInfo(WorldObjectInfoMessage inInfoMessage)
    {
        var data = new ActorInfoMessageData(inInfoMessage);
        string description = $"{data.OwnerUserDisplayName} {FieldJson.Write(data.Info)}";
        string? hostedQuest = data.IsHostingGroupTeam ? data.HostingQuestDefId ?? GroupTeamManager.NoQuest : null;
        if (_lastDescription is not null)
            CatchUp(inInfoMessage.LastMove);
        NoteSeat(inInfoMessage.LastMove.actionType, inInfoMessage.LastMove.position);
        if (description == _lastDescription && hostedQuest == HostedQuestDefId)
            return;
        bool isNew = _lastDescription is null;
        _lastDescription = description;
        if (UserManager.AddOrReplaceUserInfo(inInfoMessage.OwnerId, data.OwnerUserDisplayName) is { } user)
        {
            User = user;
            WorldObjectManager.TrackUser(user, this);
            user.Avatar = this;
        }
        HostedQuestDefId = hostedQuest;
        base.OnObjectInfo(inInfoMessage);
        SetNewInfo(data.Info);
        CoreMessageManager.SendMessage(new NetworkedAvatarSpawnedMessage { Avatar = this, InfoMessage = inInfoMessage });
        if (isNew)
            _nextActionType = inInfoMessage.LastMove.actionType;
    }

    /// <summary>The player may have gone on while the connection was lost.</summary>
    private void CatchUp(WorldObjectMoveNodeData now)
    {
        float way = Vector3.Distance(_moverNodeQueue.Count > 0 ? _moverNodeQueue[^1].pos : transform.Position, now.position);
        // A sitting creature is put there instead: to walk, it would have to get up.
        if (way > (LoopedAction == ActorActionType.None ? LongestWalk : 0.01f))
        {
            _moverNodeQueue.Clear();
            Queue(WorldObjectMoverNodeType.Teleporter);
        }
        else if (way > 0.01f)
            Queue(WorldObjectMoverNodeType.Move);
        if (now.actionType != LoopedAction)
            Queue(WorldObjectMoverNodeType.Action);

        void Queue(WorldObjectMoverNodeType kind) => OnMoveMessage(new WorldObjectMoveMessage(Id, now with { nodeType = kind }));
    }

    /// <summary>Lets a creature get up that has left its seat. Its legs do that only while somebody sees them, and not on journeys.</summary>
    protected override void HandleNodeType(WorldObjectMoverNode node)
    {
        if (node.nodeType == WorldObjectMoverNodeType.Action)
            NoteSeat(node.actionType, node.pos);
        else if (_seat is { } seat && ((node.pos - seat) with { Y = 0 }).Length() > MovePace.ShortestStep)
        {
            _seat = null;
            BreakLoop();
        }
        base.HandleNodeType(node);
    }

    private void NoteSeat(ActorActionType action, Vector3 place) => _seat = action.IsLoop()
        && action is not (ActorActionType.Jump_Loop or ActorActionType.Fall_Loop or ActorActionType.Glide_Loop) ? place : null;

    /// <summary>The player opens or closes a party. The creature's bubble may not be there yet.</summary>
    protected override void OnBroadcastMessage(WorldObjectBroadcastMessage inMessage)
    {
        if (inMessage.SubCmd is OverheadBubble.GroupTeamJoin)
            HostedQuestDefId = inMessage.QuestDefId ?? GroupTeamManager.NoQuest;
        else if (inMessage.SubCmd is OverheadBubble.GroupTeamJoinCancel)
            HostedQuestDefId = null;
        base.OnBroadcastMessage(inMessage);
    }
}
