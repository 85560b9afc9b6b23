/// <summary>The creature of another player.</summary>
public class Avatar_Network : AvatarBase
{
    /// <inheritdoc cref="ActorBase.CreateActor"/>
    public static Avatar_Network? CreateNetwork(string inWorldObjectDefID, ActorInfo? inInfo, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, ActorInfo>? inFinishedCallback = null) =>
        WorldObjectManager.Create(inWorldObjectDefID, inInfo, inPosition, inRotation, inFinishedCallback).OrNull()?.Get<Avatar_Network>();

    private string? _lastDescription;

    /// <summary>The quest for which the player looks for others; null if they don't.</summary>
    public string? HostedQuestDefId { get; private set; }

    protected internal override bool FadesNearCamera => true;

    /// <summary>Called when the server sends the player for the first time, for each new look, and after a lost connection.</summary>
    public override void OnObjectInfo(WorldObjectInfoMessage inInfoMessage)
    {
        var data = new ActorInfoMessageData(inInfoMessage);
        string description = $"{data.OwnerUserDisplayName} {data.IsHostingGroupTeam} {data.HostingQuestDefId} {FieldJson.Write(data.Info)}";
        if (description == _lastDescription)
            return;
        _lastDescription = description;
        if (UserManager.AddOrReplaceUserInfo(inInfoMessage.OwnerId, data.OwnerUserDisplayName) is { } user)
        {
            User = user;
            WorldObjectManager.TrackUser(user, this);
            user.Avatar = this;
        }
        HostedQuestDefId = data.IsHostingGroupTeam ? data.HostingQuestDefId ?? GroupTeamManager.NoQuest : null;
        base.OnObjectInfo(inInfoMessage);
        SetNewInfo(data.Info);
        CoreMessageManager.SendMessage(new NetworkedAvatarSpawnedMessage { Avatar = this, InfoMessage = inInfoMessage });
        _nextActionType = inInfoMessage.LastMove.actionType;
    }
}
